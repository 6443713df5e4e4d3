// Reading the files of texts in resources/strings: [block] and entry = "text".
#pragma once

#include <map>
#include <string>
#include <string_view>
#include <vector>

namespace stringfile {

using Block = std::map<int, std::string>;

struct Contents {
    std::map<int, Block> blocks;
    std::vector<std::string> mistakes;  // "line 12: unknown escape \q"
};

Contents Read(std::string_view text);

}  // namespace stringfile
