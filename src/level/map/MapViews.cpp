/*
 * Takes the hotel map between its out view, which can be scrolled, and its in view, and readies
 * the staff and the map's parts for each. InHotelView and OutHotelView are the full transitions,
 * the first by a tween and the second at once; InViewTween and OutViewTween move the view alone.
 * All of them rest on MeasureViews having run. The tween and its list of waiting actions are
 * shared, so a new change either joins the running one or replaces it.
 */
#include <algorithm>

#include "assets/resources/ResourcesManager.h"
#include "config/core/HotelConfigManager.h"
#include "level/ClientMgr.h"
#include "level/map/HotelMapBaseController.h"
#include "level/staff/Receptionist.h"
#include "level/staff/Waiter.h"
#include "player/progress/HotelMapModel.h"

static constexpr float ViewChangeSeconds = 1;

// --- Measuring ------------------------------------------------------------------------------------------------------

// The in view shows the whole of the middle in which a hotel is played, on a screen of any shape. The out view never
// shows what lies beyond the map.
void HotelMapBaseController::MeasureViews() {
    constexpr Vec2 PlayedMiddle{1334, 750};
    constexpr float ElasticOffset = 40;
    int mapId = ClientMgr::Instance().CurMapId();
    Vec2 screen = _screenSize = Host().Parent()->Size(), map = Host().Size();

    float fit = std::min(screen.X / PlayedMiddle.X, screen.Y / PlayedMiddle.Y);
    _inView = {HotelMapModel::GetMapInViewOffset(mapId).Flat() * fit, HotelMapModel::GetMapInViewScale(mapId) * fit};

    Vec2 cover{screen.X / map.X, screen.Y / map.Y};
    // With a map of 2000 by 1000 on a screen of 1334 by 1000, cover is 0.667 by 1. A configured
    // scale of 0.8 then becomes 1, and Position.Y alone is set to 0.
    _outView = {HotelMapModel::GetMapOutViewOffset(mapId).Flat() * fit,
                std::max({HotelMapModel::GetMapOutViewScale(mapId) * fit, cover.X, cover.Y})};
    if (_outView.Scale == cover.X) _outView.Position.X = 0;
    if (_outView.Scale == cover.Y) _outView.Position.Y = 0;
    // Half of what sticks out, plus the slack: (2000 * 1 - 1334) / 2 + 40 = 373. As the scale
    // covers the screen, the limit can't turn negative, which clamp needs.
    _scrollLimit = (map * _outView.Scale - screen) / 2 + Vec2{ElasticOffset, ElasticOffset};
}

void HotelMapBaseController::FollowScreen() {
    if (Host().Parent()->Size() == _screenSize) return;
    MeasureViews();
    if (!_isChangingView) ShowView(_isInView ? _inView : _outView);
}

void HotelMapBaseController::ShowView(const View& view) {
    Host().SetLocalPosition(view.Position);
    Host().SetLocalScale(view.Scale);
}

void HotelMapBaseController::LimitPositionRange() {
    // The tween passes through places outside the out view's limits, and clamping would pull the
    // map off its path.
    if (_isChangingView) return;
    Vec3 place = Host().LocalPosition();
    Host().SetLocalPosition({std::clamp(place.X, -_scrollLimit.X, _scrollLimit.X),
                             std::clamp(place.Y, -_scrollLimit.Y, _scrollLimit.Y), place.Z});
}

// --- Going in and out -----------------------------------------------------------------------------------------------

static void ShowOverlay(const Ref<CanvasGroup>& overlay, float alpha) {
    if (!overlay) return;
    overlay->Alpha = alpha;
    overlay->Host().SetActive(alpha > 0);
}

void HotelMapBaseController::ShowStaff(bool show) {
    auto& client = ClientMgr::Instance();
    if (client.Waiter) client.Waiter->Host().SetActive(show);
    if (client.Receptionist) client.Receptionist->Host().SetActive(show);
    Input::Instance().MultiTouch = show;
}

void HotelMapBaseController::InHotelView(Action onEnd) {
    constexpr float ZoomDelay = 0.2f;
    auto& client = ClientMgr::Instance();
    auto& levels = HotelConfigManager::Instance().HotelGlobalConfig->ResetWaiterLevel;
    // On the listed levels the waiter starts from the spawn point, and is put there before being
    // shown. On others the waiter stays put.
    if (client.Waiter && std::ranges::count(levels, client.CurLevelId())) {
        client.Waiter->SetPoint(GetKeyPoint(eScenePointType::SpawnWaiter));
    }
    ShowStaff(true);
    for (auto& part : _parts) part->OnInHotelView();
    ChangeView(true, ZoomDelay, std::move(onEnd));
}

// Unlike InHotelView this jumps, so actions still waiting for a change are dropped without being
// called.
void HotelMapBaseController::OutHotelView() {
    Waiter::ReSetInfo(true);
    Receptionist::ReSetInfo(true);
    for (auto& part : _parts) part->OnOutHotelView();
    ShowStaff(false);
    SetToOutView();
}

void HotelMapBaseController::SetToOutView() {
    _viewChange.Kill();
    _afterViewChange.clear();
    _isInView = _isChangingView = false;
    _scroll->SetEnabled(true);
    ShowView(_outView);
    ShowOverlay(_outOverlay, 1);
    ShowOverlay(_inOverlay, 0);
}

void HotelMapBaseController::InViewTween(Action onEnd) { ChangeView(true, 0, std::move(onEnd)); }
void HotelMapBaseController::OutViewTween(Action onEnd) { ChangeView(false, 0, std::move(onEnd)); }

// A change that is under way to the same view goes on, and then ends for both callers.
void HotelMapBaseController::ChangeView(bool isIn, float delay, Action onEnd) {
    _afterViewChange.push_back(std::move(onEnd));
    if (_isChangingView && _isInView == isIn) return;
    _viewChange.Kill();
    _isInView = isIn;
    _isChangingView = true;
    _scroll->SetEnabled(!isIn);

    View from{Host().LocalPosition().Flat(), Host().LocalScale().X};
    float wasInside = _inOverlay ? _inOverlay->Alpha : !isIn;
    auto show = [this, from, wasInside](float part) {
        // Looked up at each step, not captured, so that a screen measured anew in mid-change moves
        // the goal too.
        const View& to = _isInView ? _inView : _outView;
        ShowView({Lerp(from.Position, to.Position, part), Lerp(from.Scale, to.Scale, part)});
        float inside = Lerp(wasInside, _isInView, part);
        ShowOverlay(_inOverlay, inside);
        ShowOverlay(_outOverlay, 1 - inside);
    };
    _viewChange = Tween::Change(this, 0, 1, ViewChangeSeconds, show);
    _viewChange.SetDelay(delay).SetEase(Ease::InOutSine).OnComplete({this, &HotelMapBaseController::OnViewChanged});
}

void HotelMapBaseController::OnViewChanged() {
    // Cleared before the actions run, so that one which asks for a change starts a new tween and
    // doesn't join the finished one. The exchange empties the list first for the same reason: what
    // they add waits for the next end.
    _isChangingView = false;
    bool isOut = !_isInView;
    for (auto& onEnd : std::exchange(_afterViewChange, {})) onEnd();
    if (isOut) Ferrunkit::Asset::ResourcesManager::Instance().UnLoadAllCache();
}
