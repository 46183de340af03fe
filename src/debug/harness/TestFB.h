#pragma once
#include <string>

#include "app/core/Manager.h"
#include "engine/draw/Texture.h"
#include "net/account/SignIn.h"

// Fetches the picture of a user of the social network.
class TestFB : public Manager<TestFB> {
public:
    static constexpr const char* TypeName = "TestFB";

    std::string ImageUrl;
    TexturePtr profilePic;  // the last one that has come

    void GetProfilePicture(const std::string& userId);

private:
    void OnPause(bool isHidden) override;
    void OnDestroy() override;
    void OnAnswer(const Ferrunkit::Account::SocialNetwork::Answer& answer);
    void OnDownloaded(bool isThere, const std::string& bytes, int status);
};
