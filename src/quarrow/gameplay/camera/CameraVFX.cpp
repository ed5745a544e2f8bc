#include "quarrow/gameplay/camera/CameraVFX.h"

#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Graphic.h"
#include "engine/ui/Place.h"
#include "quarrow/toolkit/tweens/BroTween.h"

namespace Infrastructure {

using namespace Engine;

namespace {

// A colour round the edges that thins out towards the middle.
void PaintVignette(Painter& paint, const Rect& rect, Color color) {
    float reach = rect.size.x * 0.5f;
    Rect middle{rect.min + Vec2(reach * 0.3f), rect.size - Vec2(reach * 0.6f)};
    paint.BeginVeil(rect, color);
    paint.Box(middle, {.fill = Color{}, .radius = reach, .soft = reach});
    paint.EndVeil();
}

// A flake of six arms.
void PaintFlake(Painter& paint, Vec2 center, float size, Color color) {
    for (float degrees : {0.0f, 60.0f, 120.0f}) {
        Painter::Scope scope(paint);
        paint.Turn(degrees, center);
        BoxLook look{.fill = color, .radius = size};
        paint.Box({center - Vec2(size * 0.07f, size * 0.5f), {size * 0.14f, size}}, look);
        for (float end : {-0.34f, 0.34f})
            paint.Box({center + Vec2(-size * 0.16f, size * end - size * 0.05f), {size * 0.32f, size * 0.1f}},
                      look);
    }
}

void PaintSnowflakes(Painter& paint, const Rect& rect) {
    struct Flake {
        Vec2 at;
        float size;
    };
    constexpr Flake flakes[] = {{{0.07f, 0.18f}, 110}, {{0.92f, 0.27f}, 84}, {{0.04f, 0.47f}, 70},
                                {{0.95f, 0.55f}, 120}, {{0.08f, 0.72f}, 90}, {{0.9f, 0.8f}, 72},
                                {{0.2f, 0.08f}, 64},   {{0.78f, 0.13f}, 76}};
    for (const Flake& flake : flakes)
        PaintFlake(paint, rect.min + flake.at * rect.size, flake.size, Color::Rgb(0xFFFFFF, 0.85f));
}

SceneObject& AddVignette(SceneObject& parent, const char* name, Color color) {
    SceneObject& vignette = Place(parent.AddChild(name)).Fill();
    vignette.Add<CanvasGroup>();
    vignette.Add<Shape>([color](Painter& paint, const Rect& rect) { PaintVignette(paint, rect, color); })
        .SetRaycastTarget(false);
    return vignette;
}

}  // namespace

void CameraVignette::Fade(const Curve& curve, float from, float to, float duration, bool yoyo,
                          bool isClearedAtEnd) {
    fadeSeq_.Kill();
    Object().SetActive(true);
    BroSequence& loop = BroTween::SequenceLoop(0, yoyo ? -1 : 1, yoyo ? LoopType::Yoyo : LoopType::Restart);
    loop.Append(BroTween::FadeCanvasGroup(canvasGroup_, from, to, duration).SetEase(curve));
    if (isClearedAtEnd) loop.OnComplete(*this, [this] { CameraVignette::InstantHide(); });
    fadeSeq_ = loop.Play();
}

void CameraVignette::Show(const Curve& curve, float from, float to, float duration, bool yoyo) {
    Fade(curve, from, to, duration, yoyo, true);
}

void CameraVignette::InstantHide() {
    fadeSeq_.Kill();
    canvasGroup_.SetAlpha(0);
    Object().SetActive(false);
}

void CameraVignette::Hide(const Curve& curve, float from, float to, float duration) {
    Fade(curve, from, to, duration, false, true);
}

void FreezeVignette::ShowSnowflakes(bool isShown) {
    if (snowflakes_.ActiveSelf() != isShown) snowflakes_.SetActive(isShown);
}

void FreezeVignette::Show(const Curve& curve, float from, float to, float duration, bool yoyo) {
    Fade(curve, from, to, duration, yoyo, false);
    ShowSnowflakes(true);
}

void FreezeVignette::InstantHide() {
    CameraVignette::InstantHide();
    ShowSnowflakes(false);
}

void FreezeVignette::Hide(const Curve& curve, float from, float to, float duration) {
    CameraVignette::Hide(curve, from, to, duration);
    ShowSnowflakes(false);
}

void CameraVFX::OnCreated() {
    SceneObject& red = AddVignette(Object(), "RedVignette", Color::Rgb(0xE0173F, 0.85f));
    redVignette_ = &red.Add<CameraVignette>(red.Get<CanvasGroup>());
    redVignette_->InstantHide();

    SceneObject& freeze = AddVignette(Object(), "FreezeVignette", Color::Rgb(0xD6F3FF, 0.95f));
    SceneObject& snowflakes = Place(freeze.AddChild("Snowflakes")).Fill();
    snowflakes.Add<Shape>(PaintSnowflakes).SetRaycastTarget(false);
    freezeVignette_ = &freeze.Add<FreezeVignette>(freeze.Get<CanvasGroup>(), snowflakes);
    freezeVignette_->InstantHide();
}

}  // namespace Infrastructure
