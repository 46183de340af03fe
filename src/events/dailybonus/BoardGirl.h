#pragma once
#include "engine/data/List.h"
#include "engine/scene/Component.h"

class OssaController;

namespace DailyBonus {

class ISignBonusSubModule;

// The figure beside the calendar. It wears the next outfit that signing in will bring; when there is none, the
// receptionist stands there and tells of the next box.
class BoardGirl : public Component {
public:
    static const ISignBonusSubModule* FindBoard();  // one that still has something for it to wear

    bool Refresh();  // true when it wears an outfit
    void ShowNormalTip();
    void HideTip();

private:
    void ShowStage(bool hasOutfit);
    void TellOfOutfit(int day, int remaining);
    void Say(const std::string& text);
    void Stand(Ref<OssaController> figure, const List<std::string>& animations);

    int _outfit = 0, _figureTask = 0;
};

}  // namespace DailyBonus
