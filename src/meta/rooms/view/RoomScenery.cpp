#include "meta/rooms/view/RoomScenery.h"

#include <algorithm>

#include "assets/resources/ResourcesManager.h"
#include "engine/content/Template.h"
#include "engine/draw/Screen.h"
#include "ui/screen/SceneryCamera.h"

namespace {

constexpr uint32_t RoomLayers = 1u << int(RoomResLayer::Room) | 1u << int(RoomResLayer::Item);

// Draws a room, and has the interface drawn over it.
class RoomCamera : public SceneryCamera {
public:
    explicit RoomCamera(Action onNewScreenSize)
        : SceneryCamera(RoomLayers), _onNewScreenSize(std::move(onNewScreenSize)) {}

private:
    void OnFrame() override {
        Vec2 size = Screen::Instance().Size();
        if (std::exchange(_screenSize, size) != size) _onNewScreenSize();
    }

    Action _onNewScreenSize;
    Vec2 _screenSize = Screen::Instance().Size();
};

void ReadTouchArea(Node& node, const std::string& value) {
    std::vector<float> numbers = ReadNumbers(value);
    std::vector<Rect>& boxes = node.GetOrAdd<TouchArea>().Boxes;
    for (size_t i = 0; i + 3 < numbers.size(); i += 4) {
        boxes.push_back({numbers[i], numbers[i + 1], numbers[i + 2], numbers[i + 3]});
    }
}

}  // namespace

static const bool NAMELESS = Template::AddAttribute("touch", &ReadTouchArea);

bool TouchArea::Contains(Vec3 world) const {
    Vec2 point = Host().ToLocal(world).Flat();
    return std::ranges::any_of(Boxes, [&](const Rect& box) { return box.Contains(point); });
}

namespace RoomScenery {

std::unique_ptr<Node> Make(const std::string& path) {
    auto made = Ferrunkit::Asset::ResourcesManager::Instance().LoadResource<Template>(path);
    return made ? made->Make() : nullptr;
}

Node& Adopt(std::unique_ptr<Node> part, Node& parent, RoomResLayer layer) {
    part->Visit([&](Node& node) {
        node.Layer = int(layer);
        return true;
    });
    return parent.Adopt(std::move(part));
}

Ref<Node> Add(const std::string& path, Node& parent, RoomResLayer layer) {
    auto part = Make(path);
    return part ? &Adopt(std::move(part), parent, layer) : nullptr;
}

void AddCamera(Node& root, Action onNewScreenSize) {
    Node& node = root.AddChild("Camera");
    node.Tag = "MainCamera";
    node.Add<RoomCamera>(std::move(onNewScreenSize));
}

}  // namespace RoomScenery
