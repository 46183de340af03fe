/*
 * Moves nodes along a curve and plays what follows their landing. Each frame the shared base first
 * uses up the delay, then advances the path, and calls Land once when the path is done. One kind
 * of flight destroys its node afterwards; the other hands it to a callback, so Init has to reset
 * all state for the next use.
 */
#include "player/flights/EffectFly.h"

#include "engine/content/Template.h"
#include "engine/motion/Particles.h"
#include "engine/scene/Clock.h"
#include "engine/ui/Graphic.h"
#include "player/flights/EffectManager.h"
#include "ui/common/CommonUtils.h"
#include "ui/nodes/TimeTools.h"
#include "ui/sound/AudioManager.h"

static constexpr float FeedbackSeconds = 2;

// A template wins over a node. An empty Original must be ruled out by its bool first, as the node
// is used unchecked.
std::unique_ptr<Node> Original::Make() const { return _templet ? _templet->Make() : _node->Copy(); }

static void PlaySound(const std::string& name) {
    if (!name.empty()) AudioManager::PlaySound(name);
}

static void Pulse(Node& node) {
    Tween::Sequence().Append(Tween::Scale(node, 1.5f, 0.2f)).Append(Tween::Scale(node, 1, 0.15f));
}

// --- Path -----------------------------------------------------------------------------------------------------------

Vec2 FlightPath::Bezier(float t, Vec2 a, Vec2 b, Vec2 c) {
    t = Clamp01(t);
    // Quadratic curve by two rounds of mixing: for a = 0, b = 10, c = 10 and t = 0.5 the halves
    // give 5 and 10, the result 7.5. Clamping t keeps a long last frame from overshooting.
    return Lerp(Lerp(a, b, t), Lerp(b, c, t), t);
}

bool FlightPath::Move(Node& node, float seconds) {
    // The step that reaches the end still returns true. With 1 second and frames of 0.4, three
    // calls move and the fourth returns false. A duration of 0 ends here, before the division.
    if (Flown >= Seconds) return false;
    Flown += seconds;
    // Read anew each frame to follow a moving target; if that vanishes, the last known place
    // remains the goal.
    if (Target) To = Target->Position().Flat();
    node.SetPosition({Bezier(Flown / Seconds, From, Control, To), node.Position().Z});
    return true;
}

void Flight::OnFrame() {
    if (_landed) return;
    float seconds = Clock::Instance().Delta();
    if (Delay > 0) {
        Delay -= seconds;
    } else if (!Path.Move(Host(), seconds)) {
        // Set before Land, which may give the object back and let Init start it again; set
        // afterwards, it would end that new flight.
        _landed = true;
        for (auto& trail : Host().GetAll<Particles>()) trail->Stop();
        Land();
    }
}

Ref<Image> Flight::Picture() const {
    if (auto named = Host().Get<Image>("Image")) return named;
    auto all = Host().GetAll<Image>();
    return all.empty() ? nullptr : all.front();
}

void Flight::ShowPicture(const SpritePtr& sprite, float scale) {
    auto picture = Picture();
    if (!picture || !sprite) return;
    picture->SetSprite(sprite);
    picture->SetNativeSize();
    picture->Host().SetLocalScale(scale);
    picture->SetEnabled(true);
}

// --- One flight -----------------------------------------------------------------------------------------------------

void EffectFly::InitData(const SpritePtr& sprite, const FlightPath& path, const FlightOptions& how) {
    Path = path;
    How = how;
    Delay = how.Delay;
    ShowPicture(sprite, how.Scale);
    Host().SetPosition({path.From, Host().Position().Z});
}

static Routine SoundLater(std::string name, float delay) {
    if (delay > 0) co_await Seconds(delay);
    PlaySound(name);
}

void EffectFly::OnStart() { StartRoutine(SoundLater(SoundFlying, Delay)); }

Wait EffectFly::WaitFly() const {
    // Checks the reference before the flag, so the wait also ends when the flight is destroyed
    // early.
    return Until([self = Ref<const EffectFly>(this)] { return !self || self->_landed; });
}

static Routine Follow(Ref<Node> effect, Ref<Node> target) {
    while (effect && target) {
        effect->SetPosition(target->Position());
        co_await NextFrame();
    }
}

void EffectFly::PlayFeedback() {
    // Only levels have a pool.
    auto& effects = EffectManager::Instance();
    auto feedback = effects.PlayEffectCache(FeedbackEffectRes, Host(), FeedbackSeconds);
    if (!feedback) feedback = effects.PlayEffect(FeedbackEffectRes, Host(), FeedbackSeconds);
    if (feedback) {
        // Moved off the flying node, which may be destroyed before the feedback's 2 seconds are
        // over.
        feedback->SetParent(*effects.EffectRoot());
        if (Path.Target) Common::CoroutineController::Get(*feedback).Go(Follow(feedback, Path.Target));
    }
    PlaySound(FeedBackSound);
}

void EffectFly::Land() {
    if (How.EndTrans) Pulse(*How.EndTrans);
    if (How.PlayFeedback) PlayFeedback();
    PlaySound(SoundAttach);
    if (How.DelayDestroy <= 0) return Host().Destroy();
    if (How.PlayEndScale) {
        // Both steps take 0.9 of this, so they end before the node is destroyed: a delay of 2
        // gives 0.2 + 0.25 seconds, a delay of 0.3 gives 0.12 + 0.15.
        float part = std::min(0.5f, How.DelayDestroy);
        Tween::Sequence().Append(Tween::Scale(Host(), 1.4f, part * 0.4f)).Append(Tween::Scale(Host(), 0, part * 0.5f));
    } else if (How.EndTrans) {
        Host().SetParent(*How.EndTrans);  // it lies on its counter, below the windows that open meanwhile
    }
    Tween::Call(How.DelayDestroy, {this, [this] { Host().Destroy(); }});
}

// --- Flights of pooled objects --------------------------------------------------------------------------------------

void EffectFlyCache::Init(const EffectData& data, Delegate<void(Node&)> clean) {
    _data = data;
    _clean = std::move(clean);
    _landed = false;
    // A fresh path also resets Flown to 0 and leaves Target empty, so pooled flights go to a fixed
    // place.
    Path = {data.SrcPos, data.ControlPos, data.DestPos, data.Time};
    Delay = data.Delay;
    ShowPicture(data.Sprite, data.Scale);
    if (auto effect = Host().Find("EffectRoot")) effect->SetActive(data.ShowEffect);
    Host().SetActive(false);  // its particles begin anew, where it is now
    Host().SetPosition({data.SrcPos, Host().Position().Z});
    Host().SetActive(true);
}

void EffectFlyCache::Land() {
    if (_data.EndTrans && _data.PlayEndScale) Pulse(*_data.EndTrans);
    if (_data.EndTrans && _data.PlayFeedback && !_data.FeedbackEffect.empty()) {
        EffectManager::Instance().PlayEffectCache(_data.FeedbackEffect, _data.EndTrans, FeedbackSeconds);
    }
    if (auto picture = Picture()) picture->SetEnabled(!_data.HideImageEnd);
    PlaySound(Sound);
    if (_data.DelayDestroy <= 0) return Clean();
    StartRoutine(CommonUtils::DelayWork(_data.DelayDestroy, {this, &EffectFlyCache::Clean}));
}

void EffectFlyCache::Clean() {
    // Cancels a pending delayed Clean, so that an early call doesn't give the object back twice.
    StopRoutines();
    // Emptied before the call, so a callback that reuses the object at once can set a new one.
    // With none, the node is destroyed.
    if (auto clean = std::exchange(_clean, nullptr)) return clean(Host());
    Host().Destroy();
}
