/*
 * Builds the states that carry one type of offer from a saved game to its running chains. Each
 * passing state does its work in one update and returns the name of the next, while Idle waits for
 * a new condition. Loading restores or drops saved chains, and after that logins and conditions
 * share one path: advance the chains, then perhaps start one. LastCondition carries the event from
 * state to state.
 */
#include "events/specialoffers/TypeStates.h"

#include <ranges>

#include "app/core/DebugUtil.h"
#include "app/util/TimeUtils.h"
#include "events/specialoffers/SpecialOfferModel.h"
#include "events/specialoffers/Triggers.h"
#include "save/StorageJson.h"

namespace SpecialOffer::TypeStates {
namespace {

using Ferrunkit::Utils::GetTimeStamp;
using TypeItem = SpecialOfferBundleTypeItem;
using Record = SpecialOfferBundleChainItem::Record;

// A state that does its work and names the next one.
class PassingState : public CustomFSMState {
public:
    using Work = const char* (*)(TypeItem&);

    PassingState(const char* name, Work work, TypeItem& type, HierarchicalStateMachine& machine)
        : CustomFSMState(name), _work(work), _type(type), _machine(machine) {}
    void Update() override { _machine.ChangeState(_work(_type)); }

private:
    Work _work;
    TypeItem& _type;
    HierarchicalStateMachine& _machine;
};

// A bundle that has run out while the game was closed freezes its type from that moment.
bool HasOutlastedAbsence(TypeItem& type, const BundleChain& rule, const Record& saved) {
    int64_t now = GetTimeStamp();
    // Once bought, the chain is timed by TimeAlive from its own start, and below 1 means without
    // end. Otherwise the sale of the current bundle counts.
    if (saved->IsBuy) return rule.TimeAlive < 1 || now - saved->StartTime < Milliseconds(rule.TimeAlive);
    int64_t saleEnd = saved->BundleStartTime + Milliseconds(rule.TimeDuration);
    if (rule.TimeDuration < 0 || now < saleEnd) return true;
    // If the sale ended two hours ago and a freeze lasts five, three hours of it remain. An
    // existing freeze is left as it is.
    if (!type.IsFrozen() && now - saleEnd < type.FrozenDuration()) type.Freeze(saleEnd);
    return false;
}

bool Restore(TypeItem& type, const Record& saved) {
    auto rule = Model::Instance().Chains().First(&BundleChain::Id, saved->ChainId.Get());
    if (!rule) {
        std::string json;
        StorageJson::Write(json, *saved, false);
        Ferrunkit::DebugUtil::LogError("链数据缺失！！！{0}", json);
        return false;
    }
    // False makes RestoreChains delete the record: it has expired, or its chain is already there.
    return HasOutlastedAbsence(type, *rule, saved) && !type.FindChain(rule->Id) && type.CreateBundleChain(rule, saved);
}

const char* Begin(TypeItem& type) { return type.Data->Chains.empty() ? Login : LoadStorage; }

const char* RestoreChains(TypeItem& type) {
    // A copy, because Remove changes Chains during the loop. Going backwards lets the later of two
    // records for one chain win.
    std::vector<Record> records(type.Data->Chains.begin(), type.Data->Chains.end());
    for (const Record& saved : records | std::views::reverse) {
        if (!Restore(type, saved)) type.Data->Chains.Remove(saved);
    }
    return Login;
}

const char* NoteLogin(TypeItem& type) {
    type.LastCondition = {.ConditionType = Condition::Login};
    return CheckCondition;
}

const char* AdvanceChains(TypeItem& type) {
    for (const SharedChain& chain : type.BundleChainItems()) {
        if (chain->RemainingTime() == 0) {
            chain->OnDestroy(true);
        } else {
            chain->NextBundle(type.LastCondition);
        }
    }
    // A frozen type still advances its chains but starts no new one.
    return type.IsFrozen() ? Idle : CreateBundleChain;
}

const char* StartChain(TypeItem& type) {
    type.SetCurrentGroup(Model::GetCurrentGroup());
    // The first rule that fits and isn't running yet is taken, so one condition starts one chain
    // at most.
    auto due = type.CurrentChains().First([&](const BundleChain& rule) {
        return IsTriggered(rule, type.LastCondition, *type.Data) && !type.FindChain(rule.Id);
    });
    if (due && Model::Instance().StartsChains) type.CreateBundleChain(due);
    return Idle;
}

}  // namespace

HierarchicalStateMachine::States Make(TypeItem& type, HierarchicalStateMachine& machine) {
    static constexpr std::pair<const char*, PassingState::Work> passing[] = {
        {Init, &Begin},
        {LoadStorage, &RestoreChains},
        {Login, &NoteLogin},
        {CheckCondition, &AdvanceChains},
        {CreateBundleChain, &StartChain},
    };
    // Idle has no work of its own, so the machine rests there until it is sent elsewhere.
    HierarchicalStateMachine::States states{std::make_shared<CustomFSMState>(Idle)};
    for (auto [name, work] : passing) states.push_back(std::make_shared<PassingState>(name, work, type, machine));
    return states;
}

}  // namespace SpecialOffer::TypeStates
