/*
 * Shows the challenge cup's signs on the home screen according to whether a cup is there, is
 * enabled, and is the current map mode. Refresh can be called at will: it sets the plain signs
 * each time, while two flags see to it that the timed ones start once. Outside the cup that is
 * Invite, and inside it AnnounceMap; both run on as routines after Refresh has returned.
 */
#include "meta/home/parts/CupSigns.h"

#include "assets/resources/ResourcesManager.h"
#include "config/world/WorldConfigModel.h"
#include "engine/content/Template.h"
#include "engine/motion/Animator.h"
#include "engine/ui/Controls.h"
#include "level/ClientMgr.h"
#include "meta/home/HomePaths.h"
#include "meta/home/HomeRows.h"
#include "meta/home/parts/PlayButton.h"
#include "player/HotelUtils.h"
#include "ui/common/CommonUtils.h"
#include "ui/sound/AudioManager.h"
#include "ui/texts/LocalizeGlyphraPanelo.h"

namespace {
// Stands apart from the component, so that a newly made CupSigns doesn't announce the map again;
// only ForgetVisit resets it. _hasInvited, by contrast, starts anew with each component.
struct CupVisit : Singleton<CupVisit> {
    bool IsMapAnnounced = false;
};
}  // namespace

void CupSigns::ForgetVisit() { CupVisit::Instance().IsMapAnnounced = false; }

void CupSigns::Refresh() {
    const CupAtHome* cup = CupAtHome::Find();
    bool isInCup = cup && ClientMgr::Instance().CurMapMode == eMapMode::ChallengeCup;
    bool isEnabled = cup && cup->IsEnabled();
    Host().Find("Root/ModeChallengeCup")->SetActive(isInCup);
    Host().Find(HomePaths::Play)->Find("ChallengeCupIcon")->SetActive(isInCup && isEnabled);
    if (!isInCup) {
        // The flag is touched only when the cup is enabled, so a refresh before that doesn't use
        // up the invitation.
        if (isEnabled && !std::exchange(_hasInvited, true)) StartRoutine(Invite());
        return;
    }
    SetTerm(*Host().Get<Label>("Root/ModeChallengeCup/TitleGroup/Text"), cup->RoomName());
    int mapId = cup->MapToAnnounce();
    // Likewise, a map id of 0 leaves the announcement for a later refresh.
    if (mapId != 0 && !std::exchange(CupVisit::Instance().IsMapAnnounced, true)) StartRoutine(AnnounceMap(mapId));
}

static constexpr float CupSignSeconds = 4;

Routine CupSigns::Invite() {
    constexpr float delay = 2.3f;
    co_await RealSeconds(delay);
    auto source = Ferrunkit::Asset::ResourcesManager::Instance().LoadResource<Template>(
        "UI/TarvikUI/ChallengeCup/ChallengeCupBubble");
    Ref<Node> bubble = source->MakeIn(*Host().Find("Root/Bottom/MsgUI/BtnChallengeCup/TipBox/ChallengeUIPos"));
    bubble->Get<Button>("Root/Bubble")->Clicked.Add(CupAtHome::Find()->Enter);
    AudioManager::PlaySound("challengeCupPopup");
    co_await RealSeconds(CupSignSeconds);
    bubble->Get<Animator>()->Play("disappear");
}

Routine CupSigns::AnnounceMap(int mapId) {
    co_await RealSeconds(1);
    auto map = WorldConfigModel::GetConfigMap(mapId);
    SpritePtr picture =
        map ? HotelUtils::GetSprite(Format("World{0}Atlas/World{0}Atlas", map->WorldId), map->MapImage) : nullptr;
    // Without a map or picture it ends before anything is changed, and the level tip stays as it
    // is.
    if (!picture) co_return;
    Ref<Node> tip = Host().Find(HomePaths::Upgrade)->Find("ChallengeCupTipBox");
    tip->Get<Image>("Input/Image/Map/Image")->SetSprite(picture);
    SetTerm(*tip->Get<Label>("Input/Image/Text"), map->MapName);
    tip->SetActive(true);
    Host().Find(HomePaths::Play)->Find("LevelTip")->SetActive(false);  // it stands in the same place
    co_await RealSeconds(CupSignSeconds);
    // Waited for, because switching the tip off at once would cut its animation short.
    co_await CommonUtils::PlayAnimation(tip->Get<Animator>(), "disappear");
    tip->SetActive(false);
    // The place is free again, so the play button is asked for the tip that was hidden above.
    Host().Get<PlayButton>(HomePaths::Play)->OnShowLevelRewardTip();
}
