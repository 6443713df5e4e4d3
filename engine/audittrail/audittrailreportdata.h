// What audit-trail reports show: transactions as they are now, their former versions, who made them, and what
// changed from one to the next.
//
// The company file keeps a version of a transaction whenever it is changed or deleted. The report's engine
// names the transactions; QueryAndAddDeletedTransactions reads their versions, and everything else is
// answered from memory.
#pragma once
#include "engine/axes/rptaxis.h"
#include "host/journal/query.h"
#include "host/journal/transtypes.h"

class ReportTransactionLineItem;

// The former versions of transactions.
class AuditTrailReportData {
public:
    struct TransactionHeader {
        unsigned transactionId{};
        int revisionNum{};  // rises from 1
        unsigned createdTimestamp{};
        unsigned modTimestamp{};
        DateType32 transactionDate;
        unsigned transNum{};
        TString docNum;
        TString termsName;
        TString salesRepName;
        int numItemTargets{};  // detail lines
        DateType32 shipDate;
        TString modUserName;
        unsigned short modUserId{};
        bool isDeletion{};
        unsigned deleteTimestamp{};
        TString deleteUserName;
        unsigned short deleteUserId{};
        TString transactionName;
        TActionType lastAuditableAction{};
    };
    struct TransactionLineItem {
        unsigned transactionId{};
        int revisionNum{};
        int targetLineNumber{};  // its place in the version, from 0
        unsigned targetId{};     // by which the same line is found in another version
        TString accountName;
        TString className;
        TString currencyCode;
        TString docNum;
        TString primaryName;
        BalType amount;
        BalType foreignAmount;
        BalType quantity;
        BalType unitPrice;
        TString itemName;
        TString paymentMethodName;
        DateType32 dueDate;
        bool isSourceTarget{};
        bool isDiscount{};
        char clearedStatus{};
        bool isNoPost{};
        bool isSplit{};
        TString siblingAccountName;
        TViewType transactionViewType{};
        DateType32 billedDate;
        TString memo;
        float exchangeRate{};
        TString siteName;
        TString serialNumber;
        TString rsbName;
        TString unitAbbr;
    };

    // 0 audit trail, 1 closing date exceptions, 2 summary of voided and deleted transactions.
    enum ReportType : int { kAuditTrail = 0, kClosingExceptions = 1, kDeletionSummary = 2 };

    explicit AuditTrailReportData(ReportType type);
    virtual ~AuditTrailReportData();

    void AddTransactionIdToFind(unsigned id);

    // Reads the versions of all those transactions. Incomplete when the user cancelled.
    Util::Status DoQuery();

    // Each answers false, and leaves the record as it was, when there is no such version or line.
    bool GetLatestRevision(unsigned id, TransactionHeader& header) const;
    bool GetPreviousRevision(unsigned id, int revision, TransactionHeader& header) const;
    bool GetHeader(unsigned id, int revision, TransactionHeader& header) const;
    bool GetLineItem(unsigned id, int revision, int line, TransactionLineItem& item) const;

    bool AuditDataExistsForTransaction(unsigned id) const { return versions.contains(id); }
    bool GetFirstRevision(unsigned id, TransactionHeader& header) const;  // the oldest; none: an empty header

    struct DeletionDates {  // no date: no limit
        DateType32 deletedFrom{}, deletedTo{};
        DateType32 datedFrom{}, datedTo{};  // the transaction's own date
    };
    // Asks the company file for deleted transactions and appends them, by number.
    [[nodiscard]] Util::Status GetDeletionTransactionIds(const DeletionDates& dates,
                                                         std::vector<unsigned>& ids) const;

    // Transactions whose last version is their deletion.
    const std::vector<unsigned>& GetDeletedIds() const { return deletedIds; }

    void AddHeaderRow(TransactionHeader header);
    void AddLineItemRow(TransactionLineItem item);

private:
    const ReportType reportType;
    std::vector<unsigned> idsToFind, deletedIds;
    std::map<unsigned, std::vector<TransactionHeader>> versions;  // newest first, a deletion before all
    std::map<std::pair<unsigned, int>, std::map<int, TransactionLineItem>> lines;  // by version, by place
};

// A transaction of the report: as the books have it, or what is left of a deleted one. Its lines are read
// when somebody asks, and given back after use.
class AuditTrailReportTransaction {
public:
    // Its lines stand together in the list, from this row on.
    AuditTrailReportTransaction(TxListTag* list, std::uint32_t firstRow);
    AuditTrailReportTransaction(AuditTrailReportData::TransactionHeader deletedVersion,
                                const AuditTrailReportData& data);
    AuditTrailReportTransaction(AuditTrailReportTransaction&&) noexcept;
    AuditTrailReportTransaction& operator=(AuditTrailReportTransaction&&) noexcept;
    ~AuditTrailReportTransaction();

    void AddRow() { ++lineCount; }
    unsigned GetLineItemCount() const { return lineCount; }
    unsigned GetTransactionId() const { return head.id; }
    ReportTransactionLineItem* GetLineItem(unsigned n);  // null, and logged: there is no such line
    void ReleaseLineItem(unsigned n);
    void ReleaseAllLineItems();

    // Known once the list is sorted.
    TViewType GetTransactionType() const { return head.type; }
    unsigned GetTransactionNumber() const { return head.number; }
    const TString& GetDocument() const { return head.document; }
    bool IsDeleted() const { return deleted != nullptr; }
    TString GetUserName() const;
    void SetHead(TransactionHead read) { head = std::move(read); }

private:
    struct Line;
    struct Deleted;
    TxListTag* list = nullptr;
    std::uint32_t firstRow = 0, lineCount = 1;
    std::unique_ptr<Deleted> deleted;
    std::vector<Line> lines;  // none while nobody uses one
    TransactionHead head;
};

// All transactions of one report, grouped by the users who entered or changed them.
class AuditTrailReportTransactionList : public AuditTrailReportData {
public:
    // What differs between a version of a line and the one before. Version 0 is the transaction as it is now.
    struct TxnDataChangedFlags {
        unsigned transactionId{};
        unsigned revision{};
        unsigned line{};
        bool linesRemoved{};  // on line 0: the version before had more lines
        unsigned removedLines{};
        unsigned changedFields{};  // bits of the cells to highlight
    };

    template <class T>
    class Iterator {
    public:
        virtual ~Iterator() = default;
        virtual bool HasNext() const = 0;
        virtual const T& GetNext() = 0;
    };
    struct Group {
        TString userName;
        std::vector<unsigned> positions;  // of its transactions, each once
        std::unique_ptr<Iterator<unsigned>> CreateTransactionIterator() const;
    };

    // Owns the lists that it is given.
    AuditTrailReportTransactionList(ReportType type, TxListTag* main);
    ~AuditTrailReportTransactionList() override;

    // Adds the transactions of a list, whose lines stand together.
    void AddTxList(TxListTag* list);
    Util::Status QueryAndAddDeletedTransactions(bool showDeleted);
    [[nodiscard]] bool SortTransactions();  // by the name of their type, then by number; and groups them

    unsigned GetTransactionCount() const;
    AuditTrailReportTransaction* GetTransaction(unsigned position);
    std::unique_ptr<Iterator<Group>> CreateGroupIterator() const;

    const std::vector<TxListTag*>& GetTxLists() const { return lists; }
    bool ReadTxLists(ReportDefTag* report);  // hands all lines to the report

    // Which fields are compared: those of the shown columns. Then compares every version with the one before.
    // False: the user cancelled it, as he can the first time.
    void BuildTxnDataChangedFlags(ReportDefTag* report, TxnDataChangedFlags& criteria);
    bool WalkTxnAndSetTxnDataChangedFlags(const TxnDataChangedFlags& criteria);
    bool FindKeyedRecord(unsigned id, int revision, int line, TxnDataChangedFlags& record);

private:
    [[nodiscard]] bool ReadHeads();
    std::vector<TxListTag*> lists;  // the main one first
    std::vector<AuditTrailReportTransaction> transactions;
    std::vector<Group> groups;
    std::map<std::tuple<unsigned, int, int>, TxnDataChangedFlags> changes;
    std::optional<std::pair<bool, unsigned>> compared;  // what `changes` tell of
};

// What an axis node keeps: a transaction of the list, or one of its former versions.
struct AuditTrailNodeData : NodeCustomData {
    AuditTrailNodeData(unsigned id, int versionNumber, AuditTrailReportData* data);
    AuditTrailNodeData(AuditTrailReportTransactionList* transactions, unsigned positionInList);
    ~AuditTrailNodeData() override;
    ReportTransactionLineItem* GetLineItem(unsigned n);  // null, and logged: it cannot be read
    void ReleaseLineItem(unsigned n);
    bool IsFromTransactionList() const { return list != nullptr; }

private:
    struct VersionLine;
    unsigned transactionId = 0;
    int revision = 0;
    AuditTrailReportData* versions = nullptr;
    AuditTrailReportTransactionList* list = nullptr;
    unsigned position = 0;
    // Of a version; none while nobody uses one. A long trail has several hundred thousand of these nodes.
    std::unique_ptr<std::map<unsigned, std::unique_ptr<VersionLine>>> lines;
};

// A user as reports name him: the name of the version, or with what became of the user since.
TString AuditUserName(unsigned short user, const TString& nameOfVersion);
