/*
 * Sends the picture as one request under a waiting window, which either answer closes before the
 * caller hears of it.
 */
#include "services/share/PictureUpload.h"

#include "app/core/DebugUtil.h"
#include "helpers.pb.h"
#include "net/APIManager.h"
#include "ui/window/WaitingManager.h"

void UploadPicture(const char* sender, const std::string& jpeg, Delegate<void(const std::string& url)> onUploaded,
                   Action onFailed) {
    using namespace Ferrunkit::Network::API;
    constexpr float longestWait = 30;  // seconds
    Protocol::CUploadFile request;
    request.mutable_file()->set_file_type("jpg");
    request.mutable_file()->set_file_data(jpeg);
    // Only the pointer is kept until the reply, so sender has to live that long, as a literal
    // does.
    auto onReply = [sender, onUploaded](const Protocol::SUploadFile& reply) {
        Ferrunkit::DebugUtil::LogTagged("On Send Back", sender);
        WaitingManager::CloseWindow();
        onUploaded(reply.file_rul());
    };
    auto onError = [onFailed](auto, const std::string& text, auto*) {
        WaitingManager::CloseWindow();
        Ferrunkit::DebugUtil::Log("分享失败！{0}", text);
        onFailed();
    };
    // Opened before the request goes, so that even an immediate answer finds a window to close.
    WaitingManager::OpenWindow(longestWait);
    APIManager::Instance().Send<Protocol::CUploadFile, Protocol::SUploadFile>(request, onReply, onError);
}
