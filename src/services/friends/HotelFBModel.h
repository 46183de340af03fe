#pragma once
#include <memory>
#include <set>
#include <string>
#include <vector>

#include "app/core/Manager.h"
#include "engine/data/OrderedMap.h"
#include "net/account/FacebookManager.h"
#include "services/mail/OpenClaims.h"

class HotelFriendHeadController;
namespace Ferrunkit::Network::API::Protocol {
class Gift;
class SListGifts;
class SReplyGifts;
}  // namespace Ferrunkit::Network::API::Protocol

// The player's friends and their gifts, and when the popups of the social network are due. The lists aren't saved: they
// are empty until RequestFacebookFriendsList has been answered, which REFRESH_FACEBOOK_FRIENDS tells.
class HotelFBModel : public Manager<HotelFBModel> {
public:
    static constexpr const char* TypeName = "HotelFBModel";
    static constexpr float RequestCooldown = 10;  // seconds

    struct FacebookFriend {
        Ferrunkit::Account::FacebookFriendInfoModel Info;
        int Order = 0;
    };
    // A gift for the player, or a friend's wish for one.
    struct FacebookGift {
        std::shared_ptr<const Ferrunkit::Network::API::Protocol::Gift> Gift;
        int Order = 0;
    };
    using Friends = OrderedMap<std::string, FacebookFriend>;  // by id, in their order
    using Gifts = OrderedMap<std::string, FacebookGift>;
    using Ids = std::vector<std::string>;

    // --- Friends ---------------------------------------------------------------------------------------------------
    void RequestFacebookFriendsList();  // and then the gifts; at most once a cooldown
    void DebugRequestFacebookFriendsList();
    void ClearFriendListAndGiftList();

    const Friends& FBFriends() const { return _friends; }
    const Friends& FBFriendsSendingTo() const { return _sendingTo; }  // who may still get a gift today
    const Friends& FBFriendsAskingFor() const { return _askingFor; }  // who may still be asked today
    bool IsCanSendingTo(const std::string& friendId) const { return _sendingTo.Has(friendId); }
    bool IsCanAskingFor(const std::string& friendId) const { return _askingFor.Has(friendId); }
    void RemoveFromSendingTo(const std::string& friendId) { _sendingTo.Remove(friendId); }
    void RemoveFromAskingFor(const std::string& friendId) { _askingFor.Remove(friendId); }

    // The friend's picture, as large as the parent; it takes the place of one that is there.
    Ref<HotelFriendHeadController> AddHead(Ref<Node> parent, const std::string& friendId) const;
    void GetInviteFBFinishCount(Delegate<void(int)> onCount);  // 0 after a failure

    float CooldownTick = 0;
    bool IsRequestCooldownGood() const { return CooldownTick <= 0; }
    void EnterCooldown() { CooldownTick = RequestCooldown; }

    // --- Gifts: nothing changes before the server has answered -----------------------------------------------------
    const Gifts& FBGifts() const { return _gifts; }
    void RemoveFromGifts(const std::string& giftId) { _gifts.Remove(giftId); }
    void RequestGifts();
    void SendGifts(const Ids& friendIds);  // SENTTO_FRIEND_GIFT carries the Ids
    void SendAllGifts();
    void AskGifts(const Ids& friendIds);  // ASKEDFOR_FRIEND_GIFT carries the Ids
    void AskAllGifts();
    void ClaimGifts(Ids giftIds);         // an energy each, up to the daily limit; CLAIMED_FRIEND_GIFT with each id
    void ReplyGifts(const Ids& giftIds);  // grants wishes; REPLIED_FRIEND_GIFT with each id
    bool CheckIsHaveFriendGifts() const;  // has the mailbox's badges looked at anew
    bool CheckIsNoReadHaveFriendGifts() const;  // sets the badge of the friends' tab

    // --- Popups and buttons ----------------------------------------------------------------------------------------
    bool AsksAtHome = true;  // false: nobody is asked to like the game or to invite friends
    bool IsFirstBindPop = false;
    int MainUiButtonIndex = -1;
    bool IsClickedLikeUsLater = false;

    bool ShouldShowFBBindingIcon() const;
    bool ShouldShowLikeUsIcon() const;
    bool ShouldPopUpFBLikeUs() const;
    void RecordLikeUsPopToday();
    void LikeUs();
    bool IsShouldPopFBLoginFirst();
    bool TryShowFBShare();  // true when it has opened the window of friends, or the one that asks to connect
    void SetNextMainUiButtonIndex(const std::vector<bool>& flags);  // to the next that is true, if any is

private:
    void OnFrame() override;
    void TakeFriends(const std::vector<Ferrunkit::Account::FacebookFriendInfoModel>& friends);
    void TakeGifts(const Ferrunkit::Network::API::Protocol::SListGifts& list);
    template <class Request, class Reply>
    void Address(const Ids& friendIds, Friends& left, const char* event, const char* errorText);
    void PayGifts(const Ids& giftIds);
    void PayUnansweredClaims();
    void TakeReplies(const Ferrunkit::Network::API::Protocol::SReplyGifts& reply);

    Friends _friends, _sendingTo, _askingFor;
    Gifts _gifts;
    OpenClaims _claims{"GIFT_OPEN_CLAIMS"};  // those under way count towards the limit already
    std::set<std::string> _settled;          // claimed or answered: a late list doesn't bring them back
};
