#include <doctest/doctest.h>

#include <map>

#include "TestGame.h"
#include "debug/inspector/EngineTypes.h"
#include "debug/inspector/GameRoots.h"
#include "debug/inspector/Inspector.h"
#include "debug/inspector/TableTypes.h"
#include "engine/scene/Clock.h"
#include "save/StorageManager.h"

using namespace DataInspector;

namespace {

// Stands for the screen: notes what each path shows, and types or presses what a test has asked for.
class RecordedWidgets : public IGUITools {
public:
    std::map<std::string, std::string> Shown;  // by path, each widget followed by "|"
    std::map<std::string, std::string> Typed;  // by "path:name", once
    std::string Pressed;                       // "path:button", once

    Scope HorizontalScope() override {
        return Scope([] {});
    }
    Scope Identify(const std::string& path) override {
        return Scope([this, outer = std::exchange(_path, path)] { _path = outer; });
    }
    void Space(int) override {}
    void Label(const std::string& text, int) override { Shown[_path] += text + "|"; }
    bool LabelButton(const std::string& text, int) override { return Label(text, 0), false; }
    bool Button(const std::string& text, int) override {
        Label(text, 0);
        if (Pressed != _path + ":" + text) return false;
        Pressed.clear();
        return true;
    }
    bool CheckBox(const std::string&, bool isOn) override { return isOn; }
    std::string Edit(const std::string& name, const std::string& text) override {
        Label(text, 0);
        auto typed = Typed.extract(_path + ":" + name);
        return typed ? typed.mapped() : text;
    }

private:
    std::string _path;
};

struct Inspection : RecordedWidgets {
    Inspector Tool{*this};

    void Open(std::initializer_list<const char*> paths) {
        for (const char* path : paths) Tool.isFoldout[path] = true;
    }
    Boxed Draw(Boxed value, const IMark* mark = nullptr) {
        Shown.clear();
        Tool.Inspect("v", "v", value, mark, [&](const Boxed& changed) { value = changed; });
        return value;
    }
    size_t Groups() const {
        return size_t(std::ranges::count_if(Shown, [](auto& row) { return row.first.ends_with(']'); }));
    }
};

struct InspectedDish {
    int Price = 3;
    FIELDS(InspectedDish, Price)
};

struct InspectedMenu {
    List<int> Numbers;
    Row<InspectedDish> Dish;
    NullableText Note;
    OrderedMap<std::string, int> Stock;
    FIELDS(InspectedMenu, Numbers, Dish, Note, Stock)
};

}  // namespace

TEST_CASE("values deep in the save are changed through the inspector, and stay so") {
    TestGame game({.Prepare = [] { Save::Hotel().BoostsData.Set("4", 1); }});
    Inspection screen;
    screen.Open({"Save", "Save.Hotel", "Save.Hotel.maps", "Save.Hotel.maps.0", "Save.Hotel.boostsData",
                 "Save.Hotel.guiderStepArray"});
    screen.Typed = {{"Save.Hotel.maps.0.levelId:levelId", "11004"},
                    {"Save.Hotel.boostsData.4:4", "9"},
                    {"Save.Hotel.guiderStepArray:Size", "2"}};
    std::string typeName = "Save";
    InspectGame(screen.Tool, typeName);
    CHECK(screen.Typed.empty());
    CHECK(Save::Hotel().GuiderStepArray.size() == 2);
    game.Run(3);
    game.CutOff();
    CHECK(Save::Hotel().Maps[0]->LevelId == 11004);
    CHECK(Save::Hotel().BoostsData["4"] == 9);

    typeName = "Nothing";
    InspectGame(screen.Tool, typeName);
    CHECK(screen.Shown["Nothing"] == "Nothing|null|");
}

TEST_CASE("looking at all there is changes nothing") {
    TestGame game;
    Inspection screen;
    screen.Tool.options.showProperties = true;
    std::string typeName = "Framework.Main", before = StorageManager::Instance().ToJson();
    for (int depth = 0; depth < 8; ++depth) {
        for (auto& [path, isOpen] : screen.Tool.isFoldout) isOpen = true;
        InspectGame(screen.Tool, typeName);
    }
    CHECK(screen.Shown.size() > 1000);
    CHECK(StorageManager::Instance().ToJson() == before);
}

TEST_CASE("a number in a vector of a node is written back level by level") {
    TestEngine engine;
    auto node = Node::Make("Lamp");
    Inspection screen;
    screen.Open({"v"});
    screen.Typed = {{"v.Position.Y:Y", "2.5"}};
    screen.Draw(BoxObject(*node));
    CHECK(node->LocalPosition().Y == 2.5f);

    Boxed gone = BoxObject(*node);
    node.reset();
    screen.Draw(gone);
    CHECK(screen.Shown.size() == 1);
}

TEST_CASE("what is typed becomes a value of the field's own type") {
    TestEngine engine;
    Inspection screen;
    auto edit = [&]<class T>(T value, const char* text) {
        screen.Typed["v:v"] = text;
        return screen.Draw(Box(value)).template As<T>();
    };
    CHECK(edit(7, "-") == 0);
    CHECK(edit(uint8_t(7), "258") == 2);
    CHECK(edit(uint32_t(7), "4294967296") == 0);
    CHECK(edit(int64_t(7), "7x") == 7);
    CHECK(edit('a', "") == 'a');
    CHECK(edit(TimeSpan{1}, "-1.00:00:02.5").Ticks == -864'025'000'000);
    CHECK(edit(TimeSpan{1}, "00:01:00").Ticks == 600'000'000);
    CHECK(edit(TimeSpan{1}, "25:00:00").Ticks == 1);
    DateTime newYear = edit(DateTime{DateTime::CTIME_BEGIN, DateTime::Utc}, "1969-12-31 23:59:59");
    CHECK(newYear == DateTime{DateTime::CTIME_BEGIN - DateTime::TicksPerSecond, DateTime::Utc});
    screen.Open({"v"});
    screen.Draw(Box(newYear));
    CHECK(screen.Shown["v"].find("[Bad date: Under 1970 UTC]") != std::string::npos);

    Clock::Instance().SetUtc(0, 60);
    screen.Draw(Box(0), &UnixTimestampAttribute);
    CHECK(screen.Shown["v"].find("01/01/1970 01:00:00") != std::string::npos);
    CHECK_THROWS_WITH(screen.Tool.RemoveAllVisualizers(), "Can not setup visualizer after Inspect()");
}

TEST_CASE("what can be none is made and taken away, and lists are resized") {
    TestEngine engine;
    InspectedMenu menu;
    Inspection screen;
    screen.Open({"v", "v.Dish", "v.Numbers"});
    for (const char* button : {"v.Dish:+", "v.Note:+", "v.Numbers:+"}) {
        screen.Pressed = button;
        screen.Draw(BoxFields(menu));
    }
    CHECK(menu.Dish->Price == 3);
    CHECK_FALSE(menu.Note.IsNull());
    CHECK_FALSE(menu.Numbers.IsNull());

    menu.Numbers = {5, 6, 7};
    for (auto [size, left] : {std::pair{"2", "[5,6]"}, {"3", "[5,6,0]"}, {"-1", "[]"}}) {
        screen.Typed = {{"v.Numbers:Size", size}};
        screen.Draw(BoxFields(menu));
        CHECK(WriteFields(menu.Numbers) == left);
    }
    screen.Pressed = "v.Dish:-";
    screen.Draw(BoxFields(menu));
    CHECK_FALSE(menu.Dish);
    CHECK_FALSE(screen.Shown.contains("v.Dish.Price"));
}

TEST_CASE("no level of a collection has more rows than a bucket") {
    TestEngine engine;
    for (auto [entries, bucket, groups] :
         {std::array{30, 30, 0}, {31, 30, 2}, {100, 30, 4}, {1000, 30, 2}, {3, 0, 2}}) {
        CAPTURE(entries);
        std::vector<int> numbers(entries);
        Inspection screen;
        screen.Tool.options.listBucketSize = bucket;
        screen.Open({"v"});
        screen.Draw(BoxFields(numbers));
        CHECK(screen.Groups() == groups);
    }
    CHECK(GUIContainerTools::CutName("abcdefghijkl....mnopqrstuvwx") == "abcdefghijkl...mnopqrstuvwx");
}

TEST_CASE("a search waits for a pause in typing, and goes with its box") {
    TestEngine engine;
    OrderedMap<std::string, int> stock;
    for (const char* name : {"tea", "Tea", "toast", "1", "2", "3", "4", "5", "6", "7"}) stock[name] = 1;
    Inspection screen;
    screen.Open({"v"});
    auto entriesAfter = [&](double seconds, const char* typed = nullptr) {
        Clock::Instance().Step(seconds);
        if (typed) screen.Typed["v:Search: "] = typed;
        screen.Draw(BoxFields(stock));
        return screen.Shown.size() - 1;
    };
    CHECK(entriesAfter(0, "t") == 10);
    CHECK(entriesAfter(0.2, "te") == 10);
    CHECK(entriesAfter(0.4) == 10);
    CHECK(entriesAfter(0.2) == 1);
    CHECK(entriesAfter(0.1, "to") == 1);
    CHECK(entriesAfter(1.1, "t") == 2);  // the typing has gone on for a second
    screen.Tool.options.showSearchAtSize = 11;
    CHECK(entriesAfter(0) == 10);
    screen.Tool.options.showSearchAtSize = 10;
    CHECK(entriesAfter(0) == 10);
}
