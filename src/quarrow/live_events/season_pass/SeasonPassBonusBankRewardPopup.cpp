#include "quarrow/live_events/season_pass/SeasonPassBonusBankRewardPopup.h"

#include "quarrow/core/localization/TextOf.h"
#include "quarrow/core/senses/Senses.h"
#include "quarrow/core/utilities/Utils.h"
#include "quarrow/economy/rewards/RewardVisualDataService.h"
#include "quarrow/economy/rewards/TextKeys.h"
#include "quarrow/live_events/season_pass/TextKeys.h"
#include "quarrow/toolkit/popups/PopupFrame.h"
#include "quarrow/toolkit/tweens/BroTween.h"
#include "quarrow/toolkit/ui/Widgets.h"
#include "quarrow/toolkit/widgets/WidgetManager.h"

namespace Features::SeasonPass {

using namespace Engine;
using namespace Infrastructure;

void SeasonPassBonusBankRewardPopup::SetReward(const Economy::UnseenReward& reward) {
    const auto items = rewardVisuals_->GetAllItems(reward.rewards);
    if (!items.empty()) {
        pieces_.currencyIcon->SetPicture(items.front().icon);
        targetTextCount_ = items.front().amount;
    }
    if (const auto* widget = widgetManager_->TryGetWidget(MainMenu::WidgetId::SeasonPass))
        startPosition_ = Vec2(widget->IconPosition());
}

void SeasonPassBonusBankRewardPopup::OnInitialize() {
    pieces_.headerText->SetText(TextOf(LocKeys::SeasonPass::BonusBankHeader));
    click_ = pieces_.collectRewardButton->OnClick.Subscribe([this] { OnTapHandler(); });
}

void SeasonPassBonusBankRewardPopup::OnBeginOpen() {
    constexpr float Time = 0.8f, ArcHeight = 150;
    currentPhase_ = Phase::WaitShow;
    pieces_.currencyText->SetText("0");
    pieces_.tapToContinueText->Object().SetActive(false);
    PlaySound(SfxType::ResultScreen);

    Transform& icon = pieces_.mainIcon->GetTransform();
    const Vec2 end(icon.LocalPosition());
    const Vec2 start = startPosition_ ? Vec2(icon.Parent()->PointToLocal(Vec3(*startPosition_, 0))) : end;
    auto fly = [this, start, end](float share) {
        const float arc = 4 * share * (1 - share) * ArcHeight;
        pieces_.mainIcon->GetTransform().SetLocalPosition(
            Vec3(glm::mix(start, end, share) + Vec2(0, arc), 0));
    };
    fly(0);
    seq_ = BroTween::Sequence()
               .SetUpdate(true)
               .Append(BroTween::Float(*this, fly, Time).SetEase(Ease::InOutSine))
               .Insert(0, BroTween::Scale(icon, Vec3(0.3f), Vec3(1), Time).SetEase(Ease::OutBack))
               .OnComplete(*this,
                           [this] {
                               AskForTap(TextOf(LocKeys::SeasonPass::BonusBankRewardTapToOpen),
                                         Phase::WaitTapToOpen);
                           })
               .Play();
}

void SeasonPassBonusBankRewardPopup::AskForTap(std::string text, Phase next, float delay) {
    Transform& words = pieces_.tapToContinueText->GetTransform();
    pieces_.tapToContinueText->SetText(std::move(text));
    words.SetLocalScale(0);
    words.Object().SetActive(true);
    seq_ = BroTween::Sequence()
               .SetUpdate(true)
               .Append(BroTween::Scale(words, Vec3(0), Vec3(1), 0.25f).SetEase(Ease::OutBack))
               .AppendInterval(delay)
               .OnComplete(*this, [this, next] { currentPhase_ = next; })
               .Play();
}

void SeasonPassBonusBankRewardPopup::OnTapHandler() {
    if (currentPhase_ == Phase::WaitTapToClaim) return Close();
    if (currentPhase_ == Phase::WaitTapToOpen) PlayOpenPhase();
}

void SeasonPassBonusBankRewardPopup::PlayOpenPhase() {
    constexpr float TimeToRead = 1;
    currentPhase_ = Phase::WaitOpenAnimation;
    pieces_.tapToContinueText->Object().SetActive(false);
    PlaySound(SfxType::LockerOpen);
    static const Curve Burst = Curve::Through({{0, 1}, {0.3f, 0.8f}, {0.6f, 1.25f}, {1, 1}});
    auto write = [this](int count) {
        pieces_.currencyText->SetText(Utils::GetSpaceSeparatedNumberString(count));
    };
    seq_ = BroTween::Sequence()
               .SetUpdate(true)
               .Append(BroTween::ScaleByCurve(pieces_.mainIcon->GetTransform(), Vec3(1), 0.5f, Burst))
               .Insert(0.2f, BroTween::Int(*this, write, 0, targetTextCount_, 1).SetEase(Ease::OutQuad))
               .OnComplete(*this,
                           [this, write] {
                               write(targetTextCount_);
                               AskForTap(TextOf(LocKeys::Purchase::TapToCollect), Phase::WaitTapToClaim,
                                         TimeToRead);
                           })
               .Play();
}

SeasonPassBonusBankRewardPopup::Pieces SeasonPassBonusBankRewardPopup::LayOut(SceneObject& popup) {
    SceneObject& content = AddStageContent(popup);
    content.Add<TapArea>();
    CustomButton& button = content.Add<CustomButton>();
    button.SetScaleMod(ScaleMod::None);
    Pieces pieces;
    pieces.collectRewardButton = button;
    pieces.headerText = AddText(content, {}, {.size = Style::TitleText, .letters = Letters::White});
    Place(*pieces.headerText).Size(960, 120).On(Spot::Middle, {0, 520});
    pieces.mainIcon = AddIcon(content, "coins-bag", 460);
    Place(*pieces.mainIcon).On(Spot::Middle, {0, 130});
    pieces.currencyIcon = AddIcon(content, "coin", 130);
    Place(*pieces.currencyIcon).On(Spot::Middle, {-150, -230});
    pieces.currencyText =
        AddText(content, {}, {.size = Style::TitleText, .letters = Letters::Coins, .align = AlignX::Left});
    Place(*pieces.currencyText).Size(400, 120).On(Spot::Middle, {130, -230});
    pieces.tapToContinueText = AddText(content, {}, {.size = Style::HeadingText, .letters = Letters::White});
    Place(*pieces.tapToContinueText).Size(960, 100).On(Spot::Middle, {0, -600});
    return pieces;
}

SeasonPassBonusBankRewardPopup& BuildSeasonPassBonusBankRewardPopup(SceneObject& popup) {
    return popup.Add<SeasonPassBonusBankRewardPopup>(SeasonPassBonusBankRewardPopup::LayOut(popup));
}

}  // namespace Features::SeasonPass
