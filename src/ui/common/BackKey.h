#pragma once
#include <functional>
#include <string>
#include <vector>

#include "app/core/Manager.h"
#include "app/core/SubSystem.h"
#include "engine/core/Delegate.h"

// Lets the back key ask whether to quit, when nothing holds the player.
class CheckChain : public Component {
public:
    void BackButtonCallBack();

private:
    void OnStart() override;
    void OnDisable() override;
};
void AskToQuit();

// Handlers of the back key: the one with the lowest priority comes first, until one says that it has dealt with it.
class BackEventManager : public Framework::GlobalSystem<BackEventManager> {
public:
    static constexpr const char* TypeName = "BackEventManager";
    void Init() override;
    void Release() override;

    void Subscribe(Delegate<bool()> handler, int priority, std::string name);  // a second one that equals it is ignored
    void UnSubscribe(const Delegate<bool()>& handler, int priority);
    void UnSubscribe(const std::string& name);
    void Back();
    bool HandleBackAction();  // a last handler: asks whether to quit
    bool ForbidenExit = false;

private:
    struct ActionItem {
        Delegate<bool()> Handler;
        int Priority;
        std::string Name;
    };
    std::vector<ActionItem> _actionHandlers;
};

// Popups that wait until the player is free to see them.
class PopUIMgr : public Manager<PopUIMgr> {
public:
    static constexpr const char* TypeName = "PopUIMgr";
    struct IUIPop : Object {
        virtual void PopUI() = 0;
    };

    void AddPop(Ref<IUIPop> popup);
    void SetPop(Ref<IUIPop> popup);  // it may come now
    int Count() const;               // of those that may come
    void Pop();
    void Clear() { _pops.clear(); }

private:
    struct UIPopData {
        Ref<IUIPop> Popup;
        bool WillOpen = false;
    };
    std::vector<UIPopData> _pops;
};
