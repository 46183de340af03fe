/*
 * Checks the window of outfits, from cards and figures to payment, order and the level where the
 * staff wear them. The tests change what is owned through the model or the buttons, let time pass
 * and read the cards back as short texts. The window must be opened before its cards or figures
 * are read, because the helpers go through the view that opening it sets.
 */
#include "engine/ui/Graphic.h"
#include "level/staff/Receptionist.h"
#include "level/staff/Waiter.h"
#include "meta/TestProgress.h"
#include "meta/fashion/HotelFashionController.h"
#include "meta/fashion/HotelFashionItem.h"
#include "meta/levelui/LevelWindows.h"
#include "player/fashion/HotelFashionModel.h"

using namespace LevelWindows;

namespace {

constexpr int Captain = 101, HolidayShirt = 104, Page = 105, PageHer = 106, Tails = 107;
constexpr const char* Confirmation = "TarvikUI/Fashion/HotelFashionConfirm";

HotelFashionModel& Outfits() { return HotelFashionModel::Instance(); }

// The game with its window of outfits.
struct Wardrobe : TestGame {
    void Open() {
        View = UIManager::Instance().OpenWindow<HotelFashionController>(UINameConst::UIFashion);
        Run(0.6);
    }
    Node& Card(int id) const { return *View->GetFashionItemRectTransform(id)->Find("Root"); }
    // Rolls the list to the card first, as a button outside the visible part can't be hit. The
    // button is looked up inside the card, since other cards have buttons of the same name.
    void Press(int id, const char* button) {
        View->ListRollToItem(id);
        Run(0.3);
        REQUIRE(CanClick(*Card(id).Find(button)));
        Tap(*Card(id).Find(button));
        Run(0.3);
    }
    // Names are joined in the order of the card's children, such as "Select TimeBG BtTakeOff" for
    // a borrowed outfit that is worn. Parts that are switched off are left out.
    std::string State(int id) const {  // the buttons and marks that its card shows
        std::string shown;
        for (auto& part : Card(id).Children()) {
            bool tells = part->Get<Button>() || part->Name == "Select" || part->Name == "TimeBG";
            if (tells && part->IsOn()) shown += (shown.empty() ? "" : " ") + part->Name;
        }
        return shown;
    }
    std::string Figure(EmployeeType type) const {
        // A stand holds exactly two children while one figure is on it. Counting them reveals an
        // earlier figure that was not taken away after a change.
        Node& stand = *View->GetFashion(type);
        return stand.ChildCount() == 2 ? stand.Child(0).Name : "not one figure";
    }
    std::vector<int> Order() const {  // of the first four
        std::vector<int> ids;
        for (auto& card : Find("MaleGroup")->GetAll<HotelFashionItem>()) ids.push_back(card->GetCfg()->Id);
        ids.resize(4);
        return ids;
    }

    Ref<HotelFashionController> View;
};

}  // namespace

TEST_CASE("a card follows its outfit through trial and loan, and the figure through previews and changes") {
    using enum EmployeeType;
    Wardrobe game;
    game.Open();
    CHECK(game.Figure(WAITER) == "Waiter");
    // A tap on the picture only previews: the waiter's figure changes, while the model still has
    // him in avatar 0 and the receptionist stays as she was.
    game.Tap(*game.Card(Page).Find("Icon"));
    game.Run(0.2);
    CHECK(game.Figure(WAITER) == "WaiterPage");
    CHECK(game.Figure(RECEPTIONIST) == "Receptionist");
    CHECK(game.Window("TarvikUI/Fashion/HotelFashionTipBox"));
    CHECK(Outfits().GetAvatar(WAITER) == 0);
    game.TapAt({300, 20});

    CHECK(game.State(Captain) == "BtTrial");
    game.Press(Captain, "BtTrial");
    CHECK(game.State(Captain) == "Select BtTrialOff");
    CHECK(game.Figure(WAITER) == "WaiterCaptain");
    // Taking the outfit off does not end the trial. The button stays under the same name and now
    // offers to put it on again.
    game.Press(Captain, "BtTrialOff");
    CHECK(game.State(Captain) == "BtTrialOff");
    CHECK(game.Text("BtTrialOff/Label") == "Try on");
    // After an hour the trial is over. The run of a little more than a second gives the open
    // window time to notice.
    game.SkipSeconds(3600);
    game.Run(1.1);
    CHECK(game.State(Captain) == "");

    // Lent for 60 seconds, so the card shows the time along with its button.
    Outfits().AddFashion(Page, 60, {});
    CHECK(game.State(Page) == "TimeBG BtTakeOn");
    game.Press(Page, "BtTakeOn");
    CHECK(game.State(Page) == "Select TimeBG BtTakeOff");
    game.SkipSeconds(60);
    game.Run(1.1);
    CHECK(game.State(Page) == "BtBuyPrice");
    // The end of the loan also undresses the figure, which goes back to its usual clothes without
    // a click.
    CHECK(game.Figure(WAITER) == "Waiter");
}

TEST_CASE("an outfit is paid once and granted with its payment") {
    Wardrobe game;
    // Without time for a trial the card offers its purchase.
    Outfits().GetConfig(HolidayShirt)->TryTime = 0;
    OwnDiamonds(300);
    game.Open();
    game.Press(HolidayShirt, "BtBuyDiscount");
    CHECK(game.Text("Content/BtBuyDiscount/Count") == "150");
    // 150 less 20 percent is 120, so a purchase leaves 180 of the 300 diamonds.
    CHECK(game.Text("Content/BtBuyDiscount/CountOff") == "120");
    CHECK(game.Text("Content/BtBuyDiscount/Off") == "20%\nOff");
    // What holds if nothing is paid and the outfit is owned. The branches below change only what
    // differs for them.
    int left = 300;
    bool isOwned = true;

    SUBCASE("bought") {
        Hammer(game, "Content/BtBuyDiscount");
        CHECK(game.State(HolidayShirt) == "BtTakeOn");
        game.Click("UIPurchaseFashion/Root/CloseButton");
        game.Press(HolidayShirt, "BtTakeOn");
        left = 180;
    }
    SUBCASE("cut off right after the click") {
        game.Click("Content/BtBuyDiscount");
        left = 180;
    }
    SUBCASE("the diamonds have gone meanwhile") {
        // One diamond less than the price, taken away while the question is open. The click has to
        // check the purse again and not rely on what was there at the opening.
        OwnDiamonds(left = 119);
        game.Click("Content/BtBuyDiscount");
        isOwned = false;
    }
    SUBCASE("it has come as a gift meanwhile") {
        // The outfit is owned by the time of the click, so the 300 diamonds must stay.
        Outfits().AddFashion(HolidayShirt, 0, {});
        game.Click("Content/BtBuyDiscount");
    }
    SUBCASE("declined") {
        game.Click("BGGroup/CloseButton");
        // The button can still be found right after the closing click. A tap on it must no longer
        // buy.
        game.Tap(*game.Find("Content/BtBuyDiscount"));
        isOwned = false;
    }
    game.Frames(2);
    // Both values are read after the cut, so payment and outfit must have been saved together.
    game.CutOff();
    CHECK(Diamonds() == left);
    CHECK(Outfits().IsOwned(HolidayShirt) == isOwned);
}

TEST_CASE("who lacks diamonds for an outfit is asked again only when the shop has brought them") {
    Wardrobe game;
    Outfits().HotelFashionIDToItemID.Remove(PageHer);
    OwnDiamonds(59);
    game.Open();
    // Without an item to buy it by, the outfit's card shows no button at all.
    CHECK(game.State(PageHer) == "");
    // The outfit costs 60. Coming back from the shop with 59 must ask nothing, while 60 brings the
    // question up by itself.
    for (int afterShop : {59, 60}) {
        OwnDiamonds(59);
        game.Card(Page).Get<Button>("BtBuyPrice")->Click();
        game.Frames(1);
        OwnDiamonds(afterShop);
        CommonEvent::DispatchEvent(EventEnum::OnUIStoreWindowClose);
        game.Frames(3);
        CHECK(bool(game.Window(Confirmation)) == (afterShop == 60));
    }
}

TEST_CASE("sets of outfits that are nearly complete come first, and a guide finds what is to be had") {
    Wardrobe game;
    const struct {
        int Gained;
        std::vector<int> Order;
        int PointedAt;
    } steps[] = {
        {Page, {105, 107, 103, 101}, Tails}, {103, {103, 105, 107, 101}, Tails}, {PageHer, {105, 103, 107, 101}, Tails},
        {102, {105, 103, 101, 107}, Tails},  {Tails, {105, 103, 107, 101}, 108}, {108, {105, 107, 103, 101}, 111},
    };
    // Outfits stay owned from step to step, so each expected order rests on those gained before.
    // The guide keeps pointing at 107 until that is gained, and then moves on to 108 and 111.
    for (auto& step : steps) {
        CAPTURE(step.Gained);
        Outfits().AddFashion(step.Gained, 0, {});
        game.Open();
        CHECK(game.Order() == step.Order);
        int id = -1;
        game.View->GetFashionListRectTransform(id);
        CHECK(id == step.PointedAt);
        CHECK(ClientMgr::Instance().IsStartPlay);
        game.Click("TopGroup/CloseButton");
        CHECK_FALSE(ClientMgr::Instance().IsStartPlay);
    }

    for (EmployeeType type : {EmployeeType::WAITER, EmployeeType::RECEPTIONIST}) {
        for (const auto& outfit : Outfits().GetConfigs(type)) Outfits().AddFashion(outfit->Id, 0, {});
    }
    game.Open();
    int id = -1;
    game.View->GetFashionListRectTransform(id);
    // With nothing left to gain, the guide gets 0 instead of an outfit.
    CHECK(id == 0);
}

TEST_CASE("the staff work in what they wear, however the window was closed") {
    TestLevel game;
    game.Quit();
    // The button to the window is missing while the player has no outfits, and must be there once
    // two are added.
    CHECK_FALSE(game.Find("BtnFashion"));
    for (int id : {Tails, PageHer}) Outfits().AddFashion(id, 0, {});
    game.Click("BtnFashion");
    // The path meets the first card of its group, which has to be the outfit just added.
    game.Click("MaleGroup/HotelFashionItem/Root/BtTakeOn");
    game.Click("FemaleGroup/HotelFashionItem/Root/BtTakeOn");
    SUBCASE("by its button") { game.Click("TopGroup/CloseButton"); }
    // Closing from outside skips the window's own button, but what was put on must be kept just
    // the same.
    SUBCASE("from outside") { UIManager::Instance().CloseWindow(UINameConst::UIFashion, true); }
    game.Click("BtnNextGoToLevel");
    game.Click("PlayButtonGroup");
    REQUIRE(game.RunUntil([] { return ClientMgr::Instance().LevelCollection && TestLevel::Level().IsStart; }));
    // The level has its own staff, so the choice must have reached the model and not only the
    // figures in the window.
    CHECK(ClientMgr::Instance().Waiter->AvatarName == "WaiterGala");
    CHECK(ClientMgr::Instance().Receptionist->AvatarName == "ReceptionistPage");
}
