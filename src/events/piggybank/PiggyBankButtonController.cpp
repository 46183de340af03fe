/*
 * Keeps the button's bar, text and full marks in step with the saved bank. OnCreate subscribes
 * ReloadFromData to three events and then calls it once itself, so the button doesn't wait for the
 * first of them. Each reload compares the amount last shown with the amount now held and counts up
 * between them through ShowAmount.
 */
#include "events/piggybank/PiggyBankButtonController.h"

#include "app/buses/EventEnum.h"
#include "engine/ui/Graphic.h"
#include "events/piggybank/PiggyBankActivityModel.h"

static constexpr const char* PiggyButtonEvents[] = {EventEnum::HOTEL_PIGGYBANK_ADD, EventEnum::ACTIVITY_UPDATE,
                                                    EventEnum::DOWNLOAD_FINISH};

void PiggyBankButtonController::OnCreate() {
    for (const char* event : PiggyButtonEvents) {
        EventDispatcher::Instance().AddEventListener(event, {this, &PiggyBankButtonController::ReloadFromData});
    }
    ReloadFromData();
}

void PiggyBankButtonController::ReloadFromData() {
    auto& model = PiggyBankActivityModel::Instance();
    if (!model.IsActivityOpened() && !model.IsActivityInReward()) return;
    StorageActivityPiggyBankOneData& piggy = model.GetOneData();
    int shown = piggy.LastDiamondData, capacity = model.GetConfig()->RewardUp;
    // With 50 saved, 10 of them unseen and 20 last shown, held is 40: the bar counts from 20 to
    // 40, and the 10 follow in a later reload.
    int held = piggy.DiamondData - model.UnseenGain();  // their window comes first
    bool isFull = held >= capacity;
    Host().Find("Reminder")->SetActive(isFull);
    Host().Find("TimeGroup/FullText")->SetActive(isFull);
    Host().Find("TimeGroup/Slider")->SetActive(!isFull);

    _counting.Kill();
    ShowAmount(shown, capacity);
    if (held <= shown) return;
    // Saved before the count ends, so a reload midway starts at the new amount instead of counting
    // again.
    piggy.LastDiamondData = held;
    _counting =
        Tween::Change(this, float(shown), float(held), 1, [=, this](float now) { ShowAmount(int(now), capacity); });
    _counting.SetEase(Ease::Linear);
}

void PiggyBankButtonController::ShowAmount(int diamonds, int capacity) {
    Host().Get<Slider>("TimeGroup/Slider")->SetValue(float(diamonds) / float(std::max(capacity, 1)));
    Host().Get<Label>("TimeGroup/Slider/ScheduleText")->SetText(Format("{0}/{1}", diamonds, capacity));
}
