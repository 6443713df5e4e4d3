// The report center: where reports are found, with its favourites and recent reports.
//
// What the window shows is a plug-in's work (app/plugins). This folder opens it, keeps what it remembers,
// opens the reports that it asks for, and launches the host's other windows of the same make.
#pragma once
#include "engine/report/rptdef.h"
#include "ui/reportcenter/favoritemenu.h"
#include "ui/reportcenter/initstate.h"
#include "ui/reportcenter/reportbridgewrapper.h"
#include "ui/reportcenter/services.h"
class CArguments;
class WZCommandMap;

inline constexpr const char* kNavigatorDocument = "wzx://ReportNavigator/Standard.xml";

// Start and end: the commands "rptnav" and "stdreport_byid", the navigator document, the stored actions.
void RptNavRegisterCommands();
void RptNavFreeBatchHandler();

// Opens the report center, or brings it forward and ignores the arguments: tab, tabcat, category.
std::int32_t RptNavCommandProc(const CArguments& arguments, const WZCommandMap* map);

// The group of reports that a code such as "REPNAV_CAT_RETAIL" stands for; any other text stands for itself.
TString GetRptNavCategoryName(TString code);

// The standard reports by group, as XML. E_FAIL: the host has no such list; `document` is untouched.
std::int32_t GenerateReportNavStandardXML(const CArguments& arguments, std::string& document);

// Opens a report by "ID": the number of its type, or the name of a template, which contains "CR". Further
// arguments: Origin, defaultdaterangeid, calendartype, defaultdaterangelow, defaultdaterangehigh. Negative:
// there is no such report, the user may not open it or the dates cannot be read.
std::int32_t GenerateStdReportByID(const CArguments& arguments, const WZCommandMap* map);
