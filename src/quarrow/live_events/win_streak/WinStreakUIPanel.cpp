#include "quarrow/live_events/win_streak/WinStreakUIPanel.h"

#include "quarrow/core/localization/TextOf.h"
#include "quarrow/live_events/win_streak/TextKeys.h"
#include "quarrow/live_events/win_streak/WinStreakConfig.h"
#include "quarrow/live_events/win_streak/WinStreakStateController.h"
#include "quarrow/toolkit/pools/Particles.h"
#include "quarrow/toolkit/pools/PoolService.h"
#include "quarrow/toolkit/tooltips/TooltipService.h"
#include "quarrow/toolkit/tweens/BroTween.h"
#include "quarrow/toolkit/ui/Widgets.h"

namespace Features::WinStreak {

using namespace Engine;
using namespace Infrastructure;

namespace {

constexpr float NoFlame = 0.35f;  // of a level that is not reached

}  // namespace

void WinStreakUIPanel::Construct(const WinStreakStateController* streak, const Pool::PoolService& pools,
                                 TooltipService& tooltipService) {
    streak_ = streak;
    pools_ = &pools;
    tooltipService_ = &tooltipService;
    click_ = card_.Button().OnClick.Subscribe([this] { OpenTooltip(); });
}

void WinStreakUIPanel::RefreshState() {
    if (!streak_) return Object().SetActive(false);
    Show(streak_->CurrentLevel());
}

void WinStreakUIPanel::Show(int level) {
    change_.Kill();
    Object().SetActive(streak_->IsFeatureEnabled());
    card_.Picture().GetTransform().SetLocalScale(1);
    card_.GetSteps().SetSteps(streak_->MaxLevel(), level);
    ShowFlame(level);
}

void WinStreakUIPanel::ShowLevels(int level) {
    constexpr float Size = 68;
    const int count = streak_->MaxLevel();
    while (static_cast<int>(levels_.size()) < count)
        levels_.emplace_back(AddHole(card_.GetSteps().Object(), Size, {}));
    for (int i = 0; i < static_cast<int>(levels_.size()); ++i) {
        Hole& hole = *levels_[static_cast<size_t>(i)];
        hole.Object().SetActive(i < count);
        if (i >= count) continue;
        Place(hole).On({(static_cast<float>(i) + 0.5f) / static_cast<float>(count), 0.5f});
        hole.SetPicture(streak_->GetWinStreakData(i + 1).iconName);
        hole.Picture().SetAlpha(i < level ? 1 : NoFlame);
    }
}

void WinStreakUIPanel::ShowFlame(int level) {
    const bool isUnlocked = streak_->IsUnlocked();
    card_.SetLocked(!isUnlocked, TextOf(LocKeys::WinStreak::Unlock, std::to_string(streak_->UnlockLevel())));
    card_.Picture().SetPicture(streak_->GetWinStreakData(level).iconName);
    if (level == 0) card_.Picture().SetAlpha(NoFlame);
    if (hasCount_) {
        card_.Count().SetText(fmt::format("{} / {}", level, streak_->MaxLevel()));
        ShowLevels(level);
    }

    multiplier_.Object().SetActive(isUnlocked && streak_->IsMultiplierEnabled());
    const int factor = streak_->RewardMultiplier();
    SetBadge(multiplier_, factor > 1 ? BadgeKind::News : BadgeKind::Count, fmt::format("x{}", factor));
}

void WinStreakUIPanel::RefreshStateAnimated() {
    if (!streak_) return Object().SetActive(false);
    const int toLevel = streak_->CurrentLevel();
    Show(streak_->PreviousLevel());
    if (streak_->PreviousLevel() == toLevel || !streak_->IsUnlocked()) return;
    constexpr float UntilThePopupStands = 0.7f, Out = 0.15f, In = 0.35f;
    Transform& flame = card_.Picture().GetTransform();
    change_ = BroTween::Sequence()
                  .SetUpdate(true)
                  .AppendInterval(UntilThePopupStands)
                  .AppendCallback(*this, [this, toLevel] { card_.GetSteps().MoveTo(toLevel); })
                  .AppendInterval(Style::Motion::BarTime - Out)
                  .Append(BroTween::Scale(flame, Vec3(1), Vec3(0.3f), Out).SetEase(Ease::InBack))
                  .AppendCallback(*this,
                                  [this, toLevel] {
                                      ShowFlame(toLevel);
                                      Splash();
                                  })
                  .Append(BroTween::Scale(flame, Vec3(0.3f), Vec3(1), In).SetEase(Ease::OutBack))
                  .Play();
}

void WinStreakUIPanel::Splash() {
    pools_->Get<Pool::ParticlesPool>().Play(Pool::PoolableParticleType::WinStreakSplash,
                                            card_.Picture().GetTransform().Position());
}

void WinStreakUIPanel::OpenTooltip() {
    if (Tooltip* tip = tooltipService_->TryGetTooltip(TooltipType::WhiteBlue))
        tip->Show(TextOf(LocKeys::WinStreak::PanelTooltip), GetRectTransform());
}

WinStreakUIPanel& AddWinStreakUIPanel(SceneObject& parent, float width, std::string_view nameKey) {
    constexpr float RoomForCount = 600;
    StepsCard& card = AddStepsCard(parent, {.width = width, .name = TextOf(nameKey)});
    card.Object().SetName("WinStreak");
    Sign& multiplier = AddBadge(card.Picture().Object(), BadgeKind::Count);
    // The flame makes room for its factor, which keeps clear of the steps.
    Place(card.Picture()).On(Spot::Left, {58, 4});
    Place(multiplier).On(Spot::BottomRight, {-8, 18});
    return card.Object().Add<WinStreakUIPanel>(card, multiplier, width > RoomForCount);
}

}  // namespace Features::WinStreak
