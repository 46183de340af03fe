#pragma once
#include <map>
#include <string>

#include "app/core/Manager.h"
#include "engine/sound/Audio.h"

namespace Ferrunkit::Audio {

// What a clip is played with. Fades take seconds of real time.
struct AudioOptions {
    float Volume = 1;
    bool Loop = false;
    bool Persist = false;  // goes on when the scene changes
    float FadeIn = 1, FadeOut = 1;
    float Pitch = 1;
    Ref<Node> SourceTransform;  // where it comes from, and ends with; none: from everywhere
};

// A clip that is being played. It fades in from silence, and out when it is stopped.
class Audio {
public:
    Audio(int id, Node& place, AudioClipPtr clip, const AudioOptions& options);
    Audio(const Audio&) = delete;
    ~Audio();

    void Play(float volume);
    void Stop(float fadeOut = -1);  // 0 or less: as it was told at the start
    void Pause();
    void Resume();
    void SetVolume(float volume, float fadeSeconds) { SetVolume(volume, fadeSeconds, _volume); }
    void SetVolume(float volume, float fadeSeconds, float startVolume);
    void SetPitch(float pitch);
    // From the middle of the screen: up to the first distance it is whole, from the second on silent.
    void Set3DMinDistance(float distance);
    void Set3DMaxDistance(float distance);
    void Set3DDistances(float min, float max) { Set3DMinDistance(min), Set3DMaxDistance(max); }

    int Id() const { return _id; }
    const AudioClipPtr& Clip() const { return _clip; }
    float Volume() const { return _volume; }
    bool Playing() const { return _playing; }
    bool Paused() const { return _paused; }

private:
    friend class AudioManager;
    void FadeTo(float volume);
    void SetSuspended(bool suspended);
    void Update(float channelVolume, bool focused);

    int _id;
    AudioClipPtr _clip;
    AudioOptions _options;
    Ref<AudioSource> _source;
    float _volume = 0, _target = 0, _start = 0;
    float _fadeSeconds = -1;  // of this one fade; below 0: the usual ones
    float _faded = 0;         // seconds of the fade that have passed
    bool _playing = false, _paused = false, _suspended = false, _stopping = false, _activated = false;
};

// All that is heard: music and sounds, as many at once as are asked for.
class AudioManager : public Manager<AudioManager> {
public:
    static constexpr const char* TypeName = "Ferrunkit.Audio.AudioManager";

    float GlobalVolume = 1, GlobalMusicVolume = 1, GlobalSoundsVolume = 1;
    bool IgnoreDuplicateMusic = false, IgnoreDuplicateSounds = false;  // a clip that plays isn't started once more

    // Both answer an id. The music so far fades out, in so many seconds or, below 0, as it was told to.
    int PlayMusic(AudioClipPtr clip, const AudioOptions& options = {}, float currentFadeOut = -1);
    int PlaySound(AudioClipPtr clip, AudioOptions options = {});               // -1 while sounds are closed
    int PlaySound(const std::string& path, const AudioOptions& options = {});  // -1 also when there is no such clip

    // Music that is closed pauses, and so does what is started meanwhile. Sounds that are closed end.
    bool MusicClose() const { return _musicClose; }
    bool SoundClose() const { return _soundClose; }
    void SetMusicClose(bool close);
    void SetSoundClose(bool close);

    void StopSoundById(int id);
    void StopAllMusic(float fadeOut = -1);
    void StopAllSounds();
    void StopAll(float fadeOut = -1) { StopAllMusic(fadeOut), StopAllSounds(); }
    void PauseAllMusic();
    void PauseAllSounds();
    void PauseAll() { PauseAllMusic(), PauseAllSounds(); }
    void ResumeAllMusic();  // unless music is closed
    void ResumeAllSounds();
    void ResumeAll() { ResumeAllMusic(), ResumeAllSounds(); }
    void SetSuspended(bool suspended);  // silences all, and afterwards each is paused or not as it was

    // Null when there is none.
    Audio* GetMusicAudio(int id) { return Find(_music, id); }
    Audio* GetSoundAudio(int id) { return Find(_sounds, id); }
    Audio* GetMusicAudio(const AudioClipPtr& clip) { return Find(_music, clip); }
    Audio* GetSoundAudio(const AudioClipPtr& clip) { return Find(_sounds, clip); }
    Audio* GetAudio(int id) { return GetMusicAudio(id) ? GetMusicAudio(id) : GetSoundAudio(id); }
    Audio* GetAudio(const AudioClipPtr& clip) {
        return GetMusicAudio(clip) ? GetMusicAudio(clip) : GetSoundAudio(clip);
    }
    bool AnyMusicPlaying() const;
    int GetNativeAudioId() { return _nextNativeId--; }  // for what the platform plays itself: never one of ours

private:
    using Channel = std::map<int, Audio>;  // by id
    static Audio* Find(Channel& channel, int id);
    static Audio* Find(Channel& channel, const AudioClipPtr& clip);
    Audio& Add(Channel& channel, AudioClipPtr clip, const AudioOptions& options);
    void Update(Channel& channel, float volume);
    void OnCreate() override;
    void OnFrame() override;
    void OnFocus(bool focused) override { _focused = focused; }
    void OnSceneLoaded(const std::string& scene);

    Channel _music, _sounds;
    int _nextId = 0, _nextNativeId = -100;
    bool _musicClose = false, _soundClose = false, _suspended = false, _focused = true;
};

}  // namespace Ferrunkit::Audio
