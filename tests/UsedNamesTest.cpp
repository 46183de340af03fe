/*
 * Reads the project's sources and content as plain text and holds the names found there against
 * what exists: constants, texts, sounds, pictures, events. UsedNames and UsedConstants gather the
 * names, and the cases look each one up. They report with CHECK_MESSAGE, which doesn't stop at a
 * failure, so one run lists what is missing. The last case looks at the wording of the texts
 * instead.
 */
#include <filesystem>
#include <fstream>
#include <regex>

#include "TestEngine.h"
#include "TestFolder.h"
#include "engine/content/Content.h"
#include "engine/draw/Screen.h"
#include "player/analytics/ZovuzAD.h"
#include "ui/texts/LocalizationManager.h"

namespace fs = std::filesystem;

static std::string ReadText(const fs::path& file) {
    // A file that can't be opened reads as empty, without an error.
    std::ifstream source(file);
    return {std::istreambuf_iterator<char>(source), {}};
}

// All names with such a beginning that stand in code, templates and tables, with a file that each stands in.
static std::map<std::string, std::string> UsedNames(std::initializer_list<std::string> beginnings) {
    std::map<std::string, std::string> used;
    fs::path project = ProjectFolder();
    for (const char* folder : {"src", "content"}) {
        for (auto& entry : fs::recursive_directory_iterator(project / folder)) {
            std::string kind = entry.path().extension(), file = entry.path().filename();
            // A name that stands only in a header isn't collected.
            if (kind != ".cpp" && kind != ".xml" && kind != ".json") continue;
            std::string text = ReadText(entry.path());
            for (const std::string& beginning : beginnings) {
                for (size_t at = text.find(beginning); at != text.npos; at = text.find(beginning, at + 1)) {
                    // After a quote the beginning is part of the name, so only the quote is
                    // skipped: "UI_button_yes" gives UI_button_yes. After & the whole beginning
                    // goes: "&key.UI_button_yes" gives the same.
                    size_t from = at + (beginning[0] == '&' ? beginning.size() : 1), end = from;
                    // Stops at the end of the text too, where text[size()] is a zero character.
                    while (std::isalnum(static_cast<unsigned char>(text[end])) || text[end] == '_' ||
                           text[end] == '/') {
                        ++end;
                    }
                    // "icon_" ends in an underscore, and "icon_%d" stops at the percent sign
                    // instead of a quote, so names put together at run time are left out.
                    bool isWhole = end > from && text[end] == '"' && text[end - 1] != '_';  // else only its beginning
                    // A name found in several files keeps the one read last.
                    if (isWhole) used[text.substr(from, end - from)] = file;
                }
            }
        }
    }
    // With nothing collected the callers' loops would pass without a check.
    REQUIRE_FALSE(used.empty());
    return used;
}

// The constants of a namespace that the game or a test uses.
static std::set<std::string> UsedConstants(const std::string& scope) {
    std::set<std::string> used;
    auto isInWord = [](unsigned char letter) { return std::isalnum(letter) || letter == '_'; };
    for (const char* folder : {"src", "tests"}) {
        for (auto& entry : fs::recursive_directory_iterator(ProjectFolder() / folder)) {
            if (!entry.is_regular_file()) continue;
            std::string text = ReadText(entry.path());
            // With such a line every word of the file counts as a use, comments included; the
            // extra words do no harm, as the set is only asked for constants.
            bool mayBeBare = text.find("using namespace " + scope + ";") != text.npos;
            for (auto from = text.begin(); from != text.end();) {
                auto end = std::find_if_not(from, text.end(), isInWord);
                // Otherwise a word counts only right behind its scope, as in
                // EventEnum::SELECT_FISH_POOL_ITEM. A declaration inside the namespace has no
                // scope before it and so is no use of itself.
                if (mayBeBare || std::string_view(text.begin(), from).ends_with(scope + "::")) used.emplace(from, end);
                from = std::find_if(end, text.end(), isInWord);
            }
        }
    }
    return used;
}

static std::vector<std::string> ConstantsIn(const std::string& header) {
    std::vector<std::string> names;
    std::string text = ReadText(ProjectFolder() / "src" / header);
    std::regex constant("const char\\* (\\w+) =");
    for (std::sregex_iterator at(text.begin(), text.end(), constant), end; at != end; ++at) names.push_back((*at)[1]);
    // Fails when the pattern no longer fits the way the constants are written, which would
    // otherwise leave the callers nothing to check.
    REQUIRE(names.size() > 50);
    return names;
}

TEST_CASE("events and windows that nobody uses stand apart from those that somebody does") {
    struct {
        std::string Scope, Living, Unused;
    } cases[] = {{"EventEnum", "app/buses/EventEnum.h", "app/unused/UnusedEvents.h"},
                 {"UINameConst", "ui/window/UINameConst.h", "ui/unused/UnusedWindows.h"}};
    for (auto& [scope, living, unused] : cases) {
        auto used = UsedConstants(scope);
        for (auto& name : ConstantsIn(living)) CHECK_MESSAGE(used.contains(name), name << " belongs into " << unused);
        for (auto& name : ConstantsIn(unused)) CHECK_MESSAGE(!used.contains(name), name << " belongs into " << living);
    }
}

TEST_CASE("every text that the game names is there, and translated where it can be") {
    TestEngine engine;
    for (auto& [key, file] : UsedNames({"\"UI_", "\"ui_color_", "\"Tutorial_", "&key."})) {
        // A missing text shows by its key coming back unchanged.
        CHECK_MESSAGE(Localized(key) != key, key << ", named in " << file << ", has no text in content/texts");
    }
    LocalizationManager::Instance().SetCurrentLocale("de");
    CHECK(Localized("UI_button_yes") == "Ja");
    CHECK(LocalizationManager::Instance().GetLocalizedString("UI_button_yes", "fr") == "Yes");
}

TEST_CASE("every sound and music that the game names is there") {
    TestEngine engine;
    for (auto& [name, file] : UsedNames({"\"sfx_", "\"vo_", "\"YX_", "\"bgm_"})) {
        std::string folder = name.starts_with("bgm_") ? "Audios/BGM/" : "Audios/Sound/";
        CHECK_MESSAGE(Content::Instance().FindSound(folder + name), name << ", named in " << file << ", is missing");
    }
}

TEST_CASE("every icon and picture that the game names is drawn") {
    std::set<std::string> drawn;
    for (auto& entry : fs::recursive_directory_iterator(ProjectFolder() / "content/art")) {
        drawn.insert(entry.path().stem());
    }
    for (auto& [name, file] : UsedNames({"\"icon_", "\"pic_", "\"ui_home_icon_", "\"common_reward_"})) {
        CHECK_MESSAGE(drawn.contains(name), name << ", named in " << file << ", isn't drawn in content/art");
    }
}

TEST_CASE("every analytics event that the game names is in the schema") {
    TestEngine engine;
    for (auto& [name, file] : UsedNames({"\"GAME_EVENT_"})) {
        CHECK_MESSAGE(ZovuzAD::GameEventNumber(name), name << ", named in " << file << ", is no event");
    }
}

TEST_CASE("the player is told to click, and on a touch screen to tap") {
    TestEngine engine;
    auto read = [](const char* locale) {
        return LocalizationManager::Instance().GetLocalizedString("UI_button_tap_continue", locale);
    };
    CHECK(read("en") == "Click to continue");
    CHECK(read("de") == "Klicke, um fortzufahren");
    // Must fit the whole line, so the word has to end where the pattern does: "  en  Tap here" is
    // caught, "  en  Tape" isn't.
    const std::regex touchWords("  (en  (.* )?[Tt]ap(s|ped)?|de  (.* )?[Tt]ipp(en|st|e)?)([ ,.!:].*)?");
    for (auto& entry : fs::directory_iterator(ProjectFolder() / "content/texts")) {
        std::ifstream file(entry.path());
        for (std::string line; std::getline(file, line);) CHECK_MESSAGE(!std::regex_match(line, touchWords), line);
    }

    // Set only after the checks for a click, since the same key reads differently from here on.
    Screen::Instance().HasTouch = true;
    CHECK(read("en") == "Tap to continue");
    CHECK(read("de") == "Tippe, um fortzufahren");
}
