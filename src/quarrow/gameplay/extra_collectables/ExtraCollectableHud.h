// Counters of the level's extra things, such as coins. ExtraCollectableUIService fills and moves them.
#pragma once

#include <map>

#include "engine/scene/SceneObject.h"
#include "quarrow/gameplay/extra_collectables/ExtraItemsUIConfig.h"

namespace Infrastructure {
class BroTweenSafe;
class Counter;
class Sign;
}  // namespace Infrastructure

namespace Features::Level {

class CountFx;

class ExtraCollectableSlotUi final : public Engine::Component {
public:
    static constexpr float SwitchToCheckmarkDelay = 0.5f;  // seconds of real time

    ExtraCollectableSlotUi(Infrastructure::Counter& root, Infrastructure::Sign& checkmark, CountFx& countFx)
        : root_(root), checkmark_(checkmark), countFx_(countFx) {}

    void SetUp(std::string icon, TextFormatType textFormatType);
    // A tick takes the number's place soon after it has reached its maximum.
    void SetCount(int current, int max);
    const Infrastructure::BroTweenSafe& PlayCountFx();

    Engine::RectTransform& IconRect() const;

private:
    Engine::Task<> SwitchToCheckmarkAsync(Engine::CancellationToken token);
    void ShowCheckmark(bool isShown);

    Infrastructure::Counter& root_;
    Infrastructure::Sign& checkmark_;
    CountFx& countFx_;
    TextFormatType textFormatType_{};
};

class ExtraCollectableHud final : public Engine::Component {
public:
    explicit ExtraCollectableHud(Engine::SceneObject& contentRoot) : contentRoot_(contentRoot) {}

    void Initialize() { Object().SetActive(true); }
    void Deinitialize();

    // The counter of a kind, made when it is first asked for.
    ExtraCollectableSlotUi& GetOrAdd(CollectableType itemType);
    // Null for a kind without a counter.
    ExtraCollectableSlotUi* TryGetSlot(CollectableType itemType) const;

    static std::string GetText(TextFormatType textFormatType, int current, int max);

private:
    Engine::SceneObject& contentRoot_;
    std::map<CollectableType, ExtraCollectableSlotUi*> slots_;
};

ExtraCollectableHud& BuildExtraCollectableHud(Engine::SceneObject& hud);
ExtraCollectableSlotUi& BuildExtraCollectableSlot(Engine::SceneObject& column);

}  // namespace Features::Level
