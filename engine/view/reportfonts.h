// Fonts of a report and its zoom.
//
// A report has twelve font sections (FormatTAG::fonts). BuildFonts makes the real fonts and measures them;
// the zoom level of the report scales them. Changes of size are handed on as factors, so that columns which
// the user has sized keep their proportions.
#pragma once
#include "engine/report/rptdef.h"

enum FontSection {
    kColumnLabelFont,
    kRowLabelFont,
    kDataFont,
    kTotalFont,
    kCompanyFont,
    kTitleFont,
    kSubtitleFont,
    kDateFont,
    kPageNumberFont,
    kTransactionFont,
    kTimeFont,
    kBasisFont
};

// By how much the letters of each section grew.
struct RVFontChangeInfoType {
    std::array<double, 12> factors;
};

// Makes and measures all fonts. `change`, when given, is filled. Scale -1: the records' own size. Always
// true.
bool BuildFonts(FormatTAG& format, RVFontChangeInfoType* change, double scale);
// The widths and heights that layouts need of a font, which stays selected.
FontMetrics MeasureFont(GDrawDeviceType& device, const HFONT& font);
// Width of a sample text: columns grow with it when the zoom changes. 0: the font has not been built.
int RptLetterWidth(const WZFontTAG& font);
// For what changed among lines in this font.
HFONT RptHighlightFont(const WZFontTAG& lines);
// How much wider the letters of a font are at one scale than at another. They come in whole pixels, and so do
// not quite grow as the scale does.
double RptLetterGrowth(const LOGFONTA& font, double from, double to);
void RptDeleteFonts(FormatTAG& format);
// Their measures do not count: they follow from the zoom.
bool RptFontsEqual(const WZFontTAG& a, const WZFontTAG& b);
// Height of a text line in pixels; data and transactions may take several lines a row.
int ClientFntHeight(const ReportTag* view, int section);
// Room that an amount leaves free at its right end for the sign that negative ones carry there.
int RptRoomForSign(const FormatTAG& format, int section, const TString& amount);
void SetLF(LOGFONTA& font, short points, short weight, const TString& face);
// Arial in the default sizes and colours. `all`: header texts and switches too. Always true.
bool SetDefaultFormat(FormatTAG& format, bool all);
// The fonts, header lines and number format of the light theme.
void RptSetDefaultReportFonts(FormatTAG& format);

// Keeps the report's level as the user's choice where that is wanted, and builds the fonts for it.
void buildFontsForZoom(ReportDefTag* report, RVFontChangeInfoType* change, const char* action,
                       const char* access);
// Builds the fonts for the report's level or, where it has none, in the records' own size.
void MakeFonts(ReportDefTag* report, RVFontChangeInfoType* change, const char* access);
bool isZoomEnabledForReport(const ReportDefTag* report);
bool IsZoomPersistenceEnabled(const ReportDefTag* report);
int StoredZoomLevel();  // the user's last choice; before the first one the usual level
// Levels 0 to 7. Paper has factors of its own.
double GetZoomScaleFactor(int zoomLevel, bool printer);
// A width on the screen as it would be at 100 %, and back. Whatever is kept or printed goes by the former.
int Unzoomed(const ReportDefTag* report, int pixels);
int Zoomed(const ReportDefTag* report, int pixels);
inline constexpr int kLargestZoomLevel = 7;  // from 0
// 0: a changed zoom regenerates the report; else it is only drawn anew.
int GetVXCOptimizationLevel();

// Log lines of what the user did. `usage`: a usage event too. `message` may be null.
void doZoomLogging(ReportDefTag* report, const char* action, const char* access, const char* message,
                   bool usage);
void doFeatureLogging(ReportDefTag* report, const char* feature, const char* action, const char* access,
                      const char* message, bool usage);
