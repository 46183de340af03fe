#pragma once
#include "events/passes/PassEvent.h"
#include "events/passes/home/ModelHome.h"
#include "events/passes/home/TokenAdverts.h"

namespace Passes {

// A pass whose levels come from furnishing its rooms, with tokens that guests' orders, adverts and bundles bring.
class HomePass : public PassEvent {
public:
    explicit HomePass(const PassDescriptor& descriptor) : PassEvent(descriptor) {}

    const HomeTraits& Traits = Descriptor.Home;
    ModelHome HomeModel{*this};
    TokenAdverts Adverts{*this};
    int PopBPMainCount = 0;  // how often its main window has come by itself since the game began

    bool IsActivityInReward() override;
    DownloadUtils::FileList GetOtherResFiles() override;
    std::vector<DebugCfg> GetDebugCfg() override;

    // --- Rooms: each opens when the one before is furnished ---------------------------------------------------------
    const List<int>& RoomList() const { return ConfigBase().DecoRoomId; }
    int CurrentRoom() const { return _currentRoom; }
    void RefreshCurrentRoom();
    bool IsRoomUnLock(int roomId) const;
    bool IsFurnished() const;  // there is no place left to buy
    void CatchUpWithRooms();   // what was furnished between two runs, by its post card, brings its levels too

    // --- Tokens and levels ------------------------------------------------------------------------------------------
    int CurrencyId() const;  // 0 without tables
    int Tokens() const;
    bool OffersVideos() { return IsActivityOpened() && WantsTokens(); }
    bool CanShowLevelStartTip() override;
    int GetCurrencyCanBuyBubbleCount() const;  // places of the current room, the cheapest first
    int GetLevelRewardCount();                 // levels with a reward to fetch

    Vec2 GetFlyPos(eBoosterType kind) override;
    void OnAddToken(int count, ItemChangeReason reason) override { HomeModel.AddCurrency(count, reason); }
    bool WantsTokens() const override { return !IsFurnished(); }

private:
    void MeetGame() override;
    void MeetHome();
    void MeetLevels();
    void CheckTables() const override;
    void LoadRun() override;
    void ForgetRun() override;
    void OnActivityStateUpdate(Activity::State from, Activity::State to) override;
    void ShowPurchase() override;

    void OnNoticeConfirmed();
    bool UpdateRedPoint();
    bool PaysTokensIn(int levelId) override { return PassEvent::PaysTokensIn(levelId) && !IsFurnished(); }
    bool HasWidgetFor(const LevelVisit& visit);
    WidgetProgress WayToNextPlace() const;
    std::string Debug_ClearRooms();

    int _currentRoom = 0;
    std::vector<int> _unlockedRooms;
};

}  // namespace Passes
