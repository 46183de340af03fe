/*
 * Runs one booster slot. Refresh reads the lock, the endless time and the stock from
 * HotelItemModel and resets the slot to match; taps then arrive in OnToggled, which refuses them,
 * opens the purchase or passes them to Select. _secondsLeft is both the countdown and the mode:
 * any value but NotEndless means endless. OnFrame keeps it current and calls Refresh when the time
 * has run out.
 */
#include "meta/levelstart/HotelLevelObjectiveItemController.h"

#include "app/util/TimeUtils.h"
#include "config/world/WorldConfigModel.h"
#include "engine/motion/Animator.h"
#include "level/run/BoosterTIpController.h"
#include "meta/levelui/PurchaseItemController.h"
#include "meta/present/tips/TipBox.h"
#include "player/HotelUtils.h"
#include "player/wallet/HotelItemModel.h"
#include "ui/sound/AudioManager.h"
#include "ui/texts/LocalizationManager.h"
#include "ui/window/PointerListeners.h"

static constexpr int TipAboveSlot = 40;

// Here and not in OnCreate: the slots of a top-speed level are never seen.
void HotelLevelObjectiveItemController::Bind() {
    _animator = Host().Get<Animator>();
    _light = Host().Get<Animator>("Item/Light");
    _toggle = Host().Get<Toggle>("Item/Booster1Button");
    // Refresh calls Bind only while _toggle is empty. Binding again would add the handlers a
    // second time, and one tap would be handled twice.
    _toggle->Changed.Add({this, &HotelLevelObjectiveItemController::OnToggled});
    MakeButton(*Host().Find("Lock")).Clicked.Add({this, &HotelLevelObjectiveItemController::ExplainLock});
}

// The remainder is cut to whole seconds: 2500 gives 2, and 900 gives 0, which still counts as
// endless because NotEndless is -1.
int HotelLevelObjectiveItemController::EndlessSeconds() const {
    eBoosterType endless = HotelItemModel::ConvertNormalToInfinity(HotelItemModel::GetItemTypeById(ItemId));
    int64_t left = HotelItemModel::Instance().GetInfinityBoosterTime(endless);
    return left > 0 ? int(left / 1000) : NotEndless;
}

// Drops any choice made before. A locked booster is treated as not endless, whatever time it has
// left. _secondsLeft must be set before the lines below, which all ask IsEndless.
void HotelLevelObjectiveItemController::Refresh() {
    if (!_toggle) Bind();
    bool isUnlocked = HotelItemModel::IsUnlock(ItemId);
    Host().Find("Item")->SetActive(isUnlocked);
    Host().Find("Lock")->SetActive(!isUnlocked);
    _secondsLeft = isUnlocked ? EndlessSeconds() : NotEndless;
    _isSelected = false;
    _toggle->SetOnQuietly(IsEndless());
    Host().Find("Item/LimitTimeGroup")->SetActive(IsEndless());
    _animator->Play(IsEndless() ? "chosen" : "rest");
    _light->Play(IsEndless() ? "loop" : "normal");
    ShowTimeLeft();
    RefreshCount();
}

// An endless booster never offers the add button. With 3 in stock it still shows the count; with
// none it shows neither button.
void HotelLevelObjectiveItemController::RefreshCount() {
    int count = HotelItemModel::Instance().ItemNumber(ItemId);
    Host().Find("Item/Image")->SetActive(_isSelected);
    Host().Find("Item/AddButton")->SetActive(count < 1 && !IsEndless());
    Host().Find("Item/CountButton")->SetActive(count > 0 && !_isSelected);
    Host().Get<Label>("Item/CountButton/Count")->SetText(std::to_string(count));
}

void HotelLevelObjectiveItemController::ShowTimeLeft() {
    auto time = Host().Get<Label>("Item/LimitTimeGroup/TimeText");
    time->SetText(Ferrunkit::Utils::GetTimeString("%hh:%mm:%ss", _secondsLeft));
}

void HotelLevelObjectiveItemController::OnFrame() {
    if (!IsEndless()) return;
    int seconds = EndlessSeconds();
    if (seconds == NotEndless) return Refresh();
    // The exchange stores the new value and compares the old one, so the label is rewritten once a
    // second and not in each frame.
    if (std::exchange(_secondsLeft, seconds) != seconds) ShowTimeLeft();
}

void HotelLevelObjectiveItemController::PlayHint() { BoosterTipSeq::Play(Host()); }

// An endless booster cannot be switched off: the toggle goes back on and the tap only explains it.
// With an empty stock the toggle goes back off and the purchase opens. Otherwise the tap counts as
// a choice.
void HotelLevelObjectiveItemController::OnToggled(bool isOn) {
    if (IsEndless()) {
        _toggle->SetOnQuietly(true);
        Explain();
    } else if (isOn && HotelItemModel::Instance().ItemNumber(ItemId) < 1) {
        _toggle->SetOnQuietly(false);
        PurchaseItemController::Open(ItemId);
    } else {
        Select(isOn);
    }
}

// _isSelected has to change before RefreshCount, which reads it to swap the count for the image.
// Choosing gets its sound from Explain, and undoing the choice gets the cancel sound.
void HotelLevelObjectiveItemController::Select(bool selected) {
    _isSelected = selected;
    RefreshCount();
    _light->Play(selected ? "click" : "normal");
    _animator->Play(selected ? "chosen" : "rest");
    if (selected) return Explain();
    PlayCancelSound();
}

void HotelLevelObjectiveItemController::Explain() {
    TipBoxController::ShowTip(Localized(HotelItemModel::GetItemConfigByID(ItemId)->Desc), Host(), 0, TipAboveSlot);
    AudioManager::PlaySound(_sound);
}

void HotelLevelObjectiveItemController::ExplainLock() {
    PlayClickSound();
    int levelId = HotelItemModel::GetItemConfigByID(ItemId)->UnlockLevel;
    // If no map is found for the level, the text is still shown, with an empty hotel name.
    auto map = WorldConfigModel::GetConfigMap(HotelUtils::GetMapIdByLevelId(levelId));
    std::string hotel = map ? Localized(map->MapName) : "";
    std::string text = Localized("UI_common_unlock_hotel_level", hotel, HotelUtils::GetLevelCntByLevelId(levelId));
    TipBoxController::ShowTip(text, Host(), 0, TipAboveSlot);
    Host().Get<Animator>("Lock/Icon")->Play("LevelObjective_Lock_appear");
}
