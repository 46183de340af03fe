#pragma once
#include "engine/draw/RendererMask.h"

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

// Cuts the particles in front of the canvas that it stands on to its node's rectangle. Its orders are counted from that
// canvas.
class UIEffectMask : public RendererMask {
public:
    void Sort() { _dirty = true; }  // after it has moved to another canvas

private:
    void OnEnable() override;
    void OnLateFrame() override;

    bool _dirty = true;
};
