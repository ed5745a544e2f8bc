#include "quarrow/economy/rewards/RewardApplyPopup.h"

#include "engine/tasks/TaskLoop.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/TypewriterText.h"
#include "quarrow/core/localization/TextOf.h"
#include "quarrow/core/senses/AudioService.h"
#include "quarrow/core/senses/Senses.h"
#include "quarrow/economy/rewards/PurchaseRewardItemView.h"
#include "quarrow/economy/rewards/RewardVisualDataService.h"
#include "quarrow/economy/rewards/TextKeys.h"
#include "quarrow/toolkit/style/Parts.h"
#include "quarrow/toolkit/tweens/BroTween.h"
#include "quarrow/toolkit/ui/ManualGridLayout.h"

namespace Features::Economy {

using namespace Infrastructure;

namespace {

// One gift alone gets a large tray.
constexpr float TraySize = 290, OnlyTraySize = 400, RewardShare = 0.74f;
constexpr float ScaleDuration = 0.25f, BetweenAnimationDelay = 0.1f;
constexpr float TapToContinueActivateDelay = 0.65f;

const Engine::Curve& ScaleCurve() {
    static const Engine::Curve curve = Engine::Curve::Through({{0, 0}, {0.6f, 1.15f}, {1, 1}});
    return curve;
}

void PaintTray(Engine::Painter& paint, const Engine::Rect& rect) {
    constexpr float Edge = 22, Foot = 12;
    Style::SlotTray(paint, rect);
    Style::Slot(paint, {rect.min + Edge, rect.size - Engine::Vec2(2 * Edge, 2 * Edge + Foot)});
}

}  // namespace

Engine::Task<> RewardApplyPopup::ShowAsync(std::vector<RewardItemVisualData> items, std::string headerText,
                                           std::string bodyText, std::function<void()> onTapCallBack,
                                           Engine::CancellationToken token) {
    SetContent(items, std::move(headerText), std::move(bodyText), std::move(onTapCallBack));
    Engine::Ref<RewardApplyPopup> self = *this;  // closing destroys it
    co_await OpenAsync(token);
    co_await Engine::Until([&self] { return !self || !self->cells_.IsValid(); }, token);
}

void RewardApplyPopup::SetReward(const UnseenReward& reward) {
    const std::string value = reward.headerValue.empty() ? "" : TextOf(reward.headerValue);
    std::string body = reward.body.empty() ? "" : TextOf(reward.body);
    if (!reward.note.empty()) body += "\n" + TextOf(reward.note);
    SetContent(rewardVisuals_->GetAllItems(reward.rewards), TextOf(reward.header, value), std::move(body),
               [this] { Close(); });
}

void RewardApplyPopup::SetContent(const std::vector<RewardItemVisualData>& items, std::string headerText,
                                  std::string bodyText, std::function<void()> onTapCallBack) {
    Initialize();
    pieces_.header->Object().Get<Engine::Text>().SetText(std::move(headerText));
    pieces_.bodyText->SetText(std::move(bodyText));
    onCollectRewardCallback_ = std::move(onTapCallBack);
    Prepare(items);
}

void RewardApplyPopup::Prepare(const std::vector<RewardItemVisualData>& items) {
    Engine::SceneObject& root = pieces_.contentRoot->Object();
    for (size_t i = root.Children().size(); i-- > 0;) root.Children()[i]->Destroy();
    cells_.Kill();
    BroSequence& sequence = BroTween::Sequence();
    sequence.SetUpdate(true).OnComplete(*this, [this] { SetCollectable(true); });
    float start = 0;
    for (const RewardItemVisualData& item : items) {
        float size = items.size() == 1 ? OnlyTraySize : TraySize;
        Engine::SceneObject& tray = Engine::Place(root.AddChild("Tray")).Size(size);
        tray.Add<Engine::Shape>(PaintTray);
        AddRewardItem(tray, size * RewardShare).Show(item);
        tray.GetTransform().SetLocalScale(ScaleCurve().Evaluate(0));
        sequence.Insert(start, BroTween::ScaleByCurve(tray.GetTransform(), ScaleDuration, ScaleCurve()));
        start += ScaleDuration + BetweenAnimationDelay;
    }
    sequence.AppendInterval(TapToContinueActivateDelay);
    cells_ = sequence.ToSafe();
    pieces_.contentRoot->RebuildLayout();
}

void RewardApplyPopup::SetCollectable(bool isCollectable) {
    pieces_.tapToContinueText->Object().SetActive(isCollectable);
    pieces_.collectRewardButton->SetInteractable(isCollectable);
}

void RewardApplyPopup::OnInitialize() {
    Prepare({});
    pieces_.tapToContinueText->SetText(TextOf(LocKeys::Purchase::TapToCollect));
    subscriptions_ += pieces_.header->OnTextShown.Subscribe([this] { cells_.Play(); });
    subscriptions_ += pieces_.collectRewardButton->OnClick.Subscribe([this] {
        if (auto callback = onCollectRewardCallback_) callback();
    });
}

void RewardApplyPopup::OnBeginOpen() {
    SetCollectable(false);
    pieces_.header->Object().SetActive(false);
}

void RewardApplyPopup::OnFinishOpen() {
    if (AudioService::Exists()) PlaySound(SfxType::ResultScreen);
    Engine::ScrollView& window = *pieces_.scrollRect;
    bool isTooHigh = window.Content().Size().y > window.Viewport().Size().y;
    window.SetEnabled(isTooHigh);
    if (isTooHigh) window.SetNormalizedPosition({0, 1});
    pieces_.header->Object().SetActive(true);
    pieces_.header->StartShowingText();
}

RewardApplyPopup& BuildRewardApplyPopup(Engine::SceneObject& popup) {
    return popup.Add<RewardApplyPopup>(RewardApplyPopup::LayOut(popup));
}

}  // namespace Features::Economy
