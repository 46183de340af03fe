/*
 * Follows a press of the back key through the device's list of callbacks, then through the
 * handlers that BackEventManager orders by priority, and tries the queue of popups. The handlers
 * write their names into one string, so that the order of the calls can be compared as text.
 */
#include "TestEngine.h"
#include "app/platform/Device.h"
#include "engine/ui/Pointer.h"
#include "ui/common/BackKey.h"

TEST_CASE("the back key reaches all who listen, in order, once for each press") {
    TestEngine engine;
    std::string heard;
    Action first = [&] { heard += "1"; }, second = [&] { heard += "2"; };
    auto& device = Ferrunkit::Device::Instance();
    for (auto& listener : {first, second, first}) device.AddBackButtonCallback(listener);
    // One of the two equal entries goes, and it is the later one: without the earlier one the text
    // would be "21".
    device.RemoveBackButtonCallback(first);
    Input::Instance().Tap(Key::Back);
    engine.Frames(3);
    CHECK(heard == "12");
}

TEST_CASE("handlers of the back key come by their priority until one has dealt with it") {
    BackEventManager manager;
    TestEngine engine;
    std::string heard;
    auto handler = [&](const char* name, bool isDone) {
        // The handler's answer tells whether it has dealt with the key; true keeps the later ones
        // from being asked.
        return Delegate<bool()>([&heard, name, isDone] { return heard += name, isDone; });
    };
    auto window = handler("window ", true);
    manager.Subscribe(handler("level ", true), 9, "level");
    manager.Subscribe(window, 5, "window");
    manager.Subscribe(window, 5, "again");
    manager.Subscribe(handler("bubble ", false), 1, "bubble");
    auto back = [&] {
        manager.Back();
        return std::exchange(heard, "");
    };
    // Lower numbers come first. The bubble at 1 answers false, the window at 5 answers true, so
    // neither its second subscription nor the level at 9 is reached.
    CHECK(back() == "bubble window ");
    manager.UnSubscribe("bubble");
    // Taken away by handler and priority, the window is gone under both of its names.
    manager.UnSubscribe(window, 5);
    CHECK(back() == "level ");
}

TEST_CASE("a popup waits until it may come") {
    struct Popup : PopUIMgr::IUIPop {
        void PopUI() override { ++Shown; }
        int Shown = 0;
    };
    TestEngine engine;
    PopUIMgr& popups = PopUIMgr::Instance();
    Popup early, late;
    auto gone = std::make_unique<Popup>();
    for (Popup* popup : {gone.get(), &early, &late}) popups.AddPop(popup);
    popups.SetPop(gone.get());
    // The popup is destroyed right after its pointer was handed over, and Pop must cope with that.
    gone.reset();
    popups.Pop();
    popups.SetPop(&late);
    CHECK(popups.Count() == 1);
    popups.Pop();
    popups.Pop();
    CHECK(early.Shown == 0);
    CHECK(late.Shown == 1);
}
