#pragma once
#include "engine/definitions/rptdef.h"
#include "host/shell/command.h"
#include "ui/customise/reportmodifierform.h"
enum class ReportAdvancedFormTag { General = 1, Transaction, Aging, IncludeOnly, Budget, Forecast };
enum class TxListProcMsgTag : std::int32_t;
namespace DDM {
// a, b, answer: those of the message
using TreeHandler = MsgValue(TreeTAG*, MsgValue a, MsgValue b);
using ReportHandler = MsgValue(ReportDefTag*, MsgValue a, MsgValue b);
class ReportCallbackDefinition {  // defaults answer 0 unless told otherwise
public:
    virtual ~ReportCallbackDefinition() = default;
    virtual std::uint8_t GetTreeType() const = 0;  // TreeTAG::treeKind
    // OnGetRowHeaders: FillInRowHdrs
    virtual TreeHandler OnGetTransDict, OnGetTransLine, OnPopulate, OnGetRowHeaders, OnGetTransHeader,
        OnGetTransFooter, OnKiroZoom,
        // OnDestroy: RptDestroy; OnIsStable: by bits; OnGetPrevPerDates: RptPrevPeriod
        OnRecalcStart, OnRecalcDone, OnDestroy, OnIsStable, OnGetPrevPerDates, OnFixUpRowParents,
        OnGetSubtitle, OnGetTransLineFormula, OnGetTransFooterFormula, OnGetColWidth, OnIsEdListReport;
    virtual ReportHandler OnCreateReport, OnBuildMemBuffer, OnUseMemBuffer;
    MsgValue ViewerCallback(TreeTAG*, ReportMsgTag, MsgValue a, MsgValue b),
        ReportCallback(ReportDefTag*, RptProcMsgTag, MsgValue a, MsgValue b);
};

// what a class-based type has in common with older ones; 10, 11, 34 are set but have no reader
enum class ReportKeyTag {
    HasDateSettings = 1,
    HasBasisSetting,
    IsKiroReport,
    IsGraph,
    StandardDateList,
    OpensThroughCommand,
    NoDateRangeList,
    NoFromToDates,
    NoModifyReportButton,
    KeepsUnitTotals = 12,  // as 97
    SalesDetail,
    SortsAsContactList,
    PlainTotalNodes,
    PendingBuilds,
    TitledTotalNode,
    ReconciliationNodes,
    GroupedItemAxis,  // as 256, 89
    GroupTitlesAtEveryLevel,
    PurchaseColumns,
    ItemSalesSummaryColumns,
    CustomerBalanceBar,
    OnlineBankingBar,
    OpenOrdersByJobTitles,
    CopyKeepsNames,
    CopyKeepsAccounts,  // in CopyLayoutInfo
    KeepsOpenBalanceChoice,
    NoBasisColumns,
    ReconciliationSummary,
    ReconciliationDetail,  // as 257, 256
    OwnMemoOnly = 36,
    UnknownUserText
};

class ReportDefinitionTemplate : public ReportCallbackDefinition {
public:
    virtual StandardReportType GetReportType() const = 0;
    virtual bool OnInit();  // true
    // initialiser; then, with a previous report
    virtual bool InitReportDef(ReportDefTag*def, ReportDefTag*prev) = 0,
                                                 OnCopyParent(ReportDefTag*def, ReportDefTag*prev);
    virtual bool OnFinish(ReportDefTag*, MsgValue context, const TString& text);  // report callback
    virtual ToolbarTag* CreateToolbar(ReportDefTag*) = 0;                         // null: none
    virtual ReportDefSize GetReportDefSize() const;
    virtual ProgramFeatureBucket GetFeatureBucket() const = 0;
    virtual TString GetCommandName() const = 0;  // empty: no command
    virtual bool RegisterCommand(), InvokeReport();
    virtual std::unique_ptr<CReportProperties> CreateProperties(ReportDefTag*) = 0;  // null: free settings
    virtual std::unique_ptr<CReportModifierForm::CSubForm> CreateDisplaySubForm(CReportModifierForm*) = 0,
                                                           CreateFiltersSubForm(CReportModifierForm*) = 0;
    virtual ReportAdvancedFormTag GetAdvancedFormType(CRMDisplay* page) const;  // by the page's class
    virtual bool GetBooleanProperty(ReportKeyTag) const;
    virtual int OnClientFilter(TxListTag*, TxListProcMsgTag, int, int);  // 1
    virtual TString GetTitle(ReportDefTag*) const;                       // null allowed; text of block 3000
    // true: DdmTreeProc and DdmReportProc; false: the row of its report kind. false
    virtual bool UseGenericReportCallback() const, ShowActiveFilterForName() const;

protected:
    void SetBooleanProperty(ReportKeyTag, bool on);
};

class ReportDefinitionManager {
public:
    static ReportDefinitionManager& Instance();
    ReportDefinitionTemplate* GetReportDefinition(StandardReportType) const;  // null: see the catalogue
    bool GetBooleanProperty(StandardReportType, ReportKeyTag) const, InvokeReport(StandardReportType),
        RegisterCommands();
    // false: type taken, stays the caller's
    bool RegisterReport(std::unique_ptr<ReportDefinitionTemplate>&);
};
}  // namespace DDM
