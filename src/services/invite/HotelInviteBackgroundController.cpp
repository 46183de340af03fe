/*
 * Runs the window in which friends are sent gifts, asked for gifts or invited. Sending and asking
 * share one path: SelectTab stores the tab, Refresh rebuilds the cells from HotelFBModel, and
 * clicks call the model through the tab's FriendList. A click doesn't remove a cell; the events
 * that report the sent or asked ids do. The Invite tab shows the chest track and changing hints
 * instead of cells. Leaving to invite sets a flag, which OnPause uses up when the player returns.
 */
#include "services/invite/HotelInviteBackgroundController.h"

#include "app/core/DebugUtil.h"
#include "assets/resources/ResourcesManager.h"
#include "config/core/HotelConfigManager.h"
#include "engine/content/Template.h"
#include "engine/core/Random.h"
#include "meta/home/HomeRows.h"
#include "meta/levelui/LevelDialog.h"
#include "net/account/AccountManager.h"
#include "player/analytics/ZovuzAD.h"
#include "save/Save.h"
#include "services/ads/AdLogicManager.h"
#include "services/binding/HotelFBLoginFirstController.h"
#include "services/friends/HotelFBModel.h"
#include "services/invite/InviteChestTrack.h"
#include "services/profile/heads/PlayerName.h"
#include "services/share/ShareModel.h"
#include "ui/common/CommonUtils.h"
#include "ui/texts/LocalizationManager.h"
#include "ui/texts/LocalizeGlyphraPanelo.h"
#include "ui/widgets/TwoLabelTab.h"
#include "ui/window/UIManager.h"

WINDOW_CLASS_AT(HotelInviteBackgroundController, UINameConst::InviteBackroundUI)

using TabType = HotelInviteBackgroundController::TabType;

namespace {

// The node names don't tell the tab: StorButton selects Send and DiamondButton selects Ask.
constexpr std::pair<TabType, const char*> TabButtons[] = {
    {TabType::Send, "StorButton"}, {TabType::Ask, "DiamondButton"}, {TabType::Invite, "InviteButton"}};

// What sending and asking differ in.
struct FriendList {
    // With the calls held as member pointers, one way of building cells and one click handler
    // serve both lists. ToSome takes the ids to act on, ToAll needs none.
    const char *Cell, *AllText;
    const HotelFBModel::Friends& (HotelFBModel::*Friends)() const;
    void (HotelFBModel::*ToSome)(const HotelFBModel::Ids&);
    void (HotelFBModel::*ToAll)();
};
constexpr FriendList SendList{"UI/TarvikUI/Invite/InviteItem", "&key.UI_button_send_all",
                              &HotelFBModel::FBFriendsSendingTo, &HotelFBModel::SendGifts, &HotelFBModel::SendAllGifts};
constexpr FriendList AskList{"UI/TarvikUI/Invite/InviteItem2", "&key.UI_button_ask_all",
                             &HotelFBModel::FBFriendsAskingFor, &HotelFBModel::AskGifts, &HotelFBModel::AskAllGifts};

// Every tab but Ask gets SendList, Invite too. Callers therefore rule out Invite first.
const FriendList& ListOf(TabType tab) { return tab == TabType::Ask ? AskList : SendList; }

bool IsBound() { return Ferrunkit::Account::AccountManager::Instance().HasBindFacebook(); }

std::string HowToInvite() {
    int levelId = HotelConfigManager::Instance().HotelGlobalConfig->InviteRewardLevel;
    return Localized("&key.UI_social_invite_howto_msg", CommonUtils::GetLevelIndex(levelId));
}

void OnClickInviteAtHome() {
    PlayClickSound();
    HotelInviteBackgroundController::OpenFromLobby();
}

}  // namespace

static const Registered<HomeButton> NAMELESS{{HomeSlot::Invite, &IsBound, &OnClickInviteAtHome}};

// The tab travels as the window's first argument, and OnOpenWindow reads it from there.
Ref<HotelInviteBackgroundController> HotelInviteBackgroundController::Open(TabType tab) {
    return UIManager::Instance().OpenWindow<HotelInviteBackgroundController>(UINameConst::InviteBackroundUI,
                                                                             UIWindowType::PopupTip, {tab});
}

bool HotelInviteBackgroundController::OpenFromLobby() {
    if (Open(TabType::Invite)) return true;
    Ferrunkit::DebugUtil::LogError("inviteUI null");
    return false;
}

// Paths are relative to Store/Image. The result is dereferenced without a check, so each path must
// exist in the window's layout.
Node& HotelInviteBackgroundController::Part(std::string_view path) const {
    return *FindObj(path, FindObj("Store/Image").Get());
}

void HotelInviteBackgroundController::PrivateAwake() {
    using Window = HotelInviteBackgroundController;
    for (auto& button : TabButtons)
        BindClick(Part(button.second), [this, tab = button.first](Node&) { SelectTab(tab); });
    BindClick(Part("close"), {this, &Window::OnClickClose}, false);
    BindClick(Part("LayoutButton/SendallButton"), {this, &Window::OnClickAll});
    BindClick(Part("LayoutButton/InviteButton"), [this](Node&) { SelectTab(TabType::Invite); });
    BindClick(Part("LayoutButton/InviteButton2"), {this, &Window::OnClickSystemInvite});
    BindClick(Part("LayoutButton/InviteButton3"), {this, &Window::OnClickFacebookInvite});
    BindClick(Part("LayoutButton/LoginButton"),
              [](Node&) { HotelFBLoginFirstController::Open("", UIWindowType::Normal); });
    _track = Host().Add<InviteChestTrack>(Part("InviteItem1/LevelProgress"));
    ShowInviteReward();
}

void HotelInviteBackgroundController::AddEventListener() {
    // The friends may arrive long after the tab was drawn, and the binding may change while the
    // window is open. Either event rebuilds the whole tab.
    AddEvent(EventEnum::REFRESH_FACEBOOK_FRIENDS, {this, &HotelInviteBackgroundController::Refresh});
    AddEvent(EventEnum::AccountBindStateChange, {this, &HotelInviteBackgroundController::Refresh});
    AddEvent(EventEnum::SENTTO_FRIEND_GIFT, [this](const BaseEvent& event) { RemoveCells(TabType::Send, event); });
    AddEvent(EventEnum::ASKEDFOR_FRIEND_GIFT, [this](const BaseEvent& event) { RemoveCells(TabType::Ask, event); });
}

void HotelInviteBackgroundController::OnOpenWindow(const Args& args) {
    EnableMask(false);
    CommonUtils::TweenOpen(FindObj("Store"));
    // Sending and asking need the binding. Without it the requested tab is ignored and Invite is
    // opened.
    SelectTab(IsBound() ? args.Get<TabType>(0, TabType::Send) : TabType::Invite);
    _track->RefreshInviteChest();
    // The loop of hints never ends by itself. An earlier one is stopped first, or two would change
    // the same text after another opening.
    StopRoutines();
    StartRoutine(RotateHints());
}

void HotelInviteBackgroundController::OnClickClose() {
    PlayCancelSound();
    EnableMask(true);
    // The window is closed from the tween's callback, so it stays open until its closing movement
    // is done.
    CommonUtils::TweenClose(FindObj("Store"), {this, [this] { CloseWindowWithinUIMgr(true); }}, true);
}

// --- Tabs, and the lists of friends ---------------------------------------------------------------------------------

void HotelInviteBackgroundController::SelectTab(TabType tab) {
    // The exchange stores the new tab and returns the old one, so a second click on the same tab
    // neither rebuilds the cells nor asks for the friends again. _tab starts as None, which lets
    // the first selection through.
    if (std::exchange(_tab, tab) == tab) return;
    // The tab is drawn at once from the friends already known. The request below may bring newer
    // ones, and their event calls Refresh again.
    Refresh();
    SetButtonListUI();
    if (IsBound()) HotelFBModel::Instance().RequestFacebookFriendsList();
}

void HotelInviteBackgroundController::SetButtonListUI() {
    for (auto [tab, path] : TabButtons) ShowTab(Part(path), tab == _tab);
}

void HotelInviteBackgroundController::Refresh() {
    // The map is emptied before the new cells are made, so cells of the former tab or of friends
    // no longer listed can't stay behind.
    for (auto& [id, cell] : std::exchange(_cells, {})) cell->Destroy();
    bool invites = _tab == TabType::Invite;
    // The cells must exist before the lines below, which decide by _cells.empty() what is shown.
    if (!invites) AddFriendCells();
    Part("InviteItem1").SetActive(invites);
    Part("InviteItem2").SetActive(!invites && _cells.empty());
    // Two cases leave the list empty: the player has no friends here at all, or has some but none
    // who fits this tab now.
    SetTerm(*Part("InviteItem2/Text").Get<Label>(),
            HotelFBModel::Instance().FBFriends().empty() ? "UI_friends_none" : "UI_friends_nobody");
    Part("InviteItem3").SetActive(false);
    Part("Scroll View").SetActive(!_cells.empty());
    Part("LayoutButton/SendallButton").SetActive(!_cells.empty());
    Part("LayoutButton/InviteButton").SetActive(!invites);
    Part("LayoutButton/InviteButton2").SetActive(invites);
    Part("LayoutButton/InviteButton3").SetActive(invites);
}

void HotelInviteBackgroundController::AddFriendCells() {
    const FriendList& list = ListOf(_tab);
    HotelFBModel& model = HotelFBModel::Instance();
    Part("LayoutButton/SendallButton/Text").Get<Label>()->SetText(Localized(list.AllText));
    auto source = Ferrunkit::Asset::ResourcesManager::Instance().LoadResource<Template>(list.Cell);
    for (const auto& [id, person] : (model.*list.Friends)()) {
        Node& cell = source->MakeIn(Part("Scroll View/Viewport/Content"));
        PlayerName::Show(*cell.Get<Label>("Desc"), person.Info.Name);
        model.AddHead(cell.Find("Image"), id);
        // The list is caught by reference, as it is one of the two constants above and outlives
        // the window. The id is copied, as the loop's reference may not last until the click.
        BindClick(cell.Find("Button"),
                  [&list, friendId = id](Node&) { (HotelFBModel::Instance().*list.ToSome)({friendId}); });
        _cells[id] = cell;
    }
}

void HotelInviteBackgroundController::RemoveCells(TabType list, const BaseEvent& event) {
    // A report for the other list needs no work: its cells aren't on show, and Refresh builds them
    // anew when its tab is selected.
    if (list != _tab) return;
    for (const std::string& id : event.Get<HotelFBModel::Ids>(0)) {
        // extract gives an empty handle for an id without a cell, so unknown or repeated ids are
        // passed over.
        if (auto cell = _cells.extract(id)) cell.mapped()->Destroy();
    }
    Part("LayoutButton/SendallButton").SetActive(!_cells.empty());
}

void HotelInviteBackgroundController::OnClickAll() {
    // The cells stay until the model's event names the friends who were reached.
    if (_tab != TabType::Invite) (HotelFBModel::Instance().*ListOf(_tab).ToAll)();
}

// --- Inviting -------------------------------------------------------------------------------------------------------

void HotelInviteBackgroundController::ShowInviteReward() {
    // The same number goes to both invite buttons and, with a plus, to the text above the track:
    // 20 gives \"20\" twice and \"+20\" once.
    std::string diamonds = std::to_string(HotelConfigManager::Instance().HotelGlobalConfig->InviteRewardDiamond);
    Part("LayoutButton/InviteButton2/Tag/Count").Get<Label>()->SetText(diamonds);
    Part("LayoutButton/InviteButton3/Tag/Count").Get<Label>()->SetText(diamonds);
    Part("InviteItem1/Text2").Get<Label>()->SetText("+" + diamonds);
    Part("InviteItem1/InviteItemText").Get<Label>()->SetText(HowToInvite());
}

void HotelInviteBackgroundController::PickHint() {
    constexpr int Hints = 5;
    // The draw is repeated until it differs from the hint on show: after hint 3, another 3 is
    // thrown away. _talkIndex starts at 0, which is no hint, so the first draw is free.
    int before = _talkIndex;
    while (_talkIndex == before) _talkIndex = Random::Instance().Range(1, Hints + 1);
    Part("InviteItem1/Text").Get<Label>()->SetText(Localized(Format("UI_tips_inviteDesc_{0}", _talkIndex)));
}

Routine HotelInviteBackgroundController::RotateHints() {
    while (true) {
        PickHint();
        co_await Seconds(5);
    }
}

void HotelInviteBackgroundController::OnClickSystemInvite() {
    AdLogicManager::Instance().SetSpecialOrder();
    // The flag is set before the app is left, so that it is there when OnPause reports the return.
    _isAwayToInvite = true;
    ShareModel::SystemInvite();
}

void HotelInviteBackgroundController::OnClickFacebookInvite() {
    // Without a binding the click only leads to the login. Nothing is sent and the flag stays
    // down, so coming back from there brings no message about inviting.
    if (!IsBound()) {
        HotelFBLoginFirstController::Open("invite", UIWindowType::Normal);
        return;
    }
    AdLogicManager::Instance().SetSpecialOrder();
    _isAwayToInvite = true;
    ShareModel::MessagerInvite();
    ZovuzAD::SendGameEvent("GAME_EVENT_SHARE_BTN_PRESS", std::to_string(Save::Common().AdsPredictUserGroup));
}

void HotelInviteBackgroundController::OnPause(bool paused) {
    // The order of the two tests matters: when the app is paused the flag is left alone, and only
    // the return takes it. The exchange clears it, so the message comes once for each trip, and
    // not after other pauses.
    if (!paused && std::exchange(_isAwayToInvite, false))
        CommonUtils::OpenCommonConfirmWindow({.DescString = HowToInvite()});
}
