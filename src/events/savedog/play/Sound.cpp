#include "events/savedog/play/Sound.h"

#include "engine/content/Content.h"
#include "engine/content/Template.h"
#include "events/savedog/play/Game.h"

namespace SaveDog {

static const bool NAMELESS = Template::AddAttribute("voices", [](Node& node, const std::string& names) {
    auto& clips = node.GetOrAdd<Sound>().audioClips;
    for (auto& name : ReadWords(names)) clips.push_back(Content::Instance().FindSound("Audios/Sound/" + name));
});

void Sound::Play(size_t index, bool loop) {
    if (!Game::Instance()->audioEnable) return;
    AudioSource& source = Host().AddChild("Sound").Add<AudioSource>();
    source.Clip = audioClips.at(index);
    source.Loops = loop;
    source.Play();
    _audioSources.push_back(&source);
}

void Sound::OnFrame() {
    std::erase_if(_audioSources, [](const Ref<AudioSource>& source) {
        if (!source->IsPlaying()) source->Host().Destroy();
        return !source->IsPlaying();
    });
}

}  // namespace SaveDog
