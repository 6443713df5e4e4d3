// XML: writing it piece by piece, and reading small documents whole.
#pragma once

#include "host/foundation/texts.h"

class CWZBuffer {  // bytes without NUL
public:
    const char* GetBufferPointer() const { return bytes.empty() ? nullptr : bytes.data(); }  // null = empty
    std::size_t GetBufferSize() const { return bytes.size(); }

private:
    friend class CWZXMLBuilder;
    std::string bytes;
};

// Writes without line breaks. Texts are escaped, and control characters are left out. All answers: 0 = good,
// negative = failed (nothing of that name is open, or a name that XML does not allow); then nothing is
// written.
class CWZXMLBuilder {
public:
    using Attributes = std::map<Util::TString, Util::TString>;

    int AddStringElement(const char* rawTag);  // "<" rawTag ">" as it stands, for the declaration
    int AddStringElement(const char* name, const Util::TString& text);
    int AddIntElement(const char* name, int number);
    int AddLongElement(const char* name, std::int32_t number);
    int AddAggregate(const char* name, const Attributes& attributes = {});
    int AddText(const Util::TString& text);
    int EndAggregate(const char* name);

    void DebugDump() const;  // the text so far into the log, level 2
    const CWZBuffer& Buffer() const { return buffer; }

private:
    CWZBuffer buffer;
    std::vector<std::string> open;
};

namespace Util {

// For a text or an attribute of XML or HTML. Characters that XML does not allow are left out.
std::string XmlEscaped(std::string_view text);

class XmlNode {  // an element; good while its document lives
public:
    TString Name() const { return name; }
    TString Text() const { return text; }                              // all text inside, unescaped
    const std::vector<XmlNode>& Children() const { return children; }  // elements only
    const XmlNode* SelectSingleNode(const char* childName) const;      // first child of that name or null
    bool Attribute(const char* attribute, TString& out) const;         // false: absent, out unchanged

private:
    friend class XmlDocument;
    TString name, text;
    std::map<TString, TString> attributes;
    std::vector<XmlNode> children;
};

// Refuses document type definitions, so that no document can make the program read or grow anything else.
class XmlDocument {
public:
    bool LoadXml(const TString& text);  // false: not well-formed or more than 100 levels deep, then empty
    const XmlNode* DocumentElement() const { return root ? &*root : nullptr; }
    std::vector<const XmlNode*> GetElementsByTagName(
        const char* name) const;  // document order, root included

private:
    std::optional<XmlNode> root;
};

}  // namespace Util
