// The player whom an analytics event is about: the JSON object that features attach as an event's last text.
//
//     analytics.SendEvent("mission_done", {.number1 = level, .extra2 = context.GetMainContext()});
#pragma once

#include <span>
#include <string>

namespace Features::Social {

class SocialService;

class AnalyticsContextCreator {
public:
    explicit AnalyticsContextCreator(const SocialService& socialService) : socialService_(socialService) {}

    // The fragments are made with JsonUtils and come last.
    std::string GetMainContext(std::span<const std::string> extraJson = {}) const;

private:
    const SocialService& socialService_;
};

}  // namespace Features::Social
