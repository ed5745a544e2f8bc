/*
 * Collects group filters by field number and gives them out in ascending order, as one JSON object
 * for a group or as a list for a search.
 */
#include "quarrow/backend_client/game_server/GroupFilters.h"

namespace GameServer {

void GroupFiltersModifier::ResetFilter(int id) {
    filters_.erase(id);
    removed_.insert(id);
}

void GroupFiltersModifier::ResetAllFilters() {
    filters_.clear();
    // Marks fields 0 to 4 as removed, even those never set.
    for (int id = 0; id < Capacity; ++id) ResetFilter(id);
}

Engine::JsonValue GroupFiltersModifier::GetFilters() const {
    Engine::JsonWriter json;
    json.BeginObject();
    for (const auto& [id, value] : filters_) json.Name(std::to_string(id)).Raw(value);
    json.EndObject();
    return Engine::JsonValue::Parse(json.Take());
}

std::vector<GroupFiltersQuery::FilterQuery> GroupFiltersQuery::Filters() const {
    std::vector<FilterQuery> filters;
    for (const auto& [id, filter] : filters_) filters.push_back(filter);
    return filters;
}

}  // namespace GameServer
