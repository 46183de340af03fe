/*
 * Runs the showing of the chapter's track as a chain of callbacks: the track appears as it stood
 * before the win, fills, and then either opens a chest or leaves. Both ends meet in OnSeen, which
 * clears the request to show the track and closes the window. Closing brings the home screen back
 * and announces the end.
 */
#include "meta/progress/window/LevelRewardController.h"

#include "engine/motion/Animator.h"
#include "level/ClientMgr.h"
#include "meta/home/UIMainGroupController.h"
#include "meta/progress/window/LevelRewardProgressComponent.h"
#include "player/progress/HotelLevelRewardModel.h"
#include "ui/texts/LocalizationManager.h"
#include "ui/window/UINameConst.h"

WINDOW_CLASS_AT(LevelRewardController, UINameConst::LevelProgressRewardUI)

void LevelRewardController::PrivateAwake() {
    _track = FindObj("Root/LevelProgress")->Add<LevelRewardProgressComponent>();
}

void LevelRewardController::AddEventListener() {
    AddEvent(EventEnum::HOTEL_LEVELREWARD_REFRESH, {_track.Get(), &LevelRewardProgressComponent::RefreshAll});
}

void LevelRewardController::OnOpenWindow(const Args&) {
    constexpr int aboveAllWindows = 9999;
    GetComponent<Canvas>()->SetOrder(aboveAllWindows);
    int chapter = ClientMgr::Instance().LevelRewardModel->CurChapter();
    GetItem<Label>("Root/Title/Text")->SetText(Localized("UI_common_chapter", chapter));
    // This has to come before AnyCanGetReward, which searches the chests by the levels that are
    // assigned here.
    _track->RefreshRewards();
    _track->ShowPreLevelRewardProgress();
    // Kept for the whole showing, because the track's answer can change once the chest has been
    // claimed.
    _anyReward = _track->AnyCanGetReward();
    FindObj("Root/Mask")->SetActive(true);
    _track->PlayAppearAnima({this, [this] { _track->ShowProgressAnima({this, &LevelRewardController::OnFilled}); }});
    CommonEvent::DispatchEvent(EventEnum::OnLevelRewardShow);
}

void LevelRewardController::OnFilled() {
    Action close{this, &LevelRewardController::OnSeen};
    // The animation moves only the bar, so the count text and the done mark catch up here.
    _track->RefreshLevelRewardProgress();
    if (_anyReward) {
        // The action also runs if no chest is found, so the window can't be left open.
        _track->TryShowGetReward(close);
    } else {
        GetComponent<Animator>()->Play("leave");
        _track->PlayDisappearAnima(close);
    }
}

// Only now: a game that ends before the chest shows the track again next time.
void LevelRewardController::OnSeen() {
    ClientMgr::Instance().SetShouldShowLevelReward(false);
    CloseWindowWithinUIMgr(true);
}

void LevelRewardController::OnCloseWindow(bool) {
    UIMainGroupController::TryAnimShow();
    FindObj("Root/Mask")->SetActive(false);
    CommonEvent::DispatchEvent(EventEnum::LEVELREWARD_SHOW_END);
}
