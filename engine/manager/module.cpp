// Start and stop of the engine.
#include "engine/manager/module.h"
#include "engine/axes/rptaxis.h"
#include "engine/definitions/catalogue.h"
#include "engine/definitions/ddm.h"
#include "engine/manager/filterbarswitches.h"
#include "engine/manager/internal/manager.h"
#include "engine/transactions/salestax.h"
#include "engine/view/idlereading.h"
#include "engine/view/repview.h"
#include "host/criteria/txcrit.h"
#include "host/shell/batch.h"
#include "host/shell/command.h"
#include "host/shell/notifications.h"
#include "host/windows/pictures.h"
#include "storage/memorized/pricelevelreport.h"
#include "storage/memorized/rptmem.h"
#include "testsupport/exportreporttest.h"
#include "ui/reportcenter/rptnav.h"

namespace {

class MenuClickHandler : public CNotify<CNotifyMenuClicked>,
                         public CNotify<CNotifyMenuClickedIsDone>,
                         public CNotify<CNotifyDataCloseSystem> {
public:
    bool underWay = false;

private:
    void Notify(const CNotifyMenuClicked*) override { underWay = true; }
    void Notify(const CNotifyMenuClickedIsDone*) override { underWay = false; }
    void Notify(const CNotifyDataCloseSystem*) override { underWay = false; }
};

// The menus of memorized and favourite reports are those of the open company file.
class CRptSystemNotifyHandler : public CNotify<CNotifyDataOpenSystem>,
                                public CNotify<CNotifyDataCloseSystem> {
    void Notify(const CNotifyDataOpenSystem*) override {
        CreateMemorizedReportMenu();
        CreateFavoriteReportMenu();
    }
    void Notify(const CNotifyDataCloseSystem*) override {
        DestroyMemorizedReportMenu();
        DestroyFavoriteReportMenu();
    }
};

// What lives from ReportInitMod to ReportTermMod.
struct Module {
    CRptSystemNotifyHandler system;
    PriceLevelReport::PriceLevelReportDialogInitMod priceLevelCommand;
    ExportReportTestInitMod exportTestCommands;
    MenuClickHandler menuClick;
    std::vector<std::unique_ptr<BatchHandler>> batchHandlers = MakeBatchHandlers();
    std::uint16_t windowClass = 0;
};
std::unique_ptr<Module> module;

std::uint16_t RegisterReportWindows() {
    constexpr int kReportIcon = 1128;
    return WZRegisterClass({.style = 11,  // repaint after each change of size; double clicks
                            .icon = LoadPicture(GetWZWinInstance(), PictureKind::Icon, kReportIcon),
                            .background = kZarnBackground,
                            .code = 8},
                           ReportWndProc);
}

// The address is reserved; there is no document behind it.
std::int32_t NoDocument(const CArguments&, std::string&) {
    constexpr auto kNotImplemented = std::int32_t(0x80004001);
    return kNotImplemented;
}

void RegisterReportKinds() {
    for (const ReportCallBackFuncTag& kind : ReportKindTable) {
        if (kind.callBackProc) RptCallBackListAdd(kind);
    }
}

}  // namespace

std::uint16_t GetReportWindowClass() { return module ? module->windowClass : std::uint16_t{}; }
bool IsMenuClickUnderWay() { return module && module->menuClick.underWay; }

bool CDllWinApp::InitInstance() {
    TellMeWhenNonModalIdle(this);
    return true;
}

bool CDllWinApp::OnIdle(std::int32_t) {
    return !IsReportReadAheadDisabled() && RptReadAheadManager::Instance().OnIdle();
}

int CDllWinApp::ExitInstance() { return 0; }

void ReportInitMod() {
    module = std::make_unique<Module>();
    module->windowClass = RegisterReportWindows();
    viewSteps = StepsOfViews();
    RptListInit();
    RegisterAxisFuncs();
    RegisterReportKinds();
    RptNavRegisterCommands();
    DDM::ReportDefinitionManager::Instance().RegisterCommands();
    RegisterReportCommands();
    CWzxCommandsMgr::Instance()->Add("wzx://Lists/Reports.xml", NoDocument);
    SalesTaxTest = CSalesTaxReportHelper::AppliedSalesTaxInCrit;
}

void ReportInitPostPrefsRead() { ShowFiltersPanelKillSwitch::Init(); }

void ReportTermMod() {
    RptListFree();
    RptAxisListFree();
    RptCallBackListFree();
    if (module) WZUnregisterClass(module->windowClass);
    module.reset();
    RptNavFreeBatchHandler();
}
