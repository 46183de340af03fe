#pragma once
#include "engine/scene/Node.h"

// Something on a map that can be tapped.
class BaseComponent : public Component {
public:
    int BaseAreaId = 0;  // of its tap area

    virtual void Reset() = 0;  // between levels
    virtual void Pause() = 0;
    virtual void Resume() = 0;
    virtual void Tick(float dt) = 0;
    virtual bool IsIdle() const = 0;
    virtual bool IsWork() const = 0;

    // True when the tap has counted.
    virtual bool OnBtnClick(bool doScale);
    virtual bool OnDoubleClick(bool doScale);
    virtual bool Precheck_OnBtnClick() const { return false; }     // it takes a tap before that can be a double one
    virtual bool Precheck_OnDoubleClick() const { return false; }  // it knows double taps

protected:
    void ShowPress();
};
