// Account registers: one window for each account, with all its lines and the running balance.
#pragma once
#include "host/journal/transaction.h"

class AccountRegistersUI_FunctionsInterface {
public:
    virtual ~AccountRegistersUI_FunctionsInterface() = default;
    static constexpr const char* kKey =
        "AccountRegistersUI_Functions::CTOR()::72c9eb03-d172-46a6-a5bf-52353cd4bdf4";
    static constexpr const char* kLibrary = "regviews.dll";

    // Opens the account's register, or brings the open one forward, with this line selected. Both objects are
    // read during the call only. `splitLine`: the line is a split line of its transaction; its row shows the
    // whole transaction. Nothing opens without the right to see the account.
    virtual void AcctRegOpenTransaction(const CAccnt& account, const TargType& line, bool splitLine) = 0;
};
