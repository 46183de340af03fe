// Writes a first layout for a window from the names of its nodes, to be moved into place by hand:
//   ./play --layout "Pause Root/Title Root/CloseButton Root/ButtonGroup/ExitButton" > content/UI/HotelUI/Pause.xml
#include <cstdio>
#include <cstdlib>
#include <memory>

#include "app/core/CommandLine.h"
#include "engine/content/Template.h"
#include "engine/data/Format.h"

namespace {
struct Part {
    std::string Name;
    std::vector<std::unique_ptr<Part>> Children;

    Part& At(std::string_view path) {
        if (path.empty()) return *this;
        size_t slash = path.find('/');
        std::string_view name = path.substr(0, slash), rest = slash == path.npos ? "" : path.substr(slash + 1);
        for (auto& child : Children) {
            if (child->Name == name) return child->At(rest);
        }
        Children.push_back(std::make_unique<Part>());
        Children.back()->Name = name;
        return Children.back()->At(rest);
    }
};

// What a node most likely is, by a word in its name, with the height it needs. The first that fits holds.
struct Kind {
    const char *Word, *Look;
    int Height;
    bool Holds = false;  // it may have parts of its own
};
constexpr Kind Kinds[] = {
    {"ButtonGroup", "size=\"600 100\" row=\"20\"", 110, true},
    {"Close", "dock=\"right top\" at=\"20 20\" style=\"close\"", 0, true},
    {"BG", "fill=\"0\" style=\"panel\"", 0},
    {"Button", "style=\"button green\" text=\"{0}\"", 90, true},
    {"Btn", "style=\"button green\" text=\"{0}\"", 90, true},
    {"Title", "style=\"title\" text=\"{0}\"", 64},
    {"Toggle", "style=\"switch\"", 64, true},
    {"Slider", "style=\"progress\"", 44, true},
    {"Progress", "style=\"progress\"", 44, true},
    {"Input", "style=\"field\"", 72, true},
    {"Scroll", "size=\"560 300\" style=\"scroll-list\"", 310, true},
    {"Icon", "style=\"icon\" image=\"UICommon/pic_gift\"", 72},
    {"Image", "style=\"icon\" image=\"UICommon/pic_gift\"", 72},
    {"Count", "style=\"number\" text=\"0\"", 48},
    {"Num", "style=\"number\" text=\"0\"", 48},
    {"Text", "style=\"heading\" text=\"{0}\"", 48},
    {"Txt", "style=\"heading\" text=\"{0}\"", 48},
    {"Desc", "style=\"body\" text=\"{0}\"", 124},
};

int HeightOf(const Part& part);

const Kind* KindOf(const Part& part) {
    for (const Kind& kind : Kinds) {
        if ((part.Children.empty() || kind.Holds) && part.Name.find(kind.Word) != part.Name.npos) return &kind;
    }
    return nullptr;
}

int ContentHeight(const Part& part) {
    int height = 0;
    for (auto& child : part.Children) height += HeightOf(*child);
    return height;
}

int HeightOf(const Part& part) {
    const Kind* kind = KindOf(part);
    return kind ? kind->Height : std::max(ContentHeight(part), 60);
}

void Write(const Part& part, const std::string& indent, const std::string& look) {
    const Kind* kind = KindOf(part);
    std::string own = kind ? Format(kind->Look, part.Name) : Format("size=\"600 {0}\"", HeightOf(part));
    std::printf("%s<%s %s%s%s", indent.c_str(), part.Name.c_str(), look.c_str(), own.c_str(),
                part.Children.empty() ? "/>\n" : ">\n");
    if (part.Children.empty()) return;
    int top = ContentHeight(part) / 2;
    for (auto& child : part.Children) {
        if (kind && child->Name == "Text" && child->Children.empty()) continue;  // its style brings one
        int height = HeightOf(*child);
        Write(*child, indent + "  ", height ? Format("at=\"0 {0}\" ", top - height / 2) : "");
        top -= height;
    }
    std::printf("%s</%s>\n", indent.c_str(), part.Name.c_str());
}

const CommandOption NAMELESS{"layout", "NAMES",
                             "writes a first layout for a window: its name, then the paths of its nodes",
                             [](const std::string& value) {
                                 auto names = ReadWords(value);
                                 if (names.empty()) return;
                                 Part window;
                                 for (size_t i = 1; i < names.size(); ++i) window.At(names[i]);
                                 std::printf("<%s style=\"window\">\n", names[0].c_str());
                                 for (auto& child : window.Children) Write(*child, "  ", "");
                                 std::printf("</%s>\n", names[0].c_str());
                                 std::exit(0);
                             }};
}  // namespace
