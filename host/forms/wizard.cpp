#include "host/forms/wizard.h"

#include "host/forms/internal/formwindow.h"
#include "host/forms/internal/panels.h"
#include "host/foundation/status.h"
#include "host/windows/messages.h"

namespace {

using formresource::Element;

enum WizardObject : short { kPages = 1, kNext = 51, kCancel = 52, kHelp = 53, kBack = 54 };

struct Run {
    CWizardIF* client;
    std::vector<Field> fields;
    FormWinTag* form = nullptr;
    std::vector<short> path{};  // pages behind the present one
    bool finished = false;

    SubTabTag* Pages() const { return FOSubTabGetSubTabHandle(FormWinGetObjHandle(form, kPages)); }
    short Page() const { return FOSubTabGetActiveTab(Pages()); }

    void GoTo(short page) {
        if (!FOSubTabSetActiveTab(Pages(), page)) return;
        const Element* resource = formresource::FindForm(page);
        FormWinSetObjTitle(form, kNext, resource && resource->Has("last") ? "&Finish" : "&Next >");
        if (path.empty())
            FormWinDisableObj(form, kBack);
        else
            FormWinEnableObj(form, kBack);
        // A page without fields leaves the keyboard with the button that goes on.
        FormMgrSelectObj(&form->manager, kNext);
        FormMgrSelectFirstObj(ManagerBelow(*FormWinGetObjHandle(form, kPages)));
        form->askAgain = true;
    }

    std::int64_t Forward() {
        const short page = Page();
        const Element* resource = formresource::FindForm(page);
        if (resource && resource->Has("last")) {
            finished = client->OnFinish();
            return finished ? kClickAccept : kClickHandled;
        }
        short next = short(resource ? resource->Number("next") : 0);
        if (client->OnNextPane(page, &next) && next != 0) {
            path.push_back(page);
            GoTo(next);
        }
        return kClickHandled;
    }

    std::int64_t Back() {
        if (path.empty()) return kClickHandled;
        const short page = path.back();
        path.pop_back();
        GoTo(page);
        return kClickHandled;
    }
};

std::int64_t HandlePage(FormMgrTag* page, FormEventType event, FormObjTag*, short id, std::int64_t,
                        std::int64_t) {
    SubFormTag* panel = FormMgrGetRefCon(page);
    auto& run = *static_cast<Run*>(SubFormGetRefCon(panel));
    if (event == kPanelBuild) {
        const short number = FOSubTabGetActiveTab(FOSubTabGetSubTabHandle(SubFormGetParentObjHandle(panel)));
        SubFormSetOffsets(panel, number, run.fields);
        run.client->OnPaneCreated(page, number);
    }
    if (event == kObjChanged) run.client->OnFieldChanged(page, id);
    return 0;
}

std::int64_t ChoosePage(SubTabTag*, SubTabMsgType message, short, std::int64_t p1, std::int64_t) {
    if (message == kTabWhichPage) *ParamRecord<SubFormProc>(p1) = HandlePage;
    return 0;
}

std::int64_t HandleWizard(FormWinTag* form, FormEventType event, FormObjTag*, short id, std::int64_t,
                          std::int64_t) {
    auto& run = *static_cast<Run*>(FormWinGetRefCon(form));
    if (event == kFormCreated) run.form = form;
    if (event == kFormBeforeShow) run.GoTo(run.Page());
    if (event != kObjClicked) return 0;
    if (id == kNext) return run.Forward();
    return id == kBack ? run.Back() : 0;
}

// The chain from the first page, and the pages beside it that a client may turn to: they follow the first one
// by their numbers and name a page before them.
std::vector<formresource::Line> PagesFrom(short first) {
    std::vector<formresource::Line> pages;
    std::set<short> known;
    const auto add = [&](short page) -> const Element* {
        const Element* resource = formresource::FindForm(page);
        if (!resource || !known.insert(page).second) return nullptr;
        pages.push_back({Element{"tab", page, {}, resource->title}});
        return resource;
    };
    for (const Element* page = add(first); page;) page = add(short(page->Number("next")));
    for (short page = short(first + 1);; ++page) {
        const Element* resource = formresource::FindForm(page);
        if (!resource || !resource->Has("previous")) return pages;
        add(page);
    }
}

Element Button(short id, const char* title, std::map<std::string, std::string> attributes = {}) {
    return {"button", id, {}, title, std::move(attributes)};
}

}  // namespace

void CWizardIF::OnPaneCreated(FormMgrTag*, short) {}
bool CWizardIF::OnNextPane(short, short*) { return true; }
void CWizardIF::OnFieldChanged(FormMgrTag*, short) {}
bool CWizardIF::OnFinish() { return true; }

bool Wizard(short formId, HWND parent, CWizardIF* client, std::vector<Field> fields) {
    const Element* resource = formresource::FindForm(formId);
    if (!client || !Util::Ops::Verify(resource && resource->Has("first"), "the wizard has a first page"))
        return false;
    Element form = *resource;
    const Element pages{"tabs", kPages, {}, {}, {{"pages", ""}}, PagesFrom(short(resource->Number("first")))};
    const Element buttons{"row",
                          0,
                          {},
                          {},
                          {},
                          {{Button(kBack, "< &Back"), Button(kNext, "&Next >", {{"default", ""}}),
                            Button(kCancel, "Cancel"), Button(kHelp, "Help")}}};
    form.lines = {{pages}, {buttons}};

    Run run{client, std::move(fields)};
    OpenForm(HINSTANCE::Engine, formId, form,
             {.proc = HandleWizard,
              .refCon = &run,
              .parent = parent,
              .fields = {Field::Tabs(kPages, ChoosePage, &run)}});
    return run.finished;
}
