#pragma once
#include <map>
#include <string>

#include "app/core/Manager.h"
#include "engine/core/Delegate.h"
#include "engine/draw/Texture.h"

struct HttpReply;

// The small pictures of the social network's users, by their ids. They are kept until the game ends. For lists of
// friends; those of the game show a WebPicture.
class FacebookPicMgr1 : public Manager<FacebookPicMgr1> {
public:
    static constexpr const char* TypeName = "FacebookPicMgr1";
    using Callback = Delegate<void(const std::string& userId, TexturePtr picture)>;

    // Nobody's id, "" or "0", gets none at once. After a download that fails the callback hears nothing.
    void GetFacebookPic(const std::string& userId, Callback callback = nullptr);

private:
    void OnDownloaded(const std::string& userId, const HttpReply& reply, const Callback& callback);

    std::map<std::string, TexturePtr> _pictures;
};
