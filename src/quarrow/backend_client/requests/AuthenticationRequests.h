// Opening, linking, refreshing and closing a player's session.
#pragma once

#include <variant>

#include "engine/base/Enum.h"
#include "quarrow/backend_client/requests/Request.h"

namespace Velmora::Services::Requests::Http {

// The value's name in small letters ends the paths of these requests.
ENGINE_ENUM(AuthenticationType, int32_t, Device = 0, Custom = 1, Email = 2, Apple = 3, Google = 4,
            GameCenter = 5, Steam = 6, Facebook = 7, FacebookInstantGame = 8);

using SessionVars = std::map<std::string, std::string>;

// Most kinds of identity are one text, which each calls by another name.
template <AuthenticationType Type>
struct TextAuthInfo {
    // The id, the token or the signed player info, depending on Type; Name() picks the key it is
    // sent under.
    std::string text;
    SessionVars vars;
    // Device and Custom give "id", FacebookInstantGame gives "signed_player_info", and the rest,
    // such as Steam, give "token". A new kind gets "token" unless it is named here.
    static constexpr std::string_view Name() {
        if (Type == AuthenticationType::Device || Type == AuthenticationType::Custom) return "id";
        return Type == AuthenticationType::FacebookInstantGame ? "signed_player_info" : "token";
    }
    static constexpr auto Fields() {
        // A Google token "abc" without vars becomes {"token":"abc"}, as empty vars are left out.
        return FieldList(Field(Name(), &TextAuthInfo::text),
                         Field("vars", &TextAuthInfo::vars, Engine::LeaveOutEmpty));
    }
};
using DeviceAuthInfo = TextAuthInfo<AuthenticationType::Device>;
using CustomAuthInfo = TextAuthInfo<AuthenticationType::Custom>;
using AppleAuthInfo = TextAuthInfo<AuthenticationType::Apple>;
using GoogleAuthInfo = TextAuthInfo<AuthenticationType::Google>;
using SteamAuthInfo = TextAuthInfo<AuthenticationType::Steam>;
using FacebookAuthInfo = TextAuthInfo<AuthenticationType::Facebook>;
using FacebookInstantGameAuthInfo = TextAuthInfo<AuthenticationType::FacebookInstantGame>;

// Email does not fit TextAuthInfo, since it needs two texts.
struct EmailAuthInfo {
    std::string email;
    std::string password;
    SessionVars vars;
    static constexpr auto Fields() {
        return FieldList(Field("email", &EmailAuthInfo::email), Field("password", &EmailAuthInfo::password),
                         Field("vars", &EmailAuthInfo::vars, Engine::LeaveOutEmpty));
    }
};
struct GameCenterAuthInfo {
    std::string bundleId;
    std::string playerId;
    std::string publicKeyUrl;
    std::string salt;
    std::string signature;
    // Kept as text, so it is written as a JSON string and not as a number.
    std::string timestampSeconds;
    SessionVars vars;
    static constexpr auto Fields() {
        return FieldList(Field("bundle_id", &GameCenterAuthInfo::bundleId),
                         Field("player_id", &GameCenterAuthInfo::playerId),
                         Field("public_key_url", &GameCenterAuthInfo::publicKeyUrl),
                         Field("salt", &GameCenterAuthInfo::salt),
                         Field("signature", &GameCenterAuthInfo::signature),
                         Field("timestamp_seconds", &GameCenterAuthInfo::timestampSeconds),
                         Field("vars", &GameCenterAuthInfo::vars, Engine::LeaveOutEmpty));
    }
};
// Who the player claims to be, in the order of AuthenticationType.
using AuthInfo =
    std::variant<DeviceAuthInfo, CustomAuthInfo, EmailAuthInfo, AppleAuthInfo, GoogleAuthInfo,
                 GameCenterAuthInfo, SteamAuthInfo, FacebookAuthInfo, FacebookInstantGameAuthInfo>;
// Gives the last part of the path: an EmailAuthInfo, at index 2 like AuthenticationType::Email,
// gives "email" and so /v2/account/authenticate/email. A new kind must therefore get the same
// place in the enum and in the variant.
std::string GetPathName(const AuthInfo& info);
// Gives the JSON of the alternative that is held, by its Fields(). The kind itself is not among
// those fields, so the server learns it from the path alone.
std::string ToBodyText(const AuthInfo& info);

// Built on HttpRequestBase and not on HttpSessionRequest, because there is no session yet. Its
// answer brings one.
struct AuthenticateRequest : HttpRequestBase<WebApiSessionResponse> {
    // A variant starts out with its first alternative, so a request left unset would log in as a
    // device with an empty id.
    AuthInfo authInfo;
    bool create = true;  // makes the account when there is none
    Text username;
    // Unset is a third state beside true and false, which leaves the choice to the server.
    std::optional<bool> sync;

    static constexpr auto Parts() {
        using R = AuthenticateRequest;
        // The {} is filled by the Path part below. Path and body are both worked out from
        // authInfo, so they cannot disagree about the kind.
        return RequestParts(Post("/v2/account/authenticate/{}"),
                            Path("AuthInfo", [](const R& request) { return GetPathName(request.authInfo); }),
                            Query("create", &R::create), Query("username", &R::username),
                            Query("sync", &R::sync),
                            TextBody([](const R& request) -> Text { return ToBodyText(request.authInfo); }),
                            RequestOption::LogsIn, RequestOption::HoldsCredentials);
    }
};

// Adds another identity to the account of the session. It therefore has no create or username,
// which matter only when logging in.
struct LinkRequest : HttpSessionRequest<> {
    AuthInfo authInfo;
    std::optional<bool> sync;

    static constexpr auto Parts() {
        using R = LinkRequest;
        return RequestParts(Post("/v2/account/link/{}"),
                            Path("AuthInfo", [](const R& request) { return GetPathName(request.authInfo); }),
                            Query("sync", &R::sync),
                            TextBody([](const R& request) -> Text { return ToBodyText(request.authInfo); }),
                            RequestOption::HoldsCredentials);
    }
};

// Sends the identity in full like LinkRequest, not just its kind.
struct UnlinkRequest : HttpSessionRequest<> {
    AuthInfo authInfo;

    static constexpr auto Parts() {
        using R = UnlinkRequest;
        return RequestParts(Post("/v2/account/unlink/{}"),
                            Path("AuthInfo", [](const R& request) { return GetPathName(request.authInfo); }),
                            TextBody([](const R& request) -> Text { return ToBodyText(request.authInfo); }),
                            RequestOption::HoldsCredentials);
    }
};

// Names the service by text instead of through AuthInfo, and sends no body.
struct ForceLinkRequest : HttpSessionRequest<ForceLinkResponse> {
    std::string serviceName;
    std::string serviceID;

    static constexpr auto Parts() {
        using R = ForceLinkRequest;
        // Both values are listed twice: Query sends them, and Required marks them as values that
        // have to be there. The two parts use different spellings, and those in Query are the ones
        // in the address.
        return RequestParts(Post("/api/{app}/v1/login/force_link"), Query("serviceName", &R::serviceName),
                            Query("serviceId", &R::serviceID), Required("ServiceName", &R::serviceName),
                            Required("ServiceID", &R::serviceID), RequestOption::HoldsCredentials);
    }
};

// Authorised with the session that it ends, which need not be the present one.
struct LogoutRequest : HttpRequestBase<> {
    // Both tokens of the session to be ended. The token is used twice, here and in the header.
    struct Body {
        Text refreshToken;
        Text token;
        static constexpr auto Fields() {
            return FieldList(Field("refresh_token", &Body::refreshToken), Field("token", &Body::token));
        }
    };
    Body requestBody;

    static constexpr auto Parts() {
        using R = LogoutRequest;
        // The header is made from the body's token, so a token "abc" gives "Bearer abc". A session
        // request would be tied to the session in use instead. With no token set, nothing follows
        // "Bearer ", so the caller must fill it in.
        return RequestParts(
            Post("/v2/session/logout"),
            Header("Authorization",
                   [](const R& request) { return "Bearer " + request.requestBody.token.value_or(""); }),
            JsonBody(&R::requestBody), RequestOption::HoldsCredentials);
    }
};

// Needs no session of its own, as the refresh token in the body stands for the player. The answer
// is of the same type as that of AuthenticateRequest.
struct RefreshSessionRequest : HttpRequestBase<WebApiSessionResponse> {
    struct Body {
        // A plain number, where 0 is Device in AuthenticationType. A session opened in another way
        // has to set it, for example 6 for Steam.
        int32_t authenticationType = 0;
        Text token;  // the refresh token
        SessionVars vars;
        static constexpr auto Fields() {
            // This key is written with capitals, unlike the others in these bodies, and has to
            // stay so to reach the server under the name it is sent by now.
            return FieldList(Field("AuthenticationType", &Body::authenticationType),
                             Field("token", &Body::token), Field("vars", &Body::vars, Engine::LeaveOutEmpty));
        }
    };
    Body requestBody;

    static constexpr auto Parts() {
        using R = RefreshSessionRequest;
        // Marked as a login like AuthenticateRequest, since its answer carries a session too.
        return RequestParts(Post("/v2/account/session/refresh"), JsonBody(&R::requestBody),
                            RequestOption::LogsIn, RequestOption::HoldsCredentials);
    }
};

}  // namespace Velmora::Services::Requests::Http
