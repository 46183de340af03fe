/*
 * Decides at level start whether Santa comes, whether it is bonus time and how many gifts he
 * brings, and settles the picked gifts at level end. The registrations connect the model to the
 * level: the visit plan reads what OnLevelStart drew, OnLevelEnd pays the gifts, and the result
 * screen later shows them flying. Streaks and counters live in the saved record, so the odds of
 * one level depend on those before it. The paid gifts are kept in _paidGifts for the displays
 * after the level.
 */
#include "app/core/DebugUtil.h"
#include "engine/core/Random.h"
#include "events/giftdrop/Model.h"
#include "level/ClientMgr.h"
#include "level/LevelListener.h"
#include "level/run/HotelLevelCollection.h"
#include "level/run/SantaVisit.h"
#include "meta/levelend/LevelResultController.h"
#include "player/flights/EffectManager.h"
#include "player/progress/HotelMapUtils.h"
#include "player/wallet/HotelItemModel.h"

namespace ChristmasCarnival {

// A map without a level row gets an empty plan. Bonus time needs at least one gift to hand out.
static SantaVisit::Plan PlanVisit(int mapId) {
    Model& model = Model::Instance();
    auto map = model.GetLevelDataByMapId(mapId);
    if (!map) return {};
    return {map->EnterTimeRange, model.Forced.QuickEnterTime, model.IsBonusTime() && model.GiftNumber() > 0};
}

static const Registered<SantaVisit> NAMELESS{{.IsActive = [] { return Model::Instance().IsSantaActive; },
                                              .PlanFor = &PlanVisit,
                                              .Enter = [] { SantaClaus::Create(Model::Instance()); }}};
static const Registered<LevelListener> NAMELESS{
    {.OnEnd = [](int levelId, bool won) { Model::Instance().OnLevelEnd(levelId, won); },
     .OnQuit = [] { Model::Instance().OnLevelQuit(); }}};
static const Registered<LevelResultExtra> NAMELESS{{.OnCoinsGathered = [] { Model::Instance().FlyPickedGifts(); }}};

// The upper bound is exclusive, so 30 is met by 0 to 29; 0 percent never happens and 100 always
// does.
static bool Happens(int percent) { return Random::Instance().Range(0, 100) < percent; }

static bool HasVisitRules() {
    const auto& rules = Model::Tables().SantaClausShowList;
    // Only the last row is looked at here; VisitRulesFor checks each row by itself.
    if (!rules.empty() && rules.back()->LevelTimes.size() == 2) return true;
    Ferrunkit::DebugUtil::LogError("SantaClausShows 配置错误");
    return false;
}

// Those for so many won levels, in the table's order.
static Rows<Config::SantaClausShow> VisitRulesFor(int wins) {
    // Both ends count: {3, 5} takes in 3, 4 and 5 wins. A row with fewer than two numbers is
    // logged and dropped; one with more is logged, but still used by its first two.
    return Model::Tables().SantaClausShowList.Where([wins](const Config::SantaClausShow& rule) {
        if (rule.LevelTimes.size() != 2) Ferrunkit::DebugUtil::LogError("SantaClausShows LevelTimes 配置错误");
        return rule.LevelTimes.size() >= 2 && rule.LevelTimes[0] <= wins && wins <= rule.LevelTimes[1];
    });
}

// --- Whether Santa comes, and what he brings ------------------------------------------------------------------------

bool Model::IsLevelMatch(int levelId) const { return HotelMapUtils::CheckThemeActivityValid(ActivityType(), levelId); }

void Model::OnLevelStart(int levelId) {
    // Cleared before the early returns, so the last level's visit can't carry over into this one.
    IsSantaActive = false;
    if (!IsActivityOpenedWithRes()) return;
    LevelId = levelId;
    if (!IsLevelMatch(levelId)) return;
    // The draw stands left of the forced flag so that it always runs and the streaks move on even
    // when Santa is forced. The same holds for bonus time below.
    IsSantaActive = ShouldShowSanta() || Forced.Santa;
    if (!IsSantaActive) return;
    _isBonusTime = ShouldShowBonusTime() || Forced.BonusTime;
    // Must follow the bonus draw, as DrawGiftNumber picks its range by _isBonusTime.
    _giftNumber = DrawGiftNumber();
}

bool Model::ShouldShowSanta() {
    if (!HasVisitRules()) return false;
    // Drawn before the streaks change, because DrawSanta compares them as they stood after the
    // previous level. Afterwards one streak has grown and the other is 0.
    bool comes = DrawSanta();
    StorageActivityChristmasCarnival& record = GetData();
    record.LevelContinuousSanta = comes ? record.LevelContinuousSanta + 1 : 0;
    record.LevelContinuousNoSanta = comes ? 0 : record.LevelContinuousNoSanta + 1;
    return comes;
}

bool Model::DrawSanta() {
    StorageActivityChristmasCarnival& record = GetData();
    // Guided visits come for certain and use up one of the remaining count. They skip the rules,
    // yet the caller still counts them into the streak.
    if (record.GuideLeftTimes > 0) {
        record.GuideLeftTimes = record.GuideLeftTimes - 1;
        return true;
    }
    auto rules = VisitRulesFor(record.LevelSuccSingleDay);
    if (rules.empty()) return false;
    // Where ranges overlap, the last matching row decides.
    const Config::SantaClausShow& rule = *rules.back();
    // Caps visits in a row: with a limit of 2, the third level gets none, which resets the streak
    // and makes a visit possible again. This goes before the percentage, so even 100 percent gives
    // way to it.
    if (record.LevelContinuousSanta >= rule.LevelContinuousSanta) return false;
    // After enough levels without him he comes for certain, unless the percentage is 0, which
    // keeps him away altogether.
    bool isOverdue = record.LevelContinuousNoSanta >= rule.LevelContinuousNoSanta && rule.ShowPercentage > 0;
    return isOverdue || Happens(rule.ShowPercentage);
}

bool Model::ShouldShowBonusTime() {
    const Config::Base& base = *GetConfig();
    StorageActivityChristmasCarnival& record = GetData();
    // With a limit of 3, three visits without bonus time make the fourth a bonus. The fixed visit
    // is matched by equality, so it forces just that one; the roll is made only when neither rule
    // applies.
    bool isBonus = record.LevelContinuousNoBounusTime >= base.LevelContinuousNoBounusTime ||
                   record.SantaAmount == base.LevelBounusTimeMust || Happens(base.LevelBounusTimePercentage);
    record.LevelContinuousNoBounusTime = isBonus ? 0 : record.LevelContinuousNoBounusTime + 1;
    return isBonus;
}

int Model::DrawGiftNumber() const {
    if (!HasVisitRules()) return 0;
    int gifts = 0;
    // Each matching row with a usable range draws anew and replaces the number before, so the last
    // such row decides. No match leaves 0.
    for (const auto& rule : VisitRulesFor(GetData().LevelSuccSingleDay)) {
        const List<int>& range =
            _isBonusTime && rule->GiftNumberBonus.size() >= 2 ? rule->GiftNumberBonus : rule->GiftNumber;
        // The 1 makes the upper end reachable: {2, 4} gives 2, 3 or 4.
        if (range.size() >= 2) gifts = Random::Instance().Range(range[0], range[1] + 1);
    }
    return gifts;
}

Row<Config::LevelData> Model::GetLevelDataByMapId(int mapId) const {
    return Tables().LevelDataList.First(&LevelData::MapId, mapId);
}

Row<Config::GiftData> Model::GetGiftDataById(int id) const { return Tables().GiftDataList.First(&GiftData::Id, id); }

int Model::TakeGiftThrowIndex() {
    // Hands out the saved index and stores the next, so the sequence goes on from level to level.
    int index = GetData().GiftThrowIndex;
    GetData().GiftThrowIndex = index + 1;
    return index;
}

// --- What was picked up ---------------------------------------------------------------------------------------------

Rewards::Items PickedGifts() {
    Rewards::Items gifts;
    for (const auto& [id, count] : HotelLevelCollection::Instance().PickupedGiftsDataInLevel) {
        gifts.push_back({id, count});
    }
    return gifts;
}

void Model::OnLevelEnd(int levelId, bool won) {
    // Emptied before any return, so a lost level doesn't show the gifts of an earlier one.
    _paidGifts.clear();
    if (!IsActivityActiveWithRes()) return;
    LevelId = levelId;
    if (!IsLevelMatch(levelId)) return;
    ShouldPopMainUI = won;
    if (!won) return;
    // Kept after paying, because TokensAroundLevel and FlyPickedGifts need them once the wallet
    // has already been credited.
    _paidGifts = PickedGifts();
    for (auto [id, count] : _paidGifts) {
        HotelItemModel::Instance().AddItem(id, count,
                                           {ItemChangeReason::Christmas2022Get, "level", std::to_string(levelId - 1)});
    }
    // Early levels don't count towards the wins that choose the visit rules: with a parameter of
    // 10, counting begins at level 12.
    if (ClientMgr::Instance().CurLevelId() > GetConfig()->OpenTypeParam[0] + 1) ++GetData().LevelSuccSingleDay;
    Ferrunkit::DebugUtil::Log("Santa:--- success,  LevelSuccSingleDay = {0}", GetData().LevelSuccSingleDay.Get());
}

// Santa and the gifts clear themselves away.
void Model::OnLevelQuit() {
    IsSantaActive = false;
    LevelId = 0;
}

Activity::WidgetProgress Model::TokensAroundLevel() const {
    // By the time the result is shown, this number already includes the tokens OnLevelEnd added;
    // Gained tells how many of them are new.
    WidgetProgress tokens{HotelItemModel::Instance().ItemNumber(TokenId())};
    for (const ItemData& gift : _paidGifts) {
        if (gift.Id == TokenId()) tokens.Gained = gift.Count;
    }
    return tokens;
}

Vec2 Model::GetSchedulePos() {
    // Remembers the icon's place, so gifts can still fly there after the widget has gone.
    if (WidgetNode()) _schedulePos = WidgetNode()->Find("Root/Icon")->Position().Flat();
    return _schedulePos;
}

// Only for show: the gifts were added to the wallet in OnLevelEnd.
void Model::FlyPickedGifts() {
    constexpr float seconds = 1;
    if (!IsActivityActiveWithRes()) return;
    for (auto [id, count] : _paidGifts) EffectManager::Instance().FlyRewards(id, count, {}, GetSchedulePos(), seconds);
}

}  // namespace ChristmasCarnival
