// What the machine and the program's edge lend the game. Each is handed to the root scope, from which a
// service names what it needs in its constructor. A test brings its own clock, files and random numbers.
#pragma once

#include <string>

#include "engine/container/Scope.h"

namespace Engine {
class AudioDevice;
class ContentFolder;
class DeviceClock;
class Display;
class Files;
class FrameClock;
class HapticMotor;
class ModelLibrary;
class Network;
class PhysicsWorld;
class Random;
class RenderWorld;
class SpriteAtlas;
class TaskLoop;
class UiInput;
class UiSystem;
class World;
struct DeviceInfo;
struct RenderView;
}  // namespace Engine

namespace StandIns {
struct Publisher;
}

namespace Infrastructure {

class IBootLoader;

struct Machine {
    Engine::FrameClock& frameClock;
    Engine::DeviceClock& deviceClock;
    Engine::TaskLoop& tasks;
    Engine::World& world;
    Engine::PhysicsWorld& physics;
    Engine::RenderWorld& renderWorld;
    Engine::RenderView& renderView;  // how the game's main camera looks at it
    Engine::UiSystem& ui;
    Engine::UiInput& uiInput;
    const Engine::SpriteAtlas& pictures;
    Engine::Display& display;
    Engine::AudioDevice& audio;
    Engine::HapticMotor& hapticMotor;
    Engine::Files& files;
    Engine::Network& network;
    Engine::Random& random;
    const Engine::ContentFolder& content;
    const Engine::ModelLibrary& models;
    const Engine::DeviceInfo& device;
    IBootLoader& bootLoader;
    StandIns::Publisher& publisher;
    std::string saveSeed;    // which key the build encrypts the progress with
    std::string serverHost;  // the game server that the build belongs to, and what it asks a client for
    int serverPort = 0;
    std::string serverKey;
};

// Teaches the world the game's scenes: "0_main", "1_meta" and "2_game". The machine outlives the world's
// scenes.
void RegisterScenes(const Machine& machine);

}  // namespace Infrastructure
