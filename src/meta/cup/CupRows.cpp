// How the cup meets the rest of the game: its start, home, levels, its guide and its cheats.
#include "app/core/StartStep.h"
#include "guide/story/DialogueModel.h"
#include "guide/world/GuideSteps.h"
#include "level/ClientMgr.h"
#include "level/LevelListener.h"
#include "meta/cup/Model.h"
#include "meta/cup/UICupShow.h"
#include "meta/decoration/UIDecorationMainController.h"
#include "meta/home/HomeRows.h"
#include "meta/home/UIMainGroupController.h"
#include "meta/levelstart/LevelObjWindow.h"
#include "meta/rooms/Room.h"
#include "meta/rooms/RoomManager.h"
#include "player/flights/CurrencyUtils.h"
#include "save/Save.h"
#include "ui/cheats/Cheat.h"
#include "ui/window/UIManager.h"
#include "ui/window/UINameConst.h"

namespace ChallengeCup {
namespace {

// Registering only stores the function; Init runs when the start step is carried out.
const Registered<StartStep> NAMELESS{{Model::TypeName, [] { Model::Instance().Init(); }}};

// --- Home -----------------------------------------------------------------------------------------------------------

bool IsUnlocked() { return Model::CheckChallengeCupEnable() || Model::GetData().IsUnlockChallengeCup; }
// Shared by the home button and the CupAtHome row, so both ways in go through the same hotel draw
// and download check.
void EnterCup() { Model::Instance().EnterChallengeRoom(); }

// Prefers the room the player is in, then the cup's current room, and gives an empty name if
// neither exists.
std::string NameOfShownRoom() {
    auto& rooms = Gameplay::RoomManager::Instance();
    Ref<Room> room = rooms.CurrentInRoom() ? rooms.CurrentInRoom() : rooms.GetRoom(Model::CurrentRoomId());
    return room ? room->Data().RoomName() : "";
}

// Not while the roulette has yet to name it.
int HotelToAnnounce() {
    // TodayHotelShowed is already set when the roulette starts, so it isn't enough alone.
    // AlreadyChecked stays true until the hotel has been announced, and 0 means there is nothing
    // to announce.
    bool isKnown = Model::GetData().TodayHotelShowed && !Model::Instance().AlreadyChecked;
    return isKnown && !Model::HasAllCups() ? Model::CurrentMapId() : 0;
}

// The button's condition also accepts the stored unlock flag, which the unlock cheat sets, while
// CupAtHome below asks CheckChallengeCupEnable alone.
const Registered<HomeButton> NAMELESS{{HomeSlot::ChallengeCup, &IsUnlocked, &EnterCup}};
const Registered<HomeButton> NAMELESS{{HomeSlot::ChallengeCupShow, [] { return true; }, [] { UICupShow::Show(); }}};
const Registered<CupAtHome> NAMELESS{{
    .IsEnabled = &Model::CheckChallengeCupEnable,
    .Enter = &EnterCup,
    .OnRoomReady = [] { Model::Instance().CheckForChallengeCup(); },
    .Leave = [] { Model::Instance().Leave(); },
    .RoomName = &NameOfShownRoom,
    .MapToAnnounce = &HotelToAnnounce,
}};

// --- Levels ---------------------------------------------------------------------------------------------------------

// Its tokens are saved in one step with the win.
const Registered<LevelListener> NAMELESS{{.OnEnd = [](int, bool won) { Model::Instance().OnLevelEnd(won); }}};

// --- The guide ------------------------------------------------------------------------------------------------------

using Home = UIMainGroupController;

// Handed to the guide as a function, so the counter is looked up when asked for and not at
// registration.
Ref<Node> TokenCounter() { return CurrencyUtils::GetTransform(TopCurrencyType::DecoCoin); }

void CloseLevelWindow() {
    // The window may already be gone; home is asked to show itself again either way.
    if (auto window = LevelObjWindow::Get()) window->CloseWindowWithinUIMgr(true);
    Home::TryAnimShow();
}

void TellOfFirstRoom() {
    // The guide may end after the player has left the cup, where this dialogue would be out of
    // place.
    if (ClientMgr::Instance().CurMapMode != eMapMode::ChallengeCup) return;
    constexpr const char* firstRoom = "601";
    DialogueModel::Instance().TryShowDialogue(DialogueTriggerType::OnRoomUnlockEnter, firstRoom);
}

// The order of the steps follows the screens. Step 1000006 points into the level window and runs
// CloseLevelWindow, which brings home back so that step 1000007 can point at a button there.
const Registered<WorldGuide> NAMELESS{{
    .GuideStep = GuideId::WorldGuide_ChallengeCup,
    .Steps = {Tip(1000001),
              Highlight(1000002, In(&UIDecorationMainController::Opened, &UIDecorationMainController::CleanBtn))
                  .Radius(0.7f),
              Highlight(1000003, &TokenCounter).Radius(0.7f),
              Highlight(1000004, AtHome(&Home::UpgradeBtn)).Radius(0.7f), PressPlayAtHome(1000005),
              Highlight(1000006, In(&LevelObjWindow::Get, &LevelObjWindow::NormalPlayBtnTrans))
                  .Radius(0.45f)
                  .Does(&CloseLevelWindow),
              Highlight(1000007, AtHome(&Home::ChapterViewBtn)).Radius(0.8f)},
    .AfterEnd = &TellOfFirstRoom,
}};

// --- Cheats ---------------------------------------------------------------------------------------------------------

void EndRoomShow(const CheatInput&) {
    ModelHome& stay = Model::Instance().HomeModel();
    // The show belongs to a room, so the cheat is refused before the stay is told that one is
    // over.
    if (!stay.IsInRoom()) throw CheatRefused("Enter a room of the cup first.");
    stay.OnRoomCompleteShowOver();
}

void SetHotel(const CheatInput& in) {
    // An unknown map id is refused here, before it can be stored as the hotel to use.
    if (!WorldConfigModel::GetConfigMap(in.Number(), true)) throw CheatRefused("There is no such hotel.");
    Model::Debug_SetRandomHotelId(in.Number());
}

// Each row holds a label, its English text, the action and what happens to the panel. Only
// SetHotel reads the input; the others ignore it.
std::vector<DebugCfg> GetChallengeCupCfgs() {
    using enum CheatPanel;
    return {
        {"显示完成房间截图", "End the show of a finished room", &EndRoomShow, Closes},
        {"强制刷新酒店", "Draw another hotel", [](auto&) { Model::Instance().Debug_ForceRefreshHotel(); }, Closes},
        {"重置支线关卡数据", "Forget the cup", [](auto&) { Model::Instance().Debug_ClearChallengeCupData(); }, Closes},
        {"强制解锁支线关卡", "Unlock the cup", [](auto&) { Model::GetData().IsUnlockChallengeCup = true; }, Closes},
        {"弹出缺装修币弹窗", "Too few tokens",
         [](auto&) { UIManager::Instance().OpenWindow(UINameConst::UILackOfStar, UIWindowType::Normal); }, Closes},
        {"随机指定酒店(重启游戏生效)", "Set the hotel, after a restart (1: map)", &SetHotel, Closes},
    };
}

// Takes the function itself, so the rows are built when it is called.
const Registered<CheatTab> NAMELESS{{44, "Room支线关卡", "Challenge cup", &GetChallengeCupCfgs}};

}  // namespace
}  // namespace ChallengeCup
