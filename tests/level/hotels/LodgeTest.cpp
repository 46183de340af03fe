/*
 * Tests the mountain lodge: the boiler that heats the baths, the laundry from the guest to the
 * rail and back, the check of its tables, and the way there from the city. TestLodge empties the
 * level of its own guests and limits, so a test lets in whom it needs with Admit. Send gives the
 * waiter a single errand, while PlayBut has a Player do everything except the chores at one place,
 * which holds the game at the point to be tested.
 */
#include "engine/content/Template.h"
#include "engine/ui/Controls.h"
#include "level/Player.h"
#include "level/TestLevel.h"
#include "level/layout/MapCheck.h"
#include "level/rooms/BathRoomComponent.h"
#include "level/spots/HotelGuestComponent.h"
#include "level/staff/Waiter.h"
#include "level/staff/WorkContainer.h"
#include "level/themes/boiler/BoilerComponent.h"
#include "level/themes/laundry/WashingMachineComponent.h"
#include "meta/rooms/RoomManager.h"
#include "player/wallet/HotelCoinModel.h"
#include "ui/figures/OssaController.h"
#include "ui/window/UIRoot.h"

namespace {

// The mountain lodge with all its things, to which only the guests of the test come.
class TestLodge : public TestLevel {
public:
    // Numbers of places in the map, to be tapped or looked up: Bath1 is 6, Washer 13 and Telescope
    // 14. The enum below holds the ids of rooms and items, which are a different numbering.
    enum Area { Boiler = 5, Bath1, Rail = 12, Washer, Telescope };
    enum { EdelweissRoom = 104, Bath = 106, Laundry = 204 };

    TestLodge() : TestLevel(21008, {.Change = &Empty}) {
        Level().IsUseTimelineConfig = true;
        Level().HotelTimelineInfos = {{.SpawnInterval = HotelLevelCollection::Never}};
        // Once the desk can be used the level is running, and the next line makes sure that no
        // guest slipped in before the timeline was replaced.
        REQUIRE(RunUntil([] { return Map().AllowClickDesk; }));
        REQUIRE(Level().CurrentGuestList.empty());
    }

    template <class T = HotelBaseComponent>
    static T& At(Area area) {
        return *Map().GetComponentByAreaID(area)->As<T>();
    }
    static Waiter& TheWaiter() { return *ClientMgr::Instance().Waiter; }
    static long PiecesOnRail() {
        return std::ranges::count_if(At(Rail).CurLevelTrans->Find("Items")->Children(), &Node::IsOn);
    }

    // Lets in one guest with full patience and returns when he is on the map. His id is drawn
    // here, so he is found by it whoever else is there. The room follows from the kind of guest:
    // 106 for a bather, 104 for anyone else.
    Ref<Guest> Admit(HotelTimelineConfig wishes) {
        wishes.GroupId = 1;
        wishes.PatiencePhase = Guest::MaxPatience;
        wishes.RoomType = wishes.IsBathGuest ? Bath : EdelweissRoom;
        wishes.Id = Level().UseNewGuestId();
        // Put in front of the entry that never spawns, or the guest would not get his turn.
        Level().HotelTimelineInfos.insert(Level().HotelTimelineInfos.begin(), wishes);
        REQUIRE(RunUntil([&] { return bool(Map().GetGuestByID(wishes.Id)); }));
        return Map().GetGuestByID(wishes.Id);
    }

    // All chores but those at one place.
    void PlayBut(Area neglected, const std::function<bool()>& holds) {
        Player player(*this);
        player.Neglects = [neglected](const Chore& chore) { return chore.Where->AreaId() == neglected; };
        REQUIRE(player.PlayUntil(holds, 90));
    }
    void Send(Area area) {  // until the waiter is free again
        Tap(*At(area).ResponseArea);
        const WorkContainer& queue = *TheWaiter().WorkContainer;
        // Both are asked because a job can have left the list and still be in progress.
        REQUIRE(RunUntil([&] { return queue.WorkListCount() == 0 && !queue.IsWorking(); }));
    }

private:
    // Takes away what could end a long test early or bring in guests: the ways to fail and the
    // bathers' timeline go, and the clock is set to 590.
    static void Empty(HotelLevelConfig& level) {
        level.TimeOut = 590;
        level.FailType = {};
        level.BathGuestTimeline = {};
    }
};

bool LooksFrozen(const Guest& guest) { return guest.CRoot->Get<FigureGraphic>()->Wash.A > 0; }

}  // namespace

TEST_CASE("the boiler burns down, begins anew with each stoking, and is out at the next start") {
    TestLodge game;
    // Takes the part of the fire that is left, from 0 to 1, and compares the timer, its dial and
    // the warm look of the bath with it. The boiler is looked up at each call, since the last one
    // comes after a new Enter.
    auto shows = [&](float part) {
        auto& boiler = game.At<BoilerComponent>(TestLodge::Boiler);
        auto about = doctest::Approx(part).epsilon(0.02);
        CHECK(boiler.InServiceTimer->Value() == about);
        CHECK(boiler.LastTimer->Get<Image>("FillArea")->FillAmount() == about);
        CHECK(boiler.LastTimer->IsOn() == (part > 0));
        CHECK(game.At(TestLodge::Bath1).CurBackLevelTrans->Find("warm")->IsOn() == (part > 0));
    };
    float whole = game.At(TestLodge::Boiler).UpgradeConfig()->HotWaterTime;
    shows(0);

    game.Send(TestLodge::Boiler);
    game.Run(whole / 2);
    shows(0.5f);
    // Five seconds of pause must burn nothing, so the half is still there.
    game.Level().Pause();
    game.Run(5);
    game.Level().Resume();
    shows(0.5f);

    // Stoking at one half gives a whole fire again and not one and a half: it is out after the
    // time of a single one.
    game.Send(TestLodge::Boiler);
    shows(1);
    game.Run(whole + 0.2);
    shows(0);

    // Quits with a full fire, so that one carried over to the next start would be seen.
    game.Send(TestLodge::Boiler);
    game.Quit();
    game.Enter(21008);
    shows(0);
}

TEST_CASE("a bather freezes until the boiler is stoked, and the way to the tub isn't part of the bath") {
    TestLodge game;
    auto& boiler = game.At<BoilerComponent>(TestLodge::Boiler);
    Ref<Guest> bather = game.Admit({.IsBathGuest = true});
    // The fire is lit early, so that it goes out while the guest is bathing. The two REQUIREs on
    // the remaining time make sure that it really burns at the beginning and is too short for the
    // whole bath.
    game.Send(TestLodge::Boiler);
    game.Run(4);
    game.PlayBut(TestLodge::Boiler, [&] { return bool(bather->Room); });
    // Kept apart from the guest, because the room is still looked at after the bath has ended.
    Ref<RoomComponent> bath = bather->Room;
    REQUIRE(game.RunUntil([&] { return bather->Status == GuestServiceState::InRoom; }));
    REQUIRE(boiler.RemainServiceTime() > 0);
    REQUIRE(boiler.RemainServiceTime() < bath->TimeLast());
    CHECK(bath->UILayer->Get<Image>("LastTime/HotGroup/FillArea")->FillAmount() < 0.01f);

    // The part of the bath that the first fire can't heat. With a bath of 10 seconds and 7 seconds
    // of fire left, 3 would be missing.
    float missing = bath->TimeLast() - boiler.RemainServiceTime();
    // A whole minute without heat must not finish the bath: the bather stays in the tub and looks
    // frozen.
    game.Run(60);
    CHECK(bath->SomeOne == bather);
    CHECK(LooksFrozen(*bather));

    game.Send(TestLodge::Boiler);
    REQUIRE(game.RunUntil([&] { return bath->IsDirty(); }));
    // The new fire has burned just as long as was missing, so the bath went on where it had
    // stopped and didn't start again.
    CHECK(boiler.ServiceTime() - boiler.RemainServiceTime() == doctest::Approx(missing).epsilon(0.03));
    CHECK_FALSE(LooksFrozen(*bather));
}

TEST_CASE("two loads of laundry can't be thrown away, go into one wash, and each owner fetches one when leaving") {
    TestLodge game;
    auto& washer = game.At<WashingMachineComponent>(TestLodge::Washer);
    // Without laundry in his hands the waiter can't start the machine.
    game.Send(TestLodge::Washer);
    CHECK_FALSE(washer.IsWorking);

    Ref<Guest> first = game.Admit({.RoomStayTime = 15, .IsTheGuestNeedsWashing = true});
    Ref<Guest> second = game.Admit({.RoomStayTime = 15, .IsTheGuestNeedsWashing = true});
    // The washer is neglected, so both loads stay in the waiter's hands and fill them.
    game.PlayBut(TestLodge::Washer, [&] { return game.TheWaiter().IsFullGoods(); });
    game.TryClick("LeftHand");
    CHECK(game.TheWaiter().IsFullGoods());
    REQUIRE(game.RunUntil([&] { return first->Status == GuestServiceState::CallFeatureService; }));
    // Nothing is washed yet, so a visit to the rail must not satisfy the guest.
    game.Send(TestLodge::Rail);
    CHECK(first->Status == GuestServiceState::CallFeatureService);

    game.Send(TestLodge::Washer);
    CHECK(washer.IsWorking);  // without the waiter
    CHECK_FALSE(game.TheWaiter().HaveItem(TestLodge::Laundry));
    CHECK(game.PiecesOnRail() == 0);
    REQUIRE(game.RunUntil([&] { return !washer.IsWorking; }));
    CHECK(game.PiecesOnRail() == 2);

    // After the first owner one piece is left on the rail, after the second none. Each visit hands
    // out one piece, though both hang there.
    for (auto [owner, left] : {std::pair(first, 1), {second, 0}}) {
        REQUIRE(game.RunUntil([&] { return owner->Status == GuestServiceState::CallFeatureService; }));
        game.Send(TestLodge::Rail);
        CHECK(game.PiecesOnRail() == left);
        CHECK(game.RunUntil([&] { return owner->Status == GuestServiceState::WaitCheckOut; }));
    }
}

TEST_CASE("the check of the tables names bathers without a boiler, and laundry that reaches no rack") {
    TestLodge game;
    auto& tables = HotelConfigManager::Instance();
    // The boiler now opens with 21002, so the bathers of 21001, which is level[0], come too early.
    // From level[1] on it is there, and the last check wants no fault named for that level.
    tables.GetUpgradeConfigByIDAndLevel(game.At(TestLodge::Boiler).ID(), 0)->UnlockLevelId = 21002;
    // The machine now depends on the telescope, so no washing reaches the rail.
    game.At(TestLodge::Washer).AreaConfig()->WorkDependOnArea = TestLodge::Telescope;

    std::string faults;
    auto map = UIRoot::LoadTemplet("TarvikMaps/Map21/Map21")->Make();
    for (const std::string& fault : FindMapFaults(*map, tables)) faults += fault + "\n";
    CAPTURE(faults);
    CHECK(faults.find("level[0].BathGuestTimeline: no Boiler is open yet") != faults.npos);
    CHECK(faults.find("level[2].WashingGuestTag: no washing machine fills a laundry rack yet") != faults.npos);
    CHECK_FALSE(faults.find("level[1]") != faults.npos);
}

TEST_CASE("the city leads on to the lodge, which is fetched and pays in the coin of its own world") {
    auto coinsOfWorld = [](int id) { return HotelCoinModel::Instance().CoinNumberByWorldId(id); };
    TestLevel game(13012);
    // The last level of the city is completed without being played, as only the way on from it
    // matters here.
    game.Level().DebugComplete();
    game.Quit();
    game.SeeWhatIsDue();
    UIManager::Instance().CloseAllOpenWindows(true);  // whatever home still has to say
    Gameplay::RoomManager::Instance().UnlockNextNewRoomOrMap(Save::Home().CurrentRoom);
    game.Click("NextWorld");
    REQUIRE(game.WaitUntil([&] { return game.Find("Room1") && game.CanClick(*game.Find("Room1")); }));
    game.Click("Room1");
    REQUIRE(game.WaitUntil([] { return ClientMgr::Instance().CurMapId() == 21; }));

    // Read before the level is played. The win must add to the coins of world 2 and leave those of
    // world 1 as they were.
    auto saved = coinsOfWorld(1), own = coinsOfWorld(2);
    game.Click("BtnNextGoToLevel");
    game.Click("PlayButtonGroup");
    REQUIRE(game.RunUntil([&] { return game.Level().IsStart; }));
    CHECK(ClientMgr::Instance().CurLevelId() == 21001);
    CHECK(Player(game).Play());
    CHECK(coinsOfWorld(2) > own);
    CHECK(coinsOfWorld(1) == saved);
}
