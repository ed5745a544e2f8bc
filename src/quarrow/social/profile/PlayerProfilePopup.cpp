#include "quarrow/social/profile/PlayerProfilePopup.h"

#include "quarrow/core/localization/TextOf.h"
#include "quarrow/social/account/PlayerMetaData.h"
#include "quarrow/social/profile/ProfilePicture.h"
#include "quarrow/social/profile/TextKeys.h"
#include "quarrow/toolkit/ui/TextKeys.h"
#include "quarrow/toolkit/ui/Widgets.h"

namespace Features::PlayerProfile {

using namespace Infrastructure;

void PlayerProfilePopup::OnInitialize() {
    pieces_.statHeaderTxt->SetText(TextOf(LocKeys::PlayerProfilePopup::StatHeader));
    constexpr std::string_view Names[] = {LocKeys::PlayerProfilePopup::StatSlotFirstWin,
                                          LocKeys::PlayerProfilePopup::StatSlotTotalWin,
                                          LocKeys::PlayerProfilePopup::StatSlotWinStreak};
    for (size_t i = 0; i < pieces_.stats.size(); ++i) pieces_.stats[i].nameTxt->SetText(TextOf(Names[i]));
    click_ = pieces_.editBtn->OnClick.Subscribe([this] { OnEdit.Raise(); });
}

void PlayerProfilePopup::Refresh(const std::string& name, int level, const Social::PlayerMetaData& metaData,
                                 const PlayerProfileConfiguration& configuration) {
    pieces_.levelTxt->SetText(fmt::format("{} {}", TextOf(LocKeys::Common::Level), level));
    pieces_.picture->Show(metaData.playerAvatar, configuration);
    WriteName(*pieces_.nameTxt, name, configuration.GetFont(metaData.playerAvatar.fontId));
    const Social::PlayerStatistics& won = metaData.playerStatistics;
    const int32_t values[] = {won.firstWinCount, won.totalWinCount, won.maxWinStreak};
    for (size_t i = 0; i < pieces_.stats.size(); ++i)
        pieces_.stats[i].valueTxt->SetText(std::to_string(values[i]));
}

void PlayerProfilePopup::SetEditEnabled(bool isEnabled) {
    pieces_.editBtn->Object().SetActive(isEnabled);
}
bool PlayerProfilePopup::IsEditEnabled() const {
    return pieces_.editBtn->Object().ActiveSelf();
}

PlayerProfilePopup& BuildPlayerProfilePopup(Engine::SceneObject& popup) {
    return popup.Add<PlayerProfilePopup>(PlayerProfilePopup::LayOut(popup));
}

}  // namespace Features::PlayerProfile
