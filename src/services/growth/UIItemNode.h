#pragma once
#include "engine/scene/Component.h"
#include "services/growth/GrowthModel.h"

namespace Growth {

// One reward in the fund's window. It is claimed here, or tells why it can't be.
class UIItemNode : public Component {
public:
    void SetConfig(Row<Reward> reward);
    void SetNode();  // shows its status, and sparkles when it has become claimable
    void Claim();

private:
    void OnCreate() override;
    void Explain();
    Routine Sparkle();

    Row<Reward> _reward;
    Model::ItemStatus _shownStatus = Model::ItemStatus::locked;
};

}  // namespace Growth
