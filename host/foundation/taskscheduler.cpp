// The hourly task as two unit files of the user's systemd session.
#include <QtCore/QCoreApplication>
#include <QtCore/QProcess>
#include <QtCore/QStandardPaths>

#include "host/foundation/internal/inifile.h"
#include "host/foundation/platform.h"
#include "host/foundation/settings.h"

namespace Util {
namespace {

constexpr int kScheduled = 0, kNotScheduled = -1;
constexpr int kLongestWait = 10'000;  // milliseconds for one answer of systemd

bool Systemd(const QStringList& arguments) {
    QProcess process;
    process.start("systemctl", QStringList{"--user", "--quiet"} + arguments);
    // Also false when systemctl cannot be started at all, as on a machine without systemd.
    if (!process.waitForFinished(kLongestWait)) {
        process.kill();
        // Lets the killed process end before its QProcess is destroyed. One call can so take twice
        // kLongestWait, 20 seconds.
        process.waitForFinished(kLongestWait);
        return false;
    }
    return process.exitStatus() == QProcess::NormalExit && process.exitCode() == 0;
}

std::string UnitName(const std::string& taskName) {
    std::string name;
    for (const char c : taskName) {
        const bool plain = (c >= '0' && c <= '9') || (c >= 'A' && c <= 'Z') || (c >= 'a' && c <= 'z');
        // Works on bytes: "Run /a.ini" becomes "Run--a-ini".
        name += plain ? c : '-';
    }
    return name;
}

// A word of a command line in a unit file.
std::string Quoted(const std::string& word) {
    std::string out = "\"";
    for (const char c : word) {
        if (c == '"' || c == '\\') out += '\\';
        // In a unit file % begins a specifier and $ a variable; doubled they stand for themselves,
        // so 5% is written 5%%.
        if (c == '%' || c == '$') out += c;
        out += c;
    }
    return out + "\"";
}

// Named on the command line; empty: the user's own. Schedules stand there, so each has a task for itself.
std::string NamedSettingsFile() {
    const TString file = GetWZDataIniFileName();
    std::error_code error;
    // The names are compared as text. Any other file is made absolute, because systemd does not
    // start the task in this program's working directory.
    return file == GetUserFolder(UserFolder::Config) + "settings.ini"
               ? std::string()
               : std::filesystem::absolute(ToPath(file), error).string();
}

}  // namespace

TaskScheduler::TaskScheduler(const std::string& taskName, const std::string& itsProgram)
    : unit(UnitName(taskName + NamedSettingsFile())), program(itsProgram) {}

TString TaskScheduler::UnitFile(const char* ending) const {
    const QString folder =
        QStandardPaths::writableLocation(QStandardPaths::GenericConfigLocation) + "/systemd/user/";
    return TString(folder.toStdString() + unit + ending);
}

bool TaskScheduler::DoesMSSchedTaskExists() {
    std::error_code error;
    // The timer file alone decides; whether systemd has it enabled is not asked.
    return std::filesystem::exists(ToPath(UnitFile(".timer")), error);
}

bool TaskScheduler::StartsProgram() const {
    const std::optional<std::string> made = ReadWholeFile(UnitFile(".service"));
    // Must match the ExecStart line of SetTaskAction to the letter, quoting and the blank behind
    // included. A task made for a program at another path answers false.
    return made && made->find("\nExecStart=" + Quoted(program) + " ") != std::string::npos;
}

// Creates nothing yet: the harmless query only shows whether the user's systemd answers.
int TaskScheduler::CreateMSSchedTask() { return Systemd({"show-environment"}) ? kScheduled : kNotScheduled; }

int TaskScheduler::SetTaskTriggerEveryHour() {
    // Kept in memory until SaveMSSchedTask. With Persistent, systemd makes up for a run missed
    // while the timer was inactive.
    timer =
        "[Unit]\nDescription=Scheduled reports, every hour\n\n[Timer]\nOnCalendar=hourly\nPersistent=true\n\n"
        "[Install]\nWantedBy=timers.target\n";
    return kScheduled;
}

int TaskScheduler::SetTaskAction() {
    const std::string settings = NamedSettingsFile();
    // A line break would end the ExecStart line and turn the rest of the path into a line of its
    // own.
    if (program.empty() || (program + settings).find('\n') != std::string::npos) return kNotScheduled;
    service =
        "[Unit]\nDescription=Scheduled reports\n\n[Service]\nType=oneshot\nExecStart=" + Quoted(program) +
        " " + kRunSchedulesArgument + (settings.empty() ? "" : " --settings " + Quoted(settings)) + "\n";
    return kScheduled;
}

int TaskScheduler::SaveMSSchedTask() {
    std::error_code error;
    std::filesystem::create_directories(ToPath(UnitFile("")).parent_path(), error);
    // The order matters: both texts must be set, both files written, and systemd must have reread
    // its units before it can enable the timer. The first failure skips the rest, and the deletion
    // below then clears away what was half made, along with an older task of the same name.
    const bool saved = !timer.empty() && !service.empty() && WriteWholeFile(UnitFile(".service"), service) &&
                       WriteWholeFile(UnitFile(".timer"), timer) && Systemd({"daemon-reload"}) &&
                       SetTaskEnabledState(true);
    if (!saved) DeleteMSSchedTask();
    return saved ? kScheduled : kNotScheduled;
}

bool TaskScheduler::DeleteMSSchedTask() {
    // Must come before the files go, since systemctl finds the unit to disable through them.
    if (DoesMSSchedTaskExists()) SetTaskEnabledState(false);
    std::error_code timerError, serviceError;
    std::filesystem::remove(ToPath(UnitFile(".timer")), timerError);
    std::filesystem::remove(ToPath(UnitFile(".service")), serviceError);
    Systemd({"daemon-reload"});
    // Removing a file that does not exist is no error, so deleting a task that was never made
    // succeeds.
    return !timerError && !serviceError;
}

bool TaskScheduler::SetTaskEnabledState(bool on) {
    // "--now" also starts or stops the timer at once; without it the change would wait for the
    // next start of the session.
    return Systemd({on ? "enable" : "disable", "--now", QString::fromStdString(unit + ".timer")});
}

TString GetSchedulerProgram() {
    const TString chosen = UtilGetPrivateProfileString("Schedule", "Program");
    return chosen.IsEmpty() ? TString(QCoreApplication::applicationFilePath().toStdString()) : chosen;
}

}  // namespace Util
