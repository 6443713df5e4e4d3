// Combined reports: one standard report of several company files, with a column for each company.
//
// Only one company file is open at a time. So the standard report is made in each of them, its axes and
// amounts are kept (OneReportInfo), and the combined report is built from what was kept. The engine finds the
// ConsolidatedReport by the report's type: a combined report can be made only while its object lives.
#pragma once
#include "engine/transactions/cellarray.h"
#include "reports/special/mergeableaxis.h"
class ExcelFile;

// What is kept of one company's report.
class OneReportInfo {
public:
    // The source is computed in the open company; `companyName` titles its columns.
    OneReportInfo(const ReportDefTag& source, const TString& companyName);

    // Adds its rows, its column or its sub-columns, whichever the axis is for.
    void MergeByRole(NodeTreeTag* axis);
    void FixUpByRole(NodeTreeTag* axis);  // after all companies were merged
    void AddAmounts(ReportDefTag* combined) const;
    bool HasNodeKind(AxisNodeTag kind) const { return rows_.HasNodeKind(kind); }

private:
    struct Place {  // where an amount of a row is found, and where it goes
        std::size_t cell;
        NodeCount column, subColumn;
    };
    std::vector<Place> Places() const;
    void AddCompanyColumn(NodeTreeTag* axis);

    TString companyName_;
    MergeableAxis rows_;
    std::optional<MergeableAxis> classColumns_, subColumns_;
    CellArray cells_;
    std::size_t cellsPerRow_;
    NodeCount companyColumn_ = NODELINKPTR_NULL;
};

// What the user chooses for all reports of a run.
struct CombineChoices {
    DateCritTag dates;
    bool accrual = true;
    TString companyName;           // for the header
    bool mixedCurrencies = false;  // the column titles say so, since nothing is converted
};

struct ConsolidatedKind;

class ConsolidatedReport {
public:
    // One of each kind, in the order in which they are offered.
    static std::vector<std::unique_ptr<ConsolidatedReport>> CreateAll();
    explicit ConsolidatedReport(const ConsolidatedKind& kind);
    ~ConsolidatedReport();  // ends the combined report
    ConsolidatedReport(const ConsolidatedReport&) = delete;
    ConsolidatedReport& operator=(const ConsolidatedReport&) = delete;

    TString ReportName() const;
    [[nodiscard]] HRESULT CheckRunPermission(bool showMessage) const;
    // Keeps the report of the open company, whose column will stand before those added earlier.
    [[nodiscard]] HRESULT AddCurrentCompany();
    [[nodiscard]] HRESULT CreateCombinedReport();  // hidden
    [[nodiscard]] HRESULT ExportToWorkbook(ExcelFile* target);
    ReportDefTag* CombinedReport() const { return combined_; }  // null before it is created

    // For the catalogues of report types and axis types.
    static ReportInitProc CreateProc;
    static AxisCreateProc RowAxisProc, ColAxisProc, SubcolAxisProc;
    MsgValue ViewerProc(TreeTAG* tree, ReportMsgTag message, MsgValue a);

    bool selected = false;
    CombineChoices choices;

private:
    void InitReportDef(ReportDefTag* def) const;
    void SetCombinedTitles();
    bool BuildRowAxis(NodeTreeTag* axis);
    bool BuildColAxis(NodeTreeTag* axis);
    bool BuildSubcolAxis(NodeTreeTag* axis);
    void MergeAxis(NodeTreeTag* axis);
    bool AnyCompanyHas(AxisNodeTag kind) const;
    bool Populate(ReportDefTag* report, CellArray* cells) const;

    const ConsolidatedKind& kind_;
    std::vector<std::unique_ptr<OneReportInfo>> companies_;  // in the order of their columns
    ReportDefTag* combined_ = nullptr;
};

RTCallBackProc ConsolidatedReportViewerProc;
