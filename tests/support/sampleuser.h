// Somebody who tries the reports of the sample company.
#pragma once
#include "host/forms/form.h"

// While he lives he names the account, lot or price level that a report asks for, and accepts all else that
// a dialog offers. He has told the program by which memo his card payments are known.
class SampleUser {
public:
    SampleUser();
    ~SampleUser();
    SampleUser(const SampleUser&) = delete;
    SampleUser& operator=(const SampleUser&) = delete;

    static void Answer(FormMgrTag* dialog);  // also one that is not modal

private:
    FormDriver former_;
};

// A report has a line of a list or a transaction, or an amount that is not zero; all graphs of a window have
// data. Empty reports have titles and totals.
bool ShowsRows(HWND window);
