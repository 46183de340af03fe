#include "level/LevelSound.h"

#include "level/ClientMgr.h"
#include "level/map/HotelMapBaseController.h"
#include "level/run/HotelLevelCollection.h"
#include "level/themes/figures/SantaClaus.h"
#include "ui/sound/Audio.h"
#include "ui/sound/AudioManager.h"

namespace {
struct WishBells : Singleton<WishBells> {
    int Rung = 0;
};
}  // namespace

static const std::string& Tune() { return ClientMgr::Instance().MapBaseController->CurMapConfig->MapMusic; }

static std::string BesideTune(const std::string& name) { return Tune().substr(0, Tune().rfind('/') + 1) + name; }

static void Ring(const std::string& bell) {
    int id = Ferrunkit::Audio::AudioManager::Instance().PlaySound("Audios/BGM/" + BesideTune(bell));
    if (id < 0) AudioManager::PlaySound("sfx_Level_Order");  // the hotel has none of its own
}

void LevelSound::PlayMusic() {
    auto& level = HotelLevelCollection::Instance();
    bool isLively = level.IsStart && level.LastTime <= LivelySeconds;
    AudioManager::PlayMusic(isLively ? BesideTune("hurry") : Tune());
}

void LevelSound::FollowClock() {
    if (!SantaClaus::CurrentSantClaus()) PlayMusic();
}

void LevelSound::RingForWish() {
    constexpr int Bells = 3;
    Ring("wish" + std::to_string(WishBells::Instance().Rung++ % Bells + 1));
}

void LevelSound::RingForBill() { Ring("bill"); }
