#include "quarrow/main_menu/tutorials/TutorialConfiguration.h"

#include "engine/json/Json.h"

namespace Features::Tutorials {

void TutorialConfiguration::ReplaceData(std::string_view json) {
    data_ = Engine::FromJson<TutotialConfigurationData>(json);
}

bool TutorialConfiguration::IsGroupEnabled(TutorialGroup group) const {
    auto row = std::ranges::find(data_.groupData, group, &TutorialGroupData::tutorialGroup);
    return row != data_.groupData.end() && row->enabled;
}

const TutorialPlaces* TutorialConfiguration::GetInGameBoosterUseData(Boosters::BoosterType type) const {
    auto row = std::ranges::find(data_.inGameBoosterUseData, type, &TutorialPlaces::boosterType);
    return row == data_.inGameBoosterUseData.end() ? nullptr : &*row;
}

}  // namespace Features::Tutorials
