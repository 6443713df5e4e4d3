// Numbers that the filter elements and the Filters page share: fields with rules of their own, and objects of
// the panels that somebody other than their element looks at.
#pragma once
#include "host/forms/form.h"

namespace filterfield {
enum : std::int32_t {
    kTransactionType = 3,
    kAmount = 5,
    kAccount = 8,
    kItem = 15,
    kPostingStatus = 51,
    kDetailLevel = 52,
    kSite = 105,
    kSerialNumber = 112,
    kTurnoverDays = 123,
    kTurnoverRatio = 124,
    kQuantitySold = 134,
    kItemCost = 135,
    kItemPrice = 136
};
}  // namespace filterfield

namespace filterobject {
enum : short {
    kDateRange = 3531,
    kAccounts = 3549,
    kHideBins = 3675,
    kOnlyBins = 3676,
    kHideZeroQuantity = 3678,
    kHideZeroReorder = 3782,
    kShowInactiveItems = 3786
};
}  // namespace filterobject

inline constexpr int kFilterPermissionTexts = 6050;  // string block of the main window

inline void EnableFilterObject(FormMgrTag* manager, short objectId, bool enabled) {
    if (enabled)
        FormMgrEnableObj(manager, objectId);
    else
        FormMgrDisableObj(manager, objectId);
}
