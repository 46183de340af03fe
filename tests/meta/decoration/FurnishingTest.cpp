/*
 * Checks how a place in a room is bought, styled and changed, and what may come in between:
 * deliveries, adverts, other windows, the preview and a lack of money. The cases act mostly
 * through the pointer and then compare three things: the purse, the style saved for the place and
 * the style that stands in the room. A place is first paid with a star, then a style is tried on
 * and confirmed, and the status of the decoration window tells which of these steps is reached.
 * Some cases call the models or the window directly to bring about a moment that the pointer can't
 * reach.
 */
#include "TestAds.h"
#include "guide/HotelWorldGuideManager.h"
#include "meta/decoration/TestRoom.h"
#include "meta/home/UIMainGroupController.h"
#include "player/flights/DecorationEvent.h"
#include "player/progress/HotelLevelRewardModel.h"
#include "player/progress/HotelReputationModel.h"
#include "player/upgrades/HotelUpgradeModel.h"

using Gameplay::UserData;

TEST_CASE("a place shows its price at the first tap and is bought by the second") {
    TestRoom room({.Stars = 3});
    CHECK(!room.Find(room.Bubble(room.Table)));
    room.Click(room.Bubble(room.Sofa));
    CHECK(room.Text("BorderBG/Text") == "1");
    // A tap beside the price puts it away, and the three stars must still be there.
    room.TapAt({667, 700});
    room.Run(1);
    CHECK(!room.Find("BorderBG"));
    CHECK(room.Has(UserData::Star) == 3);

    Heard heard(room, {EventEnum::ONBuyNodeSuccess, EventEnum::ONNodeFirstPurchased, EventEnum::OnDecoItemChange});
    room.PayFor(room.Sofa);
    // This third tap falls on a place that is already paid. The balance below has to be 2, not 1.
    room.Tap(*room.Find(room.Bubble(room.Sofa)));  // while the star flies
    CHECK(room.Has(UserData::Star) == 2);
    room.TryOn(2);
    CHECK(room.Standing(room.Sofa) == "300101_3");
    CHECK(room.Saved(room.Sofa) == "");
    // Nothing stands here to return to, so a tap beside the panel can't cancel the choice. For a
    // place that is furnished already, the same tap does cancel.
    room.TapAt({667, 740});  // a bare place keeps its panel
    room.TryOn(0);
    room.Click("ConfirmSelectButton");
    room.Await(DecoStatus::Waiting);
    CHECK(room.Saved(room.Sofa) == "300101_1");
    int visits = int(room.Shown().Data().GetStorageRoom().EnterTime);
    // Exactly two entries are expected, although three kinds of event are listened for: one
    // purchase and one first furnishing. A doubled event would lengthen the list.
    CHECK(heard.Take() ==
          Format("HOME_ONBUYNODESUCCESS 1 300101, HOME_ONNodeFirstPurchased 1 {0} 300101 3001011 1", visits));
    CHECK(room.RunUntil([&] { return room.Find(room.Bubble(room.Table)) && room.Find(room.Bubble(room.Wall)); }));
    CHECK(!room.Find(room.Bubble(room.Sofa)));
}

TEST_CASE("the way to the next chest, told above the play button, makes room for a price") {
    // Without stars the second click could buy nothing, so the case stays with the price: one
    // click opens it, a tap beside it closes it.
    TestRoom room({.Stars = 0}, {.Prepare = [] { StandAt(11002); }});
    CommonEvent::DispatchEvent(EventEnum::LEVELREWARD_SHOW_END);
    const char* tip = "LevelTip/Icon";
    REQUIRE(room.RunUntil([&] { return bool(room.Find(tip)); }));
    room.Click(room.Bubble(room.Sofa));
    room.Frames(2);
    CHECK_FALSE(room.Find(tip));
    room.TapAt({667, 700});
    CHECK(room.RunUntil([&] { return bool(room.Find(tip)); }));
}

TEST_CASE("a delivery that comes while one furnishes is shown once, and the choice goes on") {
    // Each moment gets a game of its own, so the delivery meets the purchase in a different phase
    // each time.
    for (double seconds : {0.2, 1.0, 2.5}) {  // the star flies; the styles come in; they are there
        CAPTURE(seconds);
        TestRoom room({.Coins = 9000}, {.Prepare = [] { StandAt(11007); }});
        HotelUpgradeModel& upgrades = *ClientMgr::Instance().UpgradeModel;
        upgrades.StartUpgrade(102);
        room.Run(1);
        room.PayFor(room.Sofa);
        room.Run(seconds);
        // Ends the upgrade at once, which must bring up the delivery window within two frames.
        upgrades.SpeedUp(102);
        room.Frames(2);
        REQUIRE(room.Window(UINameConst::DeliveryUI));
        room.Click("OKButton");
        // Leaves time for a second showing, which must not come.
        room.Run(3);
        CHECK_FALSE(room.Window(UINameConst::DeliveryUI));
        // Two styles are tried on to show that the panel still reacts. The one tried last is the
        // one saved.
        room.TryOn(1);
        room.TryOn(0);
        room.Click("ConfirmSelectButton");
        room.Await(DecoStatus::Waiting);
        CHECK(room.Saved(room.Sofa) == "300101_1");
    }
}

TEST_CASE("without stars the player is shown the way to a level") {
    for (bool isClean : {true, false}) {
        // Both kinds of purchase are tested for the same refusal: a place in a clean room and the
        // cleaning itself.
        TestRoom room({.Stars = 0, .IsRoomClean = isClean});
        std::string bubble = isClean ? room.Bubble(room.Sofa) : "CleanButton/PlaceBg";
        room.Click(bubble);
        CHECK(room.Find("Star/StarOff"));
        // The second click, which would otherwise pay, must change nothing and offer the way to a
        // level instead.
        room.Click(bubble);
        CHECK(room.Shown().OwnNodeCount() == 0);
        CHECK(room.Shown().NeedClean() == !isClean);
        room.Click("LackOfStar/Root/PlayButton");
        CHECK(room.RunUntil([] { return ClientMgr::Instance().IsInTheGame; }));
    }
}

// The second style costs 200 coins and the third 5 diamonds. The last case holds 4 diamonds: they
// stay in the purse, nothing is saved and the place remains bare as 300101_0.
TEST_CASE("a style costs its price, and one short buys nothing") {
    struct Case {
        int Cell, Coins, Diamonds;
        const char *Button, *Style;
    };
    for (Case c : {Case{1, 200, 0, "ConfirmSelectButton", "300101_2"}, Case{2, 0, 5, "DiamondBuyButton", "300101_3"},
                   Case{2, 0, 4, "DiamondBuyButton", ""}}) {
        CAPTURE(c.Coins + c.Diamonds);
        TestRoom room({.Coins = c.Coins, .Diamonds = c.Diamonds});
        room.PayFor(room.Sofa);
        room.TryOn(c.Cell);
        room.Click(c.Button);
        // Just one of the two currencies is filled in each case, so their sum shows the whole
        // purse: 0 after a purchase, the first amount after a refusal.
        CHECK(room.Has(UserData::Coin) + room.Has(UserData::Diamond) == (*c.Style ? 0 : c.Coins + c.Diamonds));
        room.Await(DecoStatus::Waiting);
        CHECK(room.Saved(room.Sofa) == c.Style);
        CHECK(room.Standing(room.Sofa) == (*c.Style ? c.Style : "300101_0"));
    }
}

TEST_CASE("whoever lacks coins for a style may take another one, or play") {
    // One coin less than the style costs.
    TestRoom room({.Coins = 199});
    room.PayFor(room.Sofa);
    // The first answer closes the question and must leave the panel open, because the next round
    // tries on the style again. The second answer leaves for a level.
    for (const char* answer : {"UIMsgBoxWithTexture/BaseBoard/CloseButton", "GoLevelButton"}) {
        room.TryOn(1);
        room.Click("ConfirmSelectButton");
        room.Click(answer);
        room.Run(0.5);
    }
    CHECK(room.RunUntil([] { return ClientMgr::Instance().IsInTheGame; }));
    CHECK(room.Has(UserData::Coin) == 199);
}

TEST_CASE("furniture can be changed for nothing between the styles that are bought") {
    // Enough for the second style twice over, so a wrong second charge would go through and leave
    // 0 instead of 200.
    TestRoom room({.Coins = 400});
    room.Furnish(room.Sofa);
    room.TapFurniture(room.Sofa);
    room.TryOn(2);
    // A tap beside the panel drops the style being tried on and puts back the one that was saved.
    room.TapAt({20, 375});
    room.Await(DecoStatus::Waiting);
    CHECK(room.Standing(room.Sofa) == "300101_1");

    // The first round buys the second style for 200 coins, the next goes back to the free one, and
    // the third takes the second again as already bought. The last one confirms what stands there
    // anyway.
    for (int cell : {1, 0, 1, 1}) {
        room.TapFurniture(room.Sofa);
        room.TryOn(cell);
        room.Click("ConfirmSelectButton");
        CHECK(room.Saved(room.Sofa) == "300101_" + std::to_string(cell + 1));
    }
    room.Await(DecoStatus::Waiting);
    CHECK(room.Has(UserData::Coin) == 200);
}

TEST_CASE("furniture out of a chest has a free place of its own, although no room was there when it came") {
    constexpr int rockingChair = 300210;
    TestRoom room({}, {.Prepare = [] { StandAt(11015); }});
    auto& rooms = Gameplay::RoomManager::Instance();
    // The reward is granted while no room is entered, so the place has to be recorded without a
    // room to show it in.
    rooms.ExitRoom();
    ClientMgr::Instance().LevelRewardModel->GetReward();
    room.Frames(2);
    // Marks the second room as cleaned in its saved data, or it would ask for the cleaning before
    // it offers places.
    rooms.GetRoom(2)->Data().GetStorageRoom().AlreadyClean = true;
    rooms.EnterNormalRoomFromHomeState(2, false, true);
    REQUIRE(room.RunUntil([] { return bool(TestGame::Window(UINameConst::JournalUpgradeUI)); }));
    UIManager::Instance().CloseWindow(UINameConst::JournalUpgradeUI, true);
    // One click opens the styles at once, since a place from a chest has no price to show.
    room.Click(room.Bubble(rockingChair));
    room.TryOn(0);
    room.Click("ConfirmSelectButton");
    CHECK(room.Saved(rockingChair) == "300210_1");
    CHECK(room.Shown().OwnNodeCount() == 0);  // it opens no next room
}

TEST_CASE("an advert pays for the style that it was watched for") {
    // The place is owned from the start but has no style, so the single click in open leads
    // straight to the choice.
    TestRoom room({}, {.Prepare = [] { TestRoom::Shown().Data().SetNodeStatus(TestRoom::Plant, RoomNode::Own); }});
    auto& window = *UIDecorationMainController::I();
    auto open = [&] {
        window.ShowNewBubble(room.Plant);
        room.Click(room.Bubble(room.Plant));
        room.TryOn(1);
    };
    open();
    CHECK(room.Find("AdsNone"));
    room.Click("WatchVideoGetButton/Image");  // there is none: the panel goes on working

    // Videos can be watched from here on. The click before this line had to do without one.
    Videos videos;
    room.Click("WatchVideoGetButton/Image");
    REQUIRE(videos.Shown() == 1);
    // A video that is broken off ends the choice without a style. The place stays paid and can be
    // opened again.
    videos.End(false);
    room.Await(DecoStatus::Waiting);
    CHECK(room.Saved(room.Plant) == "");

    room.Run(1);
    open();
    room.Click("WatchVideoGetButton/Image");
    // While the video plays, another style is tried on. The reward must still go to the second
    // style, for which the video was started, and leave the third unbought.
    room.TryOn(2);
    videos.End(true);
    room.Await(DecoStatus::Waiting);
    CHECK(room.Saved(room.Plant) == "300106_2");
    CHECK(room.Standing(room.Plant) == "300106_2");
    CHECK(!room.Shown().GetNode(room.Plant)->GetItem("300106_3")->IsPurchased());
}

TEST_CASE("a place goes on to its styles when the trail of its star is missing") {
    TestRoom room({});
    room.Click(room.Bubble(room.Sofa));
    // The activity is switched between the two clicks, so that the star sets off when its trail
    // can't be found. The styles must come all the same.
    DecorationEvent::Instance().CurActivityStatus = ActivityStatus::Valentine2022Activity;
    room.Click(room.Bubble(room.Sofa));
    room.Await(DecoStatus::Decorating);
}

TEST_CASE("a place counts for reputation with its best style") {
    TestRoom room({.Diamonds = 5});
    auto& reputation = HotelReputationModel::Instance();
    Save::Hotel().IsReputationUnlock = true;
    int before = reputation.GetMapTotalExp(11);
    // The free style is worth 10 points.
    room.Furnish(room.Sofa);
    CHECK(reputation.GetMapTotalExp(11) == before + 10);
    room.TapFurniture(room.Sofa);
    room.TryOn(2);
    // The badge shows the gain and not the full worth: the third style counts 30, of which 10 are
    // already in, so 20 remain. The total then stands at 30 over the start, not at 40.
    CHECK(room.Text("FurnitureItem2/ReputationBag/Num") == "20");
    CHECK(!room.Find("FurnitureItem0/ReputationBag"));
    room.Click("DiamondBuyButton");
    CHECK(reputation.GetMapTotalExp(11) == before + 30);
}

TEST_CASE("what was furnished before there was reputation counts with the next style, and its badge says so") {
    TestRoom room({.Diamonds = 5});
    auto& reputation = HotelReputationModel::Instance();
    room.Furnish(room.Sofa);
    // Unlocked only after the furnishing, so the 10 points of the free style have not been counted
    // yet.
    Save::Hotel().IsReputationUnlock = true;
    int before = reputation.GetMapTotalExp(11);
    room.TapFurniture(room.Sofa);
    room.TryOn(2);
    // Here the badge holds the whole 30, the 10 left out before and the 20 of the better style.
    // The total must rise by just what the badge promised.
    CHECK(room.Text("FurnitureItem2/ReputationBag/Num") == "30");
    room.Click("DiamondBuyButton");
    CHECK(reputation.GetMapTotalExp(11) == before + 30);
}

TEST_CASE("the preview marks every place, and a reset never leaves the room locked") {
    TestRoom room({});
    room.Furnish(room.Sofa);
    room.Await(DecoStatus::Waiting);
    room.Run(2);
    UIDecorationMainController::I()->EnterPreviewMode();
    room.Frames(2);
    CHECK(room.Find("FurniturePointButton_300106/LockedPlaceBg"));
    // In the preview a furnished place has a button under another name, and a click on it leads to
    // its styles.
    room.Click("FurniturePointButton_300101/UnfinishedBuyPlaceBg");
    room.TryOn(1);
    // The reset arrives while the second style is only being tried on. It must end the choice,
    // restore the saved style and leave the room ready for the next tap.
    CommonEvent::DispatchEvent(EventEnum::OnResetUI);
    room.Await(DecoStatus::Waiting);
    CHECK(room.Standing(room.Sofa) == "300101_1");
    CHECK(!room.Find("SelectUI"));
}

TEST_CASE("a window that closes over the preview or a choice of styles leaves the way out of them") {
    TestRoom room({}, {.Prepare = [] { StandAt(11012); }});
    // Hides home's buttons and brings them back as a window on top does. They must remain out,
    // since the preview or the choice of styles still holds the screen.
    auto windowComesAndGoes = [&] {
        UIMainGroupController::HideOtherUIForPopPanel();
        room.Run(1);
        UIMainGroupController::TryAnimShow();
        room.Run(1);
        CHECK(UIMainGroupController::Instance()->IsUIOut());
    };
    room.Click("BtnDisplayAll");
    windowComesAndGoes();
    room.Click("BtnDisplayReturn");
    room.PayFor(room.Sofa);
    room.TryOn(0);
    windowComesAndGoes();
    room.Click("ConfirmSelectButton");
    // Only the confirmed choice lets home's buttons return.
    CHECK(room.RunUntil([] { return !UIMainGroupController::Instance()->IsUIOut(); }));
}

TEST_CASE("the preview ends with home's buttons, though nobody has ended it") {
    for (bool isClean : {true, false}) {
        CAPTURE(isClean);
        TestRoom room({.IsRoomClean = isClean}, {.Prepare = [] { StandAt(11012); }});
        room.Click("BtnDisplayAll");
        room.Await(DecoStatus::Preview);
        // The preview's own way back is not used here, so the window itself has to notice that
        // home's buttons return.
        UIMainGroupController::Close();  // as a window does that takes the whole screen
        room.Run(1);
        UIMainGroupController::Show();
        // The status must fall back to what the room needs: a dirty room waits for its cleaning
        // and not for furniture.
        room.Await(isClean ? DecoStatus::Waiting : DecoStatus::NeedClean);
        room.Run(1);
        CHECK_FALSE(room.Find("BtnDisplayReturn"));
        CHECK_FALSE(room.Find("LockedPlaceBg"));
        // Shows that the places react again and that nothing of the preview still lies over them.
        room.Click(isClean ? room.Bubble(room.Sofa) : "CleanButton/PlaceBg");
    }
}

TEST_CASE("the preview can't begin while a place that has just been paid waits for its style") {
    TestRoom room({}, {.Prepare = [] { StandAt(11012); }});
    // Taken before the purchase and clicked through the reference, which gets past the pointer and
    // reaches the button even if it has gone from the screen.
    Ref<Button> preview = room.Find("BtnDisplayAll")->Get<Button>();
    room.PayFor(room.Sofa);
    preview->Clicked();
    CHECK_FALSE(UIDecorationMainController::I()->InPreviewMode());
    room.TryOn(0);
    room.Click("ConfirmSelectButton");
    CHECK(room.RunUntil([] { return !UIMainGroupController::Instance()->IsUIOut(); }));
}

TEST_CASE("one hand reminds of stars, until a place is bought") {
    TestRoom room({}, {.Prepare = [] { StandAt(11005); }});
    // Counts labels by the name of their node, so a second hand laid over the first is noticed
    // although both look like one.
    auto hands = [] {
        return std::ranges::count_if(UIDecorationMainController::I()->Host().GetAll<Label>(),
                                     [](auto& label) { return label->Host().Name == "TipText"; });
    };
    // The bubbles are updated anew in each round, which must not add another hand. The tip for
    // decorating is due only with stars in the purse.
    for (int stars : {0, 5}) {
        UserData::SetRes(UserData::Star, stars, {});
        UIDecorationMainController::I()->UpdateBubbles();
        room.Frames(3);
        CHECK(hands() == 1);
        CHECK(UIDecorationMainController::ShouldShowDecoTip() == (stars > 0));
    }
    // With the same five stars, the tip is not due one level earlier.
    ClientMgr::Instance().SetCurLevelId(11004);
    CHECK_FALSE(UIDecorationMainController::ShouldShowDecoTip());
    ClientMgr::Instance().SetCurLevelId(11005);
    room.Run(1);
    room.Click(room.Bubble(room.Sofa));  // which shows the price
    room.Frames(3);
    CHECK(room.Find("TipText"));
    room.Click(room.Bubble(room.Sofa));
    room.Frames(3);
    // The hand outlasts the price and goes with the purchase.
    CHECK(hands() == 0);
}
