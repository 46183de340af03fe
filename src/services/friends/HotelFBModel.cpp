/*
 * Keeps the player's friends and the gifts exchanged with them in step with the server. A new
 * friends list leads to a request for gifts, from which TakeGifts rebuilds who can still be sent
 * to or asked and which gifts await an answer. Sending, asking, claiming and replying change these
 * lists on word from the server, and events tell the screens. _settled remembers gifts already
 * paid or replied to, so that a late list can't bring them back; _claims keeps track of claims
 * under way.
 */
#include "services/friends/HotelFBModel.h"

#include <algorithm>

#include "account.pb.h"
#include "app/buses/EventDispatcher.h"
#include "app/core/DebugUtil.h"
#include "app/util/TimeUtils.h"
#include "config/core/HotelConfigManager.h"
#include "engine/scene/Clock.h"
#include "error_code.pb.h"
#include "gift.pb.h"
#include "net/APIManager.h"
#include "net/account/AccountManager.h"
#include "player/wallet/HotelEnergyModel.h"
#include "save/Save.h"
#include "services/friends/HotelFriendHeadController.h"
#include "services/mail/HotelMailModel.h"
#include "ui/common/CommonUtils.h"
#include "ui/redpoints/RedPointCenter.h"
#include "ui/texts/LocalizationManager.h"

using namespace Ferrunkit::Network::API::Protocol;
using Ferrunkit::DebugUtil;
using Ferrunkit::Account::AccountManager;
using Ferrunkit::Account::FacebookManager;
using Ferrunkit::Network::API::APIManager;

// Makes a failure handler that fits any reply type. It is called later, so what it needs is
// captured by value; of the text just the pointer is kept, which is why callers pass literals.
static auto WarnOfFailure(const char* what, Action before = nullptr) {
    return [=](ErrorCode code, const std::string& text, const auto*) {
        before();
        DebugUtil::LogWarning("{0} {1} {2}", what, Messages::EnumName(code), text);
    };
}

static HotelFBModel::Ids IdsOf(const HotelFBModel::Friends& friends) {
    HotelFBModel::Ids ids;
    for (const auto& [id, one] : friends) ids.push_back(id);
    return ids;
}

// --- Friends ---------------------------------------------------------------------------------------------------------

void HotelFBModel::OnFrame() {
    // The last step can take it below zero, so it mustn't be compared with exactly 0.
    if (CooldownTick > 0) CooldownTick -= Clock::Instance().Delta();
}

void HotelFBModel::RequestFacebookFriendsList() {
    // A request during the cooldown is dropped, not put off.
    if (!IsRequestCooldownGood()) return;
    EnterCooldown();
    DebugRequestFacebookFriendsList();
}

// Called directly, this neither heeds the cooldown nor starts it.
void HotelFBModel::DebugRequestFacebookFriendsList() {
    FacebookManager::Instance().GetFBFriendInGame({this, &HotelFBModel::TakeFriends});
}

void HotelFBModel::TakeFriends(const std::vector<Ferrunkit::Account::FacebookFriendInfoModel>& friends) {
    _friends.clear();
    for (int order = 0; const auto& info : friends) _friends.Set(info.Id, {info, order++});
    // Gifts are asked for after the friends are in place, because TakeGifts starts its two lists
    // from them.
    RequestGifts();
}

// _settled and _claims are left alone, so a gift already paid isn't paid again when the lists are
// filled anew.
void HotelFBModel::ClearFriendListAndGiftList() {
    _friends.clear();
    _sendingTo.clear();
    _askingFor.clear();
    _gifts.clear();
}

Ref<HotelFriendHeadController> HotelFBModel::AddHead(Ref<Node> parent, const std::string& friendId) const {
    if (!parent) return nullptr;
    HotelFriendHeadController& head = HotelFriendHeadController::MakeIn(*parent);
    // For an unknown friend the head is still made, just without a picture address from here.
    if (const FacebookFriend* known = _friends.Find(friendId)) head.HeadUrl = known->Info.AvatarUrl;
    head.UpdateImage();
    return &head;
}

void HotelFBModel::GetInviteFBFinishCount(Delegate<void(int)> onCount) {
    auto count = [onCount](const SListInvited& reply) {
        constexpr int Finished = 2;
        onCount(int(std::ranges::count_if(reply.invited(), [](auto& one) { return one.finished() == Finished; })));
    };
    // A failure is reported as a count of 0, so the caller isn't left waiting.
    APIManager::Instance().Send<CListInvited, SListInvited>({}, count,
                                                            WarnOfFailure("InviteFinished error", [=] { onCount(0); }));
}

// --- The list of gifts -----------------------------------------------------------------------------------------------

void HotelFBModel::RequestGifts() {
    APIManager::Instance().Send<CListGifts, SListGifts>({}, {this, &HotelFBModel::TakeGifts},
                                                        WarnOfFailure("RequestGifts error"));
}

void HotelFBModel::TakeGifts(const SListGifts& list) {
    const std::string me = AccountManager::Instance().GetFacebookId();
    _gifts.clear();
    // Everybody may be sent to and asked at first; the loop then strikes off those already dealt
    // with today.
    _sendingTo = _askingFor = _friends;
    for (int order = 0; order < list.gifts_size(); ++order) {
        const Gift& gift = list.gifts(order);
        GiftStatus status = gift.gift_status();
        if (gift.sender_facebook_id() == me) {
            // Gifts sent or asked for on earlier days don't stand in the way of new ones.
            if (!gift.is_today()) continue;
            // With the player as sender, ASKED and HELPED mean a request already made, SENT and
            // CLAIMED a gift already given, so each pair shortens its own list.
            if (status == ASKED || status == HELPED) RemoveFromAskingFor(gift.receiver_facebook_id());
            if (status == SENT || status == CLAIMED) RemoveFromSendingTo(gift.receiver_facebook_id());
        } else if (gift.receiver_facebook_id() == me && (status == SENT || status == ASKED)) {
            // A list put together before a claim was handled may still hold that gift, hence the
            // look into _settled.
            if (!_settled.contains(gift.gift_id())) _gifts.Set(gift.gift_id(), {std::make_shared<Gift>(gift), order});
        }
    }
    // Needs the rebuilt _gifts to judge open claims, and comes before the events so that listeners
    // see the outcome.
    PayUnansweredClaims();
    CommonEvent::DispatchEvent(EventEnum::REFRESH_FRIEND_MAIL);
    CommonEvent::DispatchEvent(EventEnum::REFRESH_FACEBOOK_FRIENDS);
    CheckIsHaveFriendGifts();
}

// More than a query: callers here ignore the result and use it for the event that refreshes the
// mailbox.
bool HotelFBModel::CheckIsHaveFriendGifts() const {
    CommonEvent::DispatchEvent(EventEnum::REFRESH_MAILBOX_VISIBLE);
    return !_gifts.empty();
}

bool HotelFBModel::CheckIsNoReadHaveFriendGifts() const {
    auto isUnread = [](const auto& gift) { return !HotelMailModel::Instance().GetIsReadStateById(gift.first); };
    // Without friends nothing counts as unread, even if gifts are listed; the red point is then
    // switched off.
    bool hasUnread = !_friends.empty() && std::ranges::any_of(_gifts, isUnread);
    Tamberlo::RedPointCenter::Instance().Set("menu.mailbox.friend", hasUnread);
    return hasUnread;
}

// --- Sending and asking ----------------------------------------------------------------------------------------------

template <class Request, class Reply>
void HotelFBModel::Address(const Ids& friendIds, Friends& left, const char* event, const char* errorText) {
    if (friendIds.empty()) return;
    // Goes out before the game's server has answered, so a failure there doesn't take it back.
    FacebookManager::Instance().SendRequest(friendIds);
    Request request;
    request.mutable_target_facebook_ids()->Assign(friendIds.begin(), friendIds.end());
    // Creates the empty submessage, so that the field is present in the request though nothing in
    // it is set.
    request.mutable_gift_info();
    // The ids are copied because the reply comes later. left is held by reference, so it must be a
    // list of this object, as _sendingTo and _askingFor are.
    auto strikeOff = [friendIds, &left, event](const Reply&) {
        for (const std::string& id : friendIds) left.Remove(id);
        CommonEvent::DispatchEvent(event, friendIds);
    };
    APIManager::Instance().Send<Request, Reply>(request, {this, strikeOff}, WarnOfFailure(errorText));
}

void HotelFBModel::SendGifts(const Ids& friendIds) {
    Address<CSendGifts, SSendGifts>(friendIds, _sendingTo, EventEnum::SENTTO_FRIEND_GIFT, "SendGifts error :");
}

void HotelFBModel::AskGifts(const Ids& friendIds) {
    Address<CAskGifts, SAskGifts>(friendIds, _askingFor, EventEnum::ASKEDFOR_FRIEND_GIFT, "AskGifts error :");
}

// Works on a copy of the ids, as the reply removes entries from the list itself. If nobody is
// left, Address sends nothing.
void HotelFBModel::SendAllGifts() { SendGifts(IdsOf(_sendingTo)); }
void HotelFBModel::AskAllGifts() { AskGifts(IdsOf(_askingFor)); }

// --- Claiming and helping --------------------------------------------------------------------------------------------

// The count in the save, which begins anew each day.
static Saved<int>& GiftsClaimedToday() {
    StorageHotel& save = Save::Hotel();
    // The saved time is in milliseconds and is divided by 1000 to be compared with seconds.
    if (!Ferrunkit::Utils::IsSameDay(save.LastAcceptEnergyTime / 1000, Ferrunkit::Utils::GetTimeStampSeconds())) {
        save.LastAcceptEnergyCount = 0;
    }
    // Hands out the saved count itself, so that adding to the result changes the save.
    return save.LastAcceptEnergyCount;
}

static void TellGiftLimit(int limit) {
    CommonUtils::OpenCommonConfirmWindow({.DescString = Format("{0} {1} {2}", Localized("UI_gift_limit_tips_pre_text"),
                                                               limit, Localized("UI_gift_limit_tips_after_text"))});
}

void HotelFBModel::ClaimGifts(Ids giftIds) {
    // Claims still under way are left out, so a second press doesn't send them again.
    std::erase_if(giftIds, [this](const std::string& id) { return _claims.IsUnderWay(id); });
    if (giftIds.empty()) return;
    int limit = HotelConfigManager::Instance().HotelGlobalConfig->FBFriendEnergyDailyClaimLimitation;
    // All or nothing: with a limit of 20, 15 claimed and 3 under way, asking for 3 more makes 21
    // and claims none, while asking for 2 makes 20 and goes through.
    if (GiftsClaimedToday() + _claims.CountUnderWay() + int(giftIds.size()) > limit) return TellGiftLimit(limit);

    // Marked before sending, so that a further call counts them at once.
    for (const std::string& id : giftIds) _claims.Begin(id);
    auto fail = [this, giftIds](ErrorCode code, const std::string& text, const SClaimGifts* reply) {
        for (const std::string& id : giftIds) _claims.Fail(id, code);
        WarnOfFailure("ClaimGifts error :")(code, text, reply);
    };
    auto pay = [this, giftIds](const SClaimGifts& reply) {
        // Ends every claim of this request, but pays just the gifts that the reply names.
        for (const std::string& id : giftIds) _claims.End(id);
        PayGifts({reply.gift_ids().begin(), reply.gift_ids().end()});
    };
    CClaimGifts request;
    request.mutable_gift_ids()->Assign(giftIds.begin(), giftIds.end());
    APIManager::Instance().Send<CClaimGifts, SClaimGifts>(request, {this, pay}, {this, fail});
}

void HotelFBModel::PayGifts(const Ids& giftIds) {
    int paid = 0;
    for (const std::string& id : giftIds) {
        // insert tells whether the id is new, so a gift named twice, or settled earlier by another
        // path, is paid once.
        if (!_settled.insert(id).second) continue;
        DebugUtil::Log("claimed gift : {0}", id);
        HotelEnergyModel::Instance().AddEnergy(1, ItemChangeReason::Social);
        ++paid;
        // The sender has to be read before RemoveFromGifts drops the entry.
        if (const FacebookGift* held = _gifts.Find(id)) RemoveFromSendingTo(held->Gift->sender_facebook_id());
        RemoveFromGifts(id);
        CommonEvent::DispatchEvent(EventEnum::CLAIMED_FRIEND_GIFT, id);
        CheckIsHaveFriendGifts();
    }
    // Must come before the time is set: the count is reset by comparing the old time with today.
    // With the new time already in place, yesterday's count would be carried on.
    GiftsClaimedToday() += paid;
    Save::Hotel().LastAcceptEnergyTime = Ferrunkit::Utils::GetTimeStamp();
}

void HotelFBModel::PayUnansweredClaims() {
    auto isListed = [this](const std::string& id) { return _gifts.Has(id); };
    // Settle learns which gifts the new list still holds; the claims it returns are paid as if
    // their reply had arrived, and _settled keeps a later reply from paying twice.
    for (const JsonMember& claim : _claims.Settle(isListed)) PayGifts({claim.Name});
}

void HotelFBModel::ReplyGifts(const Ids& giftIds) {
    if (giftIds.empty()) return;
    CReplyGifts request;
    request.mutable_gift_ids()->Assign(giftIds.begin(), giftIds.end());
    APIManager::Instance().Send<CReplyGifts, SReplyGifts>(request, {this, &HotelFBModel::TakeReplies},
                                                          WarnOfFailure("ReplyGifts error :"));
}

void HotelFBModel::TakeReplies(const SReplyGifts& reply) {
    for (const std::string& id : reply.gift_ids()) {
        DebugUtil::Log("Replied gift : {0}", id);
        // Marked as settled, so that a gift list still on its way can't put it back.
        _settled.insert(id);
        RemoveFromGifts(id);
        CommonEvent::DispatchEvent(EventEnum::REPLIED_FRIEND_GIFT, id);
    }
    // Once for the whole batch, whereas PayGifts does it after each gift.
    CheckIsHaveFriendGifts();
}
