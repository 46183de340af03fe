/*
 * Checks which languages are offered and how the player picks one. The first test compares the
 * offered languages with the text files of the project; the second works the window by its rows
 * and buttons and then looks at the saved locale, the current locale and a pooled node. Pressing a
 * row merely marks it, and the choice takes effect with the OK button.
 */
#include <regex>

#include "GameWindows.h"
#include "TestFolder.h"
#include "TestGame.h"
#include "player/flights/EffectManager.h"
#include "save/StorageManager.h"
#include "save/records/StorageCommon.h"
#include "save/records/StorageHotel.h"
#include "ui/nodes/SimpleScenodePool.h"
#include "ui/texts/LocalizationManager.h"

namespace {

struct LanguageWindow : TestFolder, GameWindows {
    LanguageWindow() {
        // The window keeps the chosen language in StorageCommon, so the records must exist before
        // Common() or Open() is called.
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
    // Unlike the press on a node, this one also runs a frame, so that the window can act on the
    // button.
    void Press(const char* button) {
        Press(*Window->Host().Find(std::string("ChooseLanguage/") + button));
        Frames(1);
    }
    Ref<UIWindow> Window;
};

// The keys of content/texts whose English has a word in it, and that have no line in this language.
std::string KeysLacking(const std::string& language) {
    // Placeholders, tags and the escapes \n and \s are cut out before a word of two letters is
    // looked for. "{0}/{1}" leaves "/" and needs no translation, while "Buy {0}" leaves "Buy " and
    // does.
    static const std::regex noWords(R"(%?\{[^}]*\}|<[^>]*>|\\[ns])"), word("[A-Za-z]{2}");
    std::set<std::string> lacking;
    for (auto& file : std::filesystem::directory_iterator(ProjectFolder() / "content/texts")) {
        if (file.path().extension() != ".txt") continue;
        std::ifstream lines(file.path());
        for (std::string line, key; std::getline(lines, line);) {
            // A line without indentation starts a new key; the indented lines below it belong to
            // that key.
            if (!line.starts_with(' ')) key = line;
            bool isEnglish = line.starts_with("  en ");
            // "  en " has five characters, so the text starts at 5. The English line must stand
            // before the other languages of its key, as an erase that comes first would be undone
            // by this insert.
            if (isEnglish && std::regex_search(std::regex_replace(line.substr(5), noWords, ""), word))
                lacking.insert(key);
            if (line.starts_with("  " + language + " ")) lacking.erase(key);
        }
    }
    std::string keys;
    for (auto& key : lacking) keys += key + " ";
    return keys;
}

std::vector<std::string> OfferedLanguages() {
    auto offered = LocalizationManager::Instance().SupportedLocale();
    return {offered.begin(), offered.end()};
}

}  // namespace

TEST_CASE("only languages that have all texts are offered, the same before and after the tables are loaded") {
    std::vector<std::string> early;
    {
        // Lives in its own scope, so that this engine is gone before the game starts and loads its
        // tables.
        TestEngine beforeLoading;
        early = OfferedLanguages();
    }
    TestGame game;
    CHECK(OfferedLanguages() == early);
    for (auto& language : OfferedLanguages()) {
        CAPTURE(language);
        CHECK(KeysLacking(language) == "");
    }
    // Shows that the search does find gaps; without it the loop above would also pass if no text
    // had been read.
    CHECK(KeysLacking("fr") != "");
}

TEST_CASE("a language is chosen from a list and kept") {
    LanguageWindow game;
    game.Common().Locale = "fr";  // no longer on offer
    std::string rows = game.Open();
    CHECK(rows == "[English] Deutsch");
    // Opening the window is enough to replace a language that isn't offered.
    CHECK(game.Common().Locale == "en");
    game.Press(game.Rows().Child(1));
    game.Press("CloseBtn");
    CHECK_FALSE(game.Window);
    // Deutsch was marked, but CloseBtn drops the mark.
    CHECK(game.Common().Locale == "en");

    auto pool = EffectManager::Instance().MapPool = std::make_shared<SimpleScenodePool>(game.Root("pool"));
    Ref<Node> waiting;
    // Puts a ready-made row into the pool, to see whether changing the language removes it.
    pool->CreateCache("UI/TarvikUI/Setting/Language", [&](Node& made) { waiting = made; }, 1);
    REQUIRE(waiting);
    game.Open();
    // Two rows are pressed in turn, and the last one counts.
    game.Press(game.Rows().Child(0));
    game.Press(game.Rows().Child(1));
    game.Press("OKtButton");
    CHECK_FALSE(game.Window);
    CHECK(game.Common().Locale == "de");
    CHECK_FALSE(waiting);  // it shows the old language
    CHECK(LocalizationManager::Instance().GetCurrentLocale() == "de");
    CHECK(game.Open() == "English [Deutsch]");
}
