/*
 * Turns a guide step's action and its text parameter into calls on the level, its map, the waiter
 * and the themed components. RunAction reads the text once into ActionNumbers, and a switch then
 * runs the one matching case, partly through the helpers above it. A case that cannot do with a
 * missing number asks Has first and otherwise does nothing or logs an error; the remaining ones
 * let it read as 0. Nothing here waits: a timed step starts a tween, whose end comes back as a
 * guide event.
 */
#include "app/core/DebugUtil.h"
#include "guide/HotelGameGuideManager.h"
#include "guide/level/HotelGameGuideStepExecutor.h"
#include "level/ClientMgr.h"
#include "level/facilities/HotelItemData.h"
#include "level/map/HotelMapBaseController.h"
#include "level/run/HotelLevelCollection.h"
#include "level/staff/Waiter.h"
#include "level/themes/ghosts/HotelGhost.h"
#include "level/themes/magic/MagicPotComponent.h"
#include "level/themes/pandas/PandaParkComponent.h"
#include "level/themes/robots/CleanerRobot.h"
#include "meta/hud/HotelGameUIController.h"
#include "player/wallet/HotelItemModel.h"

namespace {

// The numbers of an action's parameter.
class ActionNumbers {
public:
    explicit ActionNumbers(std::string_view text) : _numbers(ReadStepNumbers(text)) {}

    // Float and Int give 0 for a part that is missing or no number, so this is how a caller tells
    // a real 0 from none. For "5,x,2", Has(1) is true and Has(2) false, although Float(2) still
    // gives 2.
    bool Has(size_t count) const {  // at its beginning
        return _numbers.size() >= count && std::all_of(_numbers.begin(), _numbers.begin() + long(count), IsNumber);
    }
    float Float(size_t index) const { return index < _numbers.size() ? _numbers[index].value_or(0) : 0; }
    // The fraction is cut off towards zero: 2.9 becomes 2.
    int Int(size_t index) const { return int(Float(index)); }

private:
    static bool IsNumber(const std::optional<float>& number) { return number.has_value(); }

    std::vector<std::optional<float>> _numbers;
};

void FillBothHands(int itemId) {
    Ref<Waiter> waiter = ClientMgr::Instance().Waiter;
    // The item is looked up before the hands are touched, so an id of 0 or one without a row
    // leaves the waiter holding what he had.
    Row<HotelItemData> item = waiter && itemId != 0 ? HotelItemData::Of(itemId) : nullptr;
    if (!item) return;
    if (waiter->LeftWorkGoods) waiter->ThrowItem(HandType::LeftHand);
    if (waiter->RightWorkGoods) waiter->ThrowItem(HandType::RithtHand);
    // Taken twice, once for each hand; both were emptied above so that there is room for the pair.
    waiter->TakeItem(item);
    waiter->TakeItem(item);
}

// Takes the raw text rather than parsed numbers so that the log can show what was written. 0
// stands for the left hand and another number for the right. It goes through the display's own
// click handlers, so without a display it can only log.
void EmptyHand(const std::string& hand) {
    ActionNumbers numbers(hand);
    auto display = HotelGameUIController::Get();
    if (!numbers.Has(1) || !display) return Ferrunkit::DebugUtil::LogError("Guide Action Error，hand ID {0}", hand);
    if (numbers.Int(0) == 0) return display->OnClickLeftHandBtn();
    display->OnClickRightHandBtn();
}

void SendGhost(HotelLevelCollection& level, const ActionNumbers& numbers) {
    auto type = HotelGhostType(numbers.Int(0));
    // The four numbers must be there and the first must be one of these two types; otherwise no
    // ghost is made. Only the last one keeps its fraction.
    if (!numbers.Has(4) || (type != HotelGhostType::RedGhost && type != HotelGhostType::BlueGhost)) return;
    level.CreateGhost(numbers.Int(0), numbers.Int(1), numbers.Int(2), numbers.Float(3));
}

void TellEndOfWait() {
    // The level's id is read when the wait ends, not when it starts.
    HotelGuideGameEvent::Send(HotelGGEventTypeEnum::WaitForSecondsEnd, ClientMgr::Instance().CurLevelId());
}

}  // namespace

void HotelGameGuideStepExecutor::RunAction(HotelGGStepActionTypeEnum action, const std::string& parameter) {
    using enum HotelGGStepActionTypeEnum;
    // Both are dereferenced before the action is known, so a level and its map must exist even for
    // None.
    HotelLevelCollection& level = *_manager.LevelCollection;
    HotelMapBaseController& map = *level.MapBaseController;
    const ActionNumbers numbers(parameter);
    switch (action) {
        case None: break;
        case PauseGame:
            // The manager's flag changes together with the level's pause, here and in ResumeGame;
            // a new case that pauses the game has to keep the two in step.
            _manager.MakePause = true;
            level.Pause();
            break;
        case ResumeGame:
            _manager.MakePause = false;
            level.Resume();
            break;
        // Returns at once; TellEndOfWait sends the event when the time is up. A parameter without
        // a number makes a wait of 0 seconds.
        case WaitForSeconds: Tween::Call(numbers.Float(0), &TellEndOfWait, true).SetOwner(level); break;
        case PauseTime: level.PauseTime(); break;
        case ResumeTime: level.ResumeTime(); break;
        // A missing number becomes item 0, which FillBothHands ignores.
        case PickTwoItems: FillBothHands(numbers.Int(0)); break;
        case RoomDirty: map.AllRoomDirty(); break;
        case CallRoomService: map.TriggerGuestCallService(numbers.Int(0)); break;
        case FreeItem:
            if (numbers.Has(1)) HotelItemModel::Instance().AddItem(numbers.Int(0), 1, ItemChangeReason::Fte);
            break;
        case GuestLeaveRoom:
            if (!numbers.Has(1)) return Ferrunkit::DebugUtil::LogError("Guide Action Error，Guest ID {0}", parameter);
            map.TriggerGuestLeaveRoom(numbers.Int(0));
            break;
        case ShowRepeatLike: level.ShowRepeatLike(); break;
        case HideRepeatLike: level.HideRepeatLike(); break;
        case DropItem: EmptyHand(parameter); break;
        case VendingMachineFullSupply: level.VendingMachineFullSupply(); break;
        case CallPetFeedingOrder:
            if (numbers.Has(1)) level.CallPetFeedingOrder(numbers.Int(0));
            break;
        case WhichRoomDirty:
            if (numbers.Has(1)) map.SetRoomDirty(numbers.Int(0));
            break;
        case SetCleanerRobotEnergy:
            if (auto robot = ClientMgr::Instance().CleanerRobot; robot && numbers.Has(1))
                robot->SetEnergy(numbers.Float(0));
            break;
        case SetMagicPotInService:
            MagicPotComponent::StartService();
            // Compares the text itself, not the number: "1" gives true, while "1.0" or an empty
            // parameter gives false. The service is started in either case.
            MagicPotComponent::SetKeepServiceState(parameter == "1");
            break;
        case CallPandaParkOrder:
            if (numbers.Has(2)) PandaParkComponent::CallPandaParkOrder(numbers.Int(0), numbers.Int(1));
            break;
        case CreatHotelGhost: SendGhost(level, numbers); break;
        case SetWorkTime:
            if (numbers.Has(2)) map.SetHasWorkTime(numbers.Int(0), numbers.Float(1));
            break;
    }
}
