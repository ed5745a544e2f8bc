#include "quarrow/social/leaderboards/LeaderboardRecordsActualizer.h"

#include "engine/base/Random.h"
#include "quarrow/core/config/ConfigProvider.h"
#include "quarrow/social/profile/PlayerProfileConfiguration.h"

namespace Features::Social {

LeaderboardRecordsActualizer::LeaderboardRecordsActualizer(
    const Infrastructure::ConfigProvider& configProvider, Engine::Random& random)
    : profileConfig_(configProvider.Get<PlayerProfile::PlayerProfileConfiguration>()), random_(random) {}

int LeaderboardRecordsActualizer::Actualize(std::vector<LeaderboardRecord>& records, const Prizes& prizes) {
    auto own = std::ranges::find(records, 1, &LeaderboardRecord::isPlayer);
    int player = own == records.end() ? 0 : static_cast<int>(own - records.begin());
    const int lastPrize = std::max(prizes.count, 1) - 1;
    bool hasPrize = prizes.playersPlace >= 0;
    if (hasPrize ? player == prizes.playersPlace : player > lastPrize) return player;

    int target = hasPrize ? prizes.playersPlace : random_.Range(lastPrize + 1, prizes.shownPlaces);
    while (static_cast<int>(records.size()) <= target) records.push_back(CreateFakeLeaderboardRecord());
    LeaderboardRecord moved = std::move(records[static_cast<size_t>(player)]);
    records.erase(records.begin() + player);
    records.insert(records.begin() + target, std::move(moved));
    CalculateFakeScores(records, target);
    return target;
}

// More points above the player, fewer below.
void LeaderboardRecordsActualizer::CalculateFakeScores(std::vector<LeaderboardRecord>& records, int player) {
    const int64_t score = records[static_cast<size_t>(player)].score;
    auto isBetter = [](const LeaderboardRecord& a, const LeaderboardRecord& b) {
        return std::pair(a.score, a.subScore) > std::pair(b.score, b.subScore);
    };
    auto own = records.begin() + player;
    for (auto row = records.begin(); row != own; ++row) row->score = score + random_.Range(5, 1001);
    for (auto row = own + 1; row != records.end(); ++row)
        row->score = static_cast<int64_t>(random_.Range(0.5f, 0.95f) * static_cast<float>(score));
    std::sort(records.begin(), own, isBetter);
    std::sort(own + 1, records.end(), isBetter);
}

LeaderboardRecord LeaderboardRecordsActualizer::CreateFakeLeaderboardRecord() {
    const PlayerProfile::PlayerProfileFeatureData& feature = profileConfig_.Feature();
    const auto& avatars = profileConfig_.Avatars();
    LeaderboardRecord record;
    record.metaData.playerAvatar = {feature.defaultAvatar, feature.defaultFrame, feature.defaultFont};
    if (!avatars.empty()) {
        int avatar = random_.Range(0, static_cast<int>(avatars.size()));
        record.metaData.playerAvatar.avatarId = avatars[static_cast<size_t>(avatar)].avatarId;
    }
    // The wins at the first try can't be more than all wins.
    int total = random_.Range(70, 551);
    int first = std::min(random_.Range(31, 300), total - 1);
    record.metaData.playerStatistics = {first, total, std::min(random_.Range(30, 100), first - 1)};
    record.displayName = feature.defaultName + std::to_string(random_.Range(0, 1000000));
    return record;
}

}  // namespace Features::Social
