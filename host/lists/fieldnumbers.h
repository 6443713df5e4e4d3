// The fields of the lists' dictionaries, by name. Memorized reports are stored with these numbers.
#pragma once

namespace listfields {

// Of every list
inline constexpr int kActiveStatus = 1, kElementItself = 2;

namespace account {
inline constexpr int kType = 5, kBalanceTotal = 8, kDescription = 9, kNumber = 10, kTaxLine = 12,
                     kCurrency = 22, kForeignBalance = 23, kForeignBalanceTotal = 24;
}

namespace business {
inline constexpr int kBalance = 4, kBalanceTotal = 5, kCompany = 7, kTitle = 8, kFirstName = 9,
                     kMiddleInitial = 10, kLastName = 11, kPhone = 12, kAltPhone = 13, kFax = 14,
                     kContact = 15, kAltContact = 16;
}

namespace customer {
using namespace business;
inline constexpr int kBillTo1 = 17, kBillTo2 = 18, kBillTo3 = 19, kBillTo4 = 20, kBillTo5 = 21, kBillTo = 22,
                     kShipTo1 = 23, kShipTo2 = 24, kShipTo3 = 25, kShipTo4 = 26, kShipTo5 = 27,
                     kSalesTaxCode = 29, kTaxItem = 30, kResaleNumber = 31, kAccountNumber = 32,
                     kCustomerType = 33, kRep = 34, kTerms = 35, kCreditLimit = 36, kEMail = 49,
                     kCurrency = 58, kForeignBalance = 59, kForeignBalanceTotal = 60, kJobTitle = 91;
}  // namespace customer

namespace job {
inline constexpr int kJobStatus = 1, kStartDate = 3, kProjectedEnd = 4, kEndDate = 5, kJobType = 6,
                     kJobDescription = 7;
}

namespace vendor {
using namespace business;
inline constexpr int kAddressLine1 = 17, kAddressLine2 = 18, kAddressLine3 = 19, kAddressLine4 = 20,
                     kAddressLine5 = 21, kAddress = 22, kAccountNumber = 24, kTerms = 26, kTaxId = 28,
                     kEligible1099 = 29, kCity = 34, kState = 35, kZip = 36, kCurrency = 53,
                     kForeignBalance = 54, kForeignBalanceTotal = 55, kShipFrom1 = 57, kShipFrom2 = 58,
                     kShipFrom3 = 59, kShipFrom4 = 60, kShipFrom5 = 61, kEMail = 96;
}  // namespace vendor

namespace employee {
inline constexpr int kBalance = 4, kBalanceTotal = 5, kPhone = 10, kAltPhone = 11, kTaxId = 12, kAddress = 18,
                     kTitle = 24, kFirstName = 25, kMiddleInitial = 26, kLastName = 28, kStreet1 = 29,
                     kStreet2 = 30, kCity = 31, kState = 32, kZip = 34;
}

namespace payroll {
inline constexpr int kHireDate = 1, kLastDayPaid = 2, kSickTimeAvailable = 56, kSickTimeUsed = 57,
                     kVacationAvailable = 60, kVacationUsed = 61, kFilingStatus = 62, kAllowances = 63,
                     kExtraWithholding = 64, kStateFilingStatus = 71, kStateAllowances = 72,
                     kStateExtraWithholding = 73, kStateWithheld = 110, kStateWorked = 111, kEMail = 187,
                     kSeveralJobs = 190, kDependents = 191, kOtherIncome = 192, kDeductions = 193,
                     kFormYear = 194;
}

namespace employment {
inline constexpr int kTerminationDate = 2, kEmploymentType = 3, kEmergencyContact1 = 7,
                     kEmergencyContact2 = 8, kEmergencyPhone1 = 9, kEmergencyPhone2 = 10, kRehire = 11,
                     kReasonForLeaving = 12, kBirthDate = 13, kEmployeeNumber = 16, kJobTitle = 20,
                     kDepartment = 21, kSupervisor = 22, kRelation1 = 30, kRelation2 = 31;
}

namespace othername {
inline constexpr int kAddress = 14, kPhone = 15, kFax = 17, kContact = 18;
}

namespace item {
inline constexpr int kDescription = 4, kType = 5, kAccount = 7, kQuantityOnHand = 8, kPrice = 9,
                     kPurchaseDescription = 10, kAssetAccount = 11, kCogsAccount = 12, kCost = 13,
                     kSalesTaxCode = 14, kOnPurchaseOrder = 16, kReorderPoint = 17, kTaxAgency = 18,
                     kPreferredVendor = 19, kOnSalesOrder = 26, kPurchasedFrom = 28, kPurchaseDate = 30,
                     kAccumulatedDepreciation = 32, kPartNumber = 36, kUnit = 39, kUnitSet = 40,
                     kBaseUnit = 41, kPurchaseUnit = 42, kSalesUnit = 43, kShippingUnit = 44,
                     kPhysicalCount = 47, kSite = 54, kBarcode = 55, kBarcodePicture = 56, kBinLocation = 58,
                     kCategory = 60;
}

namespace unit {
inline constexpr int kType = 8, kBaseUnit = 9, kPurchaseUnit = 10, kSalesUnit = 11, kUnitSet = 13, kSize = 14,
                     kUnit = 15, kRelatedQuantity = 16, kIsSet = 17, kSetInactive = 18;
}

namespace terms {
inline constexpr int kType = 4, kNetDue = 5, kDiscountPercent = 6, kDiscountDays = 7, kMinDays = 8;
}

namespace payitem {
inline constexpr int kType = 4, kAmount = 5, kAnnualLimit = 6, kExpenseAccount = 7, kLiabilityAccount = 8,
                     kTaxTracking = 12, kPaymentSchedule = 38;
}

namespace memtrans {
inline constexpr int kTransactionName = 1, kType = 3, kSourceAccount = 4, kAmount = 6, kFrequency = 7,
                     kAuto = 8, kNextDate = 9;
}

namespace todo {
inline constexpr int kNote = 3, kWith = 4, kDate = 5, kType = 9, kPriority = 10, kStatus = 11;
}

namespace site {
inline constexpr int kDescription = 3, kContact = 14, kPhone = 16, kAddress = 22;
}

}  // namespace listfields
