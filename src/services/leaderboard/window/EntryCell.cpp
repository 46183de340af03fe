/*
 * Fills one row of a board with a player's rank, looks, score and chest. OnCreated has to run
 * before Show, since it finds the nodes that Show writes to. Show first settles whether the row is
 * the player's own, because the profile and the state of the chest depend on it. Visibility is set
 * both ways at each call, so a cell can be filled again for another rank.
 */
#include "services/leaderboard/window/EntryCell.h"

#include "app/util/TimeUtils.h"
#include "engine/data/Text.h"
#include "engine/motion/Animator.h"
#include "services/leaderboard/Utils.h"
#include "services/profile/UserProfileModel.h"
#include "services/profile/heads/PlayerName.h"
#include "ui/texts/LocalizationManager.h"
#include "ui/texts/LocalizeGlyphraPanelo.h"

namespace Leaderboard {

void EntryCell::OnCreated() {
    _item = Host().Find("Item");
    _reward = _item->Find("UILeaderboardRewardCell")->GetOrAdd<UIEntryRewardCell>();
    _reward->Bind();
}

void EntryCell::OnUpdate(int startIndex, int targetIndex, float) {
    // A smaller index is higher up: from 7 to 4 plays "Up_01", from 4 to 7 "Down". A row that
    // keeps its place plays nothing.
    if (targetIndex != startIndex) _item->Get<Animator>()->Play(targetIndex < startIndex ? "Up_01" : "Down");
}

void EntryCell::Show(const SData& data, const LeaderboardEntity& board) {
    _isSelf = ToNumber<uint64_t>(data.Id) == Utils::GetPlayerId();
    ShowRank(data.Rank, board.Config->ShowRange);
    ShowProfile(data);
    ShowScore(data, board.Category);
    ShowReward(int(data.Rank), board);
}

void EntryCell::ShowRank(uint64_t rank, int showRange) {
    constexpr const char* Grounds[] = {"First", "Second", "Third", "PointsBg"};
    // Medals are taken by child position and grounds by name, so the children of RankBg must stand
    // in the order of Grounds.
    Node &medals = *_item->Find("RankBg"), &grounds = *_item->Find("Points/BG");
    // Ranks 1 to 3 have their own look and all later ones share the fourth: rank 57 gives place 4.
    // Rank 0 matches no entry and shows neither medal nor ground.
    uint64_t place = std::min<uint64_t>(rank, std::size(Grounds));
    for (size_t i = 0; i < std::size(Grounds); ++i) {
        medals.Child(i).SetActive(i + 1 == place);
        grounds.Find(Grounds[i])->SetActive(i + 1 == place);
    }
    // A range of 0 or less means no limit, and is tested first because a negative one would become
    // huge in the cast. With 100, rank 100 shows its number and rank 101 the text for unlisted.
    bool isListed = showRange <= 0 || rank <= uint64_t(showRange);
    medals.Get<Label>("RankNumber")->SetText(isListed ? std::to_string(rank) : Localized("UI_leaderboard_notlist"));
}

void EntryCell::ShowProfile(const SData& data) {
    // The player's own row takes the current profile instead of the extra in the board's data, so
    // a new name or portrait does not depend on a fetch. A profile without a name shows the id.
    ExtraInfoBase profile = _isSelf ? ExtraInfoBase::GetCurrent() : ExtraInfoBase::Parse(data.Extra);
    PlayerName::Show(*_item->Get<Label>("NickName"), profile.Name.value_or(data.Id));
    _item->Get<Image>("Headframe/HeadIcon")->SetSprite(UserProfileModel::GetPortraitSprite(profile.Portrait));
    _item->Get<Image>("Headframe/FrameImage")->SetSprite(UserProfileModel::GetFrameSprite(profile.Frame));
    _item->Find("frame")->SetActive(_isSelf);
}

void EntryCell::ShowScore(const SData& data, const ScoreCategory& category) {
    constexpr uint64_t LatestDate = 253'402'128'000;  // in the year 9999
    // UpdateTime is in seconds and the formatter gets milliseconds. The cap comes before the
    // multiplication, so a larger value shows as a date in that last year.
    double updated = double(std::min(data.UpdateTime, LatestDate)) * 1000;
    SetTerm(*_item->Get<Label>("Points/LV"), category.LocaleScoreLabel);
    _item->Get<Label>("Points/Points")->SetText(category.GetLocaleScore(data.Score));
    _item->Get<Label>("Time/Text")->SetText(Ferrunkit::Utils::GetTimeStampDateString(updated, "yyyy-MM-dd"));
}

void EntryCell::ShowReward(int rank, const LeaderboardEntity& board) {
    using enum RankRewardState;
    constexpr float BesideChest = -108, AtTheEdge = -22;  // on a board without chests
    // Rank 1 stands for the whole board here. Asking for the row's own rank would shift the scores
    // of rows without a chest out of line with the others.
    _item->Find("Points")->SetAnchoredPosition({Utils::GetRewardConfig(board, 1) ? BesideChest : AtTheEdge, 3});
    Row<Tables::Reward> reward = Utils::GetRewardConfig(board, rank);
    if (!reward) return _reward->Init(nullptr, None);
    // The record tells of this player's claim alone, so other rows show their chest as not
    // claimed.
    _reward->Init(RankChest::Of(reward), _isSelf && board.GetStorage()->RewardTag ? Claimed : NotClaim);
}

}  // namespace Leaderboard
