// A form window: what FormWinTag is inside, and how it closes.
#pragma once
#include <QtWidgets/QDialog>

#include "host/forms/internal/formobject.h"

struct FormWinTag {
    FormWinTag(HINSTANCE itsModule, short itsId, const formresource::Element& itsResource,
               FormOptions&& itsOptions);
    ~FormWinTag();

    std::int64_t Send(FormEventType event, FormObjTag* object = nullptr, std::int64_t p1 = 0,
                      std::int64_t p2 = 0);
    void Open();                       // builds the objects and sends the events before the form is shown
    void Clicked(FormObjTag* object);  // a button: asks the procedure, then its role
    void PressCloseBox();
    void ShowHelp();
    bool Close(bool accept, short by);  // by: the object that closes it, 0 = none. False: it stays open
    bool StoreEverything();             // what is being typed in it or its pages

    HINSTANCE module;
    short id;
    const formresource::Element& resource;
    FormOptions options;
    FormMgrTag manager;
    QPointer<QWidget> window;
    HWND handle;
    bool open = false;
    bool askAgain = false;         // a wizard turned the page: the driver is called for the new one, too
    std::function<void()> closed;  // modal: ends the wait; modeless: ends the window
    // Modeless: sees every message first; true: answered.
    std::function<bool(WindowsMessageTag, std::uint64_t wParam, std::int64_t lParam, std::int64_t& answer)>
        messages;
};

// As FormWinCreate, with a resource of the program's own making, which must outlive the form. A modeless one
// is not shown yet; its size is the one given, else that of its resource.
FormWinTag* OpenForm(HINSTANCE module, short id, const formresource::Element& resource, FormOptions options,
                     QSize size = {});

// Of forms: the objects of pages and panels belong to a form too.
FormWinTag* FormOf(FormMgrTag* manager);
FormWinTag* FormOfWindow(HWND window);  // null: no form
