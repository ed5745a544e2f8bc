// A table full of things and an opening that sweeps over it, for tests and benchmarks: the rules that a game
// would set, without the game. Everything follows from the seed.
#pragma once

#include "engine/base/Random.h"
#include "engine/physics/GroundOpening.h"

namespace Engine {

// Sizes are scales for forms that measure about 1, so they can be read as lengths. The same
// settings give the same table.
struct TableTrialSettings {
    uint64_t seed = 1;
    int things = 600;
    float openingRadius = 1.5f;
    // Times the opening's usual speed.
    float haste = 1.0f;
    float smallest = 0.3f;
    float largest = 3.2f;
    // Rows of equal things side by side in place of a scatter.
    bool isPacked = false;
    // Every so many-th flat thing carries another one.
    int pileEvery = 5;
};

// The constructor lays out the whole table; after that the caller moves the opening with Step,
// GoTo or Sweep and asks for the counts. CountStuck and CountHanging step the world themselves and
// so change what later counts see. The opening's handlers hold `this`, so a trial must stay where
// it was made.
class TableTrial {
public:
    static constexpr float StepLength = 0.02f;
    enum class Form { Ball, Cube, Slab, Stick, Bottle, Cone };
    // Has to match the number of entries in Form, since numbers below it are cast to a form.
    static constexpr int Forms = 6;

    struct Thing {
        std::unique_ptr<PhysicsBody> body;
        Form form;
        float size;
        // The height at which it was placed: 0 on the table, more on top of another thing. Jumps
        // are measured from here.
        float startHeight;
        bool isSwallowed = false;
        bool hasJumped = false;

        float Lowest() const { return body->Colliders()[0]->WorldBounds().min.y; }
    };

    // The order matters. The world takes its layers by value, so the rules come first; laying out
    // the things sets halfSize, which the scenery and the opening need.
    explicit TableTrial(const TableTrialSettings& settings) : settings(settings) {
        sinking = layers.Add("Sinking");
        rig = layers.Add("Rig");
        ground = layers.Add("Ground");
        // The rig meets sinking things and nothing else, not even itself.
        for (int layer = 0; layer < PhysicsLayers::Max; ++layer)
            layers.SetCollide(rig, layer, layer == sinking);
        // This lets a thing through the table: once on the sinking layer, the ground no longer
        // holds it.
        layers.SetCollide(ground, sinking, false);
        world = std::make_unique<PhysicsWorld>(layers);

        Random random(settings.seed);
        things.reserve(settings.things);
        // Both draw from the same generator, so adding or moving a draw changes everything that is
        // laid after it.
        settings.isPacked ? LayRows(random) : Scatter(random);
        AddScenery();
        AddOpening();
    }

    void Step() {
        world->Simulate(StepLength);
        for (PhysicsBody* body : world->MovedBodies()) {
            Thing* thing = ThingOf(*body);
            // Bodies without a number, such as the walls, are no things. A jump is noted once and
            // never taken back.
            if (!thing || thing->hasJumped || thing->isSwallowed) continue;
            // A rise counts from half the thing's size, but from 0.3 at least: a thing of size 1
            // has to rise by more than 0.5, one of 0.4 by more than 0.3.
            thing->hasJumped = thing->Lowest() > thing->startHeight + std::max(0.3f, 0.5f * thing->size);
        }
        world->TellTriggers();
        ++steps;
    }

    void GoTo(Vec3 target) {
        // With radius 1.5 and no haste this is 5.8 * 0.02 = 0.116 a step.
        float stride = (4 + 1.2f * opening->Radius()) * settings.haste * StepLength;
        while (true) {
            Vec3 way = target - opening->Position();
            float left = glm::length(way);
            // The last stretch goes straight to the target, so it is not overshot, and the
            // division happens only where `left` is above the stride and so not 0. Even at the
            // target already, one step is taken, which CountStuck uses to wait.
            opening->MoveTo(left <= stride ? target : opening->Position() + way * (stride / left));
            Step();
            if (left <= stride) return;
        }
    }

    // Lane by lane over the whole table, and a second of rest.
    void Sweep() {
        // Lanes lie 1.5 radii apart while the opening is 2 wide, so neighbouring lanes overlap by
        // half a radius.
        float lane = opening->Radius() * 1.5f, side = -halfSize;
        // Runs up to one lane past the edge and is clamped below, so that the far edge gets a lane
        // of its own.
        for (float z = -halfSize; z < halfSize + lane; z += lane) {
            GoTo({side, 0, std::min(z, halfSize)});
            // The next lane starts on the side where this one ended, so lanes run to and fro.
            side = -side;
            GoTo({side, 0, std::min(z, halfSize)});
        }
        for (int i = 0; i < 50; ++i) Step();
    }

    // Comes back for the things left that have to go in, and stands below each for a second and a half;
    // counts those that two visits did not get.
    int CountStuck() {
        for (int visit = 0; visit < 2; ++visit) {
            for (Thing& thing : things) {
                if (!Fits(thing)) continue;
                // The target is read anew each time, so the opening follows a thing that rolls
                // away. Its height is dropped, as the opening stays at y = 0.
                for (int i = 0; i < 75 && !thing.isSwallowed; ++i)
                    GoTo(thing.body->CenterOfMass() * Vec3(1, 0, 1));
            }
        }
        return Count([&](const Thing& thing) {
            // What lies on another thing is not in reach of the opening and does not count as
            // stuck.
            bool standsOnAnother = thing.Lowest() > 0.1f;
            return Fits(thing) && !thing.isSwallowed && !standsOnAnother;
        });
    }

    // Wakes everything that is left and counts what then falls: it hung in the air or in the table.
    int CountHanging() {
        // One height for each thing, swallowed ones too, so that the indices agree below.
        std::vector<float> before;
        for (Thing& thing : things) {
            before.push_back(thing.body->CenterOfMass().y);
            thing.body->WakeUp();
        }
        for (int i = 0; i < 50; ++i) Step();
        int hanging = 0;
        for (size_t i = 0; i < things.size(); ++i) {
            float fall = before[i] - things[i].body->CenterOfMass().y;
            // Counts a rise as well as a fall, since a thing stuck in the table is pushed up.
            // Smaller shifts are settling: for size 2 anything up to 0.2.
            hanging += !things[i].isSwallowed && std::abs(fall) > 0.1f * things[i].size;
        }
        return hanging;
    }

    // Whether the thing is so small that it has to go in, in any form.
    bool Fits(const Thing& thing) const { return thing.size < 2 * opening->Radius() * 0.6f; }
    int Swallowed() const {
        return Count([](const Thing& thing) { return thing.isSwallowed; });
    }
    int Jumped() const {
        return Count([](const Thing& thing) { return thing.hasJumped; });
    }
    // Over the table's edge, or through the table where there was no opening.
    int Lost() const {
        // The two parts can't count a thing twice: `strayed` holds only swallowed things, the
        // second part only those that are not.
        return strayed + Count([&](const Thing& thing) {
                   Vec3 at = thing.body->CenterOfMass();
                   bool isOnTable = std::max(std::abs(at.x), std::abs(at.z)) < halfSize + 0.5f && at.y > 0;
                   return !thing.isSwallowed && !isOnTable;
               });
    }

    // The turned forms have their foot at y = 0 and their axis through the origin, so a thing can
    // be placed by the point it stands on. Scatter relies on the heights of Cube and Slab, 1 and
    // 0.2.
    static PhysicsShape MakeForm(Form form) {
        switch (form) {
            case Form::Ball:
                return Turned({{0.2f, 0}, {0.47f, 0.25f}, {0.47f, 0.75f}, {0.2f, 1}}, 6);
            case Form::Cube:
                // Turned puts the corners at 45 degrees, where a distance of 0.7071 gives x and z
                // of 0.5: an upright unit cube.
                return Turned({{0.7071f, 0}, {0.7071f, 1}}, 4);
            case Form::Slab:
                return Turned({{0.45f, 0}, {0.5f, 0.1f}, {0.45f, 0.2f}}, 6);
            case Form::Stick: {
                // Two tips, and near each a ring of six points, about an axis that lies along x at
                // a height of 0.15.
                std::vector<Vec3> points{{-0.5f, 0.15f, 0}, {0.5f, 0.15f, 0}};
                for (int i = 0; i < 6; ++i) {
                    float angle = 2 * Pi * static_cast<float>(i) / 6;
                    for (float x : {-0.45f, 0.45f}) {
                        points.emplace_back(x, 0.15f + 0.15f * std::sin(angle), 0.15f * std::cos(angle));
                    }
                }
                return PhysicsShape::Hull(points);
            }
            case Form::Bottle:
                return Turned({{0.17f, 0}, {0.17f, 0.6f}, {0.07f, 1}}, 6);
            case Form::Cone:
                return Turned({{0.4f, 0}, {0.03f, 1}}, 6);
        }
        return {};
    }

    TableTrialSettings settings;
    PhysicsLayers layers;
    int sinking = 0, rig = 0, ground = 0;
    std::unique_ptr<PhysicsWorld> world;
    float halfSize = 0;
    std::vector<std::unique_ptr<PhysicsBody>> scenery;
    std::vector<Thing> things;
    std::unique_ptr<GroundOpening> opening;
    // Declared last, so the handlers go before the opening and the things they use.
    Subscriptions subscriptions;
    int strayed = 0;
    int steps = 0;

private:
    // A profile (distance from the axis, height) turned about the upright axis.
    static PhysicsShape Turned(std::initializer_list<Vec2> profile, int sides) {
        std::vector<Vec3> points;
        for (Vec2 p : profile) {
            for (int i = 0; i < sides; ++i) {
                // The half step turns the form so that corners lie to both sides of the x axis:
                // four sides give 45, 135, 225 and 315 degrees.
                float angle = 2 * Pi * (static_cast<float>(i) + 0.5f) / static_cast<float>(sides);
                points.emplace_back(p.x * std::cos(angle), p.y, p.x * std::sin(angle));
            }
        }
        return PhysicsShape::Hull(points);
    }

    template <class Condition>
    int Count(Condition condition) const {
        return static_cast<int>(std::count_if(things.begin(), things.end(), condition));
    }

    Thing* ThingOf(const PhysicsBody& body) {
        // The owner is the index plus one, so that 0 can mean no thing: 1 stands for things[0]. It
        // holds only as long as nothing is removed from `things` or reordered.
        auto number = reinterpret_cast<uintptr_t>(body.Owner());
        return number ? &things[number - 1] : nullptr;
    }

    // If each draw averages a half, their product averages a quarter: with the default sizes,
    // about 0.3 + 2.9 / 4 = 1.03.
    float DrawSize(Random& random) const {
        // Many small ones, few large ones.
        return settings.smallest + (settings.largest - settings.smallest) * random.Value() * random.Value();
    }

    void Scatter(Random& random) {
        std::vector<float> sizes;
        float area = 0;
        for (int i = 0; i < settings.things; ++i) {
            sizes.push_back(DrawSize(random));
            area += sizes.back() * sizes.back();
        }
        // Large ones first, while there is still room for them.
        std::sort(sizes.begin(), sizes.end(), std::greater<>());
        // The table gets 2.2 times the summed squares of the sizes, and a margin of 1 on each
        // side. An area of 400 gives a half size of about 15.8.
        halfSize = std::sqrt(area * 2.2f) / 2 + 1;

        std::vector<Vec3> taken;  // x, z and radius
        for (size_t i = 0; i < sizes.size(); ++i) {
            // Half the diagonal of a unit cube is 0.7071, so a circle of 0.72 covers a thing
            // however it is turned.
            float radius = sizes[i] * 0.72f, room = halfSize - 0.1f - radius;
            Vec3 place(0);
            // Sees `place` by reference, so the same test serves each new try.
            auto isFree = [&](const Vec3& other) {
                return glm::distance(Vec2(place), Vec2(other)) >= radius + other.z + 0.01f;
            };
            int tries = 4000;
            do place = {random.Range(-room, room), random.Range(-room, room), radius};
            while (!std::all_of(taken.begin(), taken.end(), isFree) && --tries > 0);
            // Reached with 0 only when the last try failed too, since a free place ends the loop
            // before the count goes down. The thing is then left out, so there may be fewer than
            // were asked for.
            if (tries == 0) continue;
            taken.push_back(place);

            Form form = static_cast<Form>(random.Range(0, Forms));
            AddThing(form, sizes[i], {place.x, 0, place.y}, random.Range(0.0f, 360.0f));
            bool isFlat = form == Form::Cube || form == Form::Slab;
            if (isFlat && settings.pileEvery > 0 && random.Range(0, settings.pileEvery) == 0 &&
                i + 1 < sizes.size()) {
                float height = sizes[i] * (form == Form::Cube ? 1.0f : 0.2f);
                // The next size is used up here. It is no larger than the carrier, and at 0.6 of
                // it the cube fits on top; it may thus end up below `smallest`.
                ++i;
                AddThing(Form::Cube, sizes[i] * 0.6f, {place.x, height + 0.005f, place.y},
                         random.Range(0.0f, 360.0f));
            }
        }
    }

    // Twelve a row, each row of one form and size, nearly touching.
    void LayRows(Random& random) {
        constexpr int InRow = 12;
        float depth = 0, width = 0;
        std::vector<std::pair<Form, float>> rows;
        // Rows are always full, so the number is rounded up: 601 things become 612.
        for (int i = 0; i < settings.things; i += InRow) {
            rows.emplace_back(static_cast<Form>(random.Range(0, Forms)), DrawSize(random));
            depth += rows.back().second + 0.02f;
            width = std::max(width, rows.back().second * InRow);
        }
        // Four blocks side by side.
        halfSize = std::max(depth / 4 + settings.largest, width * 2) / 2 + 1;
        float x = -halfSize + 1, z = -halfSize + 1, column = 0;
        for (auto [form, size] : rows) {
            // A row that would come within 0.5 of the far edge starts a new block, to the right of
            // the widest row in this one.
            if (z + size > halfSize - 0.5f) {
                z = -halfSize + 1;
                x += column + 0.1f;
                column = 0;
            }
            for (int i = 0; i < InRow; ++i) {
                AddThing(form, size, {x + (static_cast<float>(i) + 0.5f) * (size + 0.02f), 0, z + size / 2},
                         0);
            }
            column = std::max(column, (size + 0.02f) * InRow);
            z += size + 0.02f;
        }
        // The estimate above can be too small for the blocks as laid, so the table grows to hold
        // them. This has to come before the scenery is built.
        for (Thing& thing : things) halfSize = std::max(halfSize, thing.body->Position().x + thing.size);
    }

    void AddThing(Form form, float size, Vec3 position, float turn) {
        // Built once and shared by all trials; only the scale differs from thing to thing.
        static const std::vector<PhysicsShape> shapes = [] {
            std::vector<PhysicsShape> made;
            for (int i = 0; i < Forms; ++i) made.push_back(MakeForm(static_cast<Form>(i)));
            return made;
        }();
        // The number is taken before the thing is appended, so it is the new index plus one, as
        // ThingOf expects.
        auto body = std::make_unique<PhysicsBody>(
            *world, BodySettings{.position = position,
                                 .rotation = FromEuler({0, turn, 0}),
                                 .scale = Vec3(size),
                                 .mass = size * size,
                                 .startAsleep = true,
                                 .owner = reinterpret_cast<void*>(things.size() + 1)});
        body->AddCollider({.shape = shapes[static_cast<int>(form)]});
        things.push_back({std::move(body), form, size, position.y});
    }

    void AddScenery() {
        auto add = [&](int layer, Vec3 size, Vec3 position) {
            BodySettings box{
                .kind = BodyKind::Static, .position = position, .layer = layer, .surface = {0.8f, 0, 0}};
            scenery.push_back(std::make_unique<PhysicsBody>(*world, box));
            scenery.back()->AddCollider({.shape = PhysicsShape::Box(size)});
        };
        float width = 2 * halfSize;
        // The top is at y = 0, and it reaches 1 past the play area on each side, under the walls.
        add(ground, {width + 2, 1, width + 2}, {0, -0.5f, 0});
        for (float side : {-1.0f, 1.0f}) {
            // One thick and centred 0.5 outside, so the inner faces stand exactly at halfSize.
            add(0, {1, 8, width + 2}, {side * (halfSize + 0.5f), 4, 0});
            add(0, {width + 2, 8, 1}, {0, 4, side * (halfSize + 0.5f)});
        }
    }

    void AddOpening() {
        opening = std::make_unique<GroundOpening>(*world,
                                                  GroundOpeningSettings{.position = {-halfSize, 0, -halfSize},
                                                                        .radius = settings.openingRadius,
                                                                        .sinkingLayer = sinking,
                                                                        .rigLayer = rig,
                                                                        .largestThing = settings.largest});
        subscriptions += opening->Mouth().OnEnter.Subscribe([this](PhysicsCollider& collider) {
            // From here on the ground lets the thing through. It also has to be woken, as a
            // sleeping body would hang over the hole.
            collider.Body().SetLayer(sinking);
            collider.Body().WakeUp();
        });
        subscriptions +=
            opening->Mouth().OnExit.Subscribe([](PhysicsCollider& collider) { collider.Body().SetLayer(0); });
        subscriptions += opening->Collector().OnEnter.Subscribe([this](PhysicsCollider& collider) {
            // The owner has to be a thing's number here, as the result is used without a check.
            Thing& thing = *ThingOf(collider.Body());
            Vec3 offset = thing.body->CenterOfMass() - opening->Position();
            // Tells a fall through the opening from one elsewhere: with radius 1.5 and size 1,
            // anything more than 4.25 away to the side counts as strayed.
            strayed += std::hypot(offset.x, offset.z) > 1.5f * opening->Radius() + thing.size + 1;
            thing.isSwallowed = true;
            // The body stays in the list, so the numbers of the others hold, but it no longer
            // falls or touches anything.
            thing.body->SetKind(BodyKind::Static);
            collider.SetEnabled(false);
        });
    }
};

}  // namespace Engine
