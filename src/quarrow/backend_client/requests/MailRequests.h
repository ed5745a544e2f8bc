// The mailbox of reward letters.
#pragma once

#include "quarrow/backend_client/requests/Request.h"

namespace Velmora::Services::Requests::Http {

struct LetterIds {
    std::vector<std::string> ids;
    static constexpr auto Fields() { return FieldList(Field("ids", &LetterIds::ids)); }
};

struct GetMailRequest : HttpSessionRequest<GetMailResponse> {
    std::vector<int32_t> versions;  // content versions that the caller understands
    std::optional<bool> forceLocale;

    static constexpr auto Parts() {
        using R = GetMailRequest;
        return RequestParts(Get("/api/{app}/v1/mails/list"), Query("versions", &R::versions),
                            Query("force_locale", &R::forceLocale));
    }
};

struct ClaimLettersRequest : HttpSessionRequest<> {
    LetterIds requestBody;

    static constexpr auto Parts() {
        using R = ClaimLettersRequest;
        return RequestParts(Put("/api/{app}/v1/mails/claimed"), JsonBody(&R::requestBody));
    }
};

struct DeleteLettersRequest : HttpSessionRequest<> {
    LetterIds requestBody;

    static constexpr auto Parts() {
        using R = DeleteLettersRequest;
        return RequestParts(Delete("/api/{app}/v1/mails"), JsonBody(&R::requestBody));
    }
};

struct ReadLettersRequest : HttpSessionRequest<> {
    LetterIds requestBody;

    static constexpr auto Parts() {
        using R = ReadLettersRequest;
        return RequestParts(Put("/api/{app}/v1/mails/read"), JsonBody(&R::requestBody));
    }
};

struct DevResetLettersRequest : HttpSessionRequest<> {
    static constexpr auto Parts() { return RequestParts(Get("/api/{app}/v1/mails/reset")); }
};

}  // namespace Velmora::Services::Requests::Http
