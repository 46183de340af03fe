/*
 * Draws the developer's console anew each frame from the options, the log and the platform's data.
 * DebugConsole watches the key and adds ConsoleWindows once, when the console is shown or
 * something is pinned; from then on OnGUI chooses between the full window and the pinned options.
 * A pressed command is only noted during drawing and is run after the windows are closed. Pins
 * live in the preferences as text and are read afresh, so both views agree.
 */
#include "debug/console/DebugConsole.h"

#include <imgui/imgui.h>
#include <imgui/imgui_stdlib.h>

#include "app/platform/PlatformBridge.h"
#include "debug/cheats/DevelopersLog.h"
#include "debug/console/DebugConsoleOptions.h"
#include "debug/console/ImGuiLayer.h"
#include "debug/console/ProfilerSystem.h"
#include "engine/data/Preferences.h"
#include "engine/draw/Screen.h"
#include "engine/scene/Clock.h"
#include "engine/scene/World.h"
#include "ui/cheats/Cheat.h"

namespace {

std::string StoredPins() { return Preferences::Instance().GetText(DebugConsoleOptions::PinsKey); }
// The line breaks on both sides make a search match whole names only: "10Star" isn't found within
// a pinned "+10Star".
std::string PinOf(const ConsoleOption& option) { return "\n" + option.DisplayName + "\n"; }

void SetPinned(const ConsoleOption& option, bool isPinned) {
    std::string pins = StoredPins(), pin = PinOf(option);
    // The old entry goes first, so pinning twice can't store a name twice.
    if (size_t place = pins.find(pin); place != pins.npos) pins.erase(place, pin.size());
    Preferences::Instance().SetText(DebugConsoleOptions::PinsKey, isPinned ? pins + pin : pins);
}

std::string InBothLanguages(const std::string& name, const std::string& english) {
    // With one part empty the sum is just the other, without the gap.
    return english.empty() || name.empty() ? english + name : english + "   " + name;
}

class ConsoleWindows : public ImGuiWindows {
    void OnCreate() override {
        for (const ConsoleCategory& category : DebugConsoleOptions::Instance().Categories) {
            // Only display names are gathered: the layer's font has the Latin letters of the
            // English titles anyway.
            _letters += category.Name;
            for (const ConsoleOption& option : category.Options) _letters += option.DisplayName;
        }
        _profiler.Enable = true;
    }

    std::string Letters() const override { return _letters; }

    void OnGUI() override {
        _profiler.Update(Clock::Instance().RealDelta());
        if (DebugConsole::Instance().IsShown) {
            DrawConsole();
        } else if (!StoredPins().empty()) {
            DrawPins();
        }
        // The choice is cleared before the command runs, so one that throws isn't run again in the
        // next frame.
        if (_chosen) Run(*std::exchange(_chosen, nullptr));
    }

    static void Run(const ConsoleOption& option) {
        if (option.Afterwards == ConsoleOption::Hides) DebugConsole::Instance().IsShown = false;
        try {
            // The effect is surely a Command here: DrawOption notes an option only after ruling
            // out the other four kinds.
            std::get<ConsoleOption::Command>(option.Effect)();
        } catch (const CheatRefused& refusal) {
            CheatMessage(refusal.what(), refusal.Title);
        }
    }

    void DrawConsole() {
        ImVec2 screen = ImGui::GetIO().DisplaySize;
        // The pivot {1, 0} places the top right corner, 12 pixels from the edges. The layer stores
        // no ini file, so this holds at first use in each run, and a moved window stays put until
        // the game ends.
        ImGui::SetNextWindowPos({screen.x - 12, 12}, ImGuiCond_FirstUseEver, {1, 0});
        ImGui::SetNextWindowSize({660, screen.y - 24}, ImGuiCond_FirstUseEver);
        if (ImGui::Begin("Console (F1)", &DebugConsole::Instance().IsShown) && ImGui::BeginTabBar("pages")) {
            DrawPage("Options", &ConsoleWindows::DrawOptions);
            DrawPage("Log", &ConsoleWindows::DrawLog);
            DrawPage("System", &ConsoleWindows::DrawSystem);
            ImGui::EndTabBar();
        }
        // Dear ImGui wants End after each Begin, even one that returned false, but EndTabBar only
        // after a BeginTabBar that returned true.
        ImGui::End();
    }

    void DrawPage(const char* name, void (ConsoleWindows::*draw)()) {
        if (!ImGui::BeginTabItem(name)) return;
        if (ImGui::BeginChild("page")) (this->*draw)();
        ImGui::EndChild();
        ImGui::EndTabItem();
    }

    void DrawPins() {
        ImGui::SetNextWindowPos({ImGui::GetIO().DisplaySize.x - 12, 100}, ImGuiCond_FirstUseEver, {1, 0});
        if (ImGui::Begin("Pinned", nullptr, ImGuiWindowFlags_AlwaysAutoResize)) {
            std::string pins = StoredPins();
            // Going by the options keeps the console's order, and a pin whose option no longer
            // exists draws nothing.
            for (const ConsoleCategory& category : DebugConsoleOptions::Instance().Categories) {
                for (const ConsoleOption& option : category.Options) {
                    if (pins.find(PinOf(option)) != pins.npos) DrawOption(option);
                }
            }
        }
        ImGui::End();
    }

    void DrawOptions() {
        for (const ConsoleCategory& category : DebugConsoleOptions::Instance().Categories) {
            std::string title = InBothLanguages(category.Name, category.English);
            if (!ImGui::CollapsingHeader(title.c_str(), ImGuiTreeNodeFlags_DefaultOpen)) continue;
            for (const ConsoleOption& option : category.Options) {
                DrawPinBox(option);
                DrawOption(option);
            }
        }
    }

    static void DrawPinBox(const ConsoleOption& option) {
        bool isPinned = StoredPins().find(PinOf(option)) != std::string::npos;
        // The text after "##" isn't shown and only gives the button an ID apart from the option's
        // own widget.
        if (ImGui::RadioButton(("##pin" + option.DisplayName).c_str(), isPinned)) SetPinned(option, !isPinned);
        if (ImGui::IsItemHovered()) ImGui::SetTooltip("Pin it to the screen");
        ImGui::SameLine();
    }

    void DrawOption(const ConsoleOption& option) {
        constexpr float FieldWidth = 240;
        std::string title = InBothLanguages(option.DisplayName, option.English);
        ImGui::SetNextItemWidth(FieldWidth);
        if (auto* flag = std::get_if<bool*>(&option.Effect)) {
            ImGui::Checkbox(title.c_str(), *flag);
        } else if (auto* number = std::get_if<int*>(&option.Effect)) {
            ImGui::InputInt(title.c_str(), *number);
        } else if (auto* text = std::get_if<std::string*>(&option.Effect)) {
            ImGui::InputText(title.c_str(), *text);
        } else if (auto* read = std::get_if<ConsoleOption::Reading>(&option.Effect)) {
            ImGui::TextWrapped("%s: %s", title.c_str(), (*read)().c_str());
        } else if (ImGui::Button(title.c_str())) {
            // The pointer stays good, as Categories is const and belongs to the singleton.
            _chosen = &option;
        }
    }

    void DrawLog() {
        // Indexed by the level, which must lie between 0 and 3.
        static const ImVec4 colors[] = {{0.5f, 0.5f, 0.5f, 1}, {0, 0, 0, 1}, {0.7f, 0.4f, 0, 1}, {0.8f, 0, 0, 1}};
        if (ImGui::Button("Clear")) DevelopersLog::Instance().Clear();
        ImGui::SameLine();
        _filter.Draw("Filter");
        if (ImGui::BeginChild("lines", {}, false, ImGuiWindowFlags_HorizontalScrollbar)) {
            for (const auto& [level, text] : DevelopersLog::Instance().Lines()) {
                if (_filter.PassFilter(text.c_str())) ImGui::TextColored(colors[int(level)], "%.300s", text.c_str());
            }
            // Follows new lines only while the view is at the end, so scrolling up to read isn't
            // disturbed.
            if (ImGui::GetScrollY() >= ImGui::GetScrollMaxY()) ImGui::SetScrollHereY(1);
        }
        ImGui::EndChild();
    }

    void DrawSystem() {
        auto& platform = Ferrunkit::PlatformBridge::Instance();
        ImGui::Text("Version %s (%d)", platform.GetVersionName().c_str(), platform.GetVersionCode());
        ImGui::Text("%s, %d x %d", platform.GetDeviceType().c_str(), Screen::Instance().Width,
                    Screen::Instance().Height);
        ImGui::Text("%.1f frames a second", _profiler.FPS());
        ImGui::Text("Scene %s", World::Instance().SceneName().c_str());
    }

    std::string _letters;
    const ConsoleOption* _chosen = nullptr;  // is run when all has been drawn
    ImGuiTextFilter _filter;
    Framework::ProfilerSystem _profiler;
};

}  // namespace

// The windows are made when they are first needed.
void DebugConsole::OnFrame() {
    if (Input::Instance().KeyDown(Key::Debug)) IsShown = !IsShown;
    if (!GetComponent<ConsoleWindows>() && (IsShown || !StoredPins().empty())) Host().Add<ConsoleWindows>();
}
