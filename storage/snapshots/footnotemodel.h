// The comments of one commented report, in the order in which they were made, and their XML.
//
// A comment's number is its place in the store, from 1; deleting one renumbers those after it.
#pragma once
#include "engine/definitions/flagset.h"

class IFootnoteController;

inline constexpr int FootnotePaneDefaultPriority = 0x75E3E2;

// A comment on a cell: display row and column entry.
struct FootnoteRecord {
    int row = -1, col = -1;
    TString data;
    std::uint16_t createdUser = 0, modifiedUser = 0;
    std::uint32_t creationTimeStamp = 0, modifiedTimeStamp = 0;  // equal: never edited
    int priority = FootnotePaneDefaultPriority;
};

// Indexes count from 0; one that does not exist changes nothing.
class CFootnoteDataModelStore {
public:
    // Both stamp the stored comment and the caller's record with the current user and time.
    void AddFootnote(FootnoteRecord& record);
    void UpdateFootnote(int index, FootnoteRecord& record);  // takes text and priority
    void DeleteFootnote(int index);
    bool GetFootnote(int index, FootnoteRecord& record) const;
    int GetFootnoteCount() const { return int(comments_.size()); }

    TString GetFootnotesXml() const;  // empty without comments
    // Appends the comments that have all their values, and answers how many. That is no change.
    int LoadFootnotesXml(const TString& xml);

    bool HasChanges() const { return changed_; }
    void SetChanged(bool changed) { changed_ = changed; }
    void SetController(IFootnoteController* controller) { controller_ = controller; }

private:
    bool Has(int index) const { return index >= 0 && index < GetFootnoteCount(); }

    std::vector<FootnoteRecord> comments_;
    IFootnoteController* controller_ = nullptr;
    bool changed_ = false;
};
