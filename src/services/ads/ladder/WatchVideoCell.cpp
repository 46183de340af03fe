/*
 * Draws a ladder step by switching on the child that fits its state, and runs the half-second bar
 * fill that both cell classes share.
 */
#include "services/ads/ladder/WatchVideoCell.h"

#include "engine/ui/Graphic.h"
#include "player/wallet/HotelItemModel.h"
#include "ui/common/CommonUtils.h"

// Shows one of two children, and answers it.
static Node& ShowEither(Node& parent, bool isFirst, const char* first, const char* second) {
    parent.Find(first)->SetActive(isFirst);
    parent.Find(second)->SetActive(!isFirst);
    return *parent.Find(isFirst ? first : second);
}

void WatchVideoCell::ShowReward(int number, ItemData reward, bool isSpecial, bool isPaid) {
    Host().Get<Label>("UnGet/LevelText")->SetText(std::to_string(number));
    // Payment picks the outer child and the kind of reward the inner one, so a paid special step
    // shows Get/Special.
    Node& face = ShowEither(ShowEither(Host(), isPaid, "Get", "UnGet"), isSpecial, "Special", "Normal");
    // For an id without a config row, the icon and count keep what they showed before.
    if (!HotelItemModel::GetItemConfigByID(reward.Id)) return;
    face.Get<Image>("Reward/IconImage")->SetSprite(HotelItemModel::GetItemSprite(reward.Id));
    face.Get<Label>("Reward/CountText")->SetText(CommonUtils::GetItemText(reward.Id, reward.Count));
}

void WatchVideoCell::Fill(Slider& bar, Action onEnd) {
    constexpr float seconds = 0.5f;
    CommonUtils::DoProgressJump(bar, 0, 1, seconds, std::move(onEnd));
}
