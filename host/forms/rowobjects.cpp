#include "host/forms/src/formobject.h"
std::unique_ptr<FormObjTag> MakeRowsObject(const formresource::Element&, FormMgrTag&) { return nullptr; }
std::unique_ptr<FormObjTag> MakePanelObject(const formresource::Element&, FormMgrTag&) { return nullptr; }
