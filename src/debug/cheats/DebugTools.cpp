/*
 * Starts the debug tools that the command line asks for. Two options record their requests in
 * static variables, and StartDebugTools reads them, so it must be called after the command line
 * has been parsed. It starts a routine that waits for the game, lays the overlay with the panel's
 * button over it if wanted, and then runs the named cheats one by one at home.
 */
#include "debug/cheats/DebugTools.h"

#include "app/core/CommandLine.h"
#include "debug/ClickThrough.h"
#include "debug/cheats/DebugModel.h"
#include "debug/cheats/DevelopersLog.h"
#include "debug/cheats/Overlays.h"
#include "debug/console/DebugConsole.h"
#include "engine/content/Template.h"
#include "engine/scene/World.h"
#include "engine/ui/Canvas.h"
#include "level/ClientMgr.h"
#include "player/scene/SceneFsm.h"
#include "ui/sound/AudioManager.h"
#include "ui/window/UIManager.h"

namespace {

// Sits on the overlay and not on the button, so its own node stays active while the button is
// hidden.
class DebugButtonController : public Component {
    void OnStart() override {
        _button = Host().Find("Button");
        _button->Get<Button>()->Clicked.Add(&OpenPanel);
    }

    // Checked each frame, so the button returns by itself once the panel closes, however that came
    // about.
    void OnFrame() override { _button->SetActive(!DebugModel::Instance().CloseDebug && !DebugModel::debugui()); }

    static void OpenPanel() {
        AudioManager::PlaySound("sfx_button_s");
        UIManager::Instance().OpenWindow(DebugModel::PanelPath);
    }

    Ref<Node> _button;
};

}  // namespace

void ShowDebugTools() {
    auto overlay = UIRoot::LoadTemplet("HotelUI/DebugOverlay")->Make();
    overlay->Get<Canvas>()->View = UIRoot::Instance().mUICamera;
    overlay->Add<DebugButtonController>();
    // Must come before the overlay is handed over: after the move the local variable no longer
    // owns it.
    AddOverlays(*overlay);
    DebugModel::Instance().Host().Adopt(std::move(overlay));
    // The result is dropped because the call matters only for creating the console.
    DebugConsole::Instance();
}

// "TITLE", "TITLE=first" or "TITLE=first,second"
static void RunWritten(const std::string& call) {
    // "Set a booster=5,12" gives the title "Set a booster" and the values 5 and 12. Missing parts
    // become empty texts, and only the first comma separates, so later ones stay in the second
    // value.
    size_t equals = call.find('=');
    std::string values = equals == call.npos ? "" : call.substr(equals + 1);
    size_t comma = values.find(',');
    RunCheat(call.substr(0, equals), values.substr(0, comma), comma == values.npos ? "" : values.substr(comma + 1));
}

// With its room, which many entries are about.
static bool IsAtHome() {
    return SceneFsm::Instance().GetCurrSceneType() == SceneType::Home && ClientMgr::Instance().IsMainUIReady;
}

// The list is taken by value because the routine goes on after its caller has returned, when a
// reference could dangle.
static Routine WhenAtHome(bool showsTools, std::vector<std::string> cheats) {
    co_await Until([] { return SceneFsm::HasInstance() && SceneFsm::Instance().ClientInited; });
    if (showsTools) ShowDebugTools();
    for (const std::string& cheat : cheats) {
        // Asked again before each cheat, since the one before may have left home.
        co_await Until(&IsAtHome);
        RunWritten(cheat);
        co_await Frames(5);  // until a change of scene shows
    }
}

// These two stand above the options whose callbacks fill them, so they are initialized first.
static bool s_isDebugAskedFor = false;
static std::vector<std::string> s_cheatsAskedFor;

static const CommandOption NAMELESS{"debug", "",
                                    "has the cheat panel, the overlays, the console (F1) and the developers' log",
                                    [](auto&) { s_isDebugAskedFor = true; }};
static const CommandOption NAMELESS{"cheat", "TITLE[=1[,2]]",
                                    "runs an entry of the cheat panel at home; may be repeated",
                                    [](auto& call) { s_cheatsAskedFor.push_back(call); }};

// The log starts at once, to catch what happens before home is reached. Cheats alone bring no
// panel or overlay. The routine hangs below the staying root because it must outlast changes of
// scene between cheats.
void StartDebugTools() {
    if (s_isDebugAskedFor) DevelopersLog::Instance().Start();
    if (!s_isDebugAskedFor && s_cheatsAskedFor.empty()) return;
    if (!s_cheatsAskedFor.empty()) AgreeAtStart();
    World::Instance()
        .StayingRoot()
        .AddChild("DebugTools")
        .StartRoutine(WhenAtHome(s_isDebugAskedFor, s_cheatsAskedFor));
}
