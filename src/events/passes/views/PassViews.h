#pragma once
#include "events/common/offers/Offers.h"

// What the model of a pass and its guides ask of its windows.
namespace Passes {

class PassEvent;
class TaskPass;

namespace Views {

Activity::Entrance EntranceOf(TaskPass& pass);
void OpenNotice(TaskPass& pass);
void OpenMain(TaskPass& pass);
bool IsMainOpen(const TaskPass& pass);
void CloseMain(TaskPass& pass);
void PopSpecialOffer(PassEvent& pass);  // its closing completes the task PopBPSpecialOffer
bool ShowFlyBubbleNow(TaskPass& pass);  // whatever its cooldown; false when there can be none

enum class GuideTarget {
    DailyTask,
    RefreshButton,
    SeasonTask,
    PassTab,
    FirstFashion,
    FirstPortrait,
    LastFashion,
    RankButton,
    FirstCell,
};
Ref<Node> ShowForGuide(TaskPass& pass, GuideTarget target);  // brings it into view; none when it isn't there
void ShowPassTab(TaskPass& pass);

}  // namespace Views

}  // namespace Passes
