// What a company file says of its own tables, and what of that others have added.
//
// The database runs what it finds there whenever rows are read or written: triggers, computed columns,
// checks, indexes. In a file from somebody else they could change the books, or never end. So what belongs to
// the tables that this program works with may compare values, but compute nothing, whoever wrote it. What
// others keep in tables and views of their own stays unread.
#pragma once
#include "host/journal/internal/connection.h"

namespace DBMgr {

class FileSchema {
public:
    // `result` is SQLite's. `made`: what this program makes tables with.
    FileSchema(Connection& connection, std::vector<std::string_view> made, int& result);

    // A view stands where this program makes a table, or another view than its own.
    bool HasSubstitutes() const;
    // The first that would run something of others: a column, check or index, as "x in its table y", and a
    // trigger. Empty: none does.
    Util::TString ComputingPart() const;
    Util::TString ForeignTrigger() const;

    // What the database can be told to check for damage without computing anything of others: the whole file,
    // as "1", or the names of this program's tables.
    std::vector<std::string> Checkable() const;

private:
    struct Entry {
        std::string type, name, table, text;  // all but the text in small letters
    };
    bool IsMade(const std::string& text) const;
    bool IsOwn(const Entry& table) const;

    std::vector<std::string_view> made_;
    std::vector<Entry> entries_;
};

}  // namespace DBMgr
