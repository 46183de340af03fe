#include "engine/sound/Audio.h"

#include <SDL2/SDL.h>
#include <SDL2/SDL_mixer.h>

#include "engine/core/Log.h"
#include "engine/scene/Clock.h"

constexpr int Rate = 44100, Channels = 2, BytesPerSecond = Rate * Channels * 2;

namespace {
// The sound device, or one that only pretends: it takes part in decoding, but nothing is played on it.
class Mixer : public Singleton<Mixer> {
public:
    Mixer() { Open("dummy"); }
    ~Mixer() {
        _voices.clear();
        Mix_CloseAudio();
    }

    void OpenReal() {
        Mix_CloseAudio();
        _sounds = Open(nullptr);
        if (!_sounds) Log::Info(std::string("no sound: ") + SDL_GetError()), Open("dummy");
    }
    bool Sounds() const { return _sounds; }

    // A free channel for this clip, kept until it has sounded.
    int Start(const AudioClipPtr& clip, bool loops, float volume, uint32_t& playing) {
        for (size_t i = 0; i < _voices.size(); ++i) {
            if (!Mix_Playing(int(i))) _voices[i].Clip = nullptr;
        }
        size_t channel = size_t(std::ranges::find(_voices, nullptr, &Voice::Clip) - _voices.begin());
        if (channel == _voices.size()) {
            _voices.resize(_voices.size() + 16);
            Mix_AllocateChannels(int(_voices.size()));
        }
        _voices[channel] = {clip, playing = ++_lastPlaying};
        Mix_Volume(int(channel), Loudness(volume));
        Mix_PlayChannel(int(channel), static_cast<Mix_Chunk*>(clip->Samples), loops ? -1 : 0);
        return int(channel);
    }
    bool Has(int channel, uint32_t playing) const {
        return size_t(channel) < _voices.size() && _voices[size_t(channel)].Playing == playing && Mix_Playing(channel);
    }
    static int Loudness(float volume) { return int(Clamp01(volume) * MIX_MAX_VOLUME + 0.5f); }

private:
    struct Voice {
        AudioClipPtr Clip;
        uint32_t Playing = 0;
    };

    bool Open(const char* driver) {
        SDL_QuitSubSystem(SDL_INIT_AUDIO);
        SDL_SetHint(SDL_HINT_AUDIODRIVER, driver);
        return Mix_OpenAudioDevice(Rate, AUDIO_S16SYS, Channels, 1024, nullptr, 0) == 0;
    }

    std::vector<Voice> _voices;  // by their channel
    uint32_t _lastPlaying = 0;
    bool _sounds = false;
};
}  // namespace

// --- Clips ----------------------------------------------------------------------------------------------------------

AudioClipPtr AudioClip::Decode(std::string_view file, std::string name) {
    Mixer& mixer = Mixer::Instance();
    SDL_RWops* source = SDL_RWFromConstMem(file.data(), int(file.size()));
    Mix_Chunk* samples = Mix_LoadWAV_RW(source, 0);
    SDL_RWclose(source);
    if (!samples) {
        Log::Error("the sound " + name + " can't be read: " + SDL_GetError());
        return nullptr;
    }
    auto clip = std::make_shared<AudioClip>();
    clip->Name = std::move(name);
    clip->Length = float(samples->alen) / BytesPerSecond;
    clip->Samples = samples;
    if (!mixer.Sounds()) Mix_FreeChunk(static_cast<Mix_Chunk*>(std::exchange(clip->Samples, nullptr)));
    return clip;
}

AudioClip::~AudioClip() {
    if (Samples) Mix_FreeChunk(static_cast<Mix_Chunk*>(Samples));
}

// The same sound, faster and higher or slower and lower.
static AudioClipPtr AtPitch(const AudioClip& clip, float pitch) {
    auto* samples = static_cast<Mix_Chunk*>(clip.Samples);
    SDL_AudioStream* stream =
        SDL_NewAudioStream(AUDIO_S16SYS, Channels, int(Rate * pitch), AUDIO_S16SYS, Channels, Rate);
    SDL_AudioStreamPut(stream, samples->abuf, int(samples->alen));
    SDL_AudioStreamFlush(stream);
    int size = SDL_AudioStreamAvailable(stream);
    auto* bytes = static_cast<Uint8*>(SDL_malloc(size_t(size)));
    SDL_AudioStreamGet(stream, bytes, size);
    SDL_FreeAudioStream(stream);
    auto changed = std::make_shared<AudioClip>();
    Mix_Chunk* chunk = Mix_QuickLoad_RAW(bytes, Uint32(size));
    chunk->allocated = 1;  // the bytes go with it
    changed->Samples = chunk;
    return changed;
}

// --- Sources --------------------------------------------------------------------------------------------------------

void AudioSource::OpenDevice() { Mixer::Instance().OpenReal(); }

void AudioSource::Play() {
    Stop();
    if (!Clip) return;
    _plays = true;
    _endless = Loops;
    _startedAt = Clock::Instance().SinceStart();
    _length = Clip->Length / _pitch;
    if (Clip->Samples) {
        _channel = Mixer::Instance().Start(_pitch == 1 ? Clip : AtPitch(*Clip, _pitch), Loops, _volume, _playing);
    }
}

bool AudioSource::Sounds() const {
    return _channel >= 0 && Mixer::HasInstance() && Mixer::Instance().Has(_channel, _playing);
}

void AudioSource::Stop() {
    if (_pausedAt > 0) {
        if (Sounds()) Mix_HaltChannel(_channel);
    } else if (IsPlaying()) {                            // else its last moment may still sound
        if (Sounds()) Mix_FadeOutChannel(_channel, 10);  // cut off at once, it would click
    }
    _plays = false;
    _pausedAt = 0;
    _channel = -1;
}

void AudioSource::Pause() {
    if (!IsPlaying()) return;
    _pausedAt = Clock::Instance().SinceStart();
    if (Sounds()) Mix_Pause(_channel);
}

void AudioSource::Resume() {
    if (_pausedAt == 0) return;
    _startedAt += Clock::Instance().SinceStart() - _pausedAt;
    _pausedAt = 0;
    if (Sounds()) Mix_Resume(_channel);
}

bool AudioSource::IsPlaying() const {
    return _plays && _pausedAt == 0 && (_endless || Clock::Instance().SinceStart() - _startedAt < _length);
}

void AudioSource::SetVolume(float volume) {
    _volume = volume;
    if (Sounds()) Mix_Volume(_channel, Mixer::Loudness(volume));
}
