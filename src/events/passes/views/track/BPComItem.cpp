/*
 * Draws one reward cell on a track and carries a tap on it through to the claim. Init binds the
 * cell to a route and a track, and UpdateInfo then reads the reward from the model and redraws
 * picture, count and status. A tap is sorted by the status on show and ends in a tip, a direct
 * claim or an advert followed by a claim. Claiming and the flight of the rewards run in static
 * functions that get the place and position by value, because the cell may be bound to another
 * route before they finish.
 */
#include "events/passes/views/track/BPComItem.h"

#include "app/buses/EventEnum.h"
#include "engine/motion/Animator.h"
#include "events/common/rank/RewardPlayerAssemble.h"
#include "meta/present/Rewards.h"
#include "meta/present/tips/TipBox.h"
#include "player/wallet/Currencies.h"
#include "player/wallet/HotelItemModel.h"
#include "services/ads/AdLogicManager.h"
#include "ui/common/BlockInput.h"
#include "ui/common/CommonUtils.h"
#include "ui/texts/LocalizationManager.h"

namespace BattlePass {

constexpr float StatusChangeSeconds = 0.3f;

// The offset from Locked picks the name, so the statuses must follow one another in the order of
// this list: two past Locked gives "Available". The same names serve as animator states, and with
// "To" in front as the transitions into them.
static std::string NameOf(RouteStatus status) {
    constexpr const char* names[] = {"Locked", "Unlock", "Available", "AvailableAd", "Claimed"};
    return names[int(status) - int(RouteStatus::Locked)];
}

// --- A claim --------------------------------------------------------------------------------------------------------

static Routine FlyClaimed(Ref<BattlePassModel> model, Rewards::Items items, Vec2 from) {
    // Starts are a tenth of a second apart and each is followed by its wait, so the last wait
    // covers a whole flight. With three items the flights start at 0, 0.1 and 0.2 s, and the
    // routine ends at 1.3 s, after the last has landed at 1.2 s.
    constexpr float flightSeconds = 1, secondsBetween = 0.1f;
    for (const ItemData& item : items) {
        Vec2 to = model->Event().GetFlyPos(HotelItemModel::GetItemTypeById(item.Id));
        Rewards::Fly({item}, {.From = from, .To = to, .Seconds = flightSeconds});
        co_await Seconds(secondsBetween);
    }
    co_await Seconds(flightSeconds);
}

// Start and End events enclose the whole show and carry the same flag, so a listener can tell a
// flight from a chest being opened. End comes only after the awaited animation.
static Routine ShowClaimed(Ref<BattlePassModel> model, RewardInfo claimed, Vec2 from) {
    bool flies = claimed.itemType != BpItemType::Chest;
    Rewards::Items items = Rewards::Of(claimed.items, claimed.itemsCount);
    CommonEvent::DispatchEvent(EventEnum::BattlePassGetRewardStart, model.Get(), flies);
    if (flies) {
        co_await FlyClaimed(model, items, from);
    } else {
        co_await RewardPlayerAssemble::PlayReward(items, ChestType::Green);  // whatever its picture on the track
    }
    CommonEvent::DispatchEvent(EventEnum::BattlePassGetRewardEnd, model.Get(), flies);
    if (!flies) CommonEvent::DispatchEvent(EventEnum::CHANGE_DIAMOND, HotelDiamondModel::Instance().DiamondNumber(), 0);
}

// The model settles the claim at once, and the animation only follows it. If Claim answers
// nothing, nothing is shown.
static void ClaimAndShow(BattlePassModel& model, RoutePlace place, bool byAd, Vec2 from) {
    if (auto claimed = model.Claim(place.Index, place.Track, byAd)) {
        Routines::Start(ShowClaimed(model, *claimed, from), nullptr, model);
    }
}

void BPComItem::GetReward(bool byAd) { ClaimAndShow(*_model, {_route->Id, _track}, byAd, Host().Position().Flat()); }

void BPComItem::ClaimByAdvert() {
    // With the golden pass no advert is played, yet the claim is still made as one by advert.
    if (_model->IsGolden()) return GetReward(true);
    auto placement = eAdReward(_model->GetAdRewardPlaceId());
    AdLogicManager& adverts = AdLogicManager::Instance();
    if (!adverts.ShouldShowRV(placement, true)) return ShowTip("UI_battlepass_tips10_text");
    // The hold on input is shared by this method and the callback, since either may have to
    // release it: the callback when the advert ends, or the last line when it could not be
    // started.
    auto block = std::make_shared<Hold>(BlockInput());
    // Place and position are copied now, because the list may have bound this cell to another
    // route by the time the advert is over. Input is released whether or not the player watched to
    // the end, and only a watched advert claims.
    auto answer = [block, model = _model, place = RoutePlace{_route->Id, _track}, from = Host().Position().Flat()](
                      bool watched, const std::string&) {
        block->Release();
        if (watched && model) ClaimAndShow(*model, place, true, from);
    };
    if (!adverts.TryShowRewardedVideo(placement, answer)) block->Release();
}

void BPComItem::OnClaimed(const BaseEvent& event) {
    auto claimed = event.Get<RewardInfo>(1);
    // Each bound cell hears of each claim, so both route and track must match before it redraws. A
    // cell that was never bound has no route to compare.
    if (_route && claimed.cfg->Id == _route->Id && claimed.bpType == _track) UpdateInfo();
}

// --- Looks ----------------------------------------------------------------------------------------------------------

void BPComItem::OnCreate() {
    // Kept before a preset can overwrite it. ShowPreset goes back to this colour when a preset
    // names none; otherwise a reused cell would keep the colour of its former reward.
    _countColor = Host().Get<Label>("Root/Count")->Tint;
    OnTap("", {this, &BPComItem::OnClick});
    Hear(EventEnum::BattlePassOnClaimReward, {this, &BPComItem::OnClaimed});
}

// May be called again and again on the same cell. With hideStatus set, the status part is off,
// Play does nothing, and a tap only answers with a tip.
void BPComItem::Init(Row<BPRoute> route, BpStatus track, bool hideStatus) {
    _route = std::move(route);
    _track = track;
    _hideStatus = hideStatus;
    UpdateInfo();
}

void BPComItem::UpdateInfo() {
    // Must come before ShowReward, which draws from _reward. Where the model has no reward here,
    // an empty one takes its place, so nothing is left over from an earlier binding.
    _reward = _model->GetRouteItemInfo(_route->Id, _track).value_or(RouteItemInfo{});
    ShowPreset();
    ShowReward();
    Part("Status/AvailableAd/BG/Ad").SetActive(!_model->IsGolden());
    Part("Status").SetActive(!_hideStatus);
    // Shows the status as the player last saw it, not the current one, so that the OnStatusChange
    // routines have something to start from.
    Play(NameOf(Status(true, true)));
}

void BPComItem::ShowPreset() {
    // Without a preset row an empty preset is used: both pictures are switched off and the count
    // takes the template's colour.
    auto row =
        _model->GetConfigItemPreset(_track == BpStatus::Golden ? _route->ItemGoldenPreset : _route->ItemFreePreset);
    BPItemPreset preset = row ? *row : BPItemPreset{};
    for (auto& [path, name] : {std::pair("Root/BG", preset.Bg), std::pair("Root/Front", preset.Front)}) {
        Part(path).SetActive(!name.empty());
        if (!name.empty()) Host().Get<Image>(path)->SetSprite(ThemeSprite(_model->Atlas(), name));
    }
    Host().Get<Label>("Root/Count")->Tint =
        preset.TextColor.empty() ? _countColor : CommonUtils::HexToColor(preset.TextColor);
}

void BPComItem::ShowReward() {
    constexpr std::pair<BpItemType, const char*> icons[] = {{BpItemType::Item, "IconItem"},
                                                            {BpItemType::Chest, "IconChest"},
                                                            {BpItemType::Fashion, "IconFashion"},
                                                            {BpItemType::Pet, "IconPet"},
                                                            {BpItemType::Portrait, "IconPortrait"}};
    // Goes through all the icons, not just the wanted one, since a reused cell may still show
    // another kind.
    for (auto [kind, name] : icons) {
        Image& icon = *Part("Root/Mask").Get<Image>(name);
        icon.Host().SetActive(kind == _reward.t);
        if (kind != _reward.t) continue;
        icon.SetSprite(_reward.sprite);
        // A chest keeps a negated chest id in itemId, as ShowTip reads it, so it can't be looked
        // up as an item.
        if (kind != BpItemType::Chest) HotelItemModel::GetItemSprite(_reward.itemId, false, &icon);
    }
    Part("Root/Count").SetActive(_reward.t == BpItemType::Item || _reward.t == BpItemType::Portrait);
    if (_reward.t == BpItemType::Item) Write("Root/Count", Format("x{0}", _reward.itemCount));
    if (_reward.t == BpItemType::Portrait) Write("Root/Count", Localized("UI_portrait_claim_reward_tips"));
}

void BPComItem::Play(const std::string& state) {
    if (!_hideStatus) Host().Get<Animator>("Status")->Play(state);
}

// Each flag chooses between what the player has seen (true) and what holds now (false), for the
// track's status and for the level. Comparing two such answers tells which change is still to be
// played.
RouteStatus BPComItem::Status(bool viewedStatus, bool viewedLevel) const {
    return _model->GetRouteStatus(_route->Id, _track, viewedStatus, viewedLevel);
}

// Compares the seen status with the current one while the level stays as seen, so that level
// changes are left to OnStatusChangeByLevel. It ends without a wait if nothing differs.
Routine BPComItem::OnStatusChangeToGolden() {
    _track = BpStatus::Golden;
    UpdateInfo();
    RouteStatus from = Status(true, true), to = Status(false, true);
    if (from == to) co_return;
    float seconds = StatusChangeSeconds;
    if (from == RouteStatus::Locked && to == RouteStatus::Available) {
        // Going from Locked to Available passes through Unlock, and the two steps share the usual
        // time: 0.15 s each instead of 0.3 s.
        seconds /= 2;
        Play("ToUnlock");
        co_await Seconds(seconds);
    }
    Play("To" + NameOf(to));
    co_await Seconds(seconds);
}

Routine BPComItem::OnStatusChangeByLevel() {
    RouteStatus to = Status(false, false);
    // Both sides use the current track status, so only a change brought by the level counts.
    // PlayLevels runs this after the golden change has been played.
    if (Status(false, true) == to) co_return;
    Play("To" + NameOf(to));
    co_await Seconds(StatusChangeSeconds);
}

// --- A tap ----------------------------------------------------------------------------------------------------------

void BPComItem::OnClick() {
    const char* promise = _route == _model->RouteChest() ? "UI_battlepass_tips04_text" : "UI_battlepass_tips07_text";
    if (_hideStatus) return ShowTip(promise);
    // Uses the level the player has seen, to agree with the status on show. For a route of level
    // 12, a seen level of 12 gives the first tip under Locked, and 11 gives the second.
    bool isReached = _model->GetCurrentLevel(true) >= _route->Level;
    switch (Status(true, true)) {
        case RouteStatus::Locked: return ShowTip(isReached ? "UI_battlepass_tips02_text" : "UI_battlepass_tips06_text");
        case RouteStatus::Unlock: return ShowTip(promise);
        case RouteStatus::Available: return GetReward(false);
        case RouteStatus::AvailableAd: return ClaimByAdvert();
        case RouteStatus::Claimed: return ShowTip("UI_battlepass_tips08_text");
    }
}

void BPComItem::ShowTip(const char* key) {
    constexpr int aboveLastChest = 110;
    constexpr Vec2 besideChest{30, 0};
    if (_route == _model->RouteChest()) return TipBoxController::ShowTip(Localized(key), Host(), 0, aboveLastChest);
    // An itemId of -3 asks for chest 3. If such a chest is found, the tip lists its contents; any
    // other reward, or a chest without a row, gets the plain text.
    auto chest = _reward.t == BpItemType::Chest ? _model->GetConfigChest(-_reward.itemId) : nullptr;
    if (!chest) return TipBoxController::ShowTip(Localized(key), Host());
    TipBoxItemsController::ShowTip(Localized(key), std::vector<int>(chest->Item.begin(), chest->Item.end()),
                                   std::vector<int>(chest->ItemCount.begin(), chest->ItemCount.end()), Host(),
                                   TipBoxItemsController::TipBoxItemDir::Down, besideChest);
}

}  // namespace BattlePass
