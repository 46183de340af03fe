/*
 * Follows orders from a level's row to the moment they are handed out. The first tests draw
 * timelines and turn rows into guests, where chance plays a part, so they compare sorted values or
 * repeat many rounds. The middle ones let the generator give out batches in a running level whose
 * guests are served only when the test says so. The last ones cover what hangs on a level besides:
 * event marks placed on orders and the awards of the love bar. Managers are singletons, so a test
 * that changes a table or a generator changes what later calls in it see.
 */
#include <map>
#include <numeric>
#include <set>

#include "engine/ui/Controls.h"
#include "level/Player.h"
#include "level/TestLevel.h"
#include "level/orders/GuestManager.h"
#include "level/orders/GuestTimeline.h"
#include "level/orders/OrderAttrManager.h"
#include "level/orders/RoomServiceGenerator.h"
#include "level/orders/TimelineDraws.h"
#include "level/orders/UILoveProgressbarController.h"
#include "meta/hud/HotelGameUIController.h"

using Ints = std::vector<int>;

// Copies and sorts, so that a draw can be compared by its contents where its order is left to
// chance.
template <class Values>
static Ints Sorted(const Values& values) {
    Ints sorted(values.begin(), values.end());
    std::ranges::sort(sorted);
    return sorted;
}

// --- Timelines ------------------------------------------------------------------------------------------------------

TEST_CASE("the draws of a timeline keep their promises, whatever chance says") {
    TestEngine engine;
    TimelineDraws draws;
    // Ten values over three equal weights make 3 each, and the one left over goes to the last.
    CHECK(draws.GetListByWeight(Ints{1, 2, 3}, Ints{1, 1, 1}, 10) == Ints{1, 1, 1, 2, 2, 2, 3, 3, 3, 3});
    for (int round = 0; round < 200; ++round) {
        Ints types = draws.GetRoomTypeList({1, 1, 1, 1, 2, 2, 3}, 7, 3);
        // The first three places hold one room of each type, in whatever order.
        REQUIRE(Sorted(std::span(types).first(3)) == Ints{1, 2, 3});
        // From the first pair of equal neighbours on, only 1 may follow, as in 3 1 2 1 2 1 1.
        // Without a pair the range is empty and the check passes.
        auto twins = std::ranges::adjacent_find(types);
        REQUIRE(std::all_of(twins, types.end(), [](int type) { return type == 1; }));  // only when no other is left

        Ints places(30);
        std::iota(places.begin(), places.end(), 0);
        places = draws.DisorderList(places);
        // Values may stray two groups of three at most: 10 comes from group 3, so it can land in
        // groups 1 to 5, which are the places 3 to 17.
        for (int i = 0; i < 30; ++i) REQUIRE(std::abs(places[size_t(i)] / 3 - i / 3) <= 2);

        // Two guests take two items each. The first gets different ones while the pool has them,
        // which leaves 5 and 5 for the second.
        auto orders = draws.GetRoomServiceItemList({5, 5, 5, 7}, {2, 2}, 2);
        REQUIRE(Sorted(orders[0]) == Ints{5, 7});
        REQUIRE(orders[1] == Ints{5, 5});

        // Neither of these can be met.
        REQUIRE(draws.GetSpecialServiceList({4, 4, 4, 4}, 2, 2) == std::vector<Ints>{{4}, {4}});
        REQUIRE(draws.GetRoomServiceIntervalList({2}, {1}, 1)[0] == std::vector<float>{1, 1});

        // Single counts vary from round to round, but there is one for each of the 20 guests and
        // together they make up the 59 orders.
        Ints counts = draws.GetGuestRoomOrderNumList({1, 2}, 59, 20);
        REQUIRE(counts.size() == 20);
        REQUIRE(std::accumulate(counts.begin(), counts.end(), 0) == 59);
    }
}

TEST_CASE("a level's row becomes its guests") {
    TestLevel game(11003);
    HotelLevelConfig level{.LevelId = 11003, .GuestCount = 4, .GuestGroupFirst = 2, .GuestTimeline = {1, 5, 6}};
    level.RoomType = {104, 105}, level.RoomTypeWeight = {1, 1};
    level.RoomServiceItems = {202, 203}, level.RoomServiceWeight = {2, 1};
    level.RoomOrderCount = {3, 1, 2, 0}, level.RoomStayTime = {20, 40};
    level.GuestTypeGroup = {1}, level.GuestTypeGroupWeight = {1};
    level.SpaceVisitGuestTags = {0, 1, 0, 1};
    level.LuggageGuestTag = {1}, level.LuggageGuestGroup = 3;
    level.VendingRatio = 0.6f, level.VendingTools = 77;

    // The row has four guests and only three times. That is reported, and the fourth guest still
    // comes, with the interval of 2 checked below.
    game.ExpectError("小于客人总数");
    auto guests = GuestTimeline::CreatTimelineQueue(level);
    REQUIRE(guests.size() == 4);
    CHECK(guests[3]->Id == 4);
    CHECK(guests[3]->SpawnInterval == 2);
    // Guests 0 and 2 are the ones not tagged as space visitors, so they share the two equally
    // weighted room types, one each. The tagged guests 1 and 3 have room type 0.
    CHECK(Sorted(Ints{guests[0]->RoomType, guests[2]->RoomType}) == Ints{104, 105});
    CHECK((guests[1]->IsSpaceVisitGuest && guests[1]->RoomType == 0 && guests[3]->RoomType == 0));
    // The luggage group overrides the drawn one for the first guest; the third keeps group 1 from
    // the weighted list.
    CHECK((guests[0]->GroupId == 3 && guests[2]->GroupId == 1));
    Ints ordered, vending;
    for (auto& guest : guests) {
        CHECK(guest->RoomServiceInterval.size() == guest->RoomService.size());
        CHECK(std::ranges::is_sorted(guest->RoomServiceInterval));
        // Each order has its own time, in rising order, and none falls after the guest's stay is
        // over.
        for (float time : guest->RoomServiceInterval) CHECK((time >= 1 && time <= guest->RoomStayTime));
        ordered.insert(ordered.end(), guest->RoomService.begin(), guest->RoomService.end());
        vending.push_back(guest->VendingTools);
    }
    // The counts 3, 1, 2 and 0 make 6 orders, and the weights 2 to 1 split them into four of 202
    // and two of 203.
    CHECK(Sorted(ordered) == Ints{202, 202, 202, 202, 203, 203});
    // 0.6 of four guests is 2.4, which gives the tools to two of them.
    CHECK(Sorted(vending) == Ints{0, 0, 77, 77});
    // The same six orders must be in the generator's pool, because it hands them out later.
    CHECK(RoomServiceGenerator::Instance().GetRemainRoomServicesCount() == 6);

    // A row without rooms, items or groups is an error in the configuration, but must not cost the
    // level its guests.
    game.ExpectError("配置错误");
    HotelLevelConfig bare{.GuestCount = 2, .GuestTimeline = {1, 1}};
    CHECK(GuestTimeline::CreatTimelineQueue(bare).size() == 2);
}

TEST_CASE("special guests order by their rule, bathers and skiers are numbered after the others") {
    TestLevel game(11003);
    auto& tables = HotelConfigManager::Instance();
    // The two rows differ in their rule, and the second also has a waiting range that runs
    // backwards, from 9 to 3.
    for (int rule : {1, 2}) {
        SpecialGuestConfig row{.LevelId = 11003, .WaitTime = {5, 5}, .OrderInterval = {9, 9}, .OrderCount = 3};
        row.OrderItems = {202}, row.OrderService = {117}, row.ItemsWeight = {2, 1}, row.OrderRule = rule;
        if (rule == 2) row.WaitTime = {9, 3};
        tables.HotelConfigsSpecialGuest.push_back(Row<SpecialGuestConfig>(row));
    }
    game.ExpectError("GetRadomByRange");
    game.ExpectError("WaitTime");
    auto special = GuestTimeline::CreatSpecialTimelineList(11003);
    REQUIRE(special.size() == 2);
    CHECK(special[1]->Id == 11002);
    // Weights 2 and 1 over three orders give two items and one service. Rule 1 puts the items
    // first, rule 2 the service.
    CHECK(special[0]->OrderList.Items() == Ints{202, 202, 117});
    CHECK(special[1]->OrderList.Items() == Ints{117, 202, 202});
    // The first interval is drawn from WaitTime, the others from OrderInterval. Ranges with equal
    // ends take chance out of it.
    CHECK(special[0]->OrderInterval.Items() == std::vector<float>{5, 9, 9});
    // The backward range yields no usable draw: the errors expected above are logged and the wait
    // becomes 8.
    CHECK(special[1]->OrderInterval[0] == 8);
    CHECK(GuestTimeline::GetSpecialOrderTypeById(117) == SpecialOrderType::ServiceOrder);
    CHECK(GuestTimeline::GetSpecialOrderTypeById(203) == SpecialOrderType::None);

    auto level = tables.GetAnyHotelLevelConfigById(11003);
    // Written into the table's own row, because the calls below look the level up by its id.
    level->BathGuestTimeline = level->SkiingGuestTimeline = {4, 7};
    auto bather = GuestTimeline::CreatBathTimelineList(11003, 126).back();
    // back() is the second bather, hence GuestCount + 2 and the second time, 7.
    CHECK((bather->Id == level->GuestCount + 2 && bather->SpawnInterval == 7 && bather->RoomType == 126));
    CHECK(GuestTimeline::CreatSkiingTimelineList(11003).front()->GroupId == 600);
}

TEST_CASE("a guest looks like nobody in the hotel, as long as the group has enough looks") {
    TestLevel game(11003);
    std::string taken = game.WaitForGuest(GuestServiceState::WaitCheckIn)->AvatarName;
    // A reference, so that the assignments below change the group in the table and not a copy.
    List<std::string>& looks = HotelConfigManager::Instance().GetGuestGroupConfigById(2)->AvatarGroup;
    looks = {taken, "woman_singer"};
    // A draw that ignored the taken look would miss it by luck in half the rounds, so twenty in a
    // row leave about one chance in a million.
    for (int round = 0; round < 20; ++round) CHECK(GuestManager::GetGuestAvatar(2, true) == "woman_singer");
    looks = {taken};
    // With no free look left, a double is better than a guest without a figure.
    CHECK(GuestManager::GetGuestAvatar(2, true) == taken);
    game.ExpectError("GuestGroupConfig Is Null");
    CHECK(GuestManager::GetGuestAvatar(99, true) == "");
}

// --- The generator --------------------------------------------------------------------------------------------------

namespace {

// Two guests with three orders each, who have just been given their rooms. Nobody serves them unless a test does.
struct Ordering : TestLevel {
    // One entry of batches is the number of orders in one batch, and condition and timeLimit are
    // repeated so that all three lists have the same length. The lambda is built before the
    // members of this struct exist, so it may use only the parameters.
    Ordering(List<int> batches, int condition, float timeLimit)
        : TestLevel(11003, {.Change = [&](HotelLevelConfig& level) {
                        level.GuestCount = level.GuestGroupFirst = 2;
                        level.GuestTimeline = {0, 0.5f};
                        level.RoomOrderCount = {3, 3};
                        level.RoomServiceLimit = 3;
                        level.GeneratorCount = batches;
                        level.GeneratorCondition = List<int>(Ints(batches.size(), condition));
                        level.GeneratorTimeLimit = List<float>(std::vector<float>(batches.size(), timeLimit));
                    }}) {
        ClientMgr::Instance().IsLevelOrderAccelerate = false;
        // Holds the generator until both guests can take orders. Released at the end, it starts
        // its first batch at the same moment for every test, and the times in the tests count from
        // there.
        Generator.IsPause = true;
        auto areIn = [] { return std::ranges::count_if(Level().CurrentGuestList, IsReady) == 2; };
        REQUIRE(Player(*this).PlayUntil(areIn));
        Run(2.1);
        Generator.IsPause = false;
    }
    RoomServiceGenerator& Generator = RoomServiceGenerator::Instance();

    static bool IsReady(const Ref<Guest>& guest) { return guest->CanAcceptRoomServiceNow(); }
    // Needs a guest who is calling at this moment, as the result is used unchecked.
    static void Serve() { FindGuest(GuestServiceState::CallService)->DoService(); }
};

}  // namespace

TEST_CASE("a batch without a time of its own holds back the next one until all its orders are finished") {
    Ordering game({2, 2, 2}, 0, 30);
    game.Run(0.1);
    CHECK(game.Generator.DispatchCount == 1);
    // doctest runs the whole case once for each subcase. Here both orders of the batch are out
    // before the first is served; in the other run the second is not, and the batch must still
    // count it as unfinished.
    SUBCASE("served later") { game.Run(1); }
    SUBCASE("the first is served while the second is still to be handed out") {}
    game.Serve();
    game.Run(8);
    // Both dispatches belong to the first batch. Its second order is still open, so eight seconds
    // bring nothing new.
    CHECK(game.Generator.DispatchCount == 2);
    game.Serve();
    CHECK(game.RunUntil([&] { return game.Generator.DispatchCount == 4; }, 10));
}

TEST_CASE("a batch with a time lets the next one come after it, and after the last the generator stops") {
    Ordering game({1, 1}, 6, 30);
    // The second order comes between 6.3 and 6.7 seconds although nobody has served the first:
    // with a time set, the generator does not wait for service.
    game.Run(6.3);
    CHECK(game.Generator.DispatchCount == 1);
    game.Run(0.4);
    CHECK(game.Generator.DispatchCount == 2);
    game.Run(0.6);
    CHECK_FALSE(game.Generator.IsGenerating);
    // Six orders were planned and two handed out. Once the generator stops, no guest may go on
    // counting on the other four.
    for (auto& guest : game.Level().CurrentGuestList) CHECK_FALSE(guest->IsRemainServices());
}

TEST_CASE("a batch that finds too few guests waits out its limit and is split") {
    Ordering game({3}, 0, 4);
    game.Run(3.9);
    // Three orders need three guests and only two are in. Nothing goes out before the limit of 4
    // seconds; then two orders go, and the third follows when the guests are free again.
    CHECK(game.Generator.DispatchCount == 0);
    game.Run(1.5);
    CHECK(game.Generator.DispatchCount == 2);
    game.Serve();
    game.Serve();
    CHECK(game.RunUntil([&] { return game.Generator.DispatchCount == 3; }, 10));
}

TEST_CASE("an order that a guest no longer takes stays in the pool, and holds nothing up") {
    Ordering game({2}, 0, 30);
    game.Run(0.1);
    // The first order is out after 0.1 seconds, so the guest still in the InRoom state is the one
    // whom the second would go to.
    Ref<Guest> second = game.FindGuest(GuestServiceState::InRoom);
    second->CallRoomServiceAble = false;
    game.Run(1);
    CHECK(game.Generator.DispatchCount == 1);
    // One of six has been handed out. The refused order must count among the five left, or it
    // would be lost.
    CHECK(game.Generator.GetRemainRoomServicesCount() == 5);
    second->CallRoomServiceAble = true;
    game.Serve();
    CHECK(game.RunUntil([&] { return game.Generator.DispatchCount == 2; }, 5));
}

TEST_CASE("nothing is ordered three times in a row while something else is left") {
    TestGame game;
    auto& generator = RoomServiceGenerator::Instance();
    for (int round = 0; round < 50; ++round) {
        generator.ResetGenerator();
        generator.SetAllRoomServices({5, 5, 5, 5, 5, 5, 7, 7});
        Ints drawn;
        // Stops after six draws, or once both sevens are drawn: from then on only fives are left
        // and repeats are allowed. So 5 5 7 5 5 7 is fine, and 5 5 5 is not.
        for (int sevens = 0; drawn.size() < 6 && sevens < 2; sevens = int(std::ranges::count(drawn, 7)))
            drawn.push_back(generator.GetNoRepeatRoomService(2));
        CAPTURE(round);
        REQUIRE(std::ranges::search_n(drawn, 3, 5).empty());
    }
}

// --- Marks of live events, and the love bar -------------------------------------------------------------------------

namespace {

// A live event that asks for a given number of marks and notes how many were served when the level
// ended in success. Paid starts at -1, so that an event which heard nothing differs from one that
// earned 0.
struct Marker : OrderAttrBase {
    explicit Marker(OrderAttrType kind, int marks = 0) : Kind(kind), Marks(marks) {}
    OrderAttrType Type() const override { return Kind; }
    void OnLevelStart(int levelId) override {
        OrderAttrBase::OnLevelStart(levelId);
        // Set after the base call, so that the count for this level stands whatever the base does
        // with it.
        CountRemain = Marks;
    }
    void OnLevelEnd(bool success) override { Paid = success ? CountFinished : 0; }

    OrderAttrType Kind;
    int Marks, Paid = -1;
};

}  // namespace

TEST_CASE("live events get all their marks onto a level's orders, and hear of those that are served") {
    TestLevel game(11003);
    // Events must be registered before a level starts, because OnLevelStart is where they name
    // their marks.
    game.Quit();
    auto& manager = OrderAttrManager::Instance();
    // Of kinds that no event of the game has taken.
    Marker eggs(OrderAttrType::Easter, 3), petals(OrderAttrType::Sakura, 7), twin(OrderAttrType::Sakura, 1);
    game.ExpectError("order of type:Sakura repeated");
    for (Marker* marker : {&eggs, &petals, &twin}) manager.RegisterOrderEntity(*marker);

    game.Enter(11003);
    CHECK(manager.GetOrderCountRemain(OrderAttrType::Sakura) == 7);
    CHECK(manager.GetOrderCountRemain(OrderAttrType::Summer) == 0);
    REQUIRE(Player(game).Play());
    // The level tells its events about the end some time after the last guest, so wait until Paid
    // leaves -1.
    REQUIRE(game.RunUntil([&] { return eggs.Paid >= 0; }));
    CHECK(eggs.Paid == 3);
    CHECK(petals.Paid == 7);
    // The second event of a kind is turned away at registration and hears neither start nor end.
    CHECK(twin.Paid == -1);
}

TEST_CASE("love fills its bar, and each award that it passes is paid once") {
    TestLevel game(11003, {.Change = [](HotelLevelConfig& level) {
                       // The values are steps, not totals: awards stand at 10, 30 and 60. The 35
                       // sent below passes the first two, which are worth 50 + 3 = 53, and fills
                       // 35 of 60.
                       level.LoveProcessValue = {10, 20, 30};
                       level.LoveProcessReward = {50, 3, 120};
                   }});
    auto bar =
        UILoveProgressbarController::Create(*HotelGameUIController::Get()->Host().FindDeep("LoveProgressbarRoot"));
    REQUIRE(bar);
    CommonEvent::DispatchEvent(EventEnum::ADD_LOVE_VALUE, 35);
    game.Run(1.7);
    CHECK_FALSE(bar->AwardDatas[0].IsGet);
    game.Run(0.4);
    CHECK(bar->ProgressSlider->Value() == doctest::Approx(35.0 / 60));
    CHECK(game.Level().Money == 0);  // until the icons have landed
    game.Run(1);
    CHECK(game.Level().Money == 53);
    CHECK(game.Find("Line02/Fill"));
    CHECK_FALSE(game.Find("Line03/Fill"));

    // Two additions in quick succession bring the total to 95, past the end of the bar. The third
    // award is paid once, 53 + 120 = 173, and the first two are not paid again.
    bar->AddLoveValue(30);
    bar->AddLoveValue(30);
    game.Run(3);
    CHECK(game.Level().Money == 173);
}
