/*
 * Puts a recording vibrator under HapticsManager and compares what reaches it as text. A kind of
 * feedback goes through the manager, which picks the call by the system's description, and Write
 * turns that call into a line such as "pulse 200;". Nothing gets through before Init or after
 * Release.
 */
#include "ui/haptics/HapticsManager.h"

#include "TestEngine.h"

namespace {

// Writes down what it is told.
struct RecordingVibrator : Vibrator {
    std::string System;
    // A reference to the test's own string, because the manager takes over the vibrator itself.
    std::string& Felt;
    RecordingVibrator(std::string system, std::string& felt) : System(std::move(system)), Felt(felt) {}

    template <class T>
    void Write(const char* how, const std::vector<T>& numbers) {
        Felt += how;
        for (T number : numbers) Felt += ' ' + std::to_string(number);
        Felt += ';';
    }
    std::string SystemDescription() override { return System; }
    void Pulse(int64_t milliseconds) override { Write("pulse", Times{milliseconds}); }
    void Waveform(const Times& times, const std::vector<int>& strengths) override {
        Write("wave", times);
        Write("of", strengths);
    }
    void Pattern(const Times& offAndOn) override { Write("pattern", offAndOn); }
};

}  // namespace

TEST_CASE("each kind of feedback feels as the device allows") {
    // The API level in the description decides: 29 gets a waveform with strengths, 25 the same
    // times as a pattern without them, and a text without a level gets nothing. A type outside the
    // named ones falls back to a plain pulse.
    struct {
        const char* System;
        HapticTypes Type;
        const char* Felt;
    } cases[] = {
        {"OS 10 / API-29 (Q)", HapticTypes::Medium, "wave 0 40;of 0 120;"},
        {"OS 10 / API-29 (Q)", HapticTypes::Success, "wave 0 20 20 80;of 0 40 0 255;"},
        {"OS 7 / API-25 (N)", HapticTypes::Medium, "pattern 0 40;"},
        {"OS 10 / API-29 (Q)", HapticTypes::None, ""},
        {"OS 10 / API-29 (Q)", HapticTypes(12), "pulse 200;"},
        {"something else", HapticTypes::Medium, ""},
    };
    for (auto& [system, type, expected] : cases) {
        CAPTURE(expected);
        TestEngine engine;
        Log::SetSink([](LogLevel, std::string_view) {});
        std::string felt;
        HapticsManager::SetVibrator(std::make_unique<RecordingVibrator>(system, felt));
        // The vibrator is set but Init hasn't run, so this must leave no trace in the text
        // compared below.
        HapticsManager::Haptics(type);
        CHECK_FALSE(HapticsManager::Avaiable());
        HapticsManager::Init();
        HapticsManager::Haptics(type);
        CHECK(felt == expected);

        felt.clear();
        HapticsManager::SetActive(false);
        HapticsManager::Haptics(HapticTypes::Heavy);
        // Switched on again before Release, so that the silence after it is due to the release and
        // not to the switch.
        HapticsManager::SetActive(true);
        HapticsManager::Release();
        HapticsManager::Vibrate(50);
        CHECK(felt.empty());
    }
    // No vibrator has been set for this engine, and the calls must simply do nothing.
    TestEngine desktop;
    HapticsManager::Init();
    HapticsManager::Vibrate(50);
    CHECK_FALSE(HapticsManager::Avaiable());
}
