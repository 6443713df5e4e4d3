// The initialisers of list reports, which the catalogue of standard reports names.
#pragma once
#include "engine/report/rptdef.h"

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
