#include "host/foundation/json.h"

#include <QJsonDocument>
#include <QJsonObject>
#include <QVariant>
#include <charconv>

namespace Util {

std::optional<JsonValues> JsonValues::Parse(std::string_view json) {
    const QJsonDocument document = QJsonDocument::fromJson(QByteArray(json.data(), qsizetype(json.size())));
    if (document.isNull()) return std::nullopt;
    JsonValues values;
    const QJsonObject object = document.object();
    for (auto member = object.begin(); member != object.end(); ++member)
        values.texts[member.key().toStdString()] = member->toVariant().toString().toStdString();
    return values;
}

std::string JsonValues::Text(const std::string& key) const {
    const auto found = texts.find(key);
    return found == texts.end() ? std::string() : found->second;
}

std::optional<int> JsonValues::Integer(const std::string& key) const {
    const std::string text = Text(key);
    int number = 0;
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
    if (error != std::errc() || end != text.data() + text.size()) return std::nullopt;
    return number;
}

bool JsonValues::Boolean(const std::string& key, bool otherwise) const {
    const std::string text = Text(key);
    if (text == "true" || text == "1") return true;
    if (text == "false" || text == "0") return false;
    return otherwise;
}

}  // namespace Util
