#include "stand_ins/publisher_sdk/StandInSdk.h"

#include "engine/assets/ContentFolder.h"
#include "engine/base/Log.h"
#include "engine/json/JsonWriter.h"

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

void StandInSdk::TrackSoftIncome(int64_t amount, int64_t total, const std::string& place,
                                 const std::string& extra) {
    TrackMoney("SoftIncome", amount, total, place, extra);
}
void StandInSdk::TrackSoftOutcome(int64_t amount, int64_t total, const std::string& place,
                                  const std::string& extra) {
    TrackMoney("SoftOutcome", amount, total, place, extra);
}

void StandInSdk::TrackMoney(const char* call, int64_t amount, int64_t total, const std::string& place,
                            const std::string& extra) {
    if (!analytics_) return;
    Engine::JsonWriter json;
    json.BeginObject().Name("event").Value(call).Name("amount").Value(amount).Name("total").Value(total);
    json.Name("place").Value(place).Name("extra").Value(extra).EndObject();
    analytics_->Raise(json.Text());
}

void StandInSdk::TrackScreen(const std::string& screen) {
    if (!analytics_) return;
    Engine::JsonWriter json;
    json.BeginObject().Name("event").Value("Screen").Name("screen").Value(screen).EndObject();
    analytics_->Raise(json.Text());
}

void StandInSdk::OpenSupportPage(const std::string&) {
    Engine::Log::Info("[StandInSdk] The publisher's support page would open now.");
}

}  // namespace StandIns
