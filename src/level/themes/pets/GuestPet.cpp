/*
 * Takes a guest's pet from the pooled body it is made in to that body's return. With its guest it
 * hangs on an anchor and moves by short tweens. In foster care it roams by itself: MoveToVisit,
 * PlayVisit and AfterVisit hand over to one another through callbacks until it leaves foster care
 * or an order begins. The walking hooks at the end choose speed and animation to suit its state.
 */
#include "level/themes/pets/GuestPet.h"

#include "app/core/DebugUtil.h"
#include "config/core/HotelConst.h"
#include "engine/core/AnyOf.h"
#include "engine/core/Random.h"
#include "level/guests/Guest.h"
#include "level/map/HotelMapBaseController.h"
#include "level/run/HotelLevelAdjuster.h"
#include "ui/figures/OssaController.h"
#include "ui/nodes/SimpleScenodePool.h"

using Ferrunkit::DebugUtil;

// --- Coming and going -----------------------------------------------------------------------------------------------

Ref<GuestPet> GuestPet::CreateGuestPet(Row<PetModel::PetConfig> config, Ref<Guest> master) {
    if (!config) return nullptr;
    Ref<Node> body = HotelMapBaseController::scenodePool().Create(PetModel::TemplateFolder + config->Model);
    if (!body) return nullptr;
    body->SetParent(*MapBaseController()->GuestRoot, false);
    body->SetLocalPosition({});
    // A body from the pool may still carry the pet of its last use; that one goes first, so that
    // none of its state lives on.
    if (auto former = body->Get<GuestPet>()) former->Destroy();
    GuestPet& pet = body->Add<GuestPet>();
    pet.Init(config, master);
    return pet;
}

void GuestPet::Init(Row<PetModel::PetConfig> config, Ref<Guest> master) {
    PetConfigData = config;
    Init();
    Master = master;
    ID = master ? master->ID : 0;
    Host().Name = Format("GuestPet_{0}", ID);
    AvatarName = config->Model;
    // A run speed of 100, a map factor of 1.2 and a guest rate of 0.5 give 60. The result is kept
    // because foster care sets other speeds, and GoWithGuest has to bring this one back.
    _speedWithGuest = config->RunSpeed * MapBaseController()->CurMapConfig->CustomerSpeedFactor *
                      HotelLevelAdjuster::GuestSpeedRate();
    InitSpeed(_speedWithGuest);
    // The configured number is checked before the cast; one outside the enum leaves TheType as it
    // was.
    if (config->PetType >= 0 && config->PetType <= int(PetType::Unicorn)) TheType = PetType(config->PetType);
}

void GuestPet::Init() {
    CType = CharacterType::GuestPet;
    CRoot = Host().Find("Root");
    ossaController = CRoot->GetOrAdd<OssaController>();
    ossaController->ResetData();
    Reset();
}

void GuestPet::Reset() {
    ossaController->SetSkin("default");
    Turn(false);
    SetPause(false);
    IsInOrderService = false;
    PlayAnimation(GetIdleAniName());
}

void GuestPet::Exit() {
    // A second call ends here, so the body isn't released to the pool twice.
    if (IsDying()) return;
    DebugUtil::Log("宠物ID={0},AvatarName={1}离开并销毁", ID, AvatarName);
    // The body outlives the pet in the pool, so its walk, delayed calls and effect have to end
    // before it is handed back.
    CancelWalk();
    StopAllAsynAction(false);
    DestroyPetEffect();
    Destroy();
    HotelMapBaseController::scenodePool().Release(Host());
}

// --- With its guest -------------------------------------------------------------------------------------------------

// There it is as large as the guest is. A cat is drawn by the guest.
void GuestPet::GoWithGuest(Node& anchor) {
    PetStatus = HotelPetStatus::WithGuest;
    // A walk across the map must not go on steering it once it hangs on the anchor.
    CancelWalk();
    StopAllAsynAction();
    DestroyPetEffect();
    InitSpeed(_speedWithGuest);
    Turn(false);
    Host().SetParent(anchor, false);
    Host().SetLocalPosition({});
    Host().SetLocalScale(1);
    Host().SetActive(TheType != PetType::Cat);
}

void GuestPet::FollowGuest(bool walks) {
    const char* pull = walks ? "walk_pull" : "idle_pull";
    // Repeated calls with the same state leave the loop and the running step alone; without this
    // each would start them over.
    if (CAnimationName == pull) return;
    PlayAnimation(pull, true, nullptr, 0, walks ? MoveTimeScale() : 1);
    // Slides back to the anchor's origin; when the guest stands still, the pet stays where it is.
    if (walks) StepTo({});
}

void GuestPet::ComeToHeel() {
    constexpr Vec2 AtHeel{40, 0};
    if (TheType != PetType::Cat) StepTo(AtHeel);
}

void GuestPet::StepTo(Vec2 place) {
    constexpr float StepSeconds = 0.2f;
    // Two steps at once would pull it to different places.
    _step.Kill();
    _step = Tween::MoveLocal(Host(), place, StepSeconds);
    AddDelayCallTween(_step);
}

// --- In the foster zone ---------------------------------------------------------------------------------------------

void GuestPet::ToVisit(std::vector<int> points) {
    PetNodePointList = std::move(points);
    MoveToVisit();
}

void GuestPet::MoveToVisit() {
    if (PetNodePointList.empty()) return;
    std::vector<int> others = PetNodePointList;
    // Leaves out the present point so that it really goes somewhere: at 3, with 3, 5 and 8 to
    // choose from, it draws 5 or 8. If nothing is left, its target is the point it is at.
    std::erase(others, CurrentPoint);
    CurPetNodePoint = others.empty() ? CurrentPoint : AnyOf(others);
    // Drawn before MoveTo, because OnWalkBegin and GetRunAniName read it for the speed and the
    // animation.
    _strolls = Random::Instance().Unit() <= 0.5f;
    MoveTo(CurPetNodePoint, {this, &GuestPet::PlayVisit});
}

void GuestPet::PlayVisit() {
    constexpr float ShortestVisit = 0.1f;
    if (IsInOrderService) return;
    float mood = Random::Instance().Unit();
    const PetModel::PetConfig& config = *PetConfigData;
    // One draw, three moods: 0.3 gives idle, 0.6 lying and 0.9 touch, that is a half, a quarter
    // and a quarter of the visits.
    auto visit = PetModel::Instance().EffectGet(mood <= 0.5f    ? config.EffectIdle
                                                : mood <= 0.75f ? config.EffectLying
                                                                : config.EffectTouch);
    if (visit) PlayAnimation(visit->Anim);
    // Waits at least 0.1 seconds, even without an effect or with no animation time, so that
    // PlayVisit and AfterVisit don't chase each other without a pause.
    DelayedCall(std::max(visit ? visit->AnimTime : 0, ShortestVisit), {this, &GuestPet::AfterVisit}, true);
}

void GuestPet::AfterVisit() {
    constexpr float Restlessness = 0.25f;
    // Foster care may have ended, or an order begun, during the delay. The round stops here then,
    // and ToVisit can start it again.
    if (PetStatus != HotelPetStatus::InFosterCare || IsInOrderService) return;
    // One chance in four after each visit makes a stay of four visits on average.
    if (Random::Instance().Unit() <= Restlessness) return MoveToVisit();
    PlayVisit();
}

void GuestPet::StopAndChangeAnim(const std::string& animName) {
    StopAllAsynAction();
    PlayAnimation(animName);
}

void GuestPet::PlayFinishOrderEffect() {
    // There is room for one id, so the former effect has to go before it is overwritten.
    DestroyPetEffect();
    _effectId = PetEffectManager::CreateVfx(Host(), PetConfigData->EffectFinishOrder);
}

// The exchange leaves NoEffect behind, so a later call doesn't destroy the same effect again.
void GuestPet::DestroyPetEffect() { PetEffectManager::Destroy(std::exchange(_effectId, PetEffectManager::NoEffect)); }

// --- Walking --------------------------------------------------------------------------------------------------------

float GuestPet::MoveTimeScale() const { return CurrentSpeed / HotelConst::PetMoveStandardRate; }

std::string GuestPet::GetRunAniName() {
    // The pipelines come before the status, so neither a stroll nor a run shows inside them.
    if (IsInSpacePipeline) return "agravity";
    if (IsInSeaPipline) return GetIdleAniName();
    return PetStatus == HotelPetStatus::InFosterCare && _strolls ? "walk" : "run";
}

GuestPet::Course GuestPet::OnWalkBegin(Walk& walk) {
    // With its guest it keeps the speed set by GoWithGuest.
    if (PetStatus == HotelPetStatus::InFosterCare)
        InitSpeed(_strolls ? PetConfigData->WalkSpeed : PetConfigData->RunSpeed);
    // If KeepSpace holds, the walk counts as arrived before its first hop; otherwise the base
    // class decides.
    return KeepSpace(walk) ? Course::Arrive : Character::OnWalkBegin(walk);
}

GuestPet::Course GuestPet::BeforeHop(Walk& walk) {
    EnterSegment(walk.NextPoint(), {.Escalator = 1.5f, .SeaPipeline = 2.5f});
    return Course::GoOn;
}
