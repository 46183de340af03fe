#include "ui/sound/AudioManager.h"

#include "app/core/DebugUtil.h"
#include "assets/resources/ResourcesManager.h"
#include "engine/core/Singleton.h"
#include "ui/sound/Audio.h"

using Ferrunkit::Asset::ResourcesManager;
using Engine = Ferrunkit::Audio::AudioManager;

namespace {
struct CurrentMusic : Singleton<CurrentMusic> {
    std::string Path;
};
}  // namespace

// Lets its clip go; who still plays it, while it fades out, holds it.
static void Leave(std::string& path) {
    if (!path.empty()) ResourcesManager::Instance().ReleaseRes(path, true);
    path.clear();
}

static void StartMusic(const std::string& path, bool loop) {
    AudioClipPtr clip = ResourcesManager::Instance().LoadResource<AudioClip>(path);
    std::string& current = CurrentMusic::Instance().Path;
    if (!clip || path == current) return;
    Engine::Instance().PlayMusic(clip, {.Loop = loop, .Persist = true});
    Leave(current);
    current = path;
}

void AudioManager::PlayMusic(const std::string& name, bool loop) { StartMusic("Audios/BGM/" + name, loop); }

void AudioManager::PlayActivityMusic(const std::string& name, bool loop) {
    StartMusic("Audios/BGMActivity/" + name, loop);
}

void AudioManager::StopAllMusic() {
    Engine::Instance().StopAllMusic();
    Leave(CurrentMusic::Instance().Path);
}

void AudioManager::PauseAllMusic() { Engine::Instance().PauseAllMusic(); }

void AudioManager::ResumeAllMusic() {
    Ferrunkit::DebugUtil::Log("ResumeAllMusic");
    Engine::Instance().ResumeAllMusic();
}

int AudioManager::PlaySound(const std::string& name, bool loop) {
    return Engine::Instance().PlaySound("Audios/Sound/" + name, {.Loop = loop});
}

void AudioManager::StopSoundById(int id) { Engine::Instance().StopSoundById(id); }

void AudioManager::StopAllSound() { Engine::Instance().StopAllSounds(); }

void AudioManager::SetSuspended(bool suspended) { Engine::Instance().SetSuspended(suspended); }

bool AudioManager::MusicClose() { return Engine::Instance().MusicClose(); }

bool AudioManager::SoundClose() { return Engine::Instance().SoundClose(); }

void AudioManager::SetMusicClose(bool close) { Engine::Instance().SetMusicClose(close); }

void AudioManager::SetSoundClose(bool close) { Engine::Instance().SetSoundClose(close); }

void AudioManager::SetMusicEnable(bool enable) { Engine::Instance().GlobalMusicVolume = enable ? 1 : 0; }

void AudioManager::SetSoundEnable(bool enable) { Engine::Instance().GlobalSoundsVolume = enable ? 1 : 0; }
