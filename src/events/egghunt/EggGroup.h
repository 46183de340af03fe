#pragma once
#include <vector>

#include "engine/scene/Node.h"

namespace Easter2022 {

// The eggs of a round: four, or in a revive three. They are all alike, and are filled anew each time they open.
class EggGroup : public Component {
public:
    static constexpr int NoPick = -1;
    explicit EggGroup(Delegate<void(int egg)> onPick) : _onPick(std::move(onPick)) {}

    Routine Open(int picked);  // which then holds what the round was drawn to bring
    Routine Close();
    Routine Shuffle();
    void AskForPick();
    Routine Disappear();

    Ref<Node> PrizeAnchor() const { return AnchorAt(PrizePlace); }  // where the prize is shown
    Ref<Node> EmptyEgg() const { return EmptyPlace < _layout.size() ? Ref<Node>(EggAt(EmptyPlace)) : nullptr; }

private:
    static constexpr size_t PrizePlace = 0, EmptyPlace = 3;

    void OnCreate() override;
    void OnClickEgg(int egg);
    void Arrange(int picked);
    Node& EggAt(size_t place) const { return Host().Child(_layout[place]); }
    Ref<Node> AnchorAt(size_t place) const;
    void PlayShells(const char* filled, const char* empty, bool loop);
    void PlayRewards(const char* state);
    void ShowOnEach(const char* part, bool shown);

    Delegate<void(int)> _onPick;
    std::vector<int> _layout;  // eggs by their place: the prize, two that are only shown, the empty one
    bool _canClickEgg = false;
};

}  // namespace Easter2022
