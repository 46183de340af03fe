/*
 * Keeps objects made from templates for reuse, with one pool for each path. PoolManager finds or
 * makes the pool, and ScenodePool moves objects between _pooled and _spawned. SpawnObject stamps
 * each object with its path, by which Recycle finds the pool again.
 */
#include "app/util/PoolManager.h"

#include <algorithm>

#include "app/core/DebugUtil.h"
#include "engine/content/Content.h"
#include "engine/content/Template.h"

using Ferrunkit::DebugUtil;

ScenodePool::ScenodePool(std::string path, Node& parent, int initialSize)
    : _path(std::move(path)), _holder(parent.AddChild(_path)) {
    if (initialSize > 0) InstantiatePooledObjects(initialSize);
}

void ScenodePool::InstantiatePooledObjects(int count) {
    _lastCreated = count;
    // Remembers a missing template, so that SpawnObject doesn't search and log again on each call;
    // ClearObject lifts this.
    _isMissing = !Preload(count);
}

bool ScenodePool::Preload(int count) {
    auto model = Content::Instance().FindTemplate(_path);
    if (!model) {
        DebugUtil::LogError("!!!!!!!!!!! templet丢失:{0}", _path);
        return false;
    }
    for (int i = 0; i < count; ++i) {
        Node& object = model->MakeIn(*_holder);
        object.SetActive(false);
        _pooled.push_back(object);
    }
    return true;
}

Ref<Node> ScenodePool::SpawnObject() {
    std::erase(_pooled, nullptr);  // those that somebody has destroyed
    std::erase(_spawned, nullptr);
    // Grows by twice the last batch: a pool begun with 3 adds 6, then 12. After ClearObject it
    // adds 1, then 2. If it is still empty after this, the template is missing and the caller gets
    // null.
    if (_pooled.empty() && !_isMissing) InstantiatePooledObjects(std::max(1, 2 * _lastCreated));
    if (_pooled.empty()) return nullptr;
    Ref<Node> object = _pooled.front();
    _pooled.pop_front();
    _spawned.push_back(object);
    object->SetActive(true);
    object->GetOrAdd<SpawnedObjectInfo>().AssetPath = _path;
    if (auto poolable = object->Get<PoolableComponent>()) poolable->OnSpawn();
    return object;
}

void ScenodePool::RecycleObject(Node& object) {
    // Takes back only what is in _spawned, so an object returned twice can't stand in _pooled
    // twice and go to two users.
    if (std::erase(_spawned, Ref<Node>(object)) == 0)
        return DebugUtil::LogError("#### 试图重复归还对象:{0} ####", object.Name);
    if (auto poolable = object.Get<PoolableComponent>()) poolable->OnDespawn();
    object.SetActive(false);
    object.SetParent(*_holder, false);
    _pooled.push_back(object);
}

void ScenodePool::RecycleAllObjects() {
    for (auto& object : std::vector(_spawned)) {
        if (object) RecycleObject(*object);
    }
    _spawned.clear();
}

void ScenodePool::ClearObject() {
    _spawned.insert(_spawned.end(), _pooled.begin(), _pooled.end());
    for (auto& object : _spawned) {
        if (object) object->Destroy();
    }
    _pooled.clear();
    _spawned.clear();
    _lastCreated = 0;
    _isMissing = false;
}

ScenodePool& PoolManager::GetPool(const std::string& path, int initialSize) {
    // A new path gets an empty entry here, filled on the next line; for a known path initialSize
    // has no effect.
    auto& pool = _pools[path];
    if (!pool) pool = std::make_unique<ScenodePool>(path, Host(), initialSize);
    return *pool;
}

void PoolManager::PreparePoolAsync(const std::string& path, int count, Action onReady) {
    // Takes what it needs as parameters, which the coroutine keeps for itself. Captures would
    // belong to the lambda, which is gone once this method returns, before the next frame. onReady
    // isn't called when the template is missing.
    auto prepare = [](PoolManager* self, std::string path, int count, Action onReady) -> Routine {
        co_await NextFrame();
        if (self->GetPool(path, 0).Preload(count)) onReady();
    };
    StartRoutine(prepare(this, path, count, std::move(onReady)));
}

void PoolManager::Recycle(Ref<Node> object) {
    if (!object) return;
    auto info = object->Get<SpawnedObjectInfo>();
    auto pool = info ? _pools.find(info->AssetPath) : _pools.end();
    if (pool != _pools.end()) return pool->second->RecycleObject(*object);
    DebugUtil::LogError("Error: Game Object pool for {0} does not exist. Destroying Scenode",
                        info ? info->AssetPath : object->Name);
    object->Destroy();
}

void PoolManager::RecycleAll() {
    for (auto& [path, pool] : _pools) pool->RecycleAllObjects();
}

void PoolManager::ClearPoolIncludePathPart(const std::string& part) {
    for (auto& [path, pool] : _pools) {
        if (path.find(part) != path.npos) pool->ClearObject();
    }
}
