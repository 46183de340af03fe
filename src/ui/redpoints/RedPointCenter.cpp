/*
 * Builds a tree of counters from dotted keys and carries a change of a leaf up to its root. Init
 * runs as a start step: it lists the keys, gives each new one a node and links it to its parent.
 * After that Set changes a leaf, and Upup works out the nodes above it again. Listeners get a
 * REDPOINT event with a node's index and new value, while Get reads the value at any time and
 * gives 0 for an unknown key.
 */
#include "ui/redpoints/RedPointCenter.h"

#include "app/buses/EventDispatcher.h"
#include "app/core/DebugUtil.h"
#include "app/core/StartStep.h"
#include "config/core/HotelConfigManager.h"

using Ferrunkit::DebugUtil;

namespace Tamberlo {

static const Registered<StartStep> NAMELESS{{"RedPointCenter", [] { RedPointCenter::Instance().Init(); }}};

// A key stands before all that are below it.
static std::vector<std::string> AllKeys() {
    // The order matters in two ways: Link finds only parents that are already in, and a node's
    // Index is its place among the keys taken in.
    std::vector<std::string> keys{"dailyTask",
                                  "achievement",
                                  "menu",
                                  "menu.dailybonus",
                                  "menu.mailbox",
                                  "menu.mailbox.system",
                                  "menu.mailbox.friend",
                                  "menu.fbbind",
                                  "menu.chooseWorld",
                                  "upgrade",
                                  "reputation",
                                  "menu.set",
                                  "menu.set.contact_us",
                                  "menu.set.profile",
                                  "headinfo",
                                  "headinfo.headbutton",
                                  "headinfo.framebutton"};
    auto& tables = HotelConfigManager::Instance();
    for (auto& portrait : tables.PortaitConfigList) {
        // A portrait with the id 5 gives "headinfo.headbutton.head5", which hangs below
        // "headinfo.headbutton" from the list above.
        keys.push_back(RedPointKeys::UserPortrait_ReminderPrefix + std::to_string(portrait->Id));
    }
    for (auto& frame : tables.PortraitFrameConfigList) {
        keys.push_back(RedPointKeys::UserFrame_ReminderPrefix + std::to_string(frame->Id));
    }
    for (const char* key : {"mailbox",
                            "mailbox.system",
                            "mailbox.friend",
                            "endless",
                            "halloween",
                            "xmasbutton",
                            "xmasbutton.snow",
                            "xmasbutton.bell",
                            "eventxmas",
                            "eventxmas.freebundle",
                            "Easter2020Button",
                            "store",
                            "storeNewChef",
                            "mapreward",
                            "adtask",
                            "adtaskv2",
                            "XmasCarnivalButton",
                            "privilegecard",
                            "Growth",
                            "BPEaster2022",
                            "BPMayParty2022",
                            "exhibition",
                            "MarchCooking2022Activity",
                            "SevenDaysCarnival",
                            "postCard",
                            "IndependenceDayActivity",
                            "RvShop",
                            "ActiveMission",
                            "EventConsumeCurrency"}) {
        keys.push_back(key);
    }
    // Sources come after the fixed keys, so theirs can hang below those. The two keys added last
    // aren't in yet when a source's keys are linked, so they can't be parents to them.
    for (auto& source : Registered<RedPointSource>::All()) source.Append(keys);
    keys.insert(keys.end(), {RedPointKeys::RedPointType_MapFashion, RedPointKeys::RedPointType_FashionCanTry});
    return keys;
}

RedPointCenter::RedPointCenter() = default;

void RedPointCenter::Init() {
    // A second call does nothing, so rows added to the tables after the first one get no badge.
    if (!_nodes.empty()) return;
    for (auto& key : AllKeys()) {
        // A key listed twice keeps its first node, and the repeat uses up no index.
        if (_byKey.contains(key)) continue;
        // A deque doesn't move its elements when it grows at the end, so the pointers in _byKey,
        // Parent and Children stay valid.
        RedPointConfig& node = _nodes.emplace_back();
        node.Key = key;
        node.Index = int(_nodes.size()) - 1;
        _byKey[key] = &node;
        Link(node);
    }
}

// The parent is the one with the longest part of the key.
void RedPointCenter::Link(RedPointConfig& node) {
    // Cuts the key at its last dot, then at earlier ones, until a known key is left.
    // "menu.mailbox.system" is cut at 12 and finds "menu.mailbox"; were that unknown, the cut at 4
    // would find "menu". A key with no known part above it stays a root. The test for dot > 0
    // keeps dot - 1 from wrapping round and starting the search at the end again.
    for (size_t dot = node.Key.rfind('.'); dot != node.Key.npos && dot > 0; dot = node.Key.rfind('.', dot - 1)) {
        node.Parent = FindKey(node.Key.substr(0, dot));
        if (!node.Parent) continue;
        node.Parent->Leaf = false;
        return node.Parent->Children.push_back(&node);
    }
}

RedPointConfig* RedPointCenter::FindKey(const std::string& key) {
    auto found = _byKey.find(key);
    return found == _byKey.end() ? nullptr : found->second;
}

int RedPointCenter::Get(const std::string& key) const {
    auto found = _byKey.find(key);
    return found == _byKey.end() ? 0 : found->second->Value;
}

void RedPointCenter::Set(const std::string& key, int value) {
    RedPointConfig* node = FindKey(key);
    if (!node) return DebugUtil::LogError("红点中心: 不存在红点Key: {0}", key);
    // A node with children gets its value from them, and the next Upup would overwrite one set by
    // hand.
    if (!node->Leaf) {
        return DebugUtil::LogError("红点中心: 该key不是叶子节点(leaf=true为叶子节点)不能调用set方法：{0}", key);
    }
    if (node->Value == value) return;
    node->Value = value;
    // The leaf's event waits for the end of the frame and carries the value set here, even if
    // another Set follows before then. The events of the nodes above go out from Upup during this
    // call, so they come before the leaf's.
    StartRoutine(DispatchRedEvent(node->Index, value));
    DebugUtil::Log("红点中心: 修改红点 {0},值为: {1}", key, value);
    Upup(*node);
}

Routine RedPointCenter::DispatchRedEvent(int index, int value) {
    co_await EndOfFrame();
    CommonEvent::DispatchEvent(EventEnum::REDPOINT, index, value);
}

// With "menu.mailbox.system" at 2 and "menu.mailbox.friend" at 3, "menu.mailbox" becomes 5, and
// "menu" adds that 5 to its other children. A node that doesn't sum would show 1 instead.
void RedPointCenter::Upup(const RedPointConfig& node) {
    for (RedPointConfig* parent = node.Parent; parent; parent = parent->Parent) {
        int sum = 0;
        for (RedPointConfig* child : parent->Children) sum += child->Value;
        int value = parent->IsSumValue ? sum : sum > 0;
        // Nodes further up depend on this one's value alone, so once it stays the same nothing
        // above can change.
        if (parent->Value == value) return;
        parent->Value = value;
        CommonEvent::DispatchEvent(EventEnum::REDPOINT, parent->Index, value);
    }
}

}  // namespace Tamberlo
