#include "quarrow/economy/boosters/BoosterModel.h"

#include "quarrow/core/localization/LocalizationService.h"
#include "quarrow/core/localization/TextOf.h"
#include "quarrow/economy/boosters/TextKeys.h"

namespace Features::Boosters {

using Infrastructure::LocalizationService;
namespace LocKeys = Infrastructure::LocKeys;

std::string BoosterModel::Name() const {
    return Infrastructure::TextOf(configData_.nameKey);
}

std::string BoosterModel::Description() const {
    return TextWithValue(configData_.descriptionKey);
}
std::string BoosterModel::DescriptionTutorial() const {
    return TextWithValue(configData_.descriptionTutorialKey);
}

std::string BoosterModel::TextWithValue(std::string_view key) const {
    float value = isInGame_ ? configData_.durationSec : configData_.boostedValue;
    return Infrastructure::TextOf(key, fmt::format("{:g}", value));
}

std::string BoosterModel::LockLevelText() const {
    return Infrastructure::TextOf(LocKeys::Boosters::Lock, std::to_string(configData_.unlockLevel));
}

void BoosterModel::Decrease() {
    bool isFree = currentState_ == BoosterStateType::Infinite || currentState_ == BoosterStateType::Free;
    // Free time may end between the choice and the level's first touch, with none in stock.
    if (!isFree && saveState_.count > 0) --saveState_.count;
}

}  // namespace Features::Boosters
