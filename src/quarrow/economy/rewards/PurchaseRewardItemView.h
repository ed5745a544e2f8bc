// The one cell that shows a reward everywhere: a picture with its amount below. One that shows a box can be
// tapped, to tell what is in it.
#pragma once

#include "quarrow/economy/rewards/RewardVisualData.h"
#include "quarrow/toolkit/ui/Buttons.h"

namespace Features::Economy {

class PurchaseRewardItemView final : public Engine::Component {
public:
    struct Pieces {
        Infrastructure::Icon& icon;
        Engine::Text& label;
        Infrastructure::Icon& infinityIcon;
        Infrastructure::Sign& ribbon;
        Infrastructure::CustomButton& btn;
    };
    explicit PurchaseRewardItemView(const Pieces& pieces);

    void Show(const RewardItemVisualData& item);
    // A box, or the first of the rewards. The callback hears of taps on a box.
    void SetRewardData(RewardContainerVisualData data,
                       std::function<void(PurchaseRewardItemView&)> callback = {});
    const RewardContainerVisualData& RewardData() const { return rewardData_; }
    void SetText(std::string text);

    const std::string& IconName() const { return icon_->PictureName(); }
    const std::string& LabelText() const { return label_->Value(); }
    // What a tooltip points at.
    Engine::RectTransform& TooltipTarget() const { return icon_->GetRectTransform(); }

private:
    Engine::Ref<Infrastructure::Icon> icon_;
    Engine::Ref<Engine::Text> label_;
    Engine::Ref<Infrastructure::Icon> infinityIcon_;
    Engine::Ref<Infrastructure::Sign> ribbon_;
    Engine::Ref<Infrastructure::CustomButton> btn_;
    RewardContainerVisualData rewardData_;
    Engine::Subscription click_;
};

PurchaseRewardItemView& AddRewardItem(Engine::SceneObject& parent, float size = 130);

}  // namespace Features::Economy
