#pragma once
#include <cstdint>
#include <memory>
#include <string>
#include <vector>

enum class HapticTypes { Selection, Success, Warning, Failure, Light, Medium, Heavy, None };

// What a device vibrates with. A desktop has none.
class Vibrator {
public:
    using Times = std::vector<int64_t>;  // milliseconds
    virtual ~Vibrator() = default;
    virtual std::string SystemDescription() = 0;  // names the version of its interface: "... / API-29 (...)"
    virtual void Pulse(int64_t milliseconds) = 0;
    virtual void Waveform(const Times& times, const std::vector<int>& strengths) = 0;  // 0 to 255; from version 26 on
    virtual void Pattern(const Times& offAndOn) = 0;
};

// Lets the player feel what happens, when the player likes that and the device can.
class HapticsManager {
public:
    static void Init();
    static void Release();
    static void Haptics(HapticTypes type);
    static void Vibrate(int64_t milliseconds);

    static bool Active();
    static void SetActive(bool active);
    static bool Avaiable();            // the device can vibrate; not known before Init
    static bool IsHapticsSupported();  // the same, but it holds after Release too

    static void SetVibrator(std::unique_ptr<Vibrator> vibrator);  // before Init
};
