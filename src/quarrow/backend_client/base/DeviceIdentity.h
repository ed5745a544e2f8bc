// The id by which this device logs in. It opens the player's account, so it is random, made once, and lies
// in a file that only the owner can read, outside the folder of saved games, which people copy and share.
#pragma once

#include <string>

namespace Velmora::Services {

// Reads the id from the file or makes both. Where nothing can be written it holds for this run.
std::string LoadDeviceId(const std::string& file);

}  // namespace Velmora::Services
