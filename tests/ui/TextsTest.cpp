#include <stdlib.h>

#include "TestEngine.h"
#include "TestFolder.h"
#include "TestRemoteConfig.h"
#include "TestTexts.h"
#include "config/ConfigText.h"
#include "config/core/HotelConfigManager.h"
#include "engine/content/Template.h"
#include "engine/ui/Graphic.h"
#include "save/StorageManager.h"
#include "save/records/StorageCommon.h"
#include "ui/texts/LanguageModel.h"
#include "ui/texts/LocaleConfigManager.h"
#include "ui/texts/LocalizationManager.h"
#include "ui/texts/LocalizeGlyphraPanelo.h"

namespace {

struct TextsGame : TestEngine {
    TextsGame() {
        Tables["configs/localeconfig/locale_en"] = R"([
            {"Key":"greeting","Value":"Hello"}, {"Key":"rooms","Value":"{0:N0} rooms"}, {"Key":"twice","Value":"{0}, %s"},
            {"Key":"names","Value":"%s and %S of %s"}, {"Key":"share","Value":"%%s of 100%"}, {"Key":"odd","Value":"{ %s"},
            {"Key":"sign","Value":"%{greeting}! %{greeting}, %{nobody}"}, {"Key":"mirror","Value":"<%{glass}>"},
            {"Key":"glass","Value":"[%{mirror}]"}, {"Key":"nothing","Value":""}, {"Key":"again","Value":"old"},
            {"key":"again","value":"new"}])";
        Tables["configs/localeconfig/locale_de"] = R"([{"Key":"greeting","Value":"Hallo"}])";
        Tables["export/configs/localeconfig/locale_loading_en"] =
            R"([{"Key":"wait","Value":"Wait"}, {"Key":"nothing","Value":"early"}])";
    }
    TestTexts Tables;
};

}  // namespace

TEST_CASE("a text is found by its key and filled with values") {
    TextsGame game;
    struct {
        const char* Key;
        std::vector<FormatArg> Values;
        const char* Text;
    } cases[] = {
        {"greeting", {}, "Hello"},
        {" \u3000&key.greeting\n", {}, "Hello"},
        {"&key", {}, ""},
        {"&key_wait", {}, "Wait"},  // whatever the fifth character is
        {"again", {}, "new"},
        {"nothing", {}, ""},  // the main table holds it
        {"&key.no such text", {}, "no such text"},
        {"sign", {}, "Hello! Hello, nobody"},
        {"mirror", {}, "<[mirror]>"},
        {"rooms", {1200}, "1,200 rooms"},
        {"names", {"Ann", nullptr}, "Ann and  of %s"},
        {"share", {"x"}, "%%s of 100%"},
        {"odd", {"one"}, "{ one"},
        {"twice", {"100%s {0}"}, "100%s {0}, 100%s {0}"},  // what a player is called is no place for a value
        {"{0} guests", {5}, "{0} guests"},                 // nor is a finished text
        {"&key.{0} guests", {5}, "5 guests"},
    };
    for (auto& [key, values, text] : cases) {
        CAPTURE(key);
        CHECK(LocalizationManager::Instance().GetLocalizedStringWithFormats(key, values) == text);
    }
    CHECK(LocalizationManager::Instance().GetLocalizedString("greeting", "de") == "Hallo");
}

TEST_CASE("texts from outside go first, unless they can't be read") {
    TextsGame game;
    Log::SetSink([](LogLevel, std::string_view) {});
    TestRemoteConfig remote;
    remote["locale_fr"] = "<html>";
    remote["locale_en"] = R"([{"Key":"greeting","Value":"Hi"}])";
    game.Tables["configs/localeconfig/locale_fr"] = R"([{"Key":"greeting","Value":"Bonjour"}])";
    CHECK(Localized("greeting") == "Hi");
    CHECK(LocalizationManager::Instance().GetLocalizedString("greeting", "fr") == "Bonjour");

    Rows<AddedI18nConfig> added;
    REQUIRE(ReadFields(R"([{"Key":"greeting","En":"Welcome","Fr":""}])", added));
    LocaleConfigManager::Instance().AddedI18nConfigs(added);
    CHECK(Localized("greeting") == "Welcome");
    CHECK(LocalizationManager::Instance().GetLocalizedString("greeting", "fr") == "Bonjour");
    CHECK(added[0]->GetI18nString("pl") == "Welcome");
}

TEST_CASE("the game speaks the stored language, else that of the device") {
    struct {
        const char *Stored, *Device, *Spoken;
        bool OffersMore = false;  // a table with further languages is loaded
    } cases[] = {
        {"en", "de_DE.UTF-8", "en"},       {"", "de_DE.UTF-8", "de"},       {"fr", "de_AT.UTF-8", "de"},
        {"", "fr_FR.UTF-8", "en"},         {"jp", "ja_JP.UTF-8", "en"},     {"fr", "de_DE.UTF-8", "fr", true},
        {"", "ja_JP.UTF-8", "jp", true},   {"", "it_IT", "it", true},       {"", "zh_TW.UTF-8", "zht", true},
        {"vi", "zh_CN.UTF-8", "zh", true}, {"", "pl_PL.UTF-8", "en", true},
    };
    unsetenv("LANGUAGE");
    for (auto& [stored, device, spoken, offersMore] : cases) {
        CAPTURE(device);
        setenv("LANG", device, 1);
        TestFolder folder;
        TestEngine engine;
        StorageManager::Instance().Init({StorageRoot::Of<StorageCommon>()});
        auto& common = *StorageManager::Instance().GetStorage<StorageCommon>();
        common.Locale = stored;
        if (offersMore) {
            Row<HotelGlobalConfig> global(HotelGlobalConfig{});
            global->Language = {"en", "de", "fr", "it", "jp", "zh", "zht"};
            HotelConfigManager::Instance().HotelGlobalConfig = global;
        }
        LocalizationManager::Instance().MatchLanguage();
        CHECK(LocalizationManager::Instance().GetCurrentLocale() == spoken);
        CHECK(common.Locale == spoken);
        CHECK_FALSE(LocalizationManager::Instance().SetCurrentLocale("vi"));
        CHECK_FALSE(LocalizationManager::Instance().SetCurrentLocale(spoken));
    }
    unsetenv("LANG");
}

TEST_CASE("a label reads its text anew when it comes back in another language") {
    TextsGame game;
    game.Tables["configs/localeconfig/locale_en"] = R"([{"Key":"UI_hello","Value":"Hello"}])";
    game.Tables["configs/localeconfig/locale_de"] = R"([{"Key":"UI_hello","Value":"Hallo"}])";
    auto window = Template::Parse(R"(<Window><Title text="UI_hello"/><Count text="5 of 7"/></Window>)", "window");
    Node& node = window->MakeIn(game.Root("Canvas", true));
    auto label = node.Get<Label>("Title");
    auto showAgain = [&] {
        node.SetActive(false);
        node.SetActive(true);
        game.Frames(1);
        return label->Text();
    };
    CHECK(label->Text() == "Hello");
    CHECK(node.Get<Label>("Count")->Text() == "5 of 7");
    label->SetText("Good day");
    CHECK(showAgain() == "Good day");

    LocalizationManager::Instance().SetCurrentLocale("de");
    game.Frames(1);
    CHECK(label->Text() == "Good day");
    CHECK(node.CopyTo(game.Root("Other", true)).Get<Label>("Title")->Text() == "Hallo");
    CHECK(showAgain() == "Hallo");
    label->SetText("Guten Tag");
    CHECK(showAgain() == "Guten Tag");
    SetTerm(*label, "");
    CHECK(label->Text() == "Guten Tag");
}
