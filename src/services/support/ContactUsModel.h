#pragma once
#include <memory>
#include <string>

#include "app/core/Manager.h"
#include "engine/core/Delegate.h"

namespace Ferrunkit::Network::API::Protocol {
class SListUserComplainMessage;
class UserComplainMessage;
}  // namespace Ferrunkit::Network::API::Protocol

// The player's side of the talk with support, whose history the server keeps. Each request calls one of its own two
// callbacks.
class ContactUsModel : public Manager<ContactUsModel> {
public:
    static constexpr const char* TypeName = "Tamberlo.ContactUsModel";
    using Talk = Ferrunkit::Network::API::Protocol::SListUserComplainMessage;
    using Message = Ferrunkit::Network::API::Protocol::UserComplainMessage;

    void GetMessageList(Action onList, Action onError);
    // The text goes with what support needs to know of player and device.
    void SenMyMessage(const std::string& email, const std::string& text, Action onSent, Action onError);
    static std::string GetSubscribeEmailAddress();  // the player's own, or that of the social network, or ""

    std::shared_ptr<const Talk> MessageList;         // none before the first answer
    std::shared_ptr<const Message> TempSendMessage;  // the latest; within onSent, the one that has arrived
};
