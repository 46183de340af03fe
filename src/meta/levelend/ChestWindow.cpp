/*
 * Runs the part that chest windows share. DropChest clears the last show and plays the clip of the
 * chosen colour, the clip's finish event calls Spill, and a click then leads to Collect. _canClose
 * is the gate between them: DropChest shuts it, and the derived class has to open it once its
 * items can be taken.
 */
#include "meta/levelend/ChestWindow.h"

#include "player/wallet/HotelItemModel.h"
#include "ui/common/CommonUtils.h"
#include "ui/sound/AudioManager.h"
#include "ui/window/PointerListeners.h"

static constexpr const char* s_chestColours[] = {"Green", "Blue", "Red", "Purple"};

void ChestWindow::PrivateAwake() { PaneloClickListener::Get(Host()).onClick = {this, &ChestWindow::OnClickClose}; }

void ChestWindow::DropChest(ChestType chest) {
    // A chest that never opened could never be closed.
    std::string colour = s_chestColours[size_t(chest) < std::size(s_chestColours) ? size_t(chest) : 0];
    _canClose = false;
    StopRoutines();
    FindObj("RewardGroup")->DestroyChildren();
    FindObj("TitleGroup")->SetActive(false);
    for (std::string one : s_chestColours) FindObj("BoxGroup/Box" + one)->SetActive(one == colour);
    AudioManager::PlaySound("sfx_ui_Common_Open_Box");
    GetComponent<Animator>()->Play("ClaimReward_" + colour + "_appear");
}

void ChestWindow::OnClipEvent(const std::string& function, const std::string&) {
    // The clip may send other events too; the items spill at these two only.
    if (function != "BoxBlueFinish" && function != "BoxPurpleFinish") return;
    Spill(*FindObj("RewardGroup"));
    StartRoutine(CommonUtils::DelayFrameWork(1, {this, [this] { GiftBagOpenController::OfferBoosterGuides(Host()); }}));
}

void ChestWindow::OnClickClose() {
    // The exchange uses up the permission, so a quick second tap cannot collect twice.
    if (!std::exchange(_canClose, false)) return;
    StopRoutines();
    Collect();
}

Ref<Node> ChestWindow::GetRectByItemID(int itemId) const {
    auto cell = std::ranges::find(_cells, itemId, [](const Cell& one) { return one.Item.Id; });
    // Null also comes back for a listed item whose cell has not been spilled yet.
    return cell == _cells.end() ? nullptr : cell->Shown;
}

void ChestWindow::AnnounceItem(int itemId) {
    CommonEvent::DispatchEvent(EventEnum::CHANGE_ITEM, itemId, HotelItemModel::Instance().ItemNumber(itemId), 0);
}
