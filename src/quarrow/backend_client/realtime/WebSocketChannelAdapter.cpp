/*
 * Sorts a channel's messages by their code and raises the one event that belongs to it. Codes
 * whose content has a known shape go through Tell, which reads the JSON first; the others hand on
 * the message as it is. The adapter listens from its construction on, for as long as its
 * subscription lives.
 */
#include "quarrow/backend_client/realtime/WebSocketChannelAdapter.h"

#include "engine/json/Json.h"

namespace Velmora::Services::WebSockets {
namespace {

// Checks for subscribers before reading, so malformed content throws only when somebody listens.
template <class Payload>
void Tell(const WebSocketChannelAdapter::News<Payload>& event, const Model::ChannelMessage& message) {
    if (event.HasSubscribers())
        event.Raise(message, Engine::FromJson<Payload>(message.content, Engine::JsonStyle::Plain));
}

}  // namespace

// The handler holds this, so the adapter must stay at its address. The subscription is the last
// member and is destroyed first, before the events that the handler raises.
WebSocketChannelAdapter::WebSocketChannelAdapter(Engine::Event<const Message&>& messages)
    : subscription_(messages.Subscribe([this](const Message& message) { ChannelMessageHandler(message); })) {}

void WebSocketChannelAdapter::ChannelMessageHandler(const Message& message) {
    switch (message.code) {
        case 0:
            return ReceivedMessage.Raise(message);
        case 1:
            return ReceivedMessageUpdate.Raise(message);
        case 2:
            return ReceivedMessageRemoval.Raise(message);
        case 3:
            return ReceivedGroupUserJoined.Raise(message);
        case 4:
            return ReceivedGroupUserAdded.Raise(message);
        case 5:
            return ReceivedGroupUserLeft.Raise(message);
        case 6:
            return ReceivedGroupUserKicked.Raise(message);
        case 7:
            return ReceivedGroupUserPromoted.Raise(message);
        case 8:
            return ReceivedGroupUserBanned.Raise(message);
        case 9:
            return ReceivedGroupUserDemoted.Raise(message);
        case 11:
            return Tell(ReceivedGroupRatingUpdate, message);
        case 13:
            return Tell(ReceivedGroupExperienceUpdate, message);
        case 14:
            return Tell(ReceivedResourceGiveaway, message);
        case 15:
            return Tell(ReceivedGroupUpdate, message);
        case 16:
            return Tell(ReceivedAccountUpdate, message);
        case 17:
            return ReceivedUserMetadataUpdate.Raise(message);
        case 18:
            return Tell(ReceivedUserOnlineStatusUpdate, message);
        case 19:
            return Tell(ReceivedResourceRequestHelpUpdate, message);
        // Takes 10 and 12, negative codes and those above 19, so a new kind of news is still
        // heard.
        default:
            return ReceivedUnknownChannelUpdate.Raise(message);
    }
}

}  // namespace Velmora::Services::WebSockets
