#pragma once
#include <string>
#include <utility>

#include "engine/core/Delegate.h"
#include "engine/core/Singleton.h"
#include "engine/scene/Routine.h"
#include "player/wallet/ItemData.h"

class Animator;
class Image;
class RoomItem;
class RoomNode;

// A hook that is handed what its caller would do, and so may call, wrap or replace that:
//   MethodInjector::I().ExAddExp({this, &UIItemGroup::AddExp}, item);
template <class Signature>
struct WrappingHook;
template <class R, class... A>
struct WrappingHook<R(A...)> : Hook<R(Delegate<R(A...)>, A...)> {
    using Standard = Delegate<R(A...)>;
    WrappingHook() : Hook<R(Standard, A...)>([](Standard standard, A... args) { return standard(args...); }) {}
};

// The same where the caller's own way has no use for the subject.
template <class Subject>
struct SubjectHook : Hook<void(Action, Subject&)> {
    SubjectHook() : Hook<void(Action, Subject&)>([](Action standard, Subject&) { standard(); }) {}
};

// The points at which the room of an event may differ from those of the hotels.
struct DecorationHooks {
    WrappingHook<bool(ItemData price)> ExAffordNodeTest;
    WrappingHook<void(ItemData price)> ExBuyNodeCost;
    WrappingHook<int(ItemData price)> ExLackResAmount;
    WrappingHook<std::pair<int, int>(ItemData price)> ExLackCoinAmount;  // what is missing; the diamonds for it
    WrappingHook<void(Delegate<void(Ref<Node>)> onClose, int count, Action onPurchased)> ExBuyNodeLackRes;
    WrappingHook<void()> ExCloseLackRes;

    WrappingHook<bool()> ExCantShowBubbles;
    WrappingHook<bool(int nodeId)> ExCantShowSpecialBubbles;
    WrappingHook<void(Node& star)> ExReplaceBoardStar;

    WrappingHook<bool()> ExCanShowSelectUIRepBadge;
    Hook<bool(bool)> ExShouldShowSelectBagNum{[](bool value) { return value; }};
    SubjectHook<Image> ExChangeReputationBadge;
    WrappingHook<bool(RoomItem&)> ExShouldAddExp;
    WrappingHook<void(RoomItem&)> ExAddExp;
    WrappingHook<void(int exp)> ExFlyExpForeplay;
    WrappingHook<std::string(std::string path)> ExRoomItemExpEffectPath;
    WrappingHook<Ref<Node>(Ref<Node> target)> ExFlyExpTarget;

    SubjectHook<Animator> ExItemCompleteAni;
    WrappingHook<void()> ExHideUIForCompleteShow;
    WrappingHook<void()> ExOnRoomCompleteShowOver;
};

// Asked before the hooks, with the node in question. Each answers whether it has decided.
class IHomeInjectModule {
public:
    virtual bool NodeAffordCheck(RoomNode&, bool& /*afford*/) { return false; }
    virtual bool BuyNodeCost(RoomNode&) { return false; }
    virtual bool ReplaceCurrencyIcon(RoomNode&, Node& /*star*/) { return false; }
    virtual bool SetCurrencyCount(RoomNode&, Node& /*text*/) { return false; }
    virtual bool ShouldShowDecoTip(bool& /*show*/) { return false; }

protected:
    ~IHomeInjectModule() = default;
};

// The hooks in force. They belong to one event at a time, for as long as its room is shown:
//   _hooks = MethodInjector::I().Take(this);
//   MethodInjector::I().ExShouldAddExp.Set([](auto, RoomItem&) { return false; });
class MethodInjector : public DecorationHooks, public Singleton<MethodInjector> {
public:
    MethodInjector();
    ~MethodInjector();

    static MethodInjector& I() { return Instance(); }

    // Empties all hooks for a new owner. Letting go empties them again, unless they have gone to another meanwhile.
    [[nodiscard]] Hold Take(IHomeInjectModule* module = nullptr);
    void Reset();
    IHomeInjectModule& Module();  // without one, one that decides nothing

    // The module first, then the hook, then the wallet or the caller's own way of paying.
    bool NodeAffordable(RoomNode& node);
    void PayForNode(RoomNode& node, Delegate<void(ItemData)> standard);
    std::string ExpTrail() const;  // the effect in which a piece's reputation flies

private:
    IHomeInjectModule* _module = nullptr;
    int _owner = 0;  // counts them
};
