/*
 * Runs the stage: staff work prepares and begins a show, TheShow carries it on, and the guests in
 * GuestsList are its audience. Each Tick advances the show first, then updates the call sign, and
 * then turns to the guests. During a show those who wait are set watching; between shows one of
 * them asks for the next from time to time.
 */
#include "level/themes/stage/StageComponent.h"

#include "config/core/HotelConfigManager.h"
#include "engine/core/AnyOf.h"
#include "engine/ui/Graphic.h"
#include "level/ClientMgr.h"
#include "level/facilities/FacilityKind.h"
#include "level/guests/Guest.h"
#include "level/map/HotelMapBaseController.h"
#include "player/HotelUtils.h"

static const Registered<FacilityKind> NAMELESS{FacilityKind::AtOwnPace<StageComponent>(eHotelComponentType::Stage)};

StageComponent::StageComponent()
    : HotelBaseComponent(eHotelComponentType::Stage),
      TheShow({.SetPath = "Stage",
               .FirstSetNumber = 1,
               .Dance = "dance",
               .NoDancer = "舞台未找到Dancer舞娘Ossa组件，Level={0}"}) {}

void StageComponent::Init(HotelComponentData data) {
    HotelBaseComponent::Init(std::move(data));
    MapBaseController().Stage = this;
}

void StageComponent::OnInitData() {
    RemainGuestHintTime = GuestHintDuration;
    TransCallShow = UILayer ? UILayer->Find("CallHint") : nullptr;
    // Stays null without a UI layer or a hint in it, and ShowCallIcon then does nothing.
    ImageCallShow = TransCallShow ? TransCallShow->Get<Image>("Timer/ItemImage") : nullptr;
    // Bound before the sign is drawn, since both calls below read the state of the show.
    TheShow.Bind(*this);
    ShowCallIcon();
    ShowCallHint();
}

void StageComponent::Reset() {
    TheShow.Reset();
    GuestsList.Clear();
    HotelBaseComponent::Reset();
}

// --- Starting a show ------------------------------------------------------------------------------------------------

eCanWorkReason StageComponent::CheckCanWork(Ref<Employee>) {
    return TheShow.IsBusy() ? eCanWorkReason::NoWork : eCanWorkReason::OK;
}

void StageComponent::WorkStart(Ref<Employee> worker) {
    HotelBaseComponent::WorkStart(worker);
    TheShow.Prepare();
}

void StageComponent::WorkDone() {
    HotelBaseComponent::WorkDone();
    TheShow.Begin();
    // The icon follows IsDancerShowNext, so it is drawn again once the show has begun.
    ShowCallIcon();
}

SpritePtr StageComponent::GetCurShowSprite(bool isByConfig) const {
    if (isByConfig) return HotelConfigManager::Instance().GetToolsAreaIconById(ToolId());
    return HotelUtils::GetCommonSprite(TheShow.IsDancerShowNext ? "icon_singer" : "icon_singer2");
}

// The bubble of a guest who asks is in the same place, and takes turns with the sign.
void StageComponent::ShowCallHint() {
    const bool isAskedFor = std::ranges::any_of(
        GuestsList.All(), [](const Ref<Guest>& guest) { return guest->NeedsIndicator()->Find("Singer")->IsOn(); });
    // The sign is up only if no show is on, no guest asks, the stage is unlocked and the game is
    // running. Tick calls this each time, so a change in one of these shows by the next tick.
    Show(TransCallShow, !TheShow.IsOn() && !isAskedFor && IsUnlock() && ClientMgr::Instance().IsInTheGame);
}

void StageComponent::ShowCallIcon() {
    if (ImageCallShow) ImageCallShow->SetSprite(GetCurShowSprite());
}

// --- Its audience ---------------------------------------------------------------------------------------------------

bool StageComponent::TryAddGuest(Ref<Guest> guest) {
    // Refuses null and guests who haven't come for a show; the caller learns it from the false.
    if (!guest || guest->Status != GuestServiceState::ToWatchShow) return false;
    GuestsList.Add(guest);
    return true;
}

void StageComponent::Tick(float dt) {
    HotelBaseComponent::Tick(dt);
    // Comes before the sign and the audience, so that both see whether the show is on as of this
    // tick.
    TheShow.Advance(dt);
    ShowCallHint();
    if (TheShow.IsOn()) {
        Entertain();
    } else {
        LetGuestsAsk(dt);
    }
}

void StageComponent::Entertain() {
    for (const Ref<Guest>& guest : GuestsList.All()) {
        // The list also keeps guests whose status has moved on, and these are passed over. One who
        // joins in the middle of a show is set watching at the next tick.
        if (guest->Status == GuestServiceState::ToWatchShow) guest->WatchingShow();
    }
}

void StageComponent::LetGuestsAsk(float dt) {
    // With nobody there the countdown stands still and goes on from the same value later. It also
    // keeps AnyOf from getting an empty list.
    if (GuestsList.Empty()) return;
    RemainGuestHintTime -= dt;
    if (RemainGuestHintTime > 0) return;
    // Starts from the full duration again: if 0.1 was left and dt is 0.3, the 0.2 too many is
    // dropped.
    RemainGuestHintTime = GuestHintDuration;
    AnyOf(GuestsList.All())->HintStageRequest(GetCurShowSprite());
}
