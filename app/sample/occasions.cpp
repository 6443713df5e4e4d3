// What happens in the sample company only now and then, and has reports of its own: returns, costs to pass
// on, wages, an accountant's entry. Nothing here is a sale that counts for the sales tax.
#include "app/sample/shop.h"
#include "host/business/accountgroups.h"
#include "host/journal/documents.h"

namespace sample {
namespace {

Util::TString Today() { return Iso(GetSystemDate()); }

// The landlord gets a Form 1099 for the rent.
void ReportRent(CompanyWriter& books) {
    constexpr std::int32_t kRents = 0;
    T1099ManagerType& boxes = T1099ManagerType::GetManager();
    T1099CategoryTag rents;
    if (!boxes.m_GetCategory(kRents, rents)) throw std::runtime_error("Form 1099 has no box for rents");
    rents.accounts = {books.Account("Rent").GetRecNum()};
    Require(boxes.m_SaveCategory(kRents, rents), "The box for rents");
    books.Describe(books.Name(kLandlord, NameTypeType::Vendor), {{"Eligible for 1099", "1"}});
}

void BuyForTheJob(CompanyWriter& books) {
    const std::uint32_t check =
        books.Check(kNursery, Today(), {{"Job Costs", 45, kKitchen, "East", "Gravel"}});
    books.Sql("UPDATE line SET billing = 0 WHERE trans_id = ? AND line_no = 1", {check});  // to be billed
    books.PurchaseOrder(kNursery, Today(), {{"Planter", QntyCreate(0, 6), kKitchen}}, {.number = "P-K1"});
}

void ReturnAHose(CompanyWriter& books) {
    books.BillCredit(kNursery, Today(), {{"Garden Hose", QntyCreate(0, 1), "", "West", "Leaks"}},
                     {.number = "R1"});
}

void PayWages(CompanyWriter& books) {
    books.Journal(Today(), {{"Wages", 120, "Nora Field", "West"}, {"Checking", -120}},
                  {.memo = "First days"});
}

void AdjustLastMonth(CompanyWriter& books) {
    const DateType32 end = DateSub(MonthToDate(DateToMonth(GetSystemDate()), false), 1);
    const std::uint32_t entry = books.Journal(
        Iso(end), {{"Job Costs", 25, "", "", "Edging was for a job"}, {"Supplies", -25}}, {.number = "A1"});
    books.Sql("UPDATE trans SET adjusting = 1 WHERE id = ?", {entry});
}

// A pending invoice is in no account yet.
void DraftAnInvoice(CompanyWriter& books) {
    CInvoice* made = nullptr;
    CInvoice::Create(nullptr, made);
    const std::unique_ptr<CInvoice> invoice(made);
    invoice->SetTransDate(GetSystemDate());
    invoice->SetName(books.Name(kHotel, NameTypeType::Customer));
    invoice->SetMemo("Terrace, not yet approved");
    invoice->SetPending(true);
    CDocLine* line = nullptr;
    invoice->AddItemLine(line);
    line->SetItem(CItem(books.Element(EdListTypeType::Items, "Installation").GetRecNum()));
    line->SetQuantity(QntyCreate(0, 4));
    if (invoice->Save() < 0) throw std::runtime_error(invoice->GetRefusal().c_str());
}

// What the hotel buys is brought to its door.
void ShipToTheHotel(CompanyWriter& books) {
    const std::int64_t hotel = books.Name(kHotel, NameTypeType::Customer).GetRecNum();
    books.Sql(R"(INSERT INTO address (name_id, kind, street1, city, state, zip)
                 VALUES (?, 1, '3 Lake Road', 'Eastport', 'OR', '97420'))",
              {hotel});
    books.Sql(
        R"(UPDATE trans SET ship_to = ?3, ship_to_id = (SELECT id FROM address WHERE name_id = ?1 AND kind = 1)
                 WHERE id IN (SELECT trans_id FROM line WHERE line_no = 0 AND name_id = ?1 AND view = ?2))",
        {hotel, int(TViewType::Invoice), "Cole Hotel\n3 Lake Road\nEastport, OR 97420"});
}

}  // namespace

void AddOccasions(CompanyWriter& books) {
    ReportRent(books);
    BuyForTheJob(books);
    ReturnAHose(books);
    PayWages(books);
    AdjustLastMonth(books);
    DraftAnInvoice(books);
    ShipToTheHotel(books);
}

}  // namespace sample
