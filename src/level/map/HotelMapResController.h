#pragma once
#include <vector>

#include "level/paths/PointNodeParent.h"
#include "level/paths/ScenePoints.h"

class Animator;
class FigureGraphic;
class HotelMapAppendObject;

// The special objects and points of a map, as attributes of its template's root name them (docs/maps.md).
class HotelMapResController : public Component {
public:
    // All scenery that moves: it stands still in a pause. Found by themselves, as the props are.
    std::vector<Ref<Animator>> AnimatorsInMap;
    std::vector<Ref<FigureGraphic>> SkeletalFiguresInMap;
    std::vector<Ref<HotelMapAppendObject>> MapComponentAppendObjects;

    std::map<eSceneLayerType, int> KeyLayers{{eSceneLayerType::RoomInside, MapOrder::Floor},
                                             {eSceneLayerType::ChairInside, MapOrder::Floor}};

    Ref<Node> EvelvatorInsideRoot;
    Vec2 EvelvatorInsideOffset;
    Ref<Animator> EvelvatorAnimator;
    Ref<Node> MusicianTransform, WitchTransform;

    std::vector<Passage> ChangeablePath;
    std::vector<Ref<Node>> MagicLadders;  // one for each of those

    std::vector<int> SpacePipelinePathPoints;
    std::vector<int> PandaCrawlPathPoints, PandaRollPathPoints;
    std::vector<int> GhostEnterPathPoints, GhostWanderPathPoints;
    int OnlyBlueGhostAreaId = 0;
    std::vector<Ref<Node>> SkeletalFiguresInPath;  // they move when somebody passes

    std::vector<Passage> SeaPipelinePaths;  // down, then up
    std::vector<Ref<Node>> MapTransforms;   // the trays on which one rides those
};
