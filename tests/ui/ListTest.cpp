/*
 * Builds small scroll views and drives them frame by frame, to check how lists lay out, reuse and
 * select their items, how a view moves to an item or a page, and when a tap gets through it. These
 * cases start from a Grid, which makes the node tree; the case adds what it tests, changes it,
 * runs more frames and reads names, places and sizes back. What is told by callback gathers in
 * local strings and counters, compared once the frames have run. The last two cases do without a
 * Grid: one has roots of its own, the other draws random numbers.
 */
#include "TestEngine.h"
#include "engine/content/Content.h"
#include "engine/content/Template.h"
#include "ui/lists/IListExtensions.h"
#include "ui/lists/ScrollHelpers.h"
#include "ui/unused/QZScrollView.h"
#include "ui/unused/UIList.h"
#include "ui/unused/UIReuseable.h"
#include "ui/window/PointerListeners.h"

namespace {

// A scroll view of 400 x 200 whose content is a grid of cells of 100 x 100, and one such cell.
struct Grid : TestEngine {
    // The source answers for styles.xml alone: the comma in the conditional fills the bytes and
    // then yields true, and other paths get false. List must be set before Scroll, which is taken
    // from it.
    explicit Grid(const std::string& content = "grid='100 100' columns='4'", const char* scroll = "vertical") {
        Content::Instance().AddSource([](const std::string& path, std::string& bytes) {
            return path == "styles.xml" ? bytes = "<styles/>", true : false;
        });
        Node& screen = Template::Parse("<Screen screen='1334 750'><List size='400 200' color='#ffffff' scroll='" +
                                           std::string(scroll) + "'><Content size='400 200' " + content +
                                           "><Cell size='100 100' color='#ffffff'/></Content></List></Screen>",
                                       "test")
                           ->MakeIn(World::Instance().SceneRoot());
        Frames(1);
        List = screen.Find("List");
        Scroll = List->Get<ScrollRect>();
    }
    // What the items show, in the order in which they were made; those that are hidden in brackets.
    std::string Items() {
        std::string items;
        for (auto& child : Scroll->Content->Children()) {
            items += (items.empty() ? "" : " ") + (child->IsOn() ? child->Name : "(" + child->Name + ")");
        }
        return items;
    }
    Ref<Node> List;
    Ref<ScrollRect> Scroll;
};

struct Doubled : UIListItem<int> {
    bool Selected = false;
    float Nearness = 0;
    // The tag tells the datum from its index: index 2 holds 3 and gives "6", where the index would
    // have given "4".
    void OnBindData(const int& data) override { Host().Tag = std::to_string(data * 2); }
    void OnSelected(bool selected) override { Selected = selected; }
    void OnDistancePercentFromViewCenter(float part) override { Nearness = part; }
};

}  // namespace

TEST_CASE("a grid fills the items that leave the view with what comes into it") {
    Grid grid;
    auto& list = grid.List->Add<ScrollList>();
    std::string rendered;
    int made = 0;
    list.onItemRender = {&list, [&](int index, Node&) { rendered += std::to_string(index) + " "; }};
    list.OnItemCreate = {&list, [&](Node&) { ++made; }};
    list.arrangement = ScrollList::Arrangement::Vertical;
    list.SetMaxPerLine(4);
    list.SetChildCount(40);
    // The copy has to be taken before the original goes. The original is destroyed at once, since
    // Items() would otherwise count it among those that the list makes.
    auto cell = grid.Scroll->Content->Child(0).Copy();
    grid.Scroll->Content->Child(0).DestroyNow();
    list.SetItem(*cell);
    grid.Frames(1);
    // Two rows of four fill the height of 200 and a third stands ready, so 12 items serve 40
    // indices. Forty indices make ten rows of 100, hence the content's height of 1000.
    CHECK(made == 12);
    CHECK(grid.Items() == "0 1 2 3 4 5 6 7 8 9 10 11");
    CHECK(grid.Scroll->Content->Size() == Vec2(400, 1000));

    rendered.clear();
    // At 110 the first row, from 0 to 100, has left the view, which now reaches down to 310 and so
    // into row 3. The four items of row 0 are rendered anew as 12 to 15 and keep their order among
    // the children. Child 1 is now 13, in column 1 of row 3, at (100, -300).
    grid.Scroll->Content->SetAnchoredPosition({0, 110});
    grid.Frames(1);
    CHECK(rendered == "12 13 14 15 ");
    CHECK(grid.Items() == "12 13 14 15 4 5 6 7 8 9 10 11");
    CHECK(grid.Scroll->Content->Child(1).AnchoredPosition() == Vec2(100, -300));

    list.BackBottom();
    CHECK(grid.Scroll->Content->AnchoredPosition().Y == 800);
    // At the bottom the content stands at 1000 - 200 = 800. Eighteen children need five rows, so
    // the content shrinks to 500 and its offset must come back to 500 - 200 = 300. Rows 3 and 4
    // are then in view; items without an index to show are hidden and keep their old names.
    list.SetChildCount(18);  // the end of the list comes up to that of the view
    CHECK(grid.Scroll->Content->AnchoredPosition().Y == 300);
    CHECK(grid.Items() == "12 13 14 15 16 17 (6) (7) (32) (33) (34) (35)");
    list.RemoveChild(0);
    CHECK(list.ChildCount() == 17);
    CHECK(list.VScrollingNeeded());
    list.SetViewPort({450, 500});  // it begins anew, and all five rows fit
    CHECK(grid.Scroll->Content->AnchoredPosition().Y == 0);
    CHECK(grid.Scroll->Content->Size() == Vec2(450, 500));
    CHECK_FALSE(list.VScrollingNeeded());
    list.SetChildCount(0);
    // A hidden item has a bracket before its name, so " 1" could come only from a visible one,
    // such as 10 to 16 before the list was emptied.
    CHECK(grid.Items().find(" 1") == std::string::npos);
}

TEST_CASE("a list of data shows them by items of a class, as its layout group says") {
    // Third is the place of the item at index 2, Size that of the content with ten items. For the
    // second case, four cells of 90 with gaps of 10 fill the 390 between the paddings; index 2
    // lies at 5 + 2 * 100 = 205, and three rows need 3 * 90 + 2 * 10 + 2 * 5 = 300. In the column,
    // index 2 lies at 10 + 2 * 120 = 250, and the height is 10 * 100 + 9 * 20 + 20 = 1200.
    struct {
        const char *Layout, *Scroll;
        Vec2 Third, Size;
    } cases[] = {
        {"grid='100 100' columns='2'", "vertical", {0, -100}, {400, 500}},
        {"grid='90 90 10 10' padding='5'", "vertical", {205, -5}, {400, 300}},
        {"column='20' padding='10'", "vertical", {10, -250}, {400, 1200}},
        {"row='0'", "horizontal", {200, 0}, {1000, 200}},
    };
    for (auto& [layout, scroll, third, size] : cases) {
        CAPTURE(layout);
        Grid grid(layout, scroll);
        UIList<int, Doubled> list(*grid.List, "Content/Cell");
        list.SetDatas({1, 2, 3, 4, 5, 6, 7, 8, 9, 10});
        CHECK(grid.Scroll->Content->Size() == size);
        Node& item = grid.Scroll->Content->Child(2);
        CHECK(item.Tag == "6");
        CHECK(item.AnchoredPosition() == third);
        list.Select(2);
        CHECK(item.Get<Doubled>()->Selected);
        CHECK(*list.GetSelectedData() == 3);
        // An index beyond the data takes the selection away: the item is told so, and there is no
        // selected datum left to point to.
        list.Select(30);
        CHECK_FALSE(item.Get<Doubled>()->Selected);
        CHECK_FALSE(list.GetSelectedData());
        // The item is hidden and not destroyed, so the reference to it still holds here.
        list.ClearDatas();
        CHECK_FALSE(item.IsOn());
        grid.Frames(2);
    }
}

TEST_CASE("a scroll view brings an item into its middle, as far as it goes") {
    // Ten items of 100 in a view of 200 leave 800 to scroll. The middle of item 4 is at 450 and
    // that of the view at 100, so the content moves by 350. Item 0 would need -50 and item 9 would
    // need 850, which end at 0 and 800. Seconds isn't in proportion to the way: 350 is given 0.35,
    // but 800 no more than 0.5.
    struct {
        int Item;
        float Top, Seconds;
    } cases[] = {{0, 0, 0}, {1, 50, 0.1f}, {4, 350, 0.35f}, {9, 800, 0.5f}};
    for (auto& [item, top, seconds] : cases) {
        CAPTURE(item);
        Grid grid("column='0' fit='height'");
        Node& content = *grid.Scroll->Content;
        while (content.ChildCount() < 10) content.Child(0).CopyTo(content);
        content.SetPivot({0, 1});
        grid.Frames(2);
        grid.Scroll->SetPosition({0, 1});
        // Ways are measured from the offset at the top, so the checks don't depend on where the
        // anchors put the content.
        float start = content.AnchoredPosition().Y;
        auto moved = [&] { return content.AnchoredPosition().Y - start; };
        auto& host = grid.Root("host");
        Node& member = content.Child(size_t(item));
        auto routine = host.StartRoutine(Common::ScrollRectMemberUtils::TryAimMemberToCenter(member));
        // Item 0 is as near the middle as it can get, so its routine has ended by the time it is
        // returned.
        CHECK(routine.Running() == (seconds > 0));
        grid.Run(seconds + 0.05);
        CHECK_FALSE(routine.Running());
        CHECK(moved() == doctest::Approx(top).epsilon(0.01));

        auto& navigation = grid.List->Add<ScrollRectNavigation>();
        navigation.FocusOnItem(content.Child(9));
        CHECK(moved() == doctest::Approx(800));
        navigation.ScrollToItem(content.Child(0), 1);
        // The second call has to replace the first. The run of 1.2 s outlasts both, so a first
        // scroll that went on would leave the content at item 0.
        navigation.ScrollToItem(member, 0.2f);
        grid.Run(1.2);
        CHECK(moved() == doctest::Approx(top).epsilon(0.01));
    }
}

TEST_CASE("pages turn by a drag that is long enough") {
    // Five pages of 400 in a view of 400 leave 1600 to scroll, so one page is 0.25 of the
    // position. A drag of 0.05 is a fifth of a page and falls back; 0.08 is about a third and
    // turns it, although the nearest page is still the old one. Falling back tells no page change.
    struct {
        float Drag;
        int Page;
        const char* Told;
    } cases[] = {{0.05f, 1, ""}, {0.08f, 2, "2"}, {-0.08f, 0, "0"}};
    for (auto& [drag, page, told] : cases) {
        CAPTURE(drag);
        Grid grid("", "horizontal");
        grid.Scroll->Content->SetSize({2000, 200});
        auto& pages = grid.List->Add<UIPageable>();
        std::string changes;
        pages.Init(5, 1);
        grid.Frames(2);
        CHECK(grid.Scroll->Position().X == doctest::Approx(0.25));
        pages.DelegatePageChanged = {&pages, [&](int to) { changes += std::to_string(to); }};
        PointerEvent finger;
        static_cast<TakesDrag&>(pages).OnBeginDrag(finger);
        grid.Scroll->SetPosition({0.25f + drag, 0});
        // While the finger is down, the view stays where it was dragged and isn't drawn to a page.
        grid.Frames(3);
        CHECK(grid.Scroll->Position().X == doctest::Approx(0.25 + drag));
        static_cast<TakesDrag&>(pages).OnEndDrag(finger);
        grid.Frames(4);
        CHECK(pages.Moving());
        grid.Frames(2);
        CHECK(pages.CurrentPage() == page);
        CHECK(grid.Scroll->Position().X == doctest::Approx(0.25 * page));
        CHECK(changes == told);
        // An index past the end leads to the last page, 4.
        pages.GotoPage(7);
        CHECK(pages.CurrentPage() == 4);
    }
}

TEST_CASE("a short tap on a scroll view presses the invisible buttons below it") {
    // A press of 0.02 s is too short to count, and one that moves by 150 is taken for a drag. Held
    // for just over a second, it still clicks.
    struct {
        double Held;
        float Moved;
        int Clicks;
    } cases[] = {{0.02, 0, 0}, {0.2, 0, 1}, {1.02, 0, 1}, {0.2, 150, 0}};
    for (auto& [held, moved, clicks] : cases) {
        CAPTURE(held);
        CAPTURE(moved);
        Grid grid("", "vertical");
        grid.List->Add<QZScrollView>();
        Node& cell = grid.Scroll->Content->Child(0);
        cell.SetSize({400, 200});
        // Without its graphic the cell shows nothing, so the click has to reach the button with no
        // picture to hit.
        cell.Get<Graphic>()->Destroy();
        grid.Frames(1);
        int heard = 0;
        cell.Add<QZEmptyButton>().OnPointClick.Add({&cell, [&] { ++heard; }});
        Input::Instance().Press({600, 300});
        grid.Run(held);
        Input::Instance().Move({600, 300 + moved});
        Input::Instance().Release();
        grid.Frames(2);
        CHECK(heard == clicks);
    }
}

TEST_CASE("places in view share a few children") {
    TestEngine engine;
    Node &templet = engine.Root("child", true), &near = engine.Root("near", true), &far = engine.Root("far", true);
    std::string story;
    for (Node* place : {&near, &far}) {
        auto init = [&story, place](Node& child) { story += child.Name + " at " + place->Name + " "; };
        // The rectangle reaches from -1 to 1 both ways: a place at 0 is in view, one at 5 or -5 is
        // not.
        place->Add<UIReuseable>().Init(templet, {-1, -1, 2, 2}, {place, init});
    }
    far.SetLocalPosition({5, 0});
    engine.Run(0.3);
    CHECK(story == "child at near ");
    Ref<Node> child = near.Child(0);
    near.SetLocalPosition({-5, 0});
    // This run lets near give its child back before far comes into view. The reference taken above
    // then shows that the same child has moved over, and no second one was made.
    engine.Run(0.1);
    far.SetLocalPosition({0, 0});
    engine.Run(0.1);
    CHECK(story == "child at near child at far ");
    CHECK(child->Parent() == far);
}

TEST_CASE("draws from lists follow the weights") {
    using namespace VariVovir;
    // The destructor calls EndGame when the test leaves its scope, also by an exception.
    struct NoEngine {
        ~NoEngine() { EndGame(); }
    } end;
    std::vector<int> weights{1, 0, 2}, none;
    auto own = [](int weight) { return weight; };
    int drawn[3] = {};
    for (int i = 0; i < 3000; ++i) ++drawn[IListExtensions::WeightedSelectionIndex(weights, 0, own)];
    CHECK(drawn[1] == 0);
    // Weights 1 and 2 should give about 1000 and 2000 of the 3000 draws; the bounds leave room for
    // chance around the ratio of 2.
    CHECK(drawn[2] > drawn[0] * 1.7);
    CHECK(drawn[2] < drawn[0] * 2.3);
    // The result here is the item, not its index: 1 is the value at index 0, while index 1 has no
    // weight.
    CHECK(IListExtensions::WeightedSelection(weights, 1, own) == 1);
    CHECK_THROWS_AS(IListExtensions::WeightedSelectionIndex(std::vector{0, 0}, 0, own), std::invalid_argument);
    CHECK_THROWS_AS(IListExtensions::WeightedSelectionIndex<float>(std::vector{0, 0}, 0, own), std::invalid_argument);
    CHECK_THROWS_AS(IListExtensions::WeightedSelection(none, 3, own), std::logic_error);
    CHECK_THROWS_AS(IListExtensions::Random(none), std::out_of_range);

    std::vector<int> cards{0, 1, 2, 3, 4, 5};
    // The end is exclusive: places 2 to 4 change among themselves, and 5 stays. Their order is
    // random, so the sum 2 + 3 + 4 = 9 is checked.
    IListExtensions::Shuffle(cards, 2, 5);
    CHECK(cards[0] + cards[1] == 1);
    CHECK(cards[5] == 5);
    CHECK(cards[2] + cards[3] + cards[4] == 9);
}
