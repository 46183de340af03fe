#include "level/vehicles/VehicleCheck.h"

#include "assets/resources/ResourcesManager.h"
#include "engine/content/Template.h"
#include "engine/data/Format.h"
#include "level/guests/GuestEnums.h"
#include "level/paths/PathSearch.h"
#include "level/paths/PointNodeParent.h"

namespace {

struct VehicleNeeds {
    ExitMapWay Way;
    std::string_view Drawing;  // a node of the map, or a template; {0}: the map's id
    eScenePointType Stop;      // of its guests
    std::vector<eScenePointType> Route;
    bool FollowsLinks = true;
};

const std::vector<VehicleNeeds>& AllVehicleNeeds() {
    using enum ExitMapWay;
    using enum eScenePointType;
    static const std::vector<VehicleNeeds> needs = {
        {TakeCableCar, "Hotel/CableCar", GuestExit, {CableEnter, CableStop, CableExit}, false},
        {ByCarter, "Hotel/Taxi", GuestWaitTaxi, {TaxiEnter, TaxiMidPoint, TaxiExit}, false},
        {TakePumpkinCart, "UI/TarvikMaps/Map{0}/PumpkinCart", GuestWaitTaxi, {GuestWaitTaxi, GuestExit}},
        {TakeBambooRaft, "Hotel/BambooRaft", GuestWaitTaxi, {CableEnter, CableStop, CableExit}},
        {RideCamel, "UI/TarvikMaps/Map34/Camel", GuestWaitTaxi, {GuestWaitTaxi, GuestExit}},
        {Helicopt, "Hotel/Helicopter", GuestWaitTaxi, {}},
        {ByAirVehicle,
         "UI/TarvikMaps/Map64/AirVehicle",
         GuestWaitTaxi,
         {VehicleInFieldEnter, VehicleStopPint, VehicleInFieldExit}},
        {TakeHotAirBalloon,
         "Hotel/Hotairballoon",
         SlotQueue1,
         {VehicleInFieldEnter, VehicleStopPint, VehicleInFieldExit}},
        {TakeHotAirBalloon,
         "Hotel/Hotairballoon",
         SlotQueue1,
         {VehicleOutFieldPoint, VehicleStopPint, VehicleOutFieldPoint}},
    };
    return needs;
}

Ref<PointNode> PointWithKey(const PointNodeParent& paths, eScenePointType key) {
    return paths.Keys().contains(key) ? paths.GetNodeByID(paths.Keys().at(key)) : nullptr;
}

void CheckVehicleRoute(const PointNodeParent& paths, const VehicleNeeds& needs, std::vector<std::string>& faults) {
    Ref<PointNode> before;
    for (eScenePointType key : needs.Route) {
        Ref<PointNode> point = PointWithKey(paths, key);
        if (!point) faults.push_back(Format("no point has the key {0}", NameOf(key)));
        if (needs.FollowsLinks && before && point && SearchPath(*before, *point, PathEstimate::Straight).empty()) {
            faults.push_back(Format("its vehicle can't get from point {0} to {1}", before->id, point->id));
        }
        before = point;
    }
    if (!PointWithKey(paths, needs.Stop)) faults.push_back(Format("no point has the key {0}", NameOf(needs.Stop)));
}

}  // namespace

// Taxi and balloon may be there for the guests of a spot alone.
std::vector<std::string> FindVehicleFaults(const Node& map, const PointNodeParent& paths, int mapId, ExitMapWay way) {
    std::vector<std::string> faults;
    for (const VehicleNeeds& needs : AllVehicleNeeds()) {
        std::string drawing = Format(needs.Drawing, mapId);
        bool isOnMap = bool(map.Find(drawing));
        if (needs.Way != way && !isOnMap) continue;
        if (!isOnMap && !Ferrunkit::Asset::ResourcesManager::Instance().LoadResource<Template>(drawing)) {
            faults.push_back(Format("DefaultExitMapWay: there is no {0}", drawing));
        }
        CheckVehicleRoute(paths, needs, faults);
    }
    return faults;
}
