/*
 * Opens the window that asks for notifications and wires its two buttons; confirming leads to the
 * system's settings, and both buttons end in OnCloseClick.
 */
#include "services/notifications/NotifyGuideUICongtroller.h"

#include "app/platform/PlatformBridge.h"
#include "ui/window/UIManager.h"

WINDOW_CLASS_AT(NotifyGuideUICongtroller, NotifyGuideUICongtroller::Path)

Ref<NotifyGuideUICongtroller> NotifyGuideUICongtroller::Open(UIWindowType type) {
    return UIManager::Instance().OpenWindow<NotifyGuideUICongtroller>(Path, type);
}

void NotifyGuideUICongtroller::PrivateAwake() {
    OnClick("Root/BGGroup/CloseButton", {this, &NotifyGuideUICongtroller::OnCloseClick});
    OnClick("Root/ConfirmBtn", {this, &NotifyGuideUICongtroller::OnConfirmClick});
}

// Whether the player really allowed anything isn't known here; the next IsNotifyGuideDue asks the
// platform again.
void NotifyGuideUICongtroller::OnConfirmClick() {
    Ferrunkit::PlatformBridge::Instance().OpenNotificationSettings();
    OnCloseClick();
}

void NotifyGuideUICongtroller::OnCloseClick() {
    PlayCancelSound();
    Dismiss();
}
