#include "quarrow/journey/tutorials/ItemTutorialPopup.h"

#include "quarrow/core/localization/TextOf.h"
#include "quarrow/economy/rewards/PurchaseRewardItemView.h"
#include "quarrow/journey/tutorials/TextKeys.h"
#include "quarrow/toolkit/popups/PopupFrame.h"
#include "quarrow/toolkit/ui/Widgets.h"

namespace Features::Tutorials {

using namespace Engine;
using namespace Infrastructure;

namespace {

// Seconds between two pieces, and until the first: short on purpose, as a player wants to go on. The picture
// comes before the words that describe it.
constexpr float Gap = 0.25f, Start = 0.3f;

}  // namespace

ItemTutorialPopup::ItemTutorialPopup(Pieces pieces)
    : InfoPopupBase(Start + 4 * Gap + Style::Motion::PopupInTime), pieces_(std::move(pieces)) {}

void ItemTutorialPopup::SetData(std::string header, std::string subHeader, std::string description,
                                const Economy::RewardItemVisualData& item) {
    pieces_.headerText->SetText(std::move(header));
    pieces_.subHeaderText->SetText(std::move(subHeader));
    pieces_.descriptionText->SetText(std::move(description));
    pieces_.itemView->Show(item);
}

void ItemTutorialPopup::OnInitialize() {
    pieces_.tapToContinueText->SetText(TextOf(LocKeys::ItemTutorialPopup::TapButton));
}

void ItemTutorialPopup::Tell(InfoStory& story) {
    story.Wait(Start);
    for (const SceneObject* piece :
         {&*pieces_.header, &pieces_.subHeaderText->Object(), &*pieces_.hole,
          &pieces_.descriptionText->Object(), &pieces_.tapToContinueText->Object()}) {
        story.PopIn(*piece);
        story.Wait(Gap);
    }
}

ItemTutorialPopup::Pieces ItemTutorialPopup::LayOut(SceneObject& popup) {
    SceneObject& content = AddStageContent(popup);
    Pieces pieces;
    pieces.subHeaderText = AddText(content, {}, {.size = Style::HeadingText, .letters = Letters::White});
    Place(*pieces.subHeaderText).Size(900, 70).On(Spot::Middle, {0, 560});
    pieces.headerText = AddTitle(content, {});
    pieces.header = *pieces.headerText->Object().Parent();
    Place(*pieces.header).On(Spot::Middle, {0, 440});
    constexpr float HoleSize = 520;
    Hole& hole = AddHole(content, HoleSize, {});
    Place(hole).On(Spot::Middle, {0, 40});
    pieces.hole = hole.Object();
    pieces.itemView = Economy::AddRewardItem(hole.Object(), 330);
    pieces.descriptionText =
        AddText(content, {}, {.size = 62, .letters = Letters::White, .fit = TextFit::Wrap});
    Place(*pieces.descriptionText).Size(900, 180).On(Spot::Middle, {0, -370});
    pieces.tapToContinueText = AddText(content, {}, {.letters = Letters::White});
    Place(*pieces.tapToContinueText).Size(860, 70).On(Spot::Middle, {0, -780});

    SceneObject& everywhere = Place(content.AddChild("Continue")).Fill(-400);
    everywhere.Add<TapArea>();
    everywhere.Add<Button>();
    everywhere.Add<PopupCloseButton>();
    return pieces;
}

ItemTutorialPopup& BuildItemTutorialPopup(SceneObject& popup) {
    return popup.Add<ItemTutorialPopup>(ItemTutorialPopup::LayOut(popup));
}

}  // namespace Features::Tutorials
