// Explains the event that runs.
#pragma once

#include "quarrow/toolkit/popups/InfoPopupBase.h"

namespace Infrastructure {
class Icon;
}

namespace Features::Missions {

class MissionManager;

class MissionInfoPopup final : public Infrastructure::InfoPopupBase {
public:
    struct Pieces {
        Engine::Ref<Engine::Text> headerText, infoText;
        Engine::Ref<Infrastructure::Icon> iconImage;
    };
    explicit MissionInfoPopup(Pieces pieces) : pieces_(std::move(pieces)) {}
    void Construct(const MissionManager& manager) { manager_ = &manager; }

    bool IsDisposeOnClosed() const override { return true; }

private:
    void OnInitialize() override;
    void Tell(Infrastructure::InfoStory& story) override;

    Pieces pieces_;
    const MissionManager* manager_ = nullptr;
};

MissionInfoPopup& BuildMissionInfoPopup(Engine::SceneObject& popup);

}  // namespace Features::Missions
