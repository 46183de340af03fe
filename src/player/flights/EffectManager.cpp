/*
 * Plays effects at a given node and launches objects that fly across the effect root. A launch
 * queues its arrival callback here and then hands the path to a flight component, so the callback
 * is timed apart from the object and still comes if the object goes early. Plain flights make a
 * new object from a template. Cached ones take theirs from the map's pool, or from the caller, and
 * give it back through a function that holds on to that pool. OnFrame counts the queued callbacks
 * down.
 */
#include "player/flights/EffectManager.h"

#include "app/core/DebugUtil.h"
#include "assets/resources/ResourcesManager.h"
#include "engine/content/Template.h"
#include "engine/core/Random.h"
#include "engine/scene/Clock.h"
#include "player/flights/CurrencyUtils.h"
#include "player/flights/ParticalOrderInLayer.h"
#include "ui/common/CommonUtils.h"
#include "ui/window/UIRoot.h"

using Ferrunkit::DebugUtil;
using Ferrunkit::Asset::ResourcesManager;

static const std::string s_effects = "UI/HotelEffects/", s_spriteFly = "SpriteFly";

static Original LoadEffect(const std::string& path) {
    return ResourcesManager::Instance().LoadResource<Template>(path);
}

// A place on the way that bends it differently each time.
static Vec2 RandomControl(Vec2 from, Vec2 to, float sideways) {
    // Drawn in a statement of its own, as C++ leaves the order in which arguments are evaluated
    // open. Each axis of the way is scaled by itself: from (0, 0) to (10, 4) with 0.4 across and
    // 0.5 along gives (4, 2). A way with no X difference gets no sideways bend.
    float across = Random::Instance().Range(-sideways, sideways);
    return from + (to - from) * Vec2(across, Random::Instance().Range(0.2f, 0.9f));
}

EffectManager::EffectManager() = default;

Ref<Node> EffectManager::EffectRoot() {
    // Looked up again whenever the kept reference is empty, not just the first time.
    if (!_effectRoot) _effectRoot = UIRoot::Instance().Host().Find("Canvas/UIEffect");
    return _effectRoot;
}

// --- End callbacks --------------------------------------------------------------------------------------------------

void EffectManager::SetEndCallback(float seconds, Action action) {
    // Empty actions are dropped here, so OnFrame can call whatever it finds in the list.
    if (action) _callbacks.push_back({seconds, std::move(action)});
}

void EffectManager::OnFrame() {
    // Runs from the back so that erasing an entry moves only those already visited. Callbacks due
    // in the same frame therefore run latest first, and one added by a running callback waits for
    // the next frame.
    for (size_t i = _callbacks.size(); i-- > 0;) {
        // A callback runs in the frame after its delay is used up: 0.03 seconds with frames of
        // 0.02 leaves 0.01, then -0.01, and the third frame calls it.
        if (_callbacks[i].Delay > 0) {
            _callbacks[i].Delay -= Clock::Instance().Delta();
            continue;
        }
        // Moved out and erased before the call, because the action may itself add callbacks and so
        // reallocate the vector.
        Action call = std::move(_callbacks[i].Call);
        _callbacks.erase(_callbacks.begin() + ptrdiff_t(i));
        Guarded("the end of an effect", call);
    }
}

// --- Effects in one place -------------------------------------------------------------------------------------------

Ref<Node> EffectManager::PlayEffect(const std::string& name, Ref<Node> parent, float seconds, bool destroy,
                                    Action onEnd, const std::string& folder) {
    Original effect = LoadEffect(folder + "/" + name);
    if (!effect || !parent) {
        DebugUtil::LogError("找不到特效资源{0}", name);
        return nullptr;
    }
    Ref<Node> played = parent->Adopt(effect.Make());
    CommonUtils::AddChild(*parent, *played);
    played->SetActive(true);
    // Without a time no timer is started, so neither onEnd nor the destruction happens.
    if (seconds <= 0) return played;
    Tween::Call(
        seconds,
        [=] {
            onEnd();
            // Something else may have destroyed the node by now, hence the check. It goes after
            // onEnd, which can still use it.
            if (destroy && played) played->Destroy();
        },
        true);
    return played;
}

Ref<Node> EffectManager::PlayEffectCache(const std::string& name, Ref<Node> parent, float seconds, bool recycle,
                                         Action onEnd) {
    if (!MapPool || !parent) return nullptr;
    // The timer below keeps this copy, so the object returns to the pool it came from even if a
    // later map has replaced MapPool.
    auto pool = MapPool;
    Ref<Node> played = pool->Create(s_effects + name);
    if (!played) {
        DebugUtil::LogError("找不到特效资源{0}", name);
        return nullptr;
    }
    CommonUtils::AddChild(*parent, *played);
    // Must follow AddChild, since the order is taken from the canvas above the new parent.
    if (auto order = played->Get<ParticalOrderInLayer>()) order->RefreshSortingOrder();
    if (seconds <= 0) return played;
    Tween::Call(
        seconds,
        [=] {
            onEnd();
            if (recycle) pool->Release(played);
        },
        true);
    return played;
}

// --- Flights --------------------------------------------------------------------------------------------------------

Ref<EffectFly> EffectManager::SendOff(const Original& target, const SpritePtr& sprite, const FlightPath& path,
                                      const FlightOptions& how) {
    auto made = target.Make();
    made->SetActive(false);  // until it is in its place
    Node& flying = EffectRoot()->Adopt(std::move(made));
    EffectFly& flight = flying.Add<EffectFly>();
    // The flight gets its path and options while the object is still inactive.
    flight.InitData(sprite, path, how);
    flying.SetActive(true);
    return flight;
}

Ref<EffectFly> EffectManager::FlyObject(const Original& target, const SpritePtr& sprite, Vec2 from, Vec2 to,
                                        float seconds, Action onArrival, const FlightOptions& how) {
    // Nothing is queued in this case, so onArrival never runs. Callers learn of it by the empty
    // result.
    if (!target) return nullptr;
    SetEndCallback(seconds, std::move(onArrival));
    return SendOff(target, sprite, {from, RandomControl(from, to, 0.4f), to, seconds}, how);
}

Ref<EffectFly> EffectManager::FlyObject(const Original& target, const SpritePtr& sprite, Vec2 from, Ref<Node> to,
                                        float seconds, Action onArrival, const FlightOptions& how) {
    if (!target || !to) return nullptr;
    SetEndCallback(seconds, std::move(onArrival));
    Vec2 end = to->Position().Flat();
    // The control point keeps the X of the start and takes the middle height: from (2, 0) to (8,
    // 6) it is (2, 3). Nothing here is random, so two objects sent between the same places share
    // one curve.
    return SendOff(target, sprite, {from, {from.X, (from.Y + end.Y) / 2}, end, seconds, to}, how);
}

std::vector<Ref<EffectFly>> EffectManager::FlyObjects(const Original& target, Vec2 from, Vec2 to, float seconds,
                                                      int count, Action onArrival, const FlightOptions& how) {
    constexpr float step = 0.03f, beside = 0.5f;
    std::vector<Ref<EffectFly>> flights;
    if (!target) return flights;
    FlightOptions each = how;
    for (int i = 0; i < count; ++i) {
        Vec2 control = RandomControl(from, to, 0.6f);
        float across = Random::Instance().Range(-beside, beside);
        Vec2 start = from + Vec2(across, Random::Instance().Range(-beside, beside));
        each.Delay = how.Delay + float(i) * step;
        // Only the first object gives feedback, or a group would repeat it with each landing.
        each.PlayFeedback = how.PlayFeedback && i == 0;
        flights.push_back(SendOff(target, nullptr, {start, control, to, seconds}, each));
    }
    // Ten objects with 0.5 seconds give 0.8, one step more than the last one's extra delay of 0.27
    // plus its flight. With a count of 0 nothing flies, yet the callback still comes after the
    // plain seconds.
    SetEndCallback(float(count) * step + seconds, std::move(onArrival));
    return flights;
}

bool EffectManager::FlySprite(const SpritePtr& sprite, Vec2 from, Vec2 to, float seconds, Action onArrival,
                              const FlightOptions& how) {
    return bool(FlyObject(LoadEffect(s_effects + s_spriteFly), sprite, from, to, seconds, std::move(onArrival), how));
}

bool EffectManager::FlySprite(const EffectData& data) {
    // Filled by position, so this must keep to the order in which FlightOptions declares its
    // fields.
    FlightOptions how{data.Scale, data.Delay, data.DelayDestroy, data.EndTrans, data.PlayFeedback, data.PlayEndScale};
    return FlySprite(data.Sprite, data.SrcPos, data.DestPos, data.Time, data.OnArrival, how);
}

// --- Flights of pooled objects --------------------------------------------------------------------------------------

static void GiveBack(Node& flown, SimpleScenodePool* pool) {
    // Without a pool at launch there is nowhere to return the object to.
    if (!pool) return flown.Destroy();
    pool->Release(flown);
}

Ref<EffectFlyCache> EffectManager::FlyObjectCache(const EffectData& data) {
    if (!data.Target) return nullptr;
    CommonUtils::AddChild(*EffectRoot(), *data.Target);
    if (auto order = data.Target->Get<ParticalOrderInLayer>()) order->RefreshSortingOrder();
    SetEndCallback(data.Time, data.OnArrival);
    // A pooled object may still carry the component from an earlier flight, which Init then sets
    // up anew.
    EffectFlyCache& flight = data.Target->GetOrAdd<EffectFlyCache>();
    // The captured copy keeps the pool alive until the flight lets go of this function, whatever
    // MapPool has become by then.
    flight.Init(data, [pool = MapPool](Node& node) { GiveBack(node, pool.get()); });
    return flight;
}

Ref<EffectFlyCache> EffectManager::FlyPooled(EffectData data, const std::string& effect, const char* sound) {
    // A target from the caller is used as it is. With neither target nor pool it stays empty, and
    // FlyObjectCache then returns none without queuing the callback.
    if (!data.Target && MapPool) data.Target = MapPool->Create(s_effects + effect);
    auto flight = FlyObjectCache(data);
    if (flight) flight->Sound = sound;
    return flight;
}

bool EffectManager::FlySpriteCache(const EffectData& data) {
    EffectData own = data;
    // Cleared so that FlyPooled takes a sprite object from the pool, whatever target the caller
    // had set.
    own.Target = nullptr;
    return bool(FlyPooled(own, s_spriteFly));
}

bool EffectManager::FlyEffectCache(const EffectData& data) {
    return (data.Target || !data.EffectName.empty()) && FlyPooled(data, data.EffectName);
}

Ref<EffectFlyCache> EffectManager::FlyCoinCache(const EffectData& data) {
    EffectData own = data;
    own.Target = nullptr;
    // Only a destination of exactly (0, 0) is replaced, and only while the currency bar is open.
    // An EndTrans given by the caller is kept even then.
    if (own.DestPos == Vec2() && CurrencyUtils::InsUi()) {
        auto icon = CurrencyUtils::GetTransform(TopCurrencyType::Coin);
        if (icon) own.DestPos = icon->Position().Flat();
        if (!own.EndTrans) own.EndTrans = icon;
    }
    return FlyPooled(own, own.EffectName, "sfx_ui_Common_Coins");
}
