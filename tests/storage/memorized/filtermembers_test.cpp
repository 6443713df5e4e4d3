#include "host/criteria/filtercatalog.h"
#include "host/criteria/internal/filterfields.h"
#include "tests/storage/memorized/memorizing.h"

namespace {

// All members of the filter, in order. The compiler refuses a list that lacks one.
#define FILTER_MEMBERS                                                                                      \
    critAccount, critAccount2, critName, critOtherName, critJob, critJobCost, critPrefVendor,               \
        critLinkVendor, critTaxVendor, critTaxItem, critItem, critPayItem, critClass, critShip, critTerms,  \
        critPayMeth, critCustType, critVendType, critJobType, critRep, critStyle, critTaxable,              \
        critWorkersComp, critCurrency, critSite, critCategory, dateCrit, dueDateCrit, enteredDateCrit,      \
        paidThruDateCrit, agingDateCrit, shipDateCrit, lastSellDateCrit, linkDateCrit, critReconFrom,       \
        critReconTo, agingDate, calcOpenBalances, critAmount, critAmountTo, critExtraA, critExtraB,         \
        critForeignAmount, critDaysPastDue, critDaysPastDueMode, critDocFrom, critDocTo, critMemo, critFOB, \
        critPONum, critSONum, critCheckNum, critOther1, critOther2, critNameText, custFieldData,            \
        critSerialItem, critSerialKind, critSerialOrLot, critTransFrom, critTransTo, critTaxLine,           \
        categoryKZ, view, critItemSide, critAgingSwitch, critPrinted, critCleared, critBillingSel,          \
        critSwitch1, critSwitch2, critSwitch3, critSwitch4, critSwitch5, critSwitch6, critSwitch7,          \
        critOpenOnly, critOpenSales, critAdjSwitch, critMissingChecks, critEstimateActive, critForeignOnly, \
        nameTypeKZ, payeeKZ, multipleTaxesOnly, critSalesTax, critSalesTaxLiability, critIncluded1099,      \
        critExcluded1099, critAuditTrail, critAuditActions, critGains, critVendorSideOrders,                \
        critPayrollState, keepAxisSwitch, allPayItems, critReady, rootOnly, turnoverDays, turnoverRatio,    \
        qtySold, itemCost, itemPrice, linkNumbers, critLinkedSO, critLinkedPO, pAuxReportData
#define AS_TEXT(...) #__VA_ARGS__
#define TEXT_OF(...) AS_TEXT(__VA_ARGS__)

const std::vector<TString>& MemberNames() {
    static const std::vector<TString> names = TString(TEXT_OF(FILTER_MEMBERS)).Tokenize(", ");
    return names;
}

// Gives a member another value that users can choose.
struct Change {
    void operator()(EdListCritTag& list) const { EdListCritSetOne(list, 1); }
    void operator()(DateCritTag& dates) const { dates = {13, 1, Day("2024-01-01"), Day("2024-01-31")}; }
    void operator()(DateType32& date) const { date = Day("2024-01-31"); }
    void operator()(BalType& amount) const { amount = 10_usd; }
    void operator()(AmountRange& range) const { range = {1_usd, 2_usd, std::uint8_t(FilterMode::Between)}; }
    void operator()(ShortRange& range) const { range = {3, 30, std::uint8_t(FilterMode::Between)}; }
    void operator()(TString& text) const { text = "é1"; }
    void operator()(TViewBitset& types) const { types = TViewBitset(TViewType::Invoice); }
    void operator()(std::shared_ptr<AuxReportData>& wishes) const {
        wishes = std::make_shared<AuxReportData>();
    }
    template <std::size_t count>
    void operator()(std::array<TString, count>& texts) const {
        for (std::size_t i = 0; i < count; ++i) texts[i] = std::to_string(i);
    }
    template <std::integral Number>
    void operator()(Number& number) const {
        number = number == 1 ? 0 : 1;
    }
};

void ChangeMember(TCritEditTag& filter, std::size_t wanted) {
    auto& [FILTER_MEMBERS] = filter;
    std::size_t place = 0;
    const auto each = [&](auto&... members) { ((place++ == wanted ? Change()(members) : void()), ...); };
    each(FILTER_MEMBERS);
}

}  // namespace

TEST(FilterMembers, AreComparedJoinedAndMemorized) {
    Shop company;
    company.Prefer({{"UseMultiCurrency", "1"},
                    {"Inventory", "1"},
                    {"ActivateCategoriesPrefVal", "1"},
                    {"SalesOrderEnableFlag", "1"},
                    {"SOPOLinkingEnabled", "1"},
                    {"IsItemProfitDetailEnhancementEnabled", "1"},
                    {"MultiSite", "1"}});
    const std::map<TString, const char*> notCompared = {{"pAuxReportData", "a wish for the creation alone"}};
    constexpr const char *kOfType = "of the report type",
                         *kOfReport = "the report's own dates take its place",
                         *kWorkedOut = "worked out whenever the report is generated",
                         *kUnset = "nobody sets it";
    const std::map<TString, const char*> notMemorized = {
        {"dateCrit", kOfReport},
        {"enteredDateCrit", kOfReport},
        {"paidThruDateCrit", kOfReport},
        {"agingDate", kWorkedOut},
        {"calcOpenBalances", kWorkedOut},
        {"critVendorSideOrders", kOfType},
        {"rootOnly", kOfType},
        {"critGains", "of the report type; only drill-downs store it"},
        {"critPayrollState", "payroll reports cannot be opened"},
        {"keepAxisSwitch", kUnset},
        {"allPayItems", kUnset}};
    ShownReport report(rpt::kCustomDetail);
    const TCritEditTag standard = report.report->critEdit;
    for (std::size_t i = 0; i < MemberNames().size(); ++i) {
        const TString& member = MemberNames()[i];
        SCOPED_TRACE(member.c_str());
        TCritEditTag changed;
        ChangeMember(changed, i);
        EXPECT_EQ(changed == TCritEditTag(), notCompared.contains(member));
        EXPECT_TRUE(*TCritEditAnd(TCritEditTag(), changed) == changed);

        TCritEditTag& filter = report.report->critEdit;
        filter = standard;
        ChangeMember(filter, i);
        const MessageCollector said;
        const OwnedReport again = ReportFrom(ImageOf(report.report));
        ASSERT_TRUE(again) << Said(said);
        EXPECT_EQ(again->critEdit == filter, !notMemorized.contains(member));
    }
}

TEST(FilterMembers, ComeBackWithEveryChoiceThatIsOffered) {
    const Shop company;
    const ShownReport report(rpt::kCustomDetail);
    TCritEditTag& filter = report.report->critEdit;
    CTCritEditDictionary offered;
    offered.SetDictEntries();
    int choices = 0;
    for (const CritFilterEntry& entry : offered.Entries()) {
        const auto field =
            std::ranges::find(criteria::FilterFields(), entry.field, &criteria::FilterField::number);
        if (field == criteria::FilterFields().end() || entry.choices.empty() ||
            entry.kind == FilterKind::TypePick)
            continue;
        for (const auto& [id, text] : entry.choices) {
            const CCharMemorizableFilter choice(ComponentType::Own, entry.field,
                                                std::int8_t(id - entry.idsFromOne));
            field->Write(filter, &choice);
            const OwnedReport again = ReportFrom(ImageOf(report.report));
            EXPECT_TRUE(again && again->critEdit == filter) << entry.name.c_str() << ": " << text.c_str();
            ++choices;
        }
        field->Write(filter, nullptr);
    }
    EXPECT_GT(choices, 20);
}
