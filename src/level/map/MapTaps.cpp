#include <algorithm>

#include "app/core/DebugUtil.h"
#include "engine/scene/Clock.h"
#include "level/bubble/OrderingFacility.h"
#include "level/guests/Guest.h"
#include "level/map/HotelMapBaseController.h"
#include "level/run/AboveLevel.h"
#include "level/run/AutoHintInGame.h"
#include "level/run/HotelGuideGameEvent.h"

using Ferrunkit::DebugUtil;

static bool AreaHolds(const Node& area, Vec2 point) {
    return area.Area().Contains(point - area.LocalPosition().Flat());
}

static void TellGuideOfTap(const BaseComponent& tapped) {
    HotelGuideGameEvent::Send(HotelGGEventTypeEnum::TouchArea, tapped.BaseAreaId);
}

void HotelMapBaseController::ResetByGame() {
    SetAllowClickAndDoubleClickMap(true);
    _lastTapArea = nullptr;
}

void HotelMapBaseController::ResetResponseAreaPosition(std::string_view areaName, Vec3 worldPosition, Vec3 offset) {
    Ref<Node> area = FindResponseArea(areaName);
    if (!area) return;
    area->SetPosition(worldPosition);
    area->SetLocalPosition(area->LocalPosition() + offset);
}

void HotelMapBaseController::CheckClickEvent(Vec2 point, bool force) {
    if (!AllowClickDesk && !force) return;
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

// Tap areas and gifts, the nearest first. Who waits, and the bubble above, count as the area where that is served.
std::vector<Ref<Node>> HotelMapBaseController::AreasAt(Vec2 point) const {
    constexpr Rect Figure{-35, 0, 70, 150};
    std::vector<std::pair<float, Ref<Node>>> found;
    auto addNode = [&](const Ref<Node>& area) {
        found.emplace_back(Distance(area->LocalPosition().Flat(), point), area);
    };
    auto addPart = [&](const Node& part, const Rect& shape, const HotelBaseComponent& served) {
        if (!served.ResponseArea || !shape.Contains(part.ToLocal(ResponseRoot->ToWorld(point)).Flat())) return;
        Vec2 middle = ResponseRoot->ToLocal(part.ToWorld(shape.Center())).Flat();
        found.emplace_back(Distance(middle, point), served.ResponseArea);
    };
    auto addBubble = [&](const Node& bubble, const HotelBaseComponent& served) {
        for (auto& part : bubble.Children()) {
            if (part->IsActive()) addPart(*part, part->Area(), served);
        }
    };

    for (auto& area : _responseAreas) {
        if (AreaHolds(*area, point)) addNode(area);
    }
    for (auto& gift : GetColliderGifts(point)) addNode(gift->Host());
    for (auto& guest : AllGuestsInMap) {
        auto served = guest ? guest->ServedAt() : nullptr;
        if (!served) continue;
        addPart(guest->Host(), Figure, *served);
        addBubble(*guest->NeedsIndicator(), *served);
    }
    for (auto& facility : HotelComponents) {
        auto caller = facility->As<OrderingFacility>();
        if (caller && caller->IsCallingOrder() && caller->NeedsIndicator) {
            addBubble(caller->NeedsIndicator->Host(), *caller);
        }
    }

    std::ranges::stable_sort(found, {}, [](const auto& one) { return one.first; });
    std::vector<Ref<Node>> areas;
    for (auto& [distance, area] : found) areas.push_back(area);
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
        _lastTapArea = nullptr;
        taker->OnBtnClick(true);
        return TellGuideOfTap(*taker);
    }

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
        if (auto gift = area->Get<HotelBaseComponent>()) {
            gift->OnBtnClick(true);
            return;
        }
    }
}
