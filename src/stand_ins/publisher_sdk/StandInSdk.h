// Stands in for the publisher's SDK where there is none: starts up in a few steps, keeps what it is told for whoever
// drives the game, and answers "not available" to everything that needs the publisher. The remote configuration comes
// from a folder of JSON texts, one file a table.
#pragma once

#include <string>
#include <vector>

#include "engine/scene/Component.h"
#include "quarrow/publisher_sdk/PublisherSdk.h"

namespace StandIns {

class StandInSdk final : public Engine::Component, public Infrastructure::IPublisherSdk {
public:
    // Without a folder there is no remote configuration.
    explicit StandInSdk(std::string configFolder) : configFolder_(std::move(configFolder)) {}

    // One state a frame.
    void Update() override;

    Infrastructure::EInitState InitState() const override { return state_; }
    std::string BuildVersion() const override { return "1.0.0"; }
    std::string ConfigText(std::string_view tableName) const override;
    // Analytics end in the log.
    void TrackSoftIncome(int64_t amount, int64_t total, const std::string& place, const std::string& extra) override;
    void TrackSoftOutcome(int64_t amount, int64_t total, const std::string& place, const std::string& extra) override;
    // It has no texts, so the key stands for itself.
    std::string GetLocalizedString(std::string_view key, std::span<const std::string_view>) const override {
        return std::string(key);
    }
    void OpenSupportPage(const std::string& extraText) override;
    std::optional<bool> IsGdprApplicable() const override { return false; }
    bool GdprStatus() const override { return false; }
    void RevokeGdprConsent() override {}

private:
    std::string configFolder_;
    Infrastructure::EInitState state_ = Infrastructure::EInitState::None;
};

}  // namespace StandIns
