/*
 * Builds the cup's car and bubble for a hotel's cell, and the label of its progress. Both signs
 * come from templates, and a hotel that doesn't qualify gets none. The car asks before it enters
 * the cup, while the bubble enters at once.
 */
#include "meta/worldmap/CellExtras.h"

#include "app/core/DebugUtil.h"
#include "config/world/WorldConfigModel.h"
#include "engine/motion/Animator.h"
#include "engine/ui/Controls.h"
#include "engine/ui/Graphic.h"
#include "guide/story/DialogueModel.h"
#include "level/ClientMgr.h"
#include "meta/home/HomeRows.h"
#include "meta/worldmap/MapParts.h"
#include "meta/worldmap/RestaurantNameController.h"
#include "player/progress/HotelMapModel.h"
#include "save/Save.h"
#include "ui/common/CommonUtils.h"

// --- The challenge cup ----------------------------------------------------------------------------------------------

static void OnCupCarClicked() {
    // Looked up at the click, not when the car was placed, so a cup that has come or gone since is
    // taken into account. With no cup, or one still locked, a dialogue is tried instead.
    const CupAtHome* cup = CupAtHome::Find();
    if (cup && Save::Hotel().StorageChallengeCup.IsUnlockChallengeCup) {
        return CommonUtils::OpenCommonConfirmWindow(
            {.DescString = "UI_Challengelevelconfirm_Desc", .OKCallback = cup->Enter, .HasCancelButton = true});
    }
    DialogueModel::Instance().TryShowDialogue(DialogueTriggerType::OnNotAutoTrigger, "6012", nullptr, true, true);
}

Ref<Node> CupOnMap::PlaceCar(int mapId, Node& place) {
    Ferrunkit::DebugUtil::Log("开始初始化挑战杯气泡");
    if (!WorldConfigModel::IsTheLastMapInGame(mapId)) return nullptr;
    const CupAtHome* cup = CupAtHome::Find();
    Ref<Node> car = MapParts::Make("UI/TarvikUI/ChallengeCup/ChallengeCupCar", place);
    // The car stands at the last hotel even without a cup; it just isn't animated then.
    car->Get<Animator>()->SetEnabled(cup && cup->IsEnabled());
    car->Get<Button>("Root/Image")->Clicked.Add(&OnCupCarClicked);
    return car;
}

Ref<Node> CupOnMap::PlaceBubble(int mapId, Node& place, const Node& placeOfTheDay) {
    Ferrunkit::DebugUtil::Log("进入初始化挑战杯气泡流程");
    Ferrunkit::DebugUtil::Log("ClientMgr.Instance.CurMapId = {0}", ClientMgr::Instance().CurMapId());
    const CupAtHome* cup = CupAtHome::Find();
    const auto& record = Save::Hotel().StorageChallengeCup;
    // Being the last map isn't enough: its normal levels must be complete too.
    bool endsGame =
        WorldConfigModel::IsTheLastMapInGame(mapId) && HotelMapModel::Instance().IsCompleteNormalLevel(mapId);
    bool isToday = record.CurrentHotelId == mapId && record.TodayHotelShowed;
    // Either reason will do, but without a cup there would be nothing for the click to enter.
    if (!cup || (!endsGame && !isToday)) return nullptr;
    Ref<Node> bubble = MapParts::Make("UI/TarvikUI/ChallengeCup/ChallengeCupBubble", place);
    // Only the hotel of the day moves its bubble, and the node stays a child of place. Where both
    // reasons hold, the end of the game wins and the bubble stays put.
    if (!endsGame) bubble->SetPosition(placeOfTheDay.Position());
    Ferrunkit::DebugUtil::Log("气泡位置 = {0} {1}", bubble->LocalPosition().X, bubble->LocalPosition().Y);
    bubble->Get<Button>("Root/Bubble")->Clicked.Add(cup->Enter);
    return bubble;
}

// --- The label of progress ------------------------------------------------------------------------------------------

Ref<RestaurantUnlockProgressController> RestaurantUnlockProgressController::Create(Node& parent) {
    return MapParts::Make<RestaurantUnlockProgressController>("UI/TarvikMaps/WorldCommon/RestaurantUnlockProgress",
                                                              parent);
}

void RestaurantUnlockProgressController::UpdateLockProgress(const std::string& text) {
    Host().Get<Label>("Root/Progress/ProgressText")->SetText(text);
}
