/*
 * Leads a player through the bundles of one chain, keeping its place in a saved record.
 * CreateBundle puts the bundle at the current index on sale, BuyBundle marks it as sold, and
 * NextBundle moves the index on once the cooldown is over and the condition fits. OnUpdate, run by
 * the type, ends the chain when time runs out. Changes and endings are reported to the type, which
 * owns the chain.
 */
#include "events/specialoffers/SpecialOfferBundleChainItem.h"

#include <algorithm>

#include "app/core/DebugUtil.h"
#include "app/util/TimeUtils.h"
#include "events/specialoffers/SpecialOfferModel.h"
#include "events/specialoffers/Triggers.h"

namespace SpecialOffer {

using Ferrunkit::DebugUtil;
using Ferrunkit::Utils::GetTimeStamp;

// The life of a restored chain begins anew.
SpecialOfferBundleChainItem::SpecialOfferBundleChainItem(SpecialOfferBundleTypeItem& type, Row<BundleChain> rule,
                                                         Record data)
    : Rule(std::move(rule)), Data(data ? data : Record::New()), _type(type) {
    Data->ChainId = Rule->Id;
    Data->StartTime = GetTimeStamp();
}

// A chain that was saved between a purchase and its next bundle offers the bought one again.
void SpecialOfferBundleChainItem::OfferFirstBundle(bool isRestored) {
    // Looked up before CreateBundle resets FailedReason, because that reason helps to choose the
    // list. A restored unsold bundle keeps its old start time, so its clock ran on while the game
    // was closed; one bought after its start gets a new clock and reason 0.
    int bundleId = Data->IsBuy ? BundleIdAtIndex() : 0;
    bool goesOn = Data->IsBuy ? Data->BuyTime < Data->BundleStartTime : isRestored && Data->BundleStartTime != 0;
    if (goesOn) return CreateBundle(bundleId, Data->BundleStartTime, Data->FailedReason);
    CreateBundle(bundleId, GetTimeStamp(), Data->IsBuy ? 0 : Model::GetFailedReason());
}

int64_t SpecialOfferBundleChainItem::RemainingTime() const {
    if (Rule->TimeAlive < 1) return NoLimit;
    return std::max<int64_t>(Data->StartTime + Milliseconds(Rule->TimeAlive) - GetTimeStamp(), 0);
}

bool SpecialOfferBundleChainItem::IsCooling() const {
    return Data->IsBuy && GetTimeStamp() - Data->BuyTime < Milliseconds(Rule->TimeTrigger);
}

void SpecialOfferBundleChainItem::OnUpdate() {
    if (_isDestroy) return;
    // The chain's time is tested first: it caps the bundle's, so both can reach 0 together, and
    // that ending must not freeze the type.
    if (RemainingTime() == 0) return OnDestroy(false);
    if (!_bundle || _bundle->IsAlive() || _bundle->IsDestroy()) return;
    DebugUtil::LogWarning("没有购买，礼包销毁，礼包链销毁");
    OnDestroy(true);
}

bool SpecialOfferBundleChainItem::NextBundle(const Condition& condition) {
    if (IsBundleAlive() || IsCooling() || !IsFitNextCondition(condition)) return false;
    Data->Index = Data->Index + 1;
    CreateBundle(0, GetTimeStamp(), Model::GetFailedReason());
    return true;
}

bool SpecialOfferBundleChainItem::IsFitNextCondition(const Condition& condition) const {
    enum { ByDefault, AfterWin, AfterDefeats, AtLogin };
    switch (Rule->TriggerBundleType) {
        case ByDefault:
        case AfterWin: return condition.isWin;
        case AfterDefeats:
            // The count has to match exactly: with a parameter of 3, the third defeat fits and the
            // fourth doesn't.
            return IsForDefeatsInThisMode(*Rule) &&
                   Rule->TriggerBundleParam == Model::Instance().GetMapFailedCount(condition.MapId());
        case AtLogin: return condition.ConditionType == Condition::Login;
        default: return false;
    }
}

// 0 where the list has none.
int SpecialOfferBundleChainItem::BundleIdAtIndex() const {
    // CurrentType can't be null here, as the type refuses to start a chain without it.
    bool wantsCoins = _type.CurrentType->BundleCoin && Data->FailedReason != 0;
    const List<int>& ids = wantsCoins ? Rule->BundleCoin : Rule->Bundle;
    size_t index = Data->Index.Get();
    return index < ids.size() ? ids[index] : 0;
}

void SpecialOfferBundleChainItem::CreateBundle(int bundleId, int64_t createTime, int failedReason) {
    Data->FailedReason = failedReason;
    // The length of Bundle decides the end even when BundleCoin supplies the ids: with 3 entries,
    // index 3 ends the chain.
    if (bundleId == 0 && Data->Index >= int(Rule->Bundle.size())) {
        DebugUtil::Log("已经到达最后一个礼包，销毁礼包链");
        return OnDestroy(false);
    }
    if (bundleId == 0) bundleId = BundleIdAtIndex();
    auto row = Model::Instance().Bundles().First(&BundleRow::Id, bundleId);
    if (!row) {
        DebugUtil::LogError("不存在礼包ID：{0}", bundleId);
        return OnDestroy(false);
    }
    if (_bundle && _bundle->Bundle->Id == bundleId) return DebugUtil::LogError("该礼包已经存在：{0}", bundleId);

    Data->IsBuy = false;
    Data->BundleStartTime = createTime;
    _bundle = std::make_shared<SpecialOfferBundleItem>(row, *this, createTime);
    OnBundleChange();
}

void SpecialOfferBundleChainItem::BuyBundle() {
    // The purchase is recorded first, because the bundle's OnDestroy reports back through
    // OnBundleChange and ends the chain right there if this was the last one.
    Data->IsBuy = true;
    Data->BuyTime = GetTimeStamp();
    _bundle->OnDestroy(false);
}

void SpecialOfferBundleChainItem::OnBundleChange() { _type.OnBundleChangeCall(*this); }

void SpecialOfferBundleChainItem::OnDestroy(bool isFrozen) {
    // This can be entered twice: ending the last bundle unfrozen makes the type call it again. By
    // then the bundle counts as destroyed, so the inner call skips it and the nesting stops.
    _isDestroy = true;
    if (_bundle && !_bundle->IsDestroy()) _bundle->OnDestroy(isFrozen);
    _type.OnBundleChainDestroy(*this, isFrozen);
}

}  // namespace SpecialOffer
