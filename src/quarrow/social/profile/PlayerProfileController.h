// The player's profile: the record, its button in the menu, and the popups that show and change it. A change
// that the player makes counts once the game server has taken it. What the game changes by itself counts at
// once, and the server learns of it as soon as it can be reached, in this run or a later one (TellOthers).
#pragma once

#include "engine/base/Enum.h"
#include "engine/base/Handle.h"
#include "engine/tasks/Completion.h"
#include "engine/tasks/TaskScope.h"
#include "quarrow/core/lifecycle/Contracts.h"

namespace Engine {
class Network;
class Random;
class Text;
}  // namespace Engine
namespace Infrastructure {
class AnalyticSender;
class ConfigProvider;
class MainUIProvider;
class PopupService;
class ProgressSaver;
}  // namespace Infrastructure
namespace Features::Economy {
class RewardApplyController;
}
namespace Features::Level {
class LevelService;
class WarningService;
}  // namespace Features::Level
namespace Features::Social {
class AnalyticsContextCreator;
class SocialService;
struct PlayerMetaData;
}  // namespace Features::Social

namespace Features::PlayerProfile {

class PlayerProfileConfiguration;
class PlayerProfileEditPopup;
class PlayerProfilePopup;
class PlayerProfileWidget;
class ProfilePicture;
struct PlayerProfileAvatarDto;
struct PlayerProfileData;
struct ProfileNews;

ENGINE_ENUM(RemoteSaveStatus, int32_t, Success = 0, ExplicitName = 1, Fail = 2);

class PlayerProfileController final : public Infrastructure::ISystemInitializable,
                                      public Infrastructure::ISystemDeinitializable,
                                      public Infrastructure::ISavable {
public:
    PlayerProfileController(
        const Infrastructure::ConfigProvider& configProvider, Infrastructure::PopupService& popupService,
        const Infrastructure::MainUIProvider& uiProvider, const Level::LevelService& levelService,
        Social::SocialService& socialService, const Level::WarningService& warningService,
        Economy::RewardApplyController& rewardApplyController, Infrastructure::AnalyticSender& analytics,
        const Social::AnalyticsContextCreator& analyticsContext, const Engine::Network& network,
        Infrastructure::ProgressSaver& saver, Engine::Random& random);

    void Initialize() override;
    void Deinitialize() override;
    void Load(Infrastructure::Progress& progress) override;
    void Save(Infrastructure::Progress&) override {}

    // The server couldn't be reached with a change: the popup that asked for it closes.
    Engine::Event<> OnSaveFailed;

    // As it is shown: what is not offered now stays in the record and comes back with its table.
    PlayerProfileData Profile() const;
    // The face that stands for the player in this game, also where the chosen one came with a later game.
    const std::string& ShownAvatar() const;
    // How the golden profile would look on the player, for the screens that sell it.
    void ShowInGold(ProfilePicture& picture, Engine::Text& name) const;
    bool HasServerConnection() const;
    bool IsConnecting() const;
    // Whether it is time for the tutorial: from a level on, until the player has chosen a profile.
    bool NeedsTutorial() const;
    void SetTutorialCompleted();
    bool CanChooseAvatar() const;
    void ShowWidget();
    void HideWidget();

    // Any player's: what is not offered any more shows as the default.
    Engine::Task<> OpenProfilePopupAsync(std::string displayName, int level, Social::PlayerMetaData metaData,
                                         bool isEditEnabled);

    // The premium frame and font of the season pass: put on when they come, taken off when they go.
    void SetGoldProfileAvailable(bool isAvailable);

    // Tells the player when it can't be. ExplicitName: another name has to be chosen. Fail: see OnSaveFailed.
    Engine::Task<RemoteSaveStatus> TrySaveProfileAsync(PlayerProfileData edited);
    // The other players see the profile as it stands here, and what the player has won.
    void TellOthers();
    void WrongSymbolNotification() const;

private:
    Engine::Task<> LookForConnectionAsync();
    Engine::Task<> OpenOwnProfilePopupAsync();
    Engine::Task<> OpenProfileEditPopupAsync();
    void RefreshProfilePopup(const std::string& displayName, int level, Social::PlayerMetaData metaData);
    void RefreshWidget();
    Social::PlayerMetaData OwnMetaData() const;

    Engine::Task<> SaveEditedAsync(PlayerProfileData edited);
    Engine::Task<RemoteSaveStatus> SaveToRemoteAsync(PlayerProfileData edited);
    Engine::Task<RemoteSaveStatus> SaveProfileNameToRemote(std::string name);
    Engine::Task<RemoteSaveStatus> SaveProfileAvatarToRemote(PlayerProfileData profile);
    Engine::Task<> TellOthersAsync();
    Engine::Task<> WearAsync(PlayerProfileAvatarDto looks);
    void SetLooks(const PlayerProfileAvatarDto& looks);
    void ShowSaveFailed();
    void Track(std::string_view event, std::string_view extra = {});
    void TrackLooks(const PlayerProfileAvatarDto& looks);
    void ShowAlert(std::string_view key, bool isTrouble = true) const;

    const PlayerProfileConfiguration& configuration_;
    Infrastructure::PopupService& popupService_;
    PlayerProfileWidget& widget_;
    const Level::LevelService& levelService_;
    Social::SocialService& socialService_;
    const Level::WarningService& warningService_;
    Economy::RewardApplyController& rewardApplyController_;
    Infrastructure::AnalyticSender& analytics_;
    const Social::AnalyticsContextCreator& analyticsContext_;
    const Engine::Network& network_;
    Infrastructure::ProgressSaver& saver_;
    Engine::Random& random_;

    // The record's own.
    PlayerProfileData* profile_ = nullptr;
    ProfileNews* news_ = nullptr;
    Engine::Ref<PlayerProfilePopup> profilePopup_;
    Engine::Ref<PlayerProfileEditPopup> editPopup_;
    Engine::Subscriptions subscriptions_;
    Engine::AsyncGate account_;  // what is written to it arrives in its order
    Engine::TaskScope tasks_, editing_, saving_, telling_;
};

}  // namespace Features::PlayerProfile
