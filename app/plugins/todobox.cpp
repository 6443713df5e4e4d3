#include "app/plugins/todobox.h"

#include "host/lists/listui.h"
#include "ui/reportcenter/pluginbridge.h"

using Util::TString;

// The editor of list elements has all that a note holds: its text, date, priority, and whether it is done.
void AddToDoBox() {
    PluginRegistry::Instance().Add<void(HWND, const TString&, const TString&, const TString&)>(
        plugin::kBridge, "OpenWPFAddEditToDo",
        [](HWND parent, const TString&, const TString&, const TString& record) {
            const CAbstractEdListElement note(EdListTypeType::ToDoNotes, std::atoi(record.c_str()));
            if (note.IsValid()) EdListDoEdit(note, parent);
        });
}
