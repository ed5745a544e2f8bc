// Every analytics event of the game leaves through here.
//
//     analytics.SendEvent("health_income", {.number1 = lives, .number2 = total, .extra1 = reason});
#pragma once

#include <cstdint>
#include <string_view>

namespace Infrastructure {

class IPublisherSdk;
struct AdPlacement;

class AnalyticSender {
public:
    explicit AnalyticSender(IPublisherSdk& sdk) : sdk_(sdk) {}

    // An event of a feature's own: what its numbers and texts mean is settled by its name.
    struct Values {
        std::string_view tag;
        int64_t number1 = 0, number2 = 0, number3 = 0;
        std::string_view extra1, extra2;
    };
    void SendEvent(std::string_view name, const Values& values);

    // `extra` is a JSON object that describes the level and how it went.
    void TrackLevelStarted(std::string_view levelId, int levelNumber, std::string_view extra);
    void TrackLevelCompleted(std::string_view levelId, int levelNumber, std::string_view extra);
    void TrackLevelFailed(std::string_view levelId, int levelNumber, std::string_view extra);

    // A feature that runs along with a level: "LevelExtraStarted", "LevelExtraCompleted", "LevelExtraFailed".
    void TrackLevelExtra(std::string_view call, int levelNumber, int score, int number,
                         std::string_view extra1);

    void TrackTutorialStep(std::string_view tutorialName, std::string_view stepName);

    // Soft currency that came or went: how much, the balance after it, and why.
    void SendSoftIncome(int32_t amount, int32_t total, std::string_view place, std::string_view extra);
    void SendSoftOutcome(int32_t amount, int32_t total, std::string_view place, std::string_view extra);

    void TrackScreen(std::string_view screen);
    void TrackClick(std::string_view screen, std::string_view element);
    // The player could have watched an advertisement for a reward.
    void SendRewardedOfferEvent(const AdPlacement& placement);
    // The player sees the game; only the first call counts.
    void TrackAppLoaded();

private:
    void TrackLevel(std::string_view call, std::string_view levelId, int levelNumber, std::string_view extra);
    void TrackMoney(std::string_view call, int32_t amount, int32_t total, std::string_view place,
                    std::string_view extra);

    IPublisherSdk& sdk_;
    bool isAppLoadedTracked_ = false;
};

}  // namespace Infrastructure
