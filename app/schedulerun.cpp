#include "app/schedulerun.h"

#include <QCoreApplication>
#include <QProcess>
#include <QThread>
#include <cstdio>

#include "host/foundation/qttexts.h"
#include "host/output/schedulehomes.h"

namespace {

using std::chrono::milliseconds, std::chrono::minutes, std::chrono::seconds;
using Util::TString;

constexpr int kNoAnswer = 2;  // as for a company file that cannot be opened

struct CompanyRun {
    explicit CompanyRun(const TString& itsFile) : file(itsFile), program(std::make_unique<QProcess>()) {
        program->start(QCoreApplication::applicationFilePath(), QCoreApplication::arguments().mid(1)
                                                                    << ToQt(file));
    }
    bool HasEnded(milliseconds patience) const {
        return program->state() == QProcess::NotRunning ||
               program->waitForFinished(int(std::max(patience, milliseconds(0)).count()));
    }
    int ExitCode() const {
        return program->error() != QProcess::FailedToStart && program->exitStatus() == QProcess::NormalExit
                   ? program->exitCode()
                   : kNoAnswer;
    }

    TString file;
    std::unique_ptr<QProcess> program;
};

}  // namespace

int RunAllSchedules() {
    using Clock = std::chrono::steady_clock;
    constexpr minutes kUntilNext(2), kForOthers(5), kInAll(50);  // within the hour
    constexpr seconds kPause(20);
    const auto start = Clock::now();
    const auto left = [&](minutes limit) {
        return std::chrono::duration_cast<milliseconds>(start + limit - Clock::now());
    };
    int worst = 0;
    const auto end = [&](const CompanyRun& run) {
        std::fputs(run.program->readAllStandardError().constData(), stderr);
        worst = std::max(worst, run.ExitCode());
    };

    std::vector<CompanyRun> slow;
    std::vector<TString> files = ScheduledCompanies();
    while (!files.empty()) {
        std::vector<TString> inUse;
        for (const TString& file : files) {
            CompanyRun run(file);
            if (!run.HasEnded(kUntilNext)) {
                slow.push_back(std::move(run));
            } else if (run.ExitCode() == kCompanyInUse) {
                inUse.push_back(file);
            } else {
                end(run);
            }
        }
        // Another user's task may be done in a moment. A program with windows runs the schedules itself.
        files = left(kForOthers) > kPause ? std::move(inUse) : std::vector<TString>();
        if (!files.empty()) QThread::sleep(kPause.count());
    }
    for (const CompanyRun& run : slow) {
        if (run.HasEnded(left(kInAll))) {
            end(run);
            continue;
        }
        std::fprintf(stderr, "%s: its schedules have not ended in time.\n", run.file.c_str());
        run.program->kill();
        worst = std::max(worst, kNoAnswer);
    }
    return worst;
}
