#include <set>

#include "MissingFiles.h"
#include "TestOffers.h"
#include "engine/data/Files.h"
#include "events/EventLevels.h"
#include "events/TestEvents.h"
#include "events/fashiongift/FashionGiftModel.h"
#include "events/fashiongift/UIMain.h"
#include "level/Upgrades.h"
#include "meta/fashion/UIPurchaseFashionController.h"
#include "player/fashion/HotelFashionModel.h"
#include "save/records/StorageGifts.h"

namespace {

using namespace TestOffers;

struct FashionGame : TestEvents {
    static constexpr const char *Entrance = "EventFashionGift_UIEntrance", *Buy = "UIMain/Root/Button";
    static constexpr int Tails = 107, BallGown = 108, Page = 105;

    explicit FashionGame(TestStart start = {}) : TestEvents({.Types = {"OPS_EVENT_TYPE_FASHION_GIFT"}, .Game = start}) {
        Gift().GetData().GroupId = 1;
    }

    static EventFashionGift::Model& Gift() { return EventFashionGift::Model::Instance(); }
    static bool IsShown() { return bool(Window(EventFashionGift::UIMain::Path)); }
    static bool Owns(int outfit) { return HotelFashionModel::Instance().IsOwned(outfit); }
    static void Give(int outfit) { HotelFashionModel::Instance().AddFashion(outfit, 0, ItemChangeReason::Debug); }
    void Open() {
        EventLevels::ClickEntrance(*this, Entrance);
        Run(0.6);
    }
    void Turn(const std::string& arrow) {
        Click("Navagation/" + arrow);
        Run(0.7);
    }
    bool PopsAfterLevel(bool isWon) {
        EventLevels::Enter(*this);
        (isWon ? EventLevels::Win : EventLevels::Lose)(*this);
        EventLevels::GoHome(*this);
        return RunUntil(&IsShown, 3);
    }
};

}  // namespace

TEST_CASE("whatever the store answers, a pack of fashion is paid once or not at all, and ends the offer") {
    for (Payment payment : AllPayments) {
        CAPTURE(int(payment));
        FashionGame game;
        int diamonds = Diamonds();
        game.Open();
        game.Click(game.Buy);
        Pay(game, payment);
        game.FetchList();
        CHECK(Diamonds() - diamonds == (IsPaid(payment) ? 70 : 0));
        CHECK(game.Owns(game.Tails) == IsPaid(payment));
        CHECK_FALSE(game.Owns(game.BallGown));
        CHECK(game.IsShown() == !IsPaid(payment));
        CHECK(game.Gift().IsActivityOpened() == !IsPaid(payment));
    }
}

TEST_CASE("the carousel sells the pack in its middle, whose outfits are shown one by one after the chest") {
    FashionGame game;
    game.Open();
    Picture(game, "fashion_first");
    CHECK_FALSE(game.Find("Navagation/Left"));
    std::string single = game.Text(game.Buy);
    game.Turn("Right");
    game.Turn("Right");
    CHECK_FALSE(game.Find("Navagation/Right"));

    Node& content = *game.Find("UIMain/Root/Scroll View/Viewport/Content");
    content.SetLocalPosition(content.LocalPosition() + Vec3{400, 0, 0});
    game.Run(1);
    CHECK(std::abs(game.Find("Pack2")->Position().X - game.Find(game.Buy)->Position().X) < 0.1f);
    CHECK(game.Text(game.Buy) != single);
    Picture(game, "fashion_pair");

    game.Click(game.Buy);
    Pay(game);
    CHECK((game.Owns(game.Tails) && game.Owns(game.BallGown)));
    CHECK_FALSE(UIPurchaseFashionController::IsOpen());
    std::set<std::string> shown;
    for (int taps = 0; taps < 40; ++taps) {
        if (UIPurchaseFashionController::IsOpen()) shown.insert(game.Text("UIPurchaseFashion/Root/Name"));
        game.TapAt({667, 80});
        game.Run(0.4);
    }
    CHECK(shown.size() == 2);
    CHECK_FALSE(UIPurchaseFashionController::IsOpen());
}

TEST_CASE("only a set of which the player has nothing is offered, and it is drawn once") {
    FashionGame game;
    auto& record = game.Gift().GetData();
    game.Give(game.BallGown);
    CHECK_FALSE(game.Gift().IsActivityOpened());
    record.GroupId = 0;
    CHECK(game.Gift().IsActivityOpened());
    CHECK(record.GroupId == 2);
    game.Give(game.Page);
    record.GroupId = 0;
    CHECK_FALSE(game.Gift().IsActivityOpened());
    CHECK(record.GroupId == -1);
}

TEST_CASE("the fashion gift opens by itself after a won level, once a day") {
    FashionGame game;
    Upgrades::GrantAll();  // else home recommends one first
    CHECK_FALSE(game.PopsAfterLevel(false));
    CHECK(game.PopsAfterLevel(true));
    CHECK_FALSE(game.PopsAfterLevel(true));
}

TEST_CASE("the button of the fashion gift comes with the event's files, which each way home asks for again") {
    bool fails = false;
    FashionGame game({.BeforeEachStart = MissingFiles("bgmactivity", fails)});
    REQUIRE(Files::Remove(Folder::Downloads, "audios/bgmactivity.ab") == FileResult::Done);
    fails = true;
    for (const char* error : {"404.Response is not ok", "can not download"}) game.ExpectError(error);
    game.Restart();
    game.FetchList();
    game.Run(1);
    CHECK_FALSE(game.Find(game.Entrance));

    fails = false;
    EventLevels::Enter(game);
    EventLevels::GoHome(game);
    CHECK(game.WaitFor(game.Entrance, 3));
}

TEST_CASE("the wardrobe has a button for the fashion gift") {
    FashionGame game;
    UIManager::Instance().OpenWindow(UINameConst::UIFashion);
    game.Run(1);
    Picture(game, "fashion_wardrobe");
    game.Click(std::string("EventButtons/") + game.Entrance);
    CHECK(game.IsShown());
}
