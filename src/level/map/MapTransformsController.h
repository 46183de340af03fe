#pragma once
#include <array>
#include <vector>

#include "app/buses/EventDispatcher.h"
#include "engine/scene/Node.h"

// Keeps a tray under everybody who rides a sea pipeline. Riders are given by their nodes.
class MapTransformsController : public Component {
public:
    static Ref<MapTransformsController> Instance();  // of the open map; none where that has no trays

    bool IsPause = false;

    void Init(std::vector<Ref<Node>> trays);                         // the patterns: down, then up
    void SetTray(Node& rider, int currentPointId, int nextPointId);  // if that step is a pipeline
    void ReleaseTray(Node& rider, int currentPointId);               // if that is a pipeline's end

private:
    struct Ride {
        Ref<Node> Tray, Rider;  // no rider: the tray is free
    };
    void Board(size_t pipeline, Node& rider);
    void Leave(size_t pipeline, Node& rider);
    static void Park(Ride& ride);
    void ShowPatterns(bool show);
    void OnLevelStart() { ShowPatterns(false); }
    void OnLevelQuit() { ShowPatterns(true); }
    void OnLevelPause() { IsPause = true; }
    void OnLevelResume() { IsPause = false; }
    void OnCreate() override;
    void OnLateFrame() override;

    std::vector<Ref<Node>> _patterns;
    std::vector<Ref<Node>> _onShow;  // those that are seen between levels, and make way for their copies
    std::array<std::vector<Ride>, 2> _rides;
};
