#pragma once
#include <string>

#include "engine/scene/Component.h"

namespace SevenDaysCarnival {

class UICarnivalMain;

// Puts the figure in the carnival's outfit there, posing for as long as it lives. Without such an outfit: nobody.
void ShowStageOutfit(Node& anchor);

// The host of the fairground, who wears its grand prize and says something now and then.
class SubUICharacterStage : public Component {
public:
    void Init(UICarnivalMain& window);
    void BeginTips();

private:
    void OnClickStageBtn();
    void Say(const std::string& textKey);
    Routine TipRound();
    Routine ShowSpecialTip();

    Ref<UICarnivalMain> _window;
    Ref<Node> _tip;
};

}  // namespace SevenDaysCarnival
