#include <SDL2/SDL_mixer.h>

#include <cstdlib>

#include "TestEngine.h"
#include "engine/core/Log.h"
#include "engine/sound/Audio.h"

// A WAV file of silence: mono, 16 bits, 8000 samples a second.
static std::string Silence(float seconds) {
    auto number = [](uint32_t value, int bytes) { return std::string(reinterpret_cast<char*>(&value), size_t(bytes)); };
    std::string samples(size_t(seconds * 8000) * 2, '\0');
    return "RIFF" + number(uint32_t(36 + samples.size()), 4) + "WAVEfmt " + number(16, 4) + number(1, 2) +
           number(1, 2) + number(8000, 4) + number(16000, 4) + number(2, 2) + number(16, 2) + "data" +
           number(uint32_t(samples.size()), 4) + samples;
}

namespace {
// With a sound device that nobody hears.
struct SoundingEngine : TestEngine {
    SoundingEngine() {
        setenv("SDL_AUDIODRIVER", "dummy", 1);
        AudioSource::OpenDevice();
    }
};
}  // namespace

TEST_CASE("a song that has faded to silence is out of the memory once it is stopped") {
    SoundingEngine engine;
    AudioSource& radio = engine.Root("radio").Add<AudioSource>();
    radio.Clip = AudioClip::Decode(Silence(0.5f));
    radio.Loops = true;
    radio.Play();
    CHECK(radio.Clip->Sound.use_count() == 2);
    radio.SetVolume(0);
    radio.Stop();
    CHECK(radio.Clip->Sound.use_count() == 1);
}

TEST_CASE("a sound that is told its volume after its start begins only then, or it would click in its middle") {
    SoundingEngine engine;
    AudioSource& bell = engine.Root("bell").Add<AudioSource>();
    bell.Clip = AudioClip::Decode(Silence(5));
    bell.SetVolume(0);
    bell.Play();
    CHECK(Mix_Playing(-1) == 0);
    bell.SetVolume(1);
    CHECK(Mix_Playing(-1) == 1);

    AudioSource& radio = engine.Root("radio").Add<AudioSource>();  // turned off, it goes on
    radio.Clip = bell.Clip;
    radio.SetVolume(0);
    radio.Play();
    engine.Run(0.1);
    CHECK(Mix_Playing(-1) == 2);
}

TEST_CASE("a sound keeps its time, with and without a device") {
    for (bool device : {false, true}) {
        CAPTURE(device);
        setenv("SDL_AUDIODRIVER", "dummy", 1);
        TestEngine engine;
        if (device) AudioSource::OpenDevice();
        AudioSource& source = engine.Root("bell").Add<AudioSource>();
        source.Play();
        CHECK_FALSE(source.IsPlaying());  // without a clip

        source.Clip = AudioClip::Decode(Silence(0.5f), "bell");
        CHECK(source.Clip->Length == doctest::Approx(0.5).epsilon(0.001));
        source.Play();
        CHECK(source.IsPlaying());
        engine.Run(0.4);
        source.Pause();
        source.Pause();
        CHECK_FALSE(source.IsPlaying());
        engine.Run(3);
        source.Resume();
        CHECK(source.IsPlaying());
        engine.Run(0.12);
        CHECK_FALSE(source.IsPlaying());
        source.Resume();
        CHECK_FALSE(source.IsPlaying());

        source.SetPitch(2);
        source.Play();
        source.Clip = nullptr;  // who plays a sound doesn't need it any more
        engine.Run(0.24);
        CHECK(source.IsPlaying());
        engine.Run(0.04);
        CHECK_FALSE(source.IsPlaying());

        source.Clip = AudioClip::Decode(Silence(0.5f));
        source.Loops = true;
        source.SetVolume(0.5f);
        source.Play();
        engine.Run(5);
        CHECK(source.IsPlaying());
        source.Host().SetActive(false);
        CHECK_FALSE(source.IsPlaying());
    }
    TestEngine engine;
    Log::SetSink([](LogLevel, std::string_view) {});
    CHECK_FALSE(AudioClip::Decode("no sound"));
    Log::SetSink(nullptr);
}
