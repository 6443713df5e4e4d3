#pragma once
#include "host/criteria/sortbags.h"
#include "host/journal/transaction.h"
// to the list procedure; to filter procedures only Read, Needs, GroupedNeeds
enum class TxListProcMsgTag : std::int32_t {
    Created = 1,     // the list object exists, nothing is read yet
    Freeing = 2,     // CloseTxList
    Regenerate = 4,  // something changed that cannot be told line by line: read the list again
    Added = 257,
    Deleted = 258,
    Changed = 259,
    Read = 260,            // a line is read while the list is made. A filter answers 1 = keep, 0 = drop
    Busy = 267,            // answer 1: changes may be skipped, the list will be read again anyway
    Needs = 268,           // set fetch needs in list.criteria
    BeforeLineRead = 269,  // a line is about to be handed out for row: the engine gives it its row's links
    GroupedNeeds = 270
};  // set criteria.GroupedReadSwitch: lines of one transaction must arrive together
class TxListTag;
struct ItemInTxListTag;
class TxBasisFilter;
struct TxListChange {  // valid during the call
    // complete lines, open balances included
    TargType* newLine = nullptr;
    TargType* oldLine = nullptr;
    MasterType* oldHeader = nullptr;
    ItemInTxListTag* row = nullptr;
    std::uint32_t newPos = 0xFFFFFFFF, oldPos = 0xFFFFFFFF;  // positions as the list stands for this step
    std::uint32_t recNum = 0;                                // the line's id, 0 for a folded line
    // flag bit 0
    bool sortPlaceChanged = false;
};
using TxListProc = std::int64_t (*)(TxListTag&, TxListProcMsgTag, TxListChange&);

struct TxRowData {
    virtual ~TxRowData() = default;
};
struct ItemInTxListTag {  // one row; also RptItemInTxListTag
    // set by the host
    std::uint32_t TargetRecNum = 0, TransactionId = 0;
    TViewType ViewType{};
    std::int32_t RowAccount = 0;
    // amounts after the basis filter; the rollup adds to them
    std::uint8_t LineKind = 0;
    BalType Amount, ForeignAmount;
    // the engine's; blank and 0 at first
    BalType RunningBalance, ForeignRunningBalance;
    std::uint32_t RollupFlags = 0;
    // store-filled rows (inventory.h), or the engine's own: cash-basis sums,
    std::unique_ptr<TxRowData> data;
};  // cost, link lists, paid date and days to pay, inventory rows

class TxListTag {
public:
    std::uint32_t Count() const;
    ItemInTxListTag& GetItem(std::uint32_t i);
    std::uint32_t GetItemWriteCount(std::uint32_t i) const;  // for TransLock
    // TxListGetRefCon
    TCritType& Criteria();
    void* GetRefCon() const;
    CTxSortBag* SortBag() const;
    // the row's key area for the sort bag, zeroed at first
    std::span<std::byte> SortKey(const ItemInTxListTag&);
    bool AnyTargsNewer() const;  // the company changed and the list was not told
    // list flag 8: set by SortTxList, which does nothing while it is set
    bool sorted = false;
    bool regenerateOnChange = false;  // list flag 0x40000: every change is told as Regenerate
};
struct TxListRequest {
    const TCritType* criteria;  // copied
    TxListProc listProc = nullptr;
    void* refCon = nullptr;
    const TxBasisFilter* clientProc = nullptr;  // basis filter (txfilters.h)
    TxListProc filterProc = nullptr;            // report filter, the engine's or one of txfilters.h
    bool keepRows = true;                       // row size not 0
    // creation flag 1 (9, 41, 3): lines are only seen while the list is made
    bool noLaterRead = false;
    bool storeFilled = false;  // 2064, 2065: stays empty until a fill of inventory.h
    std::unique_ptr<CTxSortBag> sortBag;
    const EdListCritTag* classAfterBasis = nullptr;
};
TxListTag* CreateTxList(TxListRequest&&);  // null on failure (logged)
void CloseTxList(TxListTag*);              // null allowed
void SortTxList(TxListTag*);
using TxListReadProc = bool (*)(std::uint32_t position, ItemInTxListTag& row, void* refCon,
                                const CName& emptyName, TargType& line);
// every row in order; stops on false
bool TxListRead(TxListTag*, TxListReadProc, void* refCon, const CName& emptyName);
// Also for TxListTargReadNeeds, TxListTargReadExtra, PopulateTarget
bool TxListTargRead(TxListTag*, std::uint32_t position, TargType& line, TargExtra* extra = nullptr);

// Change notices
// 1 added, 2 changed, 3 deleted
struct TCritTargInfo {
    int action;
    const TargType* oldLine;
    const TargType* newLine;
    int GetActionType() const;
};
// destruction unregisters
class TCritClient {
public:
    virtual ~TCritClient();
    virtual void Notify(const TCritTargInfo&) = 0;
};
class TCritWatcher {
public:
    static TCritWatcher& Instance();
    // null: every line
    void RegisterTCritClient(TCritClient*, const TCritType* criteria);
    void Unregister(TCritClient*);
};
// Payload of CNotify, per transaction after the commit: 0 new or 1 deleted when it applies, then always 2 and
// 3
struct CNotifyDataTransChanged {
    int action;
    std::uint32_t transactionId;
    TViewType view;
};
struct CNotifyRDEBeforeSave {};  // for later: transaction windows are read-only, nobody sends it
// all conditions of TCritConditions (host/criteria)
bool TCritMatches(std::span<const TxCondition>, const TargType&);
// "Names" of host/criteria answers the source name
bool UseSiblingName(const TCritType&, const TargType&);
bool NameInCrit(const TCritType&, const CName&);          // critName lets it through
void SetTargetFetchNeedsForItemInTxListType(TCritType&);  // does nothing here
