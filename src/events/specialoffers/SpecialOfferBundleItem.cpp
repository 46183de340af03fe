/*
 * Represents a bundle on sale: it works out the time left, opens the window and supplies the
 * button at home. Made with a chain, it registers an entrance whose callbacks ask IsShow and
 * Create, and it notes its id in the chain's record. OnDestroy removes that entrance and, unless
 * the type is being frozen, tells the chain.
 */
#include "events/specialoffers/SpecialOfferBundleItem.h"

#include <algorithm>

#include "app/buses/EventDispatcher.h"
#include "app/buses/EventEnum.h"
#include "app/core/DebugUtil.h"
#include "app/util/TimeUtils.h"
#include "assets/resources/ResourcesManager.h"
#include "engine/content/Template.h"
#include "events/specialoffers/HotelSpecialOfferButtonController.h"
#include "events/specialoffers/SpecialOfferModel.h"
#include "player/progress/ControlCenterModel.h"
#include "ui/window/UIManager.h"

namespace SpecialOffer {

constexpr const char* EntranceId = "SpecialOffer";

SpecialOfferBundleItem::SpecialOfferBundleItem(Row<BundleRow> bundle) : Bundle(std::move(bundle)) {}

SpecialOfferBundleItem::SpecialOfferBundleItem(Row<BundleRow> bundle, SpecialOfferBundleChainItem& chain,
                                               int64_t createTime)
    : Bundle(std::move(bundle)), _chain(chain), _rule(chain.Rule), _startTime(createTime) {
    _uid = ControlCenterModel::RegisterEntrance(EntranceId, {this, &SpecialOfferBundleItem::IsShow},
                                                {this, &SpecialOfferBundleItem::Create}, true);
    chain.Data->CurrentBundleId = Bundle->Id;
}

SpecialOfferType SpecialOfferBundleItem::OfferType() const {
    return _rule ? SpecialOfferType(_rule->OfferType) : SpecialOfferType::None;
}

int64_t SpecialOfferBundleItem::RemainingTime() const {
    if (!_rule) return NoLimit;
    // With a rule but no chain left, the offer is over, so a window still open reads 0 and not
    // NoLimit. While the chain lives, the smaller time wins: 3,600 s begun 600 s ago leave
    // 3,000,000 ms, but a chain with 1,200,000 ms left cuts it to that.
    if (!_chain) return 0;
    if (_rule->TimeDuration < 0) return NoLimit;
    int64_t left = _startTime + Milliseconds(_rule->TimeDuration) - Ferrunkit::Utils::GetTimeStamp();
    if (int64_t ofChain = _chain->RemainingTime(); ofChain != NoLimit) left = std::min(left, ofChain);
    return std::max<int64_t>(left, 0);
}

void SpecialOfferBundleItem::ShowUI() {
    const SpecialOfferButtonConfig* look = Model::GetUIConfig(OfferType());
    if (!look) return Ferrunkit::DebugUtil::LogError("不存在{0} ui配置", ToText(OfferType()));
    // shared_from_this needs the item to be held by a shared_ptr already, so don't build one on
    // the stack.
    UIManager::Instance().OpenWindow(look->UiPath, UIWindowType::PopupTip, {shared_from_this()});
    _isAutoOpen = true;
}

Ref<Node> SpecialOfferBundleItem::Create(Node& parent) {
    // A missing configuration or template gives a null button, without a log entry.
    const SpecialOfferButtonConfig* look = Model::GetUIConfig(OfferType());
    if (!look) return nullptr;
    auto source = Ferrunkit::Asset::ResourcesManager::Instance().LoadResource<Template>(look->BtnPath);
    if (!source) return nullptr;
    Node& button = source->MakeIn(parent);
    button.Add<HotelSpecialOfferButtonController>().Init(shared_from_this());
    button.Name = Format("{0}_{1}", Bundle->Id, button.Name);
    return button;
}

void SpecialOfferBundleItem::OnDestroy(bool isFrozen) {
    // Set before the chain is told, because the type reads IsDestroy to tell an ended bundle from
    // a new one.
    _isDestroy = true;
    RemoveEntrance();
    if (!_chain) return;
    _chain->Data->CurrentBundleId = 0;
    if (!isFrozen) _chain->OnBundleChange();
}

void SpecialOfferBundleItem::RemoveEntrance() const {
    // Bundles share EntranceId, so _uid is needed to single out this one's entrance.
    CommonEvent::DispatchEvent(EventEnum::HOTEL_ENTRANCE_Destroy, EntranceId, _uid);
    ControlCenterModel::LogoutEntrance(EntranceId, _uid);
}

}  // namespace SpecialOffer
