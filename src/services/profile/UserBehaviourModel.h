#pragma once
#include "app/buses/EventDispatcher.h"

struct StorageUserBehaviour;

// Stored in saves and named by tables.
enum class UserBehaviourType {
    None,
    FinishLevelCnt,
    UseBoostCnt,
    UseCoinCnt,
    UseDiamondCnt,
    GetStarCnt,
    GetLikeCnt,
    GetSmileCnt,
    FailLevelCnt,
    UseGameBoostCnt,
};

// Counts what the player does, for the portraits and frames that are earned by it.
class UserBehaviourModel : public Object {
public:
    void Init(StorageUserBehaviour& storageData) { _record = &storageData; }
    void StartListenBehaviour();
    void StopListenBehaviour() { _listening.Clear(); }

    void AddBehaviourCnt(UserBehaviourType type, int addCnt);
    int GetBehaciourCnt(UserBehaviourType type) const;

private:
    void OnEvent(const BaseEvent& event);
    void OnLevelEnd(const BaseEvent& event);

    StorageUserBehaviour* _record = nullptr;
    Listening _listening;
};
