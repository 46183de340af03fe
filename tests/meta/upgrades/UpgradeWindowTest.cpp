#include "TestPayments.h"
#include "config/world/WorldConfigModel.h"
#include "meta/levelui/LevelWindows.h"
#include "meta/upgrades/window/UpgradeAndLevelController.h"
#include "meta/upgrades/window/UpgradeAttributes.h"
#include "meta/upgrades/window/UpgradeWindow.h"
#include "player/HotelUtils.h"
#include "player/upgrades/HotelUpgradeModel.h"
#include "player/wallet/HotelEnergyModel.h"

namespace {

using LevelWindows::Hammer;

// The first hotel at its fourth level, with the upgrade window open.
class UpgradeDesk : public TestGame {
public:
    static constexpr int Trolley = 101, Coffee = 102, Towels = 107;

    UpgradeDesk(int coins, int diamonds) : TestGame({.Prepare = [=] { Begin(coins, diamonds); }}) {
        Click("BtnUpgrade");
    }

    static HotelUpgradeModel& Model() { return *ClientMgr::Instance().UpgradeModel; }
    static HotelUpgradeItem& Facility(int id) { return *Model().GetUpgradeItemByID(id); }
    static HotelUpgradeConfig& Step(int id, int level) { return *Model().GetUpgradeLstByID(id)[size_t(level)]; }
    static std::pair<int, int> Purse() { return {LevelWindows::Coins(), LevelWindows::Diamonds()}; }

    void Choose(int id, int coins, int diamonds, float seconds) {
        HotelUpgradeConfig& step = *Model().GetConfigByID(id);
        step.Coins = coins;
        step.Diamond = diamonds;
        step.DeliveryTime = seconds;
        UpgradeWindow::Get()->SelectItem(id);
    }

private:
    static void Begin(int coins, int diamonds) {
        StraightToLevel::Prepare(11004);
        HotelCoinModel::Instance().SetCoin(coins);
        LevelWindows::OwnDiamonds(diamonds);
    }
};

}  // namespace

TEST_CASE("the upgrade window lists what is unlocked first, and tells what an upgrade does") {
    UpgradeDesk game(0, 0);
    CHECK(game.Find(Format("{0}/Chosen", game.Model().GetRecommendID())));
    bool metLocked = false;
    for (auto& cell : game.Find("Scroll View/Viewport/Content")->Children()) {
        int id = std::stoi(cell->Name);
        CAPTURE(id);
        UpgradeWindow::Get()->SelectItem(id);
        bool isLocked = !game.Model().IsUnlock(id);
        CHECK((isLocked || !metLocked));
        metLocked |= isLocked;
        CHECK(bool(game.Find("LockText")) == isLocked);
        CHECK(bool(game.Find("ContentGroup/UpgradeButton")) == !isLocked);
    }
    CHECK(metLocked);

    game.Step(game.Trolley, 0).TimeClean = 4;
    game.Step(game.Trolley, 1).TimeClean = 2.5f;
    UpgradeWindow::Get()->SelectItem(game.Trolley);
    CHECK(game.Text("HotelUpgradeUpLeft/ValueGroup/Value1") == "4s");
    CHECK(game.Text("HotelUpgradeUpLeft/ValueGroup/Value2") == "2.5s");
    CHECK(game.Find("HotelUpgradeUpLeft/ProgressBarCurrent")->Get<Slider>()->Value() == 0.625f);

    game.Facility(game.Trolley).UpgradeNow(99);
    game.Frames(2);
    game.Click("101");
    CHECK(game.Find("FiniShText"));
    CHECK(game.Find("101/Pips/Level2/On"));
    CHECK_FALSE(game.Find("ValueGroup/Value2"));
    CHECK_FALSE(game.Find("ContentGroup/UpgradeButton"));
}

// Buys all its upgrades, one after the other.
static void CheckEachStepShows(HotelUpgradeItem& facility) {
    CAPTURE(facility.Id());
    for (; !facility.IsMax(); facility.UpgradeNow()) {
        CAPTURE(facility.Level());
        auto attributes = UpgradeAttribute::Of(facility.Id());
        CHECK(std::ranges::any_of(attributes, [](auto& one) { return one.CurText != one.NextText; }));
        for (auto& one : attributes) CHECK(bool(HotelUtils::GetCommonSprite(one.Icon)));
        CHECK(bool(HotelUtils::GetMapSprite(UpgradeDesk::Model().GetNextConfigByID(facility.Id())->Demonstration)));
    }
}

TEST_CASE("in every hotel each upgrade has its picture, and changes something that the window shows") {
    TestGame game;
    for (auto& hotel : WorldConfigModel::GetConfigMaps(true)) {
        if (!hotel->IsInGame) continue;
        CAPTURE(hotel->MapId);
        RoutineHandle fetching = Routines::Start(DownloadUtils::DownloadRes(nullptr, hotel->MapId));
        REQUIRE(game.WaitUntil([&] { return !fetching.Running(); }));
        REQUIRE(StraightToLevel::Prepare(hotel->MapId * 1000 + hotel->LevelCount));
        auto facilities = UpgradeDesk::Model().GetAllCanUgradItems();
        CHECK(facilities.size() >= 3);
        for (auto& facility : facilities) CheckEachStepShows(*facility);
    }
}

TEST_CASE("an upgrade is paid once, hurried once and shown once, however often the buttons are hit") {
    UpgradeDesk game(1000, 100);
    game.Choose(game.Coffee, 250, 4, 600);
    game.Click("ContentGroup/UpgradeButton");
    game.Run(0.3);
    game.Tap(*game.Find("SpeedUpButton"));  // the second half of a double click
    CHECK(game.Purse() == std::pair(750, 96));
    CHECK(game.Find("102/Driving"));

    game.SkipSeconds(294);
    game.Run(0.6);
    int price = std::stoi(game.Text("SpeedUpButton/DiamondValue"));
    CHECK(game.Text("Delivering/TimeText").starts_with("00:05:0"));
    CHECK(price > 0);
    Hammer(game, "SpeedUpButton");
    CHECK(game.Purse() == std::pair(750, 96 - price));
    CHECK(game.Facility(game.Coffee).Level() == 1);

    Hammer(game, "OKButton");
    game.Run(2);
    CHECK_FALSE(game.Window(UINameConst::DeliveryUI));
    CHECK(game.Purse() == std::pair(750, 96 - price));
}

TEST_CASE("missing coins are exchanged for diamonds, rounded up; missing diamonds buy nothing") {
    UpgradeDesk game(200, 4);
    auto leaveShop = [&] {
        REQUIRE(game.RunUntil([&] { return bool(game.Find("UIStore")); }));
        UIManager::Instance().CloseWindow("Store/UIStore", true);
    };
    game.Choose(game.Coffee, 250, 0, 600);
    game.Click("ContentGroup/UpgradeButton");
    CHECK(game.Text("NeedCoinsText") == "50");
    Hammer(game, "PurchaseButton");
    CHECK(game.Purse() == std::pair(260, 1));
    game.Click("ContentGroup/UpgradeButton");
    game.Click("SpeedUpButton");
    leaveShop();
    CHECK(game.Facility(game.Coffee).IsUpgrading());

    game.Choose(game.Towels, 200, 0, 600);
    game.Click("ContentGroup/UpgradeButton");
    game.Click("PurchaseButton");
    leaveShop();
    game.Choose(game.Towels, 10, 2, 600);
    game.Click("ContentGroup/UpgradeButton");
    CHECK_FALSE(game.Facility(game.Towels).IsUpgrading());
    CHECK(game.Purse() == std::pair(10, 1));
}

TEST_CASE("an advert hurries the delivery that it was begun for, even when the window is gone; the pack halves it") {
    UpgradeDesk game(1000, 0);
    LevelWindows::Videos videos;
    game.Choose(game.Coffee, 100, 0, 4000);
    game.Click("ContentGroup/UpgradeButton");
    game.Click("AdsButton");
    videos.End(false);
    CHECK(game.Facility(game.Coffee).RemainingTime() > 3990);
    game.Click("AdsButton");
    UIManager::Instance().CloseWindow(UINameConst::UpgradeUI, true);
    game.Frames(2);
    videos.End(true);
    CHECK(game.Facility(game.Coffee).RemainingTime() == doctest::Approx(2000).epsilon(0.01));
    CHECK(game.Find("EnergyButton"));  // the counters are home's again

    game.Click("BtnUpgrade");
    game.Click("AccelerateButton");
    game.Click("HotelUpgradeAcceleratePack/Root/Button");
    Pay(game);
    game.Run(1);
    CHECK(game.Facility(game.Coffee).RemainingTime() == doctest::Approx(1000).epsilon(0.01));
    CHECK(game.Find("102/AccelerateDriving"));
    game.Choose(game.Towels, 100, 0, 600);
    CHECK(game.Text("DeliveryNote/TimeText") == "00:05:00");
    CHECK(game.Text("NormalTimeText") == "00:10:00");
    game.SkipSeconds(1100);
    CHECK(game.RunUntil([&] { return bool(game.Find("MainUI/Plane")); }));
}

TEST_CASE("deliveries that came while the game was off are shown together at home") {
    UpgradeDesk game(5000, 0);
    for (int id : {game.Coffee, game.Towels}) {
        UpgradeWindow::Get()->SelectItem(id);
        game.Click("ContentGroup/UpgradeButton");
    }
    game.Restart(86'400);
    REQUIRE(game.RunUntil([&] { return bool(game.Find("OKButton")); }));
    CHECK(game.Find("RightGroup")->GetAll<Label>(false).size() == 2);
    game.Click("OKButton");
    game.Run(2);
    CHECK_FALSE(game.Window(UINameConst::DeliveryUI));
    CHECK(game.Find("BtnNextGo/BoxMark"));
}

TEST_CASE("upgrades lead back to the window before a level, and both work as tabs of one window") {
    UpgradeDesk game(0, 0);
    game.Click("BGGroup/CloseButton");
    game.Run(1);
    CHECK(game.Find("UICurrencyGroup/Root/EnergyButton"));
    game.Click("BtnNextGoToLevel");
    game.Click("LevelGroup/UpgradeButton");
    game.Click("BGGroup/CloseButton");
    CHECK(game.Window(UINameConst::LevelObjUI));
    game.Run(1);
    CHECK_FALSE(game.Find("UICurrencyGroup/Root/EnergyButton"));  // home's counters stay away
    game.Click("BGGroup/CloseButton");

    UIManager::Instance().OpenWindow(UpgradeAndLevelController::Path, UIWindowType::Fixed, {1});
    game.Click("LevelGroup/UpgradeButton");
    CHECK_FALSE(game.Find("PlayButtonGroup"));
    game.Click("102");
    game.Click("LevelTab");
    game.Click("PlayButtonGroup");
    CHECK(game.RunUntil([] { return ClientMgr::Instance().IsInTheGame; }));
    game.Run(1);
    CHECK_FALSE(game.Window(UpgradeAndLevelController::Path));
}

TEST_CASE("who has looked at the upgrades before one of the first levels is not sent into it") {
    for (int levelId : {11001, 11002, 11003}) {
        CAPTURE(levelId);
        TestGame game({.Prepare = [=] { StraightToLevel::Prepare(levelId); }});
        int energy = HotelEnergyModel::Instance().EnergyNumber();
        game.Click("BtnNextGoToLevel");
        game.Click("LevelGroup/UpgradeButton");
        game.Click("BGGroup/CloseButton");
        game.Run(8);
        CHECK(game.Window(UINameConst::LevelObjUI));
        CHECK_FALSE(ClientMgr::Instance().IsInTheGame);
        CHECK(HotelEnergyModel::Instance().EnergyNumber() == energy);
    }
}

TEST_CASE("the grand hotel takes diamonds for the last touch of its suites and slot machines") {
    constexpr int Suites = 105, Slots = 111;
    TestGame game({.Prepare = [] {
        StraightToLevel::Prepare(13004);
        LevelWindows::OwnDiamonds(40);
        for (int id : {Suites, Slots}) UpgradeDesk::Facility(id).UpgradeNow();
    }});
    const int left = HotelUpgradeModel::UpgradesLeft(false);  // nobody's task asks for diamonds
    game.Click("BtnUpgrade");
    for (int id : {Suites, Slots}) {  // the second is too dear by then
        CAPTURE(id);
        UpgradeWindow::Get()->SelectItem(id);
        game.Run(1);
        CHECK(game.Find("DiamondCell"));
        CHECK_FALSE(game.Find("GoldCell"));
        game.Click("ContentGroup/UpgradeButton");
        game.Run(1);
        CHECK(LevelWindows::Diamonds() == 10);
        CHECK(UpgradeDesk::Facility(id).IsUpgrading() == (id == Suites));
    }

    CHECK(HotelUpgradeModel::UpgradesLeft(false) == left);
    CHECK(HotelUpgradeModel::UpgradesLeft(true) == left + 1);

    // The cheapest are those that cost the fewest coins, whatever diamonds they take.
    HotelCoinModel::Instance().SetCoin(1500);
    for (int diamonds : {0, 90}) {
        LevelWindows::OwnDiamonds(diamonds);
        CHECK(UpgradeDesk::Model().ShowUpgradeBtnRedPoint() == (diamonds > 0));
    }
}
