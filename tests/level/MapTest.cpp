#include "config/home_tables/DataVisiter.h"
#include "engine/content/Content.h"
#include "engine/content/Template.h"
#include "engine/draw/Screen.h"
#include "level/TestLevel.h"
#include "level/layout/MapCheck.h"
#include "level/map/HotelMapResController.h"
#include "level/map/MapTransformsController.h"
#include "level/paths/HotelQueuePointManager.h"
#include "level/rooms/RoomComponent.h"
#include "meta/rooms/Room.h"
#include "meta/rooms/RoomManager.h"
#include "meta/rooms/RoomNode.h"
#include "player/upgrades/HotelUpgradeModel.h"
#include "ui/figures/OssaController.h"

namespace {
constexpr int InnCoffeeArea = 3, InnCoffeeTool = 102, InnTowelArea = 4, InnFirstRoomArea = 7;

Vec2 OnScreen(const Node& node, Vec2 local = {}) { return node.GetAbove<Canvas>()->LocalToScreen(node, local); }

// The inn's template with one place written otherwise.
TemplatePtr InnWith(std::string_view written, std::string_view instead) {
    std::string text = Content::Instance().Text("UI/TarvikMaps/Map11/Map11.xml");
    size_t place = text.find(written);
    REQUIRE(place != text.npos);
    return Template::Parse(text.replace(place, written.size(), instead), "inn");
}

// Notes the taps that reach it.
struct TapCounter : BaseComponent {
    bool ClaimsTaps = false, KnowsDoubleTaps = false;
    std::string Taps;

    bool OnBtnClick(bool) override { return Taps += '1', true; }
    bool OnDoubleClick(bool) override { return Taps += '2', true; }
    bool Precheck_OnBtnClick() const override { return ClaimsTaps; }
    bool Precheck_OnDoubleClick() const override { return KnowsDoubleTaps; }
    void Reset() override {}
    void Pause() override {}
    void Resume() override {}
    void Tick(float) override {}
    bool IsIdle() const override { return true; }
    bool IsWork() const override { return false; }
};
}  // namespace

TEST_CASE("on a screen of any shape the hotel fills it, and every facility can be seen and tapped") {
    TestLevel game;
    HotelMapBaseController& map = game.Map();
    for (Vec2 size : {Vec2{1024, 768}, Vec2{1680, 720}, Vec2{1334, 750}}) {
        CAPTURE(size.X);
        Screen::Instance().Width = int(size.X);
        Screen::Instance().Height = int(size.Y);
        game.Frames(3);
        Rect screen{0, 0, size.X, size.Y};
        Vec2 low = OnScreen(map.Host(), map.Host().Area().Min()), high = OnScreen(map.Host(), map.Host().Area().Max());
        CHECK((low.X < 1 && low.Y < 1 && high.X > size.X - 1 && high.Y > size.Y - 1));
        for (auto& facility : map.HotelComponents) {
            Node& area = *facility->ResponseArea;
            CAPTURE(area.Name);
            CHECK((screen.Contains(OnScreen(area, area.Area().Min())) &&
                   screen.Contains(OnScreen(area, area.Area().Max()))));
            auto& counter = area.Add<TapCounter>();
            map.BindResponseArea(area.Name, counter, 0);
            game.TapAt(OnScreen(area));
            CHECK(counter.Taps == "1");
        }
    }
}

TEST_CASE("a tap goes to the nearest facility, unless one claims it; taps that are off or paused go nowhere") {
    TestLevel game;
    HotelMapBaseController& map = game.Map();
    auto &left = map.Host().Add<TapCounter>(), &right = map.Host().Add<TapCounter>();
    Node &leftArea = *map.BindResponseArea("Room1", left, 0), &rightArea = *map.BindResponseArea("Room2", right, 0);
    rightArea.SetLocalPosition(leftArea.LocalPosition() + Vec3(60, 0));
    auto tap = [&](float across, double pause = 0.5) {
        game.Run(pause);
        game.TapAt(OnScreen(leftArea, {across, 0}));
        return std::exchange(left.Taps, "") + '|' + std::exchange(right.Taps, "");
    };

    CHECK(tap(20) == "1|");
    CHECK(tap(40) == "|1");
    CHECK(tap(40, 0.1) == "|1");
    right.KnowsDoubleTaps = true;
    CHECK(tap(40, 0.1) == "|2");
    CHECK(tap(40, 0.1) == "|1");
    CHECK(tap(40) == "|1");
    right.ClaimsTaps = true;
    CHECK(tap(0) == "|1");

    map.SetAllowClickDesk(false);
    CHECK(tap(0) == "|");
    map.CheckClickEvent(leftArea.LocalPosition().Flat(), true);
    CHECK(std::exchange(right.Taps, "") == "1");

    map.ResetByGame();
    map.Pause();
    Vec3 boat = map.Host().Find("Scenery/Boat")->LocalPosition();
    CHECK(tap(0) == "|");
    CHECK(map.Host().Find("Scenery/Boat")->LocalPosition() == boat);
    map.Resume();
    CHECK(tap(0) == "|1");
    CHECK(map.Host().Find("Scenery/Boat")->LocalPosition() != boat);

    map.ResetResponseAreaPosition(rightArea.Name, leftArea.Position(), {0, -300});
    CHECK(tap(0) == "1|");
}

TEST_CASE("a line closes up behind who leaves it, passing over who is done, and a full one shares its last place") {
    constexpr auto Desk = MapPointQueueType::ReceptionCheckQueue;
    TestLevel game;
    game.Level().PauseTime();
    auto& lines = HotelQueuePointManager::Instance();
    size_t places = lines.GetPointQueue(Desk).size();
    std::vector<Ref<Guest>> guests;
    for (size_t i = 0; i <= places; ++i) {
        guests.push_back(
            game.Map().CreateGuest(int(i) + 1, Row(HotelTimelineConfig{.PatiencePhase = 3, .GroupId = 1}), false));
        game.Run(1);
    }
    game.Run(4);
    auto order = [&] {
        std::vector<int> indices;
        for (auto& guest : guests) indices.push_back(lines.GetIndexInQueue(Desk, guest));
        return indices;
    };
    REQUIRE(order() == std::vector{0, 1, 2, 3, 4, 5, 6, 6});
    CHECK(!guests[7]->StandsOn(guests[6]->CurrentPoint));  // the one too many stays a step behind

    guests[1]->Status = GuestServiceState::DoneCheckIn;
    CHECK(lines.RemoveGuestFromAllQueue(guests[0]));
    CHECK(order() == std::vector{-1, 1, 0, 2, 3, 4, 5, 6});
    CHECK(guests[0]->InQueueTypeNow == MapPointQueueType::None);
    CHECK(!lines.RemoveGuestFromAllQueue(guests[0]));
    game.Run(2);
    for (size_t i = 2; i < guests.size(); ++i) {
        int place = lines.GetPointOfGuest(Desk, guests[i])->PointId;
        CHECK(guests[i]->CurrentPoint == place);
        CHECK(guests[i]->StandsOn(place));
        CHECK(!guests[i]->ossaController->IsOrientationLeft());  // towards the desk
    }

    game.Quit();
    CHECK(game.Map().AllGuestsInMap.empty());
    CHECK(!lines.ExistGuestInQueue(Desk));
}

TEST_CASE("only open rooms count, are dirtied and give work; a guest can begin in one") {
    TestLevel game;
    HotelMapBaseController& map = game.Map();
    CHECK(map.GetAllRooms().size() == 5);
    CHECK(map.FreeRoomNow() == 3);
    HotelTimelineConfig resident{.RoomStayTime = 99, .PatiencePhase = 3, .GroupId = 1, .BornType = InnFirstRoomArea};
    auto guest = map.CreateGuest(7, Row(resident), false);
    CHECK(guest->Status == GuestServiceState::InRoom);
    CHECK(map.FreeRoomNow() == 2);

    game.ExpectError("重复ID");
    CHECK(map.CreateGuest(7, Row(HotelTimelineConfig{.PatiencePhase = 3, .GroupId = 1}), false)->ID != 7);
    CHECK(map.GetGuestByID(7) == guest);

    ClientMgr::Instance().IsLevelOrderAccelerate = false;
    CHECK(!map.IsHaveNothingToDo());
    ClientMgr::Instance().IsLevelOrderAccelerate = true;
    CHECK(map.IsHaveNothingToDo());
    map.AllRoomDirty();
    CHECK(map.GetCanCleanRoomNum() == 2);
    CHECK(!map.IsHaveNothingToDo());
    map.FinishALL();
    CHECK(map.FreeRoomNow() == 2);
}

TEST_CASE("upgrades and new facilities show themselves before the level begins") {
    auto buy = [](HotelLevelConfig&) {
        ClientMgr::Instance().UpgradeModel->GetUpgradeItemByID(InnCoffeeTool)->UpgradeNow();
    };
    TestLevel game(11001, {.Change = buy, .IsRunning = false});
    auto coffee = game.Map().GetComponentByAreaID(InnCoffeeArea);
    REQUIRE(game.RunUntil([&] { return bool(game.Window(UINameConst::LevelDeliveryUI)); }));
    CHECK(coffee->Level() == 0);
    REQUIRE(game.RunUntil([&] { return game.Level().IsStart; }));
    CHECK(coffee->Level() == 1);
    CHECK(coffee->Host().Find("Level1")->IsActive());
    CHECK(!coffee->Host().Find("upgradeVfx"));
    CHECK(game.Map().WaitShowUpgradeIds.empty());

    auto towels = game.Map().GetComponentByAreaID(InnTowelArea);
    CHECK(towels->Host().Find("Lock")->IsActive());
    ClientMgr::Instance().PassLevel();
    game.Frames(3);
    bool isOver = false;
    SUBCASE("as a step of the start") {
        game.Map().TryShowComponentUnlockAndUpgradeAnima([&] { isOver = true; });
        REQUIRE(game.RunUntil([&] { return isOver; }, 3));
    }
    SUBCASE("by themselves") {
        game.Map().ShowComponetUnlockAnim();
        game.Run(3);
    }
    CHECK(game.Map().WaitShowUnlockIds.empty());
    CHECK(towels->IsUnlock());
    CHECK(!towels->Host().Find("Lock")->IsActive());
}

TEST_CASE("a hotel looks old until the right piece of furniture stands at home, and is renewed once") {
    TestLevel game;
    auto isOldAfter = [&](double seconds) {
        game.Run(seconds);
        return game.Map().Host().Find("OldLook")->IsOn();
    };
    for (int mapId : {11, 12, 13}) {
        CAPTURE(mapId);
        const int place = WorldConfigModel::GetConfigMap(mapId)->UnlockBgNode, levelId = mapId * 1000 + 2;
        const int room = DataVisiter::Instance().GetNodeConfigById(place)->Nod_Room_ID;
        game.Quit();
        game.Enter(levelId);
        CHECK(isOldAfter(4));
        game.Quit();
        Gameplay::RoomManager::Instance().GetRoom(room)->Data().SetNodeStatus(place, RoomNode::Own);
        game.Enter(levelId, {.IsRunning = false});
        CHECK(isOldAfter(1));
        CHECK_FALSE(isOldAfter(8));
        game.Quit();
        game.Enter(levelId, {.IsRunning = false});
        CHECK_FALSE(isOldAfter(1));
    }
}

TEST_CASE(
    "ladders change only where a level differs from the one before; trays follow their riders and are used again") {
    TestLevel game;
    HotelMapBaseController& map = game.Map();
    Node& stage = map.Host().AddChild("Stage");
    for (int i = 0; i < 2; ++i) {
        Node& ladder = map.Host().AddChild("Ladder");
        ladder.Add<FigureGraphic>().SetFigure(
            ParseFigure("bone body - 0 0\nanimation appear 1s\nanimation disappear 1s"));
        ladder.Add<OssaController>();
        map.MapResController->MagicLadders.push_back(ladder);
    }
    auto change = [&](const std::vector<int>& broken) {
        MagicLadderChanges changes = map.GetMagicLaddersChangeList(broken);
        map.ChangeMagicLadders(changes);
        game.Run(1.5);
        return std::pair<int, int>(changes.Disappear.size(), changes.Appear.size());
    };
    CHECK(change({0}) == std::pair(1, 0));
    CHECK(change({0}) == std::pair(0, 0));
    CHECK(change({1, 5}) == std::pair(1, 1));

    map.MapResController->SeaPipelinePaths = {{1, 2}, {3, 4}};
    auto& trays = map.Host().Add<MapTransformsController>();
    trays.Init({stage.AddChild("Down"), stage.AddChild("Up")});
    Node &first = map.Host().AddChild("First"), &second = map.Host().AddChild("Second");
    trays.SetTray(first, 2, 1);
    CHECK(stage.ChildCount() == 2);
    trays.SetTray(first, 1, 2);
    first.SetLocalPosition({50, -120});
    game.Frames(1);
    CHECK(Distance(stage.Child(2).LocalPosition(), Vec3(0, -120)) < 0.1f);
    trays.ReleaseTray(first, 2);
    CHECK(stage.Child(2).Position().Y > 99);
    trays.SetTray(second, 1, 2);
    CHECK(stage.ChildCount() == 3);
    trays.SetTray(first, 1, 2);
    CHECK(stage.ChildCount() == 4);
}

TEST_CASE("the check of a hotel names what doesn't fit") {
    using Tables = MapConfigSet;
    struct {
        const char *Fault, *Written = "<Path>", *Instead = "<Path>";
        void (*Change)(Tables&) = [](Tables&) {};
    } cases[] = {
        {""},
        {"no point has the key GuestExit", R"(key="GuestExit")", ""},
        {"a guest can't get from point 31 to 40", R"(oneway="46")", ""},
        {"responsearea[1].HungNode: there is no Hotel/Trolley", "<Trolley", "<Cart"},
        {"Room1 has no look for level 2", "<Room1", R"(<Room1 levels="2")"},
        {"CoffeeBar has no room for the 1 items", R"(Counter" sprites="coffee)", R"(Facility" sprites="coffee)"},
        {"level[1].BreakPathIds: a guest can't get from point 40 to 7", "hotel=", R"(passages="7 21  7 2" hotel=)",
         [](Tables& tables) { tables.HotelConfigsLevel[1]->BreakPathIds = {0, 1}; }},
        {.Fault = "responsearea[0]: there is no point 99",
         .Change = [](Tables& tables) { tables.ResponseAreaConfigs[0]->PathNode = 99; }},
        {.Fault = "level[0].RoomServiceItems: nothing makes 204 yet",
         .Change = [](Tables& tables) { tables.HotelConfigsLevel[0]->RoomServiceItems = {204}; }},
        {.Fault = "level[1].SlotCount: no Slot is open yet",
         .Change = [](Tables& tables) { tables.HotelConfigsLevel[1]->SlotCount = {0, 2}; }},
        {.Fault = "level[2].GeneratorCount: not as many orders",
         .Change = [](Tables& tables) { ++tables.HotelConfigsLevel[2]->GeneratorCount[0]; }},
    };
    TestGame game;
    auto& tables = HotelConfigManager::Instance();
    for (auto& one : cases) {
        REQUIRE(tables.InitMapConfigs(11));
        one.Change(tables);
        auto faults = FindMapFaults(*InnWith(one.Written, one.Instead)->Make(), tables);
        std::string first = faults.empty() ? "" : faults[0];
        INFO(first);
        CHECK((first.starts_with(one.Fault) && first.empty() == !*one.Fault));
    }
}
