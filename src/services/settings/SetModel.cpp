/*
 * Keeps the player's switches in the hotel save and passes each change on to the manager that acts
 * on it. Nothing is held here, so a read is whatever the save says now.
 */
#include "services/settings/SetModel.h"

#include "save/Save.h"
#include "ui/haptics/HapticsManager.h"
#include "ui/sound/AudioManager.h"

void SetModel::Init() {
    AudioManager::SetMusicClose(MusicClose());
    AudioManager::SetSoundClose(SoundClose());
}

bool SetModel::MusicClose() { return Save::Hotel().MusicClose; }
bool SetModel::SoundClose() { return Save::Hotel().SoundEffectClose; }
// Unlike the two above, true means on here.
bool SetModel::ShakeEnable() { return Save::Hotel().ShakeEnable; }

void SetModel::SetMusicClose(bool close) {
    Save::Hotel().MusicClose = close;
    AudioManager::SetMusicClose(close);
}

void SetModel::SetSoundClose(bool close) {
    Save::Hotel().SoundEffectClose = close;
    AudioManager::SetSoundClose(close);
}

void SetModel::SetShakeEnable(bool enable) {
    Save::Hotel().ShakeEnable = enable;
    HapticsManager::SetActive(enable);
}
