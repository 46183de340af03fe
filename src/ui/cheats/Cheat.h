#pragma once
#include <cstdint>
#include <functional>
#include <stdexcept>
#include <string>
#include <vector>

#include "app/core/Registered.h"

// Ends a cheat before it has changed anything; the panel shows why.
struct CheatRefused : std::runtime_error {
    explicit CheatRefused(const std::string& why, std::string title = "")
        : runtime_error(why), Title(std::move(title)) {}
    std::string Title;
};

// What stands in the panel's two fields, 1 and 2. A text that isn't what is asked for refuses the cheat.
class CheatInput {
public:
    CheatInput(std::string first = "", std::string second = "") : _texts{std::move(first), std::move(second)} {}

    const std::string& Text(int field = 1) const { return _texts[field - 1]; }
    int Number(int field = 1) const;
    int NumberOr(int ifEmpty, int field = 1) const { return Text(field).empty() ? ifEmpty : Number(field); }
    int CountOr(int ifEmpty, int field = 1) const;  // not below 0
    float Decimal(int field = 1) const;

private:
    std::string _texts[2];
};

enum class CheatPanel { Stays, Closes };

// One entry of the cheat panel. It can be run by either of its titles.
struct DebugCfg {
    std::string TitleStr;
    std::string English;  // shown beside a title in another language; says what the fields take
    std::function<void(const CheatInput&)> ClickCallBack;
    CheatPanel Afterwards = CheatPanel::Stays;
    std::function<void()> onDelete = nullptr;  // gives the entry a cross that takes it away
};

// A feature's tab of the panel, added from its own folder. Rows with the same place make one tab.
//   static const Registered<CheatTab> NAMELESS{{41, "连赢活动2", "Win streak", &Model::GetDebugCfg}};
//   {"设置为指定进度", "Set the wins (1: count)", [](auto& in) { SetWins(in.Number()); }, CheatPanel::Closes},
// Tests run an entry by RunCheat("Win streak/Set the wins", "3"), from debug/cheats/DebugModel.h.
struct CheatTab {
    int Place;
    const char *TitleStr, *English;
    std::vector<DebugCfg> (*GetDebugCfg)();  // asked anew whenever the tab is shown
};

// What a cheat has to tell, in the common dialog; a report has more room.
void CheatMessage(const std::string& text, const std::string& title = "");
void CheatReport(const std::string& text, float width = 1200);
inline constexpr float NarrowReport = 660;
