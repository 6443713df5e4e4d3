// Which reports have a filter bar, and what it offers.
#pragma once
#include "engine/report/rptdef.h"

struct ShowFiltersPanelKillSwitch {
    static void Init();
    static bool blockBasisToggle;
    static bool blockShowFilters;
};

bool RptCanBeCustomized(const ReportDefTag* report);  // its button bar offers Customize Report
bool RptNeedsFilterBar(const ReportDefTag* report);
bool RptSupportsBasisToggle(const ReportDefTag* report);
bool CanShowShowFilters(const ReportDefTag* report);
bool IsFiltersShown(const ReportDefTag* report);
bool CheckMIRestriction();  // mailing and PDF belong to another window of the program; the user was told
