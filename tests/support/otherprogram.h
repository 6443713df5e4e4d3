// Another program that works in a company file, maybe the one that is open here.
#pragma once
#include <gtest/gtest.h>
#include <sqlite3.h>

#include "host/foundation/texts.h"

class OtherProgram {
public:
    explicit OtherProgram(const Util::TString& path) { sqlite3_open(path.c_str(), &db); }
    ~OtherProgram() { sqlite3_close(db); }
    OtherProgram(const OtherProgram&) = delete;
    OtherProgram& operator=(const OtherProgram&) = delete;
    void Run(const std::string& sql) {
        EXPECT_EQ(sqlite3_exec(db, sql.c_str(), nullptr, nullptr, nullptr), SQLITE_OK) << sqlite3_errmsg(db);
    }

private:
    sqlite3* db = nullptr;
};
