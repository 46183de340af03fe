#pragma once
#include <memory>
#include <string>
#include <string_view>

#include "engine/scene/Node.h"

// A sound. Who plays it shares it: a release of the cache never cuts it off.
struct AudioClip {
    std::string Name;
    float Length = 0;

    // OGG, which the packer makes, is decoded in the background, and not at all while the game is silent. WAV and MP3
    // are decoded at once.
    static std::shared_ptr<const AudioClip> Decode(std::string_view file, std::string name = "");

    struct Samples;
    std::shared_ptr<Samples> Sound;  // none while the game is silent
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

    // It comes from where its node is: whole up to one distance from the middle of the screen, and silent from another
    // on.
    bool IsPlaced = false;
    float MinDistance = 300, MaxDistance = 1500;
    struct Ears {
        float Left = 1, Right = 1;  // the part of it that is heard there
    };
    Ears Hearing() const;

protected:
    void OnFrame() override;
    void OnDisable() override { Stop(); }

private:
    bool Sounds() const;
    void StartWhenDecoded();
    void Place() const;

    std::shared_ptr<AudioClip::Samples> _coming;  // what plays already, but can't be heard yet
    bool _plays = false, _endless = false;
    double _startedAt = 0, _pausedAt = 0, _length = 0;
    float _volume = 1, _pitch = 1;
    int _channel = -1;      // of the mixer
    uint32_t _playing = 0;  // what it was given the channel for: by now it may be another's
};
