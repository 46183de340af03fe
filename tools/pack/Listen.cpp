/*
 * Measures the loudness of a WAV sound and puts it into one line of text. MomentsOf takes the bass
 * out and gives the power of each tenth of a second; Listen averages these over half seconds and
 * compares the extremes with the whole. Power is averaged first and turned into decibels last.
 */
#include "Listen.h"

#include <algorithm>
#include <cmath>
#include <cstdint>
#include <cstdio>
#include <cstring>
#include <numbers>
#include <vector>

// The power of each tenth of a second.
static std::vector<double> MomentsOf(std::string_view wave) {
    constexpr size_t Header = 44, Rate = 44100, Moment = Rate / 10;
    // How far a filter for what lies below 300 Hz moves with each sample. Two in a row are
    // subtracted from the sound.
    const double bass = 1 - std::exp(-2 * std::numbers::pi * 300 / Rate);
    size_t channels = size_t(wave[22]), count = (wave.size() - Header) / 2;
    std::vector<double> moments((count / channels + Moment - 1) / Moment);
    for (size_t channel = 0; channel < channels; ++channel) {
        double low = 0, lower = 0;
        for (size_t i = channel; i < count; i += channels) {
            int16_t sample = 0;
            std::memcpy(&sample, &wave[Header + i * 2], 2);
            double value = sample / 32768.;
            value -= low += (value - low) * bass;
            value -= lower += (value - lower) * bass;
            // a sound with one channel comes out of both sides
            moments[i / channels / Moment] += value * value * 2 / double(channels) / Moment;
        }
    }
    return moments;
}

// The small addend keeps silence finite: no power at all gives -120 dB.
static double Decibels(double power) { return 10 * std::log10(power + 1e-12); }

std::string Listen(std::string_view wave) {
    std::vector<double> moments = MomentsOf(wave), longer;
    double all = 0;
    for (size_t i = 0; i < moments.size(); ++i) {  // half a second from each moment on, round the seam as well
        double power = 0;
        for (size_t k = 0; k < 5; ++k) power += moments[(i + k) % moments.size()] / 5;
        longer.push_back(power);
        all += moments[i] / double(moments.size());
    }
    auto [softest, loudest] = std::ranges::minmax(longer);
    // The last five half seconds end at the seam or run across it. A shorter sound has fewer, and
    // then all count.
    double seam = *std::min_element(longer.end() - std::min<long>(5, long(longer.size())), longer.end());
    char text[160];
    std::snprintf(text, sizeof text, "%.1f s, %.1f dB; loudest %+.1f, softest %+.1f, at the seam %+.1f",
                  double(moments.size()) / 10, Decibels(all), Decibels(loudest) - Decibels(all),
                  Decibels(softest) - Decibels(all), Decibels(seam) - Decibels(all));
    return text;
}
