#pragma once
#include "engine/ui/Graphic.h"
#include "ui/window/UIWindow.h"

// The base of tips. They stand beside a node of another window, and go when that does. Only their bubble takes hits: a
// press beside it reaches what lies below, and closes the tip.
class TipBox : public UIWindow, public HitFilter {
public:
    bool TakesHit(Vec2 screen) override;

protected:
    enum class ClosesBy { AnyPress, PressOutside, Itself };
    ClosesBy _closesBy = ClosesBy::PressOutside;
    Ref<Node> _bubble;

    void StartAnew(const Ref<Node>& beside);  // forgets that it was to close
    void CloseAfter(float seconds = 0);       // and the end of that frame
    static void SetText(Label& label, const std::string& text, float widest);

private:
    Routine Close(float seconds);
    Routine CloseWith(Ref<Node> node);
    bool _startRemove = false;
};

// A bubble with a text. It points at the node's middle, moved by the offset, in the node's units.
class TipBoxController : public TipBox {
public:
    // A duration above 0 closes it too.
    static void ShowTip(const std::string& msg, Ref<Node> node, int offsetX = 0, int offsetY = 0, float duration = -1);
    static void ShowTipWithDuration(const std::string& msg, Ref<Node> node, float duration, int offsetX = 0,
                                    int offsetY = 0);  // no press closes it
    // The arrow is at the side that the name tells.
    static void ShowTipTop(const std::string& msg, Ref<Node> node, int offsetX = 0, int offsetY = 0,
                           float duration = -1);
    static void ShowTipLeft(const std::string& msg, Ref<Node> node, int offsetX = 0, int offsetY = 0);
    static void ShowTipRight(const std::string& msg, Ref<Node> node, int offsetX = 0, int offsetY = 0);
    static void CloseTipLeft();

    void ShowTipMsg(const std::string& msg, const Ref<Node>& node, int offsetX = 0, int offsetY = 0);

private:
    static Ref<TipBoxController> Open(const char* path, const std::string& msg, const Ref<Node>& node, int offsetX,
                                      int offsetY);
    void PrivateAwake() override;
    Ref<Label> _text;
    Ref<Node> _back;
};

struct TipBoxItemInfo {
    SpritePtr ItemSprite;  // none: its usual one
    int ItemId = 0, ItemCount = 0;
};

// A bubble with a title and items, which scroll when they are many. It stays inside of the screen.
class TipBoxItemsController : public TipBox {
public:
    enum class TipBoxItemDir { Up, Down, Left, Right };  // Down and Right: with an arrow there
    static void ShowTip(const std::string& title, const std::vector<int>& ids, const std::vector<int>& counts,
                        Ref<Node> node, TipBoxItemDir dir, Vec2 offset, bool needChangeWidth = false);
    static void ShowTip(const std::string& title, const std::vector<TipBoxItemInfo>& items, Ref<Node> node,
                        TipBoxItemDir dir, Vec2 offset, bool needChangeWidth = false);
    static void HidTip();

private:
    void PrivateAwake() override;
    void Init(const std::string& title, const std::vector<TipBoxItemInfo>& items, const Node& node, TipBoxItemDir dir,
              Vec2 offset, bool needChangeWidth);
    void AutoAdapt();
    Ref<Node> _root, _scroll, _content, _arrowDown, _arrowRight;
    Ref<Label> _title;
};

// A bubble with a text and a row of rewards, right beside the node.
class TipBoxWithRewardController : public TipBox {
public:
    enum class TipBoxArrow { None, Top, Bottom, Left, Right };  // the side of the bubble that has the arrow
    static void ShowTip(const std::string& msg, const std::vector<TipBoxItemInfo>& items, Ref<Node> node,
                        Vec2 offset = {}, TipBoxArrow arrow = TipBoxArrow::Bottom, float duration = -1);
    // The items as tables write them: "101,5;601,1".
    static void ShowTip(const std::string& msg, const std::string& items, Ref<Node> node, Vec2 offset = {},
                        TipBoxArrow arrow = TipBoxArrow::Bottom, float duration = -1);
    static void ShowTip(const std::string& msg, const std::vector<int>& ids, const std::vector<int>& counts,
                        Ref<Node> node, Vec2 offset = {}, TipBoxArrow arrow = TipBoxArrow::Bottom, float duration = -1);

private:
    void PrivateAwake() override;
    void Show(const std::string& msg, const std::vector<TipBoxItemInfo>& items, const Ref<Node>& node, Vec2 offset,
              TipBoxArrow arrow, float duration);
    Ref<Label> _text;
    Ref<Node> _items, _itemModel;
};
