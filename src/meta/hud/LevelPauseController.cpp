/*
 * Holds a running level still while the player sets the switches, reads the help, goes on or turns
 * to quitting. Opening the window pauses the level, and both the close and the continue button
 * resume it before the window goes. The way to quitting doesn't resume, so the level stays paused
 * until the quit window has its answer. The switches have no state of their own here: a click
 * writes to SetModel, and ShowSwitches reads it back.
 */
#include "meta/hud/LevelPauseController.h"

#include "level/run/HotelLevelCollection.h"
#include "meta/hud/LevelQuitController.h"
#include "meta/present/tips/UIPropsDescriptionController.h"
#include "player/progress/HotelMapUtils.h"
#include "services/settings/SetModel.h"
#include "ui/haptics/HapticsManager.h"
#include "ui/texts/LocalizationManager.h"

Ref<LevelPauseController> LevelPauseController::Open(UIWindowType type, const Args& args) {
    return HotelMapUtils::OpenThemeWindow<LevelPauseController>(UINameConst::GamePause, type, args);
}

Ref<LevelPauseController> LevelPauseController::Get() {
    return HotelMapUtils::GetThemeWindow<LevelPauseController>(UINameConst::GamePause);
}

void LevelPauseController::PrivateAwake() {
    OnClick("Root/SwitchGroup/BGMToggle", {this, &LevelPauseController::OnMusic});
    OnClick("Root/SwitchGroup/AudioToggle", {this, &LevelPauseController::OnSound});
    OnClick("Root/SwitchGroup/ShakeToggle", {this, &LevelPauseController::OnVibration});
    OnClick("Root/TitleText02/HelpButton", {this, &LevelPauseController::OnHelp});
    OnClick("Root/BGGroup/CloseButton", {this, &LevelPauseController::OnClose});
    OnClick("Root/DownButton/ContinueButton", {this, &LevelPauseController::OnContinue});
    OnClick("Root/DownButton/ExitButton", {this, &LevelPauseController::OnQuitLevel});
    FindObj("Root/SwitchGroup/ShakeToggle")->SetActive(HapticsManager::Avaiable());
}

void LevelPauseController::OnOpenWindow(const Args& args) {
    HotelLevelCollection::Instance().Pause();
    // Argument 1 may ask for a window that stands there at once, but one that is caught while
    // closing has to appear again all the same.
    if (args.Get<bool>(1, true) || IsClosing()) Appear();
    GetItem<Label>("Root/Title")->SetText(Localized("UI_level_level", args.Get<int>(0)));
    ShowSwitches();
    ApplyTheme();
}

void LevelPauseController::ShowSwitches() {
    // Of the two pictures of a switch exactly one is on. Music and sound are stored as closed,
    // vibration as enabled, hence the negation in the first two calls: when MusicClose() is true,
    // isOn is false and CloseBGM is shown.
    auto show = [group = FindObj("Root/SwitchGroup")](const char* on, const char* off, bool isOn) {
        group->Find(on)->SetActive(isOn);
        group->Find(off)->SetActive(!isOn);
    };
    show("BGMToggle/OpenBGM", "BGMToggle/CloseBGM", !SetModel::MusicClose());
    show("AudioToggle/OpenAudio", "AudioToggle/CloseAudio", !SetModel::SoundClose());
    show("ShakeToggle/OpenShake", "ShakeToggle/CloseShake", SetModel::ShakeEnable());
}

void LevelPauseController::OnMusic() {
    SetModel::SetMusicClose(!SetModel::MusicClose());
    ShowSwitches();
    PlayClickSound();
}

void LevelPauseController::OnSound() {
    SetModel::SetSoundClose(!SetModel::SoundClose());
    ShowSwitches();
    PlayClickSound();
}

void LevelPauseController::OnVibration() {
    SetModel::SetShakeEnable(!SetModel::ShakeEnable());
    ShowSwitches();
    // The new setting is already written when the pulse is asked for.
    HapticsManager::Haptics(HapticTypes::Light);
    PlayClickSound();
}

void LevelPauseController::OnHelp() {
    PlayClickSound();
    UIPropsDescriptionController::Open("level_help");
}

void LevelPauseController::OnClose() {
    PlayCancelSound();
    HotelLevelCollection::Instance().Resume();
    Dismiss();
}

void LevelPauseController::OnContinue() {
    PlayClickSound();
    HotelLevelCollection::Instance().Resume();
    Dismiss();
}

void LevelPauseController::OnQuitLevel() {
    PlayCancelSound();
    Dismiss();
    LevelQuitController::Open(UIWindowType::Normal);
}
