/*
 * Downloads pictures into files and makes sprites of them. LoadImage first tries the file known
 * for the address and otherwise goes through DownloadImage, which writes the file and enters it in
 * the map that LoadLocally reads.
 */
#include "assets/unused/OnlineImgManager.h"

#include "app/core/DebugUtil.h"
#include "assets/download/CustomDownloadSubsystem.h"
#include "assets/download/NetworkFileIOManager.h"
#include "assets/objects/TextureFactories.h"
#include "engine/data/Files.h"
#include "engine/net/HttpClient.h"

SpritePtr OnlineImgManager::LoadLocally(const std::string& url) const {
    auto file = _onlineImgs.find(url);
    std::string bytes;
    // An entry whose file can't be read counts as unknown, so LoadImage downloads the picture
    // again.
    if (file == _onlineImgs.end() || Files::Read(Folder::Downloads, file->second, bytes) != FileResult::Done) {
        return nullptr;
    }
    return Framework::Texture2DFactory::CreateSprite(url, bytes);
}

void OnlineImgManager::LoadImage(const std::string& url, Delegate<void(SpritePtr)> onLoaded, bool forceRefresh) {
    // A known picture is handed over before LoadImage returns; callers must be ready for that.
    if (SpritePtr known = forceRefresh ? nullptr : LoadLocally(url)) return onLoaded(known);
    DownloadImage(url, [=, this](bool isThere) { onLoaded(isThere ? LoadLocally(url) : nullptr); });
}

void OnlineImgManager::DownloadImage(const std::string& url, Delegate<void(bool)> onDone) {
    CustomDownloadSubsystem::Instance().Download(url, [=, this](bool isThere, const HttpReply& reply) {
        std::string file = "room_img/" + Ferrunkit::NetworkFileIOManager::Url2Key(url);
        // A failed write counts as a failed download, and the map gets no entry for it.
        isThere = isThere && Files::Write(Folder::Downloads, file, reply.Body) == FileResult::Done;
        if (isThere) {
            _onlineImgs[url] = file;
            Ferrunkit::DebugUtil::Log("file saved, url = {0}, file = {1}", url, file);
        }
        onDone(isThere);
    });
}
