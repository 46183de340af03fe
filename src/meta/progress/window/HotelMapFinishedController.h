#pragma once
#include "config/world/WorldTables.h"
#include "engine/motion/Animator.h"
#include "meta/levelui/LevelDialog.h"

// A hotel is finished: the player gets the ticket to the next one, which opens it, and once a reward. Its argument is
// the id of the finished map.
class HotelMapFinishedController : public LevelDialog, public ClipEvents {
public:
    void OnClickGet();

    // Another ending, for a template whose clip calls these: the horn sounds, and the next hotel is entered.
    void ShowBlack();
    void GoToNext();

private:
    void PrivateAwake() override;
    void OnOpenWindow(const Args& args) override;
    void OnClipEvent(const std::string& function, const std::string&) override;
    void ShowTicket();
    Routine ShowDestination();
    void FlyReward() const;

    Row<Tamberlo::ConfigHub::World::Maps> _map, _next;
};
