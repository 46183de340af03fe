#include "engine/motion/Animator.h"
#include "level/ClientMgr.h"
#include "level/guests/GuestEnums.h"
#include "level/map/HotelMapBaseController.h"
#include "level/map/HotelMapResController.h"
#include "level/themes/lifts/HotelElevatorPlus.h"

namespace {

// Makes a lift of a map's node Elevator, and tells it what goes on.
class LiftOfMap : public MapPart {
public:
    explicit LiftOfMap(HotelElevator& lift) : _lift(lift) { lift.ElevatorStart(); }

    static std::unique_ptr<MapPart> MakeIfThere(HotelMapBaseController& map) {
        Ref<HotelElevator> lift = ClientMgr::Instance().hotelElevator = AddLift(map);
        return lift ? std::make_unique<LiftOfMap>(*lift) : nullptr;
    }

    void Tick(float seconds) override { _lift->Tick(seconds); }
    void SetPaused(bool paused) override { _lift->SetPause(paused); }
    void OnLevelClean() override { _lift->OnCleanLevel(); }

private:
    static Ref<HotelElevator> AddLift(HotelMapBaseController& map) {
        constexpr int BetweenLobbyAndRooms = 1;
        Ref<Node> cabin = map.Host().Find("Hotel/Elevator");
        if (!cabin) return nullptr;
        if (ExitMapWay(map.CurMapConfig->DefaultExitMapWay) == ExitMapWay::TakeALift) {
            return FitOut(cabin->Add<HotelElevator>(), *map.MapResController);
        }
        if (map.CurMapConfig->SpecialProcessType == BetweenLobbyAndRooms) return cabin->Add<HotelElevatorPlus>();
        return nullptr;
    }

    static HotelElevator& FitOut(HotelElevator& lift, const HotelMapResController& specials) {
        lift.ElevatorAnimator = specials.EvelvatorAnimator;
        if (Ref<Node> inside = specials.EvelvatorInsideRoot) {
            inside->SetParent(lift.Host(), false);
            inside->SetLocalTurn({});
            inside->SetLocalScale(1);
            inside->SetLocalPosition(specials.EvelvatorInsideOffset);
        }
        return lift;
    }

    Ref<HotelElevator> _lift;
};

const Registered<MapPart::Kind> NAMELESS{{"lift", MapPart::Lifts, &LiftOfMap::MakeIfThere}};

}  // namespace
