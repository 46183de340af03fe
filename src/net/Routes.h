#pragma once

#include <functional>
#include <string>
#include <unordered_map>
#include <vector>

// How a request travels to the game server.
struct APIEntry {
    std::string Uri = "/";
    std::string Method = "POST";   // told in a header: every request is posted
    std::string Scheme = "https";  // "ws" and "wss" take the push channel while it is connected
    int Timeout = 10;              // seconds
    bool Gzip = false;
    bool IgnoreAuth = false;  // may go out before the player is logged in
};

// The routes of some requests, by type name. A feature keeps its own in a constant of its file; with an empty set name
// they are always there, otherwise only in a configuration that asks for that set or for all.
struct RouteSet {
    using Rows = std::vector<std::pair<std::string, APIEntry>>;
    // onLoad runs once, with the first table that holds the set.
    RouteSet(std::string name, Rows rows, std::function<void()> onLoad = nullptr);
};

// The route table. The settings name the one set that it holds besides the general routes; an empty name stands for
// all.
class APIConfig {
public:
    explicit APIConfig(const std::string& setName);
    // Null for a request without a route.
    const APIEntry* Find(const std::string& request) const;
    // The request that comes to this path by this method, as a server sees it; "" when there is none.
    std::string RequestAt(const std::string& uri, const std::string& method) const;

private:
    std::unordered_map<std::string, APIEntry> _entries;
};
