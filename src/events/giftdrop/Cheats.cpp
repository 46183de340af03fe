/*
 * Fills the carnival's tab in the cheat panel. The cheats work in two ways: some set overrides in
 * Model::Forced, which the model consults beside its own state, and others change the saved record
 * or the player's items. The latter go through RunningCarnival, which refuses with an exception
 * while no run is active.
 */
#include <algorithm>

#include "events/giftdrop/Model.h"
#include "events/giftdrop/UIMain.h"
#include "guide/HotelGameGuideManager.h"
#include "player/wallet/HotelItemModel.h"
#include "ui/cheats/Cheat.h"

namespace ChristmasCarnival {

static Model& RunningCarnival() {
    if (!Model::Instance().IsActivityActive()) throw CheatRefused("the gift-drop carnival isn't running");
    return Model::Instance();
}

// Asks for no running carnival, so overrides can be set ahead of one.
static Model::Overrides& Forced() { return Model::Instance().Forced; }

// Input that isn't a number is no failure here: it means 5 seconds.
static void LetSantaHurry(const CheatInput& input) {
    constexpr float usualSeconds = 5;
    try {
        Forced().QuickEnterTime = input.Decimal();
    } catch (const CheatRefused&) {
        Forced().QuickEnterTime = usualSeconds;
    }
}

static void ResetGuides() {
    constexpr int santaGuide = 3000;
    Model::Instance().RepeatGuides();
    HotelGameGuideManager::Instance().ClearGameGuide(santaGuide);
}

static void ResetCarnival() {
    // Comes first, so that a refusal leaves windows, guides and items untouched. The model sets a
    // run up again when it finds OpenTime at 0.
    RunningCarnival().GetData().Clear();
    UIManager::Instance().CloseWindow(UIMain::Path, true);
    ResetGuides();
    // The gifts lie in the player's wallet and not in the record, so they are emptied one by one.
    for (const auto& gift : Model::Tables().GiftDataList) HotelItemModel::Instance().SetItemNumber(gift->ItemId, 0);
}

static void SetTreeLevel(const CheatInput& input) {
    // Keeps the level within the table: with 10 levels, 0 becomes 1 and 99 becomes 10.
    RunningCarnival().SetTreeLevel(std::max(1, std::min(input.Number(), int(Model::Tables().TreeLevelList.size()))));
}

static void SetStockings(const CheatInput& input) {
    // The stockings are found as the price of the highest level; without that row nothing happens.
    auto top = RunningCarnival().GetTreeConfigByLevel(int(Model::Tables().TreeLevelList.size()));
    if (top) HotelItemModel::Instance().SetItemNumber(top->UnlockCostItem, input.CountOr(0));
}

static void RemoveMagnet() {
    // IsHasMagnet is true if either flag is, so both must go.
    RunningCarnival().GetData().HasMagnet = false;
    Forced().Magnet = false;
}

static std::vector<DebugCfg> GetDebugCfg() {
    using enum CheatPanel;
    // Forcing bonus time forces Santa too, and taking it back releases both. Counting a day raises
    // only the record's counter; the server's clock stays, and with it the daily limit of the
    // bundles.
    return {
        {"必出圣诞老人", "Santa always", [](auto&) { Forced().Santa = true; }, Closes},
        {"必出BonusTime", "Bonus time always", [](auto&) { Forced().Santa = Forced().BonusTime = true; }, Closes},
        {"强制开启磁吸", "Magnet always", [](auto&) { Forced().Magnet = true; }, Closes},
        {"关闭必出圣诞老人", "Santa as usual", [](auto&) { Forced().Santa = false; }, Closes},
        {"关闭必出BonusTime", "Bonus time as usual", [](auto&) { Forced().Santa = Forced().BonusTime = false; },
         Closes},
        {"关闭强制磁吸", "Magnet as usual", [](auto&) { Forced().Magnet = false; }, Closes},
        {"老头快速入场", "Santa enters early (1: seconds)", &LetSantaHurry, Closes},
        {"老头正常入场", "Santa enters as usual", [](auto&) { Forced().QuickEnterTime.reset(); }, Closes},
        {"设置随机礼物", "Lay gifts (1: item, 2: point)",
         [](auto& in) { SantaClaus::Debug_SetRandomGift(RunningCarnival(), in.Text(1), in.Text(2)); }, Closes},
        {"跨天", "Count a day", [](auto&) { ++RunningCarnival().GetData().DayPast; }, Closes},
        {"打开圣诞Notice", "Open the notice", [](auto&) { RunningCarnival().OpenNotice(); }, Closes},
        {"打开圣诞界面", "Open the tree", [](auto&) { RunningCarnival().OpenMainUI(); }, Closes},
        {"重置圣诞狂欢", "Reset", [](auto&) { ResetCarnival(); }, Closes},
        {"重置引导", "Repeat the guides", [](auto&) { ResetGuides(); }, Closes},
        {"查看完成关卡数", "Show the won levels",
         [](auto&) { CheatMessage(Format("levels : {0}", RunningCarnival().GetData().LevelSuccSingleDay.Get())); }},
        {"设置完成关卡数", "Set the won levels (1: count)",
         [](auto& in) { RunningCarnival().GetData().LevelSuccSingleDay = in.Number(); }},
        {"设置圣诞树等级", "Set the tree's level (1: level)", &SetTreeLevel},
        {"设置圣诞袜数量", "Set the stockings (1: count)", &SetStockings},
        {"清除礼包购买记录", "Forget bought bundles", [](auto&) { RunningCarnival().GetData().BundleRecords.Clear(); }},
        {"清除磁铁", "Take the magnet away", [](auto&) { RemoveMagnet(); }}};
}

static const Registered<CheatTab> NAMELESS{{5, "2022圣诞节活动", "Gift drop", &GetDebugCfg}};

}  // namespace ChristmasCarnival
