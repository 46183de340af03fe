/*
 * Shifts the clock of the local server from a tab of the cheat panel: the buttons work out a new
 * offset in milliseconds, and SetServerAhead applies it and loads the game anew.
 */
#include "net/APIManager.h"
#include "net/server/LocalServer.h"
#include "player/scene/SceneFsm.h"
#include "ui/cheats/Cheat.h"

using Ferrunkit::Network::LocalServer;

// The game loads anew: only then does it ask for the time and for all that hangs on it.
static void SetServerAhead(int64_t milliseconds) {
    LocalServer::Instance().SetAhead(milliseconds);
    Ferrunkit::Network::API::APIManager::Instance().HeartBeat();
    SceneFsm::Instance().LoadAnew();
}

static void MoveServerBy(int hours) {
    constexpr int TenYears = 10 * 365 * 24;
    int64_t ahead = LocalServer::Instance().Ahead() + hours * 3'600'000LL;
    // Checked before anything is set, so a refused move leaves the clock alone. The limit is
    // 87,600 hours: 9999 days make 239,976 and are refused from today.
    if (std::abs(ahead / 3'600'000) > TenYears) throw CheatRefused("The server stays within ten years of today.");
    SetServerAhead(ahead);
}

static std::vector<DebugCfg> GetServerDateCfg() {
    std::string now = Format("{0:yyyy-MM-dd HH:mm} UTC", Date{int64_t(LocalServer::Time())});
    return {
        {now, "Move by days (1: days)", [](auto& in) { MoveServerBy(std::clamp(in.NumberOr(1), -9999, 9999) * 24); }},
        {"Move by hours (1: hours)", "", [](auto& in) { MoveServerBy(in.NumberOr(1)); }},
        {"Back to today", "", [](auto&) { SetServerAhead(0); }},
    };
}

static const Registered<CheatTab> NAMELESS{{66, "Server's date", "", &GetServerDateCfg}};
