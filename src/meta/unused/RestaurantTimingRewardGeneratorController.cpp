/*
 * Dresses the layout of a hotel's name sign as a star board, and switches its bottom between a
 * time and a button. SetData picks which of them shows first; while IsTimeEnd is false, a routine
 * checks it until it turns true. This class only reads IsTimeEnd, so its owner has to set it.
 */
#include "meta/unused/RestaurantTimingRewardGeneratorController.h"

#include "app/core/DebugUtil.h"
#include "engine/ui/Controls.h"
#include "engine/ui/Graphic.h"
#include "meta/worldmap/MapParts.h"
#include "meta/worldmap/RestaurantNameController.h"

using RewardBoard = RestaurantTimingRewardGeneratorController;

Ref<RewardBoard> RewardBoard::Create(Node& parent) {
    return MapParts::Make<RewardBoard>(RestaurantNameController::AssetPath, parent);
}

void RewardBoard::OnCreate() {
    Host().Get<CanvasGroup>("Root")->Alpha = 1;
    for (const char* path : {"Root/Top", "Root/Middle/RanksContent/RankCell6"}) Host().Find(path)->SetActive(true);
    Host().Get<Button>("Root/Top/NotificationButton")->Clicked.Add({this, &RewardBoard::NotificationButtonClicked});
    Host().Get<Button>("Root/Bottom/ConfirmButton")->Clicked.Add({this, &RewardBoard::ConfirmButtonClicked});
    UpdateProgress(0);
}

void RewardBoard::SetData(int mapId) {
    _mapId = mapId;
    ShowButton(IsTimeEnd);
    if (!IsTimeEnd) StartRoutine(CountDown());
}

void RewardBoard::UpdateProgress(int stars) {
    auto cells = Host().Find("Root/Middle/RanksContent")->Children();
    // A count below 0 or above the number of cells leaves the stars as they were. With six cells,
    // 3 lights those with index 0, 1 and 2.
    if (stars < 0 || stars > int(cells.size())) return;
    for (const Ref<Node>& cell : cells) cell->Find("Star")->SetActive(int(cell->Index()) < stars);
}

void RewardBoard::SetStarImage(Image& star) {
    star.Shape = Image::Style::Filled;
    star.FillBy = Image::Fill::Horizontal;
    star.SetFillAmount(0);
}

void RewardBoard::ShowButton(bool isShown) {
    Host().Find("Root/Bottom/ConfirmButton")->SetActive(isShown);
    Host().Find("Root/Bottom/Time")->SetActive(!isShown);
}

Routine RewardBoard::CountDown() {
    // The flag is polled once a second, so the button can come up to about a second after the time
    // has ended.
    do {
        co_await Seconds(1);
    } while (!IsTimeEnd);
    ShowButton(true);
}

void RewardBoard::ConfirmButtonClicked() {
    if (std::exchange(_isClicked, true)) return;
    ShowButton(false);
    StartRoutine(CountDown());
}

void RewardBoard::NotificationButtonClicked() {
    Ferrunkit::DebugUtil::Log("the board of map {0} is asked about", _mapId);
}
