#include "events/gifts/ChainGame.h"
#include "level/ClientMgr.h"
#include "ui/tasks/TaskSystem.h"

using namespace TestChains;

TEST_CASE("the stage gift opens pack by pack, and gives the last one by itself") {
    ChainGame game(Activity::StageGiftChain);
    game.Open();
    int diamonds = Diamonds();
    game.Pick(1);
    game.Run(0.6);
    CHECK(game.Find("Gift1/Buble"));
    CHECK_FALSE(game.Window(PaymentSheet::Path));
    Picture(game, "stage");
    game.Pick(2);
    CHECK_FALSE(game.Find("Gift1/Buble"));
    game.Run(2.1);
    CHECK_FALSE(game.Find("Gift2/Buble"));

    game.Get(0);
    CHECK_FALSE(game.Find("Gift1/Body/lockImage"));
    Picture(game, "stage_bought");
    game.Get(1);
    game.SeeChest();
    CHECK(Diamonds() - diamonds == 62 + 160 + 180);
    game.Close();
    CHECK_FALSE(game.Find(game.Entrance()));
    CHECK(UIMask::MaskCount() == 0);
}

TEST_CASE("a pack that is paid is ticked off, and then says that it is bought") {
    ChainGame game(Activity::CorsairGiftChain);
    game.Open();
    game.Pick(0);
    Pay(game);
    REQUIRE(game.WaitFor("Gift0/Body/BoughtBg", 2));
    game.Run(0.5);
    CHECK_FALSE(game.Find("Gift0/Body/Bought"));
    Picture(game, "corsair_ticked");
    game.Run(0.2);
    CHECK(game.Find("Gift0/Body/Bought"));
    Picture(game, "corsair_bought");
}

TEST_CASE("a free pack that was earned behind a closed window lights the button, and comes once at the next opening") {
    for (const GiftChain* chain : {&Activity::StageGiftChain, &Activity::CorsairGiftChain}) {
        CAPTURE(chain->Folder);
        ChainGame game(*chain, "de");
        game.Open();
        Picture(game, std::string(chain->Folder) + "_de");
        game.Get(0);
        CHECK_FALSE(game.Gifts().HaveRedTip());
        game.BuyAndLeave(1);
        CHECK(game.Find(game.Entrance() + "/Reminder"));
        Picture(game, std::string(chain->Folder) + "_home");

        int diamonds = Diamonds();
        game.Open();
        game.SeeChest();
        game.Pick(2);
        CHECK(Diamonds() - diamonds == game.Gifts().GetGifts()[2].Items[0].Count);
        CHECK_FALSE(game.Gifts().IsActivityActive());
    }
}

TEST_CASE("chains open by themselves: never, once a day, or for as long as a free pack waits") {
    SUBCASE("corsair") { CHECK_FALSE(ChainGame(Activity::CorsairGiftChain).PopsAtHome()); }
    SUBCASE("stage gift") {
        ChainGame game(Activity::StageGiftChain);
        game.Gifts().Debug_ForgetPopup();
        CHECK(game.PopsAtHome());
        CHECK_FALSE(game.PopsAtHome());
        game.PassDays(1);
        CHECK(game.PopsAtHome());
    }
    SUBCASE("independence day") {
        ChainGame game(Activity::IndependenceDayChain);
        game.Open();
        CHECK(game.PopsAtHome());
        game.Run(0.6);
        Picture(game, "independence");
        game.Get(0);
        CHECK_FALSE(game.PopsAtHome());
    }
    SUBCASE("independence day, when its free pack can be taken no more") {
        ChainGame game(Activity::IndependenceDayChain);
        game.ToRewardTime();
        game.Gifts().OpenMainUI();
        game.Run(0.6);
        CHECK(game.Text("Root/Desc") == Localized("UI_gift_chain_over"));
        CHECK(game.Find("Gift0/Body/Free")->Get<Image>()->Grey);
        game.Pick(0);
        game.Run(0.6);
        CHECK_FALSE(game.Find("MiddleGroup/Title"));  // nothing happens
        CHECK(game.Gifts().GetGiftStatus(0) == Unlocked);
        CHECK_FALSE(game.Find("Buble"));
        game.Pick(1);
        CHECK(game.Find("Gift1/Buble"));
        Picture(game, "independence_over");
        CHECK_FALSE(game.PopsAtHome());
    }
}

TEST_CASE("the last pack of independence day is handed out when play is over") {
    ChainGame game(Activity::IndependenceDayChain);
    game.Open();
    for (size_t place : {0, 1, 2}) game.Get(place);
    CHECK(game.Gifts().HaveRedTip());
    int diamonds = Diamonds();
    SUBCASE("also to a player who was away until the event's end") {
        game.ToEnd();
        game.Run(2);
        game.Restart();
        game.Run(5);
        CHECK(Diamonds() - diamonds == 220);
        return;
    }
    game.ToRewardTime();
    SUBCASE("on the main map") { CHECK_FALSE(game.PopsAtHome()); }
    for (eMapMode mode : {eMapMode::Extreme, eMapMode::ChallengeCup}) {
        SUBCASE(mode == eMapMode::Extreme ? "to a player at the extreme levels" : "to a player in the cup") {
            ClientMgr::Instance().CurMapMode = mode;
            if (game.IsShown()) game.Close();
            TaskSystem::Model::Instance().StopTask();
            TaskSystem::Model::Instance().StartTask();
            game.Run(2);
        }
    }
    CHECK(Diamonds() - diamonds == 220);
    CHECK_FALSE(game.Gifts().IsActivityActive());
}

TEST_CASE("a free pack that was earned comes home when its run is over, also when the last payment is late") {
    for (const GiftChain* chain : {&Activity::StageGiftChain, &Activity::CorsairGiftChain}) {
        CAPTURE(chain->Folder);
        ChainGame game(*chain);
        game.Open();
        game.Get(0);
        const int paid = game.Gifts().GetGifts()[1].Items[0].Count, free = game.Gifts().GetGifts()[2].Items[0].Count;
        const int diamonds = Diamonds();
        SUBCASE("paid in time") {
            game.BuyAndLeave(1);
            game.ToEnd();
        }
        SUBCASE("paid when play is over") {
            game.Pick(1);
            Pay(game, Payment::Late, [&] { game.ToRewardTime(); });
        }
        SUBCASE("paid in the next round") {
            game.Pick(1);
            Pay(game, Payment::Late, [&] { game.ToNextRound(); });
        }
        game.Run(2);
        game.Restart();
        game.Run(5);
        CHECK(Diamonds() == diamonds + paid + free);
    }
}

TEST_CASE("a pack that is paid after its run brings what was ordered, and leaves the next run alone") {
    ChainGame game(Activity::CorsairGiftChain);
    game.Open();
    int diamonds = Diamonds();
    game.Pick(0);
    Pay(game, Payment::Late, [&] { game.ToNextRound(); });
    CHECK_FALSE(game.IsShown());
    CHECK(Diamonds() - diamonds == 100);
    CHECK(game.Gifts().GetGiftStatus(0) == Unlocked);
}

TEST_CASE("without a network not even a free pack is taken") {
    ChainGame game(Activity::IndependenceDayChain);
    game.Open();
    CheckRefusedOffline(game, "GiftRoot/Gift0");
    CHECK(game.Gifts().GetGiftStatus(0) == Unlocked);
}

TEST_CASE("the stage gift can't be closed for a second after a tap that buys") {
    ChainGame game(Activity::StageGiftChain);
    game.Open();
    Ref<Button> close = game.Find("UIMain/Root/CloseButton")->Get<Button>();
    game.Pick(0);
    close->Clicked();
    CHECK(game.IsShown());
    Pay(game, Payment::Failed);
    game.Run(1);
    close->Clicked();
    CHECK_FALSE(game.IsShown());
}

TEST_CASE("tables that lack a pack are refused") {
    ChainGame game(Activity::CorsairGiftChain);
    CHECK_THROWS(Activity::CorsairGiftChain.Read(R"({"base": [{"Id": 1}], "reward": [{"Id": 1}, {"Id": 2}]})"));
    CHECK_THROWS(Activity::IndependenceDayChain.Read(
        R"({"base": [{"ValidUserGroup": [0]}], "gift": [{"Id": 1, "ShopID": -1}]})"));
    CHECK(Activity::IndependenceDayChain.Read(R"({"base": [{"ValidUserGroup": [7]}], "gift": []})").Packs.empty());
}
