#include "quarrow/journey/tutorials/PlayerProfileTutorial.h"

#include "quarrow/core/localization/TextOf.h"
#include "quarrow/journey/tutorials/MaskTutorialPanel.h"
#include "quarrow/journey/tutorials/PlayerProfileTutorialPopups.h"
#include "quarrow/journey/tutorials/TextKeys.h"
#include "quarrow/journey/tutorials/TutorialConfiguration.h"
#include "quarrow/social/account/PlayerProfileData.h"
#include "quarrow/social/profile/PlayerProfileController.h"
#include "quarrow/social/profile/PlayerProfilePopup.h"
#include "quarrow/social/profile/PlayerProfileWidget.h"
#include "quarrow/social/profile/ProfileInputs.h"
#include "quarrow/toolkit/main_ui/MainUIProvider.h"
#include "quarrow/toolkit/popups/FreeScreen.h"
#include "quarrow/toolkit/popups/PopupService.h"
#include "quarrow/toolkit/ui/Buttons.h"

namespace Features::Tutorials {

using namespace Engine;
using namespace Infrastructure;
using PlayerProfile::PlayerProfileData;
using PlayerProfile::RemoteSaveStatus;

bool PlayerProfileTutorial::CanBeStarted() const {
    return game_.IsInMenu() && profile_.NeedsTutorial() &&
           (profile_.HasServerConnection() || profile_.IsConnecting());
}

Task<> PlayerProfileTutorial::PlayAsync() {
    isWaiting_ = true;
    // The first menu of a run may be there before the device has logged in.
    co_await Until([this] { return !profile_.IsConnecting(); });
    if (!profile_.HasServerConnection()) throw OperationCancelled();
    co_await ShowWidgetAsync();
    co_await AskAsync<PlayerProfileNamePopup>(&PlayerProfileData::displayName);
    if (profile_.CanChooseAvatar()) co_await AskAsync<PlayerProfileAvatarPopup>(&PlayerProfileData::avatarId);
    profile_.SetTutorialCompleted();
}

Task<> PlayerProfileTutorial::ShowWidgetAsync() {
    auto turn = co_await game_.freeScreen.WaitForTurnAsync({});
    isWaiting_ = false;
    TutorialHighlight highlight(game_.mainUI.Part<MaskTutorialPanel>());
    highlight.AddDynamicElements(game_.mainUI.Hud().Part<PlayerProfile::PlayerProfileWidget>().Object(),
                                 game_.configuration.GetPlayerProfileUseData(),
                                 TextOf(LocKeys::PlayerProfileTutorial::WidgetTooltip));
    co_await highlight.UntilAsync(
        [this] { return game_.popups.IsPopupOpened<PlayerProfile::PlayerProfilePopup>(); });
}

template <class Popup>
Task<> PlayerProfileTutorial::AskAsync(std::string PlayerProfileData::* value) {
    struct Opened {
        ~Opened() {
            if (popup) popup->Close();
        }
        Ref<Popup> popup;
    } opened{co_await game_.popups.GetAsync<Popup>()};
    Popup& popup = *opened.popup;
    popup.Initialize();
    popup.Refresh(profile_.Profile().*value);
    popup.Open();

    std::optional<std::string> chosen;
    Subscriptions subscriptions;
    subscriptions += popup.OnSave.Subscribe([&](const std::string& choice) { chosen = choice; });
    subscriptions += popup.OnWrongSymbol.Subscribe([this] { profile_.WrongSymbolNotification(); });
    subscriptions += profile_.OnSaveFailed.Subscribe([&popup] { popup.Close(); });
    RemoteSaveStatus status{};
    do {
        chosen.reset();
        co_await Until([&] { return chosen.has_value(); });
        PlayerProfileData edited = profile_.Profile();
        edited.*value = *chosen;
        PlayerProfile::SavingNote saving(*popup.SaveButton());
        status = co_await profile_.TrySaveProfileAsync(std::move(edited));
    } while (status == RemoteSaveStatus::ExplicitName);
    if (status == RemoteSaveStatus::Fail) throw OperationCancelled();
}

}  // namespace Features::Tutorials
