// Tables whose cells are fields.
#pragma once
#include "host/forms/src/formobject.h"

std::unique_ptr<FormObjTag> MakeTableObject(const formresource::Element& element, FormMgrTag& manager);
