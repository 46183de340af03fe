#include "app/states/APTModel.h"

#include <chrono>
#include <optional>
#include <utility>

#include "app/core/DebugUtil.h"
#include "engine/core/Singleton.h"

using Ferrunkit::DebugUtil;
using Moment = std::chrono::steady_clock::time_point;

namespace {
struct Recording : Singleton<Recording> {
    std::optional<Moment> From;
    const char* State = "";
    APTModel::Tuner Tuner = nullptr;
};
}  // namespace

APTModel::State APTModel::APTGetState(SceneType type) {
    switch (type) {
        case SceneType::Login: return State::Login;
        case SceneType::Loading: return State::Loading;
        case SceneType::Home: return State::Home;
        case SceneType::HotelGame: return State::Hotel;
        case SceneType::Chapter: return State::Chapter;
        default: return State::Invalid;
    }
}

void APTModel::StartRecording(State state) {
    static const char* const names[] = {"Invalid", "Launch", "Chapter", "Home", "Hotel", "Loading", "Login", "World"};
    if (Recording::Instance().From) {
        DebugUtil::LogError("[APT]APTRecordResult is not null, force stop");
        StopRecording();
    }
    Recording::Instance().From = std::chrono::steady_clock::now();
    Recording::Instance().State = names[int(state)];
    DebugUtil::Log("[APT]Start Recording, state:{0}", names[int(state)]);
}

void APTModel::StopRecording() {
    auto from = std::exchange(Recording::Instance().From, std::nullopt);
    if (!from) return;
    std::chrono::duration<double> seconds = std::chrono::steady_clock::now() - *from;
    DebugUtil::Log("[APT]Stop Recording after {0:F3} s", seconds.count());
    if (Tuner tuner = Recording::Instance().Tuner) tuner(Recording::Instance().State, seconds.count());
}

void APTModel::ReportTo(Tuner tuner) { Recording::Instance().Tuner = tuner; }
