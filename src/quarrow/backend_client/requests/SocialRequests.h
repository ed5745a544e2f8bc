// Friends, notifications, and chat channels over HTTP.
#pragma once

#include "quarrow/backend_client/requests/Request.h"

namespace Velmora::Services::Requests::Http {

struct AddFriendsRequest : HttpSessionRequest<> {
    std::vector<std::string> ids;
    std::vector<std::string> usernames;

    static constexpr auto Parts() {
        using R = AddFriendsRequest;
        return RequestParts(Post("/v2/friend"), Query("ids", &R::ids), Query("usernames", &R::usernames));
    }
};

struct BlockFriendsRequest : HttpSessionRequest<> {
    std::vector<std::string> ids;
    std::vector<std::string> usernames;

    static constexpr auto Parts() {
        using R = BlockFriendsRequest;
        return RequestParts(Post("/v2/friend/block"), Query("ids", &R::ids),
                            Query("usernames", &R::usernames));
    }
};

struct DeleteFriendsRequest : HttpSessionRequest<> {
    std::vector<std::string> ids;
    std::vector<std::string> usernames;

    static constexpr auto Parts() {
        using R = DeleteFriendsRequest;
        return RequestParts(Delete("/v2/friend"), Query("ids", &R::ids), Query("usernames", &R::usernames));
    }
};

struct GetFriendsRequest : HttpSessionRequest<GetFriendsResponse> {
    std::optional<int32_t> state;
    int32_t limit = 0;
    Text cursor;

    static constexpr auto Parts() {
        using R = GetFriendsRequest;
        return RequestParts(Get("/v2/friend"), Query("state", &R::state), Query("limit", &R::limit),
                            Query("cursor", &R::cursor));
    }
};

struct GetNotificationsRequest : HttpSessionRequest<GetNotificationsResponse> {
    std::optional<int32_t> limit;
    Text cacheableCursor;

    static constexpr auto Parts() {
        using R = GetNotificationsRequest;
        return RequestParts(Get("/v2/notification"), Query("limit", &R::limit),
                            Query("cacheable_cursor", &R::cacheableCursor));
    }
};

struct DeleteNotificationsRequest : HttpSessionRequest<> {
    std::vector<std::string> ids;

    static constexpr auto Parts() {
        using R = DeleteNotificationsRequest;
        return RequestParts(Delete("/v2/notification"), Query("ids", &R::ids));
    }
};

struct BuildChannelRequest : HttpSessionRequest<BuildChannelResponse> {
    struct Body {
        std::string target;
        int32_t channelType = 0;  // 1 room, 2 direct message, 3 group
        static constexpr auto Fields() {
            return FieldList(Field("target", &Body::target), Field("channel_type", &Body::channelType));
        }
    };
    Body requestBody;

    static constexpr auto Parts() {
        using R = BuildChannelRequest;
        return RequestParts(Post("/api/{app}/v1/channel/build"),
                            Required("Target", [](const R& request) { return request.requestBody.target; }),
                            JsonBody(&R::requestBody));
    }
};

struct GetChannelMessagesRequest : HttpSessionRequest<GetChannelMessagesResponse> {
    std::string channelId;
    std::optional<int32_t> limit;
    std::optional<bool> forward;
    Text cursor;

    static constexpr auto Parts() {
        using R = GetChannelMessagesRequest;
        return RequestParts(Get("/v2/channel/{}"), Path("ChannelId", &R::channelId),
                            Query("limit", &R::limit), Query("forward", &R::forward),
                            Query("cursor", &R::cursor));
    }
};

struct DeleteChannelMessageRequest : HttpSessionRequest<> {
    struct Body {
        std::string messageId;
        std::optional<bool> persistent;
        static constexpr auto Fields() {
            return FieldList(Field("message_id", &Body::messageId), Field("persistent", &Body::persistent));
        }
    };
    std::string channelId;
    Body requestBody;

    static constexpr auto Parts() {
        using R = DeleteChannelMessageRequest;
        return RequestParts(Delete("/api/{app}/v1/channel/{}/message"), Path("ChannelId", &R::channelId),
                            JsonBody(&R::requestBody));
    }
};

}  // namespace Velmora::Services::Requests::Http
