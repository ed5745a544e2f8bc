#include "quarrow/live_events/season_pass/SeasonPassPurchasePopup.h"

#include "quarrow/core/config/ConfigProvider.h"
#include "quarrow/core/localization/TextOf.h"
#include "quarrow/core/utilities/TimeUtils.h"
#include "quarrow/live_events/season_pass/SeasonPassConfig.h"
#include "quarrow/live_events/season_pass/SeasonPassManager.h"
#include "quarrow/live_events/season_pass/TextKeys.h"
#include "quarrow/social/profile/PlayerProfileController.h"
#include "quarrow/social/profile/ProfilePicture.h"
#include "quarrow/toolkit/popups/PopupFrame.h"
#include "quarrow/toolkit/ui/CostlyButton.h"
#include "quarrow/toolkit/ui/EverySecond.h"
#include "quarrow/toolkit/ui/Widgets.h"

namespace Features::SeasonPass {

using namespace Engine;
using namespace Infrastructure;

void SeasonPassPurchasePopup::Construct(
    SeasonPassManager& manager, const ConfigProvider& configProvider,
    const PlayerProfile::PlayerProfileController& playerProfileController) {
    manager_ = &manager;
    configProvider_ = &configProvider;
    playerProfileController_ = &playerProfileController;
}

void SeasonPassPurchasePopup::SetUp(std::string badge, std::function<void()> onBuyCallback) {
    pieces_.badge->Object().SetActive(!badge.empty());
    pieces_.badge->SetText(std::move(badge));
    onBuyCallback_ = std::move(onBuyCallback);
}

void SeasonPassPurchasePopup::SetPrice(std::string price) {
    pieces_.buyButton->SetText(std::move(price));
}

void SeasonPassPurchasePopup::OnInitialize() {
    using namespace LocKeys::SeasonPassOffer;
    pieces_.timerTxt->Object().Add<EverySecond>(
        [this] { pieces_.timerTxt->SetText(TimeUtils::GetTimeStringForWidget(manager_->GetTimeRest())); });
    pieces_.headerTxt->SetText(TextOf(SeasonPassOfferHeader));
    pieces_.offerTxt->SetText(TextOf(SeasonPassOfferText));
    pieces_.rewardTxt->SetText(TextOf(SeasonPassOfferRewardText));
    pieces_.premiumReward->Label().SetText(TextOf(SeasonPassOfferPremiumReward));
    pieces_.maxLifeReward->Label().SetText(TextOf(SeasonPassOfferMaxLifeReward));
    pieces_.goldProfileReward->Label().SetText(TextOf(SeasonPassOfferGoldProfileReward));
    pieces_.noAdsReward->Label().SetText(TextOf(SeasonPassOfferNoAdsReward));
    // Always three: the premium rewards, which a line above names already, make room for this one.
    const bool savesAds = configProvider_->Get<SeasonPassConfig>().Feature().isAdsOnFreeRewards;
    pieces_.premiumReward->Object().SetActive(!savesAds);
    pieces_.noAdsReward->Object().SetActive(savesAds);

    playerProfileController_->ShowInGold(*pieces_.avatarImage, *pieces_.nameTxt);
    // With the season the pass is no longer for sale.
    subscriptions_ += manager_->OnStateChanged.Subscribe([this](SeasonPassStateType) { Close(); });
    subscriptions_ += pieces_.buyButton->OnClick.Subscribe([this] {
        if (auto callback = onBuyCallback_) callback();
    });
}

SeasonPassPurchasePopup::Pieces SeasonPassPurchasePopup::LayOut(SceneObject& popup) {
    Tray& tray = AddTray(AddPopupContent(popup), {});
    Pieces pieces;
    pieces.headerTxt = tray.Title();
    pieces.timerTxt = AddCounter(tray.Object(), {.picture = "time-up", .height = 64});
    pieces.avatarImage = PlayerProfile::AddProfilePicture(tray.Object(), 240);
    pieces.nameTxt = AddText(tray.Object(), {}, {.size = Style::HeadingText});
    Place(*pieces.nameTxt).Size(740, 70);
    pieces.offerTxt = AddText(tray.Object(), {}, {.weight = Style::SemiBold});
    Place(*pieces.offerTxt).Size(740, 60);
    pieces.badge = AddFlag(tray.Object(), {}, Tone::Green);
    pieces.rewardTxt = AddText(tray.Object(), {}, {.weight = Style::SemiBold});
    Place(*pieces.rewardTxt).Size(740, 60);
    auto addReward = [&](const char* picture) -> Row& {
        return AddRow(tray.Object(), {.picture = picture, .size = {788, 124}, .roomOnTheRight = 24});
    };
    pieces.premiumReward = addReward("pass");
    pieces.maxLifeReward = addReward("life");
    pieces.goldProfileReward = addReward("premium");
    pieces.noAdsReward = addReward("no-ads");
    pieces.buyButton = AddButton(tray.Object(), {.size = Style::L, .width = 788});
    pieces.buyButton->Object().SetName("Buy");
    pieces.buyButton->Object().Add<CostlyButton>();
    return pieces;
}

SeasonPassPurchasePopup& BuildSeasonPassPurchasePopup(SceneObject& popup) {
    return popup.Add<SeasonPassPurchasePopup>(SeasonPassPurchasePopup::LayOut(popup));
}

}  // namespace Features::SeasonPass
