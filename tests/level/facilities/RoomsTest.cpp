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
    std::string look;
    for (const char* part : {"DoorClosed", "Light", "RoomTrash", "RoomYes", "RoomNo", "star"}) {
        if (room.FindObject(part)->IsActive()) look += (look.empty() ? "" : " ") + std::string(part);
    }
    return look;
}

TEST_CASE("a room is booked, served, left and cleaned, and shows each of these") {
    TestInn game;
    auto& room = game.At<RoomComponent>(TestInn::Room2);
    game.TapOn(TestInn::Room2);
    CHECK(LookOf(room) == "");

    Ref<Guest> guest = game.Admit(OrdersTowel());
    game.At<RoomComponent>(TestInn::Room1).SetStatus(eRoomStatus::Dirty);
    game.CallToDesk(guest);
    CHECK(LookOf(room) == "RoomYes");
    auto& dirty = game.At<RoomComponent>(TestInn::Room1);
    CHECK(LookOf(dirty) == "Light RoomTrash RoomNo");
    dirty.LeaveRoom();  // somebody moves out just now
    CHECK(LookOf(dirty) == "Light RoomTrash RoomNo");
    game.TapOn(TestInn::Room2);
    game.TapOn(TestInn::Room3);
    CHECK(LookOf(room) == "DoorClosed Light");
    CHECK(LookOf(game.At<RoomComponent>(TestInn::Room3)) == "");

    Ref<Node> door = room.FindObject("DoorClosed");
    REQUIRE(game.RunUntil([&] { return guest->Status == GuestServiceState::InRoom; }));
    CHECK(door->LocalScale().X < 0.6f);  // ajar for the guest
    game.Run(0.3);
    CHECK(door->LocalScale().X == 1);

    REQUIRE(game.RunUntil([&] { return room.Status == eRoomStatus::Help; }));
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
    game.Send(TestInn::Trolley);
    game.Send(TestInn::Room2);
    CHECK(LookOf(room) == "star");
    CHECK(game.TheWaiter().TakeGoodsCout() == 0);
    CHECK(game.Level().metaData.GetData(LevelMetaData::DataType::CleanRoom) == 1);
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
    CHECK(game.Map().SelectGuest == guest);
}

TEST_CASE("a room that is tapped while the desk still greets is given as soon as it has") {
    TestInn game;
    Ref<Guest> guest = game.Admit();
    REQUIRE(game.RunUntil([&] { return guest->Status == GuestServiceState::WaitCheckIn && !guest->IsMoveing; }));
    game.TapOn(TestInn::Room2);  // before the desk, it chooses nothing
    game.Run(1);
    game.TapOn(TestInn::Desk);
    game.TapOn(TestInn::Desk);
    CHECK_FALSE(game.Map().SelectGuest);
    game.TapOn(TestInn::Room1);
    CHECK(game.RunUntil([&] { return game.At<RoomComponent>(TestInn::Room1).SomeOne == guest; }, 1.5));
    CHECK_FALSE(game.Map().SelectGuest);
}

TEST_CASE("a room that was tapped while the desk still greets isn't given when the clicks are taken back") {
    TestInn game;
    Ref<Guest> guest = game.Admit();
    REQUIRE(game.RunUntil([&] { return guest->Status == GuestServiceState::WaitCheckIn && !guest->IsMoveing; }));
    game.TapOn(TestInn::Desk);
    game.Frames(2);
    REQUIRE_FALSE(game.Map().SelectGuest);
    game.TapOn(TestInn::Room1);
    game.Frames(2);
    game.Click("ClearStep");
    REQUIRE(game.RunUntil([&] { return bool(game.Map().SelectGuest); }, 5));
    game.Run(1);
    CHECK(game.Map().SelectGuest == guest);
}

TEST_CASE("a room that was tapped while a guest said goodbye is no click to take back later") {
    TestInn game;
    game.Level().FaildConditions = {eFaildConditionType::CancelMoveStep};
    Ref<Guest> guest = game.Admit();
    game.CheckIn(guest, TestInn::Room1);
    REQUIRE(game.RunUntil([&] { return guest->Status == GuestServiceState::WaitCheckOut && !guest->IsMoveing; }));
    game.TapOn(TestInn::Desk);
    game.Frames(2);
    game.TapOn(TestInn::Room2);
    REQUIRE(game.RunUntil([&] { return !guest; }));
    game.Click("ClearStep");
    game.Frames(2);
    CHECK(game.Level().FaildReason.empty());
}

TEST_CASE("desk and room can be tapped while the guest is still on the way") {
    TestInn game;
    Ref<Guest> guest = game.Admit();
    REQUIRE(game.RunUntil([&] { return guest->Status == GuestServiceState::GoToCheckIn; }));
    game.TapOn(TestInn::Desk);
    game.TapOn(TestInn::Room1);
    game.Run(0.5);
    CHECK(guest->Status == GuestServiceState::GoToCheckIn);
    CHECK(game.Shows(game.At(TestInn::Desk).UILayer, "MoveCheck"));
    CHECK(game.RunUntil([&] { return game.At<RoomComponent>(TestInn::Room1).SomeOne == guest; }, 10));
}

TEST_CASE("the desk doesn't wait for somebody who stands in another line") {
    TestInn game;
    Ref<Guest> guest = game.Admit();
    REQUIRE(game.RunUntil([&] { return guest->Status == GuestServiceState::GoToCheckIn && guest->IsMoveing; }));
    guest->CancelWalk();
    guest->InQueueTypeNow = MapPointQueueType::SlotQueue;
    game.TapOn(TestInn::Desk);
    game.Run(1);
    CHECK_FALSE(game.Shows(game.At(TestInn::Desk).UILayer, "MoveCheck"));
}

TEST_CASE("two clicks at the desk greet two guests; who clicks there again is shown the rooms that help") {
    TestInn game;
    game.Level().CompleteCondition = eConditionType::MatchRoom;
    auto isShown = [&](TestInn::Area room) { return game.Shows(game.At(room).UILayer, "Hint"); };
    Ref<Guest> first = game.Admit(), second = game.Admit();
    auto waits = [](const Ref<Guest>& one) { return one->Status == GuestServiceState::WaitCheckIn && !one->IsMoveing; };
    REQUIRE(game.RunUntil([&] { return waits(first) && waits(second); }));
    game.TapOn(TestInn::Desk);
    game.TapOn(TestInn::Desk);
    REQUIRE(game.RunUntil([&] { return game.Map().SelectGuest == first; }, 2));
    CHECK_FALSE(game.RunUntil([&] { return isShown(TestInn::Room1); }, 3));
    game.TapOn(TestInn::Room1);
    CHECK(game.RunUntil([&] { return game.Map().SelectGuest == second; }, 5));

    game.TapOn(TestInn::Desk);
    CHECK(game.RunUntil([&] { return isShown(TestInn::Room2); }, 3));
    CHECK_FALSE(isShown(TestInn::Room4));  // of another kind
}

TEST_CASE("who clicks ahead at the desk has two guests in the rooms that were meant for them") {
    using enum TestInn::Area;
    std::vector<TestInn::Area> taps{Desk, Room1, Desk, Room4};
    bool isDirty = false, leaverIsFirst = false;
    SUBCASE("one after the other") {}
    SUBCASE("desks first") { taps = {Desk, Desk, Room1, Room4}; }
    SUBCASE("while the first room is still being cleaned") { isDirty = true; }
    SUBCASE("behind somebody who leaves") {
        taps = {Desk, Desk, Desk, Room1, Room4};
        leaverIsFirst = true;
    }

    TestInn game;
    auto admit = [&] {
        Ref<Guest> guest = game.Admit();
        REQUIRE(game.RunUntil([&] { return guest->Status == GuestServiceState::WaitCheckIn && !guest->IsMoveing; }));
        return guest;
    };
    if (leaverIsFirst) {
        Ref<Guest> leaver = game.Admit();
        game.CheckIn(leaver, Room2);
        REQUIRE(game.RunUntil([&] { return leaver->Status == GuestServiceState::WaitCheckOut && !leaver->IsMoveing; }));
    }
    Ref<Guest> first = admit(), second = admit();
    if (isDirty) {
        auto& room = game.At<RoomComponent>(Room1);
        room.SetStatus(eRoomStatus::Dirty);
        room.SetTimeCost(4);
        room.IsWorking = true;
    }
    for (auto place : taps) game.TapOn(place);
    REQUIRE(game.RunUntil([&] { return bool(game.At<RoomComponent>(Room4).SomeOne); }, 12));
    CHECK(first->Room == game.At<RoomComponent>(Room1));
    CHECK(second->Room == game.At<RoomComponent>(Room4));
}

TEST_CASE("a room that is tapped while its guest packs is cleaned after that") {
    TestInn game;
    auto& room = game.At<RoomComponent>(TestInn::Room1);
    Ref<Guest> guest = game.Admit();
    game.CheckIn(guest, TestInn::Room1);
    game.Send(TestInn::Trolley);
    game.TapOn(TestInn::Room1);  // on the way there, it isn't asked for yet
    game.Frames(2);
    CHECK_FALSE(game.Shows(room.UILayer, "MoveCheck"));
    REQUIRE(game.RunUntil([&] { return guest->Status == GuestServiceState::InRoom; }));
    game.TapOn(TestInn::Room1);
    CHECK(game.Shows(room.UILayer, "MoveCheck"));
    CHECK(game.TheWaiter().WorkContainer->WorkListCount() == 0);
    game.Click("ClearStep");
    CHECK_FALSE(game.Shows(room.UILayer, "MoveCheck"));
    game.TapOn(TestInn::Room1);
    REQUIRE(game.RunUntil([&] { return room.IsDirty(); }));
    CHECK(game.RunUntil([&] { return room.IsFree(); }, 8));
    CHECK_FALSE(game.Shows(room.UILayer, "MoveCheck"));
}

TEST_CASE("a room that was tapped while its guest packed comes before what was tapped later") {
    TestInn game;
    auto& room = game.At<RoomComponent>(TestInn::Room1);
    Ref<Guest> guest = game.Admit();
    game.CheckIn(guest, TestInn::Room1);
    REQUIRE(game.RunUntil([&] { return guest->Status == GuestServiceState::InRoom; }));
    game.TheWaiter().IsInService = true;  // and so begins nothing
    for (auto place : {TestInn::Trolley, TestInn::Room1, TestInn::TowelShelf}) {
        game.TapOn(place);
        game.Frames(2);
    }
    REQUIRE(game.RunUntil([&] { return room.IsDirty(); }));
    game.Frames(2);
    const auto& jobs = game.TheWaiter().WorkContainer->WorkList;
    REQUIRE(jobs.size() == 3);
    CHECK(jobs[0]->Target == game.At(TestInn::Trolley));
    CHECK(jobs[1]->Target == room);
}

TEST_CASE(
    "the rooms that a guest would love are marked with a heart, and others crossed out where they lose the level") {
    for (bool mayErr : {true, false}) {
        TestInn game;
        if (!mayErr) game.Level().FaildConditions = {eFaildConditionType::UnmathchRoom};
        game.CallToDesk(game.Admit({.RoomType = TestInn::ShellRoom}));
        for (auto area : {TestInn::Room1, TestInn::Room2, TestInn::Room3, TestInn::Room4, TestInn::Room5}) {
            auto& room = game.At<RoomComponent>(area);
            bool isLoved = room.ToolId() == TestInn::ShellRoom;
            CHECK(room.FindObject("RoomYes/Favourite")->IsActive() == isLoved);
            CHECK(LookOf(room) == (isLoved || mayErr ? "RoomYes" : "RoomNo"));
        }
        auto& other = game.At<RoomComponent>(TestInn::Room1);
        other.SetStatus(eRoomStatus::Dirty);
        other.SetTimeCost(9);
        other.IsWorking = true;
        game.TapOn(TestInn::Room1);  // once more than it takes to have it cleaned
        CHECK(other.IsPromised() == mayErr);
    }
}

TEST_CASE("a room that is given away while it is being cleaned is the guest's as soon as it shines") {
    TestInn game;
    auto& room = game.At<RoomComponent>(TestInn::Room1);
    room.SetStatus(eRoomStatus::Dirty);
    Ref<Guest> guest = game.Admit();
    REQUIRE(game.RunUntil([&] { return guest->Status == GuestServiceState::WaitCheckIn && !guest->IsMoveing; }));
    SUBCASE("once the guest may choose") {
        game.TapOn(TestInn::Desk);
        game.TapOn(TestInn::Trolley);
        game.TapOn(TestInn::Room1);
        REQUIRE(game.RunUntil([&] { return game.Map().SelectGuest == guest && room.IsWorking; }));
        game.TapOn(TestInn::Room1);
        game.Frames(3);
        CHECK(LookOf(room).ends_with("RoomYes"));
        game.Click("ClearStep");
        CHECK(LookOf(room).ends_with("RoomNo"));
        game.TapOn(TestInn::Room1);
        game.Frames(3);
        game.TapOn(TestInn::Desk);
        game.Frames(3);
        CHECK(LookOf(room).ends_with("RoomYes"));
        CHECK(game.TheWaiter().WorkContainer->GetWorkNumByTargetType({eHotelComponentType::Room}, false) == 1);
    }
    SUBCASE("while the desk still greets") {
        game.TapOn(TestInn::Trolley);
        game.TapOn(TestInn::Room1);
        REQUIRE(game.RunUntil([&] { return room.IsWorking; }));
        game.TapOn(TestInn::Desk);
        game.Frames(3);
        REQUIRE((room.IsWorking && !game.Map().SelectGuest));
        game.TapOn(TestInn::Room1);
    }
    CHECK(game.RunUntil([&] { return room.SomeOne == guest; }, 10));
}

TEST_CASE("cleaning takes the time of its things, eased once, unless a booster does it") {
    TestInn game;
    game.Level().DynamicDifficultyConfig = Row(DynamicDifficultyConfig{.TimeCostAdjust = 9, .TimeCleanAdjust = 0.5f});
    auto &worked = game.At<RoomComponent>(TestInn::Room1), &waiting = game.At<RoomComponent>(TestInn::Room2);
    worked.SetStatus(eRoomStatus::Dirty);
    waiting.SetStatus(eRoomStatus::Dirty);
    game.Send(TestInn::Trolley);
    float usual = game.TheWaiter().GetItem(TestInn::Cleaning)->UpgradeCfg->TimeClean;
    game.TapOn(TestInn::Room1);
    REQUIRE(game.RunUntil([&] { return worked.IsWorking; }));
    CHECK(worked.RealCostTime == usual / 2);
    CHECK(worked.AdjustTimeCost() == usual / 2);

    game.Map().FinishALL();
    game.Frames(1);
    CHECK(LookOf(worked) == "star");
    CHECK(LookOf(waiting) == "");
    game.Run(2.6);
    CHECK(LookOf(waiting) == "star");
}

TEST_CASE("where a machine cleans, the waiter still brings the orders") {
    TestInn game;
    using enum EmployeeType;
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
    auto& bath = game.Refit<BathRoomComponent>(TestInn::Room5, [](FacilityRows rows) { rows.Upgrade.TimeLast = 4; });
    auto heat = [&](bool on) {
        boiler.IsOn = on;
        CommonEvent::DispatchEvent(EventEnum::OnBoilerServiceChange, on);
    };

    Ref<Guest> bather = game.Admit({.RoomType = TestInn::ShellRoom, .RoomStayTime = 999, .IsBathGuest = true});
    game.CallToDesk(bather);
    game.TapOn(TestInn::Room1);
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
    game.CallToDesk(game.Admit());
    CHECK(diner->CAnimationName == "sit");
    REQUIRE(game.RunUntil([&] { return !chair.SomeOne; }));
    game.Run(0.3);
    CHECK(LookOf(chair) == "RoomYes");
}

TEST_CASE("a guest in its hot spring is served there, and leaves through its room") {
    TestInn game;
    auto& spring = game.Refit<HotSpringComponent>(TestInn::SnackBar, [](FacilityRows rows) {
        rows.Tool.Output = {};
        rows.Area.DependOnArea = TestInn::Room1;
        rows.Upgrade.Slots = 0;
    });
    auto& room = game.At<RoomComponent>(TestInn::Room1);
    HotelTimelineConfig wishes = OrdersTowel();
    wishes.RoomServiceInterval = {8.f};
    wishes.RoomStayTime = 12;
    game.CheckIn(game.Admit(wishes), TestInn::Room1);
    REQUIRE(game.RunUntil([&] { return spring.Status == eHotSpringStatus::Help; }));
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
    game.At(TestInn::Room4).FindObject("RoomTrash")->Name = "Trash";
    auto& dirty = game.Refit<SpaceChairComponent>(TestInn::Room4, byClub);
    auto& clean = game.Refit<SpaceChairComponent>(TestInn::Room5, byClub);
    auto& club = game.Refit<ClubCenterComponent>(TestInn::SnackBar, [](FacilityRows rows) {
        rows.Tool.ServiceIcon = "item_cleaning";
        rows.Upgrade.Cost1 = {10, 8, 6};
    });
    dirty.SetStatus(eSpaceChairStatus::Dirty);
    CHECK(game.Shows(dirty.CurLevelTrans, "Trash"));

    HotelTimelineConfig wishes = OrdersTowel();
    wishes.IsSpaceVisitGuest = true;
    Ref<Guest> first = game.Admit(wishes), second = game.Admit(wishes);
    CHECK(clean.TheGuest == first);
    CHECK(dirty.TheGuest == second);
    CHECK_FALSE(club.CanReserveNow());
    REQUIRE(game.RunUntil([&] { return second->IsTimeStart(); }));

    REQUIRE(Player(game).PlayUntil([&] { return second->Status == GuestServiceState::InSpaceClubCenter; }, 30));
    CHECK_FALSE(game.Shows(dirty.CurLevelTrans, "Trash"));
    REQUIRE(Player(game).PlayUntil([&] { return !first && !second; }, 60));
    CHECK(game.Level().metaData.GetData(LevelMetaData::DataType::DropOrder) == 0);
    CHECK(club.CanReserveNow());
}

static LuggageRackComponent& RefitRack(TestInn& game) {
    Ref<Node> items = game.At(TestInn::SnackBar).FindObject("Items");
    for (const char* unused : {"Level1", "Level2"}) items->Find(unused)->DestroyNow();
    return game.Refit<LuggageRackComponent>(TestInn::SnackBar, [](FacilityRows rows) {
        rows.Tool.Output = {};
        rows.Upgrade.Slots = 0;
    });
}

TEST_CASE("a rack gives the oldest luggage first, and puts new pieces behind the others before it fills gaps") {
    TestInn game;
    LuggageRackComponent& rack = RefitRack(game);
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
    CHECK(places() == ".##");
    rack.PutOnRack(HotelItemData::Of(TestInn::Sandwich));
    rack.PutOnRack(HotelItemData::Of(TestInn::Towel));
    CHECK(places() == "###");

    game.Send(TestInn::SnackBar);
    CHECK(game.TheWaiter().HaveItem(TestInn::Juice));
    CHECK(places() == "#.#");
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
    CHECK(LookOf(room) == "Light");
    CHECK(game.Shows(room.Host(), "Luggage"));
    game.Send(TestInn::Room1);
    CHECK(game.Shows(rack.UILayer, "Hint"));

    REQUIRE(Player(game).PlayUntil([&] { return room.IsFinishLuggage; }, 20));
    REQUIRE(game.RunUntil([&] { return !room.IsFinishLuggage; }));
    CHECK(LookOf(room) == "DoorClosed Light");
    CHECK_FALSE(game.Shows(room.Host(), "Luggage"));
}

TEST_CASE("laundry is taken from the guest, by a waiter with a hand free") {
    TestInn game;
    HotelConfigManager::Instance().GetItemConfigByID(TestInn::Juice)->Type = HotelItemData::LaundryType;
    auto& room = game.At<RoomComponent>(TestInn::Room1);
    Ref<Guest> guest = game.Admit({.RoomStayTime = 60, .IsTheGuestNeedsWashing = true});
    game.Send(TestInn::TowelShelf);
    game.Send(TestInn::TowelShelf);
    game.CheckIn(guest, TestInn::Room1);
    REQUIRE(game.RunUntil([&] { return room.Status == eRoomStatus::Help; }));
    CHECK(room.CanWork(game.TheWaiter()) == eCanWorkReason::HandsNotFree);

    REQUIRE(Player(game).PlayUntil([&] { return game.TheWaiter().HaveItem(TestInn::Juice); }, 15));
    CHECK(game.TheWaiter().HaveItem(TestInn::Towel));
    CHECK(guest->NeedsTakeClothesCout == 1);
}
