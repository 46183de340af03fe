#include <doctest/doctest.h>

#include "TestGame.h"
#include "config/ContentCheck.h"
#include "config/home_tables/DataVisiter.h"
#include "config/home_tables/HomeCheck.h"
#include "engine/draw/Camera.h"
#include "engine/draw/Screen.h"
#include "engine/motion/Particles.h"
#include "engine/scene/World.h"
#include "meta/rooms/Room.h"
#include "meta/rooms/RoomItem.h"
#include "meta/rooms/RoomManager.h"
#include "meta/rooms/RoomNode.h"
#include "meta/rooms/view/EffectVariants.h"
#include "meta/rooms/visits/MethodInjector.h"
#include "meta/rooms/visits/RoomDownloads.h"
#include "meta/rooms/visits/RoomPhoto.h"
#include "player/progress/HotelMapModel.h"
#include "player/wallet/HotelItemModel.h"

namespace {

constexpr int Sofa = 300101, Wall = 300118, Floor = 300103, Lamp = 300105, Plant = 300106, Table = 300107, Cat = 300109;

Gameplay::RoomManager& Rooms() { return Gameplay::RoomManager::Instance(); }
Room& Shown() { return *Rooms().CurrentInRoom(); }
TableRoom_Node& NodeRow(int id) { return *DataVisiter::Instance().GetNodeConfigById(id); }
std::string StyleOf(int node, int number) { return Format("{0}_{1}", node, number); }
Node& PictureOf(int node) { return *Shown().GetNode(node)->CurrentItem()->Graphic().Transform(); }

// At home in a room that is built anew, with the rows as the test has left them.
struct RoomGame : TestGame {
    explicit RoomGame(TestStart start = {}) : TestGame(std::move(start)) { Enter(1); }

    void Enter(int roomId) {
        bool isThere = false;
        Rooms().ExitRoom();
        Rooms().EnterRoom(roomId, [&] { isThere = true; });
        REQUIRE(RunUntil([&] { return isThere; }));
    }

    void Furnish(int node, int style = 1) {
        if (!Shown().Data().IsNodeOwned(node)) Shown().Data().BuyNodeSuccess(node);
        Shown().BuyItem(node, StyleOf(node, style));
        Shown().GetNode(node)->GetItem(StyleOf(node, style))->PendingReceived();
        Shown().AutoInstallNode(NodeRow(node).addition_nodes);
        CommonEvent::DispatchEvent(EventEnum::BuyDecoItemSuccess, node);
        Frames(2);
        Shown().Data().UpdateCurrentSuggestNode();
    }

    void FurnishAll() {
        for (auto& [id, row] : Shown().Data().GetAllPreviewNode()) Furnish(id);
    }

    int TapAtRoom(Vec2 drawn) {  // in the coordinates of its drawings
        Vec2 world{(drawn.X - Room::DESIGN_WIDTH / 2) / 100, (Room::DESIGN_HEIGHT / 2 - drawn.Y) / 100};
        Ref<RoomNode> node = Shown().TapTest(Shown().Camera->WorldToScreen(world));
        return node ? node->Id() : 0;
    }
};

std::vector<int> Suggested() {
    std::vector<int> ids;
    for (auto& [id, row] : Shown().Data().SuggestNodesDic()) ids.push_back(id);
    return ids;
}

}  // namespace

TEST_CASE("every room can be shown in each of its styles, and each piece can be tapped") {
    RoomGame game;
    auto shoot = [&](int style) {
        UIRoot::Instance().mRoot->SetActive(false);
        game.Picture(Format("room{0}_{1}", Shown().Id(), style), 0.5);
        UIRoot::Instance().mRoot->SetActive(true);
    };
    for (auto& [id, row] : DataVisiter::Instance().GetRooms()) {
        if (row->Start_Node <= 0) continue;
        CAPTURE(row->id);
        RoomResDownloadUtil::I().StartDownload(id, nullptr, nullptr);
        REQUIRE(game.RunUntil([&] { return !RoomResDownloadUtil::I().IsRoomDownloading(row->id, nullptr, nullptr); }));
        game.Enter(id);
        shoot(0);
        Shown().ShowDirtyStuff(false);
        for (size_t style = 0; style < 3; ++style) {
            for (auto& node : Shown().GetAllNodes()) {
                Shown().Data().SetNodeStatus(node->Id(), RoomNode::Own);
                auto& styles = node->ItemListWithOutOld();
                if (styles.empty()) node->HideNode();
                if (styles.empty()) continue;
                node->SetItem(styles[style % styles.size()]->GraphicId(), false, false, false);
                CHECK(node->CurrentItem()->Icon());
            }
            CHECK(Shown().IsCurrentRoomReady());
            std::set<int> hit;
            for (float x = 10; x < 1334; x += 25) {
                for (float y = 10; y < 750; y += 25) {
                    if (auto node = Shown().TapTest({x, y})) hit.insert(node->Id());
                }
            }
            for (auto& [nodeId, node] : Shown().Data().GetAllPreviewNode())
                CHECK_MESSAGE(hit.contains(nodeId), node->id);
            shoot(int(style) + 1);
        }
    }
}

TEST_CASE("furnishing a place opens the next ones, and nothing takes a status back") {
    RoomGame game;
    auto& data = Shown().Data();
    data.UpdateCurrentSuggestNode();
    CHECK(Suggested() == std::vector{Sofa});
    CHECK(Rooms().GetDecorLeastCost() == 1);
    CHECK_FALSE(Rooms().IsNodeUnlock(Table));

    NodeRow(Wall).Unlock_Cost = "";
    game.Furnish(Sofa);
    CHECK(Suggested() == std::vector{Wall, Table});
    CHECK(data.GetNodeStatus(Sofa) == RoomNode::HaveItemPurchased);
    CHECK(data.GetNodeStatus(Table) == RoomNode::Unlock);
    CHECK(data.GetNodeStatus(Wall) == RoomNode::Own);

    game.Furnish(Wall);
    CHECK(data.GetNodeStatus(Wall) == RoomNode::HaveItemPurchased);  // though it is free, and opened again and again
    for (int style : {2, 3}) game.Furnish(Sofa, style);
    CHECK(data.GetNodeStatus(Sofa) == RoomNode::AllItemPurchased);
    CHECK(Shown().GetNode(Sofa)->PreviewGreen());
    CHECK_FALSE(Shown().GetNode(Wall)->PreviewGreen());

    for (int style : {1, 2}) game.Furnish(Plant, style);  // the cat comes with it, once, and doesn't count
    CHECK(int(data.GetStorageRoom().PurchasedNodeCount) == 3);
    CHECK(Shown().OwnNodeCount() == 3);
    CHECK(data.GetPurchasedItemCount().Purchased == 7);

    game.Restart();
    game.Enter(1);
    for (const char* style : {"300101_3", "300106_2", "300109_1", "300107_0"}) CHECK(Shown().IsShown(style));
}

TEST_CASE("a style that an item unlocks gets its red dot once that is owned") {
    RoomGame game;
    auto row = DataVisiter::Instance().GetItemConfig("300101_2");
    row->unlockType = Gameplay::RoomData::unlockByExternal;
    row->unlockItemID = 601;
    auto& wallet = HotelItemModel::Instance();
    wallet.CostItem(601, wallet.ItemNumber(601), ItemChangeReason::PassLevel);
    Shown().Reset();
    Ref<RoomItem> style = Shown().GetNode(Sofa)->GetItem("300101_2");
    CHECK(style->ItemStatus() == RoomItem::Lock);
    CHECK_FALSE(Shown().HaveRedPoint());
    wallet.AddItem(601, 1, ItemChangeReason::PassLevel);
    CHECK(Shown().HaveRedPoint());
    style->CheckRedPoint();
    CHECK(style->IsPurchased());
}

TEST_CASE("pieces follow, switch and hide each other as their rows say") {
    RoomGame game;
    NodeRow(Table).partHideByOtherNode = "broken,02/light#x,02/light#300105";
    game.Enter(1);
    for (int node : {Sofa, Plant, Lamp}) game.Furnish(node);
    auto blankets = [] {
        std::string seen;
        for (auto& part : PictureOf(Cat).Find("02")->Children()) seen += part->IsOn() ? part->Name : "";
        return seen;
    };
    CHECK(blankets() == "teal");
    Shown().SetItem(Sofa, StyleOf(Sofa, 3), true, false);
    CHECK(blankets() == "purple");
    Shown().GetNode(Sofa)->resetDefault();
    CHECK(blankets() == "teal");
    CHECK(PictureOf(Lamp).Find("01/ep_idle")->IsActive());

    Ref<Node> light = PictureOf(Lamp).Find("02/light");
    for (bool isOn : {false, true}) {
        Shown().GetNode(Lamp)->SwitchLight(isOn);
        CHECK(light->IsOn() == isOn);
    }
    game.Furnish(Table);
    CHECK_FALSE(light->IsOn());

    game.Furnish(Wall, 1);  // it dissolves from what was saved, not from what was tried on last
    Shown().SetItem(Wall, StyleOf(Wall, 2), true, false);
    game.Furnish(Wall, 3);
    CHECK(PictureOf(Wall).Get<SpriteRenderer>("01/last")->Picture->Name == StyleOf(Wall, 1));

    constexpr int Mat = 301206, Bar = 301205, Surfboards = 301207;
    auto isOnMat = [](const char* thing) { return PictureOf(Mat).Find("02")->Find(thing)->IsOn(); };
    game.Enter(3);
    game.Furnish(Mat);
    for (int look : {1, 2}) {
        CAPTURE(look);
        CHECK((isOnMat("coolbox") && !isOnMat("sandals")));
        game.Enter(3);
    }
    for (int node : {Bar, Surfboards}) Shown().SetItem(node, StyleOf(node, 1), true, false);
    CHECK((!isOnMat("coolbox") && isOnMat("sandals")));
    for (int node : {Bar, Surfboards}) Shown().GetNode(node)->resetDefault();
    CHECK((isOnMat("coolbox") && !isOnMat("sandals")));
    game.Furnish(Bar);
    game.Furnish(Surfboards);
    CHECK((!isOnMat("coolbox") && isOnMat("sandals")));
    game.Enter(3);
    CHECK((!isOnMat("coolbox") && isOnMat("sandals")));

    game.Enter(2);
    game.Furnish(300201);
    Shown().HideNode(300201);
    CHECK(game.RunUntil([] { return !PictureOf(300209).IsActive(); }, 1));
    game.Enter(2);
    CHECK_FALSE(PictureOf(300209).IsActive());
}

TEST_CASE("a room is complete when all is bought, whatever may come as a gift") {
    RoomGame game;
    for (int room : {1, 2, 3}) {
        CAPTURE(room);
        game.Enter(room);
        CHECK_FALSE(Shown().IsRoomComplete());
        game.FurnishAll();
        CHECK(Shown().IsRoomComplete());
    }
}

TEST_CASE("a tap hits the piece in front, and the camera never looks past the room's edge") {
    Vec2 size = Vec2(1334, 750);
    SUBCASE("wide") { size = {1800, 750}; }
    SUBCASE("nearly square") { size = {1024, 768}; }
    RoomGame game;
    Screen::Instance().Resize(int(size.X), int(size.Y));
    game.Frames(2);
    CHECK(game.TapAtRoom({640, 560}) == 0);  // old furniture takes no taps
    game.FurnishAll();
    game.Run(2);
    CHECK(game.TapAtRoom({640, 560}) == Sofa);
    CHECK(game.TapAtRoom({620, 740}) == Table);
    CHECK(game.TapAtRoom({1100, 600}) != Lamp);  // beside its pole
    CHECK(game.TapAtRoom({200, 800}) == Floor);
    CHECK(Distance(Shown().GetRoomNodeScreenPos(Plant), Shown().Camera->WorldToScreen({6.585f, -0.86f})) < 12);

    for (auto& node : Shown().GetAllNodes()) {
        Shown().FocusOn(*node);
        game.Run(0.6);
        CHECK(Shown().Camera->Host().Position().Length() > 0);
        for (Vec2 corner : {Vec2(), size}) {
            Vec3 seen = Shown().Camera->ScreenToWorld(corner) * 200;
            CHECK(std::abs(seen.X) <= Room::DESIGN_WIDTH);
            CHECK(std::abs(seen.Y) <= Room::DESIGN_HEIGHT);
        }
        Shown().FocusOff();
        game.Run(0.6);
    }
    TexturePtr photo = ScreenShotCamera(*Shown().Camera);
    CHECK(Vec2(float(photo->Width()), float(photo->Height())) == size / 2);
}

TEST_CASE("cleaning ends with the plan, which waits for a tap; a room that is left before stays dirty") {
    RoomGame game;
    int ends = 0;
    Rooms().ExecuteClean([&] { ++ends; });
    game.Run(8);
    CHECK(game.Find("blueprint"));
    game.Enter(1);
    CHECK_FALSE(game.Find("blueprint"));
    CHECK(Shown().NeedClean());

    Rooms().ExecuteClean([&] { ++ends; });
    game.Run(5);
    game.Click("blueprint/BG");
    game.Run(1);
    CHECK(ends == 1);
    CHECK_FALSE(Shown().NeedClean());
    CHECK_FALSE(Shown().Transform()->FindDeep("dirt_1"));
}

TEST_CASE("a room opens the next with its last place, and the last room of a hotel opens the next hotel") {
    RoomGame game;
    Rooms().UnLockRoom(1);
    for (int roomId : {1, 2}) {
        auto& data = Rooms().GetRoom(roomId)->Data();
        for (auto& [id, row] : data.GetAllPreviewNode()) {
            CHECK_FALSE(Rooms().UnLockNewRoomCheck());
            CHECK_FALSE(HotelMapModel::Instance().IsUnlock(12));
            data.BuyNodeSuccess(id);
        }
        CHECK(Rooms().UnLockNewRoomCheck());
        CHECK(Rooms().CurrentMaxUnlockRoom() == roomId + 1);
    }
    CHECK(HotelMapModel::Instance().IsUnlock(12));
    CHECK_FALSE(Rooms().UnLockNewRoomCheck());

    HotelMapModel::Instance().LockMap(12);  // as when the game has ended during the dialogue
    CHECK(Rooms().UnLockNewRoomCheck());
    CHECK(HotelMapModel::Instance().IsUnlock(12));
}

TEST_CASE("a celebration that the game's end has cut off is held at the next visit, and only then") {
    RoomGame game;
    game.FurnishAll();
    CHECK_FALSE(Shown().IsComplete());
    int drops = 0, shows = 0;
    EventDispatcher::Instance().AddEventListener(EventEnum::OnRoomCompleteItemDrop, [&](auto&) { ++drops; });
    Hold hooks = MethodInjector::I().Take();
    MethodInjector::I().ExOnRoomCompleteShowOver.Set([&](Action) { ++shows; });
    game.Enter(1);
    CHECK(game.RunUntil([&] { return shows > 0; }));
    CHECK(drops == 9);
    for (auto& item : Shown().GetDisplayedItems()) CHECK(item->Graphic().Transform()->IsActive() != item->IsOld());
    game.Enter(1);
    game.Run(15);
    CHECK(shows == 1);
}

TEST_CASE("only the room entered last reports, and only that of a hotel is remembered") {
    RoomGame game;
    std::string told;
    Rooms().EnterRoom(2, [&] { told += "2"; });
    Rooms().EnterRoom(4002, [&] { told += "4002"; });
    Rooms().EnterRoom(4002, [&] { told += " again"; });
    game.Frames(10);
    CHECK(told == "4002");
    CHECK(Rooms().RoomToReturnTo() == 2);
    CHECK(World::Instance().FindComponents<Camera>().size() == 2);
    Rooms().SetJumpToRoomId(4002);
    CHECK(Rooms().TakeJumpToRoomId() == 4002);
    CHECK(Rooms().TakeJumpToRoomId() == 2);

    Rooms().UnLockRoom(2);
    Save::Home().CurrentRoom = 77;  // of a version that had more
    game.Restart();
    CHECK(Rooms().GetCurrentStorageRoomId() == 2);
}

TEST_CASE("a room with a piece missing is entered all the same") {
    RoomGame game;
    auto view = DataVisiter::Instance().GetRoomNodeViewConfig(3002);
    const_cast<std::string&>(view->roomNodes[0].ItemCfgs[0].id) = "lost";
    game.ExpectError("cannot load item");
    game.Enter(2);
    CHECK_FALSE(Shown().IsCurrentRoomReady());
    CHECK(Shown().IsShown("300205_0"));
}

TEST_CASE("the hooks of an event decide as long as it holds them") {
    struct Stingy final : IHomeInjectModule {
        bool NodeAffordCheck(RoomNode&, bool& afford) override { return !(afford = false); }
        bool BuyNodeCost(RoomNode&) override { return true; }
    } stingy;
    RoomGame game;
    auto& hooks = MethodInjector::I();
    RoomNode& node = *Shown().GetNode(Sofa);
    int paid = 0;
    auto pay = [&] { hooks.PayForNode(node, [&](ItemData price) { paid += price.Count; }); };
    auto generous = [](auto, ItemData) { return true; };

    Hold first = hooks.Take(&stingy);
    hooks.ExAffordNodeTest.Set(generous);
    CHECK_FALSE(hooks.NodeAffordable(node));
    pay();
    CHECK(paid == 0);

    Hold second = hooks.Take();
    hooks.ExAffordNodeTest.Set(generous);
    first.Release();
    CHECK(hooks.NodeAffordable(node));
    Rooms().InitRooms();  // a new login, with the event's room never left
    game.Enter(1);
    CHECK_FALSE(hooks.NodeAffordable(*Shown().GetNode(Sofa)));
}

TEST_CASE("the download of an event's rooms always tells its end") {
    RoomGame game;
    for (auto [rooms, succeeds] : {std::pair(std::vector{4002, 5}, true), {{4002}, true}, {{}, true}, {{777}, false}}) {
        auto& model = World::Instance().SceneRoot().AddChild("rooms").Add<ActivityRoomModel>();
        std::vector<bool> ends;
        model.Init(rooms, nullptr, [&](bool success) { ends.push_back(success); });
        model.TryDownloadRoomRes();
        model.TryDownloadRoomRes();
        CHECK(ends.empty());
        CHECK(game.RunUntil([&] { return !ends.empty(); }));
        game.Run(1);
        CHECK(ends == std::vector{succeeds});
        CHECK(model.IsRoomResReady() == succeeds);
    }
    CHECK(RoomResDownloadUtil::IsRoomResReady(5));
}

TEST_CASE("an effect takes the places and settings that a style has recorded for it") {
    using namespace Home::Core;
    RoomGame game;
    Node& effect = World::Instance().SceneRoot().AddChild("ep");
    Particles& sparks = effect.AddChild("sparks").Add<Particles>();
    sparks.PerSecond = 50;
    AnimItemEffect record;
    record.transformVariants = {Row(TransformVariant{"ep/sparks", true, {1, 2, 0}, {}, {2, 2, 1}}),
                                Row(TransformVariant{"ep/gone/sparks", false, {}, {}, {}})};
    record.particleSystemVariants = {Row(ParticleSystemVariant{"ep", "{}"}), Row(ParticleSystemVariant{"ep/sparks", R"({
        "Home.Core.PSSpecialVariant": "{\"use_bursts\": true, \"bursts\": [{\"time\": 0.5, \"count\": 3}]}",
        "Home.Core.PSMainVariant": {"startSpeed": {"value": {"min": 1, "max": 2}}, "startDelay": {"value": 1},
                                    "duration": {"value": "long"}, "unheardOf": {"value": 1}},
        "Home.Core.PSSizeOverLifetimeVariant": {"size": {"value": {"multiplier": 2, "keys": [
            {"time": 0, "value": 0}, {"time": 0.5, "value": 1}, {"time": 1, "value": 0}]}}},
        "Home.Core.PSEmissionVariant": {"rateOverTime": {"value": 0}}})"})};
    game.ExpectError("can not Deserialize duration");
    Cover(record, effect);
    CHECK(sparks.Host().LocalPosition().Flat() == Vec2(1, 2));
    CHECK(sparks.Speed.To == 200);
    REQUIRE(sparks.SizeKeys.size() == 3);
    CHECK(sparks.SizeKeys[1].Value == 2);
    game.Run(2.3);  // a second's delay, half a second to the burst, a second of life
    CHECK(sparks.Playing());
    game.Run(0.4);
    CHECK_FALSE(sparks.Playing());
}

TEST_CASE("the check of the content names the rows that would block a player") {
    TestGame game;
    auto& tables = DataVisiter::Instance();
    tables.GetRoomCfg(2)->UnlockNodeCount = 9;
    tables.GetRoomCfg(4002)->IsActivityRoom = false;
    tables.GetItemConfig("300101_2")->Unlock_lv = 3;
    tables.GetItemConfig("300118_2")->itemId = "300118_7";
    NodeRow(Table).Unlock_Cost = "150,0";
    NodeRow(Lamp).Node_Next = {};
    tables.GetRoomNodeViewConfig(3001)->roomNodes[0].ItemCfgs[1].offsetItemCfg->pos[0]->key = "300103_2";
    ContentCheck& check = ContentCheck::Instance();
    CheckRooms(check);
    std::string report;
    for (const std::string& problem : check.Report()) report += problem + '\n';
    for (const char* problem :
         {"room 1: the next room asks for more", "room 4002: only the rooms of hotels",
          "nothing unlocks the style 300101_2", "node 300118 has other styles", "node 300107 must be in the first room",
          "no Node_Next leads to node 300106", "node 300103 stands on itself"}) {
        CHECK_MESSAGE(report.find(problem) != report.npos, report);
    }
}
