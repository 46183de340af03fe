/*
 * Shows how many invited friends have joined as a bar with chests along it, and pays out the
 * chests. OnCreate lays out the steps from the config. RefreshInviteChest first draws the saved
 * count, then asks HotelFBModel for the present one and lets CatchUp move the bar there, saving
 * each chest it reaches. Whether a chest is claimable depends on that saved count and on the saved
 * list of opened chests. A click on a claimable chest opens the gift window, a click on another
 * one shows its contents in a bubble.
 */
#include "services/invite/InviteChestTrack.h"

#include <algorithm>

#include "assets/resources/ResourcesManager.h"
#include "config/core/HotelConfigManager.h"
#include "engine/content/Template.h"
#include "meta/levelui/LevelDialog.h"
#include "meta/present/GiftBagOpenController.h"
#include "player/analytics/ZovuzAD.h"
#include "player/wallet/HotelItemModel.h"
#include "save/Save.h"
#include "services/friends/HotelFBModel.h"
#include "ui/common/BlockInput.h"
#include "ui/common/CommonUtils.h"
#include "ui/texts/LocalizationManager.h"
#include "ui/window/UIRoot.h"

static constexpr float StepWidth = 100;

// A chest without gifts counts as single too. AddChest fills in the icon and the number only for
// exactly one gift.
static bool IsSingleGift(const InviteChest& chest) { return chest.InviteChestGift.size() < 2; }
static bool IsOpened(const InviteChest& chest) { return Save::Hotel().InviteFBChestOpenList.Contains(chest.Id); }
static bool IsClaimable(const InviteChest& chest) {
    return Save::Hotel().InviteFBFinishCount >= chest.InviteChestFriendRequire && !IsOpened(chest);
}

static const char* LookOf(const InviteChest& chest) {
    enum { Purple = 2, Golden };
    // A single gift takes the plain look whatever its type. Of the others, any type that is
    // neither Golden nor Purple gets Node01.
    if (IsSingleGift(chest)) return "Node00";
    return chest.ChestType == Golden ? "Node03" : chest.ChestType == Purple ? "Node02" : "Node01";
}

// --- Its steps ------------------------------------------------------------------------------------------------------

void InviteChestTrack::OnCreate() {
    _bar = _view->Find("Progressbar");
    _bubble = _view->Find("BubbleGroup");
    _bubble->SetActive(false);
    // Chests that need 3 and 5 friends give lines at 1 and 2, a chest at 3, a line at 4 and a
    // chest at 5, and _maxCount ends at 5. This needs the rows in rising order with no number
    // twice, as _maxCount goes up at least once for each row.
    for (const auto& row : HotelConfigManager::Instance().InviteChestsConfigs) {
        while (++_maxCount < row->InviteChestFriendRequire) AddStep(_maxCount, "Line");
        AddChest(row);
    }
    _view->SetActive(!_chests.empty());
    _bar->SetSize({float(_maxCount) * StepWidth, _bar->Size().Y});
    SetProgressBar(0);
}

Node& InviteChestTrack::AddStep(int count, std::string_view look) {
    auto source =
        Ferrunkit::Asset::ResourcesManager::Instance().LoadResource<Template>("UI/TarvikUI/Invite/InviteBoxItem");
    Node& step = source->MakeIn(*_bar);
    step.Name = Format("Step{0}", count);
    // A step 100 wide stands in the middle of its own stretch: the first at 50, the third at 250.
    step.SetAnchoredPosition({step.Size().X * float(count) - StepWidth / 2, 0});
    for (auto& child : step.Children()) child->SetActive(child->Name == look);
    return *step.Find(look);
}

void InviteChestTrack::AddChest(const Row<InviteChest>& row) {
    Node& main = AddStep(row->InviteChestFriendRequire, LookOf(*row));
    main.Get<Label>("Point/Text")->SetText(std::to_string(row->InviteChestFriendRequire));
    if (row->InviteChestGift.size() == 1) {
        main.Get<Image>("Icon")->SetSprite(HotelItemModel::GetItemSprite(row->InviteChestGift[0]));
        main.Get<Label>("CountText")->SetText(std::to_string(row->InviteChestNum[0]));
    }
    _chests.push_back({row, main});
    // The handler gets its own copy of the chest, since _chests may move its elements when it
    // grows.
    main.Get<Button>()->Clicked.Add({this, [this, chest = _chests.back()] { OnClickChest(chest); }});
}

// The place that is reached stands in the middle of the view, as far as the bar's ends allow.
void InviteChestTrack::SetProgressBar(int count) {
    float part = float(count) / float(std::max(_maxCount, 1));
    float half = _view->Size().X / 2, width = _bar->Size().X;
    _bar->Get<Slider>("Bar")->SetValue(part);
    // With a bar of 1000 for 10 friends and a view of 400, a count of 5 moves the bar by -500. A
    // count of 1 would be 100, but is held at half the view, -200. A count of 10 is held at -800,
    // so that the bar's end doesn't leave the view's edge.
    _bar->SetAnchoredPosition({-std::min(std::max(part * width, half), width - half), _bar->AnchoredPosition().Y});
}

void InviteChestTrack::RefreshChests() {
    for (const Chest& chest : _chests) {
        chest.Main->Find("CheckMark")->SetActive(IsOpened(*chest.Cfg));
        chest.Main->Find("Shine")->SetActive(IsClaimable(*chest.Cfg));
    }
}

// --- Catching up ----------------------------------------------------------------------------------------------------

void InviteChestTrack::RefreshInviteChest() {
    SetProgressBar(Save::Hotel().InviteFBFinishCount);
    RefreshChests();
    auto onCount = [this](int reported) {
        // A later answer replaces the catching up that still runs, or two routines would move the
        // bar and write the count at once. An answer that finds the track inactive is dropped.
        _catchingUp.Stop();
        if (IsActive()) _catchingUp = StartRoutine(CatchUp(reported));
    };
    HotelFBModel::Instance().GetInviteFBFinishCount({this, onCount});
}

// The save knows only the last chest that was reached: the steps behind it are shown anew each time.
Routine InviteChestTrack::CatchUp(int reported) {
    int shown = Save::Hotel().InviteFBFinishCount;
    // The answer is capped at the last step and can't take the bar back. With 3 saved, 7 reported
    // and chests at 3, 5 and 10, the bar walks up to the chest at 5, saves 5 and ends at 7. The
    // next opening starts from 5 again.
    int reached = std::max(std::min(reported, _maxCount), shown);
    Hold block = BlockInput();
    for (const Chest& chest : _chests) {
        int need = chest.Cfg->InviteChestFriendRequire;
        if (need <= shown || need > reached) continue;
        while (shown < need) {
            co_await Seconds(0.1f);
            // The bar shows the count before it is raised, so this loop stops one step short of
            // the chest. The next round or the last line of the routine draws the rest.
            SetProgressBar(shown++);
        }
        // The count must be saved before the refresh, which reads it to decide which chests shine.
        Save::Hotel().InviteFBFinishCount = need;
        RefreshChests();
    }
    SetProgressBar(reached);
}

// --- Chests ---------------------------------------------------------------------------------------------------------

static void PayChest(const InviteChest& chest) {
    if (IsOpened(chest)) return;
    // The chest is marked as opened before its items are added. Together with the check above,
    // this lets a second call for the same chest pay nothing.
    Save::Hotel().InviteFBChestOpenList.Add(chest.Id);
    ZovuzAD::SendGameEvent("GAME_EVENT_SHARE_REWARD_CLAIM", std::to_string(chest.Id),
                           std::to_string(Save::Common().AdsPredictUserGroup));
    HotelItemModel::Instance().AddItems(chest.InviteChestGift, chest.InviteChestNum, {});
}

void InviteChestTrack::OnClickChest(const Chest& chest) {
    PlayClickSound();
    if (!IsClaimable(*chest.Cfg)) return ShowBubble(chest);
    // The payment waits until the gift window closes. The row is held by itself, so the chest is
    // paid even when the track is gone by then; only the refresh is left out.
    auto onClose = [track = Ref<InviteChestTrack>(*this), row = chest.Cfg] {
        PayChest(*row);
        if (track) track->RefreshChests();
    };
    const auto &gifts = chest.Cfg->InviteChestGift, &counts = chest.Cfg->InviteChestNum;
    GiftBagOpenController::Open(ChestType(chest.Cfg->ChestType), {gifts.begin(), gifts.end()},
                                {counts.begin(), counts.end()}, onClose);
}

void InviteChestTrack::ShowBubble(const Chest& chest) {
    constexpr float ShownSeconds = 1.5f;
    const InviteChest& row = *chest.Cfg;
    if (IsSingleGift(row)) return;  // its face shows what it is
    _bubble->SetParent(Host());     // out of what cuts the bar off
    _bubble->Get<Label>("TitleText")
        ->SetText(Localized("UI_EasterDay_BattlePassUI_tips", row.InviteChestFriendRequire));
    // The cells are kept and reused. After a chest with three gifts, one with two fills the first
    // two cells, and the loop below switches the third off.
    while (_rewardCells.size() < row.InviteChestGift.size())
        _rewardCells.push_back(_bubble->Find("RewardCell")->CopyTo(*_bubble));
    for (size_t i = 0; i < _rewardCells.size(); ++i) {
        Node& cell = *_rewardCells[i];
        cell.SetActive(i < row.InviteChestGift.size());
        if (!cell.IsOn()) continue;
        cell.Get<Image>("IconImage")->SetSprite(HotelItemModel::GetItemSprite(row.InviteChestGift[i]));
        cell.Get<Label>("CountText")->SetText(CommonUtils::GetItemText(row.InviteChestGift[i], row.InviteChestNum[i]));
    }

    auto follow = [bubble = _bubble, place = chest.Main](float) {
        // Only X and Z follow the chest while the bar moves. The bubble keeps its own height.
        bubble->SetPosition({place->Position().X, bubble->Position().Y, place->Position().Z});
    };
    _following.Kill();
    // The timer of an earlier bubble would otherwise hide this one before its 1.5 seconds are
    // over.
    _hiding.Kill();
    _bubble->SetActive(true);
    // The tween may first move the bubble in a later frame, so it is put in place now and doesn't
    // appear at the last chest's spot.
    follow(0);
    _following = Tween::Change(*this, 0, 1, ShownSeconds, follow);
    _hiding = Tween::Call(ShownSeconds, {this, [this] { _bubble->SetActive(false); }}, true);
}
