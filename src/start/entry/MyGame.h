#pragma once
#include "app/core/Game.h"
#include "engine/scene/Component.h"

// The hotel game with its subsystems in their order.
class MyGame : public Framework::Game {
public:
    MyGame();
    bool IsInTinyGame() const override;
    static bool Has(std::string_view subSystem);  // one that isn't in its list is never made

private:
    void InitSubSystems() override;
};

namespace Gameplay {

// The root of the first scene: makes the game and tells it what happens to the application.
class MyMain : public Component {
public:
    // The answers to a phone's own question for a rating.
    void LaterOneDay();
    void LaterOneMonth();

private:
    void OnCreate() override;
    void OnStart() override;
    void OnFrame() override;
    void OnPause(bool paused) override;
    void OnQuit() override;
    void OnDestroy() override;
    void TellIfNothingIsSaved();

    std::unique_ptr<Framework::Game> _game;
    bool _canSave = true;
};

}  // namespace Gameplay
