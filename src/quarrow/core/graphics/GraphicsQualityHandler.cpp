#include "quarrow/core/graphics/GraphicsQualityHandler.h"

#include "engine/platform/Device.h"
#include "engine/platform/Display.h"
#include "engine/render/WorldRenderer.h"
#include "quarrow/core/config/SystemSettingsConfig.h"

namespace Infrastructure {

void GraphicsQualityHandler::Initialize(int level, int fps, bool isFirstLaunch,
                                        const SettingsData& settings) {
    lowResolutionScale_ = settings.lowResolutionScale;
    highResolutionScale_ = settings.highResolutionScale;
    if (isFirstLaunch) {
        bool isStrong = device_.graphicsMemoryMegabytes > settings.lowGraphicsMemorySize &&
                        device_.memoryMegabytes > settings.lowSystemMemorySize;
        level = isStrong ? QualityLevel::High : QualityLevel::Low;
    }
    SetGraphics(level);
    SetFps(fps);
}

void GraphicsQualityHandler::SetGraphics(int level) {
    currentQualityLevel_ = level;
    view_.resolution = GetCurrentResolutionScale();
    view_.smoothEdges = level != QualityLevel::Low;
}

void GraphicsQualityHandler::SetFps(int value) {
    display_.SetFrameRate(value);
}

float GraphicsQualityHandler::GetCurrentResolutionScale() const {
    return currentQualityLevel_ == QualityLevel::Low ? lowResolutionScale_ : highResolutionScale_;
}

Engine::IVec2 GraphicsQualityHandler::CurrentResolution() const {
    return Engine::IVec2(Engine::Vec2(display_.Size()) * GetCurrentResolutionScale());
}

}  // namespace Infrastructure
