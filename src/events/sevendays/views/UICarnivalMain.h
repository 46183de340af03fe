#pragma once
#include <optional>
#include <vector>

#include "ui/window/UIWindow.h"

class EffectFly;
class Original;

namespace SevenDaysCarnival {

class BuildingItem;
class CarActorItem;
class RewardBoxItem;
class RouteNodeItem;
class SubUIBuildingTip;
class SubUICharacterStage;
class SubUIMissionDetailInfo;
class SubUITopLayerGroup;

enum class CarnivalState {
    StateNormal,          // only now can the player scroll, ask and leave
    StateSupFuel,         // fuel flies to the car, and more may join it
    StateGoAlongRoute,    // the car drives
    StateCongratulations  // the closing show
};

// The fairground: one wide scene with a building for each mission, and the route along which their fuel takes the car.
class UICarnivalMain : public UIWindow {
public:
    static constexpr const char* Path = "EventBPCarnival2022/UIMain";
    static void OpenUI();                   // while the carnival runs
    static Ref<UICarnivalMain> Instance();  // while it is open

    CarnivalState State() const { return _state; }
    bool IsIdle() const { return _state == CarnivalState::StateNormal; }
    int CarActorScore() const { return _carActorScore; }
    void CloseWithoutRestartCheck() { CloseWindowWithinUIMgr(true); }

    // --- For its parts ----------------------------------------------------------------------------------------------
    void SupFuelToCar(const Original& fuel, const Node& from);
    void ShowMissionDetail(BuildingItem& building);
    void ShowBuildingTip(BuildingItem& building);
    void HideAllRewardTips();
    bool AnyRewardTipShow() const;
    bool AnyPopup() const;

    // --- The view ---------------------------------------------------------------------------------------------------
    Vec2 ViewPos(const Node& node) const;  // from the middle of the view
    bool InViewPort(const Node& node) const;
    void AimNearestCompleteBuilding();
    static Routine Aim(Ref<Node> target, std::optional<float> seconds = {});  // holds all input meanwhile
    Routine AimCar(std::optional<float> seconds = {});

    // --- For its guide ----------------------------------------------------------------------------------------------
    Ref<Node> FirstBuild() const;
    Ref<Node> MissionDesc() const;
    Ref<Node> StageTransform() const;
    void GuideOpenFirstBuildingDetail();
    void GuideCloseBuildingDetail();
    Ref<RewardBoxItem> GetRewardBox(
        int rewardBoxIndex) const;  // from 1, of those that are left; else the last, or none

private:
    using RouteNodes = std::vector<Ref<RouteNodeItem>>;
    using Buildings = std::vector<Ref<BuildingItem>>;

    void PrivateAwake() override;
    void OnOpenWindow(const Args&) override;
    void OnCloseWindow(bool destroy) override;
    void Tick(float) override { OnViewPortChanged(); }

    void MakeBuildings();
    void MakeRoute();
    void SetState(CarnivalState state);
    void CountScore();
    void PlaceCar();
    void OnViewPortChanged();
    void OnTimeUp();
    Ref<BuildingItem> NearestCompleteBuilding() const;
    Buildings BuildingsFromTheLeft() const;
    RouteNodes NodesAhead() const;  // those that the car's score reaches

    // --- Sequences, in CarnivalDrive.cpp ----------------------------------------------------------------------------
    Routine OpenWindowsActing();
    Routine DoNormalActing();
    Routine CarAlongRouting();
    Routine WatchBox(Ref<RouteNodeItem> node);
    Routine ViewLockCar();
    Routine PlayCongratulations();
    Routine PlayCongratulationsForBuilding(Buildings hidden);

    Ref<ScrollRect> _scroll;
    Ref<SubUITopLayerGroup> _topLayer;
    Ref<SubUIMissionDetailInfo> _detail;
    Ref<SubUICharacterStage> _stage;
    Ref<SubUIBuildingTip> _buildingTip;
    Ref<CarActorItem> _car;
    Buildings _buildings;
    RouteNodes _route;

    CarnivalState _state = CarnivalState::StateNormal;
    int _carActorScore = 0;
    std::vector<Ref<EffectFly>> _flyingFuel;
    RoutineHandle _aiming;
};

}  // namespace SevenDaysCarnival
