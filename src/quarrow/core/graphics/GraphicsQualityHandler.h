// The two graphics levels and the frame rate. The settings set them up once at the start and switch them
// afterwards; the first launch picks the level that the device's memory allows.
#pragma once

#include "engine/base/Math.h"

namespace Engine {
struct DeviceInfo;
class Display;
struct RenderView;
}  // namespace Engine

namespace Infrastructure {

struct SettingsData;

struct QualityLevel {
    static constexpr int Low = 0;
    static constexpr int High = 1;
};

class GraphicsQualityHandler {
public:
    GraphicsQualityHandler(Engine::RenderView& view, Engine::Display& display,
                           const Engine::DeviceInfo& device)
        : view_(view), display_(display), device_(device) {}

    void Initialize(int level, int fps, bool isFirstLaunch, const SettingsData& settings);
    void SetGraphics(int level);
    void SetFps(int value);

    int CurrentQualityLevel() const { return currentQualityLevel_; }
    // Of the screen's own, each way. The interface always has all pixels.
    float GetCurrentResolutionScale() const;
    // In which the world is drawn.
    Engine::IVec2 CurrentResolution() const;

private:
    Engine::RenderView& view_;
    Engine::Display& display_;
    const Engine::DeviceInfo& device_;
    int currentQualityLevel_ = QualityLevel::High;
    float lowResolutionScale_ = 1;
    float highResolutionScale_ = 1;
};

}  // namespace Infrastructure
