// Report Format Preferences: header, footer, fonts and numbers that every new report of the company begins
// with. Reports that are open or memorized keep their own.
#pragma once

// Opens the dialog; OK stores the changes in the company file. Nothing happens without a company.
void DoReportFormatPreferences();
