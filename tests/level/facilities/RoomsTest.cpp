/*
 * Follows rooms and the facilities that replace them in a small test hotel through booking,
 * orders, cleaning and leaving. Most tests admit a guest by hand, tap or send the waiter, and then
 * compare statuses with what is visible. Refit swaps a standard facility for the kind under test
 * and lets its config rows be changed first. Where the exact taps don't matter, a Player does the
 * work until a condition holds.
 */
#include "level/facilities/TestInn.h"
#include "level/rooms/BathRoomComponent.h"
#include "level/rooms/ClubCenterComponent.h"
#include "level/rooms/DiningChairComponent.h"
#include "level/rooms/HotSpringComponent.h"
#include "level/rooms/LuggageRackComponent.h"
#include "level/rooms/SpaceChairComponent.h"

static HotelTimelineConfig OrdersTowel() {
    return {.RoomServiceInterval = {1.f}, .RoomService = {int(TestInn::Towel)}};
}

// What is to be seen of a room, in words.
static std::string LookOf(const RoomComponent& room) {
    // Active parts are joined by spaces in the order of the list, whatever order they appeared in,
    // so expected strings must keep that order. An empty string means that none of them is
    // showing.
    std::string look;
    for (const char* part : {"DoorClosed", "Light", "RoomTrash", "RoomYes", "RoomNo", "star"}) {
        if (room.FindObject(part)->IsActive()) look += (look.empty() ? "" : " ") + std::string(part);
    }
    return look;
}

TEST_CASE("a room is booked, served, left and cleaned, and shows each of these") {
    TestInn game;
    auto& room = game.At<RoomComponent>(TestInn::Room2);
    // Nobody has been called to the desk yet, so this tap must change nothing.
    game.TapOn(TestInn::Room2);
    CHECK(LookOf(room) == "");

    Ref<Guest> guest = game.Admit(OrdersTowel());
    // Made dirty before the guest is called, so that the marking has a room to refuse as well as
    // one to offer.
    game.At<RoomComponent>(TestInn::Room1).SetStatus(eRoomStatus::Dirty);
    game.CallToDesk(guest);
    CHECK(LookOf(room) == "RoomYes");
    CHECK(LookOf(game.At<RoomComponent>(TestInn::Room1)) == "Light RoomTrash RoomNo");
    game.TapOn(TestInn::Room2);
    // The guest has just been given Room2, so a tap on another room must not book that one too.
    game.TapOn(TestInn::Room3);
    CHECK(LookOf(room) == "DoorClosed Light");
    CHECK(LookOf(game.At<RoomComponent>(TestInn::Room3)) == "");

    Ref<Node> door = room.FindObject("DoorClosed");
    REQUIRE(game.RunUntil([&] { return guest->Status == GuestServiceState::InRoom; }));
    CHECK(door->LocalScale().X < 0.6f);  // ajar for the guest
    game.Run(0.3);
    CHECK(door->LocalScale().X == 1);

    REQUIRE(game.RunUntil([&] { return room.Status == eRoomStatus::Help; }));
    // The waiter comes without the towel. That opens the door and makes the shelf show a hint, but
    // the order stays open until the towel is fetched and brought.
    game.Send(TestInn::Room2);
    CHECK(LookOf(room) == "Light");
    CHECK(game.Shows(game.At(TestInn::TowelShelf).UILayer, "Hint"));
    game.Send(TestInn::TowelShelf);
    game.Send(TestInn::Room2);
    CHECK(room.Status == eRoomStatus::None);
    CHECK(game.TheWaiter().TakeGoodsCout() == 0);

    REQUIRE(game.RunUntil([&] { return room.IsDirty(); }));
    CHECK(room.CanWork(nullptr) == eCanWorkReason::NoWork);
    game.Send(TestInn::Room2);
    CHECK(LookOf(room) == "Light RoomTrash");
    // Cleaning follows the same pattern as the order: the visit without the cleaning things left
    // the trash where it was, and the second visit, after the trolley, removes it.
    game.Send(TestInn::Trolley);
    game.Send(TestInn::Room2);
    CHECK(LookOf(room) == "star");
    CHECK(game.TheWaiter().TakeGoodsCout() == 0);
    CHECK(game.Level().metaData.GetData(LevelMetaData::DataType::CleanRoom) == 1);
    // The star is gone a little more than three seconds after the cleaning.
    game.Run(3.1);
    CHECK(LookOf(room) == "");
}

TEST_CASE("a locked room is never marked or booked") {
    TestInn game(11001);
    auto& locked = game.At<RoomComponent>(TestInn::Room4);
    Ref<Guest> guest = game.Admit();
    game.CallToDesk(guest);
    CHECK(LookOf(locked) == "");
    game.TapOn(TestInn::Room4);
    CHECK_FALSE(locked.SomeOne);
    // The refused tap leaves the guest selected, so it can still be given another room.
    CHECK(game.Map().SelectGuest == guest);
}

TEST_CASE("a click that comes too early gives no room, and is forgotten") {
    TestInn game;
    auto& room = game.At<RoomComponent>(TestInn::Room1);
    Ref<Guest> guest = game.Admit();
    // The status alone isn't enough here: the guest must also have stopped walking.
    auto waits = [&] { return guest->Status == GuestServiceState::WaitCheckIn && !guest->IsMoveing; };
    // The test case is run anew for each subcase, with a fresh hotel. All of them end in the same
    // check, that the room was given to nobody.
    SUBCASE("on the desk, while the guest still comes") {
        REQUIRE(game.RunUntil([&] { return guest->Status == GuestServiceState::GoToCheckIn; }));
        game.TapOn(TestInn::Desk);
        REQUIRE(game.RunUntil(waits));
        game.Run(2);
        // The early tap isn't kept for later: two seconds after the guest has arrived, it is still
        // not selected.
        CHECK_FALSE(game.Map().SelectGuest);
    }
    SUBCASE("on a room, while the desk still greets") {
        REQUIRE(game.RunUntil(waits));
        game.TapOn(TestInn::Desk);
        // Follows the tap on the desk at once, before the guest is selected. The selection still
        // comes, but the room tap isn't made up for afterwards.
        game.TapOn(TestInn::Room1);
        CHECK(game.RunUntil([&] { return game.Map().SelectGuest == guest; }, 3));
        game.Run(1);
    }
    SUBCASE("on a room that is still being cleaned") {
        room.SetStatus(eRoomStatus::Dirty);
        game.CallToDesk(guest);
        game.TapOn(TestInn::Trolley);
        game.TapOn(TestInn::Room1);
        REQUIRE(game.RunUntil([&] { return room.IsWorking; }));
        // The waiter is at work in the room at this moment. The guest stays selected when the room
        // becomes free, and would need a new tap to get it.
        game.TapOn(TestInn::Room1);
        CHECK(game.RunUntil([&] { return room.IsFree(); }, 10));
        game.Run(1);
        CHECK(game.Map().SelectGuest == guest);
    }
    CHECK_FALSE(room.SomeOne);
}

TEST_CASE("cleaning takes the time of its things, eased once, unless a booster does it") {
    TestInn game;
    // The two factors are far apart, so using the wrong one would show: cleaning must take half
    // the usual time, not nine times as long.
    game.Level().DynamicDifficultyConfig = Row(DynamicDifficultyConfig{.TimeCostAdjust = 9, .TimeCleanAdjust = 0.5f});
    auto &worked = game.At<RoomComponent>(TestInn::Room1), &waiting = game.At<RoomComponent>(TestInn::Room2);
    worked.SetStatus(eRoomStatus::Dirty);
    waiting.SetStatus(eRoomStatus::Dirty);
    game.Send(TestInn::Trolley);
    float usual = game.TheWaiter().GetItem(TestInn::Cleaning)->UpgradeCfg->TimeClean;
    game.TapOn(TestInn::Room1);
    REQUIRE(game.RunUntil([&] { return worked.IsWorking; }));
    CHECK(worked.RealCostTime == usual / 2);
    // Asking again must not ease the time a second time: a usual 4 seconds give 2, and never 1.
    CHECK(worked.AdjustTimeCost() == usual / 2);

    game.Map().FinishALL();
    game.Frames(1);
    // The room being worked on is finished within a frame, while the waiting one gets its star
    // only during the following 2.6 seconds.
    CHECK(LookOf(worked) == "star");
    CHECK(LookOf(waiting) == "");
    game.Run(2.6);
    CHECK(LookOf(waiting) == "star");
}

TEST_CASE("where a machine cleans, the waiter still brings the orders") {
    TestInn game;
    using enum EmployeeType;
    // The code in the tool's row decides who cleans. An order is the waiter's task with every one
    // of these codes.
    for (auto [code, cleaner] : {std::pair{0, WAITER}, {3, CLEANERROBOT}, {8, MAGICBROOM}}) {
        auto& room = game.Refit<RoomComponent>(TestInn::Room1, [&](FacilityRows rows) { rows.Tool.Worker = code; });
        room.SetStatus(eRoomStatus::Help);
        CHECK(room.WorkerType() == WAITER);
        room.SetStatus(eRoomStatus::Dirty);
        CHECK(room.WorkerType() == cleaner);
    }
}

TEST_CASE("a bath is for bathers, and lasts only while the water is warm") {
    TestInn game;
    auto& boiler = game.Refit<TestSupplier<eHotelComponentType::Boiler>>(TestInn::SnackBar);
    game.AddPart(game.At(TestInn::Room5).UILayer, R"(<LastTime>
        <IceGroup><FillArea part="round 0"/></IceGroup> <HotGroup><FillArea part="round 0"/></HotGroup></LastTime>)");
    // The bath needs four seconds of warm water in total. The test gives two, then ten cold ones
    // that must not count, then 2.1 more, which makes 4.1 and ends the bath.
    auto& bath = game.Refit<BathRoomComponent>(TestInn::Room5, [](FacilityRows rows) { rows.Upgrade.TimeLast = 4; });
    auto heat = [&](bool on) {
        boiler.IsOn = on;
        // The supplier's state and the event are kept in step, so that a bath sees the same
        // whether it asks or is told.
        CommonEvent::DispatchEvent(EventEnum::OnBoilerServiceChange, on);
    };

    // The long stay keeps the ordinary end of a visit out of the test, so that only the warm water
    // can finish the bath.
    Ref<Guest> bather = game.Admit({.RoomType = TestInn::ShellRoom, .RoomStayTime = 999, .IsBathGuest = true});
    game.CallToDesk(bather);
    game.TapOn(TestInn::Room1);
    // Room1 is an ordinary room, and the tap on it must not book the bather.
    CHECK_FALSE(bather->Room);
    game.TapOn(TestInn::Room5);
    REQUIRE(game.RunUntil([&] { return bather->Status == GuestServiceState::InRoom; }));
    CHECK(game.Shows(bath.UILayer, "LastTime/IceGroup"));

    heat(true);
    game.Run(2);
    CHECK(game.Shows(bath.UILayer, "LastTime/HotGroup"));
    CHECK(LookOf(bath) == "DoorClosed Light");
    heat(false);
    game.Run(10);
    // Two of four seconds are used, so the ring stands at half. Ten cold seconds haven't moved it.
    CHECK(bath.UILayer->Get<Image>("LastTime/IceGroup/FillArea")->FillAmount() == doctest::Approx(0.5).epsilon(0.02));
    CHECK(bather->CAnimationName == "angry");
    heat(true);
    game.Run(2.1);
    CHECK(bath.IsDirty());
    CHECK_FALSE(game.Shows(bath.UILayer, "LastTime/HotGroup"));
}

TEST_CASE("a dining chair is offered to the next guest as soon as its own has left") {
    TestInn game;
    auto& chair = game.Refit<DiningChairComponent>(TestInn::Room1);
    Ref<Guest> diner = game.Admit({.RoomStayTime = 10});
    game.CheckIn(diner, TestInn::Room1);
    // The next guest is called while the chair is still taken. No further tap follows, so the
    // chair has to mark itself once the diner has gone.
    game.CallToDesk(game.Admit());
    CHECK(diner->CAnimationName == "sit");
    REQUIRE(game.RunUntil([&] { return !chair.SomeOne; }));
    game.Run(0.3);
    CHECK(LookOf(chair) == "RoomYes");
}

TEST_CASE("a guest in its hot spring is served there, and leaves through its room") {
    TestInn game;
    auto& spring = game.Refit<HotSpringComponent>(TestInn::SnackBar, [](FacilityRows rows) {
        // The snack bar's own output and slots are cleared, as a spring supplies nothing. The area
        // row ties the spring to Room1, whose guest will use it.
        rows.Tool.Output = {};
        rows.Area.DependOnArea = TestInn::Room1;
        rows.Upgrade.Slots = 0;
    });
    auto& room = game.At<RoomComponent>(TestInn::Room1);
    HotelTimelineConfig wishes = OrdersTowel();
    // The order comes after 8 seconds, before the stay of 12 is over, so that it falls into the
    // time at the spring.
    wishes.RoomServiceInterval = {8.f};
    wishes.RoomStayTime = 12;
    game.CheckIn(game.Admit(wishes), TestInn::Room1);
    REQUIRE(game.RunUntil([&] { return spring.Status == eHotSpringStatus::Help; }));
    // The call for help belongs to the spring alone. The room remains merely used, so the towel
    // has to be brought to the spring.
    CHECK(room.Status == eRoomStatus::Used);
    CHECK(spring.CanWork(game.TheWaiter()) == eCanWorkReason::NotEnoughMaterial);

    int money = game.Level().Money;
    REQUIRE(Player(game).PlayUntil([&] { return spring.Status == eHotSpringStatus::Used; }, 20));
    CHECK(game.Level().Money > money);
    REQUIRE(game.RunUntil([&] { return room.IsDirty(); }));
    CHECK(spring.Status == eHotSpringStatus::Free);
}

TEST_CASE("a visitor takes a clean chair of the club, or waits beside a dirty one until it is cleaned") {
    TestInn game;
    auto byClub = [](FacilityRows rows) { rows.Area.DependOnArea = TestInn::SnackBar; };
    // A chair shows its dirt by a part named Trash, where a room has RoomTrash, so the part is
    // renamed before the refit.
    game.At(TestInn::Room4).FindObject("RoomTrash")->Name = "Trash";
    auto& dirty = game.Refit<SpaceChairComponent>(TestInn::Room4, byClub);
    auto& clean = game.Refit<SpaceChairComponent>(TestInn::Room5, byClub);
    auto& club = game.Refit<ClubCenterComponent>(TestInn::SnackBar, [](FacilityRows rows) {
        rows.Tool.ServiceIcon = "item_cleaning";
        rows.Upgrade.Cost1 = {10, 8, 6};
    });
    // Dirty before anyone is admitted, so that the first visitor gets the clean chair and the
    // second has to wait beside this one.
    dirty.SetStatus(eSpaceChairStatus::Dirty);
    CHECK(game.Shows(dirty.CurLevelTrans, "Trash"));

    HotelTimelineConfig wishes = OrdersTowel();
    wishes.IsSpaceVisitGuest = true;
    Ref<Guest> first = game.Admit(wishes), second = game.Admit(wishes);
    CHECK(clean.TheGuest == first);
    CHECK(dirty.TheGuest == second);
    // Both chairs are spoken for, the dirty one too, so the club can't take a third visitor.
    CHECK_FALSE(club.CanReserveNow());
    // The second visitor's clock runs even while it waits for the cleaning.
    REQUIRE(game.RunUntil([&] { return second->IsTimeStart(); }));

    REQUIRE(Player(game).PlayUntil([&] { return second->Status == GuestServiceState::InSpaceClubCenter; }, 30));
    CHECK_FALSE(game.Shows(dirty.CurLevelTrans, "Trash"));
    REQUIRE(Player(game).PlayUntil([&] { return !first && !second; }, 60));
    // Both visitors have left, and neither had an order dropped.
    CHECK(game.Level().metaData.GetData(LevelMetaData::DataType::DropOrder) == 0);
    CHECK(club.CanReserveNow());
}

static LuggageRackComponent& RefitRack(TestInn& game) {
    Ref<Node> items = game.At(TestInn::SnackBar).FindObject("Items");
    // Destroyed at once, before the refit, so that the rack doesn't find these nodes when it is
    // set up.
    for (const char* unused : {"Level1", "Level2"}) items->Find(unused)->DestroyNow();
    return game.Refit<LuggageRackComponent>(TestInn::SnackBar, [](FacilityRows rows) {
        rows.Tool.Output = {};
        rows.Upgrade.Slots = 0;
    });
}

TEST_CASE("a rack gives the oldest luggage first, and puts new pieces behind the others before it fills gaps") {
    TestInn game;
    LuggageRackComponent& rack = RefitRack(game);
    // Draws the three places from left to right, '#' for taken and '.' for free.
    auto places = [&] {
        std::string taken;
        for (const char* place : {"Item1", "Item2", "Item3"}) taken += rack.FindObject(place)->IsOn() ? '#' : '.';
        return taken;
    };
    CHECK(rack.CanWork(game.TheWaiter()) == eCanWorkReason::NoWork);

    rack.PutOnRack(HotelItemData::Of(TestInn::Towel));
    rack.PutOnRack(HotelItemData::Of(TestInn::Juice));
    game.Send(TestInn::SnackBar);
    CHECK(game.TheWaiter().HaveItem(TestInn::Towel));
    rack.PutOnRack(HotelItemData::Of(TestInn::Coffee));
    // Towel and juice took the first two places, and the towel has been fetched. The coffee goes
    // behind the juice into the third place although the first is free; the sandwich then fills
    // that gap.
    CHECK(places() == ".##");
    rack.PutOnRack(HotelItemData::Of(TestInn::Sandwich));
    // The rack is full, so this piece finds no place. It doesn't appear later either: when the
    // juice is taken, its place stays empty.
    rack.PutOnRack(HotelItemData::Of(TestInn::Towel));
    CHECK(places() == "###");

    game.Send(TestInn::SnackBar);
    CHECK(game.TheWaiter().HaveItem(TestInn::Juice));
    CHECK(places() == "#.#");
    // Towel and juice now fill both hands.
    CHECK(rack.CanWork(game.TheWaiter()) == eCanWorkReason::HandsNotFree);
    rack.Reset();
    CHECK(places() == "...");
    CHECK(rack.Luggages().empty());
}

TEST_CASE("a guest waits in its door until its luggage has come from the rack") {
    TestInn game;
    LuggageRackComponent& rack = RefitRack(game);
    auto& room = game.At<RoomComponent>(TestInn::Room1);
    Ref<Guest> guest = game.Admit();
    guest->TimelineInfo->IsTheGuestWithLuggage = true;
    guest->Luggage = HotelItemData::Of(TestInn::Sandwich);
    guest->Luggage->UpgradeCfg->ImageVirtual = "item_towel";
    game.CheckIn(guest, TestInn::Room1);
    REQUIRE(game.RunUntil([&] { return guest->Status == GuestServiceState::InRoom; }));
    game.Run(10);
    // Ten seconds on, the light is on but the door still isn't closed, because the luggage hasn't
    // come.
    CHECK(LookOf(room) == "Light");
    CHECK(game.Shows(room.Host(), "Luggage"));
    game.Send(TestInn::Room1);
    CHECK(game.Shows(rack.UILayer, "Hint"));

    REQUIRE(Player(game).PlayUntil([&] { return room.IsFinishLuggage; }, 20));
    // The flag is set for a while after the delivery and then falls back. The door is closed and
    // the luggage sign gone once it has.
    REQUIRE(game.RunUntil([&] { return !room.IsFinishLuggage; }));
    CHECK(LookOf(room) == "DoorClosed Light");
    CHECK_FALSE(game.Shows(room.Host(), "Luggage"));
}

TEST_CASE("laundry is taken from the guest, by a waiter with a hand free") {
    TestInn game;
    // Turns the juice into a piece of laundry by changing its config row, so that the hotel needs
    // no extra item. This has to happen before the guest is admitted.
    HotelConfigManager::Instance().GetItemConfigByID(TestInn::Juice)->Type = HotelItemData::LaundryType;
    auto& room = game.At<RoomComponent>(TestInn::Room1);
    Ref<Guest> guest = game.Admit({.RoomStayTime = 60, .IsTheGuestNeedsWashing = true});
    game.Send(TestInn::TowelShelf);
    // The second towel fills the other hand, which leaves none for the laundry.
    game.Send(TestInn::TowelShelf);
    game.CheckIn(guest, TestInn::Room1);
    REQUIRE(game.RunUntil([&] { return room.Status == eRoomStatus::Help; }));
    CHECK(room.CanWork(game.TheWaiter()) == eCanWorkReason::HandsNotFree);

    REQUIRE(Player(game).PlayUntil([&] { return game.TheWaiter().HaveItem(TestInn::Juice); }, 15));
    // The player had to get rid of one towel to take the laundry, and kept the other.
    CHECK(game.TheWaiter().HaveItem(TestInn::Towel));
    CHECK(guest->NeedsTakeClothesCout == 1);
}
