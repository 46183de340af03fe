#pragma once
#include "events/specialoffers/SpecialOfferBundleItem.h"
#include "save/records/StorageShop.h"

namespace SpecialOffer {

class SpecialOfferBundleTypeItem;

// Bundles that are offered one after the other, each once the one before is bought. One that runs out unsold ends the
// chain and freezes its type. Most calls can end it, and its type lets go of it then: hold it while you call.
class SpecialOfferBundleChainItem : public Object {
public:
    using Record = Shared<StorageSpecialOfferChainData>;

    SpecialOfferBundleChainItem(SpecialOfferBundleTypeItem& type, Row<BundleChain> rule, Record data);
    void OfferFirstBundle(bool isRestored);

    int64_t RemainingTime() const;  // may be NoLimit
    bool IsCooling() const;         // after a purchase
    bool IsDestroy() const { return _isDestroy; }
    bool IsBundleAlive() const { return _bundle && _bundle->IsAlive(); }
    bool IsAtLastBundle() const { return Data->Index + 1 == int(Rule->Bundle.size()); }
    const SharedBundle& CurrentBundle() const { return _bundle; }  // a bought one stays until the next begins

    void OnUpdate();
    bool NextBundle(const Condition& condition);  // whether it has moved on
    void BuyBundle();
    void OnBundleChange();
    void OnDestroy(bool isFrozen);

    const Row<BundleChain> Rule;
    const Record Data;

private:
    bool IsFitNextCondition(const Condition& condition) const;
    int BundleIdAtIndex() const;
    void CreateBundle(int bundleId, int64_t createTime, int failedReason);  // id 0: by its place

    SpecialOfferBundleTypeItem& _type;
    SharedBundle _bundle;
    bool _isDestroy = false;
};

using SharedChain = std::shared_ptr<SpecialOfferBundleChainItem>;

}  // namespace SpecialOffer
