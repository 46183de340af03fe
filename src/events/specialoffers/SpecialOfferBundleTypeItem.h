#pragma once
#include <vector>

#include "app/states/HierarchicalStateMachine.h"
#include "events/specialoffers/SpecialOfferBundleChainItem.h"

namespace SpecialOffer {

// The offers of one occasion: its live chains, and whether it rests because the player has let an offer pass. What it
// does about a condition, it does over the next frames (TypeStates.cpp).
class SpecialOfferBundleTypeItem {
public:
    explicit SpecialOfferBundleTypeItem(Shared<StorageSpecialOfferTypeData> data);

    SpecialOfferType Type() const { return SpecialOfferType(Data->Type.Get()); }
    void SetCurrentGroup(int group);
    const Rows<BundleChain>& CurrentChains() const { return _currentChains; }  // that it may start
    std::vector<SharedChain> BundleChainItems() const { return _chains; }      // a copy, as chains end in loops
    SharedChain FindChain(int chainId) const;

    bool IsFrozen() const { return Data->IsFrozen; }
    int64_t RemindFrozenTime() const;  // may be NoLimit
    int64_t FrozenDuration() const;    // below 0: for ever
    void Freeze(int64_t since);

    void OnUpdate();
    void CheckCondition(const Condition& condition);
    // Starts it, or restores it from its record. None when it may not.
    SharedChain CreateBundleChain(const Row<BundleChain>& rule, SpecialOfferBundleChainItem::Record saved = {});

    void OnBundleChangeCall(SpecialOfferBundleChainItem& chain);
    void OnBundleChainDestroy(SpecialOfferBundleChainItem& chain, bool isFrozen);

    const Shared<StorageSpecialOfferTypeData> Data;
    const Row<BundleType> CurrentType;  // without one it starts nothing
    Condition LastCondition;

private:
    bool MayStartChain() const;
    void OnBundleChainCreate(const SharedChain& chain);

    Rows<BundleChain> _currentChains;
    std::vector<SharedChain> _chains, _updated;  // the oldest first
    HierarchicalStateMachine _hsm{"SpecialOffer"};
};

}  // namespace SpecialOffer
