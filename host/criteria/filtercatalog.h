#pragma once
#include "host/criteria/memfilters.h"
enum class FilterKind {
    Account,
    Amount,
    BillingPick,
    CharPick,
    LongPick,
    TypePick,
    StringPick,
    Date,
    List,
    ListActive,
    OneCustomer,
    PlainSite,
    BinSite,
    ShortRange,
    Text,
    TextRange,
    SerialNumber,
    ZeroQuantity,
    InactiveItems,
    Label
};
struct CritFilterEntry {
    FilterKind kind;
    ComponentType component = ComponentType::Own;
    std::int32_t field;
    std::int32_t field2 = 0;  // Account: second key, 9
    // name: unique in a dictionary, capital first, at most 29 characters
    Util::TString name, help, helpId;
    EdListTypeType list{};
    std::uint16_t listOption = 0;
    // picks
    std::vector<std::pair<std::int32_t, Util::TString>> choices;
    bool idsFromOne = false;
    std::int16_t inactive = 0;
    std::int16_t maxLength = 0, datePickId = 1514;
    // ZeroQuantity, InactiveItems
    bool initial = false;
    int zeroKind = 0;
    bool binsShown = false, binsHidden = false, onlyChildren = false;  // BinSite
};
struct IFilterElementSink {
    virtual ~IFilterElementSink() = default;
    virtual void AddFilterElement(const CritFilterEntry&) = 0;
};

enum class FilterDictionary {
    General,
    NoSerial,
    NoSiteNoSerial,
    CategoryNoSerial,
    CategoryNoSiteNoSerial,
    CustomTxnDetail,
    InventorySiteLabel,
    // in the order of the table below
    TxnBySerialOrLot,
    ExpDateNoSite,
    Prepayment,
    TurnOver,
    SOPOLink,
    State,
    ItemProfit,
    Trip,
    Time
};
class CBaseTCritEditDictionary {  // make, configure, SetDictEntries, hand over, destroy
public:
    explicit CBaseTCritEditDictionary(FilterDictionary);
    virtual ~CBaseTCritEditDictionary();
    void SetDatePickID(std::int16_t id);  // of the filter "Date"
    void SetIsHideZeroQOHSelected(bool);
    void SetIsHideZeroReorderQtySelected(bool);
    void SetIsShowInactiveInvItemSelected(bool);
    // kind of the filter "Name"
    void SetOnlyOneCustomerAllowedOnFilter();
    void SetShowActiveFilterForName();
    // kind and start of "Inventory Site"
    void SetShouldUseRSBFilters(bool);
    void SetIsRSBShownOnFilter(bool);
    void SetIsOnlyChildrenSelected(bool);
    void SetIsRSBFilterSelectionHidden(bool);
    void SetDictEntries();  // builds the entries for this company's features
    const std::vector<CritFilterEntry>& Entries() const;
};
template <FilterDictionary D>
struct TFilterDictionary : CBaseTCritEditDictionary {
    TFilterDictionary() : CBaseTCritEditDictionary(D) {}
};
using CTCritEditDictionary = TFilterDictionary<FilterDictionary::General>;
using CNoSerialCritEditDictionary = TFilterDictionary<FilterDictionary::NoSerial>;
using CNoSiteNoSerialCritEditDictionary = TFilterDictionary<FilterDictionary::NoSiteNoSerial>;
using CCategoryNoSerialCritEditDictionary = TFilterDictionary<FilterDictionary::CategoryNoSerial>;
using CCategoryNoSiteNoSerialCritEditDictionary = TFilterDictionary<FilterDictionary::CategoryNoSiteNoSerial>;
using CCustomTxnDetailCritEditDictionary = TFilterDictionary<FilterDictionary::CustomTxnDetail>;
using CInventorySiteLabelCritEditDictionary = TFilterDictionary<FilterDictionary::InventorySiteLabel>;
using CTxnBySerialOrLotCritEditDictionary = TFilterDictionary<FilterDictionary::TxnBySerialOrLot>;
using CExpDateNoSiteCritEditDictionary = TFilterDictionary<FilterDictionary::ExpDateNoSite>;
using CPrepaymentDictionary = TFilterDictionary<FilterDictionary::Prepayment>;
using CTurnOverReportCritEditDictionary = TFilterDictionary<FilterDictionary::TurnOver>;
using CSOPOLinkReportCritEditDictionary = TFilterDictionary<FilterDictionary::SOPOLink>;
using CStateReportCritEditDictionary = TFilterDictionary<FilterDictionary::State>;
using CItemProfitCritEditDictionary = TFilterDictionary<FilterDictionary::ItemProfit>;
using CTActCritEditDictionary = TFilterDictionary<FilterDictionary::Time>;
struct CTripCriteriaDictionary : CBaseTCritEditDictionary {
    explicit CTripCriteriaDictionary(std::uint32_t reportType);
};
void AddTargetFilterUIs(IFilterElementSink&, const CBaseTCritEditDictionary&);  // also for trips
void AddTimeFilterUIs(IFilterElementSink&, const CTActCritEditDictionary&);
// list reports
void AddELDictFilterUIs(IFilterElementSink&, const CElDictionary&, std::int32_t subtype);
