/*
 * Starts the analytics record of a level attempt, and sends one-time events whose numbers are
 * remembered in the hotel save.
 */
#include "level/facts/GameBIManager.h"

#include "config/core/HotelConfigManager.h"
#include "level/ClientMgr.h"
#include "level/facts/GameHelper.h"
#include "player/analytics/ZovuzAD.h"
#include "save/Save.h"

void GameBIManager::EnterLevel(int levelId, bool isRetry) {
    // The whole record is replaced first, so nothing from the attempt before is left in a field
    // that isn't set here.
    LevelInfo = {};
    LevelInfo.LevelId = levelId;
    LevelInfo.LevelConfigId = HotelConfigManager::Instance().GetLoopLevelId(levelId);
    LevelInfo.EnterMode = isRetry ? "retry" : "entry";
    LevelInfo.GameMode = ToText(ClientMgr::Instance().CurMapMode);
    GameHelper::AddLevelEnterTime(levelId, 1);
}

void GameBIManager::SendOneTimeBI(std::string_view event, const std::string& data1, const std::string& data2,
                                  const std::string& data3, const std::string& status, bool isAuto) {
    if (IsAlreadySendBI(event)) return;
    // Marked before it is sent, so a repeated call for the same event already finds it booked.
    AddFteSendBI(event);
    ZovuzAD::SendGameEvent(event, data1, data2, data3, status, isAuto);
}

bool GameBIManager::IsAlreadySendBI(std::string_view event) const {
    // An event without a number can't be looked up in the save, and is reported as not sent.
    auto number = ZovuzAD::GameEventNumber(event);
    return number && Save::Hotel().FteBiMap.Has(*number);
}

void GameBIManager::AddFteSendBI(std::string_view event) {
    if (auto number = ZovuzAD::GameEventNumber(event)) Save::Hotel().FteBiMap.Set(*number, true);
}
