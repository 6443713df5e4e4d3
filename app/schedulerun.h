// The scheduled reports of all company files, as the hourly task writes them.
#pragma once

// Starts this program with its own arguments for each company file with schedules of this user, so that one
// which does not answer holds up no other. Answers the highest exit code.
int RunAllSchedules();

inline constexpr int kCompanyInUse = 6;  // exit code of a program that was to run the schedules of one
