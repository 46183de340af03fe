#pragma once
#include <memory>

#include "engine/core/Object.h"
#include "events/specialoffers/OfferTypes.h"

class Node;

namespace SpecialOffer {

class SpecialOfferBundleChainItem;

// A bundle that is on sale, with its button at home. Its window and events on the bus may outlast its chain.
class SpecialOfferBundleItem : public Object, public std::enable_shared_from_this<SpecialOfferBundleItem> {
public:
    SpecialOfferBundleItem(Row<BundleRow> bundle, SpecialOfferBundleChainItem& chain, int64_t createTime);
    explicit SpecialOfferBundleItem(Row<BundleRow> bundle);  // just to be looked at: no chain, button or end

    SpecialOfferType OfferType() const;  // None without a chain
    int64_t RemainingTime() const;       // never more than its chain's; may be NoLimit
    bool IsAlive() const { return !_isDestroy && RemainingTime() != 0; }
    bool IsDestroy() const { return _isDestroy; }
    bool IsAutoOpen() const { return _isAutoOpen; }  // the player has seen it since the game started

    void ShowUI();
    void OnDestroy(bool isFrozen);
    void RemoveEntrance() const;

    const Row<BundleRow> Bundle;

private:
    bool IsShow() { return IsAlive(); }
    Ref<Node> Create(Node& parent);

    Ref<SpecialOfferBundleChainItem> _chain;
    Row<BundleChain> _rule;
    int64_t _startTime = 0;
    int _uid = 0;  // of its entrance
    bool _isAutoOpen = false, _isDestroy = false;
};

using SharedBundle = std::shared_ptr<SpecialOfferBundleItem>;

}  // namespace SpecialOffer
