#include "quarrow/economy/rewards/RewardVisualDataService.h"

#include "quarrow/core/config/ConfigProvider.h"
#include "quarrow/economy/boosters/BoostersManager.h"
#include "quarrow/economy/rewards/FloatingPurchaseRewardItemView.h"
#include "quarrow/economy/rewards/RewardAnimationsConfig.h"
#include "quarrow/economy/rewards/RewardContainersConfig.h"
#include "quarrow/economy/rewards/RewardUtils.h"
#include "quarrow/economy/wallet/CurrencyConfig.h"
#include "quarrow/toolkit/main_ui/CanvasHelper.h"
#include "quarrow/toolkit/main_ui/MainUIProvider.h"
#include "quarrow/toolkit/pools/PoolService.h"
#include "quarrow/toolkit/tweens/BroTween.h"
#include "quarrow/toolkit/tweens/BroTweenAwait.h"

namespace Features::Economy {

using namespace Infrastructure;
using Boosters::BoosterType;

RewardVisualDataService::RewardVisualDataService(Boosters::BoostersManager& boostersManager,
                                                 const ConfigProvider& configProvider,
                                                 const Pool::PoolService& poolService,
                                                 const MainUIProvider& uiProvider)
    : boostersManager_(boostersManager),
      currencies_(configProvider.Get<CurrencyConfig>()),
      containers_(configProvider.Get<RewardContainersConfig>()),
      animations_(configProvider.Get<RewardAnimationsConfig>()),
      poolService_(poolService),
      uiProvider_(uiProvider) {}

void RewardVisualDataService::Initialize() {
    floatingIcons_ = &poolService_.Get<FloatingPurchaseRewardItemViewPool>();
}

// ---- Pictures

std::vector<RewardItemVisualData> RewardVisualDataService::ItemsOf(const ComplexReward& reward) const {
    std::vector<RewardItemVisualData> items;
    auto add = [&](PurchaseRewardType type, int32_t amount, bool isDisplayText) -> RewardItemVisualData& {
        return items.emplace_back(RewardItemVisualData{
            .amount = amount,
            .amountText = isDisplayText ? RewardVisualHelpers::GetText(type, amount) : std::string(),
            .rewardType = type});
    };
    for (const CurrencyOfferReward& part : reward.currencyOfferRewards) {
        RewardItemVisualData& item = add(PurchaseRewardType::Currency, part.amount, true);
        item.icon = part.overrideIconId;
        if (item.icon.empty()) {
            if (const CurrencyData* row = currencies_.TryGet(part.currencyType)) item.icon = row->iconName;
        }
        item.isDisplayRibbon = part.isDisplayRibbon;
        item.currencyType = part.currencyType;
    }
    auto addBoosters = [&](const std::vector<BoosterReward>& parts, PurchaseRewardType type) {
        for (const BoosterReward& part : parts) {
            RewardItemVisualData& item = add(type, part.amount, part.isDisplayAmount);
            if (auto* model = boostersManager_.FindModel(part.boosterType))
                item.icon = model->Data().iconName;
            item.isDisplayRibbon = part.isDisplayRibbon;
            item.boosterType = part.boosterType;
        }
    };
    addBoosters(reward.boosterRewards, PurchaseRewardType::Booster);
    addBoosters(reward.preBoosterRewards, PurchaseRewardType::PreBooster);
    for (const InfiniteBoosterReward& part : reward.infinitePreBoosterRewards) {
        RewardItemVisualData& item =
            add(PurchaseRewardType::InfinitePreBooster, part.timeLengthMinutes, part.isDisplayTimeText);
        if (auto* model = boostersManager_.FindModel(part.boosterType))
            item.icon = model->Data().infiniteIconName;
        item.isDisplayRibbon = part.isDisplayRibbon;
        item.isDisplayInfinityIcon = part.isDisplayInfinityIcon;
        item.boosterType = part.boosterType;
    }
    if (const InfiniteLifeReward& life = reward.infiniteLifeReward; life.HasValue()) {
        RewardItemVisualData& item =
            add(PurchaseRewardType::InfiniteLife, life.timeLengthMinutes, life.isDisplayTimeText);
        item.icon = "life";
        item.isDisplayRibbon = life.isDisplayRibbon;
        item.isDisplayInfinityIcon = true;
        item.currencyType = CurrencyType::Life;
    }
    return items;
}

RewardContainerVisualData RewardVisualDataService::GetContainerData(const ComplexReward& reward) const {
    RewardContainerVisualData data{.rewards = ItemsOf(reward)};
    if (auto container = containers_.TryGetRewardContainerReward(reward.containerId)) {
        data.haveContainer = true;
        data.containerIcon = container->iconName;
        data.containerRewards = ItemsOf(container->reward);
    }
    return data;
}

std::vector<RewardItemVisualData> RewardVisualDataService::GetOfferItems(const ComplexReward& reward) const {
    std::vector<RewardItemVisualData> items = GetContainerData(reward).GetAllItems();
    RewardVisualHelpers::MergeEqualItems(items);  // the box may hold more of the same
    for (RewardItemVisualData& item : items) {
        if (item.rewardType == PurchaseRewardType::InfiniteLife) continue;  // its time may be left out
        item.amountText = RewardVisualHelpers::GetText(item.rewardType, item.amount);
        if (item.rewardType != PurchaseRewardType::Booster &&
            item.rewardType != PurchaseRewardType::PreBooster)
            continue;
        item.amountText = "x" + item.amountText;
        if (auto* model = boostersManager_.FindModel(item.boosterType))
            item.icon = model->Data().shopIconName;
    }
    return items;
}

std::vector<RewardItemVisualData> RewardVisualDataService::GetAllItems(
    const std::vector<ComplexReward>& rewards) const {
    std::vector<RewardItemVisualData> items;
    for (const ComplexReward& reward : rewards) {
        for (RewardItemVisualData& item : GetContainerData(reward).GetAllItems())
            items.push_back(std::move(item));
    }
    RewardVisualHelpers::MergeEqualItems(items);
    RewardVisualHelpers::SortByDefaultOrder(items);
    // What can be owned only once.
    auto addOnce = [&](const char* icon, auto has) {
        if (std::ranges::any_of(rewards, has)) items.push_back({.icon = icon});
    };
    addOnce("pass", [](const ComplexReward& reward) { return reward.fullSeasonPassPremium; });
    int lives = 0;
    for (const ComplexReward& reward : rewards) lives += reward.additionalMaxLifeReward.amount;
    if (lives > 0) items.push_back({.icon = "life", .amountText = fmt::format("+{}", lives)});
    addOnce("premium", [](const ComplexReward& reward) { return reward.goldProfile; });
    addOnce("no-ads", [](const ComplexReward& reward) { return reward.noAdsIncluded; });
    return items;
}

RewardContainerVisualData RewardVisualDataService::GetContainerData(std::string_view rewardJson) const {
    auto reward = RewardUtils::ConvertFromJson(rewardJson);
    return reward ? GetContainerData(*reward) : RewardContainerVisualData();
}

std::optional<RewardItemVisualData> RewardVisualDataService::GetFirstRewardVisualData(
    const ComplexReward& reward) const {
    std::vector<RewardItemVisualData> items = ItemsOf(reward);
    if (items.empty()) return std::nullopt;
    return std::move(items.front());
}

std::optional<RewardItemVisualData> RewardVisualDataService::GetFirstRewardVisualData(
    std::string_view rewardJson) const {
    auto reward = RewardUtils::ConvertFromJson(rewardJson);
    return reward ? GetFirstRewardVisualData(*reward) : std::nullopt;
}

// ---- Flights

BroTweenSafe RewardVisualDataService::Prepare(const RewardItemVisualData& item, Engine::Vec2 position) const {
    auto* icon = floatingIcons_->TryGetItem();
    return icon ? icon->GetFloatTween(item, position, animations_.Animations().rewardFlyoutIconScale)
                : BroTweenSafe();
}

Engine::Task<> RewardVisualDataService::PlayFloatingIconsAsync(RewardContainerVisualData containerData,
                                                               Engine::Vec2 startPosition,
                                                               Engine::CancellationToken token) {
    token.ThrowIfCancelled();
    const std::vector<RewardItemVisualData> items = containerData.GetAllItems();
    const int count = static_cast<int>(items.size());
    const Engine::Vec2 unit = CanvasHelper::GetCorrectiveCoefficients(uiProvider_.OverPopupRoot());
    // All of them stay within the screen, also from a chest at its edge. The widest row lies evenly around its middle.
    const Engine::Rect screen = uiProvider_.OverPopupRoot().Rectangle().WorldRect();
    constexpr float IconRoom = 110;  // half an icon and its number
    const float room = std::min(unit.x * (IconRoom - animations_.PlaceOf(0, count).x), screen.size.x / 2);
    startPosition.x = std::clamp(startPosition.x, screen.min.x + room, screen.Max().x - room);
    BroSequence& flights = BroTween::Sequence().SetUpdate(true);
    float start = 0;
    for (int i = 0; i < count; ++i) {
        BroTweenSafe flight = Prepare(items[i], startPosition + unit * animations_.PlaceOf(i, count));
        if (!flight.IsValid()) continue;
        flights.Insert(start, flight);
        start += animations_.Animations().rewardFlyoutInterval;
    }
    co_await flights.Play().ToAwaitable(BroTweenCancelBehaviour::CompleteWithCallback, token);
}

Engine::Task<> RewardVisualDataService::PlayFloatingIconAsync(RewardItemVisualData item,
                                                              Engine::Vec2 position,
                                                              Engine::CancellationToken token) {
    BroTweenSafe flight = Prepare(item, position);
    flight.SetUpdate(true);
    flight.Play();
    co_await flight.ToAwaitable(BroTweenCancelBehaviour::CompleteWithCallback, token);
}

}  // namespace Features::Economy
