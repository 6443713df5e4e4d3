#pragma once
#include "host/foundation/callbacks.h"
#include "host/lists/edlist.h"
// result of any lock on lists and transactions; home here
struct LockReturnInfoType {
    // 0 locked; refused: 2 changed by another user since it was read,
    std::int32_t status = 0;
    // 3 held by another user, 5 deleted, 1 any other reason
    std::int32_t recNum = -1;  // the element in the way, -1 = the whole list
    Util::TString userName;    // who holds it (status 3)
};
// against other users adding or deleting
bool EdListLockList(LockReturnInfoType& info, EdListTag* list);
void EdListReleaseLockList(EdListTag* list);
void EdListRefreshList(EdListTag* list);  // rereads the list when another process changed it
void EdListRefreshAllLists();             // called before every report in multi-user mode
// for a new file
Util::Status EdListCreateDefaults(const Util::TString& currencyCode, const Util::TString& currencyName);
void EdListUnloadAll();  // host/shell, when the company file closes

enum class EdListAction : std::int32_t { Saved = 0, Deleted = 1, Redisplayed = 2, Reloaded = 4, Gone = 5 };
// payload of CNotify<...>; sent on the user-interface thread
struct CNotifyDataEdListElementForUI {
    EdListAction action;
    EdListTypeType list;
    // kind + 1 of the element; 0 = none, unknown, or a list without kinds
    std::uint8_t kindBefore, kindAfter;
    bool isNew;                      // the element was just added
    CAbstractEdListElement element;  // as it is now; not valid with Reloaded
    CAbstractEdListElement before;   // as it was
};
struct CNotifyDataCustFieldChanged {};      // custom-field definitions were saved
struct CNotifyItemPriceLevelDefChanged {};  // a price level was added, renamed or deleted
struct CNotifyTaxFormChanged {};            // the company chose another tax form
// a sales-tax code or sales-tax item was saved or deleted
struct CNotifyDataSCDTableChanged {};
