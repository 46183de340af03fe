#pragma once
#include <map>
#include <string>
#include <string_view>
#include <vector>

#include "app/core/Manager.h"
#include "ui/cheats/Cheat.h"

class UIWindow;

struct DebugTabCfg {
    int Idx = 0;  // its place; those of features that the game doesn't have are left out
    std::string TitleStr, English;
    std::vector<DebugCfg> Cfg;
};

enum class DebugTabEnum { Common, News, PiggyBank, Storage, NotGroup };

// The cheats of all features, from their CheatTab rows, and the switches of the debug tools.
class DebugModel : public Manager<DebugModel> {
public:
    static constexpr const char* TypeName = "DebugModel";
    static constexpr const char* PanelPath = "HotelUI/DebugUi";
    static constexpr const char* REFRESH_UI = "DebugModelRefreshUI";  // its value is the place of a tab
    static constexpr int HotelTab = 0, CommonTab = 1, PiggyBankTab = 54, StorageTab = 64, NewsTab = 65;

    bool CloseFPS = true;     // hides the overlays
    bool CloseDebug = false;  // hides them and the buttons
    bool OpenAllModule = false, IsOnUpgradeDebug = false;
    std::string DebugFoodId;

    std::vector<DebugTabCfg> Cfg;  // as they were when the panel was first opened
    std::map<DebugTabEnum, std::vector<DebugCfg>> NewDebugConfig;

    void Init();
    static std::vector<DebugTabCfg> GetCfg();
    static std::vector<DebugCfg> GetEntries(int tab);
    static void OutputDebugCfgNameList(const std::vector<DebugCfg>& entries);

    static Ref<UIWindow> debugui();  // none while the panel is closed
    static void ClosePanel();
    static bool Run(const DebugCfg& entry, const CheatInput& input);  // false when it has refused, with a message

    static void CloseGuide();
    static void CloseGameGuide();
    static void CloseWorldGuide();
    static void OpenGameGuide();
    static void OpenWorldGuide();

private:
    void InitDebugConfig();
};

// The action of an entry that only opens a window.
std::function<void(const CheatInput&)> OpensWindow(const char* path);

// Runs the first entry of that title, or of "tab/title". Either language will do, and what an English title says in
// brackets may be left out. False, with a message, when there is none or it refuses.
bool RunCheat(std::string_view title, std::string first = "", std::string second = "");
