#include "Drawings.h"

#include <pugixml.hpp>
#include <sstream>
#include <stdexcept>

#include "Picture.h"

namespace fs = std::filesystem;

static pugi::xml_node Load(pugi::xml_document& document, const fs::path& file) {
    std::string text = ReadWhole(file);
    if (!document.load_buffer(text.data(), text.size()) || !document.child("svg").attribute("width")) {
        throw std::runtime_error(file.string() + ": no drawing with a width and a height");
    }
    return document.child("svg");
}

// What a drawing names is known in it alone: in another drawing its names begin with this.
static void Rename(pugi::xml_node node, const std::string& prefix) {
    for (auto attribute : node.attributes()) {
        std::string value = attribute.value();
        size_t link = value.find("url(#");
        if (link != value.npos) {
            attribute.set_value(value.insert(link + 5, prefix).c_str());
        } else if (std::string_view(attribute.name()).ends_with("href") && value.starts_with('#')) {
            attribute.set_value(value.insert(1, prefix).c_str());
        } else if (std::string_view(attribute.name()) == "id") {
            attribute.set_value((prefix + value).c_str());
        }
    }
    for (auto child : node.children()) Rename(child, prefix);
}

static void TakeIn(pugi::xml_node node, const fs::path& folder, int& taken) {
    for (auto child : node.children()) {
        std::string from = child.attribute("href").value();
        if (std::string_view(child.name()) != "image" || !from.ends_with(".svg")) {
            TakeIn(child, folder, taken);
            continue;
        }
        pugi::xml_document document;
        pugi::xml_node other = Load(document, folder / from);
        Rename(other, "n" + std::to_string(++taken));
        TakeIn(other, (folder / from).parent_path(), taken);
        std::string width = other.attribute("width").value(), height = other.attribute("height").value();
        std::string view = other.attribute("viewBox").as_string(("0 0 " + width + ' ' + height).c_str());
        child.set_name("svg");
        child.remove_attribute("href");
        child.append_attribute("viewBox") = view.c_str();
        for (auto part : other.children()) child.append_copy(part);
    }
}

std::string ReadDrawing(const fs::path& file) {
    std::string text = ReadWhole(file);
    if (text.find("<image") == text.npos) return text;
    pugi::xml_document document;
    int taken = 0;
    TakeIn(Load(document, file), file.parent_path(), taken);
    std::ostringstream out;
    document.save(out, "", pugi::format_raw);
    return out.str();
}
