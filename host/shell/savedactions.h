// Stored actions: the desktop as it was left, and the icon bar.
#pragma once

#include "host/shell/batch.h"

void RegisterSavedActionTables();

struct IconBarEntry {
    std::int64_t id;
    Util::TString name, tip;
};
std::vector<IconBarEntry> ReadIconBar();  // of the current user; hidden entries left out
void RunIconBarEntry(std::int64_t id);
void RemoveIconBarEntry(std::int64_t id);
void SetIconBarListener(std::function<void()> listener);  // the entries changed; app/ draws them
