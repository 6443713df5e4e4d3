// Which filters each kind of report offers, and what each is called.
//
// The engine has the filter elements of the Filters page; it passes a sink that makes the element of an
// entry's kind. A dictionary is made, configured, filled with SetDictEntries, handed over and destroyed.
#pragma once
#include "host/criteria/memfilters.h"

enum class FilterKind {
    Account,  // with the detail choices of split transactions
    Amount,
    BillingPick,
    CharPick,
    LongPick,
    TypePick,
    StringPick,
    Date,
    List,
    ListActive,   // with a choice of active and inactive elements
    OneCustomer,  // exactly one may be chosen
    Vendor,       // of the names
    PlainSite,
    BinSite,
    ShortRange,
    Text,
    TextRange,
    SerialNumber,
    ZeroQuantity,
    InactiveItems,
    Label  // shown, not to be changed
};

struct CritFilterEntry {
    FilterKind kind{};
    ComponentType component = ComponentType::Own;
    std::int32_t field = 0;
    std::int32_t field2 = 0;  // Account: the second key
    Util::TString name;       // unique in a dictionary, capital first, at most 29 characters
    Util::TString help;
    Util::TString helpId;
    EdListTypeType list{};  // of selections
    std::uint16_t listOption = 0;
    std::vector<std::pair<std::int32_t, Util::TString>> choices;  // of picks
    std::int16_t pickListId = 0;                                  // whose items follow the choices; 0: none
    bool idsFromOne = false;                                      // the stored value is the choice less one
    std::int16_t inactive = 0;                                    // the choice that restricts nothing
    std::int16_t maxLength = 0;                                   // characters of texts
    std::int16_t datePickId = 1514;
    bool initial = false;    // ZeroQuantity, InactiveItems
    int zeroKind = 0;        // 0 quantity on hand, 1 reorder need
    bool binsShown = false;  // BinSite
    bool binsHidden = false;
    bool onlyChildren = false;
};

struct IFilterElementSink {
    virtual ~IFilterElementSink() = default;
    virtual void AddFilterElement(const CritFilterEntry& entry) = 0;
};

enum class FilterDictionary {
    General,
    NoSerial,
    NoSiteNoSerial,
    CategoryNoSerial,
    CategoryNoSiteNoSerial,
    CustomTxnDetail,
    InventorySiteLabel,
    TxnBySerialOrLot,
    ExpDateNoSite,
    Prepayment,
    TurnOver,
    SOPOLink,
    State,
    ItemProfit,
    Trip,
    Time,
    StockLots
};

class CBaseTCritEditDictionary {
public:
    explicit CBaseTCritEditDictionary(FilterDictionary offered);
    virtual ~CBaseTCritEditDictionary();
    void SetDatePickID(std::int16_t id) { datePickId_ = id; }  // of the filter "Date"
    void SetIsHideZeroQOHSelected(bool on) { hidesZeroQuantity_ = on; }
    void SetIsHideZeroReorderQtySelected(bool on) { hidesZeroReorder_ = on; }
    void SetIsShowInactiveInvItemSelected(bool on) { showsInactiveItems_ = on; }
    void SetOnlyOneCustomerAllowedOnFilter() { nameKind_ = FilterKind::OneCustomer; }
    void SetShowActiveFilterForName() { nameKind_ = FilterKind::ListActive; }
    void SetShouldUseRSBFilters(bool on) { usesBins_ = on; }
    void SetIsRSBShownOnFilter(bool on) { binsShown_ = on; }
    void SetIsOnlyChildrenSelected(bool on) { onlyChildren_ = on; }
    void SetIsRSBFilterSelectionHidden(bool on) { binsHidden_ = on; }
    // Builds the entries for this company's features, and those of filters in force: they count whether the
    // company still uses their feature or not, and somebody has to see and remove them.
    void SetDictEntries(const CMemorizableFilterBag& inForce = {});
    const std::vector<CritFilterEntry>& Entries() const { return entries_; }

private:
    void Configure(CritFilterEntry& entry) const;

    FilterDictionary offered_;
    std::int16_t datePickId_ = 1514;
    FilterKind nameKind_ = FilterKind::List;
    bool hidesZeroQuantity_ = false;
    bool hidesZeroReorder_ = false;
    bool showsInactiveItems_ = false;
    bool usesBins_ = false;
    bool binsShown_ = false;
    bool binsHidden_ = false;
    bool onlyChildren_ = false;
    std::vector<CritFilterEntry> entries_;
};

template <FilterDictionary D>
struct TFilterDictionary : CBaseTCritEditDictionary {
    TFilterDictionary() : CBaseTCritEditDictionary(D) {}
};
using CTCritEditDictionary = TFilterDictionary<FilterDictionary::General>;
using CNoSerialCritEditDictionary = TFilterDictionary<FilterDictionary::NoSerial>;
using CTxnBySerialOrLotCritEditDictionary = TFilterDictionary<FilterDictionary::TxnBySerialOrLot>;
using CStateReportCritEditDictionary = TFilterDictionary<FilterDictionary::State>;
using CTActCritEditDictionary = TFilterDictionary<FilterDictionary::Time>;
struct CTripCriteriaDictionary : CBaseTCritEditDictionary {
    explicit CTripCriteriaDictionary(std::uint32_t reportType);
};

void AddTargetFilterUIs(IFilterElementSink& sink,
                        const CBaseTCritEditDictionary& dictionary);  // also for trips
void AddTimeFilterUIs(IFilterElementSink& sink, const CTActCritEditDictionary& dictionary);
// List reports: one for each available field of the list's dictionary, and for each that a filter is in force
// on.
void AddELDictFilterUIs(IFilterElementSink& sink, const CElDictionary& dictionary, std::int32_t subtype,
                        const CMemorizableFilterBag& inForce = {});
