/*
 * Builds the plans that the monkey test plays, each with a level to start from, a purse, days to
 * visit, places to press and windows to look for. The long list joins three sources: a table of
 * features, the rows of the event calendar enriched from EventRows, and wild romps from stages
 * along the way. The short list has two such romps. Some plans carry a function that changes the
 * save before play, and some a cheat that is repeated during it. A single outing is looked up by
 * its name, so names have to be unique.
 */
#include "whole/Outings.h"

#include <fstream>
#include <map>

#include "debug/cheats/DebugModel.h"
#include "engine/data/Json.h"
#include "events/TestEvents.h"
#include "meta/rooms/Room.h"
#include "meta/rooms/RoomManager.h"
#include "player/progress/HotelMapModel.h"
#include "player/wallet/HotelItemModel.h"
#include "services/store/cards/PaidCard.h"
#include "whole/GameAlongTheWay.h"

namespace {

// A level id is the world times 1000 plus the level: 12010 is level 10 of world 12. With 0
// diamonds the test leaves the balance of the save as it is.
struct Stage {
    int LevelId, Diamonds;
};

// Poor and rich purses alternate along the way, so that the monkey meets both offers it can pay
// for and offers it can't.
constexpr Stage LongWay[] = {{11001, 0},    {11004, 500},  {11008, 0},    {11012, 3000}, {11016, 0},
                             {11022, 3000}, {11030, 500},  {12001, 0},    {12010, 3000}, {12016, 500},
                             {13006, 0},    {13012, 3000}, {21006, 500},  {22007, 0},    {31005, 3000},
                             {34012, 500},  {43003, 0},    {44006, 3000}, {53005, 500},  {53012, 3000}};

// It sets no days, events or haunts, so the test romps wildly for the given seconds and leaves the
// calendar whole.
OutingPlan FromStage(Stage stage, double seconds) {
    return {.Name = std::to_string(stage.LevelId),
            .LevelId = stage.LevelId,
            .Diamonds = stage.Diamonds,
            .Seconds = seconds};
}

// What the calendar does not say about an event. The folder is compared with the beginnings of
// window names, so it may also be the start of a name, as "PiggyBank" is.
struct EventRow {
    std::string Folder;  // of its windows
    CheatCall Present;
    // It becomes the middle one of three days, and therefore the day that gets overtime while
    // windows of the event are still unseen.
    int SecondVisit = 1;  // a day
};

// The keys are activity types without their common prefix. An event that is not listed is still
// played, on its first and last day, but looks for no windows and gets no present.
const std::map<std::string, EventRow> EventRows = {
    {"AMBASSADOR", {"EventAmbassador/"}},
    {"BP_SUPERBOWL_2023",
     {"EventBP*/BPWinBundleLevel", {"Football pass/Grant a bundle", "1"}, 4}},  // offered to the golden on its last day
    {"COLLECT_FISH", {"EventCollectFish/", {"Shell hunt/Set the shells", "50"}}},
    {"CONSUME_BOOSTER", {"EventConsumeBooster/"}},
    {"CONSUME_CURRENCY", {"EventConsumeCurrency/"}},
    {"EASTER_2022", {"EventEaster2022/", {"Egg hunt/Add egg tickets", "1"}}},
    {"EVENTCOLOR", {"EventColor/", {"Colouring/Add paint", "20"}}},
    {"GARDEN", {"EventGarden/"}},
    {"HALLOWEEN2022",
     {"EventHalloween2022/", {"Pumpkin trail/Set the tickets", "0"}, 11}},  // they are sold from then on
    {"LEVELRUSH", {"EventLevelRush/"}},
    {"MARCHCOOKING2022", {"EventMarchCooking2022/", {"Cooking/Add bags", "4"}}},
    {"NEW_PIGGY_BANK", {"PiggyBank", {"Piggy bank/Fill it", "600"}}},
    {"SIMPLE_PASS", {"EventSimplePass/"}},
    {"SPEEDRACE", {"EventLevelRace/", {"Speed race/Set the player's score", "9"}}},
    {"THANKSGIVING", {"EventThanksGiving/", {"Thanksgiving/Add tokens", "8"}}},
    {"WINSTREAK_PLUS", {"EventWinStreakPlus/", {"Snowman streak/Set the wins", "1"}}},
    {"WIN_STREAK2", {"WinStreak2/"}},
    {"XMAS_2022", {"EventXmas2022/", {"Gift drop/Santa always"}}},
};

// Alone, since of several events only one warns of a lost level.
OutingPlan ToEvent(const Json& row) {
    // Cuts 15 characters without comparing them: OPS_EVENT_TYPE_GARDEN becomes GARDEN. A type
    // shorter than that would make substr throw.
    const std::string type = row["ActivityType"].Text(), name = type.substr(std::string_view("OPS_EVENT_TYPE_").size());
    const int lastDay = row["Days"].Int();  // that of its rewards
    OutingPlan plan{.Name = name,
                    .LevelId = OpeningLevel({type}),
                    .Diamonds = 3000,
                    .Seconds = 90,
                    .Days = {0, lastDay},
                    .FirstDay = row["Offset"].Int(),
                    .Event = type};
    if (auto more = EventRows.find(name); more != EventRows.end()) {
        // The test sleeps through the difference between neighbouring days, so the second visit
        // has to lie between 0 and the last day. HALLOWEEN2022 gets {0, 11, lastDay}.
        plan.Days = {0, more->second.SecondVisit, lastDay};
        plan.Seeks = {more->second.Folder};
        if (name == "EASTER_2022") plan.Seeks.push_back("TarvikUI/Common/UINotice");  // its question before giving up
        plan.Present = more->second.Present;
    }
    return plan;
}

// The trail's own outing has no tickets, so that some are sold. With tickets, its levels can be begun and left.
OutingPlan ToParty(OutingPlan trail) {
    // The plan came by value, so the trail's own outing keeps its name and its zero tickets.
    trail.Name = "party";
    trail.Present.Input = "5";
    // With this as the only window sought, the monkey keeps leaving or losing levels until the
    // warning has been met. The event is still set from the trail, and without it no warning would
    // be sought.
    trail.Seeks = {"EventHalloween2022/UIWarning"};
    // Two paths, pressed one after the other once the event's entrance has been pressed.
    trail.Haunts = {"MapPanel/StartButton PlayButtonGroup"};
    return trail;
}

// Of an earlier version, in which the permanent card was sold.
void BeAnOldPlayer() {
    Save::Hotel().CanGetNewVersionReward = true;
    PaidCard::Permanent.Get(ItemChangeReason::Iap);
}

// A cheat that fails ends the outing at once, since a save that is only half prepared would make
// the search for windows pointless.
void RunCheats(std::initializer_list<CheatCall> cheats) {
    for (const auto& [title, input] : cheats) REQUIRE_MESSAGE(RunCheat(title, input), std::string(title));
}

void FinishAllHotels() {
    const int last = WorldConfigModel::GetTheLastMapInGame();
    // One level past the last: were the last map 53 with 12 levels, this would store 53013. The
    // call below takes last + 1 so that the last hotel counts as finished too.
    HotelMapModel::Instance().StorageLevelId(last, last * 1000 + WorldConfigModel::GetMapLevelCount(last) + 1);
    GameAlongTheWay::FinishHotelsBefore(last + 1);
}

void StockSideRooms() {
    RunCheats({{"Aquarium/Grant an item", "5001"},
               {"Aquarium/Grant an item", "5101"},
               {"Showroom/Set its coins", "500"},
               {"Custom guests/Add invitations", "200"}});
    constexpr int Captain = 4101;
    HotelItemModel::Instance().AddItem(Captain, 1);
}

template <int RoomId, int LastPlace>
void FurnishAllButLastPlace() {
    // The room must exist, as the pointer is not checked.
    Room& room = *Gameplay::RoomManager::Instance().GetRoom(RoomId);
    room.Data().GetStorageRoom().AlreadyClean = true;
    for (const auto& [placeId, place] : room.Data().GetAllNode()) {
        // With a single place left open, one purchase by the monkey is enough to complete the room
        // and bring up the windows that follow.
        if (placeId == LastPlace) continue;
        room.Data().BuyNodeSuccess(placeId);
        // Each place gets its first choice, so place 300101 would get "300101_1".
        room.SetSelectedItem(placeId, Format("{0}_1", placeId));
    }
}

// Room and place are template arguments because the test calls Prepare without any. The second
// number must be a place of that very room, or nothing would be left to furnish.
constexpr auto AlmostFurnishFirstRoom = &FurnishAllButLastPlace<1, 300106>;
constexpr auto AlmostFurnishMayRoom = &FurnishAllButLastPlace<4002, 400204>;

// It runs after the test has handed out the plan's diamonds, so it would also empty a purse that
// the plan had filled.
void SpendAll() { RunCheats({{"Set stars", "0"}, {"Hotel/Set coins", "0"}, {"Hotel/Set diamonds", "0"}}); }

// clang-format off
std::vector<OutingPlan> ToFeatures() {
    // The test splits a haunt at its spaces, so each of these presses the same path twice in a
    // row.
    const std::string clean = "CleanButton/PlaceBg CleanButton/PlaceBg", furnish = "PlaceBg_Rectangle PlaceBg_Rectangle";
    // Haunts take turns, one for each visit, and Seeks are beginnings of window names. A plan with
    // the single day 0 may get eight extra rounds of its seconds while it still seeks: the
    // furnisher's 150 can grow to 1350. Where a present is set, it is given again before each
    // haunt, which keeps the pauper without coins however much the levels bring in.
    return {
        {.Name = "crowd", .LevelId = 13002, .Diamonds = 9000, .Seconds = 300, .Days = {0, 1, 8}, .FirstDay = 70},
        {.Name = "newcomer", .LevelId = 11008, .Diamonds = 500, .Seconds = 120, .Days = {0, 1, 2, 4, 8}},
        {.Name = "menu", .LevelId = 12008, .Diamonds = 500, .Seconds = 300, .Days = {0},
         .Haunts = {"IntegrationButton FacebookButton FirstButton", "IntegrationButton IntegrationUI/InviteButton",
                    "IntegrationButton IntegrationUI/Set", "IntegrationButton LetterButton", "BtnJournal", "BtnPostcards"},
         .Seeks = {"Setting", "ChooseLanguage", "ContactUs", "TarvikUI/Invite", "TarvikUI/Mail", "TarvikUI/JournalUI",
                   "TarvikUI/Postcards/UIPostcards"}},
        {.Name = "fan", .LevelId = 12006, .Seconds = 30, .Days = {0},
         .Haunts = {"FBLikeUS/Root/ButtonGroup/FirstButton"}, .Seeks = {"TarvikUI/LikeUS/"}, .Present = {"Common/Like Us"}},
        {.Name = "critic", .LevelId = 12006, .Seconds = 30, .Days = {0},
         .Haunts = {"RateUs/FirstButton Stars/Star4"}, .Seeks = {"TarvikUI/RateUs/"}, .Present = {"Hotel/Rate Us"}},
        {.Name = "rooms", .LevelId = 12010, .Diamonds = 3000, .Seconds = 400, .Days = {0},
         .Haunts = {"BtnExhibition", "BtnCustomGuest", "BtnFishPool"}, .Seeks = {"Exhibition/", "CustomGuest/", "Fish/"},
         .Prepare = &StockSideRooms},
        {.Name = "dog", .LevelId = 12010, .Seconds = 300, .Days = {0}, .Haunts = {"BtnSaveDog"},
         .Seeks = {"TarvikUI/SaveDog/"}},
        {.Name = "cup", .LevelId = 53012, .Diamonds = 3000, .Seconds = 240, .Days = {0, 1},
         .Haunts = {"BtnChallengeCup", "BtnChallengeCupShow", furnish}, .Seeks = {"TarvikUI/ChallengeCup/"},
         .Prepare = &FinishAllHotels},
        {.Name = "recall", .LevelId = 11016, .Diamonds = 500, .Seconds = 90, .Days = {0, 9, 10},
         .Haunts = {"RecallTask", "RecallBundle", "PrivilegeCard"}, .Seeks = {"EventRecall/", "TarvikUI/EventPrivilegeCard/UIPriv"},
         .Prepare = &BeAnOldPlayer},
        {.Name = "carnival", .LevelId = 11027, .Seconds = 150, .Days = {0, 6, 7}, .Haunts = {"7DaysCarnival"},
         .Seeks = {"EventBPCarnival2022/"}, .Present = {"Seven-day carnival/Complete all"}},
        {.Name = "saver", .LevelId = 11021, .Days = {0, 4}, .FirstDay = 1, .Event = "OPS_EVENT_TYPE_NEW_PIGGY_BANK",
         .Haunts = {"PiggyBank_UIEntrance PiggyBankMainUI/Root/BGGroup/CloseButton"}, .Present = {"Piggy bank/Fill it", "600"}},
        {.Name = "furnisher", .LevelId = 11024, .Diamonds = 500, .Seconds = 150, .Days = {0},
         .Haunts = {furnish + " FurnitureItem1 ConfirmSelectButton Top/CloseButton Top/CloseButton Top/CloseButton", clean},
         .Seeks = {"UIFinishedRoom", "TarvikUI/Common/Home_complete"}, .Prepare = AlmostFurnishFirstRoom},
        {.Name = "photographer", .LevelId = 11021, .Diamonds = 3000, .Seconds = 150, .Days = {0}, .FirstDay = 6,
         .Event = "OPS_EVENT_TYPE_BP_MAYPARTY2022", .Haunts = {furnish + " FurnitureItem1 ConfirmSelectButton"},
         .Seeks = {"TarvikUI/Postcards/UIPostcardsShare"}, .Present = {"May party pass/Add tokens", "100"},
         .Prepare = AlmostFurnishMayRoom},
        {.Name = "pauper", .LevelId = 11024, .Seconds = 90, .Days = {0},
         .Haunts = {furnish + " FurnitureItem1 ConfirmSelectButton"}, .Seeks = {"UIMsgBoxWithTexture"},
         .Present = {"Hotel/Set coins", "0"}, .Prepare = AlmostFurnishFirstRoom},
        {.Name = "traveller", .LevelId = 22007, .Seconds = 120, .Days = {0},
         .Haunts = {"BtnRoomList BtnChangeSceneUI_Left DownloadBtn",
                    "BtnRoomList BtnChangeSceneUI_Left BtnChangeSceneUI_Left PreWorld"},
         .Seeks = {"Plane_Loading"}},
        {.Name = "unlucky", .LevelId = 12008, .Seconds = 120, .Days = {0},
         .Haunts = {clean, "BtnUpgrade ContentGroup/UpgradeButton", "BtnNextGoToLevel"},
         .Seeks = {"TarvikUI/LackOfStar/", "ResourcesNotEnough", "PurchaseItem", "TarvikUI/TipBox/TipBoxLeft"},
         .IsUnlucky = true, .Prepare = &SpendAll},
    };
}
// clang-format on

}  // namespace

// The ends of an early stretch: the first level without extra diamonds, and a later one with a
// full purse. Both are played in the test's own process, three minutes each.
std::vector<OutingPlan> ShortOutings() { return {FromStage({11001, 0}, 180), FromStage({11022, 3000}, 180)}; }

std::vector<OutingPlan> LongOutings() {
    // In seconds of game time. The twenty stages of LongWay alone come to 24000, or 6 hours and 40
    // minutes.
    constexpr double WildSeconds = 1200;  // with the others, ten hours and more
    std::vector<OutingPlan> plans = ToFeatures();
    // Read from the content itself, so an event added to the calendar gets an outing without a
    // change here.
    std::ifstream file(ProjectFolder() / "content/Server/Activities.json");
    const Json calendar = Json::Parse(std::string(std::istreambuf_iterator<char>(file), {}));
    for (const Json& row : calendar) plans.push_back(ToEvent(row));
    // Must follow the loop above, which adds the HALLOWEEN2022 plan. The result of the search is
    // not checked, so the calendar has to keep that event. ToParty takes a copy, so the growing
    // vector can't pull the plan away from under it.
    plans.push_back(ToParty(*std::ranges::find(plans, "HALLOWEEN2022", &OutingPlan::Name)));
    for (const Stage& stage : LongWay) plans.push_back(FromStage(stage, WildSeconds));
    return plans;
}
