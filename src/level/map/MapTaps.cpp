/*
 * Turns a point on the map into a click or double click for one taker at most. Screen presses are
 * brought into the space of the tap areas, and the areas and gifts that hold the point are sorted
 * by distance. Three passes then look for a facility that claims the tap, for the second half of a
 * double tap, and for the nearest taker. _lastTapArea and _lastTapTime carry the first half of a
 * double tap from one call to the next.
 */
#include <algorithm>

#include "app/core/DebugUtil.h"
#include "engine/scene/Clock.h"
#include "level/facilities/HotelBaseComponent.h"
#include "level/map/HotelMapBaseController.h"
#include "level/run/AboveLevel.h"
#include "level/run/AutoHintInGame.h"
#include "level/run/HotelGuideGameEvent.h"

using Ferrunkit::DebugUtil;

static bool AreaHolds(const Node& area, Vec2 point) {
    // The rectangle is relative to the area's own place, so the point is shifted by it; both must
    // be in the same parent space.
    return area.Area().Contains(point - area.LocalPosition().Flat());
}

static void TellGuideOfTap(const BaseComponent& tapped) {
    HotelGuideGameEvent::Send(HotelGGEventTypeEnum::TouchArea, tapped.BaseAreaId);
}

void HotelMapBaseController::ResetByGame() {
    SetAllowClickAndDoubleClickMap(true);
    // Otherwise a tap from before the reset could pair with the first one after it.
    _lastTapArea = nullptr;
}

void HotelMapBaseController::ResetResponseAreaPosition(std::string_view areaName, Vec3 worldPosition, Vec3 offset) {
    Ref<Node> area = FindResponseArea(areaName);
    if (!area) return;
    area->SetPosition(worldPosition);
    // The offset is in local units and has to come second, as SetPosition would overwrite it.
    area->SetLocalPosition(area->LocalPosition() + offset);
}

void HotelMapBaseController::CheckClickEvent(Vec2 point, bool force) {
    if (!AllowClickDesk && !force) return;
    // A zero point means that none was given, and then each current press is handled by itself.
    if (point != Vec2()) return DoCheckLickEvent(point);
    for (const Input::Touch& press : Input::Instance().Presses()) {
        DoCheckLickEvent(Host().GetAbove<Canvas>()->ScreenToLocal(*ResponseRoot, press.Position));
    }
}

std::vector<Ref<HotelBaseComponent>> HotelMapBaseController::GetColliderGifts(Vec2 point) const {
    auto gifts = RandomGiftsInMap;
    std::erase_if(gifts, [&](const Facility& gift) { return !gift || !AreaHolds(gift->Host(), point); });
    return gifts;
}

// Tap areas and gifts, the nearest first.
std::vector<Ref<Node>> HotelMapBaseController::AreasAt(Vec2 point) const {
    auto areas = _responseAreas;
    std::erase_if(areas, [&](const Ref<Node>& area) { return !AreaHolds(*area, point); });
    for (auto& gift : GetColliderGifts(point)) areas.push_back(gift->Host());
    // The sort is stable, so at equal distance a tap area stays ahead of a gift, which was added
    // after it.
    std::ranges::stable_sort(areas, {},
                             [&](const Ref<Node>& area) { return Distance(area->LocalPosition().Flat(), point); });
    return areas;
}

// None too where the running guide allows no taps.
Ref<BaseComponent> HotelMapBaseController::TapTaker(const Node& area) const {
    auto bound = _responseMap.find(area.Name);
    if (bound == _responseMap.end() || !bound->second) return nullptr;
    return LevelTeacher::Now().IsAreaIdInBlackList(bound->second->BaseAreaId) ? nullptr : bound->second;
}

// A facility may claim a tap before all others, or as the second of a double one; else the nearest takes it.
void HotelMapBaseController::DoCheckLickEvent(Vec2 point) {
    constexpr double DoubleTapSeconds = 0.4;
    AutoHintInGame::Reset();
    auto areas = AreasAt(point);
    double now = Clock::Instance().SinceStart();

    for (auto& area : areas) {
        auto taker = TapTaker(*area);
        if (!taker || !taker->Precheck_OnBtnClick()) continue;
        // A claimed tap can't become the first half of a double one.
        _lastTapArea = nullptr;
        taker->OnBtnClick(true);
        return TellGuideOfTap(*taker);
    }

    // The second tap must hit the area of the first, though that needn't be the nearest now. After
    // a tap at 1.0 seconds one at 1.3 can complete the pair, while one at 1.5 is too late and
    // counts as a first tap again.
    if (AllowDoubleClickDesk && _lastTapArea && now - _lastTapTime <= DoubleTapSeconds) {
        DebugUtil::Log("满足双击");
        auto taker = std::ranges::count(areas, _lastTapArea) ? TapTaker(*_lastTapArea) : nullptr;
        if (taker && taker->Precheck_OnDoubleClick()) {
            DebugUtil::Log("触发双击{0}成功", std::exchange(_lastTapArea, nullptr)->Name);
            taker->OnDoubleClick(true);
            return TellGuideOfTap(*taker);
        }
    }

    for (auto& area : areas) {
        if (auto taker = TapTaker(*area)) {
            DebugUtil::Log("触发无用事件{0}", area->Name);
            _lastTapTime = now;
            _lastTapArea = area;
            taker->OnBtnClick(true);
            return TellGuideOfTap(*taker);
        }
        // An area without a taker may be a gift, which takes the tap itself; the guide isn't told
        // and no double tap begins. If it is neither, the next nearest gets its turn.
        if (auto gift = area->Get<HotelBaseComponent>()) {
            gift->OnBtnClick(true);
            return;
        }
    }
}
