// The books of a small shop with a customer who pays and a vendor who is paid every month. Every month is
// the same, so that figures can be worked out by hand.
#pragma once

#include "host/foundation/status.h"

// Makes the company file and fills it from January of last year up to today.
Util::Status CreateSmallBooks(const Util::TString& path);
