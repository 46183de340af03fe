/*
 * Settles the end of a hotel. Opening the window saves the ticket, starts to preload the next
 * hotel, and shows the ticket unless the reward was taken before. The button then pays the reward
 * once and changes to the next hotel's scene; the other ending is driven by clip events instead.
 * Both endings work from _map and _next, which OnOpenWindow sets, and a null _next means that no
 * hotel follows.
 */
#include "meta/progress/window/HotelMapFinishedController.h"

#include <cstdlib>

#include "app/core/DebugUtil.h"
#include "config/world/WorldConfigModel.h"
#include "engine/data/Text.h"
#include "level/ClientMgr.h"
#include "meta/scene/FadeController.h"
#include "player/HotelUtils.h"
#include "player/flights/EffectManager.h"
#include "player/progress/HotelMapModel.h"
#include "player/scene/SceneFsm.h"
#include "player/wallet/HotelItemModel.h"
#include "services/content/DownloadUtils.h"
#include "services/content/LevelResVisiter.h"
#include "ui/common/CommonUtils.h"
#include "ui/sound/AudioManager.h"
#include "ui/texts/LocalizeGlyphraPanelo.h"
#include "ui/window/UIManager.h"

using Ferrunkit::DebugUtil;

WINDOW_CLASS_AT(HotelMapFinishedController, UINameConst::MapFinishUI)

// Has the next hotel at hand when the player gets there.
static Routine LoadMapResources(Row<Tamberlo::ConfigHub::World::Maps> map) {
    // The load begins only when the frame that opened the window is over.
    co_await EndOfFrame();
    DebugUtil::Log("通关界面预加载下一个Map的资源，下一MapId={0}", map->MapId);
    // A map that isn't ready is skipped; this routine starts no download.
    if (!Gameplay::SubSystems::LevelResVisiter::Instance().IsMapResReady(map->MapId)) co_return;
    UIRoot::LoadTemplet(map->MapFilePath);
}

void HotelMapFinishedController::PrivateAwake() {
    OnClick("Root/OkButton", {this, &HotelMapFinishedController::OnClickGet});
}

void HotelMapFinishedController::OnOpenWindow(const Args& args) {
    if (args.Empty()) {
        DebugUtil::Log("没有参数，通关奖励取消");
        return DismissNow();
    }
    // Text that is no number becomes 0 and takes the same path as an unknown id.
    int mapId = ToNumber<int>(args[0].ToText()).value_or(0);
    _map = WorldConfigModel::GetConfigMap(mapId);
    if (!_map) {
        DebugUtil::Log("找不到配置表 {0}", mapId);
        return DismissNow();
    }
    auto& progress = HotelMapModel::Instance();
    bool isPaid = progress.GetStorageByMapID(mapId)->GetMapFinishedReward;
    // The ticket and the preload come before the check for a paid reward, so a repeated opening
    // for the same map still does both, though it shows nothing.
    progress.SavePlayTicket(mapId);
    _next = WorldConfigModel::GetNextHotelMapConfig(mapId);
    // The routine is started on ClientMgr and not on this window, which may be dismissed a few
    // lines below while the load still has to run.
    if (_next) ClientMgr::Instance().StartRoutine(LoadMapResources(_next));
    if (isPaid) {
        DebugUtil::Log("已经领取过通关奖励,取消");
        return DismissNow();
    }
    AudioManager::PlaySound("sfx_ui_Common_Ticket");
    ShowTicket();
}

void HotelMapFinishedController::ShowTicket() {
    SetTerm(*GetItem<Label>("Root/CongratText"), _map->FinishDesc);
    SetTerm(*GetItem<Label>("Root/TitleGroup/From"), _map->MapName);
    SetTerm(*GetItem<Label>("Root/TitleGroup/TitleText1"), _next ? _map->NextDestination : "UI_map_finished_holiday");
    SetTerm(*GetItem<Label>("Root/TitleGroup/TitleText3"), _map->NextSeat);
    GetItem<Label>("Root/RewardText")->SetText(std::to_string(_map->MapRewardNum));
    GetItem<Image>("Root/RewardText/Icon")->SetSprite(HotelItemModel::GetItemSprite(_map->MapReward));
    StartRoutine(ShowDestination());
}

// The picture of a hotel in another world has to be fetched first.
Routine HotelMapFinishedController::ShowDestination() {
    // After the last hotel there is no destination, so the finished hotel's own picture is shown.
    auto shown = _next ? _next : _map;
    Ref<Image> picture = GetItem<Image>("Root/TitleGroup/Picture");
    // The picture stays off until its sprite is set, and remains off if the world's resources
    // can't be had. The rest of the ticket doesn't wait for it.
    picture->SetEnabled(false);
    auto& content = Gameplay::SubSystems::LevelResVisiter::Instance();
    auto missing = content.GetWorldNeedDownloadRes(shown->WorldId);
    if (missing && !missing->empty()) co_await DownloadUtils::DownloadRes(nullptr, *missing);
    // Asked again after the download, since that may have ended without bringing everything.
    if (!content.IsWorldResReady(shown->WorldId)) co_return;
    // For world 3 the atlas is "World3Atlas/World3Atlas".
    picture->SetSprite(HotelUtils::GetSprite(Format("World{0}Atlas/World{0}Atlas", shown->WorldId), shown->MapImage));
    picture->SetEnabled(true);
}

void HotelMapFinishedController::FlyReward() const {
    constexpr float seconds = 0.7f;
    int itemId = _map->MapReward;
    // This is the flight only; OnClickGet adds the item to the wallet before it calls here. The
    // callback captures the id by value, because the flight may end after this window is gone.
    EffectManager::Instance().FlyRewards(itemId, _map->MapRewardNum, FindObj("Root/RewardText/Icon")->Position().Flat(),
                                         {}, seconds, [itemId] { HotelUtils::SendItemChangeEventOnFlyEnd(itemId); });
}

void HotelMapFinishedController::OnClickGet() {
    // A second tap while the window closes must not start another scene change.
    if (IsClosing()) return;
    PlayClickSound();
    auto record = HotelMapModel::Instance().GetStorageByMapID(_map->MapId);
    // The stored flag decides about payment and is set before the item is added, so a map pays
    // through this button once.
    if (!record->GetMapFinishedReward) {
        record->GetMapFinishedReward = true;
        HotelItemModel::Instance().AddItem(_map->MapReward, _map->MapRewardNum, ItemChangeReason::Debug);
        FlyReward();
    }
    Dismiss();
    // When no hotel follows, the window just closes and the player stays in the scene.
    if (_next) SceneFsm::Instance().ChangeScene(SceneType::Chapter, {ClientMgr::Instance().CurWorldId(), _next->MapId});
}

// --- The other ending -----------------------------------------------------------------------------------------------

void HotelMapFinishedController::OnClipEvent(const std::string& function, const std::string&) {
    if (function == "ShowBlack") ShowBlack();
    if (function == "GoToNext") GoToNext();
}

void HotelMapFinishedController::ShowBlack() {
    GetComponent<Animator>()->SetEnabled(false);
    Ref<Node> root = FindObj("Root");
    // The callback holds its own reference to the node and needs nothing of the window when the
    // tween ends.
    CommonUtils::TweenClose(root, [root] { root->SetActive(false); }, true);
    AudioManager::PauseAllMusic();
    AudioManager::PlaySound("sfx_Ship_HornWave");
}

void HotelMapFinishedController::GoToNext() {
    DismissNow();
    // Undoes the pause from ShowBlack; music would otherwise stay silent in the next hotel.
    AudioManager::ResumeAllMusic();
    if (_next) ClientMgr::Instance().EnterMap(_next->MapId);
    FlyReward();
    FadeController::Instance().Hide(1);
}
