/*
 * Drives the hotel journal and the new-star window the way a player would: reputation is written
 * into the save, the windows are opened by clicks or by the reputation model, and the labels,
 * nodes and balances that result are compared. Rate supplies the state, and has to run before the
 * journal opens or the star is announced, as both start from what it has stored. Tabs and Lit turn
 * what is on screen into short values that fit into one check. The last case follows the money
 * instead of the pages, counting diamonds and callbacks over the different ways in which the
 * window can end.
 */
#include "config/world/WorldConfigModel.h"
#include "engine/ui/Graphic.h"
#include "meta/TestProgress.h"
#include "meta/journal/JournalContent.h"
#include "meta/journal/JournalController.h"
#include "meta/levelui/LevelWindows.h"
#include "player/progress/HotelReputationModel.h"
#include "ui/redpoints/RedPointCenter.h"
#include "ui/texts/LocalizationManager.h"

using namespace LevelWindows;

namespace {

// The same model serves the tests and the game, so config changed through it is what the windows
// then read.
HotelReputationModel& Fame() { return HotelReputationModel::Instance(); }

// The hotel is open, has so many stars, and so much experience towards the next one.
void Rate(int mapId, int stars, int exp = 0) {
    Save::Hotel().IsReputationUnlock = true;
    HotelMapModel::Instance().UnlockMap(mapId);
    // What is stored is the total experience, so the cost of the levels below the wanted one goes
    // on top of the given rest. Rate(12, 2, 30) stores the costs of levels 0 and 1 plus 30.
    for (int level = 0; level < stars; ++level) exp += Fame().GetReputationConfig(mapId, level)->ExpToNextLv;
    Fame().GetHotelReputation(mapId)->Level = stars;
    Fame().GetRoomReputation(mapId, 1)->NodeReputationData.Set("1", exp);
}

// The page buttons that are out, once all has come to rest.
std::string Tabs(TestGame& game) {
    game.Run(0.8);
    std::string shown;
    // The signs are added in this fixed order, whatever the layout of the page, so a missing
    // button simply leaves a gap: "H<" means that there is nothing to turn on to.
    for (auto [button, sign] : {std::pair("LeftGotoBtn", 'H'), {"PageUpBtn", '<'}, {"PageDownBtn", '>'}}) {
        if (game.Find(button)) shown += sign;
    }
    return shown;
}

// Every child needs a StarFG, since the result of Find is used unchecked; it is that foreground
// being on, not the star being there, that counts.
size_t Lit(Node& stars) {
    return size_t(std::ranges::count_if(stars.Children(), [](auto& star) { return star->Find("StarFG")->IsOn(); }));
}

}  // namespace

TEST_CASE("the journal opens at the current hotel, and is leafed through by its buttons and its list") {
    TestGame game;
    Rate(11, 5);
    Rate(12, 2, 30);
    Rate(21, 0);
    StandAt(12001);
    // The red dot is lit by hand, so that the zero further down proves that opening the journal
    // puts it out.
    Tamberlo::RedPointCenter::Instance().Set("reputation");
    game.Click("BtnJournal/Root");
    CHECK(Tabs(game) == "H<>");
    CHECK(Tamberlo::RedPointCenter::Instance().Get("reputation") == 0);
    CHECK(game.Text("TopGroup/Name") == "Palm Beach Hotel");
    // Rate was given 30 for this hotel, but the label starts from 100: it counts the experience
    // behind the two stars already gained as well.
    CHECK(game.Text("ProgressText") == "100/105");
    CHECK(Lit(*game.Find("MiddleGroup/StarGroup")) == 2);
    CHECK(game.Find("PagePicture"));
    auto journal = UIManager::Instance().GetOpenedWindowByPath<JournalController>(UINameConst::JournalUI);
    CHECK(journal->GetCommentTrans() == game.Find("PopularReviews"));

    game.Click("PageDownBtn");
    // Hotel 21 is the last one unlocked, so there is no button to leaf further.
    CHECK(Tabs(game) == "H<");
    CHECK(game.Text("TopGroup/Name") == "Snowdrop Lodge");
    game.Click("LeftGotoBtn");
    CHECK(Tabs(game) == ">");
    // The first page adds up the stars of all hotels: 5 + 2 + 0 from the three calls of Rate.
    CHECK(game.Text("BottomGroup/Text") == "7");

    Node& list = *game.Find("HotelItems/Viewport/Content");
    CHECK(list.ChildCount() == WorldConfigModel::GetConfigMaps(true).size());
    // The list holds locked hotels too. A tap on one has to leave the journal on its first page,
    // where only ">" is out.
    game.Tap(list.Child(2));  // locked
    CHECK(Tabs(game) == ">");
    game.Tap(list.Child(0));
    CHECK(Tabs(game) == "H<>");
    // Hotel 11 has all 5 stars, so there is no next one: a phrase takes the place of the numbers,
    // and the button for the next rewards is gone.
    CHECK(game.Text("ProgressText") == "Top of the world!");
    CHECK_FALSE(game.Find("Bottom/Reward"));

    // The page shown is that of hotel 11; opening again must lead back to the current hotel, 12,
    // without a second window that would outlive the close below.
    UIManager::Instance().OpenWindow(UINameConst::JournalUI);  // while it is open
    CHECK(Tabs(game) == "H<>");
    CHECK(game.Text("TopGroup/Name") == "Palm Beach Hotel");
    Hammer(game, "Root/CloseButton");
    CHECK(game.RunUntil([&] { return !game.Window(UINameConst::JournalUI); }));
}

TEST_CASE(
    "the journal's help and the next star's rewards stay until the next tap, and a press on a list turns no page") {
    TestGame game;
    Rate(11, 1);
    game.Click("BtnJournal/Root");
    // Half a second passes before the first look, so a panel that closes by itself would be
    // caught. The tap then goes to a bare position, not to the button or the panel.
    auto showsUntilTap = [&](const char* button, const char* panel) {
        game.Click(button);
        game.Run(0.5);
        REQUIRE(game.Find(panel));
        game.TapAt({20, 20});
        game.Frames(2);
        CHECK_FALSE(game.Find(panel));
    };
    showsUntilTap("Top/HelpButton", "JournalUIHelp_Normal");
    showsUntilTap("Bottom/Reward", "JournalUIRewardTip");
    std::string rewards;
    // The tap has just hidden the tip, so game.Find no longer sees it; FindObj still reaches its
    // nodes, and the cells keep what they last showed.
    for (auto& cell : game.Window(UINameConst::JournalUI)->FindObj("Root/JournalUIRewardTip/Middle")->Children()) {
        // Cells that are off don't belong to this reward. The counts are joined in order, so
        // "x10x1" also proves that there are exactly two.
        if (cell->IsOn() && cell->Find("Count")) rewards += cell->Get<Label>("Count")->Text();
    }
    CHECK(rewards == "x10x1");

    game.Tap(*game.Find("PopularReviews"));
    // The ClippingPlane is out only while a page turns, so its absence means that the press stayed
    // with the list.
    CHECK_FALSE(game.Find("ClippingPlane"));
    // Before hotel 11 comes the first page, which has a help button and a help panel of its own.
    game.Click("PageUpBtn");
    game.Run(0.6);
    showsUntilTap("BottomGroup/HelpButton", "JournalUIHelp_Special");
}

TEST_CASE("each fifth of the way to the next star brings a comment, the newest on top") {
    TestGame game;
    // The hotel's own comment, 9, depends on no star. It is the oldest and therefore stands last
    // in each expected list.
    WorldConfigModel::GetConfigMap(11)->CommentIdList = {9};
    const List<int> byLevel[] = {{1}, {}, {21, 22, 23, 24, 25, 26}, {}, {}, {51, 52}};
    for (int level = 0; level <= 5; ++level) Fame().GetReputationConfig(11, level)->CommentIdList = byLevel[level];
    // With 60 to the next star a fifth is 12. The first comment of a level comes with its star, so
    // 11 still shows just 21, 12 adds 22, 30 makes two fifths and adds 23, and 900 stops at the
    // sixth, 26. Level 5 has no way left to go and shows both of its comments at once.
    Fame().GetReputationConfig(11, 2)->ExpToNextLv = 60;
    const struct {
        int Stars, Exp;
        std::vector<int> Ids;
    } cases[] = {
        {0, 0, {1, 9}},
        {2, 11, {21, 1, 9}},
        {2, 12, {22, 21, 1, 9}},
        {2, 30, {23, 22, 21, 1, 9}},
        {2, 900, {26, 25, 24, 23, 22, 21, 1, 9}},
        {5, 0, {52, 51, 26, 25, 24, 23, 22, 21, 1, 9}},
    };
    for (auto& one : cases) {
        // The costs of the levels are read here, so the 60 has to be set before this loop.
        Rate(11, one.Stars, one.Exp);
        CHECK(JournalContent::CommentIds(11) == one.Ids);
    }

    Rate(11, 2);
    // The ids are now 21, 1 and 9. The first has no config: it is reported and left out, which
    // leaves two items. The error must be announced before the click that causes it.
    game.ExpectError("未配置的评论id:21");
    game.Click("BtnJournal/Root");
    CHECK(game.Find("PopularReviews")->GetAll<JournalCommentItem>(false).size() == 2);
}

TEST_CASE("every hotel has its pages in the journal, on which no guest says the same twice") {
    TestGame game;
    auto maps = WorldConfigModel::GetConfigMaps(true);
    // All hotels get full stars, so that every comment they can show is out when the texts are
    // compared.
    for (auto& map : maps) Rate(map->MapId, 5);
    game.Click("BtnJournal/Root");
    for (auto& map : maps) {
        CAPTURE(map->MapId);
        game.Run(0.8);
        CHECK(game.Text("TopGroup/Name") == Localized(map->MapName));
        if (map->IsInGame) CHECK(game.Find("HotelLogo")->Get<Image>()->Picture());
        std::set<std::string> said;
        auto comments = game.Find("PopularReviews")->GetAll<JournalCommentItem>(false);
        // Equal texts fall together in the set, so it is smaller than the list as soon as two
        // guests say the same.
        for (auto& comment : comments) said.insert(comment->Host().Get<Label>("Text")->Text());
        CHECK(said.size() == comments.size());
        CHECK(said.size() > 5);
        // The click is a check and a step in one: it turns to the hotel of the next round, and
        // must fail on the last one.
        CHECK(game.TryClick("PageDownBtn") == (map != maps[maps.size() - 1]));
    }
}

TEST_CASE("a new star pays once, an advert once more, and the caller goes on once however its window ends") {
    TestGame game;
    Videos videos;
    OwnDiamonds(0);
    Rate(11, 2, 100);
    // The diamonds expected at the end; 15 stands for a star that is not doubled. Each subcase
    // runs the whole case anew, so both numbers start afresh.
    int goneOn = 0, paid = 15;
    auto closeFromOutside = [] { UIManager::Instance().CloseWindow(UINameConst::JournalUpgradeUI, true); };
    auto takeChest = [&](const char* diamonds) {
        game.Run(3);
        // While the chest is still open the caller has to wait; it may go on only after the tap
        // below.
        CHECK(goneOn == 0);
        auto labels = game.Find("RewardGroup")->Child(0).GetAll<Label>(false);
        CHECK(std::ranges::any_of(labels, [&](auto& label) { return label->Text().ends_with(diamonds); }));
        game.TapAt({20, 20});
    };
    Fame().RefreshReputationUIAndReward(11, [&] { ++goneOn; });
    CHECK(game.Text("Label1") == "Lighthouse Inn is now the talk of the town!");
    // Rate left the hotel at 2 stars with enough experience for the next, so the refresh raises it
    // to 3.
    CHECK(game.Find("VIPGroup/StarGroup")->GetAll<Image>(false).size() == 3);

    SUBCASE("claimed after an advert that failed") {
        game.Click("ButtonRight");
        videos.End(false);
        Hammer(game, "ButtonLeft");
        takeChest("15");
    }
    SUBCASE("doubled") {
        Hammer(game, "ButtonRight");
        videos.End(true);
        takeChest("30");
        paid = 30;
    }
    // No chest is opened here, as its window has gone, but the watched advert still has to pay the
    // double amount.
    SUBCASE("closed while the advert runs") {
        game.Click("ButtonRight");
        closeFromOutside();
        game.Frames(2);
        videos.End(true);
        paid = 30;
    }
    SUBCASE("overtaken by a star without rewards") {
        // The second star has nothing to give, so doubling isn't offered. The 15 of the first star
        // must still be paid and its callback still run, though its window was replaced.
        Fame().GetReputationConfig(11, 4)->RewardIds = {};
        Rate(11, 3, 150);
        Fame().RefreshReputationUIAndReward(11);
        CHECK_FALSE(game.Find("ButtonRight"));
        game.Click("ButtonLeft");
    }
    game.Run(2);
    CHECK(goneOn == 1);
    CHECK_FALSE(game.Window(UINameConst::JournalUpgradeUI));
    // The balance is read after the cut, so only diamonds that have reached the save count.
    game.CutOff();
    CHECK(Diamonds() == paid);
}
