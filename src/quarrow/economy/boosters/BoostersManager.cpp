#include "quarrow/economy/boosters/BoostersManager.h"

#include "engine/json/JsonWriter.h"
#include "quarrow/core/config/ConfigProvider.h"
#include "quarrow/core/save/Progress.h"
#include "quarrow/core/time/DateTimeService.h"
#include "quarrow/economy/PlayerLevel.h"
#include "quarrow/economy/boosters/BoosterBuyPopup.h"
#include "quarrow/economy/wallet/Wallet.h"
#include "quarrow/economy/warnings/ShopDoor.h"
#include "quarrow/toolkit/popups/PopupService.h"
#include "quarrow/words/OfferWords.h"

namespace Features::Boosters {

using Economy::CurrencyType;

BoostersManager::BoostersManager(const Infrastructure::ConfigProvider& configProvider,
                                 Infrastructure::PopupService& popupService,
                                 Infrastructure::DateTimeService& dateTimeService,
                                 const Economy::IPlayerLevel& playerLevel, const ShopUi::ShopDoor& shopDoor,
                                 Economy::Wallet& wallet)
    : config_(configProvider.Get<BoosterConfig>()),
      popupService_(popupService),
      dateTimeService_(dateTimeService),
      playerLevel_(playerLevel),
      shopDoor_(shopDoor),
      wallet_(wallet) {}

BoostersManager::~BoostersManager() = default;

// ---- The models

void BoostersManager::Load(Infrastructure::Progress& progress) {
    boosterState_ = &progress.gameState.booster.Open<BoostersState>();
}

void BoostersManager::Initialize() {
    if (!registry_.empty()) return;
    // Models keep references to their saved rows, so the list must never move: it gets room for all types.
    boosterState_->states.reserve(boosterState_->states.size() + Engine::EnumValues<BoosterType>().size());
    auto addModels = [this](const std::vector<BoosterData>& rows, bool isInGame) {
        for (const BoosterData& row : rows) registry_.try_emplace(row.type, row, SavedState(row), isInGame);
    };
    addModels(config_.PreBoosters(), false);
    addModels(config_.InGameBoosters(), true);
    auto correctDates = [this] {
        const auto [now, isTrusted] = dateTimeService_.TryGetServerTime();
        if (!isTrusted) return;
        for (auto& [type, model] : registry_) model.InfiniteTime().Correct(now);
    };
    correctDates();
    timeChanges_ = dateTimeService_.OnChange.Subscribe([correctDates](auto) { correctDates(); });
}

BoosterItemState& BoostersManager::SavedState(const BoosterData& row) {
    auto& states = boosterState_->states;
    auto saved = std::ranges::find(states, row.type, &BoosterItemState::type);
    return saved != states.end() ? *saved : states.emplace_back(row.type, row.startCount);
}

BoosterItemState* BoostersManager::FindSavedState(BoosterType type) {
    auto saved = std::ranges::find(boosterState_->states, type, &BoosterItemState::type);
    if (saved != boosterState_->states.end()) return &*saved;
    for (const auto* rows : {&config_.PreBoosters(), &config_.InGameBoosters()}) {
        auto row = std::ranges::find(*rows, type, &BoosterData::type);
        if (row != rows->end()) return &SavedState(*row);
    }
    return nullptr;
}

void BoostersManager::Deinitialize() {
    timeChanges_.Dispose();
    tasks_.Clear();
    registry_.clear();
}

BoosterModel* BoostersManager::FindModel(BoosterType type) {
    auto found = registry_.find(type);
    return found == registry_.end() ? nullptr : &found->second;
}

void BoostersManager::ReportState(Engine::JsonWriter& json) const {
    json.Name("boosters").BeginObject();
    for (const auto& [type, model] : registry_) json.Name(Engine::EnumName(type)).Value(model.CurrentCount());
    json.EndObject();
}

// ---- Their states

Engine::DateTime BoostersManager::Now() const {
    return dateTimeService_.TryGetServerTime().now;
}

bool BoostersManager::IsInfiniteBooster(const BoosterModel& model) const {
    return model.InfiniteExpiresTime() >= Now();
}

float BoostersManager::GetInfiniteSecondsLeft(const BoosterModel& model) const {
    return static_cast<float>(std::max(model.InfiniteExpiresTime() - Now(), 0.0));
}

BoosterStateType BoostersManager::StateOf(const BoosterModel& model) const {
    const BoosterData& row = model.Data();
    int level = playerLevel_.CurrentLevelNumber();
    if (level < row.unlockLevel) return BoosterStateType::Locked;
    if (level == row.unlockLevel && row.isFreeOnUnlockLevel && !playerLevel_.HasLoseOnCurrentLevel())
        return BoosterStateType::Free;
    if (IsInfiniteBooster(model)) return BoosterStateType::Infinite;
    return model.CurrentCount() < 1 ? BoosterStateType::NeedBuy : BoosterStateType::Ready;
}

void BoostersManager::RefreshBoosterState(BoosterModel& model) const {
    model.SetState(StateOf(model));
}

void BoostersManager::Update(BoosterModel& model) {
    RefreshBoosterState(model);
    OnBoosterUpdated.Raise(model.Type());
}

std::vector<BoosterModel*> BoostersManager::RefreshPreBoosters() {
    std::vector<BoosterModel*> models;
    for (const BoosterData& row : config_.PreBoosters()) {
        BoosterModel* model = FindModel(row.type);
        if (!model) continue;  // an update has brought a new one, which begins with the next start
        RefreshBoosterState(*model);
        models.push_back(model);
    }
    return models;
}

// Free time that has run out.
void BoostersManager::Tick() {
    for (auto& [type, model] : registry_) {
        if (model.CurrentState() == BoosterStateType::Infinite && !IsInfiniteBooster(model)) Update(model);
    }
}

// ---- More of them

bool BoostersManager::AddBooster(BoosterType type, int amount) {
    BoosterItemState* saved = FindSavedState(type);
    if (!saved) return false;
    saved->count += amount;
    if (BoosterModel* model = FindModel(type)) Update(*model);
    return true;
}

bool BoostersManager::AddInfiniteBooster(BoosterType type, int minutes) {
    BoosterItemState* saved = FindSavedState(type);
    if (!saved) return false;
    Infrastructure::GivenTime{saved->infiniteBeginsTime, saved->infiniteExpiresTime}.Add(Now(),
                                                                                         minutes * 60.0);
    if (BoosterModel* model = FindModel(type)) Update(*model);
    return true;
}

Engine::Task<> BoostersManager::OpenBoosterBuyPopupAsync(const BoosterModel& model) {
    boosterBuyPopup_ = co_await popupService_.GetAsync<BoosterBuyPopup>();
    boosterBuyPopup_->SetUp(model, [this, type = model.Type()] { Buy(registry_.at(type)); });
    boosterBuyPopup_->Initialize();
    boosterBuyPopup_->Open();
}

void BoostersManager::Buy(BoosterModel& model) {
    const BoosterData& row = model.Data();
    std::string reason = fmt::format("{}_{}", Economy::Reason::Out::BoosterBuy, Engine::EnumName(row.type));
    if (wallet_.Decrease(CurrencyType::Coins, row.buyPrice, std::move(reason)) !=
        Economy::TransactionResult::Success) {
        shopDoor_.HandleNotEnough(CurrencyType::Coins,
                                  Infrastructure::PurchaseSystem::ShopOpenSource::BoosterBuyPopup);
        return;
    }
    boosterBuyPopup_->Close();
    AddBooster(row.type, row.buyCount);
}

}  // namespace Features::Boosters
