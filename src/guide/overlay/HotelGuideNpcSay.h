#pragma once
#include <span>
#include <string>

#include "engine/motion/Tween.h"

// One thing that a guide says.
struct GuideLine {
    std::string Key;
    Vec2 Position;
    int Character = 0;
    int LeftOrRight = 0;  // where the speaker stands: 0 and 2 left, 1 right; else there is none
    float Scale = 1;
    std::string AnimaName;
    bool AsksForTarget = false;  // a tap where it is bright; else any will do
};

// The speech bubble of a guide, with its speaker.
class HotelGuideNpcSay : public Component {
public:
    void NpcSayNew(const GuideLine& line);
    void KeepClearOf(std::span<const Rect> taken);  // goes beside what it would cover
    void Show();
    void Hide();
    void HideAnim();

private:
    void ShowSpeaker(const GuideLine& line);

    Tween _hiding;
};

// The small sign that says that a level's guide is running.
class HotelGuideTip : public Component {
public:
    void KeepClearOf(const Rect& hole);  // goes to the left for one in its own corner
    void Show();
    void Hide(bool immediately = false);

private:
    Tween _hiding;
};
