#include "level/themes/lovers/LoverComponent.h"

#include "app/core/DebugUtil.h"
#include "engine/data/Text.h"
#include "engine/ui/Graphic.h"
#include "level/facilities/FacilityKind.h"
#include "level/guests/Guest.h"
#include "level/map/HotelMapBaseController.h"
#include "level/run/AboveLevel.h"
#include "level/staff/Employee.h"
#include "level/themes/lovers/LoveEffect.h"
#include "level/themes/lovers/MusicianComponent.h"
#include "player/HotelUtils.h"

using Ferrunkit::DebugUtil;

static const Registered<FacilityKind> NAMELESS{FacilityKind::Of<LoverComponent>(eHotelComponentType::Lover)};

LoverComponent::LoverComponent() : HotelBaseComponent(eHotelComponentType::Lover) {}

void LoverComponent::Init(HotelComponentData data) {
    HotelBaseComponent::Init(std::move(data));
    MapBaseController().LoverTable = this;
    SetUpSeats();
}

void LoverComponent::OnInitData() { OriginalTimeCost = UpgradeConfig()->TimeCost; }

void LoverComponent::Reset() {
    HotelBaseComponent::Reset();
    _heartsFade.Kill();
    ShowHearts(false);
    SetUpSeats();
}

void LoverComponent::OnUpgrade() {
    HotelBaseComponent::OnUpgrade();
    SetUpSeats();
    if (auto hud = LevelHud::Get()) hud->TryShowLoveProgressbar();
}

// --- Seats ----------------------------------------------------------------------------------------------------------

void LoverComponent::SetUpSeats() {
    HotelMapBaseController& map = MapBaseController();
    Lovers.Clear();
    LoverSeatDic = {Seat{map.GetKeyPoint(eScenePointType::LoverPoint1)},
                    Seat{map.GetKeyPoint(eScenePointType::LoverPoint2)}};
    ItemImageOnTable = Host().Get<Image>(Format("Level{0}/Item", Level()));
    if (ItemImageOnTable) ItemImageOnTable->Host().SetActive(false);
}

void LoverComponent::SetGuest(Ref<Guest> guest) {
    if (!guest) return;
    Lovers.Add(guest);
    auto seat = std::ranges::find_if(LoverSeatDic, [](const Seat& one) { return !one.Taken; });
    if (seat == LoverSeatDic.end()) return;
    seat->Taken = guest;
    guest->TakeLoverSeat(seat->PointId);
}

// --- Orders ---------------------------------------------------------------------------------------------------------

static bool IsLoverCalling(const Guest& lover) { return lover.Status == GuestServiceState::CallLoverZoneService; }

void LoverComponent::SetGuestNeedInfo() {
    CurServiceGuest = Lovers.First(IsLoverCalling);
    CurNeedItem = CurServiceGuest ? CurServiceGuest->NeedServiceItem : nullptr;
    CurNeedTool = CurServiceGuest ? CurServiceGuest->NeedServiceTool : nullptr;
}

bool LoverComponent::IsNeedServiceNow() {
    SetGuestNeedInfo();
    return bool(CurServiceGuest);
}

bool LoverComponent::IsNeedNow(SpecialServiceType service) {
    return IsNeedServiceNow() && CurNeedTool && CurNeedTool->ServiceType() == service;
}

// A work that runs keeps its worker and its time.
void LoverComponent::OnGuestCallService() {
    _preparedFor = nullptr;
    if (IsWorking) return;
    _isPhotographPrepared = IsNeedPhotographNow();
    _preparedFor = CurServiceGuest;
    SetStepImage(HotelUtils::GetCommonSprite(_isPhotographPrepared ? "icon_check_01_yellow" : "icon_check_01_green"));
    SetTimeCost(_isPhotographPrepared ? CurNeedTool->GetTimeCost() : OriginalTimeCost);
}

// When both have called, the second one's turn comes without another call.
void LoverComponent::Tick(float dt) {
    HotelBaseComponent::Tick(dt);
    if (!IsWorking && IsNeedServiceNow() && CurServiceGuest != _preparedFor) OnGuestCallService();
}

// --- Serving them ---------------------------------------------------------------------------------------------------

EmployeeType LoverComponent::WorkerType() const {
    return _isPhotographPrepared ? EmployeeType::RECEPTIONIST : EmployeeType::WAITER;
}

eCanWorkReason LoverComponent::CanWork(Ref<Employee> worker) {
    if (Lovers.Empty()) return eCanWorkReason::NoGuest;
    if (!IsNeedServiceNow() || !worker) return eCanWorkReason::NoWork;
    if (CurNeedItem && !worker->HaveItem(CurNeedItem->ItemId)) return eCanWorkReason::NotEnoughMaterial;
    if (!CurNeedTool || IsNeedPhotographNow()) return eCanWorkReason::OK;
    return IsNeedMusicianNow() ? eCanWorkReason::InviteMusician : eCanWorkReason::NoWork;
}

void LoverComponent::WorkStart(Ref<Employee> worker) {
    HotelBaseComponent::WorkStart(worker);
    _beingServed = CurServiceGuest;
    if (CurNeedItem && worker) worker->UseItem(CurNeedItem->ItemId);
}

void LoverComponent::PlayEmployeeWork(Ref<Employee> worker) {
    constexpr float PhotographPace = 3;
    if (!worker) worker = Worker;
    if (!worker) return;
    if (_isPhotographPrepared) {
        worker->ChangeAnimation("photo", true, nullptr, 0, PhotographPace);
    } else {
        worker->ChangeAnimation("work");
    }
}

// It serves the one for whom it began, whatever the other has called for meanwhile.
void LoverComponent::WorkDone() {
    HotelBaseComponent::WorkDone();
    Serve(std::exchange(_beingServed, nullptr));
}

void LoverComponent::Serve(Ref<Guest> lover) {
    if (lover && IsLoverCalling(*lover)) lover->DoService();
    SetGuestNeedInfo();
}

void LoverComponent::SetItemOnTable(SpritePtr item) {
    if (!ItemImageOnTable) return;
    ItemImageOnTable->SetSprite(std::move(item));
    ItemImageOnTable->Host().SetActive(true);
}

void LoverComponent::OnDoneService(Guest& served) {
    constexpr float HeartSeconds = 3;
    DebugUtil::Log("完在提供情侣区服务,客人ID={0}", served.ID);
    for (const Ref<Guest>& lover : Lovers.All()) lover->RejoiceAtLoverTable(lover.Get() == &served);
    ShowHearts(true);
    _heartsFade.Kill();
    _heartsFade = Tween::Call(HeartSeconds, [this] { ShowHearts(false); }).SetOwner(this);
}

void LoverComponent::ShowHearts(bool visible) {
    ShowLoveEffect(Host(), visible);
    for (const Ref<Guest>& lover : Lovers.All()) lover->SetLoverEffect(visible);
}

// --- The serenade ---------------------------------------------------------------------------------------------------

void LoverComponent::OnCalledMusician() {
    DebugUtil::Log("已呼叫音乐家表演服务");
    if (IsNeedMusicianNow()) Serve(CurServiceGuest);
}

void LoverComponent::OnMusicianActing() { DebugUtil::Log("音乐家开始为情侣客人表演"); }

void LoverComponent::OnMusicianFinishedActing(MusicianComponent& platform) {
    DebugUtil::Log("音乐家为情侣客人表演完成");
    platform.BackToPlace();
}
