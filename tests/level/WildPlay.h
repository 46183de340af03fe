/*
 * Stresses a running level with random input until the given level time is reached, or until the
 * level ends or is paused. The targets are gathered once beforehand, and the caller supplies the
 * Random that makes every choice.
 */
#pragma once
#include "engine/core/Random.h"
#include "level/TestLevel.h"
#include "level/facilities/HotelBaseComponent.h"
#include "meta/hud/HotelGameUIController.h"

// Taps on any facility and hand, faster than anybody could, with boosters and pauses in between.
inline void PlayWildly(TestLevel& game, Random& chance, double seconds) {
    HotelLevelCollection& level = game.Level();
    std::vector<Ref<Node>> targets;
    for (const auto& facility : game.Map().HotelComponents) {
        if (facility->ResponseArea) targets.push_back(facility->ResponseArea);
    }
    auto hud = HotelGameUIController::Get();
    for (const auto& button : {hud->LeftHandBtn, hud->RightHandBtn, hud->ClearStepBtn}) targets.push_back(button);

    while (level.LevelPassTime < seconds && level.IsStart && !level.IsPause) {
        // Of 100 equally likely numbers, 3 pause and resume, 1 uses a booster and the other 96 tap
        // a target.
        int what = chance.Range(0, 100);
        if (what < 3) {
            level.Pause();
            game.Frames(chance.Range(0, 20));
            level.Resume();
        } else if (what < 4) {
            level.UseItem(chance.Range(601, 606));
        } else {
            game.Tap(*targets[size_t(chance.Range(0, int(targets.size())))]);
        }
        game.Frames(chance.Range(0, 12));
    }
}
