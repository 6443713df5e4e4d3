// The reports on the company's lists: a row names the list, which of its elements the report shows, and the
// fields that become its columns.
#pragma once
#include "engine/report/reportkeys.h"
#include "engine/report/rptdef.h"
#include "host/criteria/memfilters.h"

struct ListReport {
    struct Source {
        EdListTypeType list;
        short subtype = 0;
    };
    using Filter = std::unique_ptr<CMemorizableFilter> (*)();

    struct Column {
        Column(int itsField, ComponentType itsComponent = ComponentType::Own)
            : field(itsField), component(itsComponent) {}
        int field;  // host/lists/fieldnumbers.h
        ComponentType component;
        float width = 1.0f;         // times that of the dictionary
        bool (*shown)() = nullptr;  // null: in every company
    };
    enum class Page {
        Portrait,
        Landscape,
        LandscapeAlways  // also when the caller fills the definition
    };
    struct Options {
        Page page = Page::Portrait;
        bool restored = false;      // a caller that fills the definition brings filters and columns
        bool customFields = false;  // those in use follow the columns
        bool (*finish)(ListReportDefTag*) = nullptr;
        ReportCallBackProc* callback = nullptr;  // before each generation
        DDM::Keys keys = {};
    };

    StandardReportType type;
    const char* command;  // null: none
    ProgramFeatureBucket area;
    Source source;
    std::vector<Filter> filters;
    const char* helpID;  // null: none
    std::vector<Column> columns;
    Options options{};
};

std::span<const ListReport> CatalogueLists();
std::span<const ListReport> ClassLists();  // described by a class

bool FillListReport(ListReportDefTag* report, const ListReport& row);
ReportInitProc InitListReport;  // for all of the catalogue

// For the host application: the same for one type each.
bool CreateCustomerPhone(ReportDefTag* def, ReportDefTag* prev);
bool CreateCustomerContact(ReportDefTag* def, ReportDefTag* prev);
bool CreateVendorPhone(ReportDefTag* def, ReportDefTag* prev);
bool CreateVendorContact(ReportDefTag* def, ReportDefTag* prev);
bool CreateVendor1099(ReportDefTag* def, ReportDefTag* prev);
bool CreateEmployeePhone(ReportDefTag* def, ReportDefTag* prev);
bool CreateEmployeeContact(ReportDefTag* def, ReportDefTag* prev);
bool CreateOtherNamePhone(ReportDefTag* def, ReportDefTag* prev);
bool CreateOtherNameContact(ReportDefTag* def, ReportDefTag* prev);
bool CreateItemPriceList(ReportDefTag* def, ReportDefTag* prev);
bool CreateItemDetail(ReportDefTag* def, ReportDefTag* prev);
bool CreatePayrollItemDetail(ReportDefTag* def, ReportDefTag* prev);
bool CreateAccountIncomeTax(ReportDefTag* def, ReportDefTag* prev);
bool CreateAccountDetail(ReportDefTag* def, ReportDefTag* prev);
bool CreateToDoDetail(ReportDefTag* def, ReportDefTag* prev);
bool CreateTermsDetail(ReportDefTag* def, ReportDefTag* prev);
bool CreateMTransDetail(ReportDefTag* def, ReportDefTag* prev);
bool CreateEmployeeWithholding(ReportDefTag* def, ReportDefTag* prev);
bool CreateHrHire(ReportDefTag* def, ReportDefTag* prev);
bool CreateHrTermination(ReportDefTag* def, ReportDefTag* prev);
bool CreateHrEmergency(ReportDefTag* def, ReportDefTag* prev);
bool CreateEmployeeTimeOff(ReportDefTag* def, ReportDefTag* prev);
bool CreateJobStatus(ReportDefTag* def, ReportDefTag* prev);
bool CreateCertifiedPayroll(ReportDefTag* def, ReportDefTag* prev);
bool CreateVendorAccountInformation(ReportDefTag* def, ReportDefTag* prev);
bool CreateCustomerAccountInformation(ReportDefTag* def, ReportDefTag* prev);
bool CreateCustomerExportData(ReportDefTag* def, ReportDefTag* prev);
bool CreateItemlistExportData(ReportDefTag* def, ReportDefTag* prev);
bool CreateVendorExportData(ReportDefTag* def, ReportDefTag* prev);
bool CreateEmployeeExportData(ReportDefTag* def, ReportDefTag* prev);
bool CreateSiteDetail(ReportDefTag* def, ReportDefTag* prev);
bool CreateInvPhysWkshtUsingItemList(ReportDefTag* def, ReportDefTag* prev);
bool CreateItemBarcode(ReportDefTag* def, ReportDefTag* prev);
bool CreateNegativeItem(ReportDefTag* def, ReportDefTag* prev);
