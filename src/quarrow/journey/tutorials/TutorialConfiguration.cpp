#include "quarrow/journey/tutorials/TutorialConfiguration.h"

#include "engine/json/Json.h"

namespace Features::Tutorials {

void TutorialConfiguration::ReplaceData(std::string_view json) {
    data_ = Engine::FromJson<TutotialConfigurationData>(json);
}

bool TutorialConfiguration::IsGroupEnabled(TutorialGroup group) const {
    auto row = std::ranges::find(data_.groupData, group, &TutorialGroupData::tutorialGroup);
    return row != data_.groupData.end() && row->enabled;
}

bool TutorialConfiguration::NeedLockLevelStart(int levelNumber) const {
    return std::ranges::count(data_.lockLevelStartUntilTutorialData, levelNumber) > 0;
}

namespace {

const TutorialPlaces* Find(const std::vector<BoosterPlaces>& rows, Boosters::BoosterType type) {
    auto row = std::ranges::find(rows, type, &BoosterPlaces::boosterType);
    return row == rows.end() ? nullptr : &*row;
}
const TutorialPlaces* First(const std::vector<TutorialPlaces>& rows) {
    return rows.empty() ? nullptr : &rows.front();
}
StepPlaces Step(const std::vector<StepPlaces>& rows, size_t step) {
    return step < rows.size() ? rows[step] : StepPlaces();
}

}  // namespace

const TutorialPlaces* TutorialConfiguration::GetInGameBoosterUseData(Boosters::BoosterType type) const {
    return Find(data_.inGameBoosterUseData, type);
}
const TutorialPlaces* TutorialConfiguration::GetPreBoosterUseData(Boosters::BoosterType type) const {
    return Find(data_.preBoosterUseData, type);
}
const TutorialPlaces* TutorialConfiguration::GetWinStreakUnlockData() const {
    return First(data_.winStreakUnlockData);
}
const TutorialPlaces* TutorialConfiguration::GetRewardTrackUnlockData() const {
    return First(data_.rewardTrackUnlockData);
}
const TutorialPlaces* TutorialConfiguration::GetSuperSpeedWidgetData() const {
    return First(data_.superSpeedWidgetData);
}
const TutorialPlaces* TutorialConfiguration::GetPlayerProfileUseData() const {
    return First(data_.playerProfileUseData);
}
const TutorialPlaces* TutorialConfiguration::GetMissionUnlockData() const {
    return First(data_.missionUnlockData);
}
StepPlaces TutorialConfiguration::GetMissionPopupData(size_t step) const {
    return Step(data_.missionPopupData, step);
}
StepPlaces TutorialConfiguration::GetLavaQuestStartData(size_t step) const {
    return Step(data_.lavaQuestStartData, step);
}

}  // namespace Features::Tutorials
