// The log file of test drivers that run inside the program.
//
// There is one for the process. Opening and closing answer nothing: the stream's state tells how they went.
#pragma once
#include <ostream>

// Creates or empties the file. The stream fails when it is open already or the file cannot be made.
void ReportsTestsOpenBoostLogFile(const char* path);
// The stream fails when no file was open.
void ReportsTestsCloseBoostLogFile();
std::ostream& ReportsTestsLog();

// For drivers that ask every library to run its tests: the engine carries none.
inline void ReportsTestsExecuteBoostTestSuite() {}
