#include "meta/home/ABTestModel.h"

#include "engine/data/Preferences.h"
#include "meta/scene/SceneFsm.h"
#include "net/remoteconfig/ChangeableConfig.h"
#include "ui/common/CommonUtils.h"

using Ferrunkit::Asset::ChangeableConfig;

namespace ABTest {

static constexpr int NoSwitch = -1;

static int Switch() { return Preferences::Instance().GetInt(Model::DebugABTest, NoSwitch); }
static bool IsInTargetGroup() {
    return ChangeableConfig::Instance().GetGroupsAll().find(Model::ABTestTarget) != std::string::npos;
}

bool Model::IsDebug() { return Switch() == 1; }
bool Model::IsABTest() { return Switch() == NoSwitch ? IsInTargetGroup() : IsDebug(); }

std::string Model::Debug_ABTest() {
    Preferences::Instance().SetInt(DebugABTest, IsDebug() ? 0 : 1);
    return IsDebug() ? ABTestTarget : "None";
}

void Model::Debug_ABTestClear() { Preferences::Instance().Delete(DebugABTest); }

std::string Model::ToString() {
    if (IsDebug()) return Format("AB:({0},Debug)", ABTestTarget);
    const auto& config = ChangeableConfig::Instance();
    return Format("({0},{1}) remote({2}) local({3})", ABTestTarget, IsInTargetGroup() ? "B" : "A",
                  config.GetRemoteStringValue("group"), config.GetGroupsAll());
}

static void LoadAnew() {
    SceneFsm::Instance().ClientInited = false;
    SceneFsm::Instance().ChangeScene(SceneType::Loading, {SceneType::Login});
}

static void FlipAndAsk() {
    CommonUtils::OpenCommonConfirmWindow({.DescString = "ABTest:" + Model::Debug_ABTest(), .OKCallback = &LoadAnew});
}

static void ClearAndLoad() {
    Model::Debug_ABTestClear();
    LoadAnew();
}

std::vector<Model::DebugEntry> Model::GetDebugCfg() { return {{"Switch", &FlipAndAsk}, {"Clear", &ClearAndLoad}}; }

}  // namespace ABTest
