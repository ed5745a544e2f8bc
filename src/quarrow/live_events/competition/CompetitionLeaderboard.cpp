#include "quarrow/live_events/competition/CompetitionLeaderboard.h"

#include "engine/ui/RectMask.h"
#include "quarrow/core/config/ConfigProvider.h"
#include "quarrow/core/senses/Senses.h"
#include "quarrow/core/utilities/Utils.h"
#include "quarrow/economy/rewards/PurchaseRewardItemView.h"
#include "quarrow/economy/rewards/RewardTooltip.h"
#include "quarrow/economy/rewards/RewardVisualDataService.h"
#include "quarrow/live_events/competition/CompetitionConfig.h"
#include "quarrow/social/account/SocialService.h"
#include "quarrow/social/profile/PlayerProfileController.h"
#include "quarrow/social/profile/ProfilePicture.h"
#include "quarrow/toolkit/pools/Particles.h"
#include "quarrow/toolkit/pools/PoolService.h"
#include "quarrow/toolkit/tooltips/TooltipService.h"
#include "quarrow/toolkit/tweens/BroTween.h"
#include "quarrow/toolkit/ui/StickySlotController.h"
#include "quarrow/toolkit/ui/Widgets.h"

namespace Features::Competition {

using namespace Engine;
using namespace Infrastructure;
using Social::LeaderboardRecord;

namespace {

constexpr Vec2 SlotSize{888, 126};
constexpr float ScrollDurationMin = 1, ScrollDurationMax = 3, ScaleDuration = 0.3f;
constexpr float Lifted = 1.04f;

CompetitionSlotView& AddSlotView(SceneObject& list, int idx) {
    Card& card = AddCard(list, SlotSize);
    SceneObject& row = card.Object();
    Icon& positionIcon = AddIcon(row, {}, 96);
    Place(positionIcon).On(Spot::Left, {70, 0});
    Text& positionTxt = AddText(row, {}, {.color = Style::SoftInk});
    Place(positionTxt).Size(110, 60).On(Spot::Left, {70, 0});
    auto& avatar = PlayerProfile::AddProfilePicture(row, 104);
    Place(avatar).On(Spot::Left, {182, 0});
    Text& nickname = AddText(row, {}, {.size = 40, .align = AlignX::Left});
    Place(nickname).Fill({254, 348, 0, 0});
    Place(AddIcon(row, "competition-point", 60)).On(Spot::Left, {582, 0});
    Text& count = AddText(row, {}, {.size = 40, .align = AlignX::Left});
    Place(count).Fill({622, 130, 0, 0});
    auto& reward = Economy::AddRewardItem(row, 100);
    Place(reward).On(Spot::Right, {-74, 0});
    return row.Add<CompetitionSlotView>(
        idx, CompetitionSlotView::Pieces{card, row.Add<CustomButton>(), positionIcon, positionTxt, avatar,
                                         nickname, count, reward});
}

}  // namespace

// ---- A row

CompetitionSlotView::CompetitionSlotView(int idx, const Pieces& pieces)
    : ScrollElement(idx), pieces_(pieces) {
    click_ = pieces_.btn.OnClick.Subscribe([this] { HandleClick(); });
}

void CompetitionSlotView::SetCharacterData(const LeaderboardRecord& record,
                                           const PlayerProfile::PlayerProfileConfiguration& profiles) {
    const auto looks = profiles.Offered(record.metaData.playerAvatar);
    pieces_.avatar.Show(looks, profiles);
    PlayerProfile::WriteName(pieces_.nicknameTxt, record.displayName, profiles.GetFont(looks.fontId));
    pieces_.collectedCountTxt.SetText(
        Utils::GetSpaceSeparatedNumberString(static_cast<double>(record.score)));
    pieces_.rootImage.SetKind(record.isPlayer ? Style::CardKind::You : Style::CardKind::Plain);
}

void CompetitionSlotView::SetPosition(
    int idx, const Economy::RewardContainerVisualData* reward,
    const std::function<void(Economy::PurchaseRewardItemView&)>& onRewardTap) {
    constexpr const char* Medals[] = {"medal-first", "medal-second", "medal-third"};
    const bool hasMedal = idx >= 0 && idx < static_cast<int>(std::size(Medals));
    pieces_.positionIcon.SetPicture(hasMedal ? Medals[idx] : "");
    pieces_.positionTxt.SetText(hasMedal || idx < 0 ? std::string() : std::to_string(idx + 1));
    pieces_.rewardItem.Object().SetActive(reward != nullptr);
    if (reward) pieces_.rewardItem.SetRewardData(*reward, onRewardTap);
}

// ---- The list

void CompetitionLeaderboard::Construct(const ConfigProvider& configProvider,
                                       const Economy::RewardVisualDataService& rewardVisualDataService,
                                       TooltipService& tooltipService, const Pool::PoolService& pools,
                                       PlayerProfile::PlayerProfileController& playerProfileController,
                                       Social::UserDataUpdateEvent& userDataUpdateEvent) {
    profiles_ = &configProvider.Get<PlayerProfile::PlayerProfileConfiguration>();
    playerProfileController_ = &playerProfileController;
    config_ = &configProvider.Get<CompetitionConfig>();
    rewardVisualDataService_ = &rewardVisualDataService;
    pools_ = &pools;
    showReward_ = [&tooltipService](const Economy::PurchaseRewardItemView& cell) {
        if (Tooltip* tip = tooltipService.TryGetTooltip(TooltipType::WhiteBlue))
            Economy::ShowRewards(*tip, cell.RewardData(), cell.TooltipTarget());
    };
    subscriptions_ +=
        scroller_.OnElementClicked.Subscribe([this](int idx, const RectTransform&) { OpenProfile(idx); });
    subscriptions_ += userDataUpdateEvent.Subscribe([this](const Social::UserData& user) {
        const auto own = std::ranges::find(records_, 1, &LeaderboardRecord::isPlayer);
        if (!Object().IsActive() || own == records_.end()) return;
        own->displayName = user.displayName;
        if (auto metaData = Social::PlayerMetaData::Read(user.avatarUrl)) own->metaData = *metaData;
        Slot(static_cast<int>(own - records_.begin())).SetCharacterData(*own, *profiles_);
    });
    stickySlotController_.Initialize();
}

CompetitionSlotView& CompetitionLeaderboard::Slot(int idx) const {
    return static_cast<CompetitionSlotView&>(scroller_.Element(idx));
}

void CompetitionLeaderboard::SetPosition(CompetitionSlotView& slot, int idx) {
    if (idx == playerPosIdx_ && !isPlaceKnown_) return slot.SetPosition(-1, nullptr, showReward_);
    const auto place = static_cast<size_t>(idx);
    slot.SetPosition(idx, place < rewardContainers_.size() ? &rewardContainers_[place] : nullptr,
                     showReward_);
}

void CompetitionLeaderboard::SetRecords(std::vector<LeaderboardRecord> records, int playerIdx) {
    records_ = std::move(records);
    playerPosIdx_ = playerIdx;
    // The server learns the player's name and looks only when the player chooses them.
    if (auto own = std::ranges::find(records_, 1, &LeaderboardRecord::isPlayer); own != records_.end()) {
        const PlayerProfile::PlayerProfileData& profile = playerProfileController_->Profile();
        own->displayName = profile.displayName;
        own->metaData.playerAvatar = profile.Looks();
    }
    RefreshSlotsViews();
}

void CompetitionLeaderboard::RefreshSlotsViews() {
    EndMoves();
    stickySlotController_.UnpinTarget();
    const int count = static_cast<int>(records_.size());
    while (scroller_.Count() < count)
        scroller_.AddElement(AddSlotView(scroller_.ElementsRoot(), scroller_.Count()));
    for (int i = 0; i < scroller_.Count(); ++i) {
        CompetitionSlotView& slot = Slot(i);
        // One whose climb was broken off stands over the list.
        slot.Object().SetParent(scroller_.ElementsRoot(), false);
        slot.Object().SetSiblingIndex(i);
        slot.GetTransform().SetLocalScale(Vec3(1));
        slot.Object().SetActive(i < count);
        if (i >= count) continue;
        slot.SetCharacterData(records_[static_cast<size_t>(i)], *profiles_);
        SetPosition(slot, i);
    }
    scroller_.RefreshVerticalLayout();
    SetInteractiveElementsEnabled(true);
}

void CompetitionLeaderboard::Show(std::vector<LeaderboardRecord> records, int playerIdx, int scrollIdx,
                                  bool isPlaceKnown) {
    isPlaceKnown_ = isPlaceKnown;
    rewardContainers_.clear();
    for (const CompetitionServerRewardData& row : config_->ServerRewards())
        rewardContainers_.push_back(rewardVisualDataService_->GetContainerData(row.rewardJson));
    SetRecords(std::move(records), playerIdx);
    scroller_.Scroll(false, {0, CenterOf(scrollIdx)});
    StickPlayersSlot();
}

void CompetitionLeaderboard::StickPlayersSlot() {
    if (playerPosIdx_ < static_cast<int>(records_.size()))
        stickySlotController_.SetTarget(Slot(playerPosIdx_).Object());
}

float CompetitionLeaderboard::CenterOf(int idx) const {
    return scroller_.GetPosition(idx, (scroller_.ViewportHeight() - SlotSize.y) / 2);
}

void CompetitionLeaderboard::SetInteractiveElementsEnabled(bool isEnabled) {
    scroller_.SetScrollEnabled(isEnabled);
    stickySlotController_.SetStickyEnabled(isEnabled);
    for (int i = 0; i < scroller_.Count(); ++i) Slot(i).Object().Get<CustomButton>().SetTappable(isEnabled);
}

void CompetitionLeaderboard::OpenProfile(int idx) {
    if (idx >= static_cast<int>(records_.size())) return;
    const LeaderboardRecord& record = records_[static_cast<size_t>(idx)];
    tasks_.Run(playerProfileController_->OpenProfilePopupAsync(
        record.displayName, record.metaData.playerStatistics.totalWinCount + 1, record.metaData,
        record.isPlayer != 0));
}

// ---- The climb

void CompetitionLeaderboard::PlayScrollAnimation(std::vector<LeaderboardRecord> records, int toIdx) {
    const int moveCount = playerPosIdx_ - toIdx;
    if (moveCount <= 0 || playerPosIdx_ >= scroller_.Count()) return;
    stickySlotController_.UnpinTarget();
    SetInteractiveElementsEnabled(false);
    const float share =
        static_cast<float>(moveCount) / static_cast<float>(std::max(scroller_.Count() - 1, 1));
    const float total = std::lerp(ScrollDurationMin, ScrollDurationMax, std::min(share, 1.0f));
    const float perSlot = total / static_cast<float>(moveCount);

    CompetitionSlotView& own = Slot(playerPosIdx_);
    const float scrollTo = CenterOf(toIdx);
    const Vec2 target = scroller_.GetFutureLocalYPositionInViewport(pinnedRoot_.Rectangle(),
                                                                    Slot(toIdx).GetRectTransform(), scrollTo);
    own.Object().SetParent(pinnedRoot_);
    Transform& moving = own.GetTransform();
    // Each row gives way when the player's begins to cover it.
    auto pass = [this, perSlot, moveCount, from = playerPosIdx_](float way) {
        const int covered = std::min(static_cast<int>(way) + 1, moveCount);
        while (from - playerPosIdx_ < covered) SwapSlots(perSlot);
        SetPosition(Slot(from), playerPosIdx_);
    };
    scrollSeq_ =
        BroTween::Sequence()
            .SetUpdate(true)
            .Append(BroTween::Scale(moving, Vec3(1), Vec3(Lifted), ScaleDuration).SetEase(Ease::OutBack))
            .AppendCallback(*this, [] { Feel(SfxType::WhooshLeft); })
            .Append(BroTween::PositionLocal(moving, Vec3(target, 0), total).SetEase(Ease::InOutSine))
            .Insert(ScaleDuration, BroTween::Float(*this, pass, 0, static_cast<float>(moveCount), total)
                                       .SetEase(Ease::InOutSine))
            .Insert(ScaleDuration, scroller_.GetScrollTween({0, scrollTo}, total).SetEase(Ease::InOutSine))
            .Append(BroTween::Scale(moving, Vec3(Lifted), Vec3(1), ScaleDuration).SetEase(Ease::InOutSine))
            .OnComplete(*this,
                        [this, records = std::move(records), toIdx, scrollTo]() mutable {
                            Feel(SfxType::WhooshRight);
                            SetRecords(std::move(records), toIdx);
                            scroller_.Scroll(false, {0, scrollTo});
                            StickPlayersSlot();
                            pools_->Get<Pool::ParticlesPool>().Play(
                                Pool::PoolableParticleType::WinStreakSplash,
                                Vec3(Slot(toIdx).GetRectTransform().WorldRect().Center(), 0));
                        })
            .Play();
}

void CompetitionLeaderboard::SwapSlots(float duration) {
    // The list itself keeps its order until the climb is over.
    CompetitionSlotView& other = Slot(playerPosIdx_ - 1);
    SetPosition(other, playerPosIdx_);
    --playerPosIdx_;
    const Vec2 down(0, SlotSize.y + scroller_.VerticalSpacing());
    swaps_.push_back(
        BroTween::AnchoredPosition(other.GetRectTransform(), other.AnchoredPosDefault() - down, duration)
            .SetEase(Ease::InOutSine)
            .SetUpdate(true)
            .Play());
}

void CompetitionLeaderboard::EndMoves() {
    scrollSeq_.Kill();
    for (BroTweenSafe& swap : std::exchange(swaps_, {})) swap.Kill();
}

void CompetitionLeaderboard::OnDisabled() {
    EndMoves();
}

CompetitionLeaderboard& AddCompetitionLeaderboard(const Tray& tray, const Edges& margins) {
    ScrollView& window = AddBoardWindow(tray, margins);
    auto& list = AddScrollElementList<int>(window, {.padding = Edges(8, 24), .spacing = Style::RowGap});
    // A row that is lifted is wider than the others.
    window.Object().Get<RectMask>().SetPadding({-24, -24, 0, 0});
    SceneObject& pinned = Place(window.Object().AddChild("PinnedSlot")).Fill({8, 8, 0, 8});
    auto& sticky = window.Object().Add<StickySlotController>(window, pinned, PinType::Bottom);
    return window.Object().Add<CompetitionLeaderboard>(list, sticky, pinned);
}

}  // namespace Features::Competition
