#include "debug/FirstLevel.h"

#include <cstdio>

#include "debug/ClickThrough.h"
#include "engine/Engine.h"
#include "engine/scene/World.h"
#include "guide/HotelGameGuideManager.h"
#include "guide/HotelWorldGuideManager.h"
#include "guide/overlay/GuideOverlays.h"
#include "level/ClientMgr.h"
#include "level/facilities/HotelReceptionComponent.h"
#include "level/guests/Guest.h"
#include "level/map/HotelMapBaseController.h"
#include "level/rooms/RoomComponent.h"
#include "level/run/HotelLevelCollection.h"
#include "level/staff/Employee.h"
#include "level/staff/WorkContainer.h"
#include "player/scene/SceneFsm.h"
#include "ui/window/UIManager.h"
#include "ui/window/UINameConst.h"
#include "ui/window/UIRoot.h"

namespace {

// Taps where the guides point, and then whatever waits: enough for a level with one thing on the menu.
class Beginner : public Component {
    static constexpr float SecondsPerTap = 0.5f, ResultShow = 4;

    void OnStart() override { StartRoutine(Play()); }

    Routine Play() {
        co_await Until([] { return SceneFsm::HasInstance() && ClientMgr::HasInstance(); });
        while (!IsServing()) co_await Turn();
        int levelId = ClientMgr::Instance().CurLevelId();
        while (!UIManager::Instance().GetOpenedWindowByPath(UINameConst::LevelResult)) co_await Turn();
        bool isWon = HotelLevelCollection::Instance().IsSuccess();
        std::printf("Level %d is %s after %d taps.\n", levelId, isWon ? "won" : "lost", _taps);
        co_await RealSeconds(ResultShow);
        Engine::Quit();
    }

    Routine Turn() {
        co_await RealSeconds(SecondsPerTap);
        if (HotelGameGuideManager::Instance().HasMask()) {
            TapHole(HotelGameGuideManager::Instance().Overlays());
        } else if (HotelWorldGuideManager::Instance().ShownStep()) {
            TapHole(HotelWorldGuideManager::Instance().Overlays());
        } else if (IsServing()) {
            Serve(HotelBaseComponent::MapBaseController());
        } else {
            Tap(*UIRoot::Instance().mRoot);  // the story goes on
        }
    }

    static bool IsServing() {
        auto level = ClientMgr::Instance().LevelCollection;
        return level && level->IsStart && !level->IsPause;
    }

    void Serve(HotelMapBaseController& map) {
        for (const Ref<HotelBaseComponent>& facility : map.HotelComponents) {
            if (facility->IsUnlock() && facility->ResponseArea && WantsTap(*facility, map)) {
                return Tap(*facility->ResponseArea);
            }
        }
    }

    static bool WantsTap(HotelBaseComponent& facility, HotelMapBaseController& map) {
        auto room = facility.As<RoomComponent>();
        if (room && room->IsFree()) return bool(map.SelectGuest);
        Ref<Employee> worker = IdleWorkerOf(facility, map);
        if (!worker) return false;
        if (!facility.Output().empty()) return !worker->HaveItem(facility.Output().front()->ItemId);
        if (room) return room->IsDirty() || (room->Status == eRoomStatus::Help && CanWork(facility, worker));
        return facility.As<HotelReceptionComponent>() && !map.SelectGuest && CanWork(facility, worker);
    }

    static bool CanWork(HotelBaseComponent& facility, Ref<Employee> worker) {
        return facility.CanWork(worker) == eCanWorkReason::OK;
    }

    static Ref<Employee> IdleWorkerOf(const HotelBaseComponent& facility, HotelMapBaseController& map) {
        for (const Ref<WorkContainer>& jobs : map.Host().GetAll<WorkContainer>()) {
            bool isIdle = jobs->WorkListCount() == 0 && !jobs->IsWorking();
            if (isIdle && jobs->EmployeeTypeCheck(facility)) return jobs->WorkEmployee;
        }
        return nullptr;
    }

    void TapHole(GuideOverlays& overlays) { Tap(overlays.Host(), overlays.Mask->Center()); }
    void Tap(Node& node) { Tap(node, node.Area().Center()); }
    void Tap(Node& node, Vec2 place) {
        Input::Instance().Press(node.GetAbove<Canvas>()->RootCanvas().LocalToScreen(node, place));
        Input::Instance().Release();
        ++_taps;
    }

    int _taps = 0;
};

}  // namespace

void PlayFirstLevel() {
    AgreeAtStart();
    World::Instance().StayingRoot().AddChild("Beginner").Add<Beginner>();
}
