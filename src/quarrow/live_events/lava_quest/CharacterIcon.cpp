#include "quarrow/live_events/lava_quest/CharacterIcon.h"

#include "engine/ui/CanvasGroup.h"
#include "engine/ui/RectMask.h"
#include "quarrow/toolkit/tweens/BroTween.h"
#include "quarrow/toolkit/ui/Texts.h"

namespace Features::LavaQuest {

using namespace Engine;
using namespace Infrastructure;

namespace {

constexpr Vec2 Middle{0, CharacterIcon::Size / 2};  // from the foot

}  // namespace

CharacterIcon& AddCharacterIcon(SceneObject& parent) {
    constexpr float Size = CharacterIcon::Size;
    SceneObject& root = Place(parent.AddChild("Face")).Size(Size).On(Spot::Bottom);
    SceneObject& lavaFx = Place(root.AddChild("Splash")).Size(Size * 1.5f, Size * 0.6f).On(Spot::Bottom);
    lavaFx
        .Add<Shape>([](Painter& paint, const Rect& rect) {
            paint.Box(rect, {.fill = Color::Rgb(0xFFE868, 0.85f), .radius = 99, .soft = 10});
        })
        .SetRaycastTarget(false);
    lavaFx.GetTransform().SetLocalScale(0);
    SceneObject& window = Place(root.AddChild("Window")).Fill();
    Icon& back = AddIcon(window, {}, Size);
    Icon& face = AddIcon(back.Object(), {}, Size * 0.68f);
    auto& mask = window.Add<RectMask>();
    mask.SetEnabled(false);
    return root.Add<CharacterIcon>(CharacterIcon::Pieces{back, face, root.Add<CanvasGroup>(), mask, lavaFx});
}

void CharacterIcon::SetIcon(const Look& look) {
    pieces_.face.SetPicture(look.face);
    pieces_.back.SetPicture(look.back);
}

void CharacterIcon::SetPosition(Vec2 foot, float size) {
    GetRectTransform().SetAnchoredPosition(foot + Middle * size);
    GetTransform().SetLocalScale(size);
    GetTransform().SetLocalEuler(Vec3(0));
    pieces_.group.SetAlpha(1);
    pieces_.mask.SetEnabled(false);
    pieces_.back.GetRectTransform().SetAnchoredPosition({0, 0});
    pieces_.back.GetTransform().SetLocalEuler(Vec3(0));
    pieces_.lavaFx.GetTransform().SetLocalScale(0);
}

void CharacterIcon::AddFadeIn(BroSequence& sequence, float at, float duration) {
    pieces_.group.SetAlpha(0);
    sequence.Insert(at, BroTween::FadeCanvasGroup(pieces_.group, 0, 1, duration));
}

void CharacterIcon::AddJump(BroSequence& sequence, float at, float duration, Vec2 foot, float size) {
    constexpr float Height = 110, Lean = 14;
    const Vec2 from = GetRectTransform().AnchoredPosition(), to = foot + Middle * size;
    const float sizeBefore = GetTransform().LocalScale().x;
    auto move = [=, this](float way) {
        const float arc = 4 * way * (1 - way);
        GetTransform().SetLocalScale(std::lerp(sizeBefore, size, way));
        GetRectTransform().SetAnchoredPosition(glm::mix(from, to, way) + Vec2(0, Height * arc));
        GetTransform().SetLocalEuler({0, 0, (to.x > from.x ? -Lean : Lean) * arc});
    };
    sequence.Insert(at, BroTween::Float(*this, move, duration).SetEase(Ease::InOutSine));
}

void CharacterIcon::AddSinking(BroSequence& sequence, float at, float duration, float turn) {
    Icon& body = pieces_.back;
    sequence.InsertCallback(at, *this, [this] { pieces_.mask.SetEnabled(true); });
    sequence.Insert(at,
                    BroTween::AnchoredPosition(body.GetRectTransform(), {0, 0}, {0, -1.3f * Size}, duration)
                        .SetEase(Ease::InQuad));
    sequence.Insert(at, BroTween::RotationLocal(body.GetTransform(), Vec3(0), Vec3(0, 0, turn), duration));
    static const Curve Splash = Curve::Through({{0, 0}, {0.3f, 1}, {1, 0}});
    sequence.Insert(at, BroTween::ScaleByCurve(pieces_.lavaFx.GetTransform(), Vec3(1), duration, Splash));
}

}  // namespace Features::LavaQuest
