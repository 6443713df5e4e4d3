// Stored actions: the desktop as it was left, and the icon bar.
#pragma once

#include "host/shell/batch.h"

void RegisterSavedActionTables();

struct IconBarEntry {
    std::int64_t id;
    Util::TString name, tip;
};
std::vector<IconBarEntry> ReadIconBar();  // of the current user; hidden entries left out
// What the program offers for it and it does not hold yet. Their ids are for AddOfferToIconBar only.
std::vector<IconBarEntry> OfferedForIconBar();
[[nodiscard]] bool AddOfferToIconBar(std::int64_t id);
void RunIconBarEntry(std::int64_t id);
void RemoveIconBarEntry(std::int64_t id);
void SetIconBarListener(std::function<void()> listener);  // the entries changed; app/ draws them
