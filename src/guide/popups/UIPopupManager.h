#pragma once
#include <map>

#include "engine/core/Singleton.h"
#include "guide/popups/PopupSubSystem.h"
#include "ui/window/UIWindow.h"

namespace UI::PopUps {

// Keeps requests for small popups, and shows one each time it is asked to: that with the lowest priority.
class UIPopupManager : public Singleton<UIPopupManager> {
public:
    struct PopupData {
        PopupSubSystem::PopupType type{};
        uint32_t level = 0;
        int priority = 0;
    };

    void Add(PopupData data);  // not while one of the same priority waits
    void TryPopup();           // in the next frame
    void RegisterOnPopingEnd(Action listener) { _onPopingEnd.Add(std::move(listener)); }
    void UnRegisterOnPopingEnd(const Action& listener) { _onPopingEnd.Remove(listener); }

private:
    Routine PopupNext();

    std::map<int, PopupData> _datas;
    bool _poping = false;
    Listeners<> _onPopingEnd;
};

// A window that answers such a request, and tells when it has closed.
class UIPopupBase : public UIWindowController {
public:
    void SetPopupInfo(const UIPopupManager::PopupData& data, Action onClose);
    void MarkAutoPopup(bool isAuto) { _auto = isAuto; }

protected:
    virtual void OnPopupInfo(const UIPopupManager::PopupData&) {}
    void OnCloseWindow(bool) override { _onClose(); }

    PopupSubSystem::PopupType _popupType{};
    bool _auto = false;

private:
    Action _onClose;
};

}  // namespace UI::PopUps
