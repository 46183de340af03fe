#pragma once
#include <map>
#include <vector>

#include "level/paths/PointNode.h"
#include "level/paths/ScenePoints.h"

// A way between two points that a level can close, in both directions.
struct Passage {
    int From = 0, To = 0;
    bool operator==(const Passage&) const = default;
};

// The points of a map as a graph, and the layers in which actors are drawn. It stands on the map's node Path.
class PointNodeParent : public Component {
public:
    static constexpr int StraightPathMethod = 2;

    void Init(Ref<Node> floor, int pathMethod, std::vector<Passage> changeable = {});
    const KeyPoints& Keys() const { return _keys; }
    const std::vector<std::string>& Faults() const { return _faults; }  // of the template; what they name is left out

    // From start to end, both included; empty when there is no way. From a point to itself: that point alone.
    std::vector<Ref<PointNode>> GetPath(int from, int to) const;
    void ChangePath(const std::vector<int>& closed = {});  // indices of changeable passages; all others are open

    Ref<PointNode> GetNodeByID(int id) const;
    Vec2 GetNodePosById(int id) const;  // (0, 0) for none
    std::vector<Ref<PointNode>> Nodes() const;

    // The parent for an actor of that order; all layers have the same origin. The orders of the floor share one, which
    // sorts its children by itself in every frame. Any other is made when it is asked for, and goes when it's empty.
    Ref<Node> GetLayer(int order);
    int GetMaxLayer() const;  // above all who walk

private:
    void ReadPoints();
    void ReadKeys(const PointNode& point);
    void ReadLinks(PointNode& point);
    void Link(PointNode& from, PointNode& to);
    void OnFrame() override;

    std::map<int, PointNode*> _points;
    std::map<int, std::vector<PointNode*>> _links;  // with every passage open
    std::vector<Passage> _changeable;
    KeyPoints _keys;
    std::vector<std::string> _faults;
    int _pathMethod = 0;
    Ref<Node> _floor;
    std::map<int, Ref<Node>> _layers;
    float _sinceSweep = 0;
};
