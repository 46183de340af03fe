/*
 * Plays the trail as a whole: invitation, map, levels, gifts, the way home, and the guides that
 * teach it. Shorter cases look at one way in or out, while the long ones cut the game off at each
 * save, start it again and compare what was paid with what the record says was earned. Trail
 * levels have the ids 95001 to 95010, one for each node. The record's Level counts nodes passed,
 * and a gift is claimed apart from it, so a cut can fall between the two.
 */
#include "LongRun.h"
#include "config/world/WorldConfigModel.h"
#include "events/WholeRun.h"
#include "events/nodemap/TrailGame.h"
#include "guide/HotelWorldGuideManager.h"
#include "guide/Learner.h"
#include "level/Player.h"
#include "meta/cup/Model.h"
#include "meta/customguests/Model.h"
#include "meta/customguests/UIGuestReward.h"
#include "player/progress/HotelMapModel.h"
#include "player/progress/HotelMapUtils.h"
#include "player/wallet/HotelEnergyModel.h"
#include "ui/tasks/TaskSystem.h"
#include "ui/texts/LocalizationManager.h"

namespace TestTrail {

// Beyond the place itself, this checks that trail levels don't count as progress at home, where
// the first level is still the highest, and that no mask is left to block clicks.
static void CheckBackAtHome(TrailGame& game) {
    REQUIRE(game.RunToHome());
    CHECK(ClientMgr::Instance().IsMapMain());
    CHECK(ClientMgr::Instance().CurLevelId() == TestEvents::FirstLevel());
    CHECK(ClientMgr::Instance().MaxLevel() == TestEvents::FirstLevel());
    CHECK_FALSE(UIMain::Get());
    CHECK(UIMask::MaskCount() == 0);
}

TEST_CASE("the trail is played from its invitation to its last gift, and begins anew in the next round") {
    TrailGame game;
    // Taken before anything is played, as the checks at the end compare against them.
    int energy = HotelEnergyModel::Instance().EnergyNumber(), stars = Owned(150), diamonds = Diamonds();
    game.Run(1);
    Picture(game, "trail_invitation");
    game.Click("UIEnterTip/Root/StartButton");
    game.AwaitTrail();
    game.Click("HelpButton");
    game.Run(0.5);
    Picture(game, "trail_help");
    game.TapAt({667, 30});
    // One pumpkin for each of the ten nodes, and the pass, so that every node gives both of its
    // gifts.
    game.Record().TicketCount = 10;
    game.Record().Status = 1;

    for (int node = 1; node <= 10; ++node) {
        CAPTURE(node);
        game.StartLevel();
        CHECK(ClientMgr::Instance().CurLevelId() == 95000 + node);
        CHECK(game.Record().TicketCount == 10 - node);
        // The first and the last level are really played, the others are won by a shortcut unless
        // the long form is on.
        if (node == 1 || node == 10 || LongRun::IsOn()) {
            Player player(game);
            // The condition can't come true, so the limit ends this stretch and the picture shows
            // a level under way. Play then has to finish it.
            player.PlayUntil([] { return false; }, 40);
            Picture(game, "trail_level");
            REQUIRE(player.Play());
        } else {
            EventLevels::Win(game);
        }
        if (node == 1 && game.RunUntil([&] { return bool(game.Find("LevelResult")); })) {
            game.Run(3);
            Picture(game, "trail_result");
        }
        game.LeaveResult();
        CHECK(game.Record().LevelViewed == node);
        if (node == 2 || node == 10) Picture(game, Format("trail_map_{0}", node));
        game.Claim(node);
        CHECK_FALSE(game.Offers(node));
    }
    // The guest's window comes a little after the claim of the last node.
    game.Run(1.1);
    CHECK(game.Text("UIPurchaseGuest/Root/Name") == Localized("UI_guest_gentleman"));
    CHECK(Module::CustomGuest::Model::CheckOwnGuest(1));
    Picture(game, "trail_captain");
    game.Click("UIPurchaseGuest/Root/CloseButton");
    CHECK(Diamonds() - diamonds == 40 + 105);
    // Ten levels on the trail cost no energy, bring none of item 150 and add nothing towards a
    // pumpkin, unlike wins at home.
    CHECK(HotelEnergyModel::Instance().EnergyNumber() == energy);
    CHECK(Owned(150) == stars);
    CHECK(game.Record().TicketProgress == 0);
    CHECK_FALSE(game.Find("MapPanel/StartButton"));
    game.Click("MapPanel/CloseButton");
    CheckBackAtHome(game);

    game.PassDays(1);
    game.Restart();
    game.FetchList();
    game.Decline();  // also who has been to the end is invited each day

    // The new round starts at node 1 again, although the last one was played to its end.
    game.ToNextRound();
    game.Enter();
    game.StartLevel();
    CHECK(ClientMgr::Instance().CurLevelId() == 95001);
    CHECK(ClientMgr::Instance().CurLevel() == 1);
}

TEST_CASE("the trail also invites a player in the cup, and leads them home from there") {
    // Puts the player behind the last level of the last hotel, the state in which the cup is
    // entered here. A level id is the hotel times 1000 plus the number, so a hotel 20 with 50
    // levels would give 20051.
    TrailGame game({.Prepare = [] {
        const int lastHotel = WorldConfigModel::GetTheLastMapInGame();
        const int levels = WorldConfigModel::GetMapLevelCount(lastHotel);
        HotelMapModel::Instance().UnlockMap(lastHotel);
        HotelMapModel::Instance().StorageLevelId(lastHotel, lastHotel * 1000 + levels + 1);
        ChallengeCup::Model::Debug_SetRandomHotelId(11);
    }});
    game.Decline();
    game.Record().LastAutoOpenTime = 0;  // as if it hadn't come today
    game.Click("BtnChallengeCup");
    REQUIRE(game.RunUntil([] { return bool(TestGame::Window(UIEnterTip::Path)); }));
    // The invitation opens over the cup without leaving it; the mode is still that of the cup.
    CHECK(ClientMgr::Instance().CurMapMode == eMapMode::ChallengeCup);
    game.Run(1);
    game.Click("UIEnterTip/Root/StartButton");
    game.AwaitTrail();
    game.Click("MapPanel/CloseButton");
    CheckBackAtHome(game);
    game.Click("BtnChallengeCup");
    CHECK(game.RunUntil([&] { return bool(game.Find("ChallengeCupTipBox")); }, 10));  // the hotel of the day
}

TEST_CASE("what a node of the trail tells stands above its rewards, on the screen") {
    TrailGame game;
    game.Enter();
    for (const char* node : {"1", "2"}) {  // a low one and a high one
        game.Click(std::string(node) + "/Root/Rewards/Button");
        game.Run(0.6);
        Picture(game, std::string("trail_tip_") + node);
        const Node& bubble = *game.Find("TipBox/Input/Image");
        Node& screen = *game.Find("TipBox");
        // The bubble's corners are in its own coordinates, so they go through world space into
        // those of the screen. If the lowest and the highest corner of an upright box are inside,
        // the whole box is.
        for (Vec2 corner : {bubble.Area().Min(), bubble.Area().Max()})
            CHECK(screen.Area().Contains(screen.ToLocal(bubble.ToWorld(corner)).Flat()));
    }
}

TEST_CASE("a lost party level warns first, costs its pumpkin, and can be tried again from the trail") {
    TrailGame game;
    game.Record().TicketCount = 2;
    game.Enter();
    game.Click("MapPanel/StartButton");
    game.Run(0.6);
    Picture(game, "trail_before_level");
    // A detour to the upgrades and back, after which the window of the trail's level has to be
    // open for the next click. Closing that one leads to the map, without the main group of home.
    game.Click("LevelGroup/UpgradeButton");
    game.Click("CloseButton");
    game.Run(1);
    game.Click("BGGroup/CloseButton");
    game.Run(1);
    CHECK_FALSE(game.Window(UINameConst::UIMainGroup));
    Picture(game, "trail_map");
    game.StartLevel();
    // Ends the level unwon. Closing the offer of another chance brings the warning, and quitting
    // there makes the loss final.
    EventLevels::Level().End();
    game.Click("LevelChance/Root/BGGroup/CloseButton");
    game.Run(0.6);
    Picture(game, "trail_warning");
    game.Click("UIWarning/Root/BottomGroup/Quit");
    game.Click("RetryButton");
    game.AwaitTrail();
    CHECK(LevelObjWindow::Get());
    // One of the two pumpkins is spent, and no node has been passed.
    CHECK(game.Record().TicketCount == 1);
    CHECK(game.Record().Level == 0);
}

TEST_CASE("the trail keeps its gifts for the time of rewards, and its end leads home from anywhere") {
    TrailGame game;
    // One node is passed and its gift unclaimed, so the time of rewards has something to give.
    // doctest repeats these lines for each subcase.
    game.StandAfter(1);
    game.Enter();
    SUBCASE("on the trail") {
        game.ToRewardTime();
        game.Run(1);
        // No level can be started any more, but the gift can still be claimed.
        CHECK_FALSE(game.Find("MapPanel/StartButton"));
        game.Claim(1);
        CHECK(game.Record().ClaimedNormal.Has(1));
        game.ToEnd();
    }
    SUBCASE("before a level") {
        game.Click("MapPanel/StartButton");
        game.ToEnd();
    }
    SUBCASE("among the upgrades of its hotel") {
        game.Click("MapPanel/StartButton");
        game.Click("LevelGroup/UpgradeButton");
        game.Run(1);
        REQUIRE(game.Window(UINameConst::UpgradeUI));
        Picture(game, "trail_upgrades");
        game.ToEnd();
    }
    SUBCASE("in a level") {
        game.StartLevel();
        game.ToEnd();
        // The event ends during the level, which can still be won. The result is closed by hand
        // because LeaveResult would wait for a trail that is gone.
        EventLevels::Win(game);
        UIManager::Instance().CloseWindow(HotelMapUtils::ThemedPath(UINameConst::LevelResult), true);
    }
    CheckBackAtHome(game);
    CHECK_FALSE(LevelObjWindow::Get());
    CHECK_FALSE(game.Find("EventHalloween2022_UIEntrance"));
}

TEST_CASE("a game that ends anywhere between a party level and its gift pays that gift once") {
    TrailGame game;
    game.StandAfter(1);
    game.Enter();
    game.StartLevel();
    int before = Owned(601);
    auto script = [&] {
        EventLevels::Win(game);
        game.LeaveResult();
        game.Claim(2);
        game.Run(1.5);
    };
    game.CutOffAtEverySave(script, [&] {
        game.FetchList();
        CHECK(ClientMgr::Instance().CurLevelId() == TestEvents::FirstLevel());
        // The hotel's latest level is the next to play, so 95003 means two nodes passed. The
        // record has to agree wherever the cut fell.
        CHECK(game.Record().Level == HotelMapModel::Instance().GetLatestLevelByMap(95) - 95001);
        // Claims node 2 whether or not the script got that far, so the answer is ignored. The gift
        // may be there once if Level is 2, and not at all if it is still 1.
        game.Trail().GetReward(*Model::ConfigMgr().NodeList[1]);
        CHECK(Owned(601) - before == game.Record().Level - 1);
    });
}

// Claims what waits. Only a level that was cut off may have cost a pumpkin without passing a node.
static void CheckTrailPaid(TrailGame& game, WholeRun::Ledger ledger) {
    const StorageEventHalloween2022& record = game.Record();
    if (record.Level > 0 && game.Offers(record.Level)) game.Claim(record.Level);
    game.Run(1.5);
    if (auto guest = Module::CustomGuest::UIGuestReward::Instance()) guest->CloseWindowWithinUIMgr(true);
    // The ledger is a copy, so each check adds up the gifts from the start without changing the
    // caller's. The break relies on the nodes being in order of their index. Golden gifts are
    // counted as owed for each passed node, which holds because PassNextNode buys the pass before
    // it plays.
    for (const auto& node : Model::ConfigMgr().NodeList) {
        if (node->Index > record.Level) break;
        ledger.Earn(node->ItemFree, node->ItemCountFree);
        ledger.Earn(node->ItemGolden, node->ItemCountGolden);
    }
    ledger.CheckPaid();
    // Pumpkins had are the first one and one for every six wins at home; those left and those that
    // passed a node are taken off. With 12 wins, 1 left and Level 2 that is 1 + 2 - 1 - 2 = 0.
    int lost = 1 + WholeRun::Wins() / 6 - record.TicketCount - record.Level;
    // doctest can't take a bare || apart, so the expression has its own brackets.
    CHECK((lost == 0 || lost == 1));
    CHECK(record.TicketProgress == WholeRun::Wins() % 6);
}

// From the trail to the trail.
static void PassNextNode(TrailGame& game) {
    // A cut may have come before the pass was paid, so this is asked at each node and not just at
    // the first.
    if (game.Record().Status == 0) {
        game.Click("ComBuyBundle");
        game.Click("ContentGroup/Button");
        Pay(game);
    }
    // Pumpkins grow at home, so the way leads there, through wins until one is ripe, and back to
    // the trail.
    if (game.Record().TicketCount == 0) {
        game.Click("MapPanel/CloseButton");
        REQUIRE(game.RunToHome());
        while (game.Record().TicketCount == 0) WholeRun::WinLevel(game);
        game.Enter();
    }
    game.StartLevel();
    EventLevels::Win(game);
    game.LeaveResult();
}

TEST_CASE("the trail is played from its invitation to its last gift, cut off at every save" *
          WholeRun::OnlyInLongForm()) {
    TrailGame game;
    // Taken before the script, so that after each cut the accounts still go back to the same
    // beginning.
    const WholeRun::Ledger atStart;
    // Checks the accounts before the first node as well, which covers the state that a cut has
    // left behind. It stops early when the trail is finished.
    auto playOn = [&](int nodes) {
        CheckTrailPaid(game, atStart);
        for (; nodes > 0 && !game.Trail().HasPassedAllLevel(); --nodes) {
            PassNextNode(game);
            CheckTrailPaid(game, atStart);
        }
    };
    auto script = [&] {
        game.Click("UIEnterTip/Root/StartButton");
        game.AwaitTrail();
        playOn(10);
        CHECK(game.Record().ClaimedGolden.size() == 10);
    };
    // After each cut the game has to settle what was open and still be able to pass one more node.
    int cuts = game.CutOffAtEverySave(script, [&] {
        game.FetchList();
        game.Run(2);  // a payment that wasn't answered arrives
        game.Enter();
        playOn(1);
    });
    // Guards against a run that passes because it was hardly ever cut off.
    CHECK(cuts > 37);
}

TEST_CASE("five guides lead from the invitation to the golden pass") {
    TrailGame game;
    auto& guides = HotelWorldGuideManager::Instance();
    Learner learner(game);
    auto follow = [&](GuideId guide) {
        // The game runs on only when the guide shows no step to follow. The limit of 100 looks
        // turns a guide that hangs into a failure rather than an endless loop.
        for (int look = 0; look < 100 && !guides.IsFinished(guide); ++look) {
            if (!learner.FollowStep()) game.Run(0.2);
        }
        REQUIRE(guides.IsFinished(guide));
    };
    // The first invitation came before the guides were switched on, so it is closed and opened
    // again for them.
    game.Decline();
    guides.OpenGuide = true;
    UIEnterTip::Open();
    for (GuideId guide : {Model::Guide1, Model::Guide2, Model::Guide3}) follow(guide);
    // The third guide ends with the start of a level, which is won here by the shortcut; the last
    // two go on from the trail, claim the first gift and leave the purchase window open.
    game.AwaitLevel();
    EventLevels::Win(game);
    game.LeaveResult();
    for (GuideId guide : {Model::Guide4, Model::Guide5}) follow(guide);
    CHECK(game.Record().ClaimedNormal.Has(1));
    CHECK(UIPurchase::Get());
}

}  // namespace TestTrail
