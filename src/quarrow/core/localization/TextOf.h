// The text of a key, in the player's language:
//
//     TextOf(LocKeys::MetaHud::StartGame, std::to_string(level))      "Play level 24"
//
// The values fill "{1}" to "{5}", up to the first empty one. A key without a text answers "null_key".
#pragma once

#include <string>
#include <string_view>

namespace Infrastructure {

std::string TextOf(std::string_view key, std::string_view val1 = {}, std::string_view val2 = {},
                   std::string_view val3 = {}, std::string_view val4 = {}, std::string_view val5 = {});

}  // namespace Infrastructure
