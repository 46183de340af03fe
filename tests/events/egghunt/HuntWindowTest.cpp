#include "events/WholeRun.h"
#include "events/egghunt/HuntGame.h"
#include "events/egghunt/UIEasterBundle.h"
#include "guide/HotelWorldGuideManager.h"
#include "guide/Learner.h"
#include "meta/levelstart/LevelObjWindow.h"
#include "player/scene/CutSceneCtrl.h"
#include "player/wallet/Currencies.h"

using namespace TestHunt;

TEST_CASE("the hunt is played from its free egg to its last chest, and pays what eggs and chests have shown") {
    HuntGame game;
    game.Give(EggTicket, 19);
    game.Give(ReviveTicket, 20);
    game.Enter();
    game.Picture("start");
    int expected = Owned(Diamond);
    for (const Row<Levels>& chest : game.Hunt().Tables().Chests()) {
        for (const ItemData& item : ItemsOf(*chest)) expected += item.Id == Diamond ? item.Count : 0;
    }

    for (int presses = 0; presses < 60 && !game.Hunt().IsAllRewardClaimed(); ++presses) {
        if (game.Find("GetButton")) {
            if (game.Hunt().Progress() == 10) game.Picture("claim");
            game.Collect();
            continue;
        }
        game.Click(game.Find("ConfirmButton") ? "ConfirmButton"
                   : game.Find("PlayButton")  ? "PlayButton"
                                              : "ContinueButton");
        game.Settle();
        game.Click("Egg3");
        game.Run(1);
        Ref<Node> shown = game.Find("Egg3/RewardItem");
        REQUIRE(bool(shown) != game.Record().IsFaild.Get());
        if (shown && shown->Get<Image>("Icon")->Picture() == HotelItemModel::GetItemSprite(Diamond)) {
            expected += std::stoi(game.Text("Egg3/RewardItem/Count").substr(1));
        }
        if (game.Hunt().Progress() == 8) game.Picture(shown ? "won" : "empty");
        game.Settle();
    }
    CHECK(game.Hunt().GetUIMainState() == UIMainState::Complete);
    CHECK(Owned(Diamond) == expected);
    CHECK(Owned(EggTicket) == 0);
    CHECK(Owned(ReviveTicket) == 21 - game.Record().Tickets2Times);
    CHECK(game.Text("Bubble") == Localized("UI_Easter_2022_desc8"));
    game.Click("UIMain/Root/CloseButton");
    game.Run(2);
    CHECK_FALSE(UIMain::Get());
    CHECK_FALSE(game.Hunt().EntranceNode());
}

TEST_CASE("a round that reaches a chest is paid once, wherever the game is cut off") {
    HuntGame game;
    game.StandAt(9);
    game.FixNextRound(false);
    game.Give(EggTicket, 1);
    game.Hunt().BeginRound(TicketType::Egg);
    ItemData prize = game.Hunt().RoundRewards().front();
    int expected = Owned(Diamond) + 10 + (prize.Id == Diamond ? prize.Count : 0);
    game.Run(1.5);
    auto finish = [&] {
        game.Enter();
        if (game.Record().IsBreakOff) game.Pick();
        if (game.Find("GetButton")) game.Collect();
    };
    int cuts = game.CutOffAtEverySave(finish, [&] {
        game.FetchList();
        finish();
        CHECK(Owned(Diamond) == expected);
        CHECK(Owned(EggTicket) == 1);
        CHECK(game.Hunt().ProgressViewed() == 10);
        CHECK(game.Hunt().GetUIMainState() == UIMainState::SavePointPlay);
    });
    CHECK(cuts >= 3);
}

namespace {

// Plays the hunt with tickets from levels, and notes what each round was drawn to bring.
struct WholeHunt : HuntGame {
    WholeHunt() { Give(ReviveTicket, Revives); }

    void PlayToNextClaim() {
        int claimed = Hunt().IsSavePointNotClaim() || Hunt().GetRewardFirst() ? -1 : Hunt().GetSavePoint();
        while (Hunt().GetSavePoint() == claimed) PlayRound();
        if (!UIMain::Get()) Enter();
        Collect();
        CheckPaid();
    }

    void CheckPaid() const {
        WholeRun::Ledger ledger = AtStart;
        for (int level = 1; level <= Hunt().Progress(); ++level) {
            const Levels& row = Hunt().Tables().GetConfigByProgress(level);
            ledger.Earn(Prizes.at(level).Id, Prizes.at(level).Count);
            ledger.EarnAll(row.ItemId, row.ItemCount);
        }
        ledger.CheckPaid();
        CHECK(Owned(EggTicket) == WholeRun::Wins() - (Record().Tickets1Times - 1));
        CHECK(Owned(ReviveTicket) == Revives - std::max(Record().Tickets2Times - 1, 0));
    }

    // A round that is resumed or revived must bring what it was drawn to.
    void PlayRound() {
        bool isNew = !Record().IsBreakOff && !Record().IsFaildView;
        if (isNew && !Hunt().IsNextFree(TicketType::Egg) && !Hunt().HasTicket(TicketType::Egg)) EarnTickets();
        if (!UIMain::Get()) Enter();
        if (!Record().IsBreakOff)
            Click(!isNew ? "ConfirmButton" : Find("PlayButton") ? "PlayButton" : "ContinueButton");
        if (isNew) Prizes[Hunt().Progress() + 1] = Hunt().RoundRewards().front();
        Pick();
    }

    void EarnTickets() {
        if (UIMain::Get()) Click("UIMain/Root/CloseButton");
        REQUIRE(RunUntil([] { return !UIMain::Get() && !CutSceneCtrl::IsPlaying(); }));
        for (int level = 0; level < 3; ++level) WholeRun::WinLevel(*this);
        REQUIRE(Hunt().HasTicket(TicketType::Egg));
    }

    static constexpr int Revives = 30;
    const WholeRun::Ledger AtStart;
    std::map<int, ItemData> Prizes;  // by the level that they lead to
};

}  // namespace

TEST_CASE("the hunt is played from its free egg to its last chest, cut off at every save" *
          WholeRun::OnlyInLongForm()) {
    WholeHunt game;
    std::map<int, ItemData> drawn;
    auto script = [&] {
        while (!game.Hunt().IsAllRewardClaimed()) game.PlayToNextClaim();
        drawn = game.Prizes;
    };
    int cuts = game.CutOffAtEverySave(script, [&] {
        game.FetchList();
        game.Prizes = drawn;
        if (game.Hunt().IsAllRewardClaimed()) return game.CheckPaid();
        game.PlayToNextClaim();
    });
    CHECK(cuts > 40);
}

TEST_CASE("a revive is free at first, then takes a ticket, then diamonds, for which it asks once") {
    HuntGame game;
    game.StandAt(10);
    game.Give(EggTicket, 9);
    game.Give(ReviveTicket, 1);
    HotelDiamondModel::Instance().SetDiamondNumber(31);
    game.Enter();
    const struct {
        bool Asks;
        int Tickets, Diamonds;
    } revives[] = {{false, 1, 31}, {false, 0, 31}, {true, 0, 16}, {false, 0, 1}};
    for (auto [asks, tickets, diamonds] : revives) {
        game.FixNextRound(true);
        game.Round(game.Hunt().Progress() == 10 ? "PlayButton" : "ContinueButton");
        game.Picture("failed");
        game.Click("ConfirmButton");
        if (asks) game.Answer(true);
        game.Settle();
        CHECK_FALSE(game.Find("Egg4"));
        game.Picture("pick");
        game.Pick();
        CHECK(Owned(ReviveTicket) == tickets);
        CHECK(Owned(Diamond) == diamonds);
    }
    REQUIRE(game.Hunt().Progress() == 14);

    game.FixNextRound(true);
    game.Round("ContinueButton");
    CHECK(game.Find("RewardItem/Root/No"));
    CHECK(game.Text("ConfirmButton/Ticket") == "15");
    SUBCASE("with too few, the shop opens") {
        game.Click("ConfirmButton");
        game.Run(1);
        CHECK(game.Find("UIStore"));
        CHECK(Owned(Diamond) == 1);
        CHECK_FALSE(game.Record().IsBreakOff);
    }
    SUBCASE("giving up leads back to the last chest, without the finds") {
        game.Click("BackButton");
        game.Answer(true);
        game.Settle();
        CHECK(game.Hunt().ProgressViewed() == 10);
        CHECK(game.Hunt().Unclaimed().empty());
        CHECK_FALSE(game.Find("RewardGroup"));
        CHECK(game.Find("PlayButton"));
        CHECK(game.Text("Bubble") == Localized("UI_Easter_2022_desc1"));
    }
}

TEST_CASE("without a ticket the hunt offers its shop, or a level") {
    HuntGame game;
    game.StandAt(2);
    game.Enter();
    game.Click("Awards/Button");
    game.Run(0.5);
    game.Picture("tip");
    game.TapAt({600, 400});
    game.Click("HelpButton");
    game.Run(0.5);
    game.Picture("help");
    game.TapAt({600, 400});
    game.Click("ContinueButton");
    game.Answer(true);
    game.Click("UIEasterBundle/Root/CloseButton");
    game.Click("ContinueButton");
    game.Answer(false);
    CHECK(LevelObjWindow::Get());
    CHECK_FALSE(UIMain::Get());
    CHECK_FALSE(game.Record().IsBreakOff);
}

TEST_CASE("a hunt that ends in the middle of a round leaves nothing behind") {
    HuntGame game;
    game.Enter();
    game.Click("PlayButton");
    game.Run(0.5);
    game.ToEnd();
    game.Run(1);
    CHECK_FALSE(UIMain::Get());
    CHECK_FALSE(game.Hunt().EntranceNode());
    CHECK(UIMask::MaskCount() == 0);
}

TEST_CASE("a guide that waits for something else doesn't keep the eggs of the free round open") {
    HuntGame game;
    auto& guides = HotelWorldGuideManager::Instance();
    guides.OpenGuide = true;
    guides.AddMark(GuideId::Booster601);
    game.Enter();
    game.Click("PlayButton");
    REQUIRE(game.TryClick("Egg1", 10));
    CHECK(game.RunUntil([&] { return game.Hunt().Progress() == 1; }, 20));
}

TEST_CASE("the guides lead a newcomer through the first round and the shop") {
    HuntGame game;
    auto& guides = HotelWorldGuideManager::Instance();
    guides.OpenGuide = true;
    Learner learner(game);
    auto followUntil = [&](GuideId last) {
        for (int tries = 0; tries < 100 && !guides.IsFinished(last); ++tries) {
            if (!learner.FollowStep()) game.Run(0.3);
        }
        REQUIRE(guides.IsFinished(last));
    };
    EventLevels::ClickEntrance(game, "EventEaster2022_UIEntrance");
    followUntil(Model::Guide3);
    game.Click("Egg1");
    followUntil(Model::Guide5);
    game.Run(1);
    CHECK(learner.Steps == 10);
    CHECK(game.Hunt().Progress() == 1);
    CHECK_FALSE(game.Window(UIEasterBundle::Path));
    CHECK(game.CanClick(*game.Find("ContinueButton")));
}
