/*
 * Offers entrances to features on the home screen and checks where their buttons stand, in which
 * order, and when they go. EntranceGame registers entrances whose feature is open as long as their
 * id is in Open, and draws plain buttons that note their clicks. A test changes Open or a red
 * point first and then sends the event that makes the areas look again, since a change of Open by
 * itself moves nothing. Area 1 is the long column, area 2 holds the fold's button, and area 3 the
 * strip that it opens.
 */
#include <set>

#include "TestGame.h"
#include "meta/home/UIMainGroupController.h"
#include "meta/home/entrances/UIEntrance.h"
#include "meta/home/entrances/UIEntranceAreaMerge.h"
#include "player/progress/ControlCenterModel.h"
#include "ui/window/PointerListeners.h"

namespace {

using Ids = std::vector<std::string>;

// Ties the red point test.gift to the entrance StageGift, so that Light with this key acts on that
// button. The next one does the same for LevelRush.
const Registered<EntranceBadge> NAMELESS{{"test.gift", "StageGift"}};
const Registered<EntranceBadge> NAMELESS{{"test.rush", "LevelRush"}};

// A home with entrances of the test's own, under ids of the table.
struct EntranceGame : TestGame {
    EntranceGame() {
        Run(1);                                        // the films' ladder begins
        ControlCenterModel::LogoutEntrance("AdTask");  // which every home has
        // Logging out comes first and leaves a button that has already been made, so that is
        // destroyed too. Otherwise a test that offers AdTask itself would find two.
        if (auto button = UIEntrance::AtHome()->GetEntrance("AdTask")) button->DestroyNow();
    }

    // Returns the number of this registration, which tells apart two entrances of the same id.
    // Both functions keep a pointer to the game and look into Open when they are asked, so erasing
    // an id there closes the feature from the next update on.
    int Offer(const std::string& id, bool isMultiple = false) {
        Open.insert(id);
        return ControlCenterModel::RegisterEntrance(
            id, [=, this] { return Open.contains(id); }, [=, this](Node& parent) { return Draw(parent, id); },
            isMultiple);
    }

    Ref<Node> Draw(Node& parent, const std::string& id) {
        // The node is named after the id, which lets In read the order of an area from the names.
        Node& button = parent.AddChild(id);
        button.SetSize({104, 104});
        button.Add<Image>().SetSprite("UICommon/pic_gift");
        MakeButton(button).Clicked.Add([=, this] { Clicked.push_back(id); });
        return button;
    }

    // Asks about the given ids alone; the half second lets the buttons settle.
    void Update(Ids ids) {
        UIEntranceUpdate{std::move(ids)}.Dispatch();
        Run(0.5);
    }

    void Light(const char* key, bool isLit) {
        CommonEvent::DispatchEvent(EventEnum::OnRedUpdate, key, isLit);
        Frames(5);
    }

    static Ids In(int area) {
        Ids names;
        for (const auto& button :
             UIEntrance::AtHome()->GetArea(area)->GetComponent<ScrollRect>()->Content->Children()) {
            names.push_back(button->Name);
        }
        return names;
    }

    std::set<std::string> Open;
    Ids Clicked;
};

}  // namespace

TEST_CASE("entrances stand in their areas by order, and come and go when their feature says so") {
    EntranceGame game;
    for (const char* id : {"StageGift", "EventColor", "PiggyBank"}) game.Offer(id);
    int older = game.Offer("SpecialOffer", true);
    game.Offer("SpecialOffer", true);
    ControlCenterModel::RegisterEntrance(
        "MagicGift", [] { return true; }, [](Node&) -> Ref<Node> { throw std::runtime_error("no picture"); });
    // Has to be announced before the update, which makes the buttons and meets the exception. The
    // entrances around the broken one are still made.
    game.ExpectError("Create entrance button [MagicGift] failed");
    UIMainGroupController::Instance()->UpdateButtons();
    // The order comes from the table: StageGift was offered first and stands last.
    CHECK(game.In(1) == Ids{"SpecialOffer", "SpecialOffer", "PiggyBank", "StageGift"});
    CHECK(game.In(2) == Ids{"EventColor"});
    CHECK(UIEntrance::AtHome()->GetEntrances("SpecialOffer").size() == 2);

    game.Open.erase("PiggyBank");
    game.Open.erase("EventColor");
    // The id alone would fit both offers; the number picks the older one, and the other stays.
    CommonEvent::DispatchEvent(EventEnum::HOTEL_ENTRANCE_Destroy, "SpecialOffer", older);
    game.Update({"PiggyBank"});
    CHECK(game.In(1) == Ids{"SpecialOffer", "StageGift"});
    CHECK(game.In(2) == Ids{"EventColor"});  // nobody has asked
    CHECK_FALSE(UIEntrance::AtHome()->GetEntrance("PiggyBank"));
}

TEST_CASE("a long column of entrances has arrows, which tell of a red point out of sight") {
    EntranceGame game;
    Ids ids{"Growth", "RvShop", "AdTask", "PiggyBank", "StageGift"};
    // The special order counts while the entrance's red point is lit. With 1 it stays at the
    // bottom, out of sight, as the arrow's reminder needs; with 500, further down, it goes to the
    // top.
    ControlCenterModel::Instance().GetConfigEntrance("StageGift")->SpecialOrder = 1;
    for (const auto& id : ids) game.Offer(id);
    game.Update(ids);
    CHECK(game.Find("Area1/ButtonGroup/Down"));
    CHECK_FALSE(game.Find("Area1/ButtonGroup/Up"));
    CHECK_FALSE(game.Find("Down/Reminder"));

    game.Light("test.gift", true);
    CHECK(game.Find("Down/Reminder"));
    // Zero is the lower end of the column, so what is hidden now lies above.
    game.Find("Area1")->Get<ScrollRect>()->SetPosition({0, 0});
    game.Frames(3);
    CHECK(game.Find("Area1/ButtonGroup/Up"));
    CHECK_FALSE(game.Find("Area1/ButtonGroup/Down"));

    ControlCenterModel::Instance().GetConfigEntrance("StageGift")->SpecialOrder = 500;
    // Sent again though the point is lit already, because the order is looked up when the event
    // comes.
    game.Light("test.gift", true);
    CHECK(game.In(1).front() == "StageGift");
    game.Light("test.gift", false);
    CHECK(game.In(1) == ids);

    game.Open.erase("Growth");
    game.Update({"Growth"});
    // Four buttons fit without scrolling, so the arrow goes, although the column stood at its end.
    CHECK_FALSE(game.Find("Area1/ButtonGroup/Up"));
}

TEST_CASE("folded entrances: one stands in the fold's place, several open as a strip") {
    EntranceGame game;
    game.Offer("EventColor");   // of order 50
    game.Offer("EventGarden");  // 40
    game.Offer("LevelRush");    // 100
    // The test runs from its start once for each subcase. One time LevelRush joins a fold that
    // holds a single entrance, the other time both arrive together, and from here on the outcome
    // must be the same.
    SUBCASE("one after the other") {
        game.Open.erase("LevelRush");
        game.Update({"EventColor", "EventGarden"});
        CHECK(game.Find("MergeButton/EventGarden"));
    }
    SUBCASE("two in one frame") { game.Update({"EventColor", "EventGarden", "LevelRush"}); }
    game.Open.insert("LevelRush");
    game.Update({"LevelRush"});
    // The fold stands by the highest order within it: 100 for LevelRush, before the 50 of
    // EventColor. With EventGarden alone it has 40 and comes after, as is checked further down.
    CHECK(game.In(2) == Ids{"MergeButton", "EventColor"});
    CHECK(game.In(3) == Ids{"EventGarden", "LevelRush"});
    CHECK_FALSE(game.TryClick("LevelRush"));

    game.Click("MergeButton/Root");
    game.Click("LevelRush");
    // Needs no second press on the fold, since a click inside the strip leaves it open.
    game.Click("EventGarden");
    CHECK(game.Clicked == Ids{"LevelRush", "EventGarden"});
    game.Light("test.rush", true);
    CHECK(game.Find("MergeButton/Root/Reminder"));
    game.Light("test.rush", false);
    CHECK_FALSE(game.Find("MergeButton/Root/Reminder"));
    // A click on a button outside the strip closes it.
    game.Click("EventColor");
    game.Run(0.3);
    CHECK_FALSE(game.TryClick("LevelRush"));

    game.Click("MergeButton/Root");
    game.Frames(3);  // while it unfolds
    game.Open.erase("LevelRush");
    game.Update({"LevelRush"});
    CHECK(game.In(2) == Ids{"EventColor", "MergeButton"});
    // With one entrance left, that button stands in for the fold's own, even when the change comes
    // in the middle of the unfolding.
    CHECK_FALSE(game.Find("MergeButton/Root"));
    game.Click("MergeButton/EventGarden");
    CHECK(game.Clicked.back() == "EventGarden");

    game.Open.insert("LevelRush");
    game.Update({"LevelRush"});
    CHECK(game.In(3) == Ids{"EventGarden", "LevelRush"});
    game.Open = {"EventColor"};
    game.Update({"LevelRush", "EventGarden"});
    // An empty fold leaves no button behind.
    CHECK(game.In(2) == Ids{"EventColor"});
}
