#pragma once
#include "host/foundation/amounts.h"
#include "host/foundation/dates.h"
#include "host/foundation/status.h"
namespace DBMgr {
// true while the file is readable
class DMTransaction {
public:
    bool ContinueTrans() const;
};
class DBManager {
public:
    static DBManager* GetActiveFileMgr();  // the open company file; null when none is open
    int GetFileKind() const;               // always 2
    // For host/shell only. Open creates the schema of all registered parts, in order of registration, or
    // brings it up to date, in one transaction; fails with the codes that host/shell lists under
    // `WZReportsFile`.
    static Util::Status Open(const Util::TString& path, bool create);
    static void Close();  // after the closing notifications; every list must be closed before
    // A host folder adds its tables: step n brings version n - 1 to n. Called before the first Open.
    static void RegisterSchema(const char* part, std::vector<const char*> steps);
    Util::TString GetPath() const;         // full path of the company file
    std::uint64_t GetChangeCount() const;  // rises with every committed change, of other processes too
};
class DMTransactionHelper {  // one consistent view for several queries; ends when destroyed
public:
    explicit DMTransactionHelper(DBManager*);
    DMTransaction* GetTransaction();
};

class Statement {  // for the .cpp files of the host; hides the SQLite handle
public:
    explicit Statement(const char* sql);  // prepared once per text, kept while the file is open
    void Bind(int index, std::int64_t);
    void Bind(int index, double);
    void Bind(int index, const Util::TString&);
    void Bind(int index, DateType32);
    void BindMoney(int index, const BalType&);
    void BindQuantity(int index, const BalType&);
    void Bind(int index, std::span<const std::byte>);
    void BindNull(int index);
    void BindIds(int index, std::span<const std::uint32_t>);  // for "IN (SELECT value FROM json_each(?))"
    bool Step();  // next row; false at the end or on failure (then logged, level 4)
    int Run();    // executes a change; number of rows, -1 on failure
    bool IsNull(int col) const;
    std::int64_t Int(int col) const;
    double Real(int col) const;
    Util::TString Text(int col) const;
    DateType32 Date(int col) const;
    BalType Money(int col) const;
    BalType Quantity(int col) const;
    std::vector<std::byte> Blob(int col) const;
};
}  // namespace DBMgr

class TransactionManager {  // all static; calls nest, only the outermost one acts
public:
    static int BeginTransaction();  // 0 begun; negative failed: do not call EndTransaction
    // false: everything since the outermost begin is undone. Change notices go out after the outermost commit
    static bool EndTransaction(bool keep = true);
    static int BeginReadTransaction();           // one snapshot for all reads until the matching end
    static int EndReadTransaction();             // 0 = good; negative: what was read must be thrown away
    static void DeferredBeginReadTransaction();  // opened by the first read inside
    static void DeferredEndReadTransaction();
    static bool IsTransactionOpen();
    // Called after an undone transaction: host/journal registers the rereading of lists and of its own kept
    // figures
    static void AddRollbackHook(void (*hook)());
};
// 300
class CInternalLock {
public:
    static std::uint32_t GetInternalLockDelayMs();
};

namespace DBMgr {
class IDBManager;
}
// Keyed byte records. Table 27 = memorized-report records, at most 30000 bytes. 100 = done, else not.
class DBRecord {
public:
    DBRecord(std::uint16_t table, std::uint32_t recNum);                           // in the open company file
    DBRecord(DBMgr::IDBManager* file, std::uint16_t table, std::uint32_t recNum);  // in a template file
    int Read(std::vector<std::byte>& out);
    int Write(std::span<const std::byte>);
    int Delete();
};
class DBKey {  // walks record numbers of a table; 27, and 337 = budget headers
public:
    explicit DBKey(std::uint16_t table);
    // 100 found; 1 nothing there; 0 failure
    int Last();
    int Prev();
    std::uint32_t GetRecNum() const;
    // A folder with a table of its own answers for a key number (host/business: 337): record numbers,
    // ascending.
    static void RegisterSource(std::uint16_t table, std::vector<std::uint32_t> (*numbers)());
};
namespace DBMgr {
class IDBManager {  // one report template file (.WZR) at a time
public:             // a small SQLite file; 0 = success; destruction closes
    static std::unique_ptr<IDBManager> Create();
    int OpenFile(const Util::TString& path, bool write);
    int CreateFile(const Util::TString& path);
    int ReadHeader(std::span<std::byte, 20>);
    int WriteHeader(std::span<const std::byte, 20>);
    // writing goes to a new file beside the old one, which Commit renames:
    int Commit();
    int CloseFile();
};  // a failed export leaves the old template as it was
}  // namespace DBMgr
