#include "host/business/services.h"

#include "host/foundation/settings.h"

std::int32_t WZKnownBidInfo::GetNumberKnownBIDs(bool) { return 0; }
bool VandrelInventory::IsVandrelEnabled() { return false; }

constexpr int kPaymentServices = 3;

Util::TString PaymentServicePrefix(int service) {
    if (service < 1 || service > kPaymentServices) return {};
    return UtilGetPrivateProfileString("OnlinePayments", Util::FormatText("Prefix%d", service).c_str());
}

int PaymentServiceOfMemo(const Util::TString& memo) {
    for (int service = 1; service <= kPaymentServices; ++service) {
        const Util::TString prefix = PaymentServicePrefix(service);
        const bool fits = Util::CompareStrings(memo.Left(std::int32_t(prefix.Length())), prefix) == 0;
        if (fits && !prefix.IsEmpty()) return service;
    }
    return 0;
}
