#pragma once
#include "app/buses/EventDispatcher.h"
#include "events/races/opponents/RaceAISystem.h"

namespace Race {

class Model;

// Runs a day's race: picks the opponents or takes them from the save, counts the player's score, and ranks them all.
// Opponents move only while the game runs.
class AIContorller {
public:
    explicit AIContorller(Model& race) : _race(race) {}

    void StartRaceAI();  // unless it runs; with tables that lack opponents, it logs that and stays stopped
    void ResetRaceAI();  // stops it
    bool IsRunning() const { return bool(_system); }

    // None while it is stopped, and others with each day.
    const std::shared_ptr<RaceAISystem>& System() const { return _system; }
    const Racer& Player() const { return _player; }

    int CheckAIPut() const;  // the player's situation, as the key of a line-up
    Row<RaceAIGlobal> GetRaceAIGlobalData() const;

    // These do nothing while it is stopped.
    void OnPlayerComplete(const BaseEvent& levelEnd);
    void AddAIBuff(RaceAIBuffType type);  // by its chance
    void SetPlayerProgress(int progress);
    void SetAIProgress(int progress, int globalId);  // 0: of all

private:
    Row<RaceAIPut> GetRaceAIPutByID(int key) const;
    Row<RaceAIData> GetRaceAIDataByID(int id) const;
    void AddOpponent(RaceAIData pace);
    void SaveNewOpponents();
    void RecoverStorageAIData();
    void Rank();
    void CountDown();
    void NoteFinish();
    int Total() const { return _system->Global.Rules.TotalCount; }

    Model& _race;
    std::shared_ptr<RaceAISystem> _system;
    Racer _player;
    Tamberlo::AI::TimerPtr _countdown;
};

}  // namespace Race
