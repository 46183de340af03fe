#pragma once
#include "engine/data/Format.h"
#include "engine/scene/Node.h"

namespace Tamberlo::UI::Journal {

// A row of five stars, of which the first few are lit.
class JournalStarObj {
public:
    explicit JournalStarObj(Ref<Node> starRoot) : _root(starRoot) {}

    void ShowStar(int count) const {
        for (int i = 0; i < MaxStar; ++i) _root->Find(Format("Star{0}/StarFG", i))->SetActive(i < count);
    }

private:
    static constexpr int MaxStar = 5;
    Ref<Node> _root;
};

}  // namespace Tamberlo::UI::Journal
