/*
 * Shows one slot from what RvShopModel::GetSlotInfo says, decides whether its button may be
 * pressed, and plays a claim out. A tap goes to UIRvShopMain::GainSlotReward, at once with the
 * pass or after a video that was watched to the end. The window has the model pay first and then
 * runs PlayGainReward here, so the routine only shows what is already given. Until its last step
 * _info holds the state before the claim, and RefreshContent then reads the new one.
 */
#include "services/ads/shop/RvShopSlotUiItem.h"

#include "engine/ui/Graphic.h"
#include "meta/present/GiftBagOpenController.h"
#include "meta/present/Rewards.h"
#include "player/wallet/HotelItemModel.h"
#include "services/ads/AdLogicManager.h"
#include "services/ads/shop/BiUtils.h"
#include "services/ads/shop/UIRvShopMain.h"
#include "ui/common/CommonUtils.h"
#include "ui/texts/LocalizeGlyphraPanelo.h"
#include "ui/window/UIManager.h"
#include "ui/window/UINameConst.h"

namespace RVShop {

static eAdReward Placement() { return eAdReward(RvShopModel::Core().AdPlaceId); }

void RvShopSlotUiItem::OnCreate() {
    _gotCount = Host().Get<Label>("ItemBase/Text");
    _rewardCount = Host().Get<Label>("Diamond/Text");
    _window.BindClick(Host().Find("ItemIcon"), {this, [this](Node&) { ShowTips(); }});
    _window.BindClick(GainButtonTransform(), {this, [this](Node&) { OnClickGetReward(); }}, false);
    HideTips();
}

void RvShopSlotUiItem::RefreshContent() {
    auto info = RvShopModel::GetSlotInfo(_slotId);
    // A slot without info is hidden whole, and _info keeps what it had before.
    Host().SetActive(bool(info));
    if (!info) return;
    _info = *info;
    ShowGotCount(_info.GotCount, _info.MaxGotCount);

    auto [item, count] = _info.MainReward;
    if (item != 0) {
        Host().Get<Image>("Diamond")->SetSprite(HotelItemModel::GetItemSprite(item));
        _rewardCount->SetText(CommonUtils::GetItemText(item, count));
    }
    // A small slot shows either its item or its chest: with item 0 and extras the chest appears,
    // with an item and extras only the item does. The big slot skips this and keeps both nodes as
    // they are.
    if (!IsBig()) {
        Host().Find("Diamond")->SetActive(item != 0);
        Host().Find("ItemIcon")->SetActive(item == 0 && _info.HasAdditionReward);
    }
    RefreshState();
}

void RvShopSlotUiItem::ShowGotCount(int got, int most) { _gotCount->SetText(Format("{0} / {1}", got, most)); }

// An open slot keeps its button even when no video is ready, but with another text, and looks
// again each second until one is. A full slot swaps the button for NotBuyButton. With the pass the
// advert manager isn't asked at all.
void RvShopSlotUiItem::RefreshState() {
    constexpr float secondsBetweenLooks = 1;
    bool hasPass = RvShopModel::VipFlag(), isOpen = _info.IsOpen();
    const char* action = hasPass ? "UI_button_claim_text" : "UI_button_watch";
    _isReady = isOpen && (hasPass || AdLogicManager::Instance().ShouldShowRV(Placement(), true));

    GainButtonTransform()->SetActive(isOpen);
    Host().Find("BuyButton/Image")->SetActive(!hasPass);
    SetTerm(*Host().Get<Label>("BuyButton/Text"), _isReady ? action : "UI_adstask_button_02");
    Host().Find("NotBuyButton")->SetActive(!isOpen);
    SetTerm(*Host().Get<Label>("NotBuyButton/Text"), action);

    // RefreshContent and a video that didn't start also lead here, so the look still pending is
    // dropped first; otherwise each such call would start one more chain of looks.
    _nextLook.Kill();
    if (isOpen && !_isReady) _nextLook = Tween::Call(secondsBetweenLooks, {this, &RvShopSlotUiItem::RefreshState});
}

void RvShopSlotUiItem::ShowTips() {
    constexpr float seconds = 3;
    // This also reaches the slot itself and kills its running timer, so a second tap gives the
    // tips their full time again.
    _window.HideAllTips();
    Host().Find("Tips")->SetActive(true);
    _tipsGo = Tween::Call(seconds, {this, &RvShopSlotUiItem::HideTips});
}

void RvShopSlotUiItem::HideTips() {
    _tipsGo.Kill();
    Host().Find("Tips")->SetActive(false);
}

// --- A claim --------------------------------------------------------------------------------------------------------

void RvShopSlotUiItem::OnClickGetReward() {
    // The window plays one claim at a time, so taps on all slots are ignored until the running one
    // has ended.
    if (!_isReady || _window.IsClaimPlaying()) return;
    PlayClickSound();
    BiUtils::SendTryGetReward(RvShopModel::VipFlag() ? "Claim_btn" : "Watch_btn", _slotId);
    if (RvShopModel::VipFlag()) return UIRvShopMain::GainSlotReward(_slotId);

    // The answer may come when the window has closed, so it holds the slot's number and not this
    // object; GainSlotReward is static and finds the window itself.
    auto answer = [slot = _slotId](bool watched, const std::string&) {
        if (watched) UIRvShopMain::GainSlotReward(slot);
    };
    // When no video could be started the answer isn't counted on, and the button is brought up to
    // date instead.
    if (!AdLogicManager::Instance().TryShowRewardedVideo(Placement(), answer)) RefreshState();
}

// Jumps to one and a half times the size and shrinks back to 1. Tweens still running on the label
// are killed first, or two would set its scale at once.
static Tween Pop(Label& label, float seconds, Ease ease) {
    constexpr float large = 1.5f;
    Tween::KillAll(label.Host());
    label.Host().SetLocalScale(large);
    return Tween::Scale(label.Host(), 1, seconds).SetEase(ease);
}

// The pass takes the open claims one by one.
Routine RvShopSlotUiItem::CountUp(RvSlotInfo claim) {
    constexpr float popSeconds = 0.2f;
    auto [item, total] = claim.MainReward;
    // MainReward holds the sum of all these claims. With 2 of 5 taken and a total of 30, claims is
    // 3, and the labels go through 10, 20, 30 beside 3 / 5, 4 / 5, 5 / 5. With no claim open the
    // loop doesn't run, so nothing is divided by 0.
    int claims = claim.MaxGotCount - claim.GotCount;
    for (int taken = 1; taken <= claims; ++taken) {
        if (item != 0) {
            _rewardCount->SetText(CommonUtils::GetItemText(item, total / claims * taken));
            Pop(*_rewardCount, popSeconds, Ease::OutQuart);
        }
        ShowGotCount(claim.GotCount + taken, claim.MaxGotCount);
        co_await Pop(*_gotCount, popSeconds, Ease::OutQuart).Ended();
    }
}

// Several claims can draw the same item, so counts are added up by id, in order of first
// appearance: 7x1, 9x2, 7x3 becomes ids 7, 9 with sums 4, 2. The two lists must stay the same
// length, as they are matched by place.
static void OpenChestOf(const std::vector<ItemData>& extras) {
    std::vector<int> ids, sums;
    for (auto [id, count] : extras) {
        size_t place = size_t(std::ranges::find(ids, id) - ids.begin());
        if (place == ids.size()) {
            ids.push_back(id);
            sums.push_back(0);
        }
        sums[place] += count;
    }
    GiftBagOpenController::Open(ChestType::Purple, ids, sums);
}

Routine RvShopSlotUiItem::PlayGainReward(RvSlotInfo claim) {
    constexpr float popSeconds = 0.3f, flightSeconds = 0.8f;
    if (claim.IncludeAllAvailableReward) {
        co_await CountUp(claim);
    } else {
        // GotCount is from before this claim, hence the 1.
        ShowGotCount(claim.GotCount + 1, claim.MaxGotCount);
        co_await Pop(*_gotCount, popSeconds, Ease::InQuart).Ended();
    }
    if (claim.MainReward.Id != 0) {
        Rewards::Fly({claim.MainReward}, {.From = Host().Find("Diamond")->Position().Flat(), .Seconds = flightSeconds});
        co_await Seconds(flightSeconds);
    }
    if (!claim.AdditionRewardItems.empty()) {
        OpenChestOf(claim.AdditionRewardItems);
        // The routine, and with it the block on further taps, lasts until the player has closed
        // the chest.
        co_await Until([] { return !UIManager::Instance().IsWindowOpen(UINameConst::GiftBagWindow); });
    }
    RefreshContent();
}

}  // namespace RVShop
