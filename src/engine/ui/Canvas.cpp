/*
 * Sizes root canvases to their view, turns points between screen, world and node units, and paints
 * the runs that DrawList has gathered. Fit settles size, scale and place on the node itself, and
 * the conversions read them back from there, so they are right only once a canvas has been fitted.
 * Painting goes run by run: masks are cut first, then place, tint and grey are set for each
 * graphic that can be seen.
 */
#include "engine/ui/Canvas.h"

#include "engine/core/Log.h"
#include "engine/draw/Painter.h"
#include "engine/draw/Screen.h"
#include "engine/scene/Clock.h"
#include "engine/ui/DrawList.h"

static constexpr float UnitsPerWorld = 100;

void Canvas::OnEnable() {
    _shownIn = Clock::Instance().Frame();
    DrawList::Instance().Join(*this);
    Fit();
}

void Canvas::OnDisable() { DrawList::Instance().Leave(*this); }

void Canvas::CopyLook(const Component& original) {
    auto& from = static_cast<const Canvas&>(original);
    View = Twin(from.View);
    InWorld = from.InWorld;
    OwnSorting = from.OwnSorting;
    SortingLayer = from.SortingLayer;
    _order = from._order;
}

bool Canvas::IsRoot() const { return DrawList::IsRoot(*this); }

// Climbs to the very top without stopping at the first canvas found, so the outermost one wins;
// with none above, it is this one.
Canvas& Canvas::RootCanvas() const {
    Canvas* root = const_cast<Canvas*>(this);
    for (auto above = Host().Parent(); above; above = above->Parent()) {
        if (auto canvas = above->Get<Canvas>()) root = canvas.Get();
    }
    return *root;
}

// It was first drawn at the end of that frame, and what comes in during the next one was begun before.
bool Canvas::IsUnseen() const { return Clock::Instance().Frame() - _shownIn < 2; }

// --- Size -----------------------------------------------------------------------------------------------------------

float CanvasScaler::FactorFor(Vec2 screen, float match) const {
    // Mixing the logarithms gives a geometric mean: at twice the reference width, the same height
    // and a match of 0.5, they are 1 and 0, and the factor is 2 to the power of 0.5, about 1.41.
    return std::exp2(Lerp(std::log2(screen.X / Reference.X), std::log2(screen.Y / Reference.Y), match));
}

void CanvasScaler::Apply() {
    if (auto canvas = GetComponent<Canvas>()) canvas->Fit();
}

void CanvasScaler::CopyLook(const Component& original) {
    auto& from = static_cast<const CanvasScaler&>(original);
    Reference = from.Reference;
    Match = from.Match;
}

static Vec2 ViewSize(const Canvas& root) { return root.View ? root.View->ViewSize() : Screen::Instance().Size(); }

static Vec2 Middle(const Node& node) { return node.ToWorld(node.Area().Center()).Flat(); }

void Canvas::Fit() {
    if (InWorld || !IsRoot()) return;
    auto scaler = GetComponent<CanvasScaler>();
    Vec2 view = ViewSize(*this);
    // A view of 2668 by 1500 with a factor of 2 makes a canvas of 1334 by 750 units; without an
    // enabled scaler, one unit is one pixel.
    Vec2 size = view / (scaler && scaler->Enabled() ? scaler->FactorFor(view) : 1);
    Host().SetSize(size);

    float scale = 1 / UnitsPerWorld;
    if (View) {
        auto& roots = DrawList::Instance().Roots();
        // Canvases in the world keep their own size, so they have no say in how much the camera
        // shows.
        auto shares = [&](Canvas* other) { return other->View == View && !other->InWorld; };
        auto first = std::ranges::find_if(roots, shares);
        if (first == roots.end() || *first == this) {
            // 750 units make a half height of 3.75. A later canvas of 1500 units then gets a scale
            // of 7.5 / 1500 = 0.005 instead of 0.01, and fills the same view.
            View->HalfHeight = size.Y / UnitsPerWorld / 2;
        } else {
            scale = View->HalfHeight * 2 / size.Y;
        }
    }
    // The small tolerances here and below keep rounding errors from moving a canvas that already
    // fits, as this runs each frame.
    if (std::abs(Host().LocalScale().X - scale) > 1e-7f) Host().SetLocalScale(scale);
    if (!View) return;
    // Measured from the middle of the rectangle, not from the node's own position, so the pivot
    // may lie anywhere.
    Vec2 away = View->Host().Position().Flat() - Middle(Host());
    if (away.Length() > 1e-5f) Host().SetPosition(Host().Position() + Vec3(away));
}

void Canvas::FitAll() {
    DrawList& list = DrawList::Instance();
    // Roots() is asked anew at each step, since a fit may change nodes and so have the list
    // collected again, which would break iterators into it.
    for (size_t i = 0; i < list.Roots().size(); ++i) list.Roots()[i]->Fit();
}

// --- Points ---------------------------------------------------------------------------------------------------------

// From the world to pixels from the top left.
static Affine ToScreen(const Canvas& root) {
    if (root.View) return root.View->ToScreen();
    Vec2 screen = ViewSize(root), middle = Middle(root.Host());
    // Pixels per world unit: a screen 1500 high over a canvas of 750 units at scale 0.01 gives
    // 200. The negative Y axis below turns the world's upward direction into the screen's downward
    // one.
    float scale = screen.Y / (root.Host().Size().Y * root.Host().WorldScale().Y);
    return {
        {scale, 0, 0}, {0, -scale, 0}, {0, 0, 1}, {screen.X / 2 - middle.X * scale, screen.Y / 2 + middle.Y * scale}};
}

float Canvas::ScaleFactor() const {
    Canvas& root = RootCanvas();
    // With 200 pixels to a world unit and a world scale of 0.01, one canvas unit covers 2 pixels.
    return ToScreen(root).AxisX.X * root.Host().WorldScale().X;
}

Vec2 Canvas::ScreenToWorld(Vec2 screen) const {
    Canvas& root = RootCanvas();
    // Public points count from the lower left but ToScreen from the top left, so Y is turned over
    // first: 100 on a screen 1500 high becomes 1400.
    return FlatLocal(ToScreen(root), {screen.X, ViewSize(root).Y - screen.Y});
}

Vec2 Canvas::WorldToScreen(Vec2 world) const {
    Canvas& root = RootCanvas();
    Vec2 place = ToScreen(root).Point(world).Flat();
    return {place.X, ViewSize(root).Y - place.Y};
}

Vec2 Canvas::ScreenToLocal(const Node& node, Vec2 screen) const {
    return FlatLocal(node.Placement(), ScreenToWorld(screen));
}

Vec2 Canvas::LocalToScreen(const Node& node, Vec2 local) const { return WorldToScreen(node.ToWorld(local).Flat()); }

// --- Drawing --------------------------------------------------------------------------------------------------------

// Cuts to the masks that hold for the next graphic, keeping those that it shares with the one before.
class Cutter {
public:
    Cutter(const DrawList& list, const Affine& toScreen, Painter& painter)
        : _list(list), _toScreen(toScreen), _painter(painter) {}
    // Takes off all masks that are left, so the painter's clips are balanced when a run ends.
    ~Cutter() { Cut(-1); }

    void Cut(int clip) {
        if (clip == _now) return;
        int shared = clip;
        auto depth = [&](int c) { return c < 0 ? 0 : _list.Clips()[size_t(c)].Depth; };
        // Climbs from the deeper side until both meet, at a common mask or at -1 for none. From B
        // to C, both within A: B is popped, shared rises from C to A, and then only C is pushed.
        while (_now != shared) {
            if (depth(_now) >= depth(shared)) {
                _painter.PopClip();
                _now = _list.Clips()[size_t(_now)].Outer;
            } else {
                shared = _list.Clips()[size_t(shared)].Outer;
            }
        }
        Push(clip, shared);
        _now = clip;
    }

private:
    void Push(int clip, int upTo) {
        if (clip == upTo) return;
        const DrawList::Clip& mask = _list.Clips()[size_t(clip)];
        // The outer mask goes first, so that pops, which take the last one, go from the inside
        // out.
        Push(mask.Outer, upTo);
        Rect area = mask.Where->Area();
        Vec2 corners[] = {area.Min(), {area.Right(), area.Y}, area.Max(), {area.X, area.Top()}};
        _painter.SetPlace(_toScreen * _list.PlaceOf(*mask.Where, mask.Scope));
        _painter.PushClip(corners);
    }

    const DrawList& _list;
    const Affine& _toScreen;
    Painter& _painter;
    int _now = -1;
};

static void PaintRun(const DrawList& list, const DrawList::Run& run, const Affine& toScreen, Painter& painter) {
    Cutter cutter(list, toScreen, painter);
    for (int i = run.From; i < run.To; ++i) {
        const DrawList::Item& item = list.Items()[size_t(i)];
        const DrawList::Scope* scope = item.Scope < 0 ? nullptr : &list.Scopes()[size_t(item.Scope)];
        float alpha = scope ? scope->Alpha : 1;
        // Skipped before the cut, so a graphic that does not show costs no change of masks.
        if (alpha * item.What->Tint.A <= 0 || (item.Shape && !item.Shape->ShowsGraphic)) continue;
        cutter.Cut(item.Clip);
        // Comes after the cut, because pushing a mask sets the painter's place to that of the
        // mask.
        painter.SetPlace(toScreen * list.PlaceOf(item.What->Host(), item.Scope));
        painter.SetTint({1, 1, 1, alpha});
        painter.SetGrey(item.What->Grey || (scope && scope->Grey));
        Guarded("drawing", [&] { item.What->Paint(painter); });
    }
}

void PaintCanvases(const Camera* camera, Painter& painter, const Delegate<void(int, int)>& before) {
    DrawList& list = DrawList::Instance();
    // Sorts the runs and reads alpha, grey and shrinking anew; the loop relies on all of these.
    list.Refresh();
    for (const DrawList::Run& run : list.Runs()) {
        if (run.Root->View.Get() != camera || !run.IsSeen()) continue;
        if (before) before(run.Sorts->SortingLayer, run.Sorts->Order());
        PaintRun(list, run, ToScreen(*run.Root), painter);
    }
    // Leaves the painter without the last graphic's tint and grey for whatever is drawn next.
    painter.SetTint({});
    painter.SetGrey(false);
}
