// What this program does not have: online banks, payment services of its own, sibling products. Reports ask
// anyway.
#pragma once
#include "host/foundation/texts.h"

struct WZKnownBidInfo {
    static std::int32_t GetNumberKnownBIDs(bool);  // 0: no online banks
};

// How the memo of a payment service's payments begins; services 1 to 3. "" = not set up, matches nothing.
Util::TString PaymentServicePrefix(int service);
int PaymentServiceOfMemo(const Util::TString& memo);  // the first whose prefix fits; 0: none

inline bool UsingExtendedTaxModel() { return false; }  // one sales tax account for all agencies
struct VandrelInventory {
    static bool IsVandrelEnabled();  // false: the stock worksheet is made here
};
inline void HandleWZTarnelMarketing(int) {}  // nothing to say
inline void HandleSkelmarMarketing() {}

// Registers the tables and notifications of this folder. Called once, before any company file opens.
void StartBusiness();
