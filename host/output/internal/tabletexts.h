// Writers that turn a recorded report into XML and XAML.
#pragma once
#include "host/output/officeexport.h"

std::unique_ptr<CReportXmlWriter> MakeXmlWriter();
std::unique_ptr<CReportXamlWriter> MakeXamlWriter();
std::unique_ptr<CReportXamlStringWriter> MakeXamlStringWriter();
