// Every season pass, from the list of activities to its last reward.
#include <set>

#include "LongRun.h"
#include "TestOffers.h"
#include "config/ConfigText.h"
#include "engine/data/Json.h"
#include "engine/ui/Canvas.h"
#include "events/EventLevels.h"
#include "events/TestEvents.h"
#include "events/passes/PassReports.h"
#include "events/passes/home/RoomPassGame.h"
#include "events/passes/rank/PassBoard.h"
#include "events/passes/views/UIMain.h"
#include "guide/HotelWorldGuideManager.h"
#include "player/fashion/HotelFashionModel.h"
#include "ui/window/UIRoot.h"

namespace {

using BattlePass::BpStatus;
using BattlePass::RouteStatus;
using Passes::UIMain;

// In what the passes with tasks differ, as a player and analytics see it.
enum Trait {
    Board = 1 << 0,
    Counters = 1 << 1,   // coins and diamonds on the track, which stays in sight while it pays; analytics hear its type
    Pops = 1 << 2,       // the main window comes by itself for a finished task
    QuickHelp = 1 << 3,  // closes at once
    NamedTap = 1 << 4,   // analytics hear whose button it was
    Countdown = 1 << 5,  // in the notice
    TaskGrades = 1 << 6,  // analytics hear of the rank at a level that tasks have brought
    Newest = Board | Counters | Pops | QuickHelp | NamedTap | Countdown | TaskGrades,
};

struct ExpectedPass {
    std::string Name, Title;
    int Traits;
    int Portrait, Frame;
    bool IsSample = false;  // played by every run of the tests
};

// clang-format off
const ExpectedPass TaskPasses[] = {
    {"BPFarm2022",        "Harvest Days",      0,                                              6101, 6201, true},
    {"BPCamp2022",        "Campfire Nights",   Pops,                                           6102, 6202},
    {"BPForest2022",      "Enchanted Forest",  Pops,                                           6103, 6203},
    {"BPParis2022",       "Bonjour, Paris!",   Board | Pops,                                   6104, 6204, true},
    {"BPCircus2022",      "Under the Big Top", Board | Pops | Counters,                        6105, 6205},
    {"BPHalloween2022",   "Pumpkin Night",     Board | Pops | Counters | QuickHelp,            6106, 6206},
    {"BPAnimal2022",      "Safari Friends",    Board | Pops | Counters | QuickHelp | NamedTap, 6107, 6207},
    {"BPChristmas2022",   "Christmas Lights",  Newest,                                         6111, 6211},
    {"BPFashionprom2023", "Fashion Ball",      Newest,                                         6108, 6208},
    {"BPSuperBowl2023",   "Football Fever",    Newest,                                         6109, 6209, true},
    {"BPSpringStage2023", "Spring Stage",      Newest,                                         6110, 6210},
};
// clang-format on

// One run of a pass with tasks. Its steps are played in their order.
class TaskPassRun : public TestEvents {
public:
    TaskPassRun(const ExpectedPass& expected, PassReports& reports)
        : TestEvents({.Types = {PassDescriptor::Of(expected.Name).ActivityType}, .Game = reports.Start()}),
          _expected(expected),
          _reports(reports) {}

    void FollowTheGuides() {
        auto& guides = HotelWorldGuideManager::Instance();
        REQUIRE(RunUntil([&] { return Shows("UINotice"); }));
        Run(1);
        CHECK(Text("UINotice/Root/Title") == _expected.Title);
        CHECK(bool(Find("UINotice/Root/Timer")) == Has(Countdown));
        Look("notice");
        guides.OpenGuide = true;
        Tap(*Find("Root/ConfirmButton"));
        Run(1.5);
        REQUIRE(Main());
        Look("welcome");
        int steps = 0;
        for (; guides.IsRunning() && steps < 20; ++steps) {
            Tap(*Main()->GetTabRT(UIMain::Tab::BattlePass));
            Run(1.5);
        }
        CHECK(steps == (Has(Board) ? 10 : 9));
        guides.OpenGuide = false;
        CloseMain();
    }

    void LookAround() {
        _reports.AllAfter(*this);
        Look("home");
        OpenMain();
        Look("main");
        CHECK(bool(Find("Rank/Icon")) == Has(Board));
        CHECK(bool(Find("Content/BPComExp")) != Has(Counters));
        CHECK(_reports.AllAfter(*this) == PassReports::Lines{Format("BattlepassClickEntrance {0} ", TypeIf(NamedTap)),
                                                             Format("BattlepassShowMainui {0} ", TypeIf(Counters))});
        Click("Content/HelpButton");
        Click("UIHelp/Shade");
        Frames(1);
        CHECK(Shows("UIHelp") != Has(QuickHelp));
        REQUIRE(RunUntil([&] { return !Shows("UIHelp"); }, 2));

        int coins = TestOffers::Owned(Coins);
        Tap(Reward(1, BpStatus::Normal));
        Run(0.2);
        CHECK(IsMainSeen() == Has(Counters));
        Look("paying");
        Settle();
        CHECK(IsMainSeen());
        CHECK(TestOffers::Owned(Coins) == coins + BP().GetConfigRoute(1)->ItemCountFree);
        Click("TabGroup/Button2");
        Settle();
        Look("tasks");
        CloseMain();
    }

    void WinALevelThatFinishesATask() {
        auto& tasks = Pass().BT;
        tasks.GetTaskData(WinLevels, false)->CurValue = tasks.GetTaskValueTarget(WinLevels) - 1;
        EventLevels::Enter(*this);
        EventLevels::Win(*this);
        EventLevels::GoHome(*this);
        CHECK(RunUntil([&] { return bool(Main()); }, 3) == Has(Pops));
        if (!Main()) OpenMain();
        REQUIRE(RunUntil([&] { return BP().GetCurrentLevel(true) > 0; }, 40));
        Settle();
        auto isGrade = [](const std::string& line) { return line.starts_with("ActivityGrade"); };
        CHECK(std::ranges::any_of(_reports.After(*this), isGrade) == Has(TaskGrades));
    }

    void BuyTheGoldenPass() {
        CHECK(BP().GetRouteStatus(1, BpStatus::Golden) == RouteStatus::Locked);
        Click("Content/BPComBuyGolden");
        Run(0.6);
        Look("shop");
        Click("Bundle1/Button");
        Pay(*this);
        Settle();
        CHECK(BP().GetRouteStatus(1, BpStatus::Golden) == RouteStatus::Available);
    }

    void QuitAndComeBack() {
        int level = BP().GetCurrentLevel(), rewards = BP().CountAvailable();
        Restart();
        FetchList();
        CHECK(BP().IsGolden());
        CHECK(BP().GetCurrentLevel() == level);
        CHECK(BP().CountAvailable() == rewards);
    }

    void FinishTheTasksOfEachDay() {
        auto& tasks = Pass().BT;
        for (int day = 2; day <= 5; ++day) {
            PassDays(1);
            for (int round = 0; round < 3 && BP().GetCurrentLevel() < BP().LevelMax(); ++round) {
                REQUIRE(tasks.Debug_AddProgress("9999") == "ok");
                tasks.ApplyUpdate(tasks.GetUpdateInfo());
            }
        }
        REQUIRE(BP().GetCurrentLevel() >= BP().LevelMax());
        tasks.UpdateSnapshot();
        BP().LevelViewed();
    }

    // The last one by a tap, and only in the time of rewards.
    void ClaimAllRewards() {
        const int last = BP().GetConfigLevel(BP().LevelMax())->Id;
        CHECK(TestOffers::Owned(_expected.Portrait) + TestOffers::Owned(_expected.Frame) == 0);
        for (int route = 1; route <= last + 1; ++route) {
            BP().Claim(route, BpStatus::Normal);
            if (route != last) BP().Claim(route, BpStatus::Golden);
        }
        CHECK(TestOffers::Owned(_expected.Portrait) == 1);
        CHECK(TestOffers::Owned(_expected.Frame) == 1);
        ToRewardTime();
        UIManager::Instance().CloseAllOpenWindows(true);
        UIManager::Instance().CloseWindow(Pass().Descriptor.Path("UINotice"), true);
        OpenMain();
        Run(1);
        Look("end");
        Tap(Reward(last, BpStatus::Golden));
        Run(2);
        Look("outfit");
        Click("UIPurchaseFashion/Root/CloseButton");
        Settle();
        CHECK(IsMainSeen());
        CHECK(BP().CountAvailable() == 0);
        CHECK(HotelFashionModel::Instance().OwnFashionsCount() == _outfitsAtFirst + 2);
    }

    void TakeThePrizeOfTheRank() {
        if (!Has(Board)) return;
        int diamonds = TestOffers::Diamonds();
        Click("Rank/Icon");
        REQUIRE(RunUntil([] { return bool(Window(UINameConst::GiftBagWindow)); }));
        TestOffers::CloseChest(*this);
        int prize = Pass().Board().GetRankRewardInfo(Pass().Board().GetUserRank())->RewardCounts.front();
        CHECK(TestOffers::Diamonds() == diamonds + prize);
        CHECK(Pass().Board().GainRankReward().empty());
        Settle();
        Click("UIRank/Root/HelpButton");
        Run(0.6);
        Look("rank");
        CHECK(Shows("UIRankHelp") == Has(Counters));
    }

    void SeeItEnd() {
        ToEnd();
        Run(1);
        for (const char* window : {"UIMain", "UIRank", "UIRankHelp"}) CHECK_FALSE(Shows(window));
        CHECK_FALSE(Pass().EntranceNode());
        CHECK(UIMask::MaskCount() == 0);
    }

private:
    static constexpr int Coins = 102, WinLevels = 31;

    bool Has(Trait trait) const { return _expected.Traits & trait; }
    std::string TypeIf(Trait trait) const { return Has(trait) ? Pass().ActivityType() : ""; }
    Passes::TaskPass& Pass() const { return static_cast<Passes::TaskPass&>(Event()); }
    BattlePass::BattlePassModel& BP() const { return Pass().BP; }
    Ref<UIMain> Main() const { return UIMain::Get(Pass()); }
    bool IsMainSeen() const { return Main()->Host().GetOrAdd<CanvasGroup>().Alpha > 0; }
    bool Shows(const char* window) const { return bool(Window(Pass().Descriptor.Path(window))); }
    void Look(const char* what) { TestOffers::Picture(*this, Format("{0}_{1}", _expected.Name, what)); }

    Node& Reward(int route, BpStatus track) const {
        auto cell = Main()->Host().GetAll<VariVovir::TableView>().at(0)->GetCell(route);
        REQUIRE(cell);
        return *cell->Host().Find(BattlePass::BPCellLevel::PathOf(track));
    }

    void Settle() {
        for (int round = 0; round < 2; ++round) {  // one showing may lead to another
            Run(0.4);
            REQUIRE(RunUntil([] { return UIMask::MaskCount() == 0; }, 40));
        }
    }

    void OpenMain() {
        EventLevels::ClickEntrance(*this, Pass().EntranceNode()->Name);
        Settle();
        REQUIRE(Main());
    }

    void CloseMain() {
        Click("BGGroup/CloseButton");
        REQUIRE(RunUntil([&] { return !Main(); }));
    }

    const ExpectedPass& _expected;
    PassReports& _reports;
    const int _outfitsAtFirst = HotelFashionModel::Instance().OwnFashionsCount();
};

// One run of a pass with rooms. Its steps are played in their order.
class RoomPassRun : public RoomPassGame {
public:
    using RoomPassGame::RoomPassGame;

    void FurnishOnePlace() {
        constexpr int tokensForAll = 160;
        GoIn();
        Own(tokensForAll, 0);
        PayFor(NextPlace());
        Choose(0);
        CHECK(Pass().BP.GetCurrentLevel() == 1);
    }

    void BuyTheGoldenPass() {
        if (!Shows("UIMain")) Click("BattlePassButton");
        Click("Content/BPComBuyGolden");
        Click("Bundle1/Button");
        Pay(*this);
        Run(4);
    }

    void QuitAndComeBack() {
        int tokens = Pass().Tokens();
        Restart();
        FetchList();
        CHECK(Pass().BP.IsGolden());
        CHECK(Pass().BP.GetCurrentLevel() == 1);
        CHECK(Pass().Tokens() == tokens);
        EventLevels::ClickEntrance(*this, Pass().EntranceNode()->Name);
        AwaitRoom(Pass().RoomList().front());
        CHECK(TestRoom::Shown().OwnNodeCount() == 1);
    }

    void FurnishTheRest() {
        for (int roomId : Pass().RoomList()) {
            AwaitRoom(roomId);
            FurnishRoom();
        }
        CHECK(Pass().BP.GetCurrentLevel() == Pass().BP.LevelMax());
    }

    void ClaimAllRewards() {
        auto& pass = Pass().BP;
        int outfits = HotelFashionModel::Instance().OwnFashionsCount();
        for (int level = 0; level <= pass.LevelMax(); ++level) {
            for (BpStatus track : {BpStatus::Normal, BpStatus::Golden}) {
                CHECK(pass.Claim(pass.GetConfigLevel(level)->Id, track));
            }
        }
        CHECK(pass.CountAvailable() == 0);
        CHECK(HotelFashionModel::Instance().OwnFashionsCount() > outfits);
        Run(1);
        while (TryClick("UIPurchaseFashion/Root/CloseButton", 3)) Run(1);
        if (!Shows("UIMain")) Click("BattlePassButton");
        Run(8);
        Look("main");
    }

    void SeeItEnd() {
        ToEnd();
        AwaitHome();
        CheckRoomsAreOrdinary();
        CHECK_FALSE(Pass().EntranceNode());
    }
};

}  // namespace

TEST_CASE("each pass with tasks is played from its notice to its last reward, over a restart") {
    for (const ExpectedPass& expected : TaskPasses) {
        if (!expected.IsSample && !LongRun::IsOn()) continue;
        SUBCASE(expected.Name.c_str()) {
            PassReports reports;
            TaskPassRun run(expected, reports);
            run.FollowTheGuides();
            run.LookAround();
            run.WinALevelThatFinishesATask();
            run.BuyTheGoldenPass();
            run.QuitAndComeBack();
            run.FinishTheTasksOfEachDay();
            run.ClaimAllRewards();
            run.TakeThePrizeOfTheRank();
            run.SeeItEnd();
        }
    }
}

TEST_CASE("each pass with rooms is played from its notice to its last reward, over a restart") {
    for (const PassDescriptor& pass : PassDescriptor::All()) {
        bool isSample = &pass == &PassDescriptor::Of("BPEaster2022");
        if (pass.Kind != Passes::PassKind::Home || (!isSample && !LongRun::IsOn())) continue;
        SUBCASE(pass.Name) {
            RoomPassRun run(pass.Name);
            run.FurnishOnePlace();
            run.BuyTheGoldenPass();
            run.QuitAndComeBack();
            run.FurnishTheRest();
            run.ClaimAllRewards();
            run.SeeItEnd();
        }
    }
}

TEST_CASE("each pass with tasks has its row here, its own pictures, and prizes that no other has") {
    TestGame game;
    std::set<int> allOutfits;
    for (const PassDescriptor& pass : PassDescriptor::All()) {
        if (pass.Kind == Passes::PassKind::Home) continue;
        const std::string name = pass.Name;
        CAPTURE(name);
        auto expected = std::ranges::find(TaskPasses, name, &ExpectedPass::Name);
        REQUIRE(expected != std::end(TaskPasses));
        Json tables = Json::Parse(LoadText(Passes::PassEvent::Config::Of(name).Path));
        for (const char* table : {"base", "bpbase", "btbase"}) {
            CHECK(tables[table][0]["ResPath"].Text() == pass.Path(""));
            CHECK(tables[table][0]["Atlas"].Text().starts_with("UIEvent" + name));
        }
        std::set<int> outfits, prizes;
        for (const Json& route : tables["bproute"]) {
            int item = route["ItemGolden"].Int();
            if (item <= 0) continue;
            (HotelItemModel::GetItemTypeById(item) == eBoosterType::Fashion ? outfits : prizes).insert(item);
        }
        CHECK(prizes.contains(expected->Portrait));
        CHECK(prizes.contains(expected->Frame));
        CHECK(outfits.size() == 2);
        for (int outfit : outfits) CHECK(allOutfits.insert(outfit).second);
    }
}
