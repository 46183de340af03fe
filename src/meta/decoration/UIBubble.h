#pragma once
#include <optional>

#include "engine/motion/Tween.h"
#include "meta/decoration/BubbleLayout.h"
#include "player/flights/TransformFly.h"
#include "ui/nodes/UIScenodeWrapper.h"

class RoomNode;
class UIDecorationMainController;

// Floats over a place of the room and shows what that needs. The first tap on one that is for sale opens a board with
// its price, the second buys it.
class UIBubble : public UIScenodeWrapper {
public:
    static constexpr Color StarTextColor_On{0.96f, 0.517f, 0.192f}, StarTextColor_Off{0.392f, 0.345f, 0.345f};

    UIBubble(UIDecorationMainController& deco, RoomNode& node, ::Node& clone);
    ~UIBubble() override;

    int Id() const { return _id; }
    RoomNode& Node() const;
    void SetNewNode(RoomNode& node);
    Ref<::Node> RectTransform() const { return Scenode(); }
    Ref<::Node> StarTransform() const;
    SpritePtr IconSprite() const;
    bool IsShowingNotPreview() const { return !_isPreview && IsActive(); }
    bool PendingBubble() const;  // a style is on its way

    void UpdateStatus(bool preview, bool afford);
    void CheckRedPoint();
    void onClick();

    FDGNode AsMarker() const;
    void PlaceAt(Vec2 position);
    void GlideTo(Vec2 position);

    // --- Its board --------------------------------------------------------------------------------------------------
    bool IsShowingBoard() const { return _isShowingBoard; }  // also while that closes
    void ShowBubbleBoard(bool animate);
    void HideStarBoard(std::optional<int> butThatOf);  // none: at once
    void ResetBubbleBoard();
    void UpdateStarState();
    void PlayStarHitEffect();

    // --- In the room of an event: what is missing, for diamonds -----------------------------------------------------
    void ToggleLackBuyPanel(bool active);
    void BuyNode();

private:
    void DressForShowroom();
    bool ShowIcon();
    void ShowPrice(bool afford);
    void InitLackBuyPanel(bool active);
    void Switch(std::string_view path, bool on) const;

    UIDecorationMainController& _deco;
    Ref<RoomNode> _node;
    Ref<::Node> _lackBuyPanel;
    Tween _gliding, _boardClosing;
    int _id;
    bool _isPreview = false, _isShowingBoard = false;
};

// A picture among the bubbles that they make room for.
class UIBubbleIcon : public UIScenodeWrapper {
public:
    UIBubbleIcon(Ref<Node> icon, int nodeId) : UIScenodeWrapper(icon), _id(nodeId) {}
    FDGNode AsMarker() const { return {_id, GetPosition(Space::Self).Flat(), Scenode()->Size().Y, true}; }

private:
    int _id;
};

// How a price flies to the star of a board, and the flash when it has landed there.
constexpr TransformFly::FlyData PriceFlight(float seconds) {
    return {.ObjCount = 1, .Duration = seconds, .ScaleAnimate = true, .ScaleTo = 0.65f};
}
void FlashPriceStar(Ref<Node> effect);
