/*
 * Adapts the general mode for visiting a feature room to the showroom. It gives the base its
 * window, icon and currency reason, turns node prices into showroom coins and replaces the
 * decoration hooks that would otherwise deal in reputation. The overrides open the home window
 * with its music, link its coin counter to the decoration window and tidy up after the stay.
 */
#include "meta/showroom/ModelHome.h"

#include "meta/decoration/UIDecorationMainController.h"
#include "meta/rooms/RoomNode.h"
#include "meta/showroom/Model.h"
#include "meta/showroom/UIMainHome.h"
#include "ui/sound/AudioManager.h"
#include "ui/window/UIManager.h"

namespace Exhibition {

ModelHome::ModelHome(int roomId)
    : FeatureRoomMode({.Window = UIMainHome::Path,
                       .PriceIcon = "UI/Exhibition/PriceCoin",
                       .Reason = ItemChangeReason::CollectionRoomToken,
                       .EnterStay = 1,
                       .CoverRoomId = roomId,
                       .ReasonDetail = std::to_string(roomId)}) {}

// Keeps the count of the node's price but swaps the item: a price of 30 becomes 30 showroom coins.
ItemData ModelHome::PriceOf(const RoomNode& node) const { return {Model::Instance().DecoCoinId, node.Price().Count}; }

void ModelHome::InitInjector(DecorationHooks& hooks) {
    hooks.ExCantShowBubbles.Set([](auto) { return false; });
    // Left empty, because UIExhibition::TellLackOfCoins deals with missing coins.
    hooks.ExBuyNodeLackRes.Set([](auto, auto, int, Action) {});
    hooks.ExCloseLackRes.Set([](auto) {});
    hooks.ExOnRoomCompleteShowOver.Set([](auto) { AudioManager::ResumeAllMusic(); });

    // A first style is celebrated, but brings no reputation.
    Listen(EventEnum::IsFirstDecoItem, {this, [this](const BaseEvent& event) { _isFirst = event.Get<bool>(); }});
    // Reads the flag when asked, so the IsFirstDecoItem event for a purchase has to arrive before
    // this hook runs.
    hooks.ExShouldAddExp.Set([this](auto, RoomItem&) { return _isFirst; });
    hooks.ExAddExp.Set([](auto, RoomItem&) {});
    hooks.ExFlyExpForeplay.Set([](auto, int) {});
    hooks.ExRoomItemExpEffectPath.Set([](auto, auto) { return std::string("UI/Exhibition/vfx_Trail_Reputation_0"); });
    // Looked up on each call, as the home window may be closed by then.
    hooks.ExFlyExpTarget.Set([](auto, auto) { return UIMainHome::I() ? Ref<Node>(UIMainHome::I()->Host()) : nullptr; });
}

// UIMainHome listens for this and reads the wallet anew.
void ModelHome::OnAddCurrency() { CommonEvent::DispatchEvent(EventEnum::OnUpdateCurrency); }

void ModelHome::OpenWindow() {
    UIManager::Instance().OpenWindow(WindowPath(), UIWindowType::Fixed);
    AudioManager::PlayMusic(MainMusic);
}

void ModelHome::OnHomeUIReady() {
    auto window = UIDecorationMainController::Opened();
    if (auto hud = UIMainHome::I(); hud && window) window->SetCurrencyTrans(hud->GetCurrencyTransform());
    CommonEvent::DispatchEvent(EventEnum::OnShowBubbleEvent);
}

void ModelHome::OnStayEnded() {
    UIMainHome::CloseTips();
    Model::Instance().UpdateRedPoint();
}

}  // namespace Exhibition
