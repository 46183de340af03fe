/*
 * Ties Box2D bodies to the nodes of a scene. In each fixed step a PhysicsSpace carries nodes that
 * were moved into the world, steps it, writes the places of moving bodies back to their nodes and
 * then calls Touched. A Body looks for its space in OnCreate and shares that space's Simulation;
 * without a space its _body stays null, which the public methods allow for. The last part fills in
 * a Body from template attributes, before it comes to life.
 */
#include "engine/physics/Physics.h"

#include <box2d/box2d.h>

#include <map>
#include <set>

#include "engine/content/Template.h"
#include "engine/core/Log.h"
#include "engine/scene/Clock.h"

namespace {

b2Vec2 ToBox(Vec2 point) { return {point.X, point.Y}; }
// Relies on the pointer that OnCreate stores. The wall of a pinned body has none, but it has no
// fixtures either, so it is never asked for.
Body* OwnerOf(b2Fixture* fixture) { return reinterpret_cast<Body*>(fixture->GetBody()->GetUserData().pointer); }

using BodyPair = std::pair<const Body*, const Body*>;
// Puts the two in a fixed order, so that (a, b) and (b, a) are one key. std::less orders even
// unrelated pointers.
BodyPair PairOf(const Body* a, const Body* b) { return std::minmax(a, b, std::less()); }
BodyPair PairOf(b2Contact* contact) { return PairOf(OwnerOf(contact->GetFixtureA()), OwnerOf(contact->GetFixtureB())); }

}  // namespace

// The library's world, and what it doesn't keep: who ignores whom, and who touches whom as a whole.
struct Simulation : b2ContactFilter, b2ContactListener {
    static constexpr float Gravity = -9.81f;

    Simulation() {
        // The world keeps these pointers, so a Simulation must not be moved or copied.
        World.SetContactFilter(this);
        World.SetContactListener(this);
    }
    // A refused pair makes no contact at all, so ghosts and ignored bodies don't cause Touched
    // either.
    bool ShouldCollide(b2Fixture* a, b2Fixture* b) override {
        return !a->IsSensor() && !b->IsSensor() && !Ignored.contains(PairOf(OwnerOf(a), OwnerOf(b)));
    }
    void BeginContact(b2Contact* contact) override {
        // Bodies of several fixtures can touch at several places. A stroke that meets a box with
        // two of its bars counts 1, then 2, and only the first is noted.
        if (++Contacts[PairOf(contact)] > 1) return;
        NewTouches.emplace_back(OwnerOf(contact->GetFixtureA()), OwnerOf(contact->GetFixtureB()));
    }
    void EndContact(b2Contact* contact) override {
        // At zero the pair is forgotten, so that the next touch is told again. The library also
        // calls this when a touching fixture is destroyed.
        if (--Contacts[PairOf(contact)] <= 0) Contacts.erase(PairOf(contact));
    }

    // Asks fixture by fixture and stops at the first that holds. Ghosts are found too, as the
    // contact filter has no say here.
    template <class F>
    bool AnyFixture(uint32_t layers, F holds) const {
        for (const auto& [body, solid] : Bodies) {
            // With layers 4, only bit 2 is set: a node of layer 2 gives 4 >> 2 & 1 = 1 and is
            // looked at. The & 31 keeps the shift within the 32 bits.
            if (!(layers >> (body->Host().Layer & 31) & 1)) continue;
            for (const b2Fixture* fixture = solid->GetFixtureList(); fixture; fixture = fixture->GetNext()) {
                if (holds(*fixture)) return true;
            }
        }
        return false;
    }

    b2World World{{0, Gravity}};
    std::vector<std::pair<Body*, b2Body*>> Bodies;
    std::set<BodyPair> Ignored;
    std::map<BodyPair, int> Contacts;
    std::vector<std::pair<Ref<Body>, Ref<Body>>> NewTouches;
};

// --- The space ------------------------------------------------------------------------------------------------------

PhysicsSpace::PhysicsSpace() : _simulation(std::make_shared<Simulation>()) {}

bool PhysicsSpace::IsInside(Vec2 point, uint32_t layers) const {
    return _simulation->AnyFixture(layers, [=](const b2Fixture& fixture) { return fixture.TestPoint(ToBox(point)); });
}

bool PhysicsSpace::IsBlocked(Vec2 from, Vec2 to, uint32_t layers) const {
    // In this library a ray that begins inside a shape doesn't hit it, so the start needs a test
    // of its own.
    if (IsInside(from, layers)) return true;
    // The 1 lets the ray run just as far as the second point.
    b2RayCastInput ray{ToBox(from), ToBox(to), 1};
    b2RayCastOutput hit;
    return _simulation->AnyFixture(layers, [&](const b2Fixture& fixture) { return fixture.RayCast(&hit, ray, 0); });
}

void PhysicsSpace::OnFixedStep() {
    constexpr int VelocityRounds = 8, PositionRounds = 3;
    for (auto& [body, solid] : _simulation->Bodies) body->FollowNode();
    _simulation->World.Step(Clock::FixedStep, VelocityRounds, PositionRounds);
    for (auto& [body, solid] : _simulation->Bodies) body->MoveNode();
    // Comes after the loops over Bodies, since a handler may add or destroy bodies. That would
    // change the list under them, and the library forbids it during its step.
    TellTouches();
}

void PhysicsSpace::TellTouches() {
    for (auto& [a, b] : std::exchange(_simulation->NewTouches, {})) {
        if (a && b) a->Touched(*b);
        // Tested again because the first handler may have destroyed either body.
        if (a && b) b->Touched(*a);
    }
}

// --- A body ---------------------------------------------------------------------------------------------------------

void Body::OnCreate() {
    auto space = Host().GetAbove<PhysicsSpace>();
    if (!space) return;  // a part that is looked at by itself
    _simulation = space->_simulation;
    _placed = Host().Position().Flat();

    // The type stays at the library's default, static, so the body rests until WakeUp.
    b2BodyDef start;
    start.position = ToBox(_placed);
    start.angle = Upright ? 0 : Host().Turn().ToEuler().Z * ToRadians;
    start.fixedRotation = Upright;
    start.gravityScale = GravityScale;
    start.linearDamping = start.angularDamping = Drag;
    // OwnerOf reads this back, so the address must hold until OnDestroy.
    start.userData.pointer = reinterpret_cast<uintptr_t>(this);
    _body = _simulation->World.CreateBody(&start);
    _simulation->Bodies.emplace_back(this, _body);

    if (Radius > 0) AddDisc({}, Radius, Density);
    if (Box.X > 0 && Box.Y > 0) AddBox({}, Box, 0);
    if (Is == Kind::Pinned) Pin();
}

void Body::OnDestroy() {
    if (!_body) return;
    // Goes first: it ends the body's contacts, and EndContact still looks up the owners for their
    // pair.
    _simulation->World.DestroyBody(std::exchange(_body, nullptr));
    std::erase_if(_simulation->Bodies, [this](auto& known) { return known.first == this; });
    // A later body could get the same address and would otherwise inherit the pairs.
    std::erase_if(_simulation->Ignored, [this](BodyPair pair) { return pair.first == this || pair.second == this; });
}

static void AddShape(b2Body& solid, const b2Shape& shape, const Body& body, float density) {
    b2FixtureDef fixture;
    // The library makes its own copy, so the caller's shape may be a local.
    fixture.shape = &shape;
    fixture.density = density;
    fixture.friction = body.Friction;
    fixture.isSensor = body.Is == Body::Kind::Ghost;
    solid.CreateFixture(&fixture);
}

void Body::AddDisc(Vec2 center, float radius, float density) {
    b2CircleShape disc;
    disc.m_p = ToBox(center);
    disc.m_radius = radius;
    AddShape(*_body, disc, *this, density);
}

void Body::AddBox(Vec2 center, Vec2 size, float radians) {
    b2PolygonShape box;
    // The library wants half sizes: a box of 3 by 1 is given as 1.5 and 0.5.
    box.SetAsBox(size.X / 2, size.Y / 2, ToBox(center), radians);
    AddShape(*_body, box, *this, Density);
}

void Body::Pin() {
    // A static body without shapes, just to hold the other end of the joint. The anchor is the
    // body's place at this moment.
    b2BodyDef wall;
    b2RevoluteJointDef pin;
    pin.Initialize(_simulation->World.CreateBody(&wall), _body, _body->GetPosition());
    _simulation->World.CreateJoint(&pin);
}

void Body::Sleep() {
    if (_body) _body->SetType(b2_staticBody);
}

void Body::WakeUp() {
    // Fixed bodies and ghosts stay static for good.
    if (_body && (Is == Kind::Loose || Is == Kind::Pinned)) _body->SetType(b2_dynamicBody);
}

void Body::MoveTo(Vec2 point) {
    if (!_body) return;
    // The speed that covers the way in one step: 0.1 units in a step of 0.02 seconds would take 5
    // a second. Gravity and drag are off meanwhile, or it would miss the point; MoveNode puts them
    // back.
    _body->SetLinearVelocity(ToBox((point - Host().Position().Flat()) / Clock::FixedStep));
    _body->SetGravityScale(0);
    _body->SetLinearDamping(0);
    _isSteered = true;
}

void Body::Ignore(const Body& other) {
    if (!_body || &other == this) return;
    _simulation->Ignored.insert(PairOf(this, &other));
    // Has contacts that already exist go through ShouldCollide again; without it two bodies in
    // touch would go on pushing each other.
    for (b2Fixture* fixture = _body->GetFixtureList(); fixture; fixture = fixture->GetNext()) fixture->Refilter();
}

// The middle line of a stroke, without points too close to matter, and with no more than a step can bear.
static std::vector<Vec2> JointsOf(const std::vector<Vec2>& outline, float closest) {
    constexpr size_t MostJoints = 300;
    std::vector<Vec2> joints;
    // Pairs each point with the one opposite: of six points, 0 with 5, 1 with 4 and 2 with 3,
    // which makes three middles. An odd point in the middle is left out.
    for (size_t i = 0; i < outline.size() / 2; ++i) {
        Vec2 middle = Lerp(outline[i], outline[outline.size() - 1 - i], 0.5f);
        if (joints.empty() || Distance(joints.back(), middle) >= closest) joints.push_back(middle);
    }
    if (joints.size() <= MostJoints) return joints;
    std::vector<Vec2> fewer;
    // Spreads the picks evenly and keeps both ends: of 600 joints, i = 0 takes joint 0, i = 1
    // joint 2 and i = 299 joint 599.
    for (size_t i = 0; i < MostJoints; ++i) fewer.push_back(joints[i * (joints.size() - 1) / (MostJoints - 1)]);
    return fewer;
}

// Bars with round joints, rather than the outline's own quads, which twist at corners and may have no area.
void Body::SetStroke(std::vector<Vec2> outline) {
    constexpr float Thinnest = 0.05f;
    RemoveCollider();
    // Kept even without a body, so that Outline still answers.
    _outline = std::move(outline);
    if (!_body || _outline.size() < 2) return;

    // The first and last points lie opposite each other, so their distance is the width. The lower
    // bound keeps the shapes from having no area.
    float width = std::max(Distance(_outline.front(), _outline.back()), Thinnest);
    std::vector<Vec2> joints = JointsOf(_outline, width / 2);
    AddDisc(joints.front(), width / 2, Density);
    for (size_t i = 1; i < joints.size(); ++i) {
        Vec2 bar = joints[i] - joints[i - 1];
        if (bar.Length() < Thinnest) continue;
        // The bar's center lies halfway between its joints: from (1, 0) to (3, 0) it is (2, 0),
        // with a length of 2 and an angle of 0.
        AddBox(joints[i] - bar / 2, {bar.Length(), width}, std::atan2(bar.Y, bar.X));
        // Discs between two bars weigh nothing, since they mostly overlap bars that already count.
        // With three joints, the first and last disc have weight and the middle one has none.
        AddDisc(joints[i], width / 2, i + 1 == joints.size() ? Density : 0);
    }
}

void Body::RemoveCollider() {
    _outline.clear();
    if (!HasCollider()) return;
    // Read while the fixtures are still there, as the library works the mass out from them.
    b2MassData mass;
    _body->GetMassData(&mass);
    while (HasCollider()) _body->DestroyFixture(_body->GetFixtureList());
    _body->SetMassData(&mass);  // without any it would stop falling
    // The library may have put it to rest on something that no longer holds it.
    _body->SetAwake(true);
}

bool Body::HasCollider() const { return _body && _body->GetFixtureList(); }

void Body::FollowNode() {
    Vec2 place = Host().Position().Flat();
    // Only a node that somebody else has moved sets the body's place; its turn isn't looked at.
    // The body keeps its angle and speed.
    if (place != _placed) _body->SetTransform(ToBox(place), _body->GetAngle());
    _placed = place;
}

void Body::MoveNode() {
    if (_body->GetType() != b2_dynamicBody) return;
    Host().SetPosition({_body->GetPosition().x, _body->GetPosition().y, Host().Position().Z});
    if (!Upright) Host().SetTurn(Quat::Euler({0, 0, _body->GetAngle() * ToDegrees}));
    // Read back from the node, not the body, so that rounding on the way doesn't look like a move
    // to FollowNode.
    _placed = Host().Position().Flat();
    // Steering lasts for one step. The speed is cleared so that the body doesn't drift on; to keep
    // going, MoveTo has to be called again.
    if (!std::exchange(_isSteered, false)) return;
    _body->SetLinearVelocity({0, 0});
    _body->SetGravityScale(GravityScale);
    _body->SetLinearDamping(Drag);
}

// --- In templates ---------------------------------------------------------------------------------------------------

static void ReadBodyWord(Body& body, const std::string& word) {
    using enum Body::Kind;
    static const std::map<std::string, Body::Kind> kinds{
        {"fixed", Fixed}, {"loose", Loose}, {"pinned", Pinned}, {"ghost", Ghost}};
    static const std::map<std::string, float Body::*> numbers{{"density", &Body::Density},
                                                              {"friction", &Body::Friction},
                                                              {"gravity", &Body::GravityScale},
                                                              {"drag", &Body::Drag}};

    // Without "=" find gives npos, and the name is the whole word.
    std::string name = word.substr(0, word.find('='));
    if (name == "upright") {
        body.Upright = true;
    } else if (kinds.contains(name)) {
        body.Is = kinds.at(name);
    } else if (numbers.contains(name) && name != word) {
        // "density=2" has a name of 7 letters, so reading starts at 8, with "2". A bare "density"
        // equals its word and ends up as an error.
        body.*numbers.at(name) = ReadNumbers(word.substr(name.size() + 1), 1)[0];
    } else {
        Log::Error("a body has no " + word);
    }
}

// Registered while the program loads. GetOrAdd lets this attribute and the collider's fill in one
// and the same Body, whichever is read first.
static const bool NAMELESS = Template::AddAttribute("body", [](Node& node, const std::string& value) {
    for (const std::string& word : ReadWords(value)) ReadBodyWord(node.GetOrAdd<Body>(), word);
});

static void ReadCollider(Node& node, const std::string& value) {
    std::string shape = ReadWords(value).at(0);
    // Takes what follows the shape's name: "box 3 1" leaves 3 and 1. Two numbers are asked for in
    // either case, though a circle uses just the first.
    auto size = ReadNumbers(value.substr(value.find(shape) + shape.size()), 2);
    if (shape == "circle") {
        node.GetOrAdd<Body>().Radius = size[0];
    } else if (shape == "box") {
        node.GetOrAdd<Body>().Box = {size[0], size[1]};
    } else {
        Log::Error("no collider is a " + shape);
    }
}
static const bool NAMELESS = Template::AddAttribute("collider", &ReadCollider);
