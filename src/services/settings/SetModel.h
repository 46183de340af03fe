#pragma once

// The player's switches for music, sounds and vibration, which the save keeps.
class SetModel {
public:
    static void Init();  // music and sounds are as the player left them
    static bool MusicClose();
    static void SetMusicClose(bool close);
    static bool SoundClose();
    static void SetSoundClose(bool close);
    static bool ShakeEnable();
    static void SetShakeEnable(bool enable);
};
