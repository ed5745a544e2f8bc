// Work that needs a process to itself: a process holds one game only.
#pragma once

#include <functional>
#include <map>
#include <string>
#include <vector>

namespace Robot {

// Runs `work` for each name, some of them side by side, and gives each one's answer. Throws with the name of
// one that was not done to the end.
std::map<std::string, std::string> RunApart(const std::vector<std::string>& names, size_t sideBySide,
                                            const std::function<std::string(const std::string&)>& work);

}  // namespace Robot
