#include "quarrow/publisher_sdk/AnalyticSender.h"

#include "quarrow/publisher_sdk/PublisherSdk.h"

namespace Infrastructure {

void AnalyticSender::SendEvent(std::string_view name, const Values& values) {
    sdk_.Track("Event", {{"name", name},
                         {"tag", values.tag},
                         {"number1", values.number1},
                         {"number2", values.number2},
                         {"number3", values.number3},
                         {"extra1", values.extra1},
                         {"extra2", values.extra2}});
}

void AnalyticSender::TrackLevel(std::string_view call, std::string_view levelId, int levelNumber,
                                std::string_view extra) {
    sdk_.Track(call, {{"tag", levelId}, {"level", levelNumber}, {"score", 0}, {"extra", extra}});
}
void AnalyticSender::TrackLevelStarted(std::string_view levelId, int levelNumber, std::string_view extra) {
    TrackLevel("LevelStarted", levelId, levelNumber, extra);
}
void AnalyticSender::TrackLevelCompleted(std::string_view levelId, int levelNumber, std::string_view extra) {
    TrackLevel("LevelCompleted", levelId, levelNumber, extra);
}
void AnalyticSender::TrackLevelFailed(std::string_view levelId, int levelNumber, std::string_view extra) {
    TrackLevel("LevelFailed", levelId, levelNumber, extra);
}

void AnalyticSender::TrackLevelExtra(std::string_view call, int levelNumber, int score, int number,
                                     std::string_view extra1) {
    const std::string tag = std::to_string(levelNumber);
    sdk_.Track(call,
               {{"tag", tag}, {"score", score}, {"number", number}, {"extra1", extra1}, {"extra2", ""}});
}

void AnalyticSender::TrackTutorialStep(std::string_view tutorialName, std::string_view stepName) {
    sdk_.Track("TutorialStep", {{"tutorial", tutorialName}, {"step", stepName}});
}

void AnalyticSender::TrackMoney(std::string_view call, int32_t amount, int32_t total, std::string_view place,
                                std::string_view extra) {
    sdk_.Track(call, {{"amount", amount}, {"total", total}, {"place", place}, {"extra", extra}});
}
void AnalyticSender::SendSoftIncome(int32_t amount, int32_t total, std::string_view place,
                                    std::string_view extra) {
    TrackMoney("SoftIncome", amount, total, place, extra);
}
void AnalyticSender::SendSoftOutcome(int32_t amount, int32_t total, std::string_view place,
                                     std::string_view extra) {
    TrackMoney("SoftOutcome", amount, total, place, extra);
}

void AnalyticSender::TrackScreen(std::string_view screen) {
    sdk_.Track("Screen", {{"screen", screen}});
}
void AnalyticSender::TrackClick(std::string_view screen, std::string_view element) {
    sdk_.Track("Click", {{"screen", screen}, {"element", element}});
}
void AnalyticSender::SendRewardedOfferEvent(const AdPlacement& placement) {
    // 1 switches on the publisher's own limit for these.
    sdk_.Track("RewardedOffer", {{"place", placement.key}, {"extra", ""}, {"eventLimit", 1}});
}
void AnalyticSender::TrackAppLoaded() {
    if (!std::exchange(isAppLoadedTracked_, true)) sdk_.Track("ApplicationLoaded", {});
}

}  // namespace Infrastructure
