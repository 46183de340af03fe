#include <SDL2/SDL_messagebox.h>
#include <fcntl.h>
#include <malloc.h>
#include <sys/file.h>

#include <cerrno>
#include <climits>
#include <cstdio>
#include <cstdlib>
#include <filesystem>
#include <fstream>
#include <stdexcept>

#include "app/core/CommandLine.h"
#include "app/core/DebugUtil.h"
#include "config/CheckTables.h"
#include "engine/Engine.h"
#include "engine/content/Template.h"
#include "engine/core/Log.h"
#include "engine/data/Files.h"
#include "engine/data/Preferences.h"
#include "engine/data/Text.h"
#include "engine/draw/Screen.h"
#include "engine/scene/World.h"

#ifdef DEBUG_TOOLS
#include "debug/DeveloperOptions.h"
#else
namespace DeveloperOptions {
static bool LooksAtContent() { return false; }
static bool DrawSheets(Engine&) { return false; }
static void LoadFirstScene() {
    Template::AddComponent("EnterAssetCheck", [](Node& node) { node.SetActive(false); });
    World::Instance().LoadScene("Start");
}
}  // namespace DeveloperOptions
#endif

namespace {
struct Choices {
    EngineOptions Engine{.Title = "Hotel by the Sea", .Icon = "Export/icon.png"};
    int Frames = 0;  // 0: until the player quits
    std::string Shot;
    bool Help = false, ChecksTables = false;
} s_choices;

template <class T>
T UpTo(T most, std::string_view text) {
    T number = ToNumber<T>(text).value();
    if (!(number > 0 && number <= most)) throw std::out_of_range("of no use");
    return number;
}

const CommandOption s_options[] = {
    {"help", "", "lists these options", [](auto&) { s_choices.Help = true; }},
    {"check-tables", "", "lists the faults of the shipped tables, and ends",
     [](auto&) { s_choices.ChecksTables = true; }},
    {"headless", "", "opens no window and makes no sound", [](auto&) { s_choices.Engine.Headless = true; }},
    {"frames", "N", "ends after so many frames", [](auto& v) { s_choices.Frames = UpTo(INT_MAX, v); }},
    {"shot", "FILE", "saves a picture of the last frame", [](auto& v) { s_choices.Shot = v; }},
    {"speed", "X", "lets time pass so many times as fast", [](auto& v) { s_choices.Engine.Speed = UpTo(1000.f, v); }},
    {"save", "DIR", "keeps the player's data there", [](auto& v) { s_choices.Engine.PlayerFolder = v; }},
    {"content", "DIR", "takes the packed content from there", [](auto& v) { s_choices.Engine.ContentFolder = v; }},
    {"size", "WxH", "the window's size in pixels",
     [](auto& v) {
         size_t x = v.find('x');
         if (x == v.npos) throw std::invalid_argument("no height");
         constexpr int largest = 16384;  // that graphics cards can draw
         s_choices.Engine.ScreenSize = {float(UpTo(largest, v.substr(0, x))), float(UpTo(largest, v.substr(x + 1)))};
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
    if (flock(file, LOCK_EX | LOCK_NB) == 0) return;
    if (errno == EWOULDBLOCK) throw std::runtime_error("it is open already, with the save in " + folder);
    Log::Warning("The disk of " + folder + " knows no locks: don't open the game twice.");
}

// Players are told only what goes wrong in the engine. A run without a window is a tool's: it has the game's faults
// too.
void KeepLogQuiet(bool isTool) {
    Ferrunkit::DebugUtil::LogEnable = isTool;
    Log::SetSink([](LogLevel level, std::string_view text) {
        if (level < LogLevel::Warning) return;
        std::fprintf(stderr, "%s: %.*s\n", level == LogLevel::Error ? "error" : "warning", int(text.size()),
                     text.data());
    });
}

int Play() {
    EngineOptions& options = s_choices.Engine;
    bool isGame = !DeveloperOptions::LooksAtContent();
    if (!isGame && !s_choices.Shot.empty() && s_choices.Frames == 0) {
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
    if (s_choices.ChecksTables) return CheckTables(options.ContentFolder);
    bool isPlayed = !options.Headless && isGame;
    if (isPlayed) LockSave(options.PlayerFolder);
    KeepLogQuiet(!isPlayed);

    Engine engine(options);
    Preferences::Instance();  // without the save there is no game
    if (DeveloperOptions::DrawSheets(engine)) return 0;
    // Tools look at the content as it was packed; the game keeps its own, the newest that it could get.
    if (isGame) Files::SetFolder(Folder::Downloads, options.PlayerFolder + "/DownLoad/android");
    DeveloperOptions::LoadFirstScene();
    if (s_choices.Frames > 0) {
        for (int i = 0; i < s_choices.Frames && !engine.Over(); ++i) engine.Frame(options.Speed / 60);
        engine.Finish();
    } else {
        engine.Run();
    }
    if (s_choices.Shot.empty()) return 0;
    std::ofstream shot(s_choices.Shot, std::ios::binary);
    shot << Screen::Instance().Shot().EncodePng();
    if (shot.flush()) return 0;
    std::fprintf(stderr, "The picture can't be saved as %s.\n", s_choices.Shot.c_str());
    return 1;
}

}  // namespace

int main(int count, char** arguments) {
    mallopt(M_MMAP_THRESHOLD, 256 << 10);  // what a picture took is given back once it is on the graphics card
    if (!CommandLine::Read(count, arguments)) return 2;
    if (s_choices.Help) {
        std::printf("Hotel by the Sea: a game.\n%s", CommandLine::Help().c_str());
        return 0;
    }
    try {
        return Play();
    } catch (const std::exception& fault) {
        std::string why = std::string("The game can't start: ") + fault.what() + '.';
        std::fprintf(stderr, "%s\n", why.c_str());
        const char* title = s_choices.Engine.Title.c_str();
        if (!s_choices.Engine.Headless) SDL_ShowSimpleMessageBox(SDL_MESSAGEBOX_ERROR, title, why.c_str(), nullptr);
        return 1;
    }
}
