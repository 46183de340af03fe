/*
 * Shows the connected player's head and name, and under them what connecting has brought: a
 * present and friends. Show asks for fresh mail and friends and opens the window without waiting
 * for them. The answers arrive as events, and each makes ShowGains draw the gains anew from the
 * models.
 */
#include "services/binding/ConnectedController.h"

#include <algorithm>

#include "app/buses/EventEnum.h"
#include "engine/ui/Graphic.h"
#include "net/account/AccountManager.h"
#include "services/friends/HotelFBModel.h"
#include "services/mail/HotelFBMailBoxController.h"
#include "services/mail/HotelMailModel.h"
#include "services/profile/UserProfileModel.h"
#include "services/profile/heads/PlayerHead.h"
#include "services/profile/heads/PlayerName.h"
#include "ui/texts/LocalizationManager.h"
#include "ui/window/UIManager.h"

WINDOW_CLASS_AT(ConnectedController, ConnectedController::Path)

void ConnectedController::Show() {
    HotelMailModel::Instance().DebugRequestMailList();  // thanks may have come, a moment after the last look
    if (Ferrunkit::Account::AccountManager::Instance().HasBindFacebook()) {
        HotelFBModel::Instance().RequestFacebookFriendsList();
    }
    // Only the opening depends on the mailbox: the requests above are sent in either case.
    if (!UIManager::Instance().IsWindowOpen(HotelFBMailBoxController::Path)) UIManager::Instance().OpenWindow(Path);
}

void ConnectedController::PrivateAwake() {
    for (const char* button : {"Root/OKButton", "Root/BGGroup/CloseButton"}) {
        OnClick(button, [this] {
            PlayClickSound();
            Dismiss();
        });
    }
}

void ConnectedController::AddEventListener() {
    for (const char* event : {EventEnum::REFRESH_FACEBOOK_FRIENDS, EventEnum::REFRESH_SYSTEM_MAIL}) {
        // ShowGains reads both models whole, so it doesn't matter which answer comes first or
        // whether one comes twice.
        AddEvent(event, {this, [this](const BaseEvent&) { ShowGains(); }});
    }
}

void ConnectedController::OnOpenWindow(const Args&) {
    Appear();
    PlayerHead::In(*FindObj("Root/Player/Head")).ShowOwn();
    PlayerName::Show(*GetItem<Label>("Root/Player/Name"), UserProfileModel::Instance().GetNickName());
    // Shows what the models hold already, since no event may follow if nothing new arrives.
    ShowGains();
}

// Friends and thanks come a moment later; who connects once more gets no second present.
void ConnectedController::ShowGains() {
    // The first part of an entry tells what the mail is for: "connected-1" would count, "gift-1"
    // wouldn't.
    auto thanksForIt = [](const auto& mail) { return mail.first.starts_with("connected-"); };
    FindObj("Root/Gains/Gift")->SetActive(std::ranges::any_of(HotelMailModel::Instance().Mails(), thanksForIt));
    size_t friends = HotelFBModel::Instance().FBFriends().size();
    // With no friends the whole row is hidden, so the text with 0 is never seen.
    FindObj("Root/Gains/Friends")->SetActive(friends > 0);
    GetItem<Label>("Root/Gains/Friends/Text")->SetText(Localized("UI_connected_friends", int(friends)));
}
