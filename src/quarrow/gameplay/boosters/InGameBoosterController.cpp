#include "quarrow/gameplay/boosters/InGameBoosterController.h"

#include "engine/json/JsonWriter.h"
#include "engine/tasks/TaskLoop.h"
#include "quarrow/core/config/ConfigProvider.h"
#include "quarrow/core/input/InputService.h"
#include "quarrow/economy/boosters/BoostersManager.h"
#include "quarrow/gameplay/boosters/BoostersPanelHud.h"
#include "quarrow/gameplay/boosters/InGameBoosterBehaviour.h"
#include "quarrow/gameplay/boosters/StartBoosters.h"
#include "quarrow/gameplay/boosters/UsedBoosters.h"
#include "quarrow/gameplay/level_data/DifficultySkinConfiguration.h"
#include "quarrow/gameplay/level_service/LevelSource.h"
#include "quarrow/gameplay/session/LevelSessionData.h"
#include "quarrow/toolkit/main_ui/MainUIProvider.h"
#include "quarrow/words/LevelEvents.h"

namespace Features::Boosters {

InGameBoosterController::InGameBoosterController(
    const Infrastructure::ConfigProvider& configProvider, const LevelConfiguration::ILevelSource& levelSource,
    const Infrastructure::MainUIProvider& mainUIProvider, Infrastructure::InputService& inputService,
    Infrastructure::Instantiator& instantiator, BoostersManager& boostersManager,
    StartBoosters& startBoosters, UsedBoosters& usedBoosters, Events::LevelFinishEvent& levelFinishEvent,
    const Engine::FrameClock& clock)
    : configProvider_(configProvider),
      config_(configProvider.Get<BoosterConfig>()),
      levelSource_(levelSource),
      panel_(mainUIProvider.Hud().Part<BoostersPanelHud>()),
      inputService_(inputService),
      instantiator_(instantiator),
      boostersManager_(boostersManager),
      startBoosters_(startBoosters),
      usedBoosters_(usedBoosters),
      levelFinishEvent_(levelFinishEvent),
      clock_(clock) {}

InGameBoosterController::~InGameBoosterController() = default;

void InGameBoosterController::Initialize() {
    if (!inGameRegistry_.empty()) return;
    subscriptions_ += levelFinishEvent_.Subscribe([this] {
        StopActiveBoosters();
        slotClicks_.Clear();
    });
    SelectPreBoosters();
    const auto& skins = configProvider_.Get<Level::DifficultySkinConfiguration>();
    // One that an update has just brought begins with the next start.
    std::vector<BoosterData> known;
    std::ranges::copy_if(config_.InGameBoosters(), std::back_inserter(known),
                         [this](const BoosterData& row) { return boostersManager_.FindModel(row.type); });
    panel_.Initialize(known, skins.GetDifficultySkin(levelSource_.GetCurrentLevelData().difficulty).frame,
                      inputService_);
    for (const BoosterData& row : known) AddBooster(*boostersManager_.FindModel(row.type));
    subscriptions_ += boostersManager_.OnBoosterUpdated.Subscribe([this](BoosterType type) {
        auto booster = inGameRegistry_.find(type);
        if (booster != inGameRegistry_.end()) booster->second->View().RefreshState(booster->second->Model());
    });
    ResumeBoosters();
}

void InGameBoosterController::Deinitialize() {
    tasks_.Clear();
    slotClicks_.Clear();
    subscriptions_.Clear();
    StopActiveBoosters();
    inGameRegistry_.clear();
    panel_.Deinitialize();
}

// ---- Before the first touch

// Those that were chosen, and those that are free for a while. In a level that is resumed they have acted.
void InGameBoosterController::SelectPreBoosters() {
    const std::vector<BoosterType> chosen = boostersManager_.TakeSelectedPreBoosters();
    if (prevSessionActiveBoosters_) return;
    std::vector<BoosterType> acting;
    for (BoosterModel* model : boostersManager_.RefreshPreBoosters()) {
        bool isInfinite = model->CurrentState() == BoosterStateType::Infinite;
        if (!isInfinite && std::ranges::find(chosen, model->Type()) == chosen.end()) continue;
        selectedPreBoosters_.push_back(model);
        acting.push_back(model->Type());
    }
    usedBoosters_.AddSelectedPreBoosters(acting);
}

Engine::Task<> InGameBoosterController::ExecuteScheduledAsync(Engine::CancellationToken token) {
    if (selectedPreBoosters_.empty()) co_return;
    const BoosterCommonData& common = config_.Common();
    co_await Engine::UnscaledSeconds(common.preBoosterAnimDelaySec, token);
    for (const BoosterModel* model : selectedPreBoosters_)
        tasks_.Run(startBoosters_.ApplyAsync(model->Type(), model->Data().boostedValue, token));
    // What cost nothing now will cost nothing, though its free time may end before the first touch.
    std::erase_if(selectedPreBoosters_, [](const BoosterModel* model) {
        return model->CurrentState() == BoosterStateType::Infinite;
    });
    co_await Engine::UnscaledSeconds(common.preBoosterAnimSec, token);
}

void InGameBoosterController::DecreaseSelectedPreBoosters() {
    for (BoosterModel* model : selectedPreBoosters_) model->Decrease();
    selectedPreBoosters_.clear();
}

// ---- In play

void InGameBoosterController::AddBooster(BoosterModel& model) {
    InGameBoosterSlotView& slot = panel_.GetSlotView(model.Type());
    auto& booster = inGameRegistry_[model.Type()] = CreateInGameBooster(instantiator_, model, slot);
    Refresh(*booster);
    slotClicks_ += slot.OnClick.Subscribe([this, &booster = *booster] { OnSlotClick(booster); });
}

void InGameBoosterController::Refresh(InGameBoosterBehaviour& booster) {
    boostersManager_.RefreshBoosterState(booster.Model());
    booster.View().RefreshState(booster.Model());
}

void InGameBoosterController::OnSlotClick(InGameBoosterBehaviour& booster) {
    if (booster.Model().CurrentState() == BoosterStateType::NeedBuy) {
        boostersManager_.OpenBoosterBuyPopup(booster.Model());
        return;
    }
    booster.View().SetRunning(true);
    booster.View().SetProgress(1);
    waitingBoosters_.push_back(&booster);
}

void InGameBoosterController::Use(InGameBoosterBehaviour& booster) {
    booster.Apply();
    Refresh(booster);
    activeBoosters_.push_back(&booster);
    usedBoosters_.AddInGameBooster(booster.Model().Type());
    OnUsed.Raise();
}

void InGameBoosterController::Tick() {
    // The stick may be switched on behind an open popup, which holds the time.
    if (!inputService_.IsEnabled() || clock_.Delta() <= 0) return;
    for (InGameBoosterBehaviour* booster : std::exchange(waitingBoosters_, {})) Use(*booster);
    for (size_t i = activeBoosters_.size(); i-- > 0;) {
        InGameBoosterBehaviour& booster = *activeBoosters_[i];
        booster.Tick(clock_.Delta());
        if (!booster.IsOff()) continue;
        activeBoosters_.erase(activeBoosters_.begin() + static_cast<ptrdiff_t>(i));
        booster.Unapply();
    }
}

void InGameBoosterController::StopActiveBoosters() {
    waitingBoosters_.clear();
    for (InGameBoosterBehaviour* booster : std::exchange(activeBoosters_, {})) booster->Deinitialize();
}

// ---- Interrupted levels

void InGameBoosterController::RestoreSessionState(const Level::LevelSessionData& sessionData) {
    prevSessionActiveBoosters_ = sessionData.activeBoosters;
}

void InGameBoosterController::ResumeBoosters() {
    if (!prevSessionActiveBoosters_) return;
    for (auto [type, seconds] : *prevSessionActiveBoosters_) {
        auto found = inGameRegistry_.find(type);
        if (seconds <= 0 || found == inGameRegistry_.end()) continue;
        found->second->ApplyRestore(static_cast<float>(seconds));
        activeBoosters_.push_back(found->second.get());
    }
}

void InGameBoosterController::SaveSessionState(Level::LevelSessionData& sessionData) {
    sessionData.activeBoosters.clear();
    for (const InGameBoosterBehaviour* booster : activeBoosters_) {
        int seconds = static_cast<int>(std::nearbyint(booster->CurrentTime()));
        if (seconds > 0) sessionData.activeBoosters[booster->Model().Type()] = seconds;
    }
}

void InGameBoosterController::ReportState(Engine::JsonWriter& json) const {
    json.Name("runningBoosters").BeginObject();
    for (const InGameBoosterBehaviour* booster : activeBoosters_)
        json.Name(Engine::EnumName(booster->Model().Type())).Value(booster->CurrentTime());
    json.EndObject();
}

}  // namespace Features::Boosters
