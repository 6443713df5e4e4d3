#pragma once
#include "host/forms/form.h"
class CWizardIF {
public:
    virtual ~CWizardIF() = default;
    // first visit of a page, fields bound
    virtual void OnPaneCreated(FormMgrTag* pane, short paneId);
    // leaving forward; *next is the page's own next; false: stay. Default true
    virtual bool OnNextPane(short paneId, short* next);
    virtual void OnFieldChanged(FormMgrTag* pane, short objectId);
    virtual bool OnFinish();  // false: stay. Default true
};
// modal; true: finished. Each field belongs to the page that has its object
bool Wizard(short formId, HWND parent, CWizardIF*, std::vector<Field>);
