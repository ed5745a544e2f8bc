// Recommends other games of the publisher. At each start it fetches the list of recommendations and keeps a
// short video for each on the device; a CrossPromo box shows one after another:
//
//     if (crossPromo.IsAvailable()) box.Show();
//
// The list comes from outside, so its ids become file names only when they are plain words, only web
// addresses are asked or opened, and a video has a largest size. Every step is an analytics event
// ("cross_config", "cross_show", ...).
#pragma once

#include <map>
#include <optional>
#include <string>
#include <vector>

#include "engine/json/JsonFields.h"
#include "engine/tasks/TaskScope.h"
#include "quarrow/core/lifecycle/Contracts.h"

namespace Engine {
struct DeviceInfo;
class Files;
class Network;
class Random;
}  // namespace Engine

namespace Infrastructure {

class Advertisement;
class AnalyticSender;
class IPublisherSdk;

struct CrossPromoLine {
    std::string externalId;  // several lines may share one, and then its video
    std::string appTitle, appStoreId, appScheme;
    std::string clickUrl, impressionUrl;
    std::string resultUrl;  // opened by a tap; without one the game's page in the store
    std::string creativeType, creativeUrl;
    bool hasCatalog = false;  // a tap opens the publisher's catalogue instead
    std::string catalogParams;

    static constexpr auto Fields() {
        using Engine::Field;
        using L = CrossPromoLine;
        return Engine::FieldList(Field("external_id", &L::externalId), Field("app_title", &L::appTitle),
                                 Field("app_store_id", &L::appStoreId), Field("app_scheme", &L::appScheme),
                                 Field("click_url", &L::clickUrl), Field("impression_url", &L::impressionUrl),
                                 Field("result_url", &L::resultUrl), Field("creative_type", &L::creativeType),
                                 Field("creative_url", &L::creativeUrl), Field("hasCatalog", &L::hasCatalog),
                                 Field("catalogParams", &L::catalogParams));
    }
};

class CrossPromoService final : public ISystemInitializable, public ISystemDeinitializable {
public:
    static constexpr const char* Address = "https://promo.quarrow.test";
    static constexpr size_t LargestCreative = 8 << 20;

    CrossPromoService(Engine::Network& network, Engine::Files& files, IPublisherSdk& sdk,
                      const Advertisement& advertisement, AnalyticSender& analytics, Engine::Random& random,
                      const Engine::DeviceInfo& device);

    void Initialize() override;
    void Deinitialize() override;

    // Whether there is a game that the player hasn't got, with its video. Never for premium players.
    bool IsAvailable() const;
    // Goes on to the next one. Null without any.
    const CrossPromoLine* Next();
    // The file of its video.
    std::string ReadCreative(const CrossPromoLine& line) const;
    // The player sees it.
    void CountAsShown();
    // The player has tapped what is shown.
    void Click();
    // What was to be shown can't be.
    void ReportError(const std::string& message) { Report("cross_error", message); }

private:
    Engine::Task<> StartAsync();
    std::string FeedAddress();
    bool ReadFeed(const std::string& text);
    Engine::Task<> FetchCreativesAsync();
    // Whether the phone had room for it.
    bool Keep(const CrossPromoLine& line, std::string_view video);
    void Report(const char* event, const std::string& message);
    void LookAtGames();
    void DropStaleCreatives(const std::vector<std::string>& ids);
    Engine::Task<> TellImpressionAsync(std::string url);
    Engine::Task<> ClickAsync(CrossPromoLine line);
    void SendTitles(const char* event, const std::map<std::string, std::string>& titles, const char* none);
    std::map<std::string, std::string> Titles(bool (CrossPromoService::*fits)(const std::string& id)
                                                  const) const;
    bool IsCached(const std::string& externalId) const;
    bool IsInstalled(const std::string& externalId) const;
    bool IsReady(const CrossPromoLine& line) const;

    Engine::Network& network_;
    Engine::Files& files_;
    IPublisherSdk& sdk_;
    const Advertisement& advertisement_;
    AnalyticSender& analytics_;
    Engine::Random& random_;
    const Engine::DeviceInfo& device_;

    std::vector<CrossPromoLine> lines_;
    std::optional<size_t> currentLine_;
    Engine::TaskScope tasks_;
    Engine::TaskScope click_;
};

}  // namespace Infrastructure
