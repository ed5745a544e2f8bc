// Two games of one player: which is to be kept. It stays until the player has chosen.
#pragma once

#include "quarrow/toolkit/popups/PopupBase.h"

namespace Infrastructure {
class GameButton;
struct Progress;
}  // namespace Infrastructure

namespace Features::Social {

// What a player recognises a game by.
struct SavedGame {
    int levelNumber = 1;
    int coins = 0;
    static SavedGame Of(const Infrastructure::Progress& progress);
};

class CloudSavePopup final : public Infrastructure::PopupBase {
public:
    struct Choice {
        Engine::Ref<Engine::Text> captionTxt, levelTxt, coinsTxt;
        Engine::Ref<Infrastructure::GameButton> keepBtn;
    };
    struct Pieces {
        Engine::Ref<Engine::Text> headerTxt, descriptionTxt;
        Choice here, cloud;
    };
    static Pieces LayOut(Engine::SceneObject& popup);
    explicit CloudSavePopup(Pieces pieces) : pieces_(std::move(pieces)) {}

    void SetUp(const SavedGame& here, const SavedGame& cloud);
    // Nothing until the player has chosen, which closes the popup.
    std::optional<bool> IsCloudChosen() const { return isCloudChosen_; }

private:
    void OnInitialize() override;
    void OnDeinitialize() override { clicks_.Clear(); }
    void Choose(bool isCloudChosen);

    Pieces pieces_;
    std::optional<bool> isCloudChosen_;
    Engine::Subscriptions clicks_;
};
CloudSavePopup& BuildCloudSavePopup(Engine::SceneObject& popup);

}  // namespace Features::Social
