#pragma once
#include <string>

#include "app/core/Manager.h"

// Where a link into the game leads, such as hotel://open?route=shop. A feature adds its own from its own file:
//   static const Registered<LinkRoute> NAMELESS{{"shop", &OpenShop}};
struct LinkRoute {
    std::string Name;
    void (*Open)();
};

// Follows the latest link as soon as home is free: it may have come before the game was loaded, or in a level. Only
// newcomers are welcomed and guided first.
class LinkRoutes : public Manager<LinkRoutes> {
public:
    static constexpr const char* TypeName = "LinkRoutes";

    static bool IsLinkIntoGame(const std::string& address);
    static void Open(const std::string& address);  // as if it came from outside
    void Follow(const std::string& route);         // one that nobody knows leads nowhere

private:
    void OnFrame() override;
    const LinkRoute* _next = nullptr;
};
