#include "ui/reportcenter/internal/reporttitle.h"

#include "engine/definitions/ddm.h"
#include "host/shell/reporttitles.h"

TString TitleOfReportType(StandardReportType type) {
    constexpr int kJobTimeTitles = 300, kBeforeJobTimeReports = 119;
    const TString title = DDM::TitleOf(type);
    return title.IsEmpty()
               ? GetIndStringC(GetTQVInstance(), kJobTimeTitles, int(type) - kBeforeJobTimeReports)
               : title;
}
