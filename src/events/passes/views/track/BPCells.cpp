/*
 * Fills the cells of the reward track and plays their step to a new level or to golden. Init binds
 * a cell to a route and draws it, and the OnStatusChange routines then bring it up to the present
 * state.
 */
#include "events/passes/views/track/BPCells.h"

#include "engine/motion/Animator.h"
#include "events/passes/views/shop/OfferWidgets.h"
#include "ui/sound/AudioManager.h"

namespace BattlePass {

constexpr BpStatus BothTracks[] = {BpStatus::Golden, BpStatus::Normal};

void BPCellBase::Init(int index, BattlePassModel& model) {
    _route = model.GetConfigRoute(index);
    // _model is empty before the first Init, and only then are widgets added. It is set before
    // AddWidgets runs, because they are built from it. A cell that is used again keeps them and
    // just gets a new route.
    if (!std::exchange(_model, model)) AddWidgets();
    Show();
}

void BPCellHead::AddWidgets() { Host().Find("BPComBuyGolden")->Add<BPComBuyGolden>(*_model); }

const char* BPCellLevel::PathOf(BpStatus track) {
    return track == BpStatus::Golden ? "Root/BPItemGolden" : "Root/BPItemNormal";
}

void BPCellLevel::AddWidgets() {
    for (BpStatus track : BothTracks) Host().Find(PathOf(track))->Add<BPComItem>(*_model);
}

void BPCellLevel::Show() {
    for (BpStatus track : BothTracks) GetItem(track).Init(_route, track);
    UpdateInfo(true);
}

void BPCellLevel::UpdateInfo(bool viewed) {
    bool isReached = _model->GetRouteStatus(_route->Id, BpStatus::Normal, viewed, viewed) >= RouteStatus::Available;
    Node &reached = *Host().Find("Root/Level/Normal"), &ahead = *Host().Find("Root/Level/Disable");
    // Has to stand before the SetActive calls below: a marker that is still off tells that the
    // level is newly reached. Afterwards the sound would never play.
    if (!viewed && isReached && !reached.IsOn()) {
        GetComponent<Animator>()->SetTrigger("Idle");
        AudioManager::PlaySound("sfx_Easterday_unlock03");
    }
    reached.SetActive(isReached);
    ahead.SetActive(!isReached);
    for (Node* marker : {&reached, &ahead}) {
        marker->Find("Image")->SetActive(_route->Level == 0);
        marker->Find("Text")->SetActive(_route->Level > 0);
        marker->Get<Label>("Text")->SetText(std::to_string(_route->Level));
    }
}

Routine BPCellLevel::OnStatusChangeByLevel() {
    UpdateInfo(false);
    // Both rewards start together and neither is awaited, so this routine ends at once while they
    // still play.
    for (BpStatus track : BothTracks) StartRoutine(GetItem(track).OnStatusChangeByLevel());
    co_return;
}

void BPCellChest::AddWidgets() {
    _item = Host().Find("Root/BPComItem")->Add<BPComItem>(*_model);
    _buyGolden = Host().Find("Root/BPComBuyGolden");
    _buyGolden->Add<BPComBuyGolden>(*_model);
}

void BPCellChest::Show() {
    _item->Init(_route, _model->GetStatus(true));
    _buyGolden->SetActive(!_model->IsGolden());
}

Routine BPCellChest::OnStatusChangeToGolden() {
    _buyGolden->SetActive(!_model->IsGolden());
    co_await _item->OnStatusChangeToGolden();
}

}  // namespace BattlePass
