/*
 * Turns the stored differences of an effect into changes on its live nodes and particles. Cover
 * places the nodes first and then hands each particle document to ApplyDocument, which applies the
 * special part and after it the groups of the table in Groups. Each setting there has a small
 * setter that converts the value into the units of Particles. The order matters: sizes depend on
 * the picture from the special part, and a group that is switched off must override what was set
 * before.
 */
#include "meta/rooms/view/EffectVariants.h"

#include <map>

#include "assets/resources/ResourcesManager.h"
#include "engine/core/Log.h"
#include "engine/data/Format.h"
#include "engine/data/Json.h"
#include "engine/motion/Particles.h"

namespace Home::Core {

namespace {

constexpr float Units = 100;  // of particles, in one of the world
// A gravityModifier of 0.5 thus becomes 490.5.
constexpr float Fall = 9.81f * Units;

// Reads all three forms of a curve. A plain 3 gives 3 to 3; {"min": 1, "max": 2} with a scale of
// 100 gives 100 to 200. With keys, the first of each list counts: a value of 0.5 with multiplier 4
// and scale 100 gives 200 at both ends if there is no keysMin.
Particles::Range RangeOf(const Json& curve, float scale = 1) {
    float low = curve.Float(curve["min"].Float()), high = curve.Float(curve["max"].Float());
    if (curve.Has("keys")) {
        high = curve["keys"][0]["value"].Float();
        low = curve["keysMin"][0]["value"].Float(high);
        scale *= curve["multiplier"].Float(1);
    }
    return {low * scale, high * scale};
}

// For settings that hold one number where the document may give a range: 1 to 3 becomes 2.
float MeanOf(const Json& curve, float scale = 1) {
    Particles::Range range = RangeOf(curve, scale);
    return (range.From + range.To) / 2;
}

Color ColorOf(const Json& gradient) {
    // Takes a plain colour as well as a gradient, of which the first key counts. A missing channel
    // is 1, so a missing colour comes out as opaque white.
    const Json& color = gradient["keys"].IsEmpty() ? gradient : gradient["keys"][0]["color"];
    return {color["r"].Float(1), color["g"].Float(1), color["b"].Float(1), color["a"].Float(1)};
}

void SetSizes(Particles& particles, const Json& curve) {
    particles.SizeKeys.clear();
    for (const Json& key : curve["keys"]) {
        // The multiplier is worked into each key: 0.5 with multiplier 2 is stored as 1.
        particles.SizeKeys.push_back({key["time"].Float(), key["value"].Float() * curve["multiplier"].Float(1)});
    }
    // A curve without keys becomes a single key at time 0, so the list is never left empty.
    if (particles.SizeKeys.empty()) particles.SizeKeys = {{0, MeanOf(curve)}};
}

void SetColors(Particles& particles, const Json& gradient) {
    particles.ColorKeys.clear();
    for (const Json& key : gradient["keys"])
        particles.ColorKeys.push_back({key["time"].Float(), ColorOf(key["color"])});
    if (particles.ColorKeys.empty()) particles.ColorKeys = {{0, ColorOf(gradient)}};
}

// The angle opens to both sides of 90: 25 degrees give 65 to 115.
void SetSpread(Particles& particles, float degrees) { particles.Direction = {90 - degrees, 90 + degrees}; }

using Setter = void (*)(Particles& particles, const Json& value);
using Settings = std::map<std::string_view, Setter>;

// By the name of their group between "Home.Core.PS" and "Variant". "enabled" is asked only when it says no.
const std::map<std::string_view, Settings>& Groups() {
    using P = Particles&;
    using V = const Json&;
    // The "enabled" setters ignore their value and put the group back to having no effect.
    // startSize turns a width in the world into a scale of the picture: 0.5 with a picture 200
    // wide is 0.5 * 100 / 200 = 0.25. A radius of 0.5 makes an area of 100 by 100. In Shape, angle
    // and arc write the same field, as do radius and scale, so whichever is applied later wins.
    static const std::map<std::string_view, Settings> groups = {
        {"Main",
         {{"duration", [](P p, V v) { p.Length = v.Float(); }},
          {"loop", [](P p, V v) { p.SetLoops(v.Bool()); }},
          {"prewarm", [](P p, V v) { p.Prewarm = v.Bool(); }},
          {"startDelay", [](P p, V v) { p.Delay = MeanOf(v); }},
          {"startLifetime", [](P p, V v) { p.Life = RangeOf(v); }},
          {"startSpeed", [](P p, V v) { p.Speed = RangeOf(v, Units); }},
          {"startSize", [](P p, V v) { p.Size = RangeOf(v, p.Picture ? Units / p.Picture->Size.X : 1); }},
          {"startRotation", [](P p, V v) { p.Turn = RangeOf(v, 1 / ToRadians); }},
          {"startColor", [](P p, V v) { p.Tint = ColorOf(v); }},
          {"gravityModifier", [](P p, V v) { p.Gravity = MeanOf(v, Fall); }},
          {"simulationSpace", [](P p, V v) { p.Stays = v.Int() == 1; }},
          {"useUnscaledTime", [](P p, V v) { p.RealTime = v.Bool(); }}}},
        {"Emission",
         {{"enabled", [](P p, V) { p.PerSecond = 0, p.Burst = 0, p.LaterBursts.clear(); }},
          {"rateOverTime", [](P p, V v) { p.PerSecond = MeanOf(v); }}}},
        {"Shape",
         {{"enabled", [](P p, V) { p.Area = {}; }},
          {"angle", [](P p, V v) { SetSpread(p, v.Float()); }},
          {"arc", [](P p, V v) { p.Direction = {0, v.Float()}; }},
          {"radius", [](P p, V v) { p.Area = Vec2(2, 2) * v.Float() * Units; }},
          {"scale", [](P p, V v) { p.Area = Vec2(v["x"].Float(), v["y"].Float()) * Units; }}}},
        {"VelocityOverLifetime",
         {{"enabled", [](P p, V) { p.Drift = {}; }},
          {"x", [](P p, V v) { p.Drift.X = MeanOf(v, Units); }},
          {"y", [](P p, V v) { p.Drift.Y = MeanOf(v, Units); }}}},
        {"ForceOverLifetime",
         {{"enabled", [](P p, V) { p.Force = {}; }},
          {"x", [](P p, V v) { p.Force.X = MeanOf(v, Units); }},
          {"y", [](P p, V v) { p.Force.Y = MeanOf(v, Units); }}}},
        {"ColorOverLifetime", {{"enabled", [](P p, V) { p.ColorKeys = {{0, Color{}}}; }}, {"color", &SetColors}}},
        {"SizeOverLifetime", {{"enabled", [](P p, V) { p.SizeKeys = {{0, 1}}; }}, {"size", &SetSizes}}},
        {"RotationOverLifetime",
         {{"enabled", [](P p, V) { p.Spin = {}; }}, {"z", [](P p, V v) { p.Spin = RangeOf(v, 1 / ToRadians); }}}},
        {"TextureSheetAnimation",
         {{"enabled", [](P p, V) { p.TilesAcross = p.TilesDown = 1; }},
          {"numTilesX", [](P p, V v) { p.TilesAcross = std::max(1, v.Int()); }},
          {"numTilesY", [](P p, V v) { p.TilesDown = std::max(1, v.Int()); }}}},
        {"Renderer",
         {{"sortingLayerID", [](P p, V v) { p.SortingLayer = v.Int(); }},
          {"sortingOrder", [](P p, V v) { p.Order = v.Int(); }}}},
    };
    return groups;
}

void ApplyGroup(Particles& particles, const Settings& settings, const Json& changes) {
    for (auto& [name, change] : changes.Members()) {
        auto setting = settings.find(name);
        // Names that the table doesn't have are passed over silently, while a known one with a
        // missing or textual value is logged. "enabled" is left for the end.
        if (name == "enabled" || setting == settings.end()) continue;
        const Json& value = change["value"];
        if (value.IsText() || value.IsAbsent()) {
            Log::Error(Format("can not Deserialize {0} {1}", name, change.Write()));
        } else {
            setting->second(particles, value);
        }
    }
    // Comes after the loop so that it wins over the group's other values: a rateOverTime of 20
    // with "enabled" false ends as 0. Main has no such setter, hence the question.
    if (!changes["enabled"]["value"].Bool(true) && settings.contains("enabled")) settings.at("enabled")(particles, {});
}

// A material is the picture of that name. Specks have no trails.
void ApplySpecial(Particles& particles, const Json& special) {
    if (special["use_shareMaterial"].Bool()) {
        std::string name = special["shareMaterial"].Text();
        auto& resources = Ferrunkit::Asset::ResourcesManager::Instance();
        // An empty name takes the picture away; it doesn't keep the old one.
        particles.Picture = name.empty() ? nullptr : resources.LoadResource<Sprite>("RoomRes/Materials/" + name);
    }
    if (!special["use_bursts"].Bool()) return;
    // The listed bursts replace those that the effect had, rather than adding to them.
    particles.Burst = 0;
    particles.LaterBursts.clear();
    for (const Json& burst : special["bursts"]) {
        // Chance is evened out into the count: 10 specks with a probability of 0.5 are 5 at each
        // burst.
        float count = MeanOf(burst["count"]) * burst["probability"].Float(1);
        for (int cycle = 0; cycle < std::max(1, burst["cycleCount"].Int()); ++cycle) {
            // Repeats are written out one by one: time 1, three cycles and an interval of 0.5 give
            // bursts at 1, 1.5 and 2. A cycleCount of 0 still gives one.
            float time = burst["time"].Float() + float(cycle) * burst["repeatInterval"].Float();
            particles.LaterBursts.push_back({time, count});
        }
    }
}

void ApplyDocument(Particles& particles, const std::string& text) {
    Json document = Json::Parse(text);
    if (!document.IsObject()) return Log::Error("the settings of particles can't be read: " + text);
    // This part is JSON kept as text within the JSON, so it is parsed a second time. It has to
    // precede the groups: startSize needs the final picture, and a disabled Emission must be able
    // to clear these bursts.
    ApplySpecial(particles, Json::Parse(document["Home.Core.PSSpecialVariant"].Text()));
    for (auto& [name, settings] : Groups()) {
        ApplyGroup(particles, settings, document[Format("Home.Core.PS{0}Variant", name)]);
    }
}

// A path begins with the name of the effect itself.
Ref<Node> GetNode(Node& root, std::string_view path) {
    // The first name is dropped without being compared: "glow/ring/dots" looks for "ring/dots"
    // below the root, and "glow" alone is the root.
    size_t slash = path.find('/');
    return slash == path.npos ? &root : root.Find(path.substr(slash + 1));
}

Vec3 VectorOf(const CfgVector& v) { return {v.x, v.y, v.z}; }

}  // namespace

void Cover(const AnimItemEffect& effect, Node& root) {
    for (const auto& variant : effect.transformVariants) {
        Ref<Node> node = GetNode(root, variant->path);
        // A path that no longer leads anywhere is skipped, and the other variants still apply.
        if (!node) continue;
        // These values replace those of the node; they aren't added to them.
        node->SetLocalPosition(VectorOf(variant->pos));
        node->SetLocalTurn(Quat::Euler(VectorOf(variant->rot)));
        node->SetLocalScale(VectorOf(variant->scale));
        node->SetActive(variant->active);
    }
    for (const auto& variant : effect.particleSystemVariants) {
        Ref<Node> node = GetNode(root, variant->path);
        if (auto particles = node ? node->Get<Particles>() : nullptr) ApplyDocument(*particles, variant->json);
    }
}

}  // namespace Home::Core
