// Toolbars over report and graph windows.
//
// A bar is a form in one row. The user's choice is stored in the caller's variable before kObjChanged; when
// the program changes a variable itself it refreshes the object. A bar ends with its window, and handles of
// bars that are gone are harmless: GlueValidHandle tells.
#pragma once
#include "host/forms/form.h"
#include "host/windows/window.h"
struct ToolbarTag : LiveRecord {
protected:
    ToolbarTag() = default;
};
using ToolbarProc = std::int64_t (*)(ToolbarTag*, FormEventType, FormObjTag*, short objectId, std::int64_t p1,
                                     std::int64_t p2);

// A shown bar over the whole width of a report or graph window, y pixels from its top (y < 0: at its bottom).
// Sends no event yet. Null: unknown form or dead window. Form 0 is an empty strip. Does not throw.
ToolbarTag* Toolbar(HWND window, int y, int height, short formId, ToolbarProc, void* refCon,
                    std::vector<Field>);
void ToolbarDestroy(ToolbarTag*);  // otherwise it goes with its window
// event 0 or 51, all objects read again; show: also a hidden bar is shown; false: no bar
bool ToolbarRefresh(ToolbarTag*, bool show = true);
// as Refresh, with event 34 for each object instead of 51
void ToolbarRestart(ToolbarTag*);
void ToolbarShow(ToolbarTag*);
void ToolbarHide(ToolbarTag*);
void ToolbarResize(ToolbarTag*);  // takes the window's present width
// width: what its objects need
int ToolbarY(ToolbarTag*);
int ToolbarGetHeight(ToolbarTag*);
int ToolbarGetWidth(ToolbarTag*);
void* ToolbarGetRefCon(ToolbarTag*);
short ToolbarGetFormId(ToolbarTag*);
FormMgrTag* ToolbarGetFormMgr(ToolbarTag*);
std::vector<FormObjTag*> ToolbarGetObjs(ToolbarTag*);  // in form order

FormObjTag* ToolbarGetObjHandle(ToolbarTag*, short id);  // null when the form lacks it
bool ToolbarValidObjID(ToolbarTag*, short id);           // it has it
void ToolbarRefreshObj(ToolbarTag*, short id);
// its place stays free
void ToolbarShowObj(ToolbarTag*, short id);
void ToolbarHideObj(ToolbarTag*, short id);
// the others move up
void ToolbarShowAndReposObjs(ToolbarTag*, short id);
void ToolbarHideAndReposObjs(ToolbarTag*, short id);
void ToolbarEnableObj(ToolbarTag*, short id);
void ToolbarDisableObj(ToolbarTag*, short id);
void ToolbarSetObjTitle(ToolbarTag*, short id, const Util::TString&);
void ToolbarSetObjPicture(ToolbarTag*, short id, const Picture&);  // 3300, 3302
// information link 42
void ToolbarSetObjCommand(ToolbarTag*, short id, const Util::TString& commandText);
// Add: all objects
void ToolbarSetObjFormat(ToolbarTag*, short id, int format);
void ToolbarAddFormat(ToolbarTag*, int format);

// stores what is being typed; false: refused, the keyboard stays
bool ToolbarValidateCurObj(ToolbarTag*);
// the same, then the bar has no current object any more; false: refused
bool ToolbarExit(ToolbarTag*);
// clicks the button or goes to the field whose label marks the letter; true: done
bool ToolbarDoAccelerator(ToolbarTag*, std::int64_t key);
bool ToolbarKeyDown(ToolbarTag*, short key, std::int64_t flags);  // always false, and so is
// this: bars are widgets and get their own keys and mouse events
bool ToolbarClick(ToolbarTag*, Point);
void ToolbarPaint(ToolbarTag*);  // nothing: they paint themselves
