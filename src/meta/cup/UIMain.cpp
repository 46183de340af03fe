/*
 * Plays the roulette for the day's hotel. The hotel is drawn before, in Model; the wheel only
 * flicks through the pool's pictures and then Announce puts up the drawn one, whatever the last
 * step showed. Announce also lets the dialogue go on with the hotel's name.
 */
#include "meta/cup/UIMain.h"

#include "app/core/DebugUtil.h"
#include "engine/motion/Animator.h"
#include "engine/ui/Graphic.h"
#include "guide/story/DialogueModel.h"
#include "meta/cup/Model.h"
#include "meta/levelui/CupTerms.h"
#include "player/HotelUtils.h"
#include "save/Save.h"
#include "ui/sound/AudioManager.h"
#include "ui/texts/LocalizationManager.h"
#include "ui/window/UIManager.h"

namespace ChallengeCup {

WINDOW_CLASS_AT(UIMain, UIMain::Path)

Ref<UIMain> UIMain::Open() {
    return UIManager::Instance().OpenWindowCtrlLayer<UIMain>(Path, UIWindowLayer::Effect, UIWindowType::Fixed);
}

void UIMain::PrivateAwake() {
    GetComponent<Animator>()->Play("appear_loop_0");
    _wheelSoundId = AudioManager::PlaySound("randomHotelStart");
    StartRoutine(Spin());
}

void UIMain::OnCloseWindow(bool) { AudioManager::StopSoundById(_wheelSoundId); }

Routine UIMain::Spin() {
    constexpr size_t steps = 31;
    constexpr float secondsEach = 0.1f;
    const auto pool = Model::Instance().GetRandomHotelsPool();
    // 31 steps of 0.1 seconds make about 3.1 seconds. The index wraps round, so with 8 hotels step
    // 30 shows number 6; an empty pool goes straight to the announcement.
    for (size_t step = 0; step < steps && !pool.empty(); ++step) {
        ChangeMapIcon(pool[step % pool.size()]->MapId);
        co_await Seconds(secondsEach);
    }
    Announce();
}

void UIMain::Announce() {
    // The id is reset to -1, so that OnCloseWindow doesn't stop this sound a second time.
    AudioManager::StopSoundById(std::exchange(_wheelSoundId, -1));
    AudioManager::PlaySound("randomHotelEnd");
    ChangeMapIcon(Model::CurrentMapId());
    GetComponent<Animator>()->Play("appear_loop_1");

    auto map = WorldConfigModel::GetConfigMap(Model::CurrentMapId());
    DialogueModel& story = DialogueModel::Instance();
    // The name is set before ShowNext, so it is there when the next line comes up.
    if (map) story.SetDialogParam(Localized(map->MapName));
    story.ShowNext();
    story.SetCanTouch(true);
    if (!CupTerms::IsCupMap()) return;
    AudioManager::ResumeAllMusic();
    if (map && Model::GetData().EnterTime <= 1) AudioManager::PlayMusic(map->MapMusic);
}

void UIMain::ChangeMapIcon(int mapId) {
    auto map = WorldConfigModel::GetConfigMap(mapId);
    // An unknown map leaves the old picture and name in place, while a missing sprite still lets
    // the name change.
    if (!map) return Ferrunkit::DebugUtil::LogError("mapId = {0}出错，检查这里", mapId);
    if (SpritePtr picture = HotelUtils::GetSprite(Format("World{0}Atlas/World{0}Atlas", map->WorldId), map->MapImage)) {
        GetItem<Image>("MapItem/MapIcon")->SetSprite(picture);
    } else {
        Ferrunkit::DebugUtil::LogError(" sprite == null");
    }
    GetItem<Label>("MapItem/Name")->SetText(Localized(map->MapName));
}

}  // namespace ChallengeCup
