#pragma once
#include "host/foundation/texts.h"
// 0: no online banks; the banking reports get the shorter bar
struct WZKnownBidInfo {
    static std::int32_t GetNumberKnownBIDs(bool);
};
// 1 to 3: how the memo of its payments begins; "" = not set up
Util::TString PaymentServicePrefix(int service);
// one sales tax account for all agencies
inline bool UsingExtendedTaxModel() { return false; }
// false: type 94 makes its own worksheet
struct VandrelInventory {
    static bool IsVandrelEnabled();
};
// nothing to say
inline void HandleWZTarnelMarketing(int) {}
inline void HandleSkelmarMarketing() {}

// app/, with the host's commands and before any company file opens: tables, key 337, the watcher below
void StartBusiness();
