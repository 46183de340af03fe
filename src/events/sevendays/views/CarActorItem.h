#pragma once
#include <vector>

#include "engine/core/Math.h"
#include "engine/scene/Component.h"

class OssaController;

namespace SevenDaysCarnival {

// The carnival's car. It leans with the road, up or down.
class CarActorItem : public Component {
public:
    void Init();
    Routine Go(std::vector<Ref<Node>> path, float timeScale);  // from where it stands; at scale 1 a node a second
    void SetCarState(Vec3 facing, bool isMoving);              // a facing of no length keeps the last one
    void ResetToOrigin();

private:
    Ref<OssaController> _figure;
    Vec3 _origin;
    Quat _originTurn;
    Vec3 _facing{1, 0, 0};
};

}  // namespace SevenDaysCarnival
