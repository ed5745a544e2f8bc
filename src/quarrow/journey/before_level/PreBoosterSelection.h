// What the player picks before a level, in the popup from which it begins. Each scene that begins levels has
// one; only what is handed over reaches the level.
//
// A tap on a booster in stock picks it, or no longer. One that the level has just unlocked costs nothing: it
// is picked once, and stays. Boosters with free time left need no picking, the level takes them all.
#pragma once

#include <functional>

#include "engine/base/Event.h"
#include "engine/base/Handle.h"
#include "engine/tasks/Task.h"
#include "quarrow/words/BoosterType.h"
#include "quarrow/words/LevelWords.h"

namespace Infrastructure {
class AnalyticSender;
class PopupService;
}  // namespace Infrastructure
namespace Infrastructure::Pool {
class PoolableFloatingText;
class PoolService;
}  // namespace Infrastructure::Pool

namespace Features::Boosters {

class BoosterModel;
class BoostersManager;
class PreBoostersPopup;

class PreBoosterSelection {
public:
    PreBoosterSelection(BoostersManager& boostersManager, Infrastructure::PopupService& popupService,
                        const Infrastructure::Pool::PoolService& poolService,
                        Infrastructure::AnalyticSender& analytics);
    ~PreBoosterSelection();

    struct Offer {
        int level;
        Level::LevelDifficulty difficulty;
        bool isLost;  // and would be tried again
        std::function<void()> onStart, onClose;
    };
    Engine::Task<> OpenPopupAsync(Offer offer);
    void ClosePopup();
    // Closes it, too. The next level gets what was picked.
    void HandOver();

private:
    Engine::Task<> ShowAsync(Offer offer);
    void OnSlotClick(BoosterModel& model);
    void RefreshSlotView(const BoosterModel& model) const;
    void ShowInfinitePreBoosterText(const BoosterModel& model);

    BoostersManager& boostersManager_;
    Infrastructure::PopupService& popupService_;
    const Infrastructure::Pool::PoolService& poolService_;
    Infrastructure::AnalyticSender& analytics_;

    Engine::Ref<PreBoostersPopup> popup_;
    std::vector<BoosterType> selectedPreBoosters_;
    BoosterType freePreBoosterLocked_{};
    Engine::Ref<Infrastructure::Pool::PoolableFloatingText> flyText_;
    Engine::Subscriptions subscriptions_;
};

}  // namespace Features::Boosters
