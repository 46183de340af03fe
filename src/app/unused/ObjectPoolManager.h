#pragma once
#include <deque>
#include <map>
#include <vector>

#include "app/core/Manager.h"
#include "engine/scene/Node.h"

// Copies of nodes, used again and again: a pool for each node that serves as the original, where the others go by the
// paths of templates. Nothing in the game needs one now.
class ObjectPoolManager : public Manager<ObjectPoolManager> {
public:
    static constexpr const char* TypeName = "ObjectPoolManager";

    struct StartupPool {
        int Size;
        Ref<Node> Original;
    };
    std::vector<StartupPool> StartupPools;  // for whoever puts the manager into a scene to fill
    void CreateStartupPools();              // once

    void CreatePool(Node& original, int initialSize);  // keeps one that is there
    Node& Spawn(Node& original, Ref<Node> parent = nullptr, Vec3 position = {}, const Quat& turn = {});
    void Recycle(Ref<Node> copy);                   // destroys one that is of no pool
    void RecycleAll(Ref<Node> original = nullptr);  // of all pools when none is given
    void DestroyPooled(Node& original);
    void DestroyAll(Node& original);

    bool IsSpawned(Ref<Node> copy) const { return _spawned.contains(copy); }
    int CountPooled(Node& original) const;
    int CountSpawned(Node& original) const { return int(GetSpawned(original).size()); }
    int CountAllPooled() const;
    std::vector<Ref<Node>> GetPooled(Node& original) const;
    std::vector<Ref<Node>> GetSpawned(Node& original) const;

private:
    void OnStart() override { CreateStartupPools(); }

    bool _startupPoolsCreated = false;
    std::map<Ref<Node>, std::deque<Ref<Node>>> _pooled;
    std::map<Ref<Node>, Ref<Node>> _spawned;  // each copy in use, with its original
};
