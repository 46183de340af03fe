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
    static void ShowLackResMsgBox(int resourceId, Action onClose);  // the player has too little of something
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

// Holds the player until something has come from outside, or until the time is over.
class Global {
public:
    static void ShowUIWaiting(float timeOut, Action onTimeOut = nullptr);
    static void HideUIWaiting();
    static bool IsUIWaiting();
    static void ShowHint(const std::string& text);  // in meta/present, with its window
};
