#pragma once
#include <string>
#include <string_view>

// What can be told of a sound without hearing it: how long and how loud it is, and how far its loudest and its softest
// moment, and the one where a loop begins again, are from that. All in decibels, as the ear has it: less of the bass.
std::string Listen(std::string_view wave);  // a WAV file as RenderScore writes it
