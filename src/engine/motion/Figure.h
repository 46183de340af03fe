#pragma once
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/draw/Camera.h"
#include "engine/motion/Clip.h"
#include "engine/ui/Graphic.h"

// A cut-out figure: bones, slots that hang sprites on them, skins, and animations. A text of its own, one line a thing:
//
//   from Figures/person                       all that one has; what follows adds to it or takes its place
//   bone body - 0 32                          name, parent (- for none), place, angle
//   bone head body 1 40
//   slot face head Guests/face #ffe0c0        name, bone, sprite (- for none), tint; drawn in this order
//   skin red   torso=Guests/torso_red  arm*=Guests/arm_red  hair*=#c8592e  hat=-
//   animation walk 0.8s
//     body     at 0: 0 0  0.2: 0 3  0.4: 0 0
//     body     angle 0: -2  0.4: 2  0.8: -2
//     eyes     sprite 0: Guests/eyes_open  0.6: Guests/eyes_closed
//   animation run 0.5s like walk              the same in that time, but for the tracks that follow
//   mirrored                                  the sprites look to the right: figures look to the left by themselves
//
// Bones move by at, angle and scale, from where they are drawn; slots change by sprite, tint and alpha. Keys are those
// of clips.
struct FigureData {
    struct Bone {
        std::string Name;
        int Parent = -1;
        Vec2 Place;
        float Angle = 0;
    };
    struct Slot {
        std::string Name;
        int Bone = 0;
        std::string Picture;
        Color Tint;
    };
    struct Dress {  // what a skin does to one slot
        int Slot = 0;
        std::optional<std::string> Picture;
        std::optional<Color> Tint;
    };
    struct Track {
        int Target = 0;  // a bone or a slot
        ClipTrack Keys;
    };
    struct Animation {
        std::string Name;
        float Length = 0;
        std::vector<Track> Tracks;
    };
    std::vector<Bone> Bones;  // parents first
    std::vector<Slot> Slots;
    std::map<std::string, std::vector<Dress>> Skins;
    std::vector<Animation> Animations;
    bool Mirrored = false;

    const Animation* Find(std::string_view animation) const;
};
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
    Color Wash{1, 1, 1, 0};  // a colour that lies over all of it; its alpha says how thickly

    // With the skins that it always wears, below those that it is told to.
    void SetFigure(FigurePtr figure, const std::string& look = "");
    const FigurePtr& Figure() const { return _figure; }
    bool Has(const std::string& animation) const { return _figure && _figure->Find(animation); }
    float Length(const std::string& animation) const;  // 0 for none
    bool Play(const std::string& animation, bool loop, Completed completed = nullptr);
    const std::string& Animation() const;
    float Time() const { return float(_time); }  // since its start, through all loops
    void SetTime(float time);
    void Stop();  // back to the pose it was drawn in

    void SetSkin(const std::string& skin);  // "a+b": both, the later wins; "" or "default": its look alone
    const std::string& Skin() const { return _skin; }
    bool HasSkin(const std::string& skin) const;
    void TintSlot(const std::string& slot, const Color& color);
    void TintSlots(const std::string& prefix, const Color& color);
    bool HasBone(const std::string& bone) const { return FindBone(bone) >= 0; }
    Vec2 BonePosition(const std::string& bone) const;  // in the figure's units, 100 to one of the world's
    Rect Extent() const;                               // of all that is seen of it now

    void Step(float seconds);
    void PaintFigure(Painter& painter, const Color& tint) const;
    Delegate<void()> Posed;  // after each step

protected:
    void Animate();  // a step of the frame's length
    void CopyFigure(const FigurePlayer& original);

private:
    struct BonePose {
        Vec2 At;
        float Angle = 0;
        Vec2 Scale{1, 1};
    };
    struct SlotLook {
        std::string Worn, Shown;              // sprites: of its skin, and the one that Picture is
        const std::string* Wanted = nullptr;  // by the present pose
        SpritePtr Picture;
        Color Skin, Own, Now;  // tints: by skin, by TintSlots, by the animation
    };
    int FindBone(std::string_view bone) const;
    void Wear(const std::string& skins);
    void Advance(double seconds);
    void Pose();
    void Apply(const FigureData::Track& track, float time);
    template <class F>
    void ForEachPicture(F&& call) const;
    Affine Outer() const;  // from the bones to the figure's units

    FigurePtr _figure;
    std::string _look, _skin;
    const FigureData::Animation* _animation = nullptr;
    double _time = 0;
    float _mixed = 0, _mixing = 0;  // seconds of the blend, passed and in all
    int _ends = 0;                  // of loops that have been told
    uint32_t _run = 0;              // counts animations, to notice a new one
    int _startedIn = 0;             // the frame: time passes from there on
    bool _loop = false;
    Completed _completed;
    std::vector<BonePose> _bones, _mixFrom;
    std::vector<Affine> _places;
    std::vector<SlotLook> _slots;
};

// A figure in the world, and one in an interface. It stands on its node's pivot.
class FigureRenderer : public Renderer, public FigurePlayer {
public:
    void Paint(Painter& painter) override;

protected:
    void OnAnimate() override { Animate(); }
    void CopyLook(const Component& original) override;
};

class FigureGraphic : public Graphic, public FigurePlayer {
public:
    void Paint(Painter& painter) override;

protected:
    void OnAnimate() override { Animate(); }
    void CopyLook(const Component& original) override;
};
