#pragma once
#include <vector>

#include "engine/sound/Audio.h"

namespace SaveDog {

// The sounds of one object, which end with it.
//   voices="sfx_savedog_buzz sfx_savedog_bump"
class Sound : public Component {
public:
    std::vector<AudioClipPtr> audioClips;

    void Play(size_t index, bool loop);

private:
    void OnFrame() override;

    std::vector<Ref<AudioSource>> _audioSources;
};

}  // namespace SaveDog
