#include "ui/lists/TableView.h"

#include <cstdlib>
#include <new>

#include "TestEngine.h"
#include "engine/content/Content.h"
#include "engine/content/Template.h"
#include "ui/lists/ScrollHelpers.h"

using VariVovir::TableView;

// Counts what is taken from the heap; memory checkers do that in their own way.
static size_t s_taken = 0;
#ifndef SANITIZED
void* operator new(size_t size) {
    ++s_taken;
    if (void* place = std::malloc(size)) return place;
    throw std::bad_alloc();
}
void operator delete(void* place) noexcept { std::free(place); }
void operator delete(void* place, size_t) noexcept { std::free(place); }
#endif

namespace {

struct ToldCell : VariVovir::TableViewCell {
    int Index = -1, Created = 0;
    std::string Travels;
    void OnCreated() override { ++Created; }
    void OnUpdate(int from, int to, float) override { s_story += Travel(from, to); }
    void ShowComplete() override { s_story += "arrived " + std::to_string(Index) + " "; }
    static std::string Travel(int from, int to) { return std::to_string(from) + ">" + std::to_string(to) + " "; }
    static inline std::string s_story;
};

// A table of rows 100 long in a view of 300 x 500. Every tenth row is of another kind, when there are kinds.
struct Table : TestEngine {
    explicit Table(const char* scroll = "vertical", bool second = false) {
        Content::Instance().AddSource([](const std::string& path, std::string& bytes) {
            return path == "styles.xml" ? bytes = "<styles/>", true : false;
        });
        std::string xml = "<Screen screen='1334 750'><List size='300 500' scroll='" + std::string(scroll) +
                          "'><Viewport fill='0' color='#ffffff'><Content size='300 500' column='5'/></Viewport></List>"
                          "<Row size='100 100'/></Screen>";
        Node& screen = Template::Parse(xml, "test")->MakeIn(World::Instance().SceneRoot());
        Frames(1);
        Templet = screen.Find("Row");
        Node& list = *screen.Find("List");
        View = second ? &list.Add<VariVovir2::TableView>() : &list.Add<TableView>();
        ToldCell::s_story.clear();
    }
    void Init(int count, VariVovir::TableSource more = {}) {
        Count = count;
        more.NumberOfCells = {this, &Table::NumberOfCells};
        more.CellSize = 100;
        more.TransformOfIndex = {this, [this](int index) { return View->Reuse<ToldCell>(index, *Templet); }};
        more.OnInitCell = {this, [this](VariVovir::TableViewCell& cell, int index) {
                               static_cast<ToldCell&>(cell).Index = index;
                               ++Filled;
                           }};
        View->Init(std::move(more));
    }
    int NumberOfCells() { return Count; }
    Node& Content() { return *View->Scroll().Content; }
    void Scroll(float to) {
        Content().SetAnchoredPosition(View->Scroll().Vertical ? Vec2(0, to) : Vec2(-to, 0));
        Frames(1);
    }
    // The indices that are shown, after a look at each cell.
    std::string Shown() {
        int seen = 0;
        for (auto& cell : Content().GetAll<ToldCell>(false)) {
            CHECK(cell->Created == 1);
            CHECK(View->GetCell(cell->Index) == cell);
            ++seen;
        }
        CHECK(seen == View->MaxVisibleIndex() - View->MinVisibleIndex() + 1);
        return std::to_string(View->MinVisibleIndex()) + "-" + std::to_string(View->MaxVisibleIndex());
    }

    int Count = 0, Filled = 0;
    Ref<TableView> View;
    Ref<Node> Templet;
};

}  // namespace

TEST_CASE("a table has cells for what is in view and one more on each side") {
    for (const char* scroll : {"vertical", "horizontal"}) {
        CAPTURE(scroll);
        Table table(scroll);
        table.Init(10'000);
        table.View->ReloadData();
        bool down = table.View->Scroll().Vertical;
        CHECK(table.Shown() == (down ? "0-6" : "0-4"));
        table.Scroll(100);
        CHECK(table.Shown() == (down ? "0-7" : "0-5"));
        table.Filled = 0;
        table.Scroll(200);
        CHECK(table.Filled == 1);
        table.Scroll(730'050);  // a long way in one step
        CHECK(table.Shown() == (down ? "7299-7306" : "7299-7304"));
        table.Scroll(50);
        CHECK(table.Shown() == (down ? "0-6" : "0-4"));
        CHECK(table.Content().ChildCount() == (down ? 8 : 6));  // they have been used again and again

        table.Count = 3;
        table.View->ReloadData();
        CHECK(table.Shown() == "0-2");
        table.Count = 0;
        table.View->ReloadData();
        CHECK(table.Shown() == "0--1");
        table.Scroll(10);
    }
}

TEST_CASE("a table that scrolls takes nothing from the heap") {
    Table table;
    table.Init(10'000);
    table.View->ReloadData();
    bool isWarm = false;
    for (float speed : {700.f, 40.f, 700.f}) {
        size_t before = s_taken;
        table.Filled = 0;
        float at = table.Content().AnchoredPosition().Y;
        for (int i = 0; i < 100; ++i) table.Scroll(at + speed * float(i));
        CHECK(table.Filled >= 39);
        if (std::exchange(isWarm, true)) CHECK(s_taken == before);
    }
}

TEST_CASE("rows stand one after another between the margins; a short list may stand in the middle") {
    Table table;
    table.View->Offset = {.Top = 10, .Bottom = 5};
    table.Init(2, {.SizeOfIndex = {&table, [](int index) { return index ? 50.f : 100.f; }}});
    table.View->ReloadData();
    CHECK(table.View->GetCellRect(1) == Rect{0, -110, 300, 50});
    CHECK(table.Content().Size() == Vec2(300, 165));
    Node& row = table.View->GetCell(1)->Host();
    CHECK(row.Size() == Vec2(300, 100));
    CHECK(row.LocalPosition().Y == table.Content().Area().Top() - 110 - 25);

    table.View->Offset = {};
    table.Init(3, {.Centralized = true});
    table.View->ReloadData();
    CHECK(table.View->GetCellRect(2).Y == -300);
    CHECK(table.Content().Size().Y == 500);
    table.Count = 7;
    table.View->ReloadData();
    CHECK(table.View->GetCellRect(0).Y == 0);

    Table across("horizontal");
    across.View->Offset = {.Left = 20, .Right = 30};
    across.Init(4);
    across.View->ReloadData();
    CHECK(across.View->GetCellRect(1) == Rect{120, 0, 100, 500});
    CHECK(across.Content().Size().X == 450);
}

TEST_CASE("a cell is only used again for rows of its kind") {
    Table table;
    std::vector<int> recycled;
    table.Init(1000, {.IdentifierOfIndex = {&table, [](int index) { return index % 10 ? "row" : "chest"; }},
                      .OnCellRecycle = {&table, [&](VariVovir::TableViewCell& cell) {
                                            CHECK_FALSE(cell.Host().IsActive());
                                            recycled.push_back(static_cast<ToldCell&>(cell).Index);
                                        }}});
    table.View->ReloadData();
    Ref<VariVovir::TableViewCell> chest = table.View->GetCell(0);
    table.Scroll(250);
    CHECK(recycled == std::vector{0});
    table.Scroll(450);
    CHECK(table.View->GetCell(10) == chest);
    recycled.clear();
    table.View->ReloadData();
    CHECK(recycled.empty());
    CHECK(table.View->GetCell(10) == chest);

    for (auto& child : table.Content().Children()) child->Destroy();  // an owner may begin anew
    table.Init(5);
    table.View->ReloadData(TableView::ReloadType::ScrollTo, 0, true, true);
    table.Frames(1);
    CHECK(table.Shown() == "0-4");
}

TEST_CASE("a table shows an index in its middle, at once or on the way, and tells when it has come to rest") {
    Table table;
    int stops = 0, arrivals = 0;
    table.Init(100, {.OnStopMove = {&table, [&] { ++stops; }}});
    struct {
        int Index;
        float Top;
    } cases[] = {{50, 4800}, {0, 0}, {99, 9500}, {500, 9500}, {3, 100}};
    for (auto& [index, top] : cases) {
        CAPTURE(index);
        table.View->ReloadData(TableView::ReloadType::ScrollTo, index);
        CHECK(table.Content().AnchoredPosition().Y == doctest::Approx(top));
        table.Run(1);
        CHECK(table.Content().AnchoredPosition().Y == doctest::Approx(top));

        table.View->ReloadData(TableView::ReloadType::ScrollTo, 20);
        stops = arrivals = 0;
        table.View->ScrollToTargetIndex(index, Ease::OutCirc, 0.6f, {&table, [&] { ++arrivals; }});
        CHECK_FALSE(table.View->ScrollEnable());
        table.Run(0.5);
        CHECK(arrivals == 0);
        table.Run(0.2);
        CHECK(arrivals == 1);
        CHECK(table.View->ScrollEnable());
        CHECK(table.Content().AnchoredPosition().Y == doctest::Approx(top));
        CHECK(stops == 0);
        table.Run(2);
        CHECK(stops == 1);
    }
    table.View->ReloadData(TableView::ReloadType::Start);
    CHECK(table.Content().AnchoredPosition().Y == -500);
    table.Run(2);  // it glides in
    CHECK(table.Content().AnchoredPosition().Y == doctest::Approx(0).epsilon(0.01));
    CHECK(table.Shown() == "0-5");
}

TEST_CASE("a row travels to its new place, and the list with it") {
    struct {
        int From, To;
        double Seconds;
        const char* Story;
    } cases[] = {
        {50, 47, 0.9 + 0.2, "50>47 arrived 47 "},
        {50, 46, 0.8 + 0.2, "50>46 arrived 46 "},
        {50, 57, 0.7 + 0.2, "50>57 arrived 57 "},
        {98, 90, 0.8 + 0.2, "98>90 arrived 90 "},
        {90, 120, 0.9 + 0.2, "90>99 arrived 99 "},
        {5, 5, 0, ""},
        {5, 50, 0, ""},  // not in view
    };
    for (auto& [from, to, seconds, story] : cases) {
        CAPTURE(from);
        CAPTURE(to);
        Table table;
        int ends = 0;
        table.Init(100);
        table.View->ReloadData(TableView::ReloadType::ScrollTo, from == 5 ? 90 : from);
        table.View->MoveCellToTargetIndex(from, to, {&table, [&] { ++ends; }});
        CHECK(ends == (seconds == 0));
        if (seconds > 0) {
            table.Run(seconds - 0.1);
            CHECK(ends == 0);
            CHECK(table.View->IsAutoMoving());
            table.Run(0.2);
        }
        CHECK(ends == 1);
        CHECK(ToldCell::s_story == story);
        CHECK_FALSE(table.View->IsAutoMoving());
        table.Frames(2);
        table.Shown();
    }
}

TEST_CASE("one row stays pinned to the edge behind which it is") {
    Table table;
    float firstPart = 0, lastPart = 0;
    table.View->OnCellsFading = {&table,
                                 [&](int, float first, int, float last) { firstPart = first, lastPart = last; }};
    table.Init(100);
    table.View->SetFloatingIndex({&table, [] { return 50; }});
    table.View->ReloadData();
    auto pinned = [&] {
        std::string places;
        for (auto& child : table.View->Scroll().Viewport->Children()) {
            auto row = child->Get<ToldCell>();
            if (!row || !child->IsOn()) continue;
            CHECK(row->Index == 50);
            places += child->LocalPosition().Y > 0 ? "top" : "bottom";
        }
        return places;
    };
    struct {
        float At;
        const char* Pinned;
        float First, Last;
    } cases[] = {
        {0, "bottom", 1, 0}, {4750, "", 0.5f, 0.5f}, {7025, "top", 0.75f, 0.25f}, {4510, "bottom", 0.9f, 0.1f}};
    for (auto& [at, where, first, last] : cases) {
        CAPTURE(at);
        table.Scroll(at);
        CHECK(pinned() == where);
        CHECK(firstPart == doctest::Approx(first));
        CHECK(lastPart == doctest::Approx(last));
    }
    table.Count = 0;
    table.View->ReloadData();
    CHECK(pinned() == "");
}

TEST_CASE("a horizontal table may bend, and stop at its pages") {
    Table table("horizontal");
    int page = 0;
    table.View->ArcCell = table.View->PageScroll = true;
    table.View->OnPageChanged = {&table, [&](int to) { page = to; }};
    table.Init(10);
    table.View->ReloadData();
    auto angle = [&](int index) {
        float degrees = table.View->GetCell(index)->Host().Angle();
        return degrees > 180 ? degrees - 360 : degrees;
    };
    CHECK(angle(1) == doctest::Approx(0));  // in the middle
    CHECK(angle(0) == doctest::Approx(std::asin(1 / 3.0) * 180 / 3.14159));
    CHECK(angle(2) == doctest::Approx(-angle(0)));
    CHECK(table.View->GetCell(1)->Host().AnchoredPosition().Y == doctest::Approx(0));
    CHECK(table.View->GetCell(2)->Host().AnchoredPosition().Y < -10);

    table.Frames(2);
    table.View->GetComponent<UIPageable>()->GotoPage(9);
    table.Run(0.5);
    CHECK(page == 9);
    CHECK(table.Shown() == "6-9");
}

TEST_CASE("the fish's table begins at once, and travels as long as the way asks for") {
    Table table("horizontal", true);
    auto& view = static_cast<VariVovir2::TableView&>(*table.View);
    view.Offset.Left = 10;
    table.Init(100);
    view.ReloadData(TableView::ReloadType::Start);
    CHECK(table.Content().AnchoredPosition().X == 0);
    CHECK(view.GetCellRect(0).X == 10);
    view.ReloadData(TableView::ReloadType::ScrollTo, 50);
    CHECK(view.MinVisibleIndex() < 50);
    CHECK(view.MaxVisibleIndex() > 50);
    int ends = 0;
    view.ScrollToTargetIndex(50, 40, -1, {&table, [&] { ++ends; }});
    table.Run(0.55);
    CHECK(ends == 0);
    table.Run(0.1);
    CHECK(ends == 1);
    CHECK(table.Content().AnchoredPosition().X == doctest::Approx(-(4010 - 50)));
}
