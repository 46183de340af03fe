/*
 * Reports an ended level to analytics. SendLevelInfoBI copies counters, times and continues into
 * the shared LevelInfo record, where the boosters have already noted their use, lets the listeners
 * add their part and sends it. It has to run after End has set LevelEndTime and after Win or Lose
 * has set the result. SendBIEventOnLevelPass is separate: Win calls it to send a further event for
 * chosen levels.
 */
#include <algorithm>
#include <cmath>
#include <stdexcept>

#include "engine/data/Format.h"
#include "engine/data/Json.h"
#include "level/ClientMgr.h"
#include "level/LevelListener.h"
#include "level/facts/GameBIManager.h"
#include "level/facts/GameHelper.h"
#include "level/run/HotelLevelCollection.h"
#include "player/HotelUtils.h"
#include "player/analytics/ZovuzAD.h"
#include "player/progress/HotelReputationModel.h"

// None shares its name with Money. With no default case, a compiler can warn about a kind that was
// left out; a value outside the enum throws.
const char* HotelLevelCollection::GetTargetBiStr(eConditionType kind) {
    switch (kind) {
        case eConditionType::None:
        case eConditionType::Money: return "E_coin";
        case eConditionType::Like: return "E_like";
        case eConditionType::Satisfaction: return "E_face";
        case eConditionType::MatchRoom: return "E_room";
        case eConditionType::Integral: return "E_Integral";
    }
    throw std::out_of_range("conditionType");
}

void HotelLevelCollection::SendLevelInfoBI() {
    LevelInfo& report = GameBIManager::Instance().LevelInfo;
    const ClientMgr& client = ClientMgr::Instance();
    report.MapId = client.CurMapId();
    report.EnterTime = GameHelper::GetLevelEnterTime(client.LastFightLevelId());
    report.LevelMode = GetTargetBiStr(CompleteCondition);
    report.LevelTarget = CompleteTarget;
    // These tell which mistakes the level punishes, not which ones happened.
    report.LevelFailTypeExpired = HasFailCondition(eFaildConditionType::MissOrder);
    report.LevelFailTypeLeave = HasFailCondition(eFaildConditionType::MissGuest);
    report.LevelFailTypeThrow = HasFailCondition(eFaildConditionType::Drop);

    // The configured time is cut, the played time rounded: 89.6 would give 89 here and 90 below.
    report.LevelTimeConfig = int(LevelTime);
    report.LevelTime = int(std::lround(_levelPlayTime));
    report.LevelStartTime = _levelStartTime;
    report.LevelEndTime = LevelEndTime;

    report.LevelScore = GetCurrent();
    report.Like = LikeCount;
    report.Smile = SatisfactionCount;
    report.MatchKey = MathRoomCount;
    report.LevelInVip = VipGuestAppearCount;
    report.LevelInVipGuestCoin = VipGuestMoney;
    report.VipGuestCount = HotelReputationModel::Instance().GetCurTotalVipNum();
    Json orders = Json::Object();
    for (const auto& [tag, count] : _finishedWork) orders.Set(tag, count);
    report.Orders = orders.Write();

    report.RespawnCount = BuyReviveCnt;
    report.RespawnAdCount = WatchAdReviveCount;
    // A reason is noted when a continue is offered, so a refused offer leaves one too many: with 3
    // reasons and 2 continues, the first 2 stay. The minimum keeps resize from adding empty
    // strings.
    BuyReviveReason.resize(std::min(BuyReviveReason.size(), size_t(BuyReviveCnt)));
    Json reasons = Json::Array();
    for (const std::string& reason : BuyReviveReason) reasons.Add(reason);
    report.RespawnSequence = reasons.Write();

    LevelListener::Tell(&LevelListener::FillReport, report);
    ZovuzAD::SendEvent(report);
}

void HotelLevelCollection::SendBIEventOnLevelPass(int levelId) {
    static constexpr int milestones[] = {11001, 11002, 11003, 11004, 11005, 11006, 11007, 11008, 11009, 11010,
                                         11011, 11013, 11015, 11016, 11018, 11020, 11021, 11023, 11024, 11028,
                                         11031, 11040, 12001, 12010, 12020, 12025, 12035, 12040, 12050, 12060,
                                         12070, 12080, 13010, 13020, 13025, 13030, 13040, 13050, 13060};
    // The search needs the list in ascending order; an id added out of place could be missed.
    if (!std::ranges::binary_search(milestones, levelId)) return;
    // Hotels count from 1, so the third level of the second map sends a name ending in 2_3.
    int hotel = HotelUtils::GetMapIdByLevelId(levelId) - ClientMgr::FirstMapId + 1;
    ZovuzAD::SendGameEvent(Format("GAME_EVENT_FTE_PASS_{0}_{1}", hotel, HotelUtils::GetLevelCntByLevelId(levelId)));
}
