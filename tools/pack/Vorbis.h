#pragma once
#include <string>
#include <string_view>

// A WAV file as RenderScore writes it, as an OGG file of a tenth of its size and of the very same length.
std::string CompressWave(std::string_view wave);
