/*
 * Searches the scenes for a manager and puts newly made ones under the staying root; the Manager
 * template calls both when it has no usable instance.
 */
#include "app/core/Manager.h"

#include "engine/scene/World.h"

Component* ManagerBase::FindInScenes(Component* (*match)(Component&)) {
    World& world = World::Instance();
    Component* found = nullptr;
    // The loaded scenes come first, so their manager wins over a staying one.
    for (Node* root : {&world.SceneRoot(), &world.StayingRoot()}) {
        root->Visit([&](Node& node) {
            if (found || !node.IsActive()) return false;
            for (auto& component : node.Components()) {
                if (!found && !component->IsDying()) found = match(*component);
            }
            return true;
        });
    }
    return found;
}

void ManagerBase::TakeIn(std::unique_ptr<Component> manager, const char* typeName) {
    Node& host = World::Instance().StayingRoot().AddChild(std::string(typeName) + " (Singleton)");
    host.AddComponent(std::move(manager));
}
