// Stands in for the publisher's SDK where there is none: starts up in a few steps, passes analytics on to
// whoever drives the game, and answers "not available" to everything that needs the publisher. The remote
// configuration comes from a folder of JSON texts, one file a table.
#pragma once

#include <string>
#include <vector>

#include "engine/scene/Component.h"
#include "quarrow/publisher_sdk/PublisherSdk.h"

namespace StandIns {

// Each analytics call, as a JSON object.
using AnalyticsEvent = Engine::Event<const std::string&>;

class StandInSdk final : public Engine::Component, public Infrastructure::IPublisherSdk {
public:
    static constexpr const char* Version = "1.0.0";

    // Without a folder there is no remote configuration.
    explicit StandInSdk(std::string configFolder, const AnalyticsEvent* analytics = nullptr)
        : configFolder_(std::move(configFolder)), analytics_(analytics) {}

    // One state a frame.
    void Update() override;

    Infrastructure::EInitState InitState() const override { return state_; }
    std::string BuildVersion() const override { return Version; }
    std::string ConfigText(std::string_view tableName) const override;
    void TrackSoftIncome(int64_t amount, int64_t total, const std::string& place,
                         const std::string& extra) override;
    void TrackSoftOutcome(int64_t amount, int64_t total, const std::string& place,
                          const std::string& extra) override;
    void TrackScreen(const std::string& screen) override;
    // It has no texts, so the key stands for itself.
    std::string GetLocalizedString(std::string_view key, std::span<const std::string_view>) const override {
        return std::string(key);
    }
    float GetBackgroundBannerSize() const override { return 0; }
    void OpenSupportPage(const std::string& extraText) override;
    std::optional<bool> IsGdprApplicable() const override { return false; }
    bool GdprStatus() const override { return false; }
    void RevokeGdprConsent() override {}

private:
    void TrackMoney(const char* call, int64_t amount, int64_t total, const std::string& place,
                    const std::string& extra);

    std::string configFolder_;
    const AnalyticsEvent* analytics_;
    Infrastructure::EInitState state_ = Infrastructure::EInitState::None;
};

}  // namespace StandIns
