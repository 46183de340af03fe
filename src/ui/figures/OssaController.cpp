/*
 * Finds the figure among the components of its node and passes orders on to it. Play hands the
 * callback either to the figure, for the animation's end, or to a timer, and Start is the common
 * way into an animation. After each pose the figure calls OnPosed, which moves the objects given
 * to SyncPos. Without a figure, the methods change no looks and play nothing.
 */
#include "ui/figures/OssaController.h"

#include "app/core/DebugUtil.h"

using Ferrunkit::DebugUtil;

// In the order of the enum Held: OnPosed turns a place in this list into a value of it.
const char* const OssaController::HeldBones[] = {"waiter_R_hand1", "waiter_R_hand", "food", "cat"};

void OssaController::OnCreate() {
    for (auto& component : Host().Components()) {
        if (component->IsDying() || !(_figure = dynamic_cast<FigurePlayer*>(component.get()))) continue;
        _looks = component.get();
        break;
    }
    if (!_figure) return;
    _figure->Posed = {this, &OssaController::OnPosed};
    Rect extent = _figure->Extent();
    if (!Host().HasRect() || extent.Width <= 0 || extent.Height <= 0) return;
    // Puts the pivot at the figure's own origin. An extent from (-50, -20) with a size of 100 x
    // 200 gives the pivot (0.5, 0.1).
    Host().SetPivot({-extent.X / extent.Width, -extent.Y / extent.Height});  // it goes on standing there
    Host().SetSize(extent.Size());
}

void OssaController::ResetData() {
    std::ranges::fill(_offsets, Vec2());
    _synced.clear();
    _current.clear();
    Resume();
}

// --- Animations -----------------------------------------------------------------------------------------------------

// Work begins and ends at once, and so does the way out of the bath.
float OssaController::MixInto(const std::string& animation) const {
    const std::string& now = Figure()->Animation();
    bool atOnce = animation.ends_with("work") || now.ends_with("work") ||
                  (now.ends_with("hot_spring") && animation.starts_with("walk"));
    return atOnce ? 0 : DefaultMixDuration;
}

bool OssaController::Start(const std::string& animation, bool loop, float mix, Action callback) {
    if (!Figure()->Has(animation)) {
        DebugUtil::LogError("{0} has no animation {1}", Host().Path(), animation);
        return false;
    }
    Figure()->Mix = mix;
    // Emptied as it is called, so that the later ends of a loop don't call it again.
    Figure()->Play(animation, loop, [callback](const std::string&) mutable { std::exchange(callback, nullptr)(); });
    _current = animation;
    return true;
}

bool OssaController::Play(const std::string& animation, bool loop, Action callback, float seconds, float timeScale) {
    // Cleared first, so that no old name remains when the animation can't be played.
    _current.clear();
    bool played =
        !animation.empty() && Figure() && Start(animation, loop, MixInto(animation), seconds > 0 ? nullptr : callback);
    if (played) Figure()->EntrySpeed = timeScale;
    if (seconds > 0) {
        // With seconds the figure got no callback, and the timer holds the only one. It comes
        // after that time even if the animation is missing.
        _delayedCall = Tween::Call(seconds, std::move(callback), true);
    } else if (!played) {
        callback();
    }
    return played;
}

// Unlike Play, a failure leaves the current name as it was. The time is set after the start, and
// init drops the blending so that the pet appears in its pose at once.
bool OssaController::PlayPetAnim(const std::string& animation, float startTime, bool init) {
    constexpr float PetMix = 0.2f;
    if (animation.empty() || !Figure() || !Start(animation, true, init ? 0 : PetMix, nullptr)) return false;
    Figure()->SetTime(startTime);
    return true;
}

void OssaController::Pause() {
    if (Figure()) Figure()->Speed = 0;
    // The timer stops along with the figure, so a delayed callback doesn't run ahead of it.
    _delayedCall.Pause();
}

void OssaController::Resume() {
    if (Figure()) Figure()->Speed = 1;
    _delayedCall.Play();
}

float OssaController::GetAnimationDuration(const std::string& animation) const {
    if (HasAnimation(animation)) return Figure()->Length(animation);
    if (Figure()) DebugUtil::LogError("GetAnimTime Error: Dont find Animation {0}", animation);
    // Not 0, so whoever waits for the end of a missing animation still lets time pass.
    return 1;
}

// --- Looks ----------------------------------------------------------------------------------------------------------

void OssaController::FlipX(bool mirrored) {
    if (Figure()) Figure()->FlipX = mirrored;
}

void OssaController::SetSkin(const std::string& skin) {
    if (!Figure()) return;
    if (Figure()->HasSkin(skin)) return Figure()->SetSkin(skin);
    // The figure keeps the skin it has. The message names the parent node, not this one.
    DebugUtil::LogError("为{0}设置皮肤{1}失败！未找到名为{1}的皮肤！", Host().Parent() ? Host().Parent()->Name : "",
                        skin);
}

// The colour of an interface's graphic or a renderer of the world.
static Color* TintOf(const Ref<Component>& looks) {
    // Points into the component itself, so writing through it changes the colour; use it at once
    // and don't keep it.
    if (auto* graphic = dynamic_cast<Graphic*>(looks.Get())) return &graphic->Tint;
    if (auto* renderer = dynamic_cast<Renderer*>(looks.Get())) return &renderer->Tint;
    return nullptr;
}

Color OssaController::GetColor() const {
    Color* tint = TintOf(_looks);
    return tint ? *tint : Color();
}

void OssaController::SetColor(const Color& color) {
    if (Color* tint = TintOf(_looks)) *tint = color;
}

void OssaController::SetSlotColor(const std::string& slot, const Color& color) {
    if (Figure()) Figure()->TintSlot(slot, color);
}

void OssaController::SetSlotColorWithSlotPrefix(const std::string& prefix, const Color& color) {
    if (Figure()) Figure()->TintSlots(prefix, color);
}

void OssaController::SetOssaColor(const Color& color) {
    constexpr float Thickness = 0.4f;
    // The alpha of the given colour is ignored: the strength is fixed, and SetNormalEffect takes
    // just that back to 0.
    if (Figure()) Figure()->Wash = {color.R, color.G, color.B, Thickness};
}

void OssaController::SetNormalEffect() {
    if (Figure()) Figure()->Wash.A = 0;
}

// --- What is kept at bones ------------------------------------------------------------------------------------------

void OssaController::SyncPos(Ref<Node> object, const std::string& bone) {
    // Stays in the list until ResetData; the same object given twice is placed twice, and the
    // later bone wins.
    if (object && !bone.empty()) _synced.push_back({object, bone});
}

// The two hands stand on different sides of what they hold.
Vec2 OssaController::Offset(Held held) const {
    // An offset of (10, 5) becomes (-10, 5) for the left hand of a figure that looks to the left,
    // and stays (10, 5) for the right hand. When the figure is mirrored, the two change places.
    bool mirrors = Figure() && IsOrientationLeft();
    if (held == Right) mirrors = !mirrors;
    return {mirrors ? -_offsets[held].X : _offsets[held].X, _offsets[held].Y};
}

void OssaController::OnPosed() {
    // A bone at 150 lies at 1.5 in the world, but at 150 in an interface.
    float unit = dynamic_cast<Renderer*>(_looks.Get()) ? 0.01f : 1;  // of the figure, in those of its node
    for (auto& [object, bone] : _synced) {
        if (!object || !Figure()->HasBone(bone)) continue;
        Vec3 at = Host().ToWorld(Figure()->BonePosition(bone) * unit);
        // Keeps its own depth; the bone decides x and y.
        object->SetPosition({at.X, at.Y, object->Position().Z});
        auto held = std::ranges::find(HeldBones, bone);
        if (held == std::end(HeldBones)) continue;
        // Added after the bone's place, in the units of the object's parent and not of the world.
        object->SetLocalPosition(object->LocalPosition() + Vec3(Offset(Held(held - HeldBones))));
    }
}
