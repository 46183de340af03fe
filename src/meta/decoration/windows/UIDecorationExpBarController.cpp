/*
 * Shows the reputation level of the current map and the progress towards the next one. UpdateExp
 * reads the figures from HotelReputationModel and either sets the bar or animates it; a distance
 * of 0 to the next level stands for the highest level and leads to ShowMax. The open, close and
 * chest animations are started by the owner and don't touch the progress.
 */
#include "meta/decoration/windows/UIDecorationExpBarController.h"

#include "engine/motion/Animator.h"
#include "level/ClientMgr.h"
#include "player/flights/CurrencyUtils.h"
#include "player/progress/HotelReputationModel.h"
#include "ui/common/CommonUtils.h"
#include "ui/texts/LocalizationManager.h"
#include "ui/window/UIManager.h"

WINDOW_CLASS(UIDecorationExpBarController)

static constexpr float ExpBarSeconds = 0.5f;

Ref<UIDecorationExpBarController> UIDecorationExpBarController::PopUp() {
    return UIManager::Instance().OpenWindow<UIDecorationExpBarController>(UINameConst::UIDecorationExpBar,
                                                                          UIWindowType::Fixed);
}

Ref<UIDecorationExpBarController> UIDecorationExpBarController::GetInstance() {
    return UIManager::Instance().GetOpenedWindowByPath<UIDecorationExpBarController>(UINameConst::UIDecorationExpBar);
}

void UIDecorationExpBarController::PrivateAwake() {
    // Both default sounds are turned off, so the bar comes and goes without them.
    isPlayDefaultOpenAudio = isPlayDefaultCloseAudio = false;
    _upProgress.emplace(*GetItem("Root/ExpBar"), "", "ProgressText");
    _upProgress->SetData(0, 1);
    BindClick("Root/Reward", {this, &UIDecorationExpBarController::onRewardClick});
}

void UIDecorationExpBarController::ShowMax() {
    _upProgress->SetData(1, 1);
    // Comes after SetData, so that the word for the maximum replaces the figures 1 and 1.
    _upProgress->ForceSetText(Localized("UI_max"));
}

void UIDecorationExpBarController::UpdateExp(bool animate, Action onEnd) {
    const auto& reputation = HotelReputationModel::Instance();
    int mapId = ClientMgr::Instance().CurMapId();
    int exp = reputation.GetCurLvExp(mapId), toNext = reputation.GetToNextLvExp(mapId);
    GetItem<Label>("Root/LevelLabel/LvText")->SetText(std::to_string(reputation.GetCurLv(mapId)));

    // A bar that is already full is set at once instead. Otherwise it runs to the new value: with
    // 40 of 100, the maximum becomes 100 and the bar moves to 40 in half a second. onEnd follows
    // on both paths, after the animation or immediately.
    if (animate && _upProgress->GetProgress() < 1) {
        // toNext is captured by value, so the end of the animation goes by the figures it started
        // with.
        auto finish = [this, toNext, onEnd] {
            if (toNext == 0) ShowMax();
            onEnd();
        };
        _upProgress->SetMax(toNext);
        return _upProgress->AnimateTo(exp, ExpBarSeconds, {this, finish});
    }
    if (toNext == 0) {
        ShowMax();
    } else {
        _upProgress->SetData(exp, toNext, "{0}/{1}");
    }
    onEnd();
}

void UIDecorationExpBarController::PlayApearAnimation() { Tween::Scale(*GetItem("Root"), 1, ExpBarSeconds); }
void UIDecorationExpBarController::PlayDisapearAnimation() { Tween::Scale(*GetItem("Root"), {0, 0, 1}, ExpBarSeconds); }

float UIDecorationExpBarController::PlayChestOpenAnimation() {
    GetItem("Root/Reward/Icon")->SetActive(false);
    GetComponent<Animator>()->Play("UIDecorationMainSelectUI_ReceiveAward01");
    CurrencyUtils::Show(TopCurrencyType::None);
    // A fixed number, not read from the clip: if the clip's length changes, this has to change
    // with it.
    return 3;
}

void UIDecorationExpBarController::onRewardClick() {
    const auto& reputation = HotelReputationModel::Instance();
    int mapId = ClientMgr::Instance().CurMapId(), level = reputation.GetCurLv(mapId);
    // At the highest level there is no next one to look up. At level 4 of 5, the rewards of level
    // 5 are checked.
    if (level >= reputation.GetMaxLevel(mapId)) return;
    auto next = reputation.GetReputationConfig(mapId, level + 1);
    if (next && !next->RewardIds.empty()) CommonUtils::BubbleCloseButton(nullptr);
}
