#pragma once

// The spinner that holds the player while a server or the platform is asked.
class WaitingManager {
public:
    // It goes by itself after the time-out. Until the delay is over it takes all clicks without being seen.
    static void OpenWindow(float timeOut = 30, float delay = 0);
    static void CloseWindow();
    static bool IsOpening();
};
