// The window's tabs, and the kinds of score below them.
#include <algorithm>

#include "app/core/DebugUtil.h"
#include "meta/levelui/LevelDialog.h"
#include "services/leaderboard/window/UIMain.h"
#include "ui/texts/LocalizationManager.h"

namespace Leaderboard {

namespace {

// Decides which tabs the leaderboard window offers and turns a click on one into the type string
// of a board to load. TabConfigs and SubTabs are the fixed tables behind this; FilterTabs keeps
// the tabs that have boards in _shownTabs, and GetTabCell maps those to cells of the two-tab or
// three-tab bar. SelectTab and OnClickSubTab store the choice in _curTab and _curSubTab, join them
// into a type and pass it to LoadLeaderboard. FilterTabs has to run before a tab is selected,
// since the cells are found through its result.
struct TabConfig {
    ShowType TabType;
    std::string_view Filter;
    const char* NameLocale;
};
// The order counts: a tab's index here is also its child index in the three-tab bar.
constexpr TabConfig TabConfigs[] = {
    {ShowType::NewPlayer, ConstDefine::FILTER_NEW_PLAYER, "UI_leaderboard_Rising_star"},
    {ShowType::Main, ConstDefine::FILTER_NONE, "UI_leaderboard_overall_list"},
    {ShowType::Season, ConstDefine::FILTER_SEASON, "UI_leaderboard_seasons"},
};

struct SubTab {
    CategoryType Category;
    const char* NodeName;
};
constexpr SubTab SubTabs[] = {{CategoryType::Level, "Level"},
                              {CategoryType::Decoration, "Decoration"},
                              {CategoryType::Fashion, "Fashion"},
                              {CategoryType::FishPool, "Aquarium"}};

// It returns the table's own element, not a copy, because GetTabCell subtracts the table's address
// from it to get an index. The tab must be in the table, as a failed search isn't caught.
const TabConfig& ConfigOf(ShowType tab) { return *std::ranges::find(TabConfigs, tab, &TabConfig::TabType); }

// The category's name, followed by the split key and the tab's filter unless that filter is empty.
std::string GetLeaderboardType(ShowType tab, CategoryType category) {
    std::string type = ScoreCategory::Of(category).Name;
    std::string_view filter = ConfigOf(tab).Filter;
    return filter.empty() ? type : (type + ConstDefine::FILTER_SPLIT_KEY).append(filter);
}

// None while new players have their boards.
Model::Board ShownSeason() {
    // When there are several seasons, the first one counts.
    Model::Boards seasons = Model::Instance().FilterLeaderboard(ShowType::Season);
    return seasons.empty() || !Model::Instance().IsSeasonTabCanShow() ? nullptr : seasons.front();
}

bool HasBoards(ShowType tab) {
    return tab == ShowType::Season ? bool(ShownSeason()) : !Model::Instance().FilterLeaderboard(tab).empty();
}

void SetTabFocus(Node& cell, bool isChosen) {
    cell.Find("Select")->SetActive(isChosen);
    cell.Find("UnSelect")->SetActive(!isChosen);
}

void SetTabLabel(Node& cell, ShowType tab) {
    Model::Board season = ShownSeason();
    std::string name = Localized(ConfigOf(tab).NameLocale, season && !season->IsInvalid() ? season->Id : "N");
    for (const char* path : {"Select/Label", "UnSelect/LabelH/Label"}) cell.Get<Label>(path)->SetText(name);
}

}  // namespace

bool UIMain::CanShow(const LeaderboardEntity& board) {
    // A season is compared by address: it must be the very board the season tab would load.
    if (board.IsSeason()) return ShownSeason().Get() == &board;
    // Other tabs are turned away before GetLeaderboardType, whose ConfigOf needs a tab from the
    // table.
    if (!board.IsAvailable() || (board.Tab() != ShowType::Main && board.Tab() != ShowType::NewPlayer)) return false;
    return std::ranges::count(SubTabs, board.Category.Type, &SubTab::Category) > 0 &&
           board.Type == GetLeaderboardType(board.Tab(), board.Category.Type);
}

void UIMain::BindTabs() {
    _threeTabs = FindObj("Root/TabGroup/TitleTab1");
    _twoTabs = FindObj("Root/TabGroup/TitleTab2");
    _subTabs = FindObj("Root/MidTabGroup/MidCell");
    // Both bars are bound once, whichever is shown later. Which tab a cell stands for is worked
    // out at the click, since in the two-tab bar it depends on the tabs shown.
    for (const Ref<Node>& bar : {_threeTabs, _twoTabs}) {
        for (const Ref<Node>& cell : bar->Children()) {
            BindClick("Button", {this, [this, cell](Node&) { OnClickTab(*cell); }}, cell.Get(), false);
        }
    }
    for (const SubTab& subTab : SubTabs) {
        auto choose = [this, subTab](Node&) { OnClickSubTab(subTab.Category); };
        BindClick("Button", {this, choose}, GetSubTabCell(subTab.Category).Get(), false);
    }
}

void UIMain::FilterTabs() {
    _shownTabs.clear();
    for (const TabConfig& tab : TabConfigs) {
        if (HasBoards(tab.TabType)) _shownTabs.push_back(tab.TabType);
    }
    if (_shownTabs.size() < 2) Ferrunkit::DebugUtil::LogError("Filter leaderboard is incorrect!");
    // The bar is chosen before the loop below, because GetTabCell looks at which one is on. Any
    // number other than two uses the three-tab bar, with the cells of absent tabs switched off.
    _twoTabs->SetActive(_shownTabs.size() == 2);
    _threeTabs->SetActive(_shownTabs.size() != 2);
    for (const Ref<Node>& cell : _threeTabs->Children()) cell->SetActive(false);
    for (ShowType tab : _shownTabs) {
        GetTabCell(tab)->SetActive(true);
        SetTabLabel(*GetTabCell(tab), tab);
    }
}

Ref<Node> UIMain::GetTabCell(ShowType tab) const {
    auto shown = std::ranges::find(_shownTabs, tab);
    if (shown == _shownTabs.end()) return nullptr;
    // In the two-tab bar cells follow the order of _shownTabs. With Main and Season shown, Season
    // is child 1 here, but it would be child 2 in the three-tab bar.
    if (_twoTabs->IsOn()) return _twoTabs->Child(size_t(shown - _shownTabs.begin()));
    return _threeTabs->Child(size_t(&ConfigOf(tab) - TabConfigs));
}

Ref<Node> UIMain::GetSubTabCell(CategoryType category) const {
    auto subTab = std::ranges::find(SubTabs, category, &SubTab::Category);
    return subTab == std::end(SubTabs) ? nullptr : FindObj(subTab->NodeName, _subTabs.Get());
}

void UIMain::RefreshSeasonTab() {
    if (Ref<Node> cell = GetTabCell(ShowType::Season)) SetTabLabel(*cell, ShowType::Season);
}

void UIMain::OnClickTab(const Node& cell) {
    PlayClickSound();
    // Finds the tab by comparing cells; a cell that belongs to no shown tab does nothing.
    auto tab = std::ranges::find(_shownTabs, &cell, [this](ShowType one) { return GetTabCell(one).Get(); });
    if (tab != _shownTabs.end()) SelectTab(*tab);
}

void UIMain::SelectTab(ShowType tab) {
    // Set first, because OnClickSubTab builds the board's type from it.
    _curTab = tab;
    if (tab == ShowType::Season) {
        Model::Board season = ShownSeason();
        if (!season || season == _leaderboard) return;
        LoadLeaderboard(season->Type);
    } else {
        // Coming back from the season reopens the kind of score chosen last.
        OnClickSubTab(_curSubTab);
    }
    for (ShowType shown : _shownTabs) SetTabFocus(*GetTabCell(shown), shown == tab);
    _seasonBar->SetActive(tab == ShowType::Season);
    _subTabs->SetActive(tab != ShowType::Season);
}

void UIMain::OnClickSubTab(CategoryType category) {
    PlayClickSound();
    std::string type = GetLeaderboardType(_curTab, category);
    // The board is already on screen, so it isn't loaded again.
    if (_leaderboard && _leaderboard->Type == type) return;
    _curSubTab = category;
    LoadLeaderboard(type);
    for (const SubTab& subTab : SubTabs) SetTabFocus(*GetSubTabCell(subTab.Category), subTab.Category == category);
}

}  // namespace Leaderboard
