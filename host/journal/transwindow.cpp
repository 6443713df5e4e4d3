/*
 * Shows a stored transaction in a window with three tabs: its lines as on the document, its
 * postings, and its history of links and former versions. The functions at the end find the
 * transaction, from a line where needed, and ShowTransaction opens a window for it or brings the
 * open one to the front. The content is built anew from the data each time, but replaces the old
 * one only when a text differs. An open window reads its transaction again when a stored change is
 * announced, and closes when the transaction is gone or no longer permitted.
 */
#include "host/journal/transwindow.h"

#include <QHeaderView>
#include <QLabel>
#include <QPointer>
#include <QTabWidget>
#include <QTableWidget>
#include <QVBoxLayout>

#include "host/foundation/qttexts.h"
#include "host/foundation/rates.h"
#include "host/journal/txlist.h"
#include "host/journal/unitprice.h"
#include "host/lists/units.h"
#include "host/shell/notifications.h"
#include "host/shell/users.h"
#include "host/windows/dialogs.h"
#include "host/windows/qtbridge.h"
#include "host/windows/window.h"

namespace {

// The values are tab indexes, so they have to follow the order of the addTab calls in
// TransactionWindow::Show.
enum Page { kLines = 0, kPostings = 1, kHistory = 2 };
constexpr short kFormWindow = 10, kTransactionWindow = 9001;

QString Show(const Util::TString& text) { return ToQt(text); }
// An amount marked as having no value gives an empty text, which keeps it apart from a real zero.
QString Show(const BalType& amount) {
    return amount.GetMbits() & kBalNoValue ? QString() : Show(Money2Str(amount));
}
QString ShowPrice(const BalType& price) {
    return price.GetMbits() & kBalNoValue ? QString()
                                          : Show(Money2Str(price, kMoneyQuantity | kMoneyTwoDecimals));
}
QString Show(DateType32 date) { return Show(DateToString(date, 2)); }
QString TypeName(TViewType type) {
    constexpr int kTransactionTypes = 4300;
    return Show(GetWZWinString(kTransactionTypes, int(type)));
}

struct Column {
    const char* title;
    bool isAmount = false;
};

class Table : public QTableWidget {
public:
    // The base class is built before the member columns, so the number of columns has to come from
    // titles.
    explicit Table(std::initializer_list<Column> titles)
        : QTableWidget(0, int(titles.size())), columns(titles) {
        QStringList texts;
        for (const Column& column : columns) texts << column.title;
        setHorizontalHeaderLabels(texts);
        setEditTriggers(NoEditTriggers);
        setSelectionBehavior(SelectRows);
        verticalHeader()->hide();
        horizontalHeader()->setStretchLastSection(true);
    }
    // Give one text for each column, an empty one where there is nothing to show. TextsIn reads
    // the item of each cell without asking whether it exists, and a text beyond the last title
    // would index past the end of columns.
    void AddRow(const QStringList& cells) {
        const int row = rowCount();
        insertRow(row);
        for (int column = 0; column < cells.size(); ++column) {
            auto* cell = new QTableWidgetItem(cells[column]);
            if (columns[std::size_t(column)].isAmount)
                cell->setTextAlignment(Qt::AlignRight | Qt::AlignVCenter);
            setItem(row, column, cell);
        }
    }
    // Call it after the last row, since the widths are measured from the cells that are there at
    // that moment.
    void Finish() { resizeColumnsToContents(); }

private:
    std::vector<Column> columns;
};

// Lines count in the direction of the document: what an invoice sells is positive, its discounts negative.
// They are in its currency, as on paper.
Table* MakeLines(TransTag& transaction) {
    // The source line has the opposite sign of the total of the details, so its sign tells whether
    // to turn them. An invoice of 100 has the source line +100, a sale of -120 and a discount of
    // +20; negated, they show as 120 and -20. A bill has a negative source line, and its positive
    // details stay as they are.
    const bool isSale = !transaction.GetTargetByIndex(0).GetAmount().IsNegative();
    const auto asWritten = [isSale](const BalType& value) { return Show(isSale ? BalNegate(value) : value); };
    auto* table = new Table({{"Item or account"},
                             {"Memo"},
                             {"Qty", true},
                             {"U/M"},
                             {"Price", true},
                             {"Amount", true},
                             {"Name"},
                             {"Class"}});
    constexpr int kUnits = 3;
    table->setColumnHidden(kUnits, !CompanyHasUnits());
    for (std::int32_t k = 1; k <= transaction.GetNumTargets(); ++k) {
        const TargType& line = transaction.GetTarget(k);
        const CItem item = line.GetItem();
        const CUnit unit = line.GetUnit();
        // Quantity and price are kept in the item's base unit and are converted to the unit of the
        // line; the amount is the same in either. A line without an item shows its account
        // instead.
        table->AddRow({Show(item.IsValid() ? item.GetQualifiedName() : line.GetAccount().GetQualifiedName()),
                       Show(line.GetStrMemo()),
                       asWritten(ConvertQtyFromBaseUnitToRelatedUnit(line.GetQuantity(), unit)),
                       Show(unit.GetAbbv()), ShowPrice(PriceIn(line, unit)),
                       asWritten(line.GetForeignAmount()), Show(line.GetName().GetQualifiedName()),
                       Show(line.GetClass().GetQualifiedName())});
    }
    table->Finish();
    return table;
}

// Every posting, those of stock and cost included.
Table* MakePostings(std::uint32_t transaction) {
    auto* table = new Table({{"Account"}, {"Debit", true}, {"Credit", true}, {"Name"}, {"Memo"}});
    // The table is read directly because a TransTag leaves out the lines of kind 1 and 2. Sorting
    // by kind within the line number puts them right behind the detail line they belong to. A line
    // without a name of its own takes the one of the source line.
    DBMgr::Statement read(
        "SELECT account_id, amount, coalesce(name_id, source_name_id, 0), memo FROM line WHERE trans_id = ? "
        "ORDER BY line_no, kind",
        transaction);
    while (read.Step()) {
        const BalType amount = read.Money(1);
        // The sign only chooses the column: -75 leaves the debit empty and shows 75 as credit.
        const QString size = Show(BalAbs(amount));
        table->AddRow({Show(CAccnt(std::int32_t(read.Int(0))).GetQualifiedName()),
                       amount.IsNegative() ? "" : size, amount.IsNegative() ? size : "",
                       Show(CName(std::int32_t(read.Int(2))).GetQualifiedName()), Show(read.Text(3))});
    }
    table->Finish();
    return table;
}

void AddLinks(Table& table, std::uint32_t transaction) {
    constexpr int kFirstType = 0, kLastType = 30;
    // A transaction that is linked by two types has an entry, and so a row, for each of them.
    const auto links = ReadLinksTrans2Trans(transaction, SetLinkTypeCritBits(kFirstType, kLastType, 0));
    if (!links) return;
    for (const LTransRec& link : links->items) {
        // The right to see this transaction does not cover the linked ones, so each is checked by
        // its own type.
        if (!MaySeeTransactions(link.linkedView)) continue;
        MasterType header;
        header.Read(link.linkedTrans);
        table.AddRow({"Linked " + TypeName(link.linkedView), Show(header.GetSourceDoc()), "", "",
                      Show(link.date), "", "", Show(BalAbs(link.amount))});
    }
}

void AddVersions(Table& table, std::uint32_t transaction) {
    DBMgr::Statement read(R"(
        SELECT v.doc_number, v.modified, v.user, v.date, v.name, a.account, a.amount FROM audit_trans v
        JOIN audit_line a ON a.trans_id = v.trans_id AND a.revision = v.revision AND a.line_no = 0
        WHERE v.trans_id = ? ORDER BY v.revision DESC)",
                          transaction);
    while (read.Step()) {
        table.AddRow({"Former version", Show(read.Text(0)),
                      Show(DateAndTimeToString(std::uint32_t(read.Int(1)), 2)), Show(read.Text(2)),
                      Show(read.Date(3)), Show(read.Text(4)), Show(read.Text(5)),
                      Show(BalAbs(read.Money(6)))});
    }
}

Table* MakeHistory(const TargType& source) {
    auto* table = new Table(
        {{"What"}, {"Number"}, {"Entered"}, {"User"}, {"Date"}, {"Name"}, {"Account"}, {"Amount", true}});
    table->AddRow({"This version", Show(source.GetMasterSourceDoc()),
                   Show(DateAndTimeToString(source.GetMasterModTime(), 2)),
                   Show(GetPffFormatWZUserName(source.GetMasterLastEditBy(), 2)), Show(source.GetDate()),
                   Show(source.GetName().GetQualifiedName()), Show(source.GetAccount().GetQualifiedName()),
                   Show(BalAbs(source.GetAmount()))});
    AddLinks(*table, source.GetMaster());
    AddVersions(*table, source.GetMaster());
    table->Finish();
    return table;
}

// In another currency also what it is worth: "100.00 EUR (110.00 USD at 1.1)".
QString AmountOf(const TargType& source) {
    const QString amount = Show(BalAbs(source.GetAmount()));
    const CCurrency currency = source.GetCurrency();
    if (currency.IsHomeCurrency()) return amount;
    // The texts are all passed in one call of arg, which does not search inserted texts for
    // further place markers.
    return QStringLiteral("%1 %2 (%3 %4 at %5)")
        .arg(Show(BalAbs(source.GetForeignAmount())), Show(currency.GetCode()), amount,
             Show(CCurrency::GetHome().GetCode()), Show(Rate2String(source.GetExchangeRate())));
}

QLayout* MakeHeading(const TargType& source) {
    const std::pair<const char*, QString> values[] = {
        {"Date", Show(source.GetDate())},
        {"Name", Show(source.GetName().GetQualifiedName())},
        {"Account", Show(source.GetAccount().GetQualifiedName())},
        {"Amount", AmountOf(source)}};
    auto* heading = new QHBoxLayout;
    for (const auto& [label, value] : values) {
        if (value.isEmpty()) continue;
        // The label reads its text as HTML, so the value is escaped: a name with "<" or "&" would
        // otherwise be taken for markup.
        heading->addWidget(new QLabel(QStringLiteral("<b>%1:</b> %2").arg(label, value.toHtmlEscaped())));
        heading->addStretch();
    }
    return heading;
}

// Collects what the user can read, label texts first and then the tables cell by cell, row after
// row. Two contents built by the same code give equal lists exactly when their texts agree.
QStringList TextsIn(const QWidget& window) {
    QStringList texts;
    for (const QLabel* label : window.findChildren<QLabel*>()) texts << label->text();
    for (const QTableWidget* table : window.findChildren<QTableWidget*>()) {
        for (int cell = 0; cell < table->rowCount() * table->columnCount(); ++cell)
            texts << table->item(cell / table->columnCount(), cell % table->columnCount())->text();
    }
    return texts;
}

Util::TString TitleOf(const TargType& source) {
    // Without a document number the space after the type name would be left over, hence the
    // trimming.
    return Util::TString(
        (TypeName(source.GetView()) + " " + Show(source.GetMasterSourceDoc())).trimmed().toStdString());
}

class TransactionWindow : public CompanyView, CNotify<CNotifyDataTransChanged> {
public:
    explicit TransactionWindow(std::uint32_t itsTransaction) : transactionId(itsTransaction) {
        (new QVBoxLayout(this))->setContentsMargins(0, 0, 0, 0);
        resize(720, 420);
    }

    // What has not changed stays, with its selection.
    void Show(TransTag& transaction) {
        const TargType& source = transaction.GetTargetByIndex(0);
        // The new content has no parent yet, so the unique_ptr owns it. Labels and tables become
        // its children as they are added, and all of them go with it when the function returns
        // early.
        auto now = std::make_unique<QWidget>();
        auto* layout = new QVBoxLayout(now.get());
        layout->addLayout(MakeHeading(source));
        auto* tabs = new QTabWidget;
        tabs->addTab(MakeLines(transaction), "Lines");
        tabs->addTab(MakePostings(source.GetMaster()), "Journal");
        tabs->addTab(MakeHistory(source), "History");
        layout->addWidget(tabs);
        // Only texts are compared, so a change that alters none of them leaves the window alone,
        // with its tab, selection and scroll position.
        if (content && TextsIn(*content) == TextsIn(*now)) return;
        // Focus and current tab have to be read before the old content is deleted, since pages is
        // a child of it.
        const bool hadFocus = content && content->isAncestorOf(focusWidget());
        if (content) tabs->setCurrentIndex(pages->currentIndex());
        delete content;
        content = now.release();
        pages = tabs;
        this->layout()->addWidget(content);
        // The former proxy was deleted with the old content, so the new tabs have to be named
        // again.
        setFocusProxy(pages);
        if (hadFocus) pages->setFocus();
    }
    void ShowPage(Page page) { pages->setCurrentIndex(page); }

    // What is gone, or hidden from the user by now, does not stay on the screen.
    void ReadAgain() override {
        TransTag transaction;
        if (!transaction.ReadTrans(transactionId) ||
            !MaySeeTransactions(transaction.GetTargetByIndex(0).GetView()))
            return GlueDisposeWindow(HandleOf(this));
        Show(transaction);
        // The title contains the document number, which an edit can change.
        WMSetTitle(HandleOf(this), TitleOf(transaction.GetTargetByIndex(0)));
    }

private:
    void Notify(const CNotifyDataTransChanged* change) override {
        constexpr int kStored = 2;
        // The change is not compared with transactionId: the history tab also shows values of
        // linked transactions, and Show keeps the content when nothing visible differs.
        if (change->action == kStored) ReadAgain();
    }

    const std::uint32_t transactionId;
    QWidget* content = nullptr;
    QTabWidget* pages = nullptr;
};

bool ShowTransaction(std::uint32_t transactionId, Page page) {
    // One window for each transaction. The windows delete themselves on closing, which sets the
    // QPointer to null; the entry stays in the map and is filled again the next time.
    static std::map<std::uint32_t, QPointer<TransactionWindow>> windows;
    TransTag transaction;
    if (!transaction.ReadTrans(transactionId)) return false;
    // False is kept for a transaction that cannot be read. One that the user may not see counts as
    // handled, though no window opens.
    if (!MaySeeTransactions(transaction.GetTargetByIndex(0).GetView(), true)) return true;
    QPointer<TransactionWindow>& open = windows[transactionId];
    const bool isNew = !open;
    if (isNew) open = new TransactionWindow(transactionId);
    // This comes before ShowPage because pages is null until the first content is built. For a
    // window already open it also brings the content up to date.
    open->Show(transaction);
    if (isNew) {
        open->setAttribute(Qt::WA_DeleteOnClose);
        AdoptAsDocument(open, TitleOf(transaction.GetTargetByIndex(0)), kFormWindow, kTransactionWindow,
                        HINSTANCE{});
    }
    open->ShowPage(page);
    ShowWindow(HandleOf(open), ShowMode::Normal);
    BringWindowToTop(HandleOf(open));
    return true;
}

// Gives 0 when there is no such line, as an empty TargType has no transaction.
std::uint32_t TransactionOf(std::uint32_t lineId) { return TargType(lineId, TViewType::Any).GetMaster(); }

}  // namespace

// The line is looked up only when no transaction is given. The type passed in is not used; the one
// stored with the transaction counts.
bool EditTrans(std::uint32_t transactionId, std::uint32_t lineId, TViewType /*view*/) {
    return ShowTransaction(transactionId ? transactionId : TransactionOf(lineId), kLines);
}

void TEditDoTransJournal(std::uint32_t lineId, TViewType /*view*/) {
    ShowTransaction(TransactionOf(lineId), kPostings);
}

bool DoTransHistory(std::uint32_t lineId, HWND /*owner*/, TViewType /*view*/) {
    return ShowTransaction(TransactionOf(lineId), kHistory);
}

bool THistAvailable(TViewType view) { return int(view) > 0; }
