/*
 * Dresses the broom button with a room's place and price, and remembers whether its price board is
 * open. ShowFor picks the currency to compare with and the lit or dim star. ShowBoard, HideBoard
 * and Hide then change the flag, which the decoration window reads to tell a first tap from a
 * second.
 */
#include "meta/decoration/CleanButton.h"

#include "config/core/HotelConst.h"
#include "config/home_tables/HomeTables.h"
#include "engine/motion/Animator.h"
#include "level/ClientMgr.h"
#include "meta/decoration/UIBubble.h"
#include "player/HotelUtils.h"
#include "player/wallet/HotelItemModel.h"
#include "player/wallet/UserData.h"

void CleanButton::ShowFor(const TableRoom& room) {
    using Gameplay::UserData;
    SetActive(true);
    // A row with fewer than two offsets puts the button at zero.
    bool isPlaced = room.PosOffset.size() >= 2;
    SetPosition(isPlaced ? Vec2{float(room.PosOffset[0]), float(room.PosOffset[1])} : Vec2(), Space::Self);

    ItemData price = ItemData::Parse(room.UnlockCost);
    bool isInCup = ClientMgr::Instance().CurMapMode == eMapMode::ChallengeCup;
    // In cup mode only the count of the parsed price is used, and it is compared with the cup
    // currency.
    bool afford = isInCup ? HotelItemModel::Instance().AffordItem(UserData::ChallengeCupCurrency, price.Count)
                          : UserData::CanAfford(price);
    if (isInCup) ShowCupCoins();
    Star()->SetActive(afford);
    GetItem("PlaceBg/BorderBG/Star/StarOff")->SetActive(!afford);
    Label& count = *GetItem<Label>("PlaceBg/BorderBG/Text");
    count.SetText(std::to_string(price.Count));
    count.SetColor(afford ? UIBubble::StarTextColor_On : UIBubble::StarTextColor_Off);
}

void CleanButton::ShowCupCoins() const {
    auto dim = GetItem("PlaceBg/BorderBG/Star/StarOff");
    // Both stars get the same coin picture, so the darker tint alone tells the dim one apart.
    for (auto& coin : {Star(), dim}) {
        coin->Get<Image>()->SetSprite(HotelUtils::GetCommonSprite(HotelConst::ChallengeCupCoinImageName));
        coin->SetSize({58, 58});
    }
    dim->Get<Image>()->Tint = {0.4f, 0.4f, 0.4f};
}

// Its board is closed when it comes back.
void CleanButton::Hide() {
    SetActive(false);
    _isBoardShowing = false;
}

void CleanButton::ShowBoard() {
    _isBoardShowing = true;
    GetItem<Animator>()->Play("CleanButton_appear");
}

void CleanButton::HideBoard() {
    // The flag is cleared in the same step, so a second call plays nothing.
    if (std::exchange(_isBoardShowing, false)) GetItem<Animator>()->Play("CleanButton_disappear");
}

void CleanButton::PlayHitEffect() const { FlashPriceStar(GetItem("PlaceBg/BorderBG/Star/vfx_Feedback_001")); }
