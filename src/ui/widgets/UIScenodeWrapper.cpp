/*
 * Passes calls on to the node it wraps and copes with having none: GetPosition answers a default
 * value, the setters return, and GetItem logs the path and gives null. BindButton relies on
 * GetItem for that report.
 */
#include "ui/widgets/UIScenodeWrapper.h"

#include "app/core/DebugUtil.h"
#include "ui/window/PointerListeners.h"

Vec3 UIScenodeWrapper::GetPosition(Space relativeTo) const {
    if (!_scenode) return {};
    return relativeTo == Space::World ? _scenode->Position() : _scenode->LocalPosition();
}

void UIScenodeWrapper::SetPosition(Vec2 position, Space relativeTo) {
    if (!_scenode) return;
    if (relativeTo == Space::Self) return _scenode->SetLocalPosition(position);
    // Only X and Y are given, so the node keeps its own world Z.
    _scenode->SetPosition(Vec3(position, _scenode->Position().Z));
}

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
    if (!node) return nullptr;
    // MakeButton clears Clicked first, so binding a path twice leaves only the last action.
    Button& button = MakeButton(*node);
    button.Clicked.Add(std::move(action));
    return button;
}

void UIScenodeWrapper::TellMissing(std::string_view path) const {
    Ferrunkit::DebugUtil::LogError("{0} lacks a part of its widget: {1}", _scenode ? _scenode->Path() : "", path);
}
