#pragma once
#include "engine/draw/Camera.h"

namespace Framework {

// Changes the looks of several renderers at once, and gives back to each the one that it had. For the models of units.
class RendererWrapper {
public:
    RendererWrapper() = default;
    explicit RendererWrapper(std::vector<Ref<Renderer>> renderers) : _renderers(std::move(renderers)) {
        for (auto& renderer : _renderers) _originalTints.push_back(renderer ? renderer->Tint : Color());
    }

    void SetVisible(bool visible) {
        for (auto& renderer : _renderers) {
            if (renderer) renderer->Visible = visible;
        }
    }
    void SetTint(const Color& tint) {
        for (auto& renderer : _renderers) {
            if (renderer) renderer->Tint = tint;
        }
    }
    void ResetTint() {
        for (size_t i = 0; i < _renderers.size(); ++i) {
            if (_renderers[i]) _renderers[i]->Tint = _originalTints[i];
        }
    }

private:
    std::vector<Ref<Renderer>> _renderers;
    std::vector<Color> _originalTints;
};

}  // namespace Framework
