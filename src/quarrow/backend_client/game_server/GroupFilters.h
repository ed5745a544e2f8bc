// The numbered filter fields of groups, by which players find one that suits them. A group is made or changed
// with a GroupFiltersModifier and searched for with a GroupFiltersQuery:
//
//     GroupFiltersModifier filters;
//     filters.SetFilter(12);  // field 1
//     co_await CreateGroupExAsync(client, session,
//                                 {.requestBody = {.name = name, .filters = filters.GetFilters()}});
//
//     GroupFiltersQuery wanted;
//     wanted.SetFilter(ComparisonOperation::LessOrEqual, 20);
//     co_await ListGroupsExAsync(client, session, {.filters = wanted.Filters()});
//
// Nothing in the game uses this yet: it waits for teams.
#pragma once

#include <map>
#include <set>

#include "engine/json/Json.h"
#include "quarrow/backend_client/requests/GroupRequests.h"

namespace GameServer {

using Velmora::Services::Requests::Http::ComparisonOperation;

class GroupFiltersModifier {
public:
    static constexpr int Capacity = 5;  // the fields 0 to 4

    template <class T>
    void SetFilter(int id, const T& value) {
        removed_.erase(id);
        filters_[id] = Engine::ToJson(value);
    }
    void SetFilter(int value) { SetFilter(1, value); }
    // Takes the field away from the group.
    void ResetFilter(int id = 1);
    void ResetAllFilters();

    // An object with the fields' numbers as names.
    Engine::JsonValue GetFilters() const;
    std::vector<int32_t> GetRemovedFilters() const { return {removed_.begin(), removed_.end()}; }

private:
    std::map<int, std::string> filters_;  // JSON texts
    std::set<int32_t> removed_;
};

class GroupFiltersQuery {
public:
    using FilterQuery = Velmora::Services::Requests::Http::FilterQuery;

    // One condition a field: a later one takes the earlier one's place.
    template <class T>
    void SetFilter(int id, ComparisonOperation operation, const T& value) {
        filters_[id] = {id, operation, Engine::JsonValue::Parse(Engine::ToJson(value))};
    }
    void SetFilter(ComparisonOperation operation, int value) { SetFilter(1, operation, value); }

    std::vector<FilterQuery> Filters() const;

private:
    std::map<int, FilterQuery> filters_;
};

namespace GroupFiltersExtensions {
inline bool IsEmpty(const std::optional<Velmora::Services::Model::GroupFilterList>& filters) {
    return !filters || !filters->filter;
}
}  // namespace GroupFiltersExtensions

}  // namespace GameServer
