#pragma once
#include <deque>
#include <map>
#include <string>
#include <vector>

#include "app/core/Manager.h"
#include "engine/core/Delegate.h"
#include "engine/scene/Node.h"

// On an object of a pool: the template it was made from.
class SpawnedObjectInfo : public Component {
public:
    std::string AssetPath;
};

// A component of an object of a pool that wants to know when the object is used.
class PoolableComponent : public Component {
public:
    virtual void OnSpawn() = 0;
    virtual void OnDespawn() = 0;
};

// Copies of one template that are used again and again. When they run out it makes twice as many as the last time.
class ScenodePool {
public:
    ScenodePool(std::string path, Node& parent, int initialSize);

    Ref<Node> SpawnObject();  // switched on; none when there is no such template
    void RecycleObject(Node& object);
    void RecycleAllObjects();
    void InstantiatePooledObjects(int count);
    bool Preload(int count);  // which doesn't count as a batch; false when there is no such template
    void ClearObject();       // destroys them all, those in use too

private:
    std::string _path;
    Ref<Node> _holder;  // of those that wait
    std::deque<Ref<Node>> _pooled;
    std::vector<Ref<Node>> _spawned;
    int _lastCreated = 0;
    bool _isMissing = false;
};

// A pool for each template, by its path. These grow, and tell components; SimpleScenodePool keeps to a limit.
class PoolManager : public Manager<PoolManager> {
public:
    static constexpr const char* TypeName = "PoolManager";

    ScenodePool& GetPool(const std::string& path, int initialSize);
    Ref<Node> Spawn(const std::string& path) { return GetPool(path, 1).SpawnObject(); }
    void PreparePoolAsync(const std::string& path, int count, Action onReady);
    void Recycle(Ref<Node> object);  // one that is of no pool is destroyed
    void RecycleAll();
    void ClearPool(const std::string& path) { GetPool(path, 1).ClearObject(); }
    void ClearPoolIncludePathPart(const std::string& part);

private:
    std::map<std::string, std::unique_ptr<ScenodePool>> _pools;
};
