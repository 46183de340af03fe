#pragma once
#include <memory>
#include <string>
#include <string_view>

#include "engine/scene/Node.h"

// A decoded sound. Who plays it shares it: a release of the cache never cuts it off.
struct AudioClip {
    std::string Name;
    float Length = 0;
    static std::shared_ptr<const AudioClip> Decode(std::string_view file, std::string name = "");  // WAV, OGG or MP3
    AudioClip() = default;
    AudioClip(const AudioClip&) = delete;
    ~AudioClip();
    void* Samples = nullptr;  // none while the game is silent
};
using AudioClipPtr = std::shared_ptr<const AudioClip>;

// Plays one clip at a time. Without a sound device it is silent and keeps its time.
class AudioSource : public Component {
public:
    AudioClipPtr Clip;
    bool Loops = false;

    static void OpenDevice();  // until then the game is silent

    void Play();  // from the start
    void Stop();
    void Pause();
    void Resume();
    bool IsPlaying() const;  // from the call of Play on; not while it pauses
    float Volume() const { return _volume; }
    void SetVolume(float volume);
    void SetPitch(float pitch) { _pitch = pitch; }  // of what it plays from now on

protected:
    void OnDisable() override { Stop(); }

private:
    bool Sounds() const;

    bool _plays = false, _endless = false;
    double _startedAt = 0, _pausedAt = 0, _length = 0;
    float _volume = 1, _pitch = 1;
    int _channel = -1;      // of the mixer
    uint32_t _playing = 0;  // what it was given the channel for: by now it may be another's
};
