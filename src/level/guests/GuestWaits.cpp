/*
 * Carries a guest's request from waiting to its end, served or missed, by way of one table that
 * has a row for each waiting state. DoService, SettleDemand and GiveUp find the row by the guest's
 * present Status, so they have to look it up before they change that Status. On the served side
 * DoService runs the row's Serve step, or else FinishService and Resume, while SettleDemand sets
 * the served state and works out the bill. On the missed side GiveUp reports the loss, clears what
 * was wanted, and lets the guest go on after a short sulk.
 */
#include "level/ClientMgr.h"
#include "level/guests/Guest.h"
#include "level/rooms/SpaceChairComponent.h"
#include "level/run/HotelLevelCollection.h"
#include "level/spots/SlotComponent.h"
#include "player/analytics/ZovuzAD.h"

constexpr float SulkSeconds = 2;  // real ones, between giving up and going on

// One thing that a guest can wait for, and what comes of it either way.
struct Guest::Demand {
    // Waiting is the key of the row and has to be unique, as the search takes the first match.
    // Served or Missed may equal it, as with CallService; the Status then stays as it was.
    State Waiting, Served, Missed;
    Step Serve = nullptr;  // when the player's part is done; none: it pays, and Resume follows
    // Called without a test for null, like Resume, so a new row must name both.
    Bill (Guest::*Charge)();
    bool LosesGuest = false;
    int (*LostOrder)(const Guest&) = nullptr;  // what analytics are told was missed
    Step Abandon = nullptr;                    // at once, when it gives up
    Step Resume;                               // its way: when it has been served, or has sulked
};

static int WantedId(const Guest& guest) {
    // An item goes before a tool if both are set; 0 means that neither is.
    if (guest.NeedServiceItem) return guest.NeedServiceItem->ItemId;
    return guest.NeedServiceTool ? guest.NeedServiceTool->ToolCfg->Id : 0;
}

static int WantedSpot(const Guest& guest) { return guest.CurSpecialServiceToolId; }

static void ReportToAnalytics(const char* event, const std::string& detail = "") {
    ZovuzAD::SendGameEvent(event, std::to_string(ClientMgr::Instance().CurLevelId()), detail);
}

// Gives null for a state in which nothing is waited for: WaitCheckIn finds the first row,
// DoneCheckIn none. The table is static, so the pointer stays good after Status changes.
const Guest::Demand* Guest::FindDemand(State state) {
    // clang-format off
    static constexpr Demand Demands[] = {
        {.Waiting = State::WaitCheckIn, .Served = State::DoneCheckIn, .Missed = State::DoneCheckIn,
         .Serve = &Guest::ChooseRoom, .Charge = &Guest::BillCheckIn, .LosesGuest = true,
         .Abandon = &Guest::AbandonCheckIn, .Resume = &Guest::WalkOut},
        {.Waiting = State::WaitCheckOut, .Served = State::DoneCheckOut, .Missed = State::DoneCheckOut,
         .Serve = &Guest::DoCheckout, .Charge = &Guest::BillCheckOut,
         .Abandon = &Guest::AbandonCheckOut, .Resume = &Guest::WalkOut},
        {.Waiting = State::CallService, .Served = State::CallService, .Missed = State::DoneService,
         .Serve = &Guest::DoCallService, .Charge = &Guest::BillItem, .LostOrder = WantedId,
         .Abandon = &Guest::ReportGeneratedOrder, .Resume = &Guest::SettleAgain},
        {.Waiting = State::CallFeatureService, .Served = State::DoneFeatureService, .Missed = State::MissFeatureService,
         .Charge = &Guest::BillSpot, .LostOrder = WantedSpot,
         .Resume = &Guest::AfterSpecialService},
        {.Waiting = State::CallRestZoneService, .Served = State::CallRestZoneService, .Missed = State::DoneRestZoneService,
         .Serve = &Guest::DoCallRestZoneService, .Charge = &Guest::BillItem, .LostOrder = WantedId,
         .Abandon = &Guest::EndZoneCall, .Resume = &Guest::ReturnToZone},
        {.Waiting = State::CallParkingService, .Served = State::DoneParkingService, .Missed = State::DriveExit,
         .Serve = &Guest::DoCallParkingService, .Charge = &Guest::BillParking, .LostOrder = WantedSpot,
         .Abandon = &Guest::AbandonParking, .Resume = &Guest::LeaveParking},
        {.Waiting = State::CallSlotService, .Served = State::DoneSlotService, .Missed = State::DoneSlotService,
         .Serve = &Guest::DoCallSlotService, .Charge = &Guest::BillSlot,
         .LostOrder = [](const Guest& guest) { return guest._slotMachine->ID(); },
         .Abandon = &Guest::AbandonSlot, .Resume = &Guest::LeaveSlotMachine},
        {.Waiting = State::CallLoverZoneService, .Served = State::DoneLoverZoneService, .Missed = State::DoneLoverZoneService,
         .Serve = &Guest::DoCallLoverZoneService, .Charge = &Guest::BillLoverOrder, .LostOrder = WantedId,
         .Resume = &Guest::ReturnToZone},
        {.Waiting = State::CallVendingService, .Served = State::DoneVendingService, .Missed = State::MissVendingService,
         .Charge = &Guest::BillVending,
         .LostOrder = [](const Guest& guest) { return guest.CurVendingServiceToolId; },
         .Abandon = &Guest::AbandonVending, .Resume = &Guest::AfterVendingService},
        {.Waiting = State::CallFosterPetService, .Served = State::DoneFosterPetService, .Missed = State::MissFosterPetService,
         .Charge = &Guest::BillPetFoster,
         .LostOrder = [](const Guest& guest) { return guest._petFosterZone->ToolId(); },
         .Abandon = &Guest::AbandonPetFoster, .Resume = &Guest::AfterPetFosterService},
        {.Waiting = State::GoToSpaceClubCenter, .Served = State::GoToSpaceClubCenter, .Missed = State::GoToSpaceClubCenter,
         .Serve = &Guest::DoCheckInClubCenter, .Charge = &Guest::BillClub, .LosesGuest = true,
         .Abandon = &Guest::AbandonChair, .Resume = &Guest::WalkOut},
        {.Waiting = State::CallCatchGhostService, .Served = State::CallCatchGhostService, .Missed = State::CallCatchGhostService,
         .Serve = &Guest::FinishService, .Charge = &Guest::BillGhost,
         .Abandon = &Guest::AbandonGhostArea, .Resume = &Guest::WalkOut},
    };
    // clang-format on
    const Demand* found = std::ranges::find(Demands, state, &Demand::Waiting);
    return found == std::end(Demands) ? nullptr : found;
}

// --- Served ---------------------------------------------------------------------------------------------------------

void Guest::DoService() {
    // These two states have no row. Here the guest only starts to wait, at check-in or checkout,
    // and is served by a later call.
    if (Status == State::GoToCheckIn) return WaitCheckIn();
    if (Status == State::LeaveRoom) return WaitCheckout();
    const Demand* demand = FindDemand(Status);
    if (!demand) return;
    // A row with a Serve step leaves all the rest to it; Resume isn't called from here.
    if (demand->Serve) return (this->*demand->Serve)();
    // The row was found beforehand, so Resume is still the right one if FinishService changes
    // Status. CallFeatureService, for one, has no Serve and goes on with AfterSpecialService.
    FinishService();
    (this->*demand->Resume)();
}

Guest::Bill Guest::SettleDemand() {
    const Demand* demand = FindDemand(Status);
    // Without a row the bill is that for an item, and Status is left alone.
    if (!demand) return BillItem();
    // Set before the bill is made, so Charge already sees the served state.
    Status = demand->Served;
    return (this->*demand->Charge)();
}

// --- Missed ---------------------------------------------------------------------------------------------------------

void Guest::GiveUp() {
    const Demand* demand = FindDemand(Status);
    if (!demand) return;
    // Has to come before the two wants are cleared: WantedId reads them, and would report 0
    // afterwards.
    if (demand->LostOrder) ReportToAnalytics("GAME_EVENT_LOSE_OEDER", std::to_string(demand->LostOrder(*this)));
    NeedServiceItem = nullptr;
    NeedServiceTool = nullptr;
    // From here on listeners and Abandon find the missed state; the steps below rely on the row
    // found above, not on Status.
    Status = demand->Missed;

    CommonEvent::DispatchEvent(EventEnum::MISS_ORDER, NeedsIndicatorPosition(), NeedsItemSprite());
    // Goes out on top of MISS_ORDER, and just for the rows that set LosesGuest: check-in and the
    // club center.
    if (demand->LosesGuest) CommonEvent::DispatchEvent(EventEnum::MISS_GUEST, this);
    if (demand->Abandon) (this->*demand->Abandon)();
    // Abandon has run at once, but the guest moves on only after these 2 seconds, so whatever
    // Abandon resets is already reset when Resume runs.
    DelayedCall(SulkSeconds, {this, demand->Resume}, true);
}

void Guest::AbandonCheckIn() {
    // The check-in row has no LostOrder, so this is the event that analytics get for it in place
    // of a lost order.
    ReportToAnalytics("GAME_EVENT_CUSTOMER_LEAVE");
    IsNeedCheckIn = false;
    LevelCollection().OnGuestLeaveReception(ID, State::DoneCheckIn);
}

void Guest::AbandonCheckOut() { LevelCollection().OnGuestLeaveReception(ID, State::DoneCheckOut); }

void Guest::AbandonParking() {
    IsNeedCheckIn = false;
    LevelCollection().HasParkingServiceNow = false;
    // Parking doesn't set LosesGuest, so no MISS_GUEST is sent for it; the guest is taken off the
    // level's count here.
    LevelCollection().ChangeRemainGuestCount(-1, true);
}

// Drops all the rounds that are left, not just the present one, before LeaveSlotMachine runs.
void Guest::AbandonSlot() { RemainSlotCount = 0; }

void Guest::AbandonVending() { CalledVendingItemId = 0; }

// The pet can't come into the room, served or not.
void Guest::AbandonPetFoster() {
    if (CurPetFosterServiceTriggerType == Trigger::AfterCheckIn) PutPet();
}

void Guest::AbandonChair() {
    // A guest may have no chair yet, and then there is nothing to cancel.
    if (TheSpaceChair) TheSpaceChair->OnCancelReserved();
}
