#pragma once
#include <string>
#include <vector>

#include "app/core/SubSystem.h"
#include "engine/core/Delegate.h"

namespace UI::PopUps {

// Whether there are mails that the player hasn't read.
class RedSpotSystem : public Framework::GlobalSystem<RedSpotSystem> {
public:
    static constexpr const char* TypeName = "UI.PopUps.RedSpotSystem";

    using DlgtHasRedSpot = Delegate<void(bool)>;
    DlgtHasRedSpot DlgtHasRedSpotEmail, DlgtHasRedSpotOther;

    void SetEmailRedSpot(const std::vector<std::string>& mailIds);
    void GetEmailRedSpot() const { DlgtHasRedSpotEmail(_emailRedSpotState); }

private:
    bool _emailRedSpotState = false;
};

}  // namespace UI::PopUps
