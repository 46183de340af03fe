/*
 * Turns a template's XML into a tree of elements once, and builds nodes from that tree as often as
 * asked. Parse has Reader::Fill lay styles, own attributes and children over each other, so the
 * finished tree needs neither the XML nor the styles. Make then walks the tree from the root, puts
 * in other templates by path, adopts the children and runs the attributes on each node. Attributes
 * and components sit in two shared tables: an attribute must be registered before a template that
 * names it is parsed, a component before it is added to a node.
 */
#include "engine/content/Template.h"

#include <algorithm>
#include <map>
#include <pugixml.hpp>

#include "engine/content/Attributes.h"
#include "engine/content/Content.h"
#include "engine/core/Log.h"
#include "engine/data/Text.h"

// What is left of one XML element once its styles are worked in. HasRect goes to Node::Make and is
// copied to children that the text adds.
struct Template::Element {
    std::string Name;
    bool HasRect = true;
    std::map<size_t, std::string> Attributes;  // by their place in the list of all, which is the order they run in
    std::vector<std::shared_ptr<Element>> Children;
    std::string Uses;  // the path of a template that stands here
};

namespace {
// The named styles and colours, read once from the content.
struct Styles : Singleton<Styles> {
    pugi::xml_document Document;
    std::map<std::string, pugi::xml_document> Files;  // styles that are templates of their own, by path
    std::map<std::string, std::string, std::less<>> Colors;

    Styles() {
        std::string text = Content::Instance().Text("styles.xml");
        auto result = Document.load_buffer(text.data(), text.size());
        if (!text.empty() && !result) Log::Error(std::string("styles.xml: ") + result.description());
        for (auto color : Document.first_child().child("colors").attributes()) Colors[color.name()] = color.value();
    }
    // A name with a slash is the path of a style in its own file, loaded when first asked for;
    // other names are looked up under the root of styles.xml. A null node means there is no such
    // style.
    pugi::xml_node Find(const std::string& name) {
        if (name.find('/') == name.npos) return Document.first_child().child(name.c_str());
        // The map never moves its documents, so a node handed out earlier stays valid while Fill,
        // still walking it, has further styles loaded.
        pugi::xml_document& file = Files[name];
        if (!file.document_element()) file.load_string(Content::Instance().Text(name + ".xml").c_str());
        return file.document_element();
    }
};

// Built at the first call, so other files can register while statics are still being set up.
// Parsed templates keep places in this list: entries may be appended or replaced, but not removed
// or reordered.
std::vector<NamedAttribute>& Attributes() {
    static std::vector<NamedAttribute> attributes = EngineAttributes();
    return attributes;
}

// Gives the size of the list when the name is unknown, so test the result before indexing with it.
size_t FindAttribute(std::string_view name) {
    return size_t(std::ranges::find(Attributes(), name, &NamedAttribute::Name) - Attributes().begin());
}

std::map<std::string, std::function<void(Node&)>, std::less<>>& Components() {
    static std::map<std::string, std::function<void(Node&)>, std::less<>> components;
    return components;
}

// Turns the text's elements into ours, with everything that their styles bring.
class Reader {
public:
    explicit Reader(const std::string& path) : _path(path) {}

    // Later writes win: styles first, in the order they are named, then the element's own
    // attributes. With the styles "button red", a value in red replaces the one from button, and
    // the element's own replaces both. Styles can name further styles, as they pass through this
    // same method.
    void Fill(Template::Element& element, pugi::xml_node source) {
        for (auto& style : ReadWords(source.attribute("style").value())) {
            pugi::xml_node found = Styles::Instance().Find(style);
            if (found) {
                Fill(element, found);
            } else {
                Fault("no style is called " + style, element);
            }
        }
        for (auto attribute : source.attributes()) {
            std::string name = attribute.name();
            if (name == "style" || name == "name") continue;
            if (name == "world") {
                // Must be settled before the children below are read, since new ones copy it. A
                // value other than "no" takes the rect away.
                element.HasRect = std::string_view(attribute.value()) == "no";
            } else if (name == "template") {
                element.Uses = attribute.value();
            } else if (size_t place = FindAttribute(name); place < Attributes().size()) {
                element.Attributes[place] = attribute.value();
            } else {
                Fault("no attribute is called " + name, element);
            }
        }
        // Fixed before the loop, so children added by this text are never matched. If the styles
        // brought Icon and Text and the element holds two Text children, the first changes the
        // brought one and the second is appended as a third child.
        size_t brought = element.Children.size();  // by styles: these may be changed, each once
        std::vector<bool> changed(brought);
        for (auto child : source.children()) {
            if (child.type() != pugi::node_element) continue;
            std::string name = child.attribute("name") ? child.attribute("name").value() : child.name();
            Template::Element* target = nullptr;
            for (size_t i = 0; i < brought && !target; ++i) {
                if (changed[i] || element.Children[i]->Name != name) continue;
                target = element.Children[i].get();
                changed[i] = true;
            }
            if (!target) {
                element.Children.push_back(std::make_shared<Template::Element>());
                target = element.Children.back().get();
                target->Name = name;
                target->HasRect = element.HasRect;
            }
            Fill(*target, child);
        }
    }

private:
    void Fault(const std::string& what, const Template::Element& element) {
        Log::Error(_path + ": " + what + " (at " + element.Name + ")");
    }
    const std::string& _path;
};

std::unique_ptr<Node> Make(const Template::Element& element, const std::string& path) {
    std::unique_ptr<Node> node;
    // The other template is built whole; this element's children are then added to its root and
    // this element's attributes run after the root's own.
    if (auto used = element.Uses.empty() ? nullptr : Content::Instance().FindTemplate(element.Uses)) {
        node = used->Make();
        node->Name = element.Name == "Use" ? node->Name : element.Name;
    } else {
        // The fault costs only the inserted template: a plain node takes its place, so the rest of
        // the tree is still built.
        if (!element.Uses.empty()) Log::Error(path + ": no template is called " + element.Uses);
        node = Node::Make(element.Name, element.HasRect);
    }
    for (auto& child : element.Children) node->Adopt(Make(*child, path));
    // The order is that of the places, whatever the order in the text. One attribute that throws a
    // standard exception is logged and the next ones still run.
    for (auto& [place, value] : element.Attributes) {
        Guarded(path.c_str(), [&] { Attributes()[place].Apply(*node, value); });
    }
    return node;
}
}  // namespace

// Hides the arrow of shared_ptr, which would not check for null.
const Template* TemplatePtr::operator->() const {
    if (!*this) throw std::runtime_error("its template is missing");
    return get();
}

std::shared_ptr<const Template> Template::Parse(std::string_view xml, std::string path) {
    auto parsed = std::make_shared<Template>();
    parsed->_path = std::move(path);
    auto root = std::make_shared<Element>();
    pugi::xml_document document;
    auto result = document.load_buffer(xml.data(), xml.size());
    if (!result) {
        Log::Error(parsed->_path + ": " + result.description() + " at character " + std::to_string(result.offset));
    }
    // This is a null node when nothing could be read. Reading from it gives empty values, so the
    // result is then a root without name, attributes or children.
    pugi::xml_node source = document.document_element();
    root->Name = source.attribute("name") ? source.attribute("name").value() : source.name();
    Reader(parsed->_path).Fill(*root, source);
    parsed->_root = root;
    return parsed;
}

std::unique_ptr<Node> Template::Make() const { return ::Make(*_root, _path); }

// A known name keeps its place, so templates parsed earlier run the new function too; a new name
// goes to the end and runs after those before it.
bool Template::AddAttribute(const std::string& name, Attribute apply) {
    size_t place = FindAttribute(name);
    if (place == Attributes().size()) Attributes().push_back({name, nullptr});
    Attributes()[place].Apply = std::move(apply);
    return true;
}

// A second component of the same name replaces the first.
bool Template::AddComponent(const std::string& name, std::function<void(Node&)> add) {
    Components()[name] = std::move(add);
    return true;
}

// An unknown name is logged and leaves the node as it was.
void AddNamedComponent(Node& node, const std::string& name) {
    auto component = Components().find(name);
    if (component == Components().end()) return Log::Error("no component is called " + name);
    component->second(node);
}

// --- Reading values -------------------------------------------------------------------------------------------------

std::vector<std::string> ReadWords(std::string_view text) {
    // A run of separators counts as one gap, so "20, -5" gives two words and no empty one.
    std::vector<std::string> words;
    while (true) {
        size_t from = text.find_first_not_of(" ,\n\t");
        if (from == text.npos) return words;
        size_t end = std::min(text.find_first_of(" ,\n\t", from), text.size());
        words.emplace_back(text.substr(from, end - from));
        text.remove_prefix(end);
    }
}

// A word that is no number counts as 0, not as missing: "5" with atLeast 2 and missing 1 gives 5
// and 1, while "5 x" gives 5 and 0. Longer lists are not cut.
std::vector<float> ReadNumbers(std::string_view text, size_t atLeast, float missing) {
    std::vector<float> numbers;
    for (std::string_view word : ReadWords(text)) numbers.push_back(TakeNumber<float>(word).value_or(0));
    if (numbers.size() < atLeast) numbers.resize(atLeast, missing);
    return numbers;
}

// The text is tried as a colour value before it is tried as a name. A named colour may point to
// another name, hence the call to itself. An unknown name is logged and gives opaque white.
Color NamedColor(std::string_view text) {
    if (auto color = ToColor(text)) return *color;
    auto named = Styles::Instance().Colors.find(text);
    if (named != Styles::Instance().Colors.end()) return NamedColor(named->second);
    Log::Error("no colour is called " + std::string(text));
    return {};
}
