#include "services/settings/SetModel.h"

#include "save/StorageManager.h"
#include "save/records/StorageHotel.h"
#include "services/haptics/HapticsManager.h"
#include "services/sound/AudioManager.h"

static StorageHotel& Hotel() { return *StorageManager::Instance().GetStorage<StorageHotel>(); }

void SetModel::Init() {
    AudioManager::SetMusicClose(MusicClose());
    AudioManager::SetSoundClose(SoundClose());
}

bool SetModel::MusicClose() { return Hotel().MusicClose; }
bool SetModel::SoundClose() { return Hotel().SoundEffectClose; }
bool SetModel::ShakeEnable() { return Hotel().ShakeEnable; }

void SetModel::SetMusicClose(bool close) {
    Hotel().MusicClose = close;
    AudioManager::SetMusicClose(close);
}

void SetModel::SetSoundClose(bool close) {
    Hotel().SoundEffectClose = close;
    AudioManager::SetSoundClose(close);
}

void SetModel::SetShakeEnable(bool enable) {
    Hotel().ShakeEnable = enable;
    HapticsManager::SetActive(enable);
}
