#pragma once
#include <memory>
#include <vector>

#include "app/buses/EventDispatcher.h"
#include "player/fashion/EmployeeType.h"

class Employee;
class HotelBaseComponent;
enum class eCanWorkReason;
enum class eHotelComponentType;
enum class WorkOutcome;

// One tap of the player, waiting for its turn.
struct Work {
    Ref<HotelBaseComponent> Target;
    int Step = 0;          // its place in the queue, from 1
    bool IsDoing = false;  // the employee walks to it, works at it, or wonders about it
};
using WorkPtr = std::shared_ptr<Work>;

// The jobs of one employee, in the order of the player's taps. It numbers them on their facilities, sends the employee
// to one after the other, and there starts the work, takes a product, or has a bubble say what is missing.
class WorkContainer : public Component {
public:
    static constexpr int MAX_WORK_COUNT = 9;

    bool IsActive = true;  // takes taps
    Ref<Employee> WorkEmployee;
    std::vector<WorkPtr> WorkList;
    WorkPtr CurWork;  // stays the first of the list until the employee has arrived

    void Init(Employee& employee);
    void Reset();
    void AddEventListener();

    bool WorkEnqueue(WorkPtr work, bool insertAtHead = false);  // false: the queue is full
    WorkPtr WorkDequeue();
    void RemoveWorkFromTarget(Ref<HotelBaseComponent> target);  // all but the current job
    void StopTargetCurWork(Ref<HotelBaseComponent> target);
    bool CleanWork();  // all but the current job; true when there were any
    void SetCurWorkNotDoing();

    int WorkListCount() const { return int(WorkList.size()); }
    bool IsWorking() const { return CurWork && CurWork->IsDoing; }
    int GetWorkNumByTargetType(const std::vector<eHotelComponentType>& types, bool removeDuplicate) const;

    // Whether a tap on that facility makes a job now.
    bool EnqueueCheck(HotelBaseComponent& hbc) const { return EmployeeTypeCheck(hbc) && ComponentWorkCheck(hbc); }
    bool EmployeeTypeCheck(const HotelBaseComponent& hbc) const;
    bool ComponentWorkCheck(HotelBaseComponent& hbc) const;

    static ThinkType GetDependThinType(int dependAreaId);

private:
    void OnFrame() override { Execution(); }

    void OnClick(const BaseEvent& event);
    void OnWorkStart(const BaseEvent& event);
    void OnWorkDone(const BaseEvent& event);
    bool IsIdleAtEmptyCounter(HotelBaseComponent& hbc) const;

    void Execution();
    void WhenOnWorkPoint(const WorkPtr& work);
    void Follow(WorkOutcome outcome, HotelBaseComponent& hbc, eCanWorkReason reason);
    void StartWork(HotelBaseComponent& hbc);
    void Refuse(WorkOutcome outcome, HotelBaseComponent& hbc);
    void OnDoWorkDone(HotelBaseComponent& hbc, bool force);
    bool IsCurrent(const HotelBaseComponent& hbc) const;

    template <class Test>
    bool RemoveWorks(Test drops);
    void DequeueSuccessionVoidWork(int pointId);
    void ReSetWorkStep(Ref<HotelBaseComponent> newlyTapped = nullptr);

    bool _takesProduct = false;  // when the current job's work is done
};
