#include "quarrow/social/profile/PlayerProfileEditPopup.h"

#include "quarrow/core/config/ConfigProvider.h"
#include "quarrow/core/localization/TextOf.h"
#include "quarrow/social/profile/ProfileChoiceList.h"
#include "quarrow/social/profile/ProfileInputs.h"
#include "quarrow/social/profile/ProfilePicture.h"
#include "quarrow/social/profile/TextKeys.h"
#include "quarrow/toolkit/ui/Widgets.h"

namespace Features::PlayerProfile {

using namespace Engine;
using namespace Infrastructure;

void PlayerProfileEditPopup::Construct(const ConfigProvider& configProvider) {
    configuration_ = &configProvider.Get<PlayerProfileConfiguration>();
}

void PlayerProfileEditPopup::OnInitialize() {
    pieces_.headerTxt->SetText(TextOf(LocKeys::PlayerProfileEditPopup::Header));
    pieces_.saveBtn->SetText(TextOf(LocKeys::PlayerProfileEditPopup::SaveButton));
    AddChoices();
    AddTabs();
    subscriptions_ += pieces_.saveBtn->OnClick.Subscribe([this] { Save(); });
    TakeOnlyNames(*pieces_.nameInput, OnWrongSymbol);
}

void PlayerProfileEditPopup::AddChoices() {
    AddAvatars(*pieces_.avatars, *configuration_);
    for (const PlayerProfileFrameData& row : configuration_->Frames()) {
        ProfilePicture& face = AddProfilePicture(pieces_.frames->Add(row.frameId), 140);
        face.SetFrame(row.frameId, *configuration_);
        framedFaces_.push_back(face);
    }
    for (const PlayerProfileFontData& row : configuration_->Fonts()) {
        Text& sample = AddText(pieces_.fonts->Add(row.fontId), {});
        WriteName(sample, TextOf(LocKeys::PlayerProfileEditPopup::TabName), row);
    }
    subscriptions_ += pieces_.avatars->OnChosen.Subscribe([this](const std::string& id) { SetAvatar(id); });
    subscriptions_ += pieces_.frames->OnChosen.Subscribe([this](const std::string& id) { SetFrame(id); });
    subscriptions_ += pieces_.fonts->OnChosen.Subscribe([this](const std::string& id) { SetFont(id); });
    for (const auto& list : {pieces_.frames, pieces_.fonts}) {
        subscriptions_ +=
            list->OnLockedChosen.Subscribe([this](const std::string& id) { OnLockedChosen.Raise(id); });
    }
}

void PlayerProfileEditPopup::AddTabs() {
    const PlayerProfileFeatureData& feature = configuration_->Feature();
    std::vector<std::string> names;
    std::vector<Ref<ProfileChoiceList>> pages;
    auto add = [&](bool isEnabled, std::string_view key, const Ref<ProfileChoiceList>& page) {
        page->Object().SetActive(isEnabled && pages.empty());
        if (!isEnabled) return;
        names.push_back(TextOf(key));
        pages.push_back(page);
    };
    add(feature.isAvatarTabEnabled, LocKeys::PlayerProfileEditPopup::TabAvatar, pieces_.avatars);
    add(feature.isFrameTabEnabled, LocKeys::PlayerProfileEditPopup::TabFrame, pieces_.frames);
    add(feature.isNameTabEnabled, LocKeys::PlayerProfileEditPopup::TabName, pieces_.fonts);
    if (pages.empty()) return;
    Tabs& tabs = Infrastructure::AddTabs(*pieces_.tabsRoot, names, 240);
    subscriptions_ += tabs.OnChosen.Subscribe([pages](int chosen) {
        for (size_t i = 0; i < pages.size(); ++i)
            pages[i]->Object().SetActive(i == static_cast<size_t>(chosen));
    });
}

void PlayerProfileEditPopup::Refresh(const PlayerProfileData& saved) {
    current_ = saved;
    SetAvatar(saved.avatarId);
    SetFrame(saved.frameId);
    SetFont(saved.fontId);
    pieces_.avatars->MarkSaved(saved.avatarId);
    pieces_.frames->MarkSaved(saved.frameId);
    pieces_.fonts->MarkSaved(saved.fontId);
    pieces_.nameInput->SetText(saved.displayName);
    const PlayerProfileFeatureData& feature = configuration_->Feature();
    pieces_.frames->SetLocked(feature.seasonPassPremiumFrame, !saved.goldProfileAvailable);
    pieces_.fonts->SetLocked(feature.seasonPassPremiumFont, !saved.goldProfileAvailable);
}

void PlayerProfileEditPopup::SetAvatar(const std::string& avatarId) {
    current_.avatarId = avatarId;
    pieces_.avatars->Select(avatarId);
    pieces_.picture->SetAvatar(avatarId, *configuration_);
    for (const auto& face : framedFaces_) face->SetAvatar(avatarId, *configuration_);
}

void PlayerProfileEditPopup::SetFrame(const std::string& frameId) {
    current_.frameId = frameId;
    pieces_.frames->Select(frameId);
    pieces_.picture->SetFrame(frameId, *configuration_);
}

void PlayerProfileEditPopup::SetFont(const std::string& fontId) {
    current_.fontId = fontId;
    pieces_.fonts->Select(fontId);
}

void PlayerProfileEditPopup::Save() {
    current_.displayName = TakeName(*pieces_.nameInput);
    OnSave.Raise(current_);
}

PlayerProfileEditPopup& BuildPlayerProfileEditPopup(SceneObject& popup) {
    return popup.Add<PlayerProfileEditPopup>(PlayerProfileEditPopup::LayOut(popup));
}

}  // namespace Features::PlayerProfile
