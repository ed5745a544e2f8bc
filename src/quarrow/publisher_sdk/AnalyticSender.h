// Every analytics event of the game leaves through here.
#pragma once

#include "quarrow/publisher_sdk/PublisherSdk.h"

namespace Infrastructure {

class AnalyticSender {
public:
    explicit AnalyticSender(IPublisherSdk& sdk) : sdk_(sdk) {}

    // Soft currency that came or went: how much, the balance after it, and why.
    void SendSoftIncome(int32_t amount, int32_t total, const std::string& place, const std::string& extra) {
        sdk_.TrackSoftIncome(amount, total, place, extra);
    }
    void SendSoftOutcome(int32_t amount, int32_t total, const std::string& place, const std::string& extra) {
        sdk_.TrackSoftOutcome(amount, total, place, extra);
    }

    void TrackScreen(const std::string& screen) { sdk_.TrackScreen(screen); }

private:
    IPublisherSdk& sdk_;
};

}  // namespace Infrastructure
