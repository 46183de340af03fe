#include <fcntl.h>
#include <sys/file.h>

#include <cstdio>
#include <cstdlib>
#include <filesystem>
#include <fstream>
#include <stdexcept>

#include "app/core/CommandLine.h"
#include "debug/ClickThrough.h"
#include "debug/FigureSheets.h"
#include "debug/OpenAtHome.h"
#include "debug/StraightToLevel.h"
#include "debug/TemplateSheets.h"
#include "debug/cheats/DebugTools.h"
#include "engine/Engine.h"
#include "engine/data/Files.h"
#include "engine/draw/Screen.h"
#include "engine/scene/World.h"

namespace {
struct Choices {
    EngineOptions Engine{.Title = "Hotel by the Sea", .Icon = "Export/icon.png"};
    int Frames = 0;  // 0: until the player quits
    std::string Shot, Show, Sheets, Click, Open;
    int Level = 0;
    bool Help = false;
} s_choices;

const CommandOption s_options[] = {
    {"help", "", "lists these options", [](auto&) { s_choices.Help = true; }},
    {"headless", "", "opens no window and makes no sound", [](auto&) { s_choices.Engine.Headless = true; }},
    {"click", "NAMES", "clicks these buttons, one after another, as soon as each is there",
     [](auto& v) { s_choices.Click = v; }},
    {"open", "WINDOW", "opens a window by its path as soon as the game is at home",
     [](auto& v) { s_choices.Open = v; }},
    {"level", "ID", "goes straight into a level, such as 11001, and unlocks what that needs",
     [](auto& v) { s_choices.Level = std::atoi(v.c_str()); }},
    {"frames", "N", "ends after so many frames", [](auto& v) { s_choices.Frames = std::atoi(v.c_str()); }},
    {"shot", "FILE", "saves a picture of the last frame", [](auto& v) { s_choices.Shot = v; }},
    {"show", "TEMPLATE", "shows a window, cell, map or effect by its path", [](auto& v) { s_choices.Show = v; }},
    {"sheets", "DIR",
     "draws all templates and figures onto sheets there; DIR:words, only those with one of these in their path",
     [](auto& v) { s_choices.Sheets = v; }},
    {"speed", "X", "lets time pass so many times as fast",
     [](auto& v) { s_choices.Engine.Speed = std::atof(v.c_str()); }},
    {"save", "DIR", "keeps the player's data there", [](auto& v) { s_choices.Engine.PlayerFolder = v; }},
    {"content", "DIR", "takes the packed content from there", [](auto& v) { s_choices.Engine.ContentFolder = v; }},
    {"size", "WxH", "the window's size in pixels",
     [](auto& v) {
         Vec2& size = s_choices.Engine.ScreenSize;
         std::sscanf(v.c_str(), "%fx%f", &size.X, &size.Y);
     }},
};

// The user's data folder, as desktops agree on it.
std::string PlayerFolder() {
    const char* data = std::getenv("XDG_DATA_HOME");
    const char* home = std::getenv("HOME");
    return data && *data ? std::string(data) + "/hotel" : std::string(home ? home : ".") + "/.local/share/hotel";
}

// Two games with one save would each undo what the other has saved. The lock goes with the process.
void LockSave(const std::string& folder) {
    std::error_code error;
    std::filesystem::create_directories(folder, error);
    int file = open((folder + "/game.lock").c_str(), O_CREAT | O_RDWR | O_CLOEXEC, 0600);
    if (file < 0) throw std::runtime_error("nothing can be saved in " + folder);
    if (flock(file, LOCK_EX | LOCK_NB) != 0) throw std::runtime_error("it is open already, with the save in " + folder);
}

int Play() {
    EngineOptions& options = s_choices.Engine;
    if (!s_choices.Show.empty() && !s_choices.Shot.empty() && s_choices.Frames == 0) {
        options.Headless = true;
        s_choices.Frames = 30;  // long enough for what appears
    }
    if (options.PlayerFolder.empty()) options.PlayerFolder = PlayerFolder();
    if (options.ContentFolder.empty()) {
        options.ContentFolder = std::filesystem::canonical("/proc/self/exe").parent_path() / "content";
    }
    if (!std::filesystem::exists(options.ContentFolder + "/uiroot.xml")) {
        throw std::runtime_error("there is no packed content in " + options.ContentFolder);
    }
    bool isPlayed = !options.Headless && s_choices.Show.empty() && s_choices.Sheets.empty();
    if (isPlayed) LockSave(options.PlayerFolder);

    Engine engine(options);
    if (!s_choices.Sheets.empty()) {
        size_t colon = s_choices.Sheets.find(':');
        std::string words = colon == std::string::npos ? "" : s_choices.Sheets.substr(colon + 1);
        std::string folder = s_choices.Sheets.substr(0, colon);
        int sheets = DrawTemplateSheets(engine, folder, words) + DrawFigureSheets(engine, folder, words);
        std::printf("%d sheets\n", sheets);
        return 0;
    }
    // Tools look at the content as it was packed; the game keeps its own, the newest that it could get.
    if (s_choices.Show.empty()) Files::SetFolder(Folder::Downloads, options.PlayerFolder + "/DownLoad/android");
    World::AddScene("Show", [](Node& root) { ShowTemplate(root, s_choices.Show); });
    World::Instance().LoadScene(s_choices.Show.empty() ? "Start" : "Show");
    if (!s_choices.Click.empty()) ClickThroughButtons(s_choices.Click);
    if (!s_choices.Open.empty()) OpenAtHome(s_choices.Open);
    StartDebugTools();
    if (s_choices.Level != 0) StraightToLevel::AtStart(s_choices.Level);
    if (s_choices.Frames > 0) {
        for (int i = 0; i < s_choices.Frames && !engine.Over(); ++i) engine.Frame(options.Speed / 60);
        engine.Finish();
    } else {
        engine.Run();
    }
    if (s_choices.Shot.empty()) return 0;
    std::ofstream(s_choices.Shot, std::ios::binary) << Screen::Instance().Shot().EncodePng();
    return 0;
}

}  // namespace

int main(int count, char** arguments) {
    if (!CommandLine::Read(count, arguments)) return 2;
    if (s_choices.Help) {
        std::printf("Hotel by the Sea: a game.\n%s", CommandLine::Help().c_str());
        return 0;
    }
    try {
        return Play();
    } catch (const std::exception& fault) {
        std::fprintf(stderr, "The game can't start: %s.\n", fault.what());
        return 1;
    }
}
