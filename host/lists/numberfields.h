// Which fields of the lists are plain numbers, such as days, although their values are texts.
#pragma once
#include "host/lists/eldictionary.h"

bool IsNumberField(const DictEntryTag& entry);
