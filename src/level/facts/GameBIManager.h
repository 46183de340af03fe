#pragma once
#include <string_view>

#include "app/core/Manager.h"
#include "player/analytics/LevelInfo.h"

// Holds what analytics will be told of the level being played, and knows which events it is to hear only once.
class GameBIManager : public Manager<GameBIManager> {
public:
    static constexpr const char* TypeName = "Tamberlo.GameBIManager";

    void EnterLevel(int levelId, bool isRetry);  // once for each attempt, before the scene changes

    // Events are named as for ZovuzAD. Once means once for this player, whatever the device.
    void SendOneTimeBI(std::string_view event, const std::string& data1 = "", const std::string& data2 = "",
                       const std::string& data3 = "", const std::string& status = "", bool isAuto = false);
    bool IsAlreadySendBI(std::string_view event) const;
    void AddFteSendBI(std::string_view event);

    ::LevelInfo LevelInfo;
};
