#pragma once
#include <memory>
#include <vector>

#include "app/core/Manager.h"
#include "config/home_tables/HomeTables.h"
#include "services/content/DownloadUtils.h"
#include "services/leaderboard/LeaderboardEntity.h"
#include "ui/tasks/TaskEntity.h"

namespace Ferrunkit::Network::API::Protocol {
enum ErrorCode : int;
}

namespace Leaderboard {

// The server's leaderboards: it fetches them, tells the server the player's scores, pays ranks and leaves what has
// ended.
class Model : public Manager<Model>, public TaskSystem::ITask {
public:
    static constexpr const char* TypeName = "Tamberlo.Leaderboard.Model";
    static constexpr const char *TaskCheckLeaderboardGuide1 = "CheckLeaderboardGuide",
                                *TaskCheckLeaderboardReward = "CheckLeaderboardReward";
    using Board = Ref<LeaderboardEntity>;
    using Boards = std::vector<Board>;
    using ErrorCode = Ferrunkit::Network::API::Protocol::ErrorCode;

    bool ActsUnasked = true;        // false: no board is fetched or offered before the player opens the window
    bool TestForceRequest = false;  // the window fetches whatever it shows
    ErrorCode TestRequestError{};   // with which each fetch fails at once

    void Init();
    void Dispose();
    void Register(std::unique_ptr<LeaderboardEntity> entity, bool updateData);  // true: it is fetched at once
    void Unregister(LeaderboardEntity& board);
    void FetchAtStart();  // once, as soon as there is a login
    static bool IsFunctionOpen();
    std::vector<TaskSystem::TaskEntity> FillTasks() override;

    Board GetLeaderboard(std::string_view type) const;
    Boards GetLeaderboard(CategoryType category) const;
    Boards FilterLeaderboard(ShowType tab) const;             // of the available ones
    Boards FilterLeaderboard(std::string_view filter) const;  // the same, by the last word of their types
    bool IsSeasonTabCanShow() const { return FilterLeaderboard(ShowType::NewPlayer).empty(); }

    // --- The server -------------------------------------------------------------------------------------------------
    void RequestData(const Boards& boards, bool uploadData, Delegate<void(ErrorCode)> callback = nullptr);
    void UpdateData(const Boards& boards);
    void Quit(const std::vector<std::string>& types, Delegate<void(bool)> callback = nullptr);

    // --- The end of a board -----------------------------------------------------------------------------------------
    void CheckQuit();
    bool CheckReward();  // true: the window has been opened on a board that has one to give
    static void Reward(const LeaderboardEntity& board, const Row<Tables::Reward>& reward);  // none: for nothing

    // --- Seasons ----------------------------------------------------------------------------------------------------
    static bool IsSeasonUnlocked();
    static bool IsSeasonUnlockMapFinished(int mapId);
    static bool IsSeasonUnlockInstallTimeReach(int seconds);
    static std::string GetSeasonUnlockMapTip();  // both are "" when that is no longer in the way
    static std::string GetSeasonUnlockInstallTimeTip();
    static Row<TableRoom> GetSeasonPreferRoom(int mapId);
    Row<TableRoom> GetSeasonPreferRoom() const;
    bool IsSeasonResOk(DownloadUtils::FileList& files) const;  // the files are those that have yet to be downloaded

private:
    Boards Where(const std::function<bool(const LeaderboardEntity&)>& holds) const;
    Board RunningSeason() const;
    bool IsGuideDue();
    bool SettleBoards();

    std::vector<std::unique_ptr<LeaderboardEntity>> _entities;
    bool _inited = false, _isStartFetchDue = false;
};

}  // namespace Leaderboard
