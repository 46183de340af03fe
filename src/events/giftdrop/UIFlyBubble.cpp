/*
 * Offers a video for a reward by means of a bubble that crosses the home screen. Opening home
 * starts ShowFlyBubble, which waits, draws a row of the ad table and hands reward and flight time
 * to the bubble. A tap goes through OnPress to Model::ShowAD, which holds the bubble still while
 * the video plays. OnAdvertEnd then pays and either flies the reward or lets the bubble drift on.
 * The bubble may be gone at any of these steps, so the model looks it up again each time.
 */
#include "events/giftdrop/UIFlyBubble.h"

#include <algorithm>
#include <cmath>

#include "app/core/DebugUtil.h"
#include "assets/resources/ResourcesManager.h"
#include "engine/content/Template.h"
#include "engine/core/Random.h"
#include "engine/scene/Clock.h"
#include "events/common/frame/Utils.h"
#include "events/giftdrop/Model.h"
#include "guide/HotelWorldGuideManager.h"
#include "meta/home/HomeRows.h"
#include "meta/home/UIMainGroupController.h"
#include "meta/home/parts/OverHome.h"
#include "player/flights/EffectManager.h"
#include "player/wallet/HotelItemModel.h"
#include "services/ads/AdLogicManager.h"
#include "ui/window/PointerListeners.h"

using Ferrunkit::DebugUtil;

namespace ChristmasCarnival {

constexpr const char *BubbleName = "UIXmasMapFlyBubble", *BubbleIcon = "Root/ItemImage/Icon";

static void LetBubbleFly(UIMainGroupController& home) {
    Model& model = Model::Instance();
    if (model.CheckCanShowFlyBubble()) home.StartRoutine(model.ShowFlyBubble());
}

// Nothing refers to this object; it exists to hook LetBubbleFly to the opening of home.
static const Registered<HomeListener> NAMELESS{{.OnOpen = &LetBubbleFly}};

// --- When there is one, and what it pays ----------------------------------------------------------------------------

bool Model::CheckOtherCondition() {
    DebugUtil::Log("检查引导是否完成");
    if (!HotelWorldGuideManager::Instance().IsFinished(MainGuide)) return false;
    DebugUtil::Log("检查广告是否准备好");
    if (!AdLogicManager::Instance().ShouldShowRV(eAdReward::FlyBubble, true)) return false;
    DebugUtil::Log("检查活动是否开启");
    if (!IsActivityOpenedWithRes()) return false;
    DebugUtil::Log("检查完成");
    return true;
}

// The moment itself still belongs to the rest; a bubble may come only once the server time is past
// it.
bool Model::IsFlyBubbleShowCountDownFinish() const { return _noBubbleUntil < Activity::Utils::GetServerTime(); }

// The rest between two bubbles counts from the showing, tapped or not.
Routine Model::ShowFlyBubble() {
    constexpr float delaySeconds = 4;
    co_await Seconds(delaySeconds);
    // Asked again because the player may have moved on, or the event may have ended, during the
    // four seconds.
    if (!CheckCanShowFlyBubble()) co_return;
    const auto& rows = Tables().ADList;
    if (rows.empty()) co_return DebugUtil::LogError("ChristmasCarnivalConfigManager ADlist count == 0");
    const Config::AD& row = *rows[size_t(Random::Instance().Range(0, int(rows.size())))];
    if (row.ItemNumber.size() != 2) {
        DebugUtil::LogError("ChristmasCarnivalConfigManager ADlist ItemNumber count != 2");
    }
    // A row with more than two numbers is logged but used with its first two; with fewer there is
    // no range to draw from.
    if (row.ItemNumber.size() < 2) co_return;

    // Set before the bubble is made, so the rest begins even when there is no home to put it in.
    // The cast makes the product 64 bits wide.
    _noBubbleUntil = Activity::Utils::GetServerTime() + uint64_t(row.Cd) * Activity::Utils::Second;
    ItemData reward{row.ItemId, Random::Instance().Range(row.ItemNumber[0], row.ItemNumber[1])};
    // A bubble that is still flying is used again, with the new reward and a fresh clock.
    if (auto bubble = UIFlyBubble::Get()) bubble->Set(reward, float(row.FlyTime));
}

bool Model::ShowAD() {
    DebugUtil::Log("点击到气泡");
    Ref<UIFlyBubble> bubble = UIFlyBubble::Find();
    if (!bubble || !CheckOtherCondition()) return false;
    DebugUtil::Log("准备播放广告");
    // The reward is copied into the callback, so the payment does not depend on the bubble
    // outliving the video.
    auto onEnd = [this, reward = bubble->Reward()](bool watched, const std::string&) { OnAdvertEnd(watched, reward); };
    // Held before the video is asked for, so the bubble cannot run out of time or take a second
    // tap meanwhile. If no video starts, it is let go again.
    bubble->SetUpdateBubbleMove(false);
    bool plays = AdLogicManager::Instance().TryShowRewardedVideo(eAdReward::FlyBubble, onEnd);
    if (!plays) bubble->SetUpdateBubbleMove(true);
    return plays;
}

void Model::OnAdvertEnd(bool watched, ItemData reward) {
    // Paid before the bubble is looked for, so the player gets the reward even if there is nothing
    // left to animate.
    if (watched)
        HotelItemModel::Instance().AddItem(reward.Id, reward.Count, {ItemChangeReason::Christmas2022Get, "ads"});
    Ref<UIFlyBubble> bubble = UIFlyBubble::Find();
    if (!bubble) return;
    // After a video that was not watched to its reward, the bubble goes on from where it stopped
    // and can be tapped again.
    bubble->SetUpdateBubbleMove(true);
    if (watched) bubble->FlyReward();
}

// --- The bubble -----------------------------------------------------------------------------------------------------

Ref<UIFlyBubble> UIFlyBubble::Find() {
    auto home = UIMainGroupController::Instance();
    return home ? home->Host().Get<UIFlyBubble>(BubbleName) : nullptr;
}

Ref<UIFlyBubble> UIFlyBubble::Get() {
    auto home = UIMainGroupController::Instance();
    // Keeps home to one bubble: one that is already there is returned instead of a second being
    // made.
    if (!home || Find()) return Find();
    auto& resources = Ferrunkit::Asset::ResourcesManager::Instance();
    auto look = resources.LoadResource<Template>(std::string("UI/EventXmas2022/") + BubbleName);
    return look ? &look->MakeIn(home->Host()).Add<UIFlyBubble>() : nullptr;
}

void UIFlyBubble::OnCreate() {
    Host().Find(BubbleIcon)->Add<PaneloEventListener>().onDown = {this, &UIFlyBubble::OnPress};
}

// Resets the age and the movement as well, because the bubble may be one that is already under
// way.
void UIFlyBubble::Set(ItemData reward, float seconds) {
    _reward = reward;
    _age = 0;
    _seconds = seconds;
    _moves = true;
    Host().Find(BubbleIcon)->Get<Image>("Image")->SetSprite(HotelItemModel::GetItemSprite(reward.Id));
}

void UIFlyBubble::OnFrame() {
    constexpr float wave = 0.2f, wavePace = 0.9f, popSeconds = 0.3f;
    Node& bubble = *Host().Find("Root/ItemImage");
    // The age stands still while the bubble is held, so a long video costs it no flight time.
    if (!_moves) return;
    _age += Clock::Instance().Delta();
    if (_age >= _seconds || !Model::Instance().IsActivityOpened()) return Host().Destroy();
    // Tested after ageing, so time runs on while the bubble is kept aside.
    if (OverHome::StaysAside(bubble)) return;
    // X falls from 1 to 0 over the flight while Y swings between 0.3 and 0.7. After 15 of 60
    // seconds X is 0.75.
    Vec2 place{1 - _age / _seconds, 0.5f + wave * std::sin(_age * wavePace)};
    bubble.SetAnchors(place, place);
    // The smallest value wins: the bubble grows during the first 0.3 seconds, stays at full size
    // and shrinks during the last 0.3. At an age of 0.15 the scale is 0.5.
    bubble.SetLocalScale(std::min({1.f, _age / popSeconds, (_seconds - _age) / popSeconds}));
}

void UIFlyBubble::OnPress() {
    if (_moves) Model::Instance().ShowAD();
}

void UIFlyBubble::FlyReward() {
    constexpr float seconds = 0.6f;
    // The flight is only for show, as the reward is already in the wallet. Without an entrance to
    // fly to, the bubble simply goes.
    if (auto entrance = OverHome::GoalOfRewards(Model::Instance().EntranceNode())) {
        EffectManager::Instance().FlyRewards(_reward.Id, _reward.Count, Host().Find(BubbleIcon)->Position().Flat(),
                                             entrance->Position().Flat(), seconds);
    }
    Host().Destroy();
}

}  // namespace ChristmasCarnival
