#include "GameWallet.h"
#include "engine/draw/Screen.h"
#include "engine/ui/Layout.h"
#include "meta/present/tips/CommonBubbleGroup01Controller.h"
#include "meta/present/tips/TipBox.h"
#include "meta/present/tips/UIPropsDescriptionController.h"
#include "ui/tasks/TaskSystem.h"

namespace {
constexpr const char *Plain = "TarvikUI/TipBox/TipBox", *Items = "TarvikUI/TipBox/TipBoxItems",
                     *Reward = "TarvikUI/TipBox/TipBoxTopReward";
using TipBoxItemDir = TipBoxItemsController::TipBoxItemDir;

// A button below all tips, and a node that they point at.
struct Desk : GameWallet {
    Ref<Node> Button = Make("button", {-400, 100}), Asked = Make("asked", {100, -100});
    int Clicks = 0;
    Desk() {
        Button->Add<::Button>().Clicked.Add([this] { ++Clicks; });
    }

    Ref<Node> Make(const char* name, Vec2 at) {
        Node& node = UIRoot::Instance().mRoot->AddChild(name);
        node.SetAnchoredPosition(at);
        node.Add<Image>();
        return node;
    }
    bool IsOpen(const char* path) { return UIManager::Instance().IsWindowOpen(path); }
    Node& Window(const char* path) { return UIManager::Instance().GetUIWindow<UIWindow>(path)->Host(); }
};
}  // namespace

TEST_CASE("a tip for a node at the edge stays on the screen, and still points at it") {
    Desk desk;
    for (float x : {-600.f, 600.f, 0.f}) {
        CAPTURE(x);
        desk.Asked->SetAnchoredPosition({x, 0});
        TipBoxController::ShowTip("A text that is wider than the room beside its node", desk.Asked);
        desk.Run(0.5);
        Node &tip = desk.Window(Plain), &bubble = *tip.Find("Input/Image");
        CHECK(tip.Area().Contains(tip.ToLocal(bubble.ToWorld({bubble.Area().X, 0})).Flat()));
        CHECK(tip.Area().Contains(tip.ToLocal(bubble.ToWorld({bubble.Area().Right(), 0})).Flat()));
        CHECK(std::abs(tip.ToLocal(bubble.Find("Arrow")->Position()).X - x) < 1);
    }
}

TEST_CASE("a tip goes with what it points at, and holds home's popups no longer") {
    for (auto go : {+[](Node& node) { node.SetActive(false); }, +[](Node& node) { node.Destroy(); }}) {
        Desk desk;
        Ref<Node> window = desk.Make("window", {});
        Node& asked = window->AddChild("asked");
        const int holders = TaskSystem::Model::Instance().Holders();
        TipBoxController::ShowTip("Hello", asked);
        TipBoxItemsController::ShowTip("", {101}, {1}, asked, TipBoxItemDir::Down, {});
        TipBoxWithRewardController::ShowTip("Hello", "101,5", asked);
        desk.Run(0.5);
        CHECK(TaskSystem::Model::Instance().Holders() == holders + 3);
        go(*window);
        desk.Frames(3);
        for (const char* tip : {Plain, Items, Reward}) CHECK_FALSE(desk.IsOpen(tip));
        CHECK(TaskSystem::Model::Instance().Holders() == holders);
    }
}

TEST_CASE("a press closes a tip and still reaches what lies beside it") {
    Desk desk;
    TipBoxController::ShowTip("Hello", desk.Asked, 0, 30);
    desk.Run(0.5);
    REQUIRE(desk.IsOpen(Plain));
    Node& tip = desk.Window(Plain);
    CHECK(tip.Get<Label>("Input/Image/Text")->Text() == "Hello");
    CHECK(Distance(tip.Find("Input")->Position(), desk.Asked->ToWorld({0, 30})) < 0.001f);
    Tap(desk, desk.Button);
    CHECK_FALSE(desk.IsOpen(Plain));
    CHECK(desk.Clicks == 1);

    TipBoxController::ShowTip("Hello", desk.Button);  // over the button
    desk.Run(0.5);
    Tap(desk, desk.Window(Plain).Find("Input/Image"));
    CHECK_FALSE(desk.IsOpen(Plain));

    TipBoxController::ShowTipWithDuration("Hello", desk.Asked, 2);
    desk.Run(1);
    Tap(desk, desk.Button);
    CHECK(desk.IsOpen(Plain));
    TipBoxController::ShowTipWithDuration("Again", desk.Asked, 2);  // its time begins anew
    desk.Run(1.5);
    CHECK(desk.IsOpen(Plain));
    desk.Run(0.6);
    CHECK_FALSE(desk.IsOpen(Plain));
}

TEST_CASE("a tip with items is as large as they need, and stays on the screen") {
    struct {
        int Count;
        bool IsNarrow;
        float Height, Width;
    } cases[] = {{1, true, 90, 150},   {2, true, 90, 300},  {3, false, 90, 352},
                 {4, false, 170, 352}, {9, true, 250, 316}, {10, false, 232, 352}};
    for (auto& [count, isNarrow, height, width] : cases) {
        CAPTURE(count);
        Desk desk;
        desk.Asked->SetAnchoredPosition({660, -360});
        std::vector<int> ids(size_t(count), 101), counts(size_t(count), 7);
        TipBoxItemsController::ShowTip("Inside", ids, counts, desk.Asked, TipBoxItemDir::Down, {0, 20}, isNarrow);
        desk.Run(0.4);
        Node& root = *desk.Window(Items).Find("Root");
        Node& bubble = *root.Find("Image");
        Node& scroll = *bubble.Find("Scroll View");
        CHECK(scroll.Size().Y == height);
        CHECK(scroll.Get<ScrollRect>()->Vertical == (count > 9));
        CHECK(bubble.Size().X == width);
        CHECK(scroll.Find("Viewport/Content")->ChildCount() == size_t(count));

        float right = UIRoot::Instance().mRoot->ToLocal(bubble.ToWorld({bubble.Area().Right(), 0})).X;
        CHECK(right == doctest::Approx(UIRoot::Instance().mRoot->Size().X / 2).epsilon(0.001));
        CHECK(root.Position().X == doctest::Approx(desk.Asked->Position().X));  // the arrow still points there
        Tap(desk, bubble);
        CHECK(desk.IsOpen(Items));
        Tap(desk, desk.Button);
        CHECK_FALSE(desk.IsOpen(Items));
    }
}

TEST_CASE("a tip with rewards stands right beside its node") {
    using TipBoxArrow = TipBoxWithRewardController::TipBoxArrow;
    const std::pair<TipBoxArrow, Vec2> cases[] = {{TipBoxArrow::Top, {0, -1}},
                                                  {TipBoxArrow::Bottom, {0, 1}},
                                                  {TipBoxArrow::Left, {1, 0}},
                                                  {TipBoxArrow::Right, {-1, 0}},
                                                  {TipBoxArrow::None, {}}};
    for (auto& [arrow, side] : cases) {
        CAPTURE(int(arrow));
        Desk desk;
        TipBoxWithRewardController::ShowTip("Pass a level", "101,5;102;602,1", desk.Asked, {10, 0}, arrow);
        desk.Frames(1);
        Node& bubble = *desk.Window(Reward).Find("Image");
        CHECK(bubble.Find("ItemGtoup")->ChildCount() == 2);
        Vec2 apart = (bubble.Size() + desk.Asked->Size()) / 2 * side + Vec2(10, 0);
        CHECK(Distance(bubble.Position().Flat(), desk.Asked->Position().Flat() + apart / 100) < 0.001f);
        CHECK(bubble.Find("ImageArrowLeft")->IsOn() == (arrow == TipBoxArrow::Left));
    }
}

TEST_CASE("a reward bubble shows for a moment, from the latest call on") {
    Desk desk;
    auto bubble = CommonBubbleGroup01Controller::MakeTip("Inside", {101, 102, 601}, {1, 2}, *desk.Asked);
    CHECK(bubble->Host().FindDeep("RewardCell")->Parent()->ChildCount() == 3);  // the model, and two cells
    bubble->Show();
    desk.Run(1);
    bubble->Show();
    desk.Run(1.4);
    CHECK(bubble->Host().IsActive());
    desk.Run(0.2);
    CHECK_FALSE(bubble->Host().IsActive());
}

TEST_CASE("what helps in a level is explained with the player's fragments") {
    Desk desk;
    desk.Grant(804, 3);
    UIPropsDescriptionController::Open("level");
    Node& tea = *desk.Window("UIPropsDescription/UINotice").Find("Root/Scroll View/Viewport/Content/prop_lollipop");
    CHECK(tea.Get<Slider>("ItemBg/BG2/Exp")->Value() == doctest::Approx(0.6));
    CHECK(tea.Get<Label>("ItemBg/BG2/Text")->Text() == "3/5");
}
