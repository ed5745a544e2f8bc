// The shipped tables with one odd value each, as a designer's slip or an old build meets them: -1, 0, a billion, a
// word where a number belongs, nothing at all, a list twice.
#pragma once

#include <string>
#include <string_view>
#include <vector>

namespace Robot {

struct OddTable {
    std::string change;  // "rows[].price = -1"
    std::string text;
};

// Every field once, in the first row that has it, also those of the JSON texts within.
std::vector<OddTable> MakeOddTables(std::string_view text);

}  // namespace Robot
