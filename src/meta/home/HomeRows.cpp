/*
 * Finds what features have registered for the home screen, so that the screen needs to know none
 * of them by name.
 */
#include "meta/home/HomeRows.h"

#include "engine/core/Log.h"
#include "level/ClientMgr.h"
#include "meta/home/parts/CupSigns.h"

void HomeListener::Tell(Call HomeListener::* what, UIMainGroupController& screen) {
    for (const HomeListener& listener : Registered<HomeListener>::All()) {
        // Callbacks left null are skipped; the others run one by one, each in its own guard.
        if (listener.*what) Guarded("a feature at home", [&] { (listener.*what)(screen); });
    }
}

const HomeButton* HomeButton::Find(HomeSlot slot) {
    for (const HomeButton& button : Registered<HomeButton>::All()) {
        if (button.Slot == slot) return &button;
    }
    return nullptr;
}

const CupAtHome* CupAtHome::Find() {
    const auto& all = Registered<CupAtHome>::All();
    return all.empty() ? nullptr : &all.front();
}

void CupAtHome::ReturnToMainGame() {
    ClientMgr& client = ClientMgr::Instance();
    if (client.CurMapMode != eMapMode::ChallengeCup) return;
    // Set before Leave and EnterMap, so both already meet the main game.
    client.CurMapMode = eMapMode::Main;
    if (const CupAtHome* cup = Find()) cup->Leave();
    client.EnterMap(client.CurMapId(), false);
    CupSigns::ForgetVisit();
}
