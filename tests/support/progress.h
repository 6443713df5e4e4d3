// Progress boxes that nobody sees.
#pragma once
#include "host/foundation/progress.h"

struct UnseenProgress : ProgressDisplay {
    void Show(const Util::TString&, const Util::TString&, bool) override {}
    bool Step(double) override { return true; }
    void Hide() override {}
    void StatusText(const Util::TString&) override {}
};

// Its user presses Cancel whenever he can.
struct CancelledProgress : UnseenProgress {
    bool Step(double) override { return false; }
};
