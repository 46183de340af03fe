/*
 * Plays short vibrations, either as a named feeling or for a given time. One singleton holds the
 * vibrator, the version of its interface and the player's switch. The vibrator must be set before
 * Init, which reads the version from it; until then, and while the switch is off, requests do
 * nothing.
 */
#include "ui/haptics/HapticsManager.h"

#include "app/core/DebugUtil.h"
#include "engine/core/Singleton.h"

namespace {
struct State : Singleton<State> {
    std::unique_ptr<Vibrator> Device;
    int Version = -1;  // of the device's interface; below 0: there is nothing to vibrate with
    bool IsActive = false, IsSupported = false;
};

struct Feeling {
    Vibrator::Times Times;
    std::vector<int> Strengths;
};
}  // namespace

// Times alternate between off and on, and strengths match them by position. Success starts without
// a wait: 20 ms light, 20 ms pause, 80 ms heavy.
static Feeling FeelingOf(HapticTypes type) {
    constexpr int light = 40, medium = 120, heavy = 255;
    switch (type) {
        case HapticTypes::Selection: return {{20}, {light}};
        case HapticTypes::Success: return {{0, 20, 20, 80}, {0, light, 0, heavy}};
        case HapticTypes::Warning: return {{0, 80, 20, 40}, {0, heavy, 0, medium}};
        case HapticTypes::Failure: return {{0, 40, 20, 40, 20, 80, 20, 20}, {0, medium, 0, medium, 0, heavy, 0, light}};
        case HapticTypes::Light: return {{0, 20}, {0, light}};
        case HapticTypes::Medium: return {{0, 40}, {0, medium}};
        case HapticTypes::Heavy: return {{0, 80}, {0, heavy}};
        default: return {};
    }
}

void HapticsManager::SetVibrator(std::unique_ptr<Vibrator> vibrator) { State::Instance().Device = std::move(vibrator); }

void HapticsManager::Init() {
    State& state = State::Instance();
    // This overrides an earlier SetActive(false), so a stored choice has to be applied after Init.
    state.IsActive = true;
    if (!state.Device || state.Version >= 0) return;
    try {
        std::string system = state.Device->SystemDescription();
        // "API-29 (" gives "29 " after the first '-', and stoi stops at the blank. Text without a
        // number throws, which leaves Version below 0.
        state.Version = std::stoi(system.substr(system.find('-') + 1, 3));
        state.IsSupported = true;
    } catch (const std::exception& error) {
        Ferrunkit::DebugUtil::LogWarning("cannot init haptics:{0}", error.what());
    }
}

// The device stays, so that a later Init can read the version again.
void HapticsManager::Release() { State::Instance().Version = -1; }

void HapticsManager::Haptics(HapticTypes type) {
    if (!Active() || !Avaiable() || type == HapticTypes::None) return;
    auto [times, strengths] = FeelingOf(type);
    Vibrator& device = *State::Instance().Device;
    if (times.empty()) {
        device.Pulse(200);
    } else if (State::Instance().Version > 25) {
        device.Waveform(times, strengths);
    } else {
        device.Pattern(times);
    }
}

void HapticsManager::Vibrate(int64_t milliseconds) {
    if (Active() && Avaiable()) State::Instance().Device->Pulse(milliseconds);
}

bool HapticsManager::Active() { return State::Instance().IsActive; }

void HapticsManager::SetActive(bool active) { State::Instance().IsActive = active; }

bool HapticsManager::Avaiable() { return State::Instance().Version >= 0; }
bool HapticsManager::IsHapticsSupported() { return State::Instance().IsSupported; }
