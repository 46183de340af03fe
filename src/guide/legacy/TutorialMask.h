#pragma once
#include <vector>

#include "config/home_tables/HomeTables.h"
#include "engine/ui/Graphic.h"
#include "guide/overlay/HotelGuideMask.h"

// Darkens the screen but for a circle around a guide's first target, and lets touches through near all of its targets.
class TutorialMask : public Spotlight {
public:
    void SetConfig(const TableGuide& row);
    float GetRadius() const { return _radius.Target; }
    bool TakesHit(Vec2 screen) override;

private:
    void OnFrame() override;
    Vec2 PlaceOf(const Node& target) const { return Host().ToLocal(target.ToWorld(target.Area().Center())).Flat(); }

    std::vector<Ref<Node>> _targets;
    bool _blocksAll = true;
    GlidingRadius _radius;
};
