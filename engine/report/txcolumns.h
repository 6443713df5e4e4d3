// The columns of the standard transaction dictionary, by position.
//
// A row says everything about a column that does not depend on the report. Columns for which the company
// lacks the feature cannot be shown there. Ids are stored with memorized reports; positions are not.
#pragma once
#include "engine/report/txdict.h"

// Positions. kColMargin is the untitled first column.
enum TxDictColTag : int {
    kColMargin = 0,
    kColTransNum = 1,
    kColType = 2,
    kColModified = 3,
    kColModifiedBy = 4,
    kColDate = 5,
    kColNum = 6,
    kColAdj = 7,
    kColPONum = 8,
    kColName = 9,
    kColSourceName = 10,
    kColNameAddress = 11,
    kColNameStreet1 = 12,
    kColNameStreet2 = 13,
    kColNameCity = 14,
    kColNameState = 15,
    kColNameZip = 16,
    kColNameContact = 17,
    kColNamePhone = 18,
    kColNameFax = 19,
    kColNameEMail = 20,
    kColNameAccountNum = 21,
    kColMemo = 22,
    kColShipDate = 23,
    kColDelivDate = 24,
    kColFOB = 25,
    kColVia = 26,
    kColTerms = 27,
    kColDueDate = 28,
    kColBilledDate = 29,
    kColPaidThrough = 30,
    kColCustomField1 = 31,
    kColCustomField2 = 32,
    kColCustomField3 = 33,
    kColCustomField4 = 34,
    kColCustomField5 = 35,
    kColCustomField6 = 36,
    kColCustomField7 = 37,
    kColCustomField8 = 38,
    kColCustomField9 = 39,
    kColCustomField10 = 40,
    kColCustomField11 = 41,
    kColCustomField12 = 42,
    kColCustomField13 = 43,
    kColCustomField14 = 44,
    kColCustomField15 = 45,
    kColCustomField16 = 46,
    kColCustomField17 = 47,
    kColCustomField18 = 48,
    kColCustomField19 = 49,
    kColCustomField20 = 50,
    kColItem = 51,
    kColItemDescription = 52,
    kColTaxID = 53,
    kColPayrollItem = 54,
    kColTaxableIncome = 55,
    kColWageBase = 56,
    kColTipsWageBase = 57,
    kColAccount = 58,
    kColClass = 59,
    kColRep = 60,
    kColSalesTaxCode = 61,
    kColCleared = 62,
    kColEstimateActive = 63,
    kColPosting = 64,
    kColBillingStatus = 65,
    kColSplit = 66,
    kColPrint = 67,
    kColPaid = 68,
    kColPayMethod = 69,
    kColAging = 70,
    kColOpenBalance = 71,
    kColQty = 72,
    kColReceived = 73,
    kColUnit = 74,
    kColSalesPrice = 75,
    kColDebit = 76,
    kColCredit = 77,
    kColOriginalAmount = 78,
    kColAmount = 79,
    kColProgressInvoice = 80,
    kColProgressPct = 81,
    kColPaidAmount = 82,
    kColBalance = 83,
    kColTaxTableVersion = 84,
    kColUserEdit = 85,
    kColCalculatedAmount = 86,
    kColAmountDifference = 87,
    kColSONum = 88,
    kColAccountType = 89,
    kColTaxLine = 90,
    kColInvoiced = 91,
    kColTypeOfChange = 92,
    kColEffectOfChange = 93,
    kColReconciledAmount = 94,
    kColOTPremium = 95,
    kColWCWages = 96,
    kColWCRate = 97,
    kColWCPremium = 98,
    kColExpMod = 99,
    kColAdjWCPremium = 100,
    kColWCCode = 101,
    kColOnlinePaymentType = 102,
    kColState = 103,
    kColAction = 104,
    kColForeignAmount = 105,
    kColCurrency = 106,
    kColExchangeRate = 107,
    kColForeignBalance = 108,
    kColForeignOpenBalance = 109,
    kColRealizedGain = 110,
    kColRealizedAmount = 111,
    kColCustomField21 = 112,
    kColCustomField22 = 113,
    kColCustomField23 = 114,
    kColCustomField24 = 115,
    kColCustomField25 = 116,
    kColCustomField26 = 117,
    kColCustomField27 = 118,
    kColCustomField28 = 119,
    kColCustomField29 = 120,
    kColCustomField30 = 121,
    kColCustomField31 = 122,
    kColCustomField32 = 123,
    kColCustomField33 = 124,
    kColCustomField34 = 125,
    kColCustomField35 = 126,
    kColCustomField36 = 127,
    kColCustomField37 = 128,
    kColCustomField38 = 129,
    kColCustomField39 = 130,
    kColCustomField40 = 131,
    kColCustomField41 = 132,
    kColCustomField42 = 133,
    kColCustomField43 = 134,
    kColCustomField44 = 135,
    kColCustomField45 = 136,
    kColBackordered = 137,
    kColSite = 138,
    kColAvgDaysToPay = 139,
    kColPaidDate = 140,
    kColShipToCity = 141,
    kColShipToAddress1 = 142,
    kColShipToAddress2 = 143,
    kColShipToState = 144,
    kColShipToZip = 145,
    kColSerialOrLot = 146,
    kColPayPeriodBegin = 147,
    kColPayPeriodEnd = 148,
    kColBin = 149,
    kColCheckNum = 150,
    kColOther1 = 151,
    kColOther2 = 152,
    kColDeliveryMethod = 153,
    kColPaycheckDate = 154,
    kColCurrentRate = 155,
    kColPreviousRate = 156,
    kColRateChange = 157,
    kColPayPeriod = 158,
    kColNotes = 159,
    kColAmountPaid = 160,
    kColLastName = 161,
    kColFirstName = 162,
    kColContribution = 163,
    kColExternalPayrollID = 164,
    kColFifoAging = 165,
    kColFifoDays = 166,
    kColAcqAmount = 167,
    kColExpirationDate = 168,
    kColDaysToExpiration = 169,
    kColValue = 170,
    kColQtyOnHand = 171,
    kColQtyOnSalesOrder = 172,
    kColQtyAvailable = 173,
    kColPrepaymentAmount = 174,
    kColPrepaymentOpenBalance = 175,
    kColStockBin = 176,
    kColStockSite = 177,
    kColStockUnit = 178,
    kColStockCategory = 179,
    kColPreferredVendor = 180,
    kColForAssemblies = 181,
    kColTurnItem = 182,
    kColTurnDescription = 183,
    kColTurnCategory = 184,
    kColQtySold = 185,
    kColTurnAmount = 186,
    kColTurnoverRatio = 187,
    kColTurnoverDays = 188,
    kColLastSellDate = 189,
    kColItemCost = 190,
    kColTurnSalesPrice = 191,
    kColTurnQtyOnHand = 192,
    kColReorderMin = 193,
    kColReorderMax = 194,
    kColOpeningValue = 195,
    kColPurchases = 196,
    kColCOGS = 197,
    kColClosingValue = 198,
    kColAverageInventory = 199,
    kColPODate = 200,
    kColPOVendor = 201,
    kColPOQty = 202,
    kColPOCost = 203,
    kColProfitCost = 204,
    kColProfitSalesPrice = 205,
    kColActualCost = 206,
    kColActualSalesPrice = 207,
    kTxColumnCount = 208,

    // Groups of columns, for SetMemTxDict only
    kColsDebitCredit = 10001,
    kColsDebitCreditBalance = 10002
};

// What a company must use for a column to exist.
enum class TxColumnNeeds { Nothing, SalesOrders, MultiCurrency, Sites, SerialOrLot, Bins, Fifo };

struct TxColumn {
    int position;
    unsigned id;
    int titleID;  // in string block 7200; custom fields are titled by the company
    int width;
    TransCellKind kind;
    unsigned flags;  // of TxColBit, and those of kOfTable
    TxColumnNeeds needs = TxColumnNeeds::Nothing;
};

namespace txcolumns {

constexpr unsigned Bit(TxColBit bit) { return 1u << unsigned(bit); }
inline constexpr unsigned kSorts = Bit(TxColBit::SortWhileShown);
inline constexpr unsigned kNeverSorts = Bit(TxColBit::SortNever);
inline constexpr unsigned kNotOffered = Bit(TxColBit::Unavailable);
inline constexpr unsigned kTotalled = Bit(TxColBit::TotalLine) | Bit(TxColBit::LineAboveTotal);
inline constexpr unsigned kLineAbove = Bit(TxColBit::LineAboveTotal);
inline constexpr unsigned kRunning = Bit(TxColBit::OpeningLine);
inline constexpr unsigned kNoTitleLine = Bit(TxColBit::NoTitleLine);
inline constexpr unsigned kBuiltTitle = Bit(TxColBit::BuiltTitle);
inline constexpr unsigned kCustomField = Bit(TxColBit::CustomField);
// Of the table alone:
inline constexpr unsigned kQtyTotal = 1u << 31;  // totalled in reports with RptBit2::TotalQty
inline constexpr unsigned kOneLine = 1u << 30;   // says something about one line: gone where lines are merged
inline constexpr unsigned kNoVersions = 1u << 29;  // the versions of a transaction do not keep it
inline constexpr unsigned kOfTable = kQtyTotal | kOneLine | kNoVersions;
using enum TransCellKind;
using enum TxColumnNeeds;

// clang-format off
inline constexpr TxColumn kTable[] = {
    // position                  id title  width kind     flags, needs
    {kColMargin,                 1,  11,  3, Text,         kNeverSorts | kNoTitleLine},
    {kColTransNum,               2,  12,  6, ULong,        kSorts},  // "Trans #"
    {kColType,                   3,  13, 18, Text,         kSorts},
    {kColModified,              35,  49, 20, DateTime,     kSorts},  // "Entered/Last Modified"
    {kColModifiedBy,            89,  91, 14, Text,         kSorts},  // "Last modified by"
    {kColDate,                   4,  14, 10, Date,         kSorts},
    {kColNum,                    5,  15,  7, Text,         kSorts},
    {kColAdj,                  126, 147,  4, Checked,      kSorts | kNoVersions},
    {kColPONum,                  6,  16, 25, Text,         kSorts},  // "P. O. #"
    {kColName,                   7,  17, 20, Text,         kSorts},
    {kColSourceName,            32,  45, 20, Text,         kSorts},
    {kColNameAddress,          101, 112, 50, Text,         kSorts | kOneLine | kNoVersions},
    {kColNameStreet1,          124, 144, 25, Text,         kSorts | kNoVersions},
    {kColNameStreet2,          125, 145, 25, Text,         kSorts | kNoVersions},
    {kColNameCity,             106, 117, 32, Text,         kSorts | kOneLine | kNoVersions},
    {kColNameState,            107, 118, 22, Text,         kSorts | kOneLine | kNoVersions},
    {kColNameZip,              108, 119, 14, Text,         kSorts | kOneLine | kNoVersions},
    {kColNameContact,          109, 120, 20, Text,         kSorts | kOneLine | kNoVersions},
    {kColNamePhone,            102, 113, 12, Text,         kSorts | kOneLine | kNoVersions},  // "Name Phone #"
    {kColNameFax,              103, 114, 12, Text,         kSorts | kOneLine | kNoVersions},  // "Name Fax #"
    {kColNameEMail,            104, 115, 35, Text,         kSorts | kOneLine | kNoVersions},  // "Name E-Mail"
    {kColNameAccountNum,       105, 116, 73, Text,         kSorts | kOneLine | kNoVersions},  // "Name Account #"
    {kColMemo,                   8,  18, 14, Text,         kSorts},
    {kColShipDate,               9,  19, 10, Date,         kSorts},
    {kColDelivDate,             49,  60, 10, Date,         kSorts | kNoVersions},
    {kColFOB,                   10,  20, 10, Text,         kSorts | kNoVersions},
    {kColVia,                   11,  21, 10, Text,         kSorts | kNoVersions},
    {kColTerms,                 12,  22, 10, Text,         kSorts},
    {kColDueDate,               13,  23, 10, Date,         kSorts},
    {kColBilledDate,            85,  85, 10, Date,         kSorts},
    {kColPaidThrough,           87,  89, 10, Date,         kSorts | kNoVersions},
    {kColCustomField1,          65,   0,  14, Text,         kSorts | kCustomField},
    {kColCustomField2,          66,   0,  14, Text,         kSorts | kCustomField},
    {kColCustomField3,          67,   0,  14, Text,         kSorts | kCustomField},
    {kColCustomField4,          68,   0,  14, Text,         kSorts | kCustomField},
    {kColCustomField5,          69,   0,  14, Text,         kSorts | kCustomField},
    {kColCustomField6,          70,   0,  14, Text,         kSorts | kCustomField},
    {kColCustomField7,          71,   0,  14, Text,         kSorts | kCustomField},
    {kColCustomField8,          72,   0,  14, Text,         kSorts | kCustomField},
    {kColCustomField9,          73,   0,  14, Text,         kSorts | kCustomField},
    {kColCustomField10,         74,   0,  14, Text,         kSorts | kCustomField},
    {kColCustomField11,         75,   0,  14, Text,         kSorts | kCustomField},
    {kColCustomField12,         76,   0,  14, Text,         kSorts | kCustomField},
    {kColCustomField13,         77,   0,  14, Text,         kSorts | kCustomField},
    {kColCustomField14,         78,   0,  14, Text,         kSorts | kCustomField},
    {kColCustomField15,         79,   0,  14, Text,         kSorts | kCustomField},
    {kColCustomField16,         80,   0,  14, Text,         kSorts | kCustomField},
    {kColCustomField17,         81,   0,  14, Text,         kSorts | kCustomField},
    {kColCustomField18,         82,   0,  14, Text,         kSorts | kCustomField},
    {kColCustomField19,         83,   0,  14, Text,         kSorts | kCustomField},
    {kColCustomField20,         84,   0,  14, Text,         kSorts | kCustomField},
    {kColItem,                  14,  24, 10, Text,         kSorts | kOneLine},
    {kColItemDescription,       15,  25, 20, Text,         kSorts | kOneLine},
    {kColTaxID,                 93, 109, 15, Text,         kSorts | kOneLine | kNoVersions},  // "SSN/Tax ID"
    {kColPayrollItem,           51,  72, 14, Text,         kSorts | kOneLine | kNoVersions},
    {kColTaxableIncome,         88,  90, 14, Amount,       kSorts | kOneLine | kNoVersions},  // "Income Subject To Tax"
    {kColWageBase,              52,  73, 14, Amount,       kSorts | kOneLine | kNoVersions},
    {kColTipsWageBase,          91,  97, 14, Amount,       kSorts | kOneLine | kNoVersions},  // "Wage Base (Tips)"
    {kColAccount,               16,  26, 20, Text,         kSorts},
    {kColClass,                 17,  27, 10, Text,         kSorts},
    {kColRep,                   18,  28,  6, Text,         kSorts | kOneLine},
    {kColSalesTaxCode,         110, 121,  4, Text,         kSorts | kOneLine | kNoVersions},
    {kColCleared,               19,  29,  2, Cleared,      kSorts},  // "Clr"
    {kColEstimateActive,       111, 122,  4, Cleared,      kSorts | kNoVersions},
    {kColPosting,               86,  86,  8, Text,         kSorts | kNotOffered},
    {kColBillingStatus,         90,  92, 11, Text,         kSorts | kOneLine | kNoVersions},
    {kColSplit,                 20,  30, 15, Text,         kSorts},
    {kColPrint,                 21,  31,  8, Text,         kSorts | kNoVersions},
    {kColPaid,                  22,  32,  8, Text,         kSorts},
    {kColPayMethod,             23,  33, 10, Text,         kSorts},  // "Pay Meth"
    {kColAging,                 24,  34,  3, Long,         kSorts | kNoVersions},
    {kColOpenBalance,           25,  35, 15, Amount,       kSorts | kTotalled | kOneLine | kNoVersions},
    {kColQty,                   26,  36, 10, Quantity,     kSorts | kQtyTotal | kOneLine},
    {kColReceived,              92,  98, 10, Quantity,     kSorts | kNotOffered | kQtyTotal},  // "Rcv'd"
    {kColUnit,                 140, 190,  5, UnitText,     kSorts | kQtyTotal | kOneLine},  // "U/M"
    {kColSalesPrice,            27,  37, 10, QtyWithCents, kSorts | kOneLine},
    {kColDebit,                 28,  38, 14, Amount,       kSorts | kTotalled},
    {kColCredit,                29,  39, 14, Amount,       kSorts | kTotalled},
    {kColOriginalAmount,        54,  70, 15, Amount,       kNeverSorts | kNotOffered},
    {kColAmount,                30,  40, 15, Amount,       kSorts | kTotalled},
    {kColProgressInvoice,      117, 123, 15, Amount,       kNeverSorts | kNotOffered},
    {kColProgressPct,          118, 124, 15, Amount,       kNeverSorts | kNotOffered},  // "% Progress"
    {kColPaidAmount,            53,  74, 15, Amount,       kNeverSorts | kNotOffered | kTotalled},
    {kColBalance,               31,  41, 15, Amount,       kNeverSorts | kTotalled | kRunning | kNoVersions},
    {kColTaxTableVersion,      112, 128, 10, Text,         kSorts | kOneLine | kNoVersions},
    {kColUserEdit,             113, 129,  8, Text,         kSorts | kOneLine | kNoVersions},  // "User Edit?"
    {kColCalculatedAmount,     114, 127, 15, Amount,       kSorts | kTotalled | kOneLine | kNoVersions},
    {kColAmountDifference,     115, 130, 15, Amount,       kNeverSorts | kTotalled | kOneLine},
    {kColSONum,                116, 136, 25, Text,         kSorts | kOneLine, SalesOrders},  // "S. O. #"
    {kColAccountType,          119, 141, 24, Text,         kNeverSorts | kNoVersions},
    {kColTaxLine,              120, 142, 36, Text,         kNeverSorts | kNoVersions},
    {kColInvoiced,             123, 146, 10, Quantity,     kSorts | kNotOffered | kQtyTotal},
    {kColTypeOfChange,         127, 148, 20, Text,         kSorts | kNotOffered},  // "Type of Change"
    {kColEffectOfChange,       128, 150, 15, Amount,       kSorts | kNotOffered | kTotalled},  // "Effect of Change"
    {kColReconciledAmount,     129, 149, 15, Amount,       kSorts | kNotOffered},
    {kColOTPremium,            130, 167, 15, Amount,       kNeverSorts | kNotOffered | kTotalled},
    {kColWCWages,              131, 168, 15, Amount,       kNeverSorts | kNotOffered | kTotalled},
    {kColWCRate,               132, 169, 15, QtyWithCents, kNeverSorts | kOneLine | kNoVersions},
    {kColWCPremium,            133, 170, 15, Amount,       kNeverSorts | kNotOffered | kTotalled},
    {kColExpMod,               134, 171, 15, QtyWithCents, kNeverSorts | kOneLine | kNoVersions},  // "Exp. Mod."
    {kColAdjWCPremium,         135, 172, 15, Amount,       kNeverSorts | kNotOffered | kTotalled},  // "Adj. WC Premium"
    {kColWCCode,               136, 173, 15, Text,         kNeverSorts | kOneLine | kNoVersions},
    {kColOnlinePaymentType,    137, 175, 36, Text,         kSorts | kNotOffered},
    {kColState,                138, 187,  9, Text,         kSorts | kOneLine},
    {kColAction,               141, 191, 20, Text,         kSorts},
    {kColForeignAmount,        142, 204, 15, Amount,       kSorts | kLineAbove, MultiCurrency},
    {kColCurrency,             143, 203,  4, Text,         kSorts, MultiCurrency},
    {kColExchangeRate,         144, 202, 22, Text,         kNeverSorts, MultiCurrency},
    {kColForeignBalance,       145, 206, 15, Amount,       kNeverSorts | kTotalled | kRunning | kNoVersions, MultiCurrency},
    {kColForeignOpenBalance,   146, 205, 15, Amount,       kNeverSorts | kTotalled | kNoVersions, MultiCurrency},
    {kColRealizedGain,         147, 207, 15, Amount,       kSorts | kNotOffered | kTotalled, MultiCurrency},  // "Realized Gain/Loss"
    {kColRealizedAmount,       148, 208, 15, Amount,       kSorts | kNotOffered | kBuiltTitle, MultiCurrency},  // "Realized Amount%1"
    {kColCustomField21,        150,   0,  14, Text,         kSorts | kCustomField},
    {kColCustomField22,        151,   0,  14, Text,         kSorts | kCustomField},
    {kColCustomField23,        152,   0,  14, Text,         kSorts | kCustomField},
    {kColCustomField24,        153,   0,  14, Text,         kSorts | kCustomField},
    {kColCustomField25,        154,   0,  14, Text,         kSorts | kCustomField},
    {kColCustomField26,        155,   0,  14, Text,         kSorts | kCustomField},
    {kColCustomField27,        156,   0,  14, Text,         kSorts | kCustomField},
    {kColCustomField28,        157,   0,  14, Text,         kSorts | kCustomField},
    {kColCustomField29,        158,   0,  14, Text,         kSorts | kCustomField},
    {kColCustomField30,        159,   0,  14, Text,         kSorts | kCustomField},
    {kColCustomField31,        160,   0,  14, Text,         kSorts | kCustomField},
    {kColCustomField32,        161,   0,  14, Text,         kSorts | kCustomField},
    {kColCustomField33,        162,   0,  14, Text,         kSorts | kCustomField},
    {kColCustomField34,        163,   0,  14, Text,         kSorts | kCustomField},
    {kColCustomField35,        164,   0,  14, Text,         kSorts | kCustomField},
    {kColCustomField36,        165,   0,  14, Text,         kSorts | kCustomField},
    {kColCustomField37,        166,   0,  14, Text,         kSorts | kCustomField},
    {kColCustomField38,        167,   0,  14, Text,         kSorts | kCustomField},
    {kColCustomField39,        168,   0,  14, Text,         kSorts | kCustomField},
    {kColCustomField40,        169,   0,  14, Text,         kSorts | kCustomField},
    {kColCustomField41,        170,   0,  14, Text,         kSorts | kCustomField},
    {kColCustomField42,        171,   0,  14, Text,         kSorts | kCustomField},
    {kColCustomField43,        172,   0,  14, Text,         kSorts | kCustomField},
    {kColCustomField44,        173,   0,  14, Text,         kSorts | kCustomField},
    {kColCustomField45,        174,   0,  14, Text,         kSorts | kCustomField},
    {kColBackordered,          175, 209, 10, Quantity,     kNeverSorts | kQtyTotal | kOneLine},
    {kColSite,                 176, 210, 20, Text,         kNeverSorts, Sites},  // "Inventory Site"
    {kColAvgDaysToPay,         177, 216, 10, Amount,       kNeverSorts | kTotalled | kOneLine},  // "Avg Days to Pay"
    {kColPaidDate,             178, 217, 10, Date,         kNeverSorts | kOneLine},
    {kColShipToCity,           179, 211, 32, Text,         kNeverSorts},
    {kColShipToAddress1,       180, 212, 42, Text,         kNeverSorts},
    {kColShipToAddress2,       181, 213, 42, Text,         kNeverSorts},
    {kColShipToState,          182, 214, 22, Text,         kNeverSorts},
    {kColShipToZip,            183, 215, 14, Text,         kNeverSorts},  // "Ship Zip"
    {kColSerialOrLot,          184, 254, 40, Text,         kNeverSorts, SerialOrLot},  // "Serial Number"
    {kColPayPeriodBegin,       185, 219, 10, Date,         kNeverSorts},  // "Pay Period Begin Date"
    {kColPayPeriodEnd,         186, 220, 10, Date,         kNeverSorts},  // "Pay Period End Date"
    {kColBin,                  187, 259, 20, Text,         kNeverSorts, Bins},  // "Bin Location"
    {kColCheckNum,             190, 261,  9, Text,         kSorts},  // "Check #"
    {kColOther1,               191, 281, 30, Text,         kNeverSorts},
    {kColOther2,               192, 282, 30, Text,         kNeverSorts},
    {kColDeliveryMethod,       193, 284, 30, Text,         kNeverSorts},  // "Preferred Delivery Method"
    {kColPaycheckDate,         195, 290, 10, Date,         kNeverSorts},
    {kColCurrentRate,          196, 287, 15, Amount,       kNeverSorts},
    {kColPreviousRate,         197, 289, 15, Text,         kNeverSorts},
    {kColRateChange,           198, 288, 15, Text,         kNeverSorts},  // "% Change"
    {kColPayPeriod,            199, 286, 25, Text,         kNeverSorts},
    {kColNotes,                200, 291, 40, Text,         kNeverSorts},
    {kColAmountPaid,           201, 292, 15, Amount,       kNeverSorts},
    {kColLastName,             202, 293, 15, Text,         kNeverSorts},
    {kColFirstName,            203, 294, 15, Text,         kNeverSorts},
    {kColContribution,         204, 295, 15, Text,         kNeverSorts},  // "Contribution Amount"
    {kColExternalPayrollID,    205, 298, 15, Text,         kNeverSorts},
    {kColFifoAging,            207, 300, 15, Text,         kSorts, Fifo},  // "Aging"
    {kColFifoDays,             208, 301,  3, Long,         kSorts, Fifo},  // "No of days"
    {kColAcqAmount,            209, 302, 15, Amount,       kSorts | kNotOffered, Fifo},  // "Acq Amt"
    {kColExpirationDate,       211, 304, 15, Date,         kSorts | kNotOffered},
    {kColDaysToExpiration,     212, 305, 15, Long,         kSorts | kNotOffered},  // "Days until expiration date"
    {kColValue,                213, 306, 15, Amount,       kNeverSorts | kNotOffered},
    {kColQtyOnHand,            214, 310, 15, Quantity,     kSorts | kNotOffered},
    {kColQtyOnSalesOrder,      215, 311, 15, Quantity,     kSorts | kNotOffered},
    {kColQtyAvailable,         216, 312, 15, Quantity,     kSorts | kNotOffered},
    {kColPrepaymentAmount,     217, 307, 15, Amount,       kSorts | kNotOffered | kTotalled},
    {kColPrepaymentOpenBalance, 218, 308, 15, Amount,       kSorts | kNotOffered | kTotalled},
    {kColStockBin,             219, 315, 10, Text,         kNeverSorts},  // "Bin Location"
    {kColStockSite,            220, 316, 15, Text,         kNeverSorts},  // "Site Location"
    {kColStockUnit,            221, 317,  2, Text,         kNeverSorts | kNotOffered},  // "U/M"
    {kColStockCategory,        222, 303, 10, Text,         kNeverSorts | kNotOffered},  // "Category"
    {kColPreferredVendor,      223, 318, 15, Text,         kNeverSorts | kNotOffered},
    {kColForAssemblies,        224, 319,  5, Quantity,     kNeverSorts | kNotOffered},
    {kColTurnItem,             225, 320, 15, Text,         kNeverSorts | kNotOffered},  // "Item"
    {kColTurnDescription,      226, 321, 15, Text,         kNeverSorts | kNotOffered},  // "Description"
    {kColTurnCategory,         227, 333, 15, Text,         kNeverSorts | kNotOffered},  // "Category"
    {kColQtySold,              228, 347, 10, Quantity,     kNeverSorts | kNotOffered},
    {kColTurnAmount,           229, 346, 10, Amount,       kNeverSorts | kNotOffered},  // "Amount"
    {kColTurnoverRatio,        230, 328, 15, Amount,       kSorts | kNotOffered},
    {kColTurnoverDays,         231, 329, 15, Amount,       kSorts | kNotOffered},
    {kColLastSellDate,         232, 330, 15, Date,         kNeverSorts | kNotOffered},
    {kColItemCost,             233, 331, 15, Amount,       kNeverSorts | kNotOffered},
    {kColTurnSalesPrice,       234, 332, 15, Amount,       kNeverSorts | kNotOffered},  // "Sales Price"
    {kColTurnQtyOnHand,        235, 322, 15, Quantity,     kNeverSorts | kNotOffered},  // "Quantity on Hand"
    {kColReorderMin,           236, 334, 10, Quantity,     kNeverSorts | kNotOffered},  // "Reorder Point Min"
    {kColReorderMax,           237, 335, 10, Quantity,     kNeverSorts | kNotOffered},  // "Reorder Point Max"
    {kColOpeningValue,         238, 324, 15, Amount,       kNeverSorts | kNotOffered},
    {kColPurchases,            239, 325, 15, Amount,       kNeverSorts | kNotOffered},
    {kColCOGS,                 240, 327, 15, Amount,       kNeverSorts | kNotOffered},
    {kColClosingValue,         241, 323, 15, Amount,       kNeverSorts | kNotOffered},
    {kColAverageInventory,     242, 326, 15, Amount,       kNeverSorts | kNotOffered},
    {kColPODate,               243, 339, 12, Date,         kNeverSorts | kNotOffered},
    {kColPOVendor,             244, 341, 15, Text,         kNeverSorts | kNotOffered},  // "Vendor"
    {kColPOQty,                245, 342, 10, Quantity,     kNeverSorts | kNotOffered},
    {kColPOCost,               246, 343, 15, Amount,       kNeverSorts | kNotOffered | kTotalled},  // "Cost"
    {kColProfitCost,           247, 350, 10, Amount,       kNeverSorts | kNotOffered},  // "Cost"
    {kColProfitSalesPrice,     248, 351, 10, Amount,       kNeverSorts | kNotOffered},  // "Sales Price"
    {kColActualCost,           249, 348, 10, Amount,       kNeverSorts | kNotOffered},  // "Act. Cost"
    {kColActualSalesPrice,     250, 349, 10, Amount,       kNeverSorts | kNotOffered},  // "Act. Sales Price"
};
// clang-format on
static_assert(std::size(kTable) == kTxColumnCount);

}  // namespace txcolumns

// The id under which a line keeps its cell of that position.
constexpr int ColumnId(int position) { return int(txcolumns::kTable[position].id); }
