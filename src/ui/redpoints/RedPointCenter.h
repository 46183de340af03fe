#pragma once
#include <deque>
#include <unordered_map>

#include "app/core/Manager.h"

namespace Tamberlo {

// One badge: its key, what it shows, and the one that sums it up.
struct RedPointConfig {
    std::string Key;
    int Index = 0;  // which one a change is of
    int Value = 0;
    bool Leaf = true;
    bool IsSumValue = true;  // else 1 while any of its children is above 0
    RedPointConfig* Parent = nullptr;
    std::vector<RedPointConfig*> Children;
};

// The keys of badges that features name.
namespace RedPointKeys {
inline constexpr const char* UserPortrait_ReminderPrefix = "headinfo.headbutton.head";  // the portrait's id follows
inline constexpr const char* UserFrame_ReminderPrefix = "headinfo.framebutton.frame";   // the frame's id follows
inline constexpr const char* XmasCarnivalButton = "XmasCarnivalButton";
inline constexpr const char* RedPointType_PostCard = "postCard";
inline constexpr const char* RedPointType_PrivilegeCard = "privilegecard";
inline constexpr const char* RedPointType_Exhibition = "exhibition";
inline constexpr const char* RedPointType_Growth = "Growth";
inline constexpr const char* RedPointType_AdTask = "adtask";
inline constexpr const char* RedPointType_AdTaskV2 = "adtaskv2";
inline constexpr const char* RedPointType_BPEaster2022 = "BPEaster2022";
inline constexpr const char* RedPointType_BPMayParty2022 = "BPMayParty2022";
inline constexpr const char* MarchCooking2022Activity = "MarchCooking2022Activity";
inline constexpr const char* SevenDaysCarnival = "SevenDaysCarnival";
inline constexpr const char* RedPointType_IndependenceDayActivity = "IndependenceDayActivity";
inline constexpr const char* RedPointType_RvShop = "RvShop";
inline constexpr const char* RedPointType_ActiveMission = "ActiveMission";
inline constexpr const char* RedPointType_EventConsumeCurrency = "EventConsumeCurrency";
inline constexpr const char* RedPointType_EventConsumeBooster = "EventConsumeCurrency";  // the two share one badge
inline constexpr const char* RedPointType_MapFashion = "mapfashion";
inline constexpr const char* RedPointType_FashionCanTry = "FashionCanTry";
}  // namespace RedPointKeys

// Keys that a feature adds at the tree's end: static const Registered<RedPointSource> NAMELESS{{AppendKeys}};
struct RedPointSource {
    void (*Append)(std::vector<std::string>& keys);
};

// The badges that mark buttons with something new behind them. Dotted keys form a tree: features set the leaves, each
// node above holds the sum of those right below it. Nothing is saved.
class RedPointCenter : public Manager<RedPointCenter> {
public:
    static constexpr const char* TypeName = "RedPointCenter";

    RedPointCenter();
    void Init();  // once, when the tables are loaded
    void Set(const std::string& key, int value = 1);
    int Get(const std::string& key) const;
    RedPointConfig* FindKey(const std::string& key);

private:
    void Link(RedPointConfig& node);
    void Upup(const RedPointConfig& node);
    Routine DispatchRedEvent(int index, int value);

    std::deque<RedPointConfig> _nodes;
    std::unordered_map<std::string, RedPointConfig*> _byKey;
};

}  // namespace Tamberlo
