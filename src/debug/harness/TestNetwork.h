#pragma once
#include <string>

#include "app/core/Manager.h"

namespace Ferrunkit::Network::API::Protocol {
class CLogin;
}

// Sends single requests to the server by hand, past the account and the copy of the save.
class TestNetwork : public Manager<TestNetwork> {
public:
    static constexpr const char* TypeName = "TestNetwork";

    std::string refreshToken;  // of the last login

    void Login();
    void RefreshLogin();
    void GetProfile();
    static void UpdateProfile();
    static void StorageTest();
    static void FacebookTest();
    static void PlayerIdTest();

private:
    void OnCreate() override;
    void SendLogin(Ferrunkit::Network::API::Protocol::CLogin& login);
};
