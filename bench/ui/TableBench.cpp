#include "../Bench.h"
#include "engine/Engine.h"
#include "engine/scene/World.h"
#include "ui/lists/TableView.h"

// Opens a list of this many rows, anew each time, and shows a frame of it.
template <int Count>
static void OpenTable(benchmark::State& state) {
    Engine engine({.Headless = true});
    Node& canvas = World::Instance().SceneRoot().Adopt(Node::Make("Canvas", true));
    canvas.Add<Canvas>();
    canvas.Add<CanvasScaler>();
    Node& row = canvas.AddChild("Row");
    for (const char* part : {"Rank", "Name", "Score"}) row.AddChild(part).Add<Label>();
    for (const char* part : {"Ground", "Portrait", "Frame"}) row.AddChild(part).Add<Image>();
    row.SetActive(false);
    auto count = [] { return Count; };
    auto fill = [](VariVovir::TableViewCell& cell, int index) {
        for (size_t i = 0; i < 3; ++i) cell.Host().Child(i).Get<Label>()->SetText(std::to_string(index));
    };
    for (auto _ : state) {
        Node& list = canvas.AddChild("List");
        list.SetSize({600, 600});
        auto& scroll = list.Add<ScrollRect>();
        scroll.Content = list.AddChild("Content");
        auto& table = list.Add<VariVovir::TableView>();
        auto make = [&](int index) { return table.Reuse<VariVovir::TableViewCell>(index, row); };
        table.Init({.NumberOfCells = count, .CellSize = 100, .TransformOfIndex = make, .OnInitCell = fill});
        table.ReloadData();
        engine.Frame(0.02);
        list.Destroy();
    }
}

static const bool NAMELESS =
    Compare("opening a list of 10,000 rows beside one of 20", 1.5, OpenTable<20>, OpenTable<10'000>);
