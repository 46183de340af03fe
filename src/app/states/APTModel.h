#pragma once
#include "app/states/SceneType.h"

// Measures how long the changes between scenes take.
class APTModel {
public:
    enum class State { Invalid, Launch, Chapter, Home, Hotel, Loading, Login, World };

    static State APTGetState(SceneType type);
    static void StartRecording(State state);  // ends one that runs
    static void StopRecording();

    using Tuner = void (*)(const char* state, double seconds);
    static void ReportTo(Tuner tuner);  // besides the log
};
