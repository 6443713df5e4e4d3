#include "engine/axes/nodereducer.h"
#include "engine/transactions/rpttx.h"
#include "host/criteria/linefields.h"
#include "host/foundation/settings.h"
#include "host/journal/txlist.h"
#include "host/shell/reporttypes.h"

namespace {

constexpr std::int64_t kMostPairs = 10000;

struct PairOfLine {
    TargType::Ref major, minor;
};
PairOfLine PairOf(AxisType axisID) {
    if (axisID == axis::kVendorThenJob) return {TargType::SourceName, TargType::Name};
    if (axisID == axis::kJobThenVendor) return {TargType::Name, TargType::SourceName};
    return {TargType::Name, TargType::Item};
}

std::int64_t ItemPairs(std::int64_t customers, StandardReportType reportType) {
    const std::int64_t items = GetItemListPtr()->GetTotUsed();
    const bool linesAlone =
        reportType == rpt::kJobItemDetail &&
        KillSwitchHelper::IsFeatureKeyExistAndEnabled("JobByDetailReport", "IsOnlyLineItemFeatureEnabled");
    if (!linesAlone) return customers * items;
    Util::Ops::Log(Util::Ops::kInfo, Util::Ops::kOrdinary,
                   "ReduceAxisNodes:: Only Line Item Feature Enabled");
    return items;
}

struct PairReader {
    PairOfLine pair;
    std::set<std::pair<std::int32_t, std::int32_t>>& found;
};
constexpr LineField kNeeds[] = {kTransactionField, kNameField, kItemField, kSplitAccountField,
                                kSourceNameField};

std::int64_t ReduceTxListProc(TxListTag& list, TxListProcMsgTag message, TxListChange& change) {
    if (message == TxListProcMsgTag::Needs)
        for (const LineField field : kNeeds) list.Criteria().TargetNeeds.set(field);
    if (message == TxListProcMsgTag::Read && change.newLine) {
        const auto* reader = static_cast<const PairReader*>(list.GetRefCon());
        const TargType& line = *change.newLine;
        reader->found.emplace(line.GetRec(reader->pair.major), line.GetRec(reader->pair.minor));
    }
    return 0;
}

}  // namespace

bool ReduceAxisNodes::ReportWillReduceNodes(AxisType axisType, StandardReportType reportType) {
    if (axisType == axis::kSalesTaxRevenue || axisType == axis::kItemsBySite ||
        axisType == axis::kItemsByCategory)
        return true;
    const std::int64_t customers = EdListGetTot(GetNameListPtr(), 1);
    const std::int64_t vendors = EdListGetTot(GetNameListPtr(), 2);
    if (axisType == axis::kVendorThenJob || axisType == axis::kJobThenVendor)
        return customers * vendors > kMostPairs;
    return axisType == axis::kItemsByCustomer && ItemPairs(customers, reportType) > kMostPairs;
}

bool ReduceAxisNodes::Setup(NodeTreeTag* tree) {
    reduced_ = ReportWillReduceNodes(tree->axisID, tree->hReport->stdReportType);
    return !reduced_ || ReadTransactions(tree);
}

bool ReduceAxisNodes::ReadTransactions(NodeTreeTag* tree) {
    ReportDefTag* report = tree->hReport;
    // A new pair needs a new row, so a change of a line is a change of the axis.
    report->bits.Set(RptBit::RegenOnAdded);
    report->bits.Set(RptBit::RegenOnChanged);

    const auto criteria = EditToCrit(report->critEdit);
    criteria->From = report->dateCrit.from;
    criteria->To = report->dateCrit.to;
    for (const LineField field : kNeeds) criteria->ListNeeds.set(field);
    if (tree->type->SetTCrit) tree->type->SetTCrit(tree, criteria.get());
    SetTCritForAllAxis(report, criteria.get());
    RestrictToPermittedTypes(*criteria);

    PairReader reader{PairOf(tree->axisID), pairs_};
    TxListTag* list = CreateTxList({.criteria = criteria.get(),
                                    .listProc = ReduceTxListProc,
                                    .refCon = &reader,
                                    .keepRows = false,
                                    .noLaterRead = true,
                                    .sortBag = nullptr});
    CloseTxList(list);
    return list != nullptr;
}

bool ReduceAxisNodes::MajorHasData(std::int32_t major) const {
    if (!reduced_) return true;
    const auto first = pairs_.lower_bound({major, 0});
    return first != pairs_.end() && first->first == major;
}

bool ReduceAxisNodes::PairHasData(std::int32_t major, std::int32_t minor) const {
    return !reduced_ || pairs_.contains({major, minor});
}

std::vector<std::int32_t> ReduceAxisNodes::MinorsOf(std::int32_t major) const {
    std::vector<std::int32_t> minors;
    for (auto pair = pairs_.upper_bound({major, 0}); pair != pairs_.end() && pair->first == major; ++pair)
        minors.push_back(pair->second);
    return minors;
}
