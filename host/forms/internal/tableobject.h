// Tables whose cells are fields.
#pragma once
#include "host/forms/internal/formobject.h"

inline constexpr int kNoRow = -1;

std::unique_ptr<FormObjTag> MakeTableObject(const formresource::Element& element, FormMgrTag& manager);
