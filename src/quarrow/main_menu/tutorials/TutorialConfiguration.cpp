/*
 * Keeps the tutorial settings read from JSON and answers lookups in them; a lookup that finds no
 * row gives false or null.
 */
#include "quarrow/main_menu/tutorials/TutorialConfiguration.h"

#include "engine/json/Json.h"

namespace Features::Tutorials {

void TutorialConfiguration::ReplaceData(std::string_view json) {
    // Replaces everything at once, so pointers handed out by the lookups below must not be kept
    // across it. If parsing throws, the old data stays.
    data_ = Engine::FromJson<TutotialConfigurationData>(json);
}

bool TutorialConfiguration::IsGroupEnabled(TutorialGroup group) const {
    // The first row of a group decides; a later duplicate is ignored.
    auto row = std::ranges::find(data_.groupData, group, &TutorialGroupData::tutorialGroup);
    return row != data_.groupData.end() && row->enabled;
}

namespace {

const TutorialPlaces* Find(const std::vector<TutorialPlaces>& rows, Boosters::BoosterType type) {
    auto row = std::ranges::find(rows, type, &TutorialPlaces::boosterType);
    return row == rows.end() ? nullptr : &*row;
}

}  // namespace

const TutorialPlaces* TutorialConfiguration::GetInGameBoosterUseData(Boosters::BoosterType type) const {
    return Find(data_.inGameBoosterUseData, type);
}
const TutorialPlaces* TutorialConfiguration::GetPreBoosterUseData(Boosters::BoosterType type) const {
    return Find(data_.preBoosterUseData, type);
}
const TutorialPlaces* TutorialConfiguration::GetSuperSpeedWidgetData() const {
    // Only the first row counts.
    return data_.superSpeedWidgetData.empty() ? nullptr : &data_.superSpeedWidgetData.front();
}

}  // namespace Features::Tutorials
