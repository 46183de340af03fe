/*
 * Hands out nodes by template path and takes them back for later use. Create prefers a waiting
 * node and makes one only when none is left; Release files the node under the root or destroys it.
 * Each made node is noted with its path, so Release can find its pool from the node alone.
 */
#include "ui/nodes/SimpleScenodePool.h"

#include "assets/resources/ResourcesManager.h"
#include "engine/content/Template.h"
#include "engine/scene/World.h"

using Ferrunkit::Asset::ResourcesManager;

// The template is loaded once, when the path is first used. A failed load stays too: Make then
// returns null until Clear removes the entry, along with the capacities set for it.
SimpleScenodePool::SharePool& SimpleScenodePool::CreatePool(const std::string& path) {
    auto [place, isNew] = _pools.try_emplace(path);
    if (isNew && !path.empty()) place->second.Templet = ResourcesManager::Instance().LoadResource<Template>(path);
    return place->second;
}

void SimpleScenodePool::SetCapacity(const std::string& path, int free, int total) {
    SharePool& pool = CreatePool(path);
    pool.FreeCapacity = free;
    pool.TotalCapacity = total;
}

Ref<Node> SimpleScenodePool::Make(const std::string& path, SharePool& pool) {
    if (!path.empty() && !pool.Templet) return nullptr;
    auto made = pool.Templet ? pool.Templet->Make() : Node::Make("Scenode");
    Ref<Node> object = World::Instance().SceneRoot().Adopt(std::move(made));
    pool.All.insert(object);
    _paths[object] = path;
    return object;
}

Ref<Node> SimpleScenodePool::Create(const std::string& path) {
    SharePool& pool = CreatePool(path);
    std::erase(pool.Free, nullptr);  // gone with their scene
    if (pool.Free.empty()) return Make(path, pool);
    Ref<Node> object = pool.Free.back();
    pool.Free.pop_back();
    object->SetActive(true);
    return object;
}

void SimpleScenodePool::CreateCache(const std::string& path, Delegate<void(Node&)> onRecycle, int count) {
    SharePool& pool = CreatePool(path);
    for (int i = int(pool.Free.size()); i < count; ++i) {
        Ref<Node> object = Make(path, pool);
        if (!object) return;
        onRecycle(*object);
        pool.Free.push_back(object);
    }
}

bool SimpleScenodePool::Release(Ref<Node> object) {
    if (!object) return true;
    auto known = _paths.find(object);
    if (_root && known != _paths.end()) {
        SharePool& pool = _pools[known->second];
        std::erase_if(pool.All, [](auto& one) { return !one; });
        // The object itself still counts in All. With the default limits of 10 and 15 it is kept
        // while fewer than 10 wait or fewer than 15 exist, so an 11th may wait when only 14 are
        // known.
        if (int(pool.Free.size()) < pool.FreeCapacity || int(pool.All.size()) < pool.TotalCapacity) {
            object->SetParent(*_root);
            object->SetActive(false);
            pool.Free.push_back(object);
            return false;
        }
        pool.All.erase(object);
    }
    _paths.erase(object);
    object->Destroy();
    return true;
}

void SimpleScenodePool::Clear(const std::string& path) {
    auto pool = _pools.find(path);
    if (pool == _pools.end()) return;
    for (auto& object : pool->second.Free) {
        if (object) object->Destroy();
    }
    // Nodes in use are forgotten here as well, so Release later finds no path for them and
    // destroys them.
    for (auto& object : pool->second.All) _paths.erase(object);
    _pools.erase(pool);
}

void SimpleScenodePool::ClearAll() {
    while (!_pools.empty()) Clear(std::string(_pools.begin()->first));
}
