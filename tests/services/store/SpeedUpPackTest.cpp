#include "TestOffers.h"
#include "app/util/TimeUtils.h"
#include "debug/StraightToLevel.h"
#include "level/ClientMgr.h"
#include "meta/upgrades/window/UpgradeWindow.h"
#include "player/progress/HotelMapModel.h"
#include "player/upgrades/HotelUpgradeModel.h"
#include "player/wallet/HotelCoinModel.h"

namespace {

using namespace TestOffers;

struct PackBuyer : TestGame {
    static constexpr const char* Buy = "HotelUpgradeAcceleratePack/Root/Button";
    static constexpr const char* Close = "HotelUpgradeAcceleratePack/Root/close";

    explicit PackBuyer(int level = 11012) : TestGame({.Prepare = [=] { StraightToLevel::Prepare(level); }}) {}

    static Saved<bool>& HasPack(int mapId) {
        return HotelMapModel::Instance().GetStorageByMapID(mapId)->UnLockUpgradeAcceleratePack;
    }
    static bool IsOffered() { return bool(Window(UINameConst::UpgradeAcceleratePackUI)); }
    void OpenOffer() {
        Click("BtnUpgrade");
        Click("AccelerateButton");
        Run(0.6);
    }
};

}  // namespace

TEST_CASE("however the purchase of the speed-up pack ends, one that is paid counts, with or without its window") {
    PackBuyer game;
    for (Payment payment : AllPayments) {
        CAPTURE(int(payment));
        game.HasPack(11) = false;
        int diamonds = Diamonds();
        game.OpenOffer();
        Picture(game, "speedup");
        CHECK_FALSE(UpgradeWindow::Get());
        game.Click(game.Buy);
        Pay(game, payment, [&] {
            if (payment == Payment::Late) game.Click(game.Close);
        });
        game.Run(2);
        CHECK(Diamonds() - diamonds == (IsPaid(payment) ? 100 : 0));
        CHECK(game.HasPack(11).Get() == IsPaid(payment));
        CHECK(game.IsOffered() == !IsPaid(payment));
        if (game.IsOffered()) game.Click(game.Close);
        if (payment == Payment::AfterRestart) continue;
        REQUIRE(game.RunUntil([] { return bool(UpgradeWindow::Get()); }));
        CHECK(bool(game.Find("AccelerateButton/LockImage")) == !IsPaid(payment));
        game.Click("BGGroup/CloseButton");
    }
}

TEST_CASE("a speed-up pack that is paid late is for the hotel in which it was ordered, and halves what ran there") {
    PackBuyer game(12002);
    auto stored = HotelMapModel::Instance().GetStorageByMapID(12)->Upgrades[0];
    game.OpenOffer();
    game.Click(game.Buy);
    Pay(game, Payment::Late, [&] {
        game.Click(game.Close);
        game.Click("BGGroup/CloseButton");
        game.Run(1);
        ClientMgr::Instance().EnterMap(11);
        stored->Lasttime = Ferrunkit::Utils::TotalSeconds();
    });
    REQUIRE(ClientMgr::Instance().CurMapId() == 11);
    CHECK(game.HasPack(12).Get());
    CHECK_FALSE(game.HasPack(11).Get());

    const int64_t started = stored->Lasttime, paidAt = Ferrunkit::Utils::TotalSeconds();
    game.SkipSeconds(10);
    for (int mapId : {12, 11, 12}) {
        ClientMgr::Instance().EnterMap(mapId);
        game.Run(3);
    }
    auto takes = int64_t(ClientMgr::Instance().UpgradeModel->GetConfigByID(stored->Id)->DeliveryTime);
    CHECK(std::abs(started - stored->Lasttime - (started + takes - paidAt) / 2) <= 1);
}

TEST_CASE("the speed-up pack offers itself after some upgrades, and isn't sold offline") {
    PackBuyer game;
    HotelCoinModel::Instance().SetCoin(100'000);
    ClientMgr::Instance().UpgradeModel->MapConfig->SpeedupTims = 2;
    game.Click("BtnUpgrade");
    for (int facility : {102, 107}) {
        CHECK_FALSE(game.IsOffered());
        UpgradeWindow::Get()->SelectItem(facility);
        ClientMgr::Instance().UpgradeModel->GetConfigByID(facility)->DeliveryTime = 600;
        game.Click("ContentGroup/UpgradeButton");
        game.Run(1);
    }
    REQUIRE(game.IsOffered());
    CHECK(game.Text(game.Buy) == "$4.99");
    CHECK(game.Text("reward1/Text") == "x100");
    CheckRefusedOffline(game, game.Buy);
}
