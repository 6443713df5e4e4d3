// JSON: the plain values of one object, each of which can be read as a text.
#pragma once

#include "host/foundation/texts.h"

namespace Util {

class JsonValues {
public:
    // None: the text is not JSON. Values that are objects or arrays count as absent.
    static std::optional<JsonValues> Parse(std::string_view json);

    // Keys match exactly. A number is its digits, a truth "true" or "false"; absent: empty.
    std::string Text(const std::string& key) const;
    std::optional<int> Integer(const std::string& key) const;    // none: absent, or not a whole number
    bool Boolean(const std::string& key, bool otherwise) const;  // true and 1, false and 0

private:
    std::map<std::string, std::string> texts;
};

}  // namespace Util
