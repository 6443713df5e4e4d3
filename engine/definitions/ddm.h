// Report types that are described by a class: one object for each, asked before the catalogue.
//
// A definition answers what the catalogue's rows and the report kinds answer for the other types. Its
// ViewerCallback hands each report message to the handler of that name, its ReportCallback the messages to
// the report procedure. The ready-made bases for summary, transaction and list reports are in ddmbases.h.
#pragma once
#include "engine/report/reportkeys.h"
#include "engine/report/rptdef.h"
#include "host/shell/command.h"
#include "ui/customise/reportmodifierform.h"

enum class ReportAdvancedFormTag { General = 1, Transaction, Aging, IncludeOnly, Budget, Forecast };
enum class TxListProcMsgTag : std::int32_t;

namespace DDM {

// Arguments and answers are those of the messages (ReportMsgTag, RptProcMsgTag); a default answers 0 unless
// told otherwise.
class ReportCallbackDefinition {
public:
    virtual ~ReportCallbackDefinition() = default;
    virtual std::uint8_t GetTreeType() const = 0;  // TreeTAG::treeKind

    virtual MsgValue OnGetTransDict(TreeTAG* tree, MsgValue a, MsgValue b);
    virtual MsgValue OnGetTransLine(TreeTAG* tree, MsgValue a, MsgValue b);
    virtual MsgValue OnPopulate(TreeTAG* tree, MsgValue a, MsgValue b);
    virtual MsgValue OnGetRowHeaders(TreeTAG* tree, MsgValue a, MsgValue b);  // one row header
    virtual MsgValue OnGetTransHeader(TreeTAG* tree, MsgValue a, MsgValue b);
    virtual MsgValue OnGetTransFooter(TreeTAG* tree, MsgValue a, MsgValue b);
    virtual MsgValue OnKiroZoom(TreeTAG* tree, MsgValue a, MsgValue b);
    virtual MsgValue OnRecalcStart(TreeTAG* tree, MsgValue a, MsgValue b);
    virtual MsgValue OnRecalcDone(TreeTAG* tree, MsgValue a, MsgValue b);
    virtual MsgValue OnDestroy(TreeTAG* tree, MsgValue a, MsgValue b);          // ends the report
    virtual MsgValue OnIsStable(TreeTAG* tree, MsgValue a, MsgValue b);         // 1 while a change waits
    virtual MsgValue OnGetPrevPerDates(TreeTAG* tree, MsgValue a, MsgValue b);  // the period before
    virtual MsgValue OnFixUpRowParents(TreeTAG* tree, MsgValue a, MsgValue b);
    virtual MsgValue OnGetSubtitle(TreeTAG* tree, MsgValue a, MsgValue b);
    virtual MsgValue OnGetTransLineFormula(TreeTAG* tree, MsgValue a, MsgValue b);
    virtual MsgValue OnGetTransFooterFormula(TreeTAG* tree, MsgValue a, MsgValue b);
    virtual MsgValue OnGetColWidth(TreeTAG* tree, MsgValue a, MsgValue b);
    virtual MsgValue OnIsEdListReport(TreeTAG* tree, MsgValue a, MsgValue b);

    virtual MsgValue OnCreateReport(ReportDefTag* report, MsgValue a, MsgValue b);
    virtual MsgValue OnBuildMemBuffer(ReportDefTag* report, MsgValue a, MsgValue b);
    virtual MsgValue OnUseMemBuffer(ReportDefTag* report, MsgValue a, MsgValue b);

    MsgValue ViewerCallback(TreeTAG* tree, ReportMsgTag message, MsgValue a, MsgValue b);
    MsgValue ReportCallback(ReportDefTag* report, RptProcMsgTag message, MsgValue a, MsgValue b);
};

class ReportDefinitionTemplate : public ReportCallbackDefinition {
public:
    virtual StandardReportType GetReportType() const = 0;
    virtual bool OnInit();
    // Fills a new definition; false: no report. With a previous report OnCopyParent follows.
    virtual bool InitReportDef(ReportDefTag* def, ReportDefTag* prev) = 0;
    virtual bool OnCopyParent(ReportDefTag* def, ReportDefTag* prev);
    // Before each generation; false stops it.
    virtual bool OnFinish(ReportDefTag* def, MsgValue context, const TString& text);
    virtual ToolbarTag* CreateToolbar(ReportDefTag* report) = 0;  // null: none
    virtual ReportDefSize GetReportDefSize() const;
    virtual ProgramFeatureBucket GetFeatureBucket() const = 0;
    virtual TString GetCommandName() const = 0;  // empty: no command
    virtual bool RegisterCommand();
    virtual bool InvokeReport();
    virtual std::unique_ptr<CReportProperties> CreateProperties(ReportDefTag* report) = 0;  // null: free ones
    virtual std::unique_ptr<CReportModifierForm::CSubForm> CreateDisplaySubForm(
        CReportModifierForm* form) = 0;
    virtual std::unique_ptr<CReportModifierForm::CSubForm> CreateFiltersSubForm(
        CReportModifierForm* form) = 0;
    virtual ReportAdvancedFormTag GetAdvancedFormType(CRMDisplay* page) const;
    Keys GetKeys() const { return keys_; }
    virtual int OnClientFilter(TxListTag* list, TxListProcMsgTag message, int a, int b);
    virtual TString GetTitle(ReportDefTag* report) const;  // report may be null
    // True: the handlers above build and fill the report; false: the procedures of its report kind.
    virtual bool UseGenericReportCallback() const;
    virtual bool ShowActiveFilterForName() const;

    // Settings of its own in a memorized report. The first answers 1 with a buffer, 2 to refuse memorizing, 0
    // when there is nothing to store; the second 0 when the buffer was applied, 1 or 2 when it is damaged.
    virtual int OnMemorize(ReportDefTag* report, std::unique_ptr<UTagBufWriter>& buffer);
    virtual int OnRecallMemorized(ReportDefTag* report, UTagBufReader& buffer);
    MsgValue OnBuildMemBuffer(ReportDefTag* report, MsgValue a, MsgValue b) override;
    MsgValue OnUseMemBuffer(ReportDefTag* report, MsgValue a, MsgValue b) override;

protected:
    void SetKeys(Keys keys) { keys_ = keys; }
    void SetBooleanProperty(ReportKeyTag key, bool on) { keys_.Set(key, on); }

private:
    Keys keys_;
};

class ReportDefinitionManager {
public:
    static ReportDefinitionManager& Instance();
    ReportDefinitionTemplate* GetReportDefinition(StandardReportType type) const;  // null: see the catalogue
    bool InvokeReport(StandardReportType type);
    bool RegisterCommands();
    // False: the type is taken, the definition stays the caller's.
    bool RegisterReport(std::unique_ptr<ReportDefinitionTemplate>& definition);

private:
    ReportDefinitionManager();
    std::map<StandardReportType, std::unique_ptr<ReportDefinitionTemplate>> definitions_;
    bool commandsRegistered_ = false;
};

// A type is described by a class or by a row of the catalogue. These know which.
ReportDefinitionTemplate* DefinitionOf(StandardReportType type);  // null: not by a class
bool IsKnown(StandardReportType type);
TString TitleOf(StandardReportType type);
std::optional<ProgramFeatureBucket> AreaOf(StandardReportType type);  // none: the type is unknown

}  // namespace DDM
