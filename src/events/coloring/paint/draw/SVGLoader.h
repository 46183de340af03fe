#pragma once
#include <string_view>

#include "engine/scene/Node.h"
#include "engine/vector/VectorScene.h"

namespace ColorSubMoudle {

// Draws a picture's line art over its regions. Of a large one the curves are cut more coarsely.
class SVGLoader : public Component {
public:
    static constexpr float UnitsToOne = 10;  // of the SVG to one of its node

    void LoadSVG(std::string_view svgString, Vec3 position, Vec3 scale);
    static int GetNodeNum(const Vector::SceneNode& node);  // the segments at and below it
    float StepDistance() const { return _stepDistance; }   // that it came to

private:
    float _stepDistance = 0;
};

}  // namespace ColorSubMoudle
