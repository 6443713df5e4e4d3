// The controller of a Filters page: it owns the bag of elements, drives the list of filters to choose from
// and the list of current choices, and shows the chosen element in the page's panel.
//
// It also works without a form, as the filter bar uses it: then the lists and the panel are simply not there.
#pragma once
#include "host/forms/rowlist.h"
#include "ui/customise/filterui.h"

// The page that hosts a controller.
class CFilterUIClient {
public:
    virtual ~CFilterUIClient() = default;
    virtual void CritHasChanged(FormWinTag* window) = 0;
    virtual bool ShouldActionBeTaken(FormWinTag*, FormObjActionTobeTakenTag, short) { return true; }
    virtual void OnCurrentChoiceChanged() {}  // another row of the current choices, or none, is selected
};

// A list of filters: names, and in further columns their settings.
class CFilterTabList : public CTabList {
public:
    void Initialize(FormObjTag* object, short columnsId, CFilteringUI* controller);
    void Recount();
    // Letters find a filter; Backspace and Delete remove the selected one.
    std::int64_t FormMsgHandler(FormEventType event, std::int64_t p1, std::int64_t p2) override;
    Util::TString GetColText(std::int32_t row, std::int32_t column) const override;

protected:
    explicit CFilterTabList(FilterSelection selection) : selection_(selection) {}

private:
    CFilterUIBag* Bag() const;  // null: none yet

    CFilteringUI* controller_ = nullptr;
    FilterSelection selection_;
};

class CVisibleFilterTabList : public CFilterTabList {
public:
    CVisibleFilterTabList() : CFilterTabList(kVisibleFilters) {}
};

class CActiveFilterTabList : public CFilterTabList {
public:
    CActiveFilterTabList() : CFilterTabList(kCurrentFilters) {}
    std::int64_t FormMsgHandler(FormEventType event, std::int64_t p1, std::int64_t p2) override;
    void OnActiveSettingChanged(const CFilterUI& element);  // selects it, or nothing when it is inactive
};

// The objects of a page that its controller works with. Labels may be null.
struct FilterPageObjects {
    FormObjTag* chooseList = nullptr;
    FormObjTag* currentList = nullptr;
    SubFormTag* panel = nullptr;
    FormObjTag* nameLabel = nullptr;
    FormObjTag* captionLabel = nullptr;  // its "%1" becomes the filter's name
    FormObjTag* helpLabel = nullptr;
};

class CFilteringUI {
public:
    CFilteringUI();
    ~CFilteringUI();
    CFilteringUI(const CFilteringUI&) = delete;
    CFilteringUI& operator=(const CFilteringUI&) = delete;

    // Replaces the former bag; the panel is emptied first, since it is bound to one of its elements.
    void SetFilterUIBag(std::unique_ptr<CFilterUIBag> bag);
    CFilterUIBag* GetFilterUIBag() const { return bag_.get(); }
    void SetFilterUIClient(CFilterUIClient* client) { client_ = client; }
    CFilterUIClient* GetFilterUIClient() const { return client_; }

    // With no objects: the form is gone.
    void Initialize(const FilterPageObjects& objects);
    std::int64_t FormMsgHandler(FormEventType event, std::int64_t p1, std::int64_t p2, bool currentList);

    // Shows the element that is selected in one list and selects it in the other. Negative: none.
    void OnFilterUISelectChanged(int chooseIndex, int currentIndex, bool fromCurrentList);
    // The search box: keeps the filters whose name contains the text, shows the first and answers how many.
    int ApplyFilter(const Util::TString& text);
    void ReInitSubForm(int n);  // builds the panel of the n-th filter to choose from anew
    void InactivateFilterUI(int n, FilterSelection selection);

    // Replaces the state of every element; lists and panel follow.
    void ReadFromMemorizableFilterBag(const CMemorizableFilterBag* filters);
    CMemorizableFilterBag CreateMemorizableFilterBag() const;

    // From the elements.
    void OnActiveSettingChanged(const CFilterUI& element);
    void CritHasChanged();
    bool ShouldActionBeTaken(FormObjActionTobeTakenTag action, short objectId);

private:
    void Show(CFilterUI& element);

    std::unique_ptr<CFilterUIBag> bag_;
    CVisibleFilterTabList chooseList_;
    CActiveFilterTabList currentList_;
    CFilterUIClient* client_ = nullptr;
    FilterPageObjects objects_;
    Util::TString captionPattern_;
    CFilterUI* shown_ = nullptr;  // in the panel
};
