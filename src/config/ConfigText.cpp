#include "config/ConfigText.h"

#include "assets/resources/ResourcesManager.h"

NullableText LoadText(std::string_view path) {
    using namespace Ferrunkit::Asset;
    auto text = ResourcesManager::Instance().LoadResource<TextAsset>(path, false);  // who reads a table keeps its rows
    return text ? NullableText(text->Text) : NullableText();
}
