/*
 * Draws one day of the calendar from its reward row. Show writes the same day text and amounts on
 * all three faces, sets the pictures that lie over them, and leaves it to ShowState to choose
 * which faces, mask and effect are visible. PlayClaimed later changes only the state, so it relies
 * on an earlier Show for the contents, and RewardPlaces gives the points from which the paid
 * rewards fly.
 */
#include "events/dailybonus/DayCell.h"

#include "engine/motion/Animator.h"
#include "engine/ui/Graphic.h"
#include "player/HotelUtils.h"
#include "player/wallet/HotelItemModel.h"
#include "ui/sound/AudioManager.h"
#include "ui/texts/LocalizationManager.h"

namespace DailyBonus {

// The caller must keep slot below DailyReward.size(), as it is read unchecked. A row with fewer
// pictures than rewards is fine: the item's own sprite fills in.
static SpritePtr PictureOf(const DayRow& row, size_t slot) {
    int item = row.DailyReward[slot];
    if (HotelItemModel::GetItemTypeById(item) == eBoosterType::AutoConvertCoin) {
        return HotelUtils::GetDailyBonusCoinSprite();
    }
    if (slot >= row.RewardImage.size()) return HotelItemModel::GetItemSprite(item);
    return HotelUtils::GetCommonSprite(row.RewardImage[slot]);
}

Node& DayCell::Picture(size_t slot) const { return Part(Format("RewardContent/SpImage_{0}", slot)); }

void DayCell::Show(const DayRow& row, State state) {
    for (const char* face : {"Claimed", "Current", "NotClaim"}) ShowFace(Part(face), row);
    for (size_t slot = 0; slot < SlotCount(); ++slot) {
        bool isUsed = slot < row.DailyReward.size();
        Picture(slot).SetActive(isUsed);
        if (isUsed) Picture(slot).Get<Image>()->SetSprite(PictureOf(row, slot));
    }
    ShowState(state);
    // Only a day that can still pay goes on to the animation and the sound.
    if (state != State::Current && state != State::Owed) return;
    Host().Get<Animator>()->Play("Tarvik0Bouns_Day_Current");
    AudioManager::PlaySound("sfx_ui_common_Boom");
}

// The shorter of the two lists decides, so a reward without an amount hides its label. On day 7,
// with three rewards and two amounts, slots 0 and 1 are written and slot 2 is hidden.
void DayCell::ShowFace(Node& face, const DayRow& row) const {
    face.Get<Label>("DayText")->SetText(Localized("UI_dailybonus_day_pic", _day));
    for (size_t slot = 0; slot < SlotCount(); ++slot) {
        Label& count = *face.Get<Label>(IsLast() ? Format("NumContent/NumberText_{0}", slot) : "NumberText");
        bool isUsed = slot < std::min(row.DailyReward.size(), row.RewardNum.size());
        count.Host().SetActive(isUsed);
        if (isUsed) count.SetText(Format("x{0}", row.RewardNum[slot]));
    }
}

// Owed turns on the claimed and the current face together, but without the mask and the completion
// mark, which are for paid days.
void DayCell::ShowState(State state) {
    using enum State;
    Part("NotClaim").SetActive(state == Ahead);
    Part("Claimed").SetActive(state == Claimed || state == Owed);
    Part("Current").SetActive(state == Current || state == Owed);
    Host().Find("vfx_30Bouns_001")->SetActive(state == Current || state == Owed);
    Part("ClaimedMask").SetActive(state == Claimed);
    Part("daycomplete").SetActive(state == Claimed);
}

void DayCell::PlayClaimed() {
    ShowState(State::Claimed);
    Host().Get<Animator>()->Play("Tarvik0Bouns_Day_Claimed");
}

// Hidden slots are included, so there are three places on the last day and one on the others. The
// list is never empty, and PlayClaim relies on that when it takes the front.
std::vector<Vec2> DayCell::RewardPlaces() const {
    std::vector<Vec2> places;
    for (size_t slot = 0; slot < SlotCount(); ++slot) places.push_back(Picture(slot).Position().Flat());
    return places;
}

}  // namespace DailyBonus
