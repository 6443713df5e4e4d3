// The open company file: one SQLite database, of which one is open at a time. All is written and read over
// one connection.
//
// Everything the host stores goes through a Statement, and changes that belong together stand between
// TransactionManager::BeginTransaction and EndTransaction. A file that was opened stays usable until Close.
#pragma once
#include "host/foundation/amounts.h"
#include "host/foundation/dates.h"
#include "host/foundation/status.h"

namespace DBMgr {

struct Connection;  // hides the SQLite handle

class DMTransaction {
public:
    // True while the file is readable.
    bool ContinueTrans() const;
};

class DBManager {
public:
    // The open company file; null when none is open.
    static DBManager* GetActiveFileMgr();

    // Only host/shell opens and closes. Open creates the tables of all registered parts, in order of
    // registration, or brings them up to date, in one transaction. A file that cannot be opened stays as it
    // is. Codes: 0x80040514 cannot be read or written, 0x80040516 no company file, 0x80040518 made by a newer
    // or much older program, 0x80040519 damaged, 0x8004051A its making was broken off. The text is made for
    // the user.
    static Util::Status Open(const Util::TString& path, bool create);

    // After the closing notifications; every list must be closed before.
    static void Close();

    // A host folder adds its tables: the first step makes those of version `first`, and each of the others
    // brings them to the next. Older files do not open. Called before the first Open; a part that is
    // registered again is replaced.
    static void RegisterSchema(const char* part, std::vector<const char*> steps, int first = 1);

    // Full path of the company file.
    Util::TString GetPath() const;

    // Rises with every change, of other processes too, when one is undone, and when another file is opened.
    std::uint64_t GetChangeCount() const;
};

// For what is kept of the company file in memory.
class SeenState {
public:
    // True when the file is another one, or has changed, since this was last asked.
    bool HasChanged();
    void Forget() { seen.reset(); }  // what was read then may be incomplete

private:
    std::optional<std::uint64_t> seen;
};

// One consistent view for several queries; ends when destroyed.
class DMTransactionHelper {
public:
    explicit DMTransactionHelper(DBManager*);
    ~DMTransactionHelper();
    DMTransactionHelper(const DMTransactionHelper&) = delete;
    DMTransactionHelper& operator=(const DMTransactionHelper&) = delete;

    // Null when no file is open.
    DMTransaction* GetTransaction();

private:
    DMTransaction transaction;
    bool begun = false;
};

// One SQL statement of the open company file, for the .cpp files of the host. It is prepared once for each
// text and kept while the file is open; the same text may be in use several times at once. Parameters are
// counted from 1, columns from 0. Names in braces stand for types of transactions (transtypes.h). Without an
// open file every statement fails.
class Statement {
public:
    // With values for its first parameters.
    template <class... Values>
    explicit Statement(std::string_view sql, const Values&... values)
        : Statement(CompanyFile(), sql, values...) {}
    template <class... Values>
    Statement(std::shared_ptr<Connection> connection, std::string_view sql, const Values&... values)
        : owner(std::move(connection)) {
        Prepare(sql);
        BindAll(values...);
    }
    ~Statement();
    Statement(const Statement&) = delete;
    Statement& operator=(const Statement&) = delete;

    template <class... Values>
    void BindAll(const Values&... values) {  // to the parameters from the first on
        int index = 0;
        (Bind(++index, values), ...);
    }
    void Bind(int index, std::int64_t value);
    template <class Number>
    requires(std::is_integral_v<Number> || std::is_enum_v<Number>) void Bind(int index, Number value) {
        Bind(index, std::int64_t(value));
    }
    void Bind(int index, double value);
    void Bind(int index, std::optional<std::int64_t> value);  // none: NULL
    void Bind(int index, std::monostate) { BindNull(index); }
    template <class... Types>
    void Bind(int index, const std::variant<Types...>& value) {
        std::visit([&](const auto& present) { Bind(index, present); }, value);
    }
    void Bind(int index, const Util::TString& text);
    void Bind(int index, DateType32 date);  // no date: NULL
    void Bind(int index, std::span<const std::byte> bytes);
    void BindMoney(int index, const BalType& amount);       // in cents; no value: NULL
    void BindQuantity(int index, const BalType& quantity);  // in hundred-thousandths; no value: NULL
    void BindNull(int index);
    void BindId(int index, std::int64_t id);                   // a record number; 0: NULL
    void Bind(int index, std::span<const std::uint32_t> ids);  // for "IN (SELECT value FROM json_each(?))"

    // Goes to the next row. False at the end, and on failure; Failed tells the two apart. After the end the
    // statement starts anew. Any failure is logged and makes the open read or write transaction end badly,
    // whatever its callers ask for later.
    [[nodiscard]] bool Step();
    bool Failed() const;

    // Executes a change: number of changed rows, -1 on failure.
    [[nodiscard]] int Run();
    // The same inside a write transaction, whose end answers for it.
    void RunInTransaction();

    bool IsNull(int col) const;
    std::int64_t Int(int col) const;
    double Real(int col) const;
    Util::TString Text(int col) const;
    std::string_view View(int col) const;  // the same, valid until the next Step
    DateType32 Date(int col) const;
    BalType Money(int col) const;     // NULL: refBalEmptyDollar
    BalType Quantity(int col) const;  // NULL: refBalEmptyQty
    std::vector<std::byte> Blob(int col) const;
    std::vector<std::uint32_t> ReadIds();  // the first column of all rows that follow

    // Record number of the row that the last INSERT of this file wrote.
    static std::int64_t LastInsertId();

private:
    static std::shared_ptr<Connection> CompanyFile();
    void Prepare(std::string_view sql);
    int Execute();
    std::shared_ptr<Connection> owner;
    void* handle = nullptr;
    bool failed = false;
};

}  // namespace DBMgr

// Transactions over the open company file. Calls nest; only the outermost one acts.
class TransactionManager {
public:
    // 0 begun; negative failed (no file, or another process keeps writing): do not call EndTransaction.
    [[nodiscard]] static int BeginTransaction();

    // True when everything is stored, or will be with the outermost end. False: everything since the
    // outermost begin is undone. Change notices go out after the outermost commit.
    [[nodiscard]] static bool EndTransaction(bool keep = true);

    // One state of the file for all reads until the matching end. A write transaction inside commits at its
    // own end, and what it wrote is seen by the reads that follow.
    [[nodiscard]] static int BeginReadTransaction();

    // 0 = good; negative: what was read does not belong together and must be thrown away.
    [[nodiscard]] static int EndReadTransaction();

    // True inside a write transaction.
    static bool IsTransactionOpen();

    // Called after every undone and every stored outermost transaction, in order of registration. Adding a
    // hook again changes nothing.
    static void AddRollbackHook(void (*hook)());
    static void AddCommitHook(void (*hook)());
};

class CInternalLock {
public:
    // How long a caller waits before it asks again for something that is locked.
    static std::uint32_t GetInternalLockDelayMs();
};

namespace DBMgr {

// One report template file (.WZR), a small database of its own. Answers 0 for success. Writing goes to a new
// file beside the old one, which Commit puts in its place: a failed export leaves the old template as it was.
class IDBManager {
public:
    IDBManager() = default;
    ~IDBManager();  // closes
    IDBManager(const IDBManager&) = delete;
    IDBManager& operator=(const IDBManager&) = delete;

    [[nodiscard]] int OpenFile(const Util::TString& path, bool write);
    [[nodiscard]] int CreateFile(const Util::TString& path);
    [[nodiscard]] int ReadHeader(std::span<std::byte, 20> header);
    [[nodiscard]] int WriteHeader(std::span<const std::byte, 20> header);
    [[nodiscard]] int Commit();
    int CloseFile();

    // The open file's connection, null when closed; for DBRecord.
    const std::shared_ptr<Connection>& GetConnection() const { return connection; }

private:
    std::shared_ptr<Connection> connection;
    Util::TString target;   // where Commit puts the new file; empty when only reading
    Util::TString written;  // the new file beside it
};

}  // namespace DBMgr

// Keyed byte records, at most 30000 bytes each. Table 27 holds memorized reports. 100 = done, else not.
class DBRecord {
public:
    DBRecord(std::uint16_t table, std::uint32_t recNum);                           // in the open company file
    DBRecord(DBMgr::IDBManager* file, std::uint16_t table, std::uint32_t recNum);  // in a template file
    [[nodiscard]] int Read(std::vector<std::byte>& out);
    [[nodiscard]] int Write(std::span<const std::byte> bytes);
    [[nodiscard]] int Delete();

private:
    std::shared_ptr<DBMgr::Connection> connection;
    std::uint16_t table;
    std::uint32_t recNum;
};

// Walks the record numbers of a table from the last to the first: 27 memorized reports, 337 budget headers.
class DBKey {
public:
    explicit DBKey(std::uint16_t table);

    // 100 found; 1 nothing there; 0 failure.
    int Last();
    int Prev();
    std::uint32_t GetRecNum() const;

    // A folder with a table of its own answers for a key number: its record numbers, ascending.
    static void RegisterSource(std::uint16_t table, std::vector<std::uint32_t> (*numbers)());

private:
    int Answer();
    std::uint16_t table;
    std::vector<std::uint32_t> numbers;  // those still to come; the last one is where the walk stands
};
