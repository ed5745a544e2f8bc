#include "quarrow/economy/ads/CrossPromoService.h"

#include <algorithm>

#include "engine/base/Log.h"
#include "engine/base/Random.h"
#include "engine/json/Json.h"
#include "engine/net/Encoding.h"
#include "engine/net/Network.h"
#include "engine/platform/Device.h"
#include "engine/platform/Files.h"
#include "engine/tasks/TaskLoop.h"
#include "quarrow/economy/ads/Advertisement.h"
#include "quarrow/publisher_sdk/AnalyticSender.h"
#include "quarrow/publisher_sdk/PublisherSdk.h"

namespace Infrastructure {

using Engine::Log;
using Engine::Task;

namespace {

constexpr std::string_view FileStart = "crosspromo_", VideoEnd = ".mp4";
constexpr std::string_view CataloguePlacement = "crosspromo";
constexpr const char* Fault = "tn_engine_exception";
constexpr double FeedPatience = 3, ImpressionPatience = 5;

struct Feed {
    std::vector<CrossPromoLine> lines;
    static constexpr auto Fields() { return Engine::FieldList(Engine::Field("lines", &Feed::lines)); }
};

// An id becomes the name of a file.
bool IsPlain(const std::string& id, std::string_view signs = "-_") {
    return !id.empty() && id.size() <= 64 && std::ranges::all_of(id, [signs](char c) {
        return std::isalnum(static_cast<unsigned char>(c)) || signs.find(c) != signs.npos;
    });
}

bool IsWebAddress(const std::string& url) {
    return (url.starts_with("https://") || url.starts_with("http://")) && Engine::SplitUrl(url);
}

std::string FileOf(const CrossPromoLine& line) {
    return fmt::format("{}{}{}", FileStart, line.externalId, line.creativeType == "video" ? VideoEnd : "");
}

}  // namespace

CrossPromoService::CrossPromoService(Engine::Network& network, Engine::Files& files, IPublisherSdk& sdk,
                                     const Advertisement& advertisement, AnalyticSender& analytics,
                                     Engine::Random& random, const Engine::DeviceInfo& device)
    : network_(network),
      files_(files),
      sdk_(sdk),
      advertisement_(advertisement),
      analytics_(analytics),
      random_(random),
      device_(device) {}

void CrossPromoService::Initialize() {
    tasks_.Run(StartAsync());
}

void CrossPromoService::Deinitialize() {
    tasks_.Clear();
    click_.Clear();
    lines_.clear();
    currentLine_.reset();
}

// ---- The list and its videos

Task<> CrossPromoService::StartAsync() {
    co_await Engine::Until([this] { return sdk_.InitState() == EInitState::Done; });
    // Then the publisher recommends its games by itself.
    if (!sdk_.GetAdsSettings().inPlayId.empty()) co_return;
    try {
        // Older games had them under this name.
        for (const std::string& old : files_.List("velpromo_")) files_.Delete(old);
        std::vector<std::string> cachedIds;
        for (const std::string& file : files_.List(FileStart)) {
            if (file.ends_with(VideoEnd))
                cachedIds.push_back(
                    file.substr(FileStart.size(), file.size() - FileStart.size() - VideoEnd.size()));
            if (file.ends_with(".part")) files_.Delete(file);  // half a video of an older game
        }
        Engine::HttpResponse answer =
            co_await network_.SendAsync({.method = "POST",
                                         .url = FeedAddress(),
                                         .headers = {{"Content-Type", "application/json; charset=utf-8"}},
                                         .body = cachedIds.empty() ? "" : Engine::ToJson(cachedIds),
                                         .timeoutSeconds = FeedPatience,
                                         .followRedirects = true});
        if (answer.status != 200 || answer.body.empty() || !ReadFeed(answer.body) || lines_.empty())
            co_return;
        DropStaleCreatives(cachedIds);
        co_await FetchCreativesAsync();
        LookAtGames();
    } catch (const std::exception& error) {
        Log::Info("[CrossPromo] No recommendations until the next start: {}", error.what());
    }
}

std::string CrossPromoService::FeedAddress() {
    const RuntimeInfo device = sdk_.GetRuntimeInfo();
    auto escaped = [](const std::string& text) { return Engine::EscapeDataString(text); };
    return fmt::format(
        "{}/promo/"
        "v1?bundle=quarrow&os=android&idfa={}&device_id={}&lang={}&tarnix={}&_={}&memory={}&device_os={}"
        "&device_name={}",
        Address, escaped(device.idfa), escaped(device.idfv), escaped(device.language), IPublisherSdk::Version,
        random_.Range(100'000'000, 900'000'000), device_.memoryMegabytes, escaped(device.deviceOs),
        escaped(device.deviceModel));
}

bool CrossPromoService::ReadFeed(const std::string& text) {
    try {
        lines_ = Engine::FromJson<Feed>(text).lines;
    } catch (const std::exception& error) {
        Report(Fault,
               fmt::format("Error parsing response. Message: {}, Data Size: {}", error.what(), text.size()));
        return false;
    }
    std::vector<std::string> ids;
    for (const CrossPromoLine& line : lines_) ids.push_back(line.externalId);
    analytics_.SendEvent("cross_config", {.extra1 = Engine::ToJson(ids)});
    std::erase_if(lines_, [](const CrossPromoLine& line) {
        if (IsPlain(line.externalId)) return false;
        Log::Error("[CrossPromo] '{}' is left out: an external_id has letters, digits, - and _ only",
                   line.externalId);
        return true;
    });
    return true;
}

void CrossPromoService::Report(const char* event, const std::string& message) {
    Log::Error("[CrossPromo] {}", message);
    analytics_.SendEvent(event, {.extra1 = message});
}

void CrossPromoService::DropStaleCreatives(const std::vector<std::string>& ids) {
    for (const std::string& id : ids) {
        if (std::ranges::count(lines_, id, &CrossPromoLine::externalId) == 0)
            files_.Delete(fmt::format("{}{}{}", FileStart, id, VideoEnd));
    }
}

Task<> CrossPromoService::FetchCreativesAsync() {
    std::map<std::string, std::string> fetched;
    for (const CrossPromoLine& line : std::vector(lines_)) {
        const std::string id = line.externalId;
        if (IsCached(id) || IsInstalled(id) || !IsWebAddress(line.creativeUrl)) continue;
        try {
            Engine::HttpResponse answer = co_await network_.SendAsync(
                {.url = line.creativeUrl, .timeoutSeconds = FeedPatience, .followRedirects = true});
            if (answer.status != 200 || answer.body.empty() || answer.body.size() > LargestCreative)
                throw std::runtime_error(
                    fmt::format("status {}, {} bytes", answer.status, answer.body.size()));
            if (Keep(line, answer.body)) fetched[id] = line.appTitle;
        } catch (const std::exception& error) {
            Log::Error("[CrossPromo] Download error: {}. (external_id: {}, creative_url: {}).", error.what(),
                       id, line.creativeUrl);
        }
    }
    SendTitles("cross_downloaded", fetched, "No downloaded cross promo creatives");
}

bool CrossPromoService::Keep(const CrossPromoLine& line, std::string_view video) {
    try {
        files_.WriteSpare(FileOf(line), video);
        return true;
    } catch (const std::exception& error) {
        Report(Fault, fmt::format("[DownloadCrossPromoCreatives] Error saving file. Line: {}, Exception: {}",
                                  line.creativeUrl, error.what()));
        return false;
    }
}

bool CrossPromoService::IsCached(const std::string& externalId) const {
    return std::ranges::any_of(lines_, [&](const CrossPromoLine& line) {
        return line.externalId == externalId && files_.Exists(FileOf(line));
    });
}

bool CrossPromoService::IsInstalled(const std::string& externalId) const {
    return std::ranges::any_of(lines_, [&](const CrossPromoLine& line) {
        return line.externalId == externalId && !line.appScheme.empty() &&
               sdk_.IsAppInstalled(line.appScheme);
    });
}

void CrossPromoService::LookAtGames() {
    SendTitles("cross_installed", Titles(&CrossPromoService::IsInstalled), "No installed apps");
    SendTitles("cross_cached", Titles(&CrossPromoService::IsCached), "No cached creatives");
}

// Each id once, with all titles that its lines have.
std::map<std::string, std::string> CrossPromoService::Titles(
    bool (CrossPromoService::*fits)(const std::string& id) const) const {
    std::map<std::string, std::vector<std::string>> titles;
    for (const CrossPromoLine& line : lines_) {
        if (!(this->*fits)(line.externalId)) continue;
        auto& known = titles[line.externalId];
        if (!line.appTitle.empty() && std::ranges::find(known, line.appTitle) == known.end())
            known.push_back(line.appTitle);
    }
    std::map<std::string, std::string> joined;
    for (const auto& [id, known] : titles) joined[id] = fmt::format("{}", fmt::join(known, ", "));
    return joined;
}

void CrossPromoService::SendTitles(const char* event, const std::map<std::string, std::string>& titles,
                                   const char* none) {
    analytics_.SendEvent(event, {.extra1 = titles.empty() ? std::string(none) : Engine::ToJson(titles)});
}

// ---- What the player sees of it

bool CrossPromoService::IsReady(const CrossPromoLine& line) const {
    return IsCached(line.externalId) && !IsInstalled(line.externalId);
}

bool CrossPromoService::IsAvailable() const {
    return !advertisement_.IsPremium() &&
           std::ranges::any_of(lines_, [this](const CrossPromoLine& line) { return IsReady(line); });
}

const CrossPromoLine* CrossPromoService::Next() {
    if (!IsAvailable()) return nullptr;
    size_t next = currentLine_ ? *currentLine_ + 1 : 0;
    while (!IsReady(lines_[next % lines_.size()])) ++next;
    currentLine_ = next % lines_.size();
    return &lines_[*currentLine_];
}

std::string CrossPromoService::ReadCreative(const CrossPromoLine& line) const {
    return files_.Read(FileOf(line)).value_or("");
}

void CrossPromoService::CountAsShown() {
    if (!currentLine_) return;
    const CrossPromoLine& line = lines_[*currentLine_];
    analytics_.SendEvent("cross_show", {.extra1 = line.appTitle, .extra2 = line.externalId});
    if (line.hasCatalog) sdk_.Track("VelCatalogueOffer", {{"placement", CataloguePlacement}});
    if (IsWebAddress(line.impressionUrl)) tasks_.Run(TellImpressionAsync(line.impressionUrl));
}

Task<> CrossPromoService::TellImpressionAsync(std::string url) {
    try {
        co_await network_.SendAsync(
            {.url = std::move(url), .timeoutSeconds = ImpressionPatience, .followRedirects = true});
    } catch (const std::exception& error) {
        Log::Error("[CrossPromo] TrackImpression NetworkError: {}", error.what());
    }
}

void CrossPromoService::Click() {
    if (currentLine_ && click_.IsIdle()) click_.Run(ClickAsync(lines_[*currentLine_]));
}

Task<> CrossPromoService::ClickAsync(CrossPromoLine line) {
    analytics_.SendEvent("cross_click", {.extra1 = line.appTitle, .extra2 = line.externalId});
    if (line.hasCatalog) {
        sdk_.ShowCatalogue(std::string(CataloguePlacement), line.catalogParams);
        co_return;
    }
    constexpr std::string_view Letters = "0123456789ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz";
    std::string clickId;
    while (clickId.size() < 10)
        clickId += Letters[static_cast<size_t>(random_.Range(0, static_cast<int>(Letters.size())))];
    analytics_.SendEvent("cross_click_id", {.extra1 = clickId, .extra2 = line.externalId});
    try {
        if (IsWebAddress(line.clickUrl))
            co_await network_.SendAsync({.url = line.clickUrl + "&click_id=" + clickId});
    } catch (const std::exception& error) {
        Log::Error("[CrossPromo] The click could not be reported: {}", error.what());
    }
    if (IsWebAddress(line.resultUrl)) {
        sdk_.OpenPage(line.resultUrl);
    } else if (IsPlain(line.appStoreId, "-_.")) {
        sdk_.OpenStorePage(line.appStoreId);
    }
}

}  // namespace Infrastructure
