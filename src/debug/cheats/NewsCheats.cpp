/*
 * Fills the debug panel's news tab, which edits the save's records of offers and previews confirm
 * windows. The offer entries write straight into the hotel save, so the starter pack can be put
 * into a chosen state without a purchase. Preview builds the actions that show a localized text,
 * and ListDownloads copies the file list to the clipboard.
 */
#include "app/core/DebugUtil.h"
#include "app/platform/PlatformBridge.h"
#include "app/util/TimeUtils.h"
#include "debug/cheats/DebugCmdExecute.h"
#include "debug/cheats/DebugModel.h"
#include "save/Save.h"
#include "ui/common/CommonUtils.h"
#include "ui/texts/LocalizationManager.h"

namespace NewsCheats {

using In = const CheatInput&;

static void ClearGuestBoosters(In) {
    for (const char* booster : {"4", "5", "7"}) Save::Hotel().BoostsData.Set(booster, 0);
}

static void ForgetEnergyBundle(In) {
    Save::Hotel().BuyEnergyBundleBuyCount = 0;
    Save::Hotel().BuyEnergyBundleBuyTime = 0;
}

// Choosing a pack also wipes its purchase count and the time it last popped up, so no trace of an
// earlier pack mixes with the new state.
static void SetStarterPack(int packId, int64_t beginTicks) {
    auto& hotel = Save::Hotel();
    hotel.StarterPackSelectId = packId;
    hotel.StarterPackBeginTime = beginTicks;
    hotel.StarterPackBuyCount = 0;
    hotel.StarterPackLastPopTime = 0;
}

// In units of 100 ns since the year 1.
static int64_t TicksNow() {
    constexpr int64_t MillisecondsBefore1970 = 62'135'596'800'000;
    // The timestamp counts milliseconds since 1970, and a millisecond has 10,000 units. A
    // timestamp of 1,000 gives 621,355,968,010,000,000, which needs 64 bits.
    return (Ferrunkit::Utils::GetTimeStamp() + MillisecondsBefore1970) * 10'000;
}

static void TellStarterPack(In) { CheatMessage(std::to_string(Save::Hotel().StarterPackSelectId)); }

static auto Preview(const char* key, bool hasCloseButton = false) {
    // Only the pointer to the key is captured, so the key must outlive the action, as a literal
    // does. The text is looked up at each press and so follows the language of that moment.
    return [=](In) {
        CommonUtils::OpenCommonConfirmWindow(
            {.DescString = LocalizationManager::Instance().GetLocalizedString(key), .HasCloseButton = hasCloseButton});
    };
}

static void ListDownloads(In) {
    using Ferrunkit::DebugUtil;
    DebugUtil::Log("输出DownLoad下文件信息 开始");
    DebugCmdExecute::CopyDownloadList("文件：{0}；上次修改时间：{1}；大小：{2}Byte；");
    DebugUtil::Log("输出DownLoad下文件信息 结束");
    CheatMessage("输出完成，并且已复制到剪贴板。");
}

static std::vector<DebugCfg> GetNewsCfg() {
    // The missed pack begins at tick 1, which is 100 ns into the year 1, with a purchase count of
    // 0.
    return {
        {"更多客人礼包\n清空对应道具", "Lose the guest boosters", &ClearGuestBoosters},
        {"体力界面礼包\n清空购买信息", "Forget the energy bundle", &ForgetEnergyBundle},
        {"新手礼包\n模拟老用户", "Starter pack: an old player's", [](In) { SetStarterPack(0, TicksNow()); }},
        {"新手礼包\n清空存档", "Starter pack: forget it", [](In) { SetStarterPack(0, 0); }},
        {"新手礼包\n立即结束,且没买", "Starter pack: missed", [](In) { SetStarterPack(1, 1); }},
        {"新手礼包\n立即结束,且没买", "Starter pack: which was missed", &TellStarterPack},
        {"新手礼包\n当前选择的礼包ID", "Starter pack: which", &TellStarterPack},
        {"新手礼包\n覆盖选择的礼包ID", "Starter pack: choose (1: id)",
         [](In in) { Save::Hotel().StarterPackSelectId = in.Number(); }},
        {"DeepLink\n异常弹版1", "Coupon: unknown", Preview("&key.UI_errmsg_coupon_not_exists_error")},
        {"DeepLink\n异常弹版2", "Coupon: claimed", Preview("&key.UI_errmsg_coupon_already_claimed_error")},
        {"DeepLink\n异常弹版3", "Coupon: expired", Preview("&key.UI_errmsg_coupon_expire_error")},
        {"DeepLink\n异常弹版4", "Coupon: none left", Preview("&key.UI_errmsg_coupon_no_more_error")},
        {"fackbook\n确认提示预览", "The password has changed", Preview("&key.UI_fb_accesstoken_ru_pwchange_text")},
        {"输出\nDownLoad下文件信息", "Copy the list of downloads", &ListDownloads},
        {"磁盘空间已满\n弹版", "The disk is full", Preview("&key.UI_storagefull_notice_text", true)},
    };
}

static const Registered<CheatTab> NAMELESS{{DebugModel::NewsTab, "News", "", &GetNewsCfg}};

}  // namespace NewsCheats
