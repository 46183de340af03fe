#pragma once
#include "engine/scene/Node.h"
#include "player/fashion/EmployeeType.h"

class OssaController;

// Where one of the staff stands in the window of outfits: in what is worn, or in what the player has tapped.
class FittingStand : public Component {
public:
    void Init(EmployeeType type, Ref<Node> effect);
    void Dress(int outfit);  // with a puff; 0: the usual look

private:
    void Load(int outfit, bool withEffect);
    void Replace(const Ref<OssaController>& figure, int outfit, bool withEffect);
    void Pose();

    EmployeeType _type = EmployeeType::NONE;
    Ref<Node> _effect;
    Ref<OssaController> _figure;
    int _shown = -1, _wanted = -1;  // outfits
};
