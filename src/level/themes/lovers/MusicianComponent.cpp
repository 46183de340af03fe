#include "level/themes/lovers/MusicianComponent.h"

#include "level/ClientMgr.h"
#include "level/facilities/FacilityKind.h"
#include "level/map/HotelMapBaseController.h"
#include "level/staff/Musician.h"
#include "level/themes/lovers/LoverComponent.h"

static const Registered<FacilityKind> NAMELESS{FacilityKind::Of<MusicianComponent>(eHotelComponentType::Musician)};

MusicianComponent::MusicianComponent() : HotelBaseComponent(eHotelComponentType::Musician) {
    SetNeedKeepSpace(true);  // the musician stands on its point
}

MusicianComponent::~MusicianComponent() { KeepActionTween.Kill(); }

void MusicianComponent::Init(HotelComponentData data) {
    HotelBaseComponent::Init(std::move(data));
    MapBaseController().MusicianPlatform = this;
    MusicianPlayPoint = MapBaseController().GetKeyPoint(eScenePointType::MusicianPlayPoint);
}

void MusicianComponent::Reset() {
    HotelBaseComponent::Reset();
    if (!TheMusician && ClientMgr::Instance().Musician) {
        TheMusician = ClientMgr::Instance().Musician;
        TheMusician->SetPoint(PointNodeID());
        OnMusicianInPlace();
    }
    if (TheMusician) TheMusician->SetVisiable(IsUnlock());
    IsMusicianBacking = false;  // the level may have ended while it held him up on his way
    BackToPlace();
}

void MusicianComponent::OnUpgrade() {
    HotelBaseComponent::OnUpgrade();
    Reset();
}

bool MusicianComponent::IsAskedFor() {
    Ref<LoverComponent> table = MapBaseController().LoverTable;
    return table && table->IsNeedMusicianNow();
}

eCanWorkReason MusicianComponent::CheckCanWork(Ref<Employee>) {
    return IsMusicianInPlace && IsAskedFor() ? eCanWorkReason::OK : eCanWorkReason::NoWork;
}

void MusicianComponent::WorkDone() {
    HotelBaseComponent::WorkDone();
    if (!TheMusician || !IsAskedFor()) return;
    IsMusicianInPlace = false;
    MapBaseController().LoverTable->OnCalledMusician();
    SendMusician(MusicianPlayPoint, {this, &MusicianComponent::BeginPerformance});
}

// Where a map has no way there, he does on the spot what he would have done.
void MusicianComponent::SendMusician(int point, Action arrived) {
    if (!TheMusician->MoveTo(point, arrived)) arrived();
}

void MusicianComponent::BeginPerformance() {
    Ref<LoverComponent> table = MapBaseController().LoverTable;
    TheMusician->Perform();
    KeepActionTween = TheMusician->DelayedCall(TimeLast(), {this, &MusicianComponent::EndPerformance}, true);
    if (!table) return;
    TheMusician->TurnTowards(table->PointNodeID());
    table->OnMusicianActing();
}

void MusicianComponent::EndPerformance() {
    if (Ref<LoverComponent> table = MapBaseController().LoverTable) {
        table->OnMusicianFinishedActing(*this);
    } else {
        BackToPlace();
    }
}

void MusicianComponent::BackToPlace() {
    KeepActionTween.Kill();
    if (IsMusicianInPlace || IsMusicianBacking || !TheMusician) return;
    IsMusicianBacking = true;
    TheMusician->CancelWalk();  // or a walk to the table would count as having arrived
    TheMusician->ReSetGameInfo(false);
    SendMusician(PointNodeID(), {this, &MusicianComponent::OnMusicianInPlace});
}

void MusicianComponent::OnMusicianInPlace() {
    IsMusicianInPlace = true;
    IsMusicianBacking = false;
    TheMusician->Idle();
}
