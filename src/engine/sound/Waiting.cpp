// Empty stand-ins until sounds are there; this file goes with them.
#include "engine/sound/Audio.h"

std::shared_ptr<const AudioClip> AudioClip::Decode(std::string_view, std::string) {
    return nullptr;
}
AudioClip::~AudioClip() = default;
