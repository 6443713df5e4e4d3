// Stored form of a report's definition, the top of the stream.
#include "storage/snapshots/internal/recordtables.h"

namespace snapshot {
namespace {

using Def = ReportDefTag;

const Record<CompareColTag> CompareColTypeSerializer = [] {
    using C = CompareColTag;
    return Record<C>{Basics<U8>(0, {&C::noActual,
                                    &C::qty,
                                    &C::qtyOnly,
                                    &C::cogs,
                                    &C::avgPrice,
                                    &C::avgCogs,
                                    &C::grossMargin,
                                    &C::pctOfSales,
                                    &C::grossMarginPct,
                                    &C::prevPeriod,
                                    &C::prevPeriodPctChange,
                                    &C::prevPeriodChange,
                                    &C::prevYear,
                                    &C::prevYearPctChange,
                                    &C::prevYearChange,
                                    &C::ytd,
                                    &C::pctYtd,
                                    &C::pctOfIncome,
                                    &C::pctOfExpense,
                                    &C::pctOfRow,
                                    &C::pctOfColumn,
                                    &C::budget,
                                    &C::overBudget,
                                    &C::pctOfBudget,
                                    &C::hours,
                                    &C::rate,
                                    &C::ytdBudget,
                                    &C::annualBudget,
                                    &C::forecast,
                                    &C::miles,
                                    &C::mileageExpense,
                                    &C::billableAmount,
                                    &C::billedMiles,
                                    &C::unbilledMiles,
                                    &C::notBillableMiles})};
}();

const Record<Def> ReportBits1Serializer = {Flags(0, 31, &Def::bits, 0)};
const Record<Def> ReportBits2Serializer = {Flags(0, 12, &Def::bits2, 0), Flags(13, 30, &Def::bits2, 14)};
const Record<Def> ReportBits3Serializer = {Flags(0, 27, &Def::bits3, 0)};

const Record<Def> ReportSpecificsSerializer = {
    Basic<U32>(0, &Def::sortBy),
    Flags(1, 6, &Def::transColumnTotals, 0),
    Flags(7, 13, &Def::transColumnTotals, 7),
    Basics<I16>(
        21, {&Def::delayReceiptsDays, &Def::agingInterval, &Def::agingThrough, &Def::collectionsDaysPastDue}),
    Basics<I32>(25, {&Def::summarySortBy, &Def::defaultSummarySortBy}),
    Bits(27, &Def::summarySortDescending, 1),
};

// ---- The tree

const Record<TreeTAG> TreeBitsSerializer = {Flags(0, 5, &TreeTAG::flags, 0)};

auto NodeCountOf(U32 id, Part<NodeTreeTag> Def::*axis) {
    return Derived<U32>(id, [=](const TreeTAG& tree) {
        const Part<NodeTreeTag>& nodes = tree.hReport->*axis;
        return nodes ? nodes->nodes.size() : 0;
    });
}

const Record<TreeTAG> TreeSerializer = {
    Basic<U8>(0, &TreeTAG::treeKind),
    Staged<U16>(
        1, [](const TreeTAG& tree) { return tree.hReport->stdReportType; },
        // The right to see a report goes by the type that it is listed with.
        [](TreeTAG& tree, U16 type) {
            Require(type == tree.hReport->stdReportType, "it is of another type");
        }),
    Spare<U8>(2),
    NodeCountOf(3, &Def::hRowAxis),
    Basic<U32>(4, &TreeTAG::colCount),
    NodeCountOf(5, &Def::hSubColAxis),
    Basic<U32>(6, &TreeTAG::rowTitleColumns),
    Basic<U32>(7, &TreeTAG::mainAxisType),
    Spare<U8>(8),
    Compound(10, Inside(&TreeTAG::hReport, &Def::format), FormatSerializer),
    SpareRecord(11, [](Writer& out) { RVDateRangeTypeSerializer.WriteRecord(out, {}); }),
    Compound(12, &TreeTAG::dateCrit, DateCritSerializer),
    Compound(13, &TreeTAG::titleDateCrit, DateCritSerializer),
    Compound(14, kSelf, TreeBitsSerializer),
};

// ---- What only some families of reports have

// Empty for a report of another family.
template <class Family>
auto OfFamily(U32 id, const Record<Family>& table) {
    return Item{id,
                [&table](Writer& out, const Def& report) {
                    if (const auto* member = dynamic_cast<const Family*>(&report))
                        table.WriteRecord(out, *member);
                },
                [&table](Reader& in, Def& report) {
                    if (auto* member = dynamic_cast<Family*>(&report)) table.ReadRecord(in, *member);
                }};
}

const Record<ListReportDefTag> ListReportSerializer = {
    Basic<U32>(0, &ListReportDefTag::totalNode),
    Basic<U32>(1, &ListReportDefTag::listType),
    Basic<I16>(2, &ListReportDefTag::listSubtype),
    Basic<U8>(3, &ListReportDefTag::building),
};

const Record<TQVCompareColTag> TqvCompareColTypeSerializer = [] {
    using C = TQVCompareColTag;
    return Record<C>{Basics<U8>(0, {&C::showActCost,
                                    &C::showActRevenue,
                                    &C::showDollarDifference,
                                    &C::showPctDifference,
                                    &C::showQtySold,
                                    &C::showCost,
                                    &C::showSalesPrice,
                                    &C::showPctMarkup,
                                    &C::showPctMargin,
                                    &C::showPctActualMargin,
                                    &C::showEstCost,
                                    &C::showEstRevenue,
                                    &C::showCostDifference,
                                    &C::showCostPctDifference,
                                    &C::showPctComplete,
                                    &C::showEarnedRevenue,
                                    &C::showWIPDifference,
                                    &C::showRevenueDifference,
                                    &C::showRevenuePctDifference,
                                    &C::showBilled,
                                    &C::showUnbilled,
                                    &C::showNotBillable,
                                    &C::showEstimated,
                                    &C::free1,
                                    &C::free2})};
}();

const Record<JobTimeBlock> TqvReportSerializer = {
    Basic<U32>(0, &JobTimeBlock::free0),
    Basic<I16>(1, &JobTimeBlock::timeFmtPickID),
    Basic<I8>(2, &JobTimeBlock::timeFmtChoice),
    Compound(3, &JobTimeBlock::columns, TqvCompareColTypeSerializer),
    Basic<U32>(4, &JobTimeBlock::reportType),
    Basic<U32>(5, &JobTimeBlock::zoomTarget),
    Basic<U32>(6, &JobTimeBlock::costOrRevenue),
    Basics<U16>(7, {&JobTimeBlock::free7, &JobTimeBlock::free8}),
    Basic<U32>(9, &JobTimeBlock::jobStatus),
    Bits(10, &JobTimeBlock::free10, 1),
};

// The filter of a mileage report has 176 bytes: its dates, the billing status and the codes of its four
// selections, then zeros. The members of a set are left out: nothing is selected by them any more.
constexpr std::size_t kTripCriteriaSize = 176;
constexpr EdListCritTag CTripCriteria::*kTripSelections[] = {
    &CTripCriteria::customerCrit, &CTripCriteria::vehicleCrit, &CTripCriteria::billingItemCrit,
    &CTripCriteria::classCrit};

void WriteTripCriteria(Writer& out, const CTripCriteria& criteria) {
    const std::size_t end = out.Bytes().size() + kTripCriteriaSize;
    out.Put(criteria.dateCrit.range);
    out.Put(criteria.dateCrit.calendar);
    WriteDate(out, criteria.dateCrit.from);
    WriteDate(out, criteria.dateCrit.to);
    out.Put(criteria.billing);
    for (const auto selection : kTripSelections) out.Put((criteria.*selection).sel);
    while (out.Bytes().size() < end) out.Put(U8(0));
}

void ReadTripCriteria(Reader& in, CTripCriteria& criteria) {
    Require(in.Remaining() == kTripCriteriaSize, "the filter of trips has another size");
    criteria.dateCrit = {in.Take<I8>(), in.Take<U8>(), ReadDate(in), ReadDate(in)};
    criteria.billing = in.Take<U8>();
    for (const auto selection : kTripSelections) (criteria.*selection).sel = in.Take<U32>();
}

auto TripCriteria(U32 id, CTripCriteria CTripReportDef::*criteria) {
    return Item{id,
                [=](Writer& out, const CTripReportDef& report) { WriteTripCriteria(out, report.*criteria); },
                [=](Reader& in, CTripReportDef& report) { ReadTripCriteria(in, report.*criteria); }};
}

const Record<CTripReportDef> TripReportSerializer = {
    TripCriteria(0, &CTripReportDef::m_tripCrit),
    TripCriteria(1, &CTripReportDef::m_zoomCrit),
};

constexpr auto kView = [](auto& report) -> ReportTag& { return *report.tree.hRV; };

}  // namespace

const Record<ReportDefTag> ReportDefHandleSerializer = {
    Basics<U32>(0, {&Def::rowAxisType, &Def::rowAxisTypeInUse}),
    Choice(2, &Def::includedRows, kIncludeNonZero),
    Basic<I32>(3, &Def::rowAxisOptions),
    Basics<U32>(4, {&Def::colAxisType, &Def::colAxisTypeInUse}),
    Choice(6, &Def::includedColumns, kIncludeNonZero),
    Basic<U32>(7, &Def::subColAxisType),
    Basic<I16>(8, &Def::colAxisPickID),
    Compound(9, &Def::dateCrit, DateCritSerializer),
    Compound(10, &Def::enteredDateCrit, DateCritSerializer),
    Compound(11, &Def::paidThruDateCrit, DateCritSerializer),
    Choice(12, &Def::basis, kNoBasis),
    Compound(13, &Def::tree, TreeSerializer),
    CompoundPointer(14, &Def::hRowAxis, NodeTreeSerializer),
    CompoundPointer(15, &Def::hColAxis, NodeTreeSerializer),
    CompoundPointer(16, &Def::hSubColAxis, NodeTreeSerializer),
    Basics<U32>(17, {&Def::rowsCumulative, &Def::columnsCumulative, &Def::fromBeginning}),
    Basic<U32>(20, &Def::calendarType),
    Array(21, Inside(kView, &ReportTag::cells), CellTypeSerializer, Progress::StepEach),
    Choice(22, &Def::whichCompareCol, COMPARE_ANNUAL_BUDGET),
    Compound(23, &Def::compareOptions, CompareColTypeSerializer),
    Basic<U32>(24, &Def::subColumnBase),
    Pooled(Inside(&Def::tree, &TreeTAG::strings), CompoundPointer(25, &Def::hTransDict, TransDictSerializer)),
    Basic<U32>(26, &Def::readsOpenBalances),
    SpareRecord(27, [](Writer& out) { BalTypeSerializer.WriteRecord(out, BalCreate(0, 0, 0)); }),
    Basic<I32>(28, &Def::memRptRecNum),
    Basic<I32>(29, &Def::memRptModTime),
    Basic<U32>(30, &Def::kzReportType),
    Date(31, &Def::agingDate),
    Basic<I16>(32, &Def::critDatePickID),
    Basic<U32>(33, &Def::defaultSortBy),
    Spare<I32>(34),
    Compound(35, kSelf, ReportBits1Serializer),
    Compound(36, kSelf, ReportBits2Serializer),
    Compound(37, kSelf, ReportSpecificsSerializer),
    Choice(38, &Def::specificsType, kCollectionsSpecifics),
    Choice(39, &Def::keyFocus, kFocusButtonBar),
    Basics<U8>(40, {&Def::only1099Vendors, &Def::only1099Accounts, &Def::showBelowThreshold,
                    &Def::cashFlowStatement}),
    Basic<I32>(44, &Def::pagesWide),
    Basics<U32>(45, {&Def::rptAccntShow, &Def::rptItemShow}),
    Compound(47, kSelf, ReportBits3Serializer),
    Basic<I32>(48, &Def::budgetCriteria),
    Basic<U32>(49, &Def::condenseMode),
    Basic<U32>(50, &Def::requestedReportType),
    Basic<U8>(53, &Def::showInTransCurrency),
    String(54, &Def::transCurrencyCode),
    Basic<U8>(55, &Def::mixedCurrencies),
    Basics<U8>(56, {&Def::defOnly, &Def::useAltDateOnCreate}),
    Basics<U8>(58, {&Def::useAvailQty, &Def::hideZeroQOH, &Def::usedBySpecificReports}),
    Basic<I32>(62, &Def::stateTypeSelection),
    OfFamily(63, ListReportSerializer),
    CompoundPointer(64, &Def::jobTime, TqvReportSerializer),
    OfFamily(65, TripReportSerializer),
    Compound(66, kView, ReportSerializer),
    CompoundPointer(67, &Def::hMemTxDict, MemTxDictSerializer),
    Basic<U32>(68, &Def::form1099Kind),
};

}  // namespace snapshot
