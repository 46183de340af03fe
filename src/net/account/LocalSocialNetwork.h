#pragma once
#include <optional>

#include "net/account/SignIn.h"

namespace Ferrunkit::Account {

// A social network of one player, with the friends that the game's content gives: for a machine without a real one.
class LocalSocialNetwork : public SocialNetwork {
public:
    void Login(const std::vector<int>& permissions) override;
    void Reauthorise(const std::vector<int>& permissions) override { Login(permissions); }
    void Logout() override;
    const UserInfo* User() const override { return _user ? &*_user : nullptr; }

    bool IsTokenActive() const override { return true; }
    bool IsDataAccessExpired() const override { return false; }
    void ReauthoriseDataAccess(Delegate<void(bool)> done) override { done(true); }
    void Get(const std::string& path, OnAnswer done) override;
    void Post(const std::string& path, const Form& form, OnAnswer done) override;
    void OpenRequestDialog(const std::string& message) override;
    void OpenShareDialog(const std::string& link, const std::string& title, const std::string& description,
                         const std::string& picture) override;

private:
    std::optional<UserInfo> _user;
};

}  // namespace Ferrunkit::Account
