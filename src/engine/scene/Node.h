#pragma once
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/Math.h"
#include "engine/scene/Component.h"

// The rectangle of a node that is laid out in its parent's: where its edges are tied to, and how far from there.
struct RectLayout {
    Vec2 AnchorMin{0.5f, 0.5f}, AnchorMax{0.5f, 0.5f};  // as parts of the parent's rectangle, from its lower left
    Vec2 Pivot{0.5f, 0.5f};
    Vec2 Position;             // of the pivot, from the anchors
    Vec2 SizeDelta{100, 100};  // beyond what the anchors span

    bool operator==(const RectLayout&) const = default;
};

// An object of a scene: a name, a place, children, and components that make it do or show something.
//
// A node is built quietly (Make, then children and components) and comes to life when it gets a parent that lives:
// then its components are created and enabled, parents first, inside that call. Destruction waits for the end of the
// frame's updates; until then the node still counts as a child, but look-ups of components and layout skip it.
class Node final : public Object {
public:
    // --- Making -----------------------------------------------------------------------------------------------------
    static std::unique_ptr<Node> Make(std::string name, bool withRect = false);  // not in any scene yet
    ~Node() override;

    Node& AddChild(std::string name);          // has a rectangle if this one has
    Node& Adopt(std::unique_ptr<Node> child);  // keeps the child's local placement
    std::unique_ptr<Node> Copy() const;        // what is seen; its game components start fresh
    Node& CopyTo(Node& parent) const;          // copies under a parent with the same local placement

    // --- Names and order --------------------------------------------------------------------------------------------
    std::string Name, Tag;
    int Layer = 0;  // which cameras see it; of this node alone
    std::string Path() const;

    Ref<Node> Parent() const;
    size_t ChildCount() const { return _children.size(); }
    Node& Child(size_t index) const { return *_children.at(index); }
    std::vector<Ref<Node>> Children() const;  // a snapshot, safe while children come and go
    size_t Index() const;
    void SetIndex(size_t index);
    void SetFirst() { SetIndex(0); }
    void SetLast() { SetIndex(SIZE_MAX); }
    void SetParent(Node& parent, bool keepWorldPlace = true);
    bool IsBelow(const Node& other) const;  // or is it itself
    uint32_t Order() const;                 // among all living nodes, parents first: for what is drawn or hit so

    // "A/B/C" from the direct children on, the first match in order, hidden ones too; "" is this node.
    Ref<Node> Find(std::string_view path) const;
    Ref<Node> FindDeep(std::string_view name) const;  // the first below with that name, a node before its siblings

    // --- Components -------------------------------------------------------------------------------------------------
    template <class T, class... A>
    T& Add(A&&... arguments) {
        auto component = std::make_unique<T>(std::forward<A>(arguments)...);
        T& added = *component;
        if constexpr (std::is_default_constructible_v<T>) {
            component->_makeAnother = [] { return std::unique_ptr<Component>(std::make_unique<T>()); };
        }
        AddComponent(std::move(component));
        return added;
    }
    void AddComponent(std::unique_ptr<Component> component);

    template <class T>
    Ref<T> Get() const {
        for (auto& component : _components) {
            if (component->_dying) continue;
            if (auto* found = dynamic_cast<T*>(component.get())) return found;
        }
        return nullptr;
    }
    template <class T>
    T& GetOrAdd() {
        auto found = Get<T>();
        return found ? *found : Add<T>();
    }
    template <class T>
    Ref<T> Get(std::string_view path) const {
        auto node = Find(path);
        return node ? node->Get<T>() : nullptr;
    }
    template <class T>
    Ref<T> GetAbove() const {  // the nearest at or above this node
        for (const Node* node = this; node; node = node->_parent) {
            if (auto found = node->Get<T>()) return found;
        }
        return nullptr;
    }
    template <class T>
    std::vector<Ref<T>> GetAll(bool hiddenToo = true) const {  // at and below this node, in order
        std::vector<Ref<T>> found;
        Visit([&](Node& node) {
            if (!hiddenToo && !node.IsActive()) return false;
            for (auto& component : node._components) {
                auto* match = component->_dying ? nullptr : dynamic_cast<T*>(component.get());
                if (match) found.push_back(match);
            }
            return true;
        });
        return found;
    }
    const std::vector<std::unique_ptr<Component>>& Components() const { return _components; }

    // Calls visit(node) for this node and all below, in order; where it answers false, it goes no deeper.
    template <class F>
    void Visit(F&& visit) const {
        if (!visit(const_cast<Node&>(*this))) return;
        for (size_t i = 0; i < _children.size(); ++i) _children[i]->Visit(visit);
    }

    // --- Life -------------------------------------------------------------------------------------------------------
    bool IsActive() const { return _active; }  // it and all above it are switched on, in a living scene
    bool IsOn() const { return _on; }          // its own switch
    void SetActive(bool on);
    void Destroy();
    void DestroyNow();
    bool IsDying() const { return _dying; }
    void DestroyChildren();
    void SurviveSceneChange();  // moves it to the roots that stay

    RoutineHandle StartRoutine(Routine routine) { return Routines::Start(std::move(routine), this); }

    // --- Place ------------------------------------------------------------------------------------------------------
    Vec3 LocalPosition() const;
    void SetLocalPosition(Vec3 position);
    const Quat& LocalTurn() const { return _turn; }
    void SetLocalTurn(const Quat& turn);
    float Angle() const { return _turn.ToEuler().Z; }  // about the view's axis, in degrees, to the left
    void SetAngle(float degrees) { SetLocalTurn(Quat::Euler({0, 0, degrees})); }
    Vec3 LocalScale() const { return _scale; }
    void SetLocalScale(Vec3 scale);
    void SetLocalScale(float scale) { SetLocalScale(Vec3(scale, scale, scale)); }

    Vec3 Position() const { return Placement().Origin; }
    void SetPosition(Vec3 position);
    Quat Turn() const;
    void SetTurn(const Quat& turn);
    Vec3 WorldScale() const;
    const Affine& Placement() const;              // from here to the world
    Affine PlacementIn(const Node& outer) const;  // from here to a node above, even while that has no size in the world
    Vec3 ToWorld(Vec3 local) const { return Placement().Point(local); }
    Vec3 ToLocal(Vec3 world) const { return Placement().Inverse().Point(world); }

    // --- Rectangle --------------------------------------------------------------------------------------------------
    // One unit of the world is 100 of a canvas. A node without a rectangle answers a size of 0.
    bool HasRect() const { return _rect != nullptr; }
    void MakeRect();
    const RectLayout& Layout() const;
    void SetLayout(const RectLayout& layout);
    Rect Area() const;  // about the pivot, in local units
    Vec2 Size() const { return Area().Size(); }
    void SetSize(Vec2 size);  // with the anchors as they are
    Vec2 AnchoredPosition() const { return Layout().Position; }
    void SetAnchoredPosition(Vec2 position);
    void SetAnchors(Vec2 min, Vec2 max);  // keeps position and size delta
    void SetPivot(Vec2 pivot);
    void Fill(float left = 0, float bottom = 0, float right = 0, float top = 0);  // ties it to the parent's edges
    enum class Edge { Left, Right, Top, Bottom };
    void TieToEdge(Edge edge, float inset, float size);

    // What this node shows, holds or measures has changed: layouts at and above it are solved before the next drawing.
    void MarkLayout();
    bool LayoutMarked() const { return _layoutMarked; }
    void ClearLayoutMark() { _layoutMarked = false; }

    // Grows whenever any node or component comes, goes, is switched or changes its place in the order.
    static uint64_t Changes() { return s_changes; }

private:
    friend class World;
    friend class Component;
    friend class Routines;
    struct RectData {
        RectLayout Layout;
        Vec2 Size;
        Vec2 Local;  // of the pivot in the parent
        bool Known = false;
    };

    explicit Node(std::string name) : Name(std::move(name)) {}
    std::unique_ptr<Node> Release();  // out of its parent, still alive
    void Insert(std::unique_ptr<Node> child);
    void Refresh();  // brings it and all below to the state that switches ask for
    void End();      // the last hooks of this and all below
    void Moved();    // world place unknown from here down
    void RectChanged();
    void MembersChanged();
    const RectData& Solved() const;
    void Count(uint32_t& order);
    std::unique_ptr<Node> CopyBare(struct Twins& twins) const;

    Node* _parent = nullptr;
    std::vector<std::unique_ptr<Node>> _children;
    std::vector<std::unique_ptr<Component>> _components;
    mutable std::unique_ptr<RectData> _rect;
    Vec3 _position;
    Quat _turn;
    Vec3 _scale{1, 1, 1};
    mutable Affine _world;
    mutable bool _worldKnown = false;
    uint32_t _order = 0;
    bool _on = true, _active = false, _dying = false, _ending = false, _isSceneRoot = false, _hasRoutines = false;
    bool _layoutMarked = true;  // whenever a node's is set, so is that of its parent, unless the node is hidden
    static inline uint64_t s_changes = 0;
};

template <class T>
Ref<T> Component::GetComponent() const {
    return Host().Get<T>();
}
