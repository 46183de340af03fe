#pragma once
#include <map>
#include <memory>
#include <set>
#include <string>
#include <vector>

#include "engine/content/Template.h"
#include "engine/core/Delegate.h"
#include "engine/scene/Node.h"

// Objects of a scene that are used again and again, by the path of their template; those of the empty path are empty
// nodes. What is given back waits under the root, up to a limit.
class SimpleScenodePool {
public:
    static constexpr int FREE_CAPACITY = 10, TOTAL_CAPACITY = 15;

    explicit SimpleScenodePool(Ref<Node> root) : _root(root) {}

    // More than this many are destroyed when they are given back.
    void SetCapacity(const std::string& path, int free, int total);

    // Switched on, for the caller to place; none when there is no such template.
    Ref<Node> Create(const std::string& path = "");
    // Makes some ahead of their use; onRecycle is to put them out of sight.
    void CreateCache(const std::string& path, Delegate<void(Node&)> onRecycle, int count);
    bool Release(Ref<Node> object);  // true: it was destroyed, as are those that aren't of this pool

    // Destroys those that wait; those in use will be when they come back.
    void Clear(const std::string& path = "");
    void ClearAll();

private:
    struct SharePool {
        TemplatePtr Templet;
        int FreeCapacity = FREE_CAPACITY, TotalCapacity = TOTAL_CAPACITY;
        std::set<Ref<Node>> All;  // in use or not
        std::vector<Ref<Node>> Free;
    };
    SharePool& CreatePool(const std::string& path);
    Ref<Node> Make(const std::string& path, SharePool& pool);

    Ref<Node> _root;
    std::map<std::string, SharePool> _pools;
    std::map<Ref<Node>, std::string> _paths;  // of each known object
};
