// The calendar's words in the lists of date ranges: "This Fiscal Year", "Last Tax Quarter".
#include "engine/axes/dateutils.h"
#include "host/lists/eldictionary.h"

namespace {

struct CalendarTexts {
    CalendarTypeTag calendar;
    int block;  // date ranges in its words
    int word;   // of the host's block below
};
constexpr CalendarTexts kCalendars[] = {
    {kCalendarYear, 12301, 4}, {kTaxYear, 12302, 5}, {kExpiryDates, 12305, 3}, {CalendarTypeTag(2), 0, 3}};
constexpr CalendarTexts kFiscalTexts = {kFiscalYear, 12300, 3};

// "Quarter" and "Year", then the words that go in front of them.
constexpr int kWords = 12200;
constexpr int kPlacesOfWord[] = {2, 1};

const CalendarTexts& TextsOf(CalendarTypeTag calendar) {
    const auto found = std::ranges::find(kCalendars, calendar, &CalendarTexts::calendar);
    return found == std::end(kCalendars) ? kFiscalTexts : *found;
}

TString Word(int entry) { return GetWZWinString(kWords, entry); }

}  // namespace

void GetCalendarTypeString(CalendarTypeTag calendar, short range, TString& text) {
    text = GetIndStringC(HINSTANCE::Engine, TextsOf(calendar).block, range);
}

void SetCalendarTypeString(PickListTag* list, CalendarTypeTag calendar) {
    for (PickItem& item : list->items) GetCalendarTypeString(calendar, short(item.id), item.text);
}

void InsertCalendarTypeString(PickListTag* list, CalendarTypeTag calendar) {
    const TString word = Word(TextsOf(calendar).word);
    for (PickItem& item : list->items)
        for (const int place : kPlacesOfWord)
            if (const TString needle = Word(place); item.text.ReplaceFirst(needle, word + needle)) break;
}

void ChangeCalendarTypeString(PickListTag* list, CalendarTypeTag from, CalendarTypeTag to) {
    const TString before = Word(TextsOf(from).word), after = Word(TextsOf(to).word);
    for (PickItem& item : list->items) item.text.ReplaceFirst(before, after);
}

PickListPtr RptUtilGetPickHandle(short id) { return PickListLoadResource(id); }
PickListPtr RptUtilGetPickIDHandle(short id) { return PickListIDLoadResource(id); }

PickListPtr RptUtilGetCustomFieldPickHandle(const CustomFieldsDataType& field) {
    constexpr std::int32_t kOneOfTheChoices = 1, kTextWithProposals = 2;
    if (field.GetTypeId() != kOneOfTheChoices && field.GetTypeId() != kTextWithProposals) return nullptr;
    PickListPtr list = PickListNew();
    PickListAddItem(*list, 0, "All");
    for (const TString& choice : field.GetChoices())
        PickListAddItem(*list, std::int32_t(list->items.size()), choice);
    return list;
}
