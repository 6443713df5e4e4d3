// The frozen copy of a live report. Lines are asked of the live report itself, so the copy never refers to
// anything of it, however the copying ends.
#include "engine/axes/nodebuilders.h"
#include "engine/manager/creation.h"
#include "engine/report/txdict.h"
#include "engine/view/readfailure.h"
#include "engine/view/subtitle.h"
#include "host/foundation/progress.h"
#include "host/windows/dialogs.h"
#include "storage/snapshots/internal/frozenreport.h"
#include "storage/snapshots/rptsnapshot.h"

using namespace snapshot;

namespace {

void MoveInto(CReportStrings& pool, TString*& title) {
    if (title) title = pool.AddString(*title);
}

// ---- Axes

void ClearAxisNodeReferences(std::vector<NodeTAG>& nodes) {
    for (NodeTAG& node : nodes) node.value.pCustom.reset();
}

void CloneReportAxisNodes(const NodeTreeTag& live, NodeTreeTag& copy) {
    copy.nodes = live.nodes;
    for (NodeTAG& node : copy.nodes) OwnTitles(copy, node);
    ClearAxisNodeReferences(copy.nodes);
}

// Without what finds the node of a line.
std::unique_ptr<NodeTreeTag> CloneReportAxis(const NodeTreeTag* live) {
    if (!live) return nullptr;
    auto copy = std::make_unique<NodeTreeTag>();
    const auto take = [&](auto... members) { ((copy.get()->*members = live->*members), ...); };
    using T = NodeTreeTag;
    take(&T::axisID, &T::direction, &T::reportKind, &T::lastTopNode, &T::bits, &T::cumulative,
         &T::otherCumulative, &T::dateNeeds, &T::budgetType, &T::listType, &T::listSubtype, &T::calendarType,
         &T::asOfDate, &T::firstDate, &T::lastDate, &T::specialNode, &T::netIncomeNode, &T::kzColumnNode);
    CloneReportAxisNodes(*live, *copy);
    return copy;
}

// ---- The definition

void CloneTree(const TreeTAG& live, TreeTAG& copy) {
    const auto take = [&](auto... members) { ((copy.*members = live.*members), ...); };
    using T = TreeTAG;
    take(&T::treeKind, &T::colCount, &T::rowTitleColumns, &T::mainAxisType, &T::dateCrit, &T::titleDateCrit,
         &T::flags);
}

void CloneDictionaries(const ReportDefTag& live, ReportDefTag& copy) {
    if (live.hMemTxDict) copy.hMemTxDict = std::make_unique<MemTxDictType>(*live.hMemTxDict);
    if (!live.hTransDict) return;
    copy.hTransDict = std::make_unique<TransDictTAG>(*live.hTransDict);
    for (TransColTAG& column : copy.hTransDict->columns) MoveInto(copy.tree.strings, column.title);
}

void CloneJobTime(const JobTimeBlock& live, JobTimeBlock& copy) {
    const auto take = [&](auto... members) { ((copy.*members = live.*members), ...); };
    using T = JobTimeBlock;
    take(&T::free0, &T::timeFmtPickID, &T::timeFmtChoice, &T::columns, &T::reportType, &T::zoomTarget,
         &T::costOrRevenue, &T::free7, &T::free8, &T::jobStatus, &T::free10);
}

void CloneFamilyBlocks(const ReportDefTag& live, ReportDefTag& copy) {
    if (live.jobTime) CloneJobTime(*live.jobTime, *(copy.jobTime = std::make_unique<JobTimeBlock>()));
    const auto* liveList = dynamic_cast<const ListReportDefTag*>(&live);
    if (auto* list = dynamic_cast<ListReportDefTag*>(&copy); list && liveList) {
        list->listType = liveList->listType;
        list->listSubtype = liveList->listSubtype;
        list->totalNode = liveList->totalNode;
    }
    const auto* liveTrips = dynamic_cast<const CTripReportDef*>(&live);
    if (auto* trips = dynamic_cast<CTripReportDef*>(&copy); trips && liveTrips) {
        trips->m_tripCrit = liveTrips->m_tripCrit;
        trips->m_zoomCrit = liveTrips->m_zoomCrit;
    }
}

// The header would follow the company's name and currencies of the day, which may change.
void KeepHeaderTexts(const ReportDefTag& live, FormatTAG& format) {
    if (const TString title = RptHeaderTitle(&live); title != format.defaultTitle) format.title = title;
    const PrefsTag& preferences = PrefsTag::Current();
    if (format.companyName.IsEmpty()) format.companyName = preferences.GetReportCompanyName();
    if (format.companyName.IsEmpty()) format.companyName = preferences.GetCompanyName();
}

void CloneDefinition(const ReportDefTag& live, ReportDefTag& copy) {
    static_cast<ReportDefValues&>(copy) = live;
    copy.snapshotKind = kCommentedReport;
    copy.bits.Set(RptBit::Freeing, false);
    copy.footerTextProc = live.footerTextProc;
    KeepHeaderTexts(live, copy.format);
    if (const TString subtitle = RptSubtitle(&live); subtitle != RptSubtitle(&copy)) {  // it has a note
        copy.format.subtitle = subtitle;
        copy.format.flags |= kShowSubtitle;
    }
    CloneTree(live.tree, copy.tree);
    copy.hRowAxis = CloneReportAxis(live.hRowAxis.get());
    copy.hColAxis = CloneReportAxis(live.hColAxis.get());
    copy.hSubColAxis = CloneReportAxis(live.hSubColAxis.get());
    CloneDictionaries(live, copy);
    CloneFamilyBlocks(live, copy);
}

// ---- The view

// Transaction columns keep the width that they have, so they get the room for a comment's mark here.
void WidenForMarks(ReportTag& view) {
    constexpr int kMarkWidth = 9, kNarrowest = 40;
    for (ColEntry& column : std::span(view.cols).subspan(view.tree->rowTitleColumns)) {
        column.width += kMarkWidth;
        column.numberWidth = kNarrowest;
    }
}

void CaptureLines(ReportTag& live, ReportTag& copy) {
    constexpr int kBuilding = 15;
    const auto anyColumn = [&](ColBit bit) {
        return std::ranges::any_of(copy.cols, [&](const ColEntry& column) { return column.bits.Has(bit); });
    };
    copy.readBehind = MakeFrozenCache(kLinesCache);
    if (anyColumn(ColBit::OpeningLines)) copy.beginBalanceCache = MakeFrozenCache(kOpeningLinesCache);
    if (anyColumn(ColBit::TotalLines)) copy.endBalanceCache = MakeFrozenCache(kTotalLinesCache);

    const int rows = int(live.displayRows.size());
    const std::vector<int> shown = ShownColumns(live.tree->hReport->hTransDict.get());
    const Working working(HINSTANCE::Engine, std::uint32_t(rows), texts::kProgress, kBuilding,
                          kProgressBar | kProgressCancel);
    for (int row = 0; row < rows; ++row) {
        TransFillTAG request = RptLineRequest(&live, row);
        if (request.part == TransFillTAG::Line) request.columns = shown;
        if (TransLineCache* cache = CacheOf(copy, request).get())
            if (std::unique_ptr<TransLine> line = RptFetchLine(&live, request, nullptr))
                cache->Store(row, 0, line);
        if (!Percent(1, false)) throw userCancelledSnapshotExcep();
    }
}

void CloneReportView(ReportTag& live, ReportTag& copy) {
    const auto take = [&](auto... members) { ((copy.*members = live.*members), ...); };
    using T = ReportTag;
    take(&T::bits, &T::cellsPerRow, &T::cells, &T::rows, &T::cols, &T::displayRows, &T::twoTitles,
         &T::buildTime, &T::titleLines, &T::twoTitleLines, &T::colTitleLines, &T::linesPerRow,
         &T::rowDateStyle, &T::colDateStyle, &T::subColDateStyle, &T::subtitleDateStyle, &T::dateFormat);
    for (RowEntry& row : copy.rows) MoveInto(copy.rowStrings, row.title);
    for (ColEntry& column : copy.cols)
        for (TString*& title : column.titles) MoveInto(copy.colStrings, title);
    for (auto& group : copy.twoTitles)
        for (TString*& title : group) MoveInto(copy.colStrings, title);
    if (!HasLines(*copy.tree)) return;
    WidenForMarks(copy);
    CaptureLines(live, copy);
}

}  // namespace

ReportDefTag* CloneReport(ReportDefTag* live) {
    constexpr int kTooLarge = 53;
    try {
        if (OwnedReport copy = MakeEmptyReport(live->stdReportType)) {
            CloneDefinition(*live, *copy);
            ReadScope reading;  // lines that are missing now would be missing for good
            CloneReportView(*live->tree.hRV, *copy->tree.hRV);
            if (!EndReading(reading, live)) return nullptr;
            Freeze(*copy);
            return copy.release();
        }
    } catch (const std::bad_alloc&) {
        MemFailContinue();
    }
    WarnMsgO(MsgText(HINSTANCE::Engine, texts::kWarnings, kTooLarge));
    return nullptr;
}
