// The question before a level is left. It says what that costs.
#pragma once

#include "engine/base/Enum.h"
#include "quarrow/toolkit/popups/PopupBase.h"

namespace Infrastructure {
class GameButton;
class Icon;
}  // namespace Infrastructure

namespace Features::Level {

struct LostItemData;
class LostItemsRow;

ENGINE_ENUM(QuitLevelState, int32_t, LoseLife = 0, LoseItems = 1);

class QuitLevelPopup final : public Infrastructure::PopupBase {
public:
    struct Pieces {
        Engine::Ref<Engine::Text> headerTxt, descriptionTxt;
        Engine::Ref<Infrastructure::Icon> icon;
        Engine::Ref<LostItemsRow> lostItems;
        Engine::Ref<Infrastructure::GameButton> quitBtn;
    };
    static Pieces LayOut(Engine::SceneObject& popup);
    explicit QuitLevelPopup(Pieces pieces) : pieces_(std::move(pieces)) {}

    void SetUp(std::function<void(QuitLevelState)> onQuitCallback) {
        onQuitCallback_ = std::move(onQuitCallback);
    }
    // Only the life, or not even that.
    void ShowLife(bool isLost);
    // Everything but the life, which goes without saying.
    void ShowLostItems(std::vector<LostItemData> items);

private:
    void OnInitialize() override;
    void OnDeinitialize() override { click_.Dispose(); }
    void SetState(QuitLevelState state);

    Pieces pieces_;
    QuitLevelState currentState_{};
    std::function<void(QuitLevelState)> onQuitCallback_;
    Engine::Subscription click_;
};
QuitLevelPopup& BuildQuitLevelPopup(Engine::SceneObject& popup);

}  // namespace Features::Level
