/*
 * Runs the leaderboard window from opening to closing. Opening selects a tab, which leads to
 * LoadLeaderboard; that puts the board's list on screen, draws stored data at once and lets fresh
 * data arrive later through OnFetched. ShowLeaderboard notes in _isToSettle whether the board has
 * ended, and the repeating OnSecondTimer then pays the player and leaves the board once no guide
 * is running. SwitchTo sets _leaderboard and _list together, and the other methods work on that
 * pair.
 */
#include "services/leaderboard/window/UIMain.h"

#include "error_code.pb.h"
#include "guide/HotelWorldGuideManager.h"
#include "guide/queue/WorldCheckModel.h"
#include "meta/levelend/ListGiftBagController.h"
#include "meta/levelui/LevelDialog.h"
#include "meta/present/GiftBagOpenController.h"
#include "player/flights/EffectManager.h"
#include "services/leaderboard/Utils.h"
#include "services/leaderboard/window/LeaderboardCom.h"
#include "services/leaderboard/window/UIHelp.h"
#include "ui/common/CommonUtils.h"
#include "ui/texts/LocalizationManager.h"
#include "ui/window/UIManager.h"

namespace Leaderboard {

WINDOW_CLASS_AT(UIMain, UIMain::Path)

Ref<UIMain> UIMain::Open(const std::string& type) {
    return UIManager::Instance().OpenWindow<UIMain>(Path, UIWindowType::PopupTip, {type});
}

Ref<UIMain> UIMain::Instance() { return UIManager::Instance().GetOpenedWindowByPath<UIMain>(Path); }

std::vector<std::string> UIMain::TaskCheckNameList() const {
    return {Model::TaskCheckLeaderboardGuide1, Model::TaskCheckLeaderboardReward};
}

void UIMain::PrivateAwake() {
    _seasonBar = FindObj("Root/Supreme");
    _listTemplate = FindObj("Root/RankGroup/RankList");
    _timer = FindObj("Root/TimerGroup");
    _noNet = FindObj("Root/MidGroup/NoNet");
    _seasonLock = FindObj("Root/MidGroup/Season");
    _waiting = FindObj("Root/UILeaderboardWeakNet");
    _play = BindClick("Root/PlayBtn", {this, &UIMain::OnClickPlayButton}, nullptr, false);
    BindClick("Root/HelpButton", {this, &UIMain::OnClickHelp}, nullptr, false);
    BindClick("Root/Close", {this, &UIMain::OnClickClose}, nullptr, false);
    BindTabs();
}

void UIMain::OnOpenWindow(const Args& args) {
    HotelWorldGuideManager::Instance().SaveStep(HotelWorldGuideStepEnum::WorldGuide_Leaderboard_1);
    // The tabs have to be known before SelectTab below, which looks up their cells.
    FilterTabs();
    Model::Board wanted = Model::Instance().GetLeaderboard(args.Get<std::string>(0));
    // A board the tabs don't lead to is dropped, and the window opens on the main tab instead.
    if (wanted && !CanShow(*wanted)) wanted = nullptr;
    // Set before SelectTab, which loads whatever kind of score is stored here.
    if (wanted && !wanted->IsSeason()) _curSubTab = wanted->Category.Type;
    SelectTab(wanted ? wanted->Tab() : ShowType::Main);

    // Ends an earlier timer, so that opening again doesn't leave two running.
    _ticking.Kill();
    _ticking = Tween::Repeat(0.01f, 1, {this, &UIMain::OnSecondTimer});
    CheckGuide();
    // While the window is open, flying effects are sent to the close button. The function holds
    // the node and not the window, and gives no place if there is no button. OnCloseWindow takes
    // it away again.
    EffectManager::Instance().SetInjectFlyDestFunc([close = FindObj("Root/Close")](int) {
        return close ? std::optional(close->Position().Flat()) : std::nullopt;
    });
    CommonUtils::TweenOpen(FindObj("Root"));
}

void UIMain::OnCloseWindow(bool) {
    _ticking.Kill();
    EffectManager::Instance().ClearInjectFlyDestFunc();
    WorldCheckModel::Instance().ContinueCheck();
}

void UIMain::OnClickHelp() {
    PlayClickSound();
    UIHelp::Open(_leaderboard && _leaderboard->IsSeason() ? UIHelp::HelpType::Season : UIHelp::HelpType::Normal);
}

void UIMain::OnClickClose() {
    PlayCancelSound();
    CloseWindowWithinUIMgr(true);
}

// --- The board ------------------------------------------------------------------------------------------------------

static bool WantsFetch(const LeaderboardEntity& board) {
    // A board that has been left is fetched without asking whether it is due, as its successor is
    // wanted. A season isn't fetched while a guide runs, unless one of the two conditions here
    // holds.
    if (board.GetStorage()->ManualEnd || Model::Instance().TestForceRequest) return true;
    bool isPointedAt = board.IsSeason() && HotelWorldGuideManager::Instance().IsRunning();
    return !isPointedAt && Utils::IsLeaderboardNeedPull(board);
}

void UIMain::LoadLeaderboard(const std::string& type) {
    // Hidden until it is known what this board needs; an unavailable board returns below with them
    // still off.
    for (const Ref<Node>& part : {_noNet, _waiting, _timer, _play}) part->SetActive(false);
    Model::Board board = Model::Instance().GetLeaderboard(type);
    if (!board || !board->IsAvailable()) return;
    SwitchTo(*board);
    OnSecondTimer();

    bool fetches = WantsFetch(*board);
    if (fetches) {
        _waiting->SetActive(true);
        auto onFetched = [this, board](Model::ErrorCode code) { OnFetched(board, code); };
        Model::Instance().RequestData({board}, true, {this, onFetched});
    }
    // Stored data is shown even while a fetch is under way. With none stored, the waiting sign
    // stays until OnFetched, or the no-network sign appears if nothing was requested.
    if (board->ServerDataTime != 0) return ShowLeaderboard();
    if (!fetches) _noNet->SetActive(true);
}

void UIMain::SwitchTo(LeaderboardEntity& board) {
    // Reported when the board changes, so a reload of the same one isn't counted again. The
    // comparison has to come before _leaderboard is replaced.
    if (_leaderboard != board) Utils::SendLeaderboardShowBI(board);
    if (_list) _list->Host().SetActive(false);
    // A reference into the map: the first visit to a type creates an empty entry, which is filled
    // in place below. Later visits find the list already made.
    Ref<LeaderboardCom>& list = _lists[board.Type];
    if (!list) {
        list = _listTemplate->CopyTo(*_listTemplate->Parent()).Add<LeaderboardCom>();
        list->Host().SetActive(true);
        list->Init(*this, board);
    }
    _leaderboard = board;
    _list = list;
    _list->Host().SetActive(true);
    _seasonLock->SetActive(false);
    if (board.IsSeason()) SetSeasonSubTab();
}

void UIMain::OnFetched(const Model::Board& board, Model::ErrorCode code) {
    _waiting->SetActive(false);
    if (!_leaderboard) return;
    if (code == Model::ErrorCode::SUCCESS) {
        // The player may have switched boards during the request, and then the answer isn't drawn.
        if (board == _leaderboard) ShowLeaderboard();
    } else if (code == Model::ErrorCode::NETWORK_ERROR || _leaderboard->ServerDataTime == 0) {
        _noNet->SetActive(true);
    }
}

void UIMain::ShowLeaderboard() {
    const LeaderboardEntity& board = *_leaderboard;
    _list->ShowLeaderboard(true);
    // The settling itself waits for OnSecondTimer.
    _isToSettle = Utils::IsLeaderboardShouldCheckRewardAndQuit(board);
    bool isLocked = board.IsSeason() && !Model::IsSeasonUnlocked();
    if (board.IsSeason()) SetSeasonSubTab();
    _timer->SetActive(board.EndTime != 0 && !isLocked);
    _play->SetActive(board.IsSeason() && !isLocked);
    // Comes last, because it hides the play button again when the season is in its reward time or
    // out of date.
    OnSecondTimer();
}

// Its chest and the words of a guide take turns.
void UIMain::SettleBoard() {
    // The flag stays set while a guide runs, so a later tick tries again.
    if (!_isToSettle || HotelWorldGuideManager::Instance().IsRunning()) return;
    // Cleared before paying, so that the next tick doesn't settle the board a second time.
    _isToSettle = false;
    CheckRewardLeaderboard(_leaderboard);
    // Called here and again when the reward window is left. CheckQuitLeaderboard makes its own
    // checks, so neither caller has to.
    CheckQuitLeaderboard(_leaderboard);
}

void UIMain::CheckRewardLeaderboard(const Model::Board& board) {
    if (!board->IsRewardDue()) return;
    // Read before Model::Reward is called; the reward row and the title of the gift window both
    // rest on it.
    int rank = board->GetStorage()->Rank.Rank;
    Row<Tables::Reward> reward = Utils::GetRewardConfig(*board, rank);
    Model::Reward(*board, reward);
    // A rank without a reward opens no gift window, so the guide is checked right away and not on
    // leaving that window.
    if (!reward) return CheckGuide();
    _list->ShowLeaderboard(false);  // the player's chest is open now
    auto leave = [this, board] {
        CheckQuitLeaderboard(board);
        CheckGuide();
    };
    ListGiftBagController::Open({reward->RewardIds.begin(), reward->RewardIds.end()},
                                {reward->RewardCounts.begin(), reward->RewardCounts.end()}, ChestType(reward->BoxType),
                                {this, leave}, Localized("UI_leaderboard_award", board->Id, rank));
}

// One that has been left is shown until the next has come, and isn't left again.
void UIMain::CheckQuitLeaderboard(const Model::Board& board) {
    if (!board || board->IsInvalid() || !board->IsToBeLeft() || board->GetStorage()->ManualEnd) return;
    auto showNext = [this, board](bool isLeft) {
        // Loads by type, and not if the player has moved on to another board meanwhile.
        if (isLeft && board && board == _leaderboard) LoadLeaderboard(board->Type);
    };
    Model::Instance().Quit({board->Type}, {this, showNext});
}

void UIMain::OnSecondTimer() {
    if (!_leaderboard) return;
    SettleBoard();
    // Taken after SettleBoard, so the rest works on the board that is shown once settling has run.
    const LeaderboardEntity& board = *_leaderboard;
    std::string left = Utils::GetLeftTimeStr(board);
    if (board.IsSeason()) {
        SetSeasonUnlockInfo();
        if (board.IsInRewardTime() || board.IsOutOfDate()) _play->SetActive(false);
        // In reward time the text counts down to the next start; before that it gives the time
        // until RewardTime. Other boards keep the plain time left.
        left = board.IsInRewardTime() ? Localized("UI_leaderboard_seasons_start_countdown", left)
                                      : Utils::GetTimeStrUntil(board.RewardTime);
    }
    _timer->Get<Label>("BGGroup/Timer")->SetText(left);
}

Ref<EntryCell> UIMain::GetLeaderboardEntryCell(int index) const { return _list ? _list->GetCell(index) : nullptr; }

void UIMain::LeaderboardScrollTo(int index) {
    // A list is set together with its board in SwitchTo, so testing the list covers both. Without
    // server data there is nothing to scroll.
    if (_list && _leaderboard->ServerDataTime != 0) _list->ScrollTo(index);
}

}  // namespace Leaderboard
