#include "quarrow/gameplay/hole/CharacterManager.h"

#include "engine/base/FrameClock.h"
#include "quarrow/core/config/ConfigProvider.h"
#include "quarrow/core/device/InputService.h"
#include "quarrow/gameplay/events/LevelEvents.h"
#include "quarrow/gameplay/hole/CharacterConfig.h"
#include "quarrow/gameplay/hole/CharacterView.h"
#include "quarrow/gameplay/level_creation/LevelCreateManager.h"

namespace Features::Level {

using namespace Engine;
using Events::ActionType;

CharacterManager::CharacterManager(const Infrastructure::ConfigProvider& configProvider,
                                   LevelConfiguration::LevelCreateManager& levelCreateManager, Infrastructure::InputService& input,
                                   PhysicsWorld& physics, RenderWorld& renderWorld, const FrameClock& clock,
                                   Events::CollectItemEvent& collectItemEvent,
                                   Events::LevelProgressChangeEvent& levelProgressChangeEvent)
    : config_(configProvider.Get<CharacterConfig>()),
      levelCreateManager_(levelCreateManager),
      input_(input),
      physics_(physics),
      renderWorld_(renderWorld),
      clock_(clock),
      collectItemEvent_(collectItemEvent),
      levelProgressChangeEvent_(levelProgressChangeEvent) {}

Task<> CharacterManager::InitializeAsync(CancellationToken) {
    if (characterView_) co_return;
    currentConfigData_ = &config_.GetDataByLevel(1);
    SceneObject& object = levelCreateManager_.GetLevelRoot().AddChild("Character");
    characterView_ = &object.Add<CharacterView>(physics_, renderWorld_, collectItemEvent_);
    characterView_->Initialize(currentConfigData_->scale, levelCreateManager_.GetCharacterSpawnPoint());
    subscriptions_ += levelProgressChangeEvent_.Subscribe([this](const Events::LevelProgressArgs& args) { OnLevelProgressChange(args); });
}

void CharacterManager::Deinitialize() {
    subscriptions_.Clear();
    if (characterView_) characterView_->Deinitialize();
    characterView_ = nullptr;
}

void CharacterManager::Tick() {
    if (clock_.Delta() > 0) characterView_->Tick({input_.X(), input_.Y()}, clock_.Delta());
}

void CharacterManager::FixedTick() {
    if (input_.HasInput()) {
        characterView_->FixedTick({input_.X(), input_.Y()}, currentConfigData_->moveSpeed, clock_.Delta());
    } else {
        characterView_->StopMove();
    }
}

void CharacterManager::OnLevelProgressChange(const Events::LevelProgressArgs& args) {
    int target = args.type == ActionType::Add      ? currentConfigData_->level + args.diff
                 : args.type == ActionType::Remove ? currentConfigData_->level - args.diff
                                                   : args.diff;
    currentConfigData_ = &config_.GetDataByLevel(std::clamp(target, 1, config_.GetMaxLevelData().level));
    ApplyCurrentRow();
}

void CharacterManager::ApplyCurrentRow() { characterView_->SetScale(currentConfigData_->scale); }

Vec3 CharacterManager::GetPosition() const { return characterView_->GetPosition(); }
SceneObject& CharacterManager::GetViewRoot() const { return characterView_->GetViewRoot(); }

}  // namespace Features::Level
