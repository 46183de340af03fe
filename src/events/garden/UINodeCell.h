#pragma once
#include <map>

#include "engine/scene/Component.h"
#include "events/garden/GardenModel.h"

namespace EventGarden {

// A stone of the path: passed, ahead, or with the player's portrait on it.
class UINodeCell : public Component {
public:
    static Ref<UINodeCell> Create(const NodeConfig& config, int playerNode, Node& parent);
    void PlayNodeAnimation(const std::string& state);
};

// The stones of a window, by their numbers. Both steps answer whether there is such a stone.
class NodeCells {
public:
    Node& Add(const NodeConfig& config, int playerNode, Node& parent);
    Ref<Node> Find(int node) const;
    bool Leave(int node, int next) const { return Play(node, next > node ? "finish" : "normal"); }
    bool Arrive(int node) const { return Play(node, "headAppear"); }

private:
    bool Play(int node, const std::string& state) const;

    std::map<int, Ref<UINodeCell>> _cells;
};

}  // namespace EventGarden
