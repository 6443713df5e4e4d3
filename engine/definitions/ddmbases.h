// Ready-made bases for report types that are described by a class.
//
// Each answers its view as the other reports of its kind do. A definition derives from one of them, says what
// its report is, and overrides a handler where it differs.
#pragma once
#include "engine/definitions/ddm.h"

namespace DDM {

class KindCallback : public ReportDefinitionTemplate {
public:
    std::uint8_t GetTreeType() const override;
    MsgValue OnGetTransDict(TreeTAG* tree, MsgValue a, MsgValue b) override;
    MsgValue OnGetTransLine(TreeTAG* tree, MsgValue a, MsgValue b) override;
    MsgValue OnPopulate(TreeTAG* tree, MsgValue a, MsgValue b) override;
    MsgValue OnGetRowHeaders(TreeTAG* tree, MsgValue a, MsgValue b) override;
    MsgValue OnGetTransHeader(TreeTAG* tree, MsgValue a, MsgValue b) override;
    MsgValue OnGetTransFooter(TreeTAG* tree, MsgValue a, MsgValue b) override;
    MsgValue OnKiroZoom(TreeTAG* tree, MsgValue a, MsgValue b) override;
    MsgValue OnRecalcStart(TreeTAG* tree, MsgValue a, MsgValue b) override;
    MsgValue OnRecalcDone(TreeTAG* tree, MsgValue a, MsgValue b) override;
    MsgValue OnDestroy(TreeTAG* tree, MsgValue a, MsgValue b) override;
    MsgValue OnIsStable(TreeTAG* tree, MsgValue a, MsgValue b) override;
    MsgValue OnFixUpRowParents(TreeTAG* tree, MsgValue a, MsgValue b) override;
    MsgValue OnGetTransLineFormula(TreeTAG* tree, MsgValue a, MsgValue b) override;
    MsgValue OnGetTransFooterFormula(TreeTAG* tree, MsgValue a, MsgValue b) override;
    MsgValue OnGetColWidth(TreeTAG* tree, MsgValue a, MsgValue b) override;
    MsgValue OnIsEdListReport(TreeTAG* tree, MsgValue a, MsgValue b) override;
    MsgValue OnCreateReport(ReportDefTag* report, MsgValue a, MsgValue b) override;

protected:
    explicit KindCallback(ReportTypeTag kind);

private:
    const ReportCallBackFuncTag& kind_;
};

class SummaryCallback : public KindCallback {
protected:
    SummaryCallback() : KindCallback(RT_SUMMARY) {}
};

class TransactionCallback : public KindCallback {
protected:
    TransactionCallback() : KindCallback(RT_TRANS) {}
};

// Stock summaries with the totals of items.
class InventorySummaryTotalCallback : public KindCallback {
protected:
    InventorySummaryTotalCallback() : KindCallback(RT_INV_SUMMARY) {}
};

class ListCallback : public KindCallback {
public:
    ToolbarTag* CreateToolbar(ReportDefTag* report) override;  // none
    ReportDefSize GetReportDefSize() const override;
    std::unique_ptr<CReportProperties> CreateProperties(ReportDefTag* report) override;
    std::unique_ptr<CReportModifierForm::CSubForm> CreateDisplaySubForm(CReportModifierForm* form) override;
    std::unique_ptr<CReportModifierForm::CSubForm> CreateFiltersSubForm(CReportModifierForm* form) override;

protected:
    ListCallback() : KindCallback(RT_LIST) {}
};

}  // namespace DDM
