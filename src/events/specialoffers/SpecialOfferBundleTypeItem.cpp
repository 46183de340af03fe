/*
 * Manages the chains of one offer type and the pause after an offer has run out unsold.
 * CreateBundleChain starts or restores a chain if MayStartChain allows it, and OnUpdate drives the
 * live ones before the state machine. Chains report back through OnBundleChangeCall and
 * OnBundleChainDestroy, which keep the live list and the saved records in step and pass bundle
 * changes on to the bus.
 */
#include "events/specialoffers/SpecialOfferBundleTypeItem.h"

#include <algorithm>

#include "app/buses/EventDispatcher.h"
#include "app/core/DebugUtil.h"
#include "app/util/TimeUtils.h"
#include "events/specialoffers/SpecialOfferModel.h"
#include "events/specialoffers/TypeStates.h"

namespace SpecialOffer {

using Ferrunkit::DebugUtil;
using Ferrunkit::Utils::GetTimeStamp;

// The names must stay in the order of the enum. A negative value becomes a huge size_t and so
// gives Unknown as well.
const char* ToText(SpecialOfferType type) {
    static constexpr const char* names[] = {
        "None", "NewPlayer", "Level", "NormalLevelFailed", "SpecialLevelFailed", "NewCreatePlayer"};
    return size_t(type) < std::size(names) ? names[size_t(type)] : "Unknown";
}

SpecialOfferBundleTypeItem::SpecialOfferBundleTypeItem(Shared<StorageSpecialOfferTypeData> data)
    : Data(std::move(data)), CurrentType(Model::Instance().Types().First(&BundleType::Id, Data->Type.Get())) {
    if (!CurrentType) DebugUtil::LogError("配置缺少：{0}", ToText(Type()));
    _hsm.Init(TypeStates::Make(*this, _hsm), TypeStates::Init);
}

void SpecialOfferBundleTypeItem::SetCurrentGroup(int group) {
    Data->GroupId = group;
    _currentChains = Model::Instance().Chains().Where(
        [&](const BundleChain& rule) { return rule.SpecialOfferGroup == group && rule.OfferType == Data->Type; });
}

SharedChain SpecialOfferBundleTypeItem::FindChain(int chainId) const {
    auto chain = std::ranges::find(_chains, chainId, [](const SharedChain& one) { return one->Rule->Id; });
    return chain == _chains.end() ? nullptr : *chain;
}

int64_t SpecialOfferBundleTypeItem::FrozenDuration() const {
    return CurrentType ? Milliseconds(CurrentType->TimeFrozen) : 0;
}

int64_t SpecialOfferBundleTypeItem::RemindFrozenTime() const {
    // A result of 0 lets OnUpdate lift the freeze. With TimeFrozen at 86,400 and 3,600 s gone by,
    // 82,800,000 ms remain.
    if (!IsFrozen() || Data->StartFrozenTime <= 0 || FrozenDuration() == 0) return 0;
    if (FrozenDuration() < 0) return NoLimit;
    return std::max<int64_t>(Data->StartFrozenTime + FrozenDuration() - GetTimeStamp(), 0);
}

void SpecialOfferBundleTypeItem::Freeze(int64_t since) {
    // Live chains go on; the freeze just keeps MayStartChain from allowing new ones.
    Data->IsFrozen = true;
    Data->StartFrozenTime = since;
}

void SpecialOfferBundleTypeItem::OnUpdate() {
    if (IsFrozen() && RemindFrozenTime() == 0) {
        Data->IsFrozen = false;
        Data->StartFrozenTime = 0;
    }
    // A chain may remove itself from _chains during its update. The copy keeps the loop valid and
    // the chain alive until its call returns.
    _updated = _chains;
    for (const SharedChain& chain : _updated) chain->OnUpdate();
    _updated.clear();
    _hsm.Update();
}

void SpecialOfferBundleTypeItem::CheckCondition(const Condition& condition) {
    LastCondition = condition;
    _hsm.ChangeState(TypeStates::CheckCondition);
}

bool SpecialOfferBundleTypeItem::MayStartChain() const {
    if (!CurrentType) return false;
    if (IsFrozen()) {
        DebugUtil::LogWarning("Id:{0},冻结状态{1}", CurrentType->Id, IsFrozen());
    } else if (int(_chains.size()) >= CurrentType->MaxCount) {
        DebugUtil::LogWarning("type:{0},已激活最大数量{1}礼包链", CurrentType->Id, _chains.size());
    } else {
        return true;
    }
    return false;
}

SharedChain SpecialOfferBundleTypeItem::CreateBundleChain(const Row<BundleChain>& rule,
                                                          SpecialOfferBundleChainItem::Record saved) {
    if (auto live = FindChain(rule->Id)) return live;
    if (!MayStartChain()) return nullptr;
    auto chain = std::make_shared<SpecialOfferBundleChainItem>(*this, rule, saved);
    // Registered before the first bundle, because OfferFirstBundle can end the chain at once and
    // its record has to be there to be removed. The chain returned may thus be destroyed already.
    OnBundleChainCreate(chain);
    chain->OfferFirstBundle(bool(saved));
    return chain;
}

void SpecialOfferBundleTypeItem::OnBundleChainCreate(const SharedChain& chain) {
    _chains.push_back(chain);
    // A restored record is in the list already and stays. A new one replaces older records of the
    // same chain, which leaves one per id.
    if (!Data->Chains.Contains(chain->Data)) {
        Data->Chains.RemoveAll([&](const auto& saved) { return saved->ChainId == chain->Rule->Id; });
        Data->Chains.Add(chain->Data);
    }
    if (Type() == SpecialOfferType::NewCreatePlayer) Data->ChainLogs.Set(chain->Rule->Id, chain->Data);
}

void SpecialOfferBundleTypeItem::OnBundleChainDestroy(SpecialOfferBundleChainItem& chain, bool isFrozen) {
    if (isFrozen) Freeze(GetTimeStamp());
    Data->Chains.Remove(chain.Data);
    // This may drop the last owner, so chain must not be touched afterwards.
    std::erase_if(_chains, [&](const SharedChain& one) { return one.get() == &chain; });
}

void SpecialOfferBundleTypeItem::OnBundleChangeCall(SpecialOfferBundleChainItem& chain) {
    // A copy, since ending the chain below may release its own share before the event is sent.
    SharedBundle bundle = chain.CurrentBundle();
    if (bundle->IsDestroy()) {
        if (!FindChain(chain.Rule->Id)) return;
        if (chain.IsAtLastBundle()) chain.OnDestroy(false);
    }
    CommonEvent::DispatchEvent(OnSpecialOfferBundleChange, bundle);
}

}  // namespace SpecialOffer
