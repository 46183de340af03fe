/*
 * Taps facilities as a player would and follows the jobs through the queue, the walk and the
 * waiter's hands. A tap adds a numbered job; on arrival the job starts, or is refused with a
 * bubble that shows what is missing. Items he picks up decide which later jobs can be done and
 * which animation he shows. Further tests cover the receptionist, the musician, the change of
 * figures and the rules for each kind of facility. Since the jobs of one test run in order, the
 * order of the taps is part of what is tested.
 */
#include "engine/content/Content.h"
#include "engine/content/Template.h"
#include "engine/ui/Graphic.h"
#include "level/TestLevel.h"
#include "level/Upgrades.h"
#include "level/map/HotelMapResController.h"
#include "level/rooms/RoomComponent.h"
#include "level/staff/Musician.h"
#include "level/staff/Receptionist.h"
#include "level/staff/Waiter.h"
#include "level/staff/WorkContainer.h"
#include "level/staff/WorkRules.h"
#include "ui/figures/OssaController.h"

namespace {

// The values are the area ids of the map, so the gap before FirstRoom matters.
enum InnArea { Desk = 1, Trolley, CoffeeBar, TowelShelf, FirstRoom = 7, SecondRoom };
// What the trolley, the coffee bar and the towel shelf give, in that order.
constexpr int Bucket = 201, Coffee = 202, Towel = 203;

// The first hotel before any guest has come, with two dirty rooms.
struct Working : TestLevel {
    // The first guest is put off to 100, so that no guest's order mixes with the jobs of a test.
    Working() : TestLevel(11003, {.Change = [](HotelLevelConfig& level) { level.GuestTimeline[0] = 100; }}) {
        Map().SetRoomDirty(FirstRoom);
        Map().SetRoomDirty(SecondRoom);
    }
    Waiter& Boy = *ClientMgr::Instance().Waiter;
    WorkContainer& Jobs = *Boy.WorkContainer;

    static HotelBaseComponent& At(int area) { return *Map().GetComponentByAreaID(area); }
    static bool IsDirty(int area) { return At(area).As<RoomComponent>()->IsDirty(); }
    // The numbers of the jobs waiting at a facility, as the player sees them; a hidden label
    // counts as empty, whatever text it still holds.
    static std::string Marker(int area) {
        Node& number = *At(area).UILayer->FindDeep("Number");
        return number.IsActive() ? number.Get<Label>()->Text() : "";
    }
    void Order(std::initializer_list<int> areas) {  // all within one frame
        for (int area : areas) At(area).OnBtnClick(false);
        Frames(1);
    }
    void Finish() {
        // Both conditions are needed, because the list can be empty while the last job is still
        // being done.
        REQUIRE(RunUntil([&] { return Jobs.WorkList.empty() && !Jobs.IsWorking(); }, 40));
        Run(0.5);
    }
    bool Thinks() const { return Boy.Host().Find("Think")->IsActive(); }
    // Null for an empty hand, since a hidden image may still keep its last picture.
    SpritePtr InHand(const char* hand) const {
        auto image = Boy.Host().Get<Image>(hand);
        return image->IsActive() ? image->Picture() : nullptr;
    }
};

// Of any kind, with whatever answer a test gives it.
struct AnyFacility : HotelBaseComponent {
    using HotelBaseComponent::HotelBaseComponent;
    eCanWorkReason CanWork(Ref<Employee>) override { return Answer; }
    eCanWorkReason Answer = eCanWorkReason::OK;
};

}  // namespace

TEST_CASE("taps are numbered on their facilities, nine at most, and all but the present one can be taken back") {
    Working game;
    game.Order({FirstRoom, FirstRoom, FirstRoom, Trolley, FirstRoom});
    CHECK(game.Marker(FirstRoom) == "1+2+3+5");
    CHECK(game.Marker(Trolley) == "4");
    game.Order({FirstRoom, FirstRoom, Desk, CoffeeBar, CoffeeBar, TowelShelf});
    // The room now has 1, 2, 3, 5, 6 and 7, but its marker shows four numbers and then dots. The
    // tap on the desk takes no number, as it is not the waiter's job, so the coffee bar gets 8 and
    // 9 and the towel shelf would be the tenth.
    CHECK(game.Marker(FirstRoom) == "1+2+3+5...");
    CHECK(game.Marker(CoffeeBar) == "8+9");
    CHECK(game.Marker(TowelShelf) == "");
    CHECK(game.Jobs.GetWorkNumByTargetType({eHotelComponentType::Room}, false) == 6);
    // With true each facility counts once: nine jobs on a room, the trolley and the coffee bar
    // make 3.
    CHECK(game.Jobs.GetWorkNumByTargetType({eHotelComponentType::Room, eHotelComponentType::Tool}, true) == 3);

    // Tells whether there was anything to take back. The present job stays, so the second call
    // finds nothing.
    CHECK(game.Jobs.CleanWork());
    CHECK_FALSE(game.Jobs.CleanWork());
    game.Run(0.5);
    CHECK(game.Marker(FirstRoom) == "1");
    CHECK(game.Marker(CoffeeBar) == "");
}

TEST_CASE("a refused job says what is missing, and takes the taps right behind it along") {
    Working game;
    game.Order({FirstRoom, FirstRoom, FirstRoom, Trolley, FirstRoom, FirstRoom});
    REQUIRE(game.RunUntil([&] { return game.Thinks(); }));
    CHECK(game.Boy.Host().Get<Image>("Think/Image")->Picture() == game.At(Trolley).Output()[0]->GetSprite(true));
    // The first job needs a bucket and is refused. The two taps on the same room right behind it
    // would fail too, so they go with it. The trolley moves up to 1 and the last two taps, which
    // come after the bucket, become 2 and 3.
    CHECK(game.Marker(Trolley) == "1");
    CHECK(game.Marker(FirstRoom) == "2+3");
    // He stands still while the bubble is shown, and only then goes on to the trolley.
    game.Run(0.9);
    CHECK_FALSE(game.Boy.IsMoveing);

    REQUIRE(game.RunUntil([&] { return game.Boy.HaveItem(Bucket); }));
    CHECK_FALSE(game.Thinks());
    REQUIRE(game.RunUntil([&] { return game.Boy.CAnimationName == "work"; }));
    // The bucket leaves his hand while he works with it.
    CHECK_FALSE(game.InHand("RightHand"));
    game.Finish();
    CHECK_FALSE(game.IsDirty(FirstRoom));
    CHECK(game.Boy.CAnimationName == "idle");
    CHECK(game.Marker(FirstRoom) == "");
}

TEST_CASE("the waiter carries two things, gives the left one first, and can throw them away") {
    Working game;
    game.Order({Trolley, TowelShelf, CoffeeBar});
    REQUIRE(game.RunUntil([&] { return game.Thinks(); }));  // no third hand
    game.Finish();
    // Fetched before the next jobs, because the bucket is used up and the towel changes hands.
    SpritePtr bucket = game.Boy.GetItem(Bucket)->GetSprite(), towel = game.Boy.GetItem(Towel)->GetSprite();
    CHECK(game.Boy.CAnimationName == "twohand");
    CHECK(game.InHand("RightHand") == bucket);
    CHECK(game.InHand("LeftHand") == towel);

    game.Order({FirstRoom});
    game.Finish();
    // The bucket in the right hand was used, and the towel moved over from the left: a single item
    // is held in the right hand.
    CHECK_FALSE(game.Boy.LeftWorkGoods);
    CHECK(game.InHand("RightHand") == towel);
    CHECK_FALSE(game.InHand("LeftHand"));

    game.Order({CoffeeBar});
    game.Finish();
    CHECK(game.Boy.LeftWorkGoods == game.Boy.GetItem(Coffee));
    CHECK(game.Boy.IsFullGoods());

    size_t onFloor = game.Boy.Host().Parent()->ChildCount();
    // Takes the left item, the coffee, first. The next call finds the left hand empty and does
    // nothing, so only one item falls to the floor and the towel stays.
    game.Boy.ThrowItem(HandType::AnyOne);
    game.Boy.ThrowItem(HandType::LeftHand);
    CHECK(game.Boy.Host().Parent()->ChildCount() == onFloor + 1);
    CHECK(game.Boy.CAnimationName == "onehand");
    CHECK(game.Boy.HaveItem(Towel));
    game.Run(0.6);
    // The thrown item is a node beside him that removes itself when its fall is over.
    CHECK(game.Boy.Host().Parent()->ChildCount() == onFloor);
}

TEST_CASE("a job that can't be finished leaves the next one its turn") {
    Working game;
    SUBCASE("there is no way to it") {
        game.ExpectError("无法获取从点");
        // No path leads to that point, so the walk fails before it begins and the job must end
        // without an arrival.
        game.At(CoffeeBar).AreaConfig()->PathNode = game.Map().GetKeyPoint(eScenePointType::GuestEnter);
        game.Order({CoffeeBar, Trolley});
    }
    SUBCASE("it is called off on the last hop") {
        game.Order({CoffeeBar, Trolley});
        game.Run(0.2);
        // A stopped walk tells its arrival on the last hop. The job has been called off by then,
        // so that arrival must not hand him the coffee.
        REQUIRE(game.Boy.IsBetweenTwoPoints());
        game.Jobs.StopTargetCurWork(game.At(CoffeeBar));
    }
    game.Finish();
    CHECK(game.Boy.HaveItem(Bucket));
    CHECK_FALSE(game.Boy.HaveItem(Coffee));
    CHECK(game.Marker(CoffeeBar) == "");
}

TEST_CASE("a reset at any moment leaves no job, marker, bubble or item behind") {
    Working game;
    // Resets at 17 moments of the same sequence. The room is refused for want of a bucket, towel
    // and coffee fill both hands, and the trolley finds none free, so walks, bubbles and full
    // hands all come up. One game serves all rounds, so anything left behind would also disturb
    // the next.
    for (double moment = 0.1; moment < 6; moment += 0.35) {
        CAPTURE(moment);
        game.Order({SecondRoom, TowelShelf, CoffeeBar, Trolley});
        game.Run(moment);
        Waiter::ReSetInfo(true);
        game.Run(0.6);
        CHECK_FALSE((game.Jobs.IsWorking() || game.Jobs.WorkListCount() || game.Thinks() || game.Boy.TakeGoodsCout()));
        CHECK(game.Boy.StandsOn(game.Boy.CurrentPoint));
        CHECK(game.Boy.CAnimationName == "idle");
        CHECK(game.Marker(Trolley) == "");
    }
}

TEST_CASE("the receptionist turns to the guest whom she checks in, and carries nothing") {
    TestLevel game(11003);
    Receptionist& girl = *ClientMgr::Instance().Receptionist;
    game.WaitForGuest(GuestServiceState::WaitCheckIn);
    girl.Turn(true);
    CHECK(girl.CAnimationName == "idle1");
    Working::At(Desk).OnBtnClick(false);
    REQUIRE(game.RunUntil([&] { return girl.CAnimationName == "work"; }));
    CHECK(girl.ossaController->IsOrientationLeft());
    // A tap on the desk is hers alone and must not reach the waiter's queue.
    CHECK(ClientMgr::Instance().Waiter->WorkContainer->CurWork == nullptr);
    CHECK_FALSE(girl.TakeItem(Working::At(Trolley).Output()[0]));
}

TEST_CASE("staff keep their figures until an outfit changes; the new one stands where the old one stood") {
    Working game;
    game.Order({Trolley});
    game.Finish();
    // A reference to the manager's own slot, which follows a replacement, while the copy in before
    // stays with the old figure.
    Ref<Waiter>& waiter = ClientMgr::Instance().Waiter;
    Ref<Waiter> before = waiter;
    game.Map().ReSetEmployees(false);
    CHECK(waiter == before);

    // The figure no longer wears what the level asks for, so this reset must make a new one.
    before->AvatarName = "WaiterHoliday";
    game.Map().ReSetEmployees(false);
    game.Frames(1);
    // A Ref turns false once its object is gone. game.Boy and game.Jobs still refer to the old
    // waiter, so the rest of the test goes through the slot.
    CHECK_FALSE(before);
    CHECK(waiter->StandsOn(game.At(Trolley).PointNodeID()));
    game.Order({TowelShelf});
    CHECK(game.RunUntil([&] { return waiter->HaveItem(Towel); }));
}

TEST_CASE("the waiter begins a level at his place, wherever the last one has left him") {
    Working game;
    game.Order({Trolley});
    game.Finish();
    const int place = game.Map().GetKeyPoint(eScenePointType::SpawnWaiter);
    // If he already stood at his place, the last check would prove nothing.
    REQUIRE_FALSE(ClientMgr::Instance().Waiter->StandsOn(place));
    game.Quit();
    StraightToLevel::Enter({});  // on the map as it was left
    REQUIRE(game.RunUntil([] { return TestLevel::Level().IsStart; }));
    // Asked anew from the manager, as entering a level may have replaced the figure that game.Boy
    // refers to.
    CHECK(ClientMgr::Instance().Waiter->StandsOn(place));
}

TEST_CASE("the musician is the map's own figure, hidden without a stage, and his notes rise while he plays") {
    Working game;
    // Put into the map by hand and named as its musician, so that ReSetEmployee has a figure to
    // take over instead of making one.
    Node& figure = Content::Instance().FindTemplate("Character/Musician")->MakeIn(*game.Map().GuestRoot);
    game.Map().MapResController->MusicianTransform = figure;
    Musician::ReSetEmployee(*game.Map().GuestRoot, 1, game.Boy.CurrentPoint, true);
    Musician& musician = *ClientMgr::Instance().Musician;
    CHECK_FALSE(figure.Find("Root")->IsOn());

    musician.SetVisiable(true);
    // The object and its method together form the callback: he starts to play on arrival and not
    // before.
    musician.MoveTo(game.At(CoffeeBar).PointNodeID(), {&musician, &Musician::Perform});
    CHECK(game.RunUntil([&] { return figure.Find("EffectRoot")->IsOn(); }, 3));
    musician.ReSetGameInfo(false);
    CHECK_FALSE(figure.Find("EffectRoot")->IsOn());
}

TEST_CASE("each kind of facility has its rule for taps and for arrivals") {
    using Kind = eHotelComponentType;
    using Why = eCanWorkReason;
    using Then = WorkOutcome;
    // Each row gives one answer of CanWork and what both rules make of it. They may differ: a tap
    // on a boiler that lacks material makes no job, yet a waiter who arrives there gets
    // LacksOrder, because the answer can change while he is on his way.
    const struct {
        Kind Type;
        Why Answer;
        bool MakesJob;
        Then Outcome;
    } cases[] = {
        {Kind::Reception, Why::NoGuest, true, Then::GiveUp},
        {Kind::WashingMachine, Why::NotEnoughMaterial, true, Then::LacksMaterial},
        {Kind::FlowerPlant, Why::NeedOperation, true, Then::LacksOperation},
        {Kind::FlowerPlant, Why::NoWork, false, Then::Busy},
        {Kind::BroomHolder, Why::DependComponentNotService, true, Then::LacksService},
        {Kind::Lover, Why::InviteMusician, true, Then::LacksMusician},
        {Kind::GuestService, Why::IsWorking, true, Then::InProduction},
        {Kind::VendingMachine, Why::NotEnoughMaterial, true, Then::LacksOrder},
        {Kind::VendingMachine, Why::IsWorking, false, Then::InProduction},
        {Kind::LuggageRack, Why::HandsNotFree, true, Then::Busy},
        {Kind::Boiler, Why::OK, true, Then::Start},
        {Kind::Boiler, Why::NotEnoughMaterial, false, Then::LacksOrder},
        {Kind::RandomGift, Why::OK, true, Then::Done},
        {Kind::FeedPort, Why::OK, false, Then::Start},
        {Kind::Room, Why::NotEnoughEnergy, false, Then::LacksEnergy},
        {Kind::Room, Why::IsWorking, false, Then::GiveUpAndGo},
    };
    Working game;
    for (auto [type, answer, makesJob, outcome] : cases) {
        INFO(std::string(ToText(type)), " ", std::string(ToText(answer)));
        // Stands on no map and has only a type and an answer, so the outcome can come from nothing
        // else.
        AnyFacility facility(type);
        facility.Answer = answer;
        CHECK(WorkRules::TapMakesJob(facility, game.Boy) == makesJob);
        CHECK(WorkRules::OnArrival(facility, game.Boy, answer) == outcome);
    }
}

TEST_CASE("the staff twinkles where speed was bought, and not where its number stands for a vending machine") {
    // The number under which speed is sold in 11025. In 12016 the same number belongs to a vending
    // machine, so even two bought there must not make him twinkle.
    constexpr int SpeedElsewhere = 110;
    const struct {
        int LevelId, Bought;
        bool Twinkles;
    } cases[] = {{11025, 0, false}, {11025, 1, true}, {12016, 2, false}};
    TestLevel game(11003);
    for (auto [levelId, bought, twinkles] : cases) {
        CAPTURE(levelId);
        game.Quit();
        const int upgrade[] = {SpeedElsewhere, bought};
        // Granted while the level is being entered, so that the upgrade is there when the staff is
        // set up.
        game.Enter(levelId, {.Change = [&](HotelLevelConfig&) { Upgrades::Grant(upgrade); }});
        game.Frames(2);
        CHECK(ClientMgr::Instance().Waiter->Host().Find("SpeedFx")->IsActive() == twinkles);
    }
}
