#pragma once
#include <string>
#include <vector>

#include "engine/core/Delegate.h"
#include "engine/scene/Node.h"

// The layers of what belongs to a room. Its own camera sees them, that of the interface doesn't.
enum class RoomResLayer { Room = 8, Item = 9 };

namespace RoomScenery {

std::unique_ptr<Node> Make(const std::string& path);  // none when there is no such template
Node& Adopt(std::unique_ptr<Node> part, Node& parent, RoomResLayer layer);
Ref<Node> Add(const std::string& path, Node& parent, RoomResLayer layer);  // both in one
void AddCamera(Node& root, Action onNewScreenSize);                        // as its child "Camera"

}  // namespace RoomScenery

// What of a drawing a finger can hit, in its node's units: touch="x y width height x y ...".
class TouchArea : public Component {
public:
    std::vector<Rect> Boxes;
    bool Contains(Vec3 world) const;
};
