#include "config/events/CarnivalConfigs.h"
#include "level/facilities/TestInn.h"
#include "level/themes/figures/KnightOrPortrait.h"
#include "level/themes/figures/RandomGiftComponent.h"
#include "level/themes/figures/SantaClaus.h"
#include "ui/figures/OssaController.h"

namespace {

// An event with five kinds of gift, the items 601 to 605.
struct TestSender : SantaSender {
    int Gifts = 3, ThrowIndex = 7, Seconds = 100;

    Row<LevelData> GetLevelDataByMapId(int mapId) const override {
        return Row(LevelData{1, mapId, {21, 23, 33}, {91, 92}, {93, 94}, {}, 400, 1, 1, 80});
    }
    Row<GiftData> GetGiftDataById(int id) const override { return Row(GiftData{id, 600 + id, Seconds}); }
    List<int> GiftList() const override { return {1, 2, 3, 4, 5}; }
    int TakeGiftThrowIndex() override { return ThrowIndex++; }
    int GiftNumber() const override { return Gifts; }
    bool IsBonusTime() const override { return false; }
    bool IsHasMagnet() const override { return false; }
};

Ref<RandomGiftComponent> LayGift(int point, float seconds, float magnet = 0) {
    auto gift = RandomGiftComponent::Create(
        {601, point, magnet, seconds, "UI/EventXmas2022/UIXmasMapRandomGift", nullptr, magnet > 0});
    if (gift) gift->SetEnable(true);
    return gift;
}

int GiftsPicked() { return TestLevel::Level().PickupedGiftsDataInLevel[601]; }

}  // namespace

TEST_CASE("Santa shows himself once, throws his gifts by turns onto free points, and leaves") {
    TestSender sender;
    TestInn game;
    Ref<SantaClaus> santa = SantaClaus::Create(sender);
    CHECK(SantaClaus::CurrentSantClaus() == santa);
    int forTheGuide = santa->IsNeedShowGuide() ? 1 : 0;
    REQUIRE(game.RunUntil([&] { return santa->FlyRound == 2; }));
    CHECK(santa->ThrownGiftNumber == forTheGuide);

    REQUIRE(game.RunUntil([&] { return santa->ThrownGiftNumber > forTheGuide; }));
    auto& gifts = game.Map().RandomGiftsInMap;
    game.Run(0.6);
    game.Level().Pause();
    game.Run(3);
    CHECK_FALSE(gifts.back()->As<RandomGiftComponent>()->IsEnable);
    game.Level().Resume();

    REQUIRE(game.RunUntil([&] { return !santa; }, 60));
    std::vector<int> items;
    std::set<int> points;
    for (auto& gift : gifts) {
        CHECK(gift->As<RandomGiftComponent>()->IsEnable);
        items.push_back(gift->UpgradeConfig()->ItemId);
        points.insert(gift->PointNodeID());
    }
    CHECK(items == std::vector{603, 604, 605});
    CHECK(points.size() == 3);
    CHECK(sender.ThrowIndex == 10);

    sender.Gifts = 0;
    CHECK_FALSE(SantaClaus::Create(sender));
}

TEST_CASE("quitting at any moment of a throw takes Santa and all gifts along") {
    TestSender sender;
    TestLevel game;
    for (double seconds : {0.1, 0.6, 1.5}) {
        Ref<SantaClaus> santa = SantaClaus::Create(sender);
        santa->ThrowGift();
        game.Run(seconds);
        game.Level().Pause();
        game.Quit();
        StraightToLevel::Enter();
        REQUIRE(game.RunUntil([&] { return game.Level().IsStart; }));
        CHECK_FALSE(santa);
        for (const char* name : {"RandomGift", "RandomGift_Throwing", "VfxSnow_InMap"}) CHECK_FALSE(game.Find(name));
    }
}

TEST_CASE("a gift is had by a tap, by a step or by the magnet; else it flashes and goes") {
    TestInn game;
    constexpr int WaitersPoint = 34, Near = 1, Far = 24;  // 139 and 270 away from him
    CHECK_FALSE(LayGift(Far, 0));

    SUBCASE("tapped") {
        auto gift = LayGift(Far, 20);
        game.TapAt(game.Map().Host().GetAbove<Canvas>()->LocalToScreen(gift->Host(), {0, 60}));
        CHECK(game.RunUntil([&] { return !gift; }, 5));
        CHECK(GiftsPicked() == 1);
        game.Send(TestInn::Trolley);
        CHECK(game.TheWaiter().HaveItem(TestInn::Cleaning));
        CHECK_FALSE(game.Find("RandomGift_Pickuping"));
    }
    SUBCASE("under his feet, once it has landed") {
        auto gift = LayGift(WaitersPoint, 20);
        gift->SetEnable(false);
        gift->CheckWaiterPoint();
        CHECK(GiftsPicked() == 0);
        gift->SetEnable(true);
        gift->CheckWaiterPoint();
        CHECK(GiftsPicked() == 1);
    }
    SUBCASE("drawn") {
        auto near = LayGift(Near, 20, 150), far = LayGift(Far, 20, 150), weak = LayGift(Near, 20, 30);
        game.Run(1);
        CHECK((!near && far && weak));
        CHECK(weak->AttractRadius == 50);
    }
    SUBCASE("left lying, with the waiter on his way at last") {
        auto gift = LayGift(Far, 20);
        game.Run(14.9);
        CHECK_FALSE(gift->IsFlashing);
        game.Run(4.9);
        CHECK(gift->IsFlashing);
        gift->OnBtnClick(true);
        game.Run(0.4);
        CHECK_FALSE(gift);
        CHECK_FALSE(game.TheWaiter().IsMoveing);
        CHECK_FALSE(game.TheWaiter().WorkContainer->IsWorking());
        CHECK(GiftsPicked() == 0);
    }
}

TEST_CASE("a figure beside a path minds guests alone, rests after each, and stirs for one in four") {
    TestInn game;
    Node& knight = game.AddPart(game.Map().Host().Find("Hotel"), "<Knight_22/>");
    game.AddFigure(knight, {"idle", "animation"});
    auto& figure = knight.Add<KnightOrPortrait>();
    figure.Init();
    Ref<Guest> guest = game.Admit();
    auto passes = [&](Character& walker, int point) {
        figure.TheOssaController->PlayLoop("idle");
        CommonEvent::DispatchEvent(EventEnum::OnSetCharacterInPoint, Ref(walker), point);
        game.Frames(1);
        return figure.TheOssaController->CurrentAnimationName() == "animation";
    };

    passes(game.TheWaiter(), 22);
    passes(*guest, 23);
    CHECK_FALSE(figure.IsCDing());
    int stirred = 0;
    for (int i = 0; i < 200; ++i) {
        figure.ResetInfo();
        stirred += passes(*guest, 22);
        REQUIRE_FALSE(passes(*guest, 22));
    }
    CHECK((stirred > 30 && stirred < 70));
    game.Run(10.1);
    CHECK_FALSE(figure.IsCDing());
}
