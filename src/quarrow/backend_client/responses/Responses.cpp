#include "quarrow/backend_client/responses/Responses.h"

#include "engine/base/Log.h"
#include "quarrow/backend_client/base/VMRUtil.h"
#include "quarrow/backend_client/responses/ParseResponse.h"

namespace Velmora::Services::Responses {

template <class T>
void HashedListResponse<T>::CalculateHash() {
    if (!this->result) return;
    // The list first: the elements' own hashes would change it.
    hash = VMRUtil::CalculateHash(Engine::ToJson(*this->result, Engine::JsonStyle::Plain));
    for (T& element : *this->result)
        element.hash = VMRUtil::CalculateHash(Engine::ToJson(element, Engine::JsonStyle::Plain));
}

void ResourceReqResponse::DeconstructMessage(const Engine::JsonStyle& style) {
    HttpResponseBase::DeconstructMessage(style);
    if (result && !result->details) result.reset();
}

template <class T>
void DetailedListResponse<T>::DeconstructMessage(const Engine::JsonStyle& style) {
    HttpResponseBase<std::vector<T>>::DeconstructMessage(style);
    if (this->result) std::erase_if(*this->result, [](const T& entry) { return !entry.details; });
}

template <>
std::optional<std::vector<Model::MailLetter>>
HttpResponseBase<std::vector<Model::MailLetter>>::GetParsedValue(const std::string& text,
                                                                 const Engine::JsonStyle& style) {
    const auto items = Engine::FromJson<std::optional<std::vector<Engine::JsonValue>>>(text, style);
    if (!items) return std::nullopt;
    std::vector<Model::MailLetter> letters;
    for (const Engine::JsonValue& item : *items) {
        try {
            letters.push_back(Engine::FromJson<Model::MailLetter>(item, style));
        } catch (const std::exception& error) {
            Engine::Log::Warning("[Backend] A letter of the mailbox can't be read and is left out: {}",
                                 error.what());
        }
    }
    return letters;
}

template class HttpResponseBase<Model::WebApiSession>;
template class HttpResponseBase<Model::UserCollection>;
template class HttpResponseBase<Model::User>;
template class HttpResponseBase<Model::Account>;
template class HttpResponseBase<std::vector<std::string>>;
template class HttpResponseBase<Model::UserTradeStats>;
template class HttpResponseBase<Model::UserPurchaseData>;
template class HttpResponseBase<Model::StorageObjectCollection>;
template class HttpResponseBase<Model::StorageObjectUpdateAcknowledgements>;
template class HttpResponseBase<Model::StorageKeysAmount>;
template class HttpResponseBase<Model::StorageDeclarationCollection>;
template class HttpResponseBase<Model::GetLeaderboardRecordsResult>;
template class HttpResponseBase<Model::LeaderboardRecord>;
template class HttpResponseBase<Model::LeaderboardState>;
template class HttpResponseBase<std::map<std::string, Model::LeaderboardReducedState>>;
template class HttpResponseBase<Model::GetLeaderboardsResult>;
template class HttpResponseBase<std::vector<Model::Leaderboard>>;
template class HttpResponseBase<std::vector<Model::MailLetter>>;
template class HashedListResponse<Model::MailLetter>;
template class HttpResponseBase<Model::FriendList>;
template class HttpResponseBase<Model::GetNotificationsResult>;
template class HttpResponseBase<Model::BuildChannelResult>;
template class HttpResponseBase<Model::GetChannelMessagesResult>;
template class HttpResponseBase<Model::Group>;
template class HttpResponseBase<Model::GetGroupsResult>;
template class HttpResponseBase<Model::GetGroupUsersResult>;
template class HttpResponseBase<Model::GetUserGroupsResult>;
template class HttpResponseBase<std::map<std::string, std::string>>;
template class HttpResponseBase<std::vector<Model::Offer>>;
template class HashedListResponse<Model::Offer>;
template class HttpResponseBase<std::vector<Model::Event>>;
template class HashedListResponse<Model::Event>;
template class HttpResponseBase<Model::Giveaway>;
template class HttpResponseBase<std::vector<Model::Giveaway>>;
template class DetailedListResponse<Model::Giveaway>;
template class HttpResponseBase<std::vector<Model::ResourceRequest>>;
template class DetailedListResponse<Model::ResourceRequest>;
template class HttpResponseBase<Model::ResourceRequest>;
template class HttpResponseBase<Model::ResourceRequestFulfillResult>;
template class HttpResponseBase<Model::TradeResourceResult>;
template class HttpResponseBase<Model::ServerInfo>;
template class HttpResponseBase<Model::ServiceHost>;
template class HttpResponseBase<Model::GroupLevelConfig>;
template class HttpResponseBase<Model::ResourceTradesConfig>;

}  // namespace Velmora::Services::Responses
