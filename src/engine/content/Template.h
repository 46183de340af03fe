#pragma once
#include <functional>
#include <map>
#include <memory>
#include <string>
#include <string_view>

#include "engine/scene/Node.h"

// A node tree as a text: a window, a cell, a map, an effect. Each element is a node, each attribute says one thing of
// it; a style is a named set of attributes, and children, that an element takes over.
//
//   <Pause>
//     <Root size="700 520" style="panel">
//       <Title at="0 200" style="title" text="UI_pause"/>
//       <ExitButton at="0 -180" style="button red" text="UI_quit"/>
//
// A node whose name can't be an element is written <Node name="Item (1)">. <Use template="path"/> puts another template
// in.
class Template {
public:
    static std::shared_ptr<const Template> Parse(std::string_view xml, std::string path, std::string* error = nullptr);
    std::unique_ptr<Node> Make() const;  // not alive yet: Adopt it
    Node& MakeIn(Node& parent) const { return parent.Adopt(Make()); }
    const std::string& Path() const { return _path; }

    // What an attribute does. The game adds its own (localised texts, red dots) from the file of the feature.
    using Attribute = std::function<void(Node& node, const std::string& value)>;
    static void AddAttribute(const std::string& name, Attribute apply);
    // A component that templates name: add="RedPoint".
    static void AddComponent(const std::string& name, std::function<void(Node& node)> add);

    struct Element;

private:
    std::string _path;
    std::shared_ptr<const Element> _root;
};
