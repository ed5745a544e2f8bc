// What a step costs, beside bare Bullet with the same bodies in the same states.
#include <benchmark/benchmark.h>

#include "engine/physics/PhysicsCore.h"
#include "engine/physics/TableTrial.h"

namespace Engine {

namespace {

// The largest thing is 0.6 + 0.06 * 10 = 1.2 across, so neighbours start at least 0.1 apart.
constexpr float Spacing = 1.3f;

// The awake ones lie close together in a pen, apart from the rest.
int PenSide(int awake) {
    // The side of the smallest square that holds them all: 50 things need 8 to a row, 100 need 10.
    return static_cast<int>(std::ceil(std::sqrt(static_cast<float>(awake))));
}

// Where the thing lies, and how large it is: the first `awake` of them in a pen at the origin.
struct Lay {
    TableTrial::Form form;
    float size;
    Vec3 position;

    // Form and size repeat after 6 and 11 things, so 66 go by before a pair comes again. With
    // nothing awake the pen's row length is 0, but then no index takes that branch and nothing is
    // divided by it.
    Lay(int i, int awake)
        : form(static_cast<TableTrial::Form>(i % TableTrial::Forms)),
          size(0.6f + 0.06f * static_cast<float>(i % 11)) {
        int row = i < awake ? PenSide(awake) : 50;
        int k = i < awake ? i : i - awake;
        position = {Spacing * static_cast<float>(k % row), 0, Spacing * static_cast<float>(k / row)};
        // Beyond the pen's far wall, which for 100 awake things ends at about 13.6.
        if (i >= awake) position += Vec3(20, 0, 0);
    }
};

// Keeps the pen in motion: each thing is pushed about every fifth of a second.
Vec3 Kick(Random& random) {
    // Braces evaluate their entries from left to right, so the same seed gives both benchmarks the
    // same kicks.
    return {random.Range(-3.0f, 3.0f), random.Range(0.0f, 1.0f), random.Range(-3.0f, 3.0f)};
}

// Leaves the making of a box to the caller, so that both benchmarks get the same ground and walls.
template <class AddBox>
void AddGroundAndPen(int awake, AddBox addBox) {
    // Things stand from 0 to side - Spacing, and `middle` is the centre of that: 8 to a row give a
    // side of 10.4 and a middle of 4.55.
    float side = static_cast<float>(PenSide(awake)) * Spacing, middle = (side - Spacing) / 2;
    addBox(Vec3(300, 1, 300), Vec3(0, -0.5f, 0));
    for (float sign : {-1.0f, 1.0f}) {
        // The walls are 1 thick, so their inner faces lie side / 2 + 0.2 from the middle. With 8
        // to a row that is 5.4, while the outermost things reach 5.15 at most.
        float edge = middle + sign * (side + 1.4f) / 2;
        addBox(Vec3(1, 4, side + 2), Vec3(edge, 2, middle));
        addBox(Vec3(side + 2, 4, 1), Vec3(middle, 2, edge));
    }
}

}  // namespace

static void PhysicsStep(benchmark::State& state) {
    int things = static_cast<int>(state.range(0)), awake = static_cast<int>(state.range(1));
    PhysicsWorld world;
    std::vector<std::unique_ptr<PhysicsBody>> bodies;
    for (int i = 0; i < things; ++i) {
        Lay lay(i, awake);
        // Everything past the first `awake` things starts asleep and is never kicked.
        bodies.push_back(std::make_unique<PhysicsBody>(world, BodySettings{.position = lay.position,
                                                                           .scale = Vec3(lay.size),
                                                                           .mass = lay.size * lay.size,
                                                                           .startAsleep = i >= awake}));
        bodies.back()->AddCollider({.shape = TableTrial::MakeForm(lay.form)});
    }
    std::vector<std::unique_ptr<PhysicsBody>> scenery;
    AddGroundAndPen(awake, [&](Vec3 size, Vec3 position) {
        scenery.push_back(std::make_unique<PhysicsBody>(
            world, BodySettings{.kind = BodyKind::Static, .position = position, .surface = {0.8f, 0, 0}}));
        scenery.back()->AddCollider({.shape = PhysicsShape::Box(size)});
    });
    Random random(7);
    int step = 0;
    double awakeSum = 0;
    for (auto _ : state) {
        // Starts one further along in each step and takes every tenth, so each thing has its turn
        // once in ten steps, or 0.2 s.
        for (int i = step % 10; i < awake; i += 10) bodies[i]->SetVelocity(Kick(random));
        world.Simulate(0.02f);
        world.TellTriggers();
        // Things can fall asleep between kicks, so the real number is averaged over the steps
        // instead of taken from the argument.
        awakeSum += world.AwakeCount();
        ++step;
    }
    state.counters["awake"] = awakeSum / step;
}
// The same arguments and step count as for bare Bullet, so the results pair up line by line. The
// fixed count also makes each run go through the same stretch of motion.
BENCHMARK(PhysicsStep)
    ->Args({600, 0})
    ->Args({600, 50})
    ->Args({2000, 50})
    ->Args({600, 100})
    ->Iterations(1000)
    ->Unit(benchmark::kMicrosecond);

static void PhysicsStep_BareBullet(benchmark::State& state) {
    int things = static_cast<int>(state.range(0)), awake = static_cast<int>(state.range(1));
    btDefaultCollisionConfiguration configuration;
    btCollisionDispatcher dispatcher(&configuration);
    btDbvtBroadphase broadphase;
    btSequentialImpulseConstraintSolver solver;
    btDiscreteDynamicsWorld world(&dispatcher, &broadphase, &solver, &configuration);
    // The default gravity of PhysicsSettings, set here by hand; the two have to agree for a fair
    // comparison.
    world.setGravity({0, -30, 0});
    // Otherwise Bullet refreshes the bounds of every object in each step, including those that
    // never move.
    world.setForceUpdateAllAabbs(false);

    std::vector<std::unique_ptr<btCollisionShape>> shapes;
    std::vector<std::unique_ptr<btRigidBody>> bodies;
    auto add = [&](std::unique_ptr<btCollisionShape> shape, Vec3 position, float mass, float friction,
                   float rolling) {
        // A mass of 0 makes a body static in Bullet, and its inertia then stays 0.
        btVector3 inertia(0, 0, 0);
        if (mass > 0) shape->calculateLocalInertia(mass, inertia);
        btRigidBody::btRigidBodyConstructionInfo info(mass, nullptr, shape.get(), inertia);
        info.m_startWorldTransform.setOrigin(ToBullet(position));
        info.m_friction = friction;
        info.m_rollingFriction = rolling;
        info.m_linearDamping = 0.05f;
        info.m_angularDamping = 0.2f;
        bodies.push_back(std::make_unique<btRigidBody>(info));
        // Keeps these bodies awake for good, which is why the counter below can simply report the
        // argument.
        if (mass > 0) bodies.back()->setActivationState(DISABLE_DEACTIVATION);
        world.addRigidBody(bodies.back().get());
        // The body holds only a bare pointer to its shape; this list owns it.
        shapes.push_back(std::move(shape));
    };
    for (int i = 0; i < things; ++i) {
        Lay lay(i, awake);
        PhysicsShape form = TableTrial::MakeForm(lay.form);
        // Bullet places a body by its centre of mass, while a Lay gives the place of the form's
        // origin, so the scaled offset is added. What sleeps in the other benchmark is static
        // here.
        add(PhysicsCore::MakeShape(form, Vec3(lay.size)), lay.position + form.CenterOfMass() * lay.size,
            i < awake ? lay.size * lay.size : 0, 0.5f, 0.1f);
    }
    AddGroundAndPen(awake, [&](Vec3 size, Vec3 position) {
        // Bullet's box takes half extents.
        add(std::make_unique<btBoxShape>(ToBullet(size * 0.5f)), position, 0, 0.8f, 0);
    });

    Random random(7);
    int step = 0;
    for (auto _ : state) {
        // The things were added before the scenery, so the index is that of the Lay.
        for (int i = step % 10; i < awake; i += 10) bodies[i]->setLinearVelocity(ToBullet(Kick(random)));
        // With 0 substeps Bullet takes one step of just this length, without splitting or
        // interpolating it.
        world.stepSimulation(0.02f, 0);
        ++step;
    }
    state.counters["awake"] = awake;
}
BENCHMARK(PhysicsStep_BareBullet)
    ->Args({600, 0})
    ->Args({600, 50})
    ->Args({2000, 50})
    ->Args({600, 100})
    ->Iterations(1000)
    ->Unit(benchmark::kMicrosecond);

// A table of 600 things with the opening at work, as a level has it.
static void PhysicsStep_OpeningAtWork(benchmark::State& state) {
    TableTrial trial({.openingRadius = static_cast<float>(state.range(0))});
    // The same speed as in TableTrial::GoTo without haste: 0.104 a step for radius 1, 0.152 for
    // radius 3. Only the sign of `side` matters below, as the direction along x.
    float stride = (4 + 1.2f * trial.opening->Radius()) * 0.02f, side = trial.halfSize;
    double awakeSum = 0;
    for (auto _ : state) {
        Vec3 at = trial.opening->Position();
        // Turns round before a stride would leave the table, and moves on by one radius in z.
        if (std::abs(at.x + (side > 0 ? stride : -stride)) > trial.halfSize) {
            side = -side;
            at.z += trial.opening->Radius();
        }
        trial.opening->MoveTo(at + Vec3(side > 0 ? stride : -stride, 0, 0));
        trial.world->Simulate(0.02f);
        trial.world->TellTriggers();
        awakeSum += trial.world->AwakeCount();
    }
    state.counters["awake"] = awakeSum / static_cast<double>(state.iterations());
}
BENCHMARK(PhysicsStep_OpeningAtWork)->Arg(1)->Arg(3)->Iterations(2000)->Unit(benchmark::kMicrosecond);

}  // namespace Engine
