#include "engine/stock/serialnumbers.h"

#include "engine/report/axiskinds.h"
#include "engine/report/reportkeys.h"
#include "engine/stock/internal/stockcells.h"
#include "host/journal/inventory.h"
#include "host/journal/transwindow.h"

namespace {

constexpr short kForm = 1031, kItemField = 1032, kNumberField = 1033, kNumberLabel = 1034,
                kInactiveBox = 1035;
constexpr short kOneNumber = 4;  // kind of the filter, and of the list of numbers

int WidthOfNumbers() {
    const PrefsTag& prefs = PrefsTag::Current();
    const bool expire = prefs.GetExpirationDateTracking();
    if (prefs.GetLotNumberTracking()) return expire ? 500 : 350;
    if (prefs.GetSerialNumberTracking()) return expire ? 350 : 250;
    return 0;
}

}  // namespace

short TxnBySerialOrLotPreFilterForm::ShowModal(TCritEditTag* filter) {
    if (filter->critSerialItem >= 0) item_ = CItem(filter->critSerialItem);
    number_ = filter->critSerialOrLot;
    BuildSerialNumberDropDown();
    short result = kFormCancel;
    FormOptions options;
    options.proc = CFormIF::Proc;
    options.refCon = static_cast<CFormIF*>(this);
    options.result = &result;
    options.fields = {Field::Element(kItemField, item_), Field::Var(kInactiveBox, includeInactive_),
                      Field::Var(kNumberField, number_, numbers_)};
    FormWinCreate(HINSTANCE::Engine, kForm, std::move(options));
    if (result != kFormOk) return result;
    filter->critSerialItem = item_.GetRecNum();
    filter->critSerialKind = kOneNumber;
    filter->critSerialOrLot = number_;
    return result;
}

void TxnBySerialOrLotPreFilterForm::BuildSerialNumberDropDown() {
    PickListClear(*numbers_);
    SerialOrLotNumberComboBox(kOneNumber).PopulateDropdownForReport(item_, *numbers_);
}

bool TxnBySerialOrLotPreFilterForm::OnCreate(FormWinTag* form) {
    m_form = form;
    const TString word = PrefsTag::Current().GetSerialOrLotNumberStr();
    FormWinSetTitle(form, ParamString(FormWinGetTitle(form), {word}));
    FormWinSetObjTitle(form, kNumberLabel, word);
    OfferItems();
    EnableButtons();
    return true;
}

std::int64_t TxnBySerialOrLotPreFilterForm::OnFormEvent(FormEventType event, short object, std::int64_t,
                                                        std::int64_t) {
    if (event == kPickWidth && object == kNumberField) return WidthOfNumbers();
    if (event != kObjChanged) return 0;
    if (object == kInactiveBox) OfferItems();
    if (object == kItemField) {
        number_.Empty();
        BuildSerialNumberDropDown();
        FormWinRefreshObj(m_form, kNumberField);
    }
    EnableButtons();
    return 0;
}

void TxnBySerialOrLotPreFilterForm::OfferItems() {
    constexpr int kActiveStatus = 1;
    FormObjTag* field = FormWinGetObjHandle(m_form, kItemField);
    FOEditRemoveFilter(field);
    if (!includeInactive_)
        FOEditAddFilter(field, CLongMemorizableFilter(ComponentType::Own, kActiveStatus, 0).CreateFilter());
}

void TxnBySerialOrLotPreFilterForm::EnableButtons() {
    (item_.IsValid() ? FormWinEnableObj : FormWinDisableObj)(m_form, kNumberField);
    (item_.IsValid() && !number_.IsEmpty() ? FormWinEnableObj : FormWinDisableObj)(m_form, kFormOk);
}

std::unique_ptr<InvItemsWithSerialNumber> InvItemsWithSerialNumber::Create(ReportDefTag* report) {
    if (!report || !HasProperty(report, DDM::ReportKeyTag::StockNumbers)) return nullptr;
    return std::make_unique<InvItemsWithSerialNumber>(report);
}

bool InvItemsWithSerialNumber::FindInvItemsWithSerialNumber() {
    const bool bySite = report_->rowAxisType == axis::kItemsBySite;
    const bool bins = report_->bits3.Has(RptBit3::OnlyBins) && PrefsTag::Current().GetRSB();
    const auto found = ItemsWithLots(&report_->critEdit.critSite, bins, stock::LastDayOf(report_));
    held_.clear();
    if (!found) return false;
    for (const auto& [site, item] : *found) held_.emplace(bySite ? site : 0, item);
    return true;
}
