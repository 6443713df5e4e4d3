#include "engine/definitions/ddm.h"

#include "engine/definitions/internal/classreports.h"
#include "engine/definitions/typepages.h"
#include "engine/definitions/viewercallbacks.h"
#include "engine/manager/creation.h"
#include "engine/manager/reportcommands.h"
#include "engine/transactions/rpttx.h"
#include "host/shell/command.h"
#include "host/shell/reporttitles.h"
#include "ui/window/rptwind.h"

namespace DDM {

// ---- Handlers: most reports do nothing there.

using Tree = TreeTAG*;
MsgValue ReportCallbackDefinition::OnGetTransDict(Tree, MsgValue, MsgValue) { return 0; }
MsgValue ReportCallbackDefinition::OnGetTransLine(Tree, MsgValue, MsgValue) { return 0; }
MsgValue ReportCallbackDefinition::OnPopulate(Tree, MsgValue, MsgValue) { return 0; }
MsgValue ReportCallbackDefinition::OnGetRowHeaders(Tree, MsgValue, MsgValue) { return FillInRowHdrs(); }
MsgValue ReportCallbackDefinition::OnGetTransHeader(Tree, MsgValue, MsgValue) { return 0; }
MsgValue ReportCallbackDefinition::OnGetTransFooter(Tree, MsgValue, MsgValue) { return 0; }
MsgValue ReportCallbackDefinition::OnKiroZoom(Tree, MsgValue, MsgValue) { return 0; }
MsgValue ReportCallbackDefinition::OnRecalcStart(Tree, MsgValue, MsgValue) { return 0; }
MsgValue ReportCallbackDefinition::OnRecalcDone(Tree, MsgValue, MsgValue) { return 0; }
MsgValue ReportCallbackDefinition::OnFixUpRowParents(Tree, MsgValue, MsgValue) { return 0; }
MsgValue ReportCallbackDefinition::OnGetSubtitle(Tree, MsgValue, MsgValue) { return 0; }
MsgValue ReportCallbackDefinition::OnGetTransLineFormula(Tree, MsgValue, MsgValue) { return 0; }
MsgValue ReportCallbackDefinition::OnGetTransFooterFormula(Tree, MsgValue, MsgValue) { return 0; }
MsgValue ReportCallbackDefinition::OnGetColWidth(Tree, MsgValue, MsgValue) { return 0; }
MsgValue ReportCallbackDefinition::OnIsEdListReport(Tree, MsgValue, MsgValue) { return 0; }
MsgValue ReportCallbackDefinition::OnCreateReport(ReportDefTag*, MsgValue, MsgValue) { return 0; }
MsgValue ReportCallbackDefinition::OnBuildMemBuffer(ReportDefTag*, MsgValue, MsgValue) { return 0; }
MsgValue ReportCallbackDefinition::OnUseMemBuffer(ReportDefTag*, MsgValue, MsgValue) { return 0; }

MsgValue ReportCallbackDefinition::OnDestroy(TreeTAG* tree, MsgValue, MsgValue) {
    RptDestroy(tree->hReport);
    return 0;
}

MsgValue ReportCallbackDefinition::OnIsStable(TreeTAG* tree, MsgValue, MsgValue) {
    const ReportDefTag* report = tree->hReport;
    const bool waits = report->bits.Has(RptBit::RegenPending) || report->bits.Has(RptBit::RefreshPending);
    return waits && !report->bits2.Has(RptBit2::RegenDeferred);
}

MsgValue ReportCallbackDefinition::OnGetPrevPerDates(TreeTAG* tree, MsgValue from, MsgValue to) {
    RptPrevPeriod(tree->hReport, from.To<DateType32>(), to.To<DateType32>());
    return 0;
}

MsgValue ReportCallbackDefinition::ViewerCallback(TreeTAG* tree, ReportMsgTag message, MsgValue a,
                                                  MsgValue b) {
    switch (message) {
        case ReportMsgTag::GetRowHeaders:
            return OnGetRowHeaders(tree, a, b);
        case ReportMsgTag::GetTransDict:
            return OnGetTransDict(tree, a, b);
        case ReportMsgTag::GetTransLine:
            return OnGetTransLine(tree, a, b);
        case ReportMsgTag::Populate:
            return OnPopulate(tree, a, b);
        case ReportMsgTag::GetSubtitle:
            return OnGetSubtitle(tree, a, b);
        case ReportMsgTag::GetTransHeader:
            return OnGetTransHeader(tree, a, b);
        case ReportMsgTag::GetTransFooter:
            return OnGetTransFooter(tree, a, b);
        case ReportMsgTag::KiroZoom:
            return OnKiroZoom(tree, a, b);
        case ReportMsgTag::RecalcDone:
            return OnRecalcDone(tree, a, b);
        case ReportMsgTag::Destroy:
            return OnDestroy(tree, a, b);
        case ReportMsgTag::IsStable:
            return OnIsStable(tree, a, b);
        case ReportMsgTag::GetPrevPerDates:
            return OnGetPrevPerDates(tree, a, b);
        case ReportMsgTag::RecalcStart:
            return OnRecalcStart(tree, a, b);
        case ReportMsgTag::FixUpRowParents:
            return OnFixUpRowParents(tree, a, b);
        case ReportMsgTag::IsEdListReport:
            return OnIsEdListReport(tree, a, b);
        case ReportMsgTag::GetTransLineFormula:
            return OnGetTransLineFormula(tree, a, b);
        case ReportMsgTag::GetTransFooterFormula:
            return OnGetTransFooterFormula(tree, a, b);
        case ReportMsgTag::GetColWidth:
            return OnGetColWidth(tree, a, b);
        default:
            return 0;
    }
}

MsgValue ReportCallbackDefinition::ReportCallback(ReportDefTag* report, RptProcMsgTag message, MsgValue a,
                                                  MsgValue b) {
    switch (message) {
        case RptProcMsgTag::CreateReport:
            return OnCreateReport(report, a, b);
        case RptProcMsgTag::BuildMemBuffer:
            return OnBuildMemBuffer(report, a, b);
        case RptProcMsgTag::UseMemBuffer:
            return OnUseMemBuffer(report, a, b);
    }
    return 0;
}

// ---- Definitions

int ReportDefinitionTemplate::OnMemorize(ReportDefTag*, std::unique_ptr<UTagBufWriter>&) { return 0; }
int ReportDefinitionTemplate::OnRecallMemorized(ReportDefTag*, UTagBufReader&) { return 0; }

MsgValue ReportDefinitionTemplate::OnBuildMemBuffer(ReportDefTag* report, MsgValue, MsgValue b) {
    return OnMemorize(report, *b.To<std::unique_ptr<UTagBufWriter>>());
}

MsgValue ReportDefinitionTemplate::OnUseMemBuffer(ReportDefTag* report, MsgValue a, MsgValue) {
    return OnRecallMemorized(report, *a.To<UTagBufReader>());
}

bool ReportDefinitionTemplate::OnInit() { return true; }
bool ReportDefinitionTemplate::OnCopyParent(ReportDefTag*, ReportDefTag*) { return true; }
bool ReportDefinitionTemplate::OnFinish(ReportDefTag*, MsgValue, const TString&) { return true; }
ReportDefSize ReportDefinitionTemplate::GetReportDefSize() const { return ReportDefSize::ReportDefTag; }
int ReportDefinitionTemplate::OnClientFilter(TxListTag*, TxListProcMsgTag, int, int) { return 1; }
bool ReportDefinitionTemplate::UseGenericReportCallback() const { return true; }
bool ReportDefinitionTemplate::ShowActiveFilterForName() const {
    return keys_.Has(ReportKeyTag::ActiveNameFilter);
}

TString ReportDefinitionTemplate::GetTitle(ReportDefTag*) const { return StandardTitleOf(GetReportType()); }

bool ReportDefinitionTemplate::RegisterCommand() {
    if (!GetCommandName().IsEmpty())
        WZCommands.Add(new WZReportMenuCommand(GetCommandName(), GetReportType(), GetTitle(nullptr)));
    return true;
}

bool ReportDefinitionTemplate::InvokeReport() {
    const TString name = GetCommandName();
    if (name.IsEmpty()) return false;
    ExecuteCommand(CCommandAndArgs(name));
    return true;
}

// ---- Manager

ReportDefinitionManager& ReportDefinitionManager::Instance() {
    static ReportDefinitionManager manager;
    return manager;
}

ReportDefinitionManager::ReportDefinitionManager() { AddClassReports(*this); }

ReportDefinitionTemplate* ReportDefinitionManager::GetReportDefinition(StandardReportType type) const {
    const auto found = definitions_.find(type);
    return found == definitions_.end() ? nullptr : found->second.get();
}

bool ReportDefinitionManager::InvokeReport(StandardReportType type) {
    ReportDefinitionTemplate* definition = GetReportDefinition(type);
    return definition && definition->InvokeReport();
}

bool ReportDefinitionManager::RegisterCommands() {
    if (commandsRegistered_) return true;
    for (const auto& [type, definition] : definitions_) {
        if (!definition->RegisterCommand()) return false;
    }
    commandsRegistered_ = true;
    return true;
}

bool ReportDefinitionManager::RegisterReport(std::unique_ptr<ReportDefinitionTemplate>& definition) {
    if (!definition) return false;
    const StandardReportType type = definition->GetReportType();
    if (definitions_.contains(type)) return false;
    ReportDefinitionTemplate& added = *(definitions_[type] = std::move(definition));
    // Settings, page and command are asked of the definition itself.
    DescribeType(type, {kNoCommand, kNoPage, added.GetKeys()});
    if (commandsRegistered_) added.RegisterCommand();
    return true;
}

ReportDefinitionTemplate* DefinitionOf(StandardReportType type) {
    return ReportDefinitionManager::Instance().GetReportDefinition(type);
}

bool IsKnown(StandardReportType type) { return DefinitionOf(type) || RptListFind(type); }

TString TitleOf(StandardReportType type) {
    const ReportDefinitionTemplate* definition = DefinitionOf(type);
    return definition ? definition->GetTitle(nullptr) : StandardTitleOf(type);
}

std::optional<ProgramFeatureBucket> AreaOf(StandardReportType type) {
    if (const ReportDefinitionTemplate* definition = DefinitionOf(type))
        return definition->GetFeatureBucket();
    const CreateReportFuncsTag* row = RptListFind(type);
    return row ? std::optional(row->featureBucket) : std::nullopt;
}

}  // namespace DDM
