#include "config/ConfigText.h"
#include "events/giftdrop/GiftDropGame.h"
#include "level/hotels/ShippedHotels.h"
#include "level/themes/figures/RandomGiftComponent.h"

using namespace TestGiftDrop;

// A letter a level: Santa, Bonus time, or - for neither.
static std::string VisitsOf(int levels) {
    std::string visits;
    Model& carnival = Model::Instance();
    for (int i = 0; i < levels; ++i) {
        carnival.OnLevelStart(TestEvents::FirstLevel());
        visits += !carnival.IsSantaActive ? '-' : carnival.IsBonusTime() ? 'B' : 'S';
    }
    return visits;
}

static Ref<RandomGiftComponent> GiftOnFloor() {
    for (auto& thing : TestLevel::Map().RandomGiftsInMap) {
        if (auto gift = thing->As<RandomGiftComponent>(); gift->IsEnable) return gift;
    }
    return nullptr;
}

TEST_CASE("Santa is guaranteed, withheld and forced as the last fitting rule says") {
    GiftDropGame game;
    CHECK(game.Record().GuideLeftTimes == 2);
    Model::GetConfig()->LevelBounusTimePercentage = 0;
    Model::GetConfig()->LevelContinuousNoBounusTime = 4;
    const struct {
        int Guaranteed, Wins, Percent, MostWithout, MostWith;
        const char* Visits;
    } cases[] = {{2, 50, 100, 0, 9, "SS------"},  // no rule fits
                 {0, 5, 0, 1, 9, "--------"},
                 {0, 5, 100, 9, 2, "SS-SS-BS"},
                 {3, 5, 100, 9, 2, "SSS-SB-S"},
                 {0, 5, 1, 0, 1, "S-S-S-S-"}};
    for (auto [guaranteed, wins, percent, mostWithout, mostWith, visits] : cases) {
        using Rule = ChristmasCarnival::Config::SantaClausShow;
        Model::Tables().SantaClausShowList = {Row(Rule{1, {0, 9}, 100, {1, 1}, {1, 1}, 0, 99}),
                                              Row(Rule{2, {5, 5}, percent, {3, 5}, {9}, mostWithout, mostWith})};
        auto& record = game.Record();
        record.LevelContinuousSanta = record.LevelContinuousNoSanta = record.LevelContinuousNoBounusTime = 0;
        record.GuideLeftTimes = guaranteed;
        record.LevelSuccSingleDay = wins;
        CHECK(VisitsOf(8) == visits);
    }

    std::set<int> gifts;
    for (int i = 0; i < 100; ++i) {
        if (VisitsOf(1) != "-") gifts.insert(game.Carnival().GiftNumber());
    }
    CHECK(gifts == std::set{3, 4, 5});

    game.Carnival().Forced.Santa = true;
    CHECK(VisitsOf(2).find('-') == std::string::npos);
    game.ToRewardTime();
    CHECK(VisitsOf(1) == "-");
}

TEST_CASE("a gift that Santa drops is warned of, lost with the level, and paid once with a win") {
    using namespace EventLevels;
    GiftDropGame game;
    game.Give(Stocking, 7);
    auto pickUpGift = [&] {
        Enter(game);
        REQUIRE(game.RunUntil([] { return bool(GiftOnFloor()); }, 30));
        game.Picture("level");
        GiftOnFloor()->OnBtnClick(true);
        REQUIRE(game.RunUntil([] { return !ChristmasCarnival::PickedGifts().empty(); }, 6));
    };

    pickUpGift();
    AskToQuit(game);
    game.Run(0.8);
    CHECK(game.Text("Items/Item/Number") == "x1");
    game.Picture("warning");
    game.Click("BottomGroup/Continue");
    game.Run(0.5);
    CHECK_FALSE(Level().IsPause);
    Lose(game);
    GoHome(game);
    CHECK(Owned(Stocking) == 7);
    CHECK_FALSE(game.Carnival().AutoOpen());

    pickUpGift();
    Win(game);
    CHECK(Owned(Stocking) == 8);
    REQUIRE(game.RunUntil([&] { return bool(game.Find("UISchedule")); }));
    CHECK(game.Text("UISchedule/Root/Text") == "x7");
    CHECK(game.RunUntil([&] { return game.Text("UISchedule/Root/Text") == "x8"; }, 3));
    game.Picture("result");
    CHECK(game.Record().LevelSuccSingleDay == 1);
    GoHome(game);
    REQUIRE(game.RunUntil([] { return bool(UIMain::Get()); }));
    game.Click("ButtonGroup/CloseButton");
    CHECK_FALSE(game.RunUntil([] { return bool(UIMain::Get()); }, 2));
    CHECK_FALSE(game.Carnival().AutoOpen());
    game.PassDays(1);
    CHECK((UIMain::Get() || game.Carnival().AutoOpen()));
    CHECK(Owned(Stocking) == 8);
}

TEST_CASE("in each hotel Santa crosses the whole picture, and the waiter reaches wherever a gift may land") {
    for (const ShippedHotel& hotel : ShippedHotels) {
        CAPTURE(hotel.MapId);
        TestLevel game(hotel.LevelId(2), {.Change = [](HotelLevelConfig& level) { level.FailType = {}; }});
        if (hotel.IsOfEvent()) continue;
        Model::Tables().InitConfig();
        auto map = Model::Instance().GetLevelDataByMapId(hotel.MapId);
        REQUIRE(map);
        for (int point : map->EnterPathLeft) CHECK(game.Map().GetPointPosById(point).X < -1000);
        for (int point : map->EnterPathRight) CHECK(game.Map().GetPointPosById(point).X > 1000);
        for (int point : map->Path) {
            CAPTURE(point);
            auto gift = RandomGiftComponent::Create({Stocking, point, 0, 99, "UI/EventXmas2022/UIXmasMapRandomGift"});
            gift->SetEnable(true);
            gift->CheckWaiterPoint();
            if (!gift->IsPickuped) gift->OnBtnClick(true);
            CHECK(game.RunUntil([&] { return !gift; }, 8));
        }
        CHECK(game.Level().PickupedGiftsDataInLevel[Stocking] == int(map->Path.size()));
    }
}

TEST_CASE("a carnival whose prices don't fit is refused") {
    GiftDropGame game;
    const std::pair<std::string, const char*> faults[] = {
        {"[20, 2]", "[20]"},
        {"[160, 601]", "[160, 7]"},
        {Format("[{0}]", game.Carnival().GetConfig()->OpenTypeParam[0]), "[]"}};
    for (const auto& [from, to] : faults) {
        Model& carnival = game.Carnival();
        Activity::Record run{carnival.ActivityId(), carnival.ActivityType(), carnival.StartTime(), carnival.EndTime()};
        run.ConfigJson = LoadText(Model::Tables().Path);
        run.ConfigJson.replace(run.ConfigJson.find(from), from.size(), to);
        CHECK_THROWS_WITH(carnival.InitFromServerData(run), doctest::Contains("don't fit"));
    }
}
