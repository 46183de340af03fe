#pragma once
#include <string_view>

#include "engine/ui/Controls.h"

enum class Space { World, Self };  // Self: in the parent

// The base of a widget that is no component: it stands on a node of a window and finds its parts below that one. Keep
// it as a member of the window.
class UIScenodeWrapper : public Object {
public:
    explicit UIScenodeWrapper(Ref<Node> scenode);

    const Ref<Node>& Scenode() const { return _scenode; }
    bool IsActive() const { return _scenode && _scenode->IsOn(); }
    void SetActive(bool active) {
        if (_scenode) _scenode->SetActive(active);
    }

    std::string Name() const { return _scenode ? _scenode->Name : ""; }
    std::string GetNameMark() const;  // its name and that of its parent
    Vec3 GetPosition(Space relativeTo) const;
    void SetPosition(Vec2 position, Space relativeTo);
    Quat GetRotation(Space relativeTo) const;
    void SetRotation(const Quat& rotation, Space relativeTo);
    void SetRotation(Vec3 direction, Vec3 up);  // it looks that way, if that is one
    void SetRotationH(Vec3 direction);          // and stays upright
    Vec3 GetScale(Space relativeTo) const;
    void SetScale(Vec3 scale, Space relativeTo);  // unless a part of it isn't above 0
    void SetScale(float scale) { SetScale({scale, scale, scale}, Space::Self); }
    void AttachChild(Node& child, Vec3 position = {}, const Quat& rotation = {}, Vec3 scale = {1, 1, 1});
    static void DetachChild(Node& child);                   // it stays where it is, in the scene itself
    void SetParent(Node& parent, bool worldPositionStays);  // otherwise it stands in its origin, upright

    // By the path below the node; "" is the node itself. One that isn't there is an error.
    Ref<Node> GetItem(std::string_view path) const;
    template <class T>
    Ref<T> GetItem(std::string_view path = "") const {
        auto found = TryGetItem<T>(path);
        if (!found) TellMissing(path);
        return found;
    }
    template <class T>
    Ref<T> TryGetItem(std::string_view path = "") const {  // it may be missing
        return _scenode ? _scenode->Get<T>(path) : nullptr;
    }
    Ref<Button> BindButton(std::string_view path, Action action) const;  // in place of all its earlier listeners

private:
    void TellMissing(std::string_view path) const;
    Ref<Node> _scenode;
};
