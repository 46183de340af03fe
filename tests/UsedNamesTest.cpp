#include <filesystem>
#include <fstream>

#include "TestEngine.h"
#include "TestFolder.h"
#include "engine/content/Content.h"
#include "player/analytics/ZovuzAD.h"
#include "ui/texts/LocalizationManager.h"

namespace fs = std::filesystem;

// All names with such a beginning that stand in code, templates and tables, with a file that each stands in.
static std::map<std::string, std::string> UsedNames(std::initializer_list<std::string> beginnings) {
    std::map<std::string, std::string> used;
    fs::path project = ProjectFolder();
    for (const char* folder : {"src", "content"}) {
        for (auto& entry : fs::recursive_directory_iterator(project / folder)) {
            std::string kind = entry.path().extension(), file = entry.path().filename();
            if (kind != ".cpp" && kind != ".xml" && kind != ".json") continue;
            std::ifstream source(entry.path());
            std::string text((std::istreambuf_iterator<char>(source)), {});
            for (const std::string& beginning : beginnings) {
                for (size_t at = text.find(beginning); at != text.npos; at = text.find(beginning, at + 1)) {
                    size_t from = at + (beginning[0] == '&' ? beginning.size() : 1), end = from;
                    while (std::isalnum(static_cast<unsigned char>(text[end])) || text[end] == '_' ||
                           text[end] == '/') {
                        ++end;
                    }
                    bool isWhole = end > from && text[end] == '"' && text[end - 1] != '_';  // else only its beginning
                    if (isWhole) used[text.substr(from, end - from)] = file;
                }
            }
        }
    }
    REQUIRE_FALSE(used.empty());
    return used;
}

TEST_CASE("every text that the game names is there, and translated where it can be") {
    TestEngine engine;
    for (auto& [key, file] : UsedNames({"\"UI_", "\"ui_color_", "\"Tutorial_", "&key."})) {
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
