#pragma once
#include "engine/core/Delegate.h"
#include "engine/scene/Node.h"

// A place in a list that has its child only while it stands inside a part of the world. All of them share the children.
// The game's long lists are a TableView or a ScrollList.
class UIReuseable : public Component {
public:
    void Init(Ref<Node> childTemplate, const Rect& availableRect, Delegate<void(Node&)> initChild);
    static void ClearPool();

private:
    void OnFixedStep() override;
    Node& TakeChild();

    Ref<Node> _template, _child;
    Rect _availableRect;
    Delegate<void(Node&)> _initChild;
    float _delay = 0.1f;
};
