// The tables of records that stand inside records of other files.
#pragma once
#include "engine/report/txdict.h"
#include "engine/view/repview.h"
#include "storage/snapshots/internal/records.h"

namespace snapshot {

extern const Record<DateCritTag> DateCritSerializer;
extern const Record<RVDateRangeTag> RVDateRangeTypeSerializer;
extern const Record<BalType> BalTypeSerializer;
extern const Record<RECT> RectSerializer;
extern const Record<FormatTAG> FormatSerializer;

extern const Record<NodeTreeTag> NodeTreeSerializer;
extern const Record<TransDictTAG> TransDictSerializer;
extern const Record<MemTxDictType> MemTxDictSerializer;

extern const Record<CellTypeTag> CellTypeSerializer;
extern const Record<ReportTag> ReportSerializer;

// The whole report, which must have a view, also to be read into.
extern const Record<ReportDefTag> ReportDefHandleSerializer;

// The lines of one cache of a view, in chunks that are compressed one by one.
namespace LineCacheSerializer {
void Write(Writer& out, TransLineCache& cache, std::size_t rows);
void Read(Reader& in, TransLineCache& cache);
}  // namespace LineCacheSerializer

}  // namespace snapshot
