// The kinds of filter elements: ranges, dates, picks, selections on lists, texts and flags.
//
// Kinds that differ only in the type of their value share one template. CreateFilterUI makes the element for
// an entry of the host's catalogue of filters.
#pragma once
#include "host/criteria/filtercatalog.h"
#include "ui/customise/filterui.h"

// Never null.
std::unique_ptr<CFilterUI> CreateFilterUI(const CritFilterEntry& entry);

// Puts the element of every entry that it is given into a bag.
class FilterUIFactory : public IFilterElementSink {
public:
    explicit FilterUIFactory(CFilterUIBag& bag) : bag_(bag) {}
    void AddFilterElement(const CritFilterEntry& entry) override { bag_.Add(CreateFilterUI(entry)); }

private:
    CFilterUIBag& bag_;
};

// ---- Ranges: any value, one value, at most, at least; some filters also offer "between".

template <class T>
class TRangeFilterUI : public CFilterUI {
public:
    explicit TRangeFilterUI(FilterIdentity identity);
    bool OnGetOffsets(SubFormTag* panel) override;
    void OnFldDataChanged(SubFormTag* panel, short objectId) override;
    bool OnFldValidate(SubFormTag* panel, short objectId, const FieldValue& value) override;
    bool IsActive() const override { return mode_ != FilterMode::Any; }
    void MakeInactive() override;
    void ReadFromMemorizableFilter(const CMemorizableFilter& filter) override;
    void AddMemFiltersToMemBag(CMemorizableFilterBag& filters) override;

protected:
    Util::TString BuildSettingString() override;

private:
    bool OffersBetween() const;
    void EnableFields(FormMgrTag* manager) const;

    T value_, from_, to_;
    FilterMode mode_ = FilterMode::Any;
};
using CBalTypeFilterUI = TRangeFilterUI<BalType>;
using CLongRangeFilterUI = TRangeFilterUI<std::int32_t>;
using CShortRangeFilterUI = TRangeFilterUI<std::int16_t>;
using CTimeTypeFilterUI = TRangeFilterUI<TimeType>;

class CDateFilterUI : public CFilterUI {
public:
    static constexpr short kUsualRanges = 1514;

    using CFilterUI::CFilterUI;
    void SetDatePickID(short pickListId) { pickListId_ = pickListId; }
    // Whose years and quarters the ranges mean, until a filter that is read brings its own.
    void SetCalendarType(CalendarTypeTag calendar) { dates_.calendar = std::uint8_t(calendar); }
    const DateCritTag& GetDTMDateCrit() const { return dates_; }

    bool OnGetOffsets(SubFormTag* panel) override;
    void OnFldDataChanged(SubFormTag* panel, short objectId) override;
    bool IsActive() const override;
    void MakeInactive() override;  // expiry dates then say "All items", which counts as active
    void ReadFromMemorizableFilter(const CMemorizableFilter& filter) override;
    void AddMemFiltersToMemBag(CMemorizableFilterBag& filters) override;

protected:
    Util::TString BuildSettingString() override;

private:
    PickListPtr AllocDatePick() const;

    DateCritTag dates_, before_;
    short pickListId_ = kUsualRanges;
};

// ---- Picks: one item of a pick list. Three or four items numbered from 0 are shown as radio buttons.

template <class T>
class TPickFilterUI : public CFilterUI {
public:
    // idsFromOne: the memorizable filter holds the item's id less one.
    TPickFilterUI(FilterIdentity identity, PickListPtr pickList, bool idsFromOne);
    void SetInactiveSetting(T choice) { choice_ = inactive_ = choice; }

    bool OnGetOffsets(SubFormTag* panel) override;
    bool IsActive() const override { return choice_ != inactive_; }
    void MakeInactive() override { choice_ = inactive_; }
    void ReadFromMemorizableFilter(const CMemorizableFilter& filter) override;
    void AddMemFiltersToMemBag(CMemorizableFilterBag& filters) override;

protected:
    Util::TString BuildSettingString() override;
    [[nodiscard]] bool BindPickList(SubFormTag* panel);
    void AddChoice(CMemorizableFilterBag& filters, int choice) const;

    PickListPtr pickList_;
    T choice_ = 0;

private:
    [[nodiscard]] bool BindRadioButtons(SubFormTag* panel);

    T inactive_ = 0;
    int offset_;
};
using CCharPickFilterUI = TPickFilterUI<std::int8_t>;
using CShortPickFilterUI = TPickFilterUI<std::int16_t>;
using CLongPickFilterUI = TPickFilterUI<std::int32_t>;

// The stored value may carry "job costs only", which the user cannot set but which stays with his choice.
class CBillingCharPickFilterUI : public CCharPickFilterUI {
public:
    using CCharPickFilterUI::CCharPickFilterUI;
    bool IsActive() const override { return CCharPickFilterUI::IsActive() || jobCostsOnly_; }
    void MakeInactive() override;
    void ReadFromMemorizableFilter(const CMemorizableFilter& filter) override;
    void AddMemFiltersToMemBag(CMemorizableFilterBag& filters) override;

private:
    bool jobCostsOnly_ = false;
};

// Stores the text of the chosen item, not its number.
class CStringPickFilterUI : public CLongPickFilterUI {
public:
    CStringPickFilterUI(FilterIdentity identity, PickListPtr pickList, short maxLength);
    bool OnGetOffsets(SubFormTag* panel) override { return BindPickList(panel); }
    void ReadFromMemorizableFilter(const CMemorizableFilter& filter) override;  // no such item: inactive
    void AddMemFiltersToMemBag(CMemorizableFilterBag& filters) override;

private:
    std::size_t maxLength_;
};

// Transaction types: one, or several that are ticked in a form of their own. The single choices follow the
// heading of the pick list.
class CShortPickSelectedFilterUI : public CShortPickFilterUI {
public:
    static constexpr std::int16_t kSeveral = 32001;

    using CShortPickFilterUI::CShortPickFilterUI;
    bool OnGetOffsets(SubFormTag* panel) override;
    void OnButtonClick(SubFormTag* panel, short objectId) override { OnFldDataChanged(panel, objectId); }
    void OnFldDataChanged(SubFormTag* panel, short objectId) override;
    bool IsActive() const override { return choice_ != 0 || IsLocked(); }
    void ReadFromMemorizableFilter(const CMemorizableFilter& filter) override;
    void AddMemFiltersToMemBag(CMemorizableFilterBag& filters) override;

protected:
    Util::TString BuildSettingString() override;

private:
    void AdjustPickListForSecurity();  // leaves the types that the user may see
    void PickSelected(SubFormTag* panel);
    void Choose(const TViewBitset& types);

    TViewBitset chosen_;  // counts while the choice is kSeveral
    bool isAdjusted_ = false;
};

// ---- Selections on the company's lists

class CEdListFilterUI : public CFilterUI {
public:
    CEdListFilterUI(FilterIdentity identity, EdListTypeType listType, std::uint16_t listOption);
    EdListTypeType GeDTMEdListType() const { return selection_.listType; }
    const EdListCritTag& GetSelection() const { return selection_; }

    bool OnGetOffsets(SubFormTag* panel) override;
    bool IsActive() const override { return EdListCritIsActive(selection_); }
    void MakeInactive() override { EdListCritClear(selection_); }
    void ReadFromMemorizableFilter(const CMemorizableFilter& filter) override;
    void AddMemFiltersToMemBag(CMemorizableFilterBag& filters) override;

protected:
    Util::TString BuildSettingString() override { return EdListCritGetString(selection_); }

    EdListCritTag selection_;
};

// Offers no other names than those of vendors.
class CVendorFilterUI : public CEdListFilterUI {
public:
    using CEdListFilterUI::CEdListFilterUI;
    bool OnGetOffsets(SubFormTag* panel) override;
};

// Names; a group of them may be narrowed to its active or inactive members.
class CEdListActiveFilterUI : public CEdListFilterUI {
public:
    using CEdListFilterUI::CEdListFilterUI;
    bool OnGetOffsets(SubFormTag* panel) override;
    void OnFldDataChanged(SubFormTag* panel, short objectId) override;

private:
    bool Enable() const;  // a group is chosen
    void EnableChoices(FormMgrTag* manager) const;

    std::uint8_t remembered_ = 0;  // comes back with the next group
};

// A selection that can refuse a change and go back to what was accepted last.
class CCheckedEdListFilterUI : public CEdListFilterUI {
public:
    using CEdListFilterUI::CEdListFilterUI;
    void ReadFromMemorizableFilterBag(const CMemorizableFilterBag* filters) override;

protected:
    void Accept(SubFormTag* panel, short objectId);
    void Refuse(SubFormTag* panel, const Util::TString& warning);

private:
    EdListCritTag accepted_ = selection_;
};

class CEdListOnlyOneEntityAllowedOnFilterUI : public CCheckedEdListFilterUI {
public:
    using CCheckedEdListFilterUI::CCheckedEdListFilterUI;
    bool IsOnlyOneEntitySelected(int& recordNumber) const;  // else recordNumber is 0
};

class CEdListOnlyOneCustomerAllowedOnFilterUI : public CEdListOnlyOneEntityAllowedOnFilterUI {
public:
    using CEdListOnlyOneEntityAllowedOnFilterUI::CEdListOnlyOneEntityAllowedOnFilterUI;
    void OnFldDataChanged(SubFormTag* panel, short objectId) override;
};

// Sites of a company without bin locations.
class CNonRSBSiteFilterUI : public CEdListFilterUI {
public:
    CNonRSBSiteFilterUI(FilterIdentity identity, EdListTypeType listType, std::uint16_t listOption);
    bool OnGetOffsets(SubFormTag* panel) override;
};

struct BinChoices {
    bool rsbShown = false;              // bin locations are offered beside the sites
    bool hideRsbCheckBox = false;       // the user cannot change that
    bool onlyChildrenSelected = false;  // what is chosen are bins
};

// Sites or their bin locations, never both.
class CInvSiteRSBSelectableFilterUI : public CCheckedEdListFilterUI {
public:
    CInvSiteRSBSelectableFilterUI(FilterIdentity identity, EdListTypeType listType, std::uint16_t listOption,
                                  BinChoices bins);
    bool AreChildrenHidden() const { return binsHidden_; }
    bool GetIsOnlyChildrenSelected() const { return onlyBins_; }
    void HandleChildrenHiddenOnFilter(SubFormTag* panel, bool hidden);

    bool OnGetOffsets(SubFormTag* panel) override;
    void OnFldDataChanged(SubFormTag* panel, short objectId) override;

private:
    void OfferLevels(FormMgrTag* manager) const;

    bool binsHidden_, onlyBins_, hidesCheckBox_;
};

// Accounts: their own lines, all lines of the transactions that touch them, or those of these lines that go
// to certain other accounts. Lines' own accounts are kept under the first key, touched ones under the second.
class CAccountFilterUI : public CFilterUI {
public:
    CAccountFilterUI(FilterIdentity identity, ComponentType component2, std::int32_t fieldId2);
    const EdListCritTag& GetSelection() const { return accounts_; }

    bool OnGetOffsets(SubFormTag* panel) override;
    void OnFldDataChanged(SubFormTag* panel, short objectId) override;
    bool IsActive() const override;
    void MakeInactive() override;
    void ReadFromMemorizableFilterBag(const CMemorizableFilterBag* filters) override;
    void ReadFromMemorizableFilter(const CMemorizableFilter& filter) override;  // an internal error
    void AddMemFiltersToMemBag(CMemorizableFilterBag& filters) override;
    void OfferKeys(CMemorizableFilterBag& filters) const override;

protected:
    Util::TString BuildSettingString() override { return EdListCritGetString(accounts_); }

private:
    enum Detail { kNoDetail, kAllDetail, kMatchingDetail };
    bool EnableDetail() const;
    void EnableDisableHide(FormMgrTag* manager) const;

    ComponentType component2_;
    std::int32_t fieldId2_;
    EdListCritTag accounts_{EdListTypeType::Accnts}, detailAccounts_{EdListTypeType::Accnts};
    Detail detail_ = kNoDetail;
};

// ---- Texts

class CStringFilterUI : public CFilterUI {
public:
    CStringFilterUI(FilterIdentity identity, short maxLength);
    bool OnGetOffsets(SubFormTag* panel) override;
    bool IsActive() const override { return !text_.IsEmpty(); }
    void MakeInactive() override { text_.Empty(); }
    void ReadFromMemorizableFilter(const CMemorizableFilter& filter) override;
    void AddMemFiltersToMemBag(CMemorizableFilterBag& filters) override;

protected:
    Util::TString BuildSettingString() override { return text_; }

private:
    short maxLength_;
    Util::TString text_;
};

// Document numbers from one to another. maxLength must be 20.
class CStringRangeFilterUI : public CFilterUI {
public:
    CStringRangeFilterUI(FilterIdentity identity, short maxLength);
    const Util::TString& GetLowString() const { return low_; }
    const Util::TString& GetHighString() const { return high_; }

    bool OnGetOffsets(SubFormTag* panel) override;
    bool IsActive() const override { return !low_.IsEmpty() || !high_.IsEmpty(); }
    void MakeInactive() override { low_ = high_ = {}; }
    void ReadFromMemorizableFilter(const CMemorizableFilter& filter) override;
    void AddMemFiltersToMemBag(CMemorizableFilterBag& filters) override;

protected:
    Util::TString BuildSettingString() override;

private:
    short maxLength_;
    Util::TString low_, high_;
};

// Lines without a serial or lot number, with any, or with one that is typed.
class CSerialNumberFilterUI : public CFilterUI {
public:
    using CFilterUI::CFilterUI;
    // False: several numbers, or one that is too long; the user was told.
    static bool ValidateSerialNumber(const Util::TString& text);
    // The number without separators around it; the text itself when it holds several.
    static Util::TString ExtractSerialNumber(const Util::TString& text);

    bool OnGetOffsets(SubFormTag* panel) override;
    void OnFldDataChanged(SubFormTag* panel, short objectId) override;
    bool OnFldValidate(SubFormTag* panel, short objectId, const FieldValue& value) override;
    bool IsActive() const override { return choice_ != kAnyLine; }
    void MakeInactive() override;
    void ReadFromMemorizableFilter(const CMemorizableFilter& filter) override;
    void AddMemFiltersToMemBag(CMemorizableFilterBag& filters) override;

protected:
    Util::TString BuildSettingString() override;

private:
    enum Choice { kAnyLine, kWithoutNumber, kWithNumber, kTypedNumber, kGivenNumber };

    Choice choice_ = kAnyLine;
    Util::TString number_;
};

// ---- Flags: settings of the report that are shown among its filters.

class CFlagFilterUI : public CFilterUI {
public:
    bool OnGetOffsets(SubFormTag* panel) override;
    bool IsActive() const override { return isSet_; }
    void MakeInactive() override;  // the first call keeps the flag that it was made with
    void ReadFromMemorizableFilter(const CMemorizableFilter& filter) override;
    void AddMemFiltersToMemBag(CMemorizableFilterBag& filters) override;
    short GetCheckBoxID() const { return look_.checkBox; }

protected:
    struct Look {
        short panel, checkBox;
        int textBlock, textWhenSet;
    };
    CFlagFilterUI(FilterIdentity identity, bool initial, Look look);
    Util::TString BuildSettingString() override;

private:
    Look look_;
    bool isSet_;
    bool isFirstReset_ = true;
};

class CZeroQOHFilterUI : public CFlagFilterUI {
public:
    enum ZeroQuantityType { kQuantityOnHand, kReorderNeed };
    CZeroQOHFilterUI(FilterIdentity identity, bool initial, ZeroQuantityType type);
    ZeroQuantityType GetZeroQuantityType() const { return type_; }

private:
    ZeroQuantityType type_;
};

class CInactiveInvItemFilterUI : public CFlagFilterUI {
public:
    CInactiveInvItemFilterUI(FilterIdentity identity, bool initial);
};

// Only says that the report sets this filter in its own way.
class CLabelFilterUI : public CFilterUI {
public:
    using CFilterUI::CFilterUI;
    bool OnGetOffsets(SubFormTag* panel) override;
    bool IsActive() const override { return false; }
    void MakeInactive() override {}
    void ReadFromMemorizableFilter(const CMemorizableFilter&) override {}
    void AddMemFiltersToMemBag(CMemorizableFilterBag&) override {}
    void OfferKeys(CMemorizableFilterBag&) const override {}

protected:
    Util::TString BuildSettingString() override { return {}; }
};
