#pragma once
#include "app/core/Manager.h"
#include "config/hub/AdGiftModules.h"

enum class ChestType;
struct StorageAdBox;

// The gift chest that is offered at home after a level, and that a video opens. What it holds goes by the number of
// chests opened, the rest after it by the number offered. Days are the server's.
class AdsGiftModel : public Manager<AdsGiftModel> {
public:
    static constexpr const char* TypeName = "AdsGiftModel";
    static constexpr const char* TaskTriggerName = "AdsGiftModel";
    using AdBundle = Tamberlo::ConfigHub::AdBox::AdBundle;

    bool OnLevelQuit();  // true: a chest is due, and takes the place of an interstitial
    bool IsCanShowUIAdsGift();
    bool OpenUIAdsGift();        // if it is due and a video is ready
    void ReallyShowUIAdsGift();  // counts an offer
    void OpenUIChest(ChestType chest);
    Row<AdBundle> GenerateAdsRewards();  // none when the tables have no bundle for this chest
    static int GetAdGiftCurrentGroup();

    static void SendShowMsg() { Report("GAME_EVENT_ADGIFT_SHOW"); }
    static void SendCloseShow() { Report("GAME_EVENT_ADGIFT_CLOSESHOW"); }
    static void SendWatchRV() { Report("GAME_EVENT_ADGIFT_WATCH"); }
    static void SendCloseWatchRV() { Report("GAME_EVENT_ADGIFT_CLOSEWATCH"); }
    static void SendCloseQuit() { Report("GAME_EVENT_ADGIFT_CLOSEQUIT"); }

    void DebugShow();
    static void ClearTodayCount();  // the whole record
    static void ClearTodayCD();
    static void DebugClearTodayCount();  // as on the next day
    void DebugShowCD();
    void DebugShowLeftCount();
    void DebugTodayMax();

    bool isEnterGame = false;  // a level has been left since the last offer

private:
    static void Report(const char* event);

    Row<AdBundle> _bundle;
    int _todayMaxCount = 0;
    int _coolDown = 0;  // s
};
