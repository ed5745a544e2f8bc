// The publisher's client SDK as the game sees it: advertisements, the store, analytics, consent and the
// remote game configuration all lie behind this door. On a phone it is the publisher's own library; elsewhere
// a stand-in.
#pragma once

#include <optional>
#include <span>
#include <string>
#include <string_view>

#include "engine/base/Enum.h"
#include "engine/base/Event.h"

namespace Infrastructure {

ENGINE_ENUM(EInitState, int32_t, None = 0, Platform = 1, RemoteConfig = 2, Consent = 3, IDFA = 4, Gdpr = 5,
            Done = 6);

class IPublisherSdk {
public:
    virtual ~IPublisherSdk() = default;

    // Goes from one state to the next by itself, also without a network.
    virtual EInitState InitState() const = 0;
    virtual std::string BuildVersion() const = 0;

    // The remote game configuration: one JSON text a table, empty when there is none.
    virtual std::string ConfigText(std::string_view tableName) const = 0;
    Engine::Event<> OnRemoteConfigUpdated;

    // Analytics: soft currency that came in or went out, the balance after it, and why.
    virtual void TrackSoftIncome(int64_t amount, int64_t total, const std::string& place,
                                 const std::string& extra) = 0;
    virtual void TrackSoftOutcome(int64_t amount, int64_t total, const std::string& place,
                                  const std::string& extra) = 0;
    virtual void TrackScreen(const std::string& screen) = 0;
    // The publisher's text of a key, the values in its placeholders.
    virtual std::string GetLocalizedString(std::string_view key,
                                           std::span<const std::string_view> values) const = 0;

    // How high the banner stands, as the publisher measures it; 0 without one.
    virtual float GetBackgroundBannerSize() const = 0;

    virtual void OpenSupportPage(const std::string& extraText) = 0;

    // Whether consent rules apply to this player; nothing while that is not known.
    virtual std::optional<bool> IsGdprApplicable() const = 0;
    virtual bool GdprStatus() const = 0;
    virtual void RevokeGdprConsent() = 0;
};

}  // namespace Infrastructure
