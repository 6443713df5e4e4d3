// Changing lists: saving elements, locks between users, and who hears of a change.
//
// An element is changed through its setters and saved with WriteToDisk, which checks it, stores it and tells
// everybody with one CNotifyDataEdListElementForUI. When several users work in one company file, the
// element's write lock comes first, the lock of the whole list second.
#pragma once
#include "host/foundation/callbacks.h"
#include "host/lists/edlist.h"

// Result of any lock on lists and transactions.
struct LockReturnInfoType {
    // 0 locked. Refused: 2 changed by another user since it was read, 3 held by another user, 5 deleted,
    // 1 any other reason.
    std::int32_t status = 0;
    std::int32_t recNum = -1;  // the element in the way, -1 = the whole list
    Util::TString userName{};  // who holds it (status 3)
};

// Says why an entry was not locked.
Util::Status LockRefusal(const LockReturnInfoType& lock, const Util::TString& entryName);

// Against other users adding or deleting elements; false: refused, info says why.
bool EdListLockList(LockReturnInfoType& info, EdListTag* list);
void EdListReleaseLockList(EdListTag* list);

// Fails when the entry that was chosen in a form, if any, was deleted meanwhile: nothing used it yet.
Util::Status EdListCheckChosen(EdListTypeType list, std::int32_t recNum);

void EdListRefreshList(EdListTag* list);  // rereads the list when another process changed it
void EdListRefreshAllLists();             // the same for all; also after a transaction was undone

// What every new company file has: home currency, the unspecified site, retained earnings, two sales-tax
// codes.
Util::Status EdListCreateDefaults(const Util::TString& currencyCode, const Util::TString& currencyName);
void EdListUnloadAll();  // when the company file closes

enum class EdListAction : std::int32_t {
    Saved = 0,        // added or changed, once for each element
    Deleted = 1,      // with its kind, for reports and trackers; Gone follows
    Redisplayed = 2,  // only the way names are shown changed; no element
    Reloaded = 4,     // the list was reread because another process changed it; no element
    Gone = 5          // deleted, for menus
};

// Payload of CNotify, sent on the user-interface thread.
struct CNotifyDataEdListElementForUI {
    EdListAction action;
    EdListTypeType list;
    std::uint8_t kindBefore;  // kind + 1 of the element; 0 = none, unknown, or a list without kinds
    std::uint8_t kindAfter;
    bool isNew;                      // the element was just added
    CAbstractEdListElement element;  // as it is now
    CAbstractEdListElement before;   // as it was
};

struct CNotifyDataCustFieldChanged {};      // custom-field definitions were saved
struct CNotifyItemPriceLevelDefChanged {};  // a price level was added, renamed or deleted
struct CNotifyTaxFormChanged {};            // the company chose another tax form
struct CNotifyDataSCDTableChanged {};       // a sales-tax code or sales-tax item was saved or deleted
