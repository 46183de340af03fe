#pragma once
#include <map>
#include <memory>
#include <vector>

#include "config/world/WorldConfigModel.h"
#include "level/map/MapPart.h"
#include "level/paths/ScenePoints.h"
#include "ui/window/UIWindow.h"

class BaseComponent;
class BaseGroupComponent;
class ClubCenterComponent;
class FountainComponent;
class Guest;
class HotelBaseComponent;
class HotelComponent;
class HotelGuestComponent;
class HotelLevelCollection;
class HotelMapResController;
class LoverComponent;
class MapView;
class MusicianComponent;
class OssaController;
class PetFeedingZoneComponent;
class PointNode;
class PointNodeParent;
class RoomComponent;
class SimpleScenodePool;
class StageComponent;
enum class eHotelComponentType;
struct HotelTimelineConfig;
struct ResponseAreaConfig;
struct SpecialTimelineConfig;

// The magic ladders that a level takes away, and those that it brings back.
struct MagicLadderChanges {
    std::vector<Ref<OssaController>> Disappear, Appear;
    bool Any() const { return !Disappear.empty() || !Appear.empty(); }
};

// The window that shows one hotel and owns all that lives in it. Here the level, facilities, guests and staff find each
// other. What a look-up doesn't find is none, -1, (0, 0) or empty.
class HotelMapBaseController : public UIWindow {
public:
    using Maps = WorldConfigModel::Maps;
    using Facility = Ref<HotelBaseComponent>;

    HotelMapBaseController();
    ~HotelMapBaseController() override;
    bool IsUsedInTaskChokedEvent() const override { return false; }
    bool IsMap() const override { return true; }

    // --- What it is made of -----------------------------------------------------------------------------------------
    Ref<HotelLevelCollection> LevelCollection;
    Row<Maps> CurMapConfig;
    float RoleScale = 1;  // of every character

    Ref<Node> MapUILayer;             // bubbles and texts; hidden outside of a level
    Ref<Node> EffectRoot, GuestRoot;  // guests are made here; once on a point they are in its layer
    Ref<Node> ResponseRoot;           // of the tap areas: taps are given in its units
    Ref<HotelMapResController> MapResController;
    Ref<PointNodeParent> PointPath;
    int MaxLayerInPath = 0;
    int ElevatorUpEnterPoint = -1, ElevatorUpExitPoint = -1, ElevatorDownEnterPoint = -1, ElevatorDownExitPoint = -1;

    std::vector<Facility> HotelComponents;   // in the order of their areas' table
    std::vector<Facility> RandomGiftsInMap;  // these and the guests take themselves off
    std::vector<Ref<Guest>> AllGuestsInMap;
    Ref<Guest> SelectGuest;  // who is being given a room
    std::vector<int> WaitShowUpgradeIds, WaitShowUnlockIds;

    // Facilities of which there is one; all but the reception enter themselves.
    Facility Reception;
    Ref<FountainComponent> Fountain;
    Ref<HotelGuestComponent> CarStop;
    Ref<StageComponent> Stage;
    Ref<MusicianComponent> MusicianPlatform;
    Ref<LoverComponent> LoverTable;
    Ref<PetFeedingZoneComponent> PetFeedingZone;
    Ref<ClubCenterComponent> ClubCenter;

    template <class T>
    T* GetPart() const {
        for (auto& part : _parts) {
            if (auto* found = dynamic_cast<T*>(part.get())) return found;
        }
        return nullptr;
    }

    std::shared_ptr<SimpleScenodePool> curScenodePool;
    static SimpleScenodePool& scenodePool();  // that of the latest map

    // --- Building (MapBuilding.cpp) ---------------------------------------------------------------------------------
    void Init(Row<Maps> config, bool preCreate);  // once, after it has been opened
    void ReSetEmployees(bool resetPoint);
    void ConstructCache();  // fills the pool, once
    Ref<Node> BindResponseArea(const std::string& areaName, Ref<BaseComponent> component, int level);

    // --- Views (MapView.h) ------------------------------------------------------------------------------------------
    void InHotelView(Action onEnd = nullptr);  // the staff appears, and it zooms in
    void OutHotelView();                       // the reverse, at once
    void SetToOutView();
    void InViewTween(Action onEnd = nullptr);
    void OutViewTween(Action onEnd = nullptr);

    // --- Taps (MapTaps.cpp) -----------------------------------------------------------------------------------------
    bool AllowClickDesk = true, AllowDoubleClickDesk = true;
    void SetAllowClickDesk(bool allow) { AllowClickDesk = allow; }
    void SetAllowDoubleClickDesk(bool allow) { AllowDoubleClickDesk = allow; }
    void SetAllowClickAndDoubleClickMap(bool allow) { AllowClickDesk = AllowDoubleClickDesk = allow; }
    void ResetByGame();  // taps are on, and the last one is forgotten
    void ResetResponseAreaPosition(std::string_view areaName, Vec3 worldPosition, Vec3 offset);
    void CheckClickEvent(Vec2 point = {}, bool force = false);  // (0, 0): wherever a finger has come down
    void DoCheckLickEvent(Vec2 point);
    std::vector<Facility> GetColliderGifts(Vec2 point) const;

    // --- A level ----------------------------------------------------------------------------------------------------
    bool IsPause = false;
    void RealStart();
    void Pause() { SetPaused(true); }
    void Resume() { SetPaused(false); }
    void OnLevelClean();
    bool IsHaveNothingToDo() const;  // then the next order may come sooner

    // --- Shows before a level (MapShows.cpp); each calls its end once -----------------------------------------------
    void TryChangeBg();  // before the window is shown
    void TryShowChangeBgAnima(Action onEnd);
    void TryShowComponentUnlockAndUpgradeAnima(Action onEnd);
    void ShowComponetUpgradeAnim(Action onEnd);  // outside of a level, for the debug tools
    void ShowComponetUnlockAnim();
    MagicLadderChanges GetMagicLaddersChangeList(const std::vector<int>& broken) const;
    void ChangeMagicLadders(const MagicLadderChanges& changes);

    // --- Points (MapQueries.cpp) ------------------------------------------------------------------------------------
    int GetKeyPoint(eScenePointType type) const;
    bool HasKeyPoint(eScenePointType type) const { return _keyPoints.contains(type); }
    bool IsKeyPoint(int pointId) const;
    std::vector<int> AllKeyPoints() const;
    Ref<PointNode> GetKeyPointNode(eScenePointType type) const;
    Ref<PointNode> GetPointNodeById(int pointId) const;
    Vec2 GetKeyPointPos(eScenePointType type) const { return GetPointPosById(GetKeyPoint(type)); }
    Vec2 GetPointPosById(int pointId) const;
    float GetTwoPointDistance(int one, int other) const;  // the largest float when one is missing
    int GetKeyLayer(eSceneLayerType type) const;

    // --- Facilities (MapQueries.cpp) --------------------------------------------------------------------------------
    Facility GetComponentByAreaID(int areaId) const;
    int GetComponentTypeByAreaId(int areaId) const;
    Facility GetComponentByToolID(int toolId) const;
    Facility GetComponentByPointId(int pointId) const;
    Facility GetComponentByType(eHotelComponentType type) const;
    bool IsOpen(eHotelComponentType type) const;  // one of that kind is unlocked
    std::vector<Facility> GetComponentsByType(eHotelComponentType type) const;
    std::vector<Ref<BaseGroupComponent>> GetGroupComponentsByType(eHotelComponentType type) const;  // unlocked ones
    Vec2 GetAreaWorldPosById(int areaId) const;
    std::vector<Ref<HotelComponent>> GetCanFinishWorkTools() const;
    bool HasCanFinishWork() const;
    void FinishALL();
    void SetHasWorkTime(int areaId, float seconds);

    // Baths and dining chairs are rooms too, and one that is locked is never free.
    std::vector<Ref<RoomComponent>> GetAllRooms() const;  // the plain ones alone
    std::vector<Ref<RoomComponent>> GetCanCleanRooms() const;
    int GetCanCleanRoomNum() const { return int(GetCanCleanRooms().size()); }
    int FreeRoomNow() const;
    bool HasFreeOrDirtyRoom() const { return FreeRoomNow() > 0 || GetCanCleanRoomNum() > 0; }
    void AllRoomDirty();
    void SetRoomDirty(int areaId);
    void ShowRoomCanUse();  // for the selected guest
    void HideRoomCanUse();

    // --- Guests (MapGuests.cpp) -------------------------------------------------------------------------------------
    Ref<Guest> CreateGuest(int id, Row<HotelTimelineConfig> timeline, bool drives);
    Ref<Guest> CreateGuest(int id, Row<SpecialTimelineConfig> special);
    Ref<Guest> CreateGuest(int id, Row<HotelTimelineConfig> timeline, Row<SpecialTimelineConfig> special, bool drives);
    Ref<Guest> GetGuestByID(int id) const;
    void GuestExit(int id) { _guests.erase(id); }
    void TriggerGuestLeaveRoom(int id);
    void TriggerGuestCallService(int id);
    bool OneNoServiceGuestLeaveRoom();  // makes room; false when nobody can go yet
    void AllGuestsForceToExit();
    void ResetPatience();
    void ResetPatienceAndSmile();
    std::vector<Ref<Guest>> GetCanResetPatienceGuests() const;
    bool HasNeedResetPatience() const { return !GetCanResetPatienceGuests().empty(); }

private:
    void PrivateAwake() override;
    void AddEventListener() override;
    void OnOpenWindow(const Args& args) override;
    void Tick(float seconds) override;
    void OnDestroy() override;
    void SetPaused(bool paused);
    void OnGameEnd(const BaseEvent& event);
    void OnClickComponent(const BaseEvent& event);
    void OnRoomUse(const BaseEvent& event);
    void OnNeedItem(const BaseEvent& event);
    void OnNeedArea(const BaseEvent& event);

    void InitResponseAreas();
    Ref<Node> FindResponseArea(std::string_view name) const;
    void InitPath();
    void InitHotelComponents();
    void InitHotelComponent(const Row<ResponseAreaConfig>& area);
    void InitParts();
    void InitMapRes();

    void ShowStaff(bool show);

    std::vector<Ref<Node>> AreasAt(Vec2 point) const;
    Ref<BaseComponent> TapTaker(const Node& area) const;

    void OnUnlockNode(const BaseEvent& event);
    void OnUpgrade(const BaseEvent& event);
    void FollowLook(HotelBaseComponent& facility, int itemId);
    std::vector<Facility> TakeWaiting(std::vector<int>& ids);
    void FlyUpgrades(Ref<Node> box, Action onEnd);
    void EndUpgradeShow(Action onEnd);
    Routine ShowUpgradesInView(Action onEnd);

    Ref<Guest> MakeGuest(int id, const std::string& avatar);
    void LetIn(Guest& guest, const HotelTimelineConfig& timeline);
    void LetIn(Guest& guest, const SpecialTimelineConfig& special);

    Ref<MapView> _view;
    std::vector<std::unique_ptr<MapPart>> _parts;
    KeyPoints _keyPoints;
    std::map<int, Ref<Guest>> _guests;
    bool _isCacheFilled = false;

    std::vector<Ref<Node>> _responseAreas;
    std::map<std::string, Ref<BaseComponent>> _responseMap;  // by the area's name
    double _lastTapTime = 0;                                 // long ago
    Ref<Node> _lastTapArea;

    Ref<Node> _oldBg;
    bool _shouldShowChangeBg = false;
};
