/*
 * Moves and scales the map's node between a scrollable out view and a fixed in view, fading two
 * overlays in step. Measure works out both places and the scroll limit; ShowOut and Change use
 * them as they stand, so it has to run first. ShowOut jumps, while Change runs a tween whose end
 * calls the waiting actions. From the start of a change _isInView already names the goal, and
 * _isChanging keeps scrolling and screen changes from placing the map meanwhile.
 */
#include "level/map/MapView.h"

#include <algorithm>

#include "assets/resources/ResourcesManager.h"
#include "config/core/HotelConfigManager.h"
#include "level/ClientMgr.h"
#include "player/progress/HotelMapModel.h"

static constexpr float ViewChangeSeconds = 1;

static Ref<CanvasGroup> MakeOverlay(const Ref<Node>& node, float alpha) {
    if (!node) return nullptr;
    CanvasGroup& group = node->GetOrAdd<CanvasGroup>();
    group.Alpha = alpha;
    group.Interactable = group.BlocksHits = false;
    return group;
}

void MapView::OnCreate() {
    _outOverlay = MakeOverlay(Host().Find("VisibilityControl"), 1);
    _inOverlay = MakeOverlay(Host().Find("MaskControl"), 0);
    _scroll = Host().Add<ScrollRect>();
    _scroll->Content = Host();
    _scroll->Viewport = Host().Parent();
    _scroll->Horizontal = true;
    _scroll->WheelStep = 0;
    _scroll->Changed.Add({this, &MapView::LimitPositionRange});
}

// --- Measuring ------------------------------------------------------------------------------------------------------

// The in view shows the whole of the middle in which a hotel is played, on a screen of any shape. The out view never
// shows what lies beyond the map.
void MapView::Measure() {
    constexpr Vec2 PlayedMiddle{1334, 750};
    constexpr float ElasticOffset = 40;
    int mapId = ClientMgr::Instance().CurMapId();
    Vec2 screen = _screenSize = Host().Parent()->Size(), map = Host().Size();

    // The smaller ratio lets the middle fit both ways: a screen of 1334 by 1000 gives min(1, 1.33)
    // = 1.
    float fit = std::min(screen.X / PlayedMiddle.X, screen.Y / PlayedMiddle.Y);
    _inView = {HotelMapModel::GetMapInViewOffset(mapId).Flat() * fit, HotelMapModel::GetMapInViewScale(mapId) * fit};

    Vec2 cover{screen.X / map.X, screen.Y / map.Y};
    _outView = {HotelMapModel::GetMapOutViewOffset(mapId).Flat() * fit,
                std::max({HotelMapModel::GetMapOutViewScale(mapId) * fit, cover.X, cover.Y})};
    // max hands back one of its arguments unchanged, so the exact comparison works. Where cover.X
    // decides, the map is just as wide as the screen, and a sideways offset would bare an edge.
    if (_outView.Scale == cover.X) _outView.Position.X = 0;
    if (_outView.Scale == cover.Y) _outView.Position.Y = 0;
    _scrollLimit = (map * _outView.Scale - screen) / 2 + Vec2{ElasticOffset, ElasticOffset};
}

void MapView::FollowScreen() {
    if (Host().Parent()->Size() == _screenSize) return;
    Measure();
    // A running change reads its goal at each step, so it heads for the new measures by itself.
    if (!_isChanging) Show(_isInView ? _inView : _outView);
}

void MapView::Show(const View& view) {
    Host().SetLocalPosition(view.Position);
    Host().SetLocalScale(view.Scale);
}

void MapView::LimitPositionRange() {
    if (_isChanging) return;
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

void MapView::ShowOut() {
    _change.Kill();
    _afterChange.clear();
    _isInView = _isChanging = false;
    _scroll->SetEnabled(true);
    Show(_outView);
    ShowOverlay(_outOverlay, 1);
    ShowOverlay(_inOverlay, 0);
}

const Tween& MapView::Change(bool isIn, float delay, Action onEnd) {
    _afterChange.push_back(std::move(onEnd));
    // onEnd is already in the list, so a caller who joins is called too, but its delay is ignored.
    if (_isChanging && _isInView == isIn) return _change;
    _change.Kill();
    _isInView = isIn;
    _isChanging = true;
    _scroll->SetEnabled(!isIn);

    View from{Host().LocalPosition().Flat(), Host().LocalScale().X};
    // The fade goes on from what is seen: turning back at 0.25 runs from 0.25 to 0. Without this
    // overlay the opposite view is taken as the start.
    float wasInside = _inOverlay ? _inOverlay->Alpha : !isIn;
    auto show = [this, from, wasInside](float part) {
        const View& to = _isInView ? _inView : _outView;
        Show({Lerp(from.Position, to.Position, part), Lerp(from.Scale, to.Scale, part)});
        float inside = Lerp(wasInside, _isInView, part);
        ShowOverlay(_inOverlay, inside);
        ShowOverlay(_outOverlay, 1 - inside);
    };
    _change = Tween::Change(this, 0, 1, ViewChangeSeconds, show);
    _change.SetDelay(delay).SetEase(Ease::InOutSine).OnComplete({this, &MapView::OnChanged});
    return _change;
}

void MapView::OnChanged() {
    _isChanging = false;
    // Read before the actions run, since one of them may start another change and flip _isInView.
    bool isOut = !_isInView;
    for (auto& onEnd : std::exchange(_afterChange, {})) onEnd();
    if (isOut) Ferrunkit::Asset::ResourcesManager::Instance().UnLoadAllCache();
}
