/*
 * Keeps downloaded files on disk, with a list of their tags, sizes and times of use that is itself
 * a file. Ask sends the stored tag along with a request, and Take stores the reply or, after a
 * 304, reads the stored file. Take also moves the key to the end of the list, which is why
 * Maintain can delete from the front.
 */
#include "assets/download/WebCache.h"

#include "engine/data/Files.h"
#include "engine/net/HttpClient.h"
#include "engine/scene/Clock.h"

namespace Ferrunkit {

static constexpr const char* ListPath = "web/list.json";

WebCache::WebCache() {
    std::string text;
    if (Files::Read(Folder::Downloads, ListPath, text) == FileResult::Done && !ReadFields(text, _files)) _files.clear();
}

void WebCache::WriteList() const { Files::Write(Folder::Downloads, ListPath, WriteFields(_files)); }

void WebCache::Remove(const std::string& key) {
    if (_files.Remove(key)) Files::Remove(Folder::Downloads, PathOf(key));
}

void WebCache::Maintain(int days, int64_t bytes) {
    int64_t oldest = Clock::Instance().UtcSeconds() - int64_t(days) * 24 * 60 * 60, size = 0;
    for (auto& [key, file] : _files) size += file.Size;
    const size_t before = _files.size();
    while (!_files.empty()) {
        // Copies, because Remove erases the entry while its key is still in use.
        auto [key, file] = *_files.begin();
        if (file.UsedAt >= oldest && size <= bytes) break;
        size -= file.Size;
        Remove(key);
    }
    if (_files.size() < before) WriteList();
}

void WebCache::Ask(const std::string& key, HttpRequest& request) const {
    const File* file = _files.Find(key);
    // Without the file on disk the tag is held back, since a 304 would leave nothing to read.
    if (file && Files::Has(Folder::Downloads, PathOf(key))) request.Headers.emplace_back("If-None-Match", file->Tag);
}

std::string WebCache::Take(const std::string& key, const HttpReply& reply) {
    std::string bytes = reply.Body;
    File file{reply.Header("etag"), int64_t(bytes.size()), Clock::Instance().UtcSeconds()};
    if (reply.Status == 304) {
        Files::Read(Folder::Downloads, PathOf(key), bytes);
        file.Tag = _files.Get(key).Tag;
        file.Size = int64_t(bytes.size());
    } else if (file.Tag.empty() || Files::Write(Folder::Downloads, PathOf(key), bytes) != FileResult::Done) {
        // Without a tag the server can't be asked about the file later, so no entry is kept.
        Remove(key);
        return bytes;
    }
    _files.Remove(key);
    _files.Set(key, file);
    WriteList();
    return bytes;
}

}  // namespace Ferrunkit
