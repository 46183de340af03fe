#pragma once
#include "engine/scene/Node.h"

// A van for each upgrade that is on its way, with the time that it still takes. A click on one shows its facility.
class DeliveryColumn : public Component {
public:
    void Refresh();

private:
    void OnCreate() override;
    Node& MakeDelivery(int facilityId);
    void ShowArrows();

    Ref<Node> _content;
};
