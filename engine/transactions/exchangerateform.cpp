#include "engine/transactions/exchangerateform.h"

#include "host/business/exchangerates.h"
#include "host/forms/rowlist.h"
#include "host/foundation/rates.h"
#include "host/shell/preferences.h"
#include "host/windows/messages.h"

namespace {

constexpr short kForm = 1016, kDate = 1019, kRates = 1024, kWhichRates = 1028, kHowEntered = 1029;
constexpr std::int32_t kNoRate = std::int32_t(0x8004054C);

// What a cell of the table shows and changes.
class RateCell {
public:
    explicit RateCell(float& itsRate) : rate_(itsRate) {}
    float Get() const { return rate_; }
    std::int32_t Validate(const float& rate) const { return rate > 0 ? 0 : kNoRate; }
    std::int32_t Set(const float& rate, const CBFunctor0&) {
        if (Validate(rate) == 0) rate_ = rate;
        return Validate(rate);
    }

private:
    float& rate_;
};

struct RateRecord : TableRecord {
    TString currency;
    std::optional<RateCell> rate;
};

struct RatesForm {
    CExchangeRateForm& owner;
    std::map<int, float>& rates;
    bool okTitle;
    TableTag* table = nullptr;

    std::int32_t SetDate(const DateType32& date, const CBFunctor0&) { return owner.SetAsOfDate(date); }
    std::int32_t ValidateDate(const DateType32& date) const { return owner.ValidateAsOfDate(date); }
    DateType32 GetDate() const { return owner.GetAsOfDate(); }
};

// The table's procedure has no room for an object; only one such form is open, as it is modal.
RatesForm* openForm = nullptr;

void SetTitles(FormWinTag* form) {
    constexpr int kTexts = 1030, kWhich = 1022, kHow = 1023;
    TString home = PrefsTag::Current().GetHomeCurrency().GetCode();
    if (!Util::Ops::Verify(!home.IsEmpty(), "!homeCurrencyCodeString.IsEmpty()")) home = "USD";
    const auto text = [&](int entry) {
        return ParamString(GetIndStringC(HINSTANCE::Engine, kTexts, entry), {home});
    };
    if (openForm->okTitle) FormWinSetObjTitle(form, kFormOk, "OK");
    FormWinSetObjTitle(form, kWhichRates, text(kWhich));
    FormWinSetObjTitle(form, kHowEntered, text(kHow));
}

std::int64_t RatesFormProc(FormWinTag* form, FormEventType event, FormObjTag*, short objectId, std::int64_t,
                           std::int64_t) {
    if (event == kFormCreated) SetTitles(form);
    if (event == kObjChanged && objectId == kDate) {
        openForm->owner.LoadRates();
        TableReinit(openForm->table);
    }
    return 0;
}

void FillRateRow(RateRecord& record, std::int64_t row) {
    const auto& [currency, rate] = *std::next(openForm->rates.begin(), std::ptrdiff_t(row));
    const CCurrency element(currency);
    record.currency = element.GetName() + " (" + element.GetCode() + ")";
    record.rate.emplace(openForm->rates[currency]);
    record.fields.push_back(BindVariable(record.currency));
    record.fields.push_back(std::make_unique<FOBinder<float>>(
        CBFunctor2wRet<const float&, CBFunctor0, std::int32_t>(&*record.rate, &RateCell::Set),
        CBFunctor0wRet<float>(&*record.rate, &RateCell::Get),
        CBFunctor1wRet<const float&, std::int32_t>(&*record.rate, &RateCell::Validate)));
}

std::int64_t RatesTableProc(TableTag* table, FormEventType event, std::int64_t p1, std::int64_t p2) {
    openForm->table = table;
    switch (event) {
        case kTableNewRecord:
            return RecordParam(static_cast<TableRecord*>(new RateRecord));
        case kTableRowCount:
            return std::int64_t(openForm->rates.size());
        case kTableFill:
            FillRateRow(static_cast<RateRecord&>(*ParamRecord<TableRecord>(p2)), p1);
            return 0;
        case kTableRowValid:
            return 1;
        default:
            return 0;
    }
}

}  // namespace

CExchangeRateForm::CExchangeRateForm() : CExchangeRateForm(GetSystemDate()) {}

CExchangeRateForm::CExchangeRateForm(DateType32 asOf) {
    SetAsOfDate(asOf);
    LoadRates();
}

CExchangeRateForm::~CExchangeRateForm() = default;

void CExchangeRateForm::LoadRates() {
    for (const std::int32_t record : GetAccntListPtr()->GetIndex()) {
        const CAccnt account(record);
        if (!account.IsValid() || !account.IsForeignCurrency()) continue;
        const std::int32_t currency = account.GetCurrency().GetRecNum();
        rates_[currency] = GetLatestNumericExchangeRateForCurrency(currency, asOfDate_);
    }
}

short CExchangeRateForm::ShowModal(bool okTitle) {
    RatesForm state{*this, rates_, okTitle};
    openForm = &state;
    short result = kFormCancel;
    FormOptions options;
    options.proc = RatesFormProc;
    options.result = &result;
    options.fields = {
        Field::Bind(
            kDate,
            std::make_unique<FOBinder<DateType32>>(
                CBFunctor2wRet<const DateType32&, CBFunctor0, std::int32_t>(&state, &RatesForm::SetDate),
                CBFunctor0wRet<DateType32>(&state, &RatesForm::GetDate),
                CBFunctor1wRet<const DateType32&, std::int32_t>(&state, &RatesForm::ValidateDate))),
        Field::Table(kRates, RatesTableProc)};
    FormWinCreate(HINSTANCE::Engine, kForm, std::move(options));
    openForm = nullptr;
    return result;
}

float CExchangeRateForm::GetRate(int currency) {
    const CCurrency element(currency);
    if (!element.IsValid() || element.IsHomeCurrency()) return 1;
    const auto [rate, isNew] = rates_.try_emplace(currency, 1.0f);
    if (isNew) rate->second = GetLatestNumericExchangeRateForCurrency(currency, asOfDate_);
    return rate->second;
}

void CExchangeRateForm::GetRatesText(TString& text) const {
    text = "Rates: ";
    for (const auto& [currency, rate] : rates_)
        text += CCurrency(currency).GetCode() + " " + Rate2String(rate) + "; ";
}

void CExchangeRateForm::CopyFrom(const CExchangeRateForm& other) {
    SetAsOfDate(other.asOfDate_);
    for (const auto& [currency, rate] : other.rates_) {
        const auto own = rates_.find(currency);
        if (own != rates_.end())
            own->second = rate;
        else
            GetRate(currency);
    }
}

bool CExchangeRateForm::IsEqual(const CExchangeRateForm& other) const { return rates_ == other.rates_; }
DateType32 CExchangeRateForm::GetAsOfDate() const { return asOfDate_; }

std::int32_t CExchangeRateForm::SetAsOfDate(DateType32 date) {
    const std::int32_t status = ValidateAsOfDate(date);
    if (status == 0) asOfDate_ = date;
    return status;
}

std::int32_t CExchangeRateForm::ValidateAsOfDate(DateType32 date) const {
    return !date.IsZero() && LegalDate(date) ? 0 : E_FAIL;
}
