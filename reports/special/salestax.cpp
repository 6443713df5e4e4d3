// Which sales taxes apply to a sale, and the sales under each of them.
//
// A line does not know its taxes: they are the tax lines of its transaction. So the lines of a sales-tax
// report are collected while it is read, and counted when all are known: each under every tax that applies
// to it. What is counted more than once comes off again on the rows for several taxes.
#include "engine/axes/axisfuncs.h"
#include "engine/axes/axiskinds.h"
#include "engine/transactions/cellarray.h"
#include "engine/transactions/nodecounts.h"
#include "engine/transactions/src/findnode.h"
#include "host/journal/query.h"
#include "host/journal/transaction.h"
#include "reports/special/specialreports.h"

namespace {

struct SalesTax {
    std::int32_t item, agency;
};
using Taxes = std::map<std::uint32_t, std::vector<SalesTax>>;  // by transaction

// Of the report that is being read.
std::set<std::uint32_t> transactions;
std::vector<TargType> sales;

void Forget() {
    transactions.clear();
    sales.clear();
}

bool AddTaxesOf(const TransactionIdInClause& run, Taxes& taxes) {
    enum Columns { kTransaction, kItem, kName, kIsTax };
    constexpr std::uint32_t kLines = 2u << 16;
    constexpr int kIn = 4;
    DQEWrapper query;
    query.SetTrans(2);
    for (const std::uint32_t column : {1786u, 889u, 1874u, 869u}) query.SetSelect(kLines | column);
    query.SetStatement(kLines | 1786u, kIn, run.GetText());
    if (!query.DoQuery().Succeeded()) return false;
    for (auto* row = query.First(); row; row = query.Next()) {
        const std::int32_t item = query.GetListElementIDType(row, kItem);
        if (!query.GetBoolean(row, kIsTax) || CItem(item).GetType() != ItemTypeType::SalesTax) continue;
        taxes[query.GetTransPtrType(row, kTransaction)].push_back(
            {item, query.GetListElementIDType(row, kName)});
    }
    return true;
}

bool ReadTaxes(Taxes& taxes) {
    TransactionIdInClause run;
    for (const std::uint32_t transaction : transactions) {
        if (run.Add(transaction)) continue;
        if (!AddTaxesOf(run, taxes)) return false;
        run = {};
        run.Add(transaction);
    }
    return AddTaxesOf(run, taxes);
}

// A sale on its way into the cells.
class Sale {
public:
    Sale(ReportDefTag* report, const TargType& line)
        : report_(report),
          line_(line),
          rows_(*report->hRowAxis),
          columns_(*report->hColAxis),
          byTaxability_(report->colAxisType == kLiabilityColumns),
          column_(FindTxIn(columns_, &line, line.GetThisTarg(), nullptr, nullptr)) {}

    void CountUnder(const std::vector<SalesTax>& taxes) {
        if (column_ == NODELINKPTR_NULL) return;
        if (taxes.empty()) return Add(FindTxIn(rows_, &line_, line_.GetThisTarg(), nullptr, nullptr), false);
        std::set<std::int32_t> agencies;
        for (const SalesTax& tax : taxes) {
            Add(FindTxInSalesTaxRevenueAxis2(&rows_, tax.item, tax.agency), false);
            const bool known = !agencies.insert(tax.agency).second;
            if (agencies.size() == 1 && !known) continue;
            Add(known ? FindVendorMultipleTaxesNode(&rows_, tax.agency) : FindMultipleTaxesNode(&rows_),
                true);
        }
    }

private:
    static constexpr AxisType kLiabilityColumns{46};
    enum LiabilityColumn : NodeCount { kTotalSales, kNonTaxable, kTaxable, kRate };

    void Put(NodeCount row, NodeCount column, bool off) {
        (off ? SubBalFromArray : AddBalToArray)(report_, *report_->hData, line_.GetAmount(), row, column, 0);
    }
    void Add(NodeCount row, bool off) {
        if (row == NODELINKPTR_NULL) return;
        if (byTaxability_) {
            Put(row, kTotalSales, off);
            Put(row, line_.GetSalesTaxCode().GetIsTaxable() ? kTaxable : kNonTaxable, off);
            if (off) SetBalInArray(report_, *report_->hData, refBalEmptyQty, row, kRate, 0);
        } else {
            Put(row, column_, off);
        }
        IncTxRefCount(&rows_, row, NODELINKPTR_NULL, nullptr);
        IncTxRefCount(&columns_, column_, NODELINKPTR_NULL, nullptr);
    }

    ReportDefTag* report_;
    const TargType& line_;
    NodeTreeTag &rows_, &columns_;
    const bool byTaxability_;
    const NodeCount column_;
};

}  // namespace

bool CSalesTaxReportHelper::IsSalesTaxReport(const ReportDefTag* report) {
    const unsigned type = report->stdReportType;
    return type == 23 || (type >= 250 && type <= 252);
}

void CSalesTaxReportHelper::Begin(ReportDefTag* report) {
    if (IsSalesTaxReport(report)) Forget();
}
void CSalesTaxReportHelper::End(ReportDefTag* report) {
    if (IsSalesTaxReport(report)) Forget();
}

void CSalesTaxReportHelper::AddToSalesTaxRevenueList(unsigned transactionId) {
    transactions.insert(transactionId);
}
void CSalesTaxReportHelper::AddToTargetVector(const TargType* line) { sales.push_back(*line); }

bool CSalesTaxReportHelper::PostProcessSalesTaxRpts(ReportDefTag* report) {
    Taxes taxes;
    const bool read = transactions.empty() || ReadTaxes(taxes);
    if (read) {
        for (const TargType& sale : sales) Sale(report, sale).CountUnder(taxes[sale.GetMaster()]);
    }
    Forget();
    return read;
}
