// The columns of the standard transaction dictionary, by position.
//
// A row says everything about a column that does not depend on the report. Columns for which the company
// lacks the feature cannot be shown there. Ids are stored with memorized reports; positions are not.
#pragma once
#include "engine/report/txdict.h"

// Positions. kColMargin is the untitled first column.
enum TxDictColTag : int {
    // Positions count up from 0 without gaps and serve as indices into kTable, so a column added
    // here needs its row at the same place there. Adding one in the middle shifts the positions
    // after it but must leave their ids alone.
    kColMargin,
    // Of kind ULong: a cell filled with SetULong is not found by GetLong, and FlipSign refuses it.
    kColTransNum,
    kColType,
    // Position and id part ways here: this is position 3 with id 35, while kColDate is position 5
    // with id 4.
    kColModified,
    kColModifiedBy,
    kColDate,
    // The cells are Text, so GetLong does not find them and FlipSign leaves them as they are.
    kColNum,
    // The table's one column of kind Checked. kColCleared and kColEstimateActive are of kind
    // Cleared, so GetChecked gives no answer for their cells.
    kColAdj,
    kColPONum,
    kColName,
    kColSourceName,
    kColNameAddress,
    // The two street columns are marked kNoVersions but not kOneLine, while the address, city,
    // state, zip and contact columns around them carry both.
    kColNameStreet1,
    kColNameStreet2,
    kColNameCity,
    kColNameState,
    kColNameZip,
    kColNameContact,
    kColNamePhone,
    kColNameFax,
    kColNameEMail,
    kColNameAccountNum,
    kColMemo,
    kColShipDate,
    // This column and the next two are marked kNoVersions, while kColShipDate before them and
    // kColTerms after them are not.
    kColDelivDate,
    kColFOB,
    kColVia,
    kColTerms,
    kColDueDate,
    kColBilledDate,
    kColPaidThrough,
    // Custom fields 1 to 20 stand at positions 31 to 50 with ids 65 to 84: field n has position 30
    // + n and id 64 + n. Their title id is 0, because the table has no title for them.
    kColCustomField1,
    kColCustomField2,
    kColCustomField3,
    kColCustomField4,
    kColCustomField5,
    kColCustomField6,
    kColCustomField7,
    kColCustomField8,
    kColCustomField9,
    kColCustomField10,
    kColCustomField11,
    kColCustomField12,
    kColCustomField13,
    kColCustomField14,
    kColCustomField15,
    kColCustomField16,
    kColCustomField17,
    kColCustomField18,
    kColCustomField19,
    kColCustomField20,
    // A merged row can stand for lines with different items, so this column and
    // kColItemDescription carry kOneLine.
    kColItem,
    kColItemDescription,
    kColTaxID,
    kColPayrollItem,
    // An Amount without kTotalled, like the two wage bases after it: being an amount does not by
    // itself give a column a total.
    kColTaxableIncome,
    kColWageBase,
    kColTipsWageBase,
    kColAccount,
    kColClass,
    kColRep,
    kColSalesTaxCode,
    // A cell of kind Cleared stores a short state, which GetCleared reduces to yes or no; GetCell
    // still gives the exact number.
    kColCleared,
    kColEstimateActive,
    kColPosting,
    kColBillingStatus,
    kColSplit,
    kColPrint,
    kColPaid,
    kColPayMethod,
    // A Long here, whereas kColFifoAging is Text, so the two need different getters.
    kColAging,
    kColOpenBalance,
    // Carries kQtyTotal in place of kTotalled, so its total depends on the report having
    // RptBit2::TotalQty.
    kColQty,
    kColReceived,
    // Carries kQtyTotal although its cells are UnitText, so that flag does not promise a number:
    // code that adds up must look at the kind first.
    kColUnit,
    // Of kind QtyWithCents, so GetAmt and GetQty both answer false for its cells. FlipSign still
    // works, because the value is a BalType.
    kColSalesPrice,
    kColDebit,
    kColCredit,
    kColOriginalAmount,
    kColAmount,
    kColProgressInvoice,
    // A percentage by its title, yet of kind Amount, so GetAmt is the getter that fits.
    kColProgressPct,
    // Easily confused with kColAmountPaid. This one has id 53, is totalled and is marked
    // kNotOffered; the other has id 201 and neither of these flags.
    kColPaidAmount,
    // A running balance depends on the order of the rows, so sorting by it would change the very
    // values being sorted. This column and kColForeignBalance are the two with kRunning, and both
    // carry kNeverSorts.
    kColBalance,
    kColTaxTableVersion,
    kColUserEdit,
    kColCalculatedAmount,
    // Differs from kColCalculatedAmount in two flags: it never sorts, and it is not marked
    // kNoVersions.
    kColAmountDifference,
    // The one column that needs SalesOrders; kColQtyOnSalesOrder names no need and is held back by
    // kNotOffered instead.
    kColSONum,
    kColAccountType,
    kColTaxLine,
    kColInvoiced,
    kColTypeOfChange,
    kColEffectOfChange,
    kColReconciledAmount,
    kColOTPremium,
    kColWCWages,
    // The rate and kColExpMod are of kind QtyWithCents and have no total, since a sum of rates
    // means nothing; the wages and premiums around them are Amounts with kTotalled.
    kColWCRate,
    kColWCPremium,
    kColExpMod,
    kColAdjWCPremium,
    kColWCCode,
    kColOnlinePaymentType,
    kColState,
    kColAction,
    // Has kLineAbove alone, so of the two bits in kTotalled it lacks TotalLine; kColForeignBalance
    // and kColForeignOpenBalance have both.
    kColForeignAmount,
    kColCurrency,
    // Kept as Text, so a line must be given the rate already formatted, and none of the number
    // getters finds it.
    kColExchangeRate,
    kColForeignBalance,
    kColForeignOpenBalance,
    kColRealizedGain,
    // The one column with kBuiltTitle: its title contains %1, so the string from the block is not
    // yet the finished title.
    kColRealizedAmount,
    // Custom fields 21 to 45 continue at positions 112 to 136 with ids 150 to 174: field n has
    // position 91 + n and id 129 + n. The sums for the first 20 do not carry over: for field 21
    // they would give position 51 and id 85, which belong to kColItem and kColBilledDate.
    kColCustomField21,
    kColCustomField22,
    kColCustomField23,
    kColCustomField24,
    kColCustomField25,
    kColCustomField26,
    kColCustomField27,
    kColCustomField28,
    kColCustomField29,
    kColCustomField30,
    kColCustomField31,
    kColCustomField32,
    kColCustomField33,
    kColCustomField34,
    kColCustomField35,
    kColCustomField36,
    kColCustomField37,
    kColCustomField38,
    kColCustomField39,
    kColCustomField40,
    kColCustomField41,
    kColCustomField42,
    kColCustomField43,
    kColCustomField44,
    kColCustomField45,
    kColBackordered,
    // Exists only for companies with Sites, while kColStockSite has its own id 220 and names no
    // need.
    kColSite,
    // A number of days by its title, but of kind Amount and totalled like money.
    kColAvgDaysToPay,
    kColPaidDate,
    // The city comes before the two address lines, and ids 179 to 183 follow the same order.
    kColShipToCity,
    kColShipToAddress1,
    kColShipToAddress2,
    kColShipToState,
    kColShipToZip,
    kColSerialOrLot,
    kColPayPeriodBegin,
    kColPayPeriodEnd,
    // Shares the title "Bin Location" with kColStockBin, but has id 187 and needs Bins, while the
    // other has id 219 and needs nothing.
    kColBin,
    kColCheckNum,
    kColOther1,
    kColOther2,
    kColDeliveryMethod,
    kColPaycheckDate,
    // An Amount, while kColPreviousRate and kColRateChange after it are Text, so code that handles
    // the three together must go by the kind.
    kColCurrentRate,
    kColPreviousRate,
    kColRateChange,
    kColPayPeriod,
    kColNotes,
    kColAmountPaid,
    kColLastName,
    kColFirstName,
    // Titled as an amount but kept as Text, so GetAmt does not find it and FlipSign does not
    // negate it.
    kColContribution,
    kColExternalPayrollID,
    // This column and the next two are the ones that need Fifo. The aging is Text here, and the
    // number of days stands beside it as a Long in kColFifoDays.
    kColFifoAging,
    kColFifoDays,
    kColAcqAmount,
    // From here to the last column no row names a need, and all but kColStockBin and kColStockSite
    // carry kNotOffered.
    kColExpirationDate,
    kColDaysToExpiration,
    kColValue,
    kColQtyOnHand,
    kColQtyOnSalesOrder,
    kColQtyAvailable,
    kColPrepaymentAmount,
    kColPrepaymentOpenBalance,
    kColStockBin,
    kColStockSite,
    // Plain Text, unlike kColUnit with the same title: a cell made by SetUnitText would not be
    // found by GetText.
    kColStockUnit,
    kColStockCategory,
    kColPreferredVendor,
    kColForAssemblies,
    // Separate from kColItem, with id 225 against 14. This column and kColTurnDescription carry
    // kNotOffered and lack the kOneLine of their counterparts.
    kColTurnItem,
    kColTurnDescription,
    kColTurnCategory,
    kColQtySold,
    kColTurnAmount,
    // This ratio and kColTurnoverDays are Amounts, and they are the only columns from kColStockBin
    // onwards that sort.
    kColTurnoverRatio,
    kColTurnoverDays,
    kColLastSellDate,
    kColItemCost,
    kColTurnSalesPrice,
    kColTurnQtyOnHand,
    kColReorderMin,
    kColReorderMax,
    kColOpeningValue,
    kColPurchases,
    kColCOGS,
    kColClosingValue,
    kColAverageInventory,
    kColPODate,
    kColPOVendor,
    kColPOQty,
    // The only column from kColStockBin onwards that has a total.
    kColPOCost,
    // Titles do not tell columns apart: "Cost" stands for both kColPOCost, id 246, and this one,
    // id 247. Code has to go by position or id.
    kColProfitCost,
    kColProfitSalesPrice,
    kColActualCost,
    kColActualSalesPrice,
    // Comes to 208, one more than the last position, and must stay directly behind the last column
    // because the table's size is checked against it. Ids run up to 250, so an id must not be used
    // as an index or compared with this count.
    kTxColumnCount,

    // Groups of columns, for SetMemTxDict only
    kColsDebitCredit = 10001,
    // Like 10001, this lies far above kTxColumnCount, so a group cannot be mistaken for a
    // position. It must be resolved into its columns before kTable or ColumnId is used, as it
    // would index past the end.
    kColsDebitCreditBalance = 10002
};

// What a company must use for a column to exist.
enum class TxColumnNeeds { Nothing, SalesOrders, MultiCurrency, Sites, SerialOrLot, Bins, Fifo };

// An aggregate, so the rows fill the members in this order; needs comes last with a default so
// that a row may stop after its flags. The position repeats the row's index on purpose: IsInPlace
// compares the two.
struct TxColumn {
    int position;
    // Unique in the table but not dense: 33, 34 and 149, for example, belong to no row. It must
    // stay the same when positions shift, or a memorized report would show another column.
    unsigned id;
    int titleID;  // in string block 7200; custom fields are titled by the company
    int width;
    // Decides which setter and getter fit the column's cells, as a typed getter answers false for
    // any other kind.
    TransCellKind kind;
    unsigned flags;  // of TxColBit, and those of kOfTable
    TxColumnNeeds needs = TxColumnNeeds::Nothing;
};

namespace txcolumns {

// Turns a bit number into a mask, so 3 gives 8. Numbers used here must stay below 29, because bits
// 29 to 31 belong to the table alone.
constexpr unsigned Bit(TxColBit bit) { return 1u << unsigned(bit); }
// Each row of kTable carries exactly one of kSorts and kNeverSorts, and a new row has to choose as
// well.
inline constexpr unsigned kSorts = Bit(TxColBit::SortWhileShown);
inline constexpr unsigned kNeverSorts = Bit(TxColBit::SortNever);
inline constexpr unsigned kNotOffered = Bit(TxColBit::Unavailable);
// Two bits at once: a test of flags & kTotalled for nonzero also hits a column with kLineAbove
// alone, such as kColForeignAmount. To ask for a total, compare the result with kTotalled.
inline constexpr unsigned kTotalled = Bit(TxColBit::TotalLine) | Bit(TxColBit::LineAboveTotal);
inline constexpr unsigned kLineAbove = Bit(TxColBit::LineAboveTotal);
inline constexpr unsigned kRunning = Bit(TxColBit::OpeningLine);
inline constexpr unsigned kNoTitleLine = Bit(TxColBit::NoTitleLine);
inline constexpr unsigned kBuiltTitle = Bit(TxColBit::BuiltTitle);
inline constexpr unsigned kCustomField = Bit(TxColBit::CustomField);
// Of the table alone:
inline constexpr unsigned kQtyTotal = 1u << 31;  // totalled in reports with RptBit2::TotalQty
// kColQty has this bit, while kColDebit, kColCredit and kColAmount do not: where lines are merged,
// those amounts remain and the quantity goes.
inline constexpr unsigned kOneLine = 1u << 30;   // says something about one line: gone where lines are merged
inline constexpr unsigned kNoVersions = 1u << 29;  // the versions of a transaction do not keep it
// Comes to 0xE0000000, so flags & ~kOfTable leaves just the TxColBit part. Another bit of the
// table alone must be added here too, or it would pass for a TxColBit.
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
// The row is taken by reference because its address is compared; a copy would never match. If the
// rows of kColStockBin and kColStockSite changed places, kTable[176] would be the site's row and
// the check would fail for both. A count of 1 means that the id met only its own row. A position
// outside the table cannot be evaluated in a constant expression, so it stops the build too.
constexpr bool IsInPlace(const TxColumn& column) {
    return &kTable[column.position] == &column && std::ranges::count(kTable, column.id, &TxColumn::id) == 1;
}
// Checks all 208 rows during compilation. Together with the size check it gives every position
// exactly one row, on which ColumnId relies, as it indexes without looking at the row's position:
// ColumnId(kColDate) reads kTable[5] and gives 4.
static_assert(std::ranges::all_of(kTable, IsInPlace),
              "a column stands elsewhere than in the order of positions, or has the id of another one");

}  // namespace txcolumns

// The id under which a line keeps its cell of that position.
constexpr int ColumnId(int position) { return int(txcolumns::kTable[position].id); }
