#pragma once
#include "engine/motion/Tween.h"
#include "engine/ui/Controls.h"

// A leaf of a book: its front is seen on the right, and its back on the left once it has been turned.
struct Paper {
    Ref<Node> Front, Back;
};

// A book whose pages curl as they are turned: by a finger that drags a corner, or by themselves. With paper k open, the
// back of paper k - 1 lies on the left and the front of paper k on the right.
//
// Its parts stand in BookPanel, whose pivot is in its middle: LeftPageTransform and RightPageTransform mark the places
// of pages, ClippingPlane is a mask, and Shadow, ShadowLTR, LeftPageShadow and RightPageShadow are dark at the binding.
class FlipPageEffect : public Component, public TakesDown, public TakesUp, public TakesDrag {
public:
    float PageFlipTime = 1;
    bool Interactable = true;  // fingers may turn pages
    bool EnableShadowEffect = true;
    bool HasTransparentPages = true;  // those below show through
    int StartFlippingPaper = 0, EndFlippingPaper = 1;
    Listeners<> OnFlip;  // after each turn that was completed

    void Init(std::vector<Paper> papers, int initPage);
    int CurrentPaper() const { return _current; }
    void SetCurrentPaper(int paper);  // without turning
    bool IsPageFlipping() const { return _flips; }

    void FlipRightPage();
    void FlipLeftPage();
    void FlipToPage(int paper);  // in one turn; all of them do nothing while a page turns, nor beyond the limits

    void OnDown(PointerEvent& event) override;
    void OnUp(PointerEvent& event) override;
    void OnDrag(PointerEvent&) override {}

private:
    void OnCreate() override;
    void OnFrame() override;
    Vec2 Corner(bool right) const;  // at the bottom of the open book, in the units of the panel
    Vec2 PointerPlace(const PointerEvent& event) const;
    Vec2 HoldToBinding(Vec2 corner) const;

    void ShowSpread(int left, int right);
    void PutOnPage(Node& page, const Node& place, size_t& order);
    void BeginTurn(int to, Vec2 corner);
    void Curl(Vec2 corner);
    void EaseTo(bool right, Action atEnd);
    void EndTurn(bool completed);
    void LayShadow(const Ref<Node>& shadow, const Ref<Node>& page);
    void PlaceInPanel(Node& node, Vec2 place, float angle);

    Ref<Node> _panel, _clip, _leftPlace, _rightPlace;
    Ref<Node> _shadow, _shadowLtr, _leftPageShadow, _rightPageShadow;
    std::vector<Paper> _papers;
    int _current = 0;

    // The page that turns: the face that was seen, and the other one.
    Ref<Node> _lifted, _turned;
    int _to = 0;
    Vec2 _follow, _corner;  // where its corner is pulled to, and where it is
    bool _turns = false, _flips = false, _eases = false;
};
