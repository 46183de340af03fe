/*
 * Scrolls a content node within a window by finger, wheel, bars or its own momentum. Find measures
 * view and content in the window's space, Overshoot tells what a move must give back to keep the
 * view covered, and MoveContent carries moves out. Drag and wheel handlers move the content at
 * once; OnLateFrame then springs or glides it, or measures its speed while it is dragged, and
 * reports a change of place. Find needs a Content, so callers check for one first.
 */
#include "engine/scene/Clock.h"
#include "engine/ui/Controls.h"
#include "engine/ui/DrawList.h"

// Runs a function for both axes: with the parts of each vector, and whether it is the one across.
template <class F, class... V>
static void EachAxis(F&& call, V&&... vectors) {
    // Parts of named vectors arrive by reference, so a function that takes float& writes its
    // result back into the vector.
    call(true, vectors.X...);
    call(false, vectors.Y...);
}

// --- Places ---------------------------------------------------------------------------------------------------------

// A content smaller than the view counts as one of the view's size, growing from the content's pivot: so it rests
// there.
ScrollRect::Places ScrollRect::Find() const {
    Places places{Window().Area(), {}};
    Affine place = Content->PlacementIn(Window());
    Rect area = Content->Area();
    Vec2 min{INFINITY, INFINITY}, max = -min;
    // The content may be turned or scaled against the window, so all four corners are needed for
    // the box around it.
    for (Vec2 corner : {area.Min(), area.Max(), Vec2{area.X, area.Top()}, Vec2{area.Right(), area.Y}}) {
        Vec2 at = place.Point(corner).Flat();
        min = {std::min(min.X, at.X), std::min(min.Y, at.Y)};
        max = {std::max(max.X, at.X), std::max(max.Y, at.Y)};
    }
    // With a view 100 high, a content of 60 and pivot 1, 40 are lacking. All of it is added below,
    // so the content rests at the top.
    Vec2 lacks = places.View.Size() - (max - min), pivot = Content->Layout().Pivot;
    lacks = {std::max(lacks.X, 0.f), std::max(lacks.Y, 0.f)};
    min -= lacks * pivot;
    max += lacks * (Vec2(1, 1) - pivot);
    places.Content = {min.X, min.Y, max.X - min.X, max.Y - min.Y};
    return places;
}

void ScrollRect::MoveContent(Vec2 by) {
    if (by == Vec2()) return;
    auto parent = Content->Parent();
    if (parent && parent.Get() != &Window()) {
        Affine outer = parent->Placement();
        // The move is a direction and not a point, so only the parent's turn and scale may act on
        // it.
        outer.Origin = {};
        by = FlatLocal(outer, Window().Placement().Direction(by).Flat());
    }
    Content->SetAnchoredPosition(Content->AnchoredPosition() + by);
}

Vec2 ScrollRect::Overshoot(const Places& places, Vec2 move) const {
    constexpr float Least = 0.001f;
    // For a view of 0 to 100, a content of 0 to 300 and a move of 20, low is -20: a gap of 20
    // opens at the low end and the answer is -20. As Find makes the content at least as large as
    // the view, both ends can't gape at once.
    Vec2 back, low = places.View.Min() - places.Content.Min() - move,
               high = places.View.Max() - places.Content.Max() - move;
    if (Moves == Movement::Free) return back;
    EachAxis(
        [&](bool across, float& back, float low, float high) {
            if (across ? !Horizontal : !Vertical) return;
            back = low < -Least ? low : high > Least ? high : 0;
        },
        back, low, high);
    return back;
}

Vec2 ScrollRect::Position() const {
    Vec2 position;
    if (!Content) return position;
    Places places = Find();
    EachAxis(
        [](bool, float& position, float view, float content, float hidden) {
            // With nothing hidden there is nothing to divide by, and the position stays 0.
            if (hidden <= 0.01f) return;
            position = (view - content) / hidden;
            float whole = std::round(position);
            // Within a hundredth of a unit of an end the position becomes exactly 0 or 1: with 200
            // hidden, 0.99997 is 0.006 away and gives 1.
            if (std::abs(position - whole) * hidden < 0.01f) position = whole;
        },
        position, places.View.Min(), places.Content.Min(), places.Content.Size() - places.View.Size());
    return position;
}

void ScrollRect::SetPosition(Vec2 position) {
    if (!Content) return;
    Places places = Find();
    Vec2 hidden = places.Content.Size() - places.View.Size();
    // The reverse of Position: with 200 hidden, 0.5 puts the content's low edge 100 below that of
    // the view. Values outside 0 to 1 are not cut off here.
    MoveContent(places.View.Min() - position * hidden - places.Content.Min());
    Stop();
}

Vec2 ScrollRect::Hidden() const {
    if (!Content) return {};
    Places places = Find();
    return places.Content.Size() - places.View.Size();
}

Vec2 ScrollRect::PositionFor(const Node& node, Vec2 point, Vec2 part) const {
    Vec2 position = Position();
    if (!Content) return position;
    Places places = Find();
    Vec2 along = node.PlacementIn(Window()).Point(point).Flat() - places.Content.Min();
    EachAxis(
        [&](bool across, float& position, float along, float view, float hidden) {
            // Brings the point to the given part of the view. In a content of 300 and a view of
            // 100, a point at 150 with part 0.5 gives (150 - 50) / 200 = 0.5. An axis that can't
            // scroll keeps its position.
            if ((across ? Horizontal : Vertical) && hidden > 0.01f) position = Clamp01((along - view) / hidden);
        },
        position, along, places.View.Size() * part, places.Content.Size() - places.View.Size());
    return position;
}

// --- Fingers and wheel ----------------------------------------------------------------------------------------------

void ScrollRect::OnPress(PointerEvent&) { Stop(); }

void ScrollRect::OnBeginDrag(PointerEvent& event) {
    auto canvas = Host().GetAbove<Canvas>();
    if (!canvas || !Content) return;
    _dragging = true;
    _dragFrom = canvas->ScreenToLocal(Window(), event.PressedAt);  // what the finger went before counts too
    _contentFrom = FlatLocal(Window().Placement(), Content->Position().Flat());
}

// How far a content that is pulled out of its bounds really goes.
static float Stretch(float pulled, float view) {
    constexpr float Softness = 0.55f;
    // The result nears the view's length but never reaches it: in a view of 100, a pull of 100
    // moves about 35.
    return std::copysign((1 - 1 / (std::abs(pulled) * Softness / std::max(view, 1.f) + 1)) * view, pulled);
}

void ScrollRect::OnDrag(PointerEvent& event) {
    auto canvas = Host().GetAbove<Canvas>();
    if (!_dragging || !canvas || !Content) return;
    Vec2 moved = canvas->ScreenToLocal(Window(), event.Position) - _dragFrom;
    // Reckoned from the start of the drag and not from the last step, so stretching does not pile
    // up from event to event.
    Vec2 by = _contentFrom + moved - FlatLocal(Window().Placement(), Content->Position().Flat());
    if (!Horizontal) by.X = 0;
    if (!Vertical) by.Y = 0;
    Places places = Find();
    Vec2 back = Overshoot(places, by);
    by += back;
    // By now the move ends at the bounds. Pulled 100 too far in a view of 100, back is -100, and
    // taking off its stretch lets the content go about 35 beyond.
    if (Moves == Movement::Elastic) {
        by -= {Stretch(back.X, places.View.Width), Stretch(back.Y, places.View.Height)};
    }
    MoveContent(by);
}

void ScrollRect::OnEndDrag(PointerEvent&) { _dragging = false; }

void ScrollRect::OnWheel(PointerEvent& event) {
    constexpr float Units = 60;
    if (!Content || WheelStep == 0) return;
    float amount = event.Wheel * WheelStep * Units;
    Vec2 by = Vertical ? Vec2(0, -amount) : Vec2(Horizontal ? amount : 0, 0);
    // The wheel stops at the bounds even when the movement is elastic.
    MoveContent(by + Overshoot(Find(), by));
    Stop();
}

// --- Each frame -----------------------------------------------------------------------------------------------------

// One step of a soft spring that pulls by this length; answers the way to go.
static float Spring(float pull, float& velocity, float seconds) {
    constexpr float Softness = 0.1f;
    float stiff = 2 / Softness, x = stiff * seconds;
    // Comes close to e to the power of -x and stays between 0 and 1 for long frames too, so the
    // spring can't blow up. For 0.02 s x is 0.4 and fade about 0.67.
    float fade = 1 / (1 + x + 0.48f * x * x + 0.235f * x * x * x);
    float step = (velocity - stiff * pull) * seconds;
    velocity = (velocity - stiff * step) * fade;
    float left = (step - pull) * fade;  // beyond the aim
    // Goes on only while more than 0.1 is left and the aim is not passed. A pull of 10 from rest
    // moves about 0.62 in 0.02 s; at the end it lands exactly and the speed is cleared.
    if (std::abs(left) > 0.1f && (left > 0) != (pull > 0)) return pull + left;
    velocity = 0;
    return pull;
}

void ScrollRect::OnLateFrame() {
    if (!Content) return;
    float seconds = Clock::Instance().RealDelta();
    FollowBars();
    Places places = Find();
    if (!_dragging && seconds > 0) {
        Vec2 by, pull = Overshoot(places, {});
        EachAxis(
            [&](bool, float& by, float& velocity, float pull) {
                if (pull != 0 && Moves == Movement::Elastic) {
                    by = Spring(pull, velocity, seconds);
                } else {
                    // The power makes gliding independent of the frame rate: with Slowing at 0.25,
                    // half the speed is left after half a second.
                    velocity = Inertia ? velocity * std::pow(Slowing, seconds) : 0;
                    if (std::abs(velocity) < 1) velocity = 0;
                    by = velocity * seconds;
                }
            },
            by, _velocity, pull);
        if (Moves == Movement::Clamped) by += Overshoot(places, by);
        if (by != Vec2()) {
            MoveContent(by);
            places = Find();
        }
    } else if (_dragging && seconds > 0) {
        Vec2 now = (places.Content.Min() - _last.Content.Min()) / seconds;
        // The speed follows the content's real movement smoothly, by a fifth in a frame of 0.02 s,
        // and is what it glides on with after the release.
        _velocity = Inertia ? Lerp(_velocity, now, Clamp01(seconds * 10)) : Vec2();
    }
    // The first frame after being switched on has nothing to compare with, so it only records the
    // places.
    bool changed = _known && places != _last;
    _last = places;
    _known = true;
    if (!changed) return;
    FollowBars();
    Changed(Position());
}

// A bar that stands elsewhere than it was put has been moved by the player; otherwise it follows the content.
void ScrollRect::FollowBars() {
    if (!HorizontalBar && !VerticalBar) return;
    Vec2 position = Position(), wanted = position;
    if (HorizontalBar && HorizontalBar->Value() != _barsShow.X) wanted.X = HorizontalBar->Value();
    if (VerticalBar && VerticalBar->Value() != _barsShow.Y) wanted.Y = VerticalBar->Value();
    if (wanted != position) SetPosition(wanted);
    // The value is read back from the bar, so if the bar alters what it is given, that is not
    // taken for a move by the player.
    if (HorizontalBar) HorizontalBar->SetValue(wanted.X), _barsShow.X = HorizontalBar->Value();
    if (VerticalBar) VerticalBar->SetValue(wanted.Y), _barsShow.Y = VerticalBar->Value();
}

void ScrollRect::OnDisable() {
    _dragging = false;
    _known = false;
    Stop();
}

void ScrollRect::CopyLook(const Component& original) {
    // Only references and settings are taken over; a running drag, the speed and what the bars
    // last showed are not.
    auto& from = static_cast<const ScrollRect&>(original);
    Content = Twin(from.Content);
    Viewport = Twin(from.Viewport);
    Horizontal = from.Horizontal;
    Vertical = from.Vertical;
    Inertia = from.Inertia;
    Moves = from.Moves;
    Slowing = from.Slowing;
    WheelStep = from.WheelStep;
    HorizontalBar = Twin(from.HorizontalBar);
    VerticalBar = Twin(from.VerticalBar);
}
