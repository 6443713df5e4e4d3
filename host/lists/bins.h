// The place "No bin" below a site, which holds the site's stock that lies in none of its other bins.
#pragma once
#include "host/lists/elements.h"

// Made when the site has none yet. Not valid: it could not be stored.
CSite NoBinOf(const CSite& site);
