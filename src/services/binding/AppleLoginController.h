#pragma once
#include "meta/levelui/LevelDialog.h"

// The two kinds of account, each with a button that logs in with it or binds it.
class AppleLoginController : public LevelDialog {
public:
    static constexpr const char* Path = "TarvikUI/AppleLogin/AppleLogin";

    static Ref<AppleLoginController> Open();  // one of the next two gives the buttons their work
    void InitFromLogin() { BindButtons(Purpose::Login); }
    void InitInGame() { BindButtons(Purpose::Bind); }
    void ResetUI();

private:
    enum class Purpose { Login, Bind };
    enum class Outcome { Bound, Failed, Canceled };
    struct Account;
    static const Account Social, Platform;

    void PrivateAwake() override;
    void OnOpenWindow(const Args&) override;
    void BindButtons(Purpose purpose);
    void SignIn(const Account& account);
    void OnLoginOver(const Account& account, Outcome outcome);
    void OnBindOver(const Account& account, Outcome outcome);
    void Close();

    Purpose _purpose = Purpose::Bind;
};
