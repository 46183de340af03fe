/*
 * Shows a book as flat pages, and during a turn folds one leaf of it with a mask. BeginTurn lays
 * out the pages that lie still and hands the two faces of the leaf to the mask, Curl places them
 * anew for each position of the corner, and EndTurn makes everything flat again. Two drivers share
 * these steps: FlipToPage moves the corner by a tween, while a press starts a turn that OnFrame
 * leads after the finger and OnUp finishes with EaseTo. The flags _turns, _flips and _eases keep
 * one driver from disturbing the other. Init has to come before any turn.
 */
#include "ui/figures/FlipPageEffect.h"

#include "app/core/DebugUtil.h"
#include "engine/content/Template.h"
#include "engine/scene/Clock.h"

using Ferrunkit::DebugUtil;

static const bool NAMELESS = Template::AddComponent("FlipPageEffect", [](Node& node) { node.Add<FlipPageEffect>(); });

void FlipPageEffect::OnCreate() {
    _panel = Host().Find("BookPanel");
    _clip = _panel->Find("ClippingPlane");
    _leftPlace = _panel->Find("LeftPageTransform");
    _rightPlace = _panel->Find("RightPageTransform");
    _shadow = _panel->Find("Shadow");
    _shadowLtr = _panel->Find("ShadowLTR");
    _leftPageShadow = _panel->Find("LeftPageShadow");
    _rightPageShadow = _panel->Find("RightPageShadow");
}

void FlipPageEffect::Init(std::vector<Paper> papers, int initPage) {
    _papers = std::move(papers);
    _current = initPage;
    for (Paper& paper : _papers) {
        paper.Front->GetOrAdd<Mask>();  // no shadow falls beyond a page
        paper.Back->GetOrAdd<Mask>();
    }
    Vec2 size = _panel->Size();
    // The shadows must still cover the page when the fold leans, so they are as long as its
    // diagonal plus a piece below the anchor. A panel of 800 x 600 has pages 400 wide: below =
    // 200, length = 200 + 721 = 921, and the pivot sits at 200 / 921 = 0.22 of the height.
    float page = size.X / 2, below = page / 2, length = below + Vec2(page, size.Y).Length();
    _clip->SetSize({size.X + size.Y, size.Y * 3});
    for (auto& [shadow, side] : {std::pair(_shadow, 1.f), std::pair(_shadowLtr, 0.f), std::pair(_leftPageShadow, 1.f),
                                 std::pair(_rightPageShadow, 0.f)}) {
        shadow->SetLayout({{side, 0}, {side, 0}, {side, below / length}, {}, {page, length}});
    }
    // Clears what an earlier turn left behind and shows the first spread, without calling OnFlip.
    EndTurn(false);
}

void FlipPageEffect::SetCurrentPaper(int paper) {
    if (paper == _current) return;
    // The upper limit is one more than EndFlippingPaper, because once that paper has been turned
    // the paper after it is open. With the limits 0 and 1, a 5 becomes 2.
    _current = std::clamp(paper, StartFlippingPaper, EndFlippingPaper + 1);
    ShowSpread(_current, _current);
}

// --- The pages that lie still ---------------------------------------------------------------------------------------

// The backs of all papers before the left one, and the fronts from the right one on; the open ones on top.
void FlipPageEffect::ShowSpread(int left, int right) {
    int count = int(_papers.size());
    DebugUtil::Log("UpdatePages:{0},CurrentPages:{1}", left - 1, _current);
    for (Paper& paper : _papers) {
        for (auto& face : {paper.Front, paper.Back}) {
            // Also fetches the faces of the last turn back from the mask.
            face->SetParent(*_panel, false);
            face->SetActive(false);
        }
    }
    size_t order = 0;
    // With five papers and 2 open, transparent pages need the backs 0, 1 and the fronts 4, 3, 2,
    // in this order from bottom to top. Opaque ones need just back 1 and front 2.
    for (int i = HasTransparentPages ? 0 : std::max(left - 1, 0); i < left; ++i) {
        PutOnPage(*_papers[size_t(i)].Back, *_leftPlace, order);
    }
    for (int i = (HasTransparentPages ? count : std::min(right + 1, count)) - 1; i >= right; --i) {
        PutOnPage(*_papers[size_t(i)].Front, *_rightPlace, order);
    }
    LayShadow(_leftPageShadow, left > 0 ? _papers[size_t(left - 1)].Back : nullptr);
    LayShadow(_rightPageShadow, right < count ? _papers[size_t(right)].Front : nullptr);
}

void FlipPageEffect::PutOnPage(Node& page, const Node& place, size_t& order) {
    page.SetPivot({0, 0});
    // Page and place meet at their lower left corners, hence the pivot of zero.
    PlaceInPanel(page, place.LocalPosition().Flat() + place.Area().Min(), 0);
    page.SetIndex(order++);
    page.SetActive(true);
    if (auto group = page.Get<CanvasGroup>()) group->Alpha = 1;
}

// Along the binding of a page; none: nowhere.
void FlipPageEffect::LayShadow(const Ref<Node>& shadow, const Ref<Node>& page) {
    bool isSeen = page && EnableShadowEffect;
    shadow->SetParent(isSeen ? *page : *_panel, false);
    shadow->SetActive(isSeen);
    // Last among the children, so that it is drawn over what the page holds.
    shadow->SetLast();
    shadow->SetLocalTurn({});
    shadow->SetAnchoredPosition({});
}

void FlipPageEffect::PlaceInPanel(Node& node, Vec2 place, float angle) {
    node.SetPosition(_panel->ToWorld(place));
    node.SetTurn(_panel->Turn() * Quat::Euler({0, 0, angle}));
}

// --- The page that turns --------------------------------------------------------------------------------------------

Vec2 FlipPageEffect::Corner(bool right) const {
    Vec2 half = _panel->Size() / 2;
    return {right ? half.X : -half.X, -half.Y};
}

// Several papers turn as one leaf: the front of the first and the back of the last.
void FlipPageEffect::BeginTurn(int to, Vec2 corner) {
    int first = std::min(_current, to), last = std::max(_current, to);
    bool forward = to > _current;
    DebugUtil::Log("Drag{0}PageToPoint currentPaper:{1},Left:{2} Front,,Right:{2} Back", forward ? "Right" : "Left",
                   last, last - 1);
    _turns = true;
    _to = to;
    // This hides all faces, so it has to come before the leaf's two are shown. From 2 to 5 it
    // leaves back 1 and front 5 lying still, and the leaf is front 2 with back 4. From 5 to 2 the
    // same two faces swap their roles.
    ShowSpread(first, last);
    Ref<Node> front = _papers[size_t(first)].Front, back = _papers[size_t(last - 1)].Back;
    _lifted = forward ? front : back;
    _turned = forward ? back : front;
    // Forward, the mask's right edge is the fold and what lies to the left of it is seen; backward
    // it is the other way round.
    _clip->SetPivot({forward ? 1.f : 0.f, 0.35f});
    _clip->SetActive(true);
    for (auto& face : {_lifted, _turned}) {
        face->SetParent(*_clip, false);
        face->SetPivot({0, 0});
        face->SetLast();
        face->SetActive(true);
    }
    // The turned face hangs at the corner that is pulled: the lower right corner of a front is the
    // lower left one of the back behind it.
    _turned->SetPivot({forward ? 0.f : 1.f, 0});
    LayShadow(forward ? _shadowLtr : _shadow, _lifted);
    LayShadow(forward ? _shadow : _shadowLtr, _turned);
    Curl(corner);
}

// The corner never tears the page from the binding: neither from its bottom nor from its top.
Vec2 FlipPageEffect::HoldToBinding(Vec2 corner) const {
    Vec2 half = _panel->Size() / 2;
    Vec2 bottom{0, -half.Y}, top{0, half.Y};
    float page = half.X, diagonal = Vec2(half.X, half.Y * 2).Length();
    // On a panel of 800 x 600, a corner pulled to (500, -300) is 500 from the bottom of the
    // binding and comes back to (400, -300). One at (0, -900) first becomes (0, -700), which is
    // 1000 from the top, and then (0, -421).
    if (Distance(corner, bottom) >= page) corner = bottom + (corner - bottom).Normalized() * page;
    if (Distance(corner, top) > diagonal) corner = top + (corner - top).Normalized() * diagonal;
    return corner;
}

// Folds the page so that its corner comes to lie there. The mask's edge is the fold.
void FlipPageEffect::Curl(Vec2 follow) {
    _follow = follow;
    _corner = HoldToBinding(follow);
    bool forward = _to > _current;
    // The fold is the line halfway between the corner's old and new place, at right angles to the
    // way between them. On a panel of 800 x 600, a right corner pulled from (400, -300) to (0,
    // -100) gives middle (200, -200), away (200, -100) and foot 200 - 10000 / 200 = 150.
    Vec2 from = Corner(forward), middle = (_corner + from) / 2, away = from - middle;
    // A corner moved straight up has a level fold that never meets the bottom edge; the infinity
    // ends at the binding two lines on. An unmoved corner has no fold yet, so the foot stays at
    // the corner itself.
    float foot = std::abs(away.X) > 1e-4f ? middle.X - away.Y * away.Y / away.X : forward ? -INFINITY : INFINITY;
    if (away.Length() < 1e-4f) foot = from.X;
    foot = forward ? std::max(foot, 0.f) : std::min(foot, 0.f);  // where the fold meets the bottom edge
    Vec2 at{foot, from.Y};

    Vec2 fold = middle.Y > at.Y ? middle - at : at - middle;  // upwards
    // Measured from the vertical, as the mask's edge is upright when unturned. The fold (50, 100)
    // of the example gives 63.4 - 90 = -26.6 degrees. A corner pulled along the bottom edge leaves
    // no length here, and the fold stands upright.
    float angle = fold.Length() > 1e-4f ? std::atan2(fold.Y, fold.X) * ToDegrees - 90 : 0;
    // The mask goes first, since it carries both faces with it, and the faces carry their shadows.
    // Each child is then put back to its own place in the panel; in another order the later moves
    // would shift what was already placed.
    PlaceInPanel(*_clip, at, angle);
    const Node& page = forward ? *_rightPlace : *_leftPlace;
    PlaceInPanel(*_lifted, page.LocalPosition().Flat() + page.Area().Min(), 0);
    Vec2 edge = at - _corner;
    float slope = std::atan2(edge.Y, edge.X) * ToDegrees;
    // The bottom edge of the turned face runs from the corner to the foot of the fold. Backward,
    // the face hangs at its right end and that edge runs to the left, hence the half turn.
    PlaceInPanel(*_turned, _corner, forward ? slope : slope - 180);
    PlaceInPanel(forward ? *_shadow : *_shadowLtr, at, angle);
    PlaceInPanel(forward ? *_rightPageShadow : *_leftPageShadow, at, angle);
}

void FlipPageEffect::EndTurn(bool completed) {
    if (completed) {
        _current = _to;
        DebugUtil::Log("CurrentPaper:{0}", _current);
    }
    _turns = _eases = _flips = false;
    LayShadow(_shadow, nullptr);
    LayShadow(_shadowLtr, nullptr);
    ShowSpread(_current, _current);
    _clip->SetActive(false);
    // Comes last, when the new page is current and the flags are clear, so a listener may start
    // the next turn.
    if (completed) OnFlip();
}

// --- By itself ------------------------------------------------------------------------------------------------------

void FlipPageEffect::FlipRightPage() {
    if (_current < EndFlippingPaper) FlipToPage(_current + 1);
}

void FlipPageEffect::FlipLeftPage() {
    if (_current > StartFlippingPaper) FlipToPage(_current - 1);
}

void FlipPageEffect::FlipToPage(int paper) {
    if (_turns || paper == _current || paper < StartFlippingPaper || paper > EndFlippingPaper) return;
    // The corner swings over the binding.
    Vec2 half = _panel->Size() / 2;
    float side = paper > _current ? half.X : -half.X;
    auto place = [half, side](float part) {
        // A parabola: on a panel of 800 x 600 it leads from (400, -300) through (0, 0) at half
        // time to (-400, -300).
        float x = side * (1 - 2 * part);
        return Vec2(x, -half.Y * (x * x) / (half.X * half.X));
    };
    // From here on OnFrame and OnUp leave this turn alone.
    _flips = true;
    BeginTurn(paper, place(0.005f));
    Tween::Change(this, 0, 1, PageFlipTime, [this, place](float part) { Curl(place(part)); })
        .SetEase(Ease::Linear)
        .OnComplete({this, [this] { EndTurn(true); }});
}

// --- By a finger ----------------------------------------------------------------------------------------------------

Vec2 FlipPageEffect::PointerPlace(const PointerEvent& event) const {
    return Host().GetAbove<Canvas>()->ScreenToLocal(*_panel, event.Position);
}

void FlipPageEffect::OnDown(PointerEvent& event) {
    // A press on a scrolling list within a page belongs to the list.
    bool isOnList = event.Hit && event.Hit->GetAbove<ScrollRect>();
    if (!Interactable || _turns || isOnList) return;
    Vec2 at = PointerPlace(event);
    // The right half turns forward and the left half back. The check against the number of papers
    // matters because BeginTurn takes the front of the current one.
    if (at.X > 0 && _current <= EndFlippingPaper && _current < int(_papers.size())) BeginTurn(_current + 1, at);
    if (at.X < 0 && _current > StartFlippingPaper) BeginTurn(_current - 1, at);
}

void FlipPageEffect::OnFrame() {
    constexpr float Nimbleness = 10;
    if (!_turns || _flips || _eases) return;
    Vec2 finger = Host().GetAbove<Canvas>()->ScreenToLocal(*_panel, Input::Instance().PrimaryPosition());
    // Covers a part of the remaining way: a fifth in a frame of 0.02 s. Clamping keeps a frame
    // longer than 0.1 s from shooting past the finger.
    Curl(Lerp(_follow, finger, Clamp01(Clock::Instance().Delta() * Nimbleness)));
}

void FlipPageEffect::OnUp(PointerEvent&) {
    if (!_turns || _flips || _eases) return;
    bool forward = _to > _current;
    float left = Distance(_corner, Corner(false)), right = Distance(_corner, Corner(true));
    // The turn completes when the corner is at least as near to the side it is heading for as to
    // the one it came from; otherwise the page falls back.
    bool completes = forward ? left <= right : right <= left;
    EaseTo(forward != completes, {this, [this, completes] { EndTurn(completes); }});
}

void FlipPageEffect::EaseTo(bool right, Action atEnd) {
    constexpr float Seconds = 0.3f;
    _eases = true;
    // Starts from the pulled place, so the page goes on without a jump, and stops just short of
    // the corner; EndTurn then puts the flat pages there.
    Vec2 from = _follow, to = Corner(right) * 0.98f;
    Tween::Change(this, 0, 1, Seconds, [this, from, to](float part) { Curl(Lerp(from, to, part)); })
        .SetEase(Ease::OutQuad)
        .OnComplete(std::move(atEnd));
}
