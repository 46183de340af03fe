/*
 * Turns the facility enums into text, and plain numbers into enums, without trusting the range of
 * either. The text tables are indexed by the enum's number, so their order has to match the
 * enum's: a value inserted in the middle without its name shifts the names of those after it.
 */
#include "level/facilities/FacilityEnums.h"

#include <span>

// An index of -1, or one past the end, gives "None", so a value added without a name reads as that
// too.
static const char* NameAt(std::span<const char* const> names, int index) {
    return index >= 0 && index < int(names.size()) ? names[size_t(index)] : "None";
}

// clang-format off
const char* ToText(eHotelComponentType type) {
    static constexpr const char* Names[] = {
        "Tool", "Room", "Reception", "GuestService", "HotelRestZone", "Fountain", "Stage", "Slot", "Musician", "Lover",
        "HotSpring", "VendingMachine", "SupplyMachine", "PetFosterZone", "PetFeedingZone", "ChargingBase", "ClubCenter",
        "SpaceChair", "PlantZone", "PlantControl", "Plant", "MagicPot", "BroomHolder", "WaterVat", "PandaPark",
        "LuggageRack", "BathRoom", "Boiler", "ToolController", "ToolOperation", "IngredientHolder", "PlantWatering",
        "GhostArea", "GhostMachine", "RandomGift", "Clam", "FeedPort", "FlowerPlant", "IrrigationMachine",
        "RobotOperation", "DiningChair", "HalloweenStage", "WashingMachine"};
    return NameAt(Names, int(type));
}

const char* ToText(eCanWorkReason reason) {
    static constexpr const char* Names[] = {
        "Max", "NotEnoughMaterial", "NotFoundComponent", "IsWorking", "NoGuest", "OK", "NoWork", "Lock",
        "GuestIsMoveing", "InviteMusician", "NotEnoughEnergy", "NeedOperation", "HandsNotFree",
        "DependComponentNotService"};
    return NameAt(Names, int(reason));
}

const char* ToText(SpecialServiceType type) {
    static constexpr const char* Names[] = {
        "None", "Taxi", "CableCar", "Headwear", "Parking", "Jetton", "WatchShow", "Photograph", "MusicalShow", "Pray",
        "Mask", "Kite", "Telescope", "HotAirBalloon", "Postcard", "Sell", "Snowhouse", "VrGlasses", "LaundryRack"};
    return NameAt(Names, int(type));
}
// clang-format on

SpecialServiceType ToSpecialServiceType(int number) {
    // The range is tested on the number, before the cast. LaundryRack serves as the upper end, so
    // a value added after it turns into None until this bound moves along.
    bool known = number >= 0 && number <= int(SpecialServiceType::LaundryRack);
    return known ? SpecialServiceType(number) : SpecialServiceType::None;
}

ServiceTriggerType ToServiceTriggerType(int number) {
    // The same test, with AfterCheckOut as the upper end.
    bool known = number >= 0 && number <= int(ServiceTriggerType::AfterCheckOut);
    return known ? ServiceTriggerType(number) : ServiceTriggerType::None;
}
