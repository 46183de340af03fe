/*
 * Pauses the world while a dialog of this kind is open, and lets the back key guard ask whether
 * the latest one still is.
 */
#include "services/share/AwayDialog.h"

#include <utility>

#include "app/core/BackKeyGuard.h"
#include "engine/core/Singleton.h"
#include "engine/scene/World.h"

namespace {

struct Absence : Singleton<Absence> {
    Ref<AwayDialog> Latest;
};

}  // namespace

static const Registered<BackKeyGuard> NAMELESS{{"the player is out of the game", &AwayDialog::IsPlayerAway}};

bool AwayDialog::IsPlayerAway() {
    const Ref<AwayDialog>& dialog = Absence::Instance().Latest;
    return dialog && dialog->IsOpen();
}

void AwayDialog::LeaveGame() {
    Appear();
    Absence::Instance().Latest = *this;
    // The flag makes a second call tell nothing, so each pause is matched by one resume.
    if (!std::exchange(_isAway, true)) World::Instance().TellPause(true);
}

void AwayDialog::OnCloseWindow(bool) {
    if (std::exchange(_isAway, false)) World::Instance().TellPause(false);
}
