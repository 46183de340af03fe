#include "guide/popups/UIPopupManager.h"

#include "app/core/DebugUtil.h"
#include "app/timers/CoroutineManager.h"
#include "guide/popups/RateUsModel.h"

namespace UI::PopUps {

using Ferrunkit::DebugUtil;

void UIPopupManager::Add(PopupData data) {
    DebugUtil::Log("UIPopupManager.Enqueue, data( type:{0}, level:{1})", int(data.type), data.level);
    _datas.emplace(data.priority, data);
}

void UIPopupManager::TryPopup() {
    if (_poping || _datas.empty()) return;
    _poping = true;
    Framework::CoroutineManager::Instance().StartCoroutine(PopupNext());
}

// Only the question for a rating has something to show.
Routine UIPopupManager::PopupNext() {
    co_await NextFrame();
    PopupData next = _datas.extract(_datas.begin()).mapped();
    _poping = false;
    DebugUtil::Log("UIPopupManager.PopupNext, and poping become {0}", _poping);
    if (next.type == PopupSubSystem::PopupType::RateUs) RateUsModel::Instance().PopUpRateUs();
    _onPopingEnd();
}

void UIPopupBase::SetPopupInfo(const UIPopupManager::PopupData& data, Action onClose) {
    DebugUtil::Log("{0}.SetPopupInfo, data = {1}", WindowName, int(data.type));
    _onClose = std::move(onClose);
    _popupType = data.type;
    OnPopupInfo(data);
}

namespace {

// Asks for a like. No page is tied to its button.
class UILikeUsController : public UIPopupBase {
    void PrivateAwake() override {
        BindClick("BaseBoard/CloseButton", {this, [this](Node&) { CloseWindowWithinUIMgr(true); }});
        BindClick("btn_likeus/GreenImage");
    }
};
WINDOW_CLASS(UILikeUsController)

}  // namespace

}  // namespace UI::PopUps
