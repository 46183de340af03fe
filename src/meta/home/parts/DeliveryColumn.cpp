/*
 * Keeps a scrolling column with one van per running upgrade. Refresh matches vans to upgrades by
 * node name, which is the facility's id, so a van that is still needed is kept and only gets new
 * texts and pictures. New vans are copies of a model node that stays in the same content.
 */
#include "meta/home/parts/DeliveryColumn.h"

#include <algorithm>

#include "app/util/TimeUtils.h"
#include "engine/ui/Controls.h"
#include "level/ClientMgr.h"
#include "meta/upgrades/window/UpgradeWindow.h"
#include "player/upgrades/HotelUpgradeModel.h"

static constexpr const char* VanModel = "DeliveryItem";

void DeliveryColumn::OnCreate() {
    _content = Host().Find("Viewport/Content");
    GetComponent<ScrollRect>()->Changed.Add({this, &DeliveryColumn::ShowArrows});
}

void DeliveryColumn::Refresh() {
    const auto& upgrades = ClientMgr::Instance().UpgradeModel;
    if (!upgrades) return;
    // Starts as all children, and those still on their way are struck out. With vans 7 and 9 and
    // upgrades 9 and 12, 12 is made, 9 stays and 7 is destroyed.
    std::vector<Ref<Node>> arrived = _content->Children();
    for (const Ref<HotelUpgradeItem>& item : upgrades->GetAllUpgrading()) {
        Ref<Node> van = _content->Find(std::to_string(item->Id()));
        if (!van) van = MakeDelivery(item->Id());
        std::erase(arrived, van);
        van->Get<Label>("Text")->SetText(Ferrunkit::Utils::GetTimeString("%hh:%mm:%ss", item->RemainingTime()));
        van->Find("CarImage")->SetActive(!upgrades->IsUnLockUpgradeAcceleratePack());
        van->Find("AccelerateImage")->SetActive(upgrades->IsUnLockUpgradeAcceleratePack());
    }
    for (const Ref<Node>& van : arrived) {
        // The model is a child too and must survive, or no more vans could be made.
        if (van->Name != VanModel) van->DestroyNow();
    }
    ShowArrows();
}

Node& DeliveryColumn::MakeDelivery(int facilityId) {
    Node& van = _content->Find(VanModel)->CopyTo(*_content);
    // Refresh finds the van by this name the next time.
    van.Name = std::to_string(facilityId);
    van.SetActive(true);
    van.Get<Button>()->Clicked.Add([facilityId] {
        PlayClickSound();
        UpgradeWindow::Open({facilityId}, UIWindowType::PopupTip);
    });
    return van;
}

void DeliveryColumn::ShowArrows() {
    constexpr size_t vansSeen = 3;
    constexpr float nearEnd = 0.01f;
    // One less for the model: four vans make five children, and 4 > 3 lets the arrows show.
    bool scrolls = _content->ChildCount() - 1 > vansSeen;
    float position = GetComponent<ScrollRect>()->Position().Y;
    Host().Find("ArrolwGroup/UpImage")->SetActive(scrolls && position < 1 - nearEnd);
    Host().Find("ArrolwGroup/DownImage")->SetActive(scrolls && position > nearEnd);
}
