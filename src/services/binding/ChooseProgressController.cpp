/*
 * Lets the player decide between two saves that have drifted apart, the server's and this
 * device's. Ask starts a routine that waits for a fitting moment, parses the server's save and
 * passes it to a new window, which parses the device's save itself. The routine loops while
 * ProfileSync holds the conflict, so a window that vanishes without an answer is opened again. A
 * press on either side goes to ResolveProfileConfict.
 */
#include "services/binding/ChooseProgressController.h"

#include "app/core/DebugUtil.h"
#include "app/util/TimeUtils.h"
#include "config/world/WorldConfigModel.h"
#include "engine/data/Json.h"
#include "engine/ui/Graphic.h"
#include "level/ClientMgr.h"
#include "net/account/ProfileSync.h"
#include "player/analytics/ZovuzAD.h"
#include "player/scene/SceneFsm.h"
#include "profile.pb.h"
#include "save/Save.h"
#include "save/StorageManager.h"
#include "ui/common/CommonUtils.h"
#include "ui/texts/LocalizationManager.h"
#include "ui/window/UIManager.h"
#include "ui/window/WaitingManager.h"

WINDOW_CLASS(ChooseProgressController)

std::optional<ChooseProgressData> ChooseProgressData::Parse(std::string_view json) {
    // A text without a StorageHotel object gives none. The fields further in aren't checked.
    const Json save = Json::Parse(json);
    const Json& hotel = save["StorageHotel"];
    if (!hotel.IsObject()) return {};
    // This is a level's id over all hotels, from which both the hotel and the level's index in it
    // are worked out below.
    int level = hotel["maxLevel"].Int();
    const Json& diamonds = hotel["diamondData"];
    return ChooseProgressData{
        .MapId = CommonUtils::GetMapIdByLevelId(level),
        .Level = CommonUtils::GetLevelIndex(level),
        .Time = save["StorageCommon"]["updatedAt"].Double(),
        .DiamoNum = StorageDiamond::Join(diamonds["_vc0"].Float(), diamonds["_vc1"].Int()),
    };
}

bool ChooseProgressController::IsOpenWindow() {
    return UIManager::Instance().IsWindowOpen(UINameConst::ChooseProgressUI);
}

void ChooseProgressController::Ask() {
    UIManager::Instance().CloseWindow(UINameConst::ChooseProgressUI, true);  // it shows an older conflict
    // The routine runs on UIRoot and not on the window, so it outlives each window it opens.
    UIRoot::Instance().StartRoutine(KeepAsking());
}

// The names of hotels can be read, and no level's clock runs on behind the window.
static bool IsGoodMoment() {
    // HasInstance comes first, so that the question is only put to a SceneFsm that exists.
    return SceneFsm::HasInstance() && SceneFsm::Instance().ClientInited && !ClientMgr::Instance().IsInTheGame;
}

Routine ChooseProgressController::KeepAsking() {
    ProfileSync& sync = ProfileSync::Instance();
    while (true) {
        // While the window is open the routine rests here, so it has no more than one window up at
        // a time. A conflict that ends elsewhere wakes it too.
        co_await Until([&] { return !sync.InConflictProfile() || (IsGoodMoment() && !IsOpenWindow()); });
        if (!sync.InConflictProfile()) co_return;
        auto server = ChooseProgressData::Parse(sync.InConflictProfile()->json());
        if (!server) {
            Ferrunkit::DebugUtil::LogError("the server's save doesn't fit: there is nothing to choose");
            co_return sync.LeaveConflict();
        }
        WaitingManager::CloseWindow();  // of the login or binding that waits for the answer
        // Were the conflict kept after a failed opening, the wait above would let the loop through
        // again and again.
        if (!UIManager::Instance().OpenWindow(UINameConst::ChooseProgressUI, UIWindowType::SystemPopupTip, {*server})) {
            co_return sync.LeaveConflict();
        }
    }
}

void ChooseProgressController::PrivateAwake() {
    isPlayDefaultOpenAudio = isPlayDefaultCloseAudio = false;
    // Progress1 is the server's side and Progress2 the device's, as OnOpenWindow fills them. The
    // two places must agree, or the player would pick the save they didn't want.
    OnClick("Root/Progress1/Button", [this] { Choose(true); });
    OnClick("Root/Progress2/Button", [this] { Choose(false); });
}

void ChooseProgressController::OnOpenWindow(const Args& args) {
    ShowSide("Root/Progress1", args.Get<ChooseProgressData>(0));
    // The device's own save must have its StorageHotel object: value() throws without it.
    ShowSide("Root/Progress2", ChooseProgressData::Parse(StorageManager::Instance().ToJson()).value());
    ZovuzAD::SendGameEvent("GAME_EVENT_CHOOSE_PROFILE_POP");
    Appear();
}

void ChooseProgressController::ShowSide(const char* path, const ChooseProgressData& save) {
    Node& side = *FindObj(path);
    auto map = WorldConfigModel::GetConfigMap(save.MapId);
    // A hotel that the tables don't know leaves its name out, and the level stands alone.
    std::string hotel = map ? Localized(map->MapName) + " " : "";
    side.Get<Label>("Level")->SetText(hotel + "\n" + Localized("UI_level_level", save.Level));
    side.Get<Label>("Time")->SetText(Ferrunkit::Utils::GetTimeStampDateString(save.Time));
    side.Get<Label>("Diamonds/Text")->SetText(std::to_string(save.DiamoNum));
}

// The first press counts: a window that closes takes no other.
void ChooseProgressController::Choose(bool useServer) {
    PlayClickSound();
    Dismiss();
    ZovuzAD::SendGameEvent("GAME_EVENT_CHOOSE_PROFILE_SELECT", useServer ? "server" : "client");
    ProfileSync::Instance().ResolveProfileConfict(useServer);
}
