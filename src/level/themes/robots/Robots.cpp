/*
 * Ties the robots to the life of a map: it places them with the staff, returns the cleaner to its
 * base when the hotel view is entered or left, and pauses both. The registration at the end hands
 * over MakeIfThere, which makes this part only for a map that has a charging base or a cyber robot
 * figure.
 */
#include "level/ClientMgr.h"
#include "level/facilities/HotelBaseComponent.h"
#include "level/map/HotelMapBaseController.h"
#include "level/themes/robots/CleanerRobot.h"
#include "level/themes/robots/CyberRobot.h"

namespace {

// The robots of a map: the cleaner where there is a charging base, the cyber robot where the template has one.
class Robots : public MapPart {
public:
    explicit Robots(HotelMapBaseController& map) : _map(map) {}

    static std::unique_ptr<MapPart> MakeIfThere(HotelMapBaseController& map) {
        bool hasAny = map.GetComponentByType(eHotelComponentType::ChargingBase) || map.Host().Find("CyberRobot");
        return hasAny ? std::make_unique<Robots>(map) : nullptr;
    }

private:
    void PlaceStaff(bool resetPoint) override {
        // The base's own point is where the cleaner is placed, so without a base there is nothing
        // to call.
        if (auto base = _map.GetComponentByType(eHotelComponentType::ChargingBase)) {
            CleanerRobot::ReSetEmployee(_map.Host(), _map.RoleScale, base->PointNodeID(), resetPoint);
        }
        int spawnPoint = _map.GetKeyPoint(eScenePointType::SpawnCyberRobot);
        // Called on a map without the figure too; ReSetEmployee finds none then and does nothing.
        CyberRobot::ReSetEmployee(_map.Host(), _map.RoleScale, spawnPoint, resetPoint);
    }

    void OnInHotelView() override { CleanerRobot::BackToChargingBase(); }

    void OnOutHotelView() override {
        // The reset also fills the battery. The move to the base follows it, so that the base's
        // point is the one that holds.
        CleanerRobot::ReSetInfo(true);
        CleanerRobot::BackToChargingBase();
    }

    void SetPaused(bool paused) override {
        const ClientMgr& client = ClientMgr::Instance();
        if (client.CleanerRobot) client.CleanerRobot->SetPause(paused);
        if (client.CyberRobot) client.CyberRobot->SetPause(paused);
    }

    HotelMapBaseController& _map;
};

}  // namespace

static const Registered<MapPart::Kind> NAMELESS{{"robots", MapPart::Others, &Robots::MakeIfThere}};
