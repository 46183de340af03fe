/*
 * Passes reads and changes on to one scene node that it refers to but doesn't create. The
 * constructor logs a null node and goes on, so the methods test the reference first and fall back
 * to a zero place, a scale of 1, an empty name or no change. Space::World works on the node's
 * values in the scene, Space::Self on those within its parent. Parts are looked up by path below
 * the node, and GetItem logs a miss together with the node's own path.
 */
#include "ui/nodes/UIScenodeWrapper.h"

#include "app/core/DebugUtil.h"
#include "assets/objects/TransformUtil.h"
#include "engine/scene/World.h"
#include "ui/window/PointerListeners.h"

UIScenodeWrapper::UIScenodeWrapper(Ref<Node> scenode) : _scenode(scenode) {
    if (!scenode) Ferrunkit::DebugUtil::LogError("ScenodeWrapper: scenode is null");
}

std::string UIScenodeWrapper::GetNameMark() const {
    return _scenode && _scenode->Parent() ? Name() + _scenode->Parent()->Name : Name();
}

Vec3 UIScenodeWrapper::GetPosition(Space relativeTo) const {
    if (!_scenode) return {};
    return relativeTo == Space::World ? _scenode->Position() : _scenode->LocalPosition();
}

void UIScenodeWrapper::SetPosition(Vec2 position, Space relativeTo) {
    if (!_scenode) return;
    if (relativeTo == Space::Self) return _scenode->SetLocalPosition(position);
    // A Vec2 carries no depth, so the node's present world Z is put back in.
    _scenode->SetPosition(Vec3(position, _scenode->Position().Z));
}

Quat UIScenodeWrapper::GetRotation(Space relativeTo) const {
    if (!_scenode) return {};
    return relativeTo == Space::World ? _scenode->Turn() : _scenode->LocalTurn();
}

void UIScenodeWrapper::SetRotation(const Quat& rotation, Space relativeTo) {
    if (!_scenode) return;
    if (relativeTo == Space::Self) return _scenode->SetLocalTurn(rotation);
    _scenode->SetTurn(rotation);
}

void UIScenodeWrapper::SetRotation(Vec3 direction, Vec3 up) {
    // When the direction yields no rotation, the node stays turned as it was.
    if (auto rotation = Framework::TransformUtil::ToRotation(direction, up)) SetRotation(*rotation, Space::World);
}

void UIScenodeWrapper::SetRotationH(Vec3 direction) {
    if (auto rotation = Framework::TransformUtil::ToRotationH(direction)) SetRotation(*rotation, Space::World);
}

Vec3 UIScenodeWrapper::GetScale(Space relativeTo) const {
    if (!_scenode) return {1, 1, 1};
    return relativeTo == Space::World ? _scenode->WorldScale() : _scenode->LocalScale();
}

void UIScenodeWrapper::SetScale(Vec3 scale, Space relativeTo) {
    auto isPositive = [](Vec3 parts) { return parts.X > 0 && parts.Y > 0 && parts.Z > 0; };
    if (!_scenode || !isPositive(scale)) return;
    // The node takes a local scale, so a world scale is divided by the parent's: 2 under a parent
    // of 4 becomes 0.5. A parent with a part at 0 or below leaves the node unchanged, which also
    // keeps 0 out of the division.
    Vec3 outer = relativeTo == Space::World && _scenode->Parent() ? _scenode->Parent()->WorldScale() : Vec3(1, 1, 1);
    if (isPositive(outer)) _scenode->SetLocalScale({scale.X / outer.X, scale.Y / outer.Y, scale.Z / outer.Z});
}

void UIScenodeWrapper::AttachChild(Node& child, Vec3 position, const Quat& rotation, Vec3 scale) {
    if (!_scenode) return;
    // The world place needn't be kept, as the three local values are set right after.
    child.SetParent(*_scenode, false);
    child.SetLocalPosition(position);
    child.SetLocalTurn(rotation);
    child.SetLocalScale(scale);
}

void UIScenodeWrapper::DetachChild(Node& child) { child.SetParent(World::Instance().SceneRoot()); }

void UIScenodeWrapper::SetParent(Node& parent, bool worldPositionStays) {
    if (!_scenode) return;
    _scenode->SetParent(parent, worldPositionStays);
    if (worldPositionStays) return;
    _scenode->SetLocalPosition({});
    _scenode->SetLocalTurn({});
}

Ref<Node> UIScenodeWrapper::GetItem(std::string_view path) const {
    auto found = _scenode ? _scenode->Find(path) : nullptr;
    if (!found) TellMissing(path);
    return found;
}

Ref<Button> UIScenodeWrapper::BindButton(std::string_view path, Action action) const {
    auto node = GetItem(path);
    // GetItem has already logged the miss.
    if (!node) return nullptr;
    Button& button = MakeButton(*node);
    button.Clicked.Add(std::move(action));
    return button;
}

void UIScenodeWrapper::TellMissing(std::string_view path) const {
    Ferrunkit::DebugUtil::LogError("GetItem failed, window controller name : {0},  key = {1}",
                                   _scenode ? _scenode->Path() : "", path);
}
