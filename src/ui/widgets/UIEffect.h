#pragma once
#include "engine/draw/Camera.h"

// Draws the particles on its node, and those right below it, in front of the canvas that they stand on.
class UIEffect : public Component {
public:
    int LayerOffset() const { return _layerOffset; }
    void SetLayerOffset(int offset);  // 0: right in front of it
    void SetWithChildren(bool withChildren);
    void Sort() { _dirty = true; }  // after it has moved to another canvas

private:
    void OnEnable() override { _dirty = true; }
    void OnLateFrame() override;

    int _layerOffset = 0;
    bool _withChildren = true, _dirty = true;
};
