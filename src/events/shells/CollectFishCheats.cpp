/*
 * Registers a cheat tab that changes the saved state of the shell event: the current box, the
 * shells owned and the shells last seen on the bar. Typed numbers pass through CountOf, which
 * throws on a bad one, so a handler that has its number can go on to write. The rows are built by
 * GetDebugCfg from the model, and their captions carry the present values.
 */
#include <algorithm>

#include "app/core/DebugUtil.h"
#include "engine/data/Text.h"
#include "events/shells/CollectFishModel.h"
#include "guide/HotelWorldGuideManager.h"
#include "player/wallet/HotelItemModel.h"
#include "save/Save.h"
#include "ui/cheats/Cheat.h"

namespace EventCollectFish {

// Text that isn't a number becomes -1 and is refused along with real negatives; 0 passes.
static int CountOf(const CheatInput& input) {
    int count = ToNumber<int>(input.Text()).value_or(-1);
    if (count < 0) throw CheatRefused("设置失败，输入的数量有误，请重新输入！");
    return count;
}

static void SetShells(int count) {
    // Without a base row the currency id is 0, and nothing is written.
    if (int shell = Model::Instance().CurrencyId(); shell > 0) HotelItemModel::Instance().SetItemNumber(shell, count);
}

static void Reset(const CheatInput&) {
    Model::Instance().GetData().Clear();
    HotelWorldGuideManager::Instance().ClearStep(HotelWorldGuideStepEnum::WorldGuide_CollectFish_FirstInto);
    SetShells(0);
    Ferrunkit::DebugUtil::Log("已重置集鱼活动");
}

static void SetBox(const CheatInput& input) {
    Model& model = Model::Instance();
    int index = CountOf(input);
    // With no ladder loaded LastBoxIndex is 0, so any number is turned down here.
    if (index < 1 || index > model.LastBoxIndex()) {
        return Ferrunkit::DebugUtil::Log("输入的宝箱序号{0}有误，设置失败，当前宝箱序号为{1}", index,
                                         model.CurBoxIndex());
    }
    model.GetData().CurBoxIndex = index;
    Ferrunkit::DebugUtil::Log("已将当前宝箱序号设置为{0}", index);
}

static void SetShellsSeen(const CheatInput& input) {
    // Capped at the shells owned: 50 typed with 12 owned stores 12.
    Model::Instance().SetItemCountViewed(std::min(CountOf(input), Model::Instance().CurHasItemCount()));
}

static std::vector<DebugCfg> GetDebugCfg() {
    const Model& model = Model::Instance();
    return {{"重置活动", "Reset", &Reset},
            {Format("设置宝箱序号({0})", model.CurBoxIndex()), "Set the box (1: number)", &SetBox, CheatPanel::Closes},
            {Format("设置贝壳数量({0})", model.CurHasItemCount()), "Set the shells (1: count)",
             [](auto& input) { SetShells(CountOf(input)); }, CheatPanel::Closes},
            {Format("设置观看数量({0})", model.ItemCountViewed()), "Set the seen shells (1: count)", &SetShellsSeen,
             CheatPanel::Closes}};
}

static const Registered<CheatTab> NAMELESS{{9, "集鱼活动", "Shell hunt", &GetDebugCfg}};

}  // namespace EventCollectFish
