/*
 * Puts gifts on map points, counts down their time and hands them to the player when the waiter
 * gets near enough. Create builds a gift from pooled nodes and adds it to the map's list; it can
 * be had once SetEnable(true) is called. Tick then runs the countdown and the pull of the magnet,
 * while stepping on the point comes in as an event. These ways meet in ToBePickup, which books the
 * item, sends a picture flying to the waiter and recycles the gift. Such pictures are separate
 * nodes marked with FlyingGift and outlive the gift they show.
 */
#include "level/themes/figures/RandomGiftComponent.h"

#include <limits>

#include "app/core/DebugUtil.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Graphic.h"
#include "level/ClientMgr.h"
#include "level/map/HotelMapBaseController.h"
#include "level/paths/PointNodeParent.h"
#include "level/run/HotelLevelCollection.h"
#include "level/staff/Waiter.h"
#include "level/staff/WorkContainer.h"
#include "ui/nodes/SimpleScenodePool.h"
#include "ui/sound/AudioManager.h"

using Ferrunkit::DebugUtil;

namespace {
// Marks a picture of a gift that is in the air.
struct FlyingGift : Component {};
}  // namespace

// Pooled nodes come back as their last use left them, perhaps moved or faded by the animation, so
// the look is put right here. The animator is stopped first, as it could otherwise move the parts
// again.
static void ShowGiftAtRest(Node& look) {
    if (auto motion = look.Get<Animator>()) motion->SetEnabled(false);
    if (auto root = look.Find("Root")) root->SetAnchoredPosition({});
    if (auto item = look.Get<CanvasGroup>("Root/ItemImage")) item->Alpha = 1;
    if (auto ring = look.Find("Root/Timer")) ring->SetActive(false);
}

static Ref<Node> TakeGiftLook(const GiftOrder& order, const char* name, int layer) {
    Ref<Node> look = HotelMapBaseController::scenodePool().Create(order.Templet);
    if (!look) return nullptr;
    look->Name = name;
    look->SetParent(*HotelBaseComponent::MapBaseController().PointPath->GetLayer(layer), false);
    look->SetLocalScale(1);
    if (auto icon = look->Get<Image>("Root/ItemImage/Icon")) icon->SetSprite(order.IconSprite);
    ShowGiftAtRest(*look);
    return look;
}

// The base is set up from configuration rows, so a gift gets rows made on the spot, with just its
// point and its item filled in.
static HotelComponentData RowsOfGift(const GiftOrder& order) {
    Row<ResponseAreaConfig> area(ResponseAreaConfig{});
    Row<HotelUpgradeConfig> upgrade(HotelUpgradeConfig{});
    area->PathNode = order.PointId;
    upgrade->ItemId = order.ItemId;
    return {area, Row(ToolsAreaConfig{}), upgrade, true};
}

// --- Coming and going -----------------------------------------------------------------------------------------------

RandomGiftComponent::RandomGiftComponent(GiftOrder order)
    : HotelBaseComponent(eHotelComponentType::RandomGift), Order(std::move(order)), RemainTime(Order.LastTime) {}

Ref<RandomGiftComponent> RandomGiftComponent::Create(GiftOrder order) {
    constexpr int AboveItsPoint = 2;
    // A time above zero also keeps the division by LastTime in CountDown valid.
    if (order.LastTime <= 0 || order.ItemId <= 0) return nullptr;
    HotelMapBaseController& map = MapBaseController();
    auto point = map.GetPointNodeById(order.PointId);
    Ref<Node> look = TakeGiftLook(order, "RandomGift", (point ? point->orderInLayer : MapOrder::Floor) + AboveItsPoint);
    if (!look) return nullptr;
    look->SetLocalPosition(map.GetPointPosById(order.PointId));

    // The order is moved into the component here, so from now on it must be read from gift.Order.
    auto& gift = look->Add<RandomGiftComponent>(std::move(order));
    // The size has to be noted before SetVisiable first uses it, as hiding sets the node's own
    // size to zero.
    gift._size = look->Size();
    gift.SetLayers(nullptr, gift.MakeMarks());
    gift.Init(RowsOfGift(gift.Order));
    gift.ResetAttractRadius();
    gift.SetVisiable(true);
    map.RandomGiftsInMap.push_back(gift);
    return gift;
}

Ref<Node> RandomGiftComponent::MakeMarks() const {
    Ref<Node> marks = HotelMapBaseController::scenodePool().Create(Order.Templet + "UI");
    if (!marks) return nullptr;
    marks->Name = "RandomGiftUI";
    marks->SetParent(*MapBaseController().MapUILayer, false);
    marks->SetLocalScale(1);
    marks->SetPosition(Host().Position());
    return marks;
}

void RandomGiftComponent::RecycleGift() {
    // The gift may run out, be picked up or be cleared with the level; whichever comes second ends
    // here.
    if (IsDying()) return;
    SetVisiable(false);
    std::erase(MapBaseController().RandomGiftsInMap, Ref<HotelBaseComponent>(this));
    if (auto waiter = ClientMgr::Instance().Waiter) {
        // Jobs that point at this gift are dropped before it goes, both those still waiting and
        // the one in hand.
        waiter->WorkContainer->RemoveWorkFromTarget(this);
        waiter->WorkContainer->StopTargetCurWork(this);
    }
    SimpleScenodePool& pool = HotelMapBaseController::scenodePool();
    pool.Release(UILayer);
    // SetVisiable(false) has shrunk the node to nothing, so it gets its size back before it
    // returns to the pool. The component is then destroyed, as the next user of the node adds his
    // own.
    Host().SetSize(_size);
    Destroy();
    pool.Release(Host());
}

void RandomGiftComponent::RecycleAll() {
    HotelMapBaseController& map = MapBaseController();
    // The loop runs over a copy, since RecycleGift erases each gift from the map's own list.
    for (auto& gift : std::vector(map.RandomGiftsInMap.rbegin(), map.RandomGiftsInMap.rend())) {
        if (gift) gift->As<RandomGiftComponent>()->RecycleGift();
    }
    // Pictures in flight are not in that list, so they are found by their marker below the path
    // node.
    for (auto& copy : map.PointPath->Host().GetAll<FlyingGift>()) RecycleCopy(copy->Host());
}

// --- Lying there ----------------------------------------------------------------------------------------------------

void RandomGiftComponent::SetEnable(bool enable) {
    // RemainTime is not touched, so a gift that is disabled and enabled again goes on from where
    // it stopped.
    IsEnable = enable;
    IsFlashing = false;
    ShowGiftAtRest(Host());
    if (!enable) return;
    Show(Host().Find("Root/Timer"), true);
    if (!MainAnimator) return;
    MainAnimator->SetEnabled(true);
    MainAnimator->Play("loop");
}

void RandomGiftComponent::SetVisiable(bool visible) {
    IsVisiable = visible;
    // A hidden gift has no size and so takes no taps. Hiding also disables it, but showing does
    // not enable it: that takes a call of its own.
    Host().SetSize(visible ? _size : Vec2());
    Host().SetActive(visible);
    if (!visible) SetEnable(false);
}

void RandomGiftComponent::Tick(float dt) {
    HotelBaseComponent::Tick(dt);
    if (IsEnable) CountDown(dt);
    // If the time has just run out, CountDown has recycled the gift and cleared IsEnable, so this
    // does nothing.
    CheckAttract();
}

void RandomGiftComponent::CountDown(float dt) {
    constexpr float FlashingPart = 0.25f;
    if (auto ring = Host().Get<Image>("Root/Timer")) ring->SetFillAmount(RemainTime / Order.LastTime);
    RemainTime -= dt;
    if (RemainTime <= 0) return RecycleGift();
    // With a LastTime of 20, the flashing starts once 5 seconds or fewer are left. IsFlashing
    // keeps the animation from being started anew each tick.
    if (IsFlashing || RemainTime > FlashingPart * Order.LastTime) return;
    IsFlashing = true;
    if (MainAnimator) MainAnimator->Play("disappear");
}

// --- Being picked up ------------------------------------------------------------------------------------------------

void RandomGiftComponent::AddEventListener() {
    HotelBaseComponent::AddEventListener();
    AddEvent(EventEnum::OnSetCharacterInPoint, {this, &RandomGiftComponent::OnSetCharacterInPoint});
}

void RandomGiftComponent::OnSetCharacterInPoint(const BaseEvent& event) {
    if (!IsEnable || event.Get<int>(1) != PointNodeID()) return;
    auto walker = event.Get<Ref<Character>>();
    if (walker && walker.Get() == ClientMgr::Instance().Waiter.Get()) ToBePickup();
}

// A radius of 0 turns the pull off. Flying gives 50, and the magnet the larger of its own radius
// and 50: one of 30 gives 50, one of 120 gives 120. The result is stored, so this must be called
// again when the waiter starts or stops flying.
void RandomGiftComponent::ResetAttractRadius() {
    auto waiter = ClientMgr::Instance().Waiter;
    AttractRadius = waiter && waiter->IsUseFlyBooster ? FlyingAttractRadius : 0;
    if (Order.IsHasMagnet) AttractRadius = std::max(Order.AttractRadius, FlyingAttractRadius);
}

float RandomGiftComponent::DistanceToWaiter() const {
    auto waiter = ClientMgr::Instance().Waiter;
    // Without a waiter the distance exceeds any radius in use, so the callers stop at their
    // distance check and may use the waiter after it.
    if (!waiter) return std::numeric_limits<float>::max();
    return Distance(waiter->Host().LocalPosition().Flat(), Host().LocalPosition().Flat());
}

// Serves a waiter who already stands on the point when the gift appears, as he sends no event of
// arriving there.
void RandomGiftComponent::CheckWaiterPoint() {
    if (!IsEnable || DistanceToWaiter() > FlyingAttractRadius) return;
    if (ClientMgr::Instance().Waiter->CurrentPoint == PointNodeID()) ToBePickup();
}

void RandomGiftComponent::CheckAttract() {
    if (!IsEnable || AttractRadius <= 0 || DistanceToWaiter() > AttractRadius) return;
    DebugUtil::Log("服务员吸取礼物，距离：{0},礼物ItemId：{1},礼物所在点：{2}", DistanceToWaiter(), Order.ItemId,
                   PointNodeID());
    ToBePickup();
}

void RandomGiftComponent::ToBePickup() {
    // Stepping on it, the magnet and the check on landing can coincide; the flag makes sure that
    // the item is given once.
    if (std::exchange(IsPickuped, true)) return;
    DebugUtil::Log("服务员拾取到随机礼物，礼物名：{0},礼物ItemId：{1},拾取点：{2}", Host().Name, Order.ItemId,
                   PointNodeID());
    HotelLevelCollection::Instance().PickupGift(Order.ItemId, 1);
    // The picture takes its position and scale from the gift's node, so it has to be made before
    // the node is recycled.
    PlayBePickupAim();
    if (auto waiter = ClientMgr::Instance().Waiter; waiter && waiter->IsUseFlyBooster) {
        waiter->CurrentPoint = PointNodeID();
    }
    RecycleGift();
}

// It follows the waiter, wherever he walks meanwhile.
static void ShowGiftFlight(Node& copy, Vec2 from, float part) {
    constexpr Vec2 AboveHisFeet{0, 40};
    auto waiter = ClientMgr::Instance().Waiter;
    Vec2 to = waiter ? waiter->Host().LocalPosition().Flat() + AboveHisFeet : from;
    copy.SetLocalPosition(Lerp(from, to, EaseAt(Ease::OutQuad, part)));
    // The picture stays opaque for the first half of the flight and then fades: at part 0.75 the
    // alpha is 0.5.
    if (auto item = copy.Get<CanvasGroup>("Root/ItemImage")) item->Alpha = std::min(1.f, 2 * (1 - part));
}

static void EndGiftFlight(Ref<Node> copy) {
    AudioManager::PlaySound("sfx_ui_Pet_Bubble");
    RandomGiftComponent::RecycleCopy(copy);
}

void RandomGiftComponent::PlayBePickupAim() {
    constexpr float FlightSeconds = 0.4f;
    Ref<Node> copy = MakeCopy("RandomGift_Pickuping");
    if (!copy) return;
    auto fly = [copy, from = Host().LocalPosition().Flat()](float part) { ShowGiftFlight(*copy, from, part); };
    // The tween itself runs evenly because ShowGiftFlight does the easing; easing here too would
    // bend the motion twice.
    Tween::Change(copy->Get<FlyingGift>(), 0, 1, FlightSeconds, fly).SetEase(Ease::Linear).OnComplete([copy] {
        EndGiftFlight(copy);
    });
}

Ref<Node> RandomGiftComponent::MakeCopy(const char* name) const {
    Ref<Node> copy = TakeGiftLook(Order, name, MapOrder::Air);
    if (!copy) return nullptr;
    copy->Add<FlyingGift>();
    copy->SetLocalPosition(Host().LocalPosition());
    copy->SetLocalScale(Host().LocalScale());
    return copy;
}

void RandomGiftComponent::RecycleCopy(Ref<Node> copy) {
    // The marker shows that the node is a picture still in use; a node without it is left alone.
    auto mark = copy ? copy->Get<FlyingGift>() : nullptr;
    if (!mark) return;
    // The flight to the waiter belongs to the marker and the arc of a throw to the node, so both
    // owners are cleared before the node can be used again.
    Tween::KillAll(*mark);
    Tween::KillAll(*copy);
    mark->Destroy();
    HotelMapBaseController::scenodePool().Release(copy);
}
