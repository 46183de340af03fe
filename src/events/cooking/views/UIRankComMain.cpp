#include "events/cooking/views/UIRankComMain.h"

#include <cmath>

#include "assets/resources/ResourcesManager.h"
#include "engine/content/Template.h"
#include "events/common/rank/RewardPlayerAssemble.h"
#include "ui/common/BlockInput.h"
#include "app/core/DebugUtil.h"
#include "events/cooking/views/KitchenParts.h"
#include "services/leaderboard/window/UIEntryRewardCell.h"
#include "services/profile/UserProfileModel.h"
#include "services/profile/heads/PlayerHead.h"
#include "services/profile/heads/PlayerName.h"
#include "ui/sound/AudioManager.h"

namespace MarchCooking2022 {

using ::Rank::AIRuntimeProperty;
using ::Rank::RankReward;
using Ferrunkit::Asset::ResourcesManager;
using Leaderboard::RankRewardState;
using Leaderboard::UIEntryRewardCell;

WINDOW_CLASS_AT(UIRankComMain, UIRankComMain::Path)

static ::Rank::Model& Board() { return Model::Instance().Rank(); }

static void ShowChest(Node& place, const Row<RankReward>& reward, RankRewardState state) {
    if (!place.Get<UIEntryRewardCell>()) place.Add<UIEntryRewardCell>().Bind();
    Row<Leaderboard::RankChest> chest;
    if (reward) {
        chest = Row(Leaderboard::RankChest{reward->RewardRange.front(), int(::Rank::ChestOf(*reward)),
                                           reward->RewardIds, reward->RewardCounts});
    }
    place.Get<UIEntryRewardCell>()->Init(chest, state);
}

// A row of the board: rank, head, name, points, and the chest of that rank.
class UIRankComItem : public RankedCell {
public:
    void Show(const AIRuntimeProperty& entry, int rank) {
        Node& item = Item();
        Host().Find("vfx_Item")->SetActive(false);
        ShowGround(entry.IsPlayer());
        ShowRank(rank);
        ShowHead(entry);
        PlayerName::Show(*item.Get<Label>("NickName"), entry.MyName);
        ShowNumber(item, "Points", entry.MyScore);
        ShowChest(*item.Find("UIRankRewardCell"), Board().RewardCovering(rank), RankRewardState::NotClaim);
    }

    void CloseTip() {
        if (auto chest = Item().Get<UIEntryRewardCell>("UIRankRewardCell")) chest->ResetState();
    }

    void OnUpdate(int startIndex, int targetIndex, float seconds) override {
        CountRank(*Item().Get<Label>("Rank"), startIndex, targetIndex, seconds, {this, &UIRankComItem::Sparkle});
    }

    void ShowComplete() override {
        RankedCell::ShowComplete();
        Sparkle();
    }

private:
    Node& Item() const { return *Host().Find("Item"); }
    void Sparkle() { Host().Find("vfx_Item")->SetActive(true); }

    void ShowGround(bool isOwn) {
        Item().Find("frame")->SetActive(isOwn);
        if (!Board().RankBase) return;
        const char* ground = isOwn ? "UIRank_item_bg_blue" : "UIRank_item_bg";
        Item().Get<Image>("Background")->SetSprite(ResourcesManager::Instance().GetSprite(Board().RankBase->Atlas, ground));
    }

    void ShowRank(int rank) {
        Node& medals = *Item().Find("RankBg");
        for (size_t i = 0; i < medals.ChildCount(); ++i) medals.Child(i).SetActive(int(i) + 1 == rank);
        Item().Find("RankNormal")->SetActive(rank > int(medals.ChildCount()));
        ShowNumber(Item(), "Rank", rank);
    }

    void ShowHead(const AIRuntimeProperty& entry) {
        int frame = entry.IsPlayer()
                        ? UserProfileModel::Instance().GetCurFrameId()
                        : UserProfileModel::GetFakePortraitFrameId(entry.GlobalID + entry.MyPortrait, false);
        PlayerHead::In(*Item().Find("HeadPortrait")).Show(entry.MyPortrait, frame);
    }
};

// The player's points on a bar with the chests of the goals. Its scale is the square root, which spreads the early ones.
class UIRankProgress : public Component {
public:
    void Init() {
        _shownScore = Board().Storage().PlayerLastScore;
        ShowScore(float(_shownScore));
        Bar().SetValue(PlaceOf(_shownScore));
        ShowRewardCell();
        if (Board().TopGoal() == 0) Ferrunkit::DebugUtil::LogWarning("排行奖励异常：{0}", int(Model::Instance().Mode()));
    }

    Routine SetProgress() {
        constexpr float ToGoalSeconds = 1, SettleSeconds = 0.3f;
        while (Row<RankReward> goal = Board().ReachedGoal()) {
            co_await MoveTo(std::max(goal->RewardRange.front(), _shownScore), goal->RewardRange.front(), ToGoalSeconds);
            Rewards::Items paid = Model::Instance().ClaimGoal();
            ShowRewardCell();
            co_await RewardPlayerAssemble::PlayReward(paid, ::Rank::ChestOf(*goal));
        }
        co_await MoveTo(Model::Instance().Score(), Model::Instance().Score(), SettleSeconds);
    }

private:
    Slider& Bar() const { return *Host().Get<Slider>(); }
    void ShowScore(float score) { ShowNumber(Host(), "Group/LeftPoint/Content", int(std::ceil(score))); }

    static float PlaceOf(int score) {
        int top = Board().TopGoal();
        return top > 0 && score > 0 ? std::sqrt(float(score) / float(top)) : 0;
    }

    Routine MoveTo(int score, int barScore, float seconds) {
        auto count = [this](float value) { ShowScore(value); };
        Tween::Change(this, float(std::exchange(_shownScore, score)), float(score), seconds, count).SetEase(Ease::Linear);
        Tween move = MoveBar(Bar(), PlaceOf(barScore), seconds);
        co_await move.Ended();
    }

    void ShowRewardCell() {
        constexpr float OverTheBar = 30;
        Node& track = *Host().Find("Group/Content");
        Rows<RankReward> goals = Board().GetRewardsByType(::Rank::RewardKind::ForPoints);
        for (size_t i = 0; i < goals.size(); ++i) {
            Node& chest = ReusePart("UIRankRewardCell", track, i);
            chest.SetAnchoredPosition({track.Size().X * (PlaceOf(goals[i]->RewardRange.front()) - 0.5f), OverTheBar});
            bool isClaimed = int(i) < Board().Storage().GetRewardPoints;
            ShowChest(chest, goals[i], isClaimed ? RankRewardState::Claimed : RankRewardState::NotClaim);
        }
    }

    int _shownScore = 0;
};

// --- The window -----------------------------------------------------------------------------------------------------

static int PlayerIndexIn(const std::vector<AIRuntimeProperty>& entries) {
    return int(std::ranges::find_if(entries, &AIRuntimeProperty::IsPlayer) - entries.begin());
}

void UIRankComMain::Bind() {
    constexpr float RowGap = 5;
    _close = FindObj("Root/CloseButton");
    _progress = FindObj("Root/RewardProgress")->Add<UIRankProgress>();
    _list = FindObj("Root/RankList")->Add<RankedList>();
    auto row = ResourcesManager::Instance().LoadResource<Template>("UI/EventMarchCooking2022/UIRankItem");
    _list->Init<UIRankComItem>(*this, row, RowGap);
    _list->Table().Scroll().Changed.Add({this, &UIRankComMain::CloseTips});
}

// The bots stand where they are now, and the player among them as last seen.
void UIRankComMain::Show(const Args&) {
    StopRoutines();
    _close->SetActive(false);
    _progress->Init();
    _rows = _live = Board().ReSortRank(false);

    const StorageRank& record = Board().Storage();
    AIRuntimeProperty player = _rows[size_t(OwnIndex())];
    player.MyScore = record.PlayerLastScore;
    _rows.erase(_rows.begin() + OwnIndex());
    _rows.insert(_rows.begin() + std::clamp(record.PlayerLastRank - 1, 0, RowCount()), player);
    _list->ShowAt(OwnIndex());
}

void UIRankComMain::OnEventEnd() {
    StopRoutines();
    EventWindow::OnEventEnd();
}

int UIRankComMain::OwnIndex() const { return _rows.empty() ? -1 : PlayerIndexIn(_rows); }

void UIRankComMain::ShowRow(RankedCell& cell, int index) {
    static_cast<UIRankComItem&>(cell).Show(_rows[size_t(index)], index + 1);
}

void UIRankComMain::CloseTips() {
    for (const auto& cell : _list->Table().GetVisibleCells()) {
        if (cell) static_cast<UIRankComItem&>(*cell).CloseTip();
    }
}

Routine UIRankComMain::Present() {
    Hold wayOut([close = _close] {
        if (close) close->SetActive(true);
    });
    co_await MoveOwnRow();
    co_await _progress->SetProgress();
    wayOut.Release();
    Model::Instance().OnRankChanged();
}

Routine UIRankComMain::MoveOwnRow() {
    Hold mask = BlockInput();
    int target = PlayerIndexIn(_live);
    if (target != OwnIndex()) AudioManager::PlaySound("sfx_ui_Event_Leaderboardup");
    _list->Glide(target, {this, &UIRankComMain::AcceptRank});
    co_await Until([this] { return !_list->IsBusy(); });
}

void UIRankComMain::AcceptRank() {
    _rows = _live;
    if (IsClosing()) return;
    const AIRuntimeProperty& player = _rows[size_t(OwnIndex())];
    Board().Storage().PlayerLastRank = player.MyRank;
    Board().Storage().PlayerLastScore = player.MyScore;
}

}  // namespace MarchCooking2022
