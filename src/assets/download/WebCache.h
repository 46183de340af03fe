#pragma once
#include <string>

#include "engine/data/Fields.h"

struct HttpReply;
struct HttpRequest;

namespace Ferrunkit {

// Files of web servers that stay on this machine. The server is asked each time, but need only say that its file is
// still the same.
class WebCache {
public:
    WebCache();

    // What nobody has asked for in so many days goes, then the oldest until the rest isn't larger than that.
    void Maintain(int days, int64_t bytes);

    void Ask(const std::string& key, HttpRequest& request) const;
    std::string Take(const std::string& key, const HttpReply& reply);  // the file as it is now

private:
    struct File {
        std::string Tag;  // the server's name for this state of the file
        int64_t Size = 0, UsedAt = 0;
        FIELDS(File, Tag, Size, UsedAt)
    };
    static std::string PathOf(const std::string& key) { return "web/" + key; }
    void Remove(const std::string& key);
    void WriteList() const;

    OrderedMap<std::string, File> _files;  // the one used last at the end
};

}  // namespace Ferrunkit
