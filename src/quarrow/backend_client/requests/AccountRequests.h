// The player's own account, and other players.
#pragma once

#include "quarrow/backend_client/requests/Request.h"

namespace Velmora::Services::Requests::Http {

// Looks players up by three kinds of name, which can be mixed in one request. Each list goes out
// under its own query name.
struct GetUsersRequest : HttpSessionRequest<GetUsersResponse> {
    std::vector<std::string> ids;
    std::vector<std::string> usernames;
    std::vector<std::string> facebookIDs;

    static constexpr auto Parts() {
        using R = GetUsersRequest;
        return RequestParts(Get("/v2/user"), Query("ids", &R::ids), Query("usernames", &R::usernames),
                            Query("facebook_ids", &R::facebookIDs));
    }
};

// Changes what the body names and leaves the rest.
struct UpdateCurrentAccountExRequest : HttpSessionRequest<UpdateCurrentAccountExResponse> {
    struct Body {
        // Text is an optional string, so a field that was never set differs from one set to an
        // empty text.
        Text avatarUrl;
        Text displayName;
        Text langTag;
        Text location;
        Text timezone;
        Text username;
        // Optional for the same reason: 0 is a rating that can be sent, and must not be confused
        // with leaving the rating alone.
        std::optional<int64_t> rating;
        std::optional<int64_t> level;
        static constexpr auto Fields() {
            return FieldList(Field("avatar_url", &Body::avatarUrl), Field("display_name", &Body::displayName),
                             Field("lang_tag", &Body::langTag), Field("location", &Body::location),
                             Field("timezone", &Body::timezone), Field("username", &Body::username),
                             Field("rating", &Body::rating), Field("level", &Body::level));
        }
    };
    Body requestBody;

    static constexpr auto Parts() {
        using R = UpdateCurrentAccountExRequest;
        // No part of this request supplies {app}, so the code that sends it has to fill it in.
        return RequestParts(Put("/api/{app}/v1/user/profile"), JsonBody(&R::requestBody));
    }
};

// Carries the same six texts as the request above but goes to another path, has no rating or
// level, and declares no answer type of its own.
struct UpdateCurrentAccountRequest : HttpSessionRequest<> {
    struct Body {
        Text avatarUrl;
        Text displayName;
        Text langTag;
        Text location;
        Text timezone;
        Text username;
        static constexpr auto Fields() {
            return FieldList(Field("avatar_url", &Body::avatarUrl), Field("display_name", &Body::displayName),
                             Field("lang_tag", &Body::langTag), Field("location", &Body::location),
                             Field("timezone", &Body::timezone), Field("username", &Body::username));
        }
    };
    Body requestBody;

    static constexpr auto Parts() {
        using R = UpdateCurrentAccountRequest;
        return RequestParts(Put("/v2/account"), JsonBody(&R::requestBody));
    }
};

// Sends a change and not the new rating: a delta of 5 goes out as {"delta":5}. To set a rating
// outright there is UpdateCurrentAccountExRequest.
struct UpdateCurrentUserRatingRequest : HttpSessionRequest<> {
    struct Body {
        int64_t delta = 0;
        static constexpr auto Fields() { return FieldList(Field("delta", &Body::delta)); }
    };
    Body requestBody;

    static constexpr auto Parts() {
        using R = UpdateCurrentUserRatingRequest;
        return RequestParts(Put("/api/{app}/v1/user/profile/rating"), JsonBody(&R::requestBody));
    }
};

// Shares its answer type with GetCurrentAccountRequest below, but asks another path and is not
// limited to development.
struct GameServerGetAccountRequest : HttpSessionRequest<GetCurrentAccountResponse> {
    static constexpr auto Parts() {
        return RequestParts(Get("/v2/account"), RequestOption::HoldsCredentials);
    }
};

struct GetCurrentAccountRequest : HttpSessionRequest<GetCurrentAccountResponse> {
    static constexpr auto Parts() {
        return RequestParts(Get("/api/{app}/v1/account"), RequestOption::HoldsCredentials,
                            RequestOption::DevOnly);
    }
};

// Takes no id: the session alone decides whose account is deleted, so the right player must be
// logged in when it is sent.
struct DeleteCurrentAccountRequest : HttpSessionRequest<> {
    static constexpr auto Parts() { return RequestParts(Delete("/v2/account")); }
};

// The body of both blocking and unblocking, so the same value can undo what it did. Players may be
// given by id, by username or by both.
struct UsersToBlock {
    std::vector<std::string> ids;
    std::vector<std::string> usernames;
    static constexpr auto Fields() {
        // An empty list is left out: with only the id "a" the body is {"ids":["a"]}, and with
        // nothing set it is {}.
        return FieldList(Field("ids", &UsersToBlock::ids, Engine::LeaveOutEmpty),
                         Field("usernames", &UsersToBlock::usernames, Engine::LeaveOutEmpty));
    }
};

struct BlockUsersRequest : HttpSessionRequest<> {
    UsersToBlock requestBody;

    static constexpr auto Parts() {
        using R = BlockUsersRequest;
        return RequestParts(Post("/api/{app}/v1/users/block"), JsonBody(&R::requestBody));
    }
};

struct UnblockUsersRequest : HttpSessionRequest<> {
    UsersToBlock requestBody;

    static constexpr auto Parts() {
        using R = UnblockUsersRequest;
        return RequestParts(Post("/api/{app}/v1/users/unblock"), JsonBody(&R::requestBody));
    }
};

// Like the two requests below it, this has no parameters, as the session says which player is
// meant.
struct GetBlockedUserIdsRequest : HttpSessionRequest<GetBlockedUserIdsResponse> {
    static constexpr auto Parts() { return RequestParts(Get("/api/{app}/v1/users/block/list")); }
};

struct GetCurrentUserTradeStatsRequest : HttpSessionRequest<GetCurrentUserTradeStatsResponse> {
    static constexpr auto Parts() { return RequestParts(Get("/api/{app}/v1/trade/resources/info")); }
};

struct GetUserPurchaseDataRequest : HttpSessionRequest<GetUserPurchaseDataResponse> {
    static constexpr auto Parts() { return RequestParts(Get("/api/{app}/v1/user/money")); }
};

// Shares its path with WriteUserMetadataRequest and differs by the verb. PATCH merges the given
// keys into what is stored and has an answer to read, while PUT replaces the whole.
struct MergeUserMetadataRequest : HttpSessionRequest<MergeUserMetadataResponse> {
    // Goes out as the body just as it stands, not as a string inside another object, so the caller
    // must supply valid JSON.
    Text metadata;  // JSON text

    static constexpr auto Parts() {
        using R = MergeUserMetadataRequest;
        return RequestParts(Patch("/api/{app}/v1/user"), TextBody(&R::metadata));
    }
};

struct WriteUserMetadataRequest : HttpSessionRequest<> {
    Text metadata;  // JSON text

    static constexpr auto Parts() {
        using R = WriteUserMetadataRequest;
        return RequestParts(Put("/api/{app}/v1/user"), TextBody(&R::metadata));
    }
};

// An arbitrary call, for development: its verb and path are set on the request (customMethod, customPath).
template <class Response = HttpResponseBase<>>
struct CustomHttpSessionRequest : HttpSessionRequest<Response> {
    // A list of pairs instead of a map keeps the order and lets a name occur more than once.
    std::vector<std::pair<std::string, std::string>> query;
    Text body;  // JSON text

    static constexpr auto Parts() {
        using R = CustomHttpSessionRequest;
        // The query part has an empty name because each pair brings its own. No verb or path is
        // listed, unlike in the other requests here. As the body and query can hold anything, the
        // request is marked as holding credentials.
        return RequestParts(TextBody(&R::body), Query("", &R::query), RequestOption::DevOnly,
                            RequestOption::HoldsCredentials);
    }
};

}  // namespace Velmora::Services::Requests::Http
