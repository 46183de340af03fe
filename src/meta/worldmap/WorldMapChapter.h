#pragma once
#include <vector>

#include "app/buses/EventDispatcher.h"
#include "config/world/WorldTables.h"
#include "engine/scene/Node.h"

class NextWorldController;
class PreWorldController;
class RestaurantCellController;
class WorldMapScroll;

// One world from left to right: the plane back, its hotels, the plane onward. It knows which hotel is chosen, and leads
// into that one's rooms or to another world.
class WorldMapChapter : public Component {
public:
    void OnOpenWindow(int worldId, int chooseMapId, bool showArrive);

    int WorldId() const { return _world->WorldId; }
    Ref<NextWorldController> NextWorld() const { return _nextWorld; }  // none until the map is built
    Ref<RestaurantCellController> CellOf(int mapId) const;
    Ref<RestaurantCellController> ChosenCell() const { return _chosen; }

    // --- For the arrows at the sides --------------------------------------------------------------------------------
    void ScrollMapGotoNext();
    void ScrollMapGotoPrevious();
    void FadeRoomSelect();
    bool IsFirstPage() const;  // the plane back counts as none
    bool IsLastPage() const;

    // --- For the planes ---------------------------------------------------------------------------------------------
    void HideCurMapName();
    void GoNextBtnClicked();
    void GoPreBtnClicked();
    void ChangeWorld(int worldId, bool toLast);

private:
    using Cell = RestaurantCellController;

    void OnCreate() override;
    void OnFrame() override;

    Routine Build(bool showArrive);
    Ref<Node> Place(const std::string& name) const;
    void CreatePages();
    void CreateCells();
    Routine Arrive();
    void OnArrived();
    void ShowWhatIsNew();
    Routine ShowMapUnlock();

    int FirstHotelPage() const { return _preWorld ? 1 : 0; }
    void TurnPage(int pages);
    void OnPageChanged(int page);
    void ClickRestaurantAction(int mapId, Cell& cell);
    void OnChooseRestaurant(Ref<Cell> cell);
    void OnCellDownloadEnd(Cell& cell);
    bool CanShowRooms() const;
    void RefreshRoomSelect();
    void ReshowRoomSelect();

    void OnStartEnterRoom(const BaseEvent& event);
    Routine ZoomIntoRoom(int roomId, int mapId);
    void OnWorldLoaded(bool isGood);

    Row<Tamberlo::ConfigHub::World::Worlds> _world;
    Rows<Tamberlo::ConfigHub::World::Maps> _maps;
    int _initMapId = 0;        // to look at first
    int _lastChosenMapId = 0;  // to come back to when a flight fails
    Ref<WorldMapScroll> _pager;
    Ref<PreWorldController> _preWorld;
    Ref<NextWorldController> _nextWorld;
    std::vector<Ref<Cell>> _cells;
    Ref<Cell> _chosen;
    RoutineHandle _entering;
};
