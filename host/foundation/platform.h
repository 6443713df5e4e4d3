// What the program needs of the machine: clocks, locks between processes, the hourly task.
#pragma once

#include "host/foundation/texts.h"

std::uint32_t GetTickCount();  // milliseconds of a steady clock

namespace Util {

double SecondsSinceStart();  // the same clock, fine enough for load timers and cache ages
TString NewUuidText();       // lower case, with dashes

// Makes room for so many elements that are about to come. Where the machine has large pages the memory is
// taken in them, which is several times faster.
void PrepareToFill(void* memory, std::size_t bytes);
template <class T>
void ReserveToFill(std::vector<T>& elements, std::size_t count) {
    elements.reserve(count);
    PrepareToFill(elements.data(), elements.capacity() * sizeof(T));
}

struct ReDirectFile {
    static TString GetDirectoryFromId(int id);  // 0 and 1: the user's data folder, ends in "/"; other: ""
};

// The hourly task behind scheduled reports: a timer of the user's own systemd session. Where there is none,
// CreateMSSchedTask fails and nothing is left behind.
class TaskScheduler {
public:
    TaskScheduler(const std::string& taskName, const std::string& program);

    bool DoesMSSchedTaskExists();
    bool StartsProgram() const;  // and not one that lay elsewhere when the task was made

    // Called in this order; 0 = success.
    int CreateMSSchedTask();
    int SetTaskTriggerEveryHour();
    int SetTaskAction();
    int SaveMSSchedTask();

    bool DeleteMSSchedTask();
    bool SetTaskEnabledState(bool on);

private:
    TString UnitFile(const char* ending) const;

    std::string unit, program;
    std::string timer, service;  // the contents of the two files
};

TString GetSchedulerProgram();  // the setting [Schedule] Program, else this program
inline constexpr const char* kRunSchedulesArgument = "--run-schedules";  // what the task calls it with

}  // namespace Util

// Holds a company file: mode 2 alone, 0 shared. -1: taken by another process, -2: there is no writing there.
// What is locked is a small file beside the company file, so a crash blocks nobody.
int GlueOpen(const Util::TString& path, int mode);
void GlueClose(int held);  // -1 allowed

// Whether the file lies on a disk of this computer. What several computers can reach each of them keeps a
// memory of its own of, so that they don't see what the others write.
bool IsOnThisComputer(const Util::TString& path);

// The other computer on which a program holds a company file that lies in a shared folder; empty: none. A
// program that was killed there leaves the name behind, in the small file beside the company file.
Util::TString HoldingComputer(const Util::TString& path);

class FileLock;

class CLockBase {  // copies share one lock; it ends with Unlock, the last copy or the process
public:
    void Unlock();
    bool IsLocked() const;

protected:
    std::shared_ptr<std::unique_ptr<FileLock>> lock;
};

// A lock between the users of one company file. Needed only when several may have it open.
class CFeatureLock : public CLockBase {
public:
    // False: somebody has it, and holder is his name. Who asks again for an item he holds is refused, too.
    bool AcquireLock(int feature, std::int32_t item, Util::TString& holder);
};

// Where feature locks are kept and whose they are; "" when no company file is open.
void SetFeatureLockPlace(const Util::TString& companyFile, const Util::TString& userName);

// What to tell a user whose lock was refused.
Util::TString FeatureLockText(const Util::TString& holder, int feature);
