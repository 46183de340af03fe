/*
 * Lends children to places in a list, depending on where each place stands. In every fixed step a
 * place compares its world position with the available rectangle: on entering it takes a child, on
 * leaving it gives the child back to a pool shared by all places.
 */
#include "ui/unused/UIReuseable.h"

#include "engine/core/Singleton.h"
#include "engine/scene/Clock.h"

namespace {
struct FreeChildren : Singleton<FreeChildren> {
    std::vector<Ref<Node>> All;
};
}  // namespace

void UIReuseable::Init(Ref<Node> childTemplate, const Rect& availableRect, Delegate<void(Node&)> initChild) {
    _template = childTemplate;
    _availableRect = availableRect;
    _initChild = std::move(initChild);
}

// Only forgets the free children; their nodes aren't destroyed here.
void UIReuseable::ClearPool() { FreeChildren::Instance().All.clear(); }

void UIReuseable::OnFixedStep() {
    if (!_template) return;
    // Nothing is checked for the first 0.1 seconds after the template is known.
    if (_delay > 0) _delay -= Clock::FixedStep;
    if (_delay > 0) return;
    bool isInside = _availableRect.Contains(Host().Position().Flat());
    if (isInside && !_child) {
        _child = TakeChild();
        // Runs for a child from the pool as well as for a new copy, so it must overwrite whatever
        // the last place left there.
        _initChild(*_child);
    } else if (!isInside && _child) {
        // The child stays active and below this node until another place takes it.
        FreeChildren::Instance().All.push_back(std::exchange(_child, nullptr));
    }
}

Node& UIReuseable::TakeChild() {
    auto& free = FreeChildren::Instance().All;
    std::erase(free, nullptr);  // gone with their place
    Node* child = free.empty() ? &_template->CopyTo(Host()) : free.back().Get();
    if (!free.empty()) {
        child->SetParent(Host(), false);
        free.pop_back();
    }
    child->SetActive(true);
    child->SetLayout({.SizeDelta = Host().Layout().SizeDelta});
    child->SetLocalPosition({});
    return *child;
}
