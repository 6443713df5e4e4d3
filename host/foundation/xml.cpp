#include "host/foundation/xml.h"

#include <QtCore/QXmlStreamReader>

#include "host/foundation/status.h"

namespace {

constexpr int kGood = 0, kFailed = -1;
constexpr std::size_t kDeepestElement = 100;

bool IsNameStart(char c) {
    return (c >= 'A' && c <= 'Z') || (c >= 'a' && c <= 'z') || c == '_' || c == ':' ||
           static_cast<signed char>(c) < 0;
}

bool IsName(std::string_view name) {
    return !name.empty() && IsNameStart(name.front()) && std::ranges::all_of(name, [](char c) {
        return IsNameStart(c) || (c >= '0' && c <= '9') || c == '-' || c == '.';
    });
}

Util::TString FromQt(QStringView text) { return Util::TString(text.toUtf8().toStdString()); }

}  // namespace

int CWZXMLBuilder::AddStringElement(const char* rawTag) {
    buffer.bytes += std::string("<") + rawTag + ">";
    return kGood;
}

int CWZXMLBuilder::AddStringElement(const char* name, const Util::TString& text) {
    if (AddAggregate(name) != kGood) return kFailed;
    AddText(text);
    return EndAggregate(name);
}

int CWZXMLBuilder::AddIntElement(const char* name, int number) {
    return AddStringElement(name, Util::FormatText("%d", number));
}
int CWZXMLBuilder::AddLongElement(const char* name, std::int32_t number) {
    return AddIntElement(name, number);
}

int CWZXMLBuilder::AddAggregate(const char* name, const Attributes& attributes) {
    std::string tag = std::string("<") + name;
    bool allowed = IsName(name);
    for (const auto& [attribute, value] : attributes) {
        allowed = allowed && IsName(attribute);
        tag += " " + std::string(std::string_view(attribute)) + "=\"" + Util::XmlEscaped(value) + "\"";
    }
    if (!allowed) return kFailed;
    buffer.bytes += tag + ">";
    open.emplace_back(name);
    return kGood;
}

int CWZXMLBuilder::AddText(const Util::TString& text) {
    if (open.empty()) return kFailed;
    buffer.bytes += Util::XmlEscaped(text);
    return kGood;
}

int CWZXMLBuilder::EndAggregate(const char* name) {
    if (open.empty() || open.back() != name) return kFailed;
    buffer.bytes += "</" + open.back() + ">";
    open.pop_back();
    return kGood;
}

void CWZXMLBuilder::DebugDump() const {
    Util::Ops::Log(Util::Ops::kInfo, Util::Ops::kOrdinary, "%s", buffer.bytes);
}

namespace Util {

std::string XmlEscaped(std::string_view text) {
    std::string escaped;
    for (const char c : text) {
        switch (c) {
            case '&':
                escaped += "&amp;";
                break;
            case '<':
                escaped += "&lt;";
                break;
            case '>':
                escaped += "&gt;";
                break;
            case '"':
                escaped += "&quot;";
                break;
            case '\t':  // in an attribute a parser reads these three as blanks
                escaped += "&#9;";
                break;
            case '\n':
                escaped += "&#10;";
                break;
            case '\r':
                escaped += "&#13;";
                break;
            default:
                if (static_cast<unsigned char>(c) >= ' ') escaped += c;
        }
        // Like control characters, U+FFFE and U+FFFF would make the whole document unreadable.
        if (escaped.ends_with("\xEF\xBF\xBE") || escaped.ends_with("\xEF\xBF\xBF"))
            escaped.resize(escaped.size() - 3);
    }
    return escaped;
}

const XmlNode* XmlNode::SelectSingleNode(const char* childName) const {
    for (const XmlNode& child : children)
        if (child.name == childName) return &child;
    return nullptr;
}

bool XmlNode::Attribute(const char* attribute, TString& out) const {
    const auto found = attributes.find(attribute);
    if (found == attributes.end()) return false;
    out = found->second;
    return true;
}

bool XmlDocument::LoadXml(const TString& text) {
    root.reset();
    QXmlStreamReader reader(QByteArray::fromRawData(text.c_str(), static_cast<qsizetype>(text.Length())));
    std::vector<XmlNode> open;
    std::optional<XmlNode> finished;
    while (!reader.atEnd()) {
        switch (reader.readNext()) {
            case QXmlStreamReader::DTD:
                return false;
            case QXmlStreamReader::StartElement:
                if (open.size() == kDeepestElement) return false;
                open.emplace_back().name = FromQt(reader.qualifiedName());
                for (const auto& attribute : reader.attributes())
                    open.back().attributes[FromQt(attribute.qualifiedName())] = FromQt(attribute.value());
                break;
            case QXmlStreamReader::Characters:
                if (!open.empty()) open.back().text += FromQt(reader.text());
                break;
            case QXmlStreamReader::EndElement: {
                XmlNode node = std::move(open.back());
                open.pop_back();
                if (open.empty()) {
                    finished = std::move(node);
                } else {
                    open.back().text += node.text;
                    open.back().children.push_back(std::move(node));
                }
                break;
            }
            default:
                break;
        }
    }
    if (reader.hasError()) return false;
    root = std::move(finished);
    return root.has_value();
}

std::vector<const XmlNode*> XmlDocument::GetElementsByTagName(const char* name) const {
    std::vector<const XmlNode*> found, waiting;
    if (root) waiting.push_back(&*root);
    while (!waiting.empty()) {
        const XmlNode* node = waiting.back();
        waiting.pop_back();
        if (node->name == name) found.push_back(node);
        for (auto child = node->children.rbegin(); child != node->children.rend(); ++child)
            waiting.push_back(&*child);
    }
    return found;
}

}  // namespace Util
