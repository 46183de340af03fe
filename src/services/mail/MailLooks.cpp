#include "services/mail/MailLooks.h"

#include "engine/ui/Graphic.h"
#include "player/wallet/HotelItemModel.h"
#include "player/wallet/ItemData.h"
#include "services/profile/heads/PlayerName.h"
#include "ui/common/CommonUtils.h"

void MailLooks::ShowTitle(Label& label, const HotelMailModel::SystemMail& mail) {
    PlayerName::ShowLine(label, HotelMailModel::GetSystemMailTitle(mail));
}

void MailLooks::ShowReward(Image& icon, Label& number, const ItemData& reward) {
    bool isKnown = bool(HotelItemModel::GetItemConfigByID(reward.Id));
    icon.Host().SetActive(isKnown);
    if (isKnown) icon.SetSprite(HotelItemModel::GetItemSprite(reward.Id));
    number.SetText(CommonUtils::GetItemText(reward.Id, reward.Count));
    number.Host().SetActive(true);
}
