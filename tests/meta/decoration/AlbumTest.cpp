#include "app/util/TimeUtils.h"
#include "engine/data/Preferences.h"
#include "level/ClientMgr.h"
#include "meta/decoration/TestRoom.h"
#include "meta/postcards/PostCardRoomModel.h"
#include "meta/postcards/UIPostCardController.h"
#include "player/scene/CutSceneCtrl.h"
#include "services/post/TestPost.h"
#include "services/share/TestSharing.h"
#include "ui/common/CommonUtils.h"

namespace {

using Card = PostCardModel::PostCard;
using Ferrunkit::Network::API::DeviceNetwork;

auto& AlbumCards() { return Tamberlo::Config::PostCard::PostCardConfigManager::Instance().PostCardList; }

// One more card like the first, open from and until so many days from now.
void AddCard(int id, int roomId, int fromDay, int untilDay) {
    Card card = *AlbumCards().front();
    card.Id = id;
    card.RoomId = {roomId};
    card.ActivityType = Format("CARD{0}", id);
    card.RoomName = "UI_button_ok";
    AlbumCards().push_back(Row<Card>(card));
    int now = int(Ferrunkit::Utils::GetTimeStampSeconds());
    Preferences::Instance().SetInt("room_date_range__" + card.ActivityType + "_start", now + fromDay * 86'400);
    Preferences::Instance().SetInt("room_date_range__" + card.ActivityType + "_end", now + untilDay * 86'400);
}

bool StandsInRoom(int roomId) {
    auto shown = Gameplay::RoomManager::Instance().CurrentInRoom();
    return shown && shown->Id() == roomId && TestRoom::Status() == DecoStatus::Waiting && !CutSceneCtrl::IsPlaying();
}

}  // namespace

TEST_CASE("the album opens from home, pays the first share of a card, and leads into its room") {
    TestRoom room({}, {.Prepare = [] { ClientMgr::Instance().SetMaxLevel(12007); }});
    TestOutlets& desktop = TestOutlets::Use();
    room.Click("BtnPostcards");
    room.Run(1);
    room.Picture("album");
    CHECK(room.Text("ExpBar/ProgressText") == "0/8");
    for (bool isFirst : {true, false}) {
        CHECK(bool(room.Find("MIddleGroup/Bubble")) == isFirst);
        room.Click("MIddleGroup/ShareButton");
        room.Click("OKButton");
        CHECK(room.Has(TestRoom::UserData::Diamond) == 5);
    }
    int shared = std::stoi(desktop.Clipboard.substr(desktop.Clipboard.rfind('=') + 1));

    for (auto& tab : room.Find("LeftGroup/ScrollView/Viewport/Content")->Children()) {
        if (tab->Find("Root/Select")->IsOn()) continue;
        room.Run(1);
        room.Tap(*tab);
        room.Run(1);
        CHECK(Preferences::Instance().GetInt(PostCardModel::IndexKey, -1) == int(tab->Index()));
        break;
    }
    CHECK(room.Find("MIddleGroup/Bubble"));
    room.Picture("album_other");
    room.Click("Bottom/PlayButton");
    CHECK(room.RunUntil([&] {
        auto card = PostCardModel::I().CurrentPostCard;
        return card && card->RoomId.front() != shared && StandsInRoom(card->RoomId.front());
    }));
    CHECK(!room.Window(PostCardModel::MainUIPath));
}

TEST_CASE("the album lists the newest card first, and turns to the first that is worth a visit") {
    TestGame game;
    CHECK(UIPostCardController::GetPostCardStartTime({.ActivityTime = "2022/3/15-4/1"}) ==
          Ferrunkit::Utils::GetDayTimeStamp(2022, 3, 15) / 1000);
    for (const char* text : {"soon 2022.3.15", "2022.3", ""})
        CHECK(UIPostCardController::GetPostCardStartTime({.ActivityTime = text}) == 0);

    AddCard(20, 4016, -1, 1);
    for (int id = 21; id <= 25; ++id) AddCard(id, 4002, id, id + 1);
    AlbumCards() = AlbumCards().Where([](const Card& card) { return card.Id >= 20; });
    auto open = [&] {
        UIPostCardController::Show();
        game.Run(1);
        return game.Find("LeftGroup/ScrollView/Viewport/Content");
    };
    Ref<Node> list = open();
    CHECK(list->Child(5).Find("Root/Select")->IsOn());
    CHECK(list->AnchoredPosition().Y + list->Parent()->Size().Y == doctest::Approx(list->Size().Y));  // at its very end
    CHECK(game.Find("InProgress"));
    game.Picture("album_full");
    game.Click("BtnReturn");
    game.Run(1);

    AlbumCards() = AlbumCards().Where([](const Card& card) { return card.Id > 20; });
    list = open();
    CHECK(list->Child(0).Find("Root/Select")->IsOn());
    CHECK(list->AnchoredPosition().Y == doctest::Approx(0));
    CHECK(game.Find("NotStarted"));
}

TEST_CASE("a card whose room isn't there is fetched first, also after a failure and with the album closed in between") {
    TestGame game;
    AddCard(20, 5, -1, 1);
    UIPostCardController::Show();
    game.Run(1);
    CHECK(game.Find("UnDownload"));
    CHECK(!game.Find("MIddleGroup/ShareButton"));
    game.Picture("album_missing");

    DeviceNetwork::Instance().Status = DeviceNetwork::None;
    game.Click("Bottom/PlayButton");
    game.Click("YesButton");
    CHECK(game.Find("UnDownload"));

    DeviceNetwork::Instance().Status = DeviceNetwork::Local;
    game.Click("Bottom/PlayButton");
    UIManager::Instance().CloseWindow(PostCardModel::MainUIPath, true);
    UIPostCardController::Show();
    CHECK(game.Text("Download/Progress") == "0%");
    CHECK(game.WaitUntil([&] { return game.Find("PlayButton/Play") && game.Find("MIddleGroup/ShareButton"); }));
}

TEST_CASE("the photo of a card's room pays when it has been shared, and its caller hears how it went") {
    TestPost game(EachServer());
    game.Run(1);
    int diamonds = game.Owned(101);
    TestOutlets& desktop = TestOutlets::Use();
    PostCardRoomModel::I().Init(4002);
    PostCardRoomModel::I().EntryPostCardRoom(PostCardModel::GetConfigById(10));
    REQUIRE(game.RunUntil([] { return StandsInRoom(4002); }));
    std::vector<bool> results;
    auto takePhoto = [&] {
        CommonUtils::OpenGlobalMask();
        Gameplay::RoomManager::Instance().CaptureRoom({}, [&](bool isShared) { results.push_back(isShared); });
        game.Run(2);
    };

    takePhoto();
    CHECK(game.Text("RewardTip/Count") == "+5");
    game.Picture("album_photo");
    game.Click("UIPostcardsShare/Root/CloseButton");
    takePhoto();
    game.SetOnline(false);
    game.Click("PlayButtonGroup");
    REQUIRE(game.WaitUntil([&] { return results.size() == 2; }));
    CHECK(game.Owned(101) == diamonds);

    game.SetOnline(true);
    takePhoto();
    game.Click("PlayButtonGroup");
    REQUIRE(game.WaitUntil([&] { return results.size() == 3; }));
    CHECK(results == std::vector{false, false, true});
    CHECK(game.Owned(101) == diamonds + 5);
    CHECK(desktop.Clipboard.find("name=roomshare&imgUrl=http") != std::string::npos);
    game.Run(1);
    game.Click("OpenButton");
    CHECK(desktop.OpenedFile.ends_with("photo_room_4002.jpg"));
    game.Picture("album_photo_shared");
    game.Click("OKButton");
    takePhoto();
    CHECK(!game.Find("RewardTip"));
}

TEST_CASE("the album's help takes a tap once it stands") {
    TestGame game;
    int closed = 0;
    UIPostCardHelpController::Show([&] { ++closed; });
    game.TapAt({600, 400});
    game.Run(1);
    CHECK(closed == 0);
    game.Picture("album_help");
    game.TapAt({600, 400});
    game.Run(1);
    CHECK(closed == 1);
}
