#pragma once
#include <string>

#include "engine/core/Singleton.h"

// Commands that the console and the cheat panel share, and switches that last until the game ends.
struct DebugCmdExecute : Singleton<DebugCmdExecute> {
    bool OpenAllModule = false, ShowDebugInfo = false, isFBFriendVersion = true;
    static bool& isFBVersion();  // all guides of the GuideSubSystem count as finished

    static void ClearStorage();  // and all preferences
    static void QuitApp();
    static void ClearPopupInterval();
    static void SetRenderTextureAntiAliasing(int level);
    static void SendNotification();
    static void SendAppRequest();
    static void LogInElsewhere();
    // Onto the clipboard and into the log: a line for each file, with its name, time and size as {0} to {2}.
    static void CopyDownloadList(const char* lineFormat);

    // Past all rules of the game.
    static void TryShowInterstitial();
    static void TryShowRewardedVideo();
    static std::string GetAdBufferStatus();
    static void ClearAdCountAndCD();
};

namespace ServerCMD {

void ClaimEmailAward(const std::string& mailId);  // on the server alone: nothing is granted
void ShowServerError(int errorCode);
void ShowMinSupportedVersion();

}  // namespace ServerCMD
