#include "level/LevelSound.h"

#include "level/ClientMgr.h"
#include "level/map/HotelMapBaseController.h"
#include "ui/sound/Audio.h"
#include "ui/sound/AudioManager.h"

namespace {
struct WishBells : Singleton<WishBells> {
    int Rung = 0;
};
}  // namespace

static void Ring(const std::string& bell) {
    const std::string& tune = ClientMgr::Instance().MapBaseController->CurMapConfig->MapMusic;
    std::string besideTune = tune.substr(0, tune.rfind('/') + 1) + bell;
    int id = Ferrunkit::Audio::AudioManager::Instance().PlaySound("Audios/BGM/" + besideTune);
    if (id < 0) AudioManager::PlaySound("sfx_Level_Order");  // the hotel has none of its own
}

void LevelSound::RingForWish() {
    constexpr int Bells = 3;
    Ring("wish" + std::to_string(WishBells::Instance().Rung++ % Bells + 1));
}

void LevelSound::RingForBill() { Ring("bill"); }
