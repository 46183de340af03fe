#pragma once
#include <memory>
#include <vector>

#include "app/buses/EventDispatcher.h"
#include "engine/motion/Animator.h"
#include "level/facilities/BaseComponent.h"
#include "level/facilities/FacilityBadges.h"
#include "level/facilities/HotelComponentData.h"

class Employee;
class HotelMapBaseController;
class MapAppendControllerBase;
class OssaController;
struct DynamicDifficultyConfig;

// A facility of a map: its look at each level, who may work it, and the timed work that it does. A kind derives from
// this, overrides what it does otherwise, and enters itself as a FacilityKind.
//
// The map calls Create, SetLayers, Init, SetResponseArea and, once all facilities are there, OnMapComponentsInited.
class HotelBaseComponent : public BaseComponent, public ClipEvents {
public:
    explicit HotelBaseComponent(eHotelComponentType type);
    ~HotelBaseComponent() override;

    // Puts one of that kind on the node. None, with an error, for a kind that nobody has entered.
    static Ref<HotelBaseComponent> Create(eHotelComponentType type, Node& node);
    static HotelMapBaseController& MapBaseController();

    template <class T>
    Ref<T> As() {  // none when it is of another kind
        return dynamic_cast<T*>(this);
    }

    const eHotelComponentType CType;

    // --- What the tables say ----------------------------------------------------------------------------------------
    const Row<ToolsAreaConfig>& ToolsConfig() const { return _data.ToolCfg; }
    const Row<ResponseAreaConfig>& AreaConfig() const { return _data.AreaCfg; }
    const Row<HotelUpgradeConfig>& UpgradeConfig() const { return _data.UpgradeCfg; }

    int ID() const { return ToolsConfig()->Id; }
    int ImageId() const { return ToolsConfig()->Image; }  // the upgrade whose level sets its look
    bool LevelDependImage() const { return ToolsConfig()->LevelDependImage; }
    bool ShowOutput() const { return ToolsConfig()->ShowOutput; }
    bool IsAutoWork() const { return ToolsConfig()->AutoWork; }
    const std::string& ToolServiceIconName() const { return ToolsConfig()->ServiceIcon; }
    const List<int>& RelateID() const { return ToolsConfig()->RelateID; }
    const List<int>& VendingGoods() const { return ToolsConfig()->VendingGoods; }
    ServiceTriggerType VendingTriggerType() const { return ToServiceTriggerType(ToolsConfig()->VendingTriggerType); }

    int AreaId() const { return AreaConfig()->Id; }
    const std::string& HungNode() const { return AreaConfig()->HungNode; }
    int PointNodeID() const { return IsMultipath ? PointNodeIdOfMultipath : AreaConfig()->PathNode; }
    int ShadowNodeId() const {
        return AreaConfig()->ShadowNodeId ? AreaConfig()->ShadowNodeId : AreaConfig()->PathNode;
    }
    int ToolId() const { return AreaConfig()->ToolID; }
    int ToolSource() const { return AreaConfig()->AreaSource; }  // the area that its material comes from; 0: by hand
    int DependOnArea() const { return AreaConfig()->DependOnArea; }
    int WorkDependOnArea() const { return AreaConfig()->WorkDependOnArea; }
    const List<std::string>& PetPointAction() const { return AreaConfig()->PetPointAction; }
    int NeedRobotForm() const { return AreaConfig()->NeedRobotForm; }

    int Level() const { return UpgradeConfig()->Level; }
    int Slots() const { return UpgradeConfig()->Slots; }  // 0: it keeps no outputs, and has no end of them
    int Patience() const { return UpgradeConfig()->Patience; }
    float TimeLast() const { return UpgradeConfig()->TimeLast; }
    int MaxVolume() const;

    const Rows<HotelItemData>& Output() const { return _data.Output; }
    const Rows<HotelItemData>& ItemNeed() const { return _data.ItemNeed; }
    bool IsNeedMaterial() const { return !_data.ItemNeed.empty(); }
    bool IsUnlock() const { return _data.IsUnlock; }
    bool KeepsItsPace() const { return _keepsItsPace; }

    // --- Its life on the map ----------------------------------------------------------------------------------------
    void SetLayers(Ref<Node> back, Ref<Node> ui);  // its nodes in the map's back and interface layers, or none
    virtual void Init(HotelComponentData data);
    void SetResponseArea(Ref<Node> area) { ResponseArea = area; }
    virtual void OnMapComponentsInited();
    virtual void OnLevelStart() {}
    virtual void OnLevelEnd(bool isPassLevel) { (void)isPassLevel; }
    void Reset() override;
    void Pause() override;
    void Resume() override;
    bool OnBtnClick(bool doScale) override;

    // --- Upgrades ---------------------------------------------------------------------------------------------------
    virtual void ShowUnlockAnim() { ShowUpgradeAnim(); }
    virtual void ShowUpgradeAnim();  // it upgrades in the middle of that, or at once when it has none
    void Upgrade();                  // to the level that the player has bought
    void UpgradeOutput();
    void UpdateItemNeed() { _data.UpdateItemNeed(); }
    int GetDisplayLevel() const;
    std::vector<Action> OnUpgradeActions;

    // --- Work -------------------------------------------------------------------------------------------------------
    // A facility that works by itself has no worker.
    virtual EmployeeType WorkerType() const;
    virtual eCanWorkReason CanWork(Ref<Employee> worker);
    bool DoWork(Ref<Employee> worker);
    virtual void TryDowork();
    virtual void PlayEmployeeWork(Ref<Employee> worker);
    void Tick(float dt) override;
    virtual void StopWork();  // gives it up
    bool IsIdle() const override { return !IsWorking; }
    bool IsWork() const override { return IsWorking; }
    virtual bool NeedKeepSpace() const { return _needKeepSpace; }  // who comes stops a little before its point
    void SetNeedKeepSpace(bool keep) { _needKeepSpace = keep; }
    virtual bool CanBeOperationNow() const { return true; }

    void SetTimeCost(float seconds);
    float AdjustTimeCost();  // to the level's difficulty, once for each time that was set; answers the result
    void RefreshRealCostTime();
    void SetHasWorkedTime(float seconds) { HasWorkedTime = std::min(seconds, RealCostTime); }
    void FinishNow() { HasWorkedTime = RealCostTime; }  // with the next tick

    bool IsWorking = false, IsPause = false;
    float RealCostTime = 0, HasWorkedTime = 0;
    float WorkSchedule = 0;  // 0 to 1
    Ref<Employee> Worker;
    std::vector<EmployeeType> WorkerTypeList;
    Row<HotelItemData> CurNeedItem;  // what the worker was found to need
    Row<HotelServiceData> CurNeedTool;
    bool IsMultipath = false;  // it is worked at one of several points:
    int PointNodeIdOfMultipath = 0;

    // --- Outputs ----------------------------------------------------------------------------------------------------
    int Count() const { return Slots() == 0 ? 1 : _count; }
    void SetCount(int count);  // and shows as many
    virtual bool IsFull() const { return MaxVolume() <= Count(); }
    virtual Row<HotelItemData> Pick();
    void RefreshOutput();

    // --- Facilities that work with each other -----------------------------------------------------------------------
    Ref<HotelBaseComponent> WorkDependComponent;
    virtual bool IsInService() const { return false; }  // to those that depend on it
    void RegsterWorkRelierComponent(Ref<HotelBaseComponent> relier);
    void WorkRelierComponentsTryDowork();
    virtual void OnRelierComponentWorkStart(HotelBaseComponent& relier) { (void)relier; }
    virtual void OnRelierComponentWorkDone(HotelBaseComponent& relier) { (void)relier; }
    virtual bool IsNeedSupply() const { return false; }
    virtual void ReceivedSupply() {}

    // --- Boosters ---------------------------------------------------------------------------------------------------
    virtual bool HasWorkToDoneNow() const { return IsWorking; }
    virtual void ImmediatelyDoneWork();
    virtual void ReSetTime() {}  // patience is full again

    // --- What it shows ----------------------------------------------------------------------------------------------
    void ShowStep(const std::string& text, bool showAnim, EmployeeType who) { _badges.ShowStep(text, showAnim, who); }
    void HideStep() { _badges.HideStep(); }
    void SetStepImage(SpritePtr sprite) { _badges.SetStepImage(std::move(sprite)); }
    void ChangeWorkTimer(bool isHighClass) { _badges.ChangeWorkTimer(isHighClass); }
    void UpdateTimer(float progress) { _badges.UpdateTimer(progress); }
    virtual void ShowRest() { _badges.ShowRest(true); }
    void HideRest() { _badges.ShowRest(false); }
    void PlayHint();

    // A node by its name or path, at any depth of its present look, its back layer or its interface layer.
    Ref<Node> FindObject(std::string_view name) const;
    // The figure at or below a node of its own "Level{N}", N its level; none when there is none.
    Ref<OssaController> LevelFigure(std::string_view path) const;
    static Ref<OssaController> FigureAt(Ref<Node> node);  // the same for any node, or none

    Ref<Node> CurLevelTrans, CurBackLevelTrans;  // its look at the present level, in front and in the back layer
    Ref<Node> UILayer, BackLayer, ResponseArea;
    Ref<Animator> MainAnimator, LevelAnimator;

protected:
    virtual void AddEventListener();
    static void AddEvent(const char* name, EventListener listener) {
        EventDispatcher::Instance().AddEventListener(name, std::move(listener));
    }

    void InitData();              // at Init, Reset and Upgrade: look and numbers of its level
    virtual void OnInitData() {}  // at the end of that: the place to bind parts of CurLevelTrans
    virtual void OnUpgrade();     // after it
    virtual bool MayUnlock(const HotelUpgradeConfig& at) const { return (void)at, true; }
    virtual void OnUnlock(const BaseEvent& event);
    bool IsMyUnlock(const BaseEvent& event) const;

    virtual eCanWorkReason CheckCanWork(Ref<Employee> worker);  // a kind's own part of CanWork
    virtual void WorkStart(Ref<Employee> worker);
    virtual void OnWorkProgressChange(float progress) { (void)progress; }
    virtual void WorkDone();
    virtual float AdjustCostTime(float seconds) const { return seconds; }
    virtual float DifficultyFactor(const DynamicDifficultyConfig& difficulty) const;  // of its work's time
    void CostMaterial();
    eCanWorkReason Refuse(eCanWorkReason reason, const char* why) const;  // logs why
    // Notes the item as what is needed here. OK when the worker has brought it, or when it is none.
    eCanWorkReason CheckBrought(Row<HotelItemData> item, const Employee& worker);

    virtual void PlayWorkSound(bool enable);
    virtual void StartWorkAnim(bool showTimer);
    virtual void StopWorkAnim();
    virtual void ShowWorkAnim();
    virtual void ShowFinishAnim();
    void ShowFinishNowEffect();
    static void Show(const Ref<Node>& part, bool shown);  // if the map has it

    HotelComponentData _data;
    FacilityBadges _badges;
    std::vector<std::unique_ptr<MapAppendControllerBase>> AppendControllers;  // its props
    int _costIdx = 0;  // which of its materials was used last, and so which of its outputs it gives
    int _workSoundID = -1;

private:
    void OnDestroy() override;
    void OnClipEvent(const std::string& function, const std::string& argument) override;
    void OnUseBoost(const BaseEvent& event);
    int LookLevel();
    void ShowLook(int level);
    void BindOutputs();
    eCanWorkReason CheckMaterial(Ref<Employee> worker) const;
    bool HasLimitedSupply() const;
    void EndWork();
    void ClearWork();
    void StopWorkSound();
    void SetLookPaused(bool paused);

    std::vector<Ref<HotelBaseComponent>> _reliers;
    Ref<Node> _outputs;  // one child for each that it can hold
    float _timeCost = 0;
    int _count = 0;
    bool _isTimeAdjusted = false, _needKeepSpace = false;
    bool _keepsItsPace = false;
};
