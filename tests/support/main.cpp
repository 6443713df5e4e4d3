// The main() of every test program. Windows, fonts and drawing work in all of them, out of sight.
#include <gtest/gtest.h>

#include "host/windows/window.h"

int main(int argc, char** argv) {
    testing::InitGoogleTest(&argc, argv);
    WindowSystem windows(argc, argv, true);
    return RUN_ALL_TESTS();
}
