// Mails, gifts of friends, support, notices and boards of the built-in server.
#include <algorithm>
#include <set>

#include "account.pb.h"
#include "app/util/TextUtils.h"
#include "coupon.pb.h"
#include "engine/data/Format.h"
#include "error_code.pb.h"
#include "gift.pb.h"
#include "leaderboard_api.pb.h"
#include "mail.pb.h"
#include "net/server/LocalServer.h"
#include "others.pb.h"
#include "user_complain.pb.h"

using namespace Ferrunkit::Network::API::Protocol;

namespace Ferrunkit::Network {

static Json& Memory(const char* part) { return LocalServer::Instance().Memory(part); }

// There are no coupons here, so whatever code comes in is refused as one that doesn't exist.
static const ServerAnswer<CClaimCoupon, SClaimCoupon> NAMELESS{[](auto&, auto&) { return COUPON_NOT_EXISTS_ERROR; }};

// --- Invitations -----------------------------------------------------------------------------------------------------

// Whoever gets the link that the player has shared opens it, and from then on the guests of the content come, each so
// many days later.

static constexpr int HasFinished = 2;

static const Registered<ServerPage> NAMELESS{
    {"/landing_page/invite", [](const std::string& query) {
         Json& account = Memory("account");
         // The code of an invitation is the player's own id in decimal, so a link with another id,
         // or without a code, changes nothing.
         auto isOwnCode = [&](const auto& one) {
             return one.first == "invite_code" && one.second == std::to_string(account["playerId"].UInt64());
         };
         // The first visit counts for good. A later one must not move invitedAt, as the arrival of
         // each guest is reckoned from it.
         if (account.Has("invitedAt") || !std::ranges::any_of(Utils::ParseQueryString(query), isOwnCode)) return;
         account.Set("invitedAt", LocalServer::Time());
     }}};

// A guest with Days 2 has arrived once 2 * 86,400,000 ms have passed since invitedAt, that very
// millisecond included. Before the link has been opened nobody has.
static bool HasArrived(const Json& guest) {
    const Json& account = Memory("account");
    return account.Has("invitedAt") &&
           account["invitedAt"].UInt64() + guest["Days"].UInt64() * Day <= LocalServer::Time();
}

// Before the link is opened the list stays empty. From then on it names all guests of the content,
// with finished at 0 until their days are over.
static const ServerAnswer<CListInvited, SListInvited> NAMELESS{[](auto&, auto& reply) {
    const Json guests = LocalServer::Content("Invited");
    for (const Json& guest : guests["Invited"]) {
        if (!Memory("account").Has("invitedAt")) break;
        auto& one = *reply.add_invited();
        one.set_player_id(guest["PlayerId"].UInt64());
        one.set_finished(HasArrived(guest) ? HasFinished : 0);
    }
    return SUCCESS;
}};

// --- Mails -----------------------------------------------------------------------------------------------------------

static Mail& AddThanksMail(const char* kind, SListMail& list) {
    // The mail is made inside the list and returned by reference, so callers can still change its
    // id and texts in place. A caller that sets no id leaves the one from the content.
    Mail& mail = *list.add_mails();
    Messages::FromJson(LocalServer::Content("ThanksMails")[kind].Write(), mail);
    return mail;
}

// Into the title alone, where markup counts for nothing.
static void PutName(const std::string& name, Mail::MailInfo& texts) { texts.set_title(Format(texts.title(), name)); }

// What doesn't expire: a gift for each kind of account that is connected, and for both sides of an invitation.
static void AddThanksMails(SListMail& list) {
    for (const char* account : {"facebookId", "appleId"}) {
        if (!Memory("account").Has(account)) continue;
        // The id carries the kind of account, as in "connected-appleId". Claims are remembered by
        // mail id, so with a common id, claiming one gift would hide the other.
        AddThanksMail("Connected", list).set_mail_id(Format("connected-{0}", account));
    }
    // Set by the answer to CInviteFinished below. It is a single mail, so it can do with the id
    // from the content.
    if (Memory("account")["wasInvited"].Bool()) AddThanksMail("Invited", list);
    const Json guests = LocalServer::Content("Invited");
    for (const Json& guest : guests["Invited"]) {
        if (!HasArrived(guest)) continue;
        Mail& mail = AddThanksMail("Inviter", list);
        // One id for each guest, so that their mails can be claimed one by one.
        mail.set_mail_id(Format("inviter-{0}", guest["PlayerId"].UInt64()));
        PutName(guest["Name"].Text(), *mail.mutable_mail_info());
        // The name has to go into the title of each locale as well as into the default one, since
        // each holds a placeholder of its own to fill.
        for (auto& [locale, texts] : *mail.mutable_locale_mail_infos()) PutName(guest["Name"].Text(), texts);
    }
}

// An empty code or the player's own gets SUCCESS too but leaves no trace, so nobody earns the mail
// by inviting themselves. This is the reverse of the landing page, which takes the own code alone.
static const ServerAnswer<CInviteFinished, SInviteFinished> NAMELESS{[](auto& request, auto&) {
    const std::string& code = request.invite_code();
    bool isOwn = code == std::to_string(Memory("account")["playerId"].UInt64());
    if (!code.empty() && !isOwn) Memory("account").Set("wasInvited", true);
    return SUCCESS;
}};

// In the content, when they come (ValidTime) and when they expire count from the player's first day.

static const ServerAnswer<CListMail, SListMail> NAMELESS{[](auto&, auto& reply) {
    SListMail all;
    LocalServer::Content("Mails", all);
    uint64_t firstDay = Memory("account")["installedAt"].UInt64(), now = LocalServer::Time();
    for (Mail& mail : *all.mutable_mails()) {
        // This turns the span from the content into a point in time, and it must come before the
        // next line, which compares it with now. With validtime one day and expire three days, the
        // mail shows from firstDay + 86,400,000 until just before firstDay + 259,200,000.
        mail.set_expire(firstDay + mail.expire());
        bool isDue = firstDay + mail.validtime() <= now && now < mail.expire();
        if (isDue && !Memory("mail").Has(mail.mail_id())) *reply.add_mails() = mail;
    }
    // These go through the same check for claimed ids but through none for dates, which is why
    // they are gathered in a list of their own.
    SListMail thanks;
    AddThanksMails(thanks);
    for (const Mail& mail : thanks.mails()) {
        if (!Memory("mail").Has(mail.mail_id())) *reply.add_mails() = mail;
    }
    reply.set_server_time(now);
    return SUCCESS;
}};
static const ServerAnswer<CClaimMail, SClaimMail> NAMELESS{[](auto& request, auto& reply) {
    // An id that is already remembered was claimed before, and a second claim fails so that its
    // gift isn't handed out twice.
    if (Memory("mail").Has(request.mail_id())) return PARAMETER_ERROR;
    // What hides the mail from later lists is that the id is there; the time stored with it isn't
    // read in these answers.
    Memory("mail").Set(request.mail_id(), LocalServer::Time());
    reply.set_mail_id(request.mail_id());
    return SUCCESS;
}};
static const ServerAnswer<CCheckClaimMail, SCheckClaimMail> NAMELESS{[](auto& request, auto& reply) {
    reply.set_mail_id(request.mail_id());
    reply.set_is_claimed(Memory("mail").Has(request.mail_id()));
    return SUCCESS;
}};
static const ServerAnswer<CCheckClaimMails, SCheckClaimMails> NAMELESS{[](auto& request, auto& reply) {
    // Each id asked for gets an entry, with false for those not claimed, so the reply has no gaps.
    for (auto& id : request.mail_ids()) (*reply.mutable_check_result())[id] = Memory("mail").Has(id);
    return SUCCESS;
}};

// --- Gifts -----------------------------------------------------------------------------------------------------------

// Each day some friends send one and others ask for one. What the player does is remembered until the next day.

static Json& Today() {
    // The day is a count of whole days since 1970, so it changes at midnight UTC. A new day
    // replaces the part with three empty objects. Go through Today() and not through
    // Memory("gifts"), as callers dereference what Find returns and rely on these being there.
    Json& gifts = Memory("gifts");
    uint64_t today = LocalServer::Time() / Day;
    if (gifts["day"].UInt64() != today) {
        gifts = Json::Object(
            {{"day", today}, {"done", Json::Object()}, {"sent", Json::Object()}, {"asked", Json::Object()}});
    }
    return gifts;
}

// What a friend is up to on a day: 0 sends a gift, 1 asks for one, and the others have one for whoever asks.
static uint64_t TurnOf(uint64_t day, uint64_t place) { return (day + place) % 4; }

// The same day, people and kind give the same id again, so gifts needn't be stored: a list made
// anew can be matched with the ids in "done".
static std::string GiftName(uint64_t day, const std::string& from, const std::string& to, int kind) {
    return Format("{0}-{1}-{2}-{3}", day, from, to, kind);
}

// A granted wish comes some time after it was made, be it on the next day, and waits for a week.
static void GrantWish(const std::string& friendId, uint64_t place) {
    constexpr uint64_t Minute = 60'000;
    constexpr int Granted = 2;
    uint64_t day = LocalServer::Time() / Day;
    // Friends with turn 0 or 1 grant nothing. The list of gifts splits the turns at the same 2 to
    // tell ASKED from HELPED, so both must change together.
    if (TurnOf(day, place) < 2) return;
    // The delay grows with the place: 20 minutes for place 0, an hour for place 2. The kind
    // Granted is part of the id under which the wish is kept.
    Memory("granted").Set(GiftName(day, friendId, Memory("account")["facebookId"].Text(), Granted),
                          Json::Object({{"from", friendId}, {"at", LocalServer::Time() + (place + 1) * 20 * Minute}}));
}

static void AddGrantedWishes(const std::string& me, SListGifts& list) {
    // The loop runs over a Json of its own and not over the reference, because its body removes
    // expired wishes from the memory.
    const Json wishes = Memory("granted");
    uint64_t now = LocalServer::Time();
    for (const JsonMember& wish : wishes.Members()) {
        uint64_t at = wish.Value["at"].UInt64(), expire = at + 7 * Day;
        if (now >= expire) Memory("granted").Remove(wish.Name);
        // A wish that isn't due yet is left out of the list but stays remembered. One with "at" at
        // noon shows from that noon until just before noon seven days later.
        if (now < at || now >= expire) continue;
        Gift& gift = *list.add_gifts();
        gift.set_gift_id(wish.Name);
        gift.set_sender_facebook_id(wish.Value["from"].Text());
        gift.set_receiver_facebook_id(me);
        gift.set_gift_status(SENT);
        gift.set_expire(expire);
    }
}

static const ServerAnswer<CListGifts, SListGifts> NAMELESS{[](auto&, auto& reply) {
    const Json people = LocalServer::Content("People");
    const Json& today = Today();
    std::string me = Memory("account")["facebookId"].Text();
    uint64_t day = today["day"].UInt64(), place = 0;
    auto add = [&](const std::string& from, const std::string& to, GiftStatus status) {
        Gift& gift = *reply.add_gifts();
        // Half the status, rounded down, is the kind, so an even status and the odd one after it
        // share an id.
        gift.set_gift_id(GiftName(day, from, to, int(status) / 2));
        gift.set_sender_facebook_id(from);
        gift.set_receiver_facebook_id(to);
        gift.set_gift_status(status);
        gift.set_expire((day + 1) * Day);
        gift.set_is_today(true);
    };
    AddGrantedWishes(me, reply);
    for (const Json& person : people["friends"]) {
        std::string id = person["id"].Text();
        // It counts up for every friend, whatever their turn, so that place is the position in
        // "friends", as it is where wishes are granted.
        uint64_t turn = TurnOf(day, place++);
        if (turn < 2) {
            add(id, me, turn ? ASKED : SENT);
            // The id is known only once the gift is made, so the gift is added first and taken
            // back if it was dealt with today.
            if (today["done"].Has(reply.gifts().rbegin()->gift_id())) reply.mutable_gifts()->RemoveLast();
        }
        // What the player has sent shows as CLAIMED for a friend whose turn is 0, and as SENT for
        // the others.
        if (today["sent"].Has(id)) add(me, id, turn ? SENT : CLAIMED);
        if (today["asked"].Has(id)) add(me, id, turn < 2 ? ASKED : HELPED);
    }
    return SUCCESS;
}};

static const ServerAnswer<CSendGifts, SSendGifts> NAMELESS{[](auto& request, auto&) {
    for (auto& id : request.target_facebook_ids()) Today().Find("sent")->Set(id, true);
    return SUCCESS;
}};
static const ServerAnswer<CAskGifts, SAskGifts> NAMELESS{[](auto& request, auto&) {
    const Json people = LocalServer::Content("People");
    for (size_t place = 0; place < people["friends"].Size(); ++place) {
        std::string id = people["friends"][int(place)]["id"].Text();
        // Skipping those already asked today keeps a repeated request from granting the wish again
        // with a later time. Ids that aren't among the friends have no effect.
        if (std::ranges::count(request.target_facebook_ids(), id) == 0 || Today()["asked"].Has(id)) continue;
        Today().Find("asked")->Set(id, true);
        GrantWish(id, place);
    }
    return SUCCESS;
}};

// Claiming a gift and replying to a wish come to the same: the id is marked as done for today. Ids
// that were done before, or come twice in one request, are left out of the reply.
template <class Request, class Reply>
static ErrorCode Finish(const Request& request, Reply& reply) {
    for (auto& id : request.gift_ids()) {
        if (Today()["done"].Has(id)) continue;
        Today().Find("done")->Set(id, true);
        // "done" is emptied with each new day, but a granted wish waits for a week. It has to be
        // removed itself, or it would be listed again.
        Memory("granted").Remove(id);
        reply.add_gift_ids(id);
    }
    return SUCCESS;
}
// The function type that ServerAnswer expects picks the instance of the template, so Finish needs
// no arguments here.
static const ServerAnswer<CClaimGifts, SClaimGifts> NAMELESS{Finish};
static const ServerAnswer<CReplyGifts, SReplyGifts> NAMELESS{Finish};

// --- Support ---------------------------------------------------------------------------------------------------------

// Every message of the player gets a prepared answer, which the next look at the talk shows.

static void AddMessage(UserComplainMessage message, uint64_t time) {
    // The message is taken by value, so the server's time can replace its created_at without
    // touching the caller's. The array is made with the first message.
    Json& talk = Memory("support");
    message.set_created_at(time);
    if (!talk.Has("messages")) talk.Set("messages", Json::Array());
    talk.Find("messages")->Add(Json::Parse(Messages::ToJson(message)));
}

// The talk's requests name no language, but the copy of the save does.
static std::string LocaleOfSave() {
    // The save is kept as JSON text within JSON, so it must be parsed once more before its locale
    // can be read.
    return Json::Parse(Memory("profile")["json"].Text())["StorageCommon"]["locale"].Text();
}

// The locale is looked up anew at each call that names none. A text under the locale goes first,
// and the one directly under the name is the fallback.
static void AddAnswer(const char* name, const std::string& locale = LocaleOfSave()) {
    const Json answers = LocalServer::Content("Support");
    UserComplainMessage answer;
    answer.set_message_type(UserComplainMessage::REPLY);
    answer.set_message(answers[locale][name].Text(answers[name].Text()));
    AddMessage(answer, LocalServer::Time());
    Memory("support").Set("isNew", true);
}

static const ServerAnswer<CListUserComplainMessage, SListUserComplainMessage> NAMELESS{[](auto&, auto& reply) {
    Json& talk = Memory("support");
    // The first look at an empty talk finds a welcome. This must come before the loop, so that the
    // welcome is in this reply, and before isNew is cleared, because AddAnswer sets it.
    if (!talk.Has("messages")) AddAnswer("welcome");
    for (const Json& message : talk["messages"]) Messages::FromJson(message.Write(), *reply.add_messages());
    talk.Set("isNew", false);
    return SUCCESS;
}};
static const ServerAnswer<CSendUserComplainMessage, SSendUserComplainMessage> NAMELESS{[](auto& request, auto&) {
    // The player's message goes in before the answer, as the talk is shown in the order in which
    // it was stored.
    AddMessage(request.message(), LocalServer::Time());
    AddAnswer("answer");
    return SUCCESS;
}};
static const ServerAnswer<CAutoSendUserComplainMessage, SAutoSendUserComplainMessage> NAMELESS{
    [](auto& request, auto& reply) {
        reply.set_id(request.id());
        // This request does name its locale, so the save isn't needed. Only the answer enters the
        // talk.
        AddAnswer(request.id() == 5 ? "deletion" : "answer", request.locale());
        return SUCCESS;
    }};
static const ServerAnswer<CCheckUserComplainMessage, SCheckUserComplainMessage> NAMELESS{[](auto&, auto& reply) {
    // Asking doesn't clear the mark; listing the talk does. Until then each check says the same.
    reply.set_result(Memory("support")["isNew"].Bool());
    return SUCCESS;
}};

}  // namespace Ferrunkit::Network
