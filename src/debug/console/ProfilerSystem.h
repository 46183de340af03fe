/*
 * Divides the frames counted while Enable is set by the time they took, anew whenever more than
 * FpsInterval seconds have gathered: the first 31 frames, in 1.03 seconds, give about 30.1.
 */
#pragma once
#include "app/core/SubSystem.h"

namespace Framework {

// Counts the frames of each second.
class ProfilerSystem : public GlobalSystem<ProfilerSystem> {
public:
    static constexpr float FpsInterval = 1;

    bool Enable = false;

    float FPS() const { return _rate; }

    void Update(float seconds) override {
        if (!Enable) return;
        ++_frames;
        for (_passed += seconds; _passed > FpsInterval; _passed -= FpsInterval) {
            _rate = float(_frames) / _passed;
            _frames = 0;
        }
    }

private:
    int _frames = 0;
    float _passed = 0, _rate = 0;
};

}  // namespace Framework
