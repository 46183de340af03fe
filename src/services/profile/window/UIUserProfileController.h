#pragma once
#include <array>

#include "meta/levelui/LevelDialog.h"
#include "services/profile/ProfileLook.h"

class ScrollList;

// The player's name, and the portraits and frames to try on. Nothing changes until the choice is confirmed.
class UIUserProfileController : public LevelDialog {
public:
    static constexpr const char* Path = "TarvikUI/PersonalInformation/PersonalInformationMain";
    enum OpenFrom { FromGuide, FromHome, FromSettings };

    static Ref<UIUserProfileController> Open(UIWindowType type, int openFrom);
    static Ref<UIUserProfileController> Get();

    Ref<Node> ChangeNameTrans() const { return FindObj("Root/ChangeName/ChangeNameBtn"); }
    void ClickOnChangeName();

private:
    struct Page {
        Ref<ScrollList> Grid;
        Ref<Node> Tab;  // lies over the lit tab while the other page is shown
        Ref<Image> Preview;
        std::vector<ProfileLook> Looks;  // as they are shown
        int Chosen = 0;
    };

    void PrivateAwake() override;
    void AddEventListener() override;
    void OnOpenWindow(const Args&) override;
    void OnCloseWindow(bool) override;

    Page& PageOf(LookKind kind) { return _pages[size_t(kind)]; }
    void MakePage(LookKind kind, const std::string& name);
    void ShowPage(LookKind shown);
    void ShowCell(const ProfileLook& look, Node& cell);
    void ShowChoice();
    void ShowName();
    void OnCell(const ProfileLook& look, Node& cell);
    void OnSave();

    std::array<Page, 2> _pages;
};

// Takes a new nickname, if it is short and decent.
class UIChangeNameController : public LevelDialog {
public:
    static constexpr const char* Path = "TarvikUI/PersonalInformation/PersonalInformationChangeName";
    static Ref<UIChangeNameController> Open(UIWindowType type);

private:
    void PrivateAwake() override;
    void OnOpenWindow(const Args&) override;
    void OnConfirm();
    void Refuse(const char* tip);

    Ref<InputField> _field;
};

// Tells that there is a profile now: its badge flies into home's menu.
class UIProfileUnlockController : public UIWindow {
public:
    static constexpr const char* Path = "TarvikUI/PersonalInformation/PersonalInformationUnlockAnim";
    static Ref<UIProfileUnlockController> Open(UIWindowType type);

private:
    void PrivateAwake() override { _badge = FindObj("Root/BgImage"); }
    void OnOpenWindow(const Args&) override { StartRoutine(Play()); }
    Routine Play();

    Ref<Node> _badge;
};
