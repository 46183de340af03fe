/*
 * Plays sounds for the events of a table: Init subscribes Play to every row, and Play finds the
 * row again by the event's type.
 */
#include "app/buses/EventDispatcher.h"
#include "app/core/StartStep.h"
#include "ui/sound/AudioManager.h"

namespace {

struct DecorationSound {
    const char* Event;
    const char* Sound;
    const char* ForWalls = nullptr;  // when the event's first value says so
};

// An event may have one row only, since Play takes the first match. Init subscribes a new row
// without further code.
constexpr DecorationSound DecorationSounds[] = {
    {EventEnum::ONOpenSelectPanel, "sfx_room_decor_appear"},
    {EventEnum::OnSelectComfirm, "sfx_room_decor_selected", "sfx_room_decor_selectedwall"},
    {EventEnum::OnFlyReputationExp, "sfx_ui_Common_Score"},
    {EventEnum::OnFlyReputationExpAttach, "sfx_ui_Common_Score_down"},
    {EventEnum::OnRoomClean, "sfx_room_decor_Clean"},
    {EventEnum::OnRoomCompleteShow, "sfx_room_decor_Complete01_show"},
    {EventEnum::OnRoomCompleteItemDrop, "sfx_room_decor_Complete02_drop", "sfx_room_decor_selectedwall"},
    {EventEnum::OnRoomCompleteFlashLight, "sfx_room_decor_Complete03_light"},
    {EventEnum::OnDecoSelectChange, "sfx_ui_Common_ClickButton"},
    {EventEnum::OnFlyStarAudio, "sfx_ui_Common_Star"},
    {EventEnum::OnFlyStarOverAudio, "sfx_ui_Common_Star_down"},
};

// Gives the moments of decorating their sounds.
class HotelAudioModel : public Manager<HotelAudioModel> {
public:
    static constexpr const char* TypeName = "HotelAudioModel";

    void Init() {
        for (const DecorationSound& row : DecorationSounds) {
            EventDispatcher::Instance().ListenOnce(row.Event, {this, &HotelAudioModel::Play});
        }
    }

private:
    void Play(const BaseEvent& event) {
        // The result is used without a check for the end: Play is subscribed to the events of this
        // table alone, so there is a row to find.
        auto& row = *std::ranges::find_if(DecorationSounds, [&](auto& sound) { return event.Type == sound.Event; });
        if (event.Type == EventEnum::OnRoomCompleteShow) AudioManager::PauseAllMusic();
        // The event's value is read only for rows with a second sound, so the other events needn't
        // carry a bool.
        AudioManager::PlaySound(row.ForWalls && event.Get<bool>() ? row.ForWalls : row.Sound);
    }
};

}  // namespace

// Building this static object registers the start step; Init runs when that step is called.
static const Registered<StartStep> NAMELESS{{"HotelAudioModel", [] { HotelAudioModel::Instance().Init(); }}};
