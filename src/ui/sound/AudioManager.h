#pragma once
#include <string>

// The game's music and sounds, by the names of their files: AudioManager::PlaySound("sfx_button_s"). What isn't there
// is silent.
class AudioManager {
public:
    // One music at a time: the one before fades out. The one that plays already just goes on.
    static void PlayMusic(const std::string& name, bool loop = true);
    static void PlayActivityMusic(const std::string& name, bool loop = true);
    static void StopAllMusic();
    static void PauseAllMusic();
    static void ResumeAllMusic();

    static int PlaySound(const std::string& name, bool loop = false);  // an id, or -1 when nothing is heard
    static void StopSoundById(int id);
    static void StopAllSound();

    static void SetSuspended(bool suspended);  // while the game is put aside; what it holds paused stays so

    // The player's switches; true: off.
    static bool MusicClose();
    static bool SoundClose();
    static void SetMusicClose(bool close);
    static void SetSoundClose(bool close);

    // Silent, but going on.
    static void SetMusicEnable(bool enable);
    static void SetSoundEnable(bool enable);
};
