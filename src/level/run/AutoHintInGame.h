#pragma once

// On the first levels, makes the most useful facility blink when the player hasn't tapped for a while.
class AutoHintInGame {
public:
    static bool IsFitLevel();
    static void Start();
    static void Stop();
    static void Reset();  // the player has tapped
    static void Tick(float seconds);

    // True when a hint was given.
    static bool TryCheck();
    static bool CheckGuestIn();
    static bool CheckDirtyRoom();
    static bool CheckServiceOrder();
};
