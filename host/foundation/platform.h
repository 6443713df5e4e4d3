#pragma once
#include "host/foundation/texts.h"
std::uint32_t GetTickCount();  // milliseconds of a steady clock
namespace Util {
// the same clock, fine enough for load timers and cache ages
double SecondsSinceStart();
TString NewUuidText();                       // lower case, with dashes
bool IsProcessRunningWithAdminPrivileges();  // false
// 0 and 1: the user's data folder, ends in "/"
struct ReDirectFile {
    static TString GetDirectoryFromId(int id);
};

class TaskScheduler {  // the hourly task behind scheduled reports
public:
    TaskScheduler(const std::string& taskName, const std::string& program);
    bool DoesMSSchedTaskExists();
    // in this order; 0 = success
    int CreateMSSchedTask();
    int SetTaskTriggerEveryHour();
    int SetTaskAction();
    int SaveMSSchedTask();
    bool DeleteMSSchedTask();
    bool SetTaskEnabledState(bool);
};
// settings key, else this program: what reads from the registry
TString GetSchedulerProgram();
inline constexpr const char* kRunSchedulesArgument = "--run-schedules";  // understood by app/ (host/shell)
}  // namespace Util

// holds a company file: 2 alone, 0 shared; -1 = taken by another process
int GlueOpen(const Util::TString& path, int mode);
void GlueClose(int held);  // -1 allowed

// copies share one lock; it ends with Unlock, the last copy or the process
class CLockBase {
public:
    void Unlock();
    bool IsLocked() const;
};
// between users of one company file; asked only in multi-user mode
class CFeatureLock : public CLockBase {
    // false: holder = who has it
public:
    bool AcquireLock(int feature, std::int32_t item, Util::TString& holder);
};
// host/shell, when a file opens or closes ("")
void SetFeatureLockPlace(const Util::TString& companyFile, const Util::TString& userName);
// for WZWarnMsgO; in place of MU_FeatureLockMsg
Util::TString FeatureLockText(const Util::TString& holder, int feature);
