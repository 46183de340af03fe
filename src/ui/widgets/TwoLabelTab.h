#pragma once
#include "engine/ui/Graphic.h"

// A tab of the style "two-label-tab": Text2 is its name while it is chosen, Text1 otherwise.
inline void ShowTab(Node& tab, bool isChosen) {
    tab.Get<Image>()->SetSprite(isChosen ? "TarvikCommonAtlas/common_tab_01" : "TarvikCommonAtlas/common_tab_02");
    tab.Find("Text1")->SetActive(!isChosen);
    tab.Find("Text2")->SetActive(isChosen);
}
