#include "engine/transactions/txsortkeys.h"

#include "engine/axes/findnode.h"
#include "engine/report/txcolumns.h"
#include "engine/stock/agingsort.h"
#include "engine/transactions/internal/sortvalues.h"

namespace {

NodeCount RowOf(ReportDefTag* report, const ItemInTxListTag& row, const TargType& line) {
    NodeTreeTag& rows = *report->hRowAxis;
    rows.asOfDate = report->dateCrit.to;
    return FindTxIn(rows, &line, row.TargetRecNum, nullptr, nullptr);
}

using enum EdListTypeType;

constexpr std::uint16_t kCustomFieldSize = 42;

std::uint16_t SizeOf(const SortKey& key) {
    switch (key.form) {
        case SortForm::AsByte:
        case SortForm::AsPosting:
            return sizeof(std::uint8_t);
        case SortForm::AsShort:
        case SortForm::AsUser:
            return sizeof(std::int16_t);
        case SortForm::AsAmount:
            return sizeof(BalType);
        case SortForm::AsText:
        case SortForm::AsDocument:
            return key.size;
        default:
            return sizeof(std::int32_t);
    }
}

std::unique_ptr<CSort> SortOf(const SortKey& key, std::int32_t position, ReportDefTag* report,
                              bool descending) {
    const auto make = [&]<class S>(std::type_identity<S>) -> std::unique_ptr<CSort> {
        return std::make_unique<S>(kByColumn, position, descending);
    };
    switch (key.form) {
        case SortForm::AsByte:
            return make(std::type_identity<CCharSort>());
        case SortForm::AsShort:
            return make(std::type_identity<CTaxLineSort>());
        case SortForm::AsLong:
            return make(std::type_identity<CLongSort>());
        case SortForm::AsULong:
            return make(std::type_identity<CULongSort>());
        case SortForm::AsUser:
            return make(std::type_identity<CUserSort>());
        case SortForm::AsDate:
            return make(std::type_identity<CDateTypeSort>());
        case SortForm::AsAmount:
            return make(std::type_identity<CBalTypeSort>());
        case SortForm::AsText:
            return make(std::type_identity<CStringSort>());
        case SortForm::AsDocument:
            return make(std::type_identity<CDocSort>());
        case SortForm::AsTransType:
            return make(std::type_identity<CTransTypeSort>());
        case SortForm::AsPosting:
            return make(std::type_identity<CPostingSort>());
        case SortForm::AsElement:
            return std::make_unique<CEdListSort>(key.list, kByColumn, position, descending);
        case SortForm::AsDescribed:
        case SortForm::Unsorted:
            break;
    }
    const EdlistShowNameTag shown = key.list == Items    ? report->rptItemShow
                                    : key.list == Accnts ? report->rptAccntShow
                                                         : EdlistShowNameTag::Description;
    return std::make_unique<CEdListDescNameSort>(key.list, shown, kByColumn, position, descending);
}

void Put(std::span<std::byte> area, const ColumnValue& value) {
    std::visit(
        [&]<class T>(const T& content) {
            if constexpr (!std::is_same_v<T, std::monostate>) SortKeyPut(area, content);
        },
        value);
}

// ---- Fixed keys

template <class... Parts>
void PutParts(std::span<std::byte> area, const Parts&... parts) {
    const auto put = [&](const auto& part) {
        SortKeyPut(area, part);
        area = area.subspan(std::min(sizeof(part), area.size()));
    };
    (put(parts), ...);
}

// Kind of name, counted from 1, and the type that the company gave it.
void PutNameType(std::span<std::byte> area, const CName& name, bool byJobType) {
    if (!name.IsValid()) return;
    CAbstractEdListElement type = byJobType ? name.GetJobType() : name.GetCustomerType();
    if (name.GetType() == NameTypeType::Vendor)
        type = byJobType ? CAbstractEdListElement() : name.GetVendorType();
    else if (name.GetType() != NameTypeType::Customer)
        type = {};
    PutParts(area, std::int32_t(name.GetType()) + 1, type.GetRecNum());
}

std::int32_t ItemType(const TargType& line) {
    constexpr std::int32_t kNoItem = 32766;
    return line.GetRec(TargType::Item) ? line.GetItem().GetKind() : kNoItem;
}

void WriteFixedKey(std::span<std::byte> area, std::int32_t field, ReportDefTag* report,
                   const ItemInTxListTag& row, const TargType& line) {
    switch (field) {
        case kFixedRow:
            return PutParts(area, RowOf(report, row, line));
        case kFixedNameType:
            return PutNameType(area, line.GetName(), false);
        case kFixedJobType:
            return PutNameType(area, line.GetName(), true);
        case kFixedItemType:
            return PutParts(area, ItemType(line));
        case kFixedItem:
            return PutParts(area, line.GetRec(TargType::Item));
        case kFixedItemOrders:
            return PutParts(area, line.GetRec(TargType::Item), std::uint8_t(line.GetIsPurchOrd()));
        case kFixedJournal:
            return PutParts(area, line.GetMaster(), std::uint32_t(line.GetLineNumber()),
                            std::uint8_t(line.GetLineKind()));
        case kFixedDate:
            return PutParts(area, line.TryToUseBilledDate());
        case kFixedAgingDate:
        case kFixedAgingDueDate:
            return PutParts(area, AgedFrom(line, field == kFixedAgingDate));
        case kFixedAccount:
            return PutParts(area, line.GetRec(TargType::Account));
        case kFixedNamePayItem:
            return PutParts(area, line.GetRec(TargType::Name), line.GetRec(TargType::PayItem));
        default:
            return;
    }
}

std::unique_ptr<CSort> MakeFixedSort(ReportDefTag* report, std::int32_t field, bool descending) {
    switch (field) {
        case kFixedNameType:
        case kFixedJobType:
            return std::make_unique<CNameTypeSort>(kByFixed, field, descending);
        case kFixedItemType:
            return std::make_unique<CItemTypeSort>(kByFixed, field, descending);
        case kFixedItem:
            return std::make_unique<CEdListSort>(Items, kByFixed, field, descending);
        case kFixedItemOrders:
            return std::make_unique<CInvoicePOSort>(kByFixed, field, descending);
        case kFixedJournal:
            return std::make_unique<CJournalSort>(kByFixed, field, descending);
        case kFixedDate:
            return std::make_unique<CDateTypeSort>(kByFixed, field, descending);
        case kFixedAgingDate:
        case kFixedAgingDueDate:
            return std::make_unique<CAgingDateSort>(report, kByFixed, field, descending);
        case kFixedAccount:
            return std::make_unique<CEdListSort>(Accnts, kByFixed, field, descending);
        case kFixedNamePayItem:
            return std::make_unique<CEmpPItemTypeSort>(kByFixed, field, descending);
        case kFixedRow:
            return std::make_unique<CULongSort>(kByFixed, field, descending);
        default:
            return nullptr;
    }
}

std::uint16_t FixedKeySize(std::int32_t field) {
    constexpr std::uint16_t kSizes[] = {8, 4, 4, 5, 0, 8, 9, 4, 4, 4, 4, 8, 4};
    return field >= 0 && std::size_t(field) < std::size(kSizes) ? kSizes[field] : 0;
}

}  // namespace

int CustomFieldOfColumn(std::int32_t position) {
    const bool isCustom = position >= 0 && IsCustomFieldCol(TxDictColTag(position));
    return isCustom ? TxDictIDToCustomField(CustomFieldColToDictID(TxDictColTag(position))) : -1;
}

std::uint16_t SortKeySize(std::int32_t kind, std::int32_t field) {
    if (kind == kByFixed) return FixedKeySize(field);
    if (CustomFieldOfColumn(field) >= 0) return kCustomFieldSize;
    const SortKey* key = SortKeyOf(field);
    return key ? SizeOf(*key) : 0;
}

std::unique_ptr<CSort> MakeColumnSort(ReportDefTag* report, std::int32_t kind, std::int32_t field,
                                      bool descending) {
    if (kind == kByFixed) return MakeFixedSort(report, field, descending);
    if (CustomFieldOfColumn(field) >= 0) return std::make_unique<CStringSort>(kByColumn, field, descending);
    const SortKey* key = SortKeyOf(field);
    return key ? SortOf(*key, field, report, descending) : nullptr;
}

void WriteSortKey(std::span<std::byte> area, std::int32_t kind, std::int32_t field, ReportDefTag* report,
                  const ItemInTxListTag& row, const TargType& line) {
    if (kind == kByFixed) return WriteFixedKey(area, field, report, row, line);
    const SortKey* key = SortKeyOf(field);
    if (!key) return;
    TargType copy = line;  // an item may complete the line that it was made from
    const std::unique_ptr<ReportTransactionLineItem> item =
        ReportTransactionLineItem::CreateLiveLineItem(&copy, nullptr, &row, report);
    Put(area, key->value({report, row, line, *item}));
}
