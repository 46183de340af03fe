// Times, items and messages as players read them.
#include "GameWallet.h"
#include "net/ServerGame.h"
#include "player/wallet/UserData.h"
#include "ui/common/CommonUtils.h"
#include "ui/common/UIInterface.h"
#include "ui/notices/NoticeController.h"

TEST_CASE("spans of time are as exact as a player needs them") {
    constexpr int64_t second = 1000, minute = 60 * second, hour = 60 * minute, day = 24 * hour;
    // Spans are cut to whole seconds and negative ones count as zero. From a day on, the short
    // form gives days and hours and drops the minutes, so 5 h 59 min is "5h". Only where there is
    // no full hour do 30 minutes count as one, and fewer vanish.
    const struct {
        int64_t Span;
        const char *Short, *Full;
    } spans[] = {
        {0, "00:00:00", "00:00:00"},
        {-5 * second, "00:00:00", "00:00:00"},
        {minute - 1, "00:00:59", "00:00:59"},
        {day - second, "23:59:59", "23:59:59"},
        {day, "1d", "1d 00:00"},
        {day + 30 * minute - 1, "1d", "1d 00:29"},
        {day + 30 * minute, "1d 1h", "1d 00:30"},
        {2 * day + 5 * hour + 59 * minute, "2d 5h", "2d 05:59"},
    };
    // Given in seconds and shown in the largest unit that is reached, with up to two decimals:
    // 4200 / 3600 = 1.1667 becomes 1.17h.
    const std::pair<int, const char*> shares[] = {{0, "0s"},      {59, "59s"},  {60, "1min"},
                                                  {90, "1.5min"}, {3600, "1h"}, {4200, "1.17h"}};
    TestEngine engine;
    for (auto& [span, shortText, fullText] : spans) {
        CHECK(CommonUtils::FormatLongToTimeStr(span) == shortText);
        CHECK(CommonUtils::FormatLongToTimeStr(span, true) == fullText);
    }
    for (auto& [seconds, text] : shares) CHECK(CommonUtils::GetInfinityEnergyNumText(seconds) == text);
}

TEST_CASE("only a time that can be is taken for the server's") {
    // In milliseconds. Both limits are still accepted, and anything beyond them gives 0, the
    // answer for no time.
    constexpr int64_t first = 1'577'808'000'000, last = 2'208'960'000'000, day = 86'400'000;
    for (int64_t time : {first, last}) CHECK(CommonUtils::ProcessServerTimeValidate(time, "a test") == time);
    for (int64_t time : {first - 1, last + 1, int64_t(0), int64_t(-1)}) {
        CHECK(CommonUtils::ProcessServerTimeValidate(time, "a test") == 0);
    }
    CHECK(CommonUtils::GetServerTomorrowTimestamp(day - 1) == day);
    // Midnight itself belongs to the day that begins, so its tomorrow is a whole day later.
    CHECK(CommonUtils::GetServerTomorrowTimestamp(day) == 2 * day);

    TestServer server;
    ServerGame game(server);
    // Zero until a login has brought the server's time.
    CHECK(CommonUtils::GetLastSyncServerTime() == 0);
    REQUIRE(game.Login());
    CHECK(CommonUtils::GetLastSyncServerTime() > first);

    constexpr int64_t now = 1'700'000'000;
    // The clock takes milliseconds, while the stored texts are in seconds.
    Clock::Instance().SetUtc(now * 1000);
    CHECK(CommonUtils::IsLocalConfigValid(std::to_string(now - 59), 60));
    // The age must be less than the limit: 59 seconds are valid, 60 no longer.
    CHECK_FALSE(CommonUtils::IsLocalConfigValid(std::to_string(now - 60), 60));
    // If the digits before the x were taken, that time would lie far ahead of now and pass as
    // fresh, so the text must be refused as a whole.
    for (const char* text : {"", "soon", "99999999999x"}) CHECK_FALSE(CommonUtils::IsLocalConfigValid(text, 60));
}

TEST_CASE("items are counted, unless they last for a time") {
    GameWallet game;
    CHECK(CommonUtils::GetItemText(101, 3) == "x3");
    // Item 302 lasts half an hour a piece, so three of them are 1.5 hours. An item that isn't
    // known is simply counted, as the next line shows.
    CHECK(CommonUtils::GetItemText(302, 3) == "1.5h");
    CHECK(CommonUtils::GetItemText(123456, 3) == "x3");

    Image& icon = game.Root("icon", true).Add<Image>();
    Label& count = game.Root("count", true).Add<Label>();
    const struct {
        int Item, Least, Most;
        const char* Text;
    } rewards[] = {{101, 1, 3, "x1-x3"}, {101, 3, 3, "x3"}, {302, 1800, 3600, "30min-1h"}, {123456, 2, 0, "x2"}};
    for (auto& [item, least, most, text] : rewards) {
        // Switched off each time, to see that the call switches it on again.
        count.Host().SetActive(false);
        CommonUtils::SetRewardIconAndCount(icon, count, item, least, most, "x");
        CHECK(count.Text() == text);
        CHECK(count.Host().IsOn());
        // The icon is shared by all rounds and still has the picture of the item before, which an
        // unknown item must clear.
        CHECK(bool(icon.Picture()) == (item != 123456));
    }
}

TEST_CASE("messages come in the next frame, with the picture of what is lacking") {
    GameWallet game;
    // Looks the window up anew at each call, since it opens only after the message was asked for
    // and is gone after it is closed.
    auto shown = [] { return UIManager::Instance().GetOpenedWindowByPath(UINameConst::UIMsgBoxWithTexture); };
    for (int lacking :
         {int(Gameplay::UserData::Star), int(Gameplay::UserData::Diamond), int(Gameplay::UserData::Coin)}) {
        bool isPictured = lacking != Gameplay::UserData::Coin;
        int closed = 0;
        UIInterface::ShowLackResMsgBox(lacking, [&] { ++closed; });
        // The call returns before the box is there, so a caller can't reach into it at once.
        CHECK_FALSE(shown());
        game.Run(0.5);
        REQUIRE(shown());
        CHECK(shown()->Host().Find("BaseBoard/Icons")->IsOn() == isPictured);
        CHECK(bool(shown()->Host().Get<Image>("BaseBoard/Icons/Golds")->Picture()) == isPictured);
        // The box is left by one button or the other, and both must report the closing exactly
        // once.
        Tap(game, shown(), isPictured ? "BaseBoard/ButtonGroup/GoLevelButton" : "BaseBoard/CloseButton");
        game.Run(0.5);
        CHECK(closed == 1);
        CHECK_FALSE(shown());
    }
}

TEST_CASE("whoever waits hears when nothing has come in time") {
    GameWindows game;
    int timeOuts = 0;
    // The limit is 2 seconds: at 1.9 it still waits, at 2.1 the callback has run and the waiting
    // is over.
    Global::ShowUIWaiting(2, [&] { ++timeOuts; });
    game.Run(1.9);
    CHECK(Global::IsUIWaiting());
    game.Run(0.2);
    CHECK_FALSE(Global::IsUIWaiting());
    CHECK(timeOuts == 1);
    Global::ShowUIWaiting(2, [&] { ++timeOuts; });
    game.Run(1);
    Global::HideUIWaiting();
    // Hiding what is already hidden does no harm. The 2 seconds that follow pass the old limit, to
    // show that hiding has cancelled the callback too.
    Global::HideUIWaiting();
    game.Run(2);
    CHECK(timeOuts == 1);
}

TEST_CASE("a picture that isn't there leaves the last one in its place") {
    GameWindows game;
    Image& image = game.Root("image", true).Add<Image>();
    auto shown = [&] { return image.Picture() ? image.Picture()->Name : ""; };
    UIUtils::SetAtlasImage(image, "UICommon", "panel");
    CHECK(shown() == "panel");
    // Atlas and picture can be named apart or joined by a slash, and both ways keep the old
    // picture if nothing is found.
    UIUtils::SetAtlasImage(image, "UICommon", "no such picture");
    UIUtils::SetImage(image, "UICommon/no such picture");
    CHECK(shown() == "panel");
    UIUtils::SetAtlasImage(image, "", "panel");
    CHECK(shown() == "");
    // A missing image is accepted; the call only has to return.
    UIUtils::SetImage(nullptr, "");
}

TEST_CASE("what can't be drawn or read gives the answer for none, and a short colour is filled up") {
    TestEngine engine;
    // -1 stands for no choice, both without weights and when they add up to zero. A weight of 0 is
    // never drawn, so {0, 5} can only give 1.
    CHECK(CommonUtils::RandomWeightIndex({}) == -1);
    CHECK(CommonUtils::RandomWeightIndex({0, 0}) == -1);
    CHECK(CommonUtils::RandomWeightIndex({0, 5}) == 1);
    CHECK(CommonUtils::ToInt32(" 12 ", 7) == 12);
    // Blanks around a number are fine, but a letter after it spoils it all and gives the fallback,
    // not 12.
    CHECK(CommonUtils::ToInt32("12a", 7) == 7);
    // Colour parts that are left out are 0, except for alpha, which is full. With all eight digits
    // the last two are alpha: 0x80 is 128 of 255.
    CHECK(CommonUtils::HexToColor("FF") == Color{1, 0, 0, 1});
    CHECK(CommonUtils::HexToColor("00FF0080") == Color{0, 1, 0, 128.f / 255});
}
