#include "stand_ins/publisher_sdk/StandInSdk.h"

#include "engine/assets/ContentFolder.h"
#include "engine/base/Log.h"

namespace StandIns {

using Infrastructure::EInitState;

void StandInSdk::Update() {
    state_ = static_cast<EInitState>(static_cast<int>(state_) + 1);
    if (state_ == EInitState::Done) SetEnabled(false);
}

std::string StandInSdk::ConfigText(std::string_view tableName) const {
    if (configFolder_.empty()) return {};
    return Engine::ContentFolder(configFolder_).TryReadText(std::string(tableName) + ".json").value_or("");
}

void StandInSdk::TrackSoftIncome(int64_t amount, int64_t total, const std::string& place, const std::string& extra) {
    Engine::Log::Info("[StandInSdk] soft income {}, total {}: {} {}", amount, total, place, extra);
}
void StandInSdk::TrackSoftOutcome(int64_t amount, int64_t total, const std::string& place, const std::string& extra) {
    Engine::Log::Info("[StandInSdk] soft outcome {}, total {}: {} {}", amount, total, place, extra);
}

void StandInSdk::OpenSupportPage(const std::string&) {
    Engine::Log::Info("[StandInSdk] The publisher's support page would open now.");
}

}  // namespace StandIns
