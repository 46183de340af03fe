#pragma once
#include <string>

#include "engine/core/Singleton.h"
#include "engine/ui/Graphic.h"
#include "ui/notices/NoticeUIData.h"
#include "ui/notices/UIMsgBoxController.h"

// Messages above all windows.
class UIInterface {
public:
    // In the next frame. Without a close button the back key doesn't take it away either.
    static void ShowMsgBox(NoticeUIData message);
    static void ShowMsgBoxWithTexture(const UIMsgBoxController::PopupInfo& message);  // also in the next frame
    static void ShowLackResMsgBox(int resourceId, Action onClose);  // in meta/present: whatever the answer
    static void ShowRateUsUI();                                     // in guide/popups, with its window
};

// Switches that the cheats set.
struct GlobalData : Singleton<GlobalData> {
    bool g_ShowId = false;  // each cell of the decorations shows its number
};

// Pictures by name. One that isn't there leaves the image as it is; an empty name clears it.
class UIUtils {
public:
    static void SetImage(const Ref<Image>& image, const std::string& path);
    static void SetAtlasImage(const Ref<Image>& image, const std::string& atlasName, const std::string& spriteName);
};

// Small services for any window.
class Global {
public:
    // Holds the player until something has come from outside, or until the time is over.
    static void ShowUIWaiting(float timeOut, Action onTimeOut = nullptr);
    static void HideUIWaiting();
    static bool IsUIWaiting();
    static void ShowHint(const std::string& text);  // in meta/present, with its window

    static std::string GetSignResName(std::string_view kind);  // the picture of the badge "prize" or "new"; else ""
    static void SetLocal(Node& root);  // the texts at and below it are keys: puts in what they stand for

    static bool IsPadScreen();  // it isn't as tall as an upright phone's
    // Shows the one of two children that is made for this screen, and hides the other.
    static Ref<Node> GetParObjByPlatform(Node& parent, std::string_view padName, std::string_view phoneName);
    static void FitIphoneXTransform(Node& node);  // moves it down, below a notch
};
