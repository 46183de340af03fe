#pragma once
#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/Nameless.h"
#include "engine/scene/Node.h"

class Label;

// A node tree as a text: a window, a cell, a map, an effect. Each element is a node, each attribute says one thing of
// it. A style is a named set of attributes, and of children, that an element starts from (content/styles.xml).
//
//   <Pause fill="0">
//     <Root size="700 520" style="panel">
//       <Title at="0 200" style="title" text="UI_pause"/>
//       <ExitButton at="0 -180" style="button red" text="UI_quit"/>
//
// An element with the name of a child that its style brings changes that child. A name that can't be an element is
// written <Node name="Item (1)">. <Use template="UI/Common/Price" name="Price"/> puts another template in. What
// attributes there are: Attributes.cpp.
class Template {
public:
    // Never none: a text with faults gives what could be read, and each fault is logged with the template's path.
    static std::shared_ptr<const Template> Parse(std::string_view xml, std::string path);
    std::unique_ptr<Node> Make() const;  // not alive yet: Adopt it
    Node& MakeIn(Node& parent) const { return parent.Adopt(Make()); }
    const std::string& Path() const { return _path; }

    // What an attribute does, run after the node's children are there. The game adds its own (localised texts, red
    // dots) from the file of the feature; one of the same name replaces the engine's.
    using Attribute = std::function<void(Node& node, const std::string& value)>;
    static bool AddAttribute(const std::string& name, Attribute apply);
    // A component that templates can name: add="RedPoint".
    static bool AddComponent(const std::string& name, std::function<void(Node& node)> add);

    struct Element;

private:
    std::string _path;
    std::shared_ptr<const Element> _root;
};

// A template, or none: its file may be missing, or damaged. Making something of none throws, so that whoever wanted it
// goes without.
class TemplatePtr : public std::shared_ptr<const Template> {
public:
    TemplatePtr(std::nullptr_t = nullptr) {}
    TemplatePtr(std::shared_ptr<const Template> found) : shared_ptr(std::move(found)) {}
    const Template* operator->() const;
};

// The label that a node's text attributes speak of: its own, or that of its child "Text"; made when there is none.
Label& TextOf(Node& node);

// The numbers in an attribute, such as "20 -5.5"; what is missing is filled in.
std::vector<float> ReadNumbers(std::string_view text, size_t atLeast = 0, float missing = 0);
std::vector<std::string> ReadWords(std::string_view text);
Color NamedColor(std::string_view text);  // "#rrggbb", "#rrggbbaa", or a name that styles.xml gives a colour
