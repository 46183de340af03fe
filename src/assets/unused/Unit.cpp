/*
 * Keeps a node that outlasts scenes and hangs a loaded model under it. Load clears the old model,
 * makes the new one, gathers its renderers and registers it under the unit's id; Unload undoes
 * this and also runs on destruction.
 */
#include "assets/unused/Unit.h"

#include "app/core/DebugUtil.h"
#include "assets/objects/GameplayInfoManager.h"
#include "assets/resources/ResourcesManager.h"
#include "engine/content/Template.h"
#include "engine/scene/World.h"

namespace Framework {

namespace {
struct Ids : Singleton<Ids> {
    int Last = 0;
};
}  // namespace

// Ids count up from 1 and aren't given out again while the game runs.
Unit::Unit() : _id(++Ids::Instance().Last), _scenode(World::Instance().StayingRoot().AddChild("unit")) {}

Unit::~Unit() {
    Unload();
    if (_scenode) _scenode->Destroy();
}

void Unit::Load(const std::string& path, Delegate<void(Node&)> onLoaded) {
    Unload();
    _path = path;
    auto model = Ferrunkit::Asset::ResourcesManager::Instance().LoadResource<Template>(path);
    // The old model is gone by now and the path is already the new one; onLoaded isn't called.
    if (!model) return Ferrunkit::DebugUtil::LogError("unit({0}) load resource failed,  path = {1}", _id, path);
    _scenode->Name = Format("unit({0}):{1}", _id, path);
    _model = model->MakeIn(*_scenode);
    _model->SetLocalPosition({});
    _model->SetLocalTurn({});
    _model->SetLocalScale(1);
    _renderers = RendererWrapper(_model->GetAll<Renderer>());
    GameplayInfoManager::Instance().Register(_model, {_id});
    Ferrunkit::DebugUtil::Log("------------unit({0}) loaded, path = {1}", _id, path);
    onLoaded(*_model);
}

void Unit::Unload() {
    // Unregistering needs the model, so it comes before the destruction.
    if (GameplayInfoManager::HasInstance()) GameplayInfoManager::Instance().UnRegister(_model);
    if (_model) _model->Destroy();
    _model = nullptr;
    _renderers = {};
}

}  // namespace Framework
