// Transaction lists: the lines that a filter selects, in order, and told of every change while they are open.
//
// CreateTxList reads all lines once and hands each to the list procedure. With `keepRows` the list also keeps
// a row for each, whose line can be read again by its position (TxListTargRead). Calls of CreateTxList do not
// nest, and change notices wait until a pass or a TxListRead is over.
#pragma once
#include <bit>

#include "host/criteria/sortbags.h"
#include "host/journal/transaction.h"

// What a list says to its procedure; filter procedures get only Read, Needs and GroupedNeeds.
enum class TxListProcMsgTag : std::int32_t {
    Created = 1,     // the list object exists, nothing is read yet
    Freeing = 2,     // CloseTxList
    Regenerate = 4,  // something changed that cannot be told line by line: read the list again
    Added = 257,
    Deleted = 258,
    Changed = 259,
    Read = 260,            // a line is read while the list is made. A filter answers 1 = keep, 0 = drop
    Busy = 267,            // answer 1: changes may be skipped, the list will be read again anyway
    Needs = 268,           // set fetch needs in the criteria
    BeforeLineRead = 269,  // a line is about to be handed out: the engine gives it its row's links
    GroupedNeeds = 270     // set the criteria's GroupedReadSwitch: the lines of a transaction arrive together
};

class TxListTag;
struct ItemInTxListTag;
class TxBasisFilter;

// Valid during the call. Lines are complete, open balances included.
struct TxListChange {
    TargType* newLine = nullptr;
    TargType* oldLine = nullptr;
    MasterType* oldHeader = nullptr;
    ItemInTxListTag* row = nullptr;
    std::uint32_t newPos = 0xFFFFFFFF, oldPos = 0xFFFFFFFF;  // positions as the list stands for this step
    std::uint32_t recNum = 0;                                // the line's id, 0 for a folded line
    bool sortPlaceChanged = false;
    BalType originalAmount;  // Read: of the line before a basis filter changed it
};
using TxListProc = std::int64_t (*)(TxListTag& list, TxListProcMsgTag message, TxListChange& change);

struct TxRowData {
    virtual ~TxRowData() = default;
};

namespace journal {

// How a basis filter counts a line when it does not count it as it was entered.
struct CountedAs {
    std::int64_t amount, foreignAmount, quantity;
    std::int32_t date, classRec;
};

struct TxListData;

}  // namespace journal

// An amount in nine bytes instead of sixteen: a list may have more than a million rows with four of them.
class RowAmount {
public:
    RowAmount& operator=(const BalType& amount) {
        units = std::bit_cast<decltype(units)>(amount.GetUnits());
        marks = amount.GetMbits();
        return *this;
    }
    operator BalType() const { return {WZDecimal64::FromUnits(std::bit_cast<std::int64_t>(units)), marks}; }

private:
    std::array<std::byte, sizeof(std::int64_t)> units{};
    std::uint8_t marks = kBalNoValue;
};

// One row; the list sets it, but for what is the engine's.
struct ItemInTxListTag {
    std::uint32_t TargetRecNum = 0, TransactionId = 0;
    std::int32_t RowAccount = 0;
    std::uint32_t keySlot = 0;  // where the list keeps the row's sort key
    TViewType ViewType : 16 {};
    std::uint8_t LineKind = 0;
    std::uint8_t RollupFlags = 0;                     // the engine's
    RowAmount Amount, ForeignAmount;                  // after the basis filter; the rollup adds to them
    RowAmount RunningBalance, ForeignRunningBalance;  // the engine's
    std::unique_ptr<const journal::CountedAs> countedAs;
    std::unique_ptr<TxRowData> data;  // rows of store-filled lists (inventory.h), or the engine's own
};

class TxListTag {
public:
    explicit TxListTag(std::unique_ptr<journal::TxListData> data);
    ~TxListTag();
    TxListTag(const TxListTag&) = delete;
    TxListTag& operator=(const TxListTag&) = delete;

    std::uint32_t Count() const;
    ItemInTxListTag& GetItem(std::uint32_t position);
    TCritType& Criteria();
    void* GetRefCon() const;
    CTxSortBag* SortBag() const;                               // null: the criteria's sort keys
    std::span<std::byte> SortKey(const ItemInTxListTag& row);  // for the sort bag; zeroed at first

    // The company changed and the list was not told.
    bool AnyTargsNewer() const;

    bool sorted = false;              // set by SortTxList, which does nothing while it is set
    bool regenerateOnChange = false;  // every change is told as Regenerate

    journal::TxListData& Data() { return *data; }  // for host/journal

private:
    std::unique_ptr<journal::TxListData> data;
};

struct TxListRequest {
    const TCritType* criteria = nullptr;  // copied
    TxListProc listProc = nullptr;
    void* refCon = nullptr;
    const TxBasisFilter* clientProc = nullptr;  // basis filter; null: every line counts on its own date
    TxListProc filterProc = nullptr;            // report filter
    bool keepRows = true;
    bool noLaterRead = false;  // lines are only seen while the list is made
    bool storeFilled = false;  // stays empty until a fill of inventory.h
    std::unique_ptr<CTxSortBag> sortBag;
    const EdListCritTag* classAfterBasis =
        nullptr;  // a class criterion for the lines that the basis filter made
};

TxListTag* CreateTxList(TxListRequest&& request);  // null on failure (logged)
void CloseTxList(TxListTag* list);                 // null allowed
void SortTxList(TxListTag* list);

// Hands out every row in order; false of the procedure ends it. Answers false when it did not reach the end.
using TxListReadProc = bool (*)(std::uint32_t position, ItemInTxListTag& row, void* refCon,
                                const CName& emptyName, TargType& line);
[[nodiscard]] bool TxListRead(TxListTag* list, TxListReadProc proc, void* refCon, const CName& emptyName);

// The line of a row. A transaction that is gone gives a line with GetIsDeleted; false: no such row.
[[nodiscard]] bool TxListTargRead(TxListTag* list, std::uint32_t position, TargType& line,
                                  TargExtra* extra = nullptr);

// ---- Change notices

// Payload of CNotify, for each transaction after the commit: 0 new or 1 deleted when it applies, then always
// 2 and 3, because some windows listen to one of them only.
struct CNotifyDataTransChanged {
    int action;
    std::uint32_t transactionId;
    TViewType view;
};

// For editable transaction windows; nobody sends it while they are read-only.
struct CNotifyRDEBeforeSave {};
