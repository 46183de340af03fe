/*
 * Carries out scene changes over several frames, either plainly or beneath a cover. Both ways
 * first check that the target exists and then share ChangeState, which waits, switches the state
 * machine, waits again and empties the resource cache. The plain way reports its end through
 * OnTransSceneEnd; the covered way follows the stages of CutSceneCtrl and sends the effect events
 * instead.
 */
#include "player/scene/SceneFsm.h"

#include "app/buses/EventDispatcher.h"
#include "app/core/DebugUtil.h"
#include "assets/resources/ResourcesManager.h"
#include "player/scene/CutSceneCtrl.h"
#include "ui/tasks/TaskSystem.h"

using Ferrunkit::DebugUtil;
using Ferrunkit::Asset::ResourcesManager;

constexpr int FramesBeforeChange = 2, FramesAfterChange = 3;
constexpr float CoverSeconds = 1;

SceneFsm::SceneFsm() {
    for (const SceneStateMaker& maker : Registered<SceneStateMaker>::All()) _states.push_back(maker.Make());
}

FsmState* SceneFsm::FindState(SceneType type) const {
    for (auto& state : _states) {
        if (state->Type == type) return state.get();
    }
    return nullptr;
}

bool SceneFsm::CanEnter(SceneType type, const Args& args) const {
    // Loading is only a stop on the way, so the scene named by its first argument is checked:
    // Loading with {Home} needs Home to exist.
    if (type == SceneType::Loading) type = args.Get<SceneType>(0);
    if (FindState(type)) return true;
    DebugUtil::LogError("there is no scene {0}", ToText(type));
    return false;
}

void SceneFsm::InitState() { _fsm.InitCurrentState(FindState(SceneType::Loading), {SceneType::Login}); }

void SceneFsm::ChangeScene(SceneType type, Args args) {
    DebugUtil::Log("Change Scene:{0}", ToText(type));
    if (CanEnter(type, args)) StartRoutine(ChangeSceneNormal(type, std::move(args)));
}

Routine SceneFsm::ChangeSceneNormal(SceneType type, Args args) {
    co_await ChangeState(type, args);
    if (args.Get<bool>(0)) CommonEvent::DispatchEvent(EventEnum::OnNeedCheckTransSceneEnd, type);
    CommonEvent::DispatchEvent(EventEnum::OnTransSceneEnd, type);
}

Routine SceneFsm::ChangeState(SceneType type, Args args) {
    co_await Frames(FramesBeforeChange);
    _fsm.ChangeState(FindState(type), args);
    co_await Frames(FramesAfterChange);
    // The cache goes only after the switch and the frames that follow it, when the new scene has
    // been entered.
    ResourcesManager::Instance().UnLoadAllCache();
}

void SceneFsm::ChangeSceneWithEffect(SceneType type, SceneCover cover, Args args) {
    if (!CanEnter(type, args)) return;
    if (type == SceneType::HotelGame) TaskSystem::Model::Instance().StopTask();
    // The lambda holds copies of everything, because the stages arrive after this call has
    // returned.
    CutSceneCtrl::OnStage onStage{this, [=, this](SceneCover::Stage stage) { OnCoverStage(stage, type, cover, args); }};
    CutSceneCtrl::Instance().Play(cover.Type, onStage, CoverSeconds, cover.BgMapId, -1, cover.Pictures);
}

void SceneFsm::OnCoverStage(SceneCover::Stage stage, SceneType type, const SceneCover& cover, const Args& args) {
    // The switch starts only once the screen is covered. OnCover runs before it, while the old
    // scene is still current.
    if (stage == SceneCover::CoverScreen) {
        cover.OnCover();
        StartRoutine(ChangeState(type, args));
    } else if (stage == SceneCover::StartOpen) {
        CommonEvent::DispatchEvent(EventEnum::OnTransSceneEffectStartOpen, type);
    } else {
        cover.OnEnd();
        CommonEvent::DispatchEvent(EventEnum::OnTransSceneEffectEnd, type);
    }
}

void SceneFsm::LoadAnew() {
    ClientInited = false;
    ChangeScene(SceneType::Loading, {SceneType::Login});
}
