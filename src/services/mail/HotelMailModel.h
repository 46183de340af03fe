#pragma once
#include <memory>
#include <optional>
#include <set>
#include <string>
#include <vector>

#include "app/core/Manager.h"
#include "engine/core/Delegate.h"
#include "engine/data/Json.h"
#include "engine/data/OrderedMap.h"
#include "services/mail/OpenClaims.h"

struct ItemData;
namespace Ferrunkit::Network::API::Protocol {
class Mail;
class SListMail;
}  // namespace Ferrunkit::Network::API::Protocol

// What the server has written to the player, and which of those mails and of the friends' gifts have been looked at.
class HotelMailModel : public Manager<HotelMailModel> {
public:
    static constexpr const char* TypeName = "HotelMailModel";
    static constexpr const char* MAIL_READ_STATE = "MAIL_READ_STATE";  // among the preferences
    static constexpr float RequestCooldown = 2;                        // seconds

    enum class MailType { None, System, Friend };  // the tabs of the mailbox
    struct SystemMail {
        std::shared_ptr<const Ferrunkit::Network::API::Protocol::Mail> Mail;
        int Order = 0;

        std::vector<ItemData> Rewards() const;  // without those whose numbers can't be
    };

    const OrderedMap<std::string, SystemMail>& Mails() const { return _mails; }  // by id, in their order
    // At most once a cooldown. The last announcement in the answer, or unread popup, opens by itself, whatever else is
    // open; only a level, a guide, the chapter's track and the cup's roulette aren't disturbed.
    void RequestMailList();
    void DebugRequestMailList();
    void ClaimMail(const std::string& mailId, Delegate<void(bool)> onResponse = nullptr);

    // In the player's language, or else in English, or else as it was written.
    static std::string GetSystemMailTitle(const SystemMail& mail);
    static std::string GetSystemMailMessage(const SystemMail& mail);

    bool GetIsReadStateById(const std::string& id);
    void SetIsReadStateById(const std::string& id, bool isRead);
    bool CheckIsHaveSystemMails() const;  // has the mailbox's badges looked at anew
    bool CheckIsHaveNoReadSystemMails();  // sets the badge of the game's own tab

    bool PopsUp = true;  // false: no mail opens by itself
    float CooldownTick = 0;
    bool IsRequestCooldownGood() const { return CooldownTick <= 0; }
    void EnterCooldown() { CooldownTick = RequestCooldown; }

private:
    void OnFrame() override;
    void AskForList();
    void TakeList(const Ferrunkit::Network::API::Protocol::SListMail& list);
    void TakeClaim(const std::string& mailId, const SystemMail& claimed);
    void PayUnansweredClaims();
    void OpenPopup();
    Json& ReadMarks();

    OrderedMap<std::string, SystemMail> _mails;
    std::string _popup;           // the mail that is still to open by itself
    std::set<std::string> _paid;  // neither a late list nor a second answer brings these rewards again
    OpenClaims _claims{"MAIL_OPEN_CLAIMS"};
    std::optional<Json> _readMarks;
};
