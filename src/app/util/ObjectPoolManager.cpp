/*
 * Reuses copies of nodes instead of making and destroying them each time. Copies wait inactive in
 * _pooled, in a queue for each original, and are listed in _spawned while in use. CreatePool must
 * come before Spawn for an original to be pooled; without it, Spawn makes plain copies that
 * Recycle destroys.
 */
#include "app/util/ObjectPoolManager.h"

#include <algorithm>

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
    Node& outer = parent ? *parent : Host();
    auto pool = _pooled.find(original);
    Ref<Node> copy;
    // An entry is empty when its node was destroyed elsewhere; such entries are dropped until a
    // live one turns up.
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
    if (known == _spawned.end()) return copy ? copy->Destroy() : void();
    if (copy) {
        _pooled[known->second].push_back(copy);
        copy->SetParent(Host(), false);
        copy->SetActive(false);
    }
    _spawned.erase(known);
}

void ObjectPoolManager::RecycleAll(Ref<Node> original) {
    // Recycle erases from _spawned, so the loop walks a snapshot.
    for (auto& [copy, from] : std::map(_spawned)) {
        if (!original || from == original) Recycle(copy);
    }
}

void ObjectPoolManager::DestroyPooled(Node& original) {
    auto pool = _pooled.find(original);
    if (pool == _pooled.end()) return;
    for (auto& copy : pool->second) copy ? copy->Destroy() : void();
    // The pool itself stays, now empty: the next Spawn makes a new copy and still tracks it for
    // reuse.
    pool->second.clear();
}

void ObjectPoolManager::DestroyAll(Node& original) {
    RecycleAll(original);
    DestroyPooled(original);
}

int ObjectPoolManager::CountPooled(Node& original) const {
    auto pool = _pooled.find(original);
    return pool == _pooled.end() ? 0 : int(pool->second.size());
}

int ObjectPoolManager::CountSpawned(Node& original) const {
    return int(std::ranges::count_if(_spawned, [&](auto& entry) { return entry.second == Ref<Node>(original); }));
}
