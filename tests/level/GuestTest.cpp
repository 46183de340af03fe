#include "app/platform/PlatformBridge.h"
#include "engine/draw/Screen.h"
#include "engine/ui/Graphic.h"
#include "level/TestLevel.h"
#include "level/bubble/NeedsIndicatorController.h"
#include "level/facilities/HotelItemData.h"
#include "level/guests/PatienceTimer.h"
#include "level/orders/OrderAttrManager.h"
#include "level/orders/RoomServiceGenerator.h"
#include "level/paths/HotelQueuePointManager.h"
#include "level/rooms/RoomComponent.h"
#include "level/spots/HotelGuestComponent.h"

namespace {

using Stay = GuestServiceState;
using Fact = LevelMetaData::DataType;
constexpr int FlowerRoom = 104, ShellRoom = 105, CoffeeItem = 202, TowelShelfTool = 107;

// The inn with likes, smiles and room types, to which only those come whom a test invites. They order by their own
// rows, and have 4, 3 and 2 seconds of patience.
class QuietInn : public TestLevel {
public:
    QuietInn() : TestLevel(11005, {.Change = [](HotelLevelConfig& level) { level.FailType.clear(); }}) {
        Level().IsUseTimelineConfig = true;
        Level().HotelTimelineInfos = {{.SpawnInterval = 1e6f, .GroupId = 1}};  // keeps the level open
        Level().DynamicDifficultyConfig = nullptr;
        Tables().GetGuestGroupConfigById(1)->Patience = {4, 3, 2};
        Map().Reception->UpgradeConfig()->Patience = 0;
        Map().CurMapConfig->RoomTypePlus = 20;
        Map().CurMapConfig->VIPCheckbouns = 30;
        for (int type : {FlowerRoom, ShellRoom}) {
            auto room = Tables().GetUpgradeConfigByIDAndLevel(type, 0);
            room->Patience = 0;
            room->Cost1 = {100, 80, 60};
            room->Cost2 = {200, 150, 100};
        }
        Tables().GetUpgradeConfigByIDAndLevel(102, 0)->Cost = {50, 40, 30};
        Tables().GetUpgradeConfigByIDAndLevel(CoffeeItem, 0)->Cost = {50, 40, 30};
    }

    static HotelConfigManager& Tables() { return HotelConfigManager::Instance(); }
    static Ref<RoomComponent> RoomOf(int type) { return Map().GetComponentByToolID(type)->As<RoomComponent>(); }
    static int Counted(Fact fact) { return Level().metaData.GetData(fact); }
    static bool Shows(const Ref<Guest>& guest, const char* part) {
        return guest->NeedsIndicator()->Find(part)->IsActive();
    }

    Ref<Guest> Invite(HotelTimelineConfig row = {}) {
        row.GroupId = 1;
        if (row.RoomType == 0) row.RoomType = FlowerRoom;
        if (row.PatiencePhase == 0) row.PatiencePhase = Guest::MaxPatience;
        if (row.RoomStayTime == 0) row.RoomStayTime = 3;
        Ref<Guest> guest = Map().CreateGuest(Level().UseNewGuestId(), Row(std::move(row)), false);
        Level().CurrentGuestList.push_back(guest);
        return guest;
    }
    void Await(const Ref<Guest>& guest, Stay state) {
        CAPTURE(int(state));
        REQUIRE(RunUntil([&] { return guest->Status == state; }, 30));
    }
    void CheckIn(const Ref<Guest>& guest, int roomType = FlowerRoom) {
        Await(guest, Stay::WaitCheckIn);
        RoomOf(roomType)->GuestIn(guest, false);
    }
    // Serves whatever it asks for at once, until it is in that state or gone.
    void Pamper(const Ref<Guest>& guest, Stay until = Stay::Exit) {
        REQUIRE(RunUntil(
            [&] {
                if (!guest || guest->Status == until) return true;
                if (guest->Status == Stay::WaitCheckIn) CheckIn(guest);
                if (guest->IsTimeStart()) guest->DoService();
                return false;
            },
            90));
    }

    // Puts a facility of a kind that the inn lacks in the place of one that it has.
    static Ref<HotelBaseComponent> Rebuild(int toolId, eHotelComponentType kind) {
        auto place = std::ranges::find(Map().HotelComponents, Map().GetComponentByToolID(toolId));
        Ref<HotelBaseComponent> old = *place;
        *place = HotelBaseComponent::Create(kind, old->Host());
        (*place)->SetLayers(old->BackLayer, old->UILayer);
        (*place)->Init({old->AreaConfig(), old->ToolsConfig(), old->UpgradeConfig(), true});
        (*place)->BaseAreaId = old->BaseAreaId;
        return *place;
    }
    static Ref<HotelGuestComponent> BuildSpot(ServiceTriggerType when) {
        Tables().GetToolsAreaConfigById(TowelShelfTool)->SpecialServiceType = int(SpecialServiceType::Jetton);
        Tables().GetToolsAreaConfigById(TowelShelfTool)->SpecialTriggerType = int(when);
        Tables().GetUpgradeConfigByIDAndLevel(TowelShelfTool, 0)->Cost = {7, 5, 3};
        return Rebuild(TowelShelfTool, eHotelComponentType::GuestService)->As<HotelGuestComponent>();
    }
};

// Writes down which of some events are raised, in their order.
struct Overheard {
    explicit Overheard(std::initializer_list<const char*> names) {
        for (const char* name : names) {
            EventDispatcher::Instance().AddEventListener(
                name, [all = All](const BaseEvent& event) { all->push_back(event.Type); });
        }
    }
    std::shared_ptr<std::vector<std::string>> All = std::make_shared<std::vector<std::string>>();
};

HotelTimelineConfig WithCoffee() { return {.RoomServiceInterval = {1}, .RoomService = {CoffeeItem}}; }

}  // namespace

TEST_CASE("a guest who never waits pays in full, is glad of everything, and leaves nothing behind") {
    QuietInn inn;
    size_t marksBefore = inn.Map().MapUILayer->ChildCount();
    Ref<Guest> guest = inn.Invite(WithCoffee());
    Ref<Node> body = guest->Host();
    Ref<Node> souvenir = body->AddChild("Souvenir");

    inn.Pamper(guest, Stay::InRoom);
    inn.Run(0.3);
    CHECK_FALSE(guest->CRoot->IsOn());
    inn.Await(guest, Stay::CallService);
    CHECK(guest->CRoot->IsOn());
    CHECK(inn.RoomOf(FlowerRoom)->Status == eRoomStatus::Help);
    CHECK(guest->NeedsItemSprite() == guest->NeedServiceItem->GetSprite(true));
    inn.Pamper(guest, Stay::WaitCheckOut);
    CHECK(inn.RoomOf(FlowerRoom)->IsDirty());
    CHECK(inn.Shows(guest, "Timer/Happy"));
    inn.Pamper(guest);
    inn.Run(3);

    CHECK(inn.Level().Money == 120 + 50 + 200);
    CHECK(inn.Level().LikeCount == 3);
    CHECK(inn.Level().SatisfactionCount == 1);
    CHECK(inn.Level().MathRoomCount == 1);
    CHECK(inn.Level().CurrentGuestList.empty());
    CHECK(inn.Map().AllGuestsInMap.empty());
    CHECK(inn.Map().MapUILayer->ChildCount() == marksBefore);
    CHECK_FALSE(body->IsActive());
    CHECK_FALSE(souvenir);
}

TEST_CASE("the price of a check-in goes by patience, room, rank and booster") {
    struct Case {
        int Patience, Room;
        bool IsVip;
        float ExtraMoney;
        int Paid, Likes;
        const char* Coins;
    };
    QuietInn inn;
    for (Case one :
         {Case{3, FlowerRoom, true, 2, 300, 1, "DoubleGold"}, Case{1, ShellRoom, true, 2, 180, 0, "DoubleGold"},
          Case{2, FlowerRoom, false, 1.5f, 100, 0, "DoubleGold"}, Case{5, ShellRoom, false, 1, 100, 1, "SingleGold"}}) {
        CAPTURE(one.Paid);
        Overheard wrongRoom{EventEnum::ON_UNMATHCH_ROOM};
        int money = inn.Level().Money, likes = inn.Level().LikeCount, missed = inn.Counted(Fact::LikesMiss);
        inn.Level().ExtraMoney = one.ExtraMoney;
        Ref<Guest> guest = inn.Invite({.PatiencePhase = one.Patience, .IsVip = one.IsVip});
        inn.CheckIn(guest, one.Room);
        inn.Run(0.5);

        CHECK(inn.Level().Money - money == one.Paid);
        CHECK(inn.Text(one.Coins) == Format("+{0}", one.Paid));
        CHECK(inn.Level().LikeCount - likes == one.Likes);
        CHECK(inn.Counted(Fact::LikesMiss) - missed == 1 - one.Likes);
        CHECK(bool(inn.Find(Format("Guest{0}_ThankYou", guest->ID))) == (one.Room == FlowerRoom));
        CHECK(wrongRoom.All->size() == (one.Room == FlowerRoom ? 0 : 1));
        CHECK(guest->MissSmileCount == 0);  // it came so

        guest->Exit();
        guest->Exit();
        inn.RoomOf(one.Room)->Reset();
        inn.Run(2);
    }
}

TEST_CASE("an event hears when the time of an order that it has marked stops, and the mark stays") {
    struct Mark : OrderAttrBase {
        OrderAttrType Type() const override { return OrderAttrType::Easter; }
        void OnOrderTimeStop(Guest&) override { ++Stops; }
        int Stops = 0;
    } mark;
    QuietInn inn;
    OrderAttrManager::Instance().RegisterOrderEntity(mark);
    Ref<Guest> guest = inn.Invite(WithCoffee());
    inn.Pamper(guest, Stay::CallService);
    guest->orders = {mark.Type()};
    guest->StopTime();
    CHECK(mark.Stops == 0);  // its bubble is still to go
    inn.Run(1);
    CHECK(mark.Stops == 1);
    guest->DoService();
    inn.Run(1);
    CHECK(mark.CountFinished == 1);
}

TEST_CASE("an order that pays more adds its bonus, also after its timer was stopped early") {
    QuietInn inn;
    Ref<Guest> guest = inn.Invite(WithCoffee());
    inn.Pamper(guest, Stay::CallService);
    REQUIRE(inn.RunUntil([&] { return guest->CurPatience() == 2; }));
    int before = inn.Level().Money;
    guest->IsMoreCoinOrderNow = true;
    guest->StopTime();
    inn.Run(1);
    guest->DoService();
    CHECK(inn.Level().Money - before == 40 + 30);
    CHECK(inn.Level().MoreCoinOrderCount == 1);

    inn.Pamper(guest);
    CHECK(inn.Level().SatisfactionCount == 0);
    CHECK(inn.Counted(Fact::SmilesMiss) == 1);
}

TEST_CASE("patience runs through its colours, stands still in a pause, and is filled again by the booster") {
    QuietInn inn;
    inn.Map().Reception->UpgradeConfig()->Patience = 2;
    Ref<Guest> guest = inn.Invite();
    inn.Await(guest, Stay::WaitCheckIn);
    inn.Run(3);
    CHECK(guest->NeedsIndicator()->Get<Image>("Timer/Green/FillArea")->FillAmount() ==
          doctest::Approx(0.5).epsilon(0.02));
    inn.Level().Pause();
    inn.Run(20);
    inn.Level().Resume();
    inn.Run(2.9);
    CHECK(inn.Shows(guest, "Timer/Green"));
    inn.Run(0.2);
    CHECK(inn.Shows(guest, "Timer/Yellow"));
    CHECK(guest->CAnimationName == "upset1");
    inn.Run(3);  // the desk's comfort counts for green alone
    CHECK(inn.Shows(guest, "Timer/Red"));
    CHECK(guest->CAnimationName == "upset2");

    auto blinks = [&] { return inn.Shows(guest, "Timer/Gray"); };
    CHECK_FALSE(inn.RunUntil(blinks, 1.3));
    CHECK(inn.RunUntil(blinks, 0.5));
    CHECK(guest->MissSmileCount == 1);

    guest->ResetTimeAndSmile();
    inn.Run(5.8);
    CHECK(inn.Shows(guest, "Timer/Green"));
    CHECK(guest->CAnimationName == "idle");
    CHECK(guest->MissSmileCount == 0);
}

TEST_CASE("a guest who is kept waiting gives up, is missed, and finds the way out") {
    struct Case {
        Stay Waiting, Missed;
        std::vector<std::string> Raised;
        int Paid;
    };
    QuietInn inn;
    auto spot = inn.BuildSpot(ServiceTriggerType::AfterCheckOut);
    for (const Case& one : {Case{Stay::WaitCheckIn, Stay::DoneCheckIn, {"MISS_ORDER", "MISS_GUEST"}, 0},
                            Case{Stay::CallService, Stay::DoneService, {"MISS_ORDER"}, 120 + 200 + 7},
                            Case{Stay::WaitCheckOut, Stay::DoneCheckOut, {"MISS_ORDER"}, 120 + 50},
                            Case{Stay::CallFeatureService, Stay::MissFeatureService, {"MISS_ORDER"}, 120 + 50 + 200}}) {
        CAPTURE(int(one.Waiting));
        Overheard misses{EventEnum::MISS_ORDER, EventEnum::MISS_GUEST};
        int before = inn.Level().Money;
        HotelTimelineConfig row = WithCoffee();
        row.SpecialService = {TowelShelfTool};
        Ref<Guest> guest = inn.Invite(row);
        inn.Pamper(guest, one.Waiting);
        inn.Await(guest, one.Missed);
        CHECK(guest->IsAngry);
        CHECK(inn.Shows(guest, "Timer/Gray/Anger"));
        guest->DoService();  // too late

        inn.Pamper(guest);
        CHECK(*misses.All == one.Raised);
        CHECK(inn.Level().Money - before == one.Paid);
        CHECK(inn.Level().ReceptionGuests().empty());
        CHECK(spot->GuestList.Empty());
        inn.RoomOf(FlowerRoom)->Reset();
    }
}

TEST_CASE("those behind the first in line have small timers, move up, and then show what they want") {
    QuietInn inn;
    inn.Tables().GetGuestGroupConfigById(1)->Patience = {3, 60, 60};
    Overheard vips{EventEnum::HOTEL_VIPGUEST_CHECKIN};
    Ref<Guest> first = inn.Invite();
    inn.Run(0.6);
    Ref<Guest> second = inn.Invite({.IsVip = true});
    inn.Await(second, Stay::WaitCheckIn);
    inn.Run(4);
    int head = first->CurrentPoint;
    CHECK(second->CurrentPoint != head);
    CHECK(inn.Shows(second, "TimerMini/Yellow"));
    CHECK_FALSE(inn.Shows(second, "Timer"));
    CHECK(first->NeedsIndicator()->Index() > second->NeedsIndicator()->Index());
    CHECK(vips.All->empty());

    inn.CheckIn(first);
    inn.Run(2);
    CHECK(second->StandsOn(head));
    CHECK(second->CAnimationName == "upset1");
    CHECK(inn.Shows(second, "Timer/Yellow"));
    CHECK_FALSE(inn.Shows(second, "TimerMini"));
    CHECK(vips.All->size() == 1);
    CHECK(Distance(second->NeedsIndicatorPosition(), second->Host().Find("NeedsIndicator")->Position()) < 0.001f);
}

TEST_CASE("guests who wait on one point stand behind each other, and all have their turn") {
    QuietInn inn;
    inn.Tables().GetGuestGroupConfigById(1)->Patience = {500};
    HotelTimelineConfig row;
    size_t count = 3;
    SUBCASE("at the end of a full line") {
        count = HotelQueuePointManager::Instance().GetPointQueue(MapPointQueueType::ReceptionCheckQueue).size() + 2;
    }
    SUBCASE("at a spot without a line") {
        inn.BuildSpot(ServiceTriggerType::BeforeCheckIn);
        row.SpecialService = {TowelShelfTool};
    }
    std::vector<Ref<Guest>> guests;
    while (guests.size() < count) {
        guests.push_back(inn.Invite(row));
        inn.Run(0.5);
    }
    REQUIRE(inn.RunUntil([&] { return std::ranges::none_of(guests, &Guest::IsMoveing); }));

    for (size_t i = 1; i < count; ++i) {
        CAPTURE(i);
        CHECK(Distance(guests[i]->Host().LocalPosition(), guests[i - 1]->Host().LocalPosition()) > 35);
    }
    Ref<Guest> last = guests.back();
    guests.pop_back();
    Vec3 front = guests[0]->Host().LocalPosition();
    for (const Ref<Guest>& guest : guests) {
        if (!row.SpecialService.empty()) inn.Pamper(guest, Stay::GoToCheckIn);
        if (guest->Status == Stay::WaitCheckIn) guest->TimeOut();
    }
    REQUIRE(inn.RunUntil([&] { return last->IsTimeStart() && !last->UseMiniTimer(); }));
    CHECK(inn.RunUntil([&] { return Distance(last->Host().LocalPosition(), front) < 1; }));
}

TEST_CASE("a side trip comes at its moment of the stay, and the road goes on after it") {
    using When = ServiceTriggerType;
    for (auto [when, paidBefore] : {std::pair{When::BeforeCheckIn, 0},
                                    {When::AfterCheckIn, 120},
                                    {When::BeforeCheckOut, 120},
                                    {When::AfterCheckOut, 320}}) {
        CAPTURE(int(when));
        QuietInn inn;
        auto spot = inn.BuildSpot(when);
        Overheard finished{EventEnum::GUEST_FINISH};
        Ref<Guest> guest = inn.Invite({.SpecialService = {TowelShelfTool}});
        inn.Pamper(guest, Stay::CallFeatureService);
        CHECK(guest->StandsOn(spot->PointNodeID()));
        CHECK(inn.Level().Money == paidBefore);
        CHECK(bool(guest->Room) == (when == When::AfterCheckIn));
        inn.Pamper(guest);
        CHECK(inn.Level().Money == 327);
        CHECK(finished.All->size() == 1);
    }
}

TEST_CASE("tables that don't fit are named, and no guest stands for ever") {
    QuietInn inn;
    HotelTimelineConfig row;
    int paid = 320;
    SUBCASE("a service that no spot gives") {
        inn.Tables().GetToolsAreaConfigById(TowelShelfTool)->SpecialTriggerType = int(ServiceTriggerType::AfterCheckIn);
        row.SpecialService = {TowelShelfTool};
        inn.ExpectError("no spot");
    }
    SUBCASE("an item that doesn't exist") {
        row = {.RoomServiceInterval = {1}, .RoomService = {999}};
        inn.ExpectError("999");
        inn.ExpectError("NeedServiceItem");
    }
    SUBCASE("a short list of prices") {
        inn.Tables().GetUpgradeConfigByIDAndLevel(FlowerRoom, 0)->Cost2 = List<int>(std::vector<int>());
        inn.ExpectError("Get Money Error");
        paid = 120;
    }
    SUBCASE("a way out that the hotel lacks") {
        inn.Map().CurMapConfig->DefaultExitMapWay = int(ExitMapWay::TakeBambooRaft);
        inn.ExpectError("GuestWaitTaxi");
        inn.ExpectError("no vehicle");
    }
    inn.Pamper(inn.Invite(row));
    CHECK(inn.Level().Money == paid);
}

TEST_CASE("a guest who starts in a room orders when it is told to, the last order first") {
    QuietInn inn;
    Ref<Guest> guest = inn.Invite({.RoomServiceInterval = {1, 2},
                                   .RoomService = {CoffeeItem, 203},
                                   .BornType = inn.RoomOf(FlowerRoom)->AreaId()});
    inn.Run(10);
    CHECK(guest->Status == Stay::InRoom);
    guest->TriggerCallService();
    inn.Await(guest, Stay::CallService);
    CHECK(guest->NeedServiceItem->ItemId == 203);
    CHECK(guest->UnCallServiceCount() == 1);
}

TEST_CASE("a guest takes generated orders after a rest, and leaves when no more can come") {
    QuietInn inn;
    Ref<Guest> guest = inn.Invite({.RoomService = {CoffeeItem, CoffeeItem, CoffeeItem}});
    RoomServiceGenerator::Instance().ResetGenerator();
    inn.Level().IsUseTimelineConfig = false;
    inn.Pamper(guest, Stay::InRoom);
    inn.Run(1.9);
    CHECK_FALSE(guest->AcceptRoomService({1, CoffeeItem}));
    inn.Run(1.2);
    Overheard done{EventEnum::FINISH_ROOM_SERVICE};
    REQUIRE(guest->AcceptRoomService({1, CoffeeItem}));
    guest->DoService();
    inn.Run(10);
    CHECK(done.All->size() == 1);
    CHECK(guest->Status == Stay::InRoom);

    CommonEvent::DispatchEvent(EventEnum::ROOM_SERVICE_GENERATOR_STOP);
    inn.Run(3.1);
    CHECK(guest->Status == Stay::LeaveRoom);
}

TEST_CASE("a guest who is sent home goes at once, wherever it is") {
    QuietInn inn;
    for (Stay state : {Stay::GoToCheckIn, Stay::WaitCheckIn, Stay::InRoom, Stay::CallService, Stay::WaitCheckOut}) {
        CAPTURE(int(state));
        Ref<Guest> guest = inn.Invite(WithCoffee());
        inn.Pamper(guest, state);
        inn.Run(0.5);
        guest->ForceToExitPoint();
        CHECK_FALSE(guest->IsTimeStart());
        CHECK(inn.RunUntil([&] { return !guest; }));
        CHECK_FALSE(HotelQueuePointManager::Instance().ExistGuestInQueue(MapPointQueueType::ReceptionCheckQueue));
        inn.RoomOf(FlowerRoom)->Reset();
    }
}

TEST_CASE("the end of an order doesn't take away the bubble of the next") {
    QuietInn inn;
    Ref<Guest> guest = inn.Invite();
    inn.Await(guest, Stay::WaitCheckIn);
    Ref<PatienceTimer> timer = guest->NeedsIndicator()->Get<PatienceTimer>();
    SUBCASE("served") { timer->Stop(); }
    SUBCASE("missed") { timer->RunOut(); }
    inn.Run(0.1);
    timer->Start(timer->Wish(), 0);
    inn.Run(2);
    CHECK(inn.Shows(guest, "Timer/Green"));
    CHECK(inn.Shows(guest, "Timer/ItemImage"));
    CHECK(guest->NeedsIndicator()->Find("Timer")->LocalScale().X == doctest::Approx(1));
}

TEST_CASE("a like goes on pulsing for as long as a guide points at it") {
    QuietInn inn;
    inn.Level().IsInGuide = inn.Level().NeedShowRepeatLike = true;
    Ref<Guest> guest = inn.Invite();
    inn.CheckIn(guest);
    std::string like = Format("Guest{0}_Like", guest->ID);
    inn.Run(6);
    CHECK(inn.Find(like));
    inn.Level().HideRepeatLike();
    inn.Run(2);
    CHECK_FALSE(inn.Find(like));
    CHECK(inn.Level().LikeCount == 1);
}

TEST_CASE("a guest at a table sits down once, stays seated through its order, and is up before it walks") {
    QuietInn inn;
    inn.Rebuild(FlowerRoom, eHotelComponentType::DiningChair);
    Ref<Guest> guest = inn.Invite(WithCoffee());
    inn.Pamper(guest, Stay::InRoom);
    std::string played;
    REQUIRE(inn.RunUntil([&] {
        if (!played.ends_with(" " + guest->CAnimationName)) played += " " + guest->CAnimationName;
        if (guest->CurPatience() == 2 && guest->Status == Stay::CallService) guest->DoService();
        return guest->IsMoveing;
    }));
    CHECK(played == " sitdown sit sit_signal sit standup walk");
}

TEST_CASE("a resting guest orders at its own pace, served or not") {
    QuietInn inn;
    auto zone = inn.Rebuild(TowelShelfTool, eHotelComponentType::HotelRestZone);
    RoomServiceGenerator::Instance().ResetGenerator();
    inn.Level().IsUseTimelineConfig = false;
    SpecialTimelineConfig row{.Destination = zone->AreaId(),
                              .OrderInterval = {1, 5},
                              .OrderList = {203, CoffeeItem},
                              .GroupId = 1,
                              .GuestAction = "sit"};
    Ref<Guest> guest = inn.Map().CreateGuest(inn.Level().UseNewGuestId(), Row(row));
    inn.Level().CurrentGuestList.push_back(guest);
    inn.Await(guest, Stay::CallRestZoneService);
    CHECK(guest->NeedServiceItem->ItemId == 203);
    inn.Await(guest, Stay::InRestZone);
    inn.Run(4.9);
    CHECK(guest->Status == Stay::InRestZone);
    inn.Run(0.2);
    guest->DoService();
    CHECK(inn.Level().Money == 50);
    inn.Run(20);
    CHECK(guest->Status == Stay::InRestZone);
    CHECK(guest->CAnimationName == "sit");
}

TEST_CASE("only the bubble of one who waits to pay makes way for the notch of a phone") {
    struct NotchedPhone : Ferrunkit::PlatformBridge {
        Ferrunkit::DeviceFacts GetFacts() override { return {.HasNotch = true}; }
    };
    QuietInn inn;
    Ferrunkit::PlatformBridge::Use(std::make_unique<NotchedPhone>());
    Ref<Guest> guest = inn.Invite();
    auto shiftWhenTurned = [&] {
        Screen::Instance().Turned = Orientation::LandscapeLeft;
        inn.Frames(1);
        Vec3 before = guest->Host().ToLocal(guest->NeedsIndicatorPosition());
        Screen::Instance().Turned = Orientation::LandscapeRight;
        inn.Frames(1);
        return guest->Host().ToLocal(guest->NeedsIndicatorPosition()).X - before.X;
    };
    inn.Await(guest, Stay::WaitCheckIn);
    CHECK(std::abs(shiftWhenTurned()) < 0.1f);
    inn.Pamper(guest, Stay::WaitCheckOut);
    CHECK(std::abs(shiftWhenTurned() + 40) < 0.1f);
}

TEST_CASE("a facility's golden order never runs out, and is announced when it has the full timer") {
    QuietInn inn;
    auto bubble = NeedsIndicatorController::Create(inn.Map().MapUILayer, "Order");
    int announced = 0;
    NeedsIndicatorData order{.PatienceList = {1, 1, 1}, .IsSpecialGuest = true, .IsGoldOrderNow = true};
    order.OnCallGoldOrder = [&] { ++announced; };
    bubble->SetNeedsIndicatorData(order);
    bubble->SetUseMiniTimer(true);
    bubble->StartTime(nullptr, 0, 1);
    bubble->UpdateTimer(10);
    CHECK(bubble->CurPatience() == Guest::MaxPatience);
    CHECK(announced == 0);
    bubble->SetUseMiniTimer(false);
    CHECK(announced == 1);
    bubble->ResetTime();
    CHECK(announced == 2);
}
