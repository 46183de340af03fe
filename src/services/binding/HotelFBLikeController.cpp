/*
 * Offers diamonds for a visit to the game's page and leads the player there. The window opens from
 * the button that CreateButton makes or from a registered task, whose condition HotelFBModel
 * answers. OnLike grants the diamonds, opens the page and starts ShowReward, which waits for the
 * player and then only plays the flight of what was already granted.
 */
#include "services/binding/HotelFBLikeController.h"

#include "app/platform/PlatformBridge.h"
#include "app/platform/ShortAbsence.h"
#include "config/core/ItemIds.h"
#include "engine/content/Template.h"
#include "meta/home/UIMainGroupController.h"
#include "meta/present/Rewards.h"
#include "player/analytics/ZovuzAD.h"
#include "services/ads/AdLogicManager.h"
#include "services/binding/GamePage.h"
#include "services/binding/SocialPages.h"
#include "services/friends/HotelFBModel.h"
#include "ui/tasks/TaskEntity.h"
#include "ui/window/UIManager.h"
#include "ui/window/WaitingManager.h"

WINDOW_CLASS_AT(HotelFBLikeController, HotelFBLikeController::Path)

static const Registered<TaskSystem::TaskEntity> NAMELESS{
    {HotelFBLikeController::TaskName, [] { return HotelFBModel::Instance().ShouldPopUpFBLikeUs(); },
     [] { UIManager::Instance().OpenWindow(HotelFBLikeController::Path); }}};

static constexpr int LikeDiamonds = 10;

// Both the grant in OnLike and the flight in ShowReward take their items from here, so what is
// shown matches what was paid.
static Rewards::Items LikeReward() { return Rewards::Of({ItemId::Diamond}, {LikeDiamonds}); }

static void OpenOwnPage() {
    const SocialPages& pages = SocialPages::Instance();
    // Without an address the player gets the GamePage window, and ShowReward waits until that one
    // closes.
    if (pages.PageUrl.empty()) {
        UIManager::Instance().OpenWindow(GamePage::Path, UIWindowType::SystemPopupTip);
        return;
    }
    auto& platform = Ferrunkit::PlatformBridge::Instance();
    // With the network's own app there the routine ends here. TellOfShortAbsence is called just
    // for a page opened without that app.
    if (platform.IsFacebookInstalled()) return platform.OpenFacebookPage(pages.PageUrl, pages.PageId);
    platform.OpenPage(pages.PageUrl);
    TellOfShortAbsence();
}

Node& HotelFBLikeController::CreateButton(Node& parent) {
    Node& button = UIRoot::LoadTemplet("HotelUI/FBLikeButton")->MakeIn(parent);
    button.Get<Button>()->Clicked.Add([] {
        PlayClickSound();
        UIManager::Instance().OpenWindow(Path, UIWindowType::Normal);
    });
    return button;
}

void HotelFBLikeController::PrivateAwake() {
    GetItem<Label>("Root/Reward/Count")->SetText(Format("+{0}", LikeDiamonds));
    OnClick("Root/ButtonGroup/FirstButton", {this, &HotelFBLikeController::OnLike});
    OnClick("Root/ButtonGroup/LaterButton", {this, &HotelFBLikeController::OnLater});
    OnClick("Root/BGGroup/CloseButton", [this] {
        PlayCancelSound();
        Dismiss();
    });
}

void HotelFBLikeController::OnOpenWindow(const Args&) {
    Appear();
    // Noted on opening and not on an answer, so a window closed by its cross counts for today as
    // well.
    HotelFBModel::Instance().RecordLikeUsPopToday();
    ZovuzAD::SendGameEvent("GAME_EVENT_LIKE_US_POP", "", "", "", "", true);
}

void HotelFBLikeController::OnLater() {
    ZovuzAD::SendGameEvent("GAME_EVENT_LIKE_US_LATER");
    PlayClickSound();
    DismissNow();
    // Both fields are set before RefreshUI, so that the main view is refreshed with their new
    // values. The close button changes neither.
    HotelFBModel::Instance().IsClickedLikeUsLater = true;
    HotelFBModel::Instance().MainUiButtonIndex = 1;
    UIMainGroupController::RefreshUI();
}

// Paid before the player leaves for the page: the game may be ended while they are away.
void HotelFBLikeController::OnLike() {
    PlayClickSound();
    // The window stays open until ShowReward closes it, and each run of this method grants the
    // reward once more, so no second press may get through.
    EnableMask(true);
    ZovuzAD::SendGameEvent("GAME_EVENT_LIKE_US_LIKE");
    HotelFBModel::Instance().LikeUs();
    Rewards::Grant(LikeReward(), ItemChangeReason::Ads);
    AdLogicManager::Instance().SetSpecialOrder();
    OpenOwnPage();
    // Comes after OpenOwnPage, because ShowReward looks right at its start whether the GamePage
    // window is open.
    StartRoutine(ShowReward());
}

Routine HotelFBLikeController::ShowReward() {
    constexpr float Away = 2;  // seconds
    auto isOnGamePage = [] { return UIManager::Instance().IsWindowOpen(GamePage::Path); };
    if (isOnGamePage()) {
        co_await Until([&] { return !isOnGamePage(); });
    } else {
        // Nothing tells here when the player is back from a page outside the game, so a fixed wait
        // of 2 seconds stands for the visit.
        WaitingManager::OpenWindow(Away);
        co_await Seconds(Away);
    }
    // Only the picture of the reward: granting here too would pay twice.
    Rewards::Fly(LikeReward(), {.From = Host().Position().Flat()});
    DismissNow();
}
