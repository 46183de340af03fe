#pragma once
#include "engine/scene/Component.h"
#include "engine/ui/Graphic.h"
#include "events/sevendays/SevenDaysCarnivalModel.h"

namespace SevenDaysCarnival {

class UICarnivalMain;

// A building of the fairground. It shows how its mission stood when the window was opened, and hands out the fuel.
class BuildingItem : public Component {
public:
    enum class BuildingStateType : uint8_t { TypeLock, TypeNormal, TypeComplete, TypeFinish, TypeUnknownException };

    bool Init(UICarnivalMain& window);  // false: no row has its name
    void Refresh();
    void SetBuildingState(BuildingStateType state, bool withCompleteFlag);
    void ShowDetail();
    void HideForEnd();
    void ShowForEnd();

    const Table::BuildingInfos& BuildingCfg() const { return *_row; }
    const GeneralGameMission::MissionPtr& BindRuntimeMission() const { return _mission; }
    SpritePtr IconSprite() const;
    bool IsCompleteBuilding() const { return _state == BuildingStateType::TypeComplete; }
    bool IsNewBuilding() const { return _isNew; }
    int GotScore() const;
    uint64_t GetUnLockCountdownStamp() const;  // seconds

private:
    BuildingStateType GetStateTypeFromMission();
    void SetNew(bool isNew);
    void MarkViewed();
    void OnClickBuilding();
    void CollectFuel();

    Ref<UICarnivalMain> _window;
    Row<Table::BuildingInfos> _row;
    GeneralGameMission::MissionPtr _mission;
    BuildingStateType _state = BuildingStateType::TypeLock;
    bool _isNew = false;
};

}  // namespace SevenDaysCarnival
