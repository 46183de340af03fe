#include "ui/sound/Audio.h"

#include "app/core/DebugUtil.h"
#include "assets/resources/ResourcesManager.h"
#include "engine/scene/Clock.h"
#include "engine/scene/World.h"

namespace Ferrunkit::Audio {

// --- One clip -------------------------------------------------------------------------------------------------------

Audio::Audio(int id, Node& place, AudioClipPtr clip, const AudioOptions& options)
    : _id(id), _clip(std::move(clip)), _options(options) {
    _source = &place.Add<AudioSource>();
    _source->Clip = _clip;
    _source->Loops = options.Loop;
    _source->IsPlaced = bool(options.SourceTransform);
    _source->SetVolume(0);
    _source->SetPitch(options.Pitch);
    Play(options.Volume);
}

Audio::~Audio() {
    if (!_source) return;
    _source->Stop();
    _source->Destroy();
}

void Audio::FadeTo(float volume) {
    _start = _volume;
    _target = volume;
    _faded = 0;
}

void Audio::Play(float volume) {
    if (!_source) return;
    _source->Play();
    _playing = true;
    FadeTo(volume);
}

void Audio::Stop(float fadeOut) {
    if (fadeOut > 0) _options.FadeOut = fadeOut;
    FadeTo(0);
    _stopping = true;
}

void Audio::Pause() {
    if (!_source) return;
    _source->Pause();
    _paused = true;
}

void Audio::Resume() {
    if (_source && !_suspended) _source->Resume();
    if (std::exchange(_paused, false)) _playing = true;  // in the background nobody else would note it
}

void Audio::SetSuspended(bool suspended) {
    _suspended = suspended;
    if (!_source) return;
    if (suspended) return _source->Pause();
    if (!_paused) _source->Resume();
}

void Audio::SetPitch(float pitch) {
    if (_source) _source->SetPitch(pitch);
}

void Audio::Set3DMinDistance(float distance) {
    if (_source) _source->MinDistance = distance;
}

void Audio::Set3DMaxDistance(float distance) {
    if (_source) _source->MaxDistance = distance;
}

void Audio::SetVolume(float volume, float fadeSeconds, float startVolume) {
    FadeTo(Clamp01(volume));
    _start = startVolume;
    _fadeSeconds = fadeSeconds;
}

void Audio::Update(float channelVolume, bool focused) {
    if (!_source) {  // what it came from has gone
        _playing = _paused = false;
        return;
    }
    _activated = true;
    if (_volume == _target) {
        _fadeSeconds = -1;
    } else {
        float seconds = _fadeSeconds >= 0 ? _fadeSeconds : _volume > _target ? _options.FadeOut : _options.FadeIn;
        _faded += Clock::Instance().RealDelta();
        _volume = _faded >= seconds ? _target : _start + (_target - _start) * _faded / seconds;
    }
    _source->SetVolume(_volume * channelVolume);
    if (_volume == 0 && _stopping) {
        _source->Stop();
        _stopping = _playing = _paused = false;
    }
    if (focused && !_suspended) _playing = _source->IsPlaying();  // in the background nothing counts as finished
}

// --- All of them ----------------------------------------------------------------------------------------------------

void AudioManager::OnCreate() { World::Instance().ListenToSceneLoaded({this, &AudioManager::OnSceneLoaded}); }

Audio* AudioManager::Find(Channel& channel, int id) {
    auto found = channel.find(id);
    return found == channel.end() ? nullptr : &found->second;
}

Audio* AudioManager::Find(Channel& channel, const AudioClipPtr& clip) {
    for (auto& [id, audio] : channel) {
        if (audio.Clip() == clip) return &audio;
    }
    return nullptr;
}

Audio& AudioManager::Add(Channel& channel, AudioClipPtr clip, const AudioOptions& options) {
    if (!clip)
        DebugUtil::LogWarning("Sound Manager: Audio clip is null, cannot play {0}",
                              &channel == &_music ? "music" : "a sound");
    int id = _nextId++;
    Node& place = options.SourceTransform ? *options.SourceTransform : Host();
    Audio& audio = channel.try_emplace(id, id, place, std::move(clip), options).first->second;
    if (_suspended) audio.SetSuspended(true);
    return audio;
}

int AudioManager::PlayMusic(AudioClipPtr clip, const AudioOptions& options, float currentFadeOut) {
    Audio* same = IgnoreDuplicateMusic ? GetMusicAudio(clip) : nullptr;
    if (same) return same->Id();
    StopAllMusic(currentFadeOut);
    Audio& music = Add(_music, std::move(clip), options);
    if (_musicClose) music.Pause();
    return music.Id();
}

int AudioManager::PlaySound(AudioClipPtr clip, AudioOptions options) {
    if (_soundClose) return -1;
    Audio* same = IgnoreDuplicateSounds ? GetSoundAudio(clip) : nullptr;
    if (same) return same->Id();
    options.FadeIn = options.FadeOut = 0;
    return Add(_sounds, std::move(clip), options).Id();
}

int AudioManager::PlaySound(const std::string& path, const AudioOptions& options) {
    AudioClipPtr clip = Asset::ResourcesManager::Instance().LoadResource<AudioClip>(path);
    return clip ? PlaySound(std::move(clip), options) : -1;
}

void AudioManager::SetMusicClose(bool close) {
    _musicClose = close;
    if (close) return PauseAllMusic();
    ResumeAllMusic();
}

void AudioManager::SetSoundClose(bool close) {
    _soundClose = close;
    if (close) StopAllSounds();
}

void AudioManager::StopSoundById(int id) {
    if (Audio* sound = GetSoundAudio(id)) sound->Stop();
}

void AudioManager::StopAllMusic(float fadeOut) {
    for (auto& [id, music] : _music) music.Stop(fadeOut);
}

void AudioManager::StopAllSounds() {
    for (auto& [id, sound] : _sounds) sound.Stop();
}

void AudioManager::PauseAllMusic() {
    for (auto& [id, music] : _music) music.Pause();
}

void AudioManager::PauseAllSounds() {
    for (auto& [id, sound] : _sounds) sound.Pause();
}

void AudioManager::ResumeAllMusic() {
    if (_musicClose) return;
    for (auto& [id, music] : _music) music.Resume();
}

void AudioManager::ResumeAllSounds() {
    for (auto& [id, sound] : _sounds) sound.Resume();
}

void AudioManager::SetSuspended(bool suspended) {
    _suspended = suspended;
    for (Channel* channel : {&_music, &_sounds}) {
        for (auto& [id, audio] : *channel) audio.SetSuspended(suspended);
    }
}

bool AudioManager::AnyMusicPlaying() const {
    return std::ranges::any_of(_music, [](auto& entry) { return entry.second.Playing(); });
}

void AudioManager::Update(Channel& channel, float volume) {
    for (auto& [id, audio] : channel) audio.Update(volume * GlobalVolume, _focused);
    std::erase_if(channel, [](auto& entry) { return !entry.second.Playing() && !entry.second.Paused(); });
}

void AudioManager::OnFrame() {
    Update(_music, GlobalMusicVolume);
    Update(_sounds, GlobalSoundsVolume);
}

void AudioManager::OnSceneLoaded(const std::string&) {
    std::erase_if(_music, [](auto& entry) { return !entry.second._options.Persist && entry.second._activated; });
    _sounds.clear();
}

}  // namespace Ferrunkit::Audio
