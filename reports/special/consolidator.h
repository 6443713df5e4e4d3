// Combine Reports from Multiple Companies: the run that visits the company files and writes the workbook.
//
// Every file is tried first and then held, so that nobody takes it until its turn. Whatever happens on the
// way, the run ends with the company open that it began with.
#pragma once
#include "host/shell/companyfile.h"
#include "reports/special/consolidatedreport.h"
class CArguments;
class WZCommandMap;

class ReportsConsolidator {
public:
    // Asks what to combine and does it. Negative: refused or failed.
    static HRESULT Run();

    ReportsConsolidator();  // a company must be open
    ~ReportsConsolidator();
    ReportsConsolidator(const ReportsConsolidator&) = delete;
    ReportsConsolidator& operator=(const ReportsConsolidator&) = delete;

    void AddFile(const TString& path);  // not twice
    std::vector<ConsolidatedReport*> Selected() const;

    // The steps of a run, in this order. Each tells the user why it failed, unless he cancelled it.
    [[nodiscard]] HRESULT OpenFiles();    // when it succeeds no company is open
    [[nodiscard]] HRESULT GenerateAll();  // ends in the first company
    [[nodiscard]] HRESULT ExportAll();

    CombineChoices choices;
    std::vector<WZReportsFile> files;  // the first is the open company
    const std::vector<std::unique_ptr<ConsolidatedReport>> reports = ConsolidatedReport::CreateAll();

private:
    Util::Status TryFile(WZReportsFile& file);
    HRESULT ReadCompany(std::size_t number);
    HRESULT WriteSheets(ExcelFile* workbook);
    void HandleOpenErrors() const;
    void CloseHeldFiles();
    void ReturnToFirstFile();

    std::vector<int> heldFiles_;              // in the order of the files
    std::vector<Util::Status> openStatuses_;  // likewise, as far as they were tried
    TString homeCurrency_;                    // of the first one
};

// The dialog of the run. False: cancelled.
bool AskWhatToCombine(ReportsConsolidator& consolidator);

int ConsolidateReportsCmd(const CArguments& arguments, const WZCommandMap* map);
