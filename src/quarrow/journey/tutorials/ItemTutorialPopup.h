// Presents something new, piece by piece: its name, what it does, and a picture of it. A tap anywhere closes
// it once everything is there.
#pragma once

#include "quarrow/toolkit/popups/InfoPopupBase.h"

namespace Features::Economy {
class PurchaseRewardItemView;
struct RewardItemVisualData;
}  // namespace Features::Economy

namespace Features::Tutorials {

class ItemTutorialPopup final : public Infrastructure::InfoPopupBase {
public:
    struct Pieces {
        Engine::Ref<Engine::SceneObject> header, hole;
        Engine::Ref<Engine::Text> headerText, subHeaderText, descriptionText, tapToContinueText;
        Engine::Ref<Economy::PurchaseRewardItemView> itemView;
    };
    static Pieces LayOut(Engine::SceneObject& popup);
    explicit ItemTutorialPopup(Pieces pieces);

    // Before it opens.
    void SetData(std::string header, std::string subHeader, std::string description,
                 const Economy::RewardItemVisualData& item);

private:
    void OnInitialize() override;
    void Tell(Infrastructure::InfoStory& story) override;

    Pieces pieces_;
};
ItemTutorialPopup& BuildItemTutorialPopup(Engine::SceneObject& popup);

}  // namespace Features::Tutorials
