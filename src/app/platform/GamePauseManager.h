#pragma once
#include <vector>

#include "app/core/SubSystem.h"
#include "engine/core/Delegate.h"

// Knows why the player has left the game for another application, and what is to be done at the return. It isn't among
// the game's subsystems: without it reasons are dropped.
class GamePauseManager : public Framework::GlobalSystem<GamePauseManager> {
public:
    static constexpr const char* TypeName = "GamePauseManager";
    enum PauseReason : uint8_t { BindFacebook = 1, LikeUs = 2, RateUs = 4, Pay = 8, Share = 16 };

    static void RegisterPauseReason(PauseReason reason);    // just before another application takes over
    uint8_t PauseReasons() const { return _pauseReasons; }  // together, until the return is over
    void AddCallback(Action callback) { _callbacks.push_back(std::move(callback)); }  // once, at the next return

private:
    void OnApplicationPause(bool paused) override;

    uint8_t _pauseReasons = 0;
    std::vector<Action> _callbacks;
    double _pausedAt = 0;
};
