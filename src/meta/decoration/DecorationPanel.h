#pragma once
#include <string>

#include "engine/scene/Routine.h"
#include "ui/nodes/UIScenodeWrapper.h"

class RoomNode;
class UIDecorationMainController;

// A panel in which the style of a place is chosen. The decoration window takes no taps while one comes or goes.
class DecorationPanel : public UIScenodeWrapper {
public:
    enum class Event { SelectionConfirm, SelectionCancel, SelectionOverNoBubble, ShowBubbles, CloseSelectPanel };
    static constexpr float SelectPanelHideAniTime = 0.5f;

    DecorationPanel(Ref<Node> panel, UIDecorationMainController& window);

    virtual void SetData(RoomNode& node, bool isNodeBuy) = 0;
    virtual void SelectItem(const std::string& graphicId, bool change, bool onBuy) = 0;  // tries it on
    virtual void CancelItemSelection() = 0;                                              // back to the saved one
    void OnSelectionCancelClick();

    void Show(Action onEnd = nullptr);
    void Hide(Action onEnd = nullptr);  // of one that is going already, the latest onEnd is called
    void HideAtOnce();
    bool IsMoving() const { return IsActive() && (_appearing.Running() || _disappearing.Running()); }

    bool ShowGuide = false;  // at its next opening, arrows point at the styles

protected:
    virtual std::string Clip(bool isAppearing) const = 0;
    virtual Hold HoldWhileMoving() { return {}; }  // kept for as long as it comes or goes
    virtual float HideDelay() const { return 0; }
    void Raise(Event event);

    UIDecorationMainController& _decoCtrl;

private:
    Routine Appear(Action onEnd);
    Routine Disappear();

    RoutineHandle _appearing, _disappearing;
    Action _onHidden;
};
