// Tells how high the advertising banner stands: by the publisher, and as the interface leaves room for it.
#pragma once

#include "quarrow/toolkit/popups/PopupBase.h"

namespace Engine {
class Slider;
}

namespace Infrastructure {

class GraphicsQualityHandler;
class IPublisherSdk;
class MainUIProvider;

class CheatBannerOffsetPopup final : public PopupBase {
public:
    struct Pieces {
        Engine::Ref<Engine::Text> addInfo, tarnixValue, calculatedOffsetValue, currentState;
        Engine::Ref<Engine::Slider> slider;  // to compare with; moves nothing else
    };
    explicit CheatBannerOffsetPopup(Pieces pieces) : pieces_(std::move(pieces)) {}
    void Construct(const MainUIProvider& uiProvider, const GraphicsQualityHandler& graphicsQualityHandler,
                   const IPublisherSdk& sdk);

    bool IsDisposeOnClosed() const override { return true; }

private:
    void OnInitialize() override;

    static constexpr float Min = 0, Max = 600;
    Pieces pieces_;
    const MainUIProvider* uiProvider_ = nullptr;
    const GraphicsQualityHandler* graphicsQualityHandler_ = nullptr;
    const IPublisherSdk* sdk_ = nullptr;
};

CheatBannerOffsetPopup& BuildCheatBannerOffsetPopup(Engine::SceneObject& popup);

}  // namespace Infrastructure
