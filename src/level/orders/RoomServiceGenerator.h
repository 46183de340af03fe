#pragma once
#include <deque>
#include <optional>
#include <vector>

#include "app/buses/EventDispatcher.h"
#include "level/orders/GeneratorRoomServiceInfo.h"

class Guest;

// A batch of orders that are handed out together.
struct RoomServiceGeneratorItem {
    int Count = 0;
    float Condition = 0;  // seconds until the next batch; 0: that one comes when all of these are finished
    float TimeLimit = 0;  // for how long it waits for enough guests
    int GeneratorId = 0;
};

// Paces the room service of a whole level: it hands the orders of the level's pool, batch by batch, to guests who can
// take one. A batch that waits too long is split, or goes to the end. After the last one it stops by itself.
class RoomServiceGenerator : public Manager<RoomServiceGenerator> {
public:
    static constexpr const char* TypeName = "RoomServiceGenerator";

    bool IsGenerating = false;
    bool IsPause = false;
    bool IsFirstRoundTriggered = false;
    int DispatchCount = 0;  // orders of this level so far

    static bool EnableOrderGenerator();  // otherwise guests order by their own timelines

    void SetAllRoomServices(const std::vector<int>& services);
    void StartGenerate(int levelId);
    void StopGenerate();
    void ResetGenerator();

    bool TryTriggerFirstRound();
    void DelayTryTriggerFirstRound(float delayTime);
    int GetRemainRoomServicesCount() const { return int(_pool.size()); }
    int GetNoRepeatRoomService(int noRepeatCount);  // takes it out of the pool; 0 when that is empty

private:
    void InitImmediately() override;
    void OnFrame() override;
    void OnGuestEnterRoom(const BaseEvent& event);
    void OnGuestSettled();
    void OnFinishRoomService(const BaseEvent& event);

    void CreateList(int levelId);
    void MoveToNextWaitItem();
    void SplitWaitGeneratiotItem(int splitCount);
    void SkipWaitGeneratiotItem();
    void ElapsedTimeChange(float dt);
    void SearchTimeChange(float dt);
    static std::vector<Ref<Guest>> GetCurNeedRoomServiceGuests();
    Routine DispatchGeneratorItem(std::vector<Ref<Guest>> guests);
    void EndDispatch(int dispatched);

    std::vector<int> _pool, _recent;
    std::deque<RoomServiceGeneratorItem> _batches;
    std::optional<RoomServiceGeneratorItem> _waiting;
    std::optional<RoomServiceGeneratorItem> _dispatched;  // its count is that of the orders still open
    int _finishedEarly = 0;                               // orders of the waiting batch, while it is handed out
    float _elapsedTime = 0, _searchTime = 0;
    bool _isSearching = false, _waitsForTime = false;
};
