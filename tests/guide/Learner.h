#pragma once
#include <string>

#include "engine/core/Object.h"

struct Rect;
class Node;
class GuideOverlays;
struct HotelWorldGuideData;
class TestGame;

// Does with the pointer what the guide on the screen asks for. With HOTEL_SHOTS set to a folder, it leaves a picture of
// each step there.
class Learner {
public:
    explicit Learner(TestGame& game) : _game(game) {}

    bool FollowStep();        // false when no guide asks for anything
    void FollowLevelGuide();  // until none runs any more
    void Picture(const std::string& name);
    static bool HasWholeHand(const GuideOverlays& overlays);  // or none

    int Steps = 0;

private:
    static bool PointsAtSomething();
    static Rect WordsOf(const GuideOverlays& overlays);
    static bool SaysAnywhere(const GuideOverlays& overlays);  // rather than where it is bright
    static void CheckWords(const GuideOverlays& overlays, const std::string& name);
    static void CheckTopics(const GuideOverlays& overlays, const HotelWorldGuideData& step, const std::string& name);
    void TapHole(GuideOverlays& overlays, const std::string& name);

    TestGame& _game;
    int _pictures = 0;
};
