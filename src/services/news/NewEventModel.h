#pragma once
#include <cstdint>
#include <memory>
#include <string>

#include "app/core/Manager.h"
#include "engine/core/Delegate.h"
#include "engine/draw/Texture.h"

namespace Ferrunkit::Network::API::Protocol {
class Announcement;
class SListAnnouncements;
}  // namespace Ferrunkit::Network::API::Protocol

// The server's announcements: which one is for this player, and whether it may be shown now.
class NewEventModel : public Manager<NewEventModel> {
public:
    static constexpr const char* TypeName = "NewEventModel";
    static constexpr const char* TaskName = "CheckNewEvent";
    using Announcement = Ferrunkit::Network::API::Protocol::Announcement;
    using Announcements = Ferrunkit::Network::API::Protocol::SListAnnouncements;
    using OnAnswer = Delegate<void(const Announcement*)>;

    // Asks the server, unless it was asked a short while ago. Only an answer calls back, with Data.
    void GetUpdateInfo(OnAnswer onAnswer = nullptr);
    void Choose(const Announcements& list);
    bool GetOpenState() const;             // asking has its picture fetched
    TexturePtr GetImageTexture2D() const;  // none before it has come
    std::string GetCustomizeMsg() const;   // in the player's language, if it has that
    void Debug_Show();

    bool ComesAtHome = true;
    std::shared_ptr<const Announcement> Data;  // none: there is nothing to announce
    int64_t LastPopWindowTime = 0;             // server milliseconds, when its window was last closed in this run

private:
    std::string WhyNotNow() const;  // "": it may be shown
    Routine ShowSoon();
};
