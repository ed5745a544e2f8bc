// Eating makes the hole grow: adds up the experience of a level and announces each new size.
#pragma once

#include "quarrow/core/lifecycle/Contracts.h"
#include "quarrow/gameplay/hole/ExperienceBase.h"
#include "quarrow/gameplay/session/LevelSessionSavable.h"

namespace Infrastructure {
class ConfigProvider;
}
namespace Features::Events {
class CollectItemEvent;
class ExperienceAddRequest;
class LevelProgressChangeEvent;
class LevelProgressChangeRequestEvent;
struct LevelProgressArgs;
}  // namespace Features::Events

namespace Features::Level {

class CharacterManager;
class CollectableItem;
class CollectablesConfig;

class LevelUpManager final : public Infrastructure::ISystemInitializable,
                             public Infrastructure::ISystemDeinitializable,
                             public ILevelSessionSavable {
public:
    LevelUpManager(const Infrastructure::ConfigProvider& configProvider, CharacterManager& characterManager,
                   Events::CollectItemEvent& collectItemEvent,
                   Events::LevelProgressChangeEvent& levelProgressChangeEvent,
                   Events::LevelProgressChangeRequestEvent& levelProgressChangeRequestEvent,
                   Events::ExperienceAddRequest& experienceAddRequest);

    void Initialize() override;
    void Deinitialize() override;
    void RestoreSessionState(const LevelSessionData& sessionData) override;
    void SaveSessionState(LevelSessionData& sessionData) override;

    void AddPoints(int value);
    const ExperienceBase& State() const { return state_; }

private:
    void OnLevelUp();
    void OnItemCollected(const CollectableItem& item);
    void OnChangeRequested(const Events::LevelProgressArgs& args);

    const CollectablesConfig& collectables_;
    CharacterManager& characterManager_;
    Events::CollectItemEvent& collectItemEvent_;
    Events::LevelProgressChangeEvent& levelProgressChangeEvent_;
    Events::LevelProgressChangeRequestEvent& levelProgressChangeRequestEvent_;
    Events::ExperienceAddRequest& experienceAddRequest_;
    ExperienceBase state_;
    int lastReportedLevel_ = 1;
    int prevSessionExperience_ = 0;
    bool isInit_ = false;
    Engine::Subscriptions subscriptions_;
};

}  // namespace Features::Level
