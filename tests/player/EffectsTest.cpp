#include "GameWallet.h"
#include "app/buses/EventDispatcher.h"
#include "engine/motion/Tween.h"
#include "player/flights/CurrencyUtils.h"
#include "player/flights/EffectManager.h"
#include "player/flights/ParticalOrderInLayer.h"

namespace {
constexpr Vec2 Here{-2, -1}, There{3, 2};

// An interface with a thing that can fly and a counter that it can fly to.
struct Sky : GameWallet {
    EffectManager& Effects = EffectManager::Instance();
    Ref<Node> Thing = MakeNode("thing", {});
    Ref<Node> Counter = MakeNode("counter", There);

    Ref<Node> MakeNode(const char* name, Vec2 at) {
        Node& node = UIRoot::Instance().mRoot->AddChild(name);
        node.SetPosition(at);
        return node;
    }
    int After(double from) { return int(std::lround((double(Clock::Instance().Time()) - from) * 100)); }
};

bool IsAt(const Node& node, Vec2 place) { return Distance(node.Position().Flat(), place) < 0.001f; }

// What the bar along the top does for others.
class TestBar : public CurrencyBar {
public:
    float Show(const UICurrencyLayoutInfo& layout, bool, bool) override { return Tell("show", *layout.CurrencyType); }
    float Push(const UICurrencyLayoutInfo& layout, bool, bool, Seconds) override {
        return Tell("push", *layout.CurrencyType);
    }
    float Pop(Seconds) override { return 0; }
    void TakeBack(const void*) override {}
    float Refresh(Seconds) override { return 0; }
    void Append(TopCurrencyType types) override { Tell("append", types); }
    void UpdateText(TopCurrencyType types, float, Action, bool) override { Tell("count", types); }
    void PlayEffect(TopCurrencyType types) override { Tell("flash", types); }
    Ref<Node> GetIconTransform(TopCurrencyType type) override {
        return type == TopCurrencyType::MagicWand ? nullptr : Icon;
    }
    Ref<Node> Icon;
    std::string Story;

private:
    void PrivateAwake() override {}
    float Tell(const char* what, TopCurrencyType types) {
        Story += what + std::to_string(int(types)) + " ";
        return 0;
    }
};

class TestWidget : public CurrencyWidget {
public:
    Ref<Node> GetIconTransform(TopCurrencyType type) override {
        return type == TopCurrencyType::Star ? nullptr : Ref<Node>(Host());
    }
};
}  // namespace

TEST_CASE("things fly one after the other, land on their counter, and go") {
    Sky sky;
    double start = double(Clock::Instance().Time());
    int done = 0;
    auto flights = sky.Effects.FlyObjects(sky.Thing, Here, There, 0.4f, 5, [&] { done = sky.After(start); },
                                          {.Delay = 0.1f, .DelayDestroy = 0.5f, .EndTrans = sky.Counter});
    REQUIRE(flights.size() == 5);
    std::vector<int> begins(5), ends(5);
    float largest = 1;
    for (int frame = 0; frame < 60; ++frame) {
        std::vector<Vec2> before;
        for (auto& flight : flights) before.push_back(flight ? flight->Host().Position().Flat() : Vec2());
        sky.Frames(1);
        largest = std::max(largest, sky.Counter->LocalScale().X);
        for (size_t i = 0; i < 5; ++i) {
            if (flights[i] && begins[i] == 0 && !IsAt(flights[i]->Host(), before[i])) begins[i] = sky.After(start);
            if (flights[i] && ends[i] == 0 && IsAt(flights[i]->Host(), There)) ends[i] = sky.After(start);
        }
    }
    for (int i = 0; i < 5; ++i) {
        CAPTURE(i);
        CHECK(std::abs(begins[size_t(i)] - (10 + 3 * i)) <= 4);
        CHECK(std::abs(ends[size_t(i)] - (50 + 3 * i)) <= 4);
    }
    CHECK(std::abs(done - 55) <= 4);  // the delay doesn't count
    CHECK(largest > 1.4f);
    sky.Run(1);
    for (auto& flight : flights) CHECK_FALSE(flight);
    CHECK(sky.Counter->LocalScale().X == doctest::Approx(1));
}

TEST_CASE("a currency that has landed lies on its counter for two seconds") {
    Sky sky;
    auto flight = sky.Effects.FlyRewards(102, 1, Here, There, 0.2f, nullptr, {.EndTrans = sky.Counter});
    REQUIRE(flight);
    auto picture = flight->Host().Get<Image>("Image");
    sky.Run(1.5);
    REQUIRE(flight);
    CHECK(picture->Enabled());
    sky.Counter->SetPosition(Here);
    CHECK(IsAt(flight->Host(), Here));
    sky.Run(2);
    CHECK_FALSE(flight);
}

TEST_CASE("a flight follows a counter that moves; a routine can wait for it") {
    Sky sky;
    auto flight = sky.Effects.FlyObject(sky.Thing, nullptr, Here, sky.Counter, 0.4f, nullptr,
                                        {.DelayDestroy = 0, .PlayFeedback = false});
    bool landed = false;
    auto wait = [](Ref<EffectFly> fly, bool* over) -> Routine {
        co_await fly->WaitFly();
        *over = true;
    };
    Routines::Start(wait(flight, &landed));
    sky.Run(0.2);
    sky.Counter->SetPosition(Here);
    sky.Run(0.2);
    REQUIRE(flight);
    CHECK(IsAt(flight->Host(), Here));
    CHECK_FALSE(landed);
    sky.Frames(3);
    CHECK_FALSE(flight);  // gone in the frame of its landing
    CHECK(landed);
}

TEST_CASE("effects play for their time; pooled ones are used again") {
    Sky sky;
    const std::string name = "vfx_Feedback_001";
    CHECK_FALSE(sky.Effects.PlayEffectCache(name, sky.Counter, 1));  // before the first map
    CHECK_FALSE(sky.Effects.PlayEffect("nothing", sky.Counter, 1));
    int ended = 0;
    auto effect = sky.Effects.PlayEffect(name, sky.Counter, 1, true, [&] { ++ended; });
    Clock::Instance().SetScale(0);  // it is over all the same
    sky.Run(0.9);
    CHECK(effect);
    sky.Run(0.2);
    CHECK_FALSE(effect);
    CHECK(ended == 1);
    Clock::Instance().SetScale(1);

    sky.Effects.MapPool = std::make_shared<SimpleScenodePool>(sky.MakeNode("free", {}));
    auto first = sky.Effects.PlayEffectCache(name, sky.Counter, 1);
    REQUIRE(first);
    CHECK(first->Parent() == sky.Counter);
    sky.Run(1.1);
    CHECK_FALSE(first->IsActive());
    CHECK(sky.Effects.PlayEffectCache(name, sky.Thing, 1) == first);

    int landings = 0;
    EffectData data{.EffectName = "vfx_Trail_Coins_0", .SrcPos = Here, .DestPos = There, .Time = 0.2f};
    data.OnArrival = [&] { ++landings; };
    data.DelayDestroy = 0;
    auto coin = sky.Effects.FlyCoinCache(data);
    REQUIRE(coin);
    Ref<Node> flown = coin->Host();
    sky.Run(0.3);
    CHECK(landings == 1);
    CHECK_FALSE(flown->IsActive());
    auto again = sky.Effects.FlyCoinCache(data);
    CHECK(again == coin);
    CHECK(IsAt(*flown, Here));
    sky.Run(0.3);
    CHECK(landings == 2);
}

TEST_CASE("particles keep their places around the canvas that they are on") {
    Sky sky;
    Node& effect = sky.Counter->AddChild("effect");
    auto& before = effect.AddChild("before").Add<SpriteRenderer>();
    before.Order = 2;
    effect.Add<ParticalOrderInLayer>();
    CHECK(before.Order == UIRoot::Instance().mRootCanvas->Order() + 2);
    UIRoot::Instance().mRootCanvas->SetOrder(300);
    sky.Frames(1);
    CHECK(before.Order == 302);
}

TEST_CASE("copies of an object fly to a target, each slower than the one before") {
    Sky sky;
    CHECK(TransformFly::GetControl({}, {2, 0}, TransformFly::ControlType::Left).X ==
          doctest::Approx(0.553).epsilon(0.001));
    CHECK(TransformFly::GetControl({}, {2, 0}, TransformFly::ControlType::Right).Y ==
          doctest::Approx(0.894).epsilon(0.001));

    double start = double(Clock::Instance().Time());
    std::vector<std::pair<int, int>> arrived;
    Node& parent = *UIRoot::Instance().mRoot;
    size_t children = parent.ChildCount();
    float whole = TransformFly::FlyToTargetTransform(Here, sky.Counter, sky.Thing, nullptr, parent, {},
                                                     [&](int index) { arrived.emplace_back(index, sky.After(start)); });
    CHECK(whole == doctest::Approx(0.95));
    CHECK(parent.ChildCount() == children + 3);
    parent.Child(children + 1).Destroy();  // one that is gone doesn't arrive
    sky.Run(1);
    REQUIRE(arrived.size() == 2);
    CHECK(arrived[0].first == 0);
    CHECK(arrived[1].first == 2);
    CHECK(std::abs(arrived[0].second - 50) <= 4);
    CHECK(std::abs(arrived[1].second - 80) <= 4);
    CHECK(parent.ChildCount() == children);

    Node& hint = sky.Thing->AddChild("hint");
    TransformFly::FlyToTargetPos(Here, There, sky.Thing, nullptr, parent, {}, nullptr, -1, hint);
    for (size_t i = 0; i < 3; ++i) {
        CHECK(parent.Child(children + i).Find("hint")->IsOn() == (i == 2));  // on the first to arrive, which is on top
    }
}

// --- Currencies and rewards -----------------------------------------------------------------------------------------

TEST_CASE("the display that a window has for itself goes before the bar") {
    Sky sky;
    auto& bar = UIRoot::Instance().mRoot->AddChild("bar").Add<TestBar>();
    bar.Icon = sky.Counter;
    CurrencyUtils::SetInsUi(bar);
    CHECK(CurrencyUtils::GetTransform(TopCurrencyType::Coin) == sky.Counter);
    auto& first = sky.MakeNode("first", {})->Add<TestWidget>();
    auto& second = sky.MakeNode("second", {})->Add<TestWidget>();
    for (auto* widget : {&first, &second, &first}) CurrencyUtils::AddCurrencyController(widget);
    CHECK(CurrencyUtils::GetTransform(TopCurrencyType::Coin)->Name == "second");
    second.Host().SetActive(false);
    CHECK(CurrencyUtils::GetTransform(TopCurrencyType::Coin)->Name == "first");
    CHECK(CurrencyUtils::GetTransform(TopCurrencyType::Star) == sky.Counter);  // which the widget doesn't show
    CurrencyUtils::RemoveCurrencyController(first);
    CHECK_FALSE(CurrencyUtils::GetTopCurrencyController());

    int later = 0;
    CurrencyUtils::Append(TopCurrencyType::Star, [&] { later = sky.After(double(Clock::Instance().Time())) + 1; });
    CurrencyUtils::Push(TopCurrencyType::Coin | TopCurrencyType::Diamond);
    CHECK(later == 0);
    sky.Run(0.12);
    CHECK(later == 1);
    CHECK(bar.Story == "append8 push6 ");
    CHECK(CurrencyUtils::ResourceId2TopCurrencyType(303) == TopCurrencyType::Energy);
    CHECK(CurrencyUtils::ResourceId2TopCurrencyType(151) == TopCurrencyType::Item);
}

TEST_CASE("a currency flies to its counter, which then counts") {
    Sky sky;
    auto& bar = UIRoot::Instance().mRoot->AddChild("bar").Add<TestBar>();
    CurrencyUtils::SetInsUi(bar);
    std::string told;
    Node& listener = sky.Root("listener");
    for (const char* name : {EventEnum::OnUpdateCurrency, EventEnum::OnFlyStarAudio, EventEnum::OnFlyStarOverAudio}) {
        EventDispatcher::Instance().AddEventListener(
            name, {&listener, [&](const BaseEvent& event) { told += event.Type + ","; }});
    }
    auto token = CurrencyUtils::CreateFlyTemplet(158);
    REQUIRE(token);
    CHECK(token->Get<Image>("Image")->Picture());
    CHECK_FALSE(token->IsActive());  // its copies are seen
    CurrencyUtils::FlyCurrencyItem(158, token, Here, sky.Counter, {.Duration = 0.4f}, [&] { told += "landed,"; });
    sky.Run(0.3);
    CHECK(told == "HOME_OnUpdateCurrency,UI_OnFlyStar ,");
    CHECK(bar.Story == "");
    sky.Run(0.2);
    CHECK(told == "HOME_OnUpdateCurrency,UI_OnFlyStar ,landed,UI_OnFlyStarOver ,");
    CHECK(bar.Story == "flash64 count64 ");
}

TEST_CASE("each reward finds the place where its kind is counted") {
    Sky sky;
    auto& bar = UIRoot::Instance().mRoot->AddChild("bar").Add<TestBar>();
    bar.Icon = sky.Counter;
    CurrencyUtils::SetInsUi(bar);
    Vec2 window{-4, 3}, given{1, -3};
    std::vector<int> asked;
    sky.Effects.SetInjectFlyDestFunc([&](int itemId) -> std::optional<Vec2> {
        asked.push_back(itemId);
        if (itemId == 604) return std::nullopt;
        return window;
    });
    struct {
        int Item;
        Vec2 To, Lands;
    } cases[] = {
        {101, {}, There},                        // diamonds, on the bar
        {101, given, given},  {102, {}, There},  // coins
        {302, {}, There},                        // energy
        {150, {}, There},                        // stars
        {601, given, window},                    // boosters ask the open window
        {604, given, {}},                        // which may not know: nothing else is open
        {801, given, window},                    // fragments ask for what they make
        {158, given, given},
    };
    for (auto& [item, to, lands] : cases) {
        CAPTURE(item);
        auto flight = sky.Effects.FlyRewards(item, 3, Here, to, 0.2f);
        REQUIRE(flight);
        sky.Run(0.22);
        CHECK(IsAt(flight->Host(), lands));
        sky.Run(0.5);
    }
    CHECK(asked == std::vector{601, 604, 601});
    CHECK_FALSE(sky.Effects.FlyRewards(99999, 1, Here, There, 0.2f));

    // A diamond always makes its own counter jump, a coin the one that it was given.
    auto diamond = sky.Effects.FlyRewards(101, 1, Here, {}, 0.2f, nullptr, {.EndTrans = sky.Thing});
    auto coin = sky.Effects.FlyRewards(102, 1, Here, {}, 0.2f, nullptr, {.EndTrans = sky.Thing});
    CHECK(diamond->How.EndTrans == sky.Counter);
    CHECK(coin->How.EndTrans == sky.Thing);
}
