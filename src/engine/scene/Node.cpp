/*
 * Keeps a tree of nodes in step with its switches, places and rectangles. Insert only links a
 * child and drops its cached places; Refresh then carries activity down, components before
 * children, and runs hooks that may change the tree meanwhile. World placements and solved
 * rectangles are worked out when asked for and dropped from a changed node downward, while layout
 * marks travel upward. Destroy queues a node in the World, whereas DestroyNow switches it off,
 * ends it and releases it. Parents own their children, and _parent is a plain pointer back.
 */
#include "engine/scene/Node.h"

#include <algorithm>

#include "engine/core/Log.h"
#include "engine/scene/World.h"

// --- Making ---------------------------------------------------------------------------------------------------------

std::unique_ptr<Node> Node::Make(std::string name, bool withRect) {
    std::unique_ptr<Node> node(new Node(std::move(name)));
    if (withRect) node->MakeRect();
    return node;
}

Node::~Node() = default;

Node& Node::AddChild(std::string name) { return Adopt(Make(std::move(name), HasRect())); }

Node& Node::Adopt(std::unique_ptr<Node> child) {
    Node& adopted = *child;
    Insert(std::move(child));
    // Hooks run only from here on, when the child is already linked, so they can look up parents
    // and siblings.
    adopted.Refresh();
    return adopted;
}

// What is being copied: each node and component with its copy.
struct Twins {
    std::vector<std::pair<const Node*, Node*>> Nodes;
    std::vector<std::pair<const Component*, Component*>> Components;
};
static const Twins* s_twins = nullptr;

std::unique_ptr<Node> Node::Copy() const {
    Twins twins;
    auto copy = CopyBare(twins);
    // CopyLook may itself copy another tree. Putting the outer table back afterwards lets the rest
    // of this copy find its own twins again.
    const Twins* outer = std::exchange(s_twins, &twins);
    // Looks are copied in a second pass, because a component may refer to a node that comes later
    // in the tree and has no twin until CopyBare is through.
    for (auto& [original, twin] : twins.Components) {
        Guarded("copying a look", [&, from = original, to = twin] { to->CopyLook(*from); });
    }
    s_twins = outer;
    return copy;
}

std::unique_ptr<Node> Node::CopyBare(Twins& twins) const {
    auto copy = Make(Name);
    twins.Nodes.emplace_back(this, copy.get());
    copy->Tag = Tag;
    copy->Layer = Layer;
    copy->_on = _on;
    copy->_position = _position;
    copy->_turn = _turn;
    copy->_scale = _scale;
    if (_rect) {
        copy->MakeRect();
        copy->_rect->Layout = _rect->Layout;
    }
    for (auto& component : _components) {
        // Without _makeAnother there is no way to build a second one, as with a type that has no
        // default constructor; the copy then goes without that component.
        if (component->_dying || !component->_makeAnother) continue;
        auto another = component->_makeAnother();
        another->_makeAnother = component->_makeAnother;
        another->_enabled = component->_enabled;
        twins.Components.emplace_back(component.get(), another.get());
        // No hook runs here: the copy has no parent yet, so it is not active and the component's
        // Refresh finds nothing to do.
        copy->AddComponent(std::move(another));
    }
    for (auto& child : _children) {
        if (!child->_dying) copy->Insert(child->CopyBare(twins));
    }
    return copy;
}

Object* Component::FindTwin(Object* original) {
    for (auto& [node, twin] : s_twins->Nodes) {
        if (node == original) return twin;
    }
    for (auto& [component, twin] : s_twins->Components) {
        if (component == original) return twin;
    }
    // Whatever lies outside the copied tree has no twin and is shared with the original.
    return original;
}

Node& Node::CopyTo(Node& parent) const { return parent.Adopt(Copy()); }

// --- Names and order ------------------------------------------------------------------------------------------------

std::string Node::Path() const {
    auto above = Parent();
    return above ? above->Path() + "/" + Name : Name;
}

Ref<Node> Node::Parent() const { return _parent && !_parent->_isSceneRoot ? _parent : nullptr; }

std::vector<Ref<Node>> Node::Children() const {
    std::vector<Ref<Node>> children;
    children.reserve(_children.size());
    for (auto& child : _children) children.push_back(child.get());
    return children;
}

size_t Node::Index() const {
    if (!_parent) return 0;
    auto& siblings = _parent->_children;
    return size_t(std::ranges::find(siblings, this, &std::unique_ptr<Node>::get) - siblings.begin());
}

void Node::SetIndex(size_t index) {
    if (!_parent) return;
    auto& siblings = _parent->_children;
    auto from = siblings.begin() + ptrdiff_t(Index());
    auto to = siblings.begin() + ptrdiff_t(std::min(index, siblings.size() - 1));
    // Rotating only the span between both places keeps the order of all others. With A B C D,
    // moving A to index 2 gives B C A D; moving D to index 1 gives A D B C.
    if (from < to) {
        std::rotate(from, from + 1, to + 1);
    } else {
        std::rotate(to, from, from + 1);
    }
    _parent->MembersChanged();
}

void Node::SetParent(Node& parent, bool keepWorldPlace) {
    // Moving a node below itself would close a ring that no walk up the parents could leave. A
    // node without a parent is not moved either, as no sibling list holds it to be released from.
    if (&parent == _parent || parent.IsBelow(*this) || !_parent) return;
    // Read before the release, since these values depend on the old parent.
    Vec3 position = Position(), scale = WorldScale();
    Quat turn = Turn();
    parent.Insert(Release());
    if (keepWorldPlace) {
        SetPosition(position);
        SetTurn(turn);
        Vec3 outer = parent.WorldScale();
        // The local scale is the world scale divided by the new parent's: 2 under a parent of 0.5
        // becomes 4. A parent scale of 0 cannot be divided by, so the world value is then taken as
        // it is.
        auto part = [](float whole, float by) { return by != 0 ? whole / by : whole; };
        SetLocalScale(Vec3(part(scale.X, outer.X), part(scale.Y, outer.Y), part(scale.Z, outer.Z)));
    }
    // Hooks run only if the new parent's activity differs from the old one's; between two active
    // parents the node stays enabled throughout.
    Refresh();
}

bool Node::IsBelow(const Node& other) const {
    for (const Node* node = this; node; node = node->_parent) {
        if (node == &other) return true;
    }
    return false;
}

uint32_t Node::Order() const {
    static uint64_t counted = 0;
    // Numbering is done anew only if s_changes has grown since the last count, so many calls
    // between two changes cost one walk. Nodes outside both roots keep the number they had.
    if (std::exchange(counted, s_changes) != s_changes) {
        uint32_t order = 0;
        World::Instance().SceneRoot().Count(order);
        World::Instance().StayingRoot().Count(order);
    }
    return _order;
}

void Node::Count(uint32_t& order) {
    _order = ++order;
    for (auto& child : _children) child->Count(order);
}

Ref<Node> Node::Find(std::string_view path) const {
    const Node* node = this;
    while (node && !path.empty()) {
        size_t slash = path.find('/');
        std::string_view name = path.substr(0, slash);
        // Cuts off the name and its slash: "A/B" leaves "B", and a last name without a slash
        // leaves an empty path, which ends the loop.
        path.remove_prefix(slash == path.npos ? path.size() : slash + 1);
        if (name.empty()) continue;  // doubled slashes count once
        auto found =
            std::ranges::find(node->_children, name, [](auto& child) { return std::string_view(child->Name); });
        node = found == node->_children.end() ? nullptr : found->get();
    }
    return const_cast<Node*>(node);
}

Ref<Node> Node::FindDeep(std::string_view name) const {
    for (auto& child : _children) {
        if (child->Name == name) return child.get();
        if (auto found = child->FindDeep(name)) return found;
    }
    return nullptr;
}

// --- Components -----------------------------------------------------------------------------------------------------

void Node::AddComponent(std::unique_ptr<Component> component) {
    Component& added = *component;
    added._host = this;
    // In the list before its hooks run, so that OnCreate already finds it through Get.
    _components.push_back(std::move(component));
    MembersChanged();
    added.Refresh();
}

// --- Life -----------------------------------------------------------------------------------------------------------

void Node::SetActive(bool on) {
    if (_on != on && _parent) _parent->MarkLayout();
    _on = on;
    Refresh();
}

void Node::Refresh() {
    // A scene root needs only its own switch. Any other node without a parent is inactive, which
    // is what keeps a tree quiet while it is being built.
    bool active = _isSceneRoot ? _on : _on && _parent && _parent->_active;
    if (active == _active || _ending) return;
    _active = active;
    if (_parent) _parent->MembersChanged();
    // Goes by index because a hook may add components and so move the vector's storage. It stops
    // as soon as a hook has switched the node back.
    for (size_t i = 0; i < _components.size() && _active == active; ++i) _components[i]->Refresh();
    if (_active != active) return;  // a hook has switched it back, which did all the rest
    for (size_t i = 0; i < _children.size();) {
        Node* child = _children[i].get();
        child->Refresh();
        // Starting over at 0 is cheap: children already brought up to date return from Refresh at
        // once, and no child is missed when the list shifts.
        i = i < _children.size() && _children[i].get() == child ? i + 1 : 0;  // its hooks have moved its siblings
    }
    if (!_active && std::exchange(_hasRoutines, false)) Routines::StopAll(*this);
}

void Node::Destroy() {
    if (_dying || !ObjectLife().Goes()) return;
    _dying = true;
    if (_parent) _parent->MarkLayout();
    World::Instance()._dyingNodes.push_back(this);
}

void Node::DestroyNow() {
    if (_ending || !ObjectLife().Goes()) return;
    // Switching off first runs the disabling hooks while the whole tree still stands; only then
    // does End run the destruction hooks.
    _on = false;
    Refresh();
    if (_ending) return;  // one of its own hooks has already done it
    End();
    // Ownership passes to the World, so the node outlives this call even if one of its own hooks
    // made it. A node without a parent stays with whoever holds it.
    if (_parent) World::Instance()._ended.push_back(Release());
}

void Node::DestroyChildren() {
    for (auto& child : Children()) child->Destroy();
}

void Node::End() {
    // From here on Refresh and DestroyNow return at once, so a destruction hook can neither revive
    // this node nor end it twice.
    _ending = true;
    for (size_t i = 0; i < _components.size(); ++i) _components[i]->End();
    for (size_t i = 0; i < _children.size(); ++i) _children[i]->End();
    EndLife();
}

void Node::SurviveSceneChange() { SetParent(World::Instance().StayingRoot()); }

// Needs a parent. It runs no hooks and leaves _active as it was, so the caller must insert the
// node elsewhere and refresh it, or have ended it before.
std::unique_ptr<Node> Node::Release() {
    auto& siblings = _parent->_children;
    auto place = siblings.begin() + ptrdiff_t(Index());
    std::unique_ptr<Node> released = std::move(*place);
    siblings.erase(place);
    std::exchange(_parent, nullptr)->MembersChanged();
    return released;
}

void Node::Insert(std::unique_ptr<Node> child) {
    child->_parent = this;
    child->RectChanged();
    child->Moved();
    _children.push_back(std::move(child));
    MembersChanged();
}

// --- Place ----------------------------------------------------------------------------------------------------------

void Node::Moved() {
    // Placement makes the parent's place known before the child's, so below a node whose place is
    // unknown there is none known and the walk can stop.
    if (!_worldKnown) return;
    _worldKnown = false;
    for (auto& child : _children) child->Moved();
}

Vec3 Node::LocalPosition() const { return _rect ? Vec3(Solved().Local, _position.Z) : _position; }

void Node::SetLocalPosition(Vec3 position) {
    if (_rect) {
        // The rectangle stays solved: moving from 50 to 60 adds 10 to the layout's position and to
        // the solved place alike, while the size and the children's rectangles don't depend on it.
        Vec2 shift = position.Flat() - Solved().Local;
        _rect->Layout.Position += shift;
        _rect->Local += shift;
    }
    _position = position;
    Moved();
}

void Node::SetLocalTurn(const Quat& turn) {
    // Four zeros describe no rotation and would spoil every placement below, so a default one
    // takes their place.
    _turn = turn.X == 0 && turn.Y == 0 && turn.Z == 0 && turn.W == 0 ? Quat() : turn;
    Moved();
}

void Node::SetLocalScale(Vec3 scale) {
    _scale = scale;
    Moved();
}

const Affine& Node::Placement() const {
    if (!_worldKnown) {
        Affine own = Affine::Make(LocalPosition(), _turn, _scale);
        _world = _parent ? _parent->Placement() * own : own;
        _worldKnown = true;
    }
    return _world;
}

Affine Node::PlacementIn(const Node& outer) const {
    // Outside of outer the way leads through the world and needs an inverse. Below it, the loop
    // multiplies the local steps from this node upward, which also works where outer is scaled to
    // 0.
    if (!IsBelow(outer)) return outer.Placement().Inverse() * Placement();
    Affine place;
    for (const Node* node = this; node != &outer; node = node->_parent) {
        place = Affine::Make(node->LocalPosition(), node->_turn, node->_scale) * place;
    }
    return place;
}

void Node::SetPosition(Vec3 position) { SetLocalPosition(_parent ? _parent->ToLocal(position) : position); }

Quat Node::Turn() const { return _parent ? _parent->Turn() * _turn : _turn; }
// World turn is the parent's times the local one, so the parent's inverse on the left gives back
// the local part.
void Node::SetTurn(const Quat& turn) { SetLocalTurn(_parent ? _parent->Turn().Inverse() * turn : turn); }
Vec3 Node::WorldScale() const { return _parent ? _parent->WorldScale() * _scale : _scale; }

// --- Rectangle ------------------------------------------------------------------------------------------------------

void Node::MakeRect() {
    if (_rect) return;
    _rect = std::make_unique<RectData>();
    _rect->Layout.Position = _position.Flat();
    Moved();
}

const Node::RectData& Node::Solved() const {
    if (!_rect->Known) {
        const RectLayout& layout = _rect->Layout;
        Rect outer = _parent ? _parent->Area() : Rect();
        // Under a parent 200 wide with its pivot at 0.5, anchors 0 and 1 lie at -100 and 100. A
        // SizeDelta of -20 then makes the width 180, and a pivot of 0.5 puts the local place at 0
        // plus Position.
        Vec2 min = outer.Min() + outer.Size() * layout.AnchorMin, max = outer.Min() + outer.Size() * layout.AnchorMax;
        _rect->Size = max - min + layout.SizeDelta;
        _rect->Local = min + (max - min) * layout.Pivot + layout.Position;
        _rect->Known = true;
    }
    return *_rect;
}

void Node::MembersChanged() {
    ++s_changes;
    MarkLayout();
}

void Node::MarkLayout() {
    for (Node* node = this; node && !node->_layoutMarked; node = node->_parent) node->_layoutMarked = true;
}

void Node::RectChanged() {
    MarkLayout();
    // A node without a rectangle offers its children an empty one wherever it stands, so nothing
    // below it needs solving again.
    if (!_rect || !_rect->Known) return;
    _rect->Known = false;
    Moved();
    for (auto& child : _children) child->RectChanged();
}

const RectLayout& Node::Layout() const {
    // The empty braces override the member defaults; otherwise a node without a rectangle would
    // seem to be 100 by 100.
    static const RectLayout none{{}, {}, {}, {}, {}};
    return _rect ? _rect->Layout : none;
}

void Node::SetLayout(const RectLayout& layout) {
    MakeRect();
    if (_rect->Layout == layout) return;
    _rect->Layout = layout;
    RectChanged();
}

Rect Node::Area() const {
    if (!_rect) return {};
    Vec2 size = Solved().Size, pivot = _rect->Layout.Pivot;
    return {-size.X * pivot.X, -size.Y * pivot.Y, size.X, size.Y};
}

void Node::SetSize(Vec2 size) {
    MakeRect();
    // Size is the anchors' span plus SizeDelta, so the difference can be added as it is: from 180
    // to 150 turns a delta of -20 into -50, whatever the span.
    Vec2 change = size - Solved().Size;
    if (change == Vec2()) return;
    _rect->Layout.SizeDelta += change;
    RectChanged();
}

void Node::SetAnchoredPosition(Vec2 position) {
    MakeRect();
    SetLocalPosition(LocalPosition() + (position - _rect->Layout.Position));
}

void Node::SetAnchors(Vec2 min, Vec2 max) {
    RectLayout layout = Layout();
    layout.AnchorMin = min;
    layout.AnchorMax = max;
    SetLayout(layout);
}

void Node::SetPivot(Vec2 pivot) {
    RectLayout layout = Layout();
    layout.Pivot = pivot;
    SetLayout(layout);
}

void Node::Fill(float left, float bottom, float right, float top) {
    RectLayout layout = Layout();
    layout.AnchorMin = {0, 0};
    layout.AnchorMax = {1, 1};
    layout.SizeDelta = {-left - right, -bottom - top};
    // The pivot moves by the insets weighted with its place. With left 10, right 30 and pivot 0.5,
    // the width shrinks by 40 and the position is 5 - 15 = -10; in a parent 200 wide that covers
    // 10 to 170.
    layout.Position = Vec2(left, bottom) * (Vec2(1, 1) - layout.Pivot) - Vec2(right, top) * layout.Pivot;
    SetLayout(layout);
}

void Node::TieToEdge(Edge edge, float inset, float size) {
    RectLayout layout = Layout();
    bool across = edge == Edge::Left || edge == Edge::Right;
    bool far = edge == Edge::Right || edge == Edge::Top;
    auto axis = [&](Vec2& v) -> float& { return across ? v.X : v.Y; };
    axis(layout.AnchorMin) = axis(layout.AnchorMax) = far ? 1 : 0;
    axis(layout.SizeDelta) = size;
    float pivot = axis(layout.Pivot);
    // Measured from the edge inward to the pivot. At the right edge with inset 10, size 40 and
    // pivot 0.5 it is -10 - 20 = -30, so the rectangle reaches from -50 to -10. The other axis is
    // left alone.
    axis(layout.Position) = far ? -inset - size * (1 - pivot) : inset + size * pivot;
    SetLayout(layout);
}
