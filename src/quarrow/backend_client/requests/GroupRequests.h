// Groups of players. Requests whose names begin with "GameServer" and those without an "Ex" or "Exclusive"
// partner use the game server's standard routes; the others the publisher's, which keep a player in one group
// at a time and know filters, experience and metadata. Metadata and filters are JSON objects: make them from
// text with VMRUtil::ConvertToJObject.
#pragma once

#include "engine/json/JsonValue.h"
#include "quarrow/backend_client/requests/Request.h"

namespace Velmora::Services::Requests::Http {

ENGINE_ENUM(ComparisonOperation, int32_t, Equal = 1, NotEqual = 2, GreaterOrEqual = 3, LessOrEqual = 4,
            Greater = 5, Less = 6);

// One condition of a search: a filter field, how to compare, and with what.
struct FilterQuery {
    int32_t id = 1;
    ComparisonOperation operation{};
    Engine::JsonValue value;
    static constexpr auto Fields() {
        return FieldList(Field("field", &FilterQuery::id), Field("comparison", &FilterQuery::operation),
                         Field("value", &FilterQuery::value));
    }
    std::string ToText() const;
};

// Each user once: a second mention would move them a second time.
using UserIds = std::set<std::string>;

// Members, and the state that they get.
struct MembersWithState {
    Model::GroupUserState state{};
    UserIds userIds;
    static constexpr auto Fields() {
        return FieldList(Field("state", &MembersWithState::state),
                         Field("user_ids", &MembersWithState::userIds));
    }
};

struct GroupId {
    std::string groupId;
    static constexpr auto Fields() { return FieldList(Field("id", &GroupId::groupId)); }
};

struct CreateGroupRequest : HttpSessionRequest<CreateGroupResponse> {
    struct Body {
        std::string name;
        Text description;
        Text avatarUrl;
        Text langTag;
        int32_t size = 100;
        std::optional<bool> open;
        std::optional<bool> exclusive;  // only for a player without a group
        Engine::JsonValue metadata;
        Engine::JsonValue filters;
        static constexpr auto Fields() {
            return FieldList(Field("name", &Body::name), Field("description", &Body::description),
                             Field("avatar_url", &Body::avatarUrl), Field("lang_tag", &Body::langTag),
                             Field("max_count", &Body::size), Field("open", &Body::open),
                             Field("exclusive", &Body::exclusive), Field("metadata", &Body::metadata),
                             Field("filters", &Body::filters));
        }
    };
    Body requestBody;

    static constexpr auto Parts() {
        using R = CreateGroupRequest;
        return RequestParts(Post("/api/{app}/v1/groups"),
                            Required("Name", [](const R& request) { return request.requestBody.name; }),
                            JsonBody(&R::requestBody));
    }
};

struct GetGroupsRequest : HttpSessionRequest<GetGroupsResponse> {
    Text name;
    Text subname;
    Text langTag;
    std::optional<int32_t> size;
    std::optional<bool> open;
    std::optional<bool> isFull;
    std::optional<bool> checkUsersGroups;
    std::optional<bool> shuffleGroups;
    std::optional<bool> hasFilters;
    std::optional<int32_t> limit;
    Text cursor;
    std::vector<FilterQuery> filters;
    std::vector<std::string> groupIds;

    static constexpr auto Parts() {
        using R = GetGroupsRequest;
        return RequestParts(Get("/api/{app}/v1/groups"), Query("name", &R::name),
                            Query("subname", &R::subname), Query("lang_tag", &R::langTag),
                            Query("size", &R::size), Query("open", &R::open), Query("is_full", &R::isFull),
                            Query("check_users_groups", &R::checkUsersGroups),
                            Query("shuffle_groups", &R::shuffleGroups), Query("has_filters", &R::hasFilters),
                            Query("limit", &R::limit), Query("cursor", &R::cursor),
                            Query("filter_fields", &R::filters), Query("group_ids", &R::groupIds));
    }
};

struct GetSuitableGroupsRequest : HttpSessionRequest<GetGroupsResponse> {
    Text name;
    std::vector<std::string> langTags;
    std::optional<int32_t> limit;
    Text cursor;
    std::vector<FilterQuery> filters;

    static constexpr auto Parts() {
        using R = GetSuitableGroupsRequest;
        return RequestParts(Get("/api/{app}/v1/groups/acceptable"), Query("name", &R::name),
                            Query("lang_tags", &R::langTags), Query("limit", &R::limit),
                            Query("cursor", &R::cursor), Query("filter_fields", &R::filters));
    }
};

struct GetUserGroupsRequest : HttpSessionRequest<GetUserGroupsResponse> {
    std::string id;  // the user's
    std::optional<int32_t> state;
    std::optional<int32_t> limit;
    Text cursor;

    static constexpr auto Parts() {
        using R = GetUserGroupsRequest;
        return RequestParts(Get("/api/{app}/v1/groups/list"), Query("id", &R::id), Query("state", &R::state),
                            Query("limit", &R::limit), Query("cursor", &R::cursor), Required("Id", &R::id));
    }
};

struct GetGroupUsersRequest : HttpSessionRequest<GetGroupUsersResponse> {
    std::string id;
    bool onlyMembers = false;
    std::optional<int32_t> state;
    int32_t limit = 0;
    Text cursor;

    static constexpr auto Parts() {
        using R = GetGroupUsersRequest;
        return RequestParts(Get("/api/{app}/v1/groups/{}/list"), Path("Id", &R::id),
                            Query("only_members", &R::onlyMembers), Query("state", &R::state),
                            Query("limit", &R::limit), Query("cursor", &R::cursor));
    }
};

struct AddGroupUsersExclusiveRequest : HttpSessionRequest<AddGroupUsersExclusiveResponse> {
    struct Body {
        std::vector<std::string> users;
        static constexpr auto Fields() { return FieldList(Field("user_ids", &Body::users)); }
    };
    std::string id;
    Body requestBody;

    static constexpr auto Parts() {
        using R = AddGroupUsersExclusiveRequest;
        return RequestParts(Post("/api/{app}/v1/groups/{}/add"), Path("Id", &R::id),
                            JsonBody(&R::requestBody));
    }
};

struct JoinGroupExclusiveRequest : HttpSessionRequest<> {
    std::string id;

    static constexpr auto Parts() {
        using R = JoinGroupExclusiveRequest;
        return RequestParts(Post("/api/{app}/v1/groups/{}/join"), Path("Id", &R::id));
    }
};

struct LeaveGroupExclusiveRequest : HttpSessionRequest<> {
    GroupId requestBody;

    static constexpr auto Parts() {
        using R = LeaveGroupExclusiveRequest;
        return RequestParts(
            Post("/api/{app}/v1/groups/leave"), JsonBody(&R::requestBody),
            Required("GroupId", [](const R& request) { return request.requestBody.groupId; }));
    }
};

struct ChangeUserGroupRequest : HttpSessionRequest<> {
    GroupId requestBody;

    static constexpr auto Parts() {
        using R = ChangeUserGroupRequest;
        return RequestParts(
            Post("/api/{app}/v1/groups/change"), JsonBody(&R::requestBody),
            Required("GroupId", [](const R& request) { return request.requestBody.groupId; }));
    }
};

struct PromoteGroupUsersRequest : HttpSessionRequest<> {
    std::string id;
    MembersWithState requestBody;

    static constexpr auto Parts() {
        using R = PromoteGroupUsersRequest;
        return RequestParts(Post("/api/{app}/v1/groups/{}/promote"), Path("Id", &R::id),
                            JsonBody(&R::requestBody));
    }
};

struct DemoteGroupUsersRequest : HttpSessionRequest<> {
    std::string id;
    MembersWithState requestBody;

    static constexpr auto Parts() {
        using R = DemoteGroupUsersRequest;
        return RequestParts(Post("/api/{app}/v1/groups/{}/demote"), Path("Id", &R::id),
                            JsonBody(&R::requestBody));
    }
};

struct TransferSuperadminRightsRequest : HttpSessionRequest<> {
    struct Body {
        std::string userId;
        static constexpr auto Fields() { return FieldList(Field("target", &Body::userId)); }
    };
    std::string id;
    Body requestBody;

    static constexpr auto Parts() {
        using R = TransferSuperadminRightsRequest;
        return RequestParts(Post("/api/{app}/v1/groups/{}/transfer"), Path("Id", &R::id),
                            Required("UserId", [](const R& request) { return request.requestBody.userId; }),
                            JsonBody(&R::requestBody));
    }
};

struct UpdateGroupExperienceRequest : HttpSessionRequest<> {
    struct Body {
        int32_t delta = 0;
        static constexpr auto Fields() { return FieldList(Field("delta", &Body::delta)); }
    };
    std::string id;
    Body requestBody;

    static constexpr auto Parts() {
        using R = UpdateGroupExperienceRequest;
        return RequestParts(Put("/api/{app}/v1/groups/{}/exp"), Path("Id", &R::id),
                            JsonBody(&R::requestBody));
    }
};

struct UpdateGroupExRequest : HttpSessionRequest<UpdateGroupExResponse> {
    struct Body {
        Text name;
        Text description;
        Text avatarUrl;
        Text langTag;
        std::optional<int32_t> size;
        std::optional<bool> open;
        Engine::JsonValue metadata;
        Engine::JsonValue filters;
        std::vector<int32_t> removeFilters;
        static constexpr auto Fields() {
            return FieldList(Field("name", &Body::name), Field("description", &Body::description),
                             Field("avatar_url", &Body::avatarUrl), Field("lang_tag", &Body::langTag),
                             Field("max_size", &Body::size), Field("open", &Body::open),
                             Field("metadata", &Body::metadata), Field("filters", &Body::filters),
                             Field("remove_filters", &Body::removeFilters, Engine::LeaveOutEmpty));
        }
    };
    std::string id;
    Body requestBody;

    static constexpr auto Parts() {
        using R = UpdateGroupExRequest;
        return RequestParts(Put("/api/{app}/v1/groups/{}"), Path("Id", &R::id), JsonBody(&R::requestBody));
    }
};

struct WriteGroupMetadataRequest : HttpSessionRequest<> {
    struct Body {
        Engine::JsonValue metadata;
        static constexpr auto Fields() { return FieldList(Field("metadata", &Body::metadata)); }
    };
    std::string id;
    Body requestBody;

    static constexpr auto Parts() {
        using R = WriteGroupMetadataRequest;
        return RequestParts(Put("/api/{app}/v1/groups/{}"), Path("Id", &R::id), JsonBody(&R::requestBody));
    }
};

struct GameServerCreateGroupRequest : HttpSessionRequest<CreateGroupResponse> {
    struct Body {
        std::string name;
        Text description;
        Text avatarUrl;
        Text langTag;
        int32_t size = 100;
        std::optional<bool> open;
        static constexpr auto Fields() {
            return FieldList(Field("name", &Body::name), Field("description", &Body::description),
                             Field("avatar_url", &Body::avatarUrl), Field("lang_tag", &Body::langTag),
                             Field("max_count", &Body::size), Field("open", &Body::open));
        }
    };
    Body requestBody;

    static constexpr auto Parts() {
        using R = GameServerCreateGroupRequest;
        return RequestParts(Post("/v2/group"),
                            Required("Name", [](const R& request) { return request.requestBody.name; }),
                            JsonBody(&R::requestBody));
    }
};

struct GameServerGetGroupsRequest : HttpSessionRequest<GetGroupsResponse> {
    Text name;
    Text langTag;
    std::optional<bool> open;
    std::optional<int32_t> members;
    std::optional<int32_t> limit;
    Text cursor;

    static constexpr auto Parts() {
        using R = GameServerGetGroupsRequest;
        return RequestParts(Get("/v2/group"), Query("name", &R::name), Query("lang_tag", &R::langTag),
                            Query("open", &R::open), Query("members", &R::members), Query("limit", &R::limit),
                            Query("cursor", &R::cursor));
    }
};

struct GameServerUpdateGroupRequest : HttpSessionRequest<> {
    struct Body {
        Text name;
        Text description;
        Text avatarUrl;
        Text langTag;
        std::optional<bool> open;
        static constexpr auto Fields() {
            return FieldList(Field("name", &Body::name), Field("description", &Body::description),
                             Field("avatar_url", &Body::avatarUrl), Field("lang_tag", &Body::langTag),
                             Field("open", &Body::open));
        }
    };
    std::string id;
    Body requestBody;

    static constexpr auto Parts() {
        using R = GameServerUpdateGroupRequest;
        return RequestParts(Put("/v2/group/{}"), Path("Id", &R::id), JsonBody(&R::requestBody));
    }
};

struct DeleteGroupRequest : HttpSessionRequest<> {
    std::string groupId;

    static constexpr auto Parts() {
        using R = DeleteGroupRequest;
        return RequestParts(Delete("/v2/group/{}"), Path("GroupId", &R::groupId));
    }
};

struct JoinGroupRequest : HttpSessionRequest<> {
    std::string id;

    static constexpr auto Parts() {
        using R = JoinGroupRequest;
        return RequestParts(Post("/v2/group/{}/join"), Path("Id", &R::id));
    }
};

struct LeaveGroupRequest : HttpSessionRequest<> {
    std::string groupId;

    static constexpr auto Parts() {
        using R = LeaveGroupRequest;
        return RequestParts(Post("/v2/group/{}/leave"), Path("GroupId", &R::groupId));
    }
};

struct AddGroupUsersRequest : HttpSessionRequest<> {
    std::string id;
    std::vector<std::string> users;

    static constexpr auto Parts() {
        using R = AddGroupUsersRequest;
        return RequestParts(Post("/v2/group/{}/add"), Path("Id", &R::id), Query("user_ids", &R::users));
    }
};

struct BanGroupUsersRequest : HttpSessionRequest<> {
    std::string id;
    std::vector<std::string> users;

    static constexpr auto Parts() {
        using R = BanGroupUsersRequest;
        return RequestParts(Post("/v2/group/{}/ban"), Path("Id", &R::id), Query("user_ids", &R::users));
    }
};

struct KickGroupUsersRequest : HttpSessionRequest<> {
    std::string id;
    std::vector<std::string> userIds;
    std::optional<bool> withMoreInfo;

    static constexpr auto Parts() {
        using R = KickGroupUsersRequest;
        return RequestParts(Post("/v2/group/{}/kick"), Path("Id", &R::id), Query("user_ids", &R::userIds),
                            Query("with_more_info", &R::withMoreInfo));
    }
};

struct GameServerKickGroupUsersRequest : HttpSessionRequest<> {
    std::string id;
    std::vector<std::string> userIds;

    static constexpr auto Parts() {
        using R = GameServerKickGroupUsersRequest;
        return RequestParts(Post("/v2/group/{}/kick"), Path("Id", &R::id), Query("user_ids", &R::userIds));
    }
};

struct GameServerPromoteGroupUsersRequest : HttpSessionRequest<> {
    std::string id;
    UserIds userIds;

    static constexpr auto Parts() {
        using R = GameServerPromoteGroupUsersRequest;
        return RequestParts(Post("/v2/group/{}/promote"), Path("Id", &R::id), Query("user_ids", &R::userIds));
    }
};

struct GameServerDemoteGroupUsersRequest : HttpSessionRequest<> {
    std::string id;
    UserIds userIds;

    static constexpr auto Parts() {
        using R = GameServerDemoteGroupUsersRequest;
        return RequestParts(Post("/v2/group/{}/demote"), Path("Id", &R::id), Query("user_ids", &R::userIds));
    }
};

struct GameServerGetGroupUsersRequest : HttpSessionRequest<GetGroupUsersResponse> {
    std::string id;
    std::optional<int32_t> state;
    int32_t limit = 0;
    Text cursor;

    static constexpr auto Parts() {
        using R = GameServerGetGroupUsersRequest;
        return RequestParts(Get("/v2/group/{}/user"), Path("Id", &R::id), Query("state", &R::state),
                            Query("limit", &R::limit), Query("cursor", &R::cursor));
    }
};

struct GameServerGetUserGroupsRequest : HttpSessionRequest<GetUserGroupsResponse> {
    std::string id;
    std::optional<int32_t> state;
    std::optional<int32_t> limit;
    Text cursor;

    static constexpr auto Parts() {
        using R = GameServerGetUserGroupsRequest;
        return RequestParts(Get("/v2/user/{}/group"), Path("Id", &R::id), Query("state", &R::state),
                            Query("limit", &R::limit), Query("cursor", &R::cursor));
    }
};

}  // namespace Velmora::Services::Requests::Http
