// How the sample company reaches its customers and vendors, who works for it, and what it must not forget.
#include "app/sample/shop.h"

namespace sample {
namespace {

using enum NameTypeType;

struct Contact {
    const char* name;
    NameTypeType type;
    const char *phone, *street, *city, *zip;
    const char* person = "";
};
constexpr Contact kContacts[] = {
    {kGardener, Customer, "555-0111", "4 Orchard Lane", "Millbrook", "97401", "Ruth Abel"},
    {kCafe, Customer, "555-0122", "88 High Street", "Millbrook", "97401", "Sam Baker"},
    {kHotel, Customer, "555-0133", "1 Lake Road", "Eastport", "97420", "Dana Cole"},
    {kNursery, Vendor, "555-0144", "230 North Road", "Fairview", "97024", "Lee Novak"},
    {kLandlord, Vendor, "555-0155", "9 Quay Street", "Eastport", "97420", "Pat Quinn"},
    {"Meadow Seeds", Vendor, "555-0166", "17 Mill Field", "Fairview", "97024", "Ana Ruiz"},
    {"Garden Club", OtherName, "555-0177", "3 Church Square", "Millbrook", "97401", "Kim Olsen"},
    {"Nora Field", Employee, "555-0181", "26 Elm Street", "Millbrook", "97401"},
    {"Owen Marsh", Employee, "555-0182", "51 Birch Way", "Fairview", "97024"},
};

void AddContacts(CompanyWriter& books) {
    for (const Contact& contact : kContacts) {
        const CName name = books.Name(contact.name, contact.type);
        books.Describe(name, {{"Phone", contact.phone}});
        if (contact.type != Employee) books.Describe(name, {{"Contact", contact.person}});
        books.Sql("INSERT INTO address (name_id, street1, city, state, zip) VALUES (?, ?, ?, 'OR', ?)",
                  {name.GetRecNum(), contact.street, contact.city, contact.zip});
    }
    books.Describe(books.Name(kKitchen, Customer), {{"Job Status", "3"},
                                                    {"Job Description", "Raised beds and paths"},
                                                    {"Start Date", Iso(CreateDate(1, 1, FirstYear()))}});
}

// One has just come, one has just left.
void AddEmployees(CompanyWriter& books) {
    const Util::TString thisMonth = Iso(MonthToDate(DateToMonth(GetSystemDate()), false));
    books.Describe(books.Name("Nora Field", Employee), {{"Hire Date", thisMonth},
                                                        {"Birth Date", "1994-05-17"},
                                                        {"Job Title", "Sales assistant"},
                                                        {"Filing Status", "Single"},
                                                        {"State Worked", "OR"},
                                                        {"Vacation Available", "16"},
                                                        {"Emergency Contact 1", "Tom Field"},
                                                        {"Emergency Phone 1", "555-0191"},
                                                        {"Relation 1", "Brother"}});
    books.Describe(books.Name("Owen Marsh", Employee), {{"Hire Date", Iso(CreateDate(1, 3, FirstYear()))},
                                                        {"Termination Date", thisMonth},
                                                        {"Job Title", "Gardener"},
                                                        {"Reason for Leaving", "Moved away"},
                                                        {"Filing Status", "Married"},
                                                        {"Vacation Used", "80"},
                                                        {"Sick Time Used", "12"}});
    books.Describe(books.Element(EdListTypeType::PayItems, "Shop Salary"), {{"Annual Limit", "48000"}});
}

void AddReminders(CompanyWriter& books) {
    const Util::TString nextWeek = Iso(DateAdd(GetSystemDate(), 7));
    books.Describe(books.Element(EdListTypeType::ToDoNotes, "Ask about the spring planting"),
                   {{"With", kHotel}, {"Date", nextWeek}, {"Type", "1"}, {"Priority", "1"}});
    books.Describe(books.Element(EdListTypeType::ToDoNotes, "Throw out the expired seeds"),
                   {{"Date", nextWeek}});
    books.Describe(books.Element(EdListTypeType::MemTrans, "Rent"),
                   {{"Type", "Check"},
                    {"Source Account", "Checking"},
                    {"Amount", "1000"},
                    {"Frequency", "6"},
                    {"Next Date", Iso(MonthToDate(DateToMonth(GetSystemDate()) + 1, false))}});
    books.Describe(books.Element(EdListTypeType::Terms, "Net 30"), {{"Net Due", "30"}});
}

}  // namespace

void AddPeople(CompanyWriter& books) {
    AddContacts(books);
    AddEmployees(books);
    AddReminders(books);
}

}  // namespace sample
