// The run through the game, with the power failing again and again.
#include <deque>
#include <random>

#include "LongRun.h"
#include "config/world/WorldConfigModel.h"
#include "level/ClientMgr.h"
#include "meta/rooms/RoomNode.h"
#include "net/account/ProfileSync.h"
#include "player/progress/HotelMapModel.h"
#include "player/wallet/Currencies.h"
#include "whole/GameAlongTheWay.h"
#include "whole/Hotelier.h"

namespace {

// These aren't bought: each rises with another facility (LevelDependImage).
bool IsUpgradedForFree(int mapId, int facilityId) {
    constexpr std::pair<int, int> Followers[] = {{34, 109}, {34, 112}, {43, 112}};
    return std::ranges::count(Followers, std::pair(mapId, facilityId)) > 0;
}

// What the save says that the player has.
struct Holdings {
    int Levels = 0, Stars = 0, Places = 0, Upgrades = 0, Coins = 0, Diamonds = 0, Boosters = 0, Purchases = 0;

    bool operator==(const Holdings&) const = default;

    static Holdings Now() {
        const StorageHotel& hotel = Save::Hotel();
        Holdings has{.Stars = StarModel::Instance().StarNumber(),
                     .Diamonds = HotelDiamondModel::Instance().DiamondNumber(),
                     .Purchases = int(Save::Common().RevenueCount)};
        for (const auto& map : hotel.Maps) {
            has.Levels += std::max(0, map->LevelId % 1000 - 1);
            for (const auto& facility : map->Upgrades) {
                if (IsUpgradedForFree(map->MapId, facility->Id)) continue;
                has.Upgrades += facility->Level + (facility->Lasttime != 0);
            }
        }
        for (const auto& [roomId, room] : Save::Home().Rooms) {
            for (const auto& [placeId, place] : room->Nodes) has.Places += place->Status >= int(RoomNode::Own);
        }
        for (const auto& [worldId, coins] : hotel.CoinData) has.Coins += coins->GetValue();
        for (int booster = 601; booster <= 605; ++booster) has.Boosters += hotel.ItemData.Get(booster);
        return has;
    }
};

doctest::String toString(const Holdings& has) {
    return Format("{0} levels, {1} stars, {2} places, {3} upgrades, ", has.Levels, has.Stars, has.Places, has.Upgrades)
        .append(Format("{0} coins, {1} diamonds, {2} boosters, {3} purchases", has.Coins, has.Diamonds, has.Boosters,
                       has.Purchases))
        .c_str();
}

// Follows the holdings from frame to frame. What is paid and what it buys change within the same frame, and a cut
// leaves those of one of the latest frames: so no cut parts the two.
class Ledger {
public:
    void NoteFrame() {
        const Holdings now = Holdings::Now();
        if (!_frames.empty() && now != _frames.back()) CheckChange(_frames.back(), now);
        _frames.push_back(now);
        if (_frames.size() > FramesToDisk) _frames.pop_front();
    }

    void CheckWhatIsLeft() {
        const Holdings left = Holdings::Now();
        INFO("left: " << toString(left) << "\nlast: " << toString(_frames.back()));
        REQUIRE(std::ranges::count(_frames, left) > 0);
        _frames = {left};
    }

private:
    static constexpr size_t FramesToDisk = 60;  // a little over a second

    static void CheckChange(const Holdings& before, const Holdings& now) {
        INFO("from " << toString(before) << "\n  to " << toString(now));
        const int upgrades = now.Upgrades - before.Upgrades;  // some cost diamonds, or come by themselves
        CHECK(upgrades >= int(now.Coins < before.Coins));
        CHECK(upgrades <= 1);
        CHECK(now.Places >= before.Places);
        if (now.Purchases != before.Purchases) CHECK(now.Diamonds > before.Diamonds);
    }

    std::deque<Holdings> _frames;
};

// Each level that is won has paid its star, and each star is either there or in a room.
void CheckStarsAddUp() {
    int unspent = 0;
    for (const auto& map : HotelMapModel::Instance().GetAllUnlockMap()) {
        const int all = WorldConfigModel::GetConfigMap(map->MapId)->StarLevel;
        REQUIRE(int(map->GotStartNumber) == std::clamp(map->LevelId % 1000 - 1, 0, all));
        unspent += map->GotStartNumber - (all - ClientMgr::Instance().MapLockNodesNeedStar(map->MapId));
    }
    REQUIRE(StarModel::Instance().StarNumber() == unspent);
}

// Cuts come soon after something has been done, where there is most to lose. Each level that is won allows some more.
class UnluckyRun {
public:
    UnluckyRun(int firstLevelId, int cutsPerLevel)
        : _game(firstLevelId, {.BeforeEachStart = [this] { WatchFrames(); }, .Seed = LongRun::Seed()}),
          _cutsPerLevel(cutsPerLevel),
          _firstLevels(Holdings::Now().Levels) {
        _isBegun = true;
        WatchFrames();
        _player.OnAction = [this] { MaybeDrawCut(); };
        _player.Errand = [this] { return BuyDiamonds(); };
    }

    void PlayUntil(const std::function<bool()>& holds) {
        INFO(_player.LastSteps());
        for (;;) {
            try {
                return _player.PlayUntil([&] { return CheckAtHome(), holds(); });
            } catch (PowerFails) {
                StartAgain();
            }
        }
    }

    int Cuts = 0, Paid = 0;

private:
    struct PowerFails {};
    static constexpr int Never = -1;

    bool Chance(double share) { return std::bernoulli_distribution(share)(_draws); }
    int LevelsWon() const { return Holdings::Now().Levels - _firstLevels; }

    void WatchFrames() {
        if (_isBegun) _game.Engine().AfterFrame = [this] { AfterFrame(); };
    }

    void AfterFrame() {
        if (std::exchange(_isAfterCut, false)) _ledger.CheckWhatIsLeft();
        _ledger.NoteFrame();
        if (ProfileSync::Instance().InConflictProfile()) FAIL("the game takes its own copy for that of another device");
        if (std::exchange(_won, LevelsWon()) < _won) MaybeDrawCut();
        if (_framesToCut != Never && _framesToCut-- == 0) throw PowerFails();
    }

    void MaybeDrawCut(double chance = 0.45) {
        constexpr double ShortSeconds = 4, LevelSeconds = 90;
        if (_framesToCut != Never || _isPaying || Cuts >= (LevelsWon() + 1) * _cutsPerLevel || !Chance(chance)) return;
        double share = std::uniform_real_distribution()(_draws);
        double seconds = Visitor::IsLevelRunning() && Chance(0.3) ? share * LevelSeconds : share * share * ShortSeconds;
        _framesToCut = int(seconds / TestEngine::Step);
    }

    void StartAgain() {
        constexpr int64_t Absences[] = {0, 0, 5, 60, 600, 4 * 3600};
        _player.Note(Format("the power fails for the {0}. time", ++Cuts));
        _isAfterCut = true;
        _game.CutOff(Absences[_draws() % std::size(Absences)]);
        MaybeDrawCut(0.15);  // while it loads
    }

    // After every third level. The store has the money two frames after its button is pressed.
    bool BuyDiamonds() {
        if (Paid * 3 >= LevelsWon() || ClientMgr::Instance().CurLevelId() < FirstLevelWithShop) return false;
        if (_shoppedAfter == LevelsWon() || !_player.Press("DiamondButton", 3)) return false;
        if (!_player.Press("UI_store_diamonds_2/Root/Button/Buy", 3)) {
            _shoppedAfter = LevelsWon();  // a sale has taken the card away
            return true;
        }
        _isPaying = true;
        _framesToCut = Never;
        Paid += _player.Press("PaymentSheet/Root/Pay", 3);
        _game.Frames(2);
        _isPaying = false;
        MaybeDrawCut(0.8);
        return true;
    }

    // A purchase of an earlier run comes a second after home is reached.
    void CheckAtHome() {
        _game.RunUntil([&] { return Holdings::Now().Purchases >= Paid; }, 3);
        REQUIRE(Holdings::Now().Purchases == Paid);
        CheckStarsAddUp();
    }

    static constexpr int FirstLevelWithShop = 11009;

    bool _isBegun = false, _isAfterCut = false, _isPaying = false;
    GameAlongTheWay _game;
    Hotelier _player{_game};
    Ledger _ledger;
    std::mt19937_64 _draws{LongRun::Seed()};
    int _cutsPerLevel, _firstLevels, _won = 0, _shoppedAfter = 0, _framesToCut = Never;
};

}  // namespace

TEST_CASE("cut off again and again, the player gets on and has what was paid for, once") {
    constexpr int CutsPerLevel = 7, CutsOfWholeGame = 1000, LastOfBeach = 12016, City = 13;
    const bool isWhole = LongRun::IsOn();
    UnluckyRun run(isWhole ? ClientMgr::FirstLevelId : LastOfBeach, CutsPerLevel);
    run.PlayUntil([&] { return isWhole ? Hotelier::HasFinishedLastRoom() : ClientMgr::Instance().CurMapId() == City; });
    CHECK(run.Cuts >= (isWhole ? CutsOfWholeGame : CutsPerLevel));
    CHECK(run.Paid > 0);
    if (isWhole) MESSAGE(run.Cuts << " cuts, " << run.Paid << " purchases");
}
