/*
 * Asks once more before a level is left, shows the price, and carries out the answer. Opening
 * pauses the level, even if the pause window has done so already. Continuing resumes it; quitting
 * reports the level and leaves it, unless a LossWarning steps in first. Such a warning gets the
 * same two endings, AbandonLevel and ReturnToLevel, as plain functions that don't need this window
 * any more.
 */
#include "meta/hud/LevelQuitController.h"

#include "app/util/TimeUtils.h"
#include "level/ClientMgr.h"
#include "level/facts/GameBIManager.h"
#include "level/run/HotelLevelCollection.h"
#include "meta/levelui/GoalRows.h"
#include "meta/levelui/LossWarning.h"
#include "player/HotelUtils.h"
#include "player/progress/HotelMapUtils.h"
#include "player/wallet/HotelEnergyModel.h"
#include "ui/texts/LocalizeGlyphraPanelo.h"

static constexpr const char* QuitWindow = "TarvikUI/Level/LevelQuit";

static void AbandonLevel() {
    auto& level = HotelLevelCollection::Instance();
    LevelInfo& report = GameBIManager::Instance().LevelInfo;
    // The end time and the result must be in place before the report is sent, and it is sent
    // before QuitLevel is called.
    level.LevelEndTime = Ferrunkit::Utils::GetTimeStamp();
    report.LevelResult = report.FailReason = "quit";
    level.SendLevelInfoBI();
    ClientMgr::Instance().QuitLevel();
}

static void ReturnToLevel() { HotelLevelCollection::Instance().Resume(); }

Ref<LevelQuitController> LevelQuitController::Open(UIWindowType type, const Args& args) {
    return HotelMapUtils::OpenThemeWindow<LevelQuitController>(QuitWindow, type, args);
}

Ref<LevelQuitController> LevelQuitController::Get() {
    return HotelMapUtils::GetThemeWindow<LevelQuitController>(QuitWindow);
}

void LevelQuitController::PrivateAwake() {
    OnClick("Root/ButtonGroup/QuitButton", {this, &LevelQuitController::OnQuitLevel});
    OnClick("Root/ButtonGroup/ContinueButton", {this, &LevelQuitController::OnContinue});
    OnClick("Root/BGGroup/CloseButton", {this, &LevelQuitController::OnContinue});
}

void LevelQuitController::OnOpenWindow(const Args&) {
    HotelLevelCollection::Instance().Pause();
    ShowCost();
    ApplyTheme();
    Appear();
    // Can finish only a fade that has begun, so it has to come after Appear.
    Tween::CompleteAll(*GetItem<Graphic>("Shade"));  // the pause window has just gone, and it was dark already
}

void LevelQuitController::ShowCost() {
    auto& client = ClientMgr::Instance();
    // Free takes both: a map that uses energy, and energy without limit. Maps that use none
    // therefore show LifeImage, the picture into which the Halloween branch puts its ticket.
    bool isFree = HotelMapUtils::IsMapUseEnergy(client.CurMapId()) && HotelEnergyModel::Instance().IsEnergyUnlimited();
    FindObj("Root/MainGroup/InfiniteIconImage")->SetActive(isFree);
    FindObj("Root/MainGroup/LifeImage")->SetActive(!isFree);
    FindObj("Root/MainGroup/ReduceOne")->SetActive(!isFree);
    const char* cost = isFree ? "UI_level_notice_quit_infinite" : "UI_level_notice_quit";
    if (client.CurMapMode == eMapMode::Halloween) {  // its levels take a pumpkin, and no energy
        cost = "UI_Halloween_Quit";
        ShowSprite(GetItem<Image>("Root/MainGroup/LifeImage"),
                   HotelUtils::GetSprite("UIEventHalloween2022Atlas/UIEventHalloween2022Atlas", "ticket"));
    }
    SetTerm(*GetItem<Label>("Root/MainGroup/DescribeText"), cost);
}

void LevelQuitController::OnContinue() {
    PlayClickSound();
    ReturnToLevel();
    Dismiss();
}

void LevelQuitController::OnQuitLevel() {
    PlayCancelSound();
    if (auto* warning = LossWarning::First(&LossWarning::OnQuit)) {
        // Nothing is reported or left yet: the level stays paused until the warning calls one of
        // the two functions.
        DismissNow();
        return warning->Open(&AbandonLevel, &ReturnToLevel);
    }
    Dismiss();
    AbandonLevel();
}
