/*
 * Lends out copies of nodes and takes them back for reuse. _pooled holds a queue of inactive
 * copies for each original, and _spawned maps each copy in use to its original; Spawn moves a copy
 * from the first to the second, and Recycle moves it back. An original must go through CreatePool
 * to be tracked: copies of others are made by Spawn and destroyed by Recycle.
 */
#include "app/unused/ObjectPoolManager.h"

#include <utility>

#include "engine/scene/World.h"

void ObjectPoolManager::CreateStartupPools() {
    if (std::exchange(_startupPoolsCreated, true)) return;
    // When two entries name one original, the first size holds: 5, then 10, gives 5 copies.
    for (auto& [size, original] : StartupPools) {
        if (original) CreatePool(*original, size);
    }
}

void ObjectPoolManager::CreatePool(Node& original, int initialSize) {
    auto [pool, isNew] = _pooled.try_emplace(original);
    if (!isNew) return;
    for (int i = 0; i < initialSize; ++i) {
        auto copy = original.Copy();
        copy->SetActive(false);
        pool->second.push_back(Host().Adopt(std::move(copy)));
    }
}

Node& ObjectPoolManager::Spawn(Node& original, Ref<Node> parent, Vec3 position, const Quat& turn) {
    Node& outer = parent ? *parent : World::Instance().SceneRoot();
    auto pool = _pooled.find(original);
    Ref<Node> copy;
    // Passes over entries whose node is gone. When the queue runs dry a new copy is made, so a
    // pool of 3 that is spawned from 4 times holds 4 once all are back.
    while (pool != _pooled.end() && !pool->second.empty() && !copy) {
        copy = pool->second.front();
        pool->second.pop_front();
    }
    if (copy) {
        copy->SetParent(outer, false);
        copy->SetActive(true);
    } else {
        copy = original.CopyTo(outer);
    }
    copy->SetLocalPosition(position);
    copy->SetLocalTurn(turn);
    copy->SetLocalScale(1);
    if (pool != _pooled.end()) _spawned[copy] = original;
    return *copy;
}

void ObjectPoolManager::Recycle(Ref<Node> copy) {
    auto known = _spawned.find(copy);
    if (known == _spawned.end()) {
        if (copy) copy->Destroy();
        return;
    }
    if (copy) {
        _pooled[known->second].push_back(copy);
        copy->SetParent(Host(), false);
        copy->SetActive(false);
    }
    _spawned.erase(known);
}

void ObjectPoolManager::RecycleAll(Ref<Node> original) {
    // Goes through a copy of the map, since Recycle erases from _spawned and would invalidate the
    // iterator.
    for (auto& [copy, from] : std::map(_spawned)) {
        if (!original || from == original) Recycle(copy);
    }
}

void ObjectPoolManager::DestroyPooled(Node& original) {
    auto pool = _pooled.find(original);
    if (pool == _pooled.end()) return;
    for (auto& copy : pool->second) {
        if (copy) copy->Destroy();
    }
    pool->second.clear();
}

void ObjectPoolManager::DestroyAll(Node& original) {
    // Comes first, so that the copies in use are in the pool when it is emptied.
    RecycleAll(original);
    DestroyPooled(original);
}

int ObjectPoolManager::CountPooled(Node& original) const {
    auto pool = _pooled.find(original);
    return pool == _pooled.end() ? 0 : int(pool->second.size());
}

int ObjectPoolManager::CountAllPooled() const {
    size_t count = 0;
    for (auto& [original, copies] : _pooled) count += copies.size();
    return int(count);
}

std::vector<Ref<Node>> ObjectPoolManager::GetPooled(Node& original) const {
    auto pool = _pooled.find(original);
    if (pool == _pooled.end()) return {};
    return {pool->second.begin(), pool->second.end()};
}

std::vector<Ref<Node>> ObjectPoolManager::GetSpawned(Node& original) const {
    std::vector<Ref<Node>> copies;
    for (auto& [copy, from] : _spawned) {
        if (from == Ref<Node>(original)) copies.push_back(copy);
    }
    return copies;
}
