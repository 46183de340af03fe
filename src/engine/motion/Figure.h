#pragma once
#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/draw/Camera.h"
#include "engine/ui/Graphic.h"

// A cut-out figure: bones, slots that hang sprites on them, skins, and animations. A text of its own, one line a thing:
//
//   bone body root 0 60                     name, parent, place, angle, length
//   slot head head Guests/head_1            name, bone, sprite; the order is that of drawing
//   skin red  torso=Guests/torso_red
//   animation walk 0.8 loop
//     arm_l angle 0: -20  0.4: 20  0.8: -20
struct FigureData;
using FigurePtr = std::shared_ptr<const FigureData>;
FigurePtr ParseFigure(std::string_view text, std::string* error = nullptr);

// Plays a figure on one track. Each completion of a loop is told; an animation that another one replaces never
// completes; one that the figure lacks completes at once.
class FigurePlayer {
public:
    using Completed = Delegate<void(const std::string&)>;

    float Speed = 1;       // of the whole figure
    float EntrySpeed = 1;  // of the running animation
    float Mix = 0.15f;     // seconds to blend from one animation into the next
    bool FlipX = false;
    Color Tint;

    void SetFigure(FigurePtr figure);
    const FigurePtr& Figure() const { return _figure; }
    bool Has(const std::string& animation) const;
    float Length(const std::string& animation) const;
    bool Play(const std::string& animation, bool loop, Completed completed = nullptr);
    const std::string& Animation() const { return _animation; }
    float Time() const { return _time; }
    void SetTime(float time) { _time = time; }
    void Stop();  // back to the pose it was drawn in

    void SetSkin(const std::string& skin);  // "a+b": both, the later wins
    const std::string& Skin() const { return _skin; }
    bool HasSkin(const std::string& skin) const;
    void TintSlots(const std::string& prefix, const Color& color);
    bool HasBone(const std::string& bone) const;
    Vec2 BonePosition(const std::string& bone) const;  // in the figure's units, 100 to one of the world's

    void Step(float seconds);
    void PaintFigure(Painter& painter) const;
    Delegate<void()> Posed;  // after each step

private:
    struct Bone;
    void Pose();
    FigurePtr _figure;
    std::string _animation, _skin;
    float _time = 0, _mixed = 0;
    bool _loop = false;
    Completed _completed;
    std::vector<Affine> _pose;
    std::vector<Vec3> _mixFrom;
    std::map<std::string, Color> _slotTints;
};

// A figure in the world, and one in an interface.
class FigureRenderer : public Renderer, public FigurePlayer {
public:
    void Paint(Painter& painter) override;

protected:
    void OnAnimate() override;
    void CopyLook(const Component& original) override;
};

class FigureGraphic : public Graphic, public FigurePlayer {
public:
    void Paint(Painter& painter) override;

protected:
    void OnAnimate() override;
    void CopyLook(const Component& original) override;
};
