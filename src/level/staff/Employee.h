#pragma once
#include "engine/data/List.h"
#include "level/actors/Character.h"
#include "player/fashion/EmployeeType.h"

class Image;
class RoomComponent;
class WorkContainer;
struct HotelItemData;
struct HotelServiceData;
struct Work;

// Somebody who works in the hotel: walks to facilities, says in a bubble why a job can't be done, may carry goods.
class Employee : public Character {
public:
    EmployeeType EType = EmployeeType::NONE;
    Ref<::WorkContainer> WorkContainer;  // none for those who answer no taps
    bool IsInService = false;            // taken up by something outside of its queue, which waits meanwhile
    bool IsUseFlyBooster = false;
    bool AdjustSortingOrder = false;  // is drawn one order above its point's

    void Init() override;
    void ReSetGameInfo(bool resetLocalPosition) override;  // also empties its queue, and stops all that it does
    void SetPoint(int point, bool resetLocalPosition = true) override;
    void Turn(bool needTurnRight) override;
    void SetVisiable(bool isVisiable);  // its figure
    float MoveTimeScale() const override { return CurrentSpeed / 200; }
    bool IsFlyingWaiter() const { return EType == EmployeeType::WAITER && IsUseFlyBooster; }

    // For a second; then it calls back.
    void ShowThink(ThinkType type, Row<HotelItemData> item = nullptr, Action callback = nullptr,
                   Row<HotelServiceData> tool = nullptr);
    void HideThink();

    void SetEffectObjects();
    bool ShowEffect(EffectType type) { return SwitchEffect(type, true); }  // true when that has changed something
    bool HideEffect(EffectType type) { return SwitchEffect(type, false); }

    // --- Goods in hand ----------------------------------------------------------------------------------------------
    virtual bool IsFullGoods() const { return false; }
    virtual bool TakeItem(Row<HotelItemData>) { return false; }
    virtual Row<HotelItemData> GetItem(int) const { return nullptr; }
    virtual bool HaveItemWithType(int) const { return false; }
    virtual bool UseItem(int) { return false; }
    bool HaveItem(int itemId) const { return bool(GetItem(itemId)); }

    // --- What rooms ask and tell ------------------------------------------------------------------------------------
    virtual bool HasEnergyToClean() const { return true; }
    virtual float OwnCleanTime() const { return 0; }  // 0: as long as the room's tools take
    virtual void OnCleaned() {}

    // --- What its queue asks and tells ------------------------------------------------------------------------------
    virtual bool MayTakeRoom(const RoomComponent&) const { return true; }
    virtual int ChargingAreaId() const { return 0; }  // where it gets energy
    virtual void OnWorkListChange() {}
    virtual void OnHandsFull() {}  // it has had to leave something behind
    virtual void BeginExecutionNewWork(Work&) {}
    void TellGuideOfArrival(const HotelBaseComponent& facility) const;

protected:
    void SetUp(EmployeeType type, bool answersTaps);  // a kind's first step in Init: its figure and its queue
    virtual bool FliesStraight() const { return IsFlyingWaiter(); }

    // Puts a kind on a new copy of a template, in the place of the one before. None: there is no such template, and
    // the one before stays.
    template <class Kind>
    static Ref<Kind> Hire(const std::string& path, const char* name, Node& parent, float scale, Ref<Kind> before) {
        Ref<Node> figure = MakeFigure(path, name, parent);
        if (!figure) return nullptr;
        if (before) before->Dismiss();
        Kind& hired = figure->Add<Kind>();
        hired.Init();
        hired.SetScale(scale);
        return hired;
    }

    std::vector<int> FindPath(const Walk& walk) override;
    Course OnWalkBegin(Walk& walk) override;
    Course BeforeHop(Walk& walk) override;
    void OnStopShort(const Walk& walk) override;
    void AfterWalk(const Walk& walk) override;

private:
    static Ref<Node> MakeFigure(const std::string& path, const char* name, Node& parent);
    void Dismiss();
    void InitThink();
    bool SwitchEffect(EffectType type, bool on);

    Ref<Node> _think, _accelerate;
    Ref<Image> _thinkImage;
};
