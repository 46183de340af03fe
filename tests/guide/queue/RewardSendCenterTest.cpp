#include "TestGame.h"
#include "guide/queue/RewardSendCenter.h"
#include "net/APIManager.h"
#include "ui/cheats/Cheat.h"
#include "ui/tasks/TaskSystem.h"

namespace {

constexpr int Diamond = 101;

int Diamonds() { return Save::Hotel().DiamondData.GetValue(); }

RewardSendCenter::Model::Record Owe(const std::string& eventId, int diamonds, int64_t inSeconds = 0) {
    auto record = RewardSendCenter::Model::Record::New();
    record->EventId = eventId;
    record->RewardIds.Add(Diamond);
    record->RewardCounts.Add(diamonds);
    record->BiReason = "MAIL";
    auto now = int64_t(Ferrunkit::Network::API::APIManager::Instance().GetServerTime());
    record->SendTime = std::to_string(now + inSeconds * 1000);
    CommonEvent::DispatchEvent(EventEnum::RESIGTER_SENDCENTER_REWARD, record);
    return record;
}

// The next visit; true when it has brought a chest.
bool ComeHome(TestGame& game, int64_t secondsAway = 0) {
    game.Run(1.5);
    game.CutOff(secondsAway);
    return game.RunUntil([] { return bool(TestGame::Window(UINameConst::GiftBagWindow)); }, 2);
}

}  // namespace

TEST_CASE("what events owe is paid at home when it is due: once, one reward a visit, in their order") {
    TestGame game;
    game.Run(1);
    int before = Diamonds();
    Owe("race", 1000);
    Owe("race", 5, 3600);                          // in its place
    Owe("garden", 20)->Content = "UI_event_owed";  // as older saves have it, without a value
    Owe("called off", 300);
    CommonEvent::DispatchEvent(EventEnum::LOGOUT_SENDCENTER_REWARD, "called off");

    Owe("streak", 400);

    CHECK(ComeHome(game));
    CHECK(Diamonds() == before + 20);  // while its chest is still shut
    REQUIRE(game.RunUntil([&] { return bool(game.Find("Tip/Content/Text")); }));
    CHECK(game.Text("Tip/Content/Text").find('{') == std::string::npos);
    CHECK(ComeHome(game, 3600));
    CHECK(Diamonds() == before + 25);
    CHECK(ComeHome(game));
    CHECK_FALSE(ComeHome(game));
    CHECK(Diamonds() == before + 425);
}

TEST_CASE("outfits in what is owed are shown one after another, once their chest has closed") {
    TestGame game;
    game.Run(1);
    auto record = Owe("pass", 5);
    for (int outfit : {2102, 2202}) {
        record->RewardIds.Add(outfit);
        record->RewardCounts.Add(1);
    }
    CHECK(ComeHome(game));
    auto isShown = [] { return bool(TestGame::Window(UINameConst::UIPurchaseFashion)); };
    CHECK_FALSE(isShown());
    REQUIRE(game.RunUntil([&] { return game.TapAt({60, 400}), isShown(); }));
    for (int shown = 0; shown < 2; ++shown) {
        CHECK_FALSE(TaskSystem::Model::Instance().IsHomeQuiet());
        game.Click("UIPurchaseFashion/Root/CloseButton");
        game.Run(1);
    }
    CHECK_FALSE(isShown());
}

TEST_CASE("an owed reward whose record is faulty is still paid, and only once") {
    TestGame game;
    game.Run(1);
    int before = Diamonds();
    auto record = Owe("race", 5);
    record->RewardIds.Add(601);  // without a count
    record->SendTime = "soon";
    record->Content = "UI_progress";  // wants two values
    record->ContentParams.Add("1");
    record->BoxType = 99;
    for (int i = 0; i < 6; ++i) record->BiReasonParams.Add("x");

    CHECK(ComeHome(game));
    CHECK_FALSE(ComeHome(game));
    CHECK(Diamonds() == before + 5);
}

TEST_CASE("a cheat pays an owed reward before its time") {
    TestGame game;
    int before = Diamonds();
    Owe("race", 5, 3600);
    game.Run(1);
    for (const DebugCfg& cheat : RewardSendCenter::Model::GetDebugCfg()) cheat.ClickCallBack({});
    CHECK(Diamonds() == before + 5);
    CHECK_FALSE(ComeHome(game, 3600));
}
