#include "TestEngine.h"
#include "TestRemoteConfig.h"
#include "TestTexts.h"
#include "app/platform/RijndaelManager.h"
#include "assets/personas/PlayerPropertiesManager.h"
#include "engine/data/Codec.h"
#include "engine/data/Preferences.h"
#include "net/account/AccountManager.h"
#include "net/remoteconfig/ChangeableConfig.h"
#include "net/unused/ABTestManager.h"
#include "personas_common.pb.h"
#include "save/StorageManager.h"
#include "save/records/StorageCommon.h"
#include "ui/common/CommonUtils.h"

using namespace Ferrunkit;
using Asset::ChangeableConfig;
using Ferrunkit::Account::AccountManager;
using Network::PlayerProperties::PlayerPropertiesManager;
using Network::PlayerProperties::PlayerPurchaseType;

namespace {
// A player who is logged in to the game's own server.
struct PlayerGame : TestEngine {
    TestTexts Texts;
    TestRemoteConfig Remote;
    ChangeableConfig& Config = ChangeableConfig::Instance();

    PlayerGame() {
        Log::SetSink([](LogLevel, std::string_view) {});
        StorageManager::Instance().Init({StorageRoot::Of<StorageCommon>()});
        Login();
    }
    void Login() {
        AccountManager::Instance().Clear();
        AccountManager::Instance().Login();
        Frames(10);
        REQUIRE(AccountManager::Instance().HasLogin());
    }
    StorageCommon& Common() { return *StorageManager::Instance().GetStorage<StorageCommon>(); }
};
}  // namespace

TEST_CASE("a text from outside takes the place of the shipped one") {
    PlayerGame game;
    CHECK(game.Config.AddChangeableConfig("table", "shipped") == "shipped");
    CHECK(game.Config.AddChangeableConfig("table", "") == "");
    game.Remote["table"] = "remote";
    CHECK(game.Config.AddChangeableConfig("table", "newer") == "remote");
    game.Remote.IsReady = false;
    CHECK(game.Config.GetRemoteStringValue("table") == "newer");
    CHECK(game.Config.GetRemoteStringValue("none") == "");
}

TEST_CASE("the server has the last word on the player's group") {
    PlayerGame game;
    auto groups = [&] {
        return game.Config.GetGroups() + (game.Config.IsTargetPlayer() ? "! " : "? ") + game.Config.GetGroupsAll();
    };
    CHECK(groups() == "? ");
    game.Remote["group"] = "Door_A";
    CHECK(groups() == "Door_A? ");
    game.Remote.Error = "no network";
    game.Config.FetchDataAsync();
    game.Frames(5);
    CHECK(groups() == "Door_A? ");
    CHECK_FALSE(game.Config.HasNewRemoteData);
    game.Remote.Error = "";
    game.Config.FetchDataAsync();
    CHECK(game.Config.HasNewRemoteData);
    game.Frames(5);
    CHECK(groups() == "Door_A! Door_A");
    game.Config.SetGroupId("Stairs_B");
    game.Config.SetGroupId("Door");  // a part of a name that was there before
    CHECK(groups() == "Door! Door_A,Stairs_B");
    game.Config.SetGroupId("");
    game.Remote["group"] = "";
    CHECK(groups() == "? Door_A,Stairs_B");
    game.Login();
    CHECK(groups() == "Door_A! Door_A,Stairs_B");
}

TEST_CASE("marketing's levels are those of the player's country") {
    PlayerGame game;
    auto first = [&](const char* country) {
        game.Common().Country = country;
        return game.Config.GetTaichiAC25Config().thresholds[0];
    };
    CHECK(first("DE") == 0.97f);
    game.Remote["taichi_configs"] = R"({"DE": {"android": {"thresholds": [3, 2]}}, "FR": {"ios": {"thresholds": [5]}},
                                        "OTHERS": {"android": {"thresholds": [1]}}})";
    game.Config.FetchDataAsync();
    for (const char* broken : {"<html>", R"({"DE": 7})", ""}) {
        CHECK(first("de") == 3);
        CHECK(first("FR") == 0.97f);
        CHECK(first("GB") == 1);
        game.Remote["taichi_configs"] = broken;
        game.Config.FetchDataAsync();
    }
}

TEST_CASE("what the server knows of the player is there at the next start too") {
    PlayerGame game;
    auto& player = PlayerPropertiesManager::Instance();
    game.Common().Email = "me@home";
    std::string heard;
    auto hear = [&](bool isDone) { heard += isDone ? '+' : '-'; };
    player.Init(hear);
    player.Sync(hear);
    CHECK(heard == "-");
    game.Frames(5);
    CHECK(heard == "-+");
    CHECK(player.IsInitialized());
    game.Run(120);  // by itself
    CHECK(player.PlayerProperties().email() == "me@home");
    CHECK(player.PlayerProperties().player_id() == game.Common().PlayerId);

    CHECK(CommonUtils::GetLastLoginTime() == 0);
    int64_t now = Clock::Instance().UtcMilliseconds();
    game.Login();  // two minutes after the first time
    player.Sync();
    game.Frames(5);
    CHECK(now - CommonUtils::GetLastLoginTime() == doctest::Approx(120'000).epsilon(0.01));

    Preferences::Instance().SetText("PlayerPropertiesPb", "damaged!");
    player.Init();
    CHECK(player.PlayerProperties().email() == "me@home");
    Network::API::Protocol::Personas other;
    other.set_email("you@home");
    Preferences::Instance().SetText("PlayerPropertiesPb", Codec::Base64(other.SerializeAsString()));
    player.Init();
    CHECK(player.PlayerProperties().email() == "you@home");
}

TEST_CASE("who will pay follows from purchases, then from the campaign, then from the remote service") {
    constexpr const char* likely = "purchase_probability_most_likely";
    constexpr const char* maybe = "purchase_probability_middle";
    struct {
        const char* name;
        std::vector<std::string> flags;
        std::string campaigns;
        int cents, type, saved;
    } cases[] = {
        {"nothing known", {}, "{}", 0, 0, 0},
        {"guessed", {maybe}, "{}", 0, 3, 0},
        {"the more likely first", {maybe, likely}, "{}", 0, 2, 0},
        {"has paid", {maybe}, R"({"summersale": 4})", 100, 1, 0},
        {"by campaign", {likely}, R"({"winter": 5, "uk": 0, "sale": "x", "SummerSale": " 7 ", "": 8})", 0, 7, 7},
        {"any campaign", {likely}, R"({"": 8})", 0, 8, 8},
        {"no table", {likely}, "[1]", 0, 2, 0},
    };
    for (auto& test : cases) {
        CAPTURE(test.name);
        PlayerGame game;
        for (auto& flag : test.flags) game.Remote[flag] = "true";
        game.Texts["server/configs"] = R"({"campaigns_group": )" + test.campaigns + "}";
        game.Common().RevenueUSDCents = uint64_t(test.cents);
        game.Common().Marketing.Campaign = "Summer Sale UK";
        auto& player = PlayerPropertiesManager::Instance();
        for (int i = 0; i < 2; ++i) {
            game.Run(121);
            CHECK(int(player.PurchaseType()) == test.type);
            CHECK(game.Common().AdsPredictUserGroup == test.saved);
            CHECK(player.PlayerPurchaseTypeMarketingOverride() == (test.saved != 0));
        }
    }
}

TEST_CASE("what trials change is kept enciphered") {
    TestEngine engine;
    CHECK(Network::ABTest::ABTestManager::GetConfig("door") == "");
    Preferences::Instance().SetText("ABTEST_door", RijndaelManager::Instance().ToBase64("red"));
    CHECK(Network::ABTest::ABTestManager::GetConfig("door") == "red");
}
