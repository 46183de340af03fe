// Empty stand-ins until templates are there; this file goes with them.
#include "engine/content/Template.h"

std::shared_ptr<const Template> Template::Parse(std::string_view, std::string, std::string*) {
    return nullptr;
}
