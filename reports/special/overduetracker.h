// Customers whose invoices are overdue or almost due, with their notes and the texts to remind them with.
//
// The tracker reads the open invoices once and again after the books, the reminder days or the company have
// changed: ask GetAgingMap first, and keep no record over such a change. Days are days past due, so they are
// negative for an invoice that is not due yet.
#pragma once
#include "host/foundation/amounts.h"
#include "host/lists/elements.h"

class TargType;

struct OpenInvoiceRecord {
    std::uint32_t transactionId = 0;
    Util::TString type, dueDate, daysPastDue, kind, number, openBalance;  // as they are shown
    BalType amount;                                                       // what is open, in home currency
    Util::TString billed;                                                 // the same as the customer knows it
};

// A value: a copy has invoices of its own.
class ARCustomerRecord {
public:
    using TString = Util::TString;
    ARCustomerRecord(std::int32_t recNum, const TString& name, const TString& email, const TString& phone);

    std::int32_t GetCustRecNum() const { return recNum_; }
    void SetCustRecNum(std::int32_t recNum) { recNum_ = recNum; }
    const TString& GetCustName() const { return name_; }  // with those above it
    const TString& GetEmail() const { return email_; }
    void SetEmail(const TString& email) { email_ = email; }
    const TString& GetPhone() const { return phone_; }

    // Of the most urgent invoice of each group; empty: it has none.
    const TString& GetMaxOverdueDays() const { return overdueDays_; }
    const TString& GetMinAlmostDueDays() const { return almostDueDays_; }
    bool GetHasOverdueInvoice() const { return !overdueDays_.IsEmpty(); }
    bool GetHasAlmostDueInvoice() const { return !almostDueDays_.IsEmpty(); }

    bool AddInvoiceRecord(const OpenInvoiceRecord* invoice);  // copied; false: null
    const std::vector<OpenInvoiceRecord>& GetInvoices() const { return invoices_; }
    // By the present reminder days. False: no invoice is overdue or almost due.
    bool GetTotalAmount(BalType& overdue, BalType& almostDue) const;
    bool GetTotalAmount(float& overdue, float& almostDue) const;  // large sums lose their cents

private:
    friend class ARAgingTxn;
    std::int32_t recNum_;
    TString name_, email_, phone_, overdueDays_, almostDueDays_;
    std::vector<OpenInvoiceRecord> invoices_;
};

enum class TxnNoteType { Email, PhoneCall };

class ARAgingTxn {
public:
    using TString = Util::TString;
    using AgingMap = std::map<std::int32_t, ARCustomerRecord>;  // by record number
    enum OverdueStatus {
        Overdue,
        AlmostDue,
        OverdueOrAlmostDue,  // only as a question: the first of the two that there is
        NotDue
    };

    static ARAgingTxn& GetInstance();  // the first call reads the invoices
    ARAgingTxn(const ARAgingTxn&) = delete;
    ARAgingTxn& operator=(const ARAgingTxn&) = delete;

    static bool MayViewCustomers();  // the user
    const AgingMap* GetAgingMap();   // up to date; empty for a user who may not
    void Reload();
    bool ReadFailed() const { return readFailed_; }  // the map is empty for that reason

    // False: no customer, or nothing to do.
    bool AddCustomer(const CName& customer);
    bool DeleteCustomer(const CName& customer);
    bool ModifyCustomer(const CName& customer);
    bool HasCustomer(const CName& customer) const { return GetCustomer(customer) != nullptr; }
    const ARCustomerRecord* GetCustomer(const CName& customer) const;

    static OverdueStatus GetOverdueStatus(int days);
    static OverdueStatus GetOverdueStatus(const OpenInvoiceRecord* invoice);
    OverdueStatus GetOverdueStatus(std::int32_t customer, OverdueStatus question);
    OverdueStatus GetOverdueStatus(const CName& customer, OverdueStatus question);
    TString GetOverdueDays(std::int32_t customer, OverdueStatus question);  // empty: no such invoice
    TString GetOverdueDays(const CName& customer, OverdueStatus question);

    // The reminder days: the company's, unless others were set since it was opened.
    static constexpr int kNotRead = -1000;  // until the first status is asked for
    static int GetOverdueDays();
    static int GetAlmostOverdueDays();
    static void SetOverdueDays(int days);
    static void SetAlmostOverdueDays(int days);
    static void SetNeedRefresh(bool need);
    static bool IsLoaded();

    // False: the notes cannot be read or stored, and are as they were.
    static constexpr std::size_t kLongestNotes = 4095;  // characters; the rest is cut
    [[nodiscard]] static bool GetCustomerNotes(TString& notes, std::int32_t customer);
    [[nodiscard]] static bool ModifyCustomerNotes(const TString& notes, std::int32_t customer);
    [[nodiscard]] static bool PrependNoteToCustomer(TxnNoteType kind, std::int32_t customer);

    static void LoadOverdueMessage(TString& subject, TString& body);
    static void LoadAlmostOverdueMessage(TString& subject, TString& body);

private:
    friend class CARAgingTransChanged;
    ARAgingTxn() = default;
    void LoadOpenInvoices(std::int32_t customer);  // 0: of all
    void Track(const TargType& line, DateType32 today);

    AgingMap customers_;
    bool readFailed_ = false;
};
