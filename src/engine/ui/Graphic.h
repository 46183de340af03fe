#pragma once
#include <functional>
#include <optional>

#include "engine/draw/Font.h"
#include "engine/ui/Canvas.h"

class Painter;

// Anything an interface shows. It fills its node's rectangle.
class Graphic : public Component {
public:
    Color Tint;
    bool TakesHits = true;
    bool Grey = false;

    Graphic() { _role = Role::Graphic; }
    virtual void Paint(Painter& painter) = 0;          // in the node's units; its place is set
    virtual Vec2 PreferredSize() const { return {}; }  // what a layout gives it
    Ref<Canvas> OnCanvas() const { return Host().GetAbove<Canvas>(); }
    void SetAlpha(float alpha) { Tint.A = alpha; }

protected:
    void CopyLook(const Component& original) override;
};

// Asked when a graphic on the same node is under a pointer; false lets the hit through to what lies below. The answer
// may have side effects and run another hit test.
class HitFilter {
public:
    virtual ~HitFilter() = default;
    virtual bool TakesHit(Vec2 screen) = 0;
};

// A sprite in a rectangle.
class Image : public Graphic {
public:
    enum class Style { Simple, Sliced, Tiled, Filled };
    enum class Fill { Horizontal, Vertical, Radial90, Radial180, Radial360 };

    Style Shape = Style::Simple;  // a sprite with slices is drawn as a nine-patch anyway
    bool KeepAspect = false;
    Fill FillBy = Fill::Horizontal;
    int FillOrigin = 0;  // left or right, bottom or top; radial: bottom, right, top, left, and the corners after them
    bool FillClockwise = true;

    const SpritePtr& Picture() const { return _sprite; }
    void SetSprite(SpritePtr sprite);
    void SetSprite(const std::string& path);  // "Atlas/name"
    void SetNativeSize();
    float FillAmount() const { return _fill; }
    void SetFillAmount(float part) { _fill = Clamp01(part); }

    void Paint(Painter& painter) override;
    Vec2 PreferredSize() const override;

protected:
    void CopyLook(const Component& original) override;

private:
    void PaintWhole(Painter& painter, const Rect& place) const;
    SpritePtr _sprite;
    float _fill = 1;
};

// Text with tags, wrapped and aligned in its rectangle.
class Label : public Graphic {
public:
    const std::string& Text() const { return _text; }
    void SetText(std::string text);
    void SetColor(const Color& color) { Tint = color; }
    TextStyle Style() const;                // with its present colour
    void SetStyle(const TextStyle& style);  // its colour becomes the tint
    void SetFontSize(float size);

    Align Across = Align::Center;
    VerticalAlign Down = VerticalAlign::Middle;
    bool Wrap = true, RichText = true;
    float SmallestFit = 0;  // shrinks down to this size until it fits; 0: it doesn't
    float Written = 1;      // the part of its letters that is seen; the others keep their place

    void Paint(Painter& painter) override;
    Vec2 PreferredSize() const override;  // the width without wrapping, and the height that the present width needs
    Vec2 SizeFor(const std::string& text, float width = 0) const;
    Vec2 PlaceAfter(const std::string& part) const;  // where its text goes on after this beginning of it

protected:
    void CopyLook(const Component& original) override;

private:
    // What the text was last set with.
    struct Setting {
        Vec2 Room;
        Align Across;
        bool RichText, Wrap;
        float SmallestFit;
        bool operator==(const Setting&) const = default;
    };
    const TextBlock& Block() const;  // set again when text, style or room have changed
    void Forget();

    std::string _text;
    TextStyle _style;
    mutable TextBlock _block;
    mutable std::optional<Setting> _setting;
    mutable float _ownWidth = -1;  // on one line; below 0: not measured yet
};

// A picture that isn't a sprite of an atlas: photographs, what a camera has drawn.
class RawImage : public Graphic {
public:
    TexturePtr Picture;
    Rect Uv{0, 0, 1, 1};
    void Paint(Painter& painter) override;

protected:
    void CopyLook(const Component& original) override;
};

// A dark screen with a hole in it that has a soft edge. It takes hits outside the hole, also when it is fully clear.
class Spotlight : public Graphic, public HitFilter {
public:
    enum class Shape { None, Round, Rectangle };
    Shape Hole = Shape::None;
    Vec2 Center, HalfSize;  // in this node's units
    float SoftEdge = 20;
    bool HoleTakesHits = false;

    void Paint(Painter& painter) override;
    bool TakesHit(Vec2 screen) override;

protected:
    void CopyLook(const Component& original) override;
};

// Cuts all below it, hits too, to its rectangle, turned or not.
class Mask : public Component {
public:
    bool ShowsGraphic = true;  // its own one

    Mask() { _role = Role::Mask; }

protected:
    void CopyLook(const Component& original) override;
};
