// Leaderboards: joining, scoring, and reading the order of the players.
#pragma once

#include "quarrow/backend_client/requests/Request.h"

namespace Velmora::Services::Requests::Http {

struct GetLeaderboardRecordsAroundOwnerRequest : HttpSessionRequest<GetLeaderboardRecordsResponse> {
    std::string leaderboardId;
    std::string userId;
    Text expiry;  // Unix seconds: the generation that ended then
    std::optional<int32_t> limit;
    std::string cursor;

    static constexpr auto Parts() {
        using R = GetLeaderboardRecordsAroundOwnerRequest;
        return RequestParts(Get("/v2/leaderboard/{}/owner/{}"), Path("LeaderboardId", &R::leaderboardId),
                            Path("UserId", &R::userId), Query("expiry", &R::expiry),
                            Query("limit", &R::limit), Query("cursor", &R::cursor));
    }
};

struct GetLeaderboardRecordsRequest : HttpSessionRequest<GetLeaderboardRecordsResponse> {
    std::string leaderboardId;
    std::vector<std::string> ownerIDs;
    Text expiry;
    std::optional<int32_t> limit;
    std::string cursor;

    static constexpr auto Parts() {
        using R = GetLeaderboardRecordsRequest;
        return RequestParts(Get("/v2/leaderboard/{}"), Path("LeaderboardId", &R::leaderboardId),
                            Query("owner_ids", &R::ownerIDs), Query("expiry", &R::expiry),
                            Query("limit", &R::limit), Query("cursor", &R::cursor));
    }
};

struct GetLeaderboardRecordsLastHistoryRequest : HttpSessionRequest<GetLeaderboardRecordsResponse> {
    std::string leaderboardId;
    std::optional<int32_t> limit;
    std::string cursor;

    static constexpr auto Parts() {
        using R = GetLeaderboardRecordsLastHistoryRequest;
        return RequestParts(Get("/api/{app}/v1/leaderboards/{}/last_rotation_for_owner"),
                            Path("LeaderboardId", &R::leaderboardId), Query("limit", &R::limit),
                            Query("cursor", &R::cursor));
    }
};

struct WriteLeaderboardRecordRequest : HttpSessionRequest<WriteLeaderboardRecordResponse> {
    std::string leaderboardId;
    Model::LeaderboardRecordUpdate update;

    static constexpr auto Parts() {
        using R = WriteLeaderboardRecordRequest;
        return RequestParts(Post("/v2/leaderboard/{}"), Path("LeaderboardId", &R::leaderboardId),
                            JsonBody(&R::update));
    }
};

struct JoinLeaderboardRequest : HttpSessionRequest<> {
    std::string leaderboardName;
    Text customBodyJson;

    static constexpr auto Parts() {
        using R = JoinLeaderboardRequest;
        return RequestParts(Post("/api/{app}/v1/leaderboards/{}/join"),
                            Path("LeaderboardName", &R::leaderboardName), TextBody(&R::customBodyJson));
    }
};

struct GetLeaderboardStateRequest : HttpSessionRequest<GetLeaderboardStateResponse> {
    std::string leaderboardName;

    static constexpr auto Parts() {
        using R = GetLeaderboardStateRequest;
        return RequestParts(Get("/api/{app}/v1/leaderboards/{}/owner_state"),
                            PathOrError("LeaderboardName", &R::leaderboardName));
    }
};

struct GetLeaderboardStatesListRequest : HttpSessionRequest<GetLeaderboardStatesListResponse> {
    static constexpr auto Parts() {
        return RequestParts(Get("/api/{app}/v1/leaderboards/boards_owner_status"));
    }
};

struct GetLeaderboardsRequest : HttpSessionRequest<GetLeaderboardsResponse> {
    static constexpr auto Parts() {
        return RequestParts(Get("/api/{app}/v1/static/leaderboards"), RequestOption::StaticCache);
    }
};

}  // namespace Velmora::Services::Requests::Http
