#pragma once

// The kinds of facility. Tables hold the numbers.
enum class eHotelComponentType {
    None = -1,
    Tool,
    Room,
    Reception,
    GuestService,
    HotelRestZone,
    Fountain,
    Stage,
    Slot,
    Musician,
    Lover,
    HotSpring,
    VendingMachine,
    SupplyMachine,
    PetFosterZone,
    PetFeedingZone,
    ChargingBase,
    ClubCenter,
    SpaceChair,
    PlantZone,
    PlantControl,
    Plant,
    MagicPot,
    BroomHolder,
    WaterVat,
    PandaPark,
    LuggageRack,
    BathRoom,
    Boiler,
    ToolController,
    ToolOperation,
    IngredientHolder,
    PlantWatering,
    GhostArea,
    GhostMachine,
    RandomGift,
    Clam,
    FeedPort,
    FlowerPlant,
    IrrigationMachine,
    RobotOperation,
    DiningChair,
    HalloweenStage,
    WashingMachine,
};
const char* ToText(eHotelComponentType type);

// Why a facility can't be worked now; only OK admits a work.
enum class eCanWorkReason {
    Max,  // it holds all the outputs that it has room for
    NotEnoughMaterial,
    NotFoundComponent,  // what should supply it isn't on the map
    IsWorking,
    NoGuest,
    OK,
    NoWork,  // nothing to do, or not for this kind of staff
    Lock,
    GuestIsMoveing,
    InviteMusician,
    NotEnoughEnergy,
    NeedOperation,  // another station comes first
    HandsNotFree,
    DependComponentNotService,
};
const char* ToText(eCanWorkReason reason);

// What a guest gets at a service spot.
enum class SpecialServiceType {
    None,
    Taxi,
    CableCar,
    Headwear,
    Parking,
    Jetton,
    WatchShow,
    Photograph,
    MusicalShow,
    Pray,
    Mask,
    Kite,
    Telescope,
    HotAirBalloon,
    Postcard,
    Sell,
    Snowhouse,
    VrGlasses,
    LaundryRack,
};
const char* ToText(SpecialServiceType type);
SpecialServiceType ToSpecialServiceType(int number);  // None for one that stands for nothing

// Where on its way through the hotel a guest asks for a service.
enum class ServiceTriggerType { None, BeforeCheckIn, AfterCheckIn, BeforeCheckOut, AfterCheckOut };
ServiceTriggerType ToServiceTriggerType(int number);  // the same

enum class eRoomStatus {
    None,  // its guest enjoys what was brought
    Free,
    Used,  // booked or lived in
    Help,  // its guest has called
    Dirty,
};
enum class eSpaceChairStatus { None, Free, Used, Help, Dirty };
enum class eHotSpringStatus { Free, Used, Help };
enum class eSlotStatus { Free, Playing, Waiting };
