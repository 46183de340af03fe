#pragma once
#include <array>
#include <vector>

#include "app/core/Manager.h"
#include "level/paths/ScenePoints.h"

class Guest;

// One place of a line. Only the last one of a full line holds more than one guest.
struct QueuePointInfo {
    MapPointQueueType PointQueueType = MapPointQueueType::None;
    eScenePointType PointType{};
    int PointId = 0;
    std::vector<Ref<Guest>> GuestsInPoint;
};

// The lines of the map, each made of key points from its head on, and who stands where in them. A line that the map
// lacks is empty, and answers none, false or -1.
class HotelQueuePointManager : public Manager<HotelQueuePointManager> {
public:
    static constexpr const char* TypeName = "HotelQueuePointManager";
    using Line = MapPointQueueType;

    int MapId = 0;
    KeyPoints KeyPointsInScene;
    bool KeepsSlotQueue = false;  // a balloon's guests wait there from level to level; until the next Init

    void Init(int mapId, const KeyPoints& keyPoints);
    bool SetQueuePoint(Line line, eScenePointType type);  // appends that key point, if the map has it
    void ClearGuests();

    // --- Points -----------------------------------------------------------------------------------------------------
    const std::vector<QueuePointInfo>& GetPointQueue(Line line) const;
    bool IsQueuePoint(int pointId) const;
    Line GetQueueTypeByKeyPoint(eScenePointType type) const;
    bool IsPointInQueue(Line line, int pointId) const;
    bool IsLastPointOfQueue(Line line, int pointId) const;
    const QueuePointInfo* GetLastPointInfoOfQueue(Line line) const;
    const QueuePointInfo* GetNextPointInfoInQueue(Line line, int pointId) const;  // behind that one
    const QueuePointInfo* GetUseablePointFromQueueHead(Line line) const;          // the first free one, or the last
    const QueuePointInfo* GetUseablePointFromQueueTail(Line line) const;          // behind the rearmost guest
    static bool IsWantMoveInQueue(Line line);                                     // its guests close up
    bool IsNeedTurn(Line line, int pointId) const;  // a guest who stands there looks to the right

    // --- Guests -----------------------------------------------------------------------------------------------------
    bool SetGuestInQueue(Line line, int pointId, Ref<Guest> guest);
    // Those behind close up.
    bool RemoveGuestFromQueue(Line line, int pointId, Ref<Guest> guest);
    bool RemoveGuestFromQueue(Line line, Ref<Guest> guest);
    bool RemoveGuestFromAllQueue(Ref<Guest> guest);

    const QueuePointInfo* GetPointOfGuest(Line line, Ref<Guest> guest) const;
    bool IsGuestInQueue(Line line, Ref<Guest> guest) const { return GetPointOfGuest(line, guest); }
    int GetIndexInQueue(Line line, Ref<Guest> guest) const;
    std::vector<Ref<Guest>> GetAllGuestInQueue(Line line) const;
    Ref<Guest> GetGuestFromQueue(Line line, int pointId) const;
    bool ExistGuestInQueue(Line line) const;
    bool ExistGuestInQueue(Line line, int pointId) const;
    // The place of the next guest who would take that point when it is free.
    const QueuePointInfo* GetCanShiftPointInfoInQueue(Line line, int pointId, Ref<Guest>& guest) const;

private:
    const QueuePointInfo* FindPoint(Line line, int pointId) const;
    QueuePointInfo* FindPoint(Line line, int pointId);
    void CloseUp(Line line, int freedPointId);

    std::array<std::vector<QueuePointInfo>, size_t(Line::SecondWaitQueue) + 1> _lines;
};
