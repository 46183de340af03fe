/*
 * Watches the level's events and plays a button's animation when its booster would help. Each of
 * the two tips has its own rule from the global config: room and check-in events test the first,
 * patience events the second. A tip that has played is emptied and stays silent from then on.
 */
#include "level/run/BoosterTIpController.h"

#include "config/core/HotelConfigManager.h"
#include "engine/motion/Animator.h"
#include "engine/motion/Tween.h"
#include "level/ClientMgr.h"
#include "level/map/HotelMapBaseController.h"
#include "player/wallet/HotelItemModel.h"

void BoosterTipSeq::Play(const Ref<Node>& button) {
    if (auto animator = button ? button->Get<Animator>() : nullptr) animator->Play("appear");
}

void BoosterTipSeq::DoAction(Node& node, int count, float delay) {
    constexpr float swollen = 1.2f, seconds = 0.2f;
    // One pulse takes 0.4 seconds after the delay: 0.2 to swell to 1.2 times the size and 0.2 to
    // return to 1.
    Tween pulse = Tween::Sequence();
    pulse.Wait(delay).Append(Tween::Scale(node, swollen, seconds)).Append(Tween::Scale(node, 1.f, seconds));
    pulse.SetLoops(count).SetOwner(node);
}

std::unique_ptr<BoosterTIpController> BoosterTIpController::Load(Ref<Node> boost1, Ref<Node> boost2) {
    const HotelGlobalConfig& global = *HotelConfigManager::Instance().HotelGlobalConfig;
    auto tips = std::make_unique<BoosterTIpController>();
    tips->_first = {global.BoosterTipInfo1, boost1};
    tips->_second = {global.BoosterTipInfo2, boost2};
    auto& bus = EventDispatcher::Instance();
    // The listeners hold the object's address, which stays the same when the unique_ptr is handed
    // on.
    bus.AddEventListener(EventEnum::GUEST_EXIT_ROOM, {tips.get(), &BoosterTIpController::OnRoomsChanged});
    bus.AddEventListener(EventEnum::GUEST_WAIT_CHECK_IN, {tips.get(), &BoosterTIpController::OnRoomsChanged});
    bus.AddEventListener(EventEnum::GUEST_PATIENCE_TIME_CHANGE, {tips.get(), &BoosterTIpController::OnPatienceChanged});
    return tips;
}

void BoosterTIpController::OnRoomsChanged() { Check(_first, nullptr); }
void BoosterTIpController::OnPatienceChanged(const BaseEvent& event) { Check(_second, &event); }

void BoosterTIpController::Check(Tip& tip, const BaseEvent* patience) {
    enum { LowPatience = 1, DirtyRooms };
    // Missing entries read as 0, so an empty rule gives booster 0 and ends at the test below.
    auto entry = [&](size_t place) { return place < tip.Rule.size() ? tip.Rule[place] : 0; };
    int booster = entry(0), kind = entry(1), threshold = entry(2), seconds = entry(3);
    if (booster <= 0 || !HotelItemModel::IsUnlock(booster) || HotelItemModel::Instance().ItemNumber(booster) < 1)
        return;

    bool wouldHelp = false;
    // A rule of 5, 2, 3 points at booster 5 once at least 3 rooms can be cleaned. The patience
    // kind needs the event's values, so it can fire only for the second tip.
    if (kind == DirtyRooms) {
        wouldHelp = ClientMgr::Instance().MapBaseController->GetCanCleanRoomNum() >= threshold;
    } else if (kind == LowPatience && patience) {
        wouldHelp = patience->Get<int>(1) <= threshold && patience->Get<float>(2) >= float(seconds);
    }
    // The exchange leaves an empty tip behind, which is what keeps it from playing twice.
    if (wouldHelp) BoosterTipSeq::Play(std::exchange(tip, {}).Button);
}
