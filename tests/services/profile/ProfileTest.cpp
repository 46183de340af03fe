#include "TestGame.h"
#include "app/buses/EventEnum.h"
#include "app/util/MaskWord.h"
#include "config/core/HotelConfigManager.h"
#include "engine/data/Utf.h"
#include "engine/net/HttpClient.h"
#include "player/wallet/HotelItemModel.h"
#include "services/profile/UserProfileModel.h"
#include "services/profile/heads/PlayerHead.h"
#include "services/profile/heads/PlayerName.h"
#include "services/profile/heads/WebPicture.h"
#include "services/profile/window/UIUserProfileController.h"
#include "ui/redpoints/RedPointCenter.h"
#include "ui/tasks/TaskSystem.h"

namespace {

using enum LookKind;

UserProfileModel& OwnProfile() { return UserProfileModel::Instance(); }
int BadgeOf(LookKind kind, int id) {
    return Tamberlo::RedPointCenter::Instance().Get(ProfileLook::RedPointKey(kind, id));
}
SpritePtr PictureAt(TestGame& game, const char* path) { return game.Find(path)->Get<Image>()->Picture(); }

}  // namespace

TEST_CASE("a new player has a name and the free looks, and keeps them") {
    TestGame game;
    std::string name = OwnProfile().GetNickName();
    CHECK(name.starts_with("Boss#"));
    CHECK(name.size() == 10);
    for (LookKind kind : {Portrait, Frame}) {
        CHECK(OwnProfile().Current(kind) == 1);
        for (const ProfileLook& look : ProfileLook::All(kind)) {
            CHECK(OwnProfile().IsUnlocked(kind, look.Id) == (look.UnlockType == PortraitUnlockType::None));
            CHECK(UserProfileModel::GetSprite(kind, look.Id));
        }
        CHECK(UserProfileModel::GetSprite(kind, 9999) == UserProfileModel::GetSprite(kind, 1));
    }
    Save::Hotel().GameProfileData.CurFrameId = 0;
    game.Restart();
    CHECK(OwnProfile().GetNickName() == name);
    CHECK(OwnProfile().GetCurFrameId() == 1);
}

TEST_CASE("what the player does earns looks, which one chest shows once") {
    using enum UserBehaviourType;
    TestGame game;
    OwnProfile().Init();  // as after a new loading: nothing counts twice
    OwnProfile().ChecksAtHome = true;
    for (int level = 0; level < 10; ++level) CommonEvent::DispatchEvent(EventEnum::HOTEL_LEVEL_PASS, 11001);
    CommonEvent::DispatchEvent(EventEnum::AddStar, 60);
    CommonEvent::DispatchEvent(EventEnum::UseBoost, 601, 1);
    CommonEvent::DispatchEvent(EventEnum::HotelLevelEnd, 11001, false);
    game.Frames(2);
    for (auto [counter, count] :
         {std::pair{FinishLevelCnt, 10}, {GetStarCnt, 60}, {UseBoostCnt, 1}, {FailLevelCnt, 1}, {GetLikeCnt, 0}}) {
        CHECK(OwnProfile().BehaviourModel().GetBehaciourCnt(counter) == count);
    }

    int before = OwnProfile().UnlockedCount(Portrait);
    TaskSystem::Model::Instance().StartTask();
    REQUIRE(game.RunUntil([&] { return bool(game.Window(UINameConst::GiftBagWindow)); }));
    game.Run(3);
    game.Picture("profile-chest", 0.6);
    CHECK(OwnProfile().UnlockedCount(Portrait) == before + 2);
    CHECK(BadgeOf(Portrait, 3) == 1);
    CHECK(BadgeOf(Portrait, 10) == 1);
    CHECK_FALSE(OwnProfile().UnlockEarned(Portrait));

    HotelItemModel::Instance().AddItem(6023, 1);
    CHECK(OwnProfile().IsFrameUnlocked(4));
    CHECK_FALSE(OwnProfile().UnlockEarned(Frame));

    // An event's prize comes as diamonds to who has earned it already.
    constexpr int earned = 6012, another = 6013, diamond = 101;
    auto gains = HotelItemModel::Instance().PreviewItemsWithExchangeable({earned, another}, {1, 1});
    REQUIRE(gains.size() == 2);
    CHECK(gains[0].Id == diamond);
    CHECK(gains[1].Id == another);
}

TEST_CASE("a look is worn only when it is saved, and a locked one tells how to get it") {
    TestGame game;
    OwnProfile().UnlockPortrait(16, false);
    int frames = int(HotelConfigManager::Instance().PortraitFrameConfigList.size());
    int rivalsFrame = UserProfileModel::GetFakePortraitFrameId(frames, false);
    CHECK(rivalsFrame == 2);

    game.Click("HeadRoot");
    game.Picture("profile", 0.6);
    CHECK_FALSE(game.Find("Confirm"));
    game.Click("HeadScrollView/Viewport/Content/4");  // the last of the table stands before the locked ones
    CHECK(PictureAt(game, "Root/HeadRoot/HeadImage") == UserProfileModel::GetPortraitSprite(16));
    game.Click("BGGroup/CloseButton");
    game.Run(1);
    CHECK(OwnProfile().GetCurPortraitId() == 1);
    CHECK(BadgeOf(Portrait, 2) == 0);

    game.Click("HeadRoot");
    game.Click("HeadScrollView/Viewport/Content/3");
    game.Click("HeadScrollView/Viewport/Content/5");
    game.Run(0.3);
    game.Picture("profile-tip", 0.6);
    auto isTip = [](const Ref<Label>& label) { return label->Text() == "Win levels: 0/10"; };
    CHECK(std::ranges::any_of(UIRoot::Instance().mRoot->GetAll<Label>(false), isTip));
    game.Click("FrameButton/UnSelect");
    game.Click("FrameScrollView/Viewport/Content/1");
    game.Picture("profile-frames", 0.6);
    game.Click("Confirm");
    CHECK(OwnProfile().GetCurPortraitId() == 11);
    CHECK(OwnProfile().GetCurFrameId() == 5);
    game.Click("BGGroup/CloseButton");
    game.Run(1);
    CHECK(PictureAt(game, "HeadRoot/FrameImage") == UserProfileModel::GetFrameSprite(5));
    CHECK(UserProfileModel::GetFakePortraitFrameId(frames, false) == rivalsFrame);
    game.Picture("profile-home", 0.6);
}

TEST_CASE("a nickname is short and decent") {
    const std::pair<const char*, bool> names[] = {
        {"", false},
        {"   ", false},
        {"\u200b\u3164", false},  // nobody would see it
        {"Thirteenchars", false},
        {"Twelvecharss", true},
        {"大大大大大大", false},
        {"大大大大大", true},
        {"my GRUMP", false},
        {"<b>Ann</b>", true},
    };
    TestGame game;
    Ferrunkit::MaskWord::SetWords({"grump"});
    game.Click("HeadRoot");
    auto type = [&] {  // without a click into the field
        Input::Instance().Type("!");
        game.Frames(2);
        CHECK(game.Text("ChangeName/InputField").ends_with('!'));
    };
    for (auto [name, isTaken] : names) {
        CAPTURE(name);
        if (!game.Window(UIChangeNameController::Path)) {
            game.Click("ChangeNameBtn");
            game.Run(1);
        }
        type();
        game.Find("ChangeName/InputField")->Get<InputField>()->SetText(name);
        game.Click("ConfirmButton");
        game.Run(1);
        if (!isTaken) game.Picture("profile-name", 0.6);
        CHECK((OwnProfile().GetNickName() == name) == isTaken);
        CHECK(bool(game.Window(UIChangeNameController::Path)) != isTaken);
    }
    CHECK(game.Text("ChangeName/InputField") == "<b>Ann</b>");
    CHECK(Save::Hotel().GameProfileData.SetNickSuccess);

    for (bool byEnter : {false, true}) {
        game.Click("ChangeNameBtn");
        game.Run(1);
        type();
        byEnter ? Input::Instance().Tap(Key::Enter)
                : game.Click("PersonalInformationChangeName/Root/BGGroup/CloseButton");
        game.Run(1);
        CHECK(OwnProfile().GetNickName() == (byEnter ? "<b>Ann</b>!" : "<b>Ann</b>"));
    }
}

TEST_CASE("the window that announces the profile gives the input back") {
    TestGame game;
    UIProfileUnlockController::Open(UIWindowType::PopupTip);
    game.Picture("profile-unlock", 0.6);
    game.Run(3);
    CHECK_FALSE(game.Window(UIProfileUnlockController::Path));
    CHECK(game.TryClick("HeadRoot", 1));
}

TEST_CASE("a stranger's name stays plain text inside its row") {
    TestGame game;
    Node& row = UIRoot::Instance().mRoot->AddChild("Name");
    row.SetSize({200, 40});
    Label& label = row.Add<Label>();
    label.SetFontSize(24);
    const std::pair<std::string, const char*> names[] = {
        {"<size=99>A", "<size=99>A"},
        {" Ann\nLee\u202e ", "AnnLee"},
        {"\u200b", "Hotelier"},
        {"\u3164 \u3164", "Hotelier"},
        {"e\u0301\u0301\u0301\u0301", "e\u0301\u0301"},
        {std::string(100'000, 'W'), nullptr},
        {ToUtf8(std::u16string(60, u'大')), nullptr},
    };
    for (auto& [name, shown] : names) {
        PlayerName::Show(label, name);
        CAPTURE(label.Text());
        CHECK((shown ? label.Text() == shown : label.Text().ends_with("…")));
        CHECK(label.PreferredSize().X <= 200);
        CHECK(label.PreferredSize().Y < 48);
    }
}

TEST_CASE("an image shows the photo that was last asked for, if it is a picture from the web") {
    TestGame game;
    std::vector<std::string> fetched;
    HttpClient::Instance().AddResponder([&](const HttpRequest& request, HttpReply& reply) {
        if (request.Url.find("photos.invalid") == std::string::npos) return false;
        fetched.push_back(request.Url);
        Pixels photo{30, 20, std::vector<uint8_t>(30 * 20 * 4, 255)};
        reply = {.End = HttpEnd::Finished,
                 .Status = 200,
                 .Body = request.Url.ends_with("png") ? photo.EncodePng() : "<html>"};
        return true;
    });
    Image& image = UIRoot::Instance().mRoot->AddChild("Photo").Add<Image>();
    SpritePtr plain = UserProfileModel::GetPortraitSprite(3);
    image.SetSprite(plain);
    auto ask = [&](const char* address) { WebPicture::Show(image, address, WebPicture::Cut::Round); };

    ask("https://photos.invalid/a.png");
    for (const char* address : {"file://photos.invalid/a.png", "https://photos.invalid/page"}) {
        ask(address);  // the first before the answer to the one above
        game.Run(0.2);
        CHECK(image.Picture() == plain);
    }
    ask("https://photos.invalid/a.png");
    game.Run(0.2);
    Pixels disc = image.Picture()->Picture->Read();
    REQUIRE(disc.Width == 20);
    CHECK(disc.At(0, 0)[3] == 0);
    CHECK(disc.At(10, 10)[3] == 255);
    CHECK(fetched.size() == 2);
}

TEST_CASE("a head that shows the player changes with them, until it shows somebody else") {
    TestGame game;
    Node& place = UIRoot::Instance().mRoot->AddChild("Head");
    auto isShown = [&](int portrait) {
        game.Frames(2);
        return place.Get<Image>("HeadPortrait/Icon")->Picture() == UserProfileModel::GetPortraitSprite(portrait);
    };
    PlayerHead::In(place).ShowOwn();
    OwnProfile().SetCurPortrait(2);
    CHECK(isShown(2));
    PlayerHead::In(place).Show(3, 2);
    CHECK(isShown(3));
    CHECK(place.ChildCount() == 1);
}
