// A speech bubble beside an element of the interface: a few words, or a row of pieces such as the rewards in
// a box (economy/rewards/RewardTooltip.h). It stands above its target or, where there is no room, below it. It
// goes away with the next press anywhere, or, with SetCloseBgActive, swallows that press; and with the next popup
// that opens.
//
//     if (Tooltip* tip = tooltips.TryGetTooltip(TooltipType::WhiteBlue))
//         tip->Show("Opens at level 12", target);
#pragma once

#include "quarrow/toolkit/pools/ComponentPool.h"
#include "quarrow/toolkit/ui/ManualGridLayout.h"

namespace Infrastructure {

class Bubble;
class CustomButton;
class InputService;
class OpenCloseAnimator;
class PopupService;

ENGINE_ENUM(TooltipType, uint8_t, None = 0, WhiteBlue = 1, GoldGold = 2);

// With the usual feedback; a tooltip that shows by itself may keep still.
struct TooltipFx {
    bool withHaptic = true;
    bool withSfx = true;
};

class Tooltip final : public Pool::PoolableObject {
public:
    struct Pieces {
        CustomButton& closeButton;  // all around the bubble
        Bubble& body;
        Engine::Text& bodyTxt;
        Engine::SceneObject& contentRoot;  // of the pieces
        ManualGridLayout& grid;
        OpenCloseAnimator& openCloseAnimator;
    };
    explicit Tooltip(const Pieces& pieces);
    void Construct(const InputService& inputService, PopupService& popupService);

    // `offset` moves the bubble away from the target's edge. Nothing shows when a popup has begun to open over the
    // target since it was touched.
    void Show(std::string text, const Engine::RectTransform& target, Engine::Vec2 offset = {0, 0},
              TooltipFx fx = {});
    // One at least, each a child of ContentRoot(), with a line between each two of a row. The other children
    // are hidden and can be shown another time.
    void Show(std::span<Engine::SceneObject* const> pieces, const Engine::RectTransform& target,
              Engine::Vec2 offset = {0, 0}, TooltipFx fx = {});
    Engine::SceneObject& ContentRoot() const { return *contentRoot_; }
    // Where it stands: new words for one that is open, and the middle of the screen for a fresh one.
    void Show(std::string text, TooltipFx fx = {});
    void Close();

    // Whether the next press only closes the tooltip. Off again when it goes back to its pool.
    void SetCloseBgActive(bool isActive);
    // Without its tail it points at nothing. Back when it goes back to its pool.
    void SetTailActive(bool isActive);

    void Update() override;
    // Where the target goes, it goes too.
    void LateUpdate() override;
    void OnDisabled() override { ReleaseToPool(); }

private:
    void OnCreate() override;
    void OnPoolGet() override {}
    void OnPoolRelease() override;

    void SetText(std::string text);
    void SetPieces(std::span<Engine::SceneObject* const> pieces);
    void PlaceBeside(const Engine::RectTransform& target, Engine::Vec2 offset);
    void StandBesideTarget();
    void Open(TooltipFx fx);

    Engine::Ref<CustomButton> closeButton_;
    Engine::Ref<Bubble> body_;
    Engine::Ref<Engine::Text> bodyTxt_;
    Engine::Ref<Engine::SceneObject> contentRoot_;
    Engine::Ref<ManualGridLayout> grid_;
    Engine::Ref<OpenCloseAnimator> openCloseAnimator_;
    std::vector<Engine::Ref<Engine::SceneObject>> delimiters_;
    Engine::Ref<const Engine::SceneObject> target_;
    uint32_t targetVersion_ = 0;
    Engine::Vec2 offset_{0, 0};
    const InputService* inputService_ = nullptr;
    const PopupService* popupService_ = nullptr;
    Engine::Subscription closeClick_, popupOpens_;
};

class TooltipPool final : public Pool::ComponentPool<TooltipType, Tooltip> {
public:
    TooltipPool();

private:
    void OnBeforeInitialize() override { SetItemsRoot(MainUI().TooltipRoot()); }
};

}  // namespace Infrastructure
