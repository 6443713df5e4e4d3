// The members of the editable filter by kind, for what is done to all of them: comparing, joining, expanding.
#pragma once
#include "host/criteria/txcritedit.h"

namespace criteria {

using Crit = TCritEditTag;

// Code that walks these tables sees only what is entered here, so a new member of the record has
// to be added to the table of its type. Some members, such as critJob and critOtherName, have no
// filter number of their own and are reached by this route rather than through FilterFields.
inline constexpr EdListCritTag Crit::*kListMembers[] = {
    &Crit::critAccount,  &Crit::critAccount2,    &Crit::critName,       &Crit::critJob,
    &Crit::critJobCost,  &Crit::critPrefVendor,  &Crit::critLinkVendor, &Crit::critTaxVendor,
    &Crit::critTaxItem,  &Crit::critItem,        &Crit::critPayItem,    &Crit::critClass,
    &Crit::critShip,     &Crit::critTerms,       &Crit::critPayMeth,    &Crit::critCustType,
    &Crit::critVendType, &Crit::critJobType,     &Crit::critRep,        &Crit::critStyle,
    &Crit::critTaxable,  &Crit::critWorkersComp, &Crit::critCurrency,   &Crit::critSite,
    &Crit::critCategory, &Crit::critOtherName};

// Each entry carries its own calendar besides the range, so two dates with the same range can
// still differ.
inline constexpr DateCritTag Crit::*kDateMembers[] = {
    &Crit::dateCrit,      &Crit::dueDateCrit,  &Crit::enteredDateCrit,  &Crit::paidThruDateCrit,
    &Crit::agingDateCrit, &Crit::shipDateCrit, &Crit::lastSellDateCrit, &Crit::linkDateCrit};

// The main amount is missing because it lies in three separate members: critAmount, critAmountTo
// and critExtraA.
inline constexpr AmountRange Crit::*kAmountMembers[] = {&Crit::critForeignAmount, &Crit::turnoverRatio,
                                                        &Crit::qtySold, &Crit::itemCost, &Crit::itemPrice};

// Document numbers, name texts, custom fields and link numbers are not plain text members of this
// list and need handling of their own.
inline constexpr Util::TString Crit::*kTextMembers[] = {
    &Crit::critMemo,     &Crit::critFOB,    &Crit::critPONum, &Crit::critSONum,
    &Crit::critCheckNum, &Crit::critOther1, &Crit::critOther2};

// The value that restricts nothing may differ from member to member; compare with a default-made
// record, not with 0.
inline constexpr std::uint8_t Crit::*kByteMembers[] = {
    &Crit::critExtraB,        &Crit::critItemSide,         &Crit::critAgingSwitch,
    &Crit::critPrinted,       &Crit::critCleared,          &Crit::critBillingSel,
    &Crit::critSwitch1,       &Crit::critSwitch2,          &Crit::critSwitch3,
    &Crit::critSwitch4,       &Crit::critSwitch5,          &Crit::critSwitch6,
    &Crit::critSwitch7,       &Crit::critOpenOnly,         &Crit::critOpenSales,
    &Crit::critAdjSwitch,     &Crit::critMissingChecks,    &Crit::critEstimateActive,
    &Crit::critForeignOnly,   &Crit::nameTypeKZ,           &Crit::payeeKZ,
    &Crit::multipleTaxesOnly, &Crit::critSalesTax,         &Crit::critSalesTaxLiability,
    &Crit::critIncluded1099,  &Crit::critExcluded1099,     &Crit::critAuditTrail,
    &Crit::critGains,         &Crit::critVendorSideOrders, &Crit::critPayrollState,
    &Crit::keepAxisSwitch,    &Crit::allPayItems,          &Crit::critReady,
    &Crit::rootOnly,          &Crit::critLinkedSO,         &Crit::critLinkedPO};

}  // namespace criteria
