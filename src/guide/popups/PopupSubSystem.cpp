#include "guide/popups/PopupSubSystem.h"

#include <algorithm>

namespace UI::PopUps {

static const Framework::Offered<PopupSubSystem> NAMELESS;

void PopupSubSystem::SetNextPopupTime(PopupType type, int64_t milliseconds) {
    auto popup = std::ranges::find(_popupCfgs, type, &Popup::Type);
    if (popup != _popupCfgs.end()) popup->NextTime = milliseconds;
}

void PopupSubSystem::ClearPopupIntervalTime() {
    for (Popup& popup : _popupCfgs) popup.NextTime = 0;
}

}  // namespace UI::PopUps
