#pragma once
#include "app/core/Registered.h"

class Node;
enum class eMapMode;
enum class UIScheduleSource { LevelStart, LevelResult };

// A live event's widget beside the goal or the result of a level.
//   static const Registered<UISchedule> NAMELESS{{.Order = 30, .Create = &MakeGardenProgress}};
struct UISchedule {
    int Order = 0;  // the highest comes first
    bool (*Create)(Node& point, UIScheduleSource source, eMapMode mode, int levelId) = nullptr;  // false: has none now
};

// Offers the children "Point1", "Point2" and so on of a group to these widgets.
struct UIScheduleGroup {
    static void Init(Node& group, UIScheduleSource source);
};
