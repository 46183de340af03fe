#include <doctest/doctest.h>

#include "engine/content/Template.h"
#include "engine/draw/Screen.h"
#include "engine/ui/Graphic.h"
#include "guide/HotelWorldGuideManager.h"
#include "guide/Learner.h"
#include "level/ClientMgr.h"
#include "level/LevelListener.h"
#include "meta/decoration/TestRoom.h"
#include "meta/showroom/Model.h"
#include "meta/showroom/ModelHome.h"
#include "meta/showroom/UIMainHome.h"
#include "player/flights/EffectManager.h"
#include "player/scene/CutSceneCtrl.h"
#include "player/scene/SceneFsm.h"
#include "player/wallet/HotelItemModel.h"
#include "ui/redpoints/RedPointCenter.h"

namespace {

using Exhibition::Model;

constexpr int ShowroomCoins = 161, PhoneBoxItem = 3101, InnPaintingItem = 3103;
constexpr int Statue = 999023, Plants = 999024;

// A player who has got far enough for the showroom.
struct Showroom : TestRoom {
    explicit Showroom(int coins = 0, int level = 11023)
        : TestRoom({}, {.Prepare = [=] {
                       StandAt(level);
                       ClientMgr::Instance().SetMaxLevel(level);
                       HotelItemModel::Instance().SetItemNumber(ShowroomCoins, coins);
                   }}) {}

    static int Owned(int itemId) { return HotelItemModel::Instance().ItemNumber(itemId); }
    void AwaitRoom(int roomId) {
        auto room = [] { return Gameplay::RoomManager::Instance().CurrentInRoom(); };
        REQUIRE(RunUntil([&] { return room() && room()->Id() == roomId && !CutSceneCtrl::IsPlaying(); }));
        Run(0.5);
    }
    void GoIn() {
        Click("BtnExhibition");
        AwaitRoom(999);
    }
    void TryOnAt(int nodeId, int cell) {
        Await(DecoStatus::Waiting);
        Run(0.5);
        if (!Exhibition::UIMainHome::I()->GetToggleIsOn()) Click("togMark");
        Click(Bubble(nodeId));
        Await(DecoStatus::Decorating);
        Click("ExhibitionItem" + std::to_string(cell));
    }
    int Bubbles() const {
        return int(std::ranges::count_if(Shown().GetAllNodes(), [](auto& node) { return node->Bubble->IsOn(); }));
    }
};

}  // namespace

TEST_CASE("a piece of the showroom costs its coins, to the last one") {
    for (int coins : {29, 30}) {
        CAPTURE(coins);
        Showroom game(coins);
        game.GoIn();
        game.TryOnAt(Plants, 2);
        CHECK(game.Standing(Plants) == "999024_3");
        game.Run(1);
        game.Picture(Format("panel{0}", coins));
        game.Click("BottomGroup/ConfirmButton");
        if (coins == 29) game.Click("YesButton");
        game.Run(2);

        std::string expected = coins == 30 ? "999024_3" : "999024_1";
        CHECK(game.Standing(Plants) == expected);
        CHECK(game.Text("Currency/Count") == (coins == 30 ? "0" : "29"));
        CHECK(game.Status() == DecoStatus::Waiting);
        game.CutOff();
        game.GoIn();
        CHECK(game.Standing(Plants) == expected);
        CHECK(game.Owned(ShowroomCoins) == coins % 30);
    }
}

TEST_CASE("after the showroom, and after an entry that is refused, places cost stars again") {
    Showroom game(50);
    SUBCASE("left") {
        game.GoIn();
        game.Click("TopGroup/CloseButton");
        game.Run(1);
    }
    SUBCASE("refused") {
        Model::Instance().HomeModel().Enter(998);
        game.Run(4);
    }
    game.AwaitRoom(1);
    CHECK_FALSE(Exhibition::UIMainHome::I());
    game.PayFor(TestRoom::Sofa);
    CHECK(game.Has(Gameplay::UserData::Star) < 20);
    CHECK(game.Owned(ShowroomCoins) == 50);
}

TEST_CASE("levels bring each piece once, and one chest shows them") {
    Showroom game(0, 11028);
    Model::TryAddExhibitionFurniture(11022);
    CHECK(game.Owned(PhoneBoxItem) == 0);
    Model::TryAddExhibitionFurniture(11023);
    CHECK(game.Owned(PhoneBoxItem) == 1);
    Exhibition::LevelGifts::Instance().AreGiven = true;
    Gameplay::RoomManager::Instance().EnterNormalRoomFromHomeState(1, false, true);
    game.Run(6);
    CHECK(Save::Hotel().NeedToshowInBagExhibitionItemIds.size() == 2);
    game.Picture("chest");
    for (int taps = 0; taps < 10 && Model::TryPopExhibitionLevelGift(); ++taps) {
        game.TapAt({667, 80});
        game.Run(1.5);
    }
    CHECK_FALSE(Model::TryPopExhibitionLevelGift());
    CHECK(game.Owned(PhoneBoxItem) == 1);
    CHECK(game.Owned(InnPaintingItem) == 1);
}

TEST_CASE("a won level brings the pieces that are due, and a level of an event none before their time") {
    Showroom game;
    Exhibition::LevelGifts::Instance().AreGiven = true;
    LevelListener::Tell(&LevelListener::OnEnd, 11023, false);
    CHECK(game.Owned(PhoneBoxItem) == 0);
    LevelListener::Tell(&LevelListener::OnEnd, 21007, true);
    CHECK(game.Owned(PhoneBoxItem) == 1);
    CHECK(game.Owned(InnPaintingItem) == 0);
}

TEST_CASE("new pieces show their bubbles until they are seen, and locked ones can only be tried on") {
    Showroom game;
    Model::TryAddExhibitionFurniture(11023);
    game.Run(5);
    CHECK(Tamberlo::RedPointCenter::Instance().Get("exhibition") == 1);
    game.GoIn();
    CHECK(game.Bubbles() == 1);
    game.Run(2);
    game.Picture("hud");
    CHECK(game.Window("TarvikUI/TipBox/TipBox"));
    game.Run(5);
    game.Click("togMark");
    game.Run(1.5);
    CHECK(game.Bubbles() == 8);
    game.Picture("places");
    game.Click("HelpButton");
    game.Run(0.5);
    game.Picture("help");
    game.TapAt({667, 20});
    game.Run(0.5);
    if (game.Status() != DecoStatus::Waiting) game.Click("BottomGroup/CancelButton");

    game.TryOnAt(Statue, 2);
    game.Click("BottomGroup/ConfirmButton");
    game.Run(1);
    CHECK(game.Status() == DecoStatus::Decorating);
    CHECK(game.Text("TipGo").find("level 4 of Palm Beach") != std::string::npos);
    game.Picture("locked");
    game.Click("BottomGroup/CancelButton");
    CHECK(game.Saved(Statue) == "");

    game.TryOnAt(Statue, 1);
    game.Click("BottomGroup/ConfirmButton");
    game.Run(2);
    CHECK(game.Saved(Statue) == "999023_Statues###dianhuating");
    CHECK(game.Bubbles() == 0);
    game.Click("TopGroup/CloseButton");
    game.AwaitRoom(1);
    CHECK(Tamberlo::RedPointCenter::Instance().Get("exhibition") == 0);
}

TEST_CASE("only the first photo of the showroom that is shared is rewarded") {
    Showroom game;
    game.GoIn();
    for (int nodeId = 999021; nodeId <= 999028; ++nodeId) {
        game.Shown().SetItem(nodeId, Format("{0}_{1}", nodeId, nodeId == Statue ? "Statues###falaomianju" : "2"), false,
                             false);
    }
    for (bool isFirst : {true, false}) {
        if (isFirst) Screen::Instance().Resize(1024, 768);
        game.Click("cutScreen");
        game.Run(2);
        auto photo = game.Find("AspectRect/Image")->Get<Image>();
        Vec2 seen = photo->Picture()->Size, frame = photo->Host().Size();
        CHECK(seen.X / seen.Y == doctest::Approx(frame.X / frame.Y).epsilon(0.01));
        CHECK(bool(game.Find("Share/Tips")) == isFirst);
        if (isFirst) game.Picture("share");
        Vec2 cross = game.Find("CloseButton")->Position().Flat();
        game.Click("Root/Share");
        game.Run(3);
        CHECK_FALSE(game.Window("Exhibition/ExhibitionShare"));
        game.Click("ShareSheet/Root/OKButton");
        auto hasLanded = [=](const Ref<Node>& flight) { return Distance(flight->Position().Flat(), cross) < 0.01f; };
        CHECK(game.RunUntil(
                  [&] { return std::ranges::any_of(EffectManager::Instance().EffectRoot()->Children(), hasLanded); },
                  3) == isFirst);
        CHECK(game.Owned(ShowroomCoins) == 100);
        game.Restart();
        game.GoIn();
    }
    game.Run(2.5);
    CHECK_FALSE(game.Window("TarvikUI/TipBox/TipBoxItems"));
}

TEST_CASE("two guides lead into the showroom and put up its first piece") {
    Showroom game;
    auto& guides = HotelWorldGuideManager::Instance();
    Model::TryAddExhibitionFurniture(11023);
    guides.OpenGuide = true;
    for (auto guide : {Model::WorldGuide1, Model::WorldGuide2}) guides.ClearStep(guide);
    REQUIRE(Model::Instance().CheckGuide());
    Learner learner(game);
    for (int turn = 0; turn < 60 && !guides.IsFinished(Model::WorldGuide2); ++turn) {
        game.Run(1);
        learner.FollowStep();
    }
    CHECK(learner.Steps == 7);
    game.Run(2);
    CHECK(game.Standing(Statue) == "999023_Statues###fengche");
    CHECK(game.Saved(Statue) == "999023_Statues###fengche");
    game.Click("TopGroup/CloseButton");
    game.AwaitRoom(1);
}

TEST_CASE("the showroom's house on the map is locked up to its level, and leads in from then on") {
    Showroom game(0, 11022);
    CHECK_FALSE(game.Find("BtnExhibition"));
    SceneFsm::Instance().ChangeScene(SceneType::Chapter, {1, 11});
    REQUIRE(game.WaitUntil([&] { return game.Find("Content/Showroom") && !CutSceneCtrl::IsPlaying(); }));
    game.Run(1.2);
    Node& house = *game.Find("Content/Showroom");
    CHECK(house.Find("Lock")->IsActive());
    game.Tap(house);
    REQUIRE(game.Window("TarvikUI/TipBox/TipBox"));
    CHECK(game.Text("TipBox/Input/Image/Text").find("23") != std::string::npos);

    StandAt(11023);
    game.Run(3);
    game.Tap(house);
    game.AwaitRoom(999);
}

TEST_CASE("a room's download window offers, follows and ends the download, and goes in once") {
    struct Window : RoomDownloadWindow {
        Window() : RoomDownloadWindow(State::NeedDownload) {}
        State Now = State::NeedDownload;
        int* Entries = nullptr;
        State CurrentState() const override { return Now; }
        float Progress() const override { return 0.5f; }
        void TryDownload() override { Now = State::Downloading; }
        void EnterRoom() override { ++*Entries; }
    };
    Showroom game;
    int entries = 0;
    auto window = UIManager::Instance().OpenWindow<Window>(Window::Path, UIWindowType::PopupTip);
    window->Entries = &entries;
    game.Click("UIDownload/Root/Button");
    game.Run(0.2);
    CHECK_FALSE(game.Find("UIDownload/Root/Button"));
    CHECK(game.Text("Root/Progress/Text") == "50.00%");
    game.Picture("download");
    window->Now = Window::State::Downloaded;
    game.Run(1);
    CHECK(entries == 1);
    CHECK_FALSE(window);
}

TEST_CASE("what the showroom lacks is fetched once, and asking for its status doesn't disturb that") {
    constexpr int DownloadedRoom = 5;
    Showroom game(0, 11022);
    Model& model = Model::Instance();
    model.RoomId = DownloadedRoom;
    REQUIRE_FALSE(model.IsResReady());
    StandAt(11023);
    CHECK(model.TryDownload(DownloadedRoom));
    CHECK(model.GetSystemStatus() == Exhibition::ExhibitionStatus::NeedDownload);
    CHECK(model.MyDownloadState() == Model::DownloadState::Downloading);
    CHECK(game.RunUntil([&] { return model.GetSystemStatus() == Exhibition::ExhibitionStatus::Active; }));
    CHECK_FALSE(model.TryDownload(DownloadedRoom));
}
