// What the older passes do otherwise than the Christmas pass, and what happens when two run at once.
#include "engine/ui/Canvas.h"
#include "events/EventLevels.h"
#include "events/passes/PassReports.h"
#include "events/passes/rank/PassBoard.h"
#include "events/passes/views/PassWindows.h"
#include "guide/Learner.h"
#include "guide/overlay/GuideOverlays.h"
#include "player/flights/EffectManager.h"
#include "ui/lists/RankedList.h"

namespace {

// The first day of a pass with tasks, whose notice has been closed. An older pass may run beside it.
struct VariantGame : TestEvents {
    explicit VariantGame(const char* name, TestStart start = {}, const char* beside = nullptr)
        : TestEvents({.Types = TypesOf(name, beside), .Game = std::move(start)}) {
        CloseWindows();
    }

    static std::vector<std::string> TypesOf(const char* name, const char* beside) {
        std::vector<std::string> types{Passes::PassDescriptor::Of(name).ActivityType};
        if (beside) types.push_back(Passes::PassDescriptor::Of(beside).ActivityType);
        return types;
    }

    Passes::TaskPass& Pass() const { return static_cast<Passes::TaskPass&>(Event()); }
    Ref<UIWindow> Shown(const char* window) const { return Window(Pass().Descriptor.Path(window)); }
    bool IsMainSeen() const { return Shown("UIMain")->Host().GetOrAdd<CanvasGroup>().Alpha > 0; }

    void CloseWindows() {
        TaskSystem::Model::Instance().StopTask();
        for (const Passes::PassDescriptor& pass : Passes::PassDescriptor::All()) {
            UIManager::Instance().CloseWindow(pass.Path("UINotice"), true);
        }
        Frames(2);
    }
    void Settle() {
        Run(0.5);
        REQUIRE(RunUntil([] { return UIMask::MaskCount() == 0; }, 40));
    }
    void Claim(int route) {
        auto cell = Shown("UIMain")->Host().GetAll<VariVovir::TableView>().at(0)->GetCell(route);
        REQUIRE(cell);
        Tap(*cell->Host().Find(BattlePass::BPCellLevel::PathOf(BpStatus::Normal)));
        Run(0.3);
    }
    int FirstFreeChest() const {
        int route = 1;
        while (Pass().BP.GetConfigRoute(route)->ItemFree >= 0) ++route;
        return route;
    }
};

}  // namespace

TEST_CASE("the guide lights the first gift with its button, also where high screens enlarge it") {
    VariantGame game("BPCamp2022", {.Size = {1000, 750}});
    auto& guides = HotelWorldGuideManager::Instance();
    auto isAtGift = [&] { return guides.ShownStep() && guides.ShownStep()->isSave; };
    guides.OpenGuide = true;
    UIMain::Open(game.Pass());
    REQUIRE(game.RunUntil([&] { return guides.IsRunning(); }));
    for (int turn = 0; turn < 20 && !isAtGift(); ++turn) {
        Learner(game).FollowStep();
        game.Run(1);
    }
    REQUIRE(isAtGift());
    GuideOverlays& overlays = guides.Overlays();
    Node& button = *game.Find("BPItemNormal/Status/Available");
    CHECK(overlays.Mask->HoleArea().Contains(overlays.Host().ToLocal(button.ToWorld({})).Flat()));
}

TEST_CASE("a plain main window steps out of sight for a chest, and takes a claim right after it") {
    VariantGame game("BPCamp2022");
    BattlePass::BattlePassModel& pass = game.Pass().BP;
    int chest = game.FirstFreeChest();
    pass.AddLevel(chest - 1, false);
    pass.LevelViewed();
    UIMain::Open(game.Pass());
    game.Settle();
    game.Settle();
    if (game.Shown("BPWinBundleLevel")) game.Shown("BPWinBundleLevel")->CloseWindowWithinUIMgr(true);

    game.Claim(chest);
    CHECK_FALSE(game.IsMainSeen());
    game.Run(2);
    Picture(game, "plain_chest");
    CloseChest(game);
    REQUIRE(game.RunUntil([&] { return game.IsMainSeen(); }));

    game.Claim(chest - 1);
    CHECK(pass.GetRouteStatus(chest - 1, BpStatus::Normal) != RouteStatus::Available);
    CHECK_FALSE(game.IsMainSeen());
    Picture(game, "plain_flight");
    game.Settle();
    CHECK(game.RunUntil([&] { return game.IsMainSeen(); }));
}

TEST_CASE("rewards fly to the close button of a main window that isn't plain, while it is there") {
    for (auto [name, isPlain] : {std::pair("BPParis2022", true), std::pair("BPCircus2022", false)}) {
        CAPTURE(name);
        VariantGame game(name);
        constexpr Vec2 usual{123, 456};
        auto destination = [&] { return EffectManager::Instance().GetFlyDestPos(PassGame::Diamonds, usual); };
        UIMain::Open(game.Pass());
        game.Settle();
        CHECK(destination() == (isPlain ? usual : game.Find("BGGroup/CloseButton")->Position().Flat()));
        game.Click("BGGroup/CloseButton");
        game.Run(1);
        CHECK(destination() == usual);
    }
}

TEST_CASE("the plain board has one medal for the first three, and for its help a tip that lasts as long as the board") {
    VariantGame game("BPParis2022");
    game.Pass().Board().OpenWindow();
    REQUIRE(game.RunUntil([&] { return bool(game.Find("UIRank/Root/CloseButton")); }));
    auto& table = game.Shown("UIRank")->GetItem<RankedList>("Root/RankList")->Table();
    for (int index = 0; index < 4; ++index) {
        const Node& grounds = *table.GetCell(index)->Host().Find("Item/RankBg");
        CHECK(grounds.Find("RankBg0")->IsOn() == (index < 3));
        CHECK(grounds.Find("RankNormal")->IsOn() == (index == 3));
    }
    game.Click("UIRank/Root/HelpButton");
    game.Run(8);
    Picture(game, "plain_board");
    CHECK(game.Window("TarvikUI/TipBox/TipBoxTop"));
    CHECK_FALSE(game.Shown("UIRankHelp"));
    game.ToEnd();
    game.Run(1);
    CHECK_FALSE(game.Window("TarvikUI/TipBox/TipBoxTop"));
}

TEST_CASE("the older boards report the score once they have moved, which a silent gain doesn't make them do") {
    PassReports reports{.Topics = {"Grade"}};
    VariantGame game("BPHalloween2022", reports.Start());
    BattlePass::BattlePassModel& pass = game.Pass().BP;
    reports.After(game);

    pass.AddExp(pass.GetExpNeeded(0), true, false);
    CHECK(reports.After(game) == PassReports::Lines{"ops 3 1"});
    CHECK(game.Pass().Board().GetUserScore() == 0);

    pass.AddExp(pass.GetExpNeeded(1), true, true);
    CHECK(reports.After(game) == PassReports::Lines{"ops 3 2", "ActivityGrade OPS_EVENT_TYPE_BP_HALLOWEEN_2022 2"});
}

TEST_CASE("a pass has its bubble also while an older one runs") {
    VariantGame game("BPForest2022", {}, "BPFarm2022");
    Videos videos;
    REQUIRE(game.Event(1).IsActivityOpened());
    HotelWorldGuideManager::Instance().SaveStep(game.Pass().Descriptor.Guide(2));
    EventLevels::Enter(game);
    EventLevels::GoHome(game);
    game.CloseWindows();
    game.Run(5);
    CHECK(UIMainGroupController::Instance()->Host().GetAll<Passes::ComFlyBubble>().size() == 1);
}

TEST_CASE("a pass with tasks is announced in the cup too, one with rooms only elsewhere") {
    for (auto [name, isDue] : {std::pair("BPCamp2022", true), std::pair("BPMayParty2022", false)}) {
        CAPTURE(name);
        VariantGame game(name);
        auto& pass = static_cast<Passes::PassEvent&>(game.Event());
        auto& notice = *TaskSystem::Model::Instance().GetTaskComponent(Passes::PassEvent::PopBPNotice);
        pass.GetData().LastAutoOpenTime = 0;
        CHECK(notice.CheckCondition());
        ClientMgr::Instance().CurMapMode = eMapMode::ChallengeCup;
        CHECK(notice.CheckCondition() == isDue);
    }
}
