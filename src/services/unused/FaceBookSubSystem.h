#pragma once
#include <string>
#include <vector>

#include "app/core/SubSystem.h"
#include "engine/core/Delegate.h"

// Binds the account of the social network and unbinds it, with all that the player sees meanwhile. It isn't among the
// subsystems that the game starts with.
class FaceBookSubSystem : public Framework::GlobalSystem<FaceBookSubSystem> {
public:
    static constexpr const char* TypeName = "FaceBookSubSystem";
    static constexpr const char *PositionPopUp = "pop", *PositionLogin = "login", *PositionSetting = "settings";
    using Listener = Delegate<void(bool success)>;

    void Login(std::string position);                                  // a failure offers another try
    void Logout();                                                     // asks first
    bool BindingMark() { return std::exchange(_bindingMark, false); }  // a binding has begun since the last look

    void RegisterLogin(Listener listener) { _onLogin.push_back(std::move(listener)); }
    void UnRegisterLogin(const Listener& listener) { std::erase(_onLogin, listener); }
    void RegisterLogout(Listener listener) { _onLogout.push_back(std::move(listener)); }
    void UnRegisterLogout(const Listener& listener) { std::erase(_onLogout, listener); }

private:
    void OnLogin(bool success);
    void Unbind();
    void OnLogout(bool success);

    std::string _position;
    std::vector<Listener> _onLogin, _onLogout;
    bool _bindingMark = false;
};
