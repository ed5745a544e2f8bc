// Takes away what only the menu shows when a level's scene starts. The menu's own scene brings it back.
#pragma once

#include "quarrow/core/lifecycle/Contracts.h"

namespace Infrastructure {

class MainUIProvider;

class GameSceneUIService final : public ISystemInitializable {
public:
    explicit GameSceneUIService(const MainUIProvider& mainUIProvider) : mainUIProvider_(mainUIProvider) {}

    void Initialize() override { SetMainBgActive(false); }
    void SetMainBgActive(bool value);

private:
    const MainUIProvider& mainUIProvider_;
};

}  // namespace Infrastructure
