/*
 * Makes a node a button that glides a column by three quarters of its window.
 */
#include "meta/home/parts/ScrollArrow.h"

#include <algorithm>

#include "engine/motion/Tween.h"
#include "ui/sound/AudioManager.h"
#include "ui/window/PointerListeners.h"

void TurnsColumn(ScrollRect& column, Node& arrow, int way) {
    MakeButton(arrow).Clicked.Add([column = Ref<ScrollRect>(&column), way] {
        constexpr float part = 0.75f, seconds = 0.25f;  // the last one seen stays in sight
        AudioManager::PlaySound("sfx_button_s");
        // Nothing is hidden, and the step below divides by this.
        if (column->Hidden().Y <= 0) return;
        column->Stop();
        float from = column->Position().Y;
        // Positions are shares of the hidden height: a window of 400 over 600 hidden gives 0.5.
        float step = part * column->Window().Size().Y / column->Hidden().Y;
        Tween::Change(column, from, std::clamp(from + float(way) * step, 0.f, 1.f), seconds, [column](float y) {
            column->SetPosition({column->Position().X, y});
        });
    });
}
