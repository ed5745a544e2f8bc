/*
 * Turns a key and up to five values into the text that a player sees. Construct() has to come
 * first: without configs a lookup answers "null_key" and logs nothing. Get() reads the system
 * settings on each call, so the source can change from the table to the publisher while the game
 * runs. TextOf(), TMPLocalizer and the time texts all go through it.
 */
#include "quarrow/core/localization/LocalizationService.h"

#include "engine/base/Log.h"
#include "engine/ui/Text.h"
#include "quarrow/core/config/ConfigProvider.h"
#include "quarrow/core/config/SystemSettingsConfig.h"
#include "quarrow/core/localization/LocalizationConfig.h"
#include "quarrow/core/localization/TextOf.h"
#include "quarrow/core/utilities/TimeUtils.h"
#include "quarrow/publisher_sdk/PublisherSdk.h"

namespace Infrastructure {
namespace {

void ReplaceAll(std::string& text, std::string_view placeholder, std::string_view value) {
    // The search goes on behind the value just put in. A value that holds its own placeholder,
    // such as "{1}" for "{1}", would otherwise be replaced forever.
    for (size_t at = text.find(placeholder); at != std::string::npos;
         at = text.find(placeholder, at + value.size())) {
        text.replace(at, placeholder.size(), value);
    }
}

}  // namespace

void LocalizationService::Construct(const ConfigProvider& configs, const IPublisherSdk& sdk) {
    configs_ = configs;
    sdk_ = &sdk;
    missing_.clear();
    // The callback keeps `this`, which it may because a Singleton is never destroyed.
    TimeLocalize::SetSource([this](std::string_view key) { return Get(key); });
}

std::string LocalizationService::Get(std::string_view key, std::string_view val1, std::string_view val2,
                                     std::string_view val3, std::string_view val4,
                                     std::string_view val5) const {
    const std::array values{val1, val2, val3, val4, val5};
    if (configs_ && configs_->Get<SystemSettingsConfig>().SettingsData().isUsingTarnix) {
        // The publisher gets all five values, the empty ones too, and a key that it lacks is not
        // noted in missing_.
        return sdk_->GetLocalizedString(key, values);
    }
    const LocalizationData* row = configs_ ? configs_->Get<LocalizationConfig>().TryGet(key) : nullptr;
    if (!row) {
        // emplace() reports an insertion only the first time, which limits the log to one line for
        // each key, however often a view asks.
        if (configs_ && missing_.emplace(key).second)
            Engine::Log::Error("[Texts] there is no text \"{}\"; add it to LocalizationConfig", key);
        return "null_key";
    }
    std::string text = row->en;
    static constexpr std::array<std::string_view, 5> Placeholders{"{1}", "{2}", "{3}", "{4}", "{5}"};
    // The first empty value ends the loop: with "" and "5" even "{2}" stays in the text.
    for (size_t i = 0; i < values.size() && !values[i].empty(); ++i)
        ReplaceAll(text, Placeholders[i], values[i]);
    return text;
}

std::string TextOf(std::string_view key, std::string_view val1, std::string_view val2, std::string_view val3,
                   std::string_view val4, std::string_view val5) {
    return LocalizationService::I().Get(key, val1, val2, val3, val4, val5);
}

void TMPLocalizer::Localize(std::string_view val1, std::string_view val2, std::string_view val3) const {
    if (txtItem) txtItem->SetText(LocalizationService::I().Get(localizeKey, val1, val2, val3));
}

}  // namespace Infrastructure
