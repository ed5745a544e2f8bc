// How lives are shown to the player: the refill for coins, or one for an advertisement, and the question
// before a level is left.
#pragma once

#include "engine/base/Enum.h"
#include "quarrow/toolkit/popups/PopupBase.h"

namespace Infrastructure {
class GameButton;
class Hole;
class RewardAdsButton;
}  // namespace Infrastructure
namespace Features::Level {
struct LostItemData;
class LostItemsRow;
}  // namespace Features::Level

namespace Features::Economy {

class BuyLifePopup final : public Infrastructure::PopupBase {
public:
    struct Pieces {
        Engine::Ref<Engine::Text> headerTxt, descriptionTxt, countTxt, timeTxt;
        Engine::Ref<Infrastructure::GameButton> buyBtn;
        Engine::Ref<Infrastructure::RewardAdsButton> rewardBtn;
    };
    static Pieces LayOut(Engine::SceneObject& popup);
    explicit BuyLifePopup(Pieces pieces) : pieces_(std::move(pieces)) {}

    void SetUp(int price, std::function<void()> onCallback);
    void UpdateData(int lifeCount, std::string timeString);
    // Without a callback there is no life for an advertisement.
    void SetReward(std::function<void()> rewardCallback);

private:
    void OnInitialize() override;
    void OnDeinitialize() override;

    Pieces pieces_;
    std::function<void()> onCallback_;
    Engine::Subscription click_;
};
BuyLifePopup& BuildBuyLifePopup(Engine::SceneObject& popup);

ENGINE_ENUM(QuitLevelState, int32_t, LoseLife = 0, LoseItems = 1);

class QuitLevelPopup final : public Infrastructure::PopupBase {
public:
    struct Pieces {
        Engine::Ref<Engine::Text> headerTxt, descriptionTxt;
        Engine::Ref<Engine::SceneObject> icon;
        Engine::Ref<Level::LostItemsRow> lostItems;
        Engine::Ref<Infrastructure::GameButton> quitBtn;
    };
    static Pieces LayOut(Engine::SceneObject& popup);
    explicit QuitLevelPopup(Pieces pieces) : pieces_(std::move(pieces)) {}

    void SetUp(std::function<void(QuitLevelState)> onQuitCallback) {
        onQuitCallback_ = std::move(onQuitCallback);
    }
    // Only the life.
    void ShowLife();
    // Everything but the life, which goes without saying.
    void ShowLostItems(std::vector<Level::LostItemData> items);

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

}  // namespace Features::Economy
