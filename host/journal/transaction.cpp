/*
 * Gives access to stored transactions by line, by header or as a whole. TargType is one line and
 * loads in stages: its getters ask With, WithHeader or WithExtras for the part they need, and
 * LineReader fetches it. MasterType holds just the header row, while TransTag holds the lines of
 * kind 0 of one transaction in line order. The Read methods empty the object before they look, so
 * nothing of an earlier line or transaction remains after a failure. Setters change the object in
 * memory only.
 */
#include "host/journal/transaction.h"

#include "host/journal/internal/linereader.h"
#include "host/journal/openbalance.h"
#include "host/lists/units.h"

using journal::kBlank;
using journal::Line;
using journal::LineReader;
using journal::LineText;
using journal::Money;
using journal::Quantity;
using journal::Trans;
using journal::TransText;

namespace {

// Any and ByTransaction both accept every type; other values must match exactly.
bool IsType(TViewType type, TViewType wanted) {
    return wanted == TViewType::Any || wanted == TViewType::ByTransaction || type == wanted;
}

DateType32 Date(std::int64_t ymd) { return DateType32::FromYmd(std::int32_t(ymd)); }

// Purchases may have a rep on each line; what else they and all other transactions have is one for the whole.
std::int32_t RepOf(const TargType& line, std::int64_t own, std::int32_t ofTransaction) {
    using enum TViewType;
    // Only these views let a line's own rep win, and only if it has one. A Bill line with rep 5 in
    // a transaction with rep 7 gives 5, one with rep 0 gives 7, and a line of a view not listed
    // gives 7 whatever it holds itself.
    constexpr TViewType kPurchases[] = {CardCharge, Check, Bill, CardCredit, ItemReceipt};
    return own != 0 && std::ranges::count(kPurchases, line.GetView()) != 0 ? std::int32_t(own)
                                                                           : ofTransaction;
}

}  // namespace

TargType::TargType() : amount(refBalEmptyDollar) {}

// The answer of Read is dropped here, so a line that is not found or has another type leaves an
// object like a default one.
TargType::TargType(std::uint32_t lineId, TViewType view) : TargType() { Read(lineId, view); }

// The type can be compared only once the line is loaded. A mismatch therefore clears the object
// again, and the caller never sees a line of the wrong type.
bool TargType::Read(std::uint32_t lineId, TViewType view) {
    *this = TargType();
    if (LineReader::ReadLine(lineId, *this, All) && IsType(GetView(), view)) return true;
    *this = TargType();
    return false;
}

bool TargType::ReadFromMaster(std::uint32_t transactionId) {
    DBMgr::Statement find("SELECT id FROM line WHERE trans_id = ? AND line_no = 0 AND kind = 0",
                          transactionId);
    return Read(find.Step() ? std::uint32_t(find.Int(0)) : 0);
}

// Looks up the view alone, which spares loading the line when only its existence matters.
bool TargType::TargExists(std::uint32_t lineId, TViewType view) {
    DBMgr::Statement find("SELECT view FROM line WHERE id = ?", lineId);
    return find.Step() && IsType(TViewType(find.Int(0)), view);
}

// Getters are const but may still trigger a read: a part whose bit is missing in present is
// completed first. Go through here for columns of a part, since reading line directly could meet
// values that are not loaded yet.
const journal::LineRow& TargType::With(Part part) const {
    if (!(present & part)) LineReader::Complete(*this, part);
    return line;
}

const journal::TransRow& TargType::WithHeader() const {
    // Called for its effect alone; the line it returns is not needed.
    With(Header);
    return header;
}

const journal::LineExtras& TargType::WithExtras() const {
    return journal::LineReader::CompleteExtras(*this, journal::Extras::All);
}

// The one place that knows where each reference is kept; the typed getters below wrap its record
// number. A reference that is not listed gives 0, the same as one that is not set.
std::int32_t TargType::GetRec(Ref ref) const {
    // As lambdas these load details or header only in the cases that call them, so asking for the
    // account or the item costs no further read.
    const auto detail = [this](Line column) { return std::int32_t(With(Details)[column]); };
    const auto ofHeader = [this](Trans column) { return std::int32_t(WithHeader()[column]); };
    switch (ref) {
        case Account:
            return std::int32_t(line[Line::Account]);
        case OtherAccount:
            return LineReader::OtherOf(*this);
        case Name:
            // This is the name to show, which can differ from the name on the line itself;
            // GetOwnName reads the latter.
            return shownName;
        case SourceName:
            return std::int32_t(line[Line::SourceName]);
        case Class:
            return std::int32_t(line[Line::Class]);
        case Item:
            return std::int32_t(line[Line::Item]);
        case SalesTaxCode:
            return detail(Line::TaxCode);
        case PayMeth:
            return detail(Line::PayMeth);
        case PayItem:
            return detail(Line::PayItem);
        case Unit:
            return detail(Line::Unit);
        case Site:
            return detail(Line::Site);
        case Bin:
            return detail(Line::Bin);
        case SalesRep:
            // Both arguments are evaluated before the call, so this case loads the details as well
            // as the header.
            return RepOf(*this, detail(Line::Rep), ofHeader(Trans::Rep));
        case WorkersCompCode:
            return detail(Line::WcCode);
        case Currency:
            return std::int32_t(LineReader::TitleOf(*this)[Trans::Currency]);
        case Terms:
            return ofHeader(Trans::Terms);
        case ShipVia:
            return ofHeader(Trans::ShipVia);
        case Style:
            return ofHeader(Trans::Style);
    }
    return 0;
}

CAccnt TargType::GetAccount() const { return CAccnt(GetRec(Account)); }
CAccnt TargType::GetOtherAccount() const { return CAccnt(GetRec(OtherAccount)); }
CName TargType::GetName() const { return CName(GetRec(Name)); }
CName TargType::GetOwnName() const { return CName(std::int32_t(line[Line::Name])); }
CName TargType::GetSiblingName() const { return CName(GetRec(SourceName)); }
CClass TargType::GetClass() const { return CClass(GetRec(Class)); }
CItem TargType::GetItem() const { return CItem(GetRec(Item)); }
CSalesTaxCode TargType::GetSalesTaxCode() const { return CSalesTaxCode(GetRec(SalesTaxCode)); }
CCPayItem TargType::GetPayItem() const { return CCPayItem(GetRec(PayItem)); }
// Who names none has the item's base unit.
CUnit TargType::GetUnit() const {
    // Lines without a unit of their own have 0 here, which makes an invalid CUnit and leads to the
    // item's unit.
    const CUnit own(GetRec(Unit));
    return own.IsValid() ? own : GetItem().GetUnit();
}
CSite TargType::GetSite() const { return CSite(GetRec(Site)); }
CSite TargType::GetRSBSite() const { return CSite(GetRec(Bin)); }
CSalesRep TargType::GetSalesRep() const { return CSalesRep(GetRec(SalesRep)); }
CTerm TargType::GetMasterTerms() const { return CTerm(GetRec(Terms)); }
CWorkersCompCode TargType::GetWorkersCompCode() const { return CWorkersCompCode(GetRec(WorkersCompCode)); }

CAbstractEdListElement TargType::GetPayMeth() const {
    return CAbstractEdListElement(EdListTypeType::PayMethods, GetRec(PayMeth));
}

CAbstractEdListElement TargType::GetMasterShipVia() const {
    return CAbstractEdListElement(EdListTypeType::ShipMethods, GetRec(ShipVia));
}

// A transaction without a currency is in home currency, so callers get a usable one in either
// case.
CCurrency TargType::GetCurrency() const {
    const std::int32_t currency = GetRec(Currency);
    return currency ? CCurrency(currency) : CCurrency::GetHome();
}

DateType32 TargType::GetDate() const { return Date(line[Line::Date]); }
DateType32 TargType::GetDueDate() const { return Date(LineReader::OpenOf(*this)[Line::DueDate]); }
DateType32 TargType::GetBilledDate() const { return Date(LineReader::OpenOf(*this)[Line::BilledDate]); }
// A billed date of zero means that the line has none, and TryToUseBilledDate then takes the date
// of the transaction.
bool TargType::GetUsesBilledDate() const { return LineReader::OpenOf(*this)[Line::BilledDate] != 0; }
// A share that counts when it was paid is as old as its document.
DateType32 TargType::TryToUseBilledDate() const {
    return GetUsesBilledDate() ? GetBilledDate() : Date(LineReader::TitleOf(*this)[Trans::Date]);
}
DateType32 TargType::GetThruDate() const { return Date(With(Details)[Line::ThruDate]); }
DateType32 TargType::GetReconcileDate() const { return Date(With(Details)[Line::ReconcileDate]); }

// Cut to 20 characters; GetMasterSourceDoc gives the same number in full.
Util::TString TargType::GetDocument() const {
    return LineReader::TitleOf(*this)[TransText::DocNumber].LeftChars(20);
}
Util::TString TargType::GetStrMemo() const { return With(Texts)[LineText::Memo]; }
Util::TString TargType::GetOther2() const { return With(Texts)[LineText::Other2]; }
Util::TString TargType::GetOther3() const { return With(Texts)[LineText::Other3]; }
Util::TString TargType::GetSerialNumber() const { return WithExtras().numbers; }

// An index below zero or past the last field gives an empty text, so callers may ask for fields
// that this line does not have.
Util::TString TargType::GetCustFieldDataAt(int i) const {
    const auto& fields = WithExtras().lineFields;
    return i >= 0 && std::size_t(i) < fields.size() ? fields[std::size_t(i)] : Util::TString();
}

Util::TString TargType::GetMasterCustFieldData(int i) const {
    const auto& fields = WithExtras().transFields;
    return i >= 0 && std::size_t(i) < fields.size() ? fields[std::size_t(i)] : Util::TString();
}

// Blank differs from zero here: a blank foreign amount falls back to the home amount, while a
// stored zero is returned as zero.
BalType TargType::GetForeignAmount() const {
    return line[Line::ForeignAmount] == kBlank ? amount : Money(line[Line::ForeignAmount]);
}

BalType TargType::GetNomTotal() const { return GetForeignAmount(); }
float TargType::GetExchangeRate() const { return float(LineReader::TitleOf(*this).exchangeRate); }
BalType TargType::GetOpenBalance() const { return OpenTargetBalance(*this, ForeignOrHomeType::Home); }
BalType TargType::GetQuantity() const { return QuantityOf(GetItem(), Quantity(line[Line::Quantity])); }
BalType TargType::GetOpenQty() const {
    return QuantityOf(GetItem(), Quantity(With(Details)[Line::OpenQuantity]));
}

// The percent mark travels inside the value as the kBalPercent bit. It is added with OR so that
// the other bits of the quantity stay as they were.
BalType TargType::GetUnitPrice() const {
    BalType price = Quantity(With(Details)[Line::UnitPrice]);
    if (line[Line::PriceIsPercent]) price.SetMbits(price.GetMbits() | kBalPercent);
    return price;
}

// Blank means that the line was not closed by hand and counts as zero here. GetManuallyClosed
// tells the two apart, as a closed quantity of zero is still a closed line.
BalType TargType::GetOrigQty() const {
    return QuantityOf(GetItem(), Quantity(journal::OrZero(With(Details)[Line::ClosedQuantity])));
}

// The item's state is optional. Without it this and the sales order figure below are empty
// quantities and not an error.
BalType TargType::GetQtyOnOrder() const {
    return itemState ? Quantity(itemState->onPurchaseOrder) : refBalEmptyQty;
}

BalType TargType::GetQtyOnSalesOrder() const {
    return itemState ? Quantity(itemState->onSalesOrder) : refBalEmptyQty;
}

BalType TargType::GetWageBase() const { return WithExtras().wageBase; }
BalType TargType::GetTipsWageBase() const { return WithExtras().tipsBase; }
BalType TargType::GetIncomeSubjectToTax() const { return WithExtras().taxable; }
BalType TargType::GetPayItemCalcAmount() const { return WithExtras().calculated; }
BalType TargType::GetWorkersCompCodeRate() const { return WithExtras().wcRate; }
BalType TargType::GetExperienceModFactor() const { return WithExtras().modFactor; }
TimeType TargType::GetDuration() const { return WithExtras().duration; }

// The number alone is not enough, because lines of another kind may be numbered from zero as well.
bool TargType::IsSource() const { return GetLineNumber() == 0 && GetLineKind() == 0; }
bool TargType::GetIsNoPost() const { return line[Line::Posting] == 0; }
char TargType::GetCleared() const { return char(With(Details)[Line::Cleared]); }
bool TargType::GetIsDeleted() const { return deleted; }
// The source line is split when no single other account can be named, which OtherOf reports as 0.
// Every other line takes the answer of its source line.
bool TargType::GetIsSplit() const {
    return IsSource() ? LineReader::OtherOf(*this) == 0 : LineReader::SourceOf(*this).split;
}
bool TargType::GetIsPurchOrd() const { return GetView() == TViewType::PurchaseOrder; }
bool TargType::GetIsSalesOrder() const { return GetView() == TViewType::SalesOrder; }
bool TargType::GetIsEstimate() const { return GetView() == TViewType::Estimate; }
bool TargType::GetIsBuild() const { return GetView() == TViewType::BuildAssembly; }
bool TargType::GetPaid() const { return !IsOpen(*this, {}); }
bool TargType::GetManuallyClosed() const { return With(Details)[Line::ClosedQuantity] != kBlank; }
bool TargType::GetToBePrinted() const { return LineReader::TitleOf(*this)[Trans::ToPrint] != 0; }
bool TargType::GetOverridden() const { return With(Details)[Line::Overridden] != 0; }
bool TargType::GetIsInactive() const { return WithHeader()[Trans::Inactive] != 0; }
bool TargType::GetIsFinChrg() const { return WithHeader()[Trans::FinanceCharge] != 0; }
bool TargType::GetIsAdjustJE() const { return LineReader::TitleOf(*this)[Trans::Adjusting] != 0; }
int TargType::GetIsReimb() const { return int(With(Details)[Line::Billing]); }

// The item column is tested first, so a line without an item answers at once and no item is looked
// up for it. The two methods below do the same.
bool TargType::GetIsDiscount() const {
    return line[Line::Item] != 0 && GetItem().GetType() == ItemTypeType::Discount;
}

bool TargType::GetIsPurchase() const { return line[Line::Item] != 0 && TEditViewIsPurchase(GetView()); }

bool TargType::GetIsSale() const { return line[Line::Item] != 0 && TEditViewHasSalesTaxCharges(GetView()); }

// An order with 10 pieces of which 0 are open is invoiced, with 3 open it is not. A blank open
// quantity does not count as zero, so such a line is never reported as invoiced.
bool TargType::GetInvoiced() const {
    const std::int64_t open = With(Details)[Line::OpenQuantity];
    return (GetIsSalesOrder() || GetIsEstimate()) && open != kBlank && open == 0;
}

// Some keep gains and losses apart, on accounts below that for both.
bool TargType::IsGainLossTarget() const {
    // Climbs from the line's own account through its parents until one is the special account.
    // Past the top the parent is invalid, which ends the loop and makes the answer false.
    CAccnt account = GetAccount();
    while (account.IsValid() && !account.IsSpecial(SpecialAccountTypeType::ExchangeGainLoss))
        account = CAccnt(account.GetParent().GetRecNum());
    return account.IsValid();
}

// Goes through TitleOf, as do the document numbers and the edit stamps below. Tax table, ship-to
// and pay period instead need the Header part that WithHeader loads.
std::uint32_t TargType::GetMasterTransNum() const {
    return std::uint32_t(LineReader::TitleOf(*this)[Trans::Number]);
}
std::uint32_t TargType::GetMasterTaxTableVer() const { return std::uint32_t(WithHeader()[Trans::TaxTable]); }
std::int32_t TargType::GetMasterShipToId() const { return std::int32_t(WithHeader()[Trans::ShipTo]); }
Util::TString TargType::GetMasterSourceDoc() const {
    return LineReader::TitleOf(*this)[TransText::DocNumber];
}
Util::TString TargType::GetMasterRefDoc() const { return LineReader::TitleOf(*this)[TransText::RefDoc]; }
Util::TString TargType::GetMasterSODoc() const { return WithHeader()[TransText::SoDoc]; }
// The memo of the transaction is that of its source line, so the source line answers with its own
// text and the others ask for it.
Util::TString TargType::GetMasterStrMemo() const {
    return IsSource() ? GetStrMemo() : LineReader::SourceOf(*this).memo;
}
Util::TString TargType::GetMasterFOB() const { return WithHeader()[TransText::Fob]; }
DateType32 TargType::GetMasterShipDate() const { return Date(WithHeader()[Trans::ShipDate]); }
DateType32 TargType::GetMasterPayPeriodBeginDate() const { return Date(WithHeader()[Trans::PayBegin]); }
DateType32 TargType::GetMasterPayPeriodEndDate() const { return Date(WithHeader()[Trans::PayEnd]); }
std::uint32_t TargType::GetMasterModTime() const {
    return std::uint32_t(LineReader::TitleOf(*this)[Trans::Modified]);
}
std::uint16_t TargType::GetMasterLastEditBy() const {
    return std::uint16_t(LineReader::TitleOf(*this)[Trans::ModifiedBy]);
}

TActionType TargType::GetMasterLastAuditableAction() const {
    return TActionType(LineReader::TitleOf(*this)[Trans::LastAction]);
}

std::shared_ptr<const LinkListTag> TargType::GetTargLinks() const { return targLinks; }
void TargType::SetTargLinks(std::shared_ptr<const LinkListTag> links) { targLinks = std::move(links); }
std::shared_ptr<const LTransListTag> TargType::GetTransLinks() const { return transLinks; }
void TargType::SetTransLinks(std::shared_ptr<const LTransListTag> links) { transLinks = std::move(links); }

void TargType::SetThisTarg(std::uint32_t lineId) { line[Line::Id] = lineId; }
void TargType::SetMaster(std::uint32_t transactionId) { line[Line::Trans] = transactionId; }
void TargType::SetView(TViewType view) { line[Line::View] = std::int64_t(view); }
void TargType::SetDate(DateType32 date) { line[Line::Date] = date.GetYmd(); }
void TargType::SetAccount(const CAccnt& account) { line[Line::Account] = account.GetRecNum(); }
void TargType::SetItem(const CItem& item) { line[Line::Item] = item.GetRecNum(); }

void TargType::SetSite(const CSite& site) {
    // The details must be there before the value is set. Otherwise the next getter that needs them
    // would load the part and put the stored site back over the new one. SetRSBSite follows the
    // same rule.
    With(Details);
    line[Line::Site] = site.GetRecNum();
}

void TargType::SetRSBSite(const CSite& bin) {
    With(Details);
    line[Line::Bin] = bin.GetRecNum();
}

// Both places have to change together: GetName answers from shownName and GetOwnName from the
// line.
void TargType::SetName(const CName& name) {
    line[Line::Name] = name.GetRecNum();
    shownName = name.GetRecNum();
}

void TargType::NegateAmounts() {
    for (const Line column : {Line::Amount, Line::ForeignAmount}) {
        // Blank is a marker and not an amount, so it must not change its sign. With 500 and a
        // blank foreign amount, the line becomes -500 and stays blank, and GetForeignAmount then
        // follows the home amount to -500.
        if (line[column] != kBlank) line[column] = -line[column];
    }
    // The amount is kept twice, so the copy is made anew from the line.
    amount = Money(line[Line::Amount]);
}

bool MasterType::Read(std::uint32_t transactionId, TViewType view) {
    *this = MasterType();
    // The row may already be filled when the type turns out wrong, which is why it is cleared once
    // more below.
    if (!journal::ReadTransRow(transactionId, row) || !IsType(TViewType(row[Trans::View]), view)) {
        *this = MasterType();
        return false;
    }
    return true;
}

Util::TString MasterType::GetSourceDoc() const { return row[TransText::DocNumber]; }

// The address is kept as one text of up to five lines.
Util::TString MasterType::GetShipTo(int addressLine) const {
    std::string_view rest = row[TransText::ShipTo];
    for (; addressLine > 0 && !rest.empty(); --addressLine) {
        const std::size_t end = rest.find('\n');
        rest = end == rest.npos ? std::string_view() : rest.substr(end + 1);
    }
    return addressLine < 0 ? Util::TString() : Util::TString(rest.substr(0, rest.find('\n')));
}

bool TransTag::ReadTrans(std::uint32_t transactionId, TViewType view) {
    lines.clear();
    const LineReader reader(LineReader::All);
    // Built once and kept for all later calls. That works because the reader always asks for the
    // same parts; if these came to depend on the caller, the text could no longer be static.
    static const std::string sql = "SELECT " + reader.Columns() + " FROM line l" + reader.Joins() +
                                   " WHERE l.trans_id = ? AND l.kind = 0 ORDER BY l.line_no";
    DBMgr::Statement read(sql, transactionId);
    while (read.Step()) reader.Take(read, lines.emplace_back());
    // Checking the first line is enough, since WriteLines gives all lines the view of their
    // header. A transaction of another type is treated like one that was not found.
    if (!lines.empty() && !IsType(lines.front().GetView(), view)) lines.clear();
    return !lines.empty();
}

std::uint32_t TransTag::GetTransId() const { return lines.empty() ? 0 : lines.front().GetMaster(); }
// The source line is not counted, so three lines give 2, which is also the index of the last one.
// No lines and a source line alone both give 0.
std::int32_t TransTag::GetNumTargets() const { return lines.empty() ? 0 : std::int32_t(lines.size()) - 1; }
TargType& TransTag::GetTarget(std::int32_t k) { return GetTargetByIndex(k); }
// Index 0 is the source line. An index out of range, a negative one included, throws from at().
// The reference lasts until the next ReadTrans, which clears the lines.
TargType& TransTag::GetTargetByIndex(std::int32_t i) { return lines.at(std::size_t(i)); }

std::unique_ptr<TransTag> NewTrans() { return std::make_unique<TransTag>(); }

// Counts up the last run of digits and leaves the text around it alone: "INV-0099A" by 1 becomes
// "INV-0100A". A number without digits comes back unchanged.
Util::TString IncrementDoc(const Util::TString& number, int by) {
    std::string text(number);
    const std::size_t last = text.find_last_of("0123456789");
    if (last == text.npos) return number;
    const std::size_t before = text.find_last_not_of("0123456789", last);
    const std::size_t first = before == text.npos ? 0 : before + 1, width = last + 1 - first;
    // Up to 18 digits fit into a long long with room for the addition; a longer run could make
    // stoll throw, so it is left as it is.
    if (width > 18) return number;
    // A negative step stops at zero, so "A-003" by -5 gives "A-000".
    std::string digits = std::to_string(std::max(0LL, std::stoll(text.substr(first, width)) + by));
    // Leading zeros are restored to the old width. A result that needs more digits may grow, as
    // from 999 to 1000.
    if (digits.size() < width) digits.insert(0, width - digits.size(), '0');
    return Util::TString(text.replace(first, width, digits));
}

// The parentheses are added in any case, also around an empty printAs.
Util::TString AuditHeaderExtension::FormatNameText(const Util::TString& name, const Util::TString& printAs) {
    return name + " (" + printAs + ")";
}
