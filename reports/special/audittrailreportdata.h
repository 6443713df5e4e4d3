#pragma once
#include "engine/axes/rptaxis.h"
#include "host/journal/transtypes.h"
class ReportTransactionLineItem;
class AuditTrailReportData {  // what the audit records say of transactions
public:
    struct TransactionHeader {
        unsigned transactionId{};
        int revisionNum{};
        unsigned createdTimestamp{}, modTimestamp{};
        DateType32 transactionDate;
        unsigned transNum{};
        TString docNum, termsName, salesRepName;
        int numItemTargets{};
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
        int revisionNum{}, targetLineNumber{};
        unsigned targetId{};
        TString accountName, className, currencyCode, docNum, primaryName;
        BalType amount, foreignAmount, quantity, unitPrice;
        TString itemName, paymentMethodName;
        DateType32 dueDate;
        bool isSourceTarget{}, isDiscount{};
        char clearedStatus{};
        bool isNoPost{}, isSplit{};
        TString siblingAccountName;
        TViewType transactionViewType{};
        DateType32 billedDate;
        TString memo;
        float exchangeRate{};
        TString siteName, serialNumber, rsbName, unitAbbr;
    };
    enum ReportType : int {};
    explicit AuditTrailReportData(ReportType);
    virtual ~AuditTrailReportData();
    void AddTransactionIdToFind(unsigned id);
    // more:
    bool GetLatestRevision(unsigned id, TransactionHeader&) const,
        GetPreviousRevision(unsigned id, int revision, TransactionHeader&) const;
};
// more:
class AuditTrailReportTransaction {
public:
    unsigned GetLineItemCount() const, GetTransactionId() const;
    ReportTransactionLineItem* GetLineItem(unsigned n);
    void ReleaseLineItem(unsigned n), ReleaseAllLineItems();
};
class AuditTrailReportTransactionList : public AuditTrailReportData {  // of one report, grouped by user
public:
    // last: bits of cells to highlight
    struct TxnDataChangedFlags {
        unsigned transactionId{}, revision{}, line{};
        bool linesRemoved{};
        unsigned removedLines{}, changedFields{};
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
        std::vector<unsigned> positions;
        std::unique_ptr<Iterator<unsigned>> CreateTransactionIterator() const;
    };
    AuditTrailReportTransactionList(ReportType, TxListTag* main);
    ~AuditTrailReportTransactionList() override;
    std::unique_ptr<Iterator<Group>> CreateGroupIterator() const;
    AuditTrailReportTransaction* GetTransaction(unsigned position);
    unsigned GetTransactionCount() const;
    Util::Status AddTxList(TxListTag*, ReportDefTag*), QueryAndAddDeletedTransactions(bool showDeleted);
    void SortTransactions(), BuildTxnDataChangedFlags(ReportDefTag*, TxnDataChangedFlags&criteria),
        WalkTxnAndSetTxnDataChangedFlags(const TxnDataChangedFlags&criteria);
    bool ReadTxLists(ReportDefTag*),
        FindKeyedRecord(unsigned id, int revision, int line, TxnDataChangedFlags&);
};
struct AuditTrailNodeData : NodeCustomData {  // lines of a transaction of the list, or of one revision
    AuditTrailNodeData(unsigned transactionId, int revision, AuditTrailReportData*);
    AuditTrailNodeData(AuditTrailReportTransactionList*, unsigned position);
    ~AuditTrailNodeData() override;
    ReportTransactionLineItem* GetLineItem(unsigned n);
    void ReleaseLineItem(unsigned n);
    bool IsFromTransactionList() const;
};
