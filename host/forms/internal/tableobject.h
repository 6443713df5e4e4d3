// Tables whose cells are fields.
#pragma once
#include "host/forms/internal/formobject.h"

std::unique_ptr<FormObjTag> MakeTableObject(const formresource::Element& element, FormMgrTag& manager);
