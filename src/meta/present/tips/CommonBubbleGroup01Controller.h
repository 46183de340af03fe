#pragma once
#include "engine/ui/Graphic.h"

// A bubble with a title and rewards on a node of a window. The window keeps it, and shows it for a moment when asked.
class CommonBubbleGroup01Controller : public Component {
public:
    static Ref<CommonBubbleGroup01Controller> MakeTip(const std::string& title, const std::vector<int>& ids,
                                                      const std::vector<int>& numbers, Node& parent);
    void Show();

private:
    void Init(const std::string& title, const std::vector<int>& ids, const std::vector<int>& numbers);
    RoutineHandle _delayHide;
};
