#include "quarrow/social/profile/PlayerProfileController.h"

#include "engine/base/Random.h"
#include "engine/net/Network.h"
#include "engine/tasks/TaskLoop.h"
#include "quarrow/core/config/ConfigProvider.h"
#include "quarrow/core/localization/TextOf.h"
#include "quarrow/core/save/Progress.h"
#include "quarrow/core/systems/ProgressSaver.h"
#include "quarrow/core/utilities/JsonUtils.h"
#include "quarrow/core/utilities/RetryPause.h"
#include "quarrow/economy/rewards/RewardApplyController.h"
#include "quarrow/economy/warnings/WarningService.h"
#include "quarrow/gameplay/level_service/LevelService.h"
#include "quarrow/publisher_sdk/AnalyticSender.h"
#include "quarrow/social/account/AnalyticsContextCreator.h"
#include "quarrow/social/account/PlayerMetaData.h"
#include "quarrow/social/account/SocialService.h"
#include "quarrow/social/profile/PlayerProfileEditPopup.h"
#include "quarrow/social/profile/PlayerProfilePopup.h"
#include "quarrow/social/profile/PlayerProfileWidget.h"
#include "quarrow/social/profile/ProfileInputs.h"
#include "quarrow/social/profile/TextKeys.h"
#include "quarrow/toolkit/main_ui/MainUIProvider.h"
#include "quarrow/toolkit/popups/PopupService.h"
#include "quarrow/toolkit/ui/Buttons.h"

namespace Features::PlayerProfile {

using namespace Infrastructure;
namespace EditKeys = LocKeys::PlayerProfileEditPopup;

struct ProfileNews {
    int32_t count = 0;       // of changes that the server hasn't learned of
    bool isSending = false;  // a change of the player's whose answer hasn't come

    static constexpr auto Fields() {
        return Engine::FieldList(Engine::Field("count", &ProfileNews::count),
                                 Engine::Field("sending", &ProfileNews::isSending, Engine::LeaveOutEmpty));
    }
};

PlayerProfileController::PlayerProfileController(
    const ConfigProvider& configProvider, PopupService& popupService, const MainUIProvider& uiProvider,
    const Level::LevelService& levelService, Social::SocialService& socialService,
    const Level::WarningService& warningService, Economy::RewardApplyController& rewardApplyController,
    AnalyticSender& analytics, const Social::AnalyticsContextCreator& analyticsContext,
    const Engine::Network& network, ProgressSaver& saver, Engine::Random& random)
    : configuration_(configProvider.Get<PlayerProfileConfiguration>()),
      popupService_(popupService),
      widget_(uiProvider.Hud().Part<PlayerProfileWidget>()),
      levelService_(levelService),
      socialService_(socialService),
      warningService_(warningService),
      rewardApplyController_(rewardApplyController),
      analytics_(analytics),
      analyticsContext_(analyticsContext),
      network_(network),
      saver_(saver),
      random_(random) {}

void PlayerProfileController::Load(Progress& progress) {
    profile_ = &progress.playerProfileData.Open<PlayerProfileData>();
    news_ = &progress.features["profile"].Open<ProfileNews>();
    if (profile_->displayName.empty())
        profile_->displayName =
            configuration_.Feature().defaultName + std::to_string(random_.Range(0, 1000000));
}

PlayerProfileData PlayerProfileController::Profile() const {
    PlayerProfileData shown = *profile_;
    const PlayerProfileAvatarDto looks = configuration_.Offered(shown.Looks());
    shown.avatarId = looks.avatarId;
    shown.frameId = looks.frameId;
    shown.fontId = looks.fontId;
    return shown;
}

const std::string& PlayerProfileController::ShownAvatar() const {
    return widget_.Picture().ShownAvatar();
}

void PlayerProfileController::ShowInGold(ProfilePicture& picture, Engine::Text& name) const {
    const PlayerProfileData player = Profile();
    picture.SetAvatar(player.avatarId, configuration_);
    picture.SetFrame(configuration_.Feature().seasonPassPremiumFrame, configuration_);
    WriteName(name, player.displayName,
              configuration_.GetFont(configuration_.Feature().seasonPassPremiumFont));
}

void PlayerProfileController::Initialize() {
    RefreshWidget();
    subscriptions_ +=
        rewardApplyController_.OnComplexRewardApply.Subscribe([this](const Economy::ComplexReward& reward) {
            if (reward.goldProfile) SetGoldProfileAvailable(true);
        });
    subscriptions_ += widget_.OnClick().Subscribe([this] { tasks_.Run(OpenOwnProfilePopupAsync()); });
    // The game has ended before the server's answer: it may have taken what isn't saved here.
    if (std::exchange(news_->isSending, false)) ++news_->count;
    if (news_->count > 0) telling_.Run(TellOthersAsync());
}

void PlayerProfileController::Deinitialize() {
    subscriptions_.Clear();
    tasks_.Clear();
    editing_.Clear();
    saving_.Clear();
    telling_.Clear();
}

void PlayerProfileController::ShowWidget() {
    widget_.Object().SetActive(configuration_.Feature().isEnabled);
}
void PlayerProfileController::HideWidget() {
    widget_.Object().SetActive(false);
}

void PlayerProfileController::RefreshWidget() {
    widget_.Picture().Show(Profile().Looks(), configuration_);
}

Social::PlayerMetaData PlayerProfileController::OwnMetaData() const {
    return socialService_.MetaDataWith(Profile().Looks());
}

bool PlayerProfileController::HasServerConnection() const {
    return network_.IsReachable() && socialService_.IsUnlocked() && socialService_.IsAuthenticated();
}

bool PlayerProfileController::IsConnecting() const {
    return network_.IsReachable() && socialService_.IsUnlocked() && socialService_.IsAuthenticating();
}

void PlayerProfileController::ShowAlert(std::string_view key, bool isTrouble) const {
    using enum Pool::FloatingTextType;
    warningService_.ShowAlert(TextOf(key), isTrouble ? RedAlert : WhiteAlert, {0, 0}, true);
}

// ---- The popups

Engine::Task<> PlayerProfileController::OpenOwnProfilePopupAsync() {
    co_await OpenProfilePopupAsync(profile_->displayName, levelService_.CurrentLevelNumber(), OwnMetaData(),
                                   true);
    analytics_.TrackScreen("player_profile");
}

Engine::Task<> PlayerProfileController::OpenProfilePopupAsync(std::string displayName, int level,
                                                              Social::PlayerMetaData metaData,
                                                              bool isEditEnabled) {
    const bool isNew = !profilePopup_;
    profilePopup_ = co_await popupService_.GetAsync<PlayerProfilePopup>();
    if (isNew) {
        profilePopup_->Initialize();
        subscriptions_ += profilePopup_->OnEdit.Subscribe([this] {
            if (editing_.IsIdle()) editing_.Run(OpenProfileEditPopupAsync());
        });
    }
    RefreshProfilePopup(displayName, level, std::move(metaData));
    profilePopup_->SetEditEnabled(isEditEnabled);
    profilePopup_->Open();
}

void PlayerProfileController::RefreshProfilePopup(const std::string& displayName, int level,
                                                  Social::PlayerMetaData metaData) {
    metaData.playerAvatar = configuration_.Offered(std::move(metaData.playerAvatar));
    profilePopup_->Refresh(displayName, level, metaData, configuration_);
}

// A device that started without a connection may have one by now.
Engine::Task<> PlayerProfileController::LookForConnectionAsync() {
    constexpr float Patience = 3;
    Engine::CancellationSource end;
    end.CancelAfter(Patience);
    try {
        co_await socialService_.TryAuthenticateAsync(end.Token());
    } catch (const Engine::OperationCancelled&) {
    }
}

Engine::Task<> PlayerProfileController::OpenProfileEditPopupAsync() {
    if (network_.IsReachable()) co_await LookForConnectionAsync();
    if (!profilePopup_->IsOpened()) co_return;  // the player has gone on meanwhile
    if (!HasServerConnection()) {
        ShowAlert(LocKeys::PlayerProfilePopup::NoConnectionTooltip);
        co_return;
    }
    const bool isNew = !editPopup_;
    editPopup_ = co_await popupService_.GetAsync<PlayerProfileEditPopup>();
    if (isNew) {
        editPopup_->Initialize();
        subscriptions_ += OnSaveFailed.Subscribe([this] { editPopup_->Close(); });
        subscriptions_ += editPopup_->OnWrongSymbol.Subscribe([this] { WrongSymbolNotification(); });
        subscriptions_ += editPopup_->OnLockedChosen.Subscribe(
            [this](const std::string&) { ShowAlert(EditKeys::SeasonPassNotActiveAlert); });
        subscriptions_ += editPopup_->OnSave.Subscribe([this](const PlayerProfileData& edited) {
            if (saving_.IsIdle()) saving_.Run(SaveEditedAsync(edited));
        });
    }
    editPopup_->Refresh(Profile());
    editPopup_->Open();
}

// ---- Saving

void PlayerProfileController::WrongSymbolNotification() const {
    ShowAlert(EditKeys::InvalidSymbolAlert);
}

Engine::Task<> PlayerProfileController::SaveEditedAsync(PlayerProfileData edited) {
    {
        SavingNote saving(*editPopup_->SaveButton());
        if (co_await TrySaveProfileAsync(std::move(edited)) != RemoteSaveStatus::Success) co_return;
    }
    editPopup_->Close();
    SetTutorialCompleted();
    ShowAlert(EditKeys::SaveSuccessAlert, false);
}

// What the server refuses changes nothing here, and the server gets the old values back: it may have taken a
// part of the new ones.
Engine::Task<RemoteSaveStatus> PlayerProfileController::TrySaveProfileAsync(PlayerProfileData edited) {
    if (!IsValidName(edited.displayName)) {
        ShowAlert(EditKeys::InvalidNameAlert);
        co_return RemoteSaveStatus::ExplicitName;
    }
    news_->isSending = true;
    saver_.SaveSoon();
    const RemoteSaveStatus status = co_await SaveToRemoteAsync(edited);
    news_->isSending = false;
    if (status != RemoteSaveStatus::Success) {
        status == RemoteSaveStatus::Fail ? ShowSaveFailed() : ShowAlert(EditKeys::ExplicitNameAlert);
        TellOthers();
        co_return status;
    }
    const PlayerProfileData before = Profile();
    if (edited.displayName != before.displayName) Track("player_profile_name_changed");
    if (edited.Looks() != before.Looks()) TrackLooks(edited.Looks());
    profile_->displayName = edited.displayName;
    SetLooks(edited.Looks());
    saver_.SaveSoon();
    co_return RemoteSaveStatus::Success;
}

Engine::Task<RemoteSaveStatus> PlayerProfileController::SaveToRemoteAsync(PlayerProfileData edited) {
    auto pass = co_await account_.Enter();
    const PlayerProfileData before = Profile();
    RemoteSaveStatus status = RemoteSaveStatus::Success;
    if (edited.displayName != before.displayName)
        status = co_await SaveProfileNameToRemote(edited.displayName);
    if (status == RemoteSaveStatus::Success && edited.Looks() != before.Looks())
        status = co_await SaveProfileAvatarToRemote(edited);
    co_return status;
}

void PlayerProfileController::TellOthers() {
    ++news_->count;
    if (telling_.IsIdle()) telling_.Run(TellOthersAsync());
}

Engine::Task<> PlayerProfileController::TellOthersAsync() {
    for (RetryPause pause; news_->count > 0;) {
        co_await socialService_.UntilAuthenticatedAsync();
        {
            auto pass = co_await account_.Enter();
            const int32_t told = news_->count;
            if (co_await SaveProfileAvatarToRemote(Profile()) == RemoteSaveStatus::Success) {
                news_->count -= told;
                continue;
            }
        }
        co_await Engine::UnscaledSeconds(pause.Next());
    }
}

void PlayerProfileController::SetLooks(const PlayerProfileAvatarDto& looks) {
    profile_->avatarId = looks.avatarId;
    profile_->frameId = looks.frameId;
    profile_->fontId = looks.fontId;
    RefreshWidget();
    if (profilePopup_ && profilePopup_->IsEditEnabled())
        RefreshProfilePopup(profile_->displayName, levelService_.CurrentLevelNumber(), OwnMetaData());
}

void PlayerProfileController::SetGoldProfileAvailable(bool isAvailable) {
    if (std::exchange(profile_->goldProfileAvailable, isAvailable) && isAvailable) return;
    const PlayerProfileFeatureData& feature = configuration_.Feature();
    PlayerProfileAvatarDto looks = Profile().Looks();
    if (isAvailable) {
        looks.frameId = feature.seasonPassPremiumFrame;
        looks.fontId = feature.seasonPassPremiumFont;
    } else if (looks.frameId == feature.seasonPassPremiumFrame) {
        looks.frameId = feature.defaultFrame;
        looks.fontId = feature.defaultFont;
    }
    if (configuration_.Offered(looks) == looks) tasks_.Run(WearAsync(std::move(looks)));
}

// Without a message: the player has changed nothing.
Engine::Task<> PlayerProfileController::WearAsync(PlayerProfileAvatarDto looks) {
    if (looks == Profile().Looks()) co_return;
    SetLooks(looks);
    TellOthers();
    co_await Engine::Until([this] { return news_->count == 0; });
    TrackLooks(looks);
}

bool PlayerProfileController::CanChooseAvatar() const {
    return configuration_.Feature().isAvatarTabEnabled && !configuration_.Avatars().empty();
}

bool PlayerProfileController::NeedsTutorial() const {
    const PlayerProfileFeatureData& feature = configuration_.Feature();
    return feature.isEnabled && levelService_.CurrentLevelNumber() >= feature.tutorUnlockLevel &&
           !profile_->tutorialCompleted;
}

void PlayerProfileController::SetTutorialCompleted() {
    profile_->tutorialCompleted = true;
}

void PlayerProfileController::Track(std::string_view event, std::string_view extra) {
    analytics_.SendEvent(event, {.number1 = levelService_.CurrentLevelNumber(),
                                 .extra1 = extra,
                                 .extra2 = analyticsContext_.GetMainContext()});
}

void PlayerProfileController::TrackLooks(const PlayerProfileAvatarDto& looks) {
    std::string avatar = "{" + JsonUtils::CreateValue("avatarId", looks.avatarId);
    JsonUtils::AppendLast(avatar, '}', ',');
    Track("player_profile_cosmetic_changed", avatar);
}

void PlayerProfileController::ShowSaveFailed() {
    OnSaveFailed.Raise();
    ShowAlert(LocKeys::PlayerProfilePopup::NoConnectionTooltip);
}

Engine::Task<RemoteSaveStatus> PlayerProfileController::SaveProfileNameToRemote(std::string name) {
    if (!HasServerConnection()) co_return RemoteSaveStatus::Fail;
    auto account = co_await socialService_.UpdateUserDisplayNameAsync(std::move(name));
    if (!account) co_return RemoteSaveStatus::Fail;
    bool isRefused = account->displayName.value_or("").find("***") != std::string::npos;
    co_return isRefused ? RemoteSaveStatus::ExplicitName : RemoteSaveStatus::Success;
}

Engine::Task<RemoteSaveStatus> PlayerProfileController::SaveProfileAvatarToRemote(PlayerProfileData profile) {
    if (!HasServerConnection()) co_return RemoteSaveStatus::Fail;
    co_return co_await socialService_.WriteUserMetaDataAsync(profile.Looks(), profile.displayName)
        ? RemoteSaveStatus::Success
        : RemoteSaveStatus::Fail;
}

}  // namespace Features::PlayerProfile
