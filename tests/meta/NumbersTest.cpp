#include "TestEngine.h"
#include "TestTexts.h"
#include "app/util/StringExtension.h"
#include "engine/content/Template.h"
#include "engine/core/Value.h"
#include "meta/present/numbers/UINumberText.h"
#include "meta/present/numbers/UITweenNumber.h"
#include "meta/unused/TimeResTransporter.h"
#include "ui/nodes/SimpleScenodePool.h"
#include "ui/nodes/TimeTools.h"
#include "ui/unused/ResObject.h"
#include "ui/widgets/UIProgress.h"

namespace {
struct Panel : TestEngine {
    Node& Host = Root("panel", true);
    Label& Text = Host.AddChild("Text").Add<Label>();
    Slider& Bar = Host.AddChild("Bar").Add<Slider>();
};
}  // namespace

TEST_CASE("a number counts to another one and tells of those it has shown") {
    Panel panel;
    UINumberText number(panel.Host, "Text", "{0:N0}");
    number.SetCurrent(12345);
    CHECK(panel.Text.Text() == "12,345");

    std::vector<int64_t> seen;
    int ends = 0;
    number.SetCurrent(100);
    number.AnimateTo(104, 0.4f, [&] { ++ends; }, [&](int64_t shown) { seen.push_back(shown); });
    panel.Run(0.21);
    CHECK(panel.Text.Text() == "102");
    CHECK(number.IsAnimating());
    panel.Run(0.3);
    CHECK(panel.Text.Text() == "104");
    CHECK(seen == std::vector<int64_t>{100, 101, 102});
    CHECK(ends == 1);
    CHECK_FALSE(number.IsAnimating());
    number.AnimateTo(104, 1, [&] { ++ends; });  // it is there already
    number.AnimateTo(7, 0, [&] { ++ends; });
    CHECK(number.Current() == 7);
    CHECK(ends == 3);
    number.AnimateTo(9, 1, [&] { ++ends; });
    number.AnimateTo(8, 0.1f);  // in place of the first
    panel.Run(2);
    CHECK(number.Current() == 8);
    CHECK(ends == 3);
}

TEST_CASE("a label counts from what it shows") {
    Panel panel;
    panel.Text.SetText("12/30");
    int ends = 0;
    auto number = UITweenNumber::Create(panel.Text, 20, {.Duration = 1, .OnComplete = [&](Node&) { ++ends; }});
    number->SetFormatter("{0}/30");
    panel.Frames(2);
    CHECK(panel.Text.Text() == "12/30");
    panel.Run(0.5);
    CHECK(number->Current() > 12);
    CHECK(number->Current() < 20);
    panel.Run(0.6);
    CHECK(panel.Text.Text() == "20/30");
    CHECK(ends == 1);
    UITweenNumber::Create(panel.Text, 123456789, {.From = 0, .Duration = 1, .OnComplete = [&](Node&) { ++ends; }});
    number->SetFormatter("");
    panel.Frames(2);
    number->Complete();
    CHECK(panel.Text.Text() == "123456789");
    CHECK(ends == 2);
    CHECK_FALSE(UITweenNumber::Create(nullptr, 5));
}

TEST_CASE("a bar shows a part of its maximum and moves to another one") {
    Panel panel;
    UIProgress bar(panel.Host, "Bar", "Text");
    auto shown = [&] { return panel.Text.Text() + " " + Value(panel.Bar.Value()).ToText(); };
    bar.SetData(2, 10, "{0} of {1}");
    CHECK(shown() == "2 of 10 0.2");
    bar.SetCurrent(-3);
    CHECK(shown() == "0 of 10 0");
    bar.SetCurrent(17);
    CHECK(bar.GetProgress() == 1);
    bar.SetMax(0);  // no bar can end there
    CHECK(shown() == "1 of 1 1");

    bar.SetData(2, 10, "{0}/{1}");
    int ends = 0;
    bar.AnimateTo(9, 1, [&] { ends += 10; });
    panel.Run(0.5);
    bar.AnimateTo(8, 1, [&] { ++ends; });  // in place of the first
    panel.Run(1.1);
    CHECK(shown() == "8/10 0.8");
    CHECK(ends == 1);
    bar.AnimateTo(0, 1);
    panel.Run(0.5);
    bar.ForceSetText("full");
    float there = panel.Bar.Value();
    panel.Run(1);
    CHECK(panel.Text.Text() == "full");
    CHECK(panel.Bar.Value() == there);

    panel.Bar.SetValue(0);
    panel.Bar.Host().Add<SliderProgressAnimation>().Play(0.2f, 0.8f, 1);
    panel.Run(0.5);
    CHECK(panel.Bar.Value() == doctest::Approx(0.5).epsilon(0.05));
    panel.Bar.Host().Add<SliderZero>();
    panel.Bar.Host().SetActive(false);
    CHECK(panel.Bar.Value() == 0);
}

TEST_CASE("routines of a node are told apart by keys") {
    Panel panel;
    auto& host = Common::CoroutineController::Get(panel.Host);
    std::string story;
    auto run = [&](const char* name) {
        return [](std::string* told, std::string who) -> Routine {
            co_await Seconds(0.1f);
            *told += who;
        }(&story, name);
    };
    host.Go(run("a"), "key");
    host.Go(run("b"), "key");  // in place of the first
    host.Go(run("c"));
    CHECK(host.Contains("key"));
    panel.Run(0.2);
    CHECK(story == "bc");
    CHECK_FALSE(host.Contains("key"));
    host.Go(run("d"), "key");
    host.Cancel("key");
    host.Cancel("other");
    host.Go(run("e"), "key");
    host.Go(run("f"));
    host.CancelAll();
    panel.Run(0.2);
    CHECK(story == "bc");

    Clock::Instance().SetScale(0);
    bool over = false;
    auto wait = [](bool* told) -> Routine {
        co_await Common::WaitUntilOrTimeout([] { return false; }, 0.3f);
        *told = true;
    };
    host.Go(wait(&over));
    int called = 0;
    TimeScheduler::Schedule(0.1f, [&] { ++called; });
    auto stopped = TimeScheduler::Schedule(0.1f, [&] { called += 10; });
    panel.Run(0.28);
    CHECK_FALSE(over);
    panel.Run(0.06);
    CHECK(over);
    CHECK(called == 0);
    Clock::Instance().SetScale(1);
    TimeScheduler::Stop(stopped);
    panel.Run(0.2);
    CHECK(called == 1);
}

TEST_CASE("spans of time as texts, and what it costs to skip them") {
    TestEngine engine;
    using namespace TimeSpanExtensions;
    CHECK(GetTimeStringByHourMinSec(90061) == "25:01:01");
    CHECK(GetTimeStringByHourMinSec(-5) == "00:00:00");
    CHECK(GetTimeStringBy_DHMS(90061) == "1D:01:01:01");
    CHECK(GetDateTimeString(0) == "1970/1/1 00:00:00");

    TestTexts texts;
    texts["transport"] = R"([{"id":1,"minTime":0,"maxTime":60,"resourceId":101,"price":0.5,"basePrice":5}])";
    auto price = TimeResTransporter::ConvertTime(1'800'000);
    REQUIRE(price);
    CHECK(price->Id == 101);
    CHECK(price->Count == 20);
    CHECK_FALSE(TimeResTransporter::ConvertTime(3'600'000));
}

TEST_CASE("numbers and colours are read as people write them") {
    using namespace StringExtension;
    const std::pair<const char*, int> whole[] = {{" 1,234 ", 1234}, {"-5", -5}, {"5-", -5},        {"+7.00", 7},
                                                 {"7.5", 0},        {"abc", 0}, {"9999999999", 0}, {"", 0},
                                                 {"1 2", 0},        {"-5-", 0}};
    for (auto& [text, number] : whole) {
        CAPTURE(text);
        CHECK(ToInt(text) == number);
    }
    CHECK(ToInt("12a", 7) == 7);
    CHECK(ToIntList("3,x, 5 ,") == std::vector{3, 0, 5, 0});
    CHECK(ToIntList("").empty());
    CHECK(ToByte("300") == 0);
    CHECK(ToByte("1,0") == 0);
    CHECK(ToULong("18446744073709551615") == UINT64_MAX);
    CHECK(ToUInt("-1") == 0);
    CHECK(ToFloat(" -1.5e+3") == -1500);
    CHECK(ToFloat("1,5") == 0);
    CHECK(ToDouble("($1,234.50)") == -1234.5);
    CHECK(ToBool(" True "));
    CHECK_FALSE(ToBool("yes"));
    CHECK(IsEmptyString("none"));
    CHECK_FALSE(IsEmptyString(" "));
    CHECK(HexToColor("FF000080") == Color{1, 0, 0, 128.f / 255});
    CHECK(HexToColor("00ff00") == Color{0, 1, 0, 1});
    for (const char* text : {"00ff0", "#00ff00", "gg0000", ""}) CHECK_THROWS(HexToColor(text));
}

TEST_CASE("a pool keeps as many free objects as it may") {
    struct {
        int Free, Total, Made, Kept;
    } cases[] = {{10, 15, 12, 12}, {1, 1, 2, 1}, {2, 0, 5, 2}};
    for (auto& [free, total, made, kept] : cases) {
        CAPTURE(made);
        TestEngine engine;
        Node& root = engine.Root("free");
        SimpleScenodePool pool(root);
        pool.SetCapacity("", free, total);
        std::vector<Ref<Node>> objects;
        for (int i = 0; i < made; ++i) objects.push_back(pool.Create());
        int destroyed = 0;
        for (auto& object : objects) destroyed += pool.Release(object);
        CHECK(made - destroyed == kept);
        CHECK(root.ChildCount() == size_t(kept));
        CHECK(pool.Create()->IsActive());
    }

    TestEngine engine;
    Ref<Node> root = engine.Root("free");
    SimpleScenodePool pool(root);
    CHECK(pool.Release(engine.Root("stranger")));
    CHECK_FALSE(pool.Create("UI/nothing"));
    Ref<Node> used = pool.Create();
    int parked = 0;
    pool.CreateCache("", [&](Node& node) { node.SetActive(false), ++parked; }, 3);
    CHECK(parked == 3);
    pool.ClearAll();
    engine.Frames(1);
    REQUIRE(used);
    CHECK(pool.Release(used));
    Ref<Node> last = pool.Create();
    root->Destroy();  // the map has gone: nothing can be kept
    engine.Frames(1);
    CHECK(pool.Release(last));
}

TEST_CASE("an asset knows how many use it") {
    TestEngine engine;
    auto asset = std::make_shared<AssetData>();
    asset->Templet = Template::Parse("<piece/>", "piece");
    int ready = 0;
    ResObject first([&](ResObject& one) { ready += one.GetInstance()->Name == "piece"; });
    {
        ResObject second(nullptr);
        first.Load(asset);
        second.Load(asset);
        CHECK(asset->RefCount == 2);
    }
    CHECK(ready == 1);
    CHECK(asset->RefCount == 1);
    first.Dispose();
    first.Dispose();
    engine.Frames(1);
    CHECK(asset->RefCount == 0);
    CHECK(asset->LastUsingTime == 1);
    CHECK_FALSE(first.GetInstance());
}
