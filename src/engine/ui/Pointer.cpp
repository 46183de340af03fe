/*
 * Turns raw input from the window system into state for one frame and into calls on components.
 * Press, Move, Release and the others only queue what comes. Process then swaps in keys and text,
 * notes whom later presses were aimed at, and plays steps: in each step every finger first
 * advances by at most one press or release, and then Point sends its events. HitTest finds the
 * nodes under a point, Nearest climbs from the topmost one to a node that takes the event, and
 * Tell calls its components. Handlers may change the scene, so lists are copied and references
 * checked again after calls.
 */
#include "engine/ui/Pointer.h"

#include <algorithm>
#include <deque>
#include <optional>
#include <tuple>

#include "engine/core/Log.h"
#include "engine/ui/Controls.h"
#include "engine/ui/DrawList.h"

// --- HitBox ---------------------------------------------------------------------------------------------------------

void HitBox::OnEnable() { DrawList::Instance().Join(*this); }

// HitWorld walks the boxes of the list without asking whether they are active, so a box that is
// switched off has to leave it.
void HitBox::OnDisable() { DrawList::Instance().Leave(*this); }

void HitBox::CopyLook(const Component& original) {
    auto& from = static_cast<const HitBox&>(original);
    Center = from.Center;
    Size = from.Size;
}

// --- Hit test -------------------------------------------------------------------------------------------------------

// Objects of the world under a point, the nearest first.
static void HitWorld(const DrawList& list, Vec2 screen, std::vector<Ref<Node>>& hits) {
    if (list.Boxes().empty()) return;
    auto camera = Camera::Main();
    std::vector<std::tuple<int, int, float, uint32_t, Node*>> found;
    for (HitBox* box : list.Boxes()) {
        Node& node = box->Host();
        auto canvas = node.GetAbove<Canvas>();
        // A box under a canvas is measured through that canvas, others through the main camera;
        // with neither there is no way to place the point.
        if (!canvas && !camera) continue;
        Vec2 world = canvas ? canvas->ScreenToWorld(screen) : camera->ScreenToWorld(screen).Flat();
        Vec2 away = FlatLocal(node.Placement(), world) - box->Center;
        // The test runs in the node's own space, so a turned or scaled node needs no special case.
        // With Center 0 and a width of 1, a local X of 0.5 still hits and 0.51 does not.
        if (std::abs(away.X) > box->Size.X / 2 || std::abs(away.Y) > box->Size.Y / 2) continue;
        auto looks = node.Get<Renderer>();
        // The fields stand in order of weight: sorting layer, order, depth, node order. Z is
        // negated because the sort puts the greatest first: Z 2 gives -2 and so comes before Z 5
        // with -5.
        found.emplace_back(looks ? looks->SortingLayer : 0, looks ? looks->Order : 0, -node.Position().Z, node.Order(),
                           &node);
    }
    std::ranges::sort(found, std::greater());
    for (auto& hit : found) hits.push_back(std::get<Node*>(hit));
}

std::vector<Ref<Node>> Input::HitTest(Vec2 screen) {
    DrawList& list = DrawList::Instance();
    list.Refresh();
    std::vector<Ref<Graphic>> under;
    const Canvas* root = nullptr;
    Vec2 world;
    // Runs and their items are walked from the last to the first, because the answer has to start
    // with the topmost.
    for (size_t r = list.Runs().size(); r-- > 0;) {
        const DrawList::Run& run = list.Runs()[r];
        if (run.Root->View && (!run.Root->View->IsActive() || run.Root->View->Target || !run.IsSeen())) continue;
        // The point is converted again only when the root changes; root starts as null, so the
        // first run that gets here converts it.
        if (run.Root != root) world = run.Root->ScreenToWorld(screen);
        root = run.Root;
        for (int i = run.To; i-- > run.From;) {
            const DrawList::Item& item = list.Items()[size_t(i)];
            if (!item.What->TakesHits) continue;
            if (item.Scope >= 0 && !list.Scopes()[size_t(item.Scope)].TakesHits) continue;
            const Node& node = item.What->Host();
            if (!node.Area().Contains(FlatLocal(node.Placement(), world)) || !list.Inside(item.Clip, world)) continue;
            under.push_back(item.What);
        }
    }
    std::vector<Ref<Node>> boxes;
    HitWorld(list, screen, boxes);

    // Only now filters are asked: they may change everything, and test for hits themselves.
    std::vector<Ref<Node>> hits;
    for (auto& graphic : under) {
        if (!graphic || !graphic->IsActive()) continue;
        Ref<Node> node = graphic->Host();
        if (!hits.empty() && hits.back() == node) continue;  // two graphics of one node
        bool taken = true;
        // A filter may add or remove components or destroy the node, so the loop counts by index
        // and checks the node and the size anew each time.
        for (size_t i = 0; node && i < node->Components().size(); ++i) {
            Component* part = node->Components()[i].get();
            auto* filter = part->IsActive() ? dynamic_cast<HitFilter*>(part) : nullptr;
            // The call stands before taken, so each active filter is asked even when an earlier
            // one has refused.
            if (filter) Guarded("hit filter", [&] { taken = filter->TakesHit(screen) && taken; });
        }
        if (taken && node) hits.push_back(node);
    }
    // Boxes come after all graphics and are not filtered. Those whose node went away while filters
    // were asked are dropped here.
    for (auto& node : boxes) {
        if (node) hits.push_back(node);
    }
    return hits;
}

// --- Whom an event reaches ------------------------------------------------------------------------------------------

template <class T>
static bool Takes(const Node& node) {
    // Components that are switched off don't count, so an event passes by their node and goes on
    // to a parent.
    return std::ranges::any_of(node.Components(),
                               [](auto& part) { return part->IsActive() && dynamic_cast<T*>(part.get()); });
}

// Gives the node itself if it takes the event, else the closest one above; null if there is none
// or the node was null.
template <class T>
static Ref<Node> Nearest(Ref<Node> node) {
    while (node && !Takes<T>(*node)) node = node->Parent();
    return node;
}

// Who answers a press: what lies on a button may change with each tap.
static Ref<Node> TakerOf(Ref<Node> node) {
    while (node && !Takes<TakesDown>(*node) && !Takes<TakesClick>(*node)) node = node->Parent();
    return node;
}

// Calls every component of a node that takes this kind of event, whatever they do to each other.
template <class T, class F>
static void Tell(const Ref<Node>& node, F&& call) {
    if (!node) return;
    // The takers are collected before the first call, because a handler may change the component
    // list that is being walked. Each one is checked again just before its turn: an earlier
    // handler may have destroyed it or switched it off.
    std::vector<std::pair<Ref<Component>, T*>> takers;
    for (auto& part : node->Components()) {
        if (auto* taker = dynamic_cast<T*>(part.get())) takers.emplace_back(part.get(), taker);
    }
    for (auto& [part, taker] : takers) {
        if (part && part->IsActive()) Guarded("a pointer event", [&, to = taker] { call(*to); });
    }
}

// --- Fingers --------------------------------------------------------------------------------------------------------

struct Input::Finger {
    struct Step {
        enum { Press, Move, Release } What;
        Vec2 Position;
        bool IsOld = false;
        std::optional<Ref<Node>> Seen = {};  // who the player saw there, unless it is the first that is played
    };
    std::deque<Step> Coming;
    // The press last played; IsMeantFor reads its age and who was seen there.
    Step Pressed;
    Touch Now;
    bool Held = false;

    // One event serves the finger for its whole life, so PressedAt, Pressed and Dragging carry
    // over from step to step.
    PointerEvent Event;
    // Chosen when the press is played and cleared on release; Clicked also goes when another node
    // takes over as a drag.
    Ref<Node> Clicked, Dragged;
    std::vector<Ref<Node>> Over;  // the hit and all above it that take a hovering pointer

    bool GoesDown() const { return std::ranges::count(Coming, Step::Press, &Step::What) > 0; }

    // Takes in what has come, up to one press or release.
    void Advance() {
        Vec2 from = Now.Position;
        Now.Now = Held ? Phase::Still : Phase::None;
        // Stops after a press or release and leaves the rest queued. Queued Move (5,0), Press
        // (8,0), Move (20,0) give Began at 8 with no delta, and on the next call Moved with a
        // delta of 12.
        while (!Coming.empty() && Now.Now != Phase::Began && Now.Now != Phase::Ended) {
            Step step = Coming.front();
            Coming.pop_front();
            // A release brings no position, so the finger is lifted where it last was.
            if (step.What != Step::Release) Now.Position = step.Position;
            if (step.What == Step::Press && !Held) {
                Held = true;
                Now.Now = Phase::Began;
                // The way from the old place to the press is no movement of a held finger and must
                // not count in Delta.
                from = Now.Position;
                Pressed = step;
            } else if (step.What == Step::Release && Held) {
                Held = false;
                Now.Now = Phase::Ended;
            }
        }
        Now.Delta = Now.Position - from;
        if (Now.Now == Phase::Still && Now.Delta != Vec2()) Now.Now = Phase::Moved;
    }
};

// Fingers are made on first use. They are shared pointers so that the copies of the map made
// during a frame work on the same fingers.
Input::Finger& Input::At(int finger) {
    auto& found = _fingers[finger];
    if (!found) {
        found = std::make_shared<Finger>();
        found->Now.Finger = found->Event.Finger = finger;
    }
    return *found;
}

void Input::Press(Vec2 screen, int finger, double secondsAgo) {
    constexpr double Oldest = 0.3;
    auto isDown = [&](auto& other) {
        return other.first != finger && (other.second->Held || other.second->GoesDown());
    };
    // Without MultiTouch a press is dropped while another finger is held or about to go down.
    // Later moves and releases of the dropped finger are still queued, but a release without a
    // held press has no effect.
    if (!MultiTouch && std::ranges::any_of(_fingers, isDown)) return;
    // An old press is still queued, so that the finger counts as held and its release fits;
    // IsMeantFor then keeps it from reaching anyone.
    At(finger).Coming.push_back({Finger::Step::Press, screen, secondsAgo > Oldest});
}

void Input::Move(Vec2 screen, int finger) { At(finger).Coming.push_back({Finger::Step::Move, screen}); }

void Input::Release(int finger) { At(finger).Coming.push_back({Finger::Step::Release, {}}); }

void Input::Wheel(Vec2 screen, float amount) {
    Move(screen);
    _comingWheel += amount;
}

void Input::Tap(Key key) { _comingKeys.push_back(key); }

void Input::Type(std::string text) { _comingText += text; }

// Presses gather over all steps of a frame, while touches show only the last step, so this one
// also sees a press that was followed by more.
bool Input::PrimaryDown() const { return std::ranges::count(_presses, 0, &Touch::Finger) > 0; }
bool Input::PrimaryHeld() const {
    // Touches follow the ascending keys of the map, so finger 0 stands first if ids are not
    // negative.
    return !_touches.empty() && _touches[0].Finger == 0 && _touches[0].Now != Phase::Ended;
}
bool Input::PrimaryUp() const {
    return !_touches.empty() && _touches[0].Finger == 0 && _touches[0].Now == Phase::Ended;
}
Vec2 Input::PrimaryPosition() const {
    auto found = _fingers.find(0);
    return found == _fingers.end() ? Vec2() : found->second->Now.Position;
}
bool Input::KeyDown(Key key) const { return std::ranges::find(_keys, key) != _keys.end(); }

void Input::Select(Ref<Node> node) {
    if (node == _selected) return;
    // The new node is stored before anyone is told. If OnDeselect selects yet another node, that
    // inner call has told it already, and the check below skips the outdated OnSelect.
    Ref<Node> before = std::exchange(_selected, node);
    Tell<TakesSelection>(before, [](TakesSelection& taker) { taker.OnDeselect(); });
    if (_selected == node) Tell<TakesSelection>(node, [](TakesSelection& taker) { taker.OnSelect(); });
}

// --- A frame --------------------------------------------------------------------------------------------------------

void Input::Process() {
    _keys = std::exchange(_comingKeys, {});
    _typed = std::exchange(_comingText, {});
    _presses.clear();
    if (_selected && !_selected->IsActive()) Select(nullptr);
    NoteWhatIsSeen();
    // Nothing waits for a later frame but the end of a tap: whoever looks once a frame must see it begin and end.
    do {
        // Queued Press, Release, Press, Release take three steps in this frame, as a press is
        // still waiting after the first two. The last release is left for the next frame.
        PlayStep();
    } while (std::ranges::any_of(_fingers, [](auto& finger) { return finger.second->GoesDown(); }));
}

// What is played before a press may change the screen under it.
void Input::NoteWhatIsSeen() {
    for (auto& [id, finger] : std::map(_fingers)) {
        bool isFirst = true;
        for (Finger::Step& step : finger->Coming) {
            // Press, Release, Press notes only the second press, since nothing of this finger is
            // played before the first. A noted press with nobody under it holds a null node, which
            // differs from not being noted.
            if (step.What == Finger::Step::Press && !isFirst) {
                auto hits = HitTest(step.Position);
                step.Seen = TakerOf(hits.empty() ? nullptr : hits.front());
            }
            if (step.What != Finger::Step::Move) isFirst = false;
        }
    }
}

void Input::PlayStep() {
    _touches.clear();
    // Handlers may put in input and so add fingers to the map; the copy keeps both loops valid.
    auto fingers = _fingers;
    for (auto& [id, finger] : fingers) {
        finger->Advance();
        if (finger->Now.Now != Phase::None) _touches.push_back(finger->Now);
        if (finger->Now.Now == Phase::Began) _presses.push_back(finger->Now);
    }
    // Events start only after all fingers have advanced, so handlers see the touches of one and
    // the same step.
    for (auto& [id, finger] : fingers) Point(*finger);
    // A mouse stays where it is, a finger is gone when it is lifted.
    std::erase_if(_fingers, [](auto& finger) {
        return finger.first != 0 && !finger.second->Held && finger.second->Coming.empty();
    });
}

// The nearest usable button, toggle or field at or above a node.
static Ref<Node> Selectable(Ref<Node> node) {
    for (; node; node = node->Parent()) {
        auto control = node->Get<Control>();
        // A slider or an unusable control does not end the search, so a control above it can still
        // be selected.
        if (control && !dynamic_cast<Slider*>(control.Get()) && control->Usable()) return node;
    }
    return nullptr;
}

// Two controls can't be pressed at once.
bool Input::IsMeantFor(const Ref<Node>& hit, const Finger& finger) const {
    auto holdsControl = [&](auto& other) {
        const Ref<Node>& held = other.second->Event.Pressed;
        return other.second.get() != &finger && held && held->template Get<Control>();
    };
    const Finger::Step& press = finger.Pressed;
    // If a button was on top when the press was made and an earlier tap has since put another one
    // there, the takers differ and the press reaches nobody.
    if (press.IsOld || (press.Seen && *press.Seen != TakerOf(hit))) return false;
    auto canvas = hit ? hit->GetAbove<Canvas>() : nullptr;
    return !(canvas && canvas->IsUnseen()) && std::ranges::none_of(_fingers, holdsControl);
}

void Input::Point(Finger& finger) {
    PointerEvent& event = finger.Event;
    auto hits = HitTest(finger.Now.Position);
    Ref<Node> hit = hits.empty() ? nullptr : hits.front();
    event.Position = finger.Now.Position;
    event.Delta = finger.Now.Delta;
    event.Hit = hit;
    if (hit) {
        auto canvas = hit->GetAbove<Canvas>();
        event.View = canvas ? canvas->RootCanvas().View : Camera::Main();
    }

    // Hovering: a node is left only when the pointer is neither on it nor on anything below it.
    bool there = finger.Held || finger.Event.Finger == 0;
    // A lifted finger other than 0 hovers over nothing, so its OnExit calls come before OnUp and
    // OnClick.
    if (!there || finger.Over.empty() || finger.Over.front() != hit) {
        std::vector<Ref<Node>> over;
        for (Ref<Node> node = there ? hit : nullptr; node; node = node->Parent()) over.push_back(node);
        auto before = std::exchange(finger.Over, over);
        auto isIn = [](auto& list, auto& node) { return std::ranges::find(list, node) != list.end(); };
        // From button A to its neighbour B on panel P the lists are A, P and B, P: A is left, B is
        // entered and P hears nothing.
        for (auto& node : before) {
            if (!isIn(over, node)) Tell<TakesHover>(node, [&](TakesHover& taker) { taker.OnExit(event); });
        }
        for (auto& node : over) {
            if (!isIn(before, node)) Tell<TakesHover>(node, [&](TakesHover& taker) { taker.OnEnter(event); });
        }
    }

    if (finger.Event.Finger == 0 && _comingWheel != 0) {
        // Taking the amount out makes it count once, even if the frame plays several steps.
        event.Wheel = std::exchange(_comingWheel, 0);
        Tell<TakesWheel>(Nearest<TakesWheel>(hit), [&](TakesWheel& taker) { taker.OnWheel(event); });
        event.Wheel = 0;
    }

    if (finger.Now.Now == Phase::Began) {
        event.PressedAt = event.Position;
        // After a refused press the finger is held but has no Pressed, Clicked or Dragged, so its
        // moves and release call only hover handlers. The selection stays too.
        if (!IsMeantFor(hit, finger)) return;
        // All receivers are settled before the first call, because OnDown may change what lies
        // under the finger.
        finger.Clicked = Nearest<TakesClick>(hit);
        finger.Dragged = Nearest<TakesDrag>(hit);
        Ref<Node> pressed = Nearest<TakesDown>(hit);
        event.Pressed = pressed ? pressed : finger.Clicked ? finger.Clicked : Nearest<TakesUp>(hit);
        Select(Selectable(hit));
        Tell<TakesDown>(pressed, [&](TakesDown& taker) { taker.OnDown(event); });
        Tell<TakesDrag>(finger.Dragged, [&](TakesDrag& taker) { taker.OnPress(event); });
        return;
    }

    if (finger.Dragged && finger.Now.Now != Phase::None) {
        // Measured from the press and not from the last step, so slow movement adds up. With a
        // threshold of 10, exactly 10 pixels are no drag yet.
        if (!event.Dragging && Distance(event.Position, event.PressedAt) > DragThreshold) {
            if (event.Pressed != finger.Dragged) {
                // Pressed is emptied with the same statement, so the release later on does not
                // call OnUp a second time.
                Tell<TakesUp>(std::exchange(event.Pressed, nullptr), [&](TakesUp& taker) { taker.OnUp(event); });
                finger.Clicked = nullptr;
            }
            event.Dragging = true;
            Tell<TakesDrag>(finger.Dragged, [&](TakesDrag& taker) { taker.OnBeginDrag(event); });
        }
        if (event.Dragging && event.Delta != Vec2()) {
            Tell<TakesDrag>(finger.Dragged, [&](TakesDrag& taker) { taker.OnDrag(event); });
        }
    }

    if (finger.Now.Now != Phase::Ended) return;
    Tell<TakesUp>(event.Pressed, [&](TakesUp& taker) { taker.OnUp(event); });
    // A click needs the release over the same taker, though it may be over another child of it.
    if (finger.Clicked && finger.Clicked == Nearest<TakesClick>(hit)) {
        Tell<TakesClick>(finger.Clicked, [&](TakesClick& taker) { taker.OnClick(event); });
    }
    if (event.Dragging) Tell<TakesDrag>(finger.Dragged, [&](TakesDrag& taker) { taker.OnEndDrag(event); });
    event.Dragging = false;
    // Besides preparing the next press, this stops the finger from counting in IsMeantFor as one
    // that holds a control.
    event.Pressed = finger.Clicked = finger.Dragged = nullptr;
}
