// Wizards: forms whose pages are turned with Back and Next.
//
// A wizard is a form with first=; its pages are forms with next=, or last. A page is built once and keeps its
// values. A driver (form.h) is called for each page; it clicks 51 for Next or Finish, 54 for Back, 52 for
// Cancel.
#pragma once
#include "host/forms/form.h"

class CWizardIF {
public:
    virtual ~CWizardIF() = default;
    virtual void OnPaneCreated(FormMgrTag* pane, short paneId);  // first visit of a page, fields bound

    // Leaving forward. *next is the page's own next and may be changed; false: stay.
    virtual bool OnNextPane(short paneId, short* next);
    virtual void OnFieldChanged(FormMgrTag* pane, short objectId);
    virtual bool OnFinish();  // false: stay
};

// Modal; true: finished. Each field belongs to the page that has its object.
bool Wizard(short formId, HWND parent, CWizardIF* client, std::vector<Field> fields);
