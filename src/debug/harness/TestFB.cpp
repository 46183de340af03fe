/*
 * Gets a picture in two steps: the social network is asked for its address, then the bytes at that
 * address are downloaded and made into a texture. ImageUrl carries the address from one step to
 * the next and on to OnDestroy, which uses it to withdraw the listener.
 */
#include "debug/harness/TestFB.h"

#include "app/core/DebugUtil.h"
#include "assets/download/NetworkFileIOManager.h"
#include "engine/data/Json.h"
#include "engine/scene/Clock.h"

using Ferrunkit::NetworkFileIOManager;

void TestFB::GetProfilePicture(const std::string& userId) {
    const auto& network = Ferrunkit::Account::SignInServices::Instance().Social;
    if (!network) return Ferrunkit::DebugUtil::Log("Failed to initialise the social network's SDK");
    network->Get("/" + userId + "/picture?width=128&height=128&redirect=false", {this, &TestFB::OnAnswer});
}

void TestFB::OnAnswer(const Ferrunkit::Account::SocialNetwork::Answer& answer) {
    if (!answer.Error.empty()) return Ferrunkit::DebugUtil::LogError("error !!!!!!!{0}", answer.Error);
    ImageUrl = Json::Parse(answer.Text)["data"]["url"].Text();
    NetworkFileIOManager::Instance().GetFileBytesWithUrl(ImageUrl, {this, &TestFB::OnDownloaded});
}

void TestFB::OnDownloaded(bool isThere, const std::string& bytes, int) {
    // No download, or no texture from it, leaves the earlier picture in place.
    if (TexturePtr picture = isThere ? Texture::FromFile(bytes) : nullptr) profilePic = picture;
}

void TestFB::OnPause(bool isHidden) { Clock::Instance().SetScale(isHidden ? 0 : 1); }

void TestFB::OnDestroy() {
    if (NetworkFileIOManager::HasInstance())
        NetworkFileIOManager::Instance().RemoveGetFileBytesResponse(ImageUrl, this);
}
