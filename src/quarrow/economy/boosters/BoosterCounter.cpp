#include "quarrow/economy/boosters/BoosterCounter.h"

#include "quarrow/economy/boosters/BoosterModel.h"
#include "quarrow/toolkit/ui/Texts.h"

namespace Features::Boosters {

void ShowCounter(Infrastructure::Sign& badge, BoosterStateType state, int count) {
    using Infrastructure::BadgeKind;
    badge.Object().SetActive(state != BoosterStateType::Locked && state != BoosterStateType::Free &&
                             state != BoosterStateType::None);
    switch (state) {
        case BoosterStateType::Selected:
            return SetBadge(badge, BadgeKind::Done);
        case BoosterStateType::NeedBuy:
            return SetBadge(badge, BadgeKind::More);
        case BoosterStateType::Infinite:
            return SetBadge(badge, BadgeKind::Count, "<sprite name=infinity>");
        default:
            return SetBadge(badge, BadgeKind::Count, std::to_string(count));
    }
}

}  // namespace Features::Boosters
