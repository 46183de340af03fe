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
    ~AudioClip();
    void* Samples = nullptr;
};
using AudioClipPtr = std::shared_ptr<const AudioClip>;

// Plays one clip at a time. Without a sound device it is silent and keeps its time.
class AudioSource : public Component {
public:
    AudioClipPtr Clip;
    bool Loops = false;

    void Play();
    void Stop();
    void Pause();
    void Resume();
    bool IsPlaying() const;  // from the call of Play on; not while it pauses
    float Volume() const { return _volume; }
    void SetVolume(float volume);
    void SetPitch(float pitch);

protected:
    void OnDisable() override;

private:
    int _channel = -1;
    float _volume = 1, _pitch = 1;
    double _startedAt = 0, _pausedAt = 0;
    bool _plays = false;
};
