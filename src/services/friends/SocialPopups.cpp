// When the player is asked to like the game, to connect and to invite friends.
#include <algorithm>

#include "app/util/TimeUtils.h"
#include "config/core/HotelConfigManager.h"
#include "engine/scene/Clock.h"
#include "level/ClientMgr.h"
#include "net/account/AccountManager.h"
#include "player/HotelUtils.h"
#include "player/progress/ControlCenterModel.h"
#include "save/Save.h"
#include "services/binding/HotelFBLoginFirstController.h"
#include "services/friends/HotelFBModel.h"
#include "services/invite/HotelInviteBackgroundController.h"
#include "ui/tasks/TaskEntity.h"

// The condition opens the window itself, so nothing is left for the execute step.
static const Registered<TaskSystem::TaskEntity> NAMELESS{
    {"CheckOpenFbShare", [] { return HotelFBModel::Instance().TryShowFBShare(); }, &TaskSystem::AlreadyShown}};

static constexpr int64_t SecondsADay = 24 * 60 * 60;

static bool IsConnected() { return Ferrunkit::Account::AccountManager::Instance().HasBindFacebook(); }
static const auto& Tuning() { return *HotelConfigManager::Instance().HotelGlobalConfig; }

// Takes milliseconds, hence the division. A stored 0 counts from 1970, far beyond a waiting time
// of some days.
static int CalendarDaysSince(int64_t milliseconds) {
    return Ferrunkit::Utils::GetDayInterval(milliseconds / 1000, Ferrunkit::Utils::GetTimeStampSeconds());
}

// From the midnight before a moment, in UTC, to what the device's clock shows now.
static int WholeDaysSince(int64_t seconds) {
    int64_t localNow = Clock::Instance().LocalMilliseconds() / 1000;
    // Dividing and multiplying cuts the moment down to its midnight: 100000 becomes 86400. With
    // 180000 on the clock the difference is 93600, which makes 1 day although only about 22 hours
    // have passed.
    return int((localNow - seconds / SecondsADay * SecondsADay) / SecondsADay);
}

bool HotelFBModel::ShouldShowFBBindingIcon() const { return !IsConnected(); }

bool HotelFBModel::ShouldShowLikeUsIcon() const { return IsClickedLikeUsLater && !Save::Hotel().LikeUsData.IsLiked; }

bool HotelFBModel::ShouldPopUpFBLikeUs() const {
    const auto& record = Save::Hotel().LikeUsData;
    if (!AsksAtHome || record.IsLiked || !HotelUtils::IsArrivedLevel(Tuning().LikeUsUnlockLevel)) return false;
    return CalendarDaysSince(record.Dt) >= HotelUtils::DaysBetweenQuestions();
}

void HotelFBModel::RecordLikeUsPopToday() { Save::Hotel().LikeUsData.Dt = Ferrunkit::Utils::GetTimeStamp(); }

void HotelFBModel::LikeUs() { Save::Hotel().LikeUsData.IsLiked = true; }

// Only reads when the login popup last came up; the limit of once a day relies on that time being
// stored when it is shown.
bool HotelFBModel::IsShouldPopFBLoginFirst() {
    if (IsConnected() || !ClientMgr::Instance().IsLastLevelSuccess()) return false;
    if (!HotelUtils::IsArrivedLevel(Tuning().FacebookLoginUnlockLevel)) return false;
    int64_t lastTime = Save::Hotel().FacebookLoginLastPopTime;
    if (CalendarDaysSince(lastTime) < 1) return false;
    if (lastTime == 0) IsFirstBindPop = true;
    return true;
}

// The first day that it is thought of, and those of the table once the player has been at it for a while.
static bool IsDayToInvite(int64_t now) {
    StorageHotel& save = Save::Hotel();
    if (save.FirstOpenInviteShareTime < 1) {
        save.FirstOpenInviteShareTime = now;
        return true;
    }
    if (now - ClientMgr::Instance().EnterGameTimeStamp < Tuning().ShareGuideTime * 60LL) return false;
    // The table counts from 1: the first day is 1, so with 2 whole days since then it has to
    // contain 3.
    return std::ranges::count(Tuning().ShareGuideDays, WholeDaysSince(save.FirstOpenInviteShareTime) + 1) > 0;
}

// For a player who isn't connected the login window counts as the invitation, so TryShowFBShare
// stores the time for it too.
static bool OpenInvitation() {
    PlayClickSound();
    if (!IsConnected()) {
        HotelFBLoginFirstController::Open("lobby");
        return true;
    }
    return HotelInviteBackgroundController::OpenFromLobby();
}

bool HotelFBModel::TryShowFBShare() {
    int64_t now = Ferrunkit::Utils::GetTimeStampSeconds();
    // IsDayToInvite comes last because it writes the first day into the save, and that day mustn't
    // be used up while asking is off or the feature is locked.
    if (!AsksAtHome || !ControlCenterModel::IsUnlock(eMainControl::FBInviteReward) || !IsDayToInvite(now)) return false;
    if (WholeDaysSince(Save::Hotel().LastOpenInviteShareTime) < HotelUtils::DaysBetweenQuestions()) return false;
    if (!OpenInvitation()) return false;
    // Stored only after a window has opened, so a failed try doesn't start the waiting time.
    Save::Hotel().LastOpenInviteShareTime = now;
    return true;
}

void HotelFBModel::SetNextMainUiButtonIndex(const std::vector<bool>& flags) {
    // Without a true flag the loop below would never end.
    if (std::ranges::count(flags, true) == 0) return;
    do {
        // From 0 with the flags true, false, true it goes to 2, and from there past the end back
        // to 0.
        if (++MainUiButtonIndex >= int(flags.size())) MainUiButtonIndex = 0;
    } while (!flags[size_t(MainUiButtonIndex)]);
}
