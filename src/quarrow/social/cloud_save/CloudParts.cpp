#include "quarrow/social/cloud_save/CloudParts.h"

#include "engine/base/Log.h"
#include "engine/json/Json.h"
#include "quarrow/core/save/Progress.h"

namespace Features::Social {
namespace {

using Infrastructure::Progress;

constexpr const char* AllKey = "all";
constexpr const char* GameKey = "game";

struct CloudPart {
    const char* collection;
    std::string (*write)(const Progress& progress);
    void (*read)(Progress& progress, std::string_view json);
};

template <auto Part>
constexpr CloudPart PartOf(const char* collection) {
    return {collection, [](const Progress& progress) { return Engine::ToJson(progress.*Part); },
            [](Progress& progress, std::string_view json) {
                progress.*Part = Engine::FromJson<std::decay_t<decltype(progress.*Part)>>(json);
            }};
}

constexpr CloudPart Parts[] = {
    PartOf<&Progress::appState>("app"),
    PartOf<&Progress::freePaidOfferState>("free_paid_offer"),
    PartOf<&Progress::gameState>("game"),
    PartOf<&Progress::lifeControllerState>("life"),
    PartOf<&Progress::playerProfileData>("player_profile"),
    PartOf<&Progress::purchaseState>("purchase"),
    PartOf<&Progress::tutorialState>("tutorial"),
    PartOf<&Progress::superSpeedState>("super_speed"),
    PartOf<&Progress::recommendationState>("recommendation"),
    PartOf<&Progress::leaderboardsState>("leaderboards"),
    PartOf<&Progress::advertisementState>("advertisement"),
    PartOf<&Progress::features>("features"),
};

// False when there is nothing to read, or nothing readable.
bool ReadPart(const CloudPart& part, const std::vector<GameServer::ApiStorageObject>& objects,
              Progress& progress) {
    auto stored = std::ranges::find_if(objects, [&part](const GameServer::ApiStorageObject& object) {
        return object.collection == part.collection && object.key == AllKey;
    });
    if (stored == objects.end()) return false;
    try {
        if (Engine::JsonNode(Engine::JsonValue::Parse(stored->value)).IsNull()) return false;
        part.read(progress, stored->value);
        return true;
    } catch (const std::exception&) {
        Engine::Log::Exception(
            fmt::format("[CloudSaveService] The cloud's '{}' is unreadable", part.collection),
            std::current_exception());
        return false;
    }
}

}  // namespace

std::vector<GameServer::StorageObjectId> CloudPartIds(const std::string& playerId) {
    std::vector<GameServer::StorageObjectId> ids;
    for (const CloudPart& part : Parts)
        ids.push_back({.collection = part.collection, .key = AllKey, .userId = playerId});
    return ids;
}

std::vector<GameServer::WriteStorageObject> CloudPartsOf(const Progress& progress) {
    std::vector<GameServer::WriteStorageObject> objects;
    for (const CloudPart& part : Parts) {
        std::string value = part.write(progress);
        // Nobody has opened it, or there is nothing in it. The server takes all parts or none.
        if (value != "null" && value != "{}")
            objects.push_back({.collection = part.collection, .key = AllKey, .value = value});
    }
    return objects;
}

GameServer::WriteStorageObject ServerObject(int levelNumber) {
    return {.collection = "server", .key = GameKey, .value = fmt::format(R"({{"level":{}}})", levelNumber)};
}

std::optional<CloudGame> GameFromCloud(const std::vector<GameServer::ApiStorageObject>& objects) {
    CloudGame game;
    bool isAnyRead = false;
    for (const CloudPart& part : Parts) {
        if (!ReadPart(part, objects, game.progress)) continue;
        isAnyRead = true;
        if (part.collection == std::string_view("game")) game.hasGameState = true;
    }
    if (!isAnyRead) return std::nullopt;
    return game;
}

}  // namespace Features::Social
