// Writers that turn a recorded report into XML and XAML.
#pragma once
#include "host/output/officeexport.h"

std::unique_ptr<CReportXmlWriter> MakeXmlWriter(const Util::TString& path);
std::unique_ptr<CReportXamlWriter> MakeXamlWriter(const Util::TString& path, std::uint32_t deepestLevel);
std::unique_ptr<CReportXamlStringWriter> MakeXamlStringWriter();
