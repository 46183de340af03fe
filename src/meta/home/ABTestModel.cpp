/*
 * Decides whether this device is in group B. A switch saved in the preferences wins over the
 * groups from the remote config, which are asked when no switch is set. The two cheats change or
 * delete that switch and then have the game load anew.
 */
#include "meta/home/ABTestModel.h"

#include "app/core/DebugUtil.h"
#include "engine/data/Preferences.h"
#include "net/remoteconfig/ChangeableConfig.h"
#include "player/scene/SceneFsm.h"
#include "ui/cheats/Cheat.h"
#include "ui/common/CommonUtils.h"

using Ferrunkit::Asset::ChangeableConfig;

namespace ABTest {

// Stands for a missing preference. A saved 1 forces group B, and a saved 0 forces the device out
// of it.
static constexpr int NoSwitch = -1;

static int Switch() { return Preferences::Instance().GetInt(Model::DebugABTest, NoSwitch); }
static bool IsInTargetGroup() {
    // This is a search within the text, so a longer group name that contains the target counts
    // too.
    return ChangeableConfig::Instance().GetGroupsAll().find(Model::ABTestTarget) != std::string::npos;
}

bool Model::IsDebug() { return Switch() == 1; }
bool Model::IsABTest() {
    if (Switch() == NoSwitch) return IsInTargetGroup();
    Ferrunkit::DebugUtil::Log("ABTest - debug mode:{0}", IsDebug());
    return IsDebug();
}

std::string Model::Debug_ABTest() {
    // No switch and 0 both become 1, and 1 becomes 0. Flipping never leads back to the remote
    // groups; that takes Debug_ABTestClear.
    Preferences::Instance().SetInt(DebugABTest, IsDebug() ? 0 : 1);
    return IsDebug() ? ABTestTarget : "None";
}

void Model::Debug_ABTestClear() { Preferences::Instance().Delete(DebugABTest); }

std::string Model::ToString() {
    if (IsDebug()) return Format("AB:({0},Debug)", ABTestTarget);
    const auto& config = ChangeableConfig::Instance();
    return Format("({0},{1}) remote({2}) local({3})", ABTestTarget, IsInTargetGroup() ? "B组" : "A组",
                  config.GetRemoteStringValue("group"), config.GetGroupsAll());
}

static void FlipAndAsk(const CheatInput&) {
    // The flip happens while this text is put together, before the player answers. The button
    // merely loads the game anew.
    CommonUtils::OpenCommonConfirmWindow({.DescString = "ABTest:" + Model::Debug_ABTest(),
                                          .OKCallback = [] { SceneFsm::Instance().LoadAnew(); },
                                          .OKButtonText = "Ok"});
}

static void ClearAndLoad(const CheatInput&) {
    Model::Debug_ABTestClear();
    SceneFsm::Instance().LoadAnew();
}

static const Registered<CheatTab> NAMELESS{{34, "ABTest", "Order of worlds", &Model::GetDebugCfg}};

std::vector<DebugCfg> Model::GetDebugCfg() {
    return {{"开关", "Switch the group", &FlipAndAsk, CheatPanel::Closes},
            {"清除", "Clear the switch", &ClearAndLoad, CheatPanel::Closes}};
}

}  // namespace ABTest
