// Filter elements: one object for each filter that a report offers.
//
// An element knows its value, the panel on which the user edits it, the line of text that describes it, and
// how it is written to and read from memorizable filters. The elements of one report live in a bag, which
// sorts, numbers and searches them. The kinds are in filterkinds.h, the controller of a page in
// filteringui.h.
#pragma once
#include "host/criteria/memfilters.h"
#include "host/forms/form.h"

class CFilteringUI;
class CFilterUIBag;

// Which elements of a bag count.
enum FilterSelection : short {
    kEveryFilter = 0,
    kVisibleFilters = 1,
    kActiveFilters = 2,
    kCurrentFilters = 3  // visible and active, whatever is being searched
};

// What every kind of element is made with.
struct FilterIdentity {
    ComponentType component = ComponentType::Own;  // with the field, the key of its memorizable filter
    std::int32_t field = 0;
    Util::TString name;
    Util::TString help;    // one line
    Util::TString helpId;  // the topic
};

class CFilterUI {
public:
    static constexpr std::size_t kNowhere = Util::npos;

    explicit CFilterUI(FilterIdentity identity);
    virtual ~CFilterUI();
    CFilterUI(const CFilterUI&) = delete;
    CFilterUI& operator=(const CFilterUI&) = delete;

    ComponentType Component() const { return identity_.component; }
    std::int32_t FieldID() const { return identity_.field; }
    const Util::TString& GetName() const { return identity_.name; }
    const Util::TString& GetHelp() const { return identity_.help; }
    const Util::TString& GetHapID() const { return identity_.helpId; }
    // At most 99 characters; empty while the element is inactive.
    const Util::TString& GetSettingAsString() const { return setting_; }

    bool IsLocked() const { return locked_; }  // this user may neither change nor remove it
    void SetLocked(bool locked) { locked_ = locked; }
    bool IsVisible() const { return visible_; }
    void SetInvisible() { visible_ = false; }
    bool In(FilterSelection selection) const;

    // Its places, kept by its bag.
    void SetBag(CFilterUIBag* bag) { bag_ = bag; }
    void SetIndexInBag(std::size_t index) { indexInBag_ = index; }
    void SetIndexInSearchBag(std::size_t index) { indexInSearchBag_ = index; }
    std::size_t GetIndexInSearchBag() const { return indexInSearchBag_; }
    int GetIndexInBag(FilterSelection selection) const;  // its row in such a list; -1: none

    // ---- Its panel. `panel` may be null in OnFldDataChanged: the change came from elsewhere.

    [[nodiscard]] virtual bool OnGetOffsets(SubFormTag* panel) = 0;  // builds and binds it
    virtual void OnButtonClick(SubFormTag* panel, short objectId);
    // The end of every change: the page hears of it, the text and the lists follow.
    virtual void OnFldDataChanged(SubFormTag* panel, short objectId);
    // False: the value is refused, and the user was told why.
    virtual bool OnFldValidate(SubFormTag* panel, short objectId, const FieldValue& value);
    virtual void OnBeforeKey(SubFormTag* panel);
    virtual bool ShouldActionBeTaken(FormObjActionTobeTakenTag action, short objectId);

    // ---- Its value

    virtual bool IsActive() const = 0;
    virtual void MakeInactive() = 0;
    // Inactive for good: a flag that was made set lets the first MakeInactive pass.
    void Remove();
    // Without a filter of its key, or without a set, it becomes inactive.
    virtual void ReadFromMemorizableFilterBag(const CMemorizableFilterBag* filters);
    // A filter of another type makes it inactive.
    virtual void ReadFromMemorizableFilter(const CMemorizableFilter& filter) = 0;
    virtual void AddMemFiltersToMemBag(CMemorizableFilterBag& filters) = 0;
    // Names the keys that it answers for, active or not.
    virtual void OfferKeys(CMemorizableFilterBag& filters) const;

protected:
    virtual Util::TString BuildSettingString() = 0;  // of an active element
    void RefreshSettingAsString();

    // A memorizable filter under the element's key.
    template <class Filter, class... Values>
    std::unique_ptr<Filter> MakeFilter(const Values&... values) const {
        return std::make_unique<Filter>(Component(), FieldID(), values...);
    }

private:
    FilterIdentity identity_;
    bool visible_ = true;
    bool locked_ = false;
    CFilterUIBag* bag_ = nullptr;
    std::size_t indexInBag_ = kNowhere;
    std::size_t indexInSearchBag_ = kNowhere;
    Util::TString setting_;
};

// Positions count from 0 among the elements of a selection. While a search text is set, kVisibleFilters and
// kActiveFilters see the search's result only.
class CFilterUIBag {
public:
    CFilterUIBag();
    ~CFilterUIBag();
    CFilterUIBag(const CFilterUIBag&) = delete;
    CFilterUIBag& operator=(const CFilterUIBag&) = delete;

    void Add(std::unique_ptr<CFilterUI> element);  // null is refused
    void SortUI();                                 // by the bytes of the names
    void SetFilteringUI(CFilteringUI* controller) { controller_ = controller; }
    CFilteringUI* GetFilteringUI() const { return controller_; }

    // Keeps the elements whose name contains the text, letter case ignored. An empty text ends the search.
    void UpdateSearchFilter(const Util::TString& text);
    bool IsSearchEnabled() const { return !searchText_.IsEmpty(); }
    int GetItemCountInSearch() const { return int(found_.size()); }

    std::vector<CFilterUI*> Elements(FilterSelection selection) const;
    int GetCount(FilterSelection selection) const;
    CFilterUI* GetNth(int n, FilterSelection selection) const;  // null: there are fewer
    CFilterUI* GetDefault() const { return GetNth(0, kVisibleFilters); }
    Util::TString GetNthName(int n, FilterSelection selection) const;  // these three: empty for none
    Util::TString GetNthHelp(int n, FilterSelection selection) const;
    Util::TString GetNthSettingAsString(int n, FilterSelection selection) const;
    Util::TString GetNthHapID(int n, FilterSelection selection) const;  // "HAP_NO_HAP_ID" for none
    CFilterUI* GetActiveFilterUIObject(int n) const { return GetNth(n, kCurrentFilters); }
    int GetActiveFilterUIObjectCount() const { return GetCount(kCurrentFilters) - 1; }  // the last position

    // These three answer -1 for none.
    int PositionOf(const CFilterUI* element, FilterSelection selection) const;
    int ConvertIndex(int index, FilterSelection from, FilterSelection to) const;  // the same element there
    int GetIndexOf(const char* name) const;  // among all visible elements, by its exact name
    // Type-ahead: the next element after `current` whose name begins with the capital of that key, going
    // round; `current` when there is none.
    int GetKeyMatch(int key, int current, FilterSelection selection) const;

    void LockFilterUI(std::int32_t fieldId, bool locked);  // the first with that field
    // Removes a filter; of a locked one the user is told.
    void InactivateFilterUI(int n, FilterSelection selection, SubFormTag* panel);
    // Shows the element in the panel; without one the n-th; nothing when there is none.
    void SwitchSubForm(SubFormTag* panel, int n, FilterSelection selection, CFilterUI* element = nullptr);

    // What elements tell or ask their controller; nothing and false without one.
    void OnActiveSettingChanged(CFilterUI& element);
    void CritHasChanged();
    bool ShouldActionBeTaken(FormObjActionTobeTakenTag action, short objectId);

    // The filters of the active elements, with the keys of all elements offered.
    CMemorizableFilterBag CreateMemorizableFilterBag() const;
    // Replaces the state of every element. Null reads as an empty set.
    void ReadFromMemorizableFilterBag(const CMemorizableFilterBag* filters);

private:
    std::vector<std::unique_ptr<CFilterUI>> elements_;
    std::vector<CFilterUI*> found_;
    CFilteringUI* controller_ = nullptr;
    Util::TString searchText_;
};

// The procedure of every element's panel; the element is the panel's reference value.
std::int64_t FilterUISubFormProc(FormMgrTag* manager, FormEventType event, FormObjTag* object, short objectId,
                                 std::int64_t p1, std::int64_t p2);

// Tell the user that a locked filter stays as it is.
void WarnFilterCannotBeChanged();
void WarnFilterCannotBeRemoved();
