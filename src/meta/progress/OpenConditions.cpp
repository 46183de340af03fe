/*
 * Tests numbered opening conditions against the player's save, current level and clock, and holds
 * only if all of them do. The string form parses its lists and hands them to the span form, which
 * asks Objection about each entry. Objection answers with a text or null, so one call yields both
 * the verdict and the words for the log.
 */
#include "meta/progress/OpenConditions.h"

#include "app/core/DebugUtil.h"
#include "app/util/StringExtension.h"
#include "config/world/WorldConfigModel.h"
#include "level/ClientMgr.h"
#include "player/HotelUtils.h"
#include "player/progress/HotelMapModel.h"
#include "save/Save.h"
#include "ui/common/CommonUtils.h"

namespace Activity::UtilsCustom {

static uint64_t SecondsSinceInstall() {
    // Both times are in milliseconds, so 5500 ms since the install give 5.
    return (uint64_t(Clock::Instance().UtcMilliseconds()) - Save::Common().InstalledAt) / 1000;
}

static bool IsPlayerType(int type) {
    constexpr int Payer = 1, NoPayer = 2;
    bool hasPaid = Save::Common().RevenueUSDCents != 0;
    // A type other than 1 or 2 passes for everybody, and so does the 0 that stands in for a
    // missing parameter.
    return type == Payer ? hasPaid : type != NoPayer || !hasPaid;
}

// What stands against it, for the log; null when it holds.
static const char* Objection(OpenType type, int parameter) {
    auto unless = [](bool holds, const char* text) { return holds ? nullptr : text; };
    switch (type) {
        case OpenType::PassLevel: return unless(HotelUtils::IsPassLevel(parameter), "不满足开启条件: 未满足最大关卡");
        case OpenType::PlayerType: return unless(IsPlayerType(parameter), "不满足开启条件: 是否未付费玩家不满足");
        case OpenType::GreaterThanRegisterTime:
            // This bound and the next are both inclusive: at exactly the given second both
            // conditions hold.
            return unless(SecondsSinceInstall() >= uint64_t(parameter), "不满足开启条件: 不满足最大注册时间");
        case OpenType::LessThanRegisterTime:
            return unless(SecondsSinceInstall() <= uint64_t(parameter), "不满足开启条件: 不满足最小注册时间");
        case OpenType::LessThanLevel:
            return unless(ClientMgr::Instance().CurLevelId() < parameter, "不满足开启条件: 小于某一关卡");
        case OpenType::SinceLastLogin: {
            int64_t last = CommonUtils::GetLastLoginTime(), now = CommonUtils::GetLastSyncServerTime();
            // With no earlier login, or one that isn't before the synced time, the condition
            // fails. The text is empty but not null, so it still counts as an objection and adds
            // nothing to the log.
            if (last == 0 || last >= now) return "";
            return unless((now - last) / 1000 >= parameter, "不满足开启条件: 不满足距离上次登陆时间");
        }
    }
    // A number that matches no case raises no objection and counts as fulfilled.
    return nullptr;
}

bool CheckOpenType(std::span<const int> openType, std::span<const int> openTypeParam, std::string logText, bool log) {
    bool holds = true;
    // The loop goes on after a failure, so that the log names all objections and not just the
    // first.
    for (size_t i = 0; i < openType.size(); ++i) {
        const char* objection = Objection(OpenType(openType[i]), i < openTypeParam.size() ? openTypeParam[i] : 0);
        if (objection) holds = false;
        if (objection && log) logText += objection;
    }
    if (!holds && log) Ferrunkit::DebugUtil::Log("{0}", logText);
    return holds;
}

bool CheckOpenType(const std::string& openType, const std::string& openTypeParam) {
    // One empty string is enough to mean that there are no conditions, even if the other is
    // filled.
    if (openType.empty() || openTypeParam.empty()) return true;
    return CheckOpenType(StringExtension::ToIntList(openType), StringExtension::ToIntList(openTypeParam));
}

bool IsInLimitedMapNoLoopLevel() {
    int level = HotelMapModel::Instance().GetLatestLevelId();
    return HotelUtils::GetMapIdByLevelId(level) == WorldConfigModel::Instance().MaxMainLineMapId &&
           !WorldConfigModel::IsLoopLevel(level);
}

}  // namespace Activity::UtilsCustom
