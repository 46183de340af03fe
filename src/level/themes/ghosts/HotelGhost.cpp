/*
 * Brings ghosts onto the map, flies them about and settles them in an area, then takes them away
 * again. Create puts each into the map's Haunting part, which passes on ticks, pauses and level
 * cleaning. Wander flies from point to point, each arrival starting the next leg, until Tick finds
 * the time used up and looks for an area. There MakeTrouble starts the harassing or the sobbing,
 * and Tick turns sobbing that runs out into Cry. DestroyGhost takes a ghost off the list again.
 */
#include "level/themes/ghosts/HotelGhost.h"

#include <algorithm>

#include "app/core/DebugUtil.h"
#include "assets/resources/ResourcesManager.h"
#include "engine/content/Template.h"
#include "engine/core/AnyOf.h"
#include "level/ClientMgr.h"
#include "level/map/HotelMapBaseController.h"
#include "level/map/HotelMapResController.h"
#include "level/run/HotelGuideGameEvent.h"
#include "level/run/HotelLevelCollection.h"
#include "level/themes/ghosts/GhostAreaComponent.h"
#include "ui/figures/OssaController.h"
#include "ui/sound/AudioManager.h"

namespace {

constexpr std::string_view FireEffect = "vfx_fire", SobEffect = "vfx_EnergyAccumulation", CryEffect = "vfx_cry",
                           HarassEffect = "vfx_harass";
constexpr float BehindOthers = 1, BeforeOthers = -1;

// The ghosts that haunt a map.
class Haunting : public MapPart {
public:
    static std::unique_ptr<MapPart> Make(HotelMapBaseController&) { return std::make_unique<Haunting>(); }
    static Haunting* OfMap() {
        auto map = HotelGhost::MapBaseController();
        return map ? map->GetPart<Haunting>() : nullptr;
    }

    void Tick(float seconds) override { TellAll(&HotelGhost::Tick, seconds); }
    void SetPaused(bool paused) override { TellAll(&HotelGhost::SetPause, paused); }
    void OnLevelClean() override { TellAll(&HotelGhost::DestroyGhost); }

    std::vector<Ref<HotelGhost>> Ghosts;

private:
    // Goes through a copy, newest first, because DestroyGhost erases from Ghosts while
    // OnLevelClean is still going round; a ghost that is gone before its turn is skipped.
    void TellAll(auto call, auto... arguments) const {
        for (const Ref<HotelGhost>& ghost : std::vector(Ghosts.rbegin(), Ghosts.rend())) {
            if (ghost) (*ghost.*call)(arguments...);
        }
    }
};

int AnyGhostDoor() { return AnyOf(HotelGhost::MapBaseController()->MapResController->GhostEnterPathPoints); }

int CountGhosts(auto holds) {
    auto counts = [&](const Ref<HotelGhost>& ghost) { return ghost && std::invoke(holds, *ghost); };
    return int(std::ranges::count_if(HotelGhost::GhostsInMap(), counts));
}

void LetNextGhostCome() { HotelGhost::LevelCollection().TriggerNextGhostTime = true; }

}  // namespace

static const Registered<MapPart::Kind> NAMELESS{{"ghosts", MapPart::Ghosts, &Haunting::Make}};

// --- All of them ----------------------------------------------------------------------------------------------------

std::vector<Ref<HotelGhost>> HotelGhost::GhostsInMap() {
    const Haunting* haunting = Haunting::OfMap();
    return haunting ? haunting->Ghosts : std::vector<Ref<HotelGhost>>();
}

bool HotelGhost::HasSobingGhostInMap() { return CountGhosts(&HotelGhost::IsSobing) > 0; }

bool HotelGhost::HasCryingGhostInMap() { return CountGhosts(&HotelGhost::IsCrying) > 0; }

int HotelGhost::RedGhostsSearching() {
    return CountGhosts(
        [](const HotelGhost& one) { return one.GhostType == HotelGhostType::RedGhost && one.IsSearching; });
}

void HotelGhost::ResetGhostResidueSobTime() {
    for (const Ref<HotelGhost>& ghost : GhostsInMap()) {
        if (ghost && ghost->IsSobing) ghost->ResetResidueSobTime();
    }
}

// --- Coming ---------------------------------------------------------------------------------------------------------

Ref<HotelGhost> HotelGhost::Create(HotelGhostType type, int spawnPoint, int firstWanderPoint, float wanderTime) {
    const char* kind = type == HotelGhostType::RedGhost ? "RedGhost" : "BlueGhost";
    std::string path = Format("UI/TarvikMaps/Map{0}/{1}", ClientMgr::Instance().CurMapId(), kind);
    auto templet = Ferrunkit::Asset::ResourcesManager::Instance().LoadResource<Template>(path);
    if (!templet) {
        Ferrunkit::DebugUtil::LogError("加载酒店幽灵资源：{0} 失败！", path);
        return nullptr;
    }
    HotelGhost& ghost = templet->MakeIn(MapBaseController()->Host()).Add<HotelGhost>();
    ghost.AvatarName = ghost.Host().Name = kind;
    ghost.GhostType = type;
    ghost._firstWanderPoint = firstWanderPoint;
    ghost._wanderTimeLeft = wanderTime;
    ghost.Init();
    ghost.SetPoint(spawnPoint >= 1 ? spawnPoint : AnyGhostDoor());
    if (wanderTime > 0) ghost.Wander();
    Haunting::OfMap()->Ghosts.push_back(ghost);
    return ghost;
}

void HotelGhost::Init() {
    constexpr float Speed = 120, MixSeconds = 0.2f;
    CType = CharacterType::HotelGhost;
    CRoot = Host().Find("Root");
    if (CRoot) {
        ossaController = CRoot->GetOrAdd<OssaController>();
        ossaController->DefaultMixDuration = MixSeconds;
    }
    InitSpeed(Speed);
    ResetInfo();
    ChangeAnimation(GetIdleAniName());
}

// Serves the start as well as the end: ExitHotel and DestroyGhost use it to drop the area and
// silence the ghost. The fire goes on burning, so a ghost that flies out still has it.
void HotelGhost::ResetInfo() {
    IsWandering = IsSearching = IsSobing = IsCrying = IsMakeTroubling = false;
    ResidueSobTime = TotalSobTime = 0;
    TheGhostArea = nullptr;
    ShowEffects({FireEffect});
    StopSound();
}

// --- Flying ---------------------------------------------------------------------------------------------------------

void HotelGhost::SetPoint(int point, bool resetLocalPosition) {
    // The base call comes first, since the layer read after it is the one that StandAmongOthers
    // goes back to; then the ghost is lifted into the air layer. For a point that the map lacks,
    // neither is the layer noted nor the event sent.
    Character::SetPoint(point, resetLocalPosition);
    if (!MapBaseController()->GetPointNodeById(point)) return;
    _pointLayer = SortingOrder();
    SetSortingOrder(GhostLayerInMap);
    HotelGuideGameEvent::Send(HotelGGEventTypeEnum::GhostArrival, point);
}

std::vector<int> HotelGhost::FindPath(const Walk& walk) {
    auto map = MapBaseController();
    if (!map->GetPointNodeById(CurrentPoint) || !map->GetPointNodeById(walk.Target)) return {};
    return {CurrentPoint, walk.Target};
}

void HotelGhost::StopFlying() {
    CancelWalk();
    StopAllAsynAction(false);
}

// Calls itself at the end of each leg. The given first point serves once and then becomes 0, after
// which points are drawn.
void HotelGhost::Wander() {
    int point = _firstWanderPoint >= 1 ? std::exchange(_firstWanderPoint, 0) : GetRandomPointNode();
    if (point < 1) return;
    IsWandering = true;
    // GetRandomPointNode gives the ghost's own point only if there is no other. It then hovers
    // there without a walk, whose end would call Wander again, while Tick still counts its time.
    bool isOnlyPoint = StandsOn(point) && GetRandomPointNode() == point;
    if (!isOnlyPoint) MoveTo(point, {this, &HotelGhost::Wander});
}

// Another than its own, where there is one.
int HotelGhost::GetRandomPointNode() const {
    std::vector<int> points = MapBaseController()->MapResController->GhostWanderPathPoints;
    // Its own point goes only if another remains: at 5, {3, 5, 5} becomes {3}, but {5, 5} stays as
    // it is.
    if (std::ranges::count(points, CurrentPoint) < std::ssize(points)) std::erase(points, CurrentPoint);
    int point = AnyOf(points);
    return MapBaseController()->GetPointNodeById(point) ? point : 0;
}

void HotelGhost::Tick(float dt) {
    if (IsWandering) {
        _wanderTimeLeft -= dt;
        // After a failed search the time stays at or below zero, so each further tick asks again
        // while the ghost wanders on.
        if (_wanderTimeLeft <= 0) SearchingTarge();
    }
    if (!IsSobing) return;
    ResidueSobTime -= dt;
    if (ResidueSobTime <= 0) return Cry();
    // Cry has taken over for anything at or below zero, so the total that the countdown started
    // from is above zero here. With 5 of 20 seconds left the timer shows 0.25.
    if (TheGhostArea) TheGhostArea->SetSobingTimerFillAmount(ResidueSobTime / TotalSobTime);
}

// --- Haunting an area -----------------------------------------------------------------------------------------------

void HotelGhost::SearchingTarge() { IsWandering = IsSearching = !GoToGhostArae(); }

bool HotelGhost::GoToGhostArae() {
    TheGhostArea = GhostAreaComponent::FirstThatAccepts(GhostType);
    if (!TheGhostArea) return false;
    StopFlying();
    SetAndUseSpeed(SpeedType::TempSpeed, SpeedTo(*TheGhostArea));
    TotalSobTime = TheGhostArea->UpgradeConfig()->BlueGhostSobTime;
    ResetResidueSobTime();
    TheGhostArea->OnGhostComing(this);
    MoveTo(TheGhostArea->PointNodeID(), {this, &HotelGhost::MakeTrouble});
    return true;
}

// It gets there together with the guest.
float HotelGhost::SpeedTo(const GhostAreaComponent& area) const {
    constexpr float ShortestFlight = 0.5f;
    // Without a guest under way it flies at twice its initial speed. Otherwise a way of 600 with
    // the guest 3 seconds off gives 200, and with 0.2 seconds off 600 / 0.5 = 1200.
    if (!area.TheGuest || area.MoveTime <= 0) return 2 * InitialSpeed;
    float way = Distance(Host().LocalPosition().Flat(), MapBaseController()->GetPointPosById(area.PointNodeID()));
    return way / std::max(ShortestFlight, area.MoveTime);
}

void HotelGhost::ResetResidueSobTime() { ResidueSobTime = GhostType == HotelGhostType::BlueGhost ? TotalSobTime : 0; }

// The end of the flight. IsSobing starts the countdown in Tick, and the area is told last, when
// flags, look and layer are already those of a ghost at work.
void HotelGhost::MakeTrouble() {
    IsMakeTroubling = true;
    IsSobing = GhostType == HotelGhostType::BlueGhost;
    ShowEffects({FireEffect, IsSobing ? SobEffect : HarassEffect});
    ChangeAnimation(IsSobing ? "weep" : "attack");
    PlaySound(IsSobing ? "sfx_Level_BlueGhost_Sob" : "sfx_Level_RedGhost_Laugh", IsSobing);
    StandAmongOthers(BehindOthers);
    if (!TheGhostArea) return;
    if (IsSobing) TheGhostArea->ShowSobingTimer();
    TheGhostArea->OnGhostRrrived(this);
}

void HotelGhost::Cry() {
    LetNextGhostCome();
    if (TheGhostArea) TheGhostArea->HideSobingTimer();
    IsSobing = false;
    IsCrying = true;
    ResidueSobTime = 0;
    SetSortingOrder(GhostLayerInMap + 1);
    ShowEffects({FireEffect, CryEffect});
    ChangeAnimation("cry");
    PlaySound("sfx_Level_BlueGhost_Cry", false);
    // Sent last, so that a listener that asks HasCryingGhostInMap already gets true.
    CommonEvent::DispatchEvent(EventEnum::OnHotelGhostToCrying);
}

// --- Going ----------------------------------------------------------------------------------------------------------

void HotelGhost::BeCatching() {
    IsWandering = IsSobing = IsMakeTroubling = false;
    StandAmongOthers(BeforeOthers);
    ShowEffects({});
    StopSound();
    if (CAnimationName != "dead") ChangeAnimation("hurt");
}

void HotelGhost::PlayDeadAnimation(float delay) { DelayedCall(delay, {this, &HotelGhost::Vanish}, true); }

// Only the look and the sound end here; the ghost stays in the list until DestroyGhost.
void HotelGhost::Vanish() {
    ShowEffects({});
    StopSound();
    ChangeAnimation("dead", false);
}

// One that cries has let the next one come already.
void HotelGhost::BeEliminated() {
    if (!IsCrying) LetNextGhostCome();
    // Must come before DestroyGhost, whose ResetInfo would clear IsCrying.
    CommonEvent::DispatchEvent(EventEnum::OnHotelGhostBeEliminated, GhostType, IsCrying);
    DestroyGhost();
}

void HotelGhost::ExitHotel() {
    LetNextGhostCome();
    ResetInfo();
    UseSpeed(SpeedType::NormalSpeed);
    SetSortingOrder(GhostLayerInMap);
    // If no flight to the door can be started, it goes on the spot; otherwise it would stay in the
    // list.
    if (!MoveTo(AnyGhostDoor(), {this, &HotelGhost::DestroyGhost})) DestroyGhost();
}

void HotelGhost::DestroyGhost() {
    ResetInfo();
    StopFlying();
    if (Haunting* haunting = Haunting::OfMap()) std::erase(haunting->Ghosts, Ref<HotelGhost>(this));
    Host().Destroy();
}

// --- What is seen and heard of it -----------------------------------------------------------------------------------

// On the floor of its point, where it is drawn as if it stood a little further back, or forward.
void HotelGhost::StandAmongOthers(float depth) {
    SetSortingOrder(_pointLayer);
    Vec3 place = Host().LocalPosition();
    Host().SetLocalPosition({place.X, place.Y, depth});
}

void HotelGhost::SetShown(bool shown) {
    for (const Ref<Node>& part : {CRoot, Host().Find(FireEffect)}) {
        if (part) part->SetActive(shown);
    }
}

// An empty list turns all four off; effects that the ghost's node lacks are passed over.
void HotelGhost::ShowEffects(std::initializer_list<std::string_view> shown) {
    for (std::string_view name : {FireEffect, SobEffect, CryEffect, HarassEffect}) {
        if (Ref<Node> effect = Host().Find(name)) effect->SetActive(std::ranges::count(shown, name) > 0);
    }
}

void HotelGhost::PlaySound(const char* name, bool loop) {
    StopSound();
    _soundId = AudioManager::PlaySound(name, loop);
}

// -1 stands for no sound. The id is put back to it at once, so a second stop does nothing and
// PlaySound can call this each time.
void HotelGhost::StopSound() {
    if (_soundId != -1) AudioManager::StopSoundById(std::exchange(_soundId, -1));
}
