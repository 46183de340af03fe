#pragma once
#include <string>
#include <vector>

#include "engine/motion/Tween.h"
#include "engine/scene/Node.h"
#include "services/notices/NoticeUIData.h"

class Button;
enum class UIWindowType;

// What all windows do alike.
class CommonUtils {
public:
    // --- Windows that appear and go --------------------------------------------------------------------------------
    // The panel springs up. One that was closing stays.
    static Tween TweenOpen(Ref<Node> panel, Action onDone = nullptr);
    // It gives a last bounce, and may fade with all that is on its parent. Closing the window is up to onDone:
    //   CommonUtils::TweenClose(_root, {this, [this] { CloseWindowWithinUIMgr(true); }});
    static Tween TweenClose(Ref<Node> panel, Action onDone = nullptr, bool fade = false);
    static Tween TweenAlpha(Node& node, float to, float seconds);  // of all that is on the node

    static void OpenCommonConfirmWindow(const NoticeUIData& data);  // as a PopupTip
    static void OpenCommonConfirmWindow(const NoticeUIData& data, UIWindowType type);

    // --- Answers to a touch ----------------------------------------------------------------------------------------
    static Tween TweenBuyBoost(Node& node);
    static void DoScale(Ref<Node> node, bool onlyTagged = false);   // or all with the tag "DoScale" on it
    static std::vector<Ref<Node>> FindDoScaleChildren(Node& root);  // and itself; active ones

    // Calls the action at the end of the click's frame. Until the next one nothing else can be clicked.
    static void AddClickListener(Ref<Button> button, Action action);

    // Takes all clicks until it is closed again.
    static void OpenGlobalMask();
    static void CloseGlobalMask();
    // The same for one bubble: closes after some seconds (0: never) or at a click, and then calls the action.
    static void BubbleCloseButton(Action onClose, float seconds = 0, bool canClick = true);

    // --- Places and texts ------------------------------------------------------------------------------------------
    static void AddChild(Node& parent, Node& child);                 // in its middle, upright and at its own size
    static Vec2 ScreenToCanvasPos(const Node& parent, Vec2 screen);  // in the parent's units
    static std::string GetItemText(int itemId, int count);           // "x3", or how long the item lasts
    static std::string GetInfinityEnergyNumText(int seconds);        // "30min", "1.5h"

    // --- Later -----------------------------------------------------------------------------------------------------
    // Start them on whatever they should end with.
    static Routine DelayWork(float seconds, Action action);
    static Routine EndOfFrameWork(Action action);
    static Routine DelayFrameWork(int frames, Action action);
};
