// The fields of each dictionary, one row a field: number, title, type, width, where its value is.
//
// What only lists show needs no more than such a row: it is Kept. What the program itself looks at is a
// member of the record (records.h, listdefs.cpp).
#pragma once
#include "host/lists/eldictionary.h"
#include "host/lists/internal/liststore.h"

namespace lists {

struct Kept {};  // a text beside the record: element_field

struct Reference {  // names an element of another list
    Member record;
    EdListTypeType list;
    std::int32_t kind = 0;  // only elements of that kind - 1; 0: all
    bool isTop = false;     // only those that lie below no other
};

struct Code {  // a number with a text
    Member number;
    int textBlock;  // see TextOfCode
};

struct Covered {  // what a price rule names in a list; nothing: all of it
    EdListTypeType list;
};

struct AddressPart {  // a line of the main or the shipping address
    bool isShipping;
    int line;  // 1 to 3 streets, 4 "City, State Zip", 5 country; 6 city, 7 state, 8 zip alone
};

using Computed = DictValue (*)(const CAbstractEdListElement& element);

struct Rate {  // money, or a percentage where it is marked as one
    Member amount;
    Member isPercent;
};

enum class Need : std::uint8_t {  // the preference without which a field is not available
    None,
    AccountNumbers,
    Currencies,
    Inventory,
    SalesOrders,
    Units,
    SeveralUnits,
    Sites,
    Barcodes,
    Bins,
    Categories
};

struct FieldDef {
    std::int32_t field;
    const char* title;
    DictDataTypeType type;
    std::uint16_t width;
    std::variant<Kept, Member, Reference, Code, Covered, AddressPart, Rate, Computed> source;
    Need need = Need::None;
    ComponentType component = ComponentType::Own;
    bool onlyFilter = false;
    bool neverNegative = false;
};

// Empty: no dictionary of that list and subtype.
const std::vector<FieldDef>& FieldsOf(EdListTypeType list, std::int32_t subtype);

// What the editor of the list shows besides: no report lists them, and no filter offers them.
const std::vector<FieldDef>& FieldsOfEditor(EdListTypeType list, std::int32_t subtype);

bool IsMet(Need need);

// Account types and the lines of the income-tax form are blocks of their own.
inline constexpr int kAccountTypeTexts = 1250, kItemTypeTexts = 7103, kTaxLineTexts = 0;
Util::TString TextOfCode(int textBlock, std::int32_t code);
std::vector<std::int32_t> CodesOf(int textBlock);  // in the order in which they are offered

DictValue ValueOf(const FieldDef& def, const CAbstractEdListElement& element);
Util::Status SetValue(const FieldDef& def, CAbstractEdListElement& element, const DictValue& value);

DictValue TextValue(const Util::TString& text, DictDataTypeType type = DictDataTypeType::Text);
DictValue AmountValue(const BalType& amount);
DictValue CodeValue(std::int32_t code, const Util::TString& text);

// What elements know by transactions and by their sub-elements.
DictValue AccountTotal(const CAbstractEdListElement& account);
DictValue ForeignBalance(const CAbstractEdListElement& account);
DictValue ForeignTotal(const CAbstractEdListElement& account);
DictValue NameBalance(const CAbstractEdListElement& name);
DictValue NameTotal(const CAbstractEdListElement& name);
DictValue NameForeignBalance(const CAbstractEdListElement& name);
DictValue NameForeignTotal(const CAbstractEdListElement& name);
DictValue QuantityOnHand(const CAbstractEdListElement& item);
DictValue QuantityOnPurchaseOrder(const CAbstractEdListElement& item);
DictValue QuantityOnSalesOrder(const CAbstractEdListElement& item);
DictValue PriceAtLevel(const CAbstractEdListElement& item, std::int32_t level);
// Whole cents stay whole cents; a price with finer parts keeps five decimals.
BalType PriceChangedBy(const BalType& price, const BalType& percent);

// The sites that quantities count; none = everywhere.
std::vector<std::int32_t>& CountedSites();

}  // namespace lists
