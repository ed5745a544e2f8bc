#include "engine/render/Particles.h"

namespace Engine {

void Particles::Play() {
    time_ = due_ = 0;
    emitting_ = true;
    started_ = false;
}

void Particles::Clear() {
    particles_.clear();
    emitting_ = false;
}

void Particles::Update(float seconds, const Vec3& source) {
    source_ = source;
    float kept = std::max(0.0f, 1 - recipe_.drag * seconds);
    for (Particle& particle : particles_) {
        particle.age += seconds;
        particle.velocity = (particle.velocity + recipe_.gravity * seconds) * kept;
        particle.position += particle.velocity * seconds;
        particle.turn += particle.spin * seconds;
    }
    std::erase_if(particles_, [](const Particle& particle) { return particle.age >= particle.life; });
    if (!emitting_) return;

    if (!std::exchange(started_, true)) Emit(recipe_.burst);
    time_ += seconds;
    due_ += recipe_.rate * seconds;
    Emit(static_cast<int>(due_));
    due_ -= std::floor(due_);
    if (time_ < recipe_.duration) return;
    if (recipe_.repeats) {
        time_ = 0;
        started_ = false;
    } else {
        emitting_ = false;
    }
}

void Particles::Emit(int count) {
    for (int i = 0; i < count; ++i) {
        // A direction within `spread` of the wanted one, all of them equally likely; a burst goes to all sides.
        Vec3 axis = glm::normalize(recipe_.direction);
        Vec3 side = glm::normalize(glm::cross(axis, std::abs(axis.y) < 0.9f ? Vec3(0, 1, 0) : Vec3(1, 0, 0)));
        float along = random_.Range(std::cos(glm::radians(recipe_.spread)), 1.0f);
        float round = 2 * Pi * (static_cast<float>(i) + random_.Value()) / static_cast<float>(count);
        Vec3 across = side * std::cos(round) + glm::cross(axis, side) * std::sin(round);
        Vec3 direction = axis * along + across * std::sqrt(std::max(0.0f, 1 - along * along));
        Vec3 start = across * (recipe_.radius * std::sqrt(random_.Value()));
        particles_.push_back({
            .position = recipe_.follows ? start : start + source_,
            .velocity = direction * Pick(recipe_.speed),
            .age = 0,
            .life = std::max(Pick(recipe_.life), 0.001f),
            .size = Pick(recipe_.size),
            .turn = Pick(recipe_.turn),
            .spin = Pick(recipe_.spin),
            .color = static_cast<uint16_t>(random_.Range(0, static_cast<int>(recipe_.colors.size()))),
            .picture = static_cast<uint16_t>(random_.Range(0, static_cast<int>(recipe_.pictures.size()))),
        });
    }
}

void Particles::AppendTo(std::vector<Billboard>& billboards) const {
    for (const Particle& particle : particles_) {
        float share = particle.age / particle.life;
        float alpha = std::min({1.0f, recipe_.fadeIn > 0 ? share / recipe_.fadeIn : 1.0f,
                                recipe_.fadeOut > 0 ? (1 - share) / recipe_.fadeOut : 1.0f});
        Color color = recipe_.colors[particle.color];
        if (recipe_.colorAtEnd) {
            const float turned = std::min(share / (1 - recipe_.fadeOut), 1.0f);
            color = Lerp(color, *recipe_.colorAtEnd, turned * turned);
        }
        const float grown = recipe_.sizeAtEnd > 1 ? 1 - std::pow(1 - share, 3.0f) : share;
        billboards.push_back({
            .picture = recipe_.pictures[particle.picture],
            .position = recipe_.follows ? particle.position + source_ : particle.position,
            .size = Vec2(particle.size * (1 + (recipe_.sizeAtEnd - 1) * grown)),
            .turn = particle.turn,
            .color = color.WithAlpha(color.a * alpha),
            .lies = recipe_.lies,
            .shines = recipe_.shines,
        });
    }
}

}  // namespace Engine
