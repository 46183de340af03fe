#pragma once
#include "engine/data/Fields.h"

// How a room of the home looks: which nodes and styles it has and in what order they are drawn, where a style stands
// depending on others, what furniture a node starts with, and how a style moves. Each is a text of its own; styles are
// known by the ids that their templates bear.
namespace Home::Core {

struct CfgVector {
    float x = 0, y = 0, z = 0;
    FIELDS(CfgVector, x, y, z)
};

struct BaseItemCfg {
    std::string id;
    List<int> renderQueue;
    FIELDS(BaseItemCfg, id, renderQueue)
};
struct BaseNodeCfg {
    int64_t id = 0;
    Rows<BaseItemCfg> items;
    int renderQueue = 0;
    bool renderQueueDisable = false;
    FIELDS(BaseNodeCfg, id, items, renderQueue, renderQueueDisable)
};

struct OffsetInfoCfg {
    std::string key;  // the style of another node with which this offset applies; empty: with any
    CfgVector value;
    FIELDS(OffsetInfoCfg, key, value)
};
struct OffsetItemCfg {
    std::string id;
    Rows<OffsetInfoCfg> pos;
    FIELDS(OffsetItemCfg, id, pos)
};
struct OffsetNodeCfg {
    int64_t id = 0;
    Rows<OffsetItemCfg> items;
    FIELDS(OffsetNodeCfg, id, items)
};

struct OldFurItemCfg {
    std::string id;
    bool isOld = false;  // stands there until the player has chosen a style
    FIELDS(OldFurItemCfg, id, isOld)
};
struct OldFurNodeCfg {
    int64_t id = 0;
    Rows<OldFurItemCfg> items;
    FIELDS(OldFurNodeCfg, id, items)
};

struct TransformVariant {
    std::string path;
    bool active = false;
    CfgVector pos, rot, scale;
    FIELDS(TransformVariant, path, active, pos, rot, scale)
};
struct ParticleSystemVariant {
    std::string path;
    std::string json;
    FIELDS(ParticleSystemVariant, path, json)
};
// An effect that a style carries: a shared template, and what this copy of it has different.
struct AnimItemEffect {
    std::string templetName;
    std::string objectName;
    Rows<TransformVariant> transformVariants;
    Rows<ParticleSystemVariant> particleSystemVariants;
    FIELDS(AnimItemEffect, templetName, objectName, transformVariants, particleSystemVariants)
};
struct AnimItemCfg {
    std::string id;
    std::string controller;
    Rows<AnimItemEffect> effects;
    FIELDS(AnimItemCfg, id, controller, effects)
};
struct AnimNodeCfg {
    int64_t id = 0;
    Rows<AnimItemCfg> items;
    FIELDS(AnimNodeCfg, id, items)
};

// All that the texts say of one style, and of one node. A part of which no text speaks is an empty record.
struct RoomItemCfg {
    std::string id;
    Row<BaseItemCfg> baseItemCfg{BaseItemCfg()};
    Row<OffsetItemCfg> offsetItemCfg{OffsetItemCfg()};
    Row<OldFurItemCfg> oldFurItemCfg{OldFurItemCfg()};
    Row<AnimItemCfg> animItemCfg{AnimItemCfg()};
};
struct RoomNodeCfg {
    int64_t id = 0;
    Row<BaseNodeCfg> baseNodeCfg{BaseNodeCfg()};
    Row<OffsetNodeCfg> offsetNodeCfg{OffsetNodeCfg()};
    Row<OldFurNodeCfg> oldFurNodeCfg{OldFurNodeCfg()};
    Row<AnimNodeCfg> animNodeCfg{AnimNodeCfg()};
    std::vector<RoomItemCfg> ItemCfgs;
};

enum HomeViewConfigType { Base = 1, Offset = 2, OldFur = 4, Anim = 8 };

class HomeViewConfig {
public:
    // Reads the wanted kinds from a folder, those of the project before the plain ones; throws on an invalid text.
    HomeViewConfig(int viewType, const std::string& path, const std::string& projectName);

    std::vector<RoomNodeCfg> roomNodes;  // in the order in which the room makes them
};

}  // namespace Home::Core
