// Letters of the mailbox, notifications and friends.
#pragma once

#include "engine/json/JsonValue.h"
#include "quarrow/backend_client/model/Account.h"

namespace Velmora::Services::Model {

// What the server wants to hear of a letter when it is reported.
struct MailLetterExtra {
    Text mailTemplateId;
    Text userId;
    Text name;
    Text mailId;

    static constexpr auto Fields() {
        return FieldList(Field("mail_id", &MailLetterExtra::mailTemplateId),
                         Field("uid", &MailLetterExtra::userId), Field("name", &MailLetterExtra::name),
                         Field("id", &MailLetterExtra::mailId));
    }
};

struct MailLetter {
    Text hash;  // of the letter's content; set when the answer has been read, never sent
    std::string id;
    std::string title;
    std::string description;
    int64_t code = 0;  // what kind of letter it is
    Engine::JsonValue attachment;
    Engine::DateTime expiredAt = Earliest;
    Engine::DateTime createdAt = Earliest;
    Engine::JsonValue metadata;
    std::optional<MailLetterExtra> extra;
    bool read = false;
    bool claimed = false;

    // What to send along when the letter is reported: the extra data as JSON, or nothing.
    std::string TrackingPayload() const;
    template <class T>
    std::optional<T> GetDeserializedAttachment(
        const Engine::JsonStyle& style = Engine::JsonStyle::Plain) const {
        return Deserialize<T>(attachment, style);
    }
    template <class T>
    std::optional<T> GetDeserializedMetadata(
        const Engine::JsonStyle& style = Engine::JsonStyle::Plain) const {
        return Deserialize<T>(metadata, style);
    }

    static constexpr auto Fields() {
        return FieldList(Field("Hash", &MailLetter::hash), Field("id", &MailLetter::id),
                         Field("title", &MailLetter::title), Field("description", &MailLetter::description),
                         Field("code", &MailLetter::code), Field("attachment", &MailLetter::attachment),
                         Field("expired_at", &MailLetter::expiredAt),
                         Field("created_at", &MailLetter::createdAt),
                         Field("metadata", &MailLetter::metadata, Engine::LeaveOutNull),
                         Field("extra", &MailLetter::extra, Engine::LeaveOutNull),
                         Field("read", &MailLetter::read), Field("claimed", &MailLetter::claimed));
    }
};

struct Friend {
    int32_t state = 0;
    std::string updateTime;
    std::optional<User> user;

    static constexpr auto Fields() {
        return FieldList(Field("state", &Friend::state), Field("update_time", &Friend::updateTime),
                         Field("user", &Friend::user));
    }
};

struct FriendList {
    std::string cursor;
    std::vector<Friend> friends;

    static constexpr auto Fields() {
        return FieldList(Field("cursor", &FriendList::cursor), Field("friends", &FriendList::friends));
    }
};

struct Notification {
    int32_t code = 0;
    std::string content;  // JSON text
    std::string createTime;
    std::string id;
    bool persistent = false;
    std::string senderId;
    std::string subject;

    static constexpr auto Fields() {
        return FieldList(Field("code", &Notification::code), Field("content", &Notification::content),
                         Field("create_time", &Notification::createTime), Field("id", &Notification::id),
                         Field("persistent", &Notification::persistent),
                         Field("sender_id", &Notification::senderId),
                         Field("subject", &Notification::subject));
    }
};

struct GetNotificationsResult {
    std::string cacheableCursor;
    std::vector<Notification> notifications;

    static constexpr auto Fields() {
        return FieldList(Field("cacheable_cursor", &GetNotificationsResult::cacheableCursor),
                         Field("notifications", &GetNotificationsResult::notifications));
    }
};

}  // namespace Velmora::Services::Model
