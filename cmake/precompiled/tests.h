// Read once for the tests.
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "cmake/precompiled/host.h"
