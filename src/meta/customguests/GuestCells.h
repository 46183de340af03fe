#pragma once
#include "engine/scene/Component.h"
#include "meta/customguests/Model.h"

namespace Module::CustomGuest {

class UIMain;

// A guest in one of the window's lists. One without a guest is hidden, and waits for the list to grow again.
class GuestCell : public Component {
public:
    virtual void InitWindow(UIMain& window);
    void Refresh(Row<GuestCfg> guest);
    virtual void Redraw() = 0;
    void OnSelect(int guestId);
    const Row<GuestCfg>& Cfg() const { return _guest; }

protected:
    virtual void OnTap() = 0;

    Ref<UIMain> _window;
    Row<GuestCfg> _guest;
};

// The tall card of a guest on offer, with its price or the way to the event that gives it away.
class UIVerticalDrawingCell : public GuestCell {
public:
    void InitWindow(UIMain& window) override;
    void Redraw() override;

private:
    void OnTap() override;
    void OnFrame() override;
    bool IsEventGuest() const;
    const EventPutInGuest* RunningEvent() const;
    void ShowWayToGet();
    void Buy();
    void GoToEvent();

    float _updateInterval = 0;
};

// The head of one of the player's own guests, ticked while it comes to the hotels.
class UIOwnGuestIconCell : public GuestCell {
public:
    void Redraw() override;

private:
    void OnTap() override;
};

}  // namespace Module::CustomGuest
