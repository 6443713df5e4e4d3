// Memorized reports: a report's settings stored under a name, and the report made from them again.
//
// What is stored is a record of bytes, its "image" (docs/memorized-reports.md); the name is an element of the
// host's list of memorized reports, which knows the record's number and size. Opening makes a new report of
// the stored type and lays the stored settings over it, so the figures are always today's. Files have one
// byte order: the arguments that speak of it change nothing.
#pragma once
#include "engine/report/rptdef.h"
#include "storage/memorized/rptimport.h"
class CMemRpt;
enum class StdRptFlag;  // engine/manager/creation.h
using Bytes = std::vector<std::uint8_t>;
using ByteView = std::span<const std::uint8_t>;

// ---- The record

inline constexpr std::size_t kMemRptHeaderSize = 98;
inline constexpr std::size_t kMemRptMostBytes = 30000;  // header and body

struct MemRptDiskHeaderTag {
    std::uint16_t size = 0;  // of the whole image
    TString title;
    StandardReportType reportType{};
    std::int32_t origin = 0;  // of a window on the saved desktop: the memorized report it came from
    bool accountFilterChanged = false;
};
// Nothing: the image is too short to have a header.
std::optional<MemRptDiskHeaderTag> RptMemReadHeader(ByteView image);

// A report ready to be stored.
struct MemRptTag {
    MemRptDiskHeaderTag header;
    Bytes body;
};

// Null: the report's own procedure refuses. Without keepOwnPrintOptions those of the print service are
// stored; either way the report has print settings of its own from then on.
std::unique_ptr<MemRptTag> RptMemNew(ReportDefTag* report, bool nativeOrder, bool keepOwnPrintOptions);
// The image. Empty: there is no record, or it is too long.
Bytes MemRptToDisk(const MemRptTag* memorized, bool convertHeader);
// Writes the report's image as that record of the company file, or into the buffer. False: logged.
[[nodiscard]] bool BuildAndWriteMemRptRecord(ReportDefTag* report, int record, int* size,
                                             bool keepOwnPrintOptions, bool toBuffer, Bytes* buffer);
// The image for the saved desktop, or for a workbook that is to be brought up to date later. The report stays
// as it is. Empty: it has none.
std::vector<std::byte> RptMemImageForExport(ReportDefTag* report, std::int32_t origin = 0);

// Lays a body over a new report of its type. False: damaged, or it needs what this company does not use.
// Quiet: no word about settings that are put right. With messageShown a failure is told to the user, and the
// flag says whether that has happened.
[[nodiscard]] bool BuildReportFromMemorizedBuf(ReportDefTag* report, ByteView body, bool nativeOrder,
                                               bool quiet, bool* messageShown);

// ---- Records in the company file

int RptMemNextRecNum();  // 0: failed
// The new record's number; 0: failed.
[[nodiscard]] int RptMemBuildAndSave(ReportDefTag* report, int* size, bool keepOwnPrintOptions);
// A second record with the same bytes; 0: failed.
[[nodiscard]] int RptMemCopyRec(int record, int size);
bool RptMemDeleteRec(int record);
// The image, also when it has another size than expected. Empty: none, or one without a whole header.
Bytes RptMemReadFromDisk(int record, int expectedSize, bool fromBuffer, const Bytes* buffer);
int RptMemStoredSize(int record);  // as its header says; 0: cannot be read
// 0 sound, -1 cannot be read, -2 of another size or too large.
int VerifyMemReportBlobData(int record, int expectedSize);

// ---- Memorizing

inline constexpr int kMemorizeAsTemplate = 2;  // mode: into the file at templatePath, not into the list
// Replaces the memorized report that the window came from, else asks for a name. share: set to what the user
// chose for a new one.
void RptMemorize(ReportDefTag* report, bool keepOwnPrintOptions, int mode, const char* templatePath,
                 bool* share);
// Memorizes under the report's title without a question; a taken name gets a number. The group may be null.
[[nodiscard]] bool AddHReportToGroup(ReportDefTag* report, const CMemRpt* group, bool keepOwnPrintOptions);

// ---- Opening

// The generated report, owned by its window; null: none, and the user has been told why. Dates may be null,
// else they replace the stored ones. A window id of -1: the type.
ReportDefTag* RptMemGenerate(const CMemRpt& memorized, const DateCritTag* dates, FlagSet<StdRptFlag> flags,
                             bool recordOpen);
ReportDefTag* RptMemGenBuffer(int windowId, const Bytes& record, bool nativeOrder, const TString& name,
                              const DateCritTag* dates, FlagSet<StdRptFlag> flags);
ReportDefTag* RptMemReadAndGenerate(int record, int size, const TString& name, const DateCritTag* dates,
                                    FlagSet<StdRptFlag> flags, bool fromBuffer, const Bytes* buffer);
// The form that displays, prints or mails several reports. Not a valid group: all reports.
void RptMemProcessBatch(const CMemRpt& group);

bool RptMemIsRetiredType(StandardReportType type);  // can no longer be opened
// Whether the current user may see what the report's filter lets through.
[[nodiscard]] bool RptMemCheckPermission(ReportDefTag* report, bool accountFilterChanged, bool showMessage);

// ---- Facts, without a window

// The stored date range with today's dates; unchanged when it cannot be read.
void RptMemGetDateCrit(int record, int size, DateCritTag* dates);
// True: the bucket is the catalogue's. False: it is that of a type described by a class, or unchanged because
// the record cannot be read.
bool RptMemGetFeatureBucket(const CMemRpt& memorized, ProgramFeatureBucket* bucket);

// ---- The menu: an item for each memorized report while a company file is open

void CreateMemorizedReportMenu();
void DestroyMemorizedReportMenu();
void RebuildMemorizedReportMenu();
// Between the two the menu does not follow the list; the second builds it anew.
void SuspendMemorizedReportMenu();
void ResumeMemorizedReportMenu();
