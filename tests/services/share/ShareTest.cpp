#include "config/events/CraftConfigs.h"
#include "config/features/HomeConfigs.h"
#include "engine/data/Files.h"
#include "meta/decoration/windows/UIFinishedRoomSaveShareController.h"
#include "services/ads/AdLogicManager.h"
#include "services/share/ShareModel.h"
#include "services/share/ShareSheet.h"
#include "services/share/ShareUtils.h"
#include "services/share/TestSharing.h"

static Pixels PictureIn(Folder folder, const std::string& name) {
    std::string bytes;
    Files::Read(folder, name, bytes);
    return Pixels::Decode(bytes);
}

TEST_CASE("a link goes to the first outlet that takes it") {
    TestGame game;
    const std::string link = "http://game.invalid/landing_page/achivements?locale=en&name=B%26B+f%C3%BCr+2";
    struct Case {
        bool HasMessenger, HasSocialApp;
        size_t Cards, Posts;
    };
    for (Case one : {Case{true, true, 1, 0}, {false, true, 0, 0}, {false, false, 0, 1}}) {
        TestOutlets& phone = TestOutlets::Use();
        phone.HasSheet = true;
        phone.HasMessenger = one.HasMessenger;
        phone.HasSocialApp = one.HasSocialApp;
        ShareModel::ShareAchievement("B&B für 2");
        REQUIRE(phone.Cards.size() == one.Cards);
        REQUIRE(phone.Posts.size() == one.Posts);
        for (auto& card : phone.Cards) CHECK(card.LinkUrl == link);
        for (auto& post : phone.Posts) CHECK(post.Text == "Can you do it too?\r\n" + link);
        CHECK(AdLogicManager::Instance().TakeSpecialOrder());
        CHECK(phone.Clipboard == "");
        CHECK(!game.Window(ShareSheet::Path));
    }
}

TEST_CASE("each kind of post has its link and its picture, or isn't shared") {
    TestGame game;
    TestOutlets& phone = TestOutlets::Use();
    phone.HasMessenger = true;
    auto lastIs = [&](const std::string& page, const std::string& image) {
        CHECK(phone.Cards.back().LinkUrl == "http://game.invalid/landing_page/" + page);
        CHECK(phone.Cards.back().ImageUrl == image);
    };
    ShareModel::ShareRestaurant(3);
    lastIs("share?locale=en&map=map3", "share/map3/share_level_3.jpg");
    ShareModel::MessagerInvite();
    lastIs("invite?locale=en&invite_code=" + std::to_string(Save::Common().PlayerId.Get()),
           "share/invite/share_invite_1.jpg");
    CHECK(phone.Cards.back().Title == "Join me and get 20 diamonds!");

    ShareModel::PostCard card{
        .RoomId = {4002}, .ShareTitle = "UI_button_ok", .ShareDesc = "UI_button_playnow", .ShareImage = "room_4002"};
    ShareModel::ShareStaticRoom(card);
    lastIs("share?locale=en&map=4002", "share/share/room_4002.jpg");
    CHECK(PictureIn(Folder::Player, "ShareImages/room_4002.jpg").Width > 0);
    ShareModel::ShareRoom(card, "http://a/b?c");
    lastIs("activity_share?locale=en&name=roomshare&imgUrl=http%3A%2F%2Fa%2Fb%3Fc&title=OK&msg=Play+now",
           "http://a/b?c");

    std::vector<std::string> asked;
    for (const char* name : {"parrot", "../preferences"}) {
        ShareModel::ShareStaticColor(
            {.LevelName = "parrot", .ShareTitle = "UI_button_ok", .ShareDesc = "UI_button_ok", .ShareImage = name},
            [&](const std::string& path) { asked.push_back(path); });
        lastIs("share?locale=en&map=color_parrot", "share/share_level_parrot.jpg");
    }
    CHECK(asked == std::vector{ShareModel::GetLocalShareImageSavePath() + "parrot.jpg"});

    phone.Cards.clear();
    game.ExpectError("Load share image fail : ");
    ShareModel::ShareRestaurant(99);
    card.ShareImage = "../Postcard/room_4002";
    ShareModel::ShareStaticRoom(card);
    CHECK(phone.Cards.empty());
    CHECK(ShareModel::ReplaceAppName("%NAME, ％NAME!") == "Hotel by the Sea, Hotel by the Sea!");
}

TEST_CASE("a watermark is blended into the lower right corner, as far as it fits") {
    const Pixels mark{2, 1, {200, 200, 200, 255, 200, 200, 200, 51}};
    auto stamped = [&](int width, int offsetX, int offsetY) {
        Pixels picture{width, 2, std::vector<uint8_t>(size_t(width) * 8, 100)};
        ShareUtils::AddWatermark(picture, mark, offsetX, offsetY);
        std::vector<int> reds;
        for (size_t i = 0; i < picture.Bytes.size(); i += 4) reds.push_back(picture.Bytes[i]);
        return reds;
    };
    CHECK(stamped(3, 0, 0) == std::vector{100, 100, 100, 100, 200, 120});
    CHECK(stamped(3, 1, 1) == std::vector{200, 120, 100, 100, 100, 100});
    CHECK(stamped(1, 0, 0) == std::vector{100, 120});
    CHECK(stamped(1, 0, 5) == std::vector{100, 100});
}

TEST_CASE(
    "on a desktop the photo of a finished room goes into a file, its words to the clipboard, and the game says so") {
    TestGame game;
    TestOutlets& desktop = TestOutlets::Use();
    game.Run(1);
    UIFinishedRoomSaveShareController::Open(nullptr);
    for (std::string name : {"Share/shared_img1.jpg", "Share/shared_img0.jpg", "Share/shared_img1.jpg"}) {
        game.Click("ShareButtonGroup");
        game.Run(1);
        game.Click("OpenButton");
        CHECK(desktop.OpenedFile.ends_with(name));
        CHECK(PictureIn(Folder::Downloads, name).Width == 1440);
        CHECK(desktop.Clipboard == "I run a little hotel by the sea. Come and visit me!");
        CHECK(game.Text("Root/Words") == desktop.Clipboard);
        game.Picture("share_photo");
        game.Click("OKButton");
    }
    game.Click("ContinueButton");
}
