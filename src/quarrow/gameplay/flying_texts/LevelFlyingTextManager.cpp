#include "quarrow/gameplay/flying_texts/LevelFlyingTextManager.h"

#include "quarrow/core/config/ConfigProvider.h"
#include "quarrow/core/input/InputService.h"
#include "quarrow/core/localization/TextOf.h"
#include "quarrow/gameplay/flying_texts/FlyingTextConfig.h"
#include "quarrow/gameplay/flying_texts/TextKeys.h"
#include "quarrow/gameplay/items/CollectableItem.h"
#include "quarrow/gameplay/items/CollectablesConfig.h"
#include "quarrow/toolkit/pools/FloatingText.h"
#include "quarrow/toolkit/pools/PoolService.h"
#include "quarrow/words/LevelEvents.h"

namespace Features::Level {

using namespace Infrastructure::Pool;
using Engine::Vec2;
namespace LocKeys = Infrastructure::LocKeys;

LevelFlyingTextManager::LevelFlyingTextManager(const PoolService& poolService,
                                               const Infrastructure::ConfigProvider& configProvider,
                                               const Infrastructure::InputService& inputService,
                                               Events::CollectItemEvent& collectItemEvent,
                                               Events::LevelProgressChangeEvent& levelProgressChangeEvent)
    : pool_(poolService.Get<FloatingTextPool>()),
      config_(configProvider.Get<FlyingTextConfig>()),
      collectables_(configProvider.Get<CollectablesConfig>()),
      inputService_(inputService),
      collectItemEvent_(collectItemEvent),
      levelProgressChangeEvent_(levelProgressChangeEvent) {}

void LevelFlyingTextManager::Initialize() {
    subscriptions_ +=
        collectItemEvent_.Subscribe([this](const CollectableItem* item) { OnItemCollected(*item); });
    subscriptions_ += levelProgressChangeEvent_.Subscribe(
        [this](const Events::LevelProgressArgs& args) { OnSizeChanged(args); });
}

void LevelFlyingTextManager::OnItemCollected(const CollectableItem& item) {
    const CollectablesData* row = collectables_.TryGet(item.Type());
    if (!row || row->cost <= 0) return;
    if (PoolableFloatingText* text = pool_.TryGetItem(FloatingTextType::PointsCounter))
        text->Show(fmt::format("+{}", row->cost), RandomPlaceForPoints(), config_.TextScale(row->cost), true);
}

Vec2 LevelFlyingTextManager::RandomPlaceForPoints() {
    const FlyingTextTargetData& target = config_.TextTarget();
    // Anywhere in a circle alike.
    float radius = std::sqrt(random_.Value()), angle = random_.Range(0.0f, 2 * Engine::Pi);
    return {radius * std::cos(angle) * target.counterRandPosX - inputService_.X() * target.inputMultiplierX,
            radius * std::sin(angle) * target.counterRandPosY + target.counterTextHeight};
}

void LevelFlyingTextManager::OnSizeChanged(const Events::LevelProgressArgs& args) {
    using Events::Source;
    if (args.type != Events::ActionType::Add) return;
    if (args.source != Source::ExpLevelUp && args.source != Source::SizeBooster) return;
    std::string words =
        args.source == Source::ExpLevelUp
            ? Infrastructure::TextOf(LocKeys::Character::LevelUp, std::to_string(args.levelByCurrentXp))
            : Infrastructure::TextOf(LocKeys::Character::SizeUp);
    if (sizeText_) sizeText_->ForceStop();  // one after the other would lie on it
    sizeText_ = pool_.TryGetItem(FloatingTextType::LevelUpSize);
    if (sizeText_) sizeText_->Show(std::move(words), {0, config_.TextTarget().levelUpTextHeight}, 1, true);
}

}  // namespace Features::Level
