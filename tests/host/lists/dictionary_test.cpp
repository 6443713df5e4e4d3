#include "host/criteria/sortbags.h"
#include "host/lists/eldictionary.h"
#include "host/lists/internal/fielddefs.h"
#include "host/lists/internal/fieldline.h"
#include "host/lists/internal/liststore.h"
#include "tests/support/companylists.h"

namespace {

class Dictionary : public CompanyLists {
protected:
    static DictValue Read(const CElDictionary& dictionary, const CAbstractEdListElement& element,
                          std::int32_t field, ComponentType component = ComponentType::Own) {
        return dictionary.GetStrings(element.GetRecNum(), {dictionary.GetRunTimeFieldId(component, field)})
            .front();
    }
    static DictValue Typed(const char* text) {
        DictValue value;
        value.text = text;
        return value;
    }
};

TEST_F(Dictionary, ReadsBackWhatWasTyped) {
    CName vale = Name("Vale", NameTypeType::Vendor);
    const CElDictionary& vendors = *GetElDictionary(GetDictID(EdListTypeType::Names, 2));
    const auto type = [&](std::int32_t field, const char* text) {
        return vendors.SetField(vale, ComponentType::Own, field, Typed(text)).Succeeded();
    };
    EXPECT_TRUE(type(17, "1 Main St") && type(20, "Reno, NV 89501") && type(12, "555-1234"));
    EXPECT_FALSE(type(4, "100"));      // a balance is worked out
    EXPECT_FALSE(type(26, "Net 30"));  // no such terms
    ASSERT_TRUE(vale.WriteToDisk());
    Reopen();
    EXPECT_EQ(Read(vendors, vale, 34).text, "Reno");
    EXPECT_EQ(Read(vendors, vale, 36).text, "89501");
    EXPECT_EQ(Read(vendors, vale, 22).text, "1 Main St\nReno, NV 89501");
    EXPECT_EQ(Read(vendors, vale, 12).text, "555-1234");
    EXPECT_EQ(vendors.GetRowLines({vendors.GetRunTimeFieldId(ComponentType::Own, 22)}), 4);
    EXPECT_EQ(GetElDictionary(GetDictID(EdListTypeType::Names, 5)), nullptr);
}

// Text, numbers, codes, dates and entries of other lists, as the editor hands them on.
TEST_F(Dictionary, EveryFieldOfTheEditorKeepsWhatWasTyped) {
    const auto typed = [](const DictEntryTag& entry) {
        DictValue value = Typed("7");
        value.type = entry.dataType;
        value.amount = BalCreate(0, 7, 0);
        value.date = CreateDate(7, 7, 2024);
        const auto* code = entry.def ? std::get_if<lists::Code>(&entry.def->source) : nullptr;
        if (code) value.code = lists::CodesOf(code->textBlock).back();
        return value;
    };
    std::set<EdListTypeType> filled;
    for (const auto& store : lists::AllStores()) {
        const EdListTypeType list = store->def.type;
        const bool isNames = list == EdListTypeType::Names;
        for (int subtype = isNames; subtype <= (isNames ? 4 : 0); ++subtype) {
            const CElDictionary* dictionary = GetElDictionary(GetDictID(list, subtype));
            if (!dictionary || list == EdListTypeType::ItemSites) continue;
            CAbstractEdListElement element(list, kNewElement);
            if (isNames) lists::Access::Edit(element)->kind = subtype - 1;
            element.SetName(("New " + std::to_string(subtype)).c_str());
            std::vector<std::pair<const DictEntryTag*, DictValue>> kept;
            std::vector<DictEntryTag> entries(dictionary->Entries().begin(), dictionary->Entries().end());
            for (const lists::FieldDef& def : lists::FieldsOfEditor(list, subtype))
                entries.push_back({def.field, def.component, def.type, 0, dictionary, &def});
            for (const DictEntryTag& entry : entries) {
                const bool isNamed =
                    entry.def && (std::holds_alternative<lists::Reference>(entry.def->source) ||
                                  std::holds_alternative<lists::Covered>(entry.def->source) ||
                                  std::holds_alternative<lists::AddressPart>(entry.def->source));
                if (!lists::CanBeTyped(entry) || lists::IsOwnName(entry) || isNamed) continue;
                const DictValue value = typed(entry);
                ASSERT_TRUE(entry.def ? lists::SetValue(*entry.def, element, value)
                                      : dictionary->SetField(element, entry.component, entry.field, value))
                    << entry.GetFieldName().c_str();
                kept.emplace_back(&entry, value);
            }
            ASSERT_TRUE(element.WriteToDisk()) << store->def.table;
            Reopen();
            for (const auto& [entry, value] : kept) {
                if (!entry->def) continue;
                const DictValue read = lists::ValueOf(*entry->def, element);
                const bool isSame = entry->dataType == DictDataTypeType::Amount ? read.amount == value.amount
                                    : entry->dataType == DictDataTypeType::Date ? read.date == value.date
                                    : entry->dataType == DictDataTypeType::Code ? read.code == value.code
                                                                                : read.text == value.text;
                EXPECT_TRUE(isSame) << store->def.table << ": " << entry->GetFieldName().c_str();
                filled.insert(list);
            }
        }
    }
    EXPECT_GT(filled.size(), 10u);
}

// The editor shows these when a new one is made.
TEST_F(Dictionary, ANewElementOfEveryListHasTheValuesOfAnEmptyRecord) {
    using lists::ElementRecord;
    int compared = 0;
    for (const auto& store : lists::AllStores()) {
        const std::shared_ptr<ElementRecord> empty = store->def.make();
        for (int subtype = 0; subtype <= 4; ++subtype) {
            const CElDictionary* dictionary = GetElDictionary(GetDictID(store->def.type, subtype));
            if (!dictionary) continue;
            for (const DictEntryTag& entry : dictionary->Entries()) {
                const std::int32_t field = dictionary->GetRunTimeFieldId(entry.component, entry.field);
                const DictValue value = dictionary->GetStrings(0, {field}).front();
                const auto* member = entry.def ? std::get_if<lists::Member>(&entry.def->source) : nullptr;
                const auto* text = member ? std::get_if<Util::TString ElementRecord::*>(member) : nullptr;
                const auto* number = member ? std::get_if<std::int32_t ElementRecord::*>(member) : nullptr;
                if (!text && !number) continue;
                EXPECT_EQ(value.text, text ? (*empty).**text : std::to_string((*empty).**number))
                    << entry.def->title;
                ++compared;
            }
        }
    }
    EXPECT_GT(compared, 40);
}

TEST_F(Dictionary, TakesWholeNumbersAlone) {
    constexpr std::int32_t kNetDue = 5;
    CAbstractEdListElement terms(EdListTypeType::Terms, kNewElement);
    const CElDictionary& dictionary = *GetElDictionary(GetDictID(EdListTypeType::Terms, 0));
    EXPECT_TRUE(dictionary.SetField(terms, ComponentType::Own, kNetDue, Typed("30")));
    EXPECT_FALSE(dictionary.SetField(terms, ComponentType::Own, kNetDue, Typed("3o")));
}

TEST_F(Dictionary, KeepsFieldsThatOnlyListsShow) {
    CName ann = Name("Ann", NameTypeType::Employee);
    const CElDictionary& employees = *GetElDictionary(GetDictID(EdListTypeType::Names, 3));
    DictValue hired;
    hired.type = DictDataTypeType::Date;
    hired.date = CreateDate(1, 2, 2020);
    ASSERT_TRUE(employees.SetField(ann, ComponentType::Payroll, 1, hired));
    ASSERT_TRUE(ann.WriteToDisk());
    Reopen();
    EXPECT_EQ(Read(employees, ann, 1, ComponentType::Payroll).date, hired.date);
}

TEST_F(Dictionary, HasAPriceColumnForEachLevel) {
    CItem lamp = Item("Lamp", ItemTypeType::InventoryPart);
    lamp.SetSalesPrice(BalCreate(0, 20, 0));
    ASSERT_TRUE(lamp.WriteToDisk());
    CPriceLevel level(kNewElement);
    level.SetName("Dealers");
    lists::Set(level, &lists::PriceLevelRecord::percent, BalCreate(1, 10, 0));
    ASSERT_TRUE(level.WriteToDisk());
    const CElDictionary& items = *GetElDictionary(GetDictID(EdListTypeType::Items, 0));
    const DictEntryTag* column = items.GetDictEntry(ComponentType::PriceLevel, level.GetRecNum());
    ASSERT_TRUE(column);
    EXPECT_EQ(column->GetFieldName(), "Dealers");
    EXPECT_EQ(Read(items, lamp, level.GetRecNum(), ComponentType::PriceLevel).amount, BalCreate(0, 18, 0));
}

struct Rows : ElfListType {
    Rows(std::unique_ptr<CElementFilter> filter, std::unique_ptr<CElementSorter> sorter)
        : ElfListType(GetNameListPtr(), 2, std::move(filter), std::move(sorter)) {
        FillElfListElements();
    }
    void OnElfListMsg(ElfListProcMsg message, std::int32_t) override { messages.push_back(message); }
    std::vector<std::string> Texts() const {
        std::vector<std::string> names;
        for (std::int32_t row = 0; row < GetTot(); ++row)
            names.emplace_back(std::string_view(CName(ElfListGetRecNum(*this, row)).GetName()));
        return names;
    }
    std::vector<ElfListProcMsg> messages;
};

TEST_F(Dictionary, FilteredListsFollowTheirElements) {
    Name("Abel", NameTypeType::Customer);
    Name("Ames", NameTypeType::Vendor);
    CName vale = Name("Vale", NameTypeType::Vendor);
    auto descending = std::make_unique<CSortBag>();
    InitializeSortBag(*descending, 2, ComponentType::Own, EdListTypeType::Names, 2, true);
    Rows rows(nullptr, std::move(descending));
    EXPECT_EQ(rows.Texts(), (std::vector<std::string>{"Vale", "Ames"}));
    rows.messages.clear();
    vale.SetName("Adams");
    ASSERT_TRUE(vale.WriteToDisk());
    EXPECT_EQ(rows.Texts(), (std::vector<std::string>{"Ames", "Adams"}));
    using enum ElfListProcMsg;
    EXPECT_EQ(rows.messages, (std::vector{BatchBegins, Moved, BatchEnds}));
}

}  // namespace
