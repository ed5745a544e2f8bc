// What a table needs beyond the single values of its rows, for its ReplaceData. A row that can't stay is left
// out, and the log names it; a table that can't do without it throws, and keeps its data.
#pragma once

#include <algorithm>
#include <string>
#include <string_view>
#include <vector>

#include "engine/json/Json.h"

namespace Infrastructure {

// The new data of a feature's table. Its first list, `feature`, holds one row: the switch of the feature, and
// what else is said of it once.
//
//     auto data = ReadFeatureTable(json, configData_, &SeasonPassDataConfig::featureData);
//
// A text with nothing but that row changes only what the row names, and everything else stays. So to stop a
// feature in a hurry, publish {"featureData": [{"en": false}]}, and later {"featureData": [{"en": true}]}.
template <class Data, class Feature>
Data ReadFeatureTable(std::string_view json, const Data& before, std::vector<Feature> Data::* feature) {
    const Engine::JsonValue text = Engine::JsonValue::Parse(json);
    Data data = Engine::FromJson<Data>(text);
    if ((data.*feature).empty())
        throw std::invalid_argument(
            "the row with the feature's switch is missing; add it, as in the shipped table");
    if (text.Size() > 1 || (before.*feature).empty()) return data;
    data = before;
    const Engine::TableReading again;  // what doesn't fit was told the first time
    Engine::PopulateJson((*text.begin())[0], (data.*feature).front());
    return data;
}

// The same for a feature that can't run with every table: `check` throws the reason. A table that switches
// the feature off, by the row's `isOn`, always counts; when the check fails, its lists stay as they were.
template <class Data, class Feature, class Check>
Data ReadFeatureTable(std::string_view json, const Data& before, std::vector<Feature> Data::* feature,
                      bool Feature::* isOn, Check check) {
    Data data = ReadFeatureTable(json, before, feature);
    try {
        check(data);
    } catch (const std::invalid_argument&) {
        Feature row = (data.*feature).front();
        if (row.*isOn) throw;
        data = before;
        (data.*feature) = {std::move(row)};
    }
    return data;
}

// For rows that the game always needs: those that a new table lacks stay as they were.
template <class Row, class Key>
void KeepRows(std::vector<Row>& rows, const std::vector<Row>& before, Key Row::* key) {
    for (const Row& row : before) {
        if (std::ranges::find(rows, row.*key, key) == rows.end()) rows.push_back(row);
    }
}

// Leaves out the rows for which `reasonOf` gives a reason. `list` is its name in the table.
template <class Row, class ReasonOf>
void LeaveOutRows(std::vector<Row>& rows, std::string_view list, ReasonOf reasonOf) {
    std::erase_if(rows, [&](const Row& row) {
        std::string reason = reasonOf(row);
        if (auto* table = Engine::TableReading::Current(); table && !reason.empty())
            table->Refuse({}, Engine::JsonError(std::string(list), reason));
        return !reason.empty();
    });
}

}  // namespace Infrastructure
