// Filters on texts, document numbers, and serial and lot numbers.
#include "host/shell/preferences.h"
#include "host/windows/dialogs.h"
#include "ui/customise/filterkinds.h"
#include "ui/customise/internal/filterids.h"

using Util::TString;

namespace {

// The two texts of a filter; both empty when it is of another type.
std::pair<TString, TString> TextsOf(const CMemorizableFilter& filter, std::size_t maxLength) {
    // A null pointer here means another filter type, and the empty pair then clears the caller's
    // members.
    const auto* texts = dynamic_cast<const CStringMemorizableFilter*>(&filter);
    if (!texts) return {};
    // The two texts are cut separately, each to the full length.
    return {texts->first.LeftChars(maxLength), texts->second.LeftChars(maxLength)};
}

}  // namespace

CStringFilterUI::CStringFilterUI(FilterIdentity identity, short maxLength)
    : CFilterUI(std::move(identity)), maxLength_(maxLength) {}

bool CStringFilterUI::OnGetOffsets(SubFormTag* panel) {
    constexpr short kNarrowPanel = 3595, kNarrowField = 3596, kWidePanel = 3590, kWideField = 3591;
    constexpr short kWideFrom = 14;
    // A length of 13 still uses the narrow panel, 14 the wide one. The two panels have different
    // field ids, so the field is chosen by the same test.
    const bool isWide = maxLength_ >= kWideFrom;
    const short field = isWide ? kWideField : kNarrowField;
    if (!SubFormSetOffsets(panel, isWide ? kWidePanel : kNarrowPanel, {Field::Var(field, text_)}))
        return false;
    // The field is limited to the filter's own length, which may differ from what the panel sets.
    // Its handle can be fetched only after the panel has been set up.
    FOEditChangeMaxLen(FormMgrGetObjHandle(SubFormGetFormMgr(panel), field), maxLength_);
    return true;
}

void CStringFilterUI::ReadFromMemorizableFilter(const CMemorizableFilter& filter) {
    // A filter that is not a text leaves text_ empty.
    text_ = TextsOf(filter, std::size_t(maxLength_)).first;
}

void CStringFilterUI::AddMemFiltersToMemBag(CMemorizableFilterBag& filters) {
    filters.Add(MakeFilter<CStringMemorizableFilter>(text_));
}

// ---- From one number to another

CStringRangeFilterUI::CStringRangeFilterUI(FilterIdentity identity, short maxLength)
    : CFilterUI(std::move(identity)), maxLength_(maxLength) {}

bool CStringRangeFilterUI::OnGetOffsets(SubFormTag* panel) {
    constexpr short kPanel = 3580, kLow = 3581, kHigh = 3582, kLengthOfFields = 20;
    constexpr int kMustNotHappen = 1422, kDetail = 10000;
    // The panel is made for numbers of 20 characters. Any other length is reported as an error,
    // and panel 0 is then requested instead.
    const bool fits = maxLength_ == kLengthOfFields;
    if (!fits) ErrorHandler(kMustNotHappen, kDetail);
    return SubFormSetOffsets(panel, fits ? kPanel : short(0),
                             {Field::Var(kLow, low_), Field::Var(kHigh, high_)});
}

void CStringRangeFilterUI::ReadFromMemorizableFilter(const CMemorizableFilter& filter) {
    // Both ends are replaced together, so an old upper end cannot remain beside a new lower one.
    std::tie(low_, high_) = TextsOf(filter, std::size_t(maxLength_));
}

// From the lower number to the higher; one number alone stands first.
void CStringRangeFilterUI::AddMemFiltersToMemBag(CMemorizableFilterBag& filters) {
    // The ends are swapped in two cases: only the second is filled, or both are and the first
    // sorts after the second. An empty first and "7" are stored as "7" and empty. The members stay
    // as typed.
    const bool isTurned = !high_.IsEmpty() && (low_.IsEmpty() || DocCompare(low_, high_) > 0);
    filters.Add(isTurned ? MakeFilter<CStringMemorizableFilter>(high_, low_)
                         : MakeFilter<CStringMemorizableFilter>(low_, high_));
}

TString CStringRangeFilterUI::BuildSettingString() {
    constexpr int kRangeTexts = 11600, kFromTo = 2;
    // A number standing alone is shown as it is, without the words for a range.
    if (high_.IsEmpty()) return low_;
    return Util::FormatText(GetWZWinString(kRangeTexts, kFromTo).c_str(), low_, high_);
}

// ---- Serial and lot numbers

namespace {

constexpr std::size_t kLongestNumber = 40;
// The choice buttons have consecutive ids, which the loop in OnGetOffsets and the sum of
// kFirstChoice and a choice rely on.
enum SerialObject : short { kFirstChoice = 3661, kLastChoice = 3664, kNumber = 3665 };
constexpr int kChoiceTexts = 14591;  // entries from 1

std::vector<TString> NumbersIn(const TString& text) {
    constexpr int kSeparators = 14586;
    // The separators come from a string resource, so that resource decides what counts as one
    // number and what as several.
    return text.Tokenize(GetIndStringC(GetTxnFormInstance(), kSeparators, 1).c_str());
}

void DisplayTextInputErrorMsg(bool areSeveral) {
    constexpr int kWarnings = 2003, kLongSerial = 2764, kLongLot = 2771, kOneSerial = 2772, kOneLot = 2773;
    const bool isSerial = PrefsTag::Current().GetSerialNumberTracking();
    // Two questions pick one of four warnings: serial or lot numbers, and several numbers or one
    // that is too long.
    const int onlyOne = isSerial ? kOneSerial : kOneLot, tooLong = isSerial ? kLongSerial : kLongLot;
    WZWarnMsgO3({GetWZWinInstance(), kWarnings, areSeveral ? onlyOne : tooLong});
}

}  // namespace

// A refusal also shows the warning, so call this only where a message is acceptable. An empty text
// passes, as does one number of 40 characters; one of 41 or two numbers are refused.
bool CSerialNumberFilterUI::ValidateSerialNumber(const TString& text) {
    const std::vector<TString> numbers = NumbersIn(text);
    if (numbers.empty() || (numbers.size() == 1 && numbers.front().CharCount() <= kLongestNumber))
        return true;
    DisplayTextInputErrorMsg(numbers.size() > 1);
    return false;
}

// One number is returned without the separators around it. Several are returned unchanged, not
// shortened to the first.
TString CSerialNumberFilterUI::ExtractSerialNumber(const TString& text) {
    const std::vector<TString> numbers = NumbersIn(text);
    if (numbers.empty()) return {};
    return numbers.size() == 1 ? numbers.front() : text;
}

bool CSerialNumberFilterUI::OnGetOffsets(SubFormTag* panel) {
    constexpr short kPanel = 3660;
    std::vector<Field> fields = {Field::Var(kNumber, number_)};
    for (short button = kFirstChoice; button <= kLastChoice; ++button)
        fields.push_back(Field::Var(button, choice_));
    if (!SubFormSetOffsets(panel, kPanel, std::move(fields))) return false;
    FormMgrTag* manager = SubFormGetFormMgr(panel);
    // Only these three buttons take their titles from the string list, whose entries start one
    // above the choice. The button for a typed number keeps the title it has on the panel.
    for (const int choice : {kAnyLine, kWithoutNumber, kWithNumber})
        FormMgrSetObjTitle(manager, short(kFirstChoice + choice), GetWZWinString(kChoiceTexts, choice + 1));
    EnableFilterObject(manager, kNumber, choice_ == kTypedNumber);
    return true;
}

void CSerialNumberFilterUI::OnFldDataChanged(SubFormTag* panel, short objectId) {
    EnableFilterObject(SubFormGetFormMgr(panel), kNumber, choice_ == kTypedNumber);
    CFilterUI::OnFldDataChanged(panel, objectId);
}

bool CSerialNumberFilterUI::OnFldValidate(SubFormTag*, short objectId, const FieldValue& value) {
    const auto* typed = std::get_if<TString>(&value);
    // Text is checked only in the number field, and only while a choice from kTypedNumber upwards
    // is set. Everything else passes without a warning.
    return objectId != kNumber || choice_ < kTypedNumber || !typed || ValidateSerialNumber(*typed);
}

void CSerialNumberFilterUI::MakeInactive() {
    choice_ = kAnyLine;
    number_.Empty();
}

// The second text is the choice, as a digit.
void CSerialNumberFilterUI::ReadFromMemorizableFilter(const CMemorizableFilter& filter) {
    const auto [number, digit] = TextsOf(filter, kLongestNumber);
    // Only a text of exactly one character is read as a choice, so "2" gives 2, while an empty or
    // longer text means any line.
    const int choice = digit.Length() == 1 ? digit[0] - '0' : kAnyLine;
    number_ = number;
    // The range is tested before the cast, so a character that is not a digit, such as "x" with
    // 120 - 48 = 72, also falls back to any line.
    choice_ = choice >= kAnyLine && choice <= kGivenNumber ? Choice(choice) : kAnyLine;
}

void CSerialNumberFilterUI::AddMemFiltersToMemBag(CMemorizableFilterBag& filters) {
    // A number that fails the check adds nothing to the bag, and the user sees the warning.
    if (!ValidateSerialNumber(number_)) return;
    filters.Add(
        MakeFilter<CStringMemorizableFilter>(ExtractSerialNumber(number_), Util::FormatText("%d", choice_)));
}

TString CSerialNumberFilterUI::BuildSettingString() {
    if (choice_ < kTypedNumber) return GetWZWinString(kChoiceTexts, choice_ + 1);
    // Building the text also tidies the member: the separators around a single number go, and the
    // rest is cut to 40 characters, as it is on reading.
    number_ = ExtractSerialNumber(number_).LeftChars(kLongestNumber);
    return number_;
}
