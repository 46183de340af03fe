#include "level/Player.h"
#include "meta/levelui/LevelWindows.h"
#include "player/upgrades/HotelUpgradeModel.h"

namespace {

// The round that players go again and again, by its buttons alone: the second level is won, its chest opened, an
// upgrade bought and delivered; the third is lost and tried again.
class WholeRound : public TestGame {
public:
    static constexpr int StartCoins = 1000, ChestCoins = 100, Trolley = 101;

    explicit WholeRound(bool losesPower) : TestGame({.Prepare = &Begin}), _losesPower(losesPower) {}

    void Step() {
        if (!_losesPower) return;
        Run(1.1);  // what has changed is on the disk within a second
        CutOff();
    }
    void WaitForLevel() {
        REQUIRE(RunUntil([] { return ClientMgr::Instance().IsInTheGame && TestLevel::Level().IsStart; }));
    }
    void WaitFor(const char* window) {
        REQUIRE_MESSAGE(RunUntil([=] { return bool(Window(window)); }, 600), window);
    }
    static HotelUpgradeItem& Facility() { return *ClientMgr::Instance().UpgradeModel->GetUpgradeItemByID(Trolley); }

private:
    static void Begin() {
        StraightToLevel::Prepare(11002);
        HotelCoinModel::Instance().SetCoin(StartCoins);
    }

    bool _losesPower;
};

}  // namespace

static void GoTheRound(bool losesPower) {
    using LevelWindows::Coins;
    WholeRound game(losesPower);

    game.Click("BtnNextGoToLevel");
    game.Click("PlayButtonGroup");
    game.WaitForLevel();
    REQUIRE(Player(game).Play());
    game.WaitFor(UINameConst::LevelResult);
    int coins = Coins();
    CHECK(coins > game.StartCoins);
    game.Step();
    if (!losesPower) game.Click("ContinueButton");

    game.WaitFor(UINameConst::LevelProgressRewardUI);
    game.Step();
    CHECK(Coins() == coins);
    game.WaitFor(UINameConst::GiftBagWindow);
    game.Step();
    coins += game.ChestCoins;
    CHECK(Coins() == coins);
    while (game.Window(UINameConst::GiftBagWindow)) {
        game.TapAt({100, 400});
        game.Run(0.5);
    }

    game.Run(3);
    if (!game.Window(UINameConst::UpgradeUI)) game.Click("BtnUpgrade");  // unless it has recommended itself
    game.Click("101");
    coins -= game.Facility().Config()->Coins;
    game.Click("ContentGroup/UpgradeButton");
    game.Step();
    if (!game.Window(UINameConst::UpgradeUI)) game.Click("BtnUpgrade");  // at home, the van waits for the star's use
    game.WaitFor(UINameConst::DeliveryUI);
    game.Step();
    CHECK(game.Facility().Level() == 1);
    CHECK(Coins() == coins);
    if (!losesPower) {
        game.Click("OKButton");
        game.Click("BGGroup/CloseButton");
    }

    int energy = LevelWindows::Energy();
    game.Click("BtnNextGoToLevel");
    game.Click("PlayButtonGroup");
    game.WaitForLevel();
    game.WaitFor(UINameConst::LevelChanceUI);
    game.Click("BGGroup/CloseButton");
    game.WaitFor(UINameConst::LevelFail);
    game.Step();
    CHECK(LevelWindows::Energy() == energy - 1);
    CHECK(Coins() == coins);
    game.Click(losesPower ? "BtnNextGoToLevel" : "RetryButton");
    if (losesPower) game.Click("PlayButtonGroup");
    game.Run(1);
    game.WaitForLevel();
    CHECK(ClientMgr::Instance().CurLevelId() == 11003);
}

TEST_CASE("a whole round, won and lost, pays and charges everything once") { GoTheRound(false); }
TEST_CASE("a whole round comes to the same when the power fails after each step") { GoTheRound(true); }
