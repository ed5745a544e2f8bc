// What the save record keeps of the season pass.
#pragma once

#include <vector>

#include "engine/base/DateTime.h"
#include "engine/base/Enum.h"
#include "engine/json/JsonFields.h"

namespace Features::SeasonPass {

ENGINE_ENUM(SeasonPassStateType, uint8_t, None = 0, InProgress = 1,
            FinishedTime = 2);  // until the menu has shown it
// The two rewards of a step.
ENGINE_ENUM(SlotViewType, uint8_t, Free = 0, InAppPremium = 1);

// Which rewards of a step have been taken: a bit for each.
struct SlotClaimState {
    int32_t idx = 0;
    uint8_t state = 0;

    bool IsClaimed(SlotViewType slot) const { return state & Bit(slot); }
    void SetClaimed(SlotViewType slot) { state |= Bit(slot); }

    static constexpr auto Fields() {
        using Engine::Field;
        return Engine::FieldList(Field("i", &SlotClaimState::idx), Field("s", &SlotClaimState::state));
    }

private:
    static uint8_t Bit(SlotViewType slot) { return static_cast<uint8_t>(1u << static_cast<unsigned>(slot)); }
};

struct SeasonPassState {
    SeasonPassStateType currentState{};
    int32_t startCountTimes = 0;  // seasons so far
    int32_t collectedCount = 0;   // points that the pass has shown
    int32_t scheduledCount = 0;   // won since
    bool isPremiumBought = false;
    Engine::DateTime endDate;
    std::vector<SlotClaimState> slots;
    int32_t startPopupShownTimes = 0;
    int32_t notifierRewardIdx = -1;  // the last step that the menu's widget has told of
    int32_t statePopupOpenCount = 0;
    // The last steps that analytics has heard of: of the ladder, and of the bonus bank.
    int32_t sendAnalyticsIdxFree = -1;
    int32_t sendAnalyticsIdxPrem = -1;
    int32_t sendAnalyticsIdxFreeAdd = -1;
    int32_t sendAnalyticsIdxPremAdd = -1;

    // For the next season.
    void Reset() {
        *this = {.currentState = currentState, .startCountTimes = startCountTimes + 1, .endDate = endDate};
    }

    static constexpr auto Fields() {
        using Engine::Field;
        using S = SeasonPassState;
        return Engine::FieldList(
            Field("state", &S::currentState), Field("stct", &S::startCountTimes),
            Field("collectedCount", &S::collectedCount), Field("scheduledCnt", &S::scheduledCount),
            Field("isPremium", &S::isPremiumBought), Field("endDate", &S::endDate, Engine::AsUnixSeconds),
            Field("slots", &S::slots), Field("startPopup", &S::startPopupShownTimes),
            Field("nRewIdx", &S::notifierRewardIdx), Field("opencount", &S::statePopupOpenCount),
            Field("sendanalyticsfree", &S::sendAnalyticsIdxFree),
            Field("sendanalyticsprem", &S::sendAnalyticsIdxPrem),
            Field("sendanalyticsfreeadd", &S::sendAnalyticsIdxFreeAdd),
            Field("sendanalyticspremadd", &S::sendAnalyticsIdxPremAdd));
    }
};

}  // namespace Features::SeasonPass
