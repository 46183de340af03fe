#include "TestGame.h"
#include "meta/present/Rewards.h"
#include "player/wallet/HotelItemModel.h"

TEST_CASE("rewards are owned at once, and their counters hear of them when they land") {
    TestGame game;
    game.Run(1);
    HotelItemModel& wallet = HotelItemModel::Instance();
    int diamonds = wallet.ItemNumber(101), shoes = wallet.ItemNumber(601);
    std::string heard;
    EventDispatcher::Instance().AddEventListener(EventEnum::CHANGE_DIAMOND, [&](auto&) { heard += "diamonds "; });
    EventDispatcher::Instance().AddEventListener(EventEnum::CHANGE_ITEM, [&](auto&) { heard += "item "; });
    int landings = 0;

    game.ExpectError("item 987654");
    Rewards::GrantAndFly(Rewards::Of({601, 987654, 101, 602}, {2, 1, 30}), ItemChangeReason::Debug,
                         {.OnLanded = [&] { ++landings; }});
    game.Run(1);
    CHECK(wallet.ItemNumber(101) == diamonds + 30);
    CHECK(wallet.ItemNumber(601) == shoes + 2);
    CHECK(heard == "");
    CHECK(landings == 0);
    game.Run(1);
    CHECK(heard == "diamonds item ");
    CHECK(landings == 1);

    Rewards::Fly({}, {.OnLanded = [&] { ++landings; }});
    game.Run(1.5);
    CHECK(landings == 2);
}
