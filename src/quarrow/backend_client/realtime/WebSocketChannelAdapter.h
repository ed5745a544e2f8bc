// The server sends its own news as chat messages with a code. The adapter turns a channel's messages into one
// event a kind, with the content read where the kind has one. Content without a subscriber is not read.
//
//     WebSocketChannelAdapter news(channel->ReceivedChannelMessage);
//     subscriptions += news.ReceivedGroupRatingUpdate.Subscribe([](auto& message, auto& update) { ... });
//
// Nothing in the game uses this yet: it waits for teams and their chat.
#pragma once

#include "engine/base/Event.h"
#include "quarrow/backend_client/model/Channel.h"

namespace Velmora::Services::WebSockets {

class WebSocketChannelAdapter {
public:
    using Message = Model::ChannelMessage;
    template <class Payload>
    using News = Engine::Event<const Message&, const Payload&>;

    explicit WebSocketChannelAdapter(Engine::Event<const Message&>& messages);
    // Throws Engine::JsonError when the content is not what its code says.
    void ChannelMessageHandler(const Message& message);

    Engine::Event<const Message&> ReceivedMessage;
    Engine::Event<const Message&> ReceivedMessageUpdate;
    Engine::Event<const Message&> ReceivedMessageRemoval;
    Engine::Event<const Message&> ReceivedGroupUserJoined;
    Engine::Event<const Message&> ReceivedGroupUserAdded;
    Engine::Event<const Message&> ReceivedGroupUserLeft;
    Engine::Event<const Message&> ReceivedGroupUserKicked;
    Engine::Event<const Message&> ReceivedGroupUserBanned;
    Engine::Event<const Message&> ReceivedGroupUserPromoted;
    Engine::Event<const Message&> ReceivedGroupUserDemoted;
    News<Model::GroupRatingUpdate> ReceivedGroupRatingUpdate;
    News<Model::GroupExperienceUpdate> ReceivedGroupExperienceUpdate;
    News<Model::ResourceGiveawayUpdate> ReceivedResourceGiveaway;
    News<Model::Group> ReceivedGroupUpdate;
    News<Model::User> ReceivedAccountUpdate;
    // Its content is the metadata after the merge.
    Engine::Event<const Message&> ReceivedUserMetadataUpdate;
    News<Model::UserOnlineStatusUpdate> ReceivedUserOnlineStatusUpdate;
    News<Model::ResourceRequestHelpUpdate> ReceivedResourceRequestHelpUpdate;
    Engine::Event<const Message&> ReceivedUnknownChannelUpdate;

private:
    Engine::Subscription subscription_;
};

}  // namespace Velmora::Services::WebSockets
