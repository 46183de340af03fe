/*
 * Finds what a guide step points at from its bind type and value, and gives its place in the
 * world, or none while it isn't there. Things of the level, such as guests, staff, facilities and
 * pets, are looked up in the switch of FindStepTarget. Bind types not named there fall through to
 * the parts of the level's display. PressStepButton uses the same lookup of display parts, so the
 * button it presses is the one the step points at.
 */
#include "config/core/ItemIds.h"
#include "guide/level/HotelGameGuideStepExecutor.h"
#include "level/ClientMgr.h"
#include "level/facilities/HotelBaseComponent.h"
#include "level/guests/Guest.h"
#include "level/map/HotelMapBaseController.h"
#include "level/orders/OrderAttrType.h"
#include "level/orders/UILoveProgressbarController.h"
#include "level/run/HotelLevelCollection.h"
#include "level/staff/Receptionist.h"
#include "level/staff/Waiter.h"
#include "level/themes/figures/SantaClaus.h"
#include "level/themes/robots/UICleanerRobotEnergyBarController.h"
#include "meta/hud/HotelGameUIController.h"

namespace {

using Bind = HotelGGHoleBindTypeEnum;

std::optional<Vec3> PlaceOf(const Ref<Component>& thing) {
    return thing ? std::optional(thing->Host().Position()) : std::nullopt;
}

std::optional<Vec3> MiddleOf(const Ref<Node>& node) {
    // The middle of the area is taken in the node's own space and then carried to the world, so it
    // is right also for a node whose origin isn't at its centre.
    return node ? std::optional(node->ToWorld(node->Area().Center())) : std::nullopt;
}

Ref<Guest> FirstGuest(const HotelLevelCollection& level, bool (*fits)(const Guest&)) {
    // The list may hold empty entries, which are passed over before the test is called. Where
    // several guests fit, the first in the list wins.
    auto found = std::ranges::find_if(level.CurrentGuestList, [=](auto& guest) { return guest && fits(*guest); });
    return found == level.CurrentGuestList.end() ? nullptr : *found;
}

bool IsInvited(const Guest& guest) { return guest.IsInvitedGuest; }

template <OrderAttrType... Marks>
bool AsksForMarked(const Guest& guest) {
    // The guest's time must have started and must not run on the mini timer. After that one order
    // with one of the marks is enough, as the fold joins the counts with "or".
    bool isAsking = guest.IsTimeStart() && !guest.UseMiniTimer();
    return isAsking && ((std::ranges::count(guest.orders, Marks) > 0) || ...);
}

std::optional<Vec3> PlaceOfArea(const HotelMapBaseController& map, int areaId) {
    auto facility = map.GetComponentByAreaID(areaId);
    // A response area is preferred, by its middle; without one the facility's own position serves.
    // An unknown area id gives no facility, and PlaceOf turns that into none.
    return facility && facility->ResponseArea ? MiddleOf(facility->ResponseArea) : PlaceOf(facility);
}

std::optional<Vec3> PlaceAbovePet(const Ref<Node>& pet) {
    constexpr float Raised = 40;
    // The 40 is added in the space of the pet's parent, so it grows and shrinks with that parent's
    // scale: a pet at (10, 5) there is pointed at in (10, 45).
    return pet ? std::optional(pet->Parent()->ToWorld(pet->LocalPosition() + Vec3(0, Raised, 0))) : std::nullopt;
}

Ref<Node> PartOfDisplay(const HotelGameUIController& display, Bind type, int value) {
    switch (type) {
        case Bind::Hand: return value != 0 ? display.RightHandBtn : display.LeftHandBtn;
        // Any value but that of the magic wand means the second booster.
        case Bind::Item: return value == ItemId::MagicWand ? display.Booster1Btn : display.Booster2Btn;
        case Bind::Objective: return display.TsObjective->Parent();  // with all that stands on its plate
        case Bind::GuestCount: return display.TsPeople->Parent();
        case Bind::CancelMove: return display.ClearStepBtn;
        case Bind::LoveProgressBar: return display.LoveProgressbar ? &display.LoveProgressbar->Host() : nullptr;
        case Bind::RobotChargingBar:
            // The bar is pointed at by one of its cells, found by name at any depth; renaming that
            // node in the template would leave the step without a target.
            return display.CleanerRobotEnergyBar ? display.CleanerRobotEnergyBar->Host().FindDeep("Cell2") : nullptr;
        // An unhandled type gives no node, and so no target and no button.
        default: return nullptr;
    }
}

Ref<Node> FindStepDisplay(const HotelGGStep& step) {
    auto display = HotelGameUIController::Get();
    // Outside a level's display there is nothing to find, so callers must expect null.
    return display ? PartOfDisplay(*display, step.HoleBindType, step.HoleBindValue) : nullptr;
}

}  // namespace

std::optional<Vec3> FindStepTarget(const HotelGGStep& step, const HotelLevelCollection& level) {
    const ClientMgr& client = ClientMgr::Instance();
    int value = step.HoleBindValue;
    switch (step.HoleBindType) {
        case Bind::Area: return PlaceOfArea(*level.MapBaseController, value);
        // 0 is the receptionist, another value the waiter.
        case Bind::Npc: return value == 0 ? PlaceOf(client.Receptionist) : PlaceOf(client.Waiter);
        case Bind::Guest: return PlaceOf(level.MapBaseController->GetGuestByID(value));
        case Bind::GuestInSlot: return PlaceOf(level.GetCallSlotGuest());
        case Bind::GuestInLevelRush: return PlaceOf(FirstGuest(level, &AsksForMarked<OrderAttrType::LevelRush>));
        case Bind::GuestInGold:
            // Either of the two marks will do.
            return PlaceOf(FirstGuest(level, &AsksForMarked<OrderAttrType::WinStreak2, OrderAttrType::WinStreakPlus>));
        case Bind::FeedingPet: return PlaceAbovePet(level.GetFeedingPet());
        case Bind::SantaClaus: return PlaceOf(SantaClaus::CurrentSantClaus());
        case Bind::SpecialGuest: return PlaceOf(FirstGuest(level, &IsInvited));
        case Bind::MoreCoinOrderGuest: return PlaceOf(level.CurMoreCoinOrderGuest);
        case Bind::VIPGuest: return PlaceOf(level.GetCurVipGuest());
        default: break;
    }
    // Reached by the types that have no case above, which are looked for on the display.
    return MiddleOf(FindStepDisplay(step));
}

void PressStepButton(const HotelGGStep& step) {
    auto display = HotelGameUIController::Get();
    Ref<Node> button = FindStepDisplay(step);
    // A button is found only where there is a display, so this test also covers the uses of
    // display below.
    if (!button) return;
    // The node is compared rather than the bind type, so a new button needs both a case in
    // PartOfDisplay and a line here. Parts that are no buttons, such as the objective or the guest
    // count, match none of these and nothing happens.
    if (button == display->LeftHandBtn) display->OnClickLeftHandBtn();
    if (button == display->RightHandBtn) display->OnClickRightHandBtn();
    if (button == display->Booster1Btn) display->OnClickBooster1();
    if (button == display->Booster2Btn) display->OnClickBooster2();
    if (button == display->ClearStepBtn) display->OnClickClearStepBtn();
}
