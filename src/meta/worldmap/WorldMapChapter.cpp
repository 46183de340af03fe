/*
 * Builds the map of one world in a routine, then turns page changes and taps into one chosen hotel
 * whose rooms are shown in the window of RoomSelectController. Pages and cells have to exist
 * before the arrival or the first choice. From then on the pager reports the page it rests on, and
 * OnChooseRestaurant moves the selection. The chapter is left through StartEnterRoom, which zooms
 * into a room, or through ChangeWorld. MarkShowMapUnlock in HotelMapModel is shared by these
 * steps: while it is set, the rooms stay faded out.
 */
#include "meta/worldmap/WorldMapChapter.h"

#include <algorithm>

#include "app/core/DebugUtil.h"
#include "config/world/WorldConfigModel.h"
#include "engine/motion/Tween.h"
#include "guide/HotelWorldGuideManager.h"
#include "meta/home/UIMainGroupController.h"
#include "meta/home/currency/UICurrencyGroupController.h"
#include "meta/progress/window/WorldPlanes.h"
#include "meta/rooms/RoomManager.h"
#include "meta/worldmap/MapParts.h"
#include "meta/worldmap/RestaurantCellController.h"
#include "meta/worldmap/RoomSelectController.h"
#include "meta/worldmap/WorldMapController.h"
#include "meta/worldmap/WorldMapScroll.h"
#include "player/progress/HotelMapModel.h"
#include "player/scene/CutSceneCtrl.h"
#include "ui/common/CommonUtils.h"
#include "ui/sound/AudioManager.h"
#include "ui/window/UIManager.h"

using Ferrunkit::DebugUtil;

// Callers keep the result in a local of their routine, so the pause lasts exactly as long as the
// routine does. The map window has to be open.
static Hold PauseMap() { return WorldMapController::Opened()->PauseInteractive(); }

static void BringButtonsBack() {
    UIMainGroupController::TryAnimShow();
    if (auto rooms = RoomSelectController::Opened()) rooms->PlayInAnima();
}

void WorldMapChapter::OnCreate() {
    _pager = Host().Find("Root/ScrollView")->Add<WorldMapScroll>();
    // Nothing is reported before CreatePages has handed over the pages, as GotoPage returns at
    // once without any.
    _pager->DelegatePageChanged = {this, &WorldMapChapter::OnPageChanged};
    auto& events = EventDispatcher::Instance();
    events.AddEventListener(EventEnum::StartEnterRoom, {this, &WorldMapChapter::OnStartEnterRoom});
    events.AddEventListener(EventEnum::StartDragWorldBg, {this, &WorldMapChapter::FadeRoomSelect});
}

// --- Coming ---------------------------------------------------------------------------------------------------------

void WorldMapChapter::OnOpenWindow(int worldId, int chooseMapId, bool showArrive) {
    _world = WorldConfigModel::GetConfigWorld(worldId);
    _maps = WorldConfigModel::GetConfigMapsByWorld(worldId);
    // Both start at the same hotel, but only _lastChosenMapId follows the selection later;
    // _initMapId stays for the unlock.
    _initMapId = _lastChosenMapId = chooseMapId;
    StartRoutine(Build(showArrive));
}

static bool IsMapCovered() {
    return CutSceneCtrl::IsPlaying() || UIManager::Instance().IsWindowOpen(UINameConst::WorldLoadingUI);
}

Routine WorldMapChapter::Build(bool showArrive) {
    constexpr float delay = 0.1f;  // the home screen opens meanwhile, with a music of its own
    co_await Seconds(delay);
    Hold paused = PauseMap();
    AudioManager::PlayMusic(_world->WorldBGM);
    if (auto bar = UICurrencyGroupController::Instance()) bar->ChangeWorldCoin(WorldId());
    // The arrival needs the planes made here, and the first choice needs both the cells and the
    // number of the first hotel page.
    CreatePages();
    CreateCells();
    if (showArrive) co_await Arrive();
    if (auto cell = CellOf(_initMapId)) ClickRestaurantAction(_initMapId, *cell);
    // Replaces the move that the click above has just begun. The hotel stays chosen until the
    // pager rests on the last page, which holds no hotel, and OnPageChanged then clears the
    // choice.
    if (HotelMapModel::Instance().MarkShowWorldUnlock) _pager->GotoLastPage();
    // After an arrival the buttons still have to come back, which OnArrived sees to. Without one,
    // news waits until no cut scene or loading window covers the map.
    if (showArrive) co_return OnArrived();
    while (IsMapCovered()) co_await NextFrame();
    ShowWhatIsNew();
}

Ref<Node> WorldMapChapter::Place(const std::string& name) const {
    return Host().Find("Root/ScrollView/Viewport/Content/" + name);
}

// Lays out the pages from left to right. With a plane back and three hotels, page 0 is that plane,
// 1 to 3 are the hotels and 4 is the plane onward; without a plane back the hotels start at 0.
// FirstHotelPage relies on this order. The place of the next world is a page even when its plane
// can't be made.
void WorldMapChapter::CreatePages() {
    constexpr int firstWorldId = 1;
    std::string folder = Format("UI/TarvikMaps/World{0}/", WorldId());
    std::vector<Ref<Node>> pages;
    if (WorldId() != firstWorldId) {
        _preWorld = PreWorldController::Create(folder + "PreWorld", *Place("PreWorldPos"));
        if (!_preWorld) DebugUtil::LogError("no go pre world btn {0}PreWorld", folder);
    }
    if (_preWorld) {
        _preWorld->NextAction = {this, &WorldMapChapter::GoPreBtnClicked};
        pages.push_back(Place("PreWorldPos"));
    }
    for (size_t i = 1; i <= _maps.size(); ++i) pages.push_back(Place(Format("RestaurantPos{0}", i)));
    pages.push_back(Place("NextWorldPos"));
    _pager->Init(pages);

    // Init took its own copy of the list, so the last place can still be read from this one.
    _nextWorld = NextWorldController::Create(folder + "NextWorld", *pages.back());
    if (!_nextWorld) return;
    _nextWorld->tableChapter = _world;
    _nextWorld->NextAction = {this, &WorldMapChapter::GoNextBtnClicked};
}

void WorldMapChapter::CreateCells() {
    for (const auto& map : _maps) {
        size_t number = _cells.size() + 1;
        auto cell = MapParts::Make<Cell>(Format("UI/TarvikMaps/World{0}/RestaurantCell{1}", WorldId(), number),
                                         *Place(Format("RestaurantPos{0}", number)));
        // Stops rather than skips, because numbers come from the size of _cells: after a skip, the
        // next hotel would take the number of the one that failed, and cells would no longer match
        // their places.
        if (!cell) return;
        _cells.push_back(cell);
        cell->ClickedAction = {this, &WorldMapChapter::ClickRestaurantAction};
        cell->SetData(map, {this, &WorldMapChapter::OnCellDownloadEnd});
        // The hotel about to be unlocked is first shown locked, so that ShowMapUnlock has
        // something to open. That method also takes the state back.
        bool awaitsUnlock = map->MapId == _initMapId && HotelMapModel::Instance().MarkShowMapUnlock;
        if (awaitsUnlock) cell->SetDisplayState(Cell::DisplayState::Locked);
    }
}

Ref<RestaurantCellController> WorldMapChapter::CellOf(int mapId) const {
    auto cell = std::ranges::find(_cells, mapId, [](const Ref<Cell>& each) { return each->MapId(); });
    return cell != _cells.end() ? *cell : nullptr;
}

// Comes in by the plane back if there is one, otherwise by the plane onward, and waits as many
// seconds as PlayArrive returns. With neither plane it ends at once.
Routine WorldMapChapter::Arrive() {
    if (_preWorld) {
        _pager->GotoPage(0);
        co_await Seconds(_preWorld->PlayArrive());
    } else if (_nextWorld) {
        _pager->GotoLastPage();
        co_await Seconds(_nextWorld->PlayArrive());
    }
}

void WorldMapChapter::OnArrived() {
    // With an unlock to show, the buttons wait, since ShowMapUnlock brings them back itself.
    if (!HotelMapModel::Instance().MarkShowMapUnlock) return BringButtonsBack();
    StartRoutine(ShowMapUnlock());
}

void WorldMapChapter::ShowWhatIsNew() {
    HotelMapModel& progress = HotelMapModel::Instance();
    // Reading the mark also clears it, so the guide is asked for once. If both marks are set, the
    // world goes first and the hotel's mark stays for later.
    if (std::exchange(progress.MarkShowWorldUnlock, false)) {
        HotelWorldGuideManager::Instance().CheckGuide(HotelWorldGuideStepEnum::WorldUnlockGuide, 0);
    } else if (progress.MarkShowMapUnlock) {
        StartRoutine(ShowMapUnlock());
    }
}

// Plays the unlock of the initial hotel, then leads on: to a download if the map isn't here,
// otherwise into its first room. Without a cell there is nothing to play, but the mark is still
// cleared and the buttons still return.
Routine WorldMapChapter::ShowMapUnlock() {
    constexpr float admiringSeconds = 2;
    Hold paused = PauseMap();
    Ref<Cell> cell = CellOf(_initMapId);
    if (cell) {
        AudioManager::PlaySound("sfx_map_HotelUnlock");
        Ref<Node> sparks = MapParts::Make("UI/TarvikMaps/WorldCommon/UnLock_UI_TX", *Host().Find("Root"));
        co_await cell->PlayUnlockAnima();
        co_await Seconds(admiringSeconds);
        sparks->Destroy();
    }
    // Has to fall before RefreshRoomSelect below, as ReshowRoomSelect fades the rooms out while it
    // is set.
    HotelMapModel::Instance().MarkShowMapUnlock = false;
    CommonUtils::CloseGlobalMask();
    BringButtonsBack();
    if (!cell) co_return;

    if (cell->CurState() == Cell::DisplayState::Locked) cell->SetDisplayState(cell->PreState());
    RefreshRoomSelect();
    if (!MapParts::IsMapHere(_initMapId)) co_return cell->AutoDownloadMapRes(Cell::AutoRule::NewestMap);
    auto map = WorldConfigModel::GetConfigMapExtend(_initMapId);
    if (!map || map->HomeRoomList.empty()) co_return;
    // Takes the same way as a tap on a room, so the checks in OnStartEnterRoom apply here too.
    CommonEvent::DispatchEvent(EventEnum::StartEnterRoom, map->HomeRoomList.front()->id, _initMapId);
}

// --- Pages ----------------------------------------------------------------------------------------------------------

// The arrows belong to the home screen, which may be opened anew at any time.
void WorldMapChapter::OnFrame() {
    auto screen = UIMainGroupController::Instance();
    if (!screen) return;
    bool canTurn = !_cells.empty() && !screen->IsUIOut();
    screen->TurnPage = {this, &WorldMapChapter::TurnPage};
    // The way back ends at the first hotel. The way onward stays open on the first page even if
    // IsLastPage holds there, as it does when the chosen hotel is the last in the game.
    screen->ShowPageArrows(canTurn && !IsFirstPage(), canTurn && (IsFirstPage() || !IsLastPage()));
}

bool WorldMapChapter::IsFirstPage() const { return _pager->CurrentPage() <= FirstHotelPage(); }

bool WorldMapChapter::IsLastPage() const {
    return _pager->IsLastPage() || (_chosen && WorldConfigModel::IsTheLastMapInGame(_chosen->MapId()));
}

void WorldMapChapter::ScrollMapGotoNext() { _pager->GotoRightPage(); }
void WorldMapChapter::ScrollMapGotoPrevious() { _pager->GotoLeftPage(); }

// Stops at the first hotel, so this way never leads to the plane back; too high a page is clamped
// by GotoPage. The rooms fade back in when the pager rests on a hotel whose rooms can be shown.
void WorldMapChapter::TurnPage(int pages) {
    if (pages < 0 && IsFirstPage()) return;
    FadeRoomSelect();
    _pager->GotoPage(_pager->CurrentPage() + pages);
}

void WorldMapChapter::OnPageChanged(int page) {
    // With a plane back, page 3 is index 2. The plane back gives -1 and the plane onward an index
    // past the cells, and both clear the choice.
    int index = page - FirstHotelPage();
    OnChooseRestaurant(index >= 0 && index < int(_cells.size()) ? _cells[size_t(index)] : nullptr);
}

// --- The chosen hotel -----------------------------------------------------------------------------------------------

void WorldMapChapter::ClickRestaurantAction(int, Cell& cell) {
    if (_chosen.Get() != &cell) {
        auto index = std::ranges::find(_cells, &cell, &Ref<Cell>::Get) - _cells.begin();
        _pager->GotoPage(FirstHotelPage() + int(index));
    }
    // Chooses at once instead of waiting for the scroll. When the pager comes to rest there,
    // OnPageChanged chooses the same cell again, which only shows its rooms anew.
    OnChooseRestaurant(&cell);
}

void WorldMapChapter::OnChooseRestaurant(Ref<Cell> cell) {
    if (cell == _chosen) return ReshowRoomSelect();
    HideCurMapName();
    // A page without a hotel leaves _lastChosenMapId alone, so a failed flight can still come back
    // to the hotel seen before.
    if (!cell) return;
    _chosen = cell;
    _lastChosenMapId = cell->MapId();
    cell->SetSelected(true);
    RefreshRoomSelect();
}

void WorldMapChapter::HideCurMapName() {
    if (Ref<Cell> cell = std::exchange(_chosen, nullptr)) cell->SetSelected(false);
}

void WorldMapChapter::OnCellDownloadEnd(Cell& cell) {
    // A download may end for a hotel that is no longer chosen; its rooms must not replace those on
    // show.
    if (_chosen.Get() == &cell) RefreshRoomSelect();
}

bool WorldMapChapter::CanShowRooms() const {
    return _chosen && _chosen->MapModel().IsUnlocked() && _chosen->CurState() != Cell::DisplayState::Download;
}

void WorldMapChapter::RefreshRoomSelect() {
    // If the rooms can't be shown, an open window keeps those of the earlier hotel, and the call
    // below fades it out.
    if (CanShowRooms()) RoomSelectController::Open(_chosen->MapModel().StaticData);
    ReshowRoomSelect();
}

void WorldMapChapter::ReshowRoomSelect() {
    auto rooms = RoomSelectController::Opened();
    if (!rooms || !_chosen) return;
    if (!CanShowRooms() || HotelMapModel::Instance().MarkShowMapUnlock) return rooms->PlayFadeOut();
    rooms->PlayFadeIn();
}

void WorldMapChapter::FadeRoomSelect() {
    if (auto rooms = RoomSelectController::Opened()) rooms->PlayFadeOut();
}

// --- Going ----------------------------------------------------------------------------------------------------------

void WorldMapChapter::OnStartEnterRoom(const BaseEvent& event) {
    int roomId = event.Get<int>(0), mapId = event.Get<int>(1);
    // A second tap during the zoom is dropped, as is an event without a room or map.
    if (!IsActive() || _entering.Running() || roomId == 0 || mapId == 0) return;
    // With a hotel chosen, only its own rooms can be entered; with none, any map will do.
    if (_chosen && _chosen->MapId() != mapId) return;
    _entering = StartRoutine(ZoomIntoRoom(roomId, mapId));
}

Routine WorldMapChapter::ZoomIntoRoom(int roomId, int mapId) {
    constexpr float zoom = 1.6f, zoomSeconds = 1, secondsToCover = 0.5f;
    Hold paused = PauseMap();
    if (_chosen) _chosen->PlayAnimaOutNameObj();
    if (auto rooms = RoomSelectController::Opened()) rooms->PlayOutAnima();
    UIMainGroupController::HideOtherUIForPopPanel();
    Tween::Scale(*Host().Find("Root"), zoom, zoomSeconds);
    // The scene change starts half way through the zoom, which takes a full second, so the picture
    // is still moving when it begins.
    co_await Seconds(secondsToCover);
    WorldMapController::EnterRoom(roomId, mapId);
}

void WorldMapChapter::GoNextBtnClicked() {
    AudioManager::PlaySound("sfx_newmap_unlock");
    ChangeWorld(_world->Post_id, false);
}

void WorldMapChapter::GoPreBtnClicked() {
    AudioManager::PlaySound("sfx_newmap_unlock");
    HotelMapModel::Instance().MarkShowMapUnlock = false;  // what is new lies the other way
    ChangeWorld(_world->Pre_id, true);
}

void WorldMapChapter::ChangeWorld(int worldId, bool toLast) {
    DebugUtil::Log("Go Next Chapter {0}", worldId);
    auto maps = WorldConfigModel::GetConfigMapsByWorld(worldId);
    // Checked before anything is closed, so a world that is unknown or has no hotels only leaves a
    // line in the log.
    if (!WorldConfigModel::IsConfigExistWorld(worldId) || maps.empty()) {
        return DebugUtil::Log(toLast ? "{0} 没有上一章节id" : "{0} 没有下一章节id", WorldId());
    }
    Gameplay::RoomManager::Instance().SetCurrentChapter(worldId);
    Delegate<void(bool)> onLoaded{this, &WorldMapChapter::OnWorldLoaded};
    // Going back lands on the last hotel of the other world, going onward on its first, so the
    // player meets the hotel nearest to the border crossed.
    int mapId = (toLast ? maps.back() : maps.front())->MapId;
    UIManager::Instance().CloseWindow(UINameConst::WorldMap);
    UIManager::Instance().OpenWindow(UINameConst::WorldLoadingUI, UIWindowType::Normal,
                                     {worldId, mapId, onLoaded, true});
}

// When it went well, the loading window has shown the other world already.
void WorldMapChapter::OnWorldLoaded(bool isGood) {
    if (isGood) return;
    // Undoes what the attempt has changed: the chapter goes back to this world, and no unlock is
    // celebrated on return.
    HotelMapModel::Instance().MarkShowMapUnlock = false;
    Gameplay::RoomManager::Instance().SetCurrentChapter(WorldId());
    // The last chosen hotel may have no cell here; the last hotel of this world then takes its
    // place.
    int mapId = CellOf(_lastChosenMapId) ? _lastChosenMapId : _maps.back()->MapId;
    UIManager::Instance().OpenWindow(UINameConst::WorldMap, UIWindowType::Fixed, {WorldId(), mapId, false});
    UIMainGroupController::Show();
    BringButtonsBack();
}
