/*
 * Fills one row of the mission list: text, progress bar and chest. The bar runs from the progress
 * the player last saw, kept in the mission's record, to the present one. Only when it has arrived
 * does the record catch up and a completed mission enter the RewardQueue.
 */
#include "events/activemission/UIMissionItem.h"

#include <algorithm>

#include "assets/resources/ResourcesManager.h"
#include "engine/content/Template.h"
#include "engine/motion/Animator.h"
#include "engine/ui/Controls.h"
#include "events/activemission/Model.h"
#include "ui/common/CommonUtils.h"
#include "ui/texts/LocalizationManager.h"

namespace ActiveMission {

using Ferrunkit::Asset::ResourcesManager;

// An index may be at most the number of children, since a single row is added at the end. ShowRows
// keeps to this by counting up from 0 without gaps.
Ref<UIMissionItem> UIMissionItem::Create(Node& parent, size_t index, int id) {
    auto mission = Model::GetMissionInfo(id);
    if (!mission || !mission->Prototype()) return nullptr;
    if (index >= parent.ChildCount()) {
        auto look = ResourcesManager::Instance().LoadResource<Template>("UI/TarvikUI/ActiveMission/UISubMission");
        if (!look) return nullptr;
        look->MakeIn(parent);
    }
    Node& row = parent.Child(index);
    row.SetActive(true);
    // A reused row already has its component, whose running tween Show has to stop first.
    auto& item = row.GetOrAdd<UIMissionItem>();
    item.Show(id);
    return &item;
}

void UIMissionItem::Show(int id) {
    constexpr float fillSeconds = 0.2f;
    _id = id;
    auto mission = Model::GetMissionInfo(id);
    auto record = MissionMain::Storage().CurrentSubMission[id];
    const MissionSub& rows = *mission->Prototype()->GetAddtion<MissionSub>();
    int progress = mission->ProgressValue(), goal = mission->MaxProgressValue();

    ShowChest(rows.Config->BoxType, record->State == int(MissionStatus::Claimed));
    Host().Get<Label>("Root/MissionDesc")->SetText(Localized(rows.Target->Desc, rows.Config->MissionParam));
    Host().Get<Label>("Root/Slider/Progress")->SetText(Format("{0}/{1}", progress, goal));

    auto part = [goal](int value) { return float(value) / float(std::max(1, goal)); };
    _filling.Kill();
    // With a goal of 5, a recorded 2 and a present 4, the bar moves from 0.4 to 0.8.
    _filling = CommonUtils::DoProgressJump(*Host().Get<Slider>("Root/Slider"), part(record->Progress), part(progress),
                                           fillSeconds, {this, &UIMissionItem::OnFilled});
    // Nothing new to fill, so the end is handled at once. Should the tween report it too, OnFilled
    // won't queue the id twice.
    if (record->Progress >= progress) OnFilled();
}

void UIMissionItem::ShowChest(int boxType, bool isOpen) {
    static constexpr const char* chests[] = {"Green", "Blue", "Red", "Purple"};
    // Types out of range take the nearest look: -1 gives Green, 7 gives Purple.
    const char* wanted = chests[std::clamp(boxType, 0, int(std::size(chests)) - 1)];
    for (const Ref<Node>& chest : Host().Find("Root/Slider/BonusBox")->Children()) {
        chest->SetActive(chest->Name == wanted);
        if (chest->IsOn()) chest->Get<Animator>()->Play(isOpen ? "open_normal" : "idle");
    }
}

void UIMissionItem::OnFilled() {
    auto mission = Model::GetMissionInfo(_id);
    auto record = MissionMain::Storage().CurrentSubMission.Get(_id);
    // The mission may have been replaced or claimed while the bar was moving, so both are looked
    // up afresh.
    if (!mission || !record || record->State == int(MissionStatus::Claimed)) return;
    record->Progress = mission->ProgressValue();
    auto& queue = Model::Instance().RewardQueue;
    if (record->State == int(MissionStatus::Complete) && std::ranges::count(queue, _id) == 0) queue.push_back(_id);
}

}  // namespace ActiveMission
