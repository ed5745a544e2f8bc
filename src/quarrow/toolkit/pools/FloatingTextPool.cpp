// What the floating texts look like and how they move: one line for each kind.
#include "engine/ui/CanvasGroup.h"
#include "quarrow/toolkit/pools/FloatingText.h"
#include "quarrow/toolkit/tweens/FloatingTextAnimator.h"
#include "quarrow/toolkit/ui/Texts.h"

namespace Infrastructure::Pool {

using namespace Engine;

namespace {

// How long a text stays and how far it is shifted in y; a kind that names just one of them keeps
// the default of the other.
struct Floating {
    float stay = 0.4f;
    float rise = 70;
};

// The outer object stands where it is shown, the inner one moves and fades.
template <class AddWords>
AssetSourceData FloatingObject(const Floating& way, AddWords addWords) {
    // Captures by value, because the template is run after this function has returned, and again
    // for each new item.
    return ObjectTemplate("FloatingText", [=](SceneObject& object) -> PoolableFloatingText& {
        SceneObject& moving = Place(object.AddChild("Moving")).Size(1000, 160);
        FloatAnimationParams params;
        params.stayDuration = way.stay;
        // A negative rise turns the shift round: BonusClockBooster has -100 where the default is
        // 70.
        params.showPosOffset.y = way.rise;
        // There are two canvas groups, so that two owners do not overwrite each other's alpha: the
        // item sets the outer one when it is shown or released, and the animator gets the inner
        // one.
        PoolableFloatingText::Pieces pieces{
            object.Add<CanvasGroup>(),
            // By itself and on unscaled time: warnings show over a paused level too.
            object.Add<FloatingTextAnimatorUpdate>(params, moving, moving.Add<CanvasGroup>())};
        // Has to run before the item is added, since its constructor copies the pointers out of
        // the pieces. It must set countTxt or plate: Show takes the plate if there is one and
        // otherwise uses countTxt unchecked.
        addWords(moving, pieces);
        return object.Add<PoolableFloatingText>(pieces);
    });
}

AssetSourceData Words(const TextSpec& spec, const Floating& way = {}) {
    return FloatingObject(way, [=](SceneObject& moving, PoolableFloatingText::Pieces& pieces) {
        // Starts empty, as Show sets the words each time.
        pieces.countTxt = &AddText(moving, "", spec);
    });
}
AssetSourceData Toast(bool isTrouble) {
    return FloatingObject({.stay = 1.2f, .rise = 40},
                          [=](SceneObject& moving, PoolableFloatingText::Pieces& pieces) {
                              // Leaves countTxt null; Show then takes the size from the plate.
                              pieces.plate = &AddToast(moving, "", isTrouble);
                          });
}

TextSpec White(float size) {
    return {.size = size, .letters = Letters::White};
}
TextSpec Coins(float size) {
    return {.size = size, .letters = Letters::Coins};
}

}  // namespace

// A kind needs its entry here and its root in OnBeforeInitialize. PointsCounter alone asks for
// items in advance, four of them. NotEnoughCurrency and RedAlert share look and root, but remain
// kinds of their own.
FloatingTextPool::FloatingTextPool()
    : ComponentPool({
          {FloatingTextType::PointsCounter, Words(White(68), {.stay = 0.1f}),
           PoolSettings{.preWarmCount = 4}},
          {FloatingTextType::LevelUpSize, Words(White(92), {.stay = 0.6f, .rise = 90})},
          {FloatingTextType::RewAdsText, Words(White(68), {.stay = 0.8f})},
          {FloatingTextType::NotEnoughCurrency, Toast(true)},
          {FloatingTextType::BonusClockBooster, Words(White(84), {.stay = 0.7f, .rise = -100})},
          {FloatingTextType::FlyToUiFx, Words(Coins(84), {.stay = 0.6f})},
          {FloatingTextType::InfinitePreBooster, Words(White(68), {.stay = 0.8f})},
          {FloatingTextType::FreePaidOfferSlot, Toast(false)},
          {FloatingTextType::RedAlert, Toast(true)},
          {FloatingTextType::WhiteAlert, Toast(false)},
          {FloatingTextType::MissionsCompletedText, Words(White(84), {.stay = 1})},
      }) {}

// The roots are set before any item is made, because a new root counts just for items made from
// then on: the four PointsCounter texts made in advance would otherwise lie under the former one.
void FloatingTextPool::OnBeforeInitialize() {
    SetItemsRoot(FloatingTextType::PointsCounter, MainUI().CountersRoot());
    SetItemsRoot(FloatingTextType::LevelUpSize, MainUI().LevelUpRoot());
    SetItemsRoot(FloatingTextType::RewAdsText, MainUI().PopupRoot());
    SetItemsRoot(FloatingTextType::NotEnoughCurrency, MainUI().OverPopupRoot());
    SetItemsRoot(FloatingTextType::BonusClockBooster, MainUI().FlyingCurrencyRoot());
    SetItemsRoot(FloatingTextType::FlyToUiFx, MainUI().FxFlyToUiStartArea());
    SetItemsRoot(FloatingTextType::InfinitePreBooster, MainUI().PopupRoot());
    SetItemsRoot(FloatingTextType::FreePaidOfferSlot, MainUI().PopupRoot());
    SetItemsRoot(FloatingTextType::RedAlert, MainUI().OverPopupRoot());
    SetItemsRoot(FloatingTextType::WhiteAlert, MainUI().OverPopupRoot());
    SetItemsRoot(FloatingTextType::MissionsCompletedText, MainUI().PopupRoot());
}

}  // namespace Infrastructure::Pool
