/*
 * Gathers the cheats that features have registered as CheatTab rows, orders them into tabs and
 * runs them. GetCfg and GetEntries build their lists anew on each call, while Init keeps one
 * snapshot and a second grouping. Clicks in the panel and names given to RunCheat both end in Run,
 * which handles refusals and closes the panel. The guide switches at hand act on the two guide
 * managers.
 */
#include "debug/cheats/DebugModel.h"

#include <algorithm>

#include "engine/core/Log.h"
#include "engine/data/Format.h"
#include "guide/HotelGameGuideManager.h"
#include "guide/HotelWorldGuideManager.h"
#include "ui/window/UIManager.h"

void DebugModel::Init() {
    // Init is called whenever the panel opens. Without this check InitDebugConfig would append the
    // same entries to NewDebugConfig each time.
    if (!Cfg.empty()) return;
    InitDebugConfig();
    Cfg = GetCfg();
}

// The map sorts the tabs by place and keeps the first row it meets for each. Two rows at place 54
// thus make one tab, titled by the first but holding the entries of both.
std::vector<DebugTabCfg> DebugModel::GetCfg() {
    std::map<int, const CheatTab*> byPlace;
    for (const CheatTab& row : Registered<CheatTab>::All()) byPlace.emplace(row.Place, &row);
    std::vector<DebugTabCfg> tabs;
    for (auto [place, row] : byPlace) tabs.push_back({place, row->TitleStr, row->English, GetEntries(place)});
    return tabs;
}

// Joins the entries of all rows at this place, in the order of registration. A place that nobody
// registered gives an empty list.
std::vector<DebugCfg> DebugModel::GetEntries(int tab) {
    std::vector<DebugCfg> entries;
    for (const CheatTab& row : Registered<CheatTab>::All()) {
        if (row.Place == tab) std::ranges::move(row.GetDebugCfg(), std::back_inserter(entries));
    }
    return entries;
}

// A second arrangement of four tabs, for the panel of two levels.
void DebugModel::InitDebugConfig() {
    // Compared with the Chinese titles character by character; an entry whose title no longer
    // matches silently moves to the Common group.
    static constexpr std::string_view ungrouped[] = {"删除存档",      "FB邀请页面",      "Debug推送",
                                                     "更新公告&奖励", "TipNetworkError", "打开通用弹框"};
    for (int tab : {CommonTab, NewsTab, PiggyBankTab, StorageTab}) {
        for (DebugCfg& entry : GetEntries(tab)) {
            // Only the Common tab is split. "删除存档" is listed and goes to NotGroup, "设置钥匙" isn't
            // and goes to Common, and the other three tabs go to NotGroup whole.
            bool isCommon = tab == CommonTab && std::ranges::count(ungrouped, entry.TitleStr) == 0;
            NewDebugConfig[isCommon ? DebugTabEnum::Common : DebugTabEnum::NotGroup].push_back(std::move(entry));
        }
    }
}

static std::string OnOneLine(std::string_view title, std::string_view lineBreak) {
    std::string line;
    // The loop takes each letter by reference because the view points at it; a copy would also
    // serve only until the end of the step.
    for (const char& letter : title) line += letter == '\n' ? lineBreak : std::string_view(&letter, 1);
    return line;
}

// Writes each title in quotes with a comma, and its line breaks as a backslash and n, so that the
// output can be pasted as string literals.
void DebugModel::OutputDebugCfgNameList(const std::vector<DebugCfg>& entries) {
    std::string text = "输出一个列表所有的内容: \n";
    for (const DebugCfg& entry : entries) text += '"' + OnOneLine(entry.TitleStr, "\\n") + "\",\n";
    Log::Error(text);
}

Ref<UIWindow> DebugModel::debugui() { return UIManager::Instance().GetOpenedWindowByPath(PanelPath); }

void DebugModel::ClosePanel() {
    if (auto panel = debugui()) panel->CloseWindowWithinUIMgr(true);
}

// Catches only CheatRefused; other exceptions go on to the caller. A refusal leaves the panel open
// so that the input can be corrected, and Closes takes effect only after the action has returned.
bool DebugModel::Run(const DebugCfg& entry, const CheatInput& input) {
    try {
        entry.ClickCallBack(input);
    } catch (const CheatRefused& refusal) {
        CheatMessage(refusal.what(), refusal.Title);
        return false;
    }
    if (entry.Afterwards == CheatPanel::Closes) ClosePanel();
    return true;
}

void DebugModel::CloseGuide() {
    CloseGameGuide();
    CloseWorldGuide();
}

void DebugModel::CloseGameGuide() {
    HotelGameGuideManager::Instance().Reset();
    HotelGameGuideManager::Instance().OpenGuide = false;
}

void DebugModel::CloseWorldGuide() {
    HotelWorldGuideManager::Instance().HideGuide();
    HotelWorldGuideManager::Instance().OpenGuide = false;
}

void DebugModel::OpenGameGuide() { HotelGameGuideManager::Instance().OpenGuide = true; }
void DebugModel::OpenWorldGuide() { HotelWorldGuideManager::Instance().OpenGuide = true; }

// The function keeps the pointer and not the text, so the path must outlive it, as literals and
// static constants do.
std::function<void(const CheatInput&)> OpensWindow(const char* path) {
    return [path](auto&) { UIManager::Instance().OpenWindow(path, UIWindowType::Normal); };
}

// A title with a line break also matches with a space in its place, which is easier to type. For
// "Set keys (1: count)", both the full title and "Set keys" match, but "Set" doesn't, because " ("
// must follow.
static bool GoesBy(std::string_view name, const DebugCfg& entry) {
    const std::string& english = entry.English.empty() ? entry.TitleStr : entry.English;
    return name == OnOneLine(entry.TitleStr, " ") || name == entry.TitleStr || name == english ||
           english.starts_with(std::string(name) + " (");
}

// What is left of a name below a tab: all of it, unless it begins with that tab.
static std::string_view Below(const DebugTabCfg& tab, std::string_view name) {
    for (const std::string& title : {tab.TitleStr, tab.English}) {
        if (name.starts_with(title + "/")) return name.substr(title.size() + 1);
    }
    return name;
}

// Searches the tabs by place and stops at the first match, even if that entry then refuses.
// "Common/Set keys" loses its prefix only under the Common tab, and so isn't found by "Set keys"
// in another.
bool RunCheat(std::string_view title, std::string first, std::string second) {
    for (const DebugTabCfg& tab : DebugModel::GetCfg()) {
        for (const DebugCfg& entry : tab.Cfg) {
            if (GoesBy(Below(tab, title), entry)) return DebugModel::Run(entry, {first, second});
        }
    }
    CheatMessage(Format("There is no cheat \"{0}\".", title));
    return false;
}
