// What a window shows while its successor is made: it stays whole, so that who cancels has it back at once.
#pragma once
#include "engine/axes/rptaxis.h"
#include "engine/transactions/cellarray.h"
#include "engine/view/viewentries.h"
#include "host/business/mileage.h"
#include "host/foundation/progress.h"

// Notes the settings of a view that is complete.
void RptNoteAsMade(ReportDefTag* report);
// The same once it was painted: its looks may have changed since, while it shows the same of the books.
void RptNoteLooks(ReportDefTag* report);
// After a change that the company asks for, such as other rights: there is no way back behind it.
void RptForgetAsMade(const ReportDefTag* report);
// Its figures come from books that were not worked out then.
bool RptWasMadeInDoubt(const ReportDefTag* report);

class FormerView {
public:
    // Takes from the report what was made for it. Nothing, when its settings were not noted.
    explicit FormerView(ReportDefTag* report);
    ~FormerView();
    FormerView(const FormerView&) = delete;
    FormerView& operator=(const FormerView&) = delete;

    // No more when two such views take too much memory: then it goes, and the Cancel in the box with it.
    bool CanComeBack() const { return contents.has_value(); }
    // Gives it back, with the settings that it was made with. False: it cannot be shown.
    [[nodiscard]] bool PutBack();

private:
    class Watch;
    struct Contents {
        Part<NodeTreeTag> rowAxis, colAxis, subColAxis;
        decltype(ReportDefTag::txLists) lists;
        Part<AuditTrailReportTransactionList> auditTrail;
        Part<CWorkFromEndHelper> workFromEnd;
        std::map<unsigned, TString> prepayments;
        Part<ListReportElfListType> elements;  // of a list report
        std::unique_ptr<CTripQuery> trips;     // of a mileage report

        NodeCount colCount{}, rowTitleColumns{};
        AxisType mainAxisType{};
        DateCritTag dateCrit, titleDateCrit;
        FlagSet<TreeBit> flags;
        CellArray cells;
        NodeCount cellsPerRow{};
        std::vector<ColEntry> columns;  // for their widths
        unsigned buildTime{};
        int firstRow{}, firstCol{}, curRow{}, curCol{};
        TString windowTitle;
    };
    void ForEachPart(auto pass);

    ReportDefTag* report;
    std::optional<Contents> contents;
    std::unique_ptr<ProgressDisplay> box;  // the usual one
};
