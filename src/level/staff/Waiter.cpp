/*
 * Keeps what the waiter holds in step with how he is drawn. The two goods fields are the truth:
 * taking, using, throwing and resetting change them and then call ResetHandImage, which deals the
 * items out to the hand pictures. How many he holds also picks his idle, run and doubt poses.
 * ChangeAnimation ends by deciding which pictures are visible, because some animations need the
 * hands themselves. So a change to the goods has to come before the redraw, and the redraw before
 * a new pose.
 */
#include "level/staff/Waiter.h"

#include "config/core/HotelConfigManager.h"
#include "engine/ui/Graphic.h"
#include "level/ClientMgr.h"
#include "level/facilities/HotelBaseComponent.h"
#include "level/map/HotelMapBaseController.h"
#include "level/run/HotelGuideGameEvent.h"
#include "level/run/HotelLevelCollection.h"
#include "player/analytics/ZovuzAD.h"
#include "ui/figures/OssaController.h"

// By how many items he holds.
static const struct {
    // The row is TakeGoodsCout(), which adds up two hands and so stays within 0 to 2.
    const char *Idle, *Run, *Doubt;
} CarryingPoses[] = {
    {"idle", "run", "doubt"},
    {"onehand", "onehand_run", "doubt1"},
    {"twohand", "twohand_run", "doubt2"},
};

constexpr int CatcherType = 4;  // of items: worked with both hands

static bool IsItem(const Row<HotelItemData>& item, int id) { return item && item->ItemCfg && item->ItemCfg->Id == id; }

static bool IsOfType(const Row<HotelItemData>& item, int type) {
    return item && item->ItemCfg && item->ItemCfg->Type == type;
}

void Waiter::ReSetEmployee(Node& parent, float roleScale, int spawnPoint, bool resetPoint) {
    Dress(ClientMgr::Instance().Waiter, EmployeeType::WAITER, "WaiterAvatar", parent, roleScale, spawnPoint,
          resetPoint);
}

void Waiter::ReSetInfo(bool resetLocalPosition) {
    if (auto waiter = ClientMgr::Instance().Waiter) waiter->ReSetGameInfo(resetLocalPosition);
}

void Waiter::Init() {
    _mainHand.Picture = Host().Get<Image>("RightHand");
    _minorHand.Picture = Host().Get<Image>("LeftHand");
    _syncHand.Picture = Host().Get<Image>("SyncHand");
    InitFloorStaff(EmployeeType::WAITER);
    if (!ossaController) return;
    ossaController->SyncPos(Host().Find("RightHand"), "waiter_R_hand1");
    ossaController->SyncPos(Host().Find("LeftHand"), "waiter_R_hand");
    ossaController->SyncPos(Host().Find("SyncHand"), "waiter_R_hand1");
}

void Waiter::AddEventListener() {
    FloorStaff::AddEventListener();
    AddEvent(EventEnum::THROW_GOODS, {this, &Waiter::OnThrowGoods});
}

void Waiter::ReSetGameInfo(bool resetLocalPosition) {
    LeftWorkGoods = RightWorkGoods = nullptr;
    ResetHandImage();
    Employee::ReSetGameInfo(resetLocalPosition);
}

void Waiter::Turn(bool needTurnRight) {
    Employee::Turn(needTurnRight);
    for (auto* hand : {&_mainHand, &_minorHand, &_syncHand}) hand->Face(needTurnRight);
}

// He faces what he has come to work at, where that stands beside him.
void Waiter::OnWalkEnd(const Walk& walk) {
    constexpr float Beside = 20;
    if (!walk.Facility) return;
    // In his own space the sign tells the side: 35 turns him right, -35 left, and at 12 he keeps
    // the way he faces.
    float across = Host().ToLocal(walk.Facility->Host().Position()).X;
    if (std::abs(across) > Beside) Turn(across > 0);
}

// --- Goods ----------------------------------------------------------------------------------------------------------

bool Waiter::TakeItem(Row<HotelItemData> item) {
    if (!item || IsFullGoods()) return false;
    // IsFullGoods has ruled out two items, so if the left hand is taken the right one is free.
    HandType hand = LeftWorkGoods ? HandType::RithtHand : HandType::LeftHand;
    GoodsIn(hand) = item;
    CommonEvent::DispatchEvent(EventEnum::TAKE_GOODS, EType, hand, item);
    ResetHandImage();
    ShowCarrying();
    HotelGuideGameEvent::Send(HotelGGEventTypeEnum::HadSome, item->ItemCfg ? item->ItemCfg->Id : item->ItemId);
    return true;
}

Row<HotelItemData> Waiter::GetItem(int itemId) const {
    if (IsItem(LeftWorkGoods, itemId)) return LeftWorkGoods;
    return IsItem(RightWorkGoods, itemId) ? RightWorkGoods : nullptr;
}

bool Waiter::HaveItemWithType(int itemType) const {
    return IsOfType(LeftWorkGoods, itemType) || IsOfType(RightWorkGoods, itemType);
}

bool Waiter::UseItem(int itemId) {
    if (!HaveItem(itemId)) return false;
    HandType hand = IsItem(LeftWorkGoods, itemId) ? HandType::LeftHand : HandType::RithtHand;
    // The exchange empties the hand before the event goes out, so listeners that count his goods
    // no longer find this item, yet still receive it.
    CommonEvent::DispatchEvent(EventEnum::USE_GOODS, EType, hand, std::exchange(GoodsIn(hand), nullptr));
    ResetHandImage();
    return true;
}

// A guide tells once how to put things away, when nobody has any use for what he holds.
void Waiter::OnHandsFull() {
    const HotelLevelCollection& level = HotelLevelCollection::Instance();
    bool mayThrow = !level.IsEnding && !level.HasFailCondition(eFaildConditionType::Drop) &&
                    !HaveItemWithType(HotelItemData::UnthrowableType);
    auto wantsIt = [this](const Ref<HotelBaseComponent>& facility) {
        // A facility that only gives things out is no use for getting rid of goods, so one with
        // output counts only while it needs material.
        bool takesThings = facility->Output().empty() || facility->IsNeedMaterial();
        return takesThings && facility->IsUnlock() && facility->CanWork(this) == eCanWorkReason::OK;
    };
    if (!mayThrow || std::ranges::any_of(MapBaseController()->HotelComponents, wantsIt)) return;
    HotelGuideGameEvent::Send(HotelGGEventTypeEnum::NeedThrowItem);
}

void Waiter::OnThrowGoods(const BaseEvent& event) { ThrowItem(event.Get<HandType>(1)); }

void Waiter::ThrowItem(HandType hand) {
    if (hand != HandType::AnyOne) {
        // The copy has to be made while the hand still holds the item. With A left and B right,
        // emptying the left hand makes ResetHandImage draw B in the picture that showed A.
        PlayThrowAim(GoodsIn(hand));
        GoodsIn(hand) = nullptr;
    }
    ResetHandImage();
    // While he works or uses the catcher the pose is left alone, or the throw would cut that
    // animation short.
    if (EnableChangeAnimation()) ShowCarrying();
    ZovuzAD::SendGameEvent("GAME_EVENT_THROW_GOOD", std::to_string(ClientMgr::Instance().CurLevelId()));
}

// --- Drawing them ---------------------------------------------------------------------------------------------------

void Waiter::HandImage::Hold(const Row<HotelItemData>& item) {
    if (!item || !Picture) return;  // an empty hand keeps its picture, hidden
    Item = item;
    // Without an upgrade config there is no sprite, and Show then keeps the picture inactive.
    Picture->SetSprite(item->UpgradeCfg ? item->GetSprite() : nullptr);
    Picture->SetNativeSize();
}

void Waiter::HandImage::Face(bool right) const {
    if (!Picture || !Item || !Item->ItemCfg) return;
    float scale = Item->ItemCfg->ScaleInHand;
    // Only X is mirrored: a flipping item with scale 0.8 gets X -0.8 when he faces right and 0.8
    // when he faces left.
    Picture->Host().SetLocalScale({right && Item->ItemCfg->HorizontalFlip ? -scale : scale, scale, 1});
}

void Waiter::HandImage::Show(bool shown) const {
    if (Picture) Picture->Host().SetActive(shown && Picture->Picture());
}

static Vec2 OffsetInHand(const Row<HotelItemData>& item, List<float> ItemsConfig::* hand) {
    if (!item || !item->ItemCfg) return {};
    const List<float>& offset = (*item->ItemCfg).*hand;
    // The member pointer picks the left or right list; {12, -5} becomes that vector, while a list
    // with fewer than two numbers means no offset.
    return offset.size() >= 2 ? Vec2{offset[0], offset[1]} : Vec2();
}

// The main hand has the only item; of two the catcher, or else the left one.
void Waiter::ResetHandImage() {
    Row<HotelItemData> main = LeftWorkGoods, minor = RightWorkGoods;
    // With only B in the right hand, B becomes main and minor is empty. With A left and a catcher
    // right, the catcher becomes main and A minor. Two empty hands swap without effect.
    if (!main || IsOfType(minor, CatcherType)) std::swap(main, minor);
    _mainHand.Hold(main);
    _minorHand.Hold(minor);
    // The sync picture keeps its last catcher otherwise, which does not show, as it is visible
    // only during the catcher animation.
    if (IsOfType(main, CatcherType)) _syncHand.Hold(main);
    ShowOrHideHandGoods();
    if (!ossaController) return;

    if (main) ossaController->SetLeftOffset(OffsetInHand(main, &ItemsConfig::OffsetLeft));
    if (minor) ossaController->SetRightOffset(OffsetInHand(minor, &ItemsConfig::OffsetRight));
    // The direction stays the same; turning again applies the scale and flip of the items just put
    // into the pictures.
    Turn(!ossaController->IsOrientationLeft());
}

void Waiter::ShowOrHideHandGoods() {
    // The names are compared in their flying form too, since ChangeAnimation plays them that way
    // while the booster lasts.
    bool needsHands = !EnableChangeAnimation() || CAnimationName == GetAnimaName("bravo") ||
                      CAnimationName == GetAnimaName("failure");
    _mainHand.Show(!needsHands && TakeGoodsCout() >= 1);
    _minorHand.Show(!needsHands && TakeGoodsCout() == 2);
    // The main picture is hidden during this animation, and the sync one, which follows the same
    // hand, stands in for it.
    _syncHand.Show(CAnimationName == GetCatcherAniName());
}

void Waiter::ShowCarrying() {
    if (IsMoveing) return ChangeAnimation("run", true, nullptr, 0, MoveTimeScale());
    ChangeAnimation("idle");
}

// A copy of it hops out of the hand that held it, away from him, and falls.
void Waiter::PlayThrowAim(const Row<HotelItemData>& item) {
    constexpr Vec3 Across{1, 0, 0}, Up{0, 1, 0};
    if (!item || !ossaController) return;
    bool fromMain = _mainHand.Item == item;
    auto held = (fromMain ? _mainHand : _minorHand).Picture;
    if (!held) return;

    // Placed beside him rather than under him, the copy does not follow when he walks on. It is
    // activated because the hand picture may be hidden just now.
    Node& thrown = held->Host().CopyTo(Host());
    thrown.SetParent(*Host().Parent());
    thrown.SetActive(true);
    Vec3 from = thrown.LocalPosition();
    // Y and Z then add up to his own Y less 1: with him at -300 and the copy at -220, Z is -81.
    from.Z = Host().LocalPosition().Y - from.Y - 1;  // it is drawn as if it stood at his feet
    thrown.SetLocalPosition(from);

    // From the main hand it flies the way he faces, from the minor hand the opposite way.
    float side = fromMain != ossaController->IsOrientationLeft() ? 1 : -1;
    // The moves overlap, each on its own axis: 50 sideways over 0.4 s, up 20 in the first 0.2 s,
    // then down to 100 below the start. It fades in the last 0.1 s and is destroyed at the end.
    Tween::Sequence()
        .Append(Tween::MoveLocal(thrown, from + Across * (50 * side), 0.4f, Across).SetEase(Ease::Linear))
        .Join(Tween::MoveLocal(thrown, from + Up * 20, 0.2f, Up).SetEase(Ease::OutCirc))
        .Insert(0.2f, Tween::MoveLocal(thrown, from - Up * 100, 0.2f, Up).SetEase(Ease::InCirc))
        .Insert(0.3f, Tween::Fade(*thrown.Get<Image>(), 0, 0.1f))
        .Then({&thrown, &Node::Destroy})
        .SetOwner(thrown);
}

// --- Animations -----------------------------------------------------------------------------------------------------

std::string Waiter::GetAnimaName(const std::string& name) const {
    // A name that already has the prefix passes unchanged, so "run" becomes "fly_run" but never
    // "fly_fly_run" when it comes through twice.
    return IsUseFlyBooster && !name.starts_with("fly") && name != "agravity" ? "fly_" + name : name;
}

std::string Waiter::GetRunAniName() {
    // In a pipeline he is carried along without running: the space one gives "agravity", the sea
    // one his idle pose for what he holds.
    if (IsInSpacePipeline || IsInSeaPipline) return GetIdleAniName();
    return GetAnimaName(CarryingPoses[TakeGoodsCout()].Run);
}

std::string Waiter::GetIdleAniName() {
    return IsInSpacePipeline ? "agravity" : GetAnimaName(CarryingPoses[TakeGoodsCout()].Idle);
}

bool Waiter::EnableChangeAnimation() {
    return CAnimationName != GetWorkAniName() && CAnimationName != GetCatcherAniName();
}

void Waiter::ChangeAnimation(const std::string& name, bool loop, Action callback, float duration, float timeScale) {
    PlayAnimation(GetAnimaName(OwnAnimation(name)), loop, std::move(callback), duration, timeScale);
    // This has to follow the change of animation, because visibility is worked out from the
    // current animation's name.
    ShowOrHideHandGoods();
}

void Waiter::ShowDoubt(Action callback) { PlayDoubt(CarryingPoses[TakeGoodsCout()].Doubt, 1.33f, std::move(callback)); }
