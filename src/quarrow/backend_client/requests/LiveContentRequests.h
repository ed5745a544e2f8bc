// Live content: offers, events, giveaways, requests for help, trades, and free-form configurations.
#pragma once

#include "quarrow/backend_client/base/AppInfo.h"
#include "quarrow/backend_client/requests/Request.h"

namespace Velmora::Services::Requests::Http {

struct GenerateOffersRequest : HttpSessionRequest<GenerateOffersResponse> {
    std::vector<int32_t> versions;
    std::string deviceId = VelmoraAppInfo::Instance().DeviceId();
    std::string idfa = VelmoraAppInfo::Instance().Idfa();
    Text abGroup;

    static constexpr auto Parts() {
        using R = GenerateOffersRequest;
        return RequestParts(Get("/api/{app}/v1/offers/generate"), Query("version", &R::versions),
                            Query("deviceId", &R::deviceId), Query("idfa", &R::idfa),
                            Query("abGroup", &R::abGroup));
    }
};

struct GenerateEventsRequest : HttpSessionRequest<GenerateEventsResponse> {
    std::vector<int32_t> versions;
    Text abGroup;

    static constexpr auto Parts() {
        using R = GenerateEventsRequest;
        return RequestParts(Get("/api/{app}/v1/events/generate"), Query("version", &R::versions),
                            Query("abGroup", &R::abGroup));
    }
};

struct ResetDevOffersRequest : HttpSessionRequest<> {
    static constexpr auto Parts() { return RequestParts(Get("/api/{app}/v1/offers/reset")); }
};

struct ResetUserEventsRequest : HttpSessionRequest<> {
    static constexpr auto Parts() { return RequestParts(Delete("/api/{app}/v1/user_events")); }
};

struct CreateGiveawayRequest : HttpSessionRequest<CreateGiveawayResponse> {
    struct Body {
        std::string reward;  // JSON text
        int64_t itemCount = 0;
        Text transactionId;  // these three only for what was bought
        Text productId;
        Text token;
        static constexpr auto Fields() {
            return FieldList(Field("reward", &Body::reward), Field("item_count", &Body::itemCount),
                             Field("transaction_id", &Body::transactionId),
                             Field("product_id", &Body::productId), Field("token", &Body::token));
        }
    };
    std::string groupId;
    Body requestBody;

    static constexpr auto Parts() {
        using R = CreateGiveawayRequest;
        return RequestParts(Post("/api/{app}/v1/groups/{}/giveaways_resources/give"), FreePath(&R::groupId),
                            JsonBody(&R::requestBody), RequestOption::HoldsCredentials);
    }
};

struct ClaimGiveawayRequest : HttpSessionRequest<> {
    struct Body {
        std::string messageId;
        std::string userId;
        static constexpr auto Fields() {
            return FieldList(Field("message_id", &Body::messageId), Field("user_id", &Body::userId));
        }
    };
    std::string groupId;
    Body requestBody;

    static constexpr auto Parts() {
        using R = ClaimGiveawayRequest;
        return RequestParts(
            Post("/api/{app}/v1/groups/{}/giveaways_resources/claim"), FreePath(&R::groupId),
            Required("MessageId", [](const R& request) { return request.requestBody.messageId; }),
            Required("UserId", [](const R& request) { return request.requestBody.userId; }),
            JsonBody(&R::requestBody));
    }
};

struct GetGroupGiveawaysRequest : HttpSessionRequest<GetGroupGiveawaysResponse> {
    std::string groupId;

    static constexpr auto Parts() {
        using R = GetGroupGiveawaysRequest;
        return RequestParts(Get("/api/{app}/v1/groups/{}/giveaways_resources/active"), FreePath(&R::groupId));
    }
};

struct CreateResourceReqRequest : HttpSessionRequest<CreateResourceReqResponse> {
    struct Body {
        std::string channelId;
        std::string itemKey;
        static constexpr auto Fields() {
            return FieldList(Field("channelId", &Body::channelId), Field("itemKey", &Body::itemKey));
        }
    };
    Body requestBody;

    static constexpr auto Parts() {
        using R = CreateResourceReqRequest;
        return RequestParts(
            Post("/api/{app}/v1/lives/request"),
            Required("ChannelId", [](const R& request) { return request.requestBody.channelId; }),
            Required("ItemKey", [](const R& request) { return request.requestBody.itemKey; }),
            JsonBody(&R::requestBody));
    }
};

struct FulfillResourceReqRequest : HttpSessionRequest<FulfillResourceReqResponse> {
    struct Body {
        std::string channelId;
        std::string itemKey;
        int32_t amount = 0;
        std::string recipientUserId;
        static constexpr auto Fields() {
            return FieldList(Field("channelId", &Body::channelId), Field("itemKey", &Body::itemKey),
                             Field("itemCount", &Body::amount), Field("userId", &Body::recipientUserId));
        }
    };
    Body requestBody;

    void ValidateRequest() const;
    static constexpr auto Parts() {
        using R = FulfillResourceReqRequest;
        return RequestParts(
            Post("/api/{app}/v1/lives/response"),
            Required("ChannelId", [](const R& request) { return request.requestBody.channelId; }),
            Required("ItemKey", [](const R& request) { return request.requestBody.itemKey; }),
            Required("RecipientUserId", [](const R& request) { return request.requestBody.recipientUserId; }),
            JsonBody(&R::requestBody));
    }
};

struct GetResourceReqRequest : HttpSessionRequest<GetResourceReqResponse> {
    static constexpr auto Parts() { return RequestParts(Get("/api/{app}/v1/lives")); }
};

struct GetGroupResourceReqRequest : HttpSessionRequest<GetGroupResourceReqResponse> {
    std::string groupId;

    static constexpr auto Parts() {
        using R = GetGroupResourceReqRequest;
        return RequestParts(Get("/api/{app}/v1/groups/{}/request_resources/active"), FreePath(&R::groupId));
    }
};

struct RemoveResourceReqRequest : HttpSessionRequest<> {
    static constexpr auto Parts() { return RequestParts(Post("/api/{app}/v1/lives/remove")); }
};

struct TradeResourceRequest : HttpSessionRequest<TradeResourceResponse> {
    struct Body {
        int64_t itemId = 0;
        int64_t itemCount = 0;
        int32_t tradeType = 0;
        static constexpr auto Fields() {
            return FieldList(Field("entity", &Body::itemId), Field("quantity", &Body::itemCount),
                             Field("type", &Body::tradeType));
        }
    };
    Body requestBody;

    static constexpr auto Parts() {
        using R = TradeResourceRequest;
        return RequestParts(Post("/api/{app}/v1/trade/resources"), JsonBody(&R::requestBody));
    }
};

struct TradeResourceResetLimitRequest : HttpSessionRequest<> {
    static constexpr auto Parts() { return RequestParts(Post("/api/{app}/v1/trade/resources/reset_limit")); }
};

struct GetServerInfoRequest : HttpRequestBase<GetServerInfoResponse> {
    static constexpr auto Parts() { return RequestParts(Get("/api/{app}/v1/version")); }
};

struct GetServiceHostRequest : HttpSessionRequest<GetServiceHostResponse> {
    std::string serviceName;
    std::optional<int32_t> battlerNum;

    void ValidateRequest() const;
    static constexpr auto Parts() {
        using R = GetServiceHostRequest;
        return RequestParts(Get("/api/{app}/v1/{}/host"), FreePath(&R::serviceName),
                            Query("battler_num", &R::battlerNum));
    }
};

struct GetGroupLevelConfigRequest : HttpSessionRequest<GetGroupLevelConfigResponse> {
    static constexpr auto Parts() { return RequestParts(Get("/api/{app}/v1/static/group/levels")); }
};

struct GetResourceTradesConfigRequest : HttpSessionRequest<GetResourceTradesConfigResponse> {
    static constexpr auto Parts() { return RequestParts(Get("/api/{app}/v1/static/trades")); }
};

// The configuration as JSON text, or read as the caller's own type.
template <class Response = GetCustomGameConfigResponse<std::string>>
struct GetCustomGameConfigRequest : HttpRequestBase<Response> {
    std::string id;

    static constexpr auto Parts() {
        return RequestParts(Get("/api/{app}/v1/game_custom_configs/{}"),
                            Path("ID", &GetCustomGameConfigRequest::id));
    }
};

}  // namespace Velmora::Services::Requests::Http
