#include "host/business/services.h"

#include "host/foundation/settings.h"

std::int32_t WZKnownBidInfo::GetNumberKnownBIDs(bool) { return 0; }
bool VandrelInventory::IsVandrelEnabled() { return false; }

Util::TString PaymentServicePrefix(int service) {
    if (service < 1 || service > 3) return {};
    return UtilGetPrivateProfileString("OnlinePayments", Util::FormatText("Prefix%d", service).c_str());
}
