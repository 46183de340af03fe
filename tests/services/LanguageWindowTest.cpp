#include "GameWindows.h"
#include "TestFolder.h"
#include "meta/flights/EffectManager.h"
#include "save/StorageManager.h"
#include "save/records/StorageCommon.h"
#include "save/records/StorageHotel.h"
#include "ui/texts/LocalizationManager.h"
#include "ui/widgets/SimpleScenodePool.h"

namespace {

struct LanguageWindow : TestFolder, GameWindows {
    LanguageWindow() {
        StorageManager::Instance().Init({StorageRoot::Of<StorageCommon>(), StorageRoot::Of<StorageHotel>()});
    }
    StorageCommon& Common() { return *StorageManager::Instance().GetStorage<StorageCommon>(); }

    // The languages on offer, the chosen one in brackets.
    std::string Open() {
        Window = UIManager::Instance().OpenWindow("TarvikUI/Setting/ChooseLanguage");
        Frames(3);
        std::string rows;
        for (auto& row : Rows().Children()) {
            std::string name = row->Get<Label>("Text")->Text();
            rows += (rows.empty() ? "" : " ") + (row->Find("Image")->IsOn() ? '[' + name + ']' : name);
        }
        return rows;
    }
    Node& Rows() { return *Window->Host().Find("ChooseLanguage/Scroll View/Viewport/Content"); }
    void Press(Node& node) { node.Get<Button>()->Clicked(); }
    void Press(const char* button) {
        Press(*Window->Host().Find(std::string("ChooseLanguage/") + button));
        Frames(1);
    }
    Ref<UIWindow> Window;
};

}  // namespace

TEST_CASE("a language is chosen from a list and kept") {
    LanguageWindow game;
    game.Common().Locale = "vi";  // no longer on offer
    std::string rows = game.Open();
    CHECK(rows ==
          "[English] Français Deutsch Português Español Русский Italiano Nederlands Bahasa Indonesia ภาษาไทย 日本語 "
          "한국어 简体中文 繁體中文");
    CHECK(game.Common().Locale == "en");
    game.Press(game.Rows().Child(2));
    game.Press("CloseBtn");
    CHECK_FALSE(game.Window);
    CHECK(game.Common().Locale == "en");

    auto pool = EffectManager::Instance().MapPool = std::make_shared<SimpleScenodePool>(game.Root("pool"));
    Ref<Node> waiting;
    pool->CreateCache("UI/TarvikUI/Setting/Language", [&](Node& made) { waiting = made; }, 1);
    REQUIRE(waiting);
    game.Open();
    game.Press(game.Rows().Child(1));
    game.Press(game.Rows().Child(2));
    game.Press("OKtButton");
    CHECK_FALSE(game.Window);
    CHECK(game.Common().Locale == "de");
    CHECK_FALSE(waiting);  // it shows the old language
    CHECK(LocalizationManager::Instance().GetCurrentLocale() == "de");
    CHECK(game.Open().starts_with("English Français [Deutsch] Português"));
}
