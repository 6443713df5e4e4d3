/*
 * Holds copies of the columns and sorting of transaction and list reports and carries changes on
 * to the report's definition. Constructors read the definition; setters check a value, then change
 * both the copy and the report, if there is one. Each class with settings of its own adds an entry
 * to own_ for comparing and copying them, and copying runs through the setters so that the
 * target's report follows. Columns must be in place before the sort key, because a key may be
 * valid only through a column. Income tax preparation pins its sorting, and lists check keys
 * against their dictionary.
 */
#include "ui/properties/transactionproperties.h"

#include "engine/definitions/initialisers.h"
#include "engine/report/txdict.h"
#include "engine/view/reportfonts.h"
#include "host/lists/eldictionary.h"
#include "host/shell/reporttypes.h"
#include "reports/lists/lrptmgr.h"
#include "ui/properties/bindings.h"
#include "ui/properties/internal/settingtable.h"

using properties::Setting;

namespace {

constexpr unsigned kKeyOfColumn = 6;  // sort key less column id

// Sort keys that transaction reports have had from the beginning, or whose columns the toolbar offers.
struct KeyRange {
    // Both ends belong to the range, so {196, 196} is the single key 196.
    int first, last;
};
// A key in a gap is valid only through a column of the report: 105 needs a column with id 99.
constexpr KeyRange kSortKeys[] = {{0, 104},   {107, 126}, {129, 135}, {143, 144}, {146, 150}, {153, 154},
                                  {156, 180}, {196, 196}, {213, 215}, {217, 224}, {231, 232}, {236, 237}};

// The same pointer, or no title on both sides, is equal at once; a title on one side only is a
// difference.
bool HasSameTitle(const TransColTAG& a, const TransColTAG& b) {
    return a.title == b.title || (a.title && b.title && *a.title == *b.title);
}

// Titles are no difference: they follow from the column and from what the company calls it.
// Of the flags only those count that the user or the dictionary decides.
bool IsSameColumn(const TransColTAG& a, const TransColTAG& b) {
    // The low 13 bits. The XOR leaves the bits that differ and the mask drops those above: words
    // 0x2001 and 0x0001 differ only in 0x2000 and count as equal.
    constexpr unsigned kDeciding = 0x1FFF;
    return a.id == b.id && a.kind == b.kind && a.width == b.width && a.titleID == b.titleID &&
           a.displayPosition == b.displayPosition && ((a.flags.Word() ^ b.flags.Word()) & kDeciding) == 0;
}

// Whether both have the same width apart from the zoom, by which b is `enlarged` against a. Only what is
// shown has a width, and only one that the user chose is a setting.
bool IsAsWide(const TransColTAG& a, const TransColTAG& b, double enlarged) {
    constexpr double kRounding = 4;  // pixels; each step of the zoom rounds to whole ones
    if (!a.flags.Has(TxColBit::Shown) || !b.flags.Has(TxColBit::Shown)) return true;
    // One width chosen by the user is enough to make the comparison count.
    if (!a.flags.Has(TxColBit::OwnWidth) && !b.flags.Has(TxColBit::OwnWidth)) return true;
    // With letters 8 wide in a and 12 in b, enlarged is 1.5: a width of 100 should have become
    // 150, and 144 to 156 pass. Below a zoom of 1 the tolerance stays at 4 pixels.
    return std::abs(a.auxValue * enlarged - b.auxValue) <= kRounding * std::max(1.0, enlarged);
}

constexpr std::tuple kTransactionHistory = {
    Setting{&CRPTransactionHistory::GetShowDetail, &CRPTransactionHistory::SetShowDetail},
};

}  // namespace

CRPTransaction::CRPTransaction(ReportDefTag* report) : CReportProperties(report) {
    // Registered before the return for a null report, so that settings without a report can be
    // compared and copied too.
    own_.push_back(properties::Own<CRPTransaction>(&CRPTransaction::HasEqualOwn, &CRPTransaction::CopyOwn));
    if (!report) return;
    ResetColumns(report);
    sortBy_ = report->sortBy;
    defaultSortBy_ = report->defaultSortBy;
    isDescending_ = report->transColumnTotals.Has(TxTotalBit::SortDescending);
}

// The report must not be null. One without a column dictionary leaves no columns. The columns go
// before the titles because they point into them.
void CRPTransaction::ResetColumns(ReportDefTag* report) {
    columns_.clear();
    titles_.Clear();
    letterWidth_ = RptLetterWidth(report->format.fonts[kTransactionFont]);
    if (!report->hTransDict) return;
    for (const TransColTAG& column : report->hTransDict->columns)
        StoreColumn(columns_.emplace_back(), column);
}

// Gives place a copy of column whose title lies in titles_. An equal title already there is used
// again, so storing the same column repeatedly does not make the pool grow.
void CRPTransaction::StoreColumn(TransColTAG& place, const TransColTAG& column) {
    TString* title = place.title;
    const bool isNewTitle = column.title && (!title || *title != *column.title);
    if (isNewTitle) title = titles_.AddString(*column.title);
    place = column;
    // The assignment has just brought in the foreign title pointer, which may die with its report;
    // the own one replaces it.
    place.title = column.title ? title : nullptr;
}

// Without columns the result is a shared blank one, so the reference is good in that case too.
// References into columns_ end when the columns are reset or resized.
const TransColTAG& CRPTransaction::GetColumn(int index) const {
    static const TransColTAG none;
    if (columns_.empty()) return none;
    const bool isThere = index >= 0 && std::size_t(index) < columns_.size();
    return columns_[isThere ? std::size_t(index) : 0];
}

std::int32_t CRPTransaction::ValidateColumn(const TransColTAG&) const { return 0; }

// Replaces an existing column and never appends one. The copy is stored and its title worded
// first, then the report's column takes the result; if the report has fewer columns, only the copy
// changes.
std::int32_t CRPTransaction::SetColumn(int index, const TransColTAG& column, CBFunctor0) {
    const std::int32_t status = ValidateColumn(column);
    if (index < 0 || std::size_t(index) >= columns_.size()) return E_INVALIDARG;
    if (status < 0) return status;
    const auto at = std::size_t(index);
    StoreColumn(columns_[at], column);
    RefreshColumnTitle(index);
    const ReportDefTag* report = GetReportHandle();
    if (!report || !report->hTransDict || at >= report->hTransDict->columns.size()) return status;
    // The report's titles lie in the report's own pool.
    TransColTAG& place = report->hTransDict->columns[at];
    // Kept before the assignment, which puts a pointer into titles_ in its place. The report must
    // not keep that pointer, since ResetColumns clears the pool.
    TString* title = place.title;
    const bool keepsTitle = HasSameTitle(place, columns_[at]);
    place = columns_[at];
    place.title = keepsTitle || !place.title ? title : GetReportStringsPtr()->AddString(*place.title);
    return status;
}

void CRPTransaction::RefreshColumnTitle(int index) {
    constexpr short kColumnTitles = 7200;
    RefreshColumnTitle(index, HINSTANCE::Engine, kColumnTitles);
}

void CRPTransaction::RefreshColumnTitle(int index, HINSTANCE module, short titleBlock) {
    TransColTAG& column = columns_[std::size_t(index)];
    const bool isCustom = column.flags.Has(TxColBit::CustomField);
    if (isCustom && column.flags.Has(TxColBit::Unused)) return;
    TString title;
    if (isCustom) {
        // Labels go by position among the custom fields: with custom fields at 4, 7 and 9, the
        // column at 9 takes label 2. Unused ones count as well, though they keep their titles.
        const auto end = columns_.begin() + index;
        const auto before = std::count_if(columns_.begin(), end, [](const TransColTAG& other) {
            return other.flags.Has(TxColBit::CustomField);
        });
        title = CCustomFieldDefs::CustomDictGetLabelDirectIndex(int(before));
    } else {
        title = GetIndStringC(module, titleBlock, column.titleID);
        if (column.flags.Has(TxColBit::BuiltTitle))
            GetCustomStringForColumnTitle(GetReportHandle(), titleBlock, module, &column, title);
    }
    // Adds to the pool only when the wording has changed.
    if (!column.title || *column.title != title) column.title = titles_.AddString(title);
}

std::int32_t CRPTransaction::ValidateSortBy(const TxRptSortByTag& key) const {
    const int number = int(key);
    const bool isKnown = std::ranges::any_of(
        kSortKeys, [number](const KeyRange& range) { return number >= range.first && number <= range.last; });
    // Accepts the keys of columns that the report has: 140 is in no range, but valid with a column
    // of id 134. Id 0 marks no real column here.
    const bool isColumn = std::ranges::any_of(columns_, [key](const TransColTAG& column) {
        return column.id != 0 && unsigned(column.id) + kKeyOfColumn == unsigned(key);
    });
    return isKnown || isColumn ? 0 : E_INVALIDARG;
}

std::int32_t CRPTransaction::ValidateDefaultSortBy(const TxRptSortByTag& key) const {
    return ValidateSortBy(key);
}

// ValidateSortBy is virtual, so even a qualified call from CRPList applies the rule for lists.
std::int32_t CRPTransaction::SetSortBy(const TxRptSortByTag& key, CBFunctor0) {
    return Store(ValidateSortBy(key), sortBy_, key, &ReportDefTag::sortBy);
}

std::int32_t CRPTransaction::SetDefaultSortBy(const TxRptSortByTag& key, CBFunctor0) {
    return Store(ValidateSortBy(key), defaultSortBy_, key, &ReportDefTag::defaultSortBy);
}

std::int32_t CRPTransaction::SetSortOrder(const bool& isDescending, CBFunctor0) {
    return StoreFlag(isDescending_, isDescending, &ReportDefTag::transColumnTotals,
                     TxTotalBit::SortDescending);
}

bool CRPTransaction::HasEqualOwn(const CRPTransaction& other) const {
    // The zoom between both sets, taken from their letter widths. If either is unknown, widths are
    // compared as they are.
    const double enlarged =
        letterWidth_ && other.letterWidth_ ? double(other.letterWidth_) / letterWidth_ : 1;
    return sortBy_ == other.sortBy_ && defaultSortBy_ == other.defaultSortBy_ &&
           isDescending_ == other.isDescending_ &&
           std::ranges::equal(columns_, other.columns_, [&](const TransColTAG& a, const TransColTAG& b) {
               return IsSameColumn(a, b) && IsAsWide(a, b, enlarged);
           });
}

// The size is set first because SetColumn refuses an index beyond the end. Going upwards matters
// too: the title of a custom field depends on the flags of the columns before it.
void CRPTransaction::CopyOwn(const CRPTransaction& other) {
    columns_.resize(other.columns_.size());
    letterWidth_ = other.letterWidth_;
    // While filters are being extracted from customized reports, columns stay as they are.
    for (int i = 0; i < GetColumnCount() && !customizedFilterExtraction; ++i)
        SetColumn(i, other.GetColumn(i));
    // After the columns, since a key may be valid only through one of them.
    SetSortBy(other.sortBy_);
    SetDefaultSortBy(other.defaultSortBy_);
    SetSortOrder(other.isDescending_);
}

CReportProperties::BinderPtr CRPTransaction::SortByBinder() {
    using T = CRPTransaction;
    return properties::Bind(this, &T::GetSortBy, &T::SetSortBy, &T::ValidateSortBy);
}

CReportProperties::BinderPtr CRPTransaction::SortOrderBinder() {
    // Needs no check, as both directions are valid.
    return properties::Bind(this, &CRPTransaction::GetSortOrder, &CRPTransaction::SetSortOrder);
}

// Without a report, details stay shown.
CRPTransactionHistory::CRPTransactionHistory(ReportDefTag* report)
    : CReportProperties(report), CRPTransaction(report) {
    own_.push_back(properties::Own<CRPTransactionHistory>(kTransactionHistory));
    if (report) showDetail_ = report->bits2.Has(RptBit2::ShowDetail);
}

std::int32_t CRPTransactionHistory::SetShowDetail(const bool& on, CBFunctor0) {
    return StoreFlag(showDetail_, on, &ReportDefTag::bits2, RptBit2::ShowDetail);
}

CReportProperties::BinderPtr CRPTransactionHistory::ShowDetailBinder() {
    return properties::Bind(this, &CRPTransactionHistory::GetShowDetail,
                            &CRPTransactionHistory::SetShowDetail);
}

CRPIncomeTaxPrep::CRPIncomeTaxPrep(ReportDefTag* report) : CReportProperties(report), CRPTransaction(report) {
    FixSort();
}

void CRPIncomeTaxPrep::FixSort() {
    // Lies in the known range 107 to 126 and so is accepted whatever columns the report has.
    constexpr TxRptSortByTag kAccountType{125};
    SetSortBy(kAccountType);
    SetDefaultSortBy(kAccountType);
    SetSortOrder(false);
}

bool CRPIncomeTaxPrep::operator==(const CReportProperties& other) const {
    // This class adds no entry to own_, so the cast alone tells it from another transaction report
    // with equal settings.
    return CReportProperties::operator==(other) && dynamic_cast<const CRPIncomeTaxPrep*>(&other);
}

void CRPIncomeTaxPrep::Copy(const CReportProperties* other) {
    CRPTransaction::Copy(other);
    // Copying has just brought in the other report's sorting.
    FixSort();
}

namespace {
constexpr TxRptSortByTag kListOrder{0xFFFFFFFF};  // -1
}  // namespace

// list_ is null without a report or with one that is no list; the setters then change only the
// copies.
CRPList::CRPList(ReportDefTag* report)
    : CReportProperties(report), CRPTransaction(report), list_(dynamic_cast<ListReportDefTag*>(report)) {
    own_.push_back(properties::Own<CRPList>(&CRPList::HasEqualOwn, &CRPList::CopyOwn));
    if (list_) {
        dictionary_ = list_->pElDictionary;
        variant_ = list_->listSubtype;
        if (list_->pMemFilterBag) filters_ = *list_->pMemFilterBag;
        if (const CListReportSortInfo* sort = list_->pListReportSort.get()) {
            // The qualified calls skip the overrides, which would write the sorting back to where
            // it was just read. The check still is that of CRPList and needs list_, which is set
            // by now.
            CRPTransaction::SetSortBy(TxRptSortByTag(sort->entryID));
            CRPTransaction::SetSortOrder(sort->descending);
        }
        UpdateSubtitleFromFilters(filters_);
    }
    // Qualified because the override accepts this key without storing it.
    CRPTransaction::SetDefaultSortBy(kListOrder);
}

// Dictionary and variant are copied but not compared.
bool CRPList::HasEqualOwn(const CRPList& other) const { return filters_ == other.filters_; }

// list_ is left alone: each object stays with its own report.
void CRPList::CopyOwn(const CRPList& other) {
    dictionary_ = other.dictionary_;
    SetFilterBag(other.filters_);
    variant_ = other.variant_;
}

std::int32_t CRPList::ValidateSortBy(const TxRptSortByTag& key) const {
    // Without a list there is nothing to check against, and any key passes. A list without a
    // dictionary takes only its own order.
    if (key == kListOrder || key == TxRptSortByTag{} || !list_) return 0;
    return list_->pElDictionary && list_->pElDictionary->GetDictEntry(std::int32_t(key)) ? 0 : E_INVALIDARG;
}

std::int32_t CRPList::SetSortBy(const TxRptSortByTag& key, CBFunctor0 caller) {
    // Checked before the report's sort specification is touched, so a refused key changes nothing.
    if (const std::int32_t status = ValidateSortBy(key); status < 0) return status;
    if (list_ && list_->pListReportSort) SetSortSpecColumn(list_->pListReportSort.get(), int(key));
    return CRPTransaction::SetSortBy(key, caller);
}

// Nothing to store: the constructor has set the only default there is.
std::int32_t CRPList::SetDefaultSortBy(const TxRptSortByTag& key, CBFunctor0) {
    return key == kListOrder ? 0 : E_NOINTERFACE;
}

std::int32_t CRPList::ValidateDefaultSortBy(const TxRptSortByTag& key) const {
    return key == kListOrder ? 0 : E_INVALIDARG;
}

std::int32_t CRPList::SetSortOrder(const bool& isDescending, CBFunctor0 caller) {
    if (list_ && list_->pListReportSort) list_->pListReportSort->descending = isDescending;
    return CRPTransaction::SetSortOrder(isDescending, caller);
}

void CRPList::RefreshColumnTitle(int) {}

std::int32_t CRPList::ValidateFilterBag(const CMemorizableFilterBag&) const { return 0; }

std::int32_t CRPList::SetFilterBag(const CMemorizableFilterBag& filters, CBFunctor0) {
    // The report gets a bag of its own, apart from filters_. The subtitle is not worded anew here.
    if (list_) list_->pMemFilterBag = std::make_unique<CMemorizableFilterBag>(filters);
    filters_ = filters;
    return 0;
}

bool CRPList::UpdateSubtitleFromFilters(const CMemorizableFilterBag& filters) {
    struct DatedList {
        unsigned report;
        ComponentType component;
        std::int32_t field;
    };
    constexpr DatedList kDatedLists[] = {{rpt::kNewHireList, ComponentType::Payroll, 1},
                                         {rpt::kTerminatedEmployeesList, ComponentType::Employment, 2}};
    constexpr std::uint16_t kSubtitle = 1;
    for (const DatedList& dated : kDatedLists) {
        if (dated.report != GetStandardReport()) continue;
        const auto* filter =
            dynamic_cast<const CDateMemorizableFilter*>(filters.GetMemFilter(dated.component, dated.field));
        // A copy, so expanding the dates leaves the filter as it is. A missing filter, or one that
        // is not for dates, gives a blank criterion to expand.
        DateCritTag dates = filter ? filter->first : DateCritTag();
        ExpandDateCrit(&dates);  // the list is that of this month, whenever it was opened or memorized
        SetDefaultSubtitle(DateRangeFormat(dates.from, dates.to, kSubtitle));
        return true;
    }
    return false;
}
