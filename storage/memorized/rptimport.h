// Report templates: a memorized report, or a group of them, in a file of its own (".WZR") for another
// company.
//
// A template holds settings and no figures (docs/memorized-reports.md). It comes from strangers, so nothing
// in it is trusted. What fails here has been told to the user, unless the function is said to be quiet.
#pragma once
#include "engine/report/rptdef.h"
class CMemRpt;

// ---- Export. The file is replaced only by a whole new one.

inline constexpr int kSharedTemplate = 2;  // template kind: written with the version of shared templates

// Quiet: no word about a report that may not be exported; of a group such members are left out.
[[nodiscard]] bool ExportReportTemplate(const TString& path, const CMemRpt& memorized, int templateKind,
                                        bool quiet);
// False: its filters name particular list entries, which mean nothing in another company; or it is damaged.
bool MemorizedReportOKToExport(const CMemRpt& memorized);

// ---- Import

enum class TemplateImport {
    Interactive = 0,  // through the Memorize box
    Open = 1,         // only shown
    IntoShared = 3    // into the group "Shared"
};
// True: all of it was memorized; so a single report that is only opened answers false.
bool ImportReportTemplate(const TString& path, bool askGroupName, TemplateImport mode);
bool ImportAndOpenReportTemplate(const TString& path);
bool MemorizeSharedReport(const TString& path);
// No questions; a name that is taken is refused.
[[nodiscard]] bool SilentImportMemorizedReportTemplate(const TString& path);
// Whether the report can run with the features of this company. Mode 1 refuses a site column at once.
[[nodiscard]] bool ValidateReportTemplate(ReportDefTag* report, short mode);

// ---- The file; all quiet

bool IsValidWZRFile(const TString& path);      // of any version
int GetVersionInWZRFile(const TString& path);  // 0: no template
// Raises the version to that of shared templates.
[[nodiscard]] bool UpdateVersionInWZRFile(const TString& path);

// ---- Sharing

// Writes a template and a picture of the report and has the share window hand them on. False: refused, or the
// template could not be written. The report takes the title that the user gives it.
bool ShareReportTemplate(ReportDefTag* report);
// Memorizes the report as its user asks for, and shares it when he wants that, too.
void MemorizeForUser(ReportDefTag* report);
// Draws the first report of a template, on this company's figures. Quiet.
void ExportWZRToXaml(const TString& templatePath, const TString& xamlPath);

// For the report center: what it keeps of a user's first visit, at most 8 characters; and the center itself,
// opened on the memorized reports.
bool GetUserDBPreferenceForFtu(const TString& name, TString& value);
bool SetUserDBPreferenceForFtu(const TString& name, const TString& value);
void OpenReportCenter();
