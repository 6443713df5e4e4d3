// Enhanced receiving: goods that came before their bill wait in an account of their own. Reports show such a
// line once, with the bill.
#pragma once
#include "engine/report/rptdef.h"
#include "host/journal/transaction.h"
#include "host/shell/preferences.h"

inline bool IsReceiptWithoutBillLine(const TargType& line) {
    if (!PrefsTag::Current().GetEnhancedInventoryReceiving() || !line.GetIsPurchase()) return false;
    const CAccnt waiting =
        CAccnt::FindSpecial(SpecialAccountTypeType::ReceivedNotBilled, SpecialAction::LookUp);
    return waiting.IsValid() && waiting.GetRecNum() == line.GetRec(TargType::Account);
}

// Reports that show such deliveries without amounts.
bool HidesItemReceiptAmounts(const ReportDefTag* report, TViewType view);
