// The way into the cup: what has to be fetched, the change of scene, and the roulette of the day.
#include "app/core/DebugUtil.h"
#include "assets/versions/GroupEnum.h"
#include "assets/versions/VersionManager.h"
#include "guide/HotelWorldGuideManager.h"
#include "guide/story/DialogueModel.h"
#include "level/ClientMgr.h"
#include "meta/cup/Model.h"
#include "meta/cup/UIDownload.h"
#include "meta/cup/UIMain.h"
#include "meta/levelui/CupTerms.h"
#include "meta/rooms/Room.h"
#include "meta/rooms/RoomManager.h"
#include "net/APIManager.h"
#include "player/analytics/ZovuzAD.h"
#include "player/scene/SceneFsm.h"
#include "save/Save.h"
#include "ui/common/BlockInput.h"
#include "ui/common/CommonUtils.h"
#include "ui/notices/NoticeUIData.h"
#include "ui/sound/AudioManager.h"
#include "ui/texts/LocalizationManager.h"
#include "ui/window/UIManager.h"
#include "ui/window/UINameConst.h"

using Ferrunkit::DebugUtil;
using namespace Ferrunkit::Asset;
using Gameplay::RoomManager;
using Gameplay::SubSystems::LevelResVisiter;

namespace ChallengeCup {

static constexpr auto CupGuide = HotelWorldGuideStepEnum::WorldGuide_ChallengeCup;
// Counted from the welcome's end when there is one: SpinAfterWelcome waits 0.3 seconds itself and
// passes on the remaining 2.2.
static constexpr float SecondsBeforeRoulette = 2.5f;

static bool IsGuideDue() { return HotelWorldGuideManager::Instance().CanDoGuide(CupGuide, 0); }

// Nothing follows this dialogue; the result says whether it was shown.
static bool Tell(Model::Chapter chapter) {
    return DialogueModel::Instance().TryShowDialogue(DialogueTriggerType::OnNotAutoTrigger, std::to_string(chapter),
                                                     nullptr, true, true);
}

// It can't be skipped. What follows comes at once when there is nothing to tell.
static bool TellBefore(Model::Chapter chapter, const Action& then, bool autoClose = true) {
    // On success the dialogue holds the callback. On false the callback has already run, so a
    // caller must not go on as if the dialogue were open.
    bool isTold = DialogueModel::Instance().TryShowDialogue(DialogueTriggerType::OnNotAutoTrigger,
                                                            std::to_string(chapter), then, autoClose, true, true);
    if (!isTold) then();
    return isTold;
}

// --- Entering -------------------------------------------------------------------------------------------------------

void Model::EnterChallengeRoom() {
    // The hotel is settled before its rooms are caught up with and before the files for the
    // current room are looked up.
    TryRandomHotelId();
    CatchUpWithFinishedRooms();
    // If files are missing, the download window takes over and entering ends here, so the event
    // below counts real entries only.
    if (WaitsForDownload(CurrentRoom)) return;
    ZovuzAD::SendGameEvent("GAME_EVENT_TYPE_CHALLENGE_CUP_ENTER_MAIN_UI");
    EnterRoom();
}

void Model::OnEnterNormalRoomFromHomeState(int roomId) {
    if (!RoomManager::IsEventRoom(roomId)) roomId = CurrentRoom;  // those of the hotels are no part of the cup
    if (!WaitsForDownload(roomId)) EnterRoom(roomId);
}

void Model::EnterRoom(int roomId) {
    // A negative id stands for the current room, here as in TryDownload.
    if (roomId < 0) roomId = CurrentRoomId();
    // A room behind the stored one is not entered blindly. After catching up, the later of the two
    // ids wins: asked for 603 with 605 current, it enters 605.
    if (roomId < GetData().CurRealRoomId) {
        CatchUpWithFinishedRooms();
        int next = std::max(roomId, CurrentRoomId());
        if (next != roomId) DebugUtil::LogWarning("中途被打断后，重新恢复解锁下一个room id = {0}", next);
        roomId = next;
    }
    DebugUtil::Log("Cup: _enterRoom - roomId:{0}, mapId:{1}", roomId, CurrentMapId());
    DebugUtil::Log("Cup: _enterRoom - CurRoomId:{0}, CurMapId:{1}", RoomManager::Instance().GetCurrentStorageRoomId(),
                   ClientMgr::Instance().CurMapId());
    UIManager::Instance().CloseWindow(UINameConst::DialogueUI, true);
    // The mode and the room to enter are set before the change of scene starts.
    ClientMgr::Instance().CurMapMode = eMapMode::ChallengeCup;
    RoomManager::Instance().SetEnterRoomId(roomId);
    // EnterTime is still 0 on the first visit, as CheckForChallengeCup raises it later. The map is
    // asked again because this runs only when the change of scene has ended.
    auto hushForWelcome = [] {
        if (GetData().EnterTime < 1 && CupTerms::IsCupMap()) AudioManager::StopAllMusic();
    };
    SceneFsm::Instance().ChangeSceneWithEffect(
        SceneType::Home, {.OnCover = &InitChallengeCupMap, .OnEnd = hushForWelcome, .BgMapId = CurrentMapId()});
}

// Runs as OnCover, so the map is swapped while the effect hides the screen.
void Model::InitChallengeCupMap() {
    ClientMgr::Instance().IsStartPlay = false;
    ClientMgr::Instance().EnterMap(CurrentMapId(), false, eMapMode::ChallengeCup);
}

// A stay ends with its room, so it begins anew after each level too.
void Model::OnEnterRoom() {
    Ref<Room> room = RoomManager::Instance().CurrentInRoom();
    if (!CupTerms::IsCupMap() || !room) return;
    _homeModel.EnterRoomNoEffect(room->Id());
}

// Clearing AlreadyChecked lets the next visit run its check again, and ending the roulette also
// brings the music back.
void Model::Leave() {
    EndRoulette();
    AlreadyChecked = false;
    _homeModel.DeInit();
}

// --- The roulette ---------------------------------------------------------------------------------------------------

bool Model::CheckForChallengeCup() {
    // AlreadyChecked stays set while a roulette is under way, so repeated calls in that time do
    // nothing.
    if (AlreadyChecked || !CupTerms::IsCupMap() || ClientMgr::Instance().IsInTheGame) return false;
    // The exchange returns the old flag, so the closing dialogue is tried on the first call only;
    // later calls return false.
    if (HasAllCups()) return !std::exchange(_dialogAllCompletedShowed, true) && Tell(DIALOG_ALL_COMPLETED);
    StorageChallengeCup& cup = GetData();
    // A guide that is due leads to the roulette even if today's hotel was shown, and then no new
    // hotel is tried for. Without it, a false from TryRandomHotelId and a hotel already shown
    // leave just the room's own dialogue.
    if (!IsGuideDue() && !TryRandomHotelId() && cup.TodayHotelShowed) {
        CompletedCheck = true;
        return cup.CupNumber > 0 && DialogueModel::Instance().TryShowDialogue(DialogueTriggerType::OnRoomUnlockEnter,
                                                                              std::to_string(CurrentRoomId()));
    }

    // Starts fetching quietly while the roulette plays. The result is ignored here because
    // OnHotelAnnounced leads to another check.
    TryDownload(CurrentRoom, false);
    AlreadyChecked = true;
    // Paused until EndRoulette resumes it.
    AudioManager::PauseAllMusic();
    cup.TodayHotelShowed = true;
    cup.EnterTime += 1;
    // The first visit raises EnterTime from 0 to 1 and gets the welcome; from 2 on the roulette
    // starts directly.
    if (cup.EnterTime > 1) {
        _roulette = StartRoutine(Spin(SecondsBeforeRoulette));
    } else {
        // The welcome doesn't close by itself, because SpinAfterWelcome closes it.
        TellBefore(DIALOG_CLICK_ENTER, {this, [this] { _roulette = StartRoutine(SpinAfterWelcome()); }}, false);
    }
    return true;
}

Routine Model::SpinAfterWelcome() {
    constexpr float pause = 0.3f;
    // Input is blocked while one dialogue leaves and the next has yet to open. The old window is
    // closed and a frame passes before Spin opens the dialogue again.
    Hold block = BlockInput();
    DialogueModel::ExitDialogue();
    co_await RealSeconds(pause);
    UIManager::Instance().CloseWindow(UINameConst::DialogueUI, true);
    co_await Frames(1);
    block.Release();
    co_await Spin(SecondsBeforeRoulette - pause);
}

// The chapter stands still at its first line until the roulette has stopped and named the hotel.
Routine Model::Spin(float delay) {
    // Without a dialogue, TellBefore has already called OnHotelAnnounced, so the roulette window
    // must not open any more.
    if (!TellBefore(DIALOG_TURN_WHEEL, {this, &Model::OnHotelAnnounced})) co_return;
    DialogueModel::Instance().SetCanTouch(false);
    co_await RealSeconds(delay);
    UIMain::Open();
}

// Shared by a normal finish and by leaving early, so it also has to work when no roulette is
// running.
void Model::EndRoulette() {
    _roulette.Stop();
    UIManager::Instance().CloseWindow(UIMain::Path, true);
    AudioManager::ResumeAllMusic();
}

void Model::OnHotelAnnounced() {
    EndRoulette();
    CompletedCheck = true;
    ZovuzAD::SendGameEvent("GAME_EVENT_TYPE_CHALLENGE_CUP_RANDOM_HOTEL", std::to_string(CurrentMapId()));
    CheckHotelResAndTryPopLackResUi();
}

void Model::CheckHotelResAndTryPopLackResUi() {
    DebugUtil::Log("Cup: CheckHotelResAndTryPopLackResUi");
    // Allows the check in the room entered next, which can then tell that room's dialogue.
    AlreadyChecked = false;
    if (WaitsForDownload(CurrentRoom)) return;
    // With the guide due the player stays here for it; otherwise the room is entered at once.
    if (!IsGuideDue()) return EnterRoom();
    RoomManager::Instance().CheckNeedClean();
    HotelWorldGuideManager::Instance().CheckGuide(CupGuide, 0);
}

// --- A finished room ------------------------------------------------------------------------------------------------

void Model::AfterChangeRoom() {
    if (!IsPastAllMain()) return TellOfFinishedRoom(CurrentRoomId());
    // The unlock check comes before CurrentRoomId is read, so a room unlocked by it is the one
    // entered. While a dialogue is open, entering is left to that dialogue.
    bool isNewRoom = RoomManager::Instance().UnLockNewRoomCheck();  // its chapter leads there
    _homeModel.RoomId = CurrentRoomId();
    if (isNewRoom && !UIManager::Instance().IsWindowOpen(UINameConst::DialogueUI)) {
        OnEnterNormalRoomFromHomeState(_homeModel.RoomId);
    }
}

void Model::TellOfFinishedRoom(int roomId) {
    // Told after the room's dialogue, or straight away when the room has none.
    auto close = [] { Tell(DIALOG_END); };
    auto trigger = DialogueTriggerType::OnRoomComplete;
    if (!DialogueModel::Instance().TryShowDialogue(trigger, std::to_string(roomId), close)) close();
}

// --- Downloads ------------------------------------------------------------------------------------------------------

// The roulette shows hotels of all worlds; the first comes with the game.
static LevelResVisiter::CheckMap GetResWorld() {
    // Covers the player's highest world and those of the hotels in the pool. If the highest is 4,
    // atlases for worlds 2, 3 and 4 are listed; if it is 1, none.
    int lastWorld = ClientMgr::Instance().MaxWorldID();
    for (const auto& map : Model::Instance().GetRandomHotelsPool()) lastWorld = std::max(lastWorld, map->WorldId);
    LevelResVisiter::CheckMap atlases;
    for (int world = 2; world <= lastWorld; ++world) {
        atlases[Format(LevelResVisiter::WORLD_RES_TEMPLATES[0], world)] = GroupEnum::World;
    }
    return atlases;
}

DownloadUtils::FileList Model::GetResAll(int roomId) {
    const LevelResVisiter& content = LevelResVisiter::Instance();
    DownloadUtils::FileList files;
    // The room and map lists may be absent; the third is wrapped in an optional only so that all
    // three can share one loop.
    for (const auto& some : {content.GetRoomNeedDownloadRes(roomId), content.GetMapNeedDownloadRes(CurrentMapId()),
                             std::optional(content.CheckNeedUpdateFile(GetResWorld()))}) {
        if (some) files.insert(files.end(), some->begin(), some->end());
    }
    return files;
}

bool Model::TryDownload(int roomId, bool popWin) {
    DebugUtil::Log("Cup: TryDownload1 - roomId:{0}", roomId);
    // True means that files are still missing. A running download is not started twice, whichever
    // room is asked for.
    if (DownloadStatus == DownloadStatus::Downloading) return true;
    DownloadStatus = DownloadStatus::Default;
    DownloadProgress = 0;
    DownloadUtils::FileList files = GetResAll(roomId < 0 ? CurrentRoomId() : roomId);
    DebugUtil::Log("Cup: need download, files:{0}", files.size());
    if (files.empty()) return false;

    if (Ferrunkit::Network::API::APIManager::Instance().HasNetwork() &&
        !Ferrunkit::Asset::VersionManager::Instance().OfflineMode()) {
        DebugUtil::Log("Cup: TryDownload2");
        // Set before the routine starts, so that a further call finds the download running.
        DownloadStatus = DownloadStatus::Downloading;
        DebugUtil::Log("Cup: start download, files:{0}", files.size());
        StartRoutine(DownloadUtils::DownloadRes(this, std::move(files)));
    } else {
        DownloadStatus = DownloadStatus::NeedDownload;
        if (popWin) CommonUtils::OpenCommonConfirmWindow({.DescString = Localized("UI_no_internet_tips")});
    }
    return true;
}

// The window comes first, so that a notice lies over it.
bool Model::WaitsForDownload(int roomId) {
    if (!TryDownload(roomId, false)) return false;
    UIDownload::Open();
    // The first attempt kept silent. This second one shows the notice, or starts the download if
    // the network has come back meanwhile.
    if (DownloadStatus == DownloadStatus::NeedDownload) TryDownload(roomId, true);
    return true;
}

void Model::OnDownloadVersionFileFailed() {
    DebugUtil::Log("ChallengeCup Model OnDownloadVersionFileFailed");
    // Only Downloading blocks a new attempt, so this status lets TryDownload start over.
    DownloadStatus = DownloadStatus::NeedDownload;
}

void Model::OnDownloadResFailed() {
    DebugUtil::Log("ChallengeCup Model OnDownloadResFailed");
    DownloadStatus = DownloadStatus::NeedDownload;
}

void Model::OnDownloadFinished() {
    DebugUtil::Log("ChallengeCup Model OnDownloadFinished");
    // Default is no proof that all files are there; the next TryDownload builds the list afresh.
    DownloadStatus = DownloadStatus::Default;
}

}  // namespace ChallengeCup
