#pragma once
#include <cstdint>
#include <vector>

#include "app/core/SubSystem.h"

namespace UI::PopUps {

// Knows from when on each small popup may come after a level. None is listed at present: home's queue asks for ratings
// and likes.
class PopupSubSystem : public Framework::GlobalSystem<PopupSubSystem> {
public:
    static constexpr const char* TypeName = "UI.PopUps.PopupSubSystem";
    enum class PopupType { LikeUs, RateUs, BindFacebook };

    void SetNextPopupTime(PopupType type, int64_t milliseconds);
    void ClearPopupIntervalTime();

private:
    struct Popup {
        PopupType Type;
        int64_t NextTime = 0;
    };
    std::vector<Popup> _popupCfgs;
};

}  // namespace UI::PopUps
