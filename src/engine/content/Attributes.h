#pragma once
#include "engine/content/Template.h"

struct NamedAttribute {
    std::string Name;
    Template::Attribute Apply;
};

// The attributes that the engine knows, in the order in which they are applied to a node.
std::vector<NamedAttribute> EngineAttributes();
void AddNamedComponent(Node& node, const std::string& name);
