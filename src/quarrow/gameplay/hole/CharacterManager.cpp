#include "quarrow/gameplay/hole/CharacterManager.h"

#include "engine/base/FrameClock.h"
#include "engine/json/JsonWriter.h"
#include "engine/render/ModelRenderer.h"
#include "quarrow/core/config/ConfigProvider.h"
#include "quarrow/core/config/SystemSettingsConfig.h"
#include "quarrow/core/localization/TextOf.h"
#include "quarrow/gameplay/effects/CharacterFXController.h"
#include "quarrow/gameplay/flying_texts/TextKeys.h"
#include "quarrow/gameplay/hole/CharacterView.h"
#include "quarrow/gameplay/hole/ProgressSceneView.h"
#include "quarrow/gameplay/items/CollectableItem.h"
#include "quarrow/gameplay/level_creation/LevelCreateManager.h"
#include "quarrow/gameplay/session/LevelSessionData.h"
#include "quarrow/gameplay/super_speed/SuperSpeedController.h"
#include "quarrow/words/LevelEvents.h"

namespace Features::Level {

using namespace Engine;
using Events::ActionType;
using Events::Source;

// Seconds after a second chance in which bombs do nothing: what has just tipped over the edge falls for as long.
static constexpr double SafeTime = 0.6;

CharacterManager::CharacterManager(const Infrastructure::ConfigProvider& configProvider,
                                   LevelConfiguration::LevelCreateManager& levelCreateManager,
                                   Infrastructure::InputService& input,
                                   const SuperSpeed::SuperSpeedController& superSpeed, PhysicsWorld& physics,
                                   RenderWorld& renderWorld, const RenderView& camera, UiSystem& ui,
                                   const FrameClock& clock, Events::CollectItemEvent& collectItemEvent,
                                   Events::LevelProgressChangeEvent& levelProgressChangeEvent,
                                   Events::ExperienceAddRequest& experienceAddRequest,
                                   Events::DeathEvent& deathEvent,
                                   Events::SecondChanceEvent& secondChanceEvent)
    : config_(configProvider.Get<CharacterConfig>()),
      systemSettings_(configProvider.Get<Infrastructure::SystemSettingsConfig>()),
      levelCreateManager_(levelCreateManager),
      input_(input),
      superSpeed_(superSpeed),
      physics_(physics),
      renderWorld_(renderWorld),
      camera_(camera),
      ui_(ui),
      clock_(clock),
      collectItemEvent_(collectItemEvent),
      levelProgressChangeEvent_(levelProgressChangeEvent),
      experienceAddRequest_(experienceAddRequest),
      deathEvent_(deathEvent),
      secondChanceEvent_(secondChanceEvent) {}

void CharacterManager::RestoreSessionState(const LevelSessionData& sessionData) {
    prevSession_ = {sessionData.lastReportedLevel, sessionData.progress01, sessionData.pos.ToVector3()};
}

void CharacterManager::SaveSessionState(LevelSessionData& sessionData) {
    sessionData.pos = GetPosition();
    sessionData.progress01 = currentProgress01_;
}

Task<> CharacterManager::InitializeAsync(CancellationToken) {
    if (characterView_) co_return;
    PrevSession start =
        prevSession_.value_or(PrevSession{1, 0, levelCreateManager_.GetCharacterSpawnPoint()});
    size_ = start.size;
    level_ = size_;
    currentConfigData_ = config_.GetDataByLevel(level_);

    SceneObject& object = levelCreateManager_.GetLevelRoot().AddChild("Character");
    characterView_ = &object.Add<CharacterView>(
        CharacterView::Services{physics_, renderWorld_, camera_, ui_, collectItemEvent_,
                                levelCreateManager_.GetTable(), levelCreateManager_.GetLargestItemSize()});
    characterView_->Initialize(currentConfigData_.scale, start.pos);
    moveController_.emplace(*characterView_, input_, clock_);
    characterViewType_ = UsualViewType();
    ApplyCurrentRow();
    SetProgressSlider(start.progress01, false);

    subscriptions_ += levelProgressChangeEvent_.Subscribe(
        [this](const Events::LevelProgressArgs& args) { OnLevelProgressChange(args); });
    subscriptions_ += collectItemEvent_.Subscribe([this](CollectableItem* item) { OnItemCollected(*item); });
    subscriptions_ += secondChanceEvent_.Subscribe([this](bool isOpen) {
        if (isOpen) return;
        safeUntil_ = clock_.Time() + SafeTime;
        characterView_->Progress().ShowText(true);
    });
    subscriptions_ += experienceAddRequest_.Subscribe([this](const Events::ExperienceArgs& args) {
        if (args.source == Source::BoostBottle) characterView_->Effects().PlayBoostBottleFx();
    });
}

void CharacterManager::Deinitialize() {
    subscriptions_.Clear();
    moveController_.reset();
    if (characterView_) characterView_->Deinitialize();
    characterView_ = nullptr;
}

void CharacterManager::Tick() {
    moveController_->Tick();
}
void CharacterManager::FixedTick() {
    moveController_->FixedTick();
}

CharacterViewType CharacterManager::UsualViewType() const {
    return superSpeed_.IsSuperSpeedActive() ? CharacterViewType::SuperSpeed : CharacterViewType::Base;
}

void CharacterManager::OnLevelProgressChange(const Events::LevelProgressArgs& args) {
    bool isSizeBooster = args.source == Source::SizeBooster;
    bool isLevelUp = args.source == Source::ExpLevelUp;
    if (isSizeBooster && args.type == ActionType::Add) characterViewType_ = CharacterViewType::Boosted;
    if (isSizeBooster && args.type == ActionType::Remove) characterViewType_ = UsualViewType();
    if (isLevelUp) size_ = args.levelByCurrentXp;
    level_ = args.ChangedLevel(level_);
    currentConfigData_ = config_.GetDataByLevel(std::max(level_, 1));
    ApplyCurrentRow();
    if (isSizeBooster && args.type == ActionType::Add) characterView_->Effects().PlaySizeBoosterFX();
    if (isLevelUp) characterView_->PlayLevelUpFx();
}

void CharacterManager::ApplyCurrentRow() {
    bool isSuperSpeed = superSpeed_.IsSuperSpeedActive();
    characterView_->SetScale(currentConfigData_.scale);
    moveController_->SetMoveSpeed(
        (isSuperSpeed ? currentConfigData_.superSpeed : currentConfigData_.moveSpeed) *
        systemSettings_.SettingsData().holeSpeedMultiplier);
    characterView_->Progress().SetText(Infrastructure::TextOf(Infrastructure::LocKeys::Character::Size) +
                                       " " + std::to_string(size_));
    characterView_->Effects().SetActiveSuperSpeedFX(isSuperSpeed);
    characterView_->SetCharacterViewType(characterViewType_);
}

void CharacterManager::OnItemCollected(const CollectableItem& item) {
    characterView_->Gulp();
    if (!IsKilledBy(item)) return;
    // Nothing is written over the blast, and no bomb falls on.
    characterView_->Progress().ShowText(false);
    item.MeshRenderer().SetEnabled(false);
    characterView_->Effects().PlayDeathVFX([this] { deathEvent_.ExecuteWithBomb(); });
}

bool CharacterManager::IsKilledBy(const CollectableItem& item) const {
    return item.Group() == ItemGroup::Damage && clock_.Time() >= safeUntil_;
}

void CharacterManager::SetProgressSlider(float progress01, bool smooth) {
    currentProgress01_ = progress01;
    characterView_->Progress().SetProgressSlider(progress01, smooth);
}

void CharacterManager::ReportState(JsonWriter& json) const {
    if (!characterView_) return;
    Vec3 position = GetPosition();
    json.Name("hole").BeginObject().Name("position").BeginArray();
    json.Value(position.x).Value(position.y).Value(position.z).EndArray();
    json.Name("size").Value(size_).EndObject();
}

Vec3 CharacterManager::GetPosition() const {
    return characterView_->GetPosition();
}
SceneObject& CharacterManager::GetViewRoot() const {
    return characterView_->GetViewRoot();
}

}  // namespace Features::Level
