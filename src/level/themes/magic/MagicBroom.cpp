#include "level/themes/magic/MagicBroom.h"

#include "app/core/DebugUtil.h"
#include "config/core/HotelConfigManager.h"
#include "level/ClientMgr.h"
#include "level/map/HotelMapBaseController.h"
#include "level/rooms/RoomComponent.h"
#include "level/staff/WorkContainer.h"
#include "level/themes/magic/BroomHolderComponent.h"
#include "level/themes/magic/MagicPotComponent.h"
#include "ui/figures/OssaController.h"
#include "ui/nodes/SimpleScenodePool.h"
#include "ui/nodes/TransformExtension.h"

Ref<MagicBroom> MagicBroom::Create(BroomHolderComponent& holder) {
    std::string look = Format("MagicBroom{0}", holder.Level() + 1);
    Ref<Node> body = HotelMapBaseController::scenodePool().Create("UI/TarvikMaps/Map32/" + look);
    if (!body) {
        Ferrunkit::DebugUtil::LogError("there is no broom {0}", look);
        return nullptr;
    }
    body->Name = "MagicBroom";
    body->SetParent(MapBaseController()->Host(), false);
    TransformExtension::Reset(*body);

    MagicBroom& broom = body->GetOrAdd<MagicBroom>();
    broom.Init();
    broom.TheBroomHolder = holder;
    broom.AvatarName = look;
    broom.SetPoint(holder.ShadowNodeId());
    return broom;
}

void MagicBroom::Init() {
    if (ossaController) ossaController->ResetData();
    CAnimationName.clear();
    IsSummoning = false;
    InitFloorStaff(EmployeeType::MAGICBROOM);
    if (ClientMgr::Instance().IsInTheGame) ChangeSpeed();  // it has missed the level's start
}

void MagicBroom::Recycle() {
    Ref<BroomHolderComponent> holder = TheBroomHolder;
    if (holder) holder->OnBroomRecycle(*this);
    BackToPool();
    if (holder) holder->SetBroomOnHoler(false);
}

void MagicBroom::BackToPool() {
    WorkContainer->IsActive = false;
    ReSetGameInfo(false);
    HotelMapBaseController::scenodePool().Release(Host());
}

// --- Speed ----------------------------------------------------------------------------------------------------------

bool MagicBroom::FliesStraight() const { return TheBroomHolder && TheBroomHolder->UpgradeConfig()->IsFlyingBroom; }

// --- Its one job ----------------------------------------------------------------------------------------------------

bool MagicBroom::MayTakeRoom(const RoomComponent& room) const {
    if (room.SubscribeMagicBroom && room.SubscribeMagicBroom.Get() != this) return false;
    return !TheBroomHolder || TheBroomHolder->HasMagic();
}

// One that finds no way there stays where it waits, and leaves the room to others.
bool MagicBroom::MoveTo(Ref<HotelBaseComponent> facility, FacilityAction callback) {
    bool setsOff = facility && TheBroomHolder && facility->PointNodeID() != TheBroomHolder->PointNodeID();
    if (!FloorStaff::MoveTo(facility, std::move(callback))) return false;
    if (!setsOff) return true;
    if (auto room = facility->As<RoomComponent>()) room->SubscribeMagicBroom = this;
    TheBroomHolder->OnBroomMoveToWork(*this);
    return true;
}

float MagicBroom::OwnCleanTime() const { return TheBroomHolder ? TheBroomHolder->UpgradeConfig()->TimeClean : 0; }

void MagicBroom::OnWorkListChange() { CommonEvent::DispatchEvent(EventEnum::OnCleanerRobotEnergyChange); }

// --- Animations -----------------------------------------------------------------------------------------------------

std::string MagicBroom::GetIdleAniName() {
    auto pot = MagicPotComponent::OfMap();
    return pot && !pot->IsInService() ? "energy_empty" : "idle";
}

// One that lies stands up first.
void MagicBroom::ChangeAnimation(const std::string& name, bool loop, Action callback, float duration, float timeScale) {
    Action play{this, [=, this] { PlayAnimation(name, loop, callback, duration, timeScale); }};
    if (!CAnimationName.ends_with("_lay") || CAnimationName == name) return play();
    PlayAnimation(CAnimationName == "L_lay" ? "L_stand" : "R_stand", false, play, 0, timeScale);
}

void MagicBroom::ShowDoubt(Action callback) {
    constexpr float Flustered = 1.7f;
    PlayDoubt(GetIdleAniName(), Flustered, std::move(callback));
}
