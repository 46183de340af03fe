#include "debug/DeveloperOptions.h"

#include <cstdio>

#include "app/core/CommandLine.h"
#include "debug/ClickThrough.h"
#include "debug/FigureSheets.h"
#include "debug/FirstLevel.h"
#include "debug/OpenAtHome.h"
#include "debug/StraightToLevel.h"
#include "debug/TemplateSheets.h"
#include "debug/cheats/DebugTools.h"
#include "engine/data/Text.h"
#include "engine/scene/World.h"

namespace DeveloperOptions {

static struct {
    std::string Show, Sheets, Click, Open;
    int Level = 0;
    bool PlaysFirstLevel = false;
} s_asked;

static const CommandOption s_options[] = {
    {"click", "NAMES", "clicks these buttons, one after another, as soon as each is there",
     [](auto& v) { s_asked.Click = v; }},
    {"open", "WINDOW", "opens a window by its path as soon as the game is at home", [](auto& v) { s_asked.Open = v; }},
    {"level", "ID", "goes straight into a level, such as 11001, and unlocks what that needs",
     [](auto& v) { s_asked.Level = ToNumber<int>(v).value(); }},
    {"first-level", "", "plays a new save's first level with the pointer, tells how it has ended, and quits",
     [](auto&) { s_asked.PlaysFirstLevel = true; }},
    {"show", "TEMPLATE", "shows a window, cell, map or effect by its path", [](auto& v) { s_asked.Show = v; }},
    {"sheets", "DIR",
     "draws all templates and figures onto sheets there; DIR:words, only those with one of these in their path",
     [](auto& v) { s_asked.Sheets = v; }},
};

bool LooksAtContent() { return !s_asked.Show.empty() || !s_asked.Sheets.empty(); }

bool DrawSheets(Engine& engine) {
    if (s_asked.Sheets.empty()) return false;
    size_t colon = s_asked.Sheets.find(':');
    std::string words = colon == std::string::npos ? "" : s_asked.Sheets.substr(colon + 1);
    for (char& letter : words) letter = char(std::tolower(static_cast<unsigned char>(letter)));  // as paths are packed
    std::string folder = s_asked.Sheets.substr(0, colon);
    int sheets = DrawTemplateSheets(engine, folder, words) + DrawFigureSheets(engine, folder, words);
    std::printf("%d sheets\n", sheets);
    return true;
}

void LoadFirstScene() {
    StartDebugTools();
    World::AddScene("Show", [](Node& root) { ShowTemplate(root, s_asked.Show); });
    World::Instance().LoadScene(s_asked.Show.empty() ? "Start" : "Show");
    if (!s_asked.Click.empty()) ClickThroughButtons(s_asked.Click);
    if (!s_asked.Open.empty()) OpenAtHome(s_asked.Open);
    if (s_asked.Level != 0) StraightToLevel::AtStart(s_asked.Level);
    if (s_asked.PlaysFirstLevel) PlayFirstLevel();
}

}  // namespace DeveloperOptions
