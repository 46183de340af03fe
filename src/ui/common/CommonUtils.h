#pragma once
#include <cstdint>
#include <string>
#include <vector>

#include "engine/data/Format.h"
#include "engine/motion/Tween.h"
#include "engine/scene/Node.h"
#include "ui/notices/NoticeUIData.h"

class Animator;
class Button;
class Image;
class Slider;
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

    // --- Places and screens ----------------------------------------------------------------------------------------
    static void AddChild(Node& parent, Node& child);                 // in its middle, upright and at its own size
    static Vec2 ScreenToCanvasPos(const Node& parent, Vec2 screen);  // in the parent's units
    // Windows look festive on the map of an event: shows the background's child Activity there, else Normal.
    static void SetUIBgTheme(const Ref<Node>& background);
    static bool IsLE_16_10();          // the screen is that of a tablet, no longer than 16:10 whichever way it is held
    static bool IsWideScreenDevice();  // it is at most half as wide again as it is high

    // --- Animations ------------------------------------------------------------------------------------------------
    static float GetAnimTime(const Animator& animator, const std::string& clip);  // in seconds; 1 when there is none
    // Plays one state for its length, then another one if it is named, and calls the action.
    static Routine PlayAnimation(Ref<Animator> animator, std::string state, std::string endState = "",
                                 Action onDone = nullptr);
    static Tween DoProgressJump(Slider& slider, float from, float to, float seconds, Action onDone = nullptr);

    // --- Items -----------------------------------------------------------------------------------------------------
    // These stand in meta/present, and are for the floors from there up.
    static std::string GetItemText(int itemId, int count);  // "x3", or how long the item lasts
    // A reward, of which there may be more than the least: "3", or "3-5". Either of the two may be missing.
    static void SetRewardIconAndCount(Ref<Image> icon, Ref<Label> count, int itemId, int least, int most = 0,
                                      const std::string& prefix = "", bool nativeSize = false);
    static std::string GetLocalizedPriceString(int shopId);  // what the player pays for an offer of the shop

    // --- Levels: an id is the map's times 1000, and the level's number ---------------------------------------------
    static constexpr int GetMapIdByLevelId(int levelId) { return levelId / 1000; }
    static constexpr int GetLevelIndex(int levelId) { return levelId % 1000; }
    static constexpr int GetSubLevelFromLevelId(int levelId) { return levelId % 10; }
    static bool IsPassedLevel(int levelId);  // the player's latest level of the main line is this one, or a later one

    // --- Spans of time ---------------------------------------------------------------------------------------------
    // "02:30:59"; from a day on "3d 4h", or in full "3d 04:30".
    static std::string FormatLongToTimeStr(int64_t milliseconds, bool full = false);
    static std::string GetInfinityEnergyNumText(int seconds);  // "30min", "1.5h"

    // --- The server's time -----------------------------------------------------------------------------------------
    // In milliseconds; 0 when it isn't known. Whoever asks before the first answer has the server asked.
    static int64_t GetLastSyncServerTime();
    static int64_t GetLastLoginTime();
    static int64_t ProcessServerTimeValidate(int64_t time, std::string_view from);  // 0 for one that can't be
    static int64_t GetServerTomorrowTimestamp(int64_t time);                        // the next 00:00 UTC
    // What a server told at that time, in seconds as text, still holds after so many seconds.
    static bool IsLocalConfigValid(std::string_view fetchedAt, int coolDown);

    // --- Numbers and colours ---------------------------------------------------------------------------------------
    // More of these in app/util: TextUtils, TimeUtils, StringExtension.
    static int RandomWeightIndex(const std::vector<int>& weights);  // -1 when no weight is above 0
    static int ToInt32(std::string_view text, int otherwise);
    static Color HexToColor(std::string text);  // digits that are left out are 0, an alpha that is left out is FF
    static int64_t GetUtcNow();                 // by the device, in milliseconds
    static Date ConvertFromUnixTimestamp(int64_t milliseconds) { return {milliseconds}; }

    // --- Later -----------------------------------------------------------------------------------------------------
    // Start them on whatever they should end with.
    static Routine DelayWork(float seconds, Action action);
    static Routine EndOfFrameWork(Action action);
    static Routine DelayFrameWork(int frames, Action action);
};
