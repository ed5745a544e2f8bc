/*
 * Runs a particle effect inside a rectangle of the interface. Update moves it on around Source,
 * and Paint draws each particle at its way from there, measured from the rectangle's centre.
 */
#include "engine/ui/UiParticles.h"

#include "engine/ui/UiSystem.h"
#include "engine/ui/paint/Font.h"

namespace Engine {
namespace {

// A particle's sheet is the place of its picture's name.
ParticleRecipe Numbered(ParticleRecipe recipe, size_t pictures) {
    recipe.pictures.clear();
    // At least one entry, even without names; Paint then draws soft circles and never looks the
    // number up.
    for (size_t i = 0; i < std::max<size_t>(pictures, 1); ++i)
        recipe.pictures.push_back({static_cast<int>(i)});
    return recipe;
}

}  // namespace

// particles_ is built from pictures_.size(), so pictures_ must be declared before it.
UiParticles::UiParticles(ParticleRecipe recipe, std::vector<std::string> pictures)
    : pictures_(std::move(pictures)), particles_(Numbered(std::move(recipe), pictures_.size()), random_) {
    SetRaycastTarget(false);
}

void UiParticles::Play() {
    particles_.Play();
    Repaint();
}

void UiParticles::Clear() {
    particles_.Clear();
    Repaint();
}

Vec3 UiParticles::Source() const {
    return GetTransform().Position() / GetTransform().Scale().x;
}

void UiParticles::Update() {
    if (!IsPlaying()) return;
    // After an absence the effect goes on; it does not make up for all that would have flown meanwhile.
    particles_.Update(std::min(GetWorld().Clock().UnscaledDelta(), FrameClock::LongestScaledFrame), Source());
    Repaint();
}

void UiParticles::Paint(Painter& painter, const Rect& rect) const {
    const Vec2 source(Source());
    shown_.clear();
    particles_.AppendTo(shown_);
    for (const Billboard& particle : shown_) {
        Vec2 way = Vec2(particle.position) - source;
        // The y axis is turned round: a way of (3, 4) is painted at (3, -4) from the centre. The
        // turn below changes its sign for the same reason.
        Vec2 center = rect.Center() + Vec2(way.x, -way.y);
        Rect place{center - particle.size / 2.0f, particle.size};
        if (pictures_.empty()) {
            painter.Circle(center, particle.size.x / 2,
                           {.fill = particle.color, .soft = particle.size.x / 6});
            continue;
        }
        const Sprite* sprite =
            Ui().GetFont().FindSprite(pictures_[static_cast<size_t>(particle.picture.sheet)]);
        // A name the font has no sprite for leaves out that particle alone.
        if (!sprite) continue;
        Painter::Scope turned(painter);
        painter.Turn(-particle.turn, center);
        painter.Picture(*sprite, place, {.tint = particle.color});
    }
}

}  // namespace Engine
