#pragma once
#include <memory>
#include <vector>

// The trees by which simulated players act. A tree is evaluated from its root at each tick.
namespace Tamberlo::AI {

enum class BTNodeStates { SUCCESS, FAILED, RUNNING };

// A node of a tree. A leaf that acts derives from it, and says in Run what it does.
class BTNode {
public:
    virtual ~BTNode() = default;
    BTNodeStates Evaluate() { return _currentNodeStates = Run(); }
    BTNodeStates CurrentNodeStates() const { return _currentNodeStates; }  // of the last evaluation

protected:
    using enum BTNodeStates;
    virtual BTNodeStates Run() = 0;

private:
    BTNodeStates _currentNodeStates = BTNodeStates::SUCCESS;
};

using BTNodes = std::vector<std::unique_ptr<BTNode>>;

// A leaf that only tests something.
class BTCondition : public BTNode {
    virtual bool Holds() const = 0;
    BTNodeStates Run() final { return Holds() ? SUCCESS : FAILED; }
};

// Succeeds with the first child that does; else it fails.
class Selector : public BTNode {
public:
    explicit Selector(BTNodes nodes) : _nodes(std::move(nodes)) {}

private:
    BTNodeStates Run() override;
    BTNodes _nodes;
};

// Fails with the first child that does. One that is still running doesn't hold up those after it.
class Sequence : public BTNode {
public:
    explicit Sequence(BTNodes nodes) : _nodes(std::move(nodes)) {}

private:
    BTNodeStates Run() override;
    BTNodes _nodes;
};

// A simulated player.
class IAIBehavior {
public:
    virtual ~IAIBehavior() = default;
    virtual void UpdateBehavior() = 0;  // evaluates its tree once
};

// The usual tree: a selector over one sequence of these leaves, each made with the behaviour.
template <class... Leaves, class Behavior>
std::unique_ptr<BTNode> MakeTree(Behavior& behavior) {
    BTNodes leaves, branches;
    (leaves.push_back(std::make_unique<Leaves>(behavior)), ...);
    branches.push_back(std::make_unique<Sequence>(std::move(leaves)));
    return std::make_unique<Selector>(std::move(branches));
}

}  // namespace Tamberlo::AI
