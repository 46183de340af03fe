/*
 * Covers the way from home into a level: the window before it with its goal, rules, boosters and
 * event widgets, the offers for missing boosters or energy, and the banner with which the level
 * begins. BeforeLevel puts the game at home with a chosen level next; a case then changes config
 * or stock, opens the window, and follows it into the level or closes it again. Config and stock
 * have to be set before the window opens, as it is built from them. What was chosen is compared
 * with what is gone once the level has started, so that nothing is taken twice.
 */
#include "LevelWindows.h"
#include "config/core/ItemIds.h"
#include "engine/motion/Animator.h"
#include "events/common/frame/ModelBase.h"
#include "level/facts/GameBIManager.h"
#include "level/facts/GameHelper.h"
#include "meta/hud/HotelGameUIController.h"
#include "meta/levelstart/HotelLevelObjectiveShortController.h"
#include "meta/levelstart/LevelDeliveryController.h"
#include "meta/levelstart/LevelObjWindow.h"
#include "meta/levelui/PurchaseItemController.h"
#include "meta/levelui/UIScheduleGroup.h"
#include "player/upgrades/HotelUpgradeModel.h"

using namespace LevelWindows;

namespace {

// At home, with a level as the next one.
struct BeforeLevel : TestGame {
    // Stops the case at once if the level can't be made the next one, as everything after it would
    // test the wrong state.
    explicit BeforeLevel(int levelId) { REQUIRE(StraightToLevel::Prepare(levelId)); }
    void OpenWindow() {
        // Fails for the first levels, which have no such window. The half second lets it finish
        // opening.
        REQUIRE(LevelObjWindow::TryOpen(UIWindowType::Fixed));
        Run(0.5);
    }
    bool RunToLevel() {
        return RunUntil([] { return TestLevel::Level().IsStart; });
    }
};

// Three events, of which the middle one has nothing to show.
template <char name>
bool MakeWidget(Node& point, UIScheduleSource source, eMapMode, int) {
    // Returning false leaves the point to the next event. The node that is added bears the letter
    // as its name, so a path like Point1/A tells who got which place.
    if (name == 'B' || source != UIScheduleSource::LevelStart) return false;
    point.AddChild({name});
    return true;
}

}  // namespace

TEST_CASE("the first levels begin without a window, behind the banner of their goal") {
    BeforeLevel game(11001);
    // The refusal is not the end: the level then starts by itself, without a tap on Play.
    CHECK(!LevelObjWindow::TryOpen(UIWindowType::Fixed));
    REQUIRE(game.RunUntil([] { return bool(HotelLevelObjectiveShortController::Get()); }));
    CHECK(game.Text("MainObjective") == Format("Earn {0} coins!", TestLevel::Level().CompleteTarget));
    // As long as the banner is up the level can be neither paused nor played.
    CHECK(!game.Find("PauseButton"));
    CHECK(!TestLevel::Map().AllowClickDesk);

    REQUIRE(game.RunToLevel());
    auto icon = HotelGameUIController::Get()->ObjectiveIcon;
    CHECK(game.Find("PauseButton"));
    CHECK(TestLevel::Map().AllowClickDesk);
    CHECK(!icon->Enabled());  // its twin is still on the way
    game.Run(0.6);
    CHECK(icon->Enabled());
}

TEST_CASE("the window before a level shows its goal, its rules, its kind and the widgets of events") {
    // The number of an objective is its type plus one: type 3 shows Objective4. A goal's number
    // isn't its place in the list: rules 1 and 2 light Goal2 and Goal3 and leave Goal1 off, and 99
    // is a rule that doesn't exist.
    const struct {
        LevelType Type;
        int Objective;
        List<int> Rules;
        std::vector<const char*> Shown, Hidden;
    } cases[] = {
        {LevelType::Normal, 0, {}, {"Root/BGGroup", "Objective1", "PlayButton", "Booster1"}, {"Goal1", "Objective2"}},
        {LevelType::Challenge, 1, {3, 5, 99}, {"HardBGGroup", "HardPlayButton", "Objective2", "Goal1"}, {"Goal2"}},
        {LevelType::TopSpeed, 3, {1, 2}, {"TopSpeedBGGroup", "Objective4", "Goal2", "Goal3"}, {"Booster1", "Goal1"}},
    };
    BeforeLevel game(11005);
    for (const auto& event : Registered<::Activity::EventRow>::All()) event.Model().Dispose();  // frees their places
    // Registered as C, A, B but expected as A, C: the places don't follow the order of
    // registration, and B, which shows nothing, leaves no gap.
    ControlCenterModel::Instance().RegisterSchedule(eSchedule::EventColor, &MakeWidget<'C'>);
    ControlCenterModel::Instance().RegisterSchedule(eSchedule::SpeedRace, &MakeWidget<'A'>);
    ControlCenterModel::Instance().RegisterSchedule(eSchedule::Thanksgiving, &MakeWidget<'B'>);
    for (auto& one : cases) {
        // The config itself is changed, and the window reads it on opening; so it has to be gone
        // before the next round opens it anew.
        auto& level = *HotelConfigManager::Instance().GetAnyHotelLevelConfigById(11005);
        level.LevelType = one.Type;
        level.ObjectiveType = one.Objective;
        level.ObjectiveValue = 77;
        level.FailType = one.Rules;
        game.OpenWindow();
        for (std::string name : one.Shown) CHECK_MESSAGE(game.Find(name), name);
        for (std::string name : one.Hidden) CHECK_MESSAGE(!game.Find(name), name);
        CHECK(game.Text("Title") == "Level 5");
        CHECK(game.Text("MainObjective") == "77");
        CHECK((game.Find("Point1/A") && game.Find("Point2/C")));
        game.Click("CloseButton");
        REQUIRE(game.RunUntil([] { return !LevelObjWindow::Get(); }));
    }
}

TEST_CASE("a booster is bought once, and only those that are chosen are spent, once") {
    BeforeLevel game(11005);
    UnlockBoosters();
    Own(Shoes, 0), Own(Sandglass, 2), Own(DoubleCoins, 2);
    auto shoes = HotelItemModel::GetItemConfigByID(Shoes);
    // A purchase is a whole pack, so the price is that of one piece times the pack.
    int price = shoes->CostDiamond * shoes->PurchaseCount, energy = Energy();
    game.OpenWindow();

    // One diamond short: nothing is bought, and the store that opens instead has to be closed
    // before going on.
    OwnDiamonds(price - 1);
    game.Click("Booster1/Item/Booster1Button");
    game.Click("ConfirmButton");
    CHECK(Owned(Shoes) == 0);
    UIManager::Instance().CloseWindow("Store/UIStore", true);
    // Enough for two packs, so that a second purchase by the repeated presses would show in the
    // balance.
    OwnDiamonds(2 * price);
    Hammer(game, "ConfirmButton");
    CHECK(Diamonds() == price);
    game.Run(1);
    CHECK(!ClientMgr::Instance().IsBuyingItem);
    CHECK(game.Text("Booster1/Item/CountButton") == std::to_string(shoes->PurchaseCount));

    // Booster2 is pressed twice and so is no longer chosen. That is why both sandglasses are still
    // there later, while shoes and double coins lose one each.
    for (auto slot : {"Booster1", "Booster2", "Booster3", "Booster2"})
        game.Click(slot + std::string("/Item/Booster1Button"));
    Hammer(game, "PlayButtonGroup");
    REQUIRE(game.RunToLevel());
    CHECK(Owned(Shoes) == shoes->PurchaseCount - 1);
    CHECK(Owned(Sandglass) == 2);
    CHECK(Owned(DoubleCoins) == 1);
    CHECK(Energy() == energy - 1);
    CHECK(GameHelper::GetLevelEnterTime(11005) == 1);
}

TEST_CASE("an endless booster counts down and can't be chosen until it ends; a locked one tells when it opens") {
    BeforeLevel game(11007);
    Own(Shoes, 1);
    // In milliseconds: 3725.9 seconds, shown without the fraction as 01:02:05. Skipping 3726
    // seconds passes the end by a tenth.
    HotelItemModel::Instance().AddInfinityBoosterTime(eBoosterType::InfinityFlyShoes, 3'725'900, {});
    game.OpenWindow();
    CHECK(game.Text("LimitTimeGroup") == "01:02:05");
    game.Click("Booster1/Item/Booster1Button");
    // The Image is the sign of being chosen. The press is ignored although one pair is owned,
    // since the endless ones are in use anyway.
    CHECK(!game.Find("Booster1/Item/Image"));
    game.SkipSeconds(3726);
    CHECK(!game.Find("LimitTimeGroup"));
    game.Click("Booster1/Item/Booster1Button");
    CHECK(game.Find("Booster1/Item/Image"));

    game.Click("Booster3/Lock");
    CHECK(game.Text("TipBox").ends_with(", level 6"));
}

TEST_CASE("without energy Play offers some: a video gives one even after the window has gone, diamonds a pack") {
    BeforeLevel game(11005);
    Videos videos;
    HotelEnergyModel::Instance().SetEnergy(0);
    OwnDiamonds(100);
    game.OpenWindow();
    game.Click("PlayButtonGroup");
    SUBCASE("video") {
        Hammer(game, "VideoButton");
        // Closed before the video ends, so the energy has to arrive without the window that
        // offered it.
        game.Click("PurchaseLife/Root/BGGroup/CloseButton");
        game.Run(0.5);
        videos.End(true);
        CHECK(Energy() == 1);
        CHECK(Diamonds() == 100);
    }
    SUBCASE("diamonds") {
        auto pack = HotelItemModel::GetItemConfigByID(ItemId::EnergyOnSale);
        Hammer(game, "ConfirmButton");
        CHECK(Energy() == pack->PurchaseCount);
        CHECK(Diamonds() == 100 - pack->PurchaseCount * pack->CostDiamond);
    }
    // The first press on Play led only to the offer. Had it left this flag set, the second press
    // could not start the level.
    CHECK(!ClientMgr::Instance().IsStartPlay);
    game.Click("PlayButtonGroup");
    CHECK(game.RunToLevel());
}

TEST_CASE("a retry in the hotel starts the level anew where it is") {
    TestLevel game(11005);
    // Long enough that the time passed, checked below to be under 1, can only come from a new
    // start.
    game.Run(5);
    Ref<HotelMapBaseController> map = game.Map();
    constexpr bool showsHome = true, isRetry = true;
    LevelObjWindow::Open(UIWindowType::Fixed, {showsHome, isRetry});
    game.Click("PlayButtonGroup");
    CHECK(!game.Level().IsStart);
    REQUIRE(game.RunUntil([&] { return game.Level().IsStart; }));
    // The reference would be empty if the hotel had been torn down and loaded again.
    CHECK(map);
    CHECK(game.Level().LevelPassTime < 1);
    CHECK(GameBIManager::Instance().LevelInfo.EnterMode == "retry");
}

TEST_CASE("a delivery hands over its open box once and goes, by van or by air") {
    BeforeLevel game(11005);
    for (std::string box : {"Box02", "BoxImage"}) {
        std::vector<std::string> opened;
        auto window =
            LevelDeliveryController::Open([&](Node& node) { opened.push_back(node.IsActive() ? node.Name : ""); });
        CHECK(game.RunUntil([&] { return !window; }, 3));
        CHECK(opened == std::vector{box});
        // Takes effect in the second round, which therefore expects the other box.
        ClientMgr::Instance().UpgradeModel->UnLockUpgradeAcceleratePack();
    }
}

TEST_CASE("an offer of no item closes at once") {
    TestGame game;
    // No argument, one of the wrong type, and an id that no item has. The window must also give
    // back the flag for buying, or later offers would be blocked.
    for (Args args : {Args{}, Args{"shoes"}, Args{987654}}) {
        UIManager::Instance().OpenWindow(UINameConst::PurchaseItemUI, args);
        CHECK(!game.Window(UINameConst::PurchaseItemUI));
        CHECK(!ClientMgr::Instance().IsBuyingItem);
    }
}

TEST_CASE("an event that has opened the window before a level hears of its close") {
    BeforeLevel game(11005);
    int heard = 0;
    EventDispatcher::Instance().AddEventListener(EventEnum::OnActivityLevelObjClose,
                                                 [&](const BaseEvent&) { ++heard; });
    // The count is never reset: the round with home adds nothing, so the 1 after the second round
    // comes from that round alone.
    for (bool showsHome : {true, false}) {
        LevelObjWindow::Open(UIWindowType::Fixed, {showsHome});
        Hammer(game, "LevelObjective/Root/BGGroup/CloseButton");
        game.Run(0.5);
        CHECK(heard == (showsHome ? 0 : 1));
    }
}

TEST_CASE("from the second failure on, the window points at a booster that suits the goal") {
    BeforeLevel game(11005);
    UnlockBoosters();
    // Failures are added, not set: 1 after the first round, 2 from the second on. Then type 0
    // points at Booster3 and type 1 at Booster1, but only if it is owned: without shoes there is
    // no hint.
    const struct {
        int Failures, Objective, Shoes;
        std::string Hinted;
    } cases[] = {{1, 0, 1, ""}, {1, 0, 1, "Booster3"}, {0, 1, 1, "Booster1"}, {0, 1, 0, ""}};
    Own(Sandglass, 0), Own(DoubleCoins, 1);
    for (auto& one : cases) {
        GameHelper::AddLevelFailureCount(11005, one.Failures);
        HotelConfigManager::Instance().GetAnyHotelLevelConfigById(11005)->ObjectiveType = one.Objective;
        Own(Shoes, one.Shoes);
        game.OpenWindow();
        for (std::string slot : {"Booster1", "Booster2", "Booster3"}) {
            // Checked for all three slots, so a hint at the wrong one fails as well as a missing
            // one.
            CHECK((game.Find(slot)->Get<Animator>()->State() == "appear") == (slot == one.Hinted));
        }
        // Closed at once and given a frame to go, so that the next round gets a new window.
        LevelObjWindow::Get()->CloseWindowWithinUIMgr(true);
        game.Frames(1);
    }
}
