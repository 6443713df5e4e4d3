/*
 * Keeps the comments of a report in a vector and turns them into XML and back. Adding, updating
 * and deleting raise the changed flag, and the first two also stamp user and time. On the way out
 * GetFootnotesXml has WriteComment write one element per comment; on the way in LoadFootnotesXml
 * has ReadComment check each child and appends what passes. Both directions must agree on the
 * element names.
 */
#include "engine/view/footnotemodel.h"

#include "host/foundation/dates.h"
#include "host/foundation/xml.h"
#include "host/shell/users.h"

namespace {

void WriteComment(CWZXMLBuilder& xml, int number, const FootnoteRecord& comment) {
    xml.AddAggregate("Footnote");
    // The index is for readers of the XML only: ReadComment ignores it, and the order of the
    // elements decides the numbers after loading.
    xml.AddIntElement("index", number);
    xml.AddLongElement("row", comment.row);
    xml.AddLongElement("col", comment.col);
    xml.AddLongElement("priority", comment.priority);
    xml.AddStringElement("data", comment.data);
    xml.AddIntElement("createdUser", comment.createdUser);
    // A stamp above 0x7FFFFFFF turns negative here, and the cast in ReadComment restores it:
    // 3000000000 goes out as -1294967296 and comes back as 3000000000.
    xml.AddLongElement("creationTimeStamp", std::int32_t(comment.creationTimeStamp));
    xml.AddIntElement("modifiedUser", comment.modifiedUser);
    xml.AddLongElement("modifiedTimeStamp", std::int32_t(comment.modifiedTimeStamp));
    xml.EndAggregate("Footnote");
}

TString GetElementContentsByXPath(const Util::XmlNode& node, const char* name) {
    const Util::XmlNode* element = node.SelectSingleNode(name);
    return element ? element->Text() : TString();
}

// None: it has no text or no cell. All else may be missing.
std::optional<FootnoteRecord> ReadComment(const Util::XmlNode& node) {
    FootnoteRecord comment;
    comment.data = GetElementContentsByXPath(node, "data");
    bool isWhole = !comment.data.IsEmpty();
    const auto number = [&](const char* name) {
        // A missing element gives an empty text and so 0. The 64-bit result holds negative numbers
        // as well as the full unsigned range of the stamps.
        return std::strtoll(GetElementContentsByXPath(node, name).c_str(), nullptr, 10);
    };
    // Row 0 and column 0 are real places, so a missing one has to be noticed by its empty text,
    // not by its number.
    for (const char* place : {"row", "col"})
        isWhole = isWhole && !GetElementContentsByXPath(node, place).IsEmpty();
    comment.row = int(number("row"));
    comment.col = int(number("col"));
    comment.priority = int(number("priority"));
    comment.createdUser = std::uint16_t(number("createdUser"));
    comment.creationTimeStamp = std::uint32_t(number("creationTimeStamp"));
    comment.modifiedUser = std::uint16_t(number("modifiedUser"));
    comment.modifiedTimeStamp = std::uint32_t(number("modifiedTimeStamp"));
    return isWhole ? std::optional(comment) : std::nullopt;
}

}  // namespace

void CFootnoteDataModelStore::AddFootnote(FootnoteRecord& record) {
    // The caller's record is stamped before it is stored, so both end up the same.
    record.createdUser = record.modifiedUser = GetCurrentUserID();
    record.creationTimeStamp = record.modifiedTimeStamp = GetWZSystemTime();
    comments_.push_back(record);
    changed_ = true;
}

void CFootnoteDataModelStore::UpdateFootnote(int index, FootnoteRecord& record) {
    if (!Has(index)) return;
    FootnoteRecord& stored = comments_[std::size_t(index)];
    // Cell, creator and creation time of the stored comment stay, whatever the caller's record
    // says.
    stored.data = record.data;
    stored.priority = record.priority;
    // An edit at the very stamp of creation, say 5000, is stored as 5001.
    stored.modifiedUser = record.modifiedUser = GetCurrentUserID();
    // Equal stamps would say that it was never edited.
    stored.modifiedTimeStamp = record.modifiedTimeStamp =
        std::max(GetWZSystemTime(), stored.creationTimeStamp + 1);
    changed_ = true;
}

void CFootnoteDataModelStore::DeleteFootnote(int index) {
    if (!Has(index)) return;
    comments_.erase(comments_.begin() + index);
    changed_ = true;
}

bool CFootnoteDataModelStore::GetFootnote(int index, FootnoteRecord& record) const {
    if (Has(index)) record = comments_[std::size_t(index)];
    return Has(index);
}

TString CFootnoteDataModelStore::GetFootnotesXml() const {
    if (comments_.empty()) return {};
    CWZXMLBuilder xml;
    xml.AddStringElement("?xml version='1.0' encoding='utf-8'?");
    xml.AddAggregate("Footnotes");
    int number = 0;
    for (const FootnoteRecord& comment : comments_) WriteComment(xml, ++number, comment);
    xml.EndAggregate("Footnotes");
    return std::string_view(xml.Buffer().GetBufferPointer(), xml.Buffer().GetBufferSize());
}

int CFootnoteDataModelStore::LoadFootnotesXml(const TString& xml) {
    const int before = GetFootnoteCount();
    Util::XmlDocument document;
    if (!xml.IsEmpty()) {
        // XML that cannot be read ends here without whenLoaded, whereas an empty text adds nothing
        // but still calls it.
        if (!document.LoadXml(xml) || !document.DocumentElement()) return 0;
        for (const Util::XmlNode& node : document.DocumentElement()->Children())
            if (const std::optional<FootnoteRecord> comment = ReadComment(node))
                comments_.push_back(*comment);
    }
    if (whenLoaded) whenLoaded();
    // Only what was appended counts: with 2 comments stored and 3 in the XML, one of them without
    // text, the answer is 2 and the store holds 4.
    return GetFootnoteCount() - before;
}
