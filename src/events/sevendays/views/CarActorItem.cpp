/*
 * Moves the car along a list of nodes, frame by frame, and picks the animation that fits the
 * slope. Init must run first, as it finds the figure and notes the starting place that
 * ResetToOrigin returns to. Go then drives from wherever the car stands and leaves it idle on the
 * last node.
 */
#include "events/sevendays/views/CarActorItem.h"

#include "engine/scene/Clock.h"
#include "engine/scene/Node.h"
#include "events/sevendays/SevenDaysCarnivalModel.h"
#include "ui/figures/OssaController.h"
#include "ui/sound/AudioManager.h"

namespace SevenDaysCarnival {

void CarActorItem::Init() {
    _figure = Host().Find("ActorContent")->GetOrAdd<OssaController>();
    _origin = Host().LocalPosition();
    _originTurn = Host().LocalTurn();
}

void CarActorItem::ResetToOrigin() {
    Host().SetLocalPosition(_origin);
    Host().SetLocalTurn(_originTurn);
}

Routine CarActorItem::Go(std::vector<Ref<Node>> path, float timeScale) {
    if (path.empty()) co_return;
    int sound = AudioManager::PlaySound(ConstDefine::carSoundName, true);
    Hold motor([sound] { AudioManager::StopSoundById(sound); });

    std::vector<Vec3> points{Host().LocalPosition()};  // in the scene, which scrolls meanwhile
    for (const Ref<Node>& node : path) points.push_back(node->PlacementIn(*Host().Parent()).Origin);
    // The whole part of progress is the leg and the rest is the share of it driven: 1.25 is a
    // quarter of the way from points[1] to points[2]. The car's own place is points[0], so leg + 1
    // stays in range.
    for (float progress = 0; progress < float(path.size()); progress += Clock::Instance().Delta() * timeScale) {
        auto leg = size_t(progress);
        Vec3 way = points[leg + 1] - points[leg];
        SetCarState(way, true);
        Host().SetLocalPosition(points[leg] + way * (progress - float(leg)));
        co_await NextFrame();
    }
    // The last frame falls short of the end, so the car is set exactly on it.
    Host().SetLocalPosition(points.back());
    SetCarState({}, false);
}

void CarActorItem::SetCarState(Vec3 facing, bool isMoving) {
    constexpr float shortest = 3e-4f;
    if (facing.Flat().Length() > shortest) _facing = facing;
    std::string animation = std::string(_facing.Y < 0 ? "car1" : "car2") + (isMoving ? "" : "_idle");
    // Started just on a change, since Go calls this every frame.
    if (animation != _figure->CurrentAnimationName()) _figure->PlayLoop(animation);
}

}  // namespace SevenDaysCarnival
