/*
 * Gives one guest a ride in a vehicle made for it. Create builds the vehicle, ToServiceGuest
 * stores the guest and the hand-over and starts Fetch, and from there each kind passes itself on
 * by callbacks until EndRide sends the guest out and destroys the vehicle. The hand-over is
 * separate from that end, so the next vehicle can come while this one is still driving off. Since
 * the level may end during the ride, later steps check _passenger before they dereference it.
 */
#include "level/vehicles/SingleRider.h"

#include "app/core/DebugUtil.h"
#include "app/util/TimeUtils.h"
#include "assets/resources/ResourcesManager.h"
#include "engine/content/Template.h"
#include "engine/ui/Canvas.h"
#include "level/ClientMgr.h"
#include "level/guests/Guest.h"
#include "level/map/HotelMapBaseController.h"
#include "level/paths/HotelQueuePointManager.h"
#include "level/vehicles/MapVehicles.h"
#include "ui/figures/OssaController.h"
#include "ui/sound/AudioManager.h"

constexpr float SecondsBetweenRides = 3;

template <class Kind>
static Ref<SingleRider> MakeRide(const std::string& path) {
    // A missing resource gives null, upon which MapVehicles logs the way out and lets the guest
    // exit.
    auto source = Ferrunkit::Asset::ResourcesManager::Instance().LoadResource<Template>(path);
    if (!source) return nullptr;
    return source->MakeIn(*Vehicle::MapBaseController()->GuestRoot).template Add<Kind>();
}

void SingleRider::ToServiceGuest(Guest& guest, Action handOver) {
    Host().Name += Format("_{0}", guest.ID);
    _passenger = guest;
    _handOver = std::move(handOver);
    Fetch();
}

void SingleRider::SeatPassenger(std::string_view seat) {
    // Needs a living _passenger. Where the seat is missing, the guest hangs on the vehicle's own
    // node.
    auto node = Host().Find(seat);
    Seat(*_passenger, node ? *node : Host());
}

void SingleRider::FreeTheStop() {
    HotelQueuePointManager::Instance().RemoveGuestFromQueue(MapPointQueueType::GuestWaitTaxiQueue, _passenger);
}

void SingleRider::EndRide() {
    // Covers a ride that ends before its delayed hand-over. If that has run already, _handOver is
    // empty and the stand hears nothing more.
    HandOver();
    // A seated passenger hangs below this host, so it exits before the host is destroyed.
    if (_passenger) _passenger->Exit();
    Ferrunkit::DebugUtil::Log("在路径点{0}处销毁出租车！", CurrentPoint);
    Host().Destroy();
}

// --- The camel ------------------------------------------------------------------------------------------------------

Ref<SingleRider> Camel::Create() { return MakeRide<Camel>("UI/TarvikMaps/Map34/Camel"); }

void Camel::Turn(bool needTurnRight) {
    SingleRider::Turn(needTurnRight);
    for (auto& rider : TheGuests) {
        if (rider) rider->Turn(needTurnRight);
    }
}

void Camel::Fetch() {
    constexpr float FadeSeconds = 0.25f;
    if (auto root = Host().Find("Root")) {
        UseFigure(root);
        CanvasGroup& look = root->GetOrAdd<CanvasGroup>();
        look.Alpha = 0;
        AddDelayCallTween(Tween::Fade(look, 1, FadeSeconds));
    }
    JumpTo(eScenePointType::GuestWaitTaxi);
    PlayAnimation(GetIdleAniName());
    HandOverAfter(SecondsBetweenRides);

    SeatPassenger("Seat");
    _passenger->ChangeAnimation("ride");
    FreeTheStop();
    DriveTo(eScenePointType::GuestExit, {this, &Camel::EndRide});
}

// --- The pumpkin cart -----------------------------------------------------------------------------------------------

Ref<SingleRider> PumpkinCart::Create() {
    return MakeRide<PumpkinCart>(Format("UI/TarvikMaps/Map{0}/PumpkinCart", ClientMgr::Instance().CurMapId()));
}

void PumpkinCart::Fetch() {
    constexpr float BeforeItsGuest = -1;
    UseFigure(Host().Find("Root"));
    JumpTo(eScenePointType::GuestWaitTaxi);
    // Comes after JumpTo, which places the cart; the step in depth is added to that place.
    Host().SetLocalPosition(Host().LocalPosition() + Vec3(0, 0, BeforeItsGuest));
    HandOverAfter(SecondsBetweenRides);
    // With the exit at X 300 and the cart at 100 this is Turn(true), which the override flips, as
    // the figure is drawn looking to the right.
    Turn(MapBaseController()->GetKeyPointPos(eScenePointType::GuestExit).X > Host().LocalPosition().X);
    PlayAnimation(GetAppearAniName(), false, {this, &PumpkinCart::DriveOff});
}

void PumpkinCart::DriveOff() {
    if (_passenger) _passenger->Hide();
    FreeTheStop();
    DriveTo(eScenePointType::GuestExit, {this, &PumpkinCart::EndRide});
}

PumpkinCart::Course PumpkinCart::BeforeHop(Walk& walk) {
    // Tilts towards the next point from where the cart stands now, before it sets off on that
    // stretch.
    DoRotation(Host().LocalPosition().Flat(), MapBaseController()->GetPointPosById(walk.NextPoint()));
    return Course::GoOn;
}

// --- The flying car -------------------------------------------------------------------------------------------------

Ref<SingleRider> AirVehicle::Create() { return MakeRide<AirVehicle>("UI/TarvikMaps/Map64/AirVehicle"); }

bool AirVehicle::PlaySoundEffect(bool ignoreInterval) {
    constexpr int64_t QuietSeconds = 10;
    int64_t now = Ferrunkit::Utils::GetTimeStampSeconds();
    int64_t& heard = MapVehicles::Instance().LastPlaySoundEffectTime;
    // A sound at second 100 silences calls up to 109; at 110 one plays again. A refused call
    // leaves the time as it is, so refusals don't prolong the silence.
    if (!ignoreInterval && now - heard < QuietSeconds) return false;
    heard = now;
    AudioManager::PlaySound("sfx_hovercar_flight");
    return true;
}

void AirVehicle::Fetch() {
    constexpr float SecondsBetweenFlights = 2.5f, TimesFaster = 6;
    SetAndUseSpeed(TimesFaster * DefaultSpeed);
    JumpTo(eScenePointType::VehicleInFieldEnter);
    HandOverAfter(SecondsBetweenFlights);
    MoveEase = Ease::OutQuad;
    DriveTo(eScenePointType::VehicleStopPint, {this, &AirVehicle::Hover});
}

void AirVehicle::Hover() {
    constexpr float HoverSeconds = 0.5f;
    DelayedCall(HoverSeconds, {this, &AirVehicle::FlyOff}, true);
}

void AirVehicle::FlyOff() {
    constexpr float FarScale = 0.25f, ShrinkSeconds = 3;
    if (_passenger) {
        float exit = MapBaseController()->GetKeyPointPos(eScenePointType::VehicleInFieldExit).X;
        SeatPassenger("Seat");
        _passenger->PlayAnimation("sit");
        _passenger->Turn(Host().LocalPosition().X < exit);
    }
    FreeTheStop();
    MoveEase = Ease::InOutSine;
    DriveTo(eScenePointType::VehicleInFieldExit, {this, &AirVehicle::EndRide});
    ScaleTo(FarScale, ShrinkSeconds, Ease::InCubic);
    PlaySoundEffect(false);
    if (auto trail = Host().Find("vfx_trail")) trail->SetActive(true);
}

// --- The taxi -------------------------------------------------------------------------------------------------------

namespace {
struct TaxiTrip {
    float In, Stop, Out;  // seconds
    Ease InEase, OutEase;
    bool IsOpen;  // its guest is seen riding
};
}  // namespace

static TaxiTrip TaxiTripOfMap() {
    constexpr TaxiTrip ByCar{4, 0.2f, 4, Ease::OutCubic, Ease::InCubic, false};
    constexpr TaxiTrip ByRickshaw{4, 1, 7, Ease::Linear, Ease::Linear, true};
    return ClientMgr::Instance().CurActivityMapType() == eMapMode::Sakura ? ByRickshaw : ByCar;
}

Ref<SingleRider> HotelTaxi::Create() {
    auto pattern = ClientMgr::Instance().hotelTaxi;
    if (!pattern) return nullptr;
    Node& taxi = pattern->Host().CopyTo(*pattern->Host().Parent());
    taxi.SetActive(true);
    // The pattern already carries a HotelTaxi, which the copy may bring along, hence no plain Add.
    return taxi.GetOrAdd<HotelTaxi>();
}

void HotelTaxi::Fetch() {
    auto figures = Host().GetAll<FigureGraphic>();
    if (!figures.empty()) UseFigure(figures.front()->Host());
    JumpTo(eScenePointType::TaxiEnter);
    PlayAnimation("run");
    TaxiTrip trip = TaxiTripOfMap();
    GlideTo(eScenePointType::TaxiMidPoint, trip.In, trip.InEase, {this, &HotelTaxi::OnArrivedMidPoint});
}

void HotelTaxi::OnArrivedMidPoint() {
    constexpr float DownSeconds = 0.5f;
    TaxiTrip trip = TaxiTripOfMap();
    PlayAnimation("down", false, {this, [this] { PlayAnimation("up", false); }}, DownSeconds);
    // Set up before the check below, so the taxi drives off even without a passenger.
    DelayedCall(trip.Stop, {this, &HotelTaxi::DriveOff}, true);
    if (!_passenger) return;

    // Shuttles on the same map stop waiting for a guest with this status.
    _passenger->Status = GuestServiceState::TakeVehicle;
    if (!trip.IsOpen) return _passenger->Hide();
    float exit = MapBaseController()->GetKeyPointPos(eScenePointType::TaxiExit).X;
    // Must precede SeatPassenger: afterwards the guest's local position is relative to the seat
    // and can't be compared with the exit.
    _passenger->Turn(exit > _passenger->Host().LocalPosition().X);
    SeatPassenger("Root/Character");
    _passenger->ChangeAnimation("japan_sit");
}

void HotelTaxi::DriveOff() {
    FreeTheStop();
    // The taxi hands over as it leaves, not after a fixed delay, so the next one sets out only
    // now.
    HandOver();
    PlayAnimation("run");
    TaxiTrip trip = TaxiTripOfMap();
    GlideTo(eScenePointType::TaxiExit, trip.Out, trip.OutEase, {this, &HotelTaxi::EndRide});
}
