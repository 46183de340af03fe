#pragma once
#include <string>

#include "engine/content/Template.h"
#include "engine/core/Delegate.h"
#include "engine/draw/Sprite.h"
#include "engine/scene/Node.h"

class Image;

// What copies are made of: a template, or a node that is there.
class Original {
public:
    Original(std::nullptr_t = nullptr) {}
    Original(TemplatePtr templet) : _templet(std::move(templet)) {}
    Original(Ref<Node> node) : _node(node) {}
    Original(Node& node) : _node(node) {}
    explicit operator bool() const { return _templet || _node; }
    std::unique_ptr<Node> Make() const;

private:
    TemplatePtr _templet;
    Ref<Node> _node;
};

// The way of something that flies through the interface, in the units of the world: a soft curve, bent towards a
// control point.
struct FlightPath {
    Vec2 From, Control, To;
    float Seconds = 1;
    Ref<Node> Target = nullptr;  // a place that moves
    float Flown = 0;

    static Vec2 Bezier(float t, Vec2 a, Vec2 b, Vec2 c);
    bool Move(Node& node, float seconds);  // false when it had arrived before
};

// How something flies beyond its way, and what happens where it lands.
struct FlightOptions {
    float Scale = 1;  // of its picture
    float Delay = 0;
    float DelayDestroy = 2;  // for how long it stays after it has landed
    Ref<Node> EndTrans;      // gives a jump when it lands
    bool PlayFeedback = true;
    bool PlayEndScale = true;  // its picture pops away
};

// The base of what flies.
class Flight : public Component {
public:
    FlightPath Path;
    float Delay = 0;

protected:
    void OnFrame() override;
    virtual void Land() = 0;
    // The picture is that of the child Image, or the first there is.
    void ShowPicture(const SpritePtr& sprite, float scale);
    Ref<Image> Picture() const;
    bool _landed = false;
};

// Something made for one flight. EffectManager sends it off.
class EffectFly : public Flight {
public:
    std::string SoundFlying, SoundAttach, FeedBackSound;
    std::string FeedbackEffectRes = "vfx_Feedback_001";
    FlightOptions How;

    void InitData(const SpritePtr& sprite, const FlightPath& path, const FlightOptions& how);
    Wait WaitFly() const;  // co_await: until it has landed or is gone
    void SetCustomParent(Node& parent) { Host().SetParent(parent); }
    void StopAndDestroy() { Host().Destroy(); }

private:
    void OnStart() override;
    void Land() override;
    void PlayFeedback();
};

// What happens to an object of a pool that flies.
struct EffectData {
    Ref<Node> Target;        // the object; or
    std::string EffectName;  // the effect that one is taken of
    SpritePtr Sprite;
    Vec2 SrcPos, DestPos, ControlPos;
    float Time = 1;
    Action OnArrival;
    float Scale = 1, Delay = 0, DelayDestroy = 2;
    Ref<Node> EndTrans;
    bool PlayFeedback = true, PlayEndScale = false, HideImageEnd = false, ShowEffect = true;
    std::string FeedbackEffect = "vfx_Feedback_001";
};

// The flight of such an object, which can start again and again.
class EffectFlyCache : public Flight {
public:
    std::string Sound;
    void Init(const EffectData& data, Delegate<void(Node&)> clean);
    void Clean();  // gives the object back

private:
    void Land() override;
    EffectData _data;
    Delegate<void(Node&)> _clean;
};
