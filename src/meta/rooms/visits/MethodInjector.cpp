#include "meta/rooms/visits/MethodInjector.h"

#include "meta/rooms/RoomNode.h"
#include "player/wallet/UserData.h"

MethodInjector::MethodInjector() = default;
MethodInjector::~MethodInjector() = default;

Hold MethodInjector::Take(IHomeInjectModule* module) {
    Reset();
    _module = module;
    return Hold([owner = _owner] {
        if (HasInstance() && I()._owner == owner) I().Reset();
    });
}

void MethodInjector::Reset() {
    static_cast<DecorationHooks&>(*this) = DecorationHooks();
    _module = nullptr;
    ++_owner;
}

IHomeInjectModule& MethodInjector::Module() {
    static struct Undecided final : IHomeInjectModule {
    } undecided;
    return _module ? *_module : undecided;
}

bool MethodInjector::NodeAffordable(RoomNode& node) {
    if (bool afford = false; Module().NodeAffordCheck(node, afford)) return afford;
    return ExAffordNodeTest([](ItemData price) { return Gameplay::UserData::CanAfford(price); }, node.Price());
}

void MethodInjector::PayForNode(RoomNode& node, Delegate<void(ItemData)> standard) {
    if (!Module().BuyNodeCost(node)) ExBuyNodeCost(std::move(standard), node.Price());
}

std::string MethodInjector::ExpTrail() const {
    return ExRoomItemExpEffectPath([](std::string standard) { return standard; },
                                   "UI/HotelEffects/vfx_Trail_Reputation_0");
}
