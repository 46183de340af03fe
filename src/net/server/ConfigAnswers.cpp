// Groups of players that the built-in server tries other tables on.
#include <algorithm>

#include "engine/content/Content.h"
#include "error_code.pb.h"
#include "net/server/LocalServer.h"
#include "remote_config.pb.h"

using namespace Ferrunkit::Network::API::Protocol;

namespace Ferrunkit::Network {

// The tables of a module as they come with the game, with the rows of one group alone.
static std::string ShippedText(const std::string& module, int group) {
    const Json shipped = Json::Parse(
        ::Content::Instance().Text("Configs/UserGroup/" + module.substr(std::string_view("config_").size()) + ".json"));
    Json text = Json::Object();
    for (auto& [name, rows] : shipped.Members()) {
        if (name == "rules") continue;
        Json& own = text.Set(name, Json::Array());
        for (const Json& row : rows) {
            if (row["UserGroup"].Int(group) == group) own.Add(row);
        }
    }
    return text.Write();
}

static const ServerAnswer<CGetSegmentationConfig, SGetSegmentationConfig> NAMELESS{[](auto& request, auto& reply) {
    uint64_t player = LocalServer::Instance().Memory("account")["playerId"].UInt64();
    const Json groups = LocalServer::Content("Groups");
    for (auto& module : request.config_key()) {
        auto asked = request.config_group_id().find(module);
        auto group = std::find_if(groups.begin(), groups.end(), [&](const Json& row) {
            bool isIn = asked == request.config_group_id().end() ? player % 100 < row["Percent"].UInt64()
                                                                 : row["Group"].UInt64() == asked->second;
            return row["Module"].Text() == module && isIn;
        });
        if (group == groups.end()) continue;
        int id = (*group)["Group"].Int();
        std::string text = (*group)["Text"].Text();
        ConfigVersionCode version;
        version.set_ios_version(uint32_t((*group)["Version"].Int()));
        version.set_android_version(version.ios_version());
        (*reply.mutable_version_code())[module] = version;
        (*reply.mutable_group_id_data())[module] = uint32_t(id);
        (*reply.mutable_config_data())[module] =
            text.empty() ? ShippedText(module, id) : ::Content::Instance().Text(text + ".json");
    }
    return SUCCESS;
}};

}  // namespace Ferrunkit::Network
