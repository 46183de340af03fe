#pragma once
#include <map>
#include <vector>

#include "engine/motion/Tween.h"
#include "guide/HotelWorldGuideStepEnum.h"
#include "services/leaderboard/Model.h"
#include "ui/window/UIWindow.h"

namespace Leaderboard {

class EntryCell;
class LeaderboardCom;

// The window of the leaderboards. A tab and a kind of score choose the board; one that has ended is paid and left here.
class UIMain : public UIWindow {
public:
    static constexpr const char* Path = "EventLeaderboard/UIMain";

    static Ref<UIMain> Open(const std::string& type = "");  // on the board of that type
    static Ref<UIMain> Instance();                          // while it is open
    static bool CanShow(const LeaderboardEntity& board);    // its tabs lead there

    // --- For the guides ---------------------------------------------------------------------------------------------
    Ref<Node> GetTabCell(ShowType tab) const;  // none when that isn't shown
    Ref<Node> GetSubTabCell(CategoryType category) const;
    Ref<Node> GetTimerRect() const { return _timer; }
    Ref<EntryCell> GetLeaderboardEntryCell(int index) const;
    void LeaderboardScrollTo(int index);
    Model::Board GetCurrentLeaderboard() const { return _leaderboard; }
    bool IsCurrentShowNoNet() const { return _noNet->IsOn(); }
    void CheckGuide();
    void DelayCheckGuide();
    void DelayCheckGuide(HotelWorldGuideStepEnum step, float seconds);

private:
    void PrivateAwake() override;
    void OnOpenWindow(const Args& args) override;
    void OnCloseWindow(bool destroy) override;
    std::vector<std::string> TaskCheckNameList() const override;
    void OnClickHelp();
    void OnClickClose();

    // --- Tabs -------------------------------------------------------------------------------------------------------
    void BindTabs();
    void FilterTabs();
    void RefreshSeasonTab();
    void OnClickTab(const Node& cell);
    void SelectTab(ShowType tab);
    void OnClickSubTab(CategoryType category);

    // --- The board --------------------------------------------------------------------------------------------------
    void LoadLeaderboard(const std::string& type);
    void SwitchTo(LeaderboardEntity& board);
    void OnFetched(const Model::Board& board, Model::ErrorCode code);
    void ShowLeaderboard();
    void SettleBoard();
    void CheckRewardLeaderboard(const Model::Board& board);
    void CheckQuitLeaderboard(const Model::Board& board);
    void OnSecondTimer();

    // --- The season -------------------------------------------------------------------------------------------------
    void SetSeasonUnlockInfo();
    void SetSeasonSubTab();
    void OnClickPlayButton();

    Ref<Node> _threeTabs, _twoTabs, _subTabs, _seasonBar, _listTemplate, _timer, _noNet, _seasonLock, _waiting, _play;
    Tween _ticking;

    std::vector<ShowType> _shownTabs;
    ShowType _curTab = ShowType::Main;
    CategoryType _curSubTab = CategoryType::Level;
    Model::Board _leaderboard;
    bool _isToSettle = false;  // it has ended: the player is paid, and leaves it
    Ref<LeaderboardCom> _list;
    std::map<std::string, Ref<LeaderboardCom>> _lists;  // by type: of the boards that have been shown
};

}  // namespace Leaderboard
