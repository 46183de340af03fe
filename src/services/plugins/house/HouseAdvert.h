#pragma once
#include <string>
#include <vector>

#include "engine/motion/Animator.h"
#include "engine/scene/Component.h"

class FigureGraphic;

// One film for a hotel, over all of the game, with a cross to end it early. It runs in real time.
class HouseAdvert : public Component, public ClipEvents {
public:
    static Ref<HouseAdvert> Show(const std::string& path, bool hasReward);  // none when there is no such template

    bool IsWatched() const { return _isWatched; }
    bool IsOver() const { return _isWatched || _isClosed; }

private:
    void OnCreate() override;
    void OnFrame() override;
    void OnClipEvent(const std::string& function, const std::string& argument) override;

    Ref<Animator> _film;
    std::vector<Ref<FigureGraphic>> _actors;
    bool _hasReward = false, _isWatched = false, _isClosed = false;
    int _shownSeconds = -1;
};
