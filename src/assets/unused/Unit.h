#pragma once
#include <string>

#include "assets/unused/RendererWrapper.h"
#include "engine/core/Delegate.h"
#include "engine/scene/Node.h"

namespace Framework {

// A thing of the game with a model that is loaded by its path. Whoever hits a part of the model finds the thing by its
// id. It stays through scene changes, until its owner lets go of it. For scenes whose things aren't windows.
class Unit : public Object {
public:
    Unit();
    ~Unit() override;

    int GetID() const { return _id; }
    const Ref<Node>& Scenode() const { return _scenode; }  // where the model stands

    void Load(const std::string& path, Delegate<void(Node&)> onLoaded = nullptr);  // in place of an earlier one
    bool IsLoaded() const { return bool(_model); }
    const std::string& Path() const { return _path; }
    RendererWrapper& Renderers() { return _renderers; }  // of the model
    Ref<Node> GetBone(std::string_view name) const { return _model ? _model->FindDeep(name) : nullptr; }

private:
    void Unload();
    int _id;
    std::string _path;
    Ref<Node> _scenode, _model;
    RendererWrapper _renderers;
};

}  // namespace Framework
