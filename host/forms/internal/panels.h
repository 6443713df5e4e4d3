// Panels and the pages of tab controls: forms inside forms.
#pragma once
#include "host/forms/internal/formobject.h"

void StartTabs(FormMgrTag& manager);   // builds the first page of each tab control
bool StorePages(FormMgrTag& manager);  // what is being typed in panels and pages; false: refused
FormMgrTag* ManagerAround(SubFormTag* panel);
