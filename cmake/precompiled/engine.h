// Read once for the sources of the engine.
#include "cmake/precompiled/host.h"
#include "engine/axes/rptaxis.h"
#include "engine/report/rptdef.h"
