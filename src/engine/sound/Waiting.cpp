// Silent stand-ins until sounds are there; this file goes with them.
#include "engine/scene/Clock.h"
#include "engine/sound/Audio.h"

std::shared_ptr<const AudioClip> AudioClip::Decode(std::string_view, std::string) {
    return nullptr;
}
AudioClip::~AudioClip() = default;

void AudioSource::Play() {
    _startedAt = Clock::Instance().SinceStart();
    _pausedAt = 0;
    _plays = Clip != nullptr;
}
void AudioSource::Stop() {
    _plays = false;
}
void AudioSource::Pause() {
    if (_plays && _pausedAt == 0) _pausedAt = Clock::Instance().SinceStart();
}
void AudioSource::Resume() {
    // The start moves on by the length of the pause: started at 10, paused at 12 and resumed at
    // 15, it becomes 13, so 2 seconds still count as played.
    if (_pausedAt > 0) _startedAt += Clock::Instance().SinceStart() - _pausedAt;
    _pausedAt = 0;
}
bool AudioSource::IsPlaying() const {
    // Pitch shortens the time: a clip of 3 seconds at pitch 1.5 plays for 2.
    return _plays && _pausedAt == 0 && (Loops || Clock::Instance().SinceStart() - _startedAt < Clip->Length / _pitch);
}
void AudioSource::SetVolume(float volume) {
    _volume = volume;
}
void AudioSource::SetPitch(float pitch) {
    _pitch = pitch;
}
void AudioSource::OnDisable() {
    Stop();
}
