// What the built-in server knows of its player beyond account and save.
#include "account.pb.h"
#include "error_code.pb.h"
#include "net/server/LocalServer.h"
#include "personas_api.pb.h"

using namespace Ferrunkit::Network::API::Protocol;

namespace Ferrunkit::Network {

// It hands out a reference, so a handler that assigns to it or calls Set changes the remembered
// part itself.
static Json& Player() { return LocalServer::Instance().Memory("player"); }

static const ServerAnswer<CGetPersonas, SGetPersonas> NAMELESS{[](auto&, auto& reply) {
    Messages::FromJson(Player().Write(), *reply.mutable_personas());
    // Set after the kept JSON is read in, so it wins over whatever date was stored there. It is 0
    // when there was no earlier visit.
    reply.mutable_personas()->set_last_login_date(LocalServer::Instance().VisitBefore());
    return SUCCESS;
}};
static const ServerAnswer<CUpdatePersonas, SUpdatePersonas> NAMELESS{[](auto& request, auto& reply) {
    Messages::FromJson(Player().Write(), *reply.mutable_personas());
    // The merge keeps what the request leaves unset, and it appends to repeated fields instead of
    // replacing them. The merged whole is then stored and sent back.
    reply.mutable_personas()->MergeFrom(request.personas());
    Player() = Json::Parse(Messages::ToJson(reply.personas()));
    return SUCCESS;
}};

// Whoever is in a group stays there.
static const ServerAnswer<CGetTestGroups, SGetTestGroups> NAMELESS{[](auto& request, auto& reply) {
    LocalServer::Instance().Memory("account").Set("group", request.group_id());
    reply.add_group_ids(request.group_id());
    return SUCCESS;
}};

}  // namespace Ferrunkit::Network
