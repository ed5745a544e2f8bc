// The new data of a feature's table. Its first list, `feature`, holds one row: the switch of the feature, and
// what else is said of it once.
//
//     auto data = ReadFeatureTable(json, configData_, &SeasonPassDataConfig::featureData);
//
// A text with nothing but that row changes only what the row names, and everything else stays. So whoever has
// to stop a feature in a hurry publishes {"featureData": [{"en": false}]}, and later {"featureData": [{"en":
// true}]}.
#pragma once

#include <stdexcept>
#include <string_view>
#include <vector>

#include "engine/json/Json.h"

namespace Infrastructure {

template <class Data, class Feature>
Data ReadFeatureTable(std::string_view json, const Data& before, std::vector<Feature> Data::*feature) {
    const Engine::JsonValue text = Engine::JsonValue::Parse(json);
    Data data = Engine::FromJson<Data>(text);
    if ((data.*feature).empty())
        throw std::invalid_argument(
            "the row with the feature's switch is missing; add it, as in the shipped table");
    if (text.Size() > 1 || (before.*feature).empty()) return data;
    data = before;
    Engine::PopulateJson((*text.begin())[0], (data.*feature).front());
    return data;
}

}  // namespace Infrastructure
