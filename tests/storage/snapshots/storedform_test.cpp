// The stored form: every report comes back from it as it was, and damaged bytes never do harm.
#include <random>

#include "engine/definitions/ddm.h"
#include "engine/manager/creation.h"
#include "engine/report/questions.h"
#include "host/business/workfacts.h"
#include "host/foundation/progress.h"
#include "host/foundation/records.h"
#include "host/output/compression.h"
#include "host/shell/reporttypes.h"
#include "output/reportexport.h"
#include "storage/snapshots/internal/frozenreport.h"
#include "storage/snapshots/rptSnapshotSerializer.h"
#include "tests/storage/snapshots/frozen.h"
#include "tests/support/progress.h"
#include "tests/support/richcompany.h"

namespace {

using Bytes = std::vector<std::byte>;

SnapshotBlob BlobOf(ReportDefTag* live) {
    SnapshotBlob blob;
    EXPECT_TRUE(SerializeReportSnapshot(OwnedReport(CloneReport(live)).get(), blob));
    return blob;
}

Bytes StreamOf(const SnapshotBlob& blob) {
    Bytes stream;
    EXPECT_EQ(UncompressBytes(blob.bytes, blob.uncompressedSize, stream), 0);
    return stream;
}

std::uint32_t WordAt(const Bytes& bytes, std::size_t at) {
    std::uint32_t word = 0;
    SerializedRecordBuffer(std::span(bytes).subspan(at, 4)) >> word;
    return word;
}

// Where the payload of that item of the record at `at` begins.
std::size_t ItemAt(const Bytes& bytes, std::size_t at, std::uint32_t id) {
    for (at += 8; WordAt(bytes, at) != id;) at += 8 + WordAt(bytes, at + 4);
    return at + 8;
}

// Null: refused as damaged.
OwnedReport Read(const SnapshotBlob& blob, StandardReportType type) {
    OwnedReport report = snapshot::MakeEmptyReport(type);
    try {
        DeSerializeReportSnapshot(blob, report.get());
    } catch (const badSnapshotExcep&) {
        return nullptr;
    }
    TString title;
    ReportDefTag* read = report.release();
    return OwnedReport(ShowSnapshot(read, title, true) ? read : nullptr);
}

// Header, titles, figures and their look, as every writer is given them.
std::string Everything(ReportDefTag* report) {
    if (!report) return "no report";
    const std::string xaml = ReportAsXaml(report->tree.hRV).c_str();
    static const std::regex widths("Width=\"[^\"]*\"");
    return Csv(report) + std::regex_replace(xaml, widths, "");
}

constexpr int kSlices = 3, kLastType = 520;
class EveryReport : public testing::TestWithParam<int> {};

TEST_P(EveryReport, OutlivesTheBooksThatItWasMadeFrom) {
    StartEngineOnce();
    RichCompany company;
    std::map<int, std::string> before;
    for (int number = GetParam(); number <= kLastType; number += kSlices) {
        const auto type = StandardReportType(number);
        const bool exists =
            RptListFind(type) || DDM::ReportDefinitionManager::Instance().GetReportDefinition(type);
        if (!exists || IsGraphReport(type) || !IsSnapshotAllowedForReportType(type)) continue;
        if (CheckForPayrollReportTxn(type, 0) == 1 || IsKiroReport(type)) continue;
        const OwnedReport live(
            WindowData<ReportDefTag>(OpenReport(type, {.hidden = true, .noToolbars = true})));
        ProcessPendingMessages();  // some open empty and are computed then
        if (!GlueValidHandle(live.get())) continue;
        const int id = Store(live.get(), Util::FormatText("%d", number));
        EXPECT_GT(id, 0) << "type " << number;
        before[id] = Everything(live.get());
    }
    EXPECT_GT(before.size(), 30u);
    RecordProperty("reports", int(before.size()));

    Sql("PRAGMA foreign_keys = OFF");
    for (const char* change : {"DELETE FROM line", "DELETE FROM trans", "UPDATE account SET name = 'a' || id",
                               "UPDATE name SET name = 'n' || id", "UPDATE item SET name = 'i' || id"})
        Sql(change);
    company.Prefer({{"CompanyName", "Another"}});
    company.Reopen();
    for (const ReportSnapshotMetadata& record : Manager().GetVisibleSnapshots()) {
        const OwnedReport frozen(Manager().OpenSnapshot(record.id, false));
        EXPECT_EQ(Everything(frozen.get()), before[record.id]) << "type " << record.reportType;
    }
}
INSTANTIATE_TEST_SUITE_P(Frozen, EveryReport, testing::Range(0, kSlices));

TEST_F(January, TheStreamHasItsFrameAndRecordsTheirSizes) {
    const Bytes stream = StreamOf(BlobOf(Live().report));
    std::vector<std::uint32_t> frame;
    for (std::size_t at = 0; at < 20; at += 4) frame.push_back(WordAt(stream, at));
    EXPECT_THAT(frame, testing::ElementsAre(1, 0, stream.size() - 12, 1, 66));
    for (const auto& [item, size] : {std::pair{35u, 392u}, {36u, 380u}, {47u, 344u}, {63u, 0u}})
        EXPECT_EQ(WordAt(stream, ItemAt(stream, 12, item) - 4), size) << item;
    EXPECT_EQ(WordAt(stream, ItemAt(stream, 12, 66) + 4), 55u);  // items of the view
    EXPECT_EQ(WordAt(stream, ItemAt(stream, 12, 21) + 8), 59u);  // bytes of a cell
}

TEST_F(January, LongLinesAreStoredInSeveralChunks) {
    SetSetting("MISC", "TRANSLINECHUNKSIZE", "1");
    const OwnedReport frozen(CloneReport(Live(rpt::kGeneralLedger).report));
    const TString memo = std::string(2'500'000, 'm');  // more than a chunk and its spare room
    std::vector<int> rows;
    for (int row = 0; row < int(frozen->tree.hRV->displayRows.size()); ++row) {
        TransLine* line = nullptr;
        if (!frozen->tree.hRV->readBehind->Retrieve(row, 0, line)) continue;
        line->SetText(9999, memo);
        rows.push_back(row);
    }
    SnapshotBlob blob;
    ASSERT_TRUE(SerializeReportSnapshot(frozen.get(), blob));
    const Bytes stream = StreamOf(blob);
    EXPECT_EQ(WordAt(stream, ItemAt(stream, ItemAt(stream, 12, 66), 54) + 4), rows.size());
    const OwnedReport read = Read(blob, rpt::kGeneralLedger);
    TransLine* last = nullptr;
    ASSERT_TRUE(read && read->tree.hRV->readBehind->Retrieve(rows.back(), 0, last));
    EXPECT_TRUE(std::get<TString>(last->GetCell(9999).value) == memo);
}

TEST_F(January, ADamagedReportGivesOneWarningAndNoWindow) {
    const int id = Store(Live().report, "Jan");
    SnapshotBlob blob = BlobOf(Live().report);
    Bytes stream = StreamOf(blob);
    std::fill_n(stream.begin() + std::ptrdiff_t(ItemAt(stream, 12, 21)), 4, std::byte(0xFF));  // cells
    ASSERT_EQ(CompressBytes(stream, blob.bytes), 0);
    DBMgr::Statement damage("UPDATE abmc_report_snapshot_data SET report = ?1");
    damage.Bind(1, std::span<const std::byte>(blob.bytes));
    ASSERT_EQ(damage.Run(), 1);
    const User user;
    EXPECT_EQ(Manager().OpenSnapshot(id, true), nullptr);
    EXPECT_EQ(user.Heard(), "The commented report cannot be opened because its data is damaged.\n");
    EXPECT_FALSE(WMFrontChildWindow());
}

// HALCYRA_FUZZ_ROUNDS asks for a longer run, with a seed of its own.
TEST_F(January, BytesChangedAtRandomGiveAReportOrARefusal) {
    const char* asked = std::getenv("HALCYRA_FUZZ_ROUNDS");
    const int rounds = asked ? std::atoi(asked) : 60;
    std::mt19937 random(static_cast<unsigned>(rounds));
    int opened = 0, changes = 0;
    for (const StandardReportType type : {rpt::kProfitAndLossPrevYearComparison, rpt::kGeneralLedger}) {
        const SnapshotBlob sound = BlobOf(Live(type).report);
        const Bytes soundStream = StreamOf(sound);
        const auto change = [&](Bytes& bytes) {
            for (int count = 1 + int(random() % 8); count > 0; --count, ++changes)
                bytes[random() % bytes.size()] = std::byte(random() % 3 ? random() : 0xFF);
        };
        for (int round = 0; round < rounds; ++round) {
            SnapshotBlob blob = sound;
            if (Bytes stream = soundStream; round % 8 != 0) {
                change(stream);
                ASSERT_EQ(CompressBytes(stream, blob.bytes), 0);
            } else {
                change(blob.bytes);
            }
            const OwnedReport report = Read(blob, type);
            if (!report) continue;
            ++opened;
            ProcessPendingMessages();
            Csv(report.get());
        }
    }
    EXPECT_GT(opened, 0);
    EXPECT_LT(opened, 2 * rounds);
    RecordProperty("changes", changes);
    RecordProperty("opened", opened);
}

TEST_F(January, CancellingLeavesNoWindowAndNoReadingBehind) {
    const ShownReport live = Live(rpt::kGeneralLedger);
    const std::string before = live.Text();
    static RTCallBackProc* own = nullptr;
    own = std::exchange(live.report->tree.callBackProc,
                        [](TreeTAG* tree, ReportMsgTag message, MsgValue a, MsgValue b) {
                            for (const std::uint32_t start = GetTickCount(); GetTickCount() - start < 200;) {
                            }  // until the box appears
                            return own(tree, message, a, b);
                        });
    SetProgressDisplay(std::make_unique<CancelledProgress>());
    EXPECT_EQ(CreateSnapshot(live.report), nullptr);
    SetProgressDisplay(nullptr);
    live.report->tree.callBackProc = own;
    EXPECT_EQ(live.Text(), before);
    EXPECT_FALSE(WMNextWindow(WMFrontChildWindow()));
    EXPECT_TRUE(CompanyFile::Close(OpenMode::Silent));  // refused while anybody reads
}

}  // namespace
