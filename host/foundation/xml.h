#pragma once
#include "host/foundation/texts.h"
// bytes without NUL; null = empty
class CWZBuffer {
public:
    const char* GetBufferPointer() const;
    std::size_t GetBufferSize() const;
};
// answers: 0 = good, negative = failed (nothing open, name not allowed)
class CWZXMLBuilder {
public:
    using Attributes = std::map<Util::TString, Util::TString>;
    // one argument: "<" tag ">" as it stands, for the declaration
    int AddStringElement(const char* rawTag);
    int AddStringElement(const char* name, const Util::TString& text);
    int AddIntElement(const char* name, int);
    int AddLongElement(const char* name, std::int32_t);
    int AddAggregate(const char* name, const Attributes& = {});
    int AddText(const Util::TString&);
    int EndAggregate(const char* name);
    void DebugDump() const;  // the text so far into the log, level 2
    const CWZBuffer& Buffer() const;
};

namespace Util {
class XmlNode {  // an element; good while its document lives
public:
    // all text inside, unescaped
    TString Name() const;
    TString Text() const;
    const std::vector<XmlNode>& Children() const;                  // elements only
    const XmlNode* SelectSingleNode(const char* childName) const;  // first child of that name or null
    bool Attribute(const char* name, TString& out) const;          // false: absent, out unchanged
};
class XmlDocument {
public:
    bool LoadXml(const TString& text);  // false: not well-formed, then empty
    const XmlNode* DocumentElement() const;
    // document order, root included
    std::vector<const XmlNode*> GetElementsByTagName(const char* name) const;
};
// never null
struct MSXML_XML {
    static std::unique_ptr<XmlDocument> CreateDOMDocument();
};
}  // namespace Util
