#pragma once
#include "events/common/views/EventWindow.h"

namespace Race {

class Model;

// Announces a race. Who sees it has entered, and the two days begin.
class LoginWindow : public Activity::EventWindow {
public:
    static void Open(Model& race);

private:
    void Bind() override;
    void Show(const Args& args) override;
    void OnCloseWindow(bool) override;
    void Tick(float seconds) override;
    void ShowGoal();
    void Confirm();
    Model& TheRace() const;
};

}  // namespace Race
