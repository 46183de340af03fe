#include <set>
#include "TestEngine.h"
#include "app/core/CommandLine.h"
#include "app/core/DebugUtil.h"
#include "app/platform/DeepLinkModel.h"
#include "app/platform/DeviceHelper.h"
#include "app/platform/EncryptDecrypt.h"
#include "app/platform/PlatformBridge.h"
#include "app/platform/RijndaelManager.h"
#include "app/platform/Settings.h"
#include "app/util/LocalDay.h"
#include "app/util/MaskWord.h"
#include "app/util/PathUtils.h"
#include "app/util/TextUtils.h"
#include "app/util/TimeUtils.h"
#include "engine/data/Preferences.h"
#include "engine/data/Utf.h"
#include "start/entry/DeepLinkPlugin.h"

using namespace Ferrunkit::Utils;

TEST_CASE("spans of time read as the format says") {
    struct Case {
        const char* Format;
        int Seconds;
        const char* Text;
    };
    const Case cases[] = {
        {"%hh:%mm:%ss", 59, "00:00:59"},
        {"%hh:%mm:%ss", 90061, "25:01:01"},
        {"%dd %hh:%mm:%ss", 90061, "01 01:01:01"},
        {"%mm:%ss", 3725, "62:05"},
        {"%mm:%ss", -5, "00:00"},
        {"%d/%h/%m/%s", 90061, "1/1/1/1"},
        {"%d days, %h", 7200, "0 days, 2"},
        {"", 5, ""},
    };
    for (auto& [format, seconds, text] : cases) {
        CAPTURE(format);
        CHECK(GetTimeString(format, seconds) == text);
    }
    for (auto [seconds, text] : {std::pair(59, "00:59"), {3600, "01:00:00"}, {86400, "1d"}, {90000, "1d 01h"}}) {
        bool isOver = true;
        CHECK(CountDown(seconds, 0, isOver) == text);
    }
}

TEST_CASE("a span is told in its two largest units, or in one") {
    for (auto [seconds, text] :
         {std::pair(59, "0m59s 0m"), {3600, "1h00m 1h"}, {86'399, "23h59m 23h"}, {90'061, "1d01h 1d"}}) {
        using Framework::TimeUtils::GetTimeString;
        CHECK(GetTimeString(seconds, false) + ' ' + GetTimeString(seconds, true) == text);
    }
}

TEST_CASE("each date has a number of its own, also where summer time begins") {
    TestEngine engine;
    int64_t noon = GetDayTimeStamp(2026, 3, 28) + 12 * 3'600'000;
    std::vector<int> numbers;
    for (int zone : {0, 60, 60}) {  // the 28th to the 30th in Britain
        Clock::Instance().SetUtc(noon + int64_t(numbers.size()) * 86'400'000, zone);
        numbers.push_back(GetLocalDayNumber());
    }
    CHECK(numbers == std::vector{numbers[0], numbers[0] + 1, numbers[0] + 2});
}

TEST_CASE("days turn at midnight of UTC, whatever the zone") {
    TestEngine engine;
    Clock::Instance().SetUtc(1'699'999'999'600, 9 * 60);  // 2023-11-14 22:13:19.6
    CHECK(GetTimeStampSeconds() == 1'699'999'999);
    CHECK(TotalSeconds() == 1'700'000'000);
    CHECK(GetTomorrowTimestamp() == 1'700'006'400);
    CHECK(GetTimeStampDateString(1'699'999'999'600) == "2023-11-15 07:13:19");
    CHECK(GetLocalTomorrowTimestamp() == 1'700'060'400);  // 2023-11-16 in Japan
    CHECK(GetDayTimeStamp(2023, 11, 16) == 1'700'060'400'000);
    CHECK(IsSameDay(GetTomorrowTimestamp() - 1, GetTimeStampSeconds()));
    CHECK_FALSE(IsSameDay(GetTomorrowTimestamp(), GetTimeStampSeconds()));
    CHECK(GetDayInterval(86400 * 3, 86399) == 3);
    CHECK(IsSameDayWithToday(1'699'974'000'000));  // midnight in Japan
    CHECK_FALSE(IsSameDayWithToday(1'699'973'999'000));
    CHECK(GetDateString() == "2023-11-15 07:13:19");
    bool isOver = false;
    CHECK(CountDown(100, 99, isOver) == "00:01");
    CHECK_FALSE(isOver);
    CHECK(CountDown(100, 100, isOver, "over") == "over");
    CHECK(isOver);
    CHECK(TimeSpanToString(86700) == "24:05");
    CHECK(Ferrunkit::DebugUtil::GetLogString("a{0}", {5}) == "07:13:19.600 a5");
}

TEST_CASE("small texts") {
    CHECK(PlayerIdToString(0) == "b2c3d4");
    CHECK(StringToPlayerId("b2c3d4") == 0);
    CHECK(StringToPlayerId(PlayerIdToString(1234567890123)) == 1234567890123);
    for (auto [bytes, text] : {std::pair(0, "0K"), {100, "0.1K"}, {2048, "2.0K"}, {1048576, "1.0M"}}) {
        CHECK(FormatSize(bytes) == text);
    }
    CHECK(Validate("a\u200Bé\n漢😀b") == "aé漢b");
    CHECK(GetMD5Hash("ä") == GetMD5Hash("?"));
    CHECK(FormatMoney(1234.5) == "$1,234.50");
    CHECK(FormatMoney(-0.5) == "-$0.50");
    CHECK(FirstCharToUpper("hotel") == "Hotel");
    CHECK(FirstCharToUpper("") == "");
    CHECK(GetLevelDisplay(11007) == "7");
    CHECK(ConvertJsonString(R"({"a":1})") == "{\n  \"a\": 1\n}");
    CHECK(ConvertJsonString("{no") == "{no");
    using Pairs = std::vector<std::pair<std::string, std::string>>;
    CHECK(ParseQueryString("x?a=1&b&c=2&d=3=4&a=%20") ==
          Pairs{{"a", "1"}, {"b", ""}, {"c", "2"}, {"d", ""}, {"a", "%20"}});

    CHECK(ToUtf16("é漢😀") == u"é漢😀");
    CHECK(ToUtf8(u"é漢😀") == "é漢😀");
    CHECK(ToUtf8(ToUtf16("a\xC3(\xED\xA0\x80")) == "a\uFFFD(\uFFFD");
    CHECK(ToUtf8(u"a\xD83D") == "a\uFFFD");
}

TEST_CASE("what can be an address for mail") {
    const std::string endless(100'000, 'a');
    for (std::string good : {"a.b_c@mail-box.example.com", " ab1@x1.de\n", "a..b@xy.de", "aöb@yöy.museum", "a@xy.de"}) {
        CAPTURE(good);
        CHECK(IsEmail(good));
    }
    for (std::string bad :
         {"", "  ", "a.@xy.de", ".a@xy.de", "a@x.de", "a@xy.d", "a@xy.abcdefghij", "a@xy..de", "a b@xy.de", "a@b@xy.de",
          "@xy.de", "a@.de", "a@de", "a.b", "ö@xy.de", "a@xy.d3", "a@xy_.de"}) {
        CAPTURE(bad);
        CHECK_FALSE(IsEmail(bad));
    }
    CHECK_FALSE(IsEmail(endless));
    CHECK_FALSE(IsEmail("a@" + endless));
}

TEST_CASE("chance follows the weights") {
    int counts[4] = {};
    for (int i = 0; i < 4000; ++i) ++counts[RandomByWeight({0, 3, 0, 1})];
    CHECK(counts[0] + counts[2] == 0);
    CHECK(counts[1] == doctest::Approx(3000).epsilon(0.1));
    CHECK(RandomByWeight({}) == 0);
    CHECK(RandomByWeight({0, 0}) == 0);
    CHECK(RandomIdByWeight({}) == 0);
    CHECK(RandomIdByWeight({{7, 0}, {8, 2}, {9, 0}}) == 8);
    CHECK(RandomIdByWeight({{7, 0}, {8, 0}}) == 8);

    auto numbers = GetRandomList(3, 30);
    CHECK_FALSE(std::ranges::is_sorted(numbers));
    std::set<int> lasts;
    for (int i = 0; i < 100; ++i) lasts.insert(GetRandomList(1, 3).back());
    CHECK(lasts.size() == 3);
    std::ranges::sort(numbers);
    for (size_t i = 0; i < numbers.size(); ++i) CHECK(numbers[i] == int(i) + 3);
    CHECK(numbers.size() == 28);
    CHECK(GetRandomList(3, 2).empty());
}

TEST_CASE("the build decides which servers are asked") {
    TestEngine engine;
    auto& settings = ConfigurationController::Instance();
    settings.ApiServerUrlRelease = "https://release";
    settings.ApiServerUrlBeta = "http://beta";
    settings.Version = VersionStatus::LOCAL;
    CHECK(settings.ApiServerUrl() == "http://beta");
    CHECK(settings.ApiServerSecret() == "zintek");  // as the packed settings have it
    settings.ApiServerSecretRelease = "other";
    settings.Version = VersionStatus::RELEASE;
    CHECK(settings.ApiServerUrl() == "https://release");
    CHECK(settings.ApiServerSecret() == "other");
}

TEST_CASE("texts that come with the game are deciphered, or none is there") {
    using namespace Ferrunkit::Asset::EncryptDecrypt;
    TestEngine engine;
    for (std::string text : {"a", "0123456789abcdef", "größer als ein Block"}) CHECK(Decrypt(*Encrypt(text)) == text);
    CHECK(Encrypt("0123456789abcdef")->size() == 44);  // 32 bytes
    CHECK_FALSE(Decrypt(""));
    CHECK_FALSE(Decrypt("no cipher text"));
    CHECK_FALSE(Decrypt("MDEyMzQ1Njc4OWFiY2RlZg=="));
}

TEST_CASE("a device has one id, and the save's own goes before it") {
    using Ferrunkit::DeviceHelper;
    TestEngine engine;
    std::string id = DeviceHelper::GetDeviceId(), saved;
    CHECK(id.size() == 32);
    CHECK(DeviceHelper::GetDeviceId() == id);
    DeviceHelper::KeepDeviceId([&] { return saved; }, [&](const std::string& one) { saved = one; });
    CHECK(DeviceHelper::GetDeviceId() == id);
    CHECK(saved == id);
    saved = "of another device";
    CHECK(DeviceHelper::GetDeviceId() == saved);
    CHECK(DeviceHelper::GetUserAgent() == "Hotel/Google/1.0.0");
}

TEST_CASE("forbidden words are found and masked wherever they stand") {
    using Ferrunkit::MaskWord;
    struct Case {
        std::vector<std::string> Words;
        const char *Text, *Masked;
    };
    const Case cases[] = {
        {{"ab", "bc"}, "Xabc", "X**c"},
        {{"ab", "abcd"}, "abcde", "****e"},
        {{"abcd", "ab"}, "abce", "**ce"},
        {{"ab"}, "xAB", "x**"},
        {{"Öl"}, "mit öL😀", "mit **😀"},
        {{"a"}, "banana", "b*n*n*"},
        {{"ab", ""}, "acb", "acb"},
        {{}, "ab", "ab"},
        {{"ab"}, "", ""},
    };
    for (auto& [words, text, masked] : cases) {
        CAPTURE(text);
        TestEngine engine;
        MaskWord::SetWords(words);
        CHECK(MaskWord::Format(text) == masked);
        CHECK(MaskWord::Check(text) == (std::string(text) == masked));
    }
}

TEST_CASE("texts are kept enciphered, and a damaged one reads as the default") {
    TestEngine engine;
    Preferences& kept = Preferences::Instance();
    CHECK(ReadFromLocal("ad/global", "none") == "none");
    SaveToLocal("ad/global", R"({"a": "größer"})");
    CHECK(ReadFromLocal("ad/global", "none") == R"({"a": "größer"})");
    kept.SetText("ad/global", "no cipher text");
    CHECK(ReadFromLocal("ad/global", "none") == "none");

    // By another tool: echo -n 0 | openssl enc -aes-256-cbc -K ... -iv ... | base64
    kept.SetText("version", "YuY5H5Lsgbwhm77QAI19IQ==");
    CHECK(ReadFromLocal("version") == "0");
}

TEST_CASE("curves begin and end where they should, drawn towards their control points") {
    Vec3 a{0, 0}, b{4, 0}, up{0, 4}, over{4, 4};
    CHECK(PathUtils::GetBezierPoint2(a, b, over, 0) == a);
    CHECK(PathUtils::GetBezierPoint2(a, b, over, 1) == b);
    CHECK(PathUtils::GetBezierPoint2(a, b, over, 0.5f) == Vec3(3, 2));
    CHECK(PathUtils::GetBezierPoint3(a, b, up, over, 0.5f) == Vec3(2, 3));
    CHECK(PathUtils::GetBezierPoint3(a, b, up, over, 0.25f) == Vec3(0.625f, 2.25f));

    int nearer = 0;
    for (int i = 0; i < 100; ++i) {
        BezierLine2 way(a, b, {0, 0, -2}, {0, 0, 3});
        CHECK(way.GetBezierPoint2(1) == b);
        CHECK(way.controlPoint.X == doctest::Approx(2));
        CHECK(way.controlPoint.Z >= -2);
        CHECK(way.controlPoint.Z <= 3);
        nearer += way.controlPoint.Z < 0;
    }
    CHECK(nearer > 20);
    CHECK(nearer < 80);

    BezierLine3 wave(a, {4, 2, -2});
    CHECK(wave.controlPoint1.X <= 2);
    CHECK(wave.controlPoint2.Z <= -1);
    CHECK(wave.GetBezierPoint3(1) == Vec3(4, 2, -2));
    CHECK(Distance(CoinBezierLine2(a, b, 2, 3).controlPoint, {2, 0}) >= 2);
    CHECK(CoinBezierLineGameReward(a, b).controlPoint == CoinBezierLineGameReward(a, b).controlPoint);
    auto points = PathUtils::GetBezierList(a, over, b, 2);
    CHECK(points == std::vector{Vec3(3, 2), b});
    CHECK(PathUtils::GetBezierList(a, up, over, b, 4).front() == Vec3(0.625f, 2.25f));
    CHECK(PathUtils::GetBezierList(a, over, b, 0).empty());
}

TEST_CASE("an option refuses what isn't the number that it takes, and the next option for its value") {
    char program[] = "hotel", level[] = "--level", letters[] = "abc", link[] = "--link", offline[] = "--offline";
    for (auto [option, value] : {std::pair(level, letters), std::pair(link, offline)}) {
        char* arguments[] = {program, option, value};
        CHECK_FALSE(CommandLine::Read(3, arguments));
    }
}

TEST_CASE("the link that the game was started with is told once") {
    using Ferrunkit::SDKEvents::DeepLinkEvent;
    TestEngine engine;
    std::string opened;
    Ferrunkit::EventManager::Instance().Subscribe<DeepLinkEvent>([&](const DeepLinkEvent& link) {
        opened += link.Route + "/" + link.Title;
        DeepLinkModel::OnWorking(link);
    });
    char program[] = "hotel", link[] = "--link=hotel://open?route=shop&title=a&title=b";
    char* arguments[] = {program, link};
    CHECK(CommandLine::Read(2, arguments));
    DeepLinkPlugin::Init();
    CHECK(opened == "");
    engine.Frames(1);
    DeepLinkPlugin::Init();
    engine.Frames(1);
    CHECK(opened == "shop/a,b");
    DeepLinkPlugin::OnLinkActivated("hotel://open");
    CHECK(opened == "shop/a,b");
    CHECK(Preferences::Instance().GetText("DeepLinkRawQueryString") == "route=shop&title=a&title=b");
}
