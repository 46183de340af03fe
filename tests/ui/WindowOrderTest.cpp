#include "TestGame.h"
#include "services/store/window/UIStore.h"
#include "ui/window/UINameConst.h"

TEST_CASE("a popup that outlasts the arrival at home doesn't cover those that follow it") {
    TestGame game;
    auto orderOf = [](const Ref<UIWindow>& window) { return window->Host().Get<Canvas>()->Order(); };
    Store::UIStore::Open();
    const int store = orderOf(game.Window(Store::UIStore::Path));
    UIManager::Instance().ClearCanvasOrder();
    CHECK(orderOf(UIManager::Instance().OpenWindow(UINameConst::Settings)) > store);
}
