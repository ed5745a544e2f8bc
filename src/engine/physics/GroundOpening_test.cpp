#include "engine/physics/GroundOpening.h"

#include <gtest/gtest.h>

#include <cstdlib>

#include "engine/physics/TableTrial.h"

namespace Engine {

namespace {

int FromEnvironment(const char* name, int otherwise) {
    const char* text = std::getenv(name);
    return text ? std::atoi(text) : otherwise;
}

struct Outcome {
    int things = 0, fitting = 0, fittingSwallowed = 0, lost = 0, jumped = 0, stuck = 0, hanging = 0;
};

// Tables of 600 things, scattered and in rows, for openings of all sizes.
Outcome SweepTables(int things, int seed, float haste) {
    Outcome sum;
    for (int table = 0; sum.things < things; ++table) {
        constexpr float Radii[] = {1.5f, 6.0f, 0.7f, 3.0f, 1.0f, 4.5f, 2.2f};
        float radius = Radii[table % std::size(Radii)];
        TableTrial trial({.seed = static_cast<uint64_t>(seed + table),
                          .things = std::min(600, things),
                          .openingRadius = radius,
                          .haste = haste,
                          .largest = std::min(3.2f, 2.4f * radius),
                          .isPacked = table % 2 == 1});
        trial.Sweep();
        sum.things += static_cast<int>(trial.things.size());
        for (const auto& thing : trial.things) {
            sum.fitting += trial.Fits(thing);
            sum.fittingSwallowed += trial.Fits(thing) && thing.isSwallowed;
        }
        trial.opening->SetPosition({1000, 0, 0});
        sum.hanging += trial.CountHanging();
        trial.opening->SetPosition({0, 0, 0});
        sum.stuck += trial.CountStuck();
        sum.lost += trial.Lost();
        sum.jumped += trial.Jumped();
    }
    fmt::print(
        "{} things at {} x speed: {:.1f} % of those that fit went in at once; {} lost, {} jumped, {} stuck, "
        "{} hanging\n",
        sum.things, haste,
        100.0f * static_cast<float>(sum.fittingSwallowed) / static_cast<float>(sum.fitting), sum.lost,
        sum.jumped, sum.stuck, sum.hanging);
    return sum;
}

}  // namespace

// Small by default. The whole trial: ENGINE_SWEEP_THINGS=24000 ENGINE_SWEEP_SEED=<a fresh one>.
TEST(GroundOpeningTest, SwallowsWhatFitsAndLosesNothing) {
    int things = FromEnvironment("ENGINE_SWEEP_THINGS", 600), seed = FromEnvironment("ENGINE_SWEEP_SEED", 1);
    Outcome usual = SweepTables(things, seed, 1.0f);
    EXPECT_GE(usual.fittingSwallowed, usual.fitting * 0.95f);
    EXPECT_EQ(usual.lost, 0);
    EXPECT_EQ(usual.stuck, 0);
    EXPECT_LE(usual.jumped, 5);
    EXPECT_LE(usual.hanging, 5);

    Outcome hasty = SweepTables(things, seed, 1.6f);
    EXPECT_GE(hasty.fittingSwallowed, hasty.fitting * 0.9f);
    EXPECT_LE(hasty.lost, 10);
    EXPECT_EQ(hasty.stuck, 0);
    EXPECT_LE(hasty.jumped, 50);
    EXPECT_LE(hasty.hanging, 10);
}

TEST(GroundOpeningTest, GrowsAtOnceBelowThingsWithoutThrowingThem) {
    for (float growth : {0.6f, 1.3f, 2.0f}) {
        TableTrial trial({.seed = 3, .things = 200, .openingRadius = 1.5f, .largest = 2.0f});
        trial.GoTo({0, 0, 0});
        int before = trial.Swallowed();
        trial.opening->SetRadius(1.5f * growth);
        for (int i = 0; i < 100; ++i) trial.Step();
        EXPECT_EQ(trial.Jumped(), 0);
        EXPECT_EQ(trial.Lost(), 0);
        EXPECT_EQ(trial.CountHanging(), 0);
        if (growth > 1) EXPECT_GT(trial.Swallowed(), before);
    }
}

TEST(GroundOpeningTest, WhatIsTooLargeLiesStillAcrossItAndCostsNothing) {
    TableTrial trial({.things = 1, .openingRadius = 0.7f, .smallest = 3, .largest = 3});
    trial.GoTo(trial.things[0].body->CenterOfMass() * Vec3(1, 0, 1));
    for (int i = 0; i < 100; ++i) trial.Step();
    EXPECT_FALSE(trial.things[0].isSwallowed);
    EXPECT_EQ(trial.world->AwakeCount(), 0);
    EXPECT_GT(trial.things[0].Lowest(), -0.3f);  // a round one dips in a little

    trial.opening->SetRadius(4);
    for (int i = 0; i < 100; ++i) trial.Step();
    EXPECT_TRUE(trial.things[0].isSwallowed);
}

}  // namespace Engine
