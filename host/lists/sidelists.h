// Lists that stand beside the books: no report on transactions shows anything of them.
#pragma once
#include "host/lists/listtypes.h"

constexpr EdListTypeType kSideLists[] = {EdListTypeType::MemTrans, EdListTypeType::MemRpts,
                                         EdListTypeType::ToDoNotes};
