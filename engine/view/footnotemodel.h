// The comments of one commented report, in the order in which they were made, and their XML.
//
// A comment's number is its place in the store, from 1; deleting one renumbers those after it.
#pragma once
#include "engine/report/flagset.h"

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
    // Appends the comments that have a text and a cell, and answers how many. That is no change.
    int LoadFootnotesXml(const TString& xml);

    bool HasChanges() const { return changed_; }
    void SetChanged(bool changed) { changed_ = changed; }
    std::function<void()> whenLoaded;  // after LoadFootnotesXml

private:
    bool Has(int index) const { return index >= 0 && index < GetFootnoteCount(); }

    std::vector<FootnoteRecord> comments_;
    bool changed_ = false;
};

// What the view shows of them beside its cells; the pane that holds the comments answers.
class ShownComments {
public:
    virtual ~ShownComments() = default;
    virtual const CFootnoteDataModelStore& Store() const = 0;
    virtual void GetActiveCell(int& row, int& column) const = 0;  // whose new comment is being written
    virtual int HeightInReport() const = 0;                       // 0: folded
    virtual void HideMarker() = 0;
};
