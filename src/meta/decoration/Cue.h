#pragma once
#include <memory>

#include "engine/core/Delegate.h"
#include "engine/scene/Routine.h"

// Lets a routine wait for a callback, which may also come at once or after the routine has ended:
//   Cue landed;
//   Fly(star, landed.Give());
//   co_await landed.Given();
class Cue {
public:
    Action Give() const {
        return [isGiven = _isGiven] { *isGiven = true; };
    }
    Wait Given() const {
        return Until([this] { return *_isGiven; });
    }

private:
    std::shared_ptr<bool> _isGiven = std::make_shared<bool>(false);
};
