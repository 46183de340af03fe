/*
 * Shows what a bag held, what a dish is worth and what the fridge stocks. The bag and dish windows
 * take a callback that carries the caller on: it runs at once if the window can't open, and
 * otherwise after the closing flight. Closing locks the button, starts a routine that flies the
 * cells or the points to their target, and then dismisses the window. The fridge just reads the
 * model.
 */
#include "events/cooking/views/SmallWindows.h"

#include "engine/motion/Animator.h"
#include "engine/ui/Layout.h"
#include "events/common/views/CommonWindows.h"
#include "events/cooking/views/KitchenParts.h"
#include "events/cooking/views/UIMain.h"
#include "ui/sound/AudioManager.h"
#include "ui/texts/LocalizationManager.h"

namespace MarchCooking2022 {

WINDOW_CLASS_AT(UIClaimFoodMaterial, UIClaimFoodMaterial::Path)
WINDOW_CLASS_AT(UIClaimFood, UIClaimFood::Path)
WINDOW_CLASS_AT(UIFridge, UIFridge::Path)

void UINotice::Open() { Activity::NoticeWindow::Open(Model::Instance(), Path, &UIMain::Open); }

// --- Bags -----------------------------------------------------------------------------------------------------------

UIClaimFoodMaterial::UIClaimFoodMaterial() : EventWindow(Model::Instance()) { isPlayDefaultOpenAudio = false; }

void UIClaimFoodMaterial::Open(const std::vector<FoodAmount>& found, Vec3 fridge, Action onClosed) {
    Ref<UIClaimFoodMaterial> window = Model::Instance().Open<UIClaimFoodMaterial>(Path);
    if (!window) return onClosed();
    AudioManager::PlaySound("sfx_ui_Event_Openfoodbag");
    window->_onClosed = std::move(onClosed);
    window->_fridge = window->FindObj("UIFridgeEntrance");
    window->_fridge->SetPosition(fridge);
    // The handle is kept because PutAway has to know whether cells are still being added.
    window->_unpacking = window->StartRoutine(window->Unpack(found));
}

// The list is taken by value, since the routine runs on over several frames after Open has
// returned and the caller's list may be gone. Each entry takes a frame, and an unknown food gets
// no cell.
Routine UIClaimFoodMaterial::Unpack(std::vector<FoodAmount> found) {
    for (FoodAmount amount : found) {
        co_await EndOfFrame();
        Row<FoodMaterial> food = Model::FindFood(amount.Id);
        if (!food) continue;
        Node& cell = FindObj("Root/TempFoodCell")->CopyTo(*FindObj("Root/Group"));
        cell.Get<Image>("Icon")->SetSprite(Model::GetSprite(food->Icon));
        ShowNumber(cell, "Num", amount.Count);
        cell.SetActive(true);
    }
}

void UIClaimFoodMaterial::OnClose() {
    PlayCancelSound();
    // A second press during the flight would start PutAway again and send the same cells twice.
    GetItem<Button>("Root/CloseButton")->SetInteractable(false);
    StartRoutine(PutAway());
}

Routine UIClaimFoodMaterial::PutAway() {
    // Cells that came after the loop below would have no flight, so a window closed early first
    // finishes unpacking.
    if (_unpacking.Running()) co_await _unpacking.Ended();
    Node& group = *FindObj("Root/Group");
    // A working grid would pull the cells back to their places while the tweens move them.
    group.Get<GridLayout>()->SetEnabled(false);
    Tween flights = Tween::Sequence().SetOwner(this);
    for (size_t i = 0; i < group.ChildCount(); ++i) SendToFridge(group.Child(i), i, flights);
    co_await flights.Ended();
    if (_fridge) _fridge->Get<Animator>()->SetTrigger("Idle");
    Dismiss(_onClosed);
}

// They leave one after the other, and arrive together.
void UIClaimFoodMaterial::SendToFridge(Node& cell, size_t index, Tween& flights) const {
    constexpr float AllSeconds = 0.8f, GapSeconds = 0.05f, LandedScale = 0.2f;
    // The first cell starts at 0.05 and flies 0.75 seconds, the second starts at 0.1 and flies
    // 0.7, so both land at 0.8. From the sixteenth on, the flight stays at its least, 0.05, and
    // each lands that much later than the one before.
    float start = GapSeconds * float(index + 1), seconds = std::max(AllSeconds - start, GapSeconds);
    Vec3 from = cell.Position(), to = _fridge->Position(), bow{1, 1, 1};
    auto land = [&cell] {
        cell.SetActive(false);
        AudioManager::PlaySound("sfx_ui_Common_Item_down");
    };
    AudioManager::PlaySound("sfx_ui_Common_Item");
    // The path goes through the midpoint, pushed by 1 on each axis: from (0, 0, 0) to (4, 2, 0) it
    // passes (3, 2, 1).
    Tween flight = Tween::MoveAlong(cell, {(from + to) * 0.5f + bow, to}, seconds);
    flights.Insert(start, flight.SetEase(Ease::Linear).OnComplete(land));
    flights.Insert(start, Tween::Scale(cell, LandedScale, seconds).SetEase(Ease::InExpo));
}

// --- A dish ---------------------------------------------------------------------------------------------------------

void UIClaimFood::Open(const Row<CookBook>& recipe, Vec3 targetPos, Action onPointsArrive) {
    // The target and the callback are stored for SendPoints, which needs them when the window is
    // closed.
    Ref<UIClaimFood> window = Model::Instance().Open<UIClaimFood>(Path);
    if (!window) return onPointsArrive();
    AudioManager::PlaySound("sfx_ui_Event_Cooking");
    window->_targetPos = targetPos;
    window->_onPointsArrive = std::move(onPointsArrive);
    Node& dish = *window->FindObj("Root/Food");
    dish.Get<Image>("Icon")->SetSprite(Model::GetSprite(recipe->Icon));
    dish.Get<Label>("Name/Text")->SetText(Localized(recipe->Name));
    ShowNumber(dish, "Points", recipe->Points);
}

void UIClaimFood::OnClose() {
    PlayCancelSound();
    GetItem<Button>("Root/CloseButton")->SetInteractable(false);
    StartRoutine(SendPoints());
}

Routine UIClaimFood::SendPoints() {
    constexpr float FlightSeconds = 0.8f;
    Node& tag = *FindObj("Root/Food/Points/Tag");
    Node& copy = tag.CopyTo(*tag.Parent());
    // The bend is a quarter of the sum of both ends, less 1.5 on each axis: (2, 0, 0) and (6, 4,
    // 0) give (0.5, -0.5, -1.5).
    Vec3 from = copy.Position(), bow = (from + _targetPos) * 0.25f - Vec3(1.5f, 1.5f, 1.5f);
    AudioManager::PlaySound("sfx_ui_Common_Item");
    Tween flight = Tween::MoveAlong(copy, {bow, _targetPos}, FlightSeconds).SetEase(Ease::InQuad);
    co_await flight.Ended();
    AudioManager::PlaySound("sfx_ui_Common_Item_down");
    // The callback is copied out first, so that calling it doesn't reach into a window already
    // dismissed.
    Action onArrive = _onPointsArrive;
    DismissNow();
    onArrive();
}

// --- The fridge -----------------------------------------------------------------------------------------------------

void UIFridge::Show(const Args&) {
    const Model& model = Model::Instance();
    Node& shelves = *GetItem<ScrollRect>("Root/FoodGroup")->Content;
    size_t index = 0;
    // The whole list is walked, held or not, so a part keeps its food when the window is shown
    // again. Locked food appears grey with a lock in place of its count.
    for (const Row<FoodMaterial>& food : Model::ConfigMgr().FoodMaterialList) {
        Node& cell = ReusePart("UIFoodItem", shelves, index++);
        bool isLocked = !model.IsUnlockFood(food->Id);
        cell.Get<Image>("Icon")->SetSprite(Model::GetSprite(food->Icon));
        cell.Get<Image>("Icon")->Grey = isLocked;
        ShowNumber(cell, "LockTag/Num", model.GetFoodCount(food->Id));
        cell.Find("LockTag")->SetActive(!isLocked);
        cell.Find("Lock")->SetActive(isLocked);
    }
}

}  // namespace MarchCooking2022
