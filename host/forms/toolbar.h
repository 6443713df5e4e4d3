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

// A shown bar over the whole width of a window, y pixels from its top (y < 0: at its bottom). It sends no
// event before this returns. Null: unknown form or dead window. Form 0 is an empty strip.
ToolbarTag* Toolbar(HWND window, int y, int height, short formId, ToolbarProc procedure, void* refCon,
                    std::vector<Field> fields);
void ToolbarDestroy(ToolbarTag*);

// All objects read their values again. The procedure hears kBarFirstRefresh the first time, then
// kBarRefreshed, or with Restart kBarSetObject for each object. show: also a hidden bar is shown. False:
// there is no bar.
bool ToolbarRefresh(ToolbarTag*, bool show = true);
void ToolbarRestart(ToolbarTag*);

void ToolbarShow(ToolbarTag*);
void ToolbarHide(ToolbarTag*);
void ToolbarResize(ToolbarTag*);  // takes the window's present width
int ToolbarY(ToolbarTag*);
int ToolbarGetHeight(ToolbarTag*);
int ToolbarGetWidth(ToolbarTag*);  // what its objects need
void* ToolbarGetRefCon(ToolbarTag*);
short ToolbarGetFormId(ToolbarTag*);
FormMgrTag* ToolbarGetFormMgr(ToolbarTag*);

// ---- Objects, by number

std::vector<FormObjTag*> ToolbarGetObjs(ToolbarTag*);    // in form order
FormObjTag* ToolbarGetObjHandle(ToolbarTag*, short id);  // null when the form lacks it
bool ToolbarValidObjID(ToolbarTag*, short id);           // it has it
void ToolbarRefreshObj(ToolbarTag*, short id);

// The place of a hidden object stays free; with Repos the others move up.
void ToolbarShowObj(ToolbarTag*, short id);
void ToolbarHideObj(ToolbarTag*, short id);
void ToolbarShowAndReposObjs(ToolbarTag*, short id);
void ToolbarHideAndReposObjs(ToolbarTag*, short id);

void ToolbarEnableObj(ToolbarTag*, short id);
void ToolbarDisableObj(ToolbarTag*, short id);
void ToolbarSetObjTitle(ToolbarTag*, short id, const Util::TString&);
void ToolbarSetObjPicture(ToolbarTag*, short id, const Picture&);
void ToolbarSetObjCommand(ToolbarTag*, short id, const Util::TString& commandText);  // what a link runs
void ToolbarSetObjFormat(ToolbarTag*, short id, int format);
void ToolbarAddFormat(ToolbarTag*, int format);  // to all objects

// ---- Keyboard

bool ToolbarValidateCurObj(ToolbarTag*);  // stores what is being typed; false: refused, the keyboard stays
bool ToolbarExit(ToolbarTag*);            // the same, then the bar has no current object any more

// Clicks the button or goes to the field whose label marks the letter. True: done.
bool ToolbarDoAccelerator(ToolbarTag*, std::int64_t key);

// Bars are widgets: they get their own keys and mouse events and paint themselves. Only Tab is taken here,
// and only while the window itself has the keyboard: it enters the bar. Other keys answer false.
bool ToolbarKeyDown(ToolbarTag*, short key, std::int64_t flags);
