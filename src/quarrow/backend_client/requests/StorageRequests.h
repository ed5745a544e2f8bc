// JSON documents that the server keeps for a player, filed under a collection and a key.
#pragma once

#include "quarrow/backend_client/base/AppInfo.h"
#include "quarrow/backend_client/requests/Request.h"

namespace Velmora::Services::Requests::Http {

struct ObjectIds {
    std::vector<Model::StorageObjectIdentifier> objectIds;
    static constexpr auto Fields() { return FieldList(Field("object_ids", &ObjectIds::objectIds)); }
};

struct GetStorageObjectsRequest : HttpSessionRequest<GetStorageObjectsResponse> {
    ObjectIds requestBody;

    static constexpr auto Parts() {
        using R = GetStorageObjectsRequest;
        return RequestParts(Post("/v2/storage"), JsonBody(&R::requestBody));
    }
};

// Also tells the server who writes, as it was when the request was made.
struct WriteStorageObjectsRequest : HttpSessionRequest<WriteStorageObjectsResponse> {
    struct Body {
        std::vector<Model::StorageObjectUpdate> objects;
        static constexpr auto Fields() { return FieldList(Field("objects", &Body::objects)); }
    };
    std::string idfa = VelmoraAppInfo::Instance().Idfa();
    std::string deviceId = VelmoraAppInfo::Instance().DeviceId();
    std::string appKey = VelmoraAppInfo::Instance().AppKey();
    std::string buildVersion = VelmoraAppInfo::Instance().AppVersion();
    int32_t level = VelmoraAppInfo::Instance().GetLevel();
    int32_t pTime = VelmoraAppInfo::Instance().GetPlayingTime();
    Body requestBody;

    static constexpr auto Parts() {
        using R = WriteStorageObjectsRequest;
        return RequestParts(Put("/v2/storage"), Query("idfa", &R::idfa), Query("device_id", &R::deviceId),
                            Query("app_key", &R::appKey), Query("build_version", &R::buildVersion),
                            Query("level", &R::level), Query("ptime", &R::pTime), JsonBody(&R::requestBody));
    }
};

// Deletes everything but the objects listed.
struct DeleteAllStorageExceptRequest : HttpSessionRequest<> {
    struct Body {
        std::vector<Model::StorageObjectIdentifier> exceptions;
        static constexpr auto Fields() { return FieldList(Field("storages", &Body::exceptions)); }
    };
    Body requestBody;

    static constexpr auto Parts() {
        using R = DeleteAllStorageExceptRequest;
        return RequestParts(Delete("/api/{app}/v1/storage/except"), JsonBody(&R::requestBody));
    }
};

struct DeleteStorageObjectsRequest : HttpSessionRequest<> {
    ObjectIds requestBody;

    static constexpr auto Parts() {
        using R = DeleteStorageObjectsRequest;
        return RequestParts(Put("/v2/storage/delete"), JsonBody(&R::requestBody));
    }
};

struct GetStorageCollectionRequest : HttpSessionRequest<GetStorageObjectsResponse> {
    std::string collection;
    std::string userId;
    std::optional<int32_t> limit;
    std::string cursor;

    static constexpr auto Parts() {
        using R = GetStorageCollectionRequest;
        return RequestParts(Get("/v2/storage/{}"), Path("Collection", &R::collection),
                            Query("user_id", &R::userId), Query("limit", &R::limit),
                            Query("cursor", &R::cursor));
    }
};

struct GetUsersStorageCollectionRequest : HttpSessionRequest<GetStorageObjectsResponse> {
    std::string collection;
    std::string userId;
    std::optional<int32_t> limit;
    std::string cursor;

    static constexpr auto Parts() {
        using R = GetUsersStorageCollectionRequest;
        return RequestParts(Get("/v2/storage/{}/{}"), Path("Collection", &R::collection),
                            Path("UserId", &R::userId), Query("limit", &R::limit),
                            Query("cursor", &R::cursor));
    }
};

struct GetStorageKeysAmountRequest : HttpSessionRequest<GetStorageKeysAmountResponse> {
    static constexpr auto Parts() { return RequestParts(Get("/api/{app}/v1/storage/keys/amount")); }
};

struct GetUserStorageDeclarationsRequest : HttpSessionRequest<GetUserStorageDeclarationsResponse> {
    struct Body {
        Text cursor;
        int32_t limit = 0;
        static constexpr auto Fields() {
            return FieldList(Field("cursor", &Body::cursor), Field("limit", &Body::limit));
        }
    };
    Body requestBody;

    static constexpr auto Parts() {
        using R = GetUserStorageDeclarationsRequest;
        return RequestParts(Post("/api/{app}/v1/storage/keys"), JsonBody(&R::requestBody));
    }
};

}  // namespace Velmora::Services::Requests::Http
