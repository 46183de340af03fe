#pragma once
#include "engine/motion/Figure.h"
#include "engine/motion/Tween.h"

// Drives the figure on its node: guests, staff, pets, props. Plays animations by name, calls back at their end, mirrors
// and tints the figure, and keeps other objects at its bones. A figure looks to the left by itself.
class OssaController : public Component {
public:
    float DefaultMixDuration = 0.1f;  // from one animation into the next

    void ResetData();  // before the figure is used again

    // Without the animation it answers false, and calls back at once. The callback comes once, also from a loop; never
    // when another animation takes this one's place. With seconds it comes after so much real time instead.
    bool Play(const std::string& animation, bool loop, Action callback = nullptr, float seconds = 0,
              float timeScale = 1);
    bool PlayOnece(const std::string& animation, Action callback = nullptr) {
        return Play(animation, false, std::move(callback));
    }
    bool PlayLoop(const std::string& animation) { return Play(animation, true); }
    bool PlayPetAnim(const std::string& animation, float startTime = 0, bool init = false);  // a loop, from a time on
    void Pause();
    void Resume();

    bool HasAnimation(const std::string& animation) const { return Figure() && Figure()->Has(animation); }
    float GetAnimationDuration(const std::string& animation) const;  // 1 for one that isn't there
    const std::string& CurrentAnimationName() const { return _current; }
    float CurrentDuration() const { return Figure() ? Figure()->Length(_current) : 0; }

    void FlipX(bool mirrored);
    bool IsOrientationLeft() const { return !Figure() || !Figure()->FlipX; }
    void SetSkin(const std::string& skin);
    Color GetColor() const;
    void SetColor(const Color& color);
    void SetSlotColor(const std::string& slot, const Color& color);
    void SetSlotColorWithSlotPrefix(const std::string& prefix, const Color& color);
    void SetHotEffect() { SetOssaColor({1, 0, 0}); }
    void SetColdEffect() { SetOssaColor({0, 0, 1}); }
    void SetOssaColor(const Color& color);
    void SetNormalEffect();

    // Keeps an object at a bone. At the hands, "food" and "cat" it stands off by an offset that turns with the figure.
    void SyncPos(Ref<Node> object, const std::string& bone);
    void SetLeftOffset(Vec2 offset) { _offsets[Left] = offset; }  // the main hand's
    void SetRightOffset(Vec2 offset) { _offsets[Right] = offset; }
    void SetFoodOffset(Vec2 offset) { _offsets[Food] = offset; }
    void SetCatOffset(Vec2 offset) { _offsets[Cat] = offset; }
    Vec2 GetLeftOffset() const { return Offset(Left); }
    Vec2 GetRightOffset() const { return Offset(Right); }
    Vec2 GetFoodOffset() const { return Offset(Food); }
    Vec2 GetCatOffset() const { return Offset(Cat); }

    Ref<Node> RootTransform() const { return Host().Parent(); }

private:
    enum Held { Left, Right, Food, Cat, HeldCount };
    static const char* const HeldBones[HeldCount];
    struct Synced {
        Ref<Node> Object;
        std::string Bone;
    };

    void OnCreate() override;
    FigurePlayer* Figure() const { return _looks ? _figure : nullptr; }  // none before the node was first active
    bool Start(const std::string& animation, bool loop, float mix, Action callback);
    float MixInto(const std::string& animation) const;
    void OnPosed();
    Vec2 Offset(Held held) const;

    Ref<Component> _looks;
    FigurePlayer* _figure = nullptr;  // the same
    std::string _current;
    std::vector<Synced> _synced;
    Vec2 _offsets[HeldCount];
    Tween _delayedCall;
};
