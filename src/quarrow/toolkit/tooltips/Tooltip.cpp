#include "quarrow/toolkit/tooltips/Tooltip.h"

#include "engine/ui/CanvasGroup.h"
#include "quarrow/core/input/InputService.h"
#include "quarrow/core/senses/AudioService.h"
#include "quarrow/core/senses/Senses.h"
#include "quarrow/toolkit/main_ui/CanvasHelper.h"
#include "quarrow/toolkit/popups/OpenCloseAnimator.h"
#include "quarrow/toolkit/popups/PopupService.h"
#include "quarrow/toolkit/ui/Panels.h"

namespace Infrastructure {

using namespace Engine;

namespace {

constexpr float SafeSpace = 10;    // to the edges of the safe area, in pixels
constexpr float TailEdgeGap = 40;  // between the tail and the bubble's corners
constexpr int MaxPiecesInRow = 3;
constexpr Size TextSize{.minWidth = 240, .minHeight = 128, .maxWidth = 720, .maxHeight = 500};
const Padding TextPadding(44, 30);

}  // namespace

Tooltip::Tooltip(const Pieces& pieces)
    : closeButton_(pieces.closeButton),
      body_(pieces.body),
      bodyTxt_(pieces.bodyTxt),
      contentRoot_(pieces.contentRoot),
      grid_(pieces.grid),
      openCloseAnimator_(pieces.openCloseAnimator) {}

void Tooltip::Construct(const InputService& inputService, PopupService& popupService) {
    inputService_ = &inputService;
    popupService_ = &popupService;
    popupOpens_ = popupService.OnChangeState.Subscribe([this](PopupBase&, PopupState state) {
        if (state == PopupState::BeginOpen && Object().IsActive()) Close();
    });
}

void Tooltip::OnCreate() {
    openCloseAnimator_->Initialize();
    openCloseAnimator_->InstantClose();
    SetCloseBgActive(false);
    closeClick_ = closeButton_->OnClick.Subscribe([this] { Close(); });
}

// Also while it is open, when the scene changes: nothing else would take it away then.
void Tooltip::OnPoolRelease() {
    SetCloseBgActive(false);
    SetTailActive(true);
    body_->SetTail(Style::TailSide::None, 0);
    target_ = nullptr;
    Place(*body_).In(Spot::Middle);
    openCloseAnimator_->InstantClose();
}

void Tooltip::SetCloseBgActive(bool isActive) {
    closeButton_->Object().SetActive(isActive);
}

void Tooltip::SetTailActive(bool isActive) {
    body_->SetTailActive(isActive);
}

void Tooltip::Update() {
    if (!closeButton_->Object().ActiveSelf() && inputService_->ScreenWasPressedThisFrame()) Close();
}

void Tooltip::LateUpdate() {
    if (target_ && target_->GetTransform().Version() != targetVersion_) StandBesideTarget();
}

void Tooltip::Close() {
    openCloseAnimator_->Close();
}

void Tooltip::Open(TooltipFx fx) {
    openCloseAnimator_->Open();
    if (fx.withHaptic) Vibrate(HapticType::Selection);
    if (fx.withSfx && AudioService::Exists()) PlaySound(SfxType::TooltipShow);
}

void Tooltip::SetText(std::string text) {
    contentRoot_->SetActive(false);
    bodyTxt_->Object().SetActive(true);
    bodyTxt_->SetText(std::move(text));
    ResizeTargetToText(body_->GetRectTransform(), *bodyTxt_, TextSize, TextPadding);
}

void Tooltip::Show(std::string text, TooltipFx fx) {
    SetText(std::move(text));
    Open(fx);
}

void Tooltip::Show(std::string text, const RectTransform& target, Vec2 offset, TooltipFx fx) {
    if (popupService_->IsCovered(target.Object())) return ReleaseToPool();
    SetText(std::move(text));
    PlaceBeside(target, offset);
    Open(fx);
}

void Tooltip::Show(std::span<SceneObject* const> pieces, const RectTransform& target, Vec2 offset,
                   TooltipFx fx) {
    if (popupService_->IsCovered(target.Object())) return ReleaseToPool();
    bodyTxt_->Object().SetActive(false);
    contentRoot_->SetActive(true);
    SetPieces(pieces);
    PlaceBeside(target, offset);
    Open(fx);
}

void Tooltip::SetPieces(std::span<SceneObject* const> pieces) {
    for (SceneObject* child : contentRoot_->Children()) child->SetActive(false);
    size_t usedDelimiters = 0;
    auto show = [](SceneObject& child) {
        child.SetAsLastSibling();
        child.SetActive(true);
    };
    for (size_t i = 0; i < pieces.size(); ++i) {
        show(*pieces[i]);

        bool endsRow = (i + 1) % MaxPiecesInRow == 0 || i + 1 == pieces.size();
        if (endsRow) continue;
        if (usedDelimiters == delimiters_.size()) {
            SceneObject& line = Place(contentRoot_->AddChild("Delimiter")).Size(4, 98);
            line.Add<Shape>([](Painter& paint, const Rect& rect) {
                paint.Box(rect, {.fill = Style::Ink.WithAlpha(0.2f), .radius = 2});
            });
            delimiters_.push_back(line);
        }
        show(*delimiters_[usedDelimiters++]);
    }
    grid_->RebuildLayout();
}

void Tooltip::PlaceBeside(const RectTransform& target, Vec2 offset) {
    target_ = target.Object();
    offset_ = offset;
    StandBesideTarget();
}

void Tooltip::StandBesideTarget() {
    const RectTransform& target = target_->Rectangle();
    targetVersion_ = target.Version();
    RectTransform& body = body_->GetRectTransform();
    const Vec3 shownScale = body.LocalScale();  // it may still grow
    body.SetLocalScale(1);
    Rect targetRect = target.GetRect();
    float middle = targetRect.Center().x;
    Vec2 above(target.PointToWorld({middle + offset_.x, targetRect.Max().y + offset_.y, 0}));
    Vec2 below(target.PointToWorld({middle - offset_.x, targetRect.min.y - offset_.y, 0}));

    float scale = body.Scale().y;
    float height = (body.Size().y + Style::TailLength) * scale;
    Rect safe = CanvasHelper::GetSafeAreaWorldRect(Object());
    float roomAbove = safe.Max().y - SafeSpace - above.y, roomBelow = below.y - safe.min.y - SafeSpace;
    bool isAbove = height <= roomAbove || (height > roomBelow && roomAbove >= roomBelow);

    float fromTarget = height - body.Size().y * scale / 2;
    body.SetPosition({above.x, isAbove ? above.y + fromTarget : below.y - fromTarget, 0});
    body.SetPosition(body.Position() + Vec3(CanvasHelper::GetClampOffsetToSafeArea(body, SafeSpace), 0));

    Rect own = body.GetRect();
    float gap = TailEdgeGap + Style::TailLength;
    float tail = std::clamp(body.PointToLocal(Vec3(above, 0)).x, own.min.x + gap, own.Max().x - gap);
    body_->SetTail(isAbove ? Style::TailSide::Below : Style::TailSide::Above, tail);
    body.SetLocalScale(shownScale);
}

namespace {

template <Style::TooltipKind Kind>
Tooltip& BuildTooltip(SceneObject& object) {
    Place(object).Fill();
    constexpr float Beyond = -400;  // the safe area too
    SceneObject& around = Place(object.AddChild("Close")).Fill(Beyond);
    around.Add<TapArea>();
    auto& closeButton = around.Add<CustomButton>();
    closeButton.SetScaleMod(ScaleMod::None);

    SceneObject& content = object.AddChild("Body");
    Bubble& body = content.Add<Bubble>(Kind);
    bool isWhite = Kind == Style::TooltipKind::White;
    Text& bodyTxt = AddText(content, {},
                            {.letters = isWhite ? Letters::Ink : Letters::White,
                             .color = isWhite ? Style::Ink : Style::ColorsOf(Tone::Yellow).outline,
                             .weight = isWhite ? Style::SemiBold : Style::Bold,
                             .fit = TextFit::Wrap});
    Place(bodyTxt).Fill(TextPadding);
    SceneObject& rewards = Place(content.AddChild("Rewards")).Fill();
    // A row of pieces has a line between each two.
    auto& grid = content.Add<ManualGridLayout>(
        rewards, ManualGridLayout::Settings{
                     .maxItemsPerRow = MaxPiecesInRow * 2 - 1,
                     .horizontalSpacing = 16,
                     .padding = Padding(36, 30),
                     .size = {.minWidth = 220, .minHeight = 190, .maxWidth = 700, .maxHeight = 900}});

    auto motion = OpenCloseAnimatorCenterScaleSettings::ForPopups();
    motion.openDuration = 0.25f;
    auto& animator = object.Add<OpenCloseAnimatorCenterScale>(around.Add<CanvasGroup>(),
                                                              content.Add<CanvasGroup>(), motion);
    return object.Add<Tooltip>(Tooltip::Pieces{closeButton, body, bodyTxt, rewards, grid, animator});
}

}  // namespace

TooltipPool::TooltipPool()
    : ComponentPool({{TooltipType::WhiteBlue, ObjectTemplate(BuildTooltip<Style::TooltipKind::White>)},
                     {TooltipType::GoldGold, ObjectTemplate(BuildTooltip<Style::TooltipKind::Yellow>)}}) {}

}  // namespace Infrastructure
