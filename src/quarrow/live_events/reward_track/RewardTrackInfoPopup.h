// Explains the reward track: from its page, and once by itself when the track opens.
#pragma once

#include "quarrow/toolkit/popups/InfoPopupBase.h"

namespace Infrastructure {
class ConfigProvider;
class Row;
class Tray;
}  // namespace Infrastructure

namespace Features::RewardTrack {

class RewardTrackStateController;

class RewardTrackInfoPopup final : public Infrastructure::InfoPopupBase {
public:
    struct Pieces {
        Engine::Ref<Infrastructure::Tray> tray;
        Engine::Ref<Infrastructure::Row> eat, win, change;
    };
    static Pieces LayOut(Engine::SceneObject& popup);
    explicit RewardTrackInfoPopup(Pieces pieces) : pieces_(std::move(pieces)) {}
    void Construct(const RewardTrackStateController& track,
                   const Infrastructure::ConfigProvider& configProvider) {
        track_ = &track;
        configProvider_ = &configProvider;
    }

    bool IsDisposeOnClosed() const override { return true; }

private:
    void Tell(Infrastructure::InfoStory& story) override;

    Pieces pieces_;
    const RewardTrackStateController* track_ = nullptr;
    const Infrastructure::ConfigProvider* configProvider_ = nullptr;
};

RewardTrackInfoPopup& BuildRewardTrackInfoPopup(Engine::SceneObject& popup);

}  // namespace Features::RewardTrack
