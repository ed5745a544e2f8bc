#include "stand_ins/player/Player.h"

#include "engine/ui/Joystick.h"
#include "quarrow/core/config/ConfigProvider.h"
#include "quarrow/core/input/InputService.h"
#include "quarrow/gameplay/hole/CharacterConfig.h"
#include "quarrow/gameplay/hole/CharacterManager.h"
#include "quarrow/gameplay/items/CollectableItem.h"
#include "quarrow/gameplay/items/CollectablesConfig.h"
#include "quarrow/gameplay/level_creation/LevelCreateManager.h"
#include "quarrow/gameplay/super_speed/SuperSpeedController.h"
#include "quarrow/gameplay/table/LevelTableView.h"
#include "quarrow/gameplay/tasks/LevelTaskManager.h"
#include "quarrow/words/LevelEvents.h"

namespace StandIns {

using namespace Engine;
using namespace Features::Level;
using Features::LevelConfiguration::LevelCreateManager;

namespace {

constexpr float LookEvery = 0.1f;
constexpr float Patience = 2.5f;  // seconds under a thing that does not fall in
constexpr float Sulk = 6;         // seconds before it tries that one again

Vec2 PlaceOf(const CollectableItem& item) {
    return {item.Center().x, item.Center().z};
}

}  // namespace

Player::Player(Scope& services, uint64_t seed, const Manner& manner)
    : level_(services.Resolve<LevelCreateManager>()),
      character_(services.Resolve<CharacterManager>()),
      tasks_(services.Resolve<LevelTaskManager>()),
      holes_(services.Resolve<Infrastructure::ConfigProvider>().Get<CharacterConfig>()),
      kinds_(services.Resolve<Infrastructure::ConfigProvider>().Get<CollectablesConfig>()),
      superSpeed_(services.Resolve<Features::SuperSpeed::SuperSpeedController>()),
      stick_(services.Resolve<Infrastructure::InputService>().MovementJoystick()),
      manner_(manner),
      ways_(level_.GetTable().Floor()),
      random_(seed) {}

Player::~Player() {
    stick_.Center();
}

int Player::HoleSize() const {
    return character_.GetLevel();
}

void Player::Tick(float seconds) {
    time_ += seconds;
    patience_ -= seconds;
    if (time_ < nextLook_) return;
    nextLook_ += LookEvery;
    LookRound();
}

Player::Hole Player::SeeHole() const {
    const CharacterData& data = holes_.GetDataByLevel(HoleSize());
    Vec3 position = character_.GetPosition();
    const float speed = superSpeed_.IsSuperSpeedActive() ? data.superSpeed : data.moveSpeed;
    return {{position.x, position.z}, data.scale, speed};
}

bool Player::Fits(const CollectableItem& item) const {
    const CollectablesData* kind = kinds_.TryGet(item.Type());
    return kind && kind->size <= HoleSize();
}

bool Player::IsWanted(const CollectableItem& item) const {
    return item.IsActive() && !item.IsCollected() && item.Group() == ItemGroup::Collectable &&
           item.Center().y > -0.2f && Fits(item);
}

float Player::WorthOf(const CollectableItem& item) const {
    if (tasks_.IsTaskItem(item.Type())) return 6;
    const CollectablesData* kind = kinds_.TryGet(item.Type());
    return kind ? 0.4f * static_cast<float>(kind->cost) : 0;
}

void Player::LookRound() {
    Hole hole = SeeHole();
    // It knows where its own hand takes the hole meanwhile.
    hole.place += heading_ * hole.speed * LookEvery * static_cast<float>(manner_.looksLate);

    SeeBombs(hole);
    hole.place = ways_.KeepInside(hole.place);

    if (target_ && !IsWanted(*target_)) target_ = nullptr;
    if (target_ && patience_ <= 0) {
        givenUp_[target_] = time_ + Sulk;
        target_ = nullptr;
    }
    if (!target_ || !Sees(PlaceOf(*target_), hole)) {
        // A player who must look for the tasks mostly takes what the screen shows.
        bool isSearching =
            manner_.seesScreenOnly && IsAnyTaskWanted() && (target_ || random_.Value() < 0.25f);
        const CollectableItem* next = ChooseTarget(hole, isSearching);
        if (!next && !target_) next = GoElsewhere();
        if (next) {
            target_ = next;
            // The way to what can't be seen may lead round a corner.
            float detour = Sees(PlaceOf(*target_), hole) ? 1.5f : 4;
            patience_ = Patience + glm::distance(PlaceOf(*target_), hole.place) / hole.speed * detour;
            thinkingUntil_ = time_ + random_.Range(0.0f, manner_.thinking);
        }
    }

    Vec2 intention(0);
    if (target_ && time_ >= thinkingUntil_) {
        Vec2 aim = ways_.Reach(PlaceOf(*target_)), next = ways_.Next(hole.place, aim);
        // A corner on the way may be nearer than that: only the aim itself ends the way.
        if (glm::distance(aim, hole.place) > 0.15f * hole.radius && next != hole.place)
            intention = glm::normalize(next - hole.place);
    }
    intentions_.push_back(intention);
    if (std::ssize(intentions_) <= manner_.looksLate) return;
    heading_ = intentions_.front();
    intentions_.pop_front();
    if (glm::length(heading_) < 0.01f) return stick_.Center();
    // The finger is never exact.
    float slip = random_.Range(-manner_.slip, manner_.slip);
    heading_ = {heading_.x * std::cos(slip) - heading_.y * std::sin(slip),
                heading_.x * std::sin(slip) + heading_.y * std::cos(slip)};
    stick_.Tilt(heading_);
}

bool Player::IsAnyTaskWanted() const {
    return std::ranges::any_of(level_.GetItems(), [this](const CollectableItem* item) {
        return tasks_.IsTaskItem(item->Type()) && IsWanted(*item);
    });
}

bool Player::IsGivenUp(const CollectableItem& item) const {
    auto sulking = givenUp_.find(&item);
    return sulking != givenUp_.end() && sulking->second > time_;
}

// The camera looks down from behind, and rises as the hole grows.
bool Player::Sees(Vec2 place, const Hole& hole) const {
    if (!manner_.seesScreenOnly) return true;
    Vec2 away = (place - hole.place) / (1 + 0.12f * static_cast<float>(HoleSize() - 1));
    return std::abs(away.x) < 4.2f && away.y > -4.5f && away.y < 7;
}

const CollectableItem* Player::GoElsewhere() {
    std::vector<const CollectableItem*> items;
    for (const CollectableItem* item : level_.GetItems()) {
        if (IsWanted(*item) && !IsGivenUp(*item)) items.push_back(item);
    }
    return items.empty() ? nullptr
                         : items[static_cast<size_t>(random_.Range(0, static_cast<int>(items.size())))];
}

const CollectableItem* Player::ChooseTarget(const Hole& hole, bool onlyTasks) {
    std::vector<std::pair<Vec2, float>> wanted;
    std::vector<const CollectableItem*> items;
    for (const CollectableItem* item : level_.GetItems()) {
        if (!IsWanted(*item) || !Sees(PlaceOf(*item), hole)) continue;
        if (onlyTasks && !tasks_.IsTaskItem(item->Type())) continue;
        // Not what lies out of reach, or can't be had without the bomb beside it.
        if (glm::distance(ways_.Reach(PlaceOf(*item)), PlaceOf(*item)) > 0.95f * hole.radius) continue;
        if (IsGivenUp(*item)) continue;
        items.push_back(item);
        wanted.emplace_back(PlaceOf(*item), WorthOf(*item));
    }
    const CollectableItem* best = nullptr;
    float bestValue = 0;
    for (size_t i = 0; i < items.size(); ++i) {
        float worth = 0;
        for (const auto& [place, value] : wanted) {
            if (glm::distance(place, wanted[i].first) < 1.6f * hole.radius) worth += value;
        }
        float value = worth / (0.6f + glm::distance(wanted[i].first, hole.place) / hole.speed);
        if (manner_.doubt > 0) value *= random_.Range(1 - manner_.doubt, 1 + manner_.doubt);
        if (value > bestValue) {
            bestValue = value;
            best = items[i];
        }
    }
    return best;
}

void Player::SeeBombs(const Hole& hole) {
    std::vector<Vec2> bombs;
    for (const CollectableItem* item : level_.GetItems()) {
        if (item->Group() == ItemGroup::Damage && item->IsActive() && Sees(PlaceOf(*item), hole))
            bombs.push_back(PlaceOf(*item));
    }
    ways_.Update(hole.radius, std::move(bombs), hole.radius + manner_.bombRoom);
}

PlayedLevel PlayLevel(Scope& services, uint64_t seed, float longest,
                      const std::function<void(float)>& runFrame, const Manner& manner) {
    constexpr float Frame = 1 / 60.0f;
    PlayedLevel played;
    Subscriptions subscriptions;
    subscriptions += services.Resolve<Features::Events::AllTaskCompleteEvent>().Subscribe(
        [&] { played.isDecided = played.isWon = true; });
    subscriptions +=
        services.Resolve<Features::Events::DeathEvent>().Subscribe([&] { played.isDecided = true; });
    Player player(services, seed, manner);
    while (!played.isDecided && played.seconds < longest) {
        player.Tick(Frame);
        runFrame(Frame);
        played.seconds += Frame;
    }
    played.holeSize = player.HoleSize();
    return played;
}

}  // namespace StandIns
