/*
 * Fills a row of room cells from the config of one map, and slides or fades that row as a whole.
 * The cells are made once, from the children of RoomList; each opening with a map hides them all
 * and then shows as many as there are rooms for. A tap goes from the cell straight out as an
 * event, so the window itself doesn't handle it. Once the cells are filled, a hint may point at
 * the first one with work left.
 */
#include "meta/worldmap/RoomSelectController.h"

#include <algorithm>

#include "config/world/WorldConfigModel.h"
#include "engine/ui/Graphic.h"
#include "meta/rooms/Room.h"
#include "meta/rooms/RoomManager.h"
#include "player/HotelUtils.h"
#include "player/progress/HotelMapModel.h"
#include "ui/texts/LocalizeGlyphraPanelo.h"
#include "ui/window/UIManager.h"

WINDOW_CLASS(RoomSelectController)

// One room: its picture, its name, and how much of it is furnished.
class RoomSelectCellController : public Component {
public:
    void Show(const TableRoom& config, int mapId) {
        Ref<Room> room = Gameplay::RoomManager::Instance().GetRoom(config.id);
        int owned = room->OwnNodeCount(), total = room->NodeCount();
        _roomId = config.id;
        _mapId = mapId;
        // Needs both an open room and something still to own: 3 of 5 counts as work left, 5 of 5
        // doesn't, and a locked room never does.
        _hasWorkLeft = room->IsUnlock() && owned < total;

        Host().SetActive(true);
        Host().Get<Image>("Bg/Image")->SetSprite(HotelUtils::GetSprite("WorldRoomIcon/WorldRoomIcon", config.icon));
        SetTerm(*Host().Get<Label>("Name"), config.Room_Name);
        Host().Find("NameBG")->SetActive(room->IsUnlock());
        Host().Find("Lock")->SetActive(!room->IsUnlock());
        GetComponent<Button>()->SetInteractable(room->IsUnlock());
        Host().Find("Progress")->SetActive(total > 0);  // a room may be only announced
        Host().Get<Label>("Progress/ProgressText")->SetText(Format("{0}/{1}", owned, total));
        Host().Get<Slider>("Progress")->SetValue(total > 0 ? float(owned) / float(total) : 0);
    }

    void Hide() {
        // CheckDecotip searches hidden cells too, so a flag left from an earlier map would draw
        // the hint to a cell nobody sees.
        _hasWorkLeft = false;
        Host().SetActive(false);
    }

    bool HasWorkLeft() const { return _hasWorkLeft; }

    void ClickOnCell() {
        // The room goes first and the map second, the order in which
        // WorldMapChapter::OnStartEnterRoom reads them.
        if (MapParts::IsMapHere(_mapId)) CommonEvent::DispatchEvent(EventEnum::StartEnterRoom, _roomId, _mapId);
    }

private:
    int _roomId = 0, _mapId = 0;
    bool _hasWorkLeft = false;
};

void RoomSelectController::Open(Row<Maps> map) {
    UIManager::Instance().OpenWindow(UINameConst::UIRoomSelect, UIWindowType::Fixed, {map});
}

Ref<RoomSelectController> RoomSelectController::Opened() {
    return UIManager::Instance().GetOpenedWindowByPath<RoomSelectController>(UINameConst::UIRoomSelect);
}

void RoomSelectController::PrivateAwake() {
    isPlayDefaultOpenAudio = isPlayDefaultCloseAudio = false;
    _roomList = FindObj("RoomList");
    for (const Ref<Node>& slot : _roomList->Children()) {
        _cells.push_back(slot->Add<RoomSelectCellController>());
        BindClick(slot, {_cells.back().Get(), &RoomSelectCellController::ClickOnCell});
    }
}

void RoomSelectController::OnOpenWindow(const Args& args) {
    auto map = args.Get<Row<Maps>>(0);
    if (!map) return;
    _hint.Hide();
    for (auto& cell : _cells) cell->Hide();
    auto extend = WorldConfigModel::GetConfigMapExtend(map->MapId);
    // The shorter list decides: 6 rooms on 4 cells leave the last two rooms out, 4 rooms on 6
    // cells leave the last two cells hidden. Without an extended config the count is 0.
    size_t count = extend ? std::min(_cells.size(), extend->HomeRoomList.size()) : 0;
    for (size_t i = 0; i < count; ++i) _cells[i]->Show(*extend->HomeRoomList[i], map->MapId);
    CheckDecotip(map->MapId);
}

void RoomSelectController::CheckDecotip(int mapId) {
    constexpr Vec2 aboveCell{0, 120};
    HotelMapModel& progress = HotelMapModel::Instance();
    // Cells stand in the order of the config's rooms, so this is the earliest room with work left.
    // OnOpenWindow has hidden the old hint before, so an early return leaves none.
    auto target = std::ranges::find_if(_cells, [](auto& cell) { return cell->HasWorkLeft(); });
    if (target == _cells.end() || !progress.IsUnlock(mapId)) return;
    if (!HotelUtils::CanPlayLevel(progress.GetLatestLevelByMap(mapId))) {
        _hint.Show((*target)->Host(), aboveCell, "Tutorial_mapstart_text02");
    } else if (!progress.IsAlreadyShowDialog(mapId)) {
        _hint.Show((*target)->Host(), aboveCell, "Tutorial_mapstart_text04");
    }
}

void RoomSelectController::PlayInAnima() {
    constexpr float aboveButtons = 132.4f;
    Slide(aboveButtons);
}

void RoomSelectController::PlayOutAnima() {
    constexpr float belowScreen = -200;
    Slide(belowScreen);
    _hint.Hide();
}

void RoomSelectController::Slide(float height) {
    constexpr float seconds = 0.5f;
    // An earlier slide may still be under way and would pull the row to its own height.
    _slide.Kill();
    _slide = Tween::MoveAnchored(*_roomList, {0, height}, seconds, {0, 1});
}

void RoomSelectController::Fade(bool isIn) {
    constexpr float seconds = 0.35f;
    Ref<CanvasGroup> group = _roomList->Get<CanvasGroup>();
    // Switches at once rather than when the fade ends, so a row that is still fading out takes no
    // more taps.
    group->BlocksHits = isIn;
    _fade.Kill();
    _fade = Tween::Fade(*group, isIn ? 1 : 0, seconds);
}
