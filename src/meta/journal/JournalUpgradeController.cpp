/*
 * Shows a hotel's new star and then makes sure that the opener's follow-up goes on. OnOpenWindow
 * wraps that follow-up into _onLvUpEnd together with a guide check and a story. Either button
 * leads to HandOverToChest, which gives _onLvUpEnd to the chest window if there are rewards;
 * otherwise OnCloseWindow starts it. Whoever takes it empties the member, which keeps it from
 * running twice. _isWatching locks both buttons while an advert is running.
 */
#include "meta/journal/JournalUpgradeController.h"

#include "engine/motion/Animator.h"
#include "engine/ui/Graphic.h"
#include "guide/HotelWorldGuideManager.h"
#include "guide/story/DialogueModel.h"
#include "meta/journal/JournalContent.h"
#include "meta/present/GiftBagOpenController.h"
#include "player/wallet/HotelItemModel.h"
#include "services/ads/AdLogicManager.h"
#include "ui/common/CommonUtils.h"
#include "ui/sound/AudioManager.h"
#include "ui/texts/LocalizationManager.h"
#include "ui/window/UINameConst.h"

WINDOW_CLASS_AT(JournalUpgradeController, UINameConst::JournalUpgradeUI)

static size_t RewardCount(const JournalUpgradeController::Reputation& level) {
    // The two lists are read in pairs, so the shorter one sets the count: three ids with two
    // amounts give 2.
    return std::min(level.RewardIds.size(), level.RewardNums.size());
}

static bool OffersVideo(const JournalUpgradeController::Reputation& level) {
    return RewardCount(level) > 0 && AdLogicManager::Instance().ShouldShowRV(eAdReward::JournalUpgrade, true);
}

static void TellStoryOf(const Row<JournalUpgradeController::Reputation>& level, const Action& onTold) {
    auto moment = level ? Format("{0}_{1}", level->MapId, level->Level) : "";
    // When no dialogue is shown, nobody else would call onTold, so it is called here and the chain
    // goes on either way.
    if (!DialogueModel::Instance().TryShowDialogue(DialogueTriggerType::OnReputationLvUp, moment, onTold)) onTold();
}

void JournalUpgradeController::PrivateAwake() {
    BindClick("Root/ButtonGroup/ButtonLeft", {this, &JournalUpgradeController::ClickOnGet});
    BindClick("Root/ButtonGroup/ButtonRight", {this, &JournalUpgradeController::ClickOnRv});
}

void JournalUpgradeController::OnOpenWindow(const Args& args) {
    // A star that is gained while the one before is still shown takes its place; both callers go on afterwards.
    _config = args.Get<Row<Reputation>>(0);
    // The capture copies the old action before the member is overwritten. With stars A and B,
    // closing starts A's chain first, then B's guide check, story and own follow-up.
    _onLvUpEnd = [earlier = _onLvUpEnd, level = _config, own = args.Get<Action>(1)] {
        earlier();
        HotelWorldGuideManager::Instance().CheckGuide(HotelWorldGuideStepEnum::ReputationUnlock, 0);
        TellStoryOf(level, own);
    };
    // This exit comes after _onLvUpEnd is set, so a close without a row still has the follow-up to
    // pass on.
    if (!_config) return DismissNow();

    Image& picture = *GetItem<Image>("Root/TopGroup/DailyIcon");
    picture.SetSprite(JournalContent::Picture("JournalUpgrade", _config->MapId, _config->HotelUpgradeIcon));
    picture.Host().SetActive(bool(picture.Picture()));
    for (auto& star : FindObj("Root/TopGroup/VIPGroup/StarGroup")->Children()) {
        // Indexes start at 0, so level 3 lights the children 0, 1 and 2.
        star->SetActive(int(star->Index()) < _config->Level);
    }
    GetItem<Label>("Root/TopGroup/Label1")
        ->SetText(Localized("&key.UI_HotelJournal_UpgradeInfo", JournalContent::Name(_config->MapId),
                            JournalContent::Rating(_config->Level)));
    FindObj("Root/ButtonGroup/ButtonRight")->SetActive(OffersVideo(*_config));

    AudioManager::PlaySound("sfx_ui_prestige_getstar");
    GetComponent<Animator>()->Play("appear");
    Appear();
}

void JournalUpgradeController::OnCloseWindow(bool) {
    // Nothing is left here if HandOverToChest has already given the action to the chest.
    if (_onLvUpEnd) Routines::Start(CommonUtils::EndOfFrameWork(std::exchange(_onLvUpEnd, nullptr)));
}

void JournalUpgradeController::ClickOnGet() {
    if (!IsClosing() && !_isWatching) HandOverToChest(1);
}

void JournalUpgradeController::ClickOnRv() {
    // The offer is asked for again, since it may have lapsed since the window opened.
    if (IsClosing() || _isWatching || !OffersVideo(*_config)) return;
    auto answer = [window = Ref<JournalUpgradeController>(this), level = _config](bool watched, const std::string&) {
        OnVideoEnd(window, level, watched);
    };
    // Set before the call: if the answer came during it, a flag set afterwards would stay on and
    // block both buttons.
    _isWatching = true;
    if (!AdLogicManager::Instance().TryShowRewardedVideo(eAdReward::JournalUpgrade, answer)) _isWatching = false;
}

// What was watched is paid, also when the window has gone meanwhile.
void JournalUpgradeController::OnVideoEnd(const Ref<JournalUpgradeController>& window, const Row<Reputation>& level,
                                          bool watched) {
    if (window) window->_isWatching = false;
    if (!watched) return;
    // A newer star may have replaced the row during the video; then the rewards are still paid,
    // but this window must not show them as its own.
    bool isShown = window && window->IsOpen() && window->_config == level;
    for (size_t i = 0; i < RewardCount(*level); ++i) {
        HotelItemModel::Instance().AddItem(level->RewardIds[i], level->RewardNums[i], ItemChangeReason::Prestige,
                                           !isShown);
    }
    if (isShown) window->HandOverToChest(2);
}

// times scales only what the chest shows and pays nothing: amounts of 50 and 3 become 100 and 6
// for 2, the reward and its repeat by video.
void JournalUpgradeController::HandOverToChest(int times) {
    if (RewardCount(*_config) > 0) {
        std::vector<int> ids(_config->RewardIds.begin(), _config->RewardIds.end()), counts;
        for (int count : _config->RewardNums) counts.push_back(count * times);
        // The action must leave the member before DismissNow, or closing would start it while the
        // chest is still open.
        GiftBagOpenController::Open(ChestType::Purple, ids, counts, std::exchange(_onLvUpEnd, nullptr));
    }
    DismissNow();
}

Routine JournalUpgradeController::DoNumberJump(Ref<Label> label, int from, int to, float seconds, std::string prefix) {
    constexpr float lead = 0.5f, stepsPerSecond = 30;
    co_await Seconds(lead);
    // Two seconds make 60 steps. Below a thirtieth of a second there are none, and the loop then
    // runs once and writes the final value without dividing.
    int steps = int(seconds * stepsPerSecond);
    for (int step = 0; step <= steps && label; ++step) {
        // Widening to 64 bits keeps the product from overflowing. From 100 to 200 in 60 steps,
        // step 30 shows 150; the last step writes the target itself, free of rounding.
        label->SetText(prefix + std::to_string(step < steps ? from + int64_t(step) * (to - from) / steps : to));
        AudioManager::PlaySound("sfx_ui_prestige_getstar_count");
        if (step < steps) co_await Seconds(seconds / float(steps));
    }
}
