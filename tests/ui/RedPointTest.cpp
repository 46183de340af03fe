#include "TestEngine.h"
#include "ui/redpoints/RedPointController.h"

using namespace Tamberlo;

TEST_CASE("badges light up all that stand above them and tell who has changed") {
    TestEngine engine;
    RedPointCenter& center = RedPointCenter::Instance();
    center.Init();
    Node& listener = engine.Root("listener");
    std::string told;
    EventDispatcher::Instance().AddEventListener(
        EventEnum::REDPOINT,
        {&listener, [&](const BaseEvent& event) {
             for (const char* key : {"menu", "menu.mailbox", "menu.mailbox.system", "menu.mailbox.friend"}) {
                 if (center.FindKey(key)->Index == event.Get<int>(0))
                     told += key + std::to_string(event.Get<int>(1)) + " ";
             }
         }});
    center.Set("menu.mailbox.system", 2);
    engine.Frames(3);
    told.clear();
    center.Set("menu.mailbox.friend", 3);
    CHECK(center.Get("menu") == 5);
    engine.Frames(3);
    CHECK(told == "menu.mailbox5 menu5 menu.mailbox.friend3 ");

    told.clear();
    center.Set("menu.mailbox.friend", 3);  // no change
    center.Set("menu", 1);                 // has badges below it
    center.Set("nowhere", 1);
    engine.Frames(3);
    CHECK(told == "");
    CHECK(center.Get("menu") == 5);
    center.FindKey("menu")->IsSumValue = false;
    center.Set("menu.mailbox.friend", 4);
    CHECK(center.Get("menu") == 1);
}

TEST_CASE("a badge shows while there is something new, also when its cell is used again") {
    TestEngine engine;
    RedPointCenter& center = RedPointCenter::Instance();
    center.Init();
    center.Set("store", 7);
    Node& button = engine.Root("button", true);
    Node& badge = button.AddChild("RedPoint");
    Label& number = badge.AddChild("Text").Add<Label>();
    badge.Add<RedPointController>().SetData("store", number);
    Node& cell = button.AddChild("Cell");
    RedPointComponent& again = cell.Add<RedPointComponent>();
    again.SetData("Growth");
    engine.Frames(2);
    CHECK(badge.IsOn());
    CHECK(number.Text() == "7");
    CHECK_FALSE(cell.IsOn());
    again.SetData("store");
    CHECK(cell.IsOn());
    center.Set("store", 0);
    engine.Frames(3);
    CHECK_FALSE(badge.IsOn());
    CHECK_FALSE(cell.IsOn());
    center.Set("store");
    engine.Frames(3);
    CHECK(badge.IsOn());
}
