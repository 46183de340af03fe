/*
 * Shows the board of the cooks with the player first at the place and score of the last visit,
 * then at the present ones. Show builds two lists: _live is the ranking as it is now, and _rows is
 * a copy with the player moved back. The base window reads them through the index and row methods,
 * and AcceptRank makes the shown list the live one and saves it as last seen. PayRewards hands
 * over to the progress bar, which claims the reached goals one at a time. Last rank and last score
 * are in the board's storage, so both parts start from the same visit.
 */
#include "events/cooking/views/UIRankComMain.h"

#include <cmath>

#include "app/core/DebugUtil.h"
#include "assets/resources/ResourcesManager.h"
#include "events/common/rank/RewardPlayerAssemble.h"
#include "events/cooking/views/KitchenParts.h"
#include "services/profile/UserProfileModel.h"

namespace MarchCooking2022 {

using Ferrunkit::DebugUtil;
using Ferrunkit::Asset::ResourcesManager;
using Leaderboard::RankRewardState;
using Leaderboard::UIEntryRewardCell;
using ::Rank::AIRuntimeProperty;
using ::Rank::RankReward;

WINDOW_CLASS_AT(UIRankComMain, UIRankComMain::Path)

static ::Rank::Model& Board() { return Model::Instance().Rank(); }

static Row<Leaderboard::RankChest> ChestOf(const Row<RankReward>& reward) {
    // A rank that no reward covers has a null row, and it stays null here.
    if (!reward) return nullptr;
    return Row(Leaderboard::RankChest{reward->RewardRange.front(), int(::Rank::ChestOf(*reward)), reward->RewardIds,
                                      reward->RewardCounts});
}

static void ShowChest(UIEntryRewardCell& chest, const Row<RankReward>& reward, RankRewardState state) {
    chest.CountText = [](int, int count) { return Format("x{0}", count); };
    chest.Init(ChestOf(reward), state);
}

class UIRankComItem : public Activity::BoardRow {
public:
    UIRankComItem() : BoardRow("Rank", "HeadPortrait") {}

    void Show(const AIRuntimeProperty& entry, int rank) {
        ShowEntry({.IsOwn = entry.IsPlayer(),
                   .Rank = rank,
                   .Score = entry.MyScore,
                   .Name = entry.MyName,
                   .PortraitId = entry.MyPortrait,
                   .FrameId = FrameOf(entry)});
        ShowGround(entry.IsPlayer());
        ShowMedal(rank);
        ShowChest(*_chest, Board().RewardCovering(rank), RankRewardState::NotClaim);
    }

private:
    static int FrameOf(const AIRuntimeProperty& entry) {
        if (entry.IsPlayer()) return UserProfileModel::Instance().GetCurFrameId();
        // A bot's entry brings no frame, so one is asked for with a number made from its id and
        // portrait.
        return UserProfileModel::GetFakePortraitFrameId(entry.GlobalID + entry.MyPortrait, false);
    }

    void ShowGround(bool isOwn) {
        // Without the base row there is no atlas to look in, and the picture of the item stays as
        // it is.
        if (!Board().RankBase) return;
        const char* ground = isOwn ? "UIRank_item_bg_blue" : "UIRank_item_bg";
        SpritePtr picture = ResourcesManager::Instance().GetSprite(Board().RankBase->Atlas, ground);
        _item->Get<Image>("Background")->SetSprite(picture);
    }

    void ShowMedal(int rank) {
        Node& medals = *_item->Find("RankBg");
        // The children are the medals in order of rank. With three of them, rank 2 lights the
        // child at index 1, and rank 4 lights none and shows the plain RankNormal instead.
        for (size_t i = 0; i < medals.ChildCount(); ++i) medals.Child(i).SetActive(int(i) + 1 == rank);
        _item->Find("RankNormal")->SetActive(rank > int(medals.ChildCount()));
    }
};

// The player's points on a bar with the chests of the goals. Its scale is the square root, which spreads the early
// ones.
class UIRankProgress : public Component {
public:
    void Init() {
        // Starts from the score last seen, so that SetProgress has a way to go from there to the
        // present one.
        _shownScore = Board().Storage().PlayerLastScore;
        ShowScore(float(_shownScore));
        Bar().SetValue(PlaceOf(_shownScore));
        ShowRewardCell();
        int topGoal = Board().TopGoal();
        DebugUtil::LogWarning("最大奖分值：{0}", topGoal);
        if (topGoal == 0) DebugUtil::LogWarning("排行奖励异常：{0}", int(Model::Instance().Mode()));
    }

    Routine SetProgress() {
        constexpr float ToGoalSeconds = 1, SettleSeconds = 0.3f;
        // The loop relies on ClaimGoal to move the board on to the next goal; ReachedGoal would
        // otherwise return the same one for ever.
        while (Row<RankReward> goal = Board().ReachedGoal()) {
            // The number doesn't run backwards: if 120 is shown and the goal at 100 is still
            // unclaimed, the bar goes to the place of 100 while the number stays at 120.
            co_await MoveTo(std::max(goal->RewardRange.front(), _shownScore), goal->RewardRange.front(), ToGoalSeconds);
            Rewards::Items paid = Model::Instance().ClaimGoal();
            // Drawn again after the claim, so that the chest is already shown as claimed while its
            // reward plays.
            ShowRewardCell();
            co_await RewardPlayerAssemble::PlayReward(paid, ::Rank::ChestOf(*goal));
        }
        co_await MoveTo(Model::Instance().Score(), Model::Instance().Score(), SettleSeconds);
    }

private:
    Slider& Bar() const { return *Host().Get<Slider>(); }
    void ShowScore(float score) { ShowNumber(Host(), "Group/LeftPoint/Content", int(std::ceil(score))); }

    static float PlaceOf(int score) {
        // With a top goal of 10000, 100 points stand at 0.1 and 2500 at 0.5. The guard keeps zero
        // out of the division and negative scores out of the root.
        int top = Board().TopGoal();
        return top > 0 && score > 0 ? std::sqrt(float(score) / float(top)) : 0;
    }

    Routine MoveTo(int score, int barScore, float seconds) {
        auto count = [this](float value) { ShowScore(value); };
        // _shownScore takes the target at once and the tween starts from the old value, so the
        // next call goes on from where this one ends. Number and bar take the same time, which is
        // why waiting for the bar is enough.
        Tween::Change(this, float(std::exchange(_shownScore, score)), float(score), seconds, count)
            .SetEase(Ease::Linear);
        Tween move = MoveBar(Bar(), PlaceOf(barScore), seconds);
        co_await move.Ended();
    }

    void ShowRewardCell() {
        constexpr float OverTheBar = 30;
        Node& track = *Host().Find("Group/Content");
        Rows<RankReward> goals = Board().GetRewardsByType(::Rank::RewardKind::ForPoints);
        for (size_t i = 0; i < goals.size(); ++i) {
            Node& chest = ReusePart("UIRankRewardCell", track, i);
            // Places are measured from the middle of the track: on a width of 600, a goal at 0.5
            // gets x = 0 and the top goal x = 300.
            chest.SetAnchoredPosition({track.Size().X * (PlaceOf(goals[i]->RewardRange.front()) - 0.5f), OverTheBar});
            // The nodes are used again on each call, so the component is added and bound just the
            // first time.
            if (!chest.Get<UIEntryRewardCell>()) chest.Add<UIEntryRewardCell>().Bind();
            // Claimed goals are known by their count alone, so the list must be in the order in
            // which they are claimed.
            bool isClaimed = int(i) < Board().Storage().GetRewardPoints;
            ShowChest(*chest.Get<UIEntryRewardCell>(), goals[i],
                      isClaimed ? RankRewardState::Claimed : RankRewardState::NotClaim);
        }
    }

    int _shownScore = 0;
};

// --- The window -----------------------------------------------------------------------------------------------------

static int PlayerIndexIn(const std::vector<AIRuntimeProperty>& entries) {
    // Expects the player among the entries; without one the result is the size of the list, which
    // is no valid index.
    return int(std::ranges::find_if(entries, &AIRuntimeProperty::IsPlayer) - entries.begin());
}

void UIRankComMain::Bind() { _progress = FindObj("Root/RewardProgress")->Add<UIRankProgress>(); }

// The bots stand where they are now, and the player among them as last seen.
void UIRankComMain::Show(const Args&) {
    _progress->Init();
    _rows = _live = Board().ReSortRank(false);

    const StorageRank& record = Board().Storage();
    AIRuntimeProperty player = _rows[size_t(OwnIndex())];
    player.MyScore = record.PlayerLastScore;
    _rows.erase(_rows.begin() + OwnIndex());
    // If the player is third of ten now and was eighth, erasing leaves nine rows and the insertion
    // at index 7 makes it eighth again. The clamp turns a last rank beyond the list into the last
    // row.
    _rows.insert(_rows.begin() + std::clamp(record.PlayerLastRank - 1, 0, RowCount()), player);
    DebugUtil::LogWarning("排名：{0}", record.PlayerLastRank.Get());
    ShowBoard<UIRankComItem>("UI/EventMarchCooking2022/UIRankItem");
}

int UIRankComMain::OwnIndex() const { return _rows.empty() ? -1 : PlayerIndexIn(_rows); }
int UIRankComMain::CurrentIndex() const { return PlayerIndexIn(_live); }

void UIRankComMain::ShowRow(RankedCell& cell, int index) {
    // The cast holds because ShowBoard is given UIRankComItem as the type of its rows.
    static_cast<UIRankComItem&>(cell).Show(_rows[size_t(index)], index + 1);
}

void UIRankComMain::AcceptRank() {
    _rows = _live;
    // A window that is closing doesn't save, so the change of rank is shown on the next visit.
    if (IsClosing()) return;
    const AIRuntimeProperty& player = _rows[size_t(OwnIndex())];
    Board().Storage().PlayerLastRank = player.MyRank;
    Board().Storage().PlayerLastScore = player.MyScore;
}

Routine UIRankComMain::PayRewards() { return _progress->SetProgress(); }

}  // namespace MarchCooking2022
