/*
 * Opens, closes and hands out one log stream, created on first use and shared by all three
 * functions.
 */
#include "engine/report/testlog.h"

#include <fstream>

namespace {

std::ofstream& LogFile() {
    static std::ofstream file;
    return file;
}

}  // namespace

void ReportsTestsOpenBoostLogFile(const char* path) { LogFile().open(path); }
void ReportsTestsCloseBoostLogFile() { LogFile().close(); }
std::ostream& ReportsTestsLog() { return LogFile(); }
