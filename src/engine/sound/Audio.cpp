#include "engine/sound/Audio.h"

#include <SDL2/SDL.h>
#include <SDL2/SDL_mixer.h>

#include <future>

#include "engine/core/Log.h"
#include "engine/scene/Clock.h"
#include "engine/sound/OggFile.h"

constexpr int Rate = 44100, Channels = 2, BytesPerSecond = Rate * Channels * 2;

// As the mixer takes them. They may still be on their way from another thread.
struct AudioClip::Samples {
    explicit Samples(std::string bytes) : _bytes(std::move(bytes)) {}
    explicit Samples(std::future<std::string> coming) : _coming(std::move(coming)) {}

    bool AreThere() {
        if (_coming.valid() && _coming.wait_for(std::chrono::seconds(0)) == std::future_status::ready)
            _bytes = _coming.get();
        return !_coming.valid();
    }
    std::string_view Bytes() const { return _bytes; }
    Mix_Chunk* Chunk() {
        if (!_chunk.abuf) _chunk = {0, reinterpret_cast<Uint8*>(_bytes.data()), Uint32(_bytes.size()), MIX_MAX_VOLUME};
        return &_chunk;
    }

private:
    std::future<std::string> _coming;
    std::string _bytes;
    Mix_Chunk _chunk{};
};
using SamplesPtr = std::shared_ptr<AudioClip::Samples>;

namespace {
// The sound device, or one that only pretends: it takes part in decoding, but nothing is played on it.
class Mixer : public Singleton<Mixer> {
public:
    Mixer() { Open("dummy"); }
    ~Mixer() {
        Mix_CloseAudio();
        _voices.clear();
    }

    void OpenReal() {
        Mix_CloseAudio();
        _sounds = Open(nullptr);
        if (_sounds) return;
        Log::Info(std::string("no sound: ") + SDL_GetError());
        Open("dummy");
    }
    bool Sounds() const { return _sounds; }

    // A free channel for this clip, kept until it has sounded.
    int Start(const SamplesPtr& clip, bool loops, float volume, uint32_t& playing) {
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
        Mix_PlayChannel(int(channel), clip->Chunk(), loops ? -1 : 0);
        return int(channel);
    }
    void Halt(int channel) {
        Mix_HaltChannel(channel);
        _voices[size_t(channel)].Clip = nullptr;
    }
    bool Has(int channel, uint32_t playing) const {
        return size_t(channel) < _voices.size() && _voices[size_t(channel)].Playing == playing && Mix_Playing(channel);
    }
    // Not the mixer's loudest: many sounds at once would distort each other.
    static int Loudness(float volume) { return int(Clamp01(volume) * 0.75f * MIX_MAX_VOLUME + 0.5f); }

private:
    struct Voice {
        SamplesPtr Clip;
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

// Samples of 16 bits, at the mixer's rate and with its channels.
static std::string ForMixer(std::string_view samples, int channels, int rate) {
    SDL_AudioStream* stream = SDL_NewAudioStream(AUDIO_S16SYS, Uint8(channels), rate, AUDIO_S16SYS, Channels, Rate);
    if (!stream) return {};
    SDL_AudioStreamPut(stream, samples.data(), int(samples.size()));
    SDL_AudioStreamFlush(stream);
    std::string bytes(size_t(SDL_AudioStreamAvailable(stream)), '\0');
    SDL_AudioStreamGet(stream, bytes.data(), int(bytes.size()));
    SDL_FreeAudioStream(stream);
    return bytes;
}

static bool ReadInBackground(std::string_view file, AudioClip& clip) {
    std::shared_ptr<OggFile> ogg = file.starts_with("OggS") ? OggFile::Open(std::string(file)) : nullptr;
    if (!ogg) return false;
    clip.Length = float(ogg->Seconds());
    if (!Mixer::HasInstance() || !Mixer::Instance().Sounds()) return true;
    auto decode = [ogg] { return ForMixer(ogg->Decode(), ogg->Channels(), ogg->Rate()); };
    clip.Sound = std::make_shared<AudioClip::Samples>(std::async(std::launch::async, decode));
    return true;
}

static bool ReadAtOnce(std::string_view file, AudioClip& clip) {
    Mixer& mixer = Mixer::Instance();
    SDL_RWops* source = SDL_RWFromConstMem(file.data(), int(file.size()));
    Mix_Chunk* chunk = Mix_LoadWAV_RW(source, false);
    SDL_RWclose(source);
    if (!chunk) return false;
    clip.Length = float(chunk->alen) / BytesPerSecond;
    if (mixer.Sounds())
        clip.Sound = std::make_shared<AudioClip::Samples>(std::string(chunk->abuf, chunk->abuf + chunk->alen));
    Mix_FreeChunk(chunk);
    return true;
}

AudioClipPtr AudioClip::Decode(std::string_view file, std::string name) {
    auto clip = std::make_shared<AudioClip>();
    clip->Name = std::move(name);
    if (ReadInBackground(file, *clip) || ReadAtOnce(file, *clip)) return clip;
    Log::Error("the sound " + clip->Name + " can't be read: " + SDL_GetError());
    return nullptr;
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
    _coming = Clip->Sound;
    if (_volume > 0) StartWhenDecoded();  // begun in silence, it would click once its volume comes
}

void AudioSource::StartWhenDecoded() {
    if (!_coming || _pausedAt > 0 || !_coming->AreThere()) return;
    SamplesPtr samples = std::exchange(_coming, nullptr);
    if (_pitch != 1) {  // faster and higher, or slower and lower
        samples = std::make_shared<AudioClip::Samples>(ForMixer(samples->Bytes(), Channels, int(Rate * _pitch)));
    }
    _channel = Mixer::Instance().Start(samples, _endless, _volume, _playing);
    Place();
}

void AudioSource::OnFrame() {
    StartWhenDecoded();
    Place();
}

AudioSource::Ears AudioSource::Hearing() const {
    if (!IsPlaced) return {};
    Vec2 place = Host().Position().Flat();
    float distance = Distance(place, {}), side = std::clamp(place.X / std::max(MaxDistance, 1.0f), -1.0f, 1.0f);
    float near = distance <= MinDistance ? 1 : Clamp01((MaxDistance - distance) / (MaxDistance - MinDistance));
    return {near * std::min(1 - side, 1.0f), near * std::min(1 + side, 1.0f)};
}

void AudioSource::Place() const {
    if (!IsPlaced || !Sounds()) return;
    auto [left, right] = Hearing();
    Mix_SetPanning(_channel, Uint8(left * 255), Uint8(right * 255));
}

bool AudioSource::Sounds() const {
    return _channel >= 0 && Mixer::HasInstance() && Mixer::Instance().Has(_channel, _playing);
}

void AudioSource::Stop() {
    if (_pausedAt > 0 || Mixer::Loudness(_volume) == 0) {  // a fade from silence would never end
        if (Sounds()) Mixer::Instance().Halt(_channel);
    } else if (IsPlaying()) {                            // else its last moment may still sound
        if (Sounds()) Mix_FadeOutChannel(_channel, 10);  // cut off at once, it would click
    }
    _coming = nullptr;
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
    if (volume > 0) StartWhenDecoded();
    if (Sounds()) Mix_Volume(_channel, Mixer::Loudness(volume));
}
