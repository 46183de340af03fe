/*
 * Shows the mailbox with a tab for system mail and one for friends' gifts, and keeps its badges
 * fresh at home. Cells are built from what the mail and friend models hold, keyed by id in _cells.
 * Selecting a tab draws the stored entries first and then requests news; the answers come back as
 * events, which rebuild the list or remove a single cell. Opening a mail or answering a gift
 * therefore doesn't touch the list itself. After each such change UpdateMessageMarks decides
 * between the list, the empty picture and the account prompt.
 */
#include "services/mail/HotelFBMailBoxController.h"

#include "app/core/DebugUtil.h"
#include "engine/content/Template.h"
#include "gift.pb.h"
#include "meta/home/HomeRows.h"
#include "net/Messages.h"
#include "net/account/AccountManager.h"
#include "player/wallet/ItemData.h"
#include "services/binding/HotelFBLoginFirstController.h"
#include "services/friends/HotelFBModel.h"
#include "services/mail/HotelMailController.h"
#include "services/mail/MailLooks.h"
#include "services/profile/UserProfileModel.h"
#include "services/profile/heads/PlayerName.h"
#include "ui/texts/LocalizationManager.h"
#include "ui/widgets/TwoLabelTab.h"
#include "ui/window/UIManager.h"

WINDOW_CLASS_AT(HotelFBMailBoxController, HotelFBMailBoxController::Path)

// --- At home ---------------------------------------------------------------------------------------------------------

static void RefreshMailBadges() {
    HotelMailModel::Instance().CheckIsHaveNoReadSystemMails();
    HotelFBModel::Instance().CheckIsNoReadHaveFriendGifts();
}

static void FetchMail(UIMainGroupController&) {
    // Requested whenever home opens, so the badges don't depend on the mailbox having been opened.
    HotelMailModel::Instance().RequestMailList();
    RefreshMailBadges();
}

static const Registered<HomeListener> NAMELESS{{.OnOpen = &FetchMail}};
static const Registered<HomeButton> NAMELESS{{HomeSlot::Mail, [] { return true; },
                                              [] { HotelFBMailBoxController::Open(); },
                                              [](Node&) { RefreshMailBadges(); }}};

// --- Cells -----------------------------------------------------------------------------------------------------------

static Node& MakeMailboxCell(Node& list, const std::string& id, void (*open)(const std::string& id)) {
    Node& cell = UIRoot::LoadTemplet("TarvikUI/Mail/FBMailBoxItem2")->MakeIn(list);
    Ref<Node> newMark = cell.Find("New");
    // Gifts use the mail model's read state too, so both kinds of entry are marked by id in one
    // place.
    newMark->SetActive(!HotelMailModel::Instance().GetIsReadStateById(id));
    // Captures by value: the click comes long after the caller's id reference and this call are
    // gone.
    cell.Get<Button>("Button")->Clicked.Add([=] {
        PlayClickSound();
        // Marked as read before open runs, because OpenGift checks the gift badge again as its
        // first step.
        HotelMailModel::Instance().SetIsReadStateById(id, true);
        newMark->SetActive(false);
        open(id);
    });
    return cell;
}

// In the mailbox's place.
static void OpenMail(const std::string& mailId) { HotelMailController::Open(mailId, UIWindowType::Normal); }

static void ShowMail(Node& cell, const HotelMailModel::SystemMail& mail) {
    MailLooks::ShowTitle(*cell.Get<Label>("Title"), mail);
    cell.Get<Label>("Button/Text")->SetText(Localized("UI_button_open"));
    const std::vector<ItemData> rewards = mail.Rewards();
    // The cell has room for one reward, so the first stands for the whole mail. With none, the
    // picture and number stay as the template has them.
    if (!rewards.empty()) MailLooks::ShowReward(*cell.Get<Image>("Reward"), *cell.Get<Label>("Number"), rewards[0]);
}

static void OpenGift(const std::string& giftId) {
    HotelFBModel& friends = HotelFBModel::Instance();
    friends.CheckIsNoReadHaveFriendGifts();
    // Looked up at the click and not kept from when the cell was built, as the gift may have gone
    // since; then nothing is sent.
    const auto* held = friends.FBGifts().Find(giftId);
    if (!held) return;
    // A gift with status ASKED is a friend's wish and is answered; any other is claimed. The cell
    // stays until the matching event reaches OnTaken.
    if (held->Gift->gift_status() == Protocol::ASKED) return friends.ReplyGifts({giftId});
    friends.ClaimGifts({giftId});
}

// Its sender may be a friend no more, and then has neither name nor face.
static void ShowGift(Node& cell, const Protocol::Gift& gift) {
    const HotelFBModel& friends = HotelFBModel::Instance();
    bool isWish = gift.gift_status() == Protocol::ASKED;
    PlayerName::Show(*cell.Get<Label>("Name"), friends.FBFriends().Get(gift.sender_facebook_id()).Info.Name);
    cell.Get<Label>("Deed")->SetText(Localized(isWish ? "UI_mailbox_asks" : "UI_mailbox_sends"));
    cell.Get<Label>("Button/Text")
        ->SetText(Localized(isWish ? "UI_mailbox_panel_help_text" : "UI_mailbox_panel_accept_btn"));
    // A wish brings the player nothing, so there is no reward or number to show.
    cell.Find("Reward")->SetActive(!isWish);
    cell.Find("Number")->SetActive(!isWish);
    cell.Find("Image/Envelope")->SetActive(false);
    friends.AddHead(cell.Find("Image"), gift.sender_facebook_id());
}

// --- The window ------------------------------------------------------------------------------------------------------

static bool HasSocialAccount() { return Ferrunkit::Account::AccountManager::Instance().HasBindFacebook(); }

void HotelFBMailBoxController::Open(MailType tab) {
    UIManager::Instance().OpenWindow(Path, UIWindowType::Normal, {tab});
}

void HotelFBMailBoxController::PrivateAwake() {
    using Self = HotelFBMailBoxController;
    // The parent of the cells that Rebuild makes.
    _content = FindObj("Root/Scroll View/Viewport/Content");
    BindClick("Root/SystemButton", [this](Node&) { SelectTab(MailType::System); });
    BindClick("Root/FriendButton", [this](Node&) { SelectTab(MailType::Friend); });
    OnClick("Root/Facebook/FBButton", {this, &Self::OnConnect});
    OnClick("Root/BGGroup/CloseButton", [this] {
        PlayCancelSound();
        Dismiss();
    });
    // A list event rebuilds the tab, while a claim or reply takes away one cell.
    Listen(EventEnum::REFRESH_SYSTEM_MAIL, MailType::System, &Self::OnListed);
    Listen(EventEnum::CLAIMED_SYSTEM_MAIL_REWARD, MailType::System, &Self::OnTaken);
    Listen(EventEnum::REFRESH_FRIEND_MAIL, MailType::Friend, &Self::OnListed);
    Listen(EventEnum::CLAIMED_FRIEND_GIFT, MailType::Friend, &Self::OnTaken);
    Listen(EventEnum::REPLIED_FRIEND_GIFT, MailType::Friend, &Self::OnTaken);
    Listen(EventEnum::AccountBindStateChange, MailType::Friend, &Self::OnBindingChanged);
}

void HotelFBMailBoxController::Listen(const char* event, MailType tab,
                                      void (HotelFBMailBoxController::*react)(const BaseEvent&)) {
    auto onItsTab = [this, tab, react](const BaseEvent& what) {
        // An event for the hidden tab is dropped. Nothing is lost by it, since SelectTab rebuilds
        // from the models when that tab is chosen.
        if (_tab == tab) (this->*react)(what);
    };
    AddEvent(event, {this, onItsTab});
}

void HotelFBMailBoxController::OnOpenWindow(const Args& args) {
    std::string name = UserProfileModel::Instance().GetNickName();
    PlayerName::ShowLine(*GetItem<Label>("Root/Connected"), Localized("UI_mailbox_connected", name));
    Appear();
    // Any argument other than Friend leads to the system tab.
    SelectTab(args.Get<MailType>(0) == MailType::Friend ? MailType::Friend : MailType::System);
}

void HotelFBMailBoxController::SelectTab(MailType tab) {
    // Stores the new tab and compares the old one in a single step, so choosing the current tab
    // again neither rebuilds nor requests.
    if (std::exchange(_tab, tab) == tab) return;
    ShowTab(*FindObj("Root/SystemButton"), tab == MailType::System);
    ShowTab(*FindObj("Root/FriendButton"), tab == MailType::Friend);
    Rebuild();
    // The scroll position is set here and not in Rebuild, so a refresh that arrives later doesn't
    // move it back.
    GetItem<ScrollRect>("Root/Scroll View")->SetPosition({0, 1});
    AskForNews();
}

void HotelFBMailBoxController::AskForNews() {
    // System mail needs no linked account; the friends' list is requested only with one.
    if (_tab == MailType::System) return HotelMailModel::Instance().RequestMailList();
    Ferrunkit::DebugUtil::Log("bind faceBook?{0}", HasSocialAccount());
    if (HasSocialAccount()) HotelFBModel::Instance().RequestFacebookFriendsList();
}

void HotelFBMailBoxController::Rebuild() {
    // Removed at once, because the new cells go into the same parent right below.
    for (const auto& [id, cell] : _cells) cell->DestroyNow();
    _cells.clear();
    if (_tab == MailType::System) {
        for (const auto& [id, mail] : HotelMailModel::Instance().Mails()) {
            _cells.Set(id, &MakeMailboxCell(*_content, id, &OpenMail));
            ShowMail(*_cells[id], mail);
        }
    } else if (HasSocialAccount() && !HotelFBModel::Instance().FBFriends().empty()) {
        for (const auto& [id, gift] : HotelFBModel::Instance().FBGifts()) {
            _cells.Set(id, &MakeMailboxCell(*_content, id, &OpenGift));
            ShowGift(*_cells[id], *gift.Gift);
        }
    }
    UpdateMessageMarks();
}

void HotelFBMailBoxController::UpdateMessageMarks() {
    // The account prompt, the empty picture and the list exclude one another. On the friend tab
    // with an account and no gifts, the connected line and the empty picture are on and the list
    // is off; on the system tab the connected line is off.
    bool needsAccount = _tab == MailType::Friend && !HasSocialAccount();
    FindObj("Root/Facebook")->SetActive(needsAccount);
    FindObj("Root/Connected")->SetActive(_tab == MailType::Friend && !needsAccount);
    FindObj("Root/MidImage")->SetActive(!needsAccount && _cells.empty());
    FindObj("Root/Scroll View")->SetActive(!needsAccount && !_cells.empty());
}

void HotelFBMailBoxController::OnTaken(const BaseEvent& event) {
    auto id = event.Get<std::string>();
    // The id may have no cell, for instance after a rebuild, and then just the marks are renewed.
    // Removing one cell leaves the others in place.
    if (Ref<Node> cell = _cells.Get(id)) cell->Destroy();
    _cells.Remove(id);
    UpdateMessageMarks();
}

void HotelFBMailBoxController::OnListed(const BaseEvent&) {
    if (_tab == MailType::Friend) Ferrunkit::DebugUtil::Log("OnRefreshFriendMail");
    Rebuild();
}

void HotelFBMailBoxController::OnBindingChanged(const BaseEvent&) {
    // Rebuilt first, so the prompt gives way to the connected line, or returns, before any answer
    // arrives.
    Rebuild();
    AskForNews();
}

void HotelFBMailBoxController::OnConnect() {
    PlayClickSound();
    // If the account is linked by now, redrawing the tab is enough to drop the prompt, and no
    // login window opens.
    if (HasSocialAccount()) return Rebuild();
    HotelFBLoginFirstController::Open();
}
