/*
 * Turns the switches of a component and its node into calls of its hooks. Refresh compares the
 * wanted state with _running and, where they differ, changes the World's lists before it runs the
 * hook. End closes what is still open, in the order disabling, destruction, routines.
 */
#include "engine/scene/Component.h"

#include "engine/core/Log.h"
#include "engine/scene/World.h"

void Component::SetEnabled(bool enabled) {
    if (enabled == _enabled) return;
    _enabled = enabled;
    if (_host) Refresh();
}

void Component::Destroy() {
    if (_dying || !ObjectLife().Goes()) return;
    _dying = true;
    _host->MarkLayout();
    World::Instance()._dyingComponents.push_back(this);
}

RoutineHandle Component::StartRoutine(Routine routine) { return Routines::Start(std::move(routine), &Host(), this); }

void Component::Refresh() {
    if (_host->_active && !_created) {
        _created = true;
        Guarded("creation", [&] { OnCreate(); });
    }
    bool run = _enabled && _host->_active && ObjectLife().Goes();
    if (run == _running) return;
    // Set ahead of the hook, so that a hook which calls SetEnabled comes back here and compares
    // with the new state.
    _running = run;
    _host->MembersChanged();
    if (run) {
        World::Instance().Join(*this);
        Guarded("enabling", [&] { OnEnable(); });
    } else {
        World::Instance().Drop(*this);
        Guarded("disabling", [&] { OnDisable(); });
    }
}

void Component::End() {
    if (!ObjectLife().Goes()) return;
    if (_running) {
        _running = false;
        _host->MembersChanged();
        World::Instance().Drop(*this);
        Guarded("disabling", [&] { OnDisable(); });
    }
    if (std::exchange(_created, false)) Guarded("destruction", [&] { OnDestroy(); });
    if (_host->_hasRoutines) StopRoutines();
    EndLife();
}
