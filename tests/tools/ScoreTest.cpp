/*
 * Renders short scores to WAV data in memory and judges them by their samples: the length, the
 * pitch by counting waves, and the loudness by the highest peak. The same rendered sounds are then
 * fed to the reports of Listen and to the Vorbis compression, whose result is decoded and compared
 * sample by sample. FindRubs works on the text of the score alone. Wave does the measuring and
 * counts on a header of 44 bytes and 44100 samples a second.
 */
#include "../../tools/pack/Score.h"

#include <doctest/doctest.h>

#include <cmath>
#include <cstdint>
#include <cstring>
#include <vector>

#include "../../tools/pack/Listen.h"
#include "../../tools/pack/Vorbis.h"
#include "engine/sound/OggFile.h"

namespace {
// The first channel of a WAV file with 16 bits.
struct Wave {
    int Channels = 0;
    std::vector<int16_t> Samples;

    // Byte 22 of a WAV header holds the number of channels. Samples of the channels alternate, so
    // a step of two bytes times the channels stays in the first one: 400 bytes of stereo give 100
    // samples. The check of the size comes first because the subtraction would wrap around for a
    // shorter file.
    explicit Wave(const std::string& file) {
        REQUIRE(file.size() > 44);
        Channels = file[22];
        Samples.resize((file.size() - 44) / 2 / size_t(Channels));
        for (size_t i = 0; i < Samples.size(); ++i) std::memcpy(&Samples[i], &file[44 + i * 2 * size_t(Channels)], 2);
    }
    double Seconds() const { return double(Samples.size()) / 44100; }
    // Counts the steps from below zero to zero or above, of which a sine has one in each wave.
    // Silence has none, so a tone of 440 waves that sounds half of the time comes out as 220.
    double Waves() const {  // in a second
        int count = 0;
        for (size_t i = 1; i < Samples.size(); ++i) count += Samples[i - 1] < 0 && Samples[i] >= 0;
        return count / Seconds();
    }
    double Peak() const {
        int peak = 0;
        // Widened to int first, since the absolute value of -32768 doesn't fit into 16 bits.
        for (int16_t sample : Samples) peak = std::max(peak, std::abs(int(sample)));
        return peak / 32767.;
    }
};
}  // namespace

TEST_CASE("a score becomes the sound that it says") {
    struct Case {
        const char* Score;
        double Seconds, Waves;
        int Channels;
    };
    // Without a tempo a beat lasts one second. The second score has 4 + 1 beats at 120 a minute,
    // so 2.5 seconds, and 12 semitones up double 440 to 880. The third has 2 x (0.5 + 2 x 0.25) =
    // 2 beats, half of them rests. Panning is what makes the last one stereo.
    const Case cases[] = {
        {"loop\nvoice sine\na4:2", 2, 440, 1},
        {"# an octave higher, in quick beats\ntempo 120\nloop\nvoice sine shift=12\n4x(a4:1) | a4", 2.5, 880, 1},
        {"loop\nvoice sine attack=0.001 release=0.001\n2x(a4:0.5 2x(-:0.25))", 2, 220, 1},
        {"loop\nvoice sine pan=0.5\nc4:1\nc4 c4", 3, 261.6, 2},
    };
    for (auto& [score, seconds, waves, channels] : cases) {
        CAPTURE(std::string(score));
        Wave wave(RenderScore(score));
        CHECK(wave.Seconds() == doctest::Approx(seconds).epsilon(0.001));
        CHECK(wave.Waves() == doctest::Approx(waves).epsilon(0.02));
        CHECK(wave.Channels == channels);
    }
}

TEST_CASE("a sound ends in silence, a loop goes on into its start, and both are as loud as they say") {
    Wave once(RenderScore("volume 0.4\nroom 0.3\nvoice bell decay=0.2\na4:0.1"));
    // The note is 0.1 seconds long; the rest is the bell and the room dying away, which a sound
    // without a loop must not cut off.
    CHECK(once.Seconds() > 0.3);
    CHECK(std::abs(once.Samples.back()) < 10);
    CHECK(once.Peak() == doctest::Approx(0.4).epsilon(0.01));

    Wave loop(RenderScore("volume 0.4\nroom 0.3\nloop\nvoice sine release=0.5\na3:1 -"));
    int largest = 0;
    // The largest step between neighbours within the loop is the measure for the step from its
    // last sample to its first: a seam no rougher than the sound itself makes no click.
    for (size_t i = 1; i < loop.Samples.size(); ++i) {
        largest = std::max(largest, std::abs(loop.Samples[i] - loop.Samples[i - 1]));
    }
    CHECK(std::abs(loop.Samples.front()) > 10);  // the note of the last round
    CHECK(std::abs(loop.Samples.front() - loop.Samples.back()) <= largest);
}

TEST_CASE("what would be heard can be read") {
    // The guitar rests for one beat and then plays b3 under the c5 that still sounds, 13 semitones
    // apart. The d4 that follows is no rub.
    CHECK(FindRubs("tempo 120\nvoice flute\nc5:4\nvoice guitar\n- b3:2 d4 b3:0.5") == "after 1 beats: c5 b3\n");
    // Here b4 lies a semitone below c5, but neither a note that decays at once nor one that slides
    // away counts.
    CHECK(FindRubs("voice flute\nc5:4\nvoice guitar decay=0.1\nb4:4\nvoice sine slide=-7\nb4:4").empty());

    // half as loud is 6 dB less; a tone that fills half of the time is 3 dB above the whole
    std::string tone = "\nloop\nvoice sine attack=0.001 release=0.001\n";
    CHECK(Listen(RenderScore("volume 0.5" + tone + "a5:1 -")).starts_with("2.0 s, -10.4 dB; loudest +3.0, softest -1"));
    CHECK(Listen(RenderScore("volume 0.25" + tone + "a5:1 -")).starts_with("2.0 s, -16.4 dB; loudest +3.0, softest -"));
    CHECK(Listen(RenderScore(tone + "a5:1 -")).find("at the seam -1") != std::string::npos);  // silence
    // The dot matters: it admits only -1.0 to -1.9, while the check above takes -10 or -100 as
    // well.
    CHECK(Listen(RenderScore(tone + "a5:1.8 -:0.2")).find("at the seam -1.") != std::string::npos);
}

TEST_CASE("a score that can't be read says where") {
    const std::pair<const char*, const char*> cases[] = {
        {"voice kazoo", "line 1: there is no sound kazoo"},
        {"a4", "line 1: notes need a voice"},
        {"voice sine\n\nh4", "line 3: h4 is no note"},
        {"voice sine\na4:x", "line 2: x is no number"},
        {"voice sine loud=1", "line 1: a voice has no loud=1"},
        {"voice sine\n2x(a4", "line 2: a bracket isn't closed"},
        {"voice sine", "there are no notes"},
        {"loop\nvoice sine\na4:2\nvoice sine\na4:1", "voice 2 ends after 1 beats, not after 2"},
    };
    for (auto& [score, message] : cases) CHECK_THROWS_WITH(RenderScore(score), message);
}

TEST_CASE("a compressed tune is a fraction of its size, sounds the same, and loops without a gap") {
    std::string file = RenderScore("tempo 120\nloop\nvoice guitar pan=-0.3\n  4x(c4 e4 g4 e4)");
    Wave wave(file);
    std::string compressed = CompressWave(file);
    CHECK(compressed.size() < file.size() / 8);

    auto ogg = OggFile::Open(compressed);
    REQUIRE(ogg);
    CHECK(ogg->Seconds() == doctest::Approx(wave.Seconds()));
    // Decode returns bare samples, so the header of the original goes in front for Wave to skip
    // and to take the channels from.
    Wave heard(file.substr(0, 44) + ogg->Decode());
    // One sample more or less would be a gap in the loop, and it would shift the comparison below.
    REQUIRE(heard.Samples.size() == wave.Samples.size());
    double sound = 0, noise = 0;
    for (size_t i = 0; i < wave.Samples.size(); ++i) {
        sound += std::pow(wave.Samples[i], 2);
        noise += std::pow(wave.Samples[i] - heard.Samples[i], 2);
    }
    // Compares sums of squares, so the error must stay about 17 dB below the sound.
    CHECK(noise < sound / 50);
    CHECK_FALSE(OggFile::Open(compressed.substr(0, 100)));
}
