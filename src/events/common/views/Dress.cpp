// dress="UIWinStreakAtlas coral" on the root of a template gives it the look of an event: an atlas, and a colour of the
// palette or three of its own (light, main, deep). What is tagged below takes its part:
//   light, main, deep   that colour      outline         a text, outlined in the deep one
//   emblem, scene       that sprite; without a scene the node goes, and with one whatever is tagged "noscene"
//   @icon_exp           the sprite of that name, if the atlas has it
#include "engine/content/Content.h"
#include "engine/content/Template.h"
#include "engine/ui/Graphic.h"

namespace {

struct EventDress {
    Color Light, Main, Deep;
    SpritePtr Emblem, Scene;
    std::string Atlas;
};

SpritePtr FindIfDrawn(const std::string& atlasName, const char* name) {
    auto atlas = Content::Instance().FindAtlas(atlasName);
    return atlas ? atlas->Find(name) : nullptr;
}

EventDress ReadDress(const std::string& text) {
    std::vector<std::string> words = ReadWords(text);
    if (words.size() == 2) words = {words[0], words[1] + "-light", words[1], words[1] + "-deep"};
    if (words.size() != 4) throw std::runtime_error("a dress is an atlas and one or three colours: " + text);
    return {NamedColor(words[1]),           NamedColor(words[2]),
            NamedColor(words[3]),           FindIfDrawn(words[0], "emblem"),
            FindIfDrawn(words[0], "scene"), words[0]};
}

void Dye(Node& node, Color color) {
    Graphic& graphic = *node.Get<Graphic>();
    color.A = graphic.Tint.A;
    graphic.Tint = color;
}

void OutlineIn(Label& label, Color color) {
    TextStyle style = label.Style();
    style.OutlineColor = color;
    label.SetStyle(style);
}

void DressPart(Node& node, const EventDress& dress) {
    if (node.Tag == "light") Dye(node, dress.Light);
    if (node.Tag == "main") Dye(node, dress.Main);
    if (node.Tag == "deep") Dye(node, dress.Deep);
    if (node.Tag == "outline") OutlineIn(*node.Get<Label>(), dress.Deep);
    if (node.Tag == "emblem" && dress.Emblem) node.Get<Image>()->SetSprite(dress.Emblem);
    if (node.Tag == "scene" && dress.Scene) node.Get<Image>()->SetSprite(dress.Scene);
    if (node.Tag == "scene") node.SetActive(bool(dress.Scene));
    if (node.Tag == "noscene") node.SetActive(!dress.Scene);
    if (!node.Tag.starts_with('@')) return;
    if (SpritePtr own = FindIfDrawn(dress.Atlas, node.Tag.c_str() + 1)) node.Get<Image>()->SetSprite(own);
}

const bool NAMELESS = Template::AddAttribute("dress", [](Node& root, const std::string& text) {
    root.Visit([dress = ReadDress(text)](Node& node) {
        DressPart(node, dress);
        return true;
    });
});

}  // namespace
