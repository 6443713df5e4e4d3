// Panels and the pages of tab controls: forms inside forms.
#pragma once
#include "host/forms/internal/formobject.h"

void StartTabs(FormMgrTag& manager);   // builds the first page of each tab control
bool StorePages(FormMgrTag& manager);  // what is being typed in panels and pages; false: refused
// Tab goes through the objects in their order, those of a panel or page where it stands.
void OrderForKeyboard(FormMgrTag& manager);
// The objects of a panel or of the shown page; null for other objects.
FormMgrTag* ManagerBelow(FormObjTag& object);
FormMgrTag* ManagerAround(SubFormTag* panel);
