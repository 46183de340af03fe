#pragma once
#include <map>
#include <memory>
#include <optional>

#include "engine/core/Math.h"
#include "meta/aquarium/FishConfigManager.h"

namespace FishAndDeco {

class Fish;
class FishState;

// A fish itself only ever dives in (Spawn), swims and rests; the others are for whoever wants to tell it to.
enum class FishStateType { Idle, Move, Floating, Eating, Sleep, Spawn };

// What a rest or a swim is entered with.
struct FishStateData {
    ActionRow Config;
    Vec3 Target = {};
    std::optional<Vec3> ControlPoint = {};  // bends the way, which is then swum at a set speed; none: as chance has it
};

// What one fish is doing.
class FishFsm {
public:
    explicit FishFsm(Fish& fish);
    ~FishFsm();

    void ChangeTo(FishStateType type, const FishStateData& data = {});  // the present one begins anew
    void Update(float seconds);
    bool IsIn(FishStateType type) const { return _current == type; }

private:
    std::map<FishStateType, std::unique_ptr<FishState>> _states;
    std::optional<FishStateType> _current;
};

}  // namespace FishAndDeco
