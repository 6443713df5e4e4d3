// Read once for the sources of the host that do without Qt's widgets.
#include <charconv>
#include <chrono>
#include <cmath>

#include "host/foundation/amounts.h"
#include "host/foundation/callbacks.h"
#include "host/foundation/collections.h"
#include "host/foundation/dates.h"
#include "host/foundation/status.h"
