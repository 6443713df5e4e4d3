# One test program for each folder with tests, named after it: tests/ui/graphs makes ui_graphs_tests.
# tests/support is what they share.
include(GoogleTest)

halcyra_precompiled(tests Qt6::Core GTest::gtest GTest::gmock)

file(GLOB support_sources CONFIGURE_DEPENDS tests/support/*.cpp)
add_library(test_support STATIC ${support_sources})
target_link_libraries(test_support PUBLIC app_parts GTest::gtest GTest::gmock)
target_precompile_headers(test_support REUSE_FROM precompiled_tests)

file(GLOB_RECURSE test_folders CONFIGURE_DEPENDS RELATIVE ${CMAKE_SOURCE_DIR}/tests tests/*_test.cpp)
list(TRANSFORM test_folders REPLACE "/[^/]*$" "")
list(REMOVE_DUPLICATES test_folders)
foreach(folder ${test_folders})
    string(REPLACE / _ area ${folder})
    file(GLOB sources tests/${folder}/*_test.cpp)
    add_executable(${area}_tests ${sources})
    target_link_libraries(${area}_tests PRIVATE test_support)
    target_precompile_headers(${area}_tests REUSE_FROM precompiled_tests)
    gtest_discover_tests(${area}_tests WORKING_DIRECTORY ${CMAKE_SOURCE_DIR} DISCOVERY_MODE PRE_TEST DISCOVERY_TIMEOUT 60
        PROPERTIES TIMEOUT 300 ENVIRONMENT "QT_QPA_PLATFORM=offscreen")
endforeach()

# What leaves the program is the same on every desktop: these tests run once more where a decimal comma is usual.
find_program(LOCALEDEF localedef REQUIRED)
set(comma_locale ${CMAKE_BINARY_DIR}/locales/de_DE.UTF-8)
add_custom_command(OUTPUT ${comma_locale}/LC_NUMERIC
    COMMAND ${CMAKE_COMMAND} -E make_directory ${CMAKE_BINARY_DIR}/locales
    COMMAND ${LOCALEDEF} --no-archive -i de_DE -f UTF-8 ${comma_locale})
add_custom_target(comma_locale ALL DEPENDS ${comma_locale}/LC_NUMERIC)
foreach(program host_foundation host_output output)
    gtest_discover_tests(${program}_tests WORKING_DIRECTORY ${CMAKE_SOURCE_DIR} DISCOVERY_MODE PRE_TEST DISCOVERY_TIMEOUT 60
        TEST_PREFIX DecimalComma. TEST_FILTER "Amounts.*:Texts.*:Workbooks.*:Exports.*:PrintedReports.*"
        PROPERTIES TIMEOUT 300 ENVIRONMENT LC_ALL=de_DE.UTF-8
        ENVIRONMENT_MODIFICATION LOCPATH=set:${CMAKE_BINARY_DIR}/locales)  # a list in one property gets lost
endforeach()

# Keys and clicks from outside, on a display of its own.
add_test(NAME Desktop.AWalkByKeyboard COMMAND ${CMAKE_SOURCE_DIR}/tests/app/walk.sh $<TARGET_FILE:reports>)
set_tests_properties(Desktop.AWalkByKeyboard PROPERTIES TIMEOUT 300)
