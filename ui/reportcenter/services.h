// Facts that the report center's plug-in cannot find out itself.
//
// What is written into a buffer always ends with a NUL and never goes beyond `size` bytes.
#pragma once
#include "host/foundation/texts.h"

// "major.minor.release.build". False: there is no room for any of it.
bool GetCurrentWZVersion(char* buffer, int size);

// The settings of the service for contributed reports, as XML. Answers the size that is needed; a smaller
// buffer gets nothing.
unsigned GetVorsileConfig(char* buffer, unsigned size);

// The folder of report templates, without a separator at its end: that of the templates that come with the
// program, or else the one for shared templates, which is made when missing. False: it cannot be made.
[[nodiscard]] bool GetWZRDirectory(Util::TString& folder, bool componentsFolder);

// The company's line of business, cut to the size. False: it cannot be read, the buffer is untouched.
[[nodiscard]] bool GetUserIndustryPreference(char* buffer, int size);
