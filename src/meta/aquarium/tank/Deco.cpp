/*
 * Shows one decoration in a tank and lets the player drag, flip and resize it. The saved record is
 * the source of truth: changes are written there first, and ShowPlace and ShowSize then derive the
 * body's position and scale from it. Both stop the tween that drives the same property, so a
 * running animation cannot overwrite the new value. The body may be missing, in which case the
 * record is still kept up to date.
 */
#include "meta/aquarium/tank/Deco.h"

#include "engine/content/Content.h"
#include "engine/motion/Animator.h"
#include "engine/motion/Figure.h"
#include "meta/aquarium/StorageFishMainManager.h"
#include "meta/aquarium/tank/FishPool.h"
#include "meta/aquarium/tank/TankUtils.h"

namespace FishAndDeco {

// GetDecoStorage takes _instanceId by reference, so for a new decoration the base's id becomes
// that of the fresh record. The base must therefore be initialised before _record.
Deco::Deco(const ItemRow& config, int instanceId, FishPool& pool, bool fromTop)
    : FishPoolItemBase(config, instanceId, pool),
      _record(StorageFishMainManager::Instance().GetDecoStorage(_instanceId, *config)) {
    _record->PoolId = pool.Id();
    // A decoration dropped in anew loses its old flip and place but keeps its scale. There is no
    // body yet, so this only fills the record, and MakeBody shows the result.
    if (fromTop) {
        _record->Flip = false;
        OnPosChange(InitialPlace(*config));
    }
    MakeBody();
    if (fromTop && _body) Sink();
}

void Deco::MakeBody() {
    constexpr float FigureScale = 0.5f;
    _body = MakeItemObject("FishPool/Deco/{0}/{0}", GetConfig()->ResName, Pool().Graphic().DecoParent());
    if (!_body) return;
    MoveToTankLayer(*_body);
    _body->Find("Root")->Add<Animator>().SetClips(Content::Instance().FindClips("UI/Fish/CommonDecoAni"));
    _figure = _body->GetAll<FigureRenderer>().at(0);
    _figure->Host().SetLocalScale(FigureScale);
    _figure->Play("idle", true);
    ShowPlace();
    ShowSize();

    EventTrigger& touches = _body->Add<EventTrigger>();
    touches.Click.Add({this, &Deco::OnClick});
    touches.BeginDrag.Add({this, &Deco::OnBeginDrag});
    touches.Drag.Add({this, &Deco::OnDrag});
    touches.EndDrag.Add({this, &Deco::OnEndDrag});
}

void Deco::Sink() {
    constexpr float AboveTheView = FishPoolGraphic::HalfHeight + 1, Seconds = 1;
    // The resting place is read from the body, so MakeBody must have placed it already.
    Vec3 end = _body->LocalPosition();
    _body->SetLocalPosition({end.X, AboveTheView, end.Z});
    _sinking = Tween::MoveLocal(*_body, end, Seconds);
    _sinking.OnComplete({this, [this] { _body->Get<Animator>("Root")->Play("appear"); }});
}

void Deco::PackToLib() {
    // The record itself stays, and with it the copy the player owns; only its place changes to
    // storage.
    _record->PoolId = InStorage;
    if (_body) _body->DestroyNow();
}

// --- What the player does -------------------------------------------------------------------------------------------

void Deco::OnClick() {
    if (_isDragged) return;
    Pool().OnSelectItem(this);
    ShowSelected(true);  // one that was selected answers too
}

void Deco::Flip() {
    _record->Flip = !_record->Flip;
    ShowSize();
}

// Rounded, so that five steps reach either end.
void Deco::Resize(float by) {
    _record->Scale = std::clamp(std::round((_record->Scale + by) * 100) / 100, SmallestScale, LargestScale);
    ShowSize();
}

void Deco::OnPosChange(Vec2 place) {
    _record->PosX = place.X;
    _record->PosY = place.Y;
    ShowPlace();
    // Size depends on height in the tank, so a move needs this too.
    ShowSize();
}

// Gives the touch in the decorations' parent space, the same space as PosX and PosY, so that
// differences can be added to them.
Vec2 Deco::PlaceOf(const PointerEvent& touch) const {
    const FishPoolGraphic& tank = Pool().Graphic();
    return tank.DecoParent().ToLocal(tank.View().ScreenToWorld(touch.Position)).Flat();
}

void Deco::OnBeginDrag(PointerEvent& touch) {
    _lastTouch = PlaceOf(touch);
    ShowOutline(true);
}

void Deco::OnDrag(PointerEvent& touch) {
    _isDragged = true;
    // Moves by the finger's travel, so the decoration does not jump to the finger. From a saved
    // (1, 2), a touch going from (3, 3) to (3.5, 3) gives (1.5, 2).
    Vec2 before = std::exchange(_lastTouch, PlaceOf(touch));
    OnPosChange(SavedPlace() + _lastTouch - before);
}

// --- Its looks ------------------------------------------------------------------------------------------------------

void Deco::ShowPlace() {
    constexpr float BaseZ = 10;
    if (!_body) return;
    _sinking.Kill();
    // Only the shown place is adjusted; the record keeps its own.
    Vec2 place = Pool().Graphic().KeepInView(SavedPlace());
    // Depth grows with height: -2 gives 8 and 2 gives 12, in step with ShownScale, which draws
    // higher ones smaller.
    _body->SetLocalPosition({place, BaseZ + place.Y});
}

Vec3 Deco::ShownScale() const {
    constexpr float Far = 0.3f, Middle = 0.6f, Near = 1, Reach = 3.84f;
    float height = _record->PosY;
    // Size is 0.6 at height 0, 0.45 at 1.92 and 0.3 from 3.84 up; downwards it is 0.8 at -1.92 and
    // 1 from -3.84. The player's own scale multiplies that, and a negative X mirrors the body.
    float size = Lerp(Middle, height >= 0 ? Far : Near, Clamp01(std::abs(height) / Reach)) * _record->Scale;
    return {_record->Flip ? -size : size, size, 1};
}

float Deco::Height() const {
    auto box = _body ? _body->Get<HitBox>() : nullptr;
    // The hit box's upper edge above the body's origin: centre 1, size 2 and scale 0.5 give 1.
    return box ? (box->Center.Y + box->Size.Y / 2) * ShownScale().Y : 0;
}

void Deco::ShowSize() {
    _shaking.Kill();
    if (_body) _body->SetLocalScale(ShownScale());
}

void Deco::ShowSelected(bool selected) {
    // Selecting is ignored during a drag, but deselecting still removes the outline.
    if (!_body || (selected && _isDragged)) return;
    ShowOutline(selected);
    if (selected) Shake();
}

void Deco::ShowOutline(bool shown) { _figure->SetSkin(shown ? "outlined" : ""); }

void Deco::Shake() {
    constexpr float Seconds = 0.1f, Strength = 0.15f;
    auto wobble = [this](float part) {
        // One fading sine wave, widening while it flattens. At a quarter, by is 0.1125, so X is
        // 1.1125 and Y 0.8875 times the shown scale; at the end it is 0, which leaves the exact
        // size.
        float by = Strength * (1 - part) * std::sin(part * 2 * Pi);
        _body->SetLocalScale(ShownScale() * Vec3(1 + by, 1 - by, 1));
    };
    _shaking.Kill();
    _shaking = Tween::Change(this, 0, 1, Seconds, wobble).SetEase(Ease::Linear);
}

}  // namespace FishAndDeco
