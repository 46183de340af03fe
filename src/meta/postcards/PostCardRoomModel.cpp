/*
 * Opens a post card's room for furnishing and gives the shared room mode what differs here: the
 * price, the hooks, the window and the top bar. Init has to name the room first, because
 * EntryPostCardRoom enters whatever PostCardRoomId holds at that moment. The current card itself
 * is kept in PostCardModel, not here.
 */
#include "meta/postcards/PostCardRoomModel.h"

#include "meta/decoration/UIDecorationMainController.h"
#include "meta/rooms/RoomNode.h"
#include "player/flights/CurrencyUtils.h"
#include "player/wallet/UserData.h"
#include "services/store/window/UIStore.h"
#include "ui/sound/AudioManager.h"
#include "ui/window/UIManager.h"
#include "ui/window/UINameConst.h"

PostCardRoomModel::PostCardRoomModel()
    : FeatureRoomMode({.Window = UINameConst::PostCardMainUI,
                       .PriceIcon = "UI/TarvikUI/Postcards/PostCardRoomGem_FlyCoin",
                       .Reason = ItemChangeReason::OldActivityRoomnode}) {}

void PostCardRoomModel::EntryPostCardRoom(Row<PostCardModel::PostCard> card, Action onRoomInitOver) {
    auto& current = PostCardModel::I().CurrentPostCard;
    // Cards are compared by Id, so entering the current card again announces nothing. A new card
    // is stored before the event goes out, and the event goes out before Enter, so listeners
    // already read the new card.
    if (!current || current->Id != card->Id) {
        current = card;
        CommonEvent::DispatchEventImmediately(EventEnum::OnChangePostCardRoom);
    }
    Enter(PostCardRoomId, [onRoomInitOver] {
        CommonEvent::DispatchEvent(EventEnum::OnEnterPostCardRoom);
        onRoomInitOver();
    });
}

ItemData PostCardRoomModel::PriceOf(const RoomNode& node) const { return ItemData::Parse(node.Config().PostCard_Cost); }

void PostCardRoomModel::InitInjector(DecorationHooks& hooks) {
    hooks.ExShouldShowSelectBagNum.Set([](bool) { return false; });
    hooks.ExCantShowBubbles.Set([](auto) { return false; });
    hooks.ExBuyNodeLackRes.Set([](auto, auto, int, Action) { Store::UIStore::Open(true); });
    hooks.ExOnRoomCompleteShowOver.Set([](auto) { AudioManager::ResumeAllMusic(); });
}

void PostCardRoomModel::OpenWindow() { UIManager::Instance().OpenWindow(WindowPath(), UIWindowType::Fixed); }

void PostCardRoomModel::OnHomeUIReady() {
    CurrencyUtils::Show({.CurrencyType = TopCurrencyType::Diamond,
                         .CurrencyPadding = LayoutGroup::Edges{.Top = 15},
                         .CurrencyChildAlignment = Vec2{0.5f, 1}},
                        true);
    // The decoration window need not be open. If it is, its currency node and its flying effect
    // both have to change to diamonds, or they would disagree with the bar shown above.
    if (auto window = UIDecorationMainController::Opened()) {
        window->SetCurrencyTrans(CurrencyUtils::GetTransform(TopCurrencyType::Diamond));
        window->SetCurrencyTypeForEffectFly(Gameplay::UserData::Diamond);
    }
    CommonEvent::DispatchEvent(EventEnum::OnShowBubbleEvent);
}
