#include "meta/decoration/TestRoom.h"
#include "player/progress/HotelReputationModel.h"
#include "player/wallet/Currencies.h"

namespace {

HotelReputationModel& Fame() { return HotelReputationModel::Instance(); }

// The window of a new level is seen off.
void CloseLevelUp() { UIManager::Instance().CloseWindow(UINameConst::JournalUpgradeUI, true); }

}  // namespace

TEST_CASE("reputation counts the best style of each place, and pays each level once") {
    TestGame game;
    HotelDiamondModel::Instance().SetDiamondNumber(0);
    Heard heard(game, {EventEnum::OnReputationUpLv});
    Fame().SetOtherReputationExp(11, 1, "CleanBtnClick", 500);
    CHECK_FALSE(Fame().ShouldAddItemExp({11, 1, 7, 50}));
    CHECK(Fame().OnUnlockReputationCheck());
    CHECK_FALSE(Fame().OnUnlockReputationCheck());
    CHECK(heard.Take() == "OnReputationUpLv 11 1");
    CloseLevelUp();

    for (auto [exp, counts] : {std::pair(50, true), {30, false}, {150, true}}) {
        CHECK(Fame().ShouldAddItemExp({11, 1, 7, exp}) == counts);
        CHECK(Fame().OnUnlockRoomItem({11, 1, 7, exp}) == counts);
    }
    for (int cleaned = 0; cleaned < 2; ++cleaned) Fame().SetOtherReputationExp(11, 1, "CleanBtnClick", 5);
    CHECK(heard.Take() == "OnReputationUpLv 11 2");  // one at a time
    CloseLevelUp();
    Fame().RefreshReputationUIAndReward(11);
    CloseLevelUp();
    bool hasGoneOn = false;
    Fame().RefreshReputationUIAndReward(11, [&] { hasGoneOn = true; });
    CHECK(hasGoneOn);

    game.Frames(1);
    game.CutOff();
    CHECK(Fame().GetCurLv(11) == 3);
    CHECK(Fame().GetCurLvExp(11) == 45);
    CHECK(Fame().GetTotalExpToNextLv(11) == 220);
    CHECK(HotelDiamondModel::Instance().DiamondNumber() == 5 + 10 + 15);
    Fame().SetMapRoomNodeExp(11, 1, 8, 9999);
    while (Fame().TryUpdateLv(11)) {
    }
    CHECK(Fame().GetCurLv(11) == 5);
}

TEST_CASE("the journal opens in the second room, and rises as far as that is worth when it is finished") {
    constexpr int lamp = 300207;
    auto toLastPlace = [] {
        auto& rooms = Gameplay::RoomManager::Instance();
        rooms.UnLockRoom(2);
        Save::Home().CurrentRoom = 2;
        Room& room = *rooms.GetRoom(2);
        room.Data().GetStorageRoom().AlreadyClean = true;
        for (const auto& [placeId, place] : room.Data().GetAllNode()) {
            if (placeId == lamp) continue;
            const std::string style = Format("{0}_1", placeId);
            room.Data().BuyNodeSuccess(placeId);
            room.Data().GetItemStorage(placeId, style).Status = RoomItem::Received;
            room.SetSelectedItem(placeId, style);
        }
    };
    TestRoom room({}, {.Prepare = toLastPlace});
    REQUIRE(room.RunUntil([] { return bool(TestGame::Window(UINameConst::JournalUpgradeUI)); }, 5));
    CHECK(Fame().GetCurLv(11) == 1);
    CloseLevelUp();
    Fame().SetMapRoomNodeExp(11, 2, 1, 500);
    room.Furnish(lamp);
    auto isFinished = [&] {
        CloseLevelUp();
        return bool(room.Find("MidImage/RoomImage"));
    };
    REQUIRE(room.RunUntil(isFinished, 30));
    room.Click("UIFinishedRoomSaveShare/Top/CloseButton");
    auto hasAllStars = [] {
        CloseLevelUp();
        return Fame().GetCurLv(11) == Fame().GetMaxLevel(11);
    };
    CHECK(room.RunUntil(hasAllStars));
}

TEST_CASE("a room is brought in line with its furniture at the first visit alone") {
    TestGame game;
    Fame().SetMapRoomNodeExp(11, 2, 7, 25);
    Fame().CurRoomId.Set([] { return 2; });
    for (int worth : {10, 20}) {
        Fame().PurchasedStyles.Set(
            [=] { return std::vector<ReputationStyle>{{11, 2, 7, 3}, {11, 2, 7, worth}, {11, 2, 8, 9}}; });
        CommonEvent::DispatchEvent(EventEnum::OnEnterRoom);
        game.Frames(1);
        CHECK(Fame().GetMapTotalExp(11) == 10);
    }
}

TEST_CASE("the share of important guests rises in two steps with those of all open hotels") {
    TestGame game;
    HotelMapModel::Instance().UnlockMap(12);
    Fame().GetReputationConfig(12, 0)->VIPNumSum = 1;
    Fame().GetReputationConfig(21, 0)->VIPNumSum = 50;
    for (auto [guests, percent] : {std::pair(1, 5), {2, 5}, {5, 10}, {8, 15}, {12, 15}, {21, 24}, {22, 25}, {40, 25}}) {
        Fame().GetReputationConfig(11, 0)->VIPNumSum = guests - 1;
        CHECK(Fame().GetVipGuestPercent(11003) == doctest::Approx(percent));
    }
}
