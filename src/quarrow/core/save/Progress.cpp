#include "quarrow/core/save/Progress.h"

#include "engine/json/Json.h"
#include "quarrow/core/save/CloudSaveState.h"
#include "quarrow/economy/ads/AdvertisementState.h"
#include "quarrow/economy/boosters/BoostersState.h"
#include "quarrow/economy/lives/LifeControllerState.h"
#include "quarrow/gameplay/level_service/LevelProgress.h"
#include "quarrow/gameplay/level_service/LevelSessionState.h"
#include "quarrow/gameplay/super_speed/SuperSpeedState.h"
#include "quarrow/journey/recommendations/RecommendationState.h"
#include "quarrow/journey/tutorials/TutorialState.h"
#include "quarrow/live_events/competition/CompetitionState.h"
#include "quarrow/live_events/lava_quest/LavaQuestState.h"
#include "quarrow/live_events/missions/MissionSaveState.h"
#include "quarrow/live_events/reward_track/RewardTrackState.h"
#include "quarrow/live_events/season_pass/SeasonPassState.h"
#include "quarrow/live_events/win_streak/WinStreakState.h"
#include "quarrow/shop/PurchaseState.h"
#include "quarrow/shop/free_paid_offer/FreePaidOfferState.h"
#include "quarrow/shop/super_discount/SuperDiscountState.h"
#include "quarrow/social/account/PlayerProfileData.h"
#include "quarrow/social/leaderboards/LeaderboardRecords.h"

namespace Infrastructure {

std::string ProgressToJson(const Progress& progress) {
    return Engine::ToJson(progress, Engine::JsonStyle::Shared);
}
Progress ProgressFromJson(std::string_view text) {
    return Engine::FromJson<Progress>(text);
}

template <class T>
Section<T>::Section() : value_(new T()) {}
template <class T>
Section<T>::~Section() {
    delete value_;
}
template <class T>
Section<T>::Section(Section&& other) noexcept : value_(std::exchange(other.value_, new T())) {}
template <class T>
Section<T>& Section<T>::operator=(Section&& other) noexcept {
    *value_ = std::move(*other.value_);
    return *this;
}
template <class T>
void Section<T>::WriteJson(Engine::JsonWriter& writer) const {
    Engine::Json::Write(*value_, writer);
}
template <class T>
void Section<T>::ReadJson(Engine::JsonNode node) {
    Engine::Json::Read(*value_, node, Engine::JsonStyle::Shared);
}

// Every Section of the record, with its feature's header above.
template class Section<Features::Boosters::BoostersState>;
template class Section<AdvertisementState>;
template class Section<PurchaseSystem::PurchaseState>;
template class Section<Features::Competition::CompetitionState>;
template class Section<Features::Economy::LifeControllerState>;
template class Section<Features::FreePaidOffer::FreePaidOfferState>;
template class Section<Features::LavaQuest::LavaQuestState>;
template class Section<Features::Level::LevelSessionState>;
template class Section<Features::Level::LevelStatistics>;
template class Section<Features::LevelSequence::NewLevelsData>;
template class Section<Features::PlayerProfile::PlayerProfileData>;
template class Section<Features::Social::CloudSaveState>;
template class Section<std::vector<Features::Social::LeaderboardSaveState>>;
template class Section<Features::Social::LeaderboardsRecordsState>;
template class Section<Features::Social::LeaderboardsState>;
template class Section<Features::Missions::MissionSaveState>;
template class Section<Features::Recommendations::RecommendationState>;
template class Section<Features::RewardTrack::RewardTrackState>;
template class Section<Features::SeasonPass::SeasonPassState>;
template class Section<Features::SuperDiscountUi::SuperDiscountState>;
template class Section<Features::SuperSpeed::SuperSpeedState>;
template class Section<Features::WinStreak::WinStreakState>;
template class Section<Features::Tutorials::TutorialState>;

}  // namespace Infrastructure
