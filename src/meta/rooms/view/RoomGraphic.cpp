/*
 * Builds what is seen of a room in the scene: its background, the dirt over it and the plan that
 * is laid on top. Cleaning runs from the dirt's clip through its "End" event to the plan, and from
 * there to OnCleaned, which removes the dirt and reports back. The plan is shown by a routine on
 * _root, so it lives no longer than the room's node. The plan itself hangs in the windows' tree
 * and has to be removed separately.
 */
#include "meta/rooms/view/RoomGraphic.h"

#include "app/buses/EventDispatcher.h"
#include "app/core/DebugUtil.h"
#include "assets/resources/PathManager.h"
#include "assets/resources/ResourcesManager.h"
#include "engine/motion/Animator.h"
#include "engine/scene/World.h"
#include "engine/ui/Controls.h"
#include "meta/rooms/Room.h"
#include "meta/rooms/view/RoomScenery.h"
#include "ui/sound/AudioManager.h"
#include "ui/tasks/TaskSystem.h"
#include "ui/window/UIRoot.h"

using Ferrunkit::DebugUtil;
using Ferrunkit::Asset::ResourcesManager;

namespace {

// Hears the clip that cleans a room end.
class RoomCleanController : public Component, public ClipEvents {
public:
    Action OnCleanEnd;

    void OnClipEvent(const std::string& function, const std::string&) override {
        // The callback is taken out before it runs, so it is called once for each time it is set
        // and may itself set a new one.
        if (function == "End") std::exchange(OnCleanEnd, nullptr)();
    }
};

}  // namespace

RoomGraphic::RoomGraphic(Room& room)
    : _room(room),
      _backgroundPath(Format(std::string(PathManager::ROOM_TEMPLET_PATH) + "/room2d_Room{0}", room.ResId())),
      _root(World::Instance().SceneRoot().AddChild(Format("Room_{0}", room.Id()))) {
    constexpr float backgroundDepth = 10;
    RoomScenery::AddCamera(*_root, {&room, &Room::FitToScreen});
    _background = RoomScenery::Add(_backgroundPath, *_root, RoomResLayer::Room);
    // The root and the camera exist even if the background can't be loaded; only the dirt is then
    // left out.
    if (!_background) {
        DebugUtil::LogError("RoomGraphic.RoomGraphic, load resource error, path = {0}", _backgroundPath);
        return;
    }
    _background->SetLocalPosition({0, 0, backgroundDepth});
    InitDirtyStuff(room.NeedClean());
}

RoomGraphic::~RoomGraphic() {
    for (const Ref<Node>& node : {_root, _bluePrint}) {
        if (!node) continue;
        node->SetActive(false);  // its routines end with that
        node->Destroy();
    }
}

void RoomGraphic::Dispose() {
    // A plan that is still up has announced its start, and the routine that would announce its end
    // stops with the room, so the end is told here.
    if (_bluePrint) CommonEvent::DispatchEvent(EventEnum::OnBluePrintShowOver);
    ResourcesManager::Instance().ReleaseRes(_backgroundPath);
}

// --- Dirt -----------------------------------------------------------------------------------------------------------

void RoomGraphic::InitDirtyStuff(bool show) {
    // The old dirt goes first in any case, which is why a call with false serves to remove it.
    if (Ref<Node> before = std::exchange(_cleanRoot, nullptr)) before->Destroy();
    if (!show || !_room.Data().RoomConfig().NeedClean) return;
    for (const char* ending : {"_clean_tarvik", "_clean"}) {
        // The second ending is tried only if the first one loads nothing.
        if (!_cleanRoot) _cleanRoot = RoomScenery::Add(_backgroundPath + ending, *_root, RoomResLayer::Room);
    }
    if (!_cleanRoot) {
        return DebugUtil::LogError("[RoomGraphic] DirtyStuff load resource error, path = {0}_clean", _backgroundPath);
    }
    _cleanRoot->Add<RoomCleanController>();
    // Kept still so that the clip doesn't start cleaning before ExecuteCleanEffect switches it on.
    if (auto animator = _cleanRoot->Get<Animator>()) animator->SetEnabled(false);
}

void RoomGraphic::ShowDirtyStuffRoot(bool show) {
    if (_cleanRoot) _cleanRoot->SetActive(show);
}

void RoomGraphic::ExecuteCleanEffect(Action onEnd) {
    DebugUtil::LogTagged("开始执行清理", "ExecuteCleanEffect");
    Ref<Animator> animator = _cleanRoot ? _cleanRoot->Get<Animator>() : nullptr;
    if (!animator || animator->States().empty()) {
        DebugUtil::Log("无清理动画！");
        // Without a clip there is no "End" to wait for: the room counts as cleaned at once, and
        // onEnd runs before this method returns.
        return OnCleaned(onEnd);
    }
    Action afterPlan{this, [=, this] { OnCleaned(onEnd); }};
    // Set before the animator is switched on, so that the end of the clip finds its callback.
    _cleanRoot->Get<RoomCleanController>()->OnCleanEnd = {this, [=, this] { ShowRoomBluePrint(nullptr, afterPlan); }};
    _cleanRoot->SetActive(true);
    animator->SetEnabled(true);
}

void RoomGraphic::OnCleaned(const Action& onEnd) {
    // The dirt is gone before onEnd runs, so the caller finds the room already clean.
    InitDirtyStuff(false);
    onEnd();
    DebugUtil::Log("清理完成");
}

// --- The plan -------------------------------------------------------------------------------------------------------

SpritePtr RoomGraphic::GetRoomBluePrintSprite(int roomResId) {
    return ResourcesManager::Instance().LoadResource<Sprite>(
        Format(std::string(PathManager::ROOM_BLUEPRINT_PATH) + "/Room{0}_Complete", roomResId));
}

void RoomGraphic::ShowRoomBluePrint(Delegate<void(Animator&)> onAppear, Action onEnd) {
    CommonEvent::DispatchEvent(EventEnum::OnBluePrintShow);
    _root->StartRoutine(ShowBluePrint(std::move(onAppear), std::move(onEnd)));
}

// It lies over the room line for line.
void RoomGraphic::MakeBluePrint() {
    auto made = RoomScenery::Make("UI/TarvikUI/BluePrint/blueprint");
    if (!made) return;
    Node& windows = *UIRoot::Instance().mRoot;
    _bluePrint = windows.Adopt(std::move(made));
    Image& plan = *_bluePrint->GetAll<Image>().front();
    Vec2 size{Room::DESIGN_WIDTH, Room::DESIGN_HEIGHT};
    plan.SetSprite(GetRoomBluePrintSprite(_room.ResId()));
    // The larger ratio makes the plan cover the whole window: a design of 1000 by 500 in a window
    // of 1200 by 800 is scaled by 1.6 to 1600 by 800, and its sides stick out.
    plan.Host().SetSize(size * std::max(windows.Size().X / size.X, windows.Size().Y / size.Y));
}

Routine RoomGraphic::ShowBluePrint(Delegate<void(Animator&)> onAppear, Action onEnd) {
    constexpr float secondsToLook = 2, secondsToGo = 0.8f;
    Hold queue = TaskSystem::Model::Instance().ChangeChokeTaskEvent(true);  // the player may look at it for long
    MakeBluePrint();
    if (Ref<Node> plan = _bluePrint) {
        Ref<Animator> animator = plan->Get<Animator>();
        AudioManager::PlaySound("sfx_room_decor_Bluepic");
        co_await Seconds(secondsToLook);
        onAppear(*animator);
        // onAppear may halt the animator by setting its speed to 0. Then no tap is awaited; the
        // routine looks every tenth of a second until the speed is set again. Otherwise the plan
        // stays until its background is tapped.
        if (animator->Speed != 0) {
            _isBluePrintTapped = false;
            plan->Find("BG")->Add<Button>().Clicked.Add({this, [this] { _isBluePrintTapped = true; }});
            while (!_isBluePrintTapped) co_await NextFrame();
        }
        while (animator->Speed == 0) co_await Seconds(0.1f);
        animator->Play("blueprint_disappear");
        co_await Seconds(secondsToGo);
        // The member is emptied as the plan is destroyed, so Dispose and the destructor won't deal
        // with it again.
        std::exchange(_bluePrint, nullptr)->Destroy();
    }
    // Reached even if no plan could be made, so that a cleaning that waits for it still comes to
    // its end.
    onEnd();
    CommonEvent::DispatchEvent(EventEnum::OnBluePrintShowOver);
}
