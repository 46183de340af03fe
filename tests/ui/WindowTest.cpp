#include "TestEngine.h"
#include "engine/content/Content.h"
#include "engine/content/Template.h"
#include "engine/core/Log.h"
#include "ui/tasks/TaskSystem.h"
#include "ui/window/PointerListeners.h"
#include "ui/window/UIManager.h"

namespace {
std::string s_story;

// Tells of its opening, closing and coming back by its name.
class TellingWindow : public UIWindowController {
public:
    using UIWindow::AddEvent;
    int Clicks = 0;
    std::string TakesAlong;  // another window, when it closes

protected:
    void Tell(const char* what) { s_story += (s_story.empty() ? "" : " ") + Host().Name + what; }
    void PrivateAwake() override {
        if (Host().Find("Button")) BindClick("Button", {this, [this](Node&) { ++Clicks; }});
    }
    void OnOpenWindow(const Args& args) override { Tell(args.Get<bool>(0) ? "+" : "*"); }
    void OnCloseWindow(bool destroy) override {
        Tell(destroy ? "-" : ".");
        if (!TakesAlong.empty()) UIManager::Instance().CloseWindow(TakesAlong);
    }
    void OnReloadWindow() override { Tell("^"); }
};
class TwoController : public TellingWindow {};
WINDOW_CLASS(TwoController)

// An interface whose templates are a root, a button and a canvas, whatever their names.
struct Desk : TestEngine {
    Desk() {
        Content::Instance().AddSource([](const std::string& path, std::string& bytes) {
            if (path == "styles.xml") return bytes = "<styles/>", true;
            if (!path.starts_with("ui/") || path.find("none") != path.npos) return false;
            std::string name = path.substr(path.rfind('/') + 1);
            name = name.substr(0, name.find('.'));
            bytes = "<" + name + " fill='0' canvas='5'><Button size='100 50' color='#ffffff'/></" + name + ">";
            return true;
        });
        auto root = Template::Parse(
            "<UIRoot world='' add='UIRoot'><Camera camera='1'/>"
            "<MapCanvas world='no' screen='1334 750'><MapRoot/></MapCanvas>"
            "<Canvas world='no' screen='1334 750'><Root fill='0'/><UILoading/>"
            "<Shield color='#ffffff' active='no'/></Canvas></UIRoot>",
            "UIRoot");
        root->MakeIn(World::Instance().StayingRoot());
        Frames(1);
        s_story.clear();
    }
    // "n:A" opens A as a normal window, "p:" as a popup, "f:" as a fixed one; "x:" destroys, "h:" hides it.
    void Do(const std::string& steps) {
        UIManager& windows = UIManager::Instance();
        for (size_t i = 0; i < steps.size(); i += 4) {
            std::string path = "t/" + steps.substr(i + 2, 1);
            char what = steps[i];
            if (what == 'x' || what == 'h') {
                windows.CloseWindow(path, what == 'x');
            } else {
                windows.OpenWindow<TellingWindow>(path, what == 'n'   ? UIWindowType::Normal
                                                        : what == 'p' ? UIWindowType::PopupTip
                                                                      : UIWindowType::Fixed);
            }
        }
    }
};
}  // namespace

TEST_CASE("windows stack, replace each other and come back") {
    struct {
        const char *Before, *Steps, *Story;
    } cases[] = {
        {"n:a", "n:a", "a*"},                // the top one again: only its open
        {"n:a p:b", "n:c", "b- a^ c*"},      // a normal one replaces the top; the one below stays
        {"n:a p:b p:c", "n:a", "c- b- a*"},  // all above a reopened one go
        {"n:a p:b p:c", "h:b", "b. c^"},     // from the middle: the top one hears of it
        {"n:a p:b", "x:b", "b- a^"},
        {"n:a f:b", "x:b", "b-"},  // beside the stack
        {"p:a", "n:b", "a- b*"},
        {"n:a p:b h:b", "p:b", "b*"},
        {"n:a", "x:z", ""},
    };
    for (auto& [before, steps, story] : cases) {
        CAPTURE(before);
        CAPTURE(steps);
        Desk desk;
        desk.Do(before);
        s_story.clear();
        desk.Do(steps);
        CHECK(s_story == story);
        desk.Frames(2);
    }
}

TEST_CASE("a window comes back even when the one above takes it along") {
    Desk desk;
    desk.Do("n:a p:b");
    UIManager::Instance().GetUIWindow<TellingWindow>("t/b")->TakesAlong = "t/a";
    s_story.clear();
    desk.Do("n:a");
    CHECK(s_story == "b- a. a*");
    CHECK(UIManager::Instance().IsWindowOpen("t/a"));
}

TEST_CASE("a window knows whether it is seen, holds home's popups back while it is, and leaves no listener") {
    Desk desk;
    UIManager& windows = UIManager::Instance();
    int holders = TaskSystem::Model::Instance().Holders();
    auto window = windows.OpenWindow<TellingWindow>("t/a");
    int heard = 0;
    window->AddEvent("TEST", {window.Get(), [&](const BaseEvent&) { ++heard; }});
    CHECK(windows.IsWindowOpen("t/a"));
    CHECK(TaskSystem::Model::Instance().Holders() == holders + 1);
    windows.CloseWindow("t/a");
    CHECK_FALSE(windows.IsWindowOpen("t/a"));
    CHECK(windows.GetUIWindow<TellingWindow>("t/a") == window);
    CHECK(TaskSystem::Model::Instance().Holders() == holders);
    EventDispatcher::Instance().DispatchEventImmediately({"TEST"});
    CHECK(heard == 1);

    window->Host().Destroy();  // past the manager
    desk.Frames(1);
    CHECK_FALSE(EventDispatcher::Instance().DispatchEvent({"TEST"}));
    CHECK_FALSE(windows.GetUIWindow<TellingWindow>("t/a"));
    CHECK(windows.OpenWindow<TellingWindow>("t/a"));

    windows.OpenWindow<TellingWindow>("t/b", UIWindowType::Fixed);
    s_story.clear();
    CommonEvent::DispatchEventImmediately(EventEnum::OnResetUI);  // a story is about to be told
    CHECK(s_story == "a-");
    windows.ClearAllWindows();
    desk.Frames(1);
    CHECK(UIRoot::Instance().mRoot->ChildCount() == 1);  // the relay
}

TEST_CASE("windows are found by their template's name and drawn in bands by type") {
    Desk desk;
    UIManager& windows = UIManager::Instance();
    std::string errors;
    Log::SetSink([&](LogLevel level, std::string_view text) {
        if (level == LogLevel::Error) errors += text;
    });
    auto two = windows.OpenWindow("t/Two", UIWindowType::Normal);
    CHECK(dynamic_cast<TwoController*>(two.Get()));
    CHECK(errors == "");
    CHECK_FALSE(windows.OpenWindow("t/Unknown"));
    CHECK(errors.find("UnknownCant find UIWindow") != errors.npos);
    CHECK_FALSE(windows.OpenWindow("t/none"));
    CHECK(UIRoot::Instance().mRoot->ChildCount() == 2);  // nothing is left behind

    auto order = [](auto window) { return window->Host().template Get<Canvas>()->Order(); };
    CHECK(order(two) == 1020 + 5);
    CHECK(order(windows.OpenWindow<TellingWindow>("t/a", UIWindowType::Fixed)) == 1040 + 5);
    CHECK(order(windows.OpenWindow<TellingWindow>("t/b", UIWindowType::PopupTip)) == 3020 + 5);
    CHECK(order(windows.OpenWindow<TellingWindow>("t/c", UIWindowType::SystemPopupTip)) == 11020 + 5);
    CHECK(order(windows.OpenWindowCtrlLayer<TellingWindow>("t/d", UIWindowLayer::Tips)) == 1500 + 5);
    CHECK(order(windows.OpenWindow<TellingWindow>("t/e", UIWindowType::PopupTip)) == 3040 + 5);
    Log::SetSink(nullptr);
}

TEST_CASE("clicks reach the button on top, the mask silences all, the relay hears what is left") {
    Desk desk;
    UIManager& windows = UIManager::Instance();
    auto click = [&](Vec2 at) {
        Input::Instance().Press(at);
        Input::Instance().Release();
        desk.Frames(3);
    };
    int relayed = 0;
    Node& listener = desk.Root("listener");
    EventDispatcher::Instance().AddEventListener(
        EventEnum::UIClickEvent,
        {&listener, [&](const BaseEvent& event) { relayed += event.Get<PointerEvent>().Position.X > 0; }});
    auto window = windows.OpenWindow<TellingWindow>("t/a");
    desk.Frames(1);
    click({667, 375});
    CHECK(window->Clicks == 1);
    click({50, 50});
    CHECK(relayed == 1);

    UIMask::Enable(true);
    UIMask::Enable(true);
    UIMask::Enable(false);
    CHECK(UIMask::MaskCount() == 1);
    CHECK(windows.IsWindowOpen("HotelUI/UIMask"));
    UIMask::Enable(false);
    UIMask::Enable(false);
    CHECK(UIMask::MaskCount() == 0);
    CHECK_FALSE(windows.IsWindowOpen("HotelUI/UIMask"));

    UIRoot::Instance().EnableTouch(false);
    click({667, 375});
    CHECK(window->Clicks == 1);
    UIRoot::Instance().EnableTouch(true);
    window->EnableMask(true);
    click({667, 375});
    CHECK(window->Clicks == 1);
    window->EnableMask(false);
    click({667, 375});
    CHECK(window->Clicks == 2);
}
