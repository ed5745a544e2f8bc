#include "quarrow/journey/analytics/GameBaseAnalytics.h"

#include "quarrow/core/utilities/JsonUtils.h"
#include "quarrow/core/utilities/StringExtensions.h"
#include "quarrow/gameplay/boosters/UsedBoosters.h"
#include "quarrow/gameplay/level_service/LevelService.h"
#include "quarrow/gameplay/super_speed/SuperSpeedController.h"
#include "quarrow/gameplay/timer/LevelTimeManager.h"
#include "quarrow/live_events/lava_quest/LavaQuestStateController.h"
#include "quarrow/publisher_sdk/AnalyticSender.h"
#include "quarrow/words/LevelEvents.h"

namespace Features::Level {

using Boosters::BoosterType;
using namespace Infrastructure::JsonUtils;

namespace {

// As the publisher's reports know them, one misspelled.
const char* GetLevelBlockName(LevelSequence::LevelBlock block) {
    using enum LevelSequence::LevelBlock;
    switch (block) {
        case SemiUnique:
            return "semi-uniqe";
        case Random:
            return "random";
        case NewLevel:
            return "new";
        default:
            return "original";
    }
}

std::string PlaceInOrder(const LevelService& levels) {
    const CurrentLevelSequenceInfo& place = levels.CurrentLevelSequence();
    return CreateValue("type", GetLevelBlockName(place.block)) + CreateValue("block", place.blockIndex) +
           CreateValue("timer_o", levels.CurrentConfigTime());
}

std::string CreateCounts(std::string_view key, const std::map<BoosterType, int>& counts) {
    std::string json = "{";
    for (auto [booster, count] : counts) json += CreateValue(Engine::EnumName(booster), count);
    AppendLast(json, '}', ',');
    return CreateValue(key, json, false);
}

}  // namespace

GameBaseAnalytics::GameBaseAnalytics(Infrastructure::AnalyticSender& analytics,
                                     const LevelService& levelService,
                                     const LevelTimeManager& levelTimeManager,
                                     const Boosters::UsedBoosters& usedBoosters,
                                     const LavaQuest::LavaQuestStateController* lavaQuest,
                                     const SuperSpeed::SuperSpeedController& superSpeedController,
                                     Events::LevelStartedEvent& levelStartedEvent,
                                     Events::LevelFinishEvent& levelFinishEvent)
    : analytics_(analytics),
      levelService_(levelService),
      levelTimeManager_(levelTimeManager),
      usedBoosters_(usedBoosters),
      lavaQuest_(lavaQuest),
      superSpeedController_(superSpeedController),
      levelStartedEvent_(levelStartedEvent),
      levelFinishEvent_(levelFinishEvent) {}

void GameBaseAnalytics::Initialize() {
    subscriptions_ += levelStartedEvent_.Subscribe([this] {
        analytics_.TrackLevelStarted(levelStartedEvent_.LevelId(), levelStartedEvent_.LevelNumber(),
                                     StartExtra());
    });
    subscriptions_ += levelFinishEvent_.Subscribe([this] {
        auto track = levelFinishEvent_.isWin ? &Infrastructure::AnalyticSender::TrackLevelCompleted
                                             : &Infrastructure::AnalyticSender::TrackLevelFailed;
        (analytics_.*track)(levelFinishEvent_.levelId, levelFinishEvent_.levelNumber, FinishExtra());
    });
}

std::string GameBaseAnalytics::StartExtra() const {
    std::string json = "{" + CreateValue("time_start", levelService_.GetCurrentLevelData().time) +
                       CreateValue("winstreak_level", levelStartedEvent_.WinStreakLevel()) +
                       PlaceInOrder(levelService_) +
                       CreateValue("pre_game_boosters_used", usedBoosters_.PreBoosters());
    AppendLast(json, '}', ',');
    return json;
}

std::string GameBaseAnalytics::FinishExtra() const {
    const Events::LevelFinishEvent& finish = levelFinishEvent_;
    float time = levelService_.GetCurrentLevelData().time, left = levelTimeManager_.SecondsLeft();
    std::string json = "{";
    if (!finish.isWin) {
        json += CreateValue("fail_reason", Infrastructure::ToSnakeCase(Engine::EnumName(finish.reason)));
    }
    json += CreateCounts("ingame_boosters_used", usedBoosters_.InGameBoosters());
    json += CreateValue("pre_game_boosters_used", usedBoosters_.PreBoosters());
    json += CreateCounts("winstreak_boosters_used", usedBoosters_.WinStreakBoosters());
    json += CreateValue("time_left", static_cast<int>(left));
    json += CreateValue("time_left_percent", left / time * 100);
    json += CreateValue("time_start", time);
    json += CreateValue("time_total", levelTimeManager_.TotalTime());
    json += CreateValue("winstreak_level", levelStartedEvent_.WinStreakLevel());
    json += CreateValue("is_lava_quest_active", lavaQuest_ && lavaQuest_->IsStartedState() ? 1 : 0);
    json += CreateValue("is_super_speed_active", superSpeedController_.IsSuperSpeedActive() ? 1 : 0);
    if (finish.isWin) {
        json += CreateValue("special_objects_count", finish.specialItemsCount);
        json += CreateValue("special_objects_count_multiplier", finish.specialItemsCountMultiplied);
    }
    json += PlaceInOrder(levelService_);
    AppendLast(json, '}', ',');
    return json;
}

}  // namespace Features::Level
