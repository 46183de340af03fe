/*
 * Brings presses of the back key to whoever should answer them, and keeps a separate queue of
 * popups. CheckChain and BackEventManager each register with Device and take their callback off
 * again when they end. CheckChain asks the guards first and then goes to AskToQuit, while
 * BackEventManager offers the press to its handlers in order until one returns true. PopUIMgr
 * shares only FindGuard with them: a popup is added, marked by SetPop, and opened by a later Pop,
 * one for each call.
 */
#include "ui/common/BackKey.h"

#include <algorithm>

#include "app/core/BackKeyGuard.h"
#include "app/core/DebugUtil.h"
#include "app/platform/Device.h"
#include "engine/Engine.h"
#include "ui/common/CommonUtils.h"
#include "ui/notices/NoticeController.h"
#include "ui/texts/LocalizationManager.h"
#include "ui/window/UIManager.h"

using Ferrunkit::DebugUtil;
using Ferrunkit::Device;

// For popups only guards with StopsPopups count; for the back key each guard does. The first that
// holds is returned, or null when the way is free.
static const BackKeyGuard* FindGuard(bool forPopups) {
    for (const BackKeyGuard& guard : Registered<BackKeyGuard>::All()) {
        if ((guard.StopsPopups || !forPopups) && guard.Holds()) return &guard;
    }
    return nullptr;
}

void CheckChain::OnStart() { Device::Instance().AddBackButtonCallback({this, &CheckChain::BackButtonCallBack}); }

void CheckChain::OnDisable() {
    // The pair must equal the one given in OnStart, or the callback would stay registered.
    // HasInstance covers the case that Device has gone first.
    if (Device::HasInstance()) Device::Instance().RemoveBackButtonCallback({this, &CheckChain::BackButtonCallBack});
}

void CheckChain::BackButtonCallBack() {
    if (auto* guard = FindGuard(false)) return DebugUtil::Log("{0}", guard->Name);
    AskToQuit();
}

void AskToQuit() {
    if (UIManager::Instance().IsWindowOpen(NoticeController::Path)) return;  // another question comes first
    CommonUtils::OpenCommonConfirmWindow({.DescString = "UI_quit_game_tips_text",
                                          .OKCallback = &Engine::Quit,
                                          .OKButtonText = Localized("UI_button_yes"),
                                          .HasCancelButton = true,
                                          .CancelButtonText = Localized("UI_button_no")});
}

void BackEventManager::Init() { Device::Instance().AddBackButtonCallback({this, &BackEventManager::Back}); }

void BackEventManager::Release() {
    if (Device::HasInstance()) Device::Instance().RemoveBackButtonCallback({this, &BackEventManager::Back});
}

void BackEventManager::Subscribe(Delegate<bool()> handler, int priority, std::string name) {
    auto isSame = [&](const ActionItem& item) { return item.Handler == handler && item.Priority == priority; };
    if (!handler || std::ranges::any_of(_actionHandlers, isSame)) return;
    // upper_bound keeps the list sorted and puts a newcomer behind its equals: with priorities 1,
    // 5, 5 a new 5 goes last and a new 3 goes to the second place.
    auto after = std::ranges::upper_bound(_actionHandlers, priority, {}, &ActionItem::Priority);
    _actionHandlers.insert(after, {std::move(handler), priority, std::move(name)});
}

// Both handler and priority have to match, so the same handler stays subscribed under another
// priority. The name plays no part.
void BackEventManager::UnSubscribe(const Delegate<bool()>& handler, int priority) {
    std::erase_if(_actionHandlers, [&](auto& item) { return item.Handler == handler && item.Priority == priority; });
}

void BackEventManager::UnSubscribe(const std::string& name) {
    std::erase_if(_actionHandlers, [&](auto& item) { return item.Name == name; });
}

void BackEventManager::Back() {
    DebugUtil::Log("BackEvent:Start Back");
    // Runs over a copy, because a handler may subscribe or unsubscribe while it runs, which would
    // invalidate iterators into the list. One that is removed during a press can therefore still
    // get that press.
    for (auto& [handler, priority, name] : std::vector(_actionHandlers)) {
        bool isDone = false;
        Guarded("back key", [&] { isDone = handler(); });
        DebugUtil::Log("BackEvent:{0}:{1},priority:{2}", name, isDone, priority);
        if (isDone) return;
    }
}

bool BackEventManager::HandleBackAction() {
    if (ForbidenExit) {
        DebugUtil::Log("BackEvent:ForbidenExit");
        return false;
    }
    AskToQuit();
    return true;
}

void PopUIMgr::AddPop(Ref<IUIPop> popup) {
    if (!popup) return DebugUtil::LogWarning("Add a numm pop");
    _pops.push_back({popup});
}

void PopUIMgr::SetPop(Ref<IUIPop> popup) {
    // Only the first entry with this popup is marked; a popup that was never added is ignored.
    auto pop = std::ranges::find(_pops, popup, &UIPopData::Popup);
    if (pop != _pops.end()) pop->WillOpen = true;
}

int PopUIMgr::Count() const { return int(std::ranges::count(_pops, true, &UIPopData::WillOpen)); }

void PopUIMgr::Pop() {
    if (Count() == 0 || FindGuard(true)) return;
    if (std::erase_if(_pops, [](const UIPopData& pop) { return !pop.Popup; })) DebugUtil::LogWarning("清理一个垃圾");
    auto next = std::ranges::find(_pops, true, &UIPopData::WillOpen);
    // Count also includes marked entries whose popup is gone. Once those are erased, nothing may
    // be left to open.
    if (next == _pops.end()) return;
    // The mark goes before PopUI runs, so a nested Pop can't open the same popup again. The entry
    // itself stays, and SetPop can mark it anew.
    next->WillOpen = false;
    next->Popup->PopUI();
}
