#include "app/schedulerun.h"

#include <QCoreApplication>
#include <QProcess>
#include <QThread>
#include <cstdio>
#include <list>
#include <ranges>

#include "host/foundation/qttexts.h"
#include "host/output/schedulehomes.h"

namespace {

using std::chrono::milliseconds, std::chrono::minutes, std::chrono::seconds;

constexpr int kNoAnswer = 2;  // as for a company file that cannot be opened

// False: not yet.
bool HasEnded(QProcess& run, milliseconds patience) {
    return run.state() == QProcess::NotRunning ||
           run.waitForFinished(int(std::max(patience, milliseconds(0)).count()));
}

int ExitCodeOf(const QProcess& run) {
    const bool isNormal = run.error() != QProcess::FailedToStart && run.exitStatus() == QProcess::NormalExit;
    return isNormal ? run.exitCode() : kNoAnswer;
}

}  // namespace

int RunAllSchedules() {
    using Clock = std::chrono::steady_clock;
    constexpr minutes kUntilNext(2), kForOthers(5), kInAll(50);  // within the hour
    constexpr seconds kPause(20);
    const auto start = Clock::now();
    const auto left = [&](minutes limit) {
        return std::chrono::duration_cast<milliseconds>(start + limit - Clock::now());
    };
    std::list<QProcess> runs;
    for (const Util::TString& file : ScheduledCompanies()) {
        QProcess& run = runs.emplace_back();
        run.start(QCoreApplication::applicationFilePath(), QCoreApplication::arguments().mid(1)
                                                               << ToQt(file));
        HasEnded(run, kUntilNext);
    }
    // Another user's task may be done in a moment. A program with windows runs the schedules itself.
    const auto isInUse = [](QProcess& run) { return HasEnded(run, {}) && ExitCodeOf(run) == kCompanyInUse; };
    while (std::ranges::any_of(runs, isInUse) && left(kForOthers) > kPause) {
        QThread::sleep(kPause.count());
        for (QProcess& run : runs | std::views::filter(isInUse)) {
            run.start();
            HasEnded(run, kUntilNext);
        }
    }
    int worst = 0;
    for (QProcess& run : runs) {
        if (isInUse(run)) continue;
        const bool hasEnded = HasEnded(run, left(kInAll));
        if (!hasEnded) run.kill();
        std::fputs(hasEnded
                       ? run.readAllStandardError().constData()
                       : qUtf8Printable(run.arguments().last() + ": its schedules have not ended in time.\n"),
                   stderr);
        worst = std::max(worst, hasEnded ? ExitCodeOf(run) : kNoAnswer);
    }
    return worst;
}
